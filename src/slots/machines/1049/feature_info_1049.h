#pragma once
#include "slots/framework/types.h"

namespace slots {
class Extras;
}
namespace slots::s1049 {

// The numbers of these enumerations are the server's.
enum class VaultFeature { None = 0, Red = 1, Green = 2, Purple = 4 };
ENUM_NAMES(VaultFeature, None, Red, Green, Purple)
// DP pays coins. Gold is the client's own: what a fully opened vault shows at first.
enum class VaultBonusType { None, DP, ExtraSpin, Grand, Major, Minor, Mini, Gold = 100 };
ENUM_NAMES(VaultBonusType, None, DP, ExtraSpin, Grand, Major, Minor, Mini, Gold)
enum class MegaBonusType { None, coin, Multiple, WinAll, End };
ENUM_NAMES(MegaBonusType, None, coin, Multiple, WinAll, End)
enum class Jackpot { None = -1, Grand, Major, Minor, Mini };
ENUM_NAMES(Jackpot, None, Grand, Major, Minor, Mini)

inline constexpr std::array kVaults{VaultFeature::Red, VaultFeature::Green, VaultFeature::Purple};
inline constexpr std::array kJackpots{Jackpot::Grand, Jackpot::Major, Jackpot::Minor,
                                      Jackpot::Mini};

Jackpot ConvertVaultBonusTypeToJackpot(VaultBonusType type);
inline bool IsJackpotBonusType(VaultBonusType type) {
  return ConvertVaultBonusTypeToJackpot(type) != Jackpot::None;
}
std::string JackpotWord(Jackpot jackpot);  // "GRAND"

// What a vault symbol holds in the free game.
struct BonusVaultSymbolInfo1049 {
  VaultBonusType vaultBonusType = VaultBonusType::None;
  std::string value;   // as it is shown
  int64_t origin = 0;  // coins, spins, or the letter's place in its jackpot's word
  bool operator==(const BonusVaultSymbolInfo1049&) const = default;
};
// A bonus travels to its symbol as the value of a strip's item: "DP:1K:1000".
std::string ConvertVaultBonusToReelStripValue(const BonusVaultSymbolInfo1049& bonus);
BonusVaultSymbolInfo1049 ConvertReelStripValueToVaultBonus(std::string_view value);

struct MegaBonusItemInfo1049 {
  MegaBonusType bonusType = MegaBonusType::None;
  std::string value;  // as it is shown
  int64_t origin = 0;
};

struct MegaBonusFloorInfo1049 {
  int selectIndex = -1;  // of the item that the player's pick reveals
  std::vector<MegaBonusItemInfo1049> itemList;
  void Reset() { *this = {}; }
};

struct VaultPotInfo1049 {
  int currentStep = 0, prevStep = 0;
  bool isMaxStep = false;  // it starts its feature with this spin
  bool isUpgrade = false;
  std::string ToString() const;
};

// What the extras of one answer say. Values that an answer lacks within a group read as 0.
class FeatureInfo1049 {
 public:
  static constexpr int EXTRA_INDEX_MAP_STEP = 0;
  static constexpr int EXTRA_INDEX_MAP_GAUGE_CURRENT = 1, EXTRA_INDEX_MAP_GAUGE_GOAL = 2;
  static constexpr int EXTRA_INDEX_MAP_BET_STACK_COIN = 3, EXTRA_INDEX_MAP_BET_STACK_COUNT = 4;
  static constexpr int EXTRA_INDEX_MAP_RESULT_START = 5, EXTRA_COUNT_MAP_RESULT = 48;
  static constexpr int EXTRA_INDEX_MAP_RESULT_HIT_START = 53, EXTRA_COUNT_MAP_RESULT_HIT = 6;
  static constexpr int EXTRA_INDEX_VAULT_BONUS_RESULT = 59, EXTRA_INDEX_VAULT_BONUS_RESULT_CNT = 25;
  static constexpr int EXTRA_INDEX_VAULT_RED_STEP = 84, EXTRA_INDEX_VAULT_GREEN_STEP = 85;
  static constexpr int EXTRA_INDEX_VAULT_PURPLE_STEP = 86;
  static constexpr int EXTRA_INDEX_JACKPOT_GRAND = 87, EXTRA_INDEX_JACKPOT_MAJOR = 88;
  static constexpr int EXTRA_INDEX_JACKPOT_MINOR = 89, EXTRA_INDEX_JACKPOT_MINI = 90;
  static constexpr int EXTRA_INDEX_VAULTFEATURE = 91, EXTRA_INDEX_VAULT_TRIGGER_IN_FREEGAME = 92;
  static constexpr int EXTRA_INDEX_NUDGE = 93, EXTRA_INDEX_MYSTERY_TRIGGER = 98;
  static constexpr int EXTRA_INDEX_BONUS_VAULT_SYMBOL_COUNT = 99;
  static constexpr int EXTRA_INDEX_BONUS_VAULT_SYMBOL_INFO = 100;
  static constexpr int FEATURE_MAP_INDEX = 1;
  static constexpr int MAP_CHATER_CNT = 5;  // steps in a chapter
  static constexpr int VAULT_POT_MAX_STEP = 5;
  static constexpr std::array MAP_MEGA_BONUS_FLOOR_COUNT_ARRAY{5, 5, 4, 4, 3, 3};
  static constexpr std::array MAP_MEGA_BONUS_ITEM_INDEX_ARRAY{4, 9, 13, 17, 20, 23};  // the last
  static constexpr std::string_view WILD_SYMBOL_ID = "41";
  static constexpr int STACKED_WILD_COUNT = 6;

