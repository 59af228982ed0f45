#pragma once
#include "slots/machines/common/jackpot_grades.h"

namespace slots::s1061 {

class LinkSymbolManager1061;

enum class PotFeatureType { None = 0, Purple = 1, Red = 2, Blue = 4 };  // flags
ENUM_NAMES(PotFeatureType, None, Purple, Red, Blue)

}  // namespace slots::s1061

template <>
inline constexpr bool slots::isFlagSet<slots::s1061::PotFeatureType> = true;

namespace slots::s1061 {

// The link grid. Its cells count row by row from the top left.
constexpr int kLinkColumns = 5, kLinkRows = 8;

// What the extras of the last answer say of the pots, the gauge and the cells of the link grid.
class ExtraInfo1061 : public Component {
  COMPONENT(ExtraInfo1061, Component)
 public:
  struct RespinInfo {
    static constexpr int ROW_COUNT = kLinkRows, COLUMN_COUNT = kLinkColumns;

    int LinkIndex = 0;
    int ReelIndex = 0, MainSymbolIndex = 0;  // its column, and its row from the bottom
    // Coins, or a jackpot's grade below 0; for a wheel, the id that it stops on. 0: no link symbol.
    int64_t PayValue = 0;
    int64_t ResultJackpotValue = 0;  // what a jackpot or a wheel pays
    int64_t ResultUpgradeValue = 0;

    void SetIndex(int index);
    void SetValue(int64_t payValue, int64_t resultUpgradeValue, int64_t jackpotValue);
    bool MatchedRespinInfo(int linkIndex) const { return linkIndex == LinkIndex; }
    std::string ToString() const;
  };

  struct UpgradeSymbolInfo {
    int ReelIndex = 0;    // its cell
    int DirectPayID = 0;  // the link symbol whose value it adds
    int64_t CurrentValue = 0;
    std::vector<int> UpgradeSyms;  // the cells that it reaches

    void SetInfo(int reelIndex, int id, int64_t currentValue);
    void UpdateSyms(const std::vector<int>& respinList);  // those of them that connect to it
    std::string ToString() const;

   private:
    void UpdateConnectedPos(int target, const std::vector<int>& respinList);
  };

  static constexpr int EXTRA_INDEX_POT_LEVEL_PURPLE = 0, EXTRA_INDEX_POT_LEVEL_RED = 1,
                       EXTRA_INDEX_POT_LEVEL_BLUE = 2;
  static constexpr int EXTRA_INDEX_SUPER_BONUS_LEVEL = 3, EXTRA_INDEX_AVERAGE_BET = 4;
  static constexpr int EXTRA_INDEX_PROGRESS_POT = 5, EXTRA_INDEX_LINK_SYMBOL_COUNT = 6;
  static constexpr int EXTRA_INDEX_LINK_LOCK_ROW_COUNT = 7;
  static constexpr int EXTRA_INDEX_LINK_UNLOCK_ROW_COUNT = 8, EXTRA_COUNT_LINK_UNLOCK_ROW_COUNT = 4;
  static constexpr int EXTRA_INDEX_UNLOCK_MAX_COUNT = 12;
  // Blocks with a value for each cell.
  static constexpr int EXTRA_INDEX_LINK_VALUE = 13, EXTRA_INDEX_RESULT_UPGRADE_VALUE = 53,
                       EXTRA_INDEX_UPGRADE_ID = 93, EXTRA_INDEX_RESULT_JACKPOT_VALUE = 173;
  static constexpr int MAX_LINK_SYMBOL_COUNT = kLinkColumns * kLinkRows;
  static constexpr int DEFAULT_POT_LEVEL = 1, SUPER_POT_LEVEL = 10;

  Ref<LinkSymbolManager1061> linkSymbolManager;

  int PurplePotLevel = 0, RedPotLevel = 0, BluePotLevel = 0;
  int SuperBonusLevel = 0;
  int64_t AverageBet = 0;
  int UnlockMaxCount = 0;  // what an unlock symbol takes off every lock row
  PotFeatureType CurrentPotFeature = PotFeatureType::None;
  bool PurplePotUpgrade = false, RedPotUpgrade = false, BluePotUpgrade = false;
  int CurrentLinkSymbolCount = 0, CurrentLinkLockRowCount = 0;
  std::vector<int> CurrentUnlockRowCount;  // link symbols that each lock row still needs

  bool IncludePurplePot() const { return Has(CurrentPotFeature, PotFeatureType::Purple); }
  bool IncludeRedPot() const { return Has(CurrentPotFeature, PotFeatureType::Red); }
  bool IncludeBluePot() const { return Has(CurrentPotFeature, PotFeatureType::Blue); }
  int PotCount() const { return IncludePurplePot() + IncludeRedPot() + IncludeBluePot(); }
  bool HasPotFeature() const { return CurrentPotFeature != PotFeatureType::None; }
  bool IsTriplePot() const { return static_cast<int>(CurrentPotFeature) == 7; }
  bool IsSuperLink() const { return IsTriplePot() && SuperBonusLevel == SUPER_POT_LEVEL; }

  void Initialize();
  void OnUpdateInfo();
  void SetNormalFeature();
  void SetPotFeature();
  void OnResetInfo() { respinInfos.clear(); }
  bool GetPotUpgrade(PotFeatureType type) const;
  const RespinInfo* GetRespinInfo(int cell) const;  // null without records
  const std::vector<UpgradeSymbolInfo>& GetUpgradeRespinInfo() const { return upgradeInfos; }
  std::vector<int64_t> GetJackpotList(int length) const;  // the highest amount won, by grade
  // Hands out the amounts of a grade that was won on several cells, the lowest cell's first.
  // Cells of closed rows are never collected.
  void SetOverlapLinkJackpotList(const std::function<bool(int cell)>& isOpen);
  int64_t GetOverlapLinkJackpot(int grade) { return wonJackpots.Take(grade); }

 private:
  void SetUpgradeBindList();

  std::vector<UpgradeSymbolInfo> upgradeInfos;
  std::vector<RespinInfo> respinInfos;
  WonJackpots wonJackpots;
  Ref<SlotMachine> slotMachine;
};

}  // namespace slots::s1061
