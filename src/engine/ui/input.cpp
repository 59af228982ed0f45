/*
 * Turns reported touches and keys into a state that holds still for one frame. Step drops ended
 * touches, resets the others to Stationary, applies the waiting reports in order and then passes
 * the first touch on to Pointer. Apply refuses a change that would hide another one of the same
 * frame, and Step keeps it for the next.
 */
#include "engine/ui/input.h"

#include "engine/ui/event_system.h"

namespace engine {

void Input::Step() {
  if (touches_.empty() && reported_.empty() && changes_.empty()) return;
  changes_.clear();
  std::erase_if(touches_, [](const Touch& t) { return t.phase >= TouchPhase::Ended; });
  for (Touch& touch : touches_) {
    touch.phase = TouchPhase::Stationary;
    touch.delta = {};
  }
  // A second change of the same finger or key waits for the next frame.
  std::vector<Change> later;
  for (const Change& change : std::exchange(reported_, {})) {
    bool waits = std::ranges::any_of(later, [&](const Change& before) {
      return before.isKey == change.isKey && before.key == change.key &&
             before.touch.fingerId == change.touch.fingerId;
    });
    if (waits || !Apply(change)) later.push_back(change);
  }
  later.insert(later.end(), reported_.begin(), reported_.end());
  reported_ = std::move(later);

  if (touches_.empty()) return;
  Touch first = touches_.front();
  pointer_ = first.position;
  Pointer& pointer = Pointer::Current();
  switch (first.phase) {
    case TouchPhase::Began: pointer.Down(first.position); break;
    case TouchPhase::Moved: pointer.Move(first.position); break;
    case TouchPhase::Ended: pointer.Up(first.position); break;
    case TouchPhase::Cancelled: pointer.Cancel(); break;
    case TouchPhase::Stationary: break;
  }
}

// Returns false if the change has to wait for the next frame.
bool Input::Apply(const Change& change) {
  if (!change.isKey) return Apply(change.touch);
  // A press and release reported together, as by PressKey, are seen in two successive frames.
  if (Has(change.key, !change.down)) return false;
  bool& held = held_[static_cast<size_t>(change.key)];
  // A repeated press of a key that is already held adds no stroke.
  if (held != change.down) changes_.push_back({change.key, change.down});
  held = change.down;
  return true;
}

bool Input::Apply(const Touch& reported) {
  auto at = std::ranges::find(touches_, reported.fingerId, &Touch::fingerId);
  if (at == touches_.end()) {
    // Moves and releases of a finger that isn't down are dropped.
    if (reported.phase == TouchPhase::Began && (multiTouch || touches_.empty()))
      touches_.push_back(reported);
    return true;
  }
  // Several moves merge into one, but a Moved after Began or an Ended after Moved waits, so that
  // neither phase is lost.
  if (at->phase != TouchPhase::Stationary && at->phase != reported.phase) return false;
  if (reported.phase == TouchPhase::Began) return true;
  // A cancel carries no position, so the last one stays.
  if (reported.phase != TouchPhase::Cancelled) {
    at->delta += reported.position - at->position;
    at->position = reported.position;
  }
  at->phase = reported.phase;
  return true;
}

}  // namespace engine
