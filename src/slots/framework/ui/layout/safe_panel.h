#pragma once
#include "slots/framework/types.h"

namespace slots {

// Keeps its rectangle within the part of the screen that is free of notches. It must fill the
// screen but for that: its parent is a canvas, or as large as one.
class SafePanel : public Component {
  COMPONENT(SafePanel, Component)
 public:
  enum class Direction { Horizontal, Vertical, All, None };
  struct SafeMargin {
    int left = 0, right = 0, top = 0, bottom = 0;  // pixels
  };

  Direction direction = Direction::Horizontal;  // in which the margins count
  bool onBothSides = true;                      // the larger one of two on either side

  // For all panels of this run, in place of what the device says.
  static void SetCustomSafeArea(SafeMargin margin);
  static void SetDefaultSafeArea();
  void Refresh();

 protected:
  void OnCreated() override { Refresh(); }
  void OnFrame() override { Refresh(); }

 private:
  Rect FindArea() const;

  std::optional<std::pair<Rect, Vec2>> applied_;  // with the size of the screen
};
ENUM_NAMES(SafePanel::Direction, Horizontal, Vertical, All, None)

}  // namespace slots
