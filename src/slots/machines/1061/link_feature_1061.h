#pragma once
#include "slots/framework/reels/strips/reel_strip_helper.h"
#include "slots/machines/1061/extra_info_1061.h"
#include "slots/machines/common/dimming.h"

namespace slots::s1061 {

class JackpotHUD1061;
class LinkHUD1061;
class LinkSymbol1061;
class LockRowManager1061;
class SlotMachine1061;

// The link game on 40 reels of one cell: holds the link symbols that land, opens the lock rows,
// plays the upgrades, and collects the open rows at the end.
class LinkFeature1061 : public Component {
  COMPONENT(LinkFeature1061, Component)
 public:
  struct StickySymbolInfo {
    int ReelIndex = 0;  // its cell
    Ref<LinkSymbol1061> linkSymbol;
    bool isUpgrade = false;
  };
  using SymbolIds = std::vector<std::string>;

  static constexpr int MAIN_SYMBOL_INDEX = 0, COLUMN_COUNT = kLinkColumns;
  static constexpr int NORMAL_REEL_CONVERT_COUNT = 20;  // the first cell of the base game's rows
  static constexpr std::string_view EMPTY_SYMBOL_ID = "0", WHEEL_SYMBOL_ID = "34",
                                    SYMBOL_ID_UNLOCK = "35", SYMBOL_ID_UPGRADE = "36";
  static constexpr std::array STICKY_ORDER_DEFAULT{11, 12, 13, 14, 15, 16, 17, 18};
  static constexpr int STICKY_MAX_ORDER = 19;  // of the row that is being collected
  static constexpr std::string_view TRIGGER_SHAKE = "Shake1";
  static constexpr SymbolVisualType appearVisual = SymbolVisualType::Etc1,
                                    loopVisual = SymbolVisualType::Etc2,
                                    linkInVisual = SymbolVisualType::Etc3,
                                    resultVisual = SymbolVisualType::Etc4,
                                    hitjackpotVisual = SymbolVisualType::Etc9;

  Ref<SlotMachine1061> slotMachine;
  Ref<ReelGroup> reelGroup;
  Ref<ReelStripFeed> feed;
  std::vector<Ref<SceneObject>> stickyRoots;  // by row
  std::vector<Ref<SortingGroup>> stickyRootsOrder;
  Ref<LinkHUD1061> purpleLinkHUD, normalLinkHUD;
  Ref<LockRowManager1061> lockRowManager;
  Ref<SceneObject> spinPanel;
  Ref<JackpotHUD1061> jackpotHUD;
  Ref<SceneObject> introRedPot;
  Ref<Animator> shakeAnim;
  DimmedSymbolData dimmedData;  // only its two colours count
  float initIntervalDelayTime = 0.1f, initDelayTime = 0, redPotIntroTime = 0;
  float spinStartDelayTime = 0, spinEndDelayTime = 0;
  float appearTime = 0, retriggerDelayTime = 0.5f, retriggerTime = 0;
  float upgradeStartDelayTime = 0, upgradeHitTime = 1, redOpenTime = 1, upgradeTime = 1;
  float upgradeCloseTime = 0;
  float resultStartDelayTime = 0, jackpotSymbolHitTime = 1, wheelDirectPayHitTime = 1;
  float resultSymbolTime = 0, resultEndDelayTime = 0;
  std::string spin_orders =
      "0, 5, 10, 15, 20, 25, 30, 35, 1, 6, 11, 16, 21, 26, 31, 36, 2, 7, 12 ,17, 22, 27, 32, 37, "
      "3, 8, 13, 18, 23, 28, 33, 38, 4, 9, 14, 19, 24, 29, 34, 39";
  std::string defaultReelStrip;

  bool IsInitializeEnd() const { return isInitializeEnd_; }
  bool IsAppearLink() const { return appearingCount_ > 0; }

  void InitializeEnter(Ref<ExtraInfo1061> extras, Ref<LinkSymbolManager1061> manager);
  // With the ids that the base game shows for a new game; without for one that is resumed.
  Routine Initialize(std::optional<SymbolIds> baseIds);
  Routine SpinStart();
  void SpinPreStop();
  void SpinStop();
  Routine SpinEnd();
  void LinkEnd();

  std::vector<Ref<Symbol>> GetLinkSymbolToRow(int row) const;  // of the reels that have landed
  bool IsValidAppear(int cell) const;                          // whether its row is open

 protected:
  void OnCreated() override;

 private:
  // --- the start
  void SetupSpinOrder();
  void SetupReelGroup(const std::optional<SymbolIds>& baseIds);
  void FeedToReelStrip();
  void InitializeReels(const SymbolIds& baseIds);
  void ChangeLinkSymbol();
  void AddStickySymbol();
  Routine PotIntro(bool init);
  void SetStickyRootOrder(int row, bool isRaised);

  // --- a spin
  void OnReelStateEnd(int cell, ReelState state, Ref<BaseReel> reel);
  Routine SetVisualAppear(Ref<Symbol> symbol, int cell);
  void UpdateLockRow(int cell, std::string_view id);
  void SetStickySymbol(int cell, bool init);
  void RemoveStickySymbol(int cell);
  void RemoveUpgradeStickySymbol();
  Routine UpgradeSymbolAppear();
  Task<bool> PlayUpgrade(ExtraInfo1061::UpgradeSymbolInfo upgrade);  // false: its id is unknown
  Routine OnRetrigger();

  // --- the collection
  Routine OnResult();
  Routine ResultWheelSymbol(Ref<LinkSymbol1061> wheel, ExtraInfo1061::RespinInfo record);
  Routine ResultJackpot(Ref<Symbol> symbol, int grade, int64_t upgradeValue, int64_t jackpotValue);
  void OnResultSymbol(Symbol& symbol);

  Ref<Symbol> SymbolAt(int cell) const;                // the held one, if there is one
  ExtraInfo1061::RespinInfo RecordOf(int cell) const;  // an empty one, if there is none

  Ref<ExtraInfo1061> extraInfo;
  Ref<LinkSymbolManager1061> linkSymbolManager;
  ReelStripHelper reelStripHelper;
  std::vector<int> SPIN_ORDER;
  std::vector<int> spinOrder;  // the cells that still spin
  std::vector<StickySymbolInfo> stickyList;
  Ref<LinkHUD1061> currentLinkHUD;
  bool isResetCount = false;  // a link symbol has landed on an open row in this spin
  bool isInitializeEnd_ = false, isCollected_ = false;
  int appearingCount_ = 0;  // symbols that have landed and are not held yet
};

}  // namespace slots::s1061
