/*
 * Declares the events of a slot machine and, for nearly all of them, a virtual method that raises
 * the event. Listeners attach to the public events, while the machine calls the methods, so a
 * derived class can step in between the two. Money, counters, buttons and reels are reported by
 * separate events, and some carry requests that the host is to answer. The class holds nothing but
 * the events, so a listener that needs an earlier value has to keep it.
 */
#pragma once
#include "slots/framework/types.h"

namespace slots {

// Declared only, since the event below takes it by reference; code that reads its fields needs the
// full type.
struct SpecialData;

// What a machine tells the host, its control bar and its parts. An override of the Dispatch method
// that raises an event changes or withholds it.
class SlotMachineEvents {
 public:
  Event<const std::string&> OnSkinChange;
  // RunStates raises these two directly, without a Dispatch method, so they can't be withheld by
  // an override. OnStateChange comes before the handler of the state runs, OnStateEnd after it.
  Event<const std::string&> OnStateChange, OnStateEnd;
  // Raised when the answer to a spin is accepted, not when the spin starts.
  Event<int64_t> OnPayCoins;
  Event<int64_t> OnEarnCoins, OnEarnPearls, OnEarnTickets;
  Event<int64_t, float, WinGrade, bool> OnWinCoins;  // coins, seconds to count them, grade, from 0
  Event<int64_t, float> OnTotalWinCoins;             // coins, seconds
  Event<> OnMoreCoins;                               // the balance is below the bet
  // One event per jackpot, not one for the whole list.
  Event<int, int64_t, bool> OnChangeJackpotCoins;    // grade, value, reset
  Event<ReelMode> OnChangeReelMode;
  // The current number already includes the spin about to start.
  Event<int, int> OnChangeFreespins;    // current, total
  // The remaining number already leaves out the spin about to start: with 3 remaining, IdleState
  // sends 2.
  Event<int, int> OnChangeLinkRespins;  // current, remaining
  Event<int> OnChoice;
  Event<bool> OnAutoSpin, OnFastSpin;
  Event<> OnShare;
  Event<bool, OutsideUIType, bool> OnUiActive;  // on, which, animated
  Event<bool> OnGameUiRaycast;
  Event<int64_t> OnTotalBetChange;
  Event<std::optional<int64_t>> OnAverageBetChange;
  Event<int64_t> OnTotalBetRequest;
  Event<const std::string&> OnSpecialRequest;  // the action
  // Has no Dispatch method here, so it is raised directly.
  Event<const SpecialData&> OnSpecialResponse;
  Event<const std::vector<int>&> OnKenoRequest;  // the numbers
  Event<bool> OnUseSpinUI, OnEnableSpinButton, OnEnableAutoSpinButton;
  // OnEnableSkip follows a win after a delay, and not at all if the machine has gone idle before
  // that.
  Event<> OnEnableSkip, OnForceStop;
  Event<int64_t, WinGrade> OnBigWinOpened, OnBigWinClosed;
  Event<int64_t, int> OnJackpotClosed;  // coins, grade
  // Comes before the reels are given their stop positions, which makes it the last chance to
  // change them.
  Event<> OnReelGroupStopSpin;
  // Can be raised twice for one change: at the end of a result and again when the next spin is
  // updated.
  Event<> OnReelStripChanged;
  Event<> OnPaytable;
  Event<Ref<BaseReel>> OnJumpReelStripChange;
  Event<const std::string&, const std::string&> OnError;  // title, message

