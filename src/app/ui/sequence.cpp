/*
 * Runs a list of timed steps and slides a panel in and out. UISequencePlayer awaits the steps one
 * by one; each raises its event and then waits, and UISequenceControlSound offers sound calls that
 * such events can use. UIStartEndEffect stores the panel's place in view, parks it a screen away,
 * and tweens between the two.
 */
#include "app/ui/sequence.h"

#include "app/base/log.h"
#include "app/hub/managers.h"
#include "app/sound/sound.h"
#include "engine/core/screen.h"
#include "engine/text/format.h"

namespace client {

FIELDS(UISequence, name, onUISequence, time)
FIELDS(UISequencePlayer, uiSequence, playOnEnable)
METHODS(UISequencePlayer, Play)
FIELDS(UISequenceControlSound)
METHODS(UISequenceControlSound, PlayBGM, MuteBGM, StopBGM, PlaySFX, PlaySFXLoop, StopSFX)
FIELDS(UIStartEndEffect, Startform, fTime, Type, myEase)
METHODS(UIStartEndEffect, InIt, SetEffect, PopupClose, PopupOpenComplete)

// --- sequences ----------------------------------------------------------------------------------

Routine UISequence::IPlayRoutine() {
  // Read before the event is raised, so listeners that change the step do not alter this wait.
  const double seconds = time;
  onUISequence.Raise();
  if (seconds > 0)
    co_await Seconds(seconds);
  else
    co_await EndOfFrame();
}

void UISequencePlayer::OnEnabled() {
  if (playOnEnable) Play();
}

void UISequencePlayer::Play() {
  // Ends a run still in progress, so that two runs never raise their steps side by side.
  StopAllRoutines();
  playing_ = StartRoutine(PlayAll());
}

Routine UISequencePlayer::PlayAll() {
  // The index and size are checked anew for each step, so steps appended by a listener are played
  // too.
  for (size_t i = 0; i < uiSequence.size(); ++i) co_await uiSequence[i].IPlayRoutine();
}

// --- sounds -------------------------------------------------------------------------------------

void UISequenceControlSound::PlayBGM(std::string_view name) {
  Managers::Sound().PlayBGM(name);
  DebugLog::KELog(Format("UISequenceControlSound.PlayBGM = {0}", name));
}
void UISequenceControlSound::MuteBGM(bool mute) {
  Managers::Sound().MuteAudioMixerGroup(AudioMixerGroupId::Music, mute);
  DebugLog::KELog(Format("UISequenceControlSound.MuteBGM = {0}", mute));
}
void UISequenceControlSound::StopBGM() {
  Managers::Sound().StopBGM();
  DebugLog::KELog("UISequenceControlSound.StopBGM");
}
void UISequenceControlSound::PlaySFX(std::string_view name) {
  Managers::Sound().PlaySFX(name);
  DebugLog::KELog(Format("UISequenceControlSound.PlaySFX = {0}", name));
}
void UISequenceControlSound::PlaySFXLoop(std::string_view name) {
  Managers::Sound().PlaySFX(name, 1, 1, 0, true);
  DebugLog::KELog(Format("UISequenceControlSound.PlaySFXLoop = {0}", name));
}
void UISequenceControlSound::StopSFX() {
  Managers::Sound().StopSFX();
  DebugLog::KELog("UISequenceControlSound.StopSFX");
}

// --- sliding ------------------------------------------------------------------------------------

Vec3 UIStartEndEffect::Outside() const {
  // A whole screen is added to the place in view: y 640 on a screen 1280 high becomes 1920 for
  // Type_Up.
  const Vec2 screen = Screen::Current().Size();
  switch (Type) {
    case DIRECTION_TYPE::Type_Up: return SavePosition + Vec3(0, screen.y);
    case DIRECTION_TYPE::Type_Down: return SavePosition - Vec3(0, screen.y);
    case DIRECTION_TYPE::Type_Right: return SavePosition + Vec3(screen.x, 0);
    case DIRECTION_TYPE::Type_Left: return SavePosition - Vec3(screen.x, 0);
  }
  return SavePosition;
}

void UIStartEndEffect::InIt() {
  // The panel must be in view at this moment: what is saved here is where SetEffect(true) brings
  // it back to.
  SavePosition = Startform->Position();
  Startform->SetPosition(Outside());
}

void UIStartEndEffect::SetEffect(bool start) {
  if (!Startform) return;
  // Without this an unfinished slide would pull against the new one. The new one starts wherever
  // the panel is now.
  myTween.Kill();
  const Vec3 to = start ? SavePosition : Outside();
  const bool upright = Type == DIRECTION_TYPE::Type_Up || Type == DIRECTION_TYPE::Type_Down;
  myTween = upright ? Tween::MoveY(Startform, to.y, fTime) : Tween::MoveX(Startform, to.x, fTime);
  myTween.SetEase(myEase);
  if (start) myTween.OnComplete(this, &UIStartEndEffect::PopupOpenComplete);
}

}  // namespace client