  bool IsRedVaultFeatureOn = false, IsGreenVaultFeatureOn = false, IsPurpleVaultFeatureOn = false;
  bool IsMysteryTrigger = false;
  int64_t CurrentMapGauge = 0, GoalMapGauge = 0;
  int CurrentMapIndex = 0, CurrentMapChapter = 0;
  bool IsMapFeatureTrigger = false, IsMegaFeatureTrigger = false;
  int64_t MapFeatureWinCoins = 0;
  std::vector<MegaBonusFloorInfo1049> MegaBonusFloorInfoList;  // of the last mega bonus
  // The collected letters; the highest bit is the first letter.
  int GrandJackpotWordsBinary = 0, MajorJackpotWordsBinary = 0;
  int MinorJackpotWordsBinary = 0, MiniJackpotWordsBinary = 0;

  FeatureInfo1049& Initialize(const SlotMachine& machine);
  void Update(bool isEnter);                // with isEnter, the map's win stays as it is
  void Copy(const FeatureInfo1049& other);  // its vault pots

  const VaultPotInfo1049& GetVaultPot(VaultFeature vault) const { return vaultPotList_.at(vault); }
  int GetCurrentVaultStep(VaultFeature vault) const;
  bool IsValidVaultFeature() const;
  int GetBonusVaultSymbolCount() const { return static_cast<int>(bonuses_.size()); }
  BonusVaultSymbolInfo1049 GetBonusVaultSymbol(int index) const { return bonuses_.at(index); }
  bool IsNudge(int reelIndex) const { return GetNudgeCount(reelIndex) != 0; }
  int GetNudgeCount(int reelIndex) const { return nudgeList_.at(reelIndex); }
  std::string GetMapWinCoins(int stepIndex) const;
  static std::string ToKmbForMegaBonus(int64_t value);

 private:
  void UpdateVaultBonuses(const Extras& extras);
  void UdpateNudge(const Extras& extras);
  void UpdateVaults(const Extras& extras);
  void UpdateMap(const Extras& extras, bool isEnter);
  void UpdateMegaBonusFloors(const Extras& extras);

  Held<SlotMachineInfo> info_;
  std::vector<BonusVaultSymbolInfo1049> bonuses_;
  std::vector<int> nudgeList_;
  std::map<VaultFeature, VaultPotInfo1049> vaultPotList_;
  std::vector<int64_t> mapResultList_;
};

}  // namespace slots::s1049
