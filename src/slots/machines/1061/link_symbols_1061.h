#pragma once
#include "engine/ui/describable.h"
#include "engine/ui/renderer.h"
#include "slots/framework/reels/symbols/coin_visual.h"
#include "slots/machines/common/jackpot_grades.h"
#include "slots/machines/common/wheel_symbol_reel.h"

namespace slots::s1061 {

class LinkSymbolManager1061;

// Puts a random ordinary symbol in the place of every id of the range.
void ReplaceWithOrdinarySymbols(ReelStrip& strip, int firstId, int lastId);
std::string RandomOrdinarySymbol();

// A cell of the link grid, or the small reel within a wheel symbol.
class VerticalReel1061 : public WheelSymbolReel {
  COMPONENT(VerticalReel1061, WheelSymbolReel)
 public:
  static constexpr std::array<std::string_view, 5> WHEEL_SYMBOLS{"34", "54", "74", "94", "36"};
  static constexpr std::string_view UNLOCK_SYMBOL = "35";

  Ref<SceneObject> wheelReel;  // parent of link symbols, which the mask does not cut
  Ref<SpriteMask> targetMask;

  void OnSlotMachineAwake() override;
  void ConvertReelStrip() { ReplaceWithOrdinarySymbols(reelStrip, 21, INT32_MAX); }
  using VerticalReel::AddSymbol;
  Ref<Symbol> AddSymbol(int reelStripIndex, std::string_view id, std::string_view value,
                        bool addToFirst) override;
  Ref<SpriteMask> GetTargetMask() const { return targetMask; }
  Ref<SceneObject> GetWheelReelTransform() const { return wheelReel; }
};

// Shows what a link symbol pays, and what upgrades have added to it.
class LinkSymbol1061 : public CoinVisual, public Describable {
  COMPONENT(LinkSymbol1061, CoinVisual)
 public:
  using JackpotValueType = slots::JackpotValueType;

  static constexpr SymbolVisualType upgradeVisual = SymbolVisualType::Etc5;
  static constexpr std::string_view SPINE_RED_OPEN = "RedOpen", SPINE_RED_LOOP = "RedLoop",
                                    SPINE_RED_CLOSE = "RedClose";

  int64_t highTextTotalBetMultipleValue = 20;  // bets from which the second coin text shows
  Ref<SkeletonAnimation> spine;
  Ref<SceneObject> dpBase;
  Ref<TextMesh> upgradeValueText;
  bool upgradeSymbol = false, unlockSymbol = false;
  Ref<SortingGroup> upgradeSorting, coinVisualSorting, idleSortingGroup;

  bool IsUnlock() const { return unlockSymbol; }
  void HideAll() override;
  void ShowDP(const std::string& text) override;
  virtual void onVisualActivationChangeHandler(Ref<slots::Symbol>, SymbolVisualType, bool) {}
  virtual void OnAppear() {}
  virtual void Show(int64_t pay);  // coins, or a jackpot's grade
  virtual Routine OnSpinResult(std::string symbolID);
  virtual int OnSymbolAdded(int /*showingIndex*/) { return 0; }
  virtual void OnSymbolAddedLink(int sortingOrder, int reelOrder);
  virtual Routine SetRedOpenAnimation(float openTime);
  virtual void SetRedCloseAnimation();
  virtual void SetAnimation(std::string_view name, bool queue, bool loop);
  virtual void SetUpgradeValue(int64_t added, bool withVisual);
  void Describe(Description& out) override;

 protected:
  void OnCreated() override;
  void ClearUpgradeText();

  int64_t currentValue = 0, upgradeValue = 0;

 private:
  Ref<SlotMachine> slotMachine_;
};

// The wheel and the upgrade symbol: a small reel of link symbols that stops on the server's result.
class LinkWheelSymbol1061 : public LinkSymbol1061 {
  COMPONENT(LinkWheelSymbol1061, LinkSymbol1061)
 public:
  using OnDisableWheel = Event<>;

  static constexpr SymbolVisualType disapperDPVisual = SymbolVisualType::Etc5,
                                    wheelStartVisual = SymbolVisualType::Etc6,
                                    wheelLoopVisual = SymbolVisualType::Etc7,
                                    wheelEndVisual = SymbolVisualType::Etc8;
  static constexpr std::string_view SPINE_ANIM_APPEAR = "Appear", SPINE_ANIM_LOOP = "AppearLoop",
                                    SPINE_ANIM_RESULT = "Result", SPINE_ANIM_UPGRADE = "Upgrade",
                                    SPINE_ANIM_LINK_IN = "LinkIn", SPINE_ANIM_HIT = "Hit",
                                    SPINE_ANIM_HIT_JACKPOT = "Hit_Jackpot";
  static constexpr std::array<std::string_view, 8> DirectPaySymbols{"21", "22", "23", "24",
                                                                    "25", "26", "27", "28"};

  Ref<VerticalReel1061> reel;
  float moveTime = 1;  // of one idle step
  Curve slowdownAnimationCurve = Curve::Linear();
  std::string reelStrip;
  Ref<SkeletonAnimation> spineFrame;
  Ref<SceneObject> wheel;
  Ref<SortingGroup> reelBackSortingGroup, childReelSortingGroup, frameSortingGroup;
  Ref<SortingGroup> wheelBgSortingGroup, baseSortingGroup;
  int defaultOrder = 10;
  Ref<SpriteMask> reelMask, upgradeTextMask;
  float spinDuration = 0, stopIntervalTime = 0, visualChangeTime = 0, wheelStartTime = 0.6f;
  OnDisableWheel OnDisableWheelEvent;

  void Initialize();
  void OnWheelStart();
  void StopWheelReel(bool showWheel);
  void SetSpineFrameAnimation(SymbolVisualType visual);

  void ShowDP(const std::string&) override {}
  void onVisualActivationChangeHandler(Ref<slots::Symbol>, SymbolVisualType visual,
                                       bool isOn) override;
  void Show(int64_t) override;
  Routine OnSpinResult(std::string symbolID) override;
  int OnSymbolAdded(int showingIndex) override;  // returns the order for the masks of the base game
  void OnSymbolAddedLink(int sortingOrder, int reelOrder) override;
  void SetRedCloseAnimation() override;
  void SetUpgradeValue(int64_t added, bool withVisual) override;
  void Describe(Description& out) override;

 protected:
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void SetupReelStrip();
  void SetupValue();
  void UpdateValue(Ref<slots::Symbol> face);
  std::string FaceValue(std::string_view id) const;  // empty for one that is no coin
  Routine StartWheelReel();

  Ref<LinkSymbolManager1061> linkSymbolManager;
  RoutineHandle idleSteps_;
  bool isInitialize = false;
  bool hasSpun_ = false;
};

}  // namespace slots::s1061
