#pragma once
#include "engine/ui/describable.h"
#include "slots/framework/foundation/pools.h"

namespace slots::s1075 {

class SlotMachine1075;

// Lies over a reel that expands.
class ExpandReelEffect1075 : public Component {
  COMPONENT(ExpandReelEffect1075, Component)
};

// Where a payline crosses a reel.
class ExpandPaylineItem1075 : public Component {
  COMPONENT(ExpandPaylineItem1075, Component)
 public:
  Ref<SceneObject> cube, line;  // on a reel that pays, and on any other
  void ActiveItem(bool isHit);
};

class ExpandPayline1075 : public Component {
  COMPONENT(ExpandPayline1075, Component)
 public:
  std::vector<Ref<ExpandPaylineItem1075>> expandPayItemArray;  // by reel
  void Draw(const std::vector<int>& hitReelList);
};

// Shows the paylines over the expanded reels, one after the other.
class ExpandPaylines1075 : public Component {
  COMPONENT(ExpandPaylines1075, Component)
 public:
  Ref<SlotMachine1075> slotMachine;  // none: the one above it
  std::vector<Ref<ExpandPayline1075>> expandPaylineArray;
  float beforeDelayTime = 0, afterDelayTime = 0;
  float payDelayTime = 0.5f;  // of each line

  bool isSkipPay = false;

  Routine Draw(std::vector<int> hitReelIndexList);
  Routine DrawLine(std::vector<int> hitReelIndexList);
  void RemoveAllPayline();
  void SkipPay() { isSkipPay = true; }
  float GetDrawTime() const { return payDelayTime * static_cast<float>(expandPaylineArray.size()); }

 protected:
  void OnCreated() override;
};

// Dresses the bonus symbol of the free spins, and fills the reels that expand with it. A tap on the
// reels shortens the filling, and another the pay.
class ExpandPay1075 : public Component, public Describable {
  COMPONENT(ExpandPay1075, Component)
 public:
  static constexpr std::string_view NOT_BONUS_SYMBOL_ID = "0";
  static constexpr int SYMBOL_VISUAL_INDEX_NORMAL = 0, SYMBOL_VISUAL_INDEX_BONUS = 1;
  static constexpr int EXTRA_BONUS_SYMBOL = 0;
  static constexpr int EXTRA_EXPAND_RESULT_REEL_INDICES[] = {1, 2, 3, 4, 5};

  float fillExpandSymbolDelayTime = 0.5f, clearAfterDelayTime = 0.5f;
  float appearExpandReelEffectDelayTime = 1;
  SymbolVisualType expandSymbolAppearVisual = SymbolVisualType::Idle;
  SymbolVisualType expandSymbolHitVisual = SymbolVisualType::Idle;
  SymbolVisualType expandSymbolDisableVisual = SymbolVisualType::Idle;
  Ref<ExpandPaylines1075> expandPaylines;
  Ref<ReelGroup> reelGroup;
  Ref<ExpandReelEffect1075> expandReelEffect;
  Ref<SceneObject> expandReelEffectRoot;
  Ref<SoundPlayer> sfxExpandReelEffect;
  std::vector<Ref<SoundPlayer>> sfxChangeBonusSymbolArray;
  Ref<SlotMachine1075> slotMachine;  // none: the one above it

  bool isExpanding = false, isPaying = false;

  const std::string& GetBonusSymbolID() const { return bonusSymbolID_; }
  int GetExtra(int index) const;  // -1 for one that the answer lacks
  void SetupBonusSymbol();
  void ClearBonusSymbol();

  void SetupExpandPay();
  Routine ExpandReel();
  Routine AppearExpandReelEffect();
  void DisappearExpandReelEffect();
  Routine FillExpandReel();
  Ref<Symbol> AddStickyBonusSymbol(Ref<BaseReel> reel, int mainIndex);
  Routine Pay(std::function<void()> finishCallback);
  void HitExpandSymbol();
  void ClearExpandReel();
  float GetExpandPayTime() const { return expandPaylines->GetDrawTime(); }

  Routine WaitForSeconds(float seconds);  // ends early when the filling is skipped
  void OnClickSpinPanel();
  void SkipExpandSymbol() { isForceSkipExpandSymbol_ = true; }
  void StopAllPaylines() { expandPaylines->SkipPay(); }
  void Describe(Description& out) override;

 protected:
  void OnCreated() override;

 private:
  std::string bonusSymbolID_{NOT_BONUS_SYMBOL_ID};
  GameObjectPool<ExpandReelEffect1075> expandReelEffectPool_;
  std::vector<Ref<ExpandReelEffect1075>> cacheExpandReelEffectList_;
  std::vector<int> expandReelIndexList_;
  std::vector<Ref<Symbol>> expandSymbolList_;
  bool isForceSkipExpandSymbol_ = false, isForceSkipPay_ = false;
  bool canClick_ = true;
};

}  // namespace slots::s1075
