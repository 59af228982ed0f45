/*
 * Hands the threshold for big amounts to the board's symbols and keeps a symbol's amount and its
 * texts in step. A new value of the symbol arrives by event, is parsed and written to both the
 * white and the red texts. Which of the two sets is visible is decided apart from that, in
 * ChangeTextColor.
 */
#include "slots/machines/1053/views/direct_pay_1053.h"

#include "engine/text/text.h"
#include "engine/ui/text_mesh.h"
#include "slots/machines/1053/bingo/bingo_symbols_1053.h"
#include "slots/machines/common/amounts.h"

namespace slots::s1053 {

FIELDS(DirectPayManager1053, goldSymbolArr, miniGameSymbolArr, wheelSymbol)

void DirectPayManager1053::UpdateDirectPayInfo(int64_t lineBet, int64_t bet) {
  totalBet = bet;
  SetupStandardBigCoins(bet);
  Base::UpdateDirectPayInfo(lineBet);
}

void DirectPayManager1053::SetupStandardBigCoins(int64_t bet) {
  // A bet of 200 makes 2,000 the threshold.
  int64_t big = bet * BIG_COINS_IN_BETS;
  for (const Ref<GoldSymbol1053>& symbol : goldSymbolArr) symbol->StandardBigCoins = big;
  for (const Ref<MiniGameSymbol1053>& symbol : miniGameSymbolArr) symbol->StandardBigCoins = big;
  wheelSymbol->StandardBigCoins = big;
}

FIELDS(DirectPaySymbol1053, symbol, trailStartPosition, useColor, bigCoinsColor, whiteTexts,
       redTexts)

void DirectPaySymbol1053::OnCreated() {
  if (!symbol) symbol = GetComponent<Symbol>();
  symbol->onExtraValueChange.Add(this, &DirectPaySymbol1053::OnExtraValueChange);
}

void DirectPaySymbol1053::OnExtraValueChange(const std::string& value) {
  std::optional<int64_t> coins = text::Parse<int64_t>(value);
  // Text that is no number is ignored, and so is an equal amount. MutipleDirectPay relies on this:
  // it stores the product before it sets the symbol's value, so an event for that value leaves the
  // running count alone.
  if (coins && *coins != coins_) SetDirectPayText(*coins, 0);
}

void DirectPaySymbol1053::SetDirectPayText(int64_t coins, float duration) {
  coins_ = coins;
  CountTexts(whiteTexts, coins, duration);
  CountTexts(redTexts, coins, duration);
}

void DirectPaySymbol1053::MutipleDirectPay(int multiple, float duration) {
  SetDirectPayText(SafeProduct(coins_, multiple), duration);
  // Otherwise the plain value would count as unchanged when the symbol next leaves the pool.
  symbol->SetValue(std::to_string(coins_));
}

Vec3 DirectPaySymbol1053::GetTrailPosition() const {
  return trailStartPosition ? trailStartPosition->Position() : Vec3();
}

void DirectPaySymbol1053::ChangeTextColor(bool isRed) {
  if (useColor) {
    for (const Ref<TextMesh>& text : whiteTexts) text->color = isRed ? bigCoinsColor : Color();
    return;
  }
  // Without red texts the white ones stay on even for a big amount, or nothing would be shown.
  ActivateTexts(whiteTexts, !isRed || redTexts.empty());
  ActivateTexts(redTexts, isRed);
}

}  // namespace slots::s1053
