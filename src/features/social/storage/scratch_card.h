#pragma once
#include <bitset>

#include "engine/ui/describable.h"
#include "engine/ui/pointer.h"

namespace client {

// How much of a scratch card's surface is gone. The surface is a grid of cells.
class EraseProgress : public Component {
  COMPONENT(EraseProgress, Component)
 public:
  static constexpr int kSide = 16;

  float GetProgress() const { return static_cast<float>(erased_.count()) / (kSide * kSide); }
  // Erases the cells of `surface` whose centres lie within the circle. Returns whether any was
  // left.
  bool Erase(const Rect& surface, Vec2 center, float radius);

 private:
  std::bitset<kSide * kSide> erased_;
};

// A surface that the finger rubs away.
class ScratchCardManager : public Component,
                           public PointerDownHandler,
                           public PointerUpHandler,
                           public DragHandler,
                           public Describable {
  COMPONENT(ScratchCardManager, Component)
 public:
  Ref<EraseProgress> Progress;
  float BrushRadius = 50;
  bool InputEnabled = true;

  bool IsScratched() const { return isScratched_; }    // this stroke has erased something
  bool IsScratching() const { return isScratching_; }  // a finger is on the card

  void OnPointerDown(PointerEvent& event) override;
  void OnDrag(PointerEvent& event) override;
  void OnPointerUp(PointerEvent&) override { isScratched_ = isScratching_ = false; }
  void Describe(Description& out) override;

 private:
  void RubTo(Vec2 point);

  Vec2 finger_;  // in the card's own space
  bool isScratched_ = false, isScratching_ = false;
};

}  // namespace client
