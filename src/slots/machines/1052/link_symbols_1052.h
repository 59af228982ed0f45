/*
 * Declares two kinds of link symbol: one with a value and a badge, and one that adds a small
 * wheel. The wheel kind overrides the hooks of the plain one, so callers can hold either as a
 * LinkSymbol1052 and show, dress or spin it in the same way. The plain kind keeps the last value
 * and count, while the wheel kind keeps the set-up and idle states on which its calls depend.
 */
#pragma once
#include "engine/ui/describable.h"
#include "slots/framework/reels/symbols/coin_visual.h"
#include "slots/machines/1052/feature_kind_1052.h"
#include "slots/machines/common/wheel_symbol_reel.h"

namespace slots::s1052 {

// A link symbol: its value, and a badge with the spins for which it stays.
class LinkSymbol1052 : public CoinVisual {
  COMPONENT(LinkSymbol1052, CoinVisual)
 public:
  using JackpotValueType = slots::JackpotValueType;
  static constexpr std::string_view ANIM_HASH_STATE = "state", ANIM_HASH_SCALE_UP = "ScaleUp",
                                    ANIM_HASH_SCALE_DOWN = "ScaleDown";
  static constexpr std::string_view NORMAL_WHEEL_SYMBOL_ID = "34";  // never has a badge
  static constexpr int BADGE_MAX_COUNT = 3;

  Ref<Animator> rootAnim, badgeAnim;
  Ref<SkeletonAnimation> skeleton;
  // Times the total bet, this is the least value that counts as high: 20 at a bet of 500 makes
  // 10000.
  int64_t highTextTotalBetMultipleValue = 20;
  // Two looks of one badge; SetBadgeIdle switches between them.
  Ref<SceneObject> badge, badge_idle;
  Ref<TextMesh> badgeText;
  Ref<SoundPlayer> scaleDownSound, scaleUpSound;

  bool BadgeIdle() const { return badge_idle->IsActiveSelf(); }
  void SetBadgeIdle(bool idle);
  void SetBadgeActive(bool active);
  void SetBadgeCount(int count, bool isSticky, bool idleActive);
  int GetBadgeCount() const { return badgeCount; }
  void UpgradeBadgeCount();
  void DecreaseBadgeCount();
  virtual void SetActiveSwitchBadge(bool active);

  int64_t GetValue() const { return currentValue; }
  virtual void Show(int64_t payValue);

  virtual void OnAppear() {}
  virtual void SetSkin(std::string_view name);
  virtual void SetAnimation(std::string_view name, bool loop);
  virtual Routine OnSpinResult(std::string id);
  void ScaleUp(bool update);
  void ScaleDown();

 protected:
  void OnCreated() override;
  void OnEnabled() override;
  virtual void onVisualActivationChangeHandler(Ref<slots::Symbol> symbol, SymbolVisualType visual,
                                               bool activation);

 private:
  // Stays 0 for the symbol with id 34. Above 0, it lets Etc5 switch the badge from idle to active.
  int badgeCount = 0;
  // An amount, or the grade of a jackpot. It stays 0 in a wheel symbol, whose Show does nothing.
  int64_t currentValue = 0;
  // Empty until OnEnabled finds a machine above the symbol.
  Held<SlotMachineInfo> slotMachineInfo;
};

// Adds nothing to its base but a component type of its own, which the wheel symbol's reel field
// asks for.
class VerticalReel1052 : public WheelSymbolReel {
  COMPONENT(VerticalReel1052, WheelSymbolReel)
};

// A link symbol with a small wheel, which idles until the pay-out spins it to its value.
class LinkReelSymbol1052 : public LinkSymbol1052, public Describable {
  COMPONENT(LinkReelSymbol1052, LinkSymbol1052)
 public:
  // Strip items with these ids are given an amount by SetupValue; other ids are passed over.
  static constexpr std::array<std::string_view, 6> DirectPaySymbols{"11", "12", "13",
                                                                    "14", "15", "16"};

  Ref<VerticalReel1052> reel;
  std::string reelStrip;  // ids with commas between them
  float moveTime = 1;
  Curve slowdownAnimationCurve = Curve::Linear();
  Ref<SceneObject> reelMask, wheel;
  Ref<Animator> wheelAnimator;
  Ref<SkeletonAnimation> frameSkeleton;
  Ref<SortingGroup> reelBackSortingGroup, childReelSortingGroup, frameSortingGroup;
  // By default the back sits at defaultOrder + 1, so at 1. maskOrder serves only when no sorting
  // group is found above.
  int defaultOrder = 0, maskOrder = 6;
  float spinDuration = 0, stopIntervalTime = 0, visualChangeTime = 0;
  float wheelStartTime = 0.6f, wheelAppearDelayTime = 0.3f;
  Ref<SoundPlayer> wheelSpinSound, resultSpinSound;
  // These three have to be visuals that PlayFrameAnimation lists as moving the wheel, or the wheel
  // gets no trigger during a spin.
  SymbolVisualType wheelStartVisual = SymbolVisualType::Etc7;
  SymbolVisualType wheelLoopVisual = SymbolVisualType::Etc8;
  SymbolVisualType wheelEndVisual = SymbolVisualType::Etc9;

  FeatureKind currentFeature = FeatureKind::Normal;
  // The random start that JumpReelStrip chose. SetReelStripIndex does not update it, so use
  // GetReelStripIndex for the present place.
  int currentReelStripIndex = 0;

  void Initialize();  // once, when it is first needed
  void SetReelStripIndex(int index);
  int GetReelStripIndex() const { return reel->reelStrip.CurrentIndex; }
  void SetDefaultOrder() { SetOrders(defaultOrder + 1); }
  void SetMaskWheelOrder();
  void OnChangeFeatureKind(FeatureKind kind) { currentFeature = kind; }

  void OnAppear() override;
  void OnWheelActive();
  void OnWheelStart();
  // wheelActive tells whether the wheel stays shown afterwards.
  void StopWheelReel(bool wheelActive);
  Routine OnSpinResult(std::string id) override;

  // This symbol has no amount of its own.
  void Show(int64_t) override {}
  void ShowDP(const std::string&) override {}
  void SetSkin(std::string_view name) override;
  void Describe(Description& out) override;

 protected:
  void OnEnabled() override;
  void OnDisabled() override;
  void onVisualActivationChangeHandler(Ref<slots::Symbol> symbol, SymbolVisualType visual,
                                       bool activation) override;

 private:
  void SetupReelStrip();
  void SetupValue();
  void JumpReelStrip();
  void ResetSymbolOrder();
  void SetOrders(int back);
  void PlayFrameAnimation(SymbolVisualType visual);
  Routine StartWheelReel();

  // Null until Initialize has run, so SetupValue must not be called earlier.
  Ref<LinkSymbolManager1052> linkSymbolManager;
  RoutineHandle idleRoutine_;
  bool isIdling_ = false;  // outlasts the routine, which ends when the symbol is switched off
  bool isInitialize = false;
};

}  // namespace slots::s1052
