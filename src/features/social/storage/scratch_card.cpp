/*
 * Turns finger movement into erased cells of a grid. Pointer events are converted to the card's
 * own space and passed to RubTo, which stamps the brush along the way from the last point and
 * records whether the stroke erased anything new.
 */
#include "features/social/storage/scratch_card.h"

#include "app/screen.h"
#include "engine/ui/event_system.h"

namespace client {

FIELDS(EraseProgress)
FIELDS(ScratchCardManager, Progress, BrushRadius, InputEnabled)

bool EraseProgress::Erase(const Rect& surface, Vec2 center, float radius) {
  const size_t before = erased_.count();
  for (size_t cell = 0; cell < erased_.size(); ++cell) {
    // Column is cell % 16 and row is cell / 16: cell 17 has its centre at 1.5/16 of the width and
    // height.
    const float x = surface.x + surface.width * (static_cast<float>(cell % kSide) + .5f) / kSide;
    const float y = surface.y + surface.height * (static_cast<float>(cell / kSide) + .5f) / kSide;
    if (std::hypot(x - center.x, y - center.y) <= radius) erased_.set(cell);
  }
  return erased_.count() > before;
}

void ScratchCardManager::OnPointerDown(PointerEvent& event) {
  if (!InputEnabled) return;
  isScratching_ = true;
  // Set before RubTo, so a new stroke starts here and draws no line from where the last one ended.
  finger_ = ScreenToLocal(*object, event.position).value_or(Vec2());
  RubTo(finger_);
}

void ScratchCardManager::OnDrag(PointerEvent& event) {
  if (InputEnabled && isScratching_)
    RubTo(ScreenToLocal(*object, event.position).value_or(finger_));
}

// In steps of half a brush, so that a fast finger leaves no gaps.
void ScratchCardManager::RubTo(Vec2 point) {
  const Vec2 way = point - finger_;
  // With a radius of 50 and a way of 100 this gives floor(100 / 25) + 1 = 5 steps of 20. There is
  // at least one step, so a mere tap erases too.
  const float steps = std::floor(std::hypot(way.x, way.y) / std::max(BrushRadius / 2, 1.f)) + 1;
  for (float step = 1; step <= steps; ++step)
    isScratched_ |= Progress->Erase(object->GetRect(), finger_ + way * (step / steps), BrushRadius);
  finger_ = point;
}

void ScratchCardManager::Describe(Description& out) {
  if (InputEnabled)
    out.Hint(this, Format("{0:F0}% rubbed off; drag over it", Progress->GetProgress() * 100));
}

}  // namespace client
