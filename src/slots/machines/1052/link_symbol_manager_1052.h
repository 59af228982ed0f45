#pragma once
#include "slots/framework/machine/slot_records.h"
#include "slots/machines/1052/feature_kind_1052.h"

namespace slots::s1052 {

// Knows the link symbols and what they pay at the current bet, and gives each one that a reel adds
// its value and its badge.
class LinkSymbolManager1052 : public Component {
  COMPONENT(LinkSymbolManager1052, Component)
 public:
  enum class LinkSymbolType { DP, Jackpot };

  struct LinkSymbolInfo {
    RECORD(LinkSymbolInfo)
    static constexpr int DP_MAX_LENGTH = 20;
    static constexpr double INCREASE_VALUE = 0.8, CORRECTION_VALUE = 0.01;

    std::string id;
    bool isSticky = false;
    LinkSymbolType type = LinkSymbolType::DP;
    JackpotValueType jackpotType{};
    int dpIndex = 0;

    std::vector<int64_t> dpList;  // a ladder of rising values, at the current bet
    int64_t DP = 0;               // its first step, or the jackpot's grade

    const std::string& ID() const { return id; }
    int IntID() const { return std::atoi(id.c_str()); }
    bool IsSticky() const { return isSticky; }
    LinkSymbolType SymbolType() const { return type; }
    JackpotValueType JackpotType() const { return jackpotType; }
    int DP_INDEX() const { return dpIndex; }
    int Grade() const { return static_cast<int>(jackpotType); }
    bool IsDirectPayType() const { return type == LinkSymbolType::DP; }
    bool IsjackpotType() const { return type == LinkSymbolType::Jackpot; }
    bool IsWheelType() const { return jackpotType == JackpotValueType::Wheel; }

    void SetDirectPay(const DirectPayData& directPayData, int64_t totalBet);
    static double IncreaseValue(int64_t pay, int index);
    int64_t GetNextDP(int64_t value) const;  // throws for the last step
    bool GetDirectPay(int64_t resultValue) const { return !dpList.empty() && resultValue == DP; }
  };

  static constexpr int MAX_STICKY_LINK_COUNT = 3;
  static constexpr std::string_view NORMAL_WHEEL_SYMBOL_ID = "34", WHEEL_SYMBOL_ID = "33";
  static constexpr std::string_view SKIN_NORMAL = "normal";

  std::vector<LinkSymbolInfo> linkSymbolInfoList;
  std::vector<Ref<ReelGroup>> featureReelGroups;  // by kind; an entry may be none

  void Initialize(DirectPayData directPays, Ref<ExtraInfo1052> extras);
  void OnChangeFeatureState(FeatureKind kind);
  bool IsLink() const { return IsLinkKind(currentFeature); }
  void TotalBetChangeUpdateInfo(int64_t totalBet);

  // Null where there is none.
  const LinkSymbolInfo* GetLinkSymbolInfo(std::string_view id) const;
  const LinkSymbolInfo* GetLinkSymbolInfo(int64_t resultValue) const;
  const LinkSymbolInfo* GetLinkStickySymbolInfo(int64_t resultValue, bool isSticky) const;
  const LinkSymbolInfo* GetStickySymbol() const;
  bool IsWheelSymbol(std::string_view id) const;
  int64_t GetValue(std::string_view id) const;
  int GetCount(std::string_view id) const;
  static Ref<LinkSymbol1052> GetLinkSymbol(Ref<Symbol> symbol);

  void OnSymbolAdded(int reelIndex, Ref<BaseReel> reel, Ref<Symbol> symbol, int stripIndex);
  void UpdateLinkSymbolValue(Ref<Symbol> symbol, int reelIndex, int mainIndex);
  void UpdateLinkSymbolCount(Ref<Symbol> symbol, int reelIndex, int mainIndex);
  void SetLinkSymbol(Ref<Symbol> symbol);  // the look of one that only passes by
  void UpdateLinkSymbol();

 private:
  DirectPayData directPayData;
  Ref<ReelGroup> reelGroup;
  Ref<ExtraInfo1052> extraInfo;
  FeatureKind currentFeature = FeatureKind::None;
};
ENUM_NAMES(LinkSymbolManager1052::LinkSymbolType, DP, Jackpot)

}  // namespace slots::s1052
