#pragma once
#include "slots/framework/machine/slot_records.h"
#include "slots/machines/1061/extra_info_1061.h"
#include "slots/machines/1061/link_symbols_1061.h"

namespace slots::s1061 {

// Knows what each link symbol is worth at the bet, and puts that on those that the reels add. The
// symbol pool and all reels lie below it.
class LinkSymbolManager1061 : public Component {
  COMPONENT(LinkSymbolManager1061, Component)
 public:
  enum class LinkSymbolType { DP, Jackpot, Unlock, Upgrade };
  using JackpotValueType = LinkSymbol1061::JackpotValueType;

  struct LinkSymbolInfo {
    RECORD(LinkSymbolInfo)
    static constexpr double CORRECTION_VALUE = 0.01;  // direct pays are hundredths of the bet

    std::string id;
    LinkSymbolType type = LinkSymbolType::DP;
    PotFeatureType potType = PotFeatureType::None;
    JackpotValueType jackpotType{};
    int64_t DP = 0;  // coins, or a jackpot's grade
    int dpIndex = 0;

    int IntID() const;
    int Grade() const { return static_cast<int>(jackpotType); }
    void SetDirectPay(const DirectPayData& data, int64_t totalBet);
    int64_t GetRandomDirectPay(const DirectPayData& data, int64_t totalBet) const;
    bool GetDirectPay(int64_t resultValue) const { return resultValue == DP; }
    bool IsDirectPayType() const { return type == LinkSymbolType::DP; }
    bool IsjackpotType() const { return type == LinkSymbolType::Jackpot; }
    bool IsWheelType() const { return IsjackpotType() && jackpotType == JackpotValueType::Wheel; }
    bool IsUpgrade() const { return type == LinkSymbolType::Upgrade; }
    bool IsUnlock() const { return type == LinkSymbolType::Unlock; }
    std::string ToString() const;
  };

  static constexpr std::array normalLinkSymbolKeyID{'2', '3'};
  static constexpr size_t NORMAL_REEL_INDEX = 0, LINK_REEL_INDEX = 1;
  static constexpr int DEFAULT_ROW_COUNT = kLinkColumns;  // cells in a row

  std::vector<LinkSymbolInfo> linkSymbolInfoList;
  std::vector<Ref<SpriteRenderer>> topCustomMask, bottomCustomMask;          // by row
  std::vector<Ref<SpriteRenderer>> topLinkCustomMask, bottomLinkCustomMask;  // by row
  std::vector<Ref<ReelGroup>> featureReelGroups;
  std::vector<Ref<SceneObject>> spinPanels;

  void Initialize(DirectPayData directPays, Ref<ExtraInfo1061> extras, Held<SlotMachineInfo> info);
  bool IsInitialized() const { return static_cast<bool>(extraInfo); }
  void UpdateReelGroup();
  void TotalBetChangeUpdateInfo(std::optional<int64_t> bet);
  void OnSymbolAdded(int reelIndex, Ref<BaseReel> reel, Ref<Symbol> symbol, int stripIndex);
  void SetLinkSymbol(Ref<Symbol> symbol, int reelIndex, bool useRespinInfo);

  // Null where the table has none.
  const LinkSymbolInfo* GetLinkSymbolInfo(std::string_view id) const;
  const LinkSymbolInfo* GetLinkSymbolInfo(int64_t value) const;
  static Ref<LinkSymbol1061> GetLinkSymbol(Ref<Symbol> symbol);
  int64_t GetValue(std::string_view id) const;
  int64_t GetRandomValue(std::string_view id) const;
  // The id that a pot symbol of the base game has on the link grid.
  static std::string ParseNormalLinkSymbolID(const std::string& id);

  // --- drawing orders
  void UpdateShowingWheelSymbol(LinkSymbol1061& symbol, int reelIndex);
  void UpdateShowingWheelSymbol_Normal(LinkSymbol1061& wheel);
  void UpdateShowingWheelSymbol_Link(LinkSymbol1061& wheel, int cell);
  void UpdateShowingLinkSymbol(LinkSymbol1061& symbol, int cell);

 private:
  int ReelOrder(int cell) const;

  DirectPayData directPayData;
  Ref<ExtraInfo1061> extraInfo;
  Held<SlotMachineInfo> slotMachineInfo;
  int linkWheelSymbolShowingCount = 0;
  size_t currentReelIndex = NORMAL_REEL_INDEX;
  Ref<ReelGroup> currentReelgroup;
};
ENUM_NAMES(LinkSymbolManager1061::LinkSymbolType, DP, Jackpot, Unlock, Upgrade)

}  // namespace slots::s1061
