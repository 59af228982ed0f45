#pragma once
// Touches and keys as they are during a frame.
#include <span>
#include <vector>

#include "engine/core/app.h"
#include "engine/core/math.h"

namespace engine {

enum class TouchPhase : uint8_t { Began, Moved, Stationary, Ended, Cancelled };
ENUM_NAMES(TouchPhase, Began, Moved, Stationary, Ended, Cancelled)

struct Touch {
  int fingerId = 0;
  TouchPhase phase = TouchPhase::Began;
  Vec2 position;  // in pixels from the screen's lower left corner
  Vec2 delta;     // since the last frame
};

// Letters and digits are their upper-case characters: Key('E').
enum class Key : uint8_t { Enter = 13, Shift = 16, Escape = 27, Space = 32 };

class Input {
 public:
  static Input& Current() { return RunState<Input>(); }

  bool multiTouch = true;  // off: a further finger is not seen while one is down

  std::span<const Touch> Touches() const { return touches_; }
  // The position of the first touch, or of the most recent one if no finger is down.
  Vec2 PointerPosition() const { return pointer_; }
  bool PointerWentDown() const {
    return !touches_.empty() && touches_[0].phase == TouchPhase::Began;
  }

  // A phone's back button is Escape.
  bool WentDown(Key key) const { return Has(key, true); }
  bool WentUp(Key key) const { return Has(key, false); }
  bool IsHeld(Key key) const { return held_[static_cast<size_t>(key)]; }

  // --- device input. It is seen in the next frame; further changes of the same finger or key
  // follow one per frame.
  void TouchDown(Vec2 position, int finger = 0) { Report({finger, TouchPhase::Began, position}); }
  void TouchMove(Vec2 position, int finger = 0) { Report({finger, TouchPhase::Moved, position}); }
  void TouchUp(Vec2 position, int finger = 0) { Report({finger, TouchPhase::Ended, position}); }
  void TouchCancel(int finger = 0) { Report({finger, TouchPhase::Cancelled}); }
  void Tap(Vec2 position) {
    TouchDown(position);
    TouchUp(position);
  }
  void KeyDown(Key key) { reported_.push_back({.key = key, .isKey = true, .down = true}); }
  void KeyUp(Key key) { reported_.push_back({.key = key, .isKey = true}); }
  void PressKey(Key key) {
    KeyDown(key);
    KeyUp(key);
  }

  void Step();  // called by App at the beginning of a frame

 private:
  struct Change {
    Touch touch;
    Key key{};
    bool isKey = false, down = false;
  };
  struct KeyStroke {
    Key key;
    bool down;
  };
  void Report(Touch touch) { reported_.push_back({.touch = touch}); }
  bool Has(Key key, bool down) const {
    for (const KeyStroke& change : changes_)
      if (change.key == key && change.down == down) return true;
    return false;
  }
  bool Apply(const Change& report);
  bool Apply(const Touch& touch);

  std::vector<Change> reported_;
  std::vector<Touch> touches_;
  std::vector<KeyStroke> changes_;  // of this frame
  std::array<bool, 256> held_{};
  Vec2 pointer_;
};

}  // namespace engine
