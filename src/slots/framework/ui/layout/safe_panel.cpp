/*
 * Fits a panel to the safe part of the screen by means of its anchors. FindArea turns the device's
 * safe area, or the custom margins in its place, into four margins in pixels and trims them.
 * Refresh runs on creation and in every frame, but applies the result only when it or the screen
 * size has changed.
 */
#include "slots/framework/ui/layout/safe_panel.h"

#include "engine/core/screen.h"
#include "engine/ui/canvas.h"
#include "slots/framework/foundation/screen_system.h"

namespace slots {

FIELDS(SafePanel, direction, onBothSides)
METHODS(SafePanel, Refresh)

namespace {
struct CustomSafeArea {
  std::optional<SafePanel::SafeMargin> margin;
};
}  // namespace

void SafePanel::SetCustomSafeArea(SafeMargin margin) { RunState<CustomSafeArea>().margin = margin; }
void SafePanel::SetDefaultSafeArea() { RunState<CustomSafeArea>().margin.reset(); }

Rect SafePanel::FindArea() const {
  Vec2 screen = Screen::Current().Size();
  Rect safe = Screen::Current().SafeArea();
  float left = safe.x, right = screen.x - safe.Right();
  float bottom = safe.y, top = screen.y - safe.Top();
  if (const auto& custom = RunState<CustomSafeArea>().margin) {
    left = static_cast<float>(custom->left);
    right = static_cast<float>(custom->right);
    bottom = static_cast<float>(custom->bottom);
    top = static_cast<float>(custom->top);
  }
  if (onBothSides) {
    // This has to come before the bars are taken off: margins of 100 and 60 become 100 on both
    // sides, and pillar bars of 80 then leave 20.
    left = right = std::max(left, right);
    bottom = top = std::max(bottom, top);
  }
  // Bars at the edges cover a part of what is not safe.
  if (ScreenSystem::IsActive() && ScreenSystem::Instance().IsLetterBoxActive()) {
    const ScreenSystem& system = ScreenSystem::Instance();
    bool atSides = system.GetLetterBoxMode() == ScreenSystem::LetterBox::BoxMode::Pillar;
    for (float* margin : atSides ? std::array{&left, &right} : std::array{&bottom, &top})
      *margin = std::max(*margin - system.GetLetterBoxSingleSize(), 0.f);
  }
  if (direction == Direction::Vertical || direction == Direction::None) left = right = 0;
  if (direction == Direction::Horizontal || direction == Direction::None) bottom = top = 0;
  return {left, bottom, screen.x - left - right, screen.y - bottom - top};
}

void SafePanel::Refresh() {
  std::pair now(FindArea(), Screen::Current().Size());
  // An empty applied_ equals nothing, so the first call goes through.
  if (applied_ == now) return;
  applied_ = now;
  auto [area, screen] = now;
  object->SetPivot({0.5f, 0.5f});
  // Anchors are shares of the parent, so pixels need no conversion to canvas units: 20 of 2400 is
  // about 0.0083. The zero offsets below then put the edges right on the anchors.
  object->SetAnchors({area.x / screen.x, area.y / screen.y},
                     {area.Right() / screen.x, area.Top() / screen.y});
  object->SetOffsets({}, {});
  object->SetLocalScale({1, 1, 1});
  Canvas::UpdateAll();
}

}  // namespace slots
