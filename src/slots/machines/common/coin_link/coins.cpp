/*
 * Connects coins with the reels: it names jackpots, finds the place of a server's cell, writes
 * values on the strips and colours the values of coins. The strip functions work on the strip
 * itself, by place or by symbol id. TintedCoins keeps what it has coloured, so that one Reset can
 * undo it all.
 */
#include "slots/machines/common/coin_link/coins.h"

#include "slots/framework/machine/slot_machine_utils.h"
#include "slots/framework/machine/spin_result.h"
#include "slots/framework/reels/base_reel.h"
#include "slots/framework/reels/reel_group.h"
#include "slots/framework/reels/symbols/coin_visual.h"
#include "slots/framework/reels/symbols/symbol.h"

namespace slots {

std::string JackpotCoinName(int kind) {
  // Kind 1 is the first name, so the index is kind - 1. The grand (0) and an ordinary coin (-1)
  // fail the range check.
  constexpr std::string_view names[] = {CoinVisual::VALUE_MAJOR, CoinVisual::VALUE_MINOR,
                                        CoinVisual::VALUE_MINI};
  return kind >= 1 && kind <= std::ssize(names) ? std::string(names[kind - 1]) : "";
}

std::string InWholeUnits(int64_t coins) { return StringUtils::ToKMB(coins, 0, false, 1, true); }

void RaiseJackpot(std::vector<int64_t>& jackpots, int kind, int64_t amount) {
  // An ordinary coin's -1 fails the range check and changes nothing; a larger amount in the list
  // stays.
  if (kind >= 0 && kind < std::ssize(jackpots)) jackpots[kind] = std::max(jackpots[kind], amount);
}

SymbolPosition PlaceOfCell(const ReelGroup& reels, int cell) {
  if (cell < 0 || cell >= reels.Column() * reels.Row()) return {};
  return SlotMachineUtils::ConvertIndexToSymbolPosition(cell, reels.Column(), reels.Row());
}

void SetLandingValue(ReelGroup& reels, const SpinResult& result, SymbolPosition place,
                     std::string_view value) {
  // The row counts on from the stop: with stop 40 and mainIndex 2, place 42 gets the value.
  int stop = result.GetStopInfo(place.reelIndex).stopIndexOnReelStrip;
  if (Ref<BaseReel> reel = reels.GetReel(place.reelIndex))
    reel->reelStrip.SetValue(stop + place.mainIndex, value);
}

void DecorateStrip(ReelStrip& strip, std::string_view id,
                   const std::function<std::string()>& draw) {
  for (int i = 0; i < strip.Length(); ++i)
    if (strip.GetID(i) == id) strip.SetValue(i, draw());
}

void DecorateStrips(ReelGroup& reels, std::string_view id,
                    const std::function<std::string()>& draw) {
  for (BaseReel& reel : reels.Reels()) DecorateStrip(reel.reelStrip, id, draw);
}

void TintedCoins::Add(Ref<Symbol> symbol, Color color) {
  Ref<CoinVisual> visual = symbol->GetComponent<CoinVisual>();
  if (!visual) return;
  visual->ChangeVisualColor(color);
  // A symbol that is coloured again takes the new colour but is listed once.
  if (std::ranges::count(visuals_, visual) == 0) visuals_.push_back(visual);
}

void TintedCoins::Reset() {
  // The list is emptied first, so a second Reset does nothing; references that are null by now are
  // skipped.
  for (Ref<CoinVisual> visual : std::exchange(visuals_, {}))
    if (visual) visual->ChangeVisualColor({});
}

}  // namespace slots
