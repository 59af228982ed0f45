#pragma once
// What a machine shows and plays around its reels. Objects, animators and sounds that content
// leaves out are passed over.
#include "engine/ui/view_helpers.h"
#include "slots/framework/framework.h"
#include "slots/machines/common/chance.h"

namespace slots {

// --- objects and animators

// Off and on again, so that its animations begin anew.
inline void Reactivate(Ref<SceneObject> object) {
  SetShown(object, false);
  SetShown(object, true);
}

inline void SetTrigger(Ref<Animator> animator, std::string_view name) {
  if (animator) animator->SetTrigger(name);
}

// Also drops the triggers that the animator has not used yet.
inline void SetOnlyTrigger(Ref<Animator> animator, std::string_view name) {
  if (!animator) return;
  LudraExtensions::ResetAllTriggers(*animator);
  animator->SetTrigger(name);
}

// Completes the object's running tweens first, so that it shakes around its own place.
// Strength is a number or a Vec3.
template <class Strength>
void RestartShake(Ref<SceneObject> target, float duration, Strength strength, int vibrato,
                  float randomness, Ease ease = Ease::OutQuint) {
  Tween::KillOf(target, true);
  Tween::ShakePosition(target, duration, strength, vibrato, randomness).SetEase(ease);
}

// Scales an object and then back to its rest scale, in place of the tweens that it has.
inline void ZoomInAndOut(Ref<SceneObject> target, Vec3 zoomed, float inTime, Ease inEase, Vec3 rest,
                         float outTime, Ease outEase) {
  Tween::KillOf(target);
  Tween::Scale(target, zoomed, inTime).SetEase(inEase).OnComplete([=] {
    Tween::Scale(target, rest, outTime).SetEase(outEase);
  });
}

// --- sounds

inline void StopSounds(const std::vector<Ref<SoundPlayer>>& sounds) {
  for (const Ref<SoundPlayer>& sound : sounds) Stop(sound);
}

inline void PlayAny(const std::vector<Ref<SoundPlayer>>& sounds) {
  if (const Ref<SoundPlayer>* sound = DrawOne(sounds)) Play(*sound);
}

// Plays the sound whose turn it is in place of the others, and moves the turn on.
inline void PlayInTurn(const std::vector<Ref<SoundPlayer>>& sounds, int& turn) {
  StopSounds(sounds);
  Play(ItemAt(sounds, turn));
  if (++turn >= std::ssize(sounds)) turn = 0;
}

// Chooses the jukebox from which the next wins take their sounds.
inline void SelectWinSounds(const SlotMachine& machine, int jukebox) {
  if (machine.winSoundPlayer) machine.winSoundPlayer->SelectJukeBox(jukebox);
}

// --- bars

// Slides the host's top bar, the control bar and the host's side bar in or out. A machine keeps one
// of these, so that a new switch replaces one that is still waiting.
class BarSwitch {
 public:
  void Start(SlotMachine& machine, bool isOn, bool top, bool bottom, bool side, float delay) {
    waiting_.Stop();
    waiting_ = machine.StartRoutine(Switch(&machine, isOn, top, bottom, side, delay));
  }

 private:
  static Routine Switch(Ref<SlotMachine> machine, bool isOn, bool top, bool bottom, bool side,
                        float delay) {
    if (delay > 0) co_await Seconds(delay);
    if (top) machine->SetActiveUI(isOn, GameUIType::Top, true);
    if (bottom) machine->SetActiveUI(isOn, GameUIType::Machine, true);
    if (side) machine->SetActiveUI(isOn, GameUIType::Side, true);
  }

  RoutineHandle waiting_;
};

}  // namespace slots
