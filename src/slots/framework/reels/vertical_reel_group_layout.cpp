/*
 * Places the reels of a ReelGroup in a centred grid. SetupReelGroup finds the group and takes the
 * cell size once; OnFrame then, unless onlyEditorMode is set, measures the cell again and moves
 * the reels to their places. The size must be known before the positions, since the grid's steps
 * are made from it.
 */
#include "slots/framework/reels/vertical_reel_group_layout.h"

#include "slots/framework/reels/base_reel.h"
#include "slots/framework/reels/reel_group.h"

namespace slots {

FIELDS(VerticalReelGroupLayout, onlyEditorMode, reelColumn, spaceX, spaceY, offset, reelOffsets)

void VerticalReelGroupLayout::OnCreated() { SetupReelGroup(); }

void VerticalReelGroupLayout::SetupReelGroup() {
  reelGroup_ = GetComponent<ReelGroup>();
  if (!reelGroup_) return;
  // A reelColumn of 0 is replaced here by the group's own count, which puts the reels in one row.
  if (reelColumn == 0) reelColumn = reelGroup_->Column();
  if (reelGroup_->GetReel(0)) UpdateSize();  // effects read the size, also in editor-only mode
}

void VerticalReelGroupLayout::OnFrame() {
  // Tries again on each frame for as long as no group has been found.
  if (!reelGroup_) SetupReelGroup();
  if (onlyEditorMode || !reelGroup_ || reelGroup_->Column() == 0) return;
  UpdateSize();
  UpdatePosition();
}

Vec3 VerticalReelGroupLayout::GetReelPosOffset(int index) const {
  // A negative index becomes a huge size_t, so it fails the range test like one past the end.
  auto at = static_cast<size_t>(index);
  return at < reelOffsets.size() ? reelOffsets[at] : Vec3();
}

void VerticalReelGroupLayout::UpdateSize() {
  // The first reel stands for all of them: its symbol size times its visible rows gives the cell.
  Ref<BaseReel> first = reelGroup_->GetReel(0);
  ReelWidth = first->symbolSize.x;
  ReelHeight = first->symbolSize.y * static_cast<float>(first->mainSymbolsLength);
}

void VerticalReelGroupLayout::UpdatePosition() {
  int columns = std::max(reelColumn, 1);
  // Rounds up: 5 reels in 3 columns give (5 + 2) / 3 = 2 rows, and reel 4 lands in column 1 of row
  // 1.
  int rows = (reelGroup_->Column() + columns - 1) / columns;
  Vec2 step{ReelWidth + spaceX, ReelHeight + spaceY};
  float left = offset.x - step.x * static_cast<float>(columns - 1) / 2;
  float top = offset.y + step.y * static_cast<float>(rows - 1) / 2;
  for (int i = 0; i < reelGroup_->Column(); ++i) {
    SceneObject& reel = *reelGroup_->GetReel(i)->object;
    Vec3 own = GetReelPosOffset(i);
    auto at = static_cast<size_t>(i);
    // The depth is noted before the reel is first moved. Adding own.z to the current depth instead
    // would push the reel further on every frame.
    if (at == depths_.size()) depths_.push_back(reel.LocalPosition().z);
    reel.SetLocalPosition({left + step.x * static_cast<float>(i % columns) + own.x,
                           top - step.y * static_cast<float>(i / columns) + own.y,
                           depths_[at] + own.z});
  }
}

}  // namespace slots
