/*
 * Changes machine 1043 in a few places: the columns scanned for a stack, the stack size that
 * counts as promising, and a sound when the reels settle on the start of the link game.
 * IsPromisingStack judges by what superStackInfo holds at that moment. The good signal and big win
 * checks only log their inputs and leave the decision to the base.
 */
#include "slots/machines/1069/slot_machine_1069.h"

#include "engine/text/format.h"
#include "slots/framework/foundation/sound/sound_player.h"

namespace slots::s1069 {

FIELDS(SlotMachine1069, sfxScatterHit)
FIELDS(LinkFeature1069)
FIELDS(PiggyLinkReel1069)
FIELDS(SlotUI1069)
FIELDS(PiggySymbol1069)
FIELDS(WildSymbol1069)
FIELDS(PlayFramePiggy1069)
FIELDS(GoodSignal1069)
FIELDS(LinkEffect1069)
FIELDS(LinkTransition1069)

void SlotMachine1069::CheckSuperStackChance(const std::vector<int>& syms) {
  ScanSuperStack(syms, s1043::kColumns);
}

// A bell or seven stack is promising from four symbols on, a low symbol needs five, and another id
// never is. Four of "2" give false, five give true.
bool SlotMachine1069::IsPromisingStack() const {
  constexpr std::string_view kLowSymbols[] = {"1", "2", "3", SYMBOL_B1, SYMBOL_B2, SYMBOL_B3};
  std::string_view id = superStackInfo.SymbolID();
  if (id == SYMBOL_BELL || id == SYMBOL_SEVEN) return superStackInfo.Count() >= 4;
  return std::ranges::count(kLowSymbols, id) > 0 && superStackInfo.Count() >= 5;
}

// The logged calls do not affect the answer, which is the base's alone. Logging IsCollectBigwin
// runs the override below, so its own line appears in between.
bool SlotMachine1069::HasGoodSignal() {
  LogDebug("HasGoodSignal - IsLinkRespinStart : {0}", Info->IsLinkRespinStart);
  LogDebug("HasGoodSignal - stackID : {0}", superStackInfo.SymbolID());
  LogDebug("HasGoodSignal - stack cnt : {0}", superStackInfo.Count());
  LogDebug("HasGoodSignal - HasCollectPay : {0}", HasCollectPay());
  LogDebug("HasGoodSignal - IsCollectBigwin : {0}", IsCollectBigwin());
  return Base::HasGoodSignal();
}

bool SlotMachine1069::IsCollectBigwin() {
  LogDebug("vvv win : {0} , bet : {1}", Info->SpinResult.WinCoinsTotal, GetCurrentTotalBet());
  return Base::IsCollectBigwin();
}

void SlotMachine1069::OnReelsSettled() {
  if (Info->IsLinkRespinStart) Play(sfxScatterHit);
}

}  // namespace slots::s1069
