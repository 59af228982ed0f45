/*
 * Shows the amount or the multiplier on a direct pay symbol. A change of the symbol's value comes
 * in through onExtraValueChange and is drawn by ShowValue, MultipleSymbol later raises the drawn
 * amount, and OnDisabled clears the traces before the symbol is used again.
 */
#include "slots/machines/1054/direct_pay_1054.h"

#include "engine/text/text.h"
#include "engine/ui/renderer.h"
#include "engine/ui/text_mesh.h"
#include "slots/machines/common/amounts.h"
#include "slots/machines/common/common.h"

namespace slots::s1054 {

FIELDS(DirectPayManager1054)
FIELDS(DirectPaySymbol1054, symbol, text, jackpotGrade, multiple, multipleNum, sortingGroup)

static NumberFormat CoinFormat() { return {.kmb = StringUtils::GeneralKMBOption()}; }

void DirectPaySymbol1054::OnCreated() {
  symbol->onExtraValueChange.Add(this, &DirectPaySymbol1054::ShowValue);
}

// A jackpot symbol has no amount. The terminal, which shows a symbol's value, names its jackpot.
void DirectPaySymbol1054::ShowValue(const std::string& value) {
  if (IsJackpot())
    symbol->SetValue(JackpotName(jackpotGrade));
  else if (auto coins = engine::text::Parse<int64_t>(value))
    SetDPText(*coins);
}

void DirectPaySymbol1054::OnDisabled() {
  if (sortingGroup) sortingGroup->SetEnabled(false);
  if (multiple) {
    multiple->SetActive(false);
    // Starts at 2 because the list is indexed by the multiplier itself: times 3 shows entry 3.
    for (size_t i = 2; i < multipleNum.size(); ++i) SetShown(multipleNum[i], false);
  }
  if (symbol) symbol->SetValue("0");
}

void DirectPaySymbol1054::SetDPText(int64_t coins) { SetNumber(text, coins, CoinFormat(), 0); }

void DirectPaySymbol1054::EnableSortingGroup() {
  // Added at the first need and then kept; OnDisabled only switches it off.
  if (!sortingGroup) sortingGroup = object->AddComponent<SortingGroup>();
  sortingGroup->SetEnabled(true);
  sortingGroup->sortingOrder = STICKY_SORTING_ORDER;
}

void DirectPaySymbol1054::MultipleSymbol(int multipleValue, float duration) {
  if (IsJackpot()) {
    SetShown(multiple, true);
    SetShown(ItemAt(multipleNum, multipleValue), true);
    return;
  }
  // A value that is not a number counts as 0.
  int64_t coins = engine::text::Parse<int64_t>(symbol->Value()).value_or(0);
  // Draws the plain amount first, then runs to the product: 500 times 3 goes from 500 to 1500. The
  // symbol's value stays 500, so a further call multiplies that and not 1500.
  SetDPText(coins);
  SetNumber(text, SafeProduct(coins, multipleValue), CoinFormat(), duration);
}

}  // namespace slots::s1054
