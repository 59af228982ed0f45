/*
 * Passes what happens in the machine on to the listeners of its events. The states and commands of
 * the machine call a Dispatch method, which raises the matching event with the same arguments in
 * the same order. Two methods do more than that: the jackpot values are split into one event per
 * value, and an error is held back if it is meant for debugging only. No state is kept between
 * calls, so the order of events is the order in which the machine calls.
 */
#include "slots/framework/machine/slot_machine_events.h"

namespace slots {

// With coinInit true, 0 coins and no grade, this is the call by which ClearWinsForSpin empties the
// win display.
void SlotMachineEvents::DispatchWinCoins(int64_t coins, float duration, WinGrade grade,
                                         bool coinInit) {
  OnWinCoins(coins, duration, grade, coinInit);
}
void SlotMachineEvents::DispatchTotalWinCoins(int64_t coins, float duration) {
  OnTotalWinCoins(coins, duration);
}
void SlotMachineEvents::DispatchEarnCoins(int64_t coins) { OnEarnCoins(coins); }
void SlotMachineEvents::DispatchEarnPearls(int64_t pearls) { OnEarnPearls(pearls); }
void SlotMachineEvents::DispatchEarnTickets(int64_t tickets) { OnEarnTickets(tickets); }
void SlotMachineEvents::DispatchPayCoins(int64_t coins) { OnPayCoins(coins); }
void SlotMachineEvents::DispatchMoreCoins() { OnMoreCoins(); }
void SlotMachineEvents::DispatchChangeJackpotCoins(const std::vector<int64_t>& jackpots,
                                                   bool reset) {
  // The position in the list becomes the grade: values of 500 and 2000 raise the event with grade
  // 0 and then grade 1, both with the same reset flag. An empty list raises nothing.
  for (size_t i = 0; i < jackpots.size(); ++i)
    OnChangeJackpotCoins(static_cast<int>(i), jackpots[i], reset);
}
void SlotMachineEvents::DispatchChangeReelMode(ReelMode mode) { OnChangeReelMode(mode); }
void SlotMachineEvents::DispatchChangeFreespins(int current, int total) {
  OnChangeFreespins(current, total);
}
void SlotMachineEvents::DispatchChangeLinkRespins(int current, int remain) {
  OnChangeLinkRespins(current, remain);
}
void SlotMachineEvents::DispatchChoice(int index) { OnChoice(index); }
void SlotMachineEvents::DispatchChangeAutoSpin(bool on) { OnAutoSpin(on); }
void SlotMachineEvents::DispatchChangeFastSpin(bool on) { OnFastSpin(on); }
void SlotMachineEvents::DispatchShare() { OnShare(); }
void SlotMachineEvents::DispatchOutsideUiActive(bool on, OutsideUIType type, bool animation) {
  OnUiActive(on, type, animation);
}
void SlotMachineEvents::DispatchGameUiRaycast(bool on) { OnGameUiRaycast(on); }
void SlotMachineEvents::DispatchChangeTotalBet(int64_t totalBet) { OnTotalBetChange(totalBet); }
// An empty optional is passed on as it is, so listeners must check it before reading a value.
void SlotMachineEvents::DispatchChangeAverageBet(std::optional<int64_t> averageBet) {
  OnAverageBetChange(averageBet);
}
void SlotMachineEvents::DispatchSpecialRequest(const std::string& act) { OnSpecialRequest(act); }
void SlotMachineEvents::DispatchKenoSpecialRequest(const std::vector<int>& numbers) {
  OnKenoRequest(numbers);
}
void SlotMachineEvents::DispatchUseSpinUI(bool on) { OnUseSpinUI(on); }
void SlotMachineEvents::DispatchEnableSpinButton(bool on) { OnEnableSpinButton(on); }
void SlotMachineEvents::DispatchEnableAutoSpinButton(bool on) { OnEnableAutoSpinButton(on); }
void SlotMachineEvents::DispatchEnableSkip() { OnEnableSkip(); }
void SlotMachineEvents::DisaptchForceStop() { OnForceStop(); }
void SlotMachineEvents::DispatchHitBigwinOpened(int64_t coins, WinGrade grade) {
  OnBigWinOpened(coins, grade);
}
void SlotMachineEvents::DispatchHitBigwinClosed(int64_t coins, WinGrade grade) {
  OnBigWinClosed(coins, grade);
}
void SlotMachineEvents::DispatchJackpotClosed(int64_t coins, int jackpotGrade) {
  OnJackpotClosed(coins, jackpotGrade);
}
void SlotMachineEvents::DispatchReelGroupStopSpin() { OnReelGroupStopSpin(); }
void SlotMachineEvents::DispatchReelStripChanged() { OnReelStripChanged(); }
// Raised once for a reel, after its strip has taken the new data and jumped;
// DispatchReelStripChanged speaks for the whole set.
void SlotMachineEvents::DispatchTryReelStripChange(Ref<BaseReel> reel) {
  OnJumpReelStripChange(reel);
}
void SlotMachineEvents::DispatchTotalBetRequest(int64_t totalBet) { OnTotalBetRequest(totalBet); }
void SlotMachineEvents::DispatchSkinChange(const std::string& name) { OnSkinChange(name); }
void SlotMachineEvents::DispatchPayTable() { OnPaytable(); }
void SlotMachineEvents::DispatchError(const std::string& title, const std::string& message,
                                      bool debugOnly) {
  // An error for debugging only ends here without a trace, so a caller that wants it recorded must
  // log it itself.
  if (!debugOnly) OnError(title, message);
}

}  // namespace slots
