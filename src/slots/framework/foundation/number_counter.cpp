/*
 * Moves an amount from a start to an end over time and hands the steps to a callback. A running
 * count is an entry in infoList_ plus a routine that reports once a frame; Run makes both, and
 * Kill or KillAll takes both away. A count that has used up its duration ends itself through Kill,
 * so the exact end value comes from Info::Finish and not from the curve.
 */
#include "slots/framework/foundation/number_counter.h"

namespace slots {

FIELDS(NumberCounter)

void NumberCounter::Info::Finish() const {
  if (onUpdate) onUpdate(end);
  if (onComplete) onComplete();
}

void NumberCounter::Run(const std::string& id, int64_t start, int64_t end, float duration,
                        EasingFunction::Ease ease, OnUpdate onUpdate, OnComplete onComplete) {
  Kill(id);
  if (duration <= 0) {
    Info{.end = end, .onUpdate = std::move(onUpdate), .onComplete = std::move(onComplete)}.Finish();
    return;
  }
  // The entry has to be there before StartRoutine, whose first step already calls onUpdate, which
  // may look for the id through Kill or Run. onUpdate is copied because Finish needs it as well as
  // Count.
  infoList_[id] = {.end = end, .onUpdate = onUpdate, .onComplete = std::move(onComplete)};
  RoutineHandle running = StartRoutine(Count(id, start, end, duration, ease, std::move(onUpdate)));
  // The first onUpdate may have killed this count, or started another under its id.
  auto info = infoList_.find(id);
  if (info != infoList_.end() && !info->second.running)
    info->second.running = running;
  else
    running.Stop();
}

void NumberCounter::Run(Ref<Object> id, int64_t start, int64_t end, float duration,
                        EasingFunction::Ease ease, OnUpdate onUpdate, OnComplete onComplete) {
  Run(std::to_string(id->InstanceId()), start, end, duration, ease, std::move(onUpdate),
      std::move(onComplete));
}

void NumberCounter::Run(int64_t start, int64_t end, float duration, EasingFunction::Ease ease,
                        OnUpdate onUpdate, OnComplete onComplete) {
  randomIdIndex_ = (randomIdIndex_ + 1) % UINT32_MAX;
  Run("rid_" + std::to_string(randomIdIndex_), start, end, duration, ease, std::move(onUpdate),
      std::move(onComplete));
}

Routine NumberCounter::Count(std::string id, int64_t start, int64_t end, float duration,
                             EasingFunction::Ease ease, OnUpdate onUpdate) {
  EasingFunction::Function curve = EasingFunction::GetEasingFunction(ease);
  if (!curve) curve = EasingFunction::Linear;
  // The amounts are the server's: neither their distance nor an overshoot may leave 64 bits.
  constexpr double kLimit = 9.2e18;
  double difference = static_cast<double>(start) - static_cast<double>(end);
  for (float time = 0; time < duration;) {
    time += Clock::Delta();
    double share = curve(0, 1, time / duration);
    // From 100 to 200 the difference is -100, so a share of 0.25 gives 100 + 25 = 125.
    double value = static_cast<double>(start) - share * difference;
    if (onUpdate) onUpdate(static_cast<int64_t>(std::clamp(value, -kLimit, kLimit)));
    co_await NextFrame();
  }
  Kill(id, true);
}

void NumberCounter::Kill(const std::string& id, bool complete) {
  auto found = infoList_.find(id);
  if (found == infoList_.end()) return;
  Info info = std::move(found->second);
  // Erased before the callbacks run, so that onComplete can start a new count under the same id
  // and keep it.
  infoList_.erase(found);
  info.running.Stop();
  if (complete) info.Finish();
}

void NumberCounter::Kill(Ref<Object> id, bool complete) {
  Kill(std::to_string(id->InstanceId()), complete);
}

void NumberCounter::KillAll(bool complete) {
  // The map is emptied first: a count that a callback starts goes into the new map and survives
  // this loop.
  for (const auto& [id, info] : std::exchange(infoList_, {})) {
    info.running.Stop();
    if (complete) info.Finish();
  }
}

}  // namespace slots
