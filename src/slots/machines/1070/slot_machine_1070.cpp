/*
 * Adds jackpot sounds, a preset look of the reels for free spins and a result popup of its own to
 * MultiplierPotMachine. FreeSymbolsPreset turns its comma lists into ids, and
 * ChangeSymbolsWithFreePreset puts them on the three main reels and the multiplier reel.
 * jackpotSymbolAppearCount is cleared when a spin starts and grows as the reels slow down, which
 * decides when a jackpot symbol is celebrated. The state routines wrap those of the base, with
 * steps before or after them.
 */
#include "slots/machines/1070/slot_machine_1070.h"

#include "engine/text/text.h"
#include "slots/machines/common/common.h"

namespace slots::s1070 {

FIELDS(VerticalReel1070)
FIELDS(PotAnimationCtrl1070)
FIELDS(SlotUI1070)
FIELDS(FreeSymbolsPreset, reel1, reel2, reel3, extraReel, randomSymbolKey, randomSymbols,
       extraRandomSymbols)
FIELDS(SlotMachine1070, resulwWinPopupDimmed, freeGameOverDelay, todAnimator, jackpotSFX,
       freeSymbolsPreset)

namespace {

constexpr int kMiddleRow = 1;

// Gives an empty string for a list without ids. That case is tested first because the result of
// DrawOne is dereferenced.
std::string DrawId(std::string_view list) {
  std::vector<std::string> ids = text::Split(list, ",");
  return ids.empty() ? "" : *DrawOne(ids);
}

}  // namespace

// Hides all the multiples before the base handles the new one, so that one from an earlier call
// cannot stay on view beside it.
void SlotUI1070::OnFreeMultiple(int symbolID) {
  HideAll(multiples);
  Base::OnFreeMultiple(symbolID);
  LogDebug("OnFreeMultiple symbolID : {0} , multiIndex : {1}", symbolID, multiIndex);
}

void SlotUI1070::OffFreeMultiple() {
  LogDebug("OffFreeMultiple");
  Base::OffFreeMultiple();
}

// An index outside 0 to 2 gives no ids, so the caller writes none to that reel.
std::vector<std::string> FreeSymbolsPreset::GetReel(int index) const {
  if (index < 0 || index > 2) return {};
  return text::Split(index == 0 ? reel1 : index == 1 ? reel2 : reel3, ",");
}
std::vector<std::string> FreeSymbolsPreset::GetExtraReel() const {
  return text::Split(extraReel, ",");
}
std::string FreeSymbolsPreset::GetRandomSymbolID() const { return DrawId(randomSymbols); }
std::string FreeSymbolsPreset::GetExtraRandomSymbolID() const { return DrawId(extraRandomSymbols); }

// --- states

Routine SlotMachine1070::SpinStartState() {
  // OnReelStateEnd counts up from here during the spin; a count left from the last spin would pick
  // the wrong sound.
  jackpotSymbolAppearCount = 0;
  return Base::SpinStartState();
}

Routine SlotMachine1070::ShowFreeMultiplier() {
  // The frame in between lets the animator see the cleared flag before the base routine goes on.
  flexibleAnimator->SetBool(FREE_MULTI_TRIGGER, false);
  co_await NextFrame();
  ResetTod();
  co_await Base::ShowFreeMultiplier();
}

Routine SlotMachine1070::ScatterState() {
  co_await Base::ScatterState();
  reelGroupHelper->SetVisualAllSymbols(SymbolVisualType::Idle);
  extraReel->SetVisualAllSymbols(SymbolVisualType::Idle);
}

Routine SlotMachine1070::IntroduceFreeSpins() { co_await Seconds(titleIntroDelayTime); }

void SlotMachine1070::DressReelsForFreeSpins() {
  HideDimPanel();
  for (int reel = 0; reel < reelGroup->Column(); ++reel) ChangeSymbolsWithFreePreset(reel);
  ChangeSymbolsWithFreePreset(-1);
}

// The win is read once, before the base routine runs. With a win the result is shown and given its
// time; without one the free spin look is cleared at once. freeGameOverDelay comes first when
// there is no win or the stop was forced.
Routine SlotMachine1070::FreespinEndState() {
  bool hasWon = Info->TotalWinCoins != 0;
  if (!hasWon || IsForceStop) co_await Seconds(freeGameOverDelay);
  if (hasWon) {
    ShowFreeResult();
    co_await Seconds(freeToResultTime);
  } else {
    ClearFreeSpinLook();
  }
  co_await Base::FreespinEndState();
  LeaveFreeResult();
  // The sound and the reset of the pot wait until the top object is active again.
  co_await Until([this] { return machineTopObject->IsActive(); });
  Play(freeEndFireEffectSound);
  co_await PlayResetCoins();
  slotUI->OffFreeResult();
}

// --- the result popup

void SlotMachine1070::SetupPopups() {
  Base::SetupPopups();
  CacheOwnPopup<ResultWinPopup>(*this, POPUP_RESULT_WIN_1070);
}

Routine SlotMachine1070::OpenResultWinPopup() {
  return OpenOwnPopup<ResultWinPopup>(*this, POPUP_RESULT_WIN_1070)
      .OnInitialize(&ResultWinPopup::Initialize, Info->TotalWinCoins, true, GetShareAction())
      .SetLayer(fullSizeResultWinPopup ? std::string_view() : DEFAULT_LAYER)
      .SetBackgroundAlpha(resulwWinPopupDimmed)
      .WaitForClose();
}

// --- the reels

void SlotMachine1070::OnReelStateEnd(int reelIndex, ReelState state, Ref<BaseReel> reel) {
  // The count includes this symbol. It is celebrated if the spin wins with it, or if each reel so
  // far has brought one: on reel 2 a count of 3 passes, while a count of 2 needs a win. The first
  // symbol takes sound 0, the second sound 1.
  if (state == ReelState::Slowdown && reel->GetMainSymbol(kMiddleRow)->isJackpot) {
    int count = ++jackpotSymbolAppearCount;
    if (WinsWithMiddleOf(reelIndex) || count == reelIndex + 1) {
      Play(ItemAt(jackpotSFX, count - 1));
      reel->GetMainSymbol(kMiddleRow)->SetVisual(SymbolVisualType::Etc9);
    }
  }
  Base::OnReelStateEnd(reelIndex, state, reel);
}

// Needs at least one win in the list. If the result is a jackpot, that is enough for any reel;
// otherwise a win has to hit the middle cell of this one.
bool SlotMachine1070::WinsWithMiddleOf(int reelIndex) const {
  const SpinResult& result = Info->SpinResult;
  return std::ranges::any_of(result.AllWins(), [&](const SpinResult::WinInfo& win) {
    return result.IsJackpot() || HitsCell(win, {reelIndex, kMiddleRow});
  });
}

void SlotMachine1070::OnExtraReelStateEnd(int reelIndex, ReelState state, Ref<BaseReel> reel) {
  Base::OnExtraReelStateEnd(reelIndex, state, reel);
  if (state != ReelState::Slowdown && state != ReelState::Nudge) return;
  // Without a multiplier in the middle, or without a hit win, the multiplier reel keeps its look.
  if (Ref<Symbol> multiplier = MiddleMultiplier(); multiplier && Info->SpinResult.WinCoinsHit > 0)
    SetDisableExtraSymbols(multiplier->id);
}

// Compares ids, not positions, so another symbol with the kept id is not disabled either.
void SlotMachine1070::SetDisableExtraSymbols(const std::string& keptID) {
  for (int index = 0; index < extraReel->AllSymbolsLength(); ++index)
    if (Ref<Symbol> symbol = extraReel->GetSymbol(index, true); symbol->id != keptID)
      symbol->SetVisual(SymbolVisualType::Disable);
}

// Symbols for which the preset has no id stay.
void SlotMachine1070::ChangeSymbolsWithFreePreset(int reelIndex) {
  const FreeSymbolsPreset& preset = freeSymbolsPreset;
  bool isExtra = reelIndex < 0;
  Ref<BaseReel> reel = isExtra ? Ref<BaseReel>(extraReel) : reelGroup->GetReel(reelIndex);
  for (int position = 0; position < reel->reelStrip.Length(); ++position)
    if (reel->reelStrip.GetID(position) == SYMBOL_ID_BLANK) reel->reelStrip.Jump(position);
  // The index moves on even when no symbol is changed, so each id keeps its own place: if a random
  // draw gives nothing for place 1, the next id still goes to place 2. Ids beyond the last symbol
  // are dropped, and each random key is drawn anew.
  int index = 0;
  for (std::string id : isExtra ? preset.GetExtraReel() : preset.GetReel(reelIndex)) {
    if (id == preset.randomSymbolKey)
      id = isExtra ? preset.GetExtraRandomSymbolID() : preset.GetRandomSymbolID();
    if (index < reel->AllSymbolsLength() && !id.empty()) reel->ChangeSymbol(index, id);
    ++index;
  }
}

void SlotMachine1070::ResetTod() {
  // Clears a trigger that may still be pending before the object restarts, so that it cannot set
  // off the banner.
  todAnimator->ResetTrigger("Multiple");
  Reactivate(todAnimator->object);
}

// --- the pot

void SlotMachine1070::SetupPotState() {
  // The pot takes its free spin pose before the base sets it up. PlayResetCoins clears the flag
  // again.
  if (Info->IsFreespin) {
    potAnimator->SetTrigger(POT_FREESPIN_IDLE);
    potAnimator->SetBool(POT_FREESPIN, true);
  }
  Base::SetupPotState();
}

Routine SlotMachine1070::OnPotCoin() {
  LogDebug("Pot Coin - Start");
  // When no coin is sent there is nothing to wait for or receive.
  if (!SendPotCoin()) co_return;
  co_await Seconds(potCoinTime);
  co_await ReceivePotCoin();
  LogDebug("Pot Coin - End");
}

Routine SlotMachine1070::PlayResetCoins() {
  potAnimator->SetBool(POT_FREESPIN, false);
  return Base::PlayResetCoins();
}

}  // namespace slots::s1070