  virtual void DispatchWinCoins(int64_t coins, float duration, WinGrade grade, bool coinInit) {
    OnWinCoins(coins, duration, grade, coinInit);
  }
  virtual void DispatchTotalWinCoins(int64_t coins, float duration) {
    OnTotalWinCoins(coins, duration);
  }
  virtual void DispatchEarnCoins(int64_t coins) { OnEarnCoins(coins); }
  virtual void DispatchEarnPearls(int64_t pearls) { OnEarnPearls(pearls); }
  virtual void DispatchEarnTickets(int64_t tickets) { OnEarnTickets(tickets); }
  virtual void DispatchPayCoins(int64_t coins) { OnPayCoins(coins); }
  virtual void DispatchMoreCoins() { OnMoreCoins(); }
  // The default for reset is chosen by the static type of the caller, so an override that declares
  // another default doesn't change calls made through this class.
  virtual void DispatchChangeJackpotCoins(const std::vector<int64_t>& jackpots,
                                          bool reset = false) {
    for (size_t i = 0; i < jackpots.size(); ++i)
      OnChangeJackpotCoins(static_cast<int>(i), jackpots[i], reset);
  }
  virtual void DispatchChangeReelMode(ReelMode mode) { OnChangeReelMode(mode); }
  virtual void DispatchChangeFreespins(int current, int total) {
    OnChangeFreespins(current, total);
  }
  virtual void DispatchChangeLinkRespins(int current, int remain) {
    OnChangeLinkRespins(current, remain);
  }
  virtual void DispatchChoice(int index) { OnChoice(index); }
  virtual void DispatchChangeAutoSpin(bool on) { OnAutoSpin(on); }
  virtual void DispatchChangeFastSpin(bool on) { OnFastSpin(on); }
  virtual void DispatchShare() { OnShare(); }
  virtual void DispatchOutsideUiActive(bool on, OutsideUIType type, bool animation) {
    OnUiActive(on, type, animation);
  }
  virtual void DispatchGameUiRaycast(bool on) { OnGameUiRaycast(on); }
  virtual void DispatchChangeTotalBet(int64_t totalBet) { OnTotalBetChange(totalBet); }
  virtual void DispatchChangeAverageBet(std::optional<int64_t> averageBet) {
    OnAverageBetChange(averageBet);
  }
  virtual void DispatchSpecialRequest(const std::string& act) { OnSpecialRequest(act); }
  virtual void DispatchKenoSpecialRequest(const std::vector<int>& numbers) {
    OnKenoRequest(numbers);
  }
  virtual void DispatchUseSpinUI(bool on) { OnUseSpinUI(on); }
  virtual void DispatchEnableSpinButton(bool on) { OnEnableSpinButton(on); }
  virtual void DispatchEnableAutoSpinButton(bool on) { OnEnableAutoSpinButton(on); }
  virtual void DispatchEnableSkip() { OnEnableSkip(); }
  // An override must keep this spelling, since ForceStop calls the method by it.
  virtual void DisaptchForceStop() { OnForceStop(); }
  virtual void DispatchHitBigwinOpened(int64_t coins, WinGrade grade) {
    OnBigWinOpened(coins, grade);
  }
  virtual void DispatchHitBigwinClosed(int64_t coins, WinGrade grade) {
    OnBigWinClosed(coins, grade);
  }
  virtual void DispatchJackpotClosed(int64_t coins, int jackpotGrade) {
    OnJackpotClosed(coins, jackpotGrade);
  }
  virtual void DispatchReelGroupStopSpin() { OnReelGroupStopSpin(); }
  virtual void DispatchReelStripChanged() { OnReelStripChanged(); }
  virtual void DispatchTryReelStripChange(Ref<BaseReel> reel) { OnJumpReelStripChange(reel); }
  virtual void DispatchTotalBetRequest(int64_t totalBet) { OnTotalBetRequest(totalBet); }
  virtual void DispatchSkinChange(const std::string& name) { OnSkinChange(name); }
  virtual void DispatchPayTable() { OnPaytable(); }
  // StartFSM passes false for debugOnly when a state has failed, so that the host hears of it.
  virtual void DispatchError(const std::string& title, const std::string& message, bool debugOnly) {
    if (!debugOnly) OnError(title, message);
  }

 protected:
  // Protected and not virtual: a machine can't be deleted through a pointer to this class, which
  // serves as a base only.
  ~SlotMachineEvents() = default;
};

}  // namespace slots
