/*
 * Turns the wheel by tweens of its z angle, each replacing the one before. A spin to a score ends
 * with a back turn and then settles; an endless spin runs until QuickStopRotation gives it a
 * score. Begin sets IsRunning to keep a second spin out, and End clears it and tells the
 * listeners.
 */
#include "slots/legacy/bonus/wheel/rotator.h"

#include "engine/content/audio.h"
#include "engine/content/word_table.h"
#include "engine/text/text.h"
#include "engine/ui/description.h"
#include "slots/legacy/bonus/wheel/pieces.h"

namespace client::legacy {

FIELDS(BaseWheelRotator, rotationDirection, wheel, wheelPieceManager, rotationTime, rotationCount,
       tweenTypeRotation, tweenTypeBackRotation, useFixedWheelPosition, onEventBackRotate,
       backEventChance, backRotationMakeUp, backRotationValue, backRotateTime,
       tweenTypeRotationStartToLoop, rotationTimeStartToLoop, useSmoothStop,
       tweenTypeRotationForQuick, tweenTypeRotationForSmooth, addqqq, addQuickRotationTime,
       addQuickRotationCount, backRotationValue2, backRotationTime2, stopSound)

float WithinOneTurn(float degrees) {
  // fmod keeps the sign, so -30 stays -30 and becomes 330. The second fmod is for a tiny negative
  // rest, which plus 360 rounds to 360 itself and must become 0.
  const float rest = std::fmod(degrees, 360.f);
  return rest >= 0 ? rest : std::fmod(rest + 360, 360.f);
}

void BaseWheelRotator::OnCreated() {
  if (!wheel) wheel = object;
  if (!wheelPieceManager)
    wheelPieceManager = object->GetComponentInChildren<WheelPieceManager>(true);
  wheelFixedPositionTemp = wheel->Position();
}

bool BaseWheelRotator::Begin() {
  if (std::exchange(IsRunning, true)) return false;
  StartAction.Raise();
  Any().StartAction.Raise();
  return true;
}

void BaseWheelRotator::End() {
  // Cleared before the events, or Begin would refuse a spin started by a listener.
  IsRunning = false;
  Any().EndAction.Raise();  // first: a game may start the next spin when it hears of this one's end
  EndAction.Raise();
}

void BaseWheelRotator::Settle() {
  if (useFixedWheelPosition) wheel->SetPosition(wheelFixedPositionTemp);
  End();
}

// Replaces any turn that is under way.
Tween BaseWheelRotator::TurnTo(float degrees, float seconds, Ease ease) {
  Tween::KillOf(this);
  return Tween::Value(this, WheelRotation(), degrees, seconds,
                      [this](float angle) { SetWheelRotation(angle); })
      .SetEase(ease);
}

Tween BaseWheelRotator::TurnBack(float degrees, float seconds) {
  return TurnTo(WheelRotation() + Sign() * degrees, seconds, tweenTypeBackRotation);
}

void BaseWheelRotator::StartRotate(int64_t score) {
  if (!Begin()) return;
  const bool isBackRotate = RandomInt(0, 100) < backEventChance && onEventBackRotate;
  // For RIGHT, Sign() is -1: a piece at 90 with four turns gives -6 + 90 - 1440 = -1356, which is
  // 84 within one turn, and the back turn then brings it to 87.
  const float overshoot = isBackRotate ? -Sign() * backRotationMakeUp : 0;
  const float back = isBackRotate ? backRotationValue : 0;
  EndPoint = overshoot + wheelPieceManager->GetRandomRotationValue(score, isBackRotate) +
             OneTurn() * static_cast<float>(rotationCount);
  TurnTo(EndPoint, rotationTime, tweenTypeRotation).OnComplete([this, back] {
    // Without a back event this turns by 0 degrees but still takes backRotateTime, so the end
    // comes that much after the stop.
    TurnBack(back, backRotateTime).OnComplete([this] { Settle(); });
  });
}

void BaseWheelRotator::StartRotate() {
  if (!Begin()) return;
  TurnTo(WheelRotation() + OneTurn(), rotationTimeStartToLoop, tweenTypeRotationStartToLoop)
      .OnComplete([this] {
        // A whole turn ends at the angle it began with, so the repeats join without a jump.
        // IsRunning stays set until a quick stop.
        TurnTo(WheelRotation() + OneTurn(), rotationTime, tweenTypeRotation).SetLoops(-1);
      });
}

void BaseWheelRotator::QuickStopRotation(int64_t score) {
  if (!IsRunning) return;
  float stop = EndPoint = wheelPieceManager->GetNearByRotationValue(score, WheelRotation());
  float turns = (stop - WheelRotation()) / OneTurn();
  // For RIGHT from 100 to 160, turns is 60 / -360 = -1/6: the piece is behind, so turns becomes
  // 5/6 and stop -200. A quick stop then takes 5/6 * 3 + 0.2 = 2.7 seconds.
  if (turns < 0) {
    turns += 1;
    stop += OneTurn();
  }
  const bool isSmooth = useSmoothStop;
  Tween stopping =
      isSmooth ? TurnTo(stop + static_cast<float>(addQuickRotationCount) * OneTurn(),
                        turns * rotationTime + addQuickRotationTime, tweenTypeRotationForSmooth)
               : TurnTo(stop, turns * rotationTime + addqqq, tweenTypeRotationForQuick);
  stopping.OnComplete([this, isSmooth] {
    if (stopSound) stopSound->PlayOneShot(stopSound->clip);
    // Started before End, since a listener may begin the next spin, which then replaces this back
    // turn. The other way round, the back turn would replace the spin.
    Tween back = TurnBack(backRotationValue2, backRotationTime2);
    if (!isSmooth) back.OnComplete([this] { Settle(); });
    End();
  });
}

void BaseWheelRotator::Describe(Description& out) {
  out.HideChildren();
  const Ref<WheelPieceValue> top =
      IsRunning ? nullptr : wheelPieceManager->PieceAt(WheelRotation());
  std::string line = Say(IsRunning ? "Wheel (turning)" : "Wheel") + ":";
  for (const Ref<WheelPieceValue>& piece : wheelPieceManager->pieceValues)
    if (piece->ScoreText) {
      const std::string& shown = piece->ScoreText->text;
      const auto amount = text::Parse<int64_t>(shown);
      line += Format(piece == top ? " >{0}<" : " {0}", amount ? ToText(*amount, "N0") : Say(shown));
    }
  out.Line(line);
}

}  // namespace client::legacy
