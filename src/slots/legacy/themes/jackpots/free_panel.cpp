/*
 * Moves a marker up a row of prizes as jackpot symbols land in free spins. ReelInfoEvent counts a
 * spin's symbols and saves the count; the state's Enter then drains it through StateGameBreakEnd,
 * one animated step at a time, and SymbolEffectEnd releases each wait. JackpotUIInit has to run
 * before a restore, because the restore adds to the step count that it zeroes.
 */
#include "slots/legacy/themes/jackpots/free_panel.h"

#include "engine/ui/description.h"
#include "slots/legacy/components/buttons/button_state.h"
#include "slots/legacy/design/casino_string.h"
#include "slots/legacy/features/cells.h"
#include "slots/legacy/host/in_game_network.h"
#include "slots/legacy/hub/hub.h"

namespace client::legacy {

FIELDS(JackpotFree)
METHODS(JackpotFree, SymbolEffectEnd, ChangeFreeText)
FIELDS(SlotMachineStateVezirOvorJackpot)

void JackpotFree::JackpotUIInit(int64_t totalBet) {
  betMoney = totalBet;
  processingIndex = jackpotCount = 0;
  for (size_t i = 0; i < jackpotFever.size(); ++i)
    panelScores[i]->SetNumValue(static_cast<double>(betMoney * jackpotFever[i]));
  AnimatorPlay(false);
}

void JackpotFree::AnimatorPlay(bool isNewStep) {
  jackpotAnimator->SetInteger("count", processingIndex);
  if (isNewStep) jackpotAnimator->SetTrigger("event_symbol");
  isRunning = true;
}

void JackpotFree::ReelInfoEvent(const SlotGameModel& model) {
  jackpotCount += static_cast<int>(
      EventsOf(model.gameStartInfo->WinReelInfo, SlotGameEvent::SpecialSymbol).size());
  // A replayed spin has its byte in restoreData already; pushing it again would count its steps
  // twice at the next restore.
  if (std::exchange(isRestore, false)) return;
  restoreData.push_back(static_cast<uint8_t>(jackpotCount));
  FindInScene<InGameNetwork>()->SendRestoreData(SavedStep::kSpinStarted, restoreData);
}

Routine JackpotFree::StateGameBreakEnd() {
  if (jackpotCount > 0) slotMachineGameButtonState->OnSpinButtonEnable(false);
  for (; jackpotCount > 0; --jackpotCount) {
    ++processingIndex;
    AnimatorPlay(true);
    co_await While([this] { return isRunning; });
  }
}

// The factor is the number of steps past index 4, so step 5 shows the plain prize and step 7 three
// times as much.
void JackpotFree::ChangeFreeText() {
  constexpr int kTopPrize = 4;
  panelScores.at(kTopPrize)->SetNumValue(
      static_cast<double>(jackpotFever[kTopPrize] * betMoney * (processingIndex - kTopPrize)));
}

void JackpotFree::Reset() {
  jackpotCount = 0;
  isRestore = false;
  jackpotAnimator->SetInteger("count", -1);
  jackpotAnimator->ResetTrigger("event_symbol");
  jackpotAnimator->ResetTrigger("event_arrow");
  restoreData.clear();
}

// Unless the series is over, its last spin is played again and brings its steps itself.
Routine JackpotFree::JackpotRestoreFreeGame(SlotGameState state) {
  restoreData = Hub().restoreData.restoreData;
  isRestore = state != SlotGameState::FreeEnd && !restoreData.empty();
  // With saved bytes 1, 0, 2 in mid-series the sum leaves out the last byte and gives 1, since the
  // replayed spin adds its 2 later. At FreeEnd the sum is 3.
  processingIndex += std::accumulate(restoreData.begin(), restoreData.end() - isRestore, 0);
  if (processingIndex > std::ssize(panelScores)) ChangeFreeText();
  AnimatorPlay(false);
  if (processingIndex == 1) jackpotAnimator->SetTrigger("event_arrow");
  co_await Seconds(1);
}

void JackpotFree::Describe(Description& out) {
  out.HideChildren();
  if (!Hub().IsFreeGame) return;
  out.Line(Format("Jackpot symbols: {0}. Prizes:", processingIndex));
  // Beyond the last prize the mark stays on it; with no steps yet, no prize is marked.
  const int reached = std::min(processingIndex, static_cast<int>(panelScores.size()));
  for (int step = 1; const Ref<CasinoString>& prize : panelScores)
    out.Add(step++ == reached ? "*" + prize->Text() + "*" : prize->Text());
}

Routine SlotMachineStateVezirOvorJackpot::Enter(Ref<StateMachine> machine) {
  if (Hub().IsFreeGame) co_await jackpotFree->StateGameBreakEnd();
  machine->GoNext();
}

}  // namespace client::legacy
