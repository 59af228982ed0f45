#pragma once
#include "engine/ui/input.h"
#include "slots/framework/types.h"

namespace slots::s1017 {

enum class TouchMode { None, Single, Multi };
ENUM_NAMES(TouchMode, None, Single, Multi)

// A finger that a mouse or its wheel stands for.
struct FakeTouch {
  bool InUse = false;
  int fingerId = -1;
  Vec2 position, deltaPosition;

  void Clear() { *this = {}; }
  void Setup() { InUse = true; }
  void UpdateValue(int finger, Vec2 at, Vec2 delta) { *this = {InUse, finger, at, delta}; }
};

// Reports the touches beside the controls, each frame while it is enabled.
class TouchInput1017 : public Component {
  COMPONENT(TouchInput1017, Component)
 public:
  // The left button and the wheel in one frame.
  struct Mouse {
    Vec2 position;
    bool wentDown = false, wentUp = false;
    float scroll = 0;
  };

  Event<Vec2, Vec2, float> onMultiTouchMove;  // two fingers, and by how much they have parted
  Event<Vec2> onSingleTouchMove;
  Event<TouchMode> onTouchModeChanged;
  Event<> onTouchBegin, onTouchEnd;

  void ReadTouchFromMobile(std::span<const Touch> touches);
  void ReadTouchFromDesktop(const Mouse& mouse);
  static bool IsTouchOrMouseDown() { return Input::Current().PointerWentDown(); }
  static bool IsPointerOverUIObject(Vec2 position);

 protected:
  void OnFrame() override;
  void OnDisabled() override { modeBefore_ = TouchMode::None; }  // it misses the touch's end

 private:
  FakeTouch mouseAsTouch_, wheelAsTouch_;
  Vec2 mousePositionBefore_;
  TouchMode modeBefore_ = TouchMode::None;
};

}  // namespace slots::s1017
