#pragma once
// Small components on symbols and around the reels.
#include "slots/machines/1053/types_1053.h"

namespace slots::s1053 {

// Lifts its reel above the board while it shows anything but its idle look.
class ScatterSymbol1053 : public Component {
  COMPONENT(ScatterSymbol1053, Component)
 public:
  static constexpr int SCATTER_HIT_ORDER = 47;

  Ref<Symbol> symbol;

  void ChangeReelOrder(Ref<Symbol> changed, SymbolVisualType visualType, bool active);
  void ChangeSortingOrder(Ref<BaseReel> reel);
  void ResetSortingOrder();

 protected:
  void OnCreated() override;

 private:
  Ref<SortingGroup> raised_;  // the symbol may have left that reel by the time it is idle again
  int cachedReelSortingOrder_ = -1;
};

// The wild that stays on the centre reel.
class BaseWildSymbol1053 : public Component {
  COMPONENT(BaseWildSymbol1053, Component)
 public:
  Ref<Symbol> symbol;
  Objects multipleArr;  // from x1 on

  void Init(Ref<ExtraManager1053> extraManager) { extraManager_ = extraManager; }
  void Idle();
  void ChangeMultiple();

 private:
  Ref<ExtraManager1053> extraManager_;
};

// Around a reel of the purple game.
class MultipleFrame1053 : public Component {
  COMPONENT(MultipleFrame1053, Component)
 public:
  Ref<Animator> animator;
  Objects frames;  // from x2 on

  void ActiveFrame(int multiple) { ShowOnly(frames, int64_t{multiple} - 2); }
  void UnactiveFrame() { SetShown(frames, false); }
  void ClearFrame() { UnactiveFrame(); }
  void Hit() { SetTrigger(animator, "Result"); }
};

class JackpotHUD1053 : public Component {
  COMPONENT(JackpotHUD1053, Component)
 public:
  std::vector<Ref<Animator>> jackpotAnimator;  // by grade
  Ref<Animator> bgAnimator;
  Ref<SlotMachine1053> slotMachine;

  void Hit(int jackpotGrade);
  void ResetJackpotUnit(int64_t coins, int jackpotIndex);

 protected:
  void OnCreated() override;
};

}  // namespace slots::s1053
