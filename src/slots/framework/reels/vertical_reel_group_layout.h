#pragma once
#include "slots/framework/types.h"

namespace slots {

// Lays the reels of the group on the same object out in a grid around its centre.
class VerticalReelGroupLayout : public Component {
  COMPONENT(VerticalReelGroupLayout, Component)
 public:
  bool onlyEditorMode = true;  // leaves them alone while the game runs
  int reelColumn = 0;          // 0: all in one row
  float spaceX = 0.1f, spaceY = 0;
  Vec2 offset;
  std::vector<Vec3> reelOffsets;  // of single reels

  float ReelWidth = 0, ReelHeight = 0;

  Vec3 GetReelPosOffset(int index) const;

 protected:
  void OnCreated() override;
  void OnFrame() override;

 private:
  void SetupReelGroup();
  void UpdateSize();
  void UpdatePosition();

  Ref<ReelGroup> reelGroup_;
  std::vector<float> depths_;  // of the reels before their offsets
};

}  // namespace slots
