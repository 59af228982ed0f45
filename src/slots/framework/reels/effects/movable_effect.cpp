/*
 * Plays a preset as a sequence of start effect, flight and end effect, and reports each phase.
 * Play copies the preset into currentPreset_, which marks the component as busy, and starts
 * PlayRoutine. The routine finishes through Stop, which also cuts a play short, so that clean-up
 * and onComplete have a single place.
 */
#include "slots/framework/reels/effects/movable_effect.h"

#include "engine/ui/view_helpers.h"

namespace slots {

FIELDS(MovableEffect::Preset, startDelay, startEffect, startEffectAutoDisable, moveDelay,
       movableEffect, movableEffectAutoDisable, endDuration, endEffect)
FIELDS(MovableEffect, presets)

namespace {
void SetEffectPosition(Ref<SceneObject> effect, Vec3 position, bool isLocalPosition) {
  if (!effect) return;
  if (isLocalPosition)
    effect->SetLocalPosition(position);
  else
    effect->SetPosition(position);
}
}  // namespace

// --- presets

MovableEffect::Preset* MovableEffect::GetPreset(int index) {
  // A negative index becomes a huge unsigned one, so a single comparison rejects both ends.
  auto at = static_cast<size_t>(index);
  if (at < presets.size()) return &presets[at];
  LogInfo("presetIndex가 presets 길이를 벗어남.");
  return nullptr;
}
auto MovableEffect::FindSame(const Preset& preset) -> std::vector<Preset>::iterator {
  // Compares addresses, not values.
  return std::ranges::find_if(presets, [&](const Preset& each) { return &each == &preset; });
}
void MovableEffect::AddPreset(const Preset& preset) {
  if (FindSame(preset) == presets.end()) presets.push_back(preset);
}
void MovableEffect::RemovePreset(const Preset& preset) {
  auto found = FindSame(preset);
  if (found == presets.end()) found = std::ranges::find(presets, preset);
  if (found != presets.end()) presets.erase(found);
}

void MovableEffect::Reset(const Preset& preset) {
  if (preset.movableEffect) SetShown(preset.movableEffect->object, false);
  SetShown(preset.startEffect, false);
  SetShown(preset.endEffect, false);
}

void MovableEffect::OnCreated() {
  App::Current().OnQuit.Add(this, [this] { isQuit_ = true; });
  for (const Preset& preset : presets) {
    if (preset.movableEffect) preset.movableEffect->Stop();
    Reset(preset);
  }
}

// --- playing

bool MovableEffect::Play(int presetIndex, Vec3 from, Vec3 to, bool isLocalPosition,
                         OnComplete onComplete, OnState onState) {
  if (currentPreset_) {
    LogInfo("이미 플레이 중입니다.");
    return false;
  }
  const Preset* preset = GetPreset(presetIndex);
  if (!preset || !object->IsActive()) return false;  // a routine of a hidden object never begins
  currentPreset_ = *preset;
  onComplete_ = std::move(onComplete);
  // Read before the start, because without a start delay the routine may reach onState, and
  // through it Stop, before play_ is assigned.
  int stops = stopCount_;
  RoutineHandle play = StartRoutine(PlayRoutine(from, to, isLocalPosition, std::move(onState)));
  if (stops == stopCount_) play_ = play;  // otherwise a callback may have begun the next play
  return true;
}

Routine MovableEffect::WaitForPlayComplete(int presetIndex, std::optional<Vec3> from, Vec3 to,
                                           bool isLocalPosition, OnState onState) {
  Vec3 start = from.value_or(isLocalPosition ? object->LocalPosition() : object->Position());
  Completion<> ended;
  // Stop completes this as well, so the wait also ends when the play is cut short.
  if (Play(presetIndex, start, to, isLocalPosition, [ended] { ended.Set(); }, std::move(onState)))
    while (!ended.IsDone()) co_await NextFrame();
}

Routine MovableEffect::PlayRoutine(Vec3 from, Vec3 to, bool isLocalPosition, OnState onState) {
  // Its own copy, since Stop empties currentPreset_ while a callback of this routine may still be
  // running.
  const Preset preset = *currentPreset_;
  // False: the callback has stopped this play.
  auto report = [&, stops = stopCount_](State state) {
    if (onState) onState(state);
    return stops == stopCount_;
  };
  Reset(preset);
  if (preset.startDelay > 0) co_await Seconds(preset.startDelay);

  // After a stop nothing more may be touched: the callback may have begun another play with the
  // same effects.
  if (!report(State::StartEffect)) co_return;
  SetShown(preset.startEffect, true);
  SetEffectPosition(preset.startEffect, from, isLocalPosition);
  if (preset.moveDelay > 0) co_await Seconds(preset.moveDelay);

  if (preset.startEffectAutoDisable) SetShown(preset.startEffect, false);
  if (!report(State::Move)) co_return;
  Ref<SceneObject> flying = preset.movableEffect->object;
  flying->SetActive(true);
  // Has to come before the flight, which starts from wherever the object is.
  SetEffectPosition(flying, from, isLocalPosition);
  co_await preset.movableEffect->WaitForMoveComplete(to, isLocalPosition);

  if (preset.movableEffectAutoDisable) flying->SetActive(false);
  if (!report(State::EndEffect)) co_return;
  SetShown(preset.endEffect, true);
  SetEffectPosition(preset.endEffect, to, isLocalPosition);
  if (preset.endDuration > 0) co_await Seconds(preset.endDuration);
  // Hides the end effect and calls onComplete; it also stops this very routine, so nothing may
  // follow.
  Stop();
}

void MovableEffect::Stop(bool ignoreEffectActivationReset) {
  if (!currentPreset_ || isQuit_) return;
  // Emptied first, so that a nested Stop returns at once and onComplete can call Play without
  // being refused.
  Preset preset = *std::exchange(currentPreset_, {});
  ++stopCount_;
  // The flight is a routine of the CurveMovement, so stopping play_ alone would not end it.
  if (preset.movableEffect) preset.movableEffect->Stop();
  play_.Stop();
  if (!ignoreEffectActivationReset) Reset(preset);
  // Cleared first: the callback may start the next play.
  if (OnComplete onComplete = std::exchange(onComplete_, {})) onComplete();
}

void MovableEffect::OnDisabled() { Stop(); }

}  // namespace slots
