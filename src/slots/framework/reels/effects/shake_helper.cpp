/*
 * Keeps one list of shake presets for the whole run, so that a shake can be started by id without
 * a reference to the component that defines it. Helpers enter their presets on creation and take
 * them out on destruction. The static calls go through the list and start or kill tweens for the
 * matching entries that have a target.
 */
#include "slots/framework/reels/effects/shake_helper.h"

#include "engine/animation/tween.h"

namespace slots {

FIELDS(ShakeHelper::ShakeInfo, id, target, delay, duration, strength, vibrato, randomness, ease)
FIELDS(ShakeHelper, shakeInfoList)
FIELDS(ShakeTrigger, shakeOnEnable, stopOnDisable, shakeID)
METHODS(ShakeTrigger, Shake, Stop, StopAndShake)

namespace {

// Across all machines and scenes.
struct ShakeRegistry {
  struct Entry {
    // The owner is kept so that a helper can take out its own entries and leave those of others.
    Ref<ShakeHelper> owner;
    // A copy, so edits to shakeInfoList count only after ForceUpdate.
    ShakeHelper::ShakeInfo info;
  };
  std::vector<Entry> entries;

  void Remove(Ref<ShakeHelper> owner) {
    std::erase_if(entries, [&](const Entry& entry) { return entry.owner == owner; });
  }
  // Ids may repeat: two entries under one id are both acted on.
  template <class F>
  static void ForEach(std::string_view id, F&& action) {
    for (const Entry& entry : RunState<ShakeRegistry>().entries)
      if (entry.info.id == id && entry.info.target) action(entry.info);
  }
};

}  // namespace

void ShakeHelper::OnCreated() { ForceUpdate(); }
void ShakeHelper::OnDestroyed() { RunState<ShakeRegistry>().Remove(this); }

void ShakeHelper::ForceUpdate() {
  auto& registry = RunState<ShakeRegistry>();
  // Without this, a second call would enter the same presets twice.
  registry.Remove(this);
  for (const ShakeInfo& info : shakeInfoList)
    if (!info.id.empty()) registry.entries.push_back({this, info});
}

void ShakeHelper::Shake(std::string_view id) {
  ShakeRegistry::ForEach(id, [](const ShakeInfo& info) {
    Tween::ShakePosition(info.target, info.duration, info.strength, info.vibrato, info.randomness)
        .SetEase(info.ease)
        .SetDelay(info.delay);
  });
}
void ShakeHelper::Stop(std::string_view id) {
  ShakeRegistry::ForEach(id, [](const ShakeInfo& info) { Tween::KillOf(info.target, true); });
}
void ShakeHelper::StopAndShake(std::string_view id) {
  // Ends a running shake first, so that the new one starts from the rest position and not from a
  // displaced one.
  Stop(id);
  Shake(id);
}

void ShakeTrigger::OnEnabled() {
  if (shakeOnEnable) StopAndShake(shakeID);
}
void ShakeTrigger::OnDisabled() {
  if (stopOnDisable) Stop(shakeID);
}

}  // namespace slots
