/*
 * Flies a dart to a field of the board and shows the effect of a hit. The dart takes the value of
 * the current throw from its list, lets the board choose a field of that value, and hands over to
 * the manager on arrival. The manager may then call back for the board's effect, which plays at
 * the target remembered from the flight. The list must be set before the first throw.
 */
#include "slots/legacy/themes/darts/board.h"

#include "engine/text/text.h"
#include "engine/ui/description.h"
#include "slots/legacy/texts/casino_text.h"
#include "slots/legacy/themes/darts/game.h"

namespace client::legacy {

FIELDS(RiziDazevBigMoneyShootingTarget, isTargeting)
FIELDS(RiziDazevBigMoneyShootingDartBoard, targetOne, targetTwo, targetThree, targetFour,
       targetFive, targetSix, targetNine, targetCollect, targetSecondCollect, boardScoreDesign,
       effectAnimator, effectClip)
METHODS(RiziDazevBigMoneyShootingDartBoard, BoardScoreDesignSetting, ScoreEffect)
FIELDS(RiziDazevBigMoneyShootingDart, dart, dartAnimator, dartSpeed)
METHODS(RiziDazevBigMoneyShootingDart, ScoreListSetting, DartOriginalSetting, DartShooting,
        DartBoardScoreEffect)

// --- the board

void RiziDazevBigMoneyShootingDartBoard::OnCreated() {
  const std::pair<int, Ref<SceneObject>> groups[] = {{1, targetOne},
                                                     {2, targetTwo},
                                                     {3, targetThree},
                                                     {4, targetFour},
                                                     {5, targetFive},
                                                     {6, targetSix},
                                                     {9, targetNine},
                                                     {kCollect, targetCollect},
                                                     {kSecondCollect, targetSecondCollect}};
  for (const auto& [value, group] : groups)
    targetArray[value] = group->GetComponentsInChildren<RiziDazevBigMoneyShootingTarget>(true);
}

// Fields of the same value are interchangeable, so the choice affects only where the dart lands,
// not the win.
Ref<SceneObject> RiziDazevBigMoneyShootingDartBoard::FindTarget(int value) const {
  const auto group = targetArray.find(value);
  if (group == targetArray.end() || group->second.empty()) return object;
  return group->second[RandomInt(0, static_cast<int>(group->second.size()))]->object;
}

// The child's name is its factor: one named "5" shows 5000 at a bet of 1000. A name that is no
// number shows 0.
void RiziDazevBigMoneyShootingDartBoard::BoardScoreDesignSetting(int64_t bet) {
  for (SceneObject* number : boardScoreDesign->Children())
    if (Ref<CasinoText> shown = number->GetComponent<CasinoText>())
      shown->SetNumValue(text::Parse<double>(number->name).value_or(0) * static_cast<double>(bet));
}

Routine RiziDazevBigMoneyShootingDartBoard::ScoreEffect(Ref<SceneObject> target) {
  effectAnimator->object->SetPosition(target->Position() + Vec3{0, 0, -30});
  effectAnimator->object->SetActive(true);
  co_await Seconds(effectClip->length);
  effectAnimator->object->SetActive(false);
}

void RiziDazevBigMoneyShootingDartBoard::Describe(Description& out) {
  out.HideChildren();
  std::string line = "Dart board:";
  for (const auto& number : boardScoreDesign->GetComponentsInChildren<zqLudraText>())
    line += " " + number->Text();
  out.Line(line);
}

// --- the dart

void RiziDazevBigMoneyShootingDart::OnCreated() {
  // The resting place is read once here, so the dart must not have been moved before it is
  // created.
  manager = object->Parent()->GetComponent<RiziDazevBigMoneyShootingManager>();
  originalPosition = dart->Position();
}

Routine RiziDazevBigMoneyShootingDart::DartShooting() {
  // BeginThrow also ends the wait for a throw, so a second call during the flight stops here.
  if (!manager->BeginThrow()) co_return;
  target = manager->dartBoard->FindTarget(scoreList.at(manager->CurrentGameCount()));
  manager->DartSound();
  float time = 0;
  do {
    time += 2 * Clock::Delta();
    // Progress is measured from the resting place and capped at 1, which lands the dart exactly on
    // the target. With a speed of 7 it grows by 14 per second, so a flight takes about 0.07
    // seconds.
    dart->SetPosition(Lerp(originalPosition, target->Position(), std::min(time * dartSpeed, 1.f)));
    co_await NextFrame();
  } while ((dart->Position() - target->Position()).Length() > 1);
  dartAnimator->SetTrigger("DartEffect");
  manager->ScoreEffect();
}

void RiziDazevBigMoneyShootingDart::DartBoardScoreEffect() {
  // Started on the board, not on the dart, because the manager puts the dart away after the last
  // throw.
  manager->dartBoard->StartRoutine(manager->dartBoard->ScoreEffect(target));
}

}  // namespace client::legacy
