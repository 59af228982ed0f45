#pragma once
#include "engine/text/text.h"
#include "slots/framework/foundation/string_utils.h"
#include "slots/machines/common/direct_pay_table.h"

namespace slots::s1048 {

inline constexpr int kFirstLinkSymbol = 17, kLastLinkSymbol = 41;

inline bool IsLinkSymbolID(std::string_view id) {
  int number = text::Parse<int>(id).value_or(0);
  return number >= kFirstLinkSymbol && number <= kLastLinkSymbol;
}

// Works out what the coin symbols are worth at the current bet, and writes it on one reel group.
class CoinManager1048 {
 public:
  static constexpr double fix_percentage = 0.02;

  CoinManager1048(const SlotMachine& machine, Ref<ReelGroup> reelGroup);

  static void SetDirectPays(const DirectPayData& directPays);  // for all instances
  int64_t GetLongCoinValue(std::string_view symbolID) const;
  std::string GetStringCoinValue(std::string_view symbolID) const;  // empty for what is no coin
  void SetReelstripCoinValue() const { PutAmountsOnStrips(*reelGroup_, ValuesAtBet()); }
  void SetReelGroupCoinValue() const { PutAmountsOnSymbols(*reelGroup_, ValuesAtBet()); }

 private:
  static AmountsByID& ValueBySymbol();  // in fiftieths of the bet
  AmountsByID ValuesAtBet() const;

  Held<SlotMachineInfo> info_;
  Ref<ReelGroup> reelGroup_;
};

// Shows a coin's value in short; high values have a text of their own.
class CoinVisual1048 : public Component {
  COMPONENT(CoinVisual1048, Component)
 public:
  static constexpr int64_t HIGH_VALUE = 10;  // in total bets
  static constexpr int LOW_INDEX = 0, HIGH_INDEX = 1;

  std::vector<Ref<TextMesh>> coinTexts;
  Ref<SortingGroup> sortingGroup;
  int idleOrder = 0, hitOrder = 1;

  static void SetInfo(Held<SlotMachineInfo> info);  // for all coins

  virtual void Show(const std::string& value);
  virtual void HideAll();
  virtual void ShowDP(const std::string& text);
  void SetOrder(int order);
  void OnExtraValueChangeHandler(const std::string& value) { Show(value); }
  void onVisualActivationChangeHandler(Ref<Symbol> symbol, SymbolVisualType visualType,
                                       bool active);

 protected:
  void OnCreated() override;

 private:
  Ref<TextMesh> currentText_;
};

}  // namespace slots::s1048
