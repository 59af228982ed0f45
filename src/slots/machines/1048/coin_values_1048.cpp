/*
 * Turns the pays of the coin symbols into amounts at the current bet and shows them on the coins.
 * The table of pays and the machine's info live in one shared state, set once for all managers and
 * coins: SetDirectPays must come before amounts are asked for, and SetInfo before a coin shows a
 * number. CoinManager1048 writes the amounts to a reel group, and CoinVisual1048 redraws when its
 * symbol's value changes.
 */
#include "slots/machines/1048/coin_values_1048.h"

#include "engine/ui/renderer.h"
#include "engine/ui/text_mesh.h"
#include "slots/machines/common/common.h"

namespace slots::s1048 {

namespace {

struct SharedByCoins {
  AmountsByID directPays;
  Held<SlotMachineInfo> info;
};

}  // namespace

CoinManager1048::CoinManager1048(const SlotMachine& machine, Ref<ReelGroup> reelGroup)
    : info_(machine.Info), reelGroup_(reelGroup) {}

AmountsByID& CoinManager1048::ValueBySymbol() { return RunState<SharedByCoins>().directPays; }

void CoinManager1048::SetDirectPays(const DirectPayData& directPays) {
  ValueBySymbol() = PaysByID(directPays);
}

int64_t CoinManager1048::GetLongCoinValue(std::string_view symbolID) const {
  auto pay = ValueBySymbol().find(symbolID);
  if (pay == ValueBySymbol().end()) return 0;
  // A pay of 25 at a total bet of 1000 gives 25 * 0.02 * 1000 = 500.
  return SafeAmount(static_cast<double>(pay->second) * fix_percentage *
                    static_cast<double>(info_->CurrentTotalBet()));
}

std::string CoinManager1048::GetStringCoinValue(std::string_view symbolID) const {
  return ValueBySymbol().contains(symbolID) ? std::to_string(GetLongCoinValue(symbolID)) : "";
}

AmountsByID CoinManager1048::ValuesAtBet() const {
  // Works on a copy, since the shared table must keep the pays independent of the bet.
  AmountsByID values = ValueBySymbol();
  for (auto& [id, value] : values) value = GetLongCoinValue(id);
  return values;
}

// --- on the symbol

FIELDS(CoinVisual1048, coinTexts, sortingGroup, idleOrder, hitOrder)

void CoinVisual1048::SetInfo(Held<SlotMachineInfo> info) { RunState<SharedByCoins>().info = info; }

void CoinVisual1048::OnCreated() {
  Ref<Symbol> symbol = GetComponent<Symbol>();
  symbol->onExtraValueChange.Add(this, &CoinVisual1048::OnExtraValueChangeHandler);
  symbol->onVisualActivationChange.Add(this, &CoinVisual1048::onVisualActivationChangeHandler);
  Show(symbol->Value());
}

void CoinVisual1048::Show(const std::string& value) {
  HideAll();
  // A value that is no whole number, such as a jackpot's name, leaves the texts hidden.
  std::optional<int64_t> coins = text::Parse<int64_t>(value);
  if (!coins) return;
  // At a total bet of 1000, 9999 is still low and 10000 is high.
  bool isLow = *coins < RunState<SharedByCoins>().info->CurrentTotalBet() * HIGH_VALUE;
  currentText_ = ItemAt(coinTexts, isLow ? LOW_INDEX : HIGH_INDEX);
  ShowDP(StringUtils::ToGeneralKMB(*coins));
}

void CoinVisual1048::HideAll() {
  for (const Ref<TextMesh>& coinText : coinTexts) SetShown(coinText, false);
}

void CoinVisual1048::ShowDP(const std::string& text) {
  currentText_->object->SetActive(true);
  currentText_->text = text;
}

void CoinVisual1048::SetOrder(int order) { sortingGroup->sortingOrder = order; }

void CoinVisual1048::onVisualActivationChangeHandler(Ref<Symbol>, SymbolVisualType visualType,
                                                     bool active) {
  using enum SymbolVisualType;
  // Any other visual, or the end of one of these, puts the coin back to idleOrder.
  bool animates = active && (visualType == Appear || visualType == Hit || visualType == Etc1);
  SetOrder(animates ? hitOrder : idleOrder);
}

}  // namespace slots::s1048
