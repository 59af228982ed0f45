#pragma once
#include "slots/framework/types.h"

namespace slots {

struct SpecialData;

// What a machine tells the host, its control bar and its parts. An override of the Dispatch method
// that raises an event changes or withholds it.
class SlotMachineEvents {
 public:
  Event<const std::string&> OnSkinChange;
  Event<const std::string&> OnStateChange, OnStateEnd;
  Event<int64_t> OnPayCoins;
  Event<int64_t> OnEarnCoins, OnEarnPearls, OnEarnTickets;
  Event<int64_t, float, WinGrade, bool> OnWinCoins;  // coins, seconds to count them, grade, from 0
  Event<int64_t, float> OnTotalWinCoins;             // coins, seconds
  Event<> OnMoreCoins;                               // the balance is below the bet
  Event<int, int64_t, bool> OnChangeJackpotCoins;    // grade, value, reset
  Event<ReelMode> OnChangeReelMode;
  Event<int, int> OnChangeFreespins;    // current, total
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
  Event<const SpecialData&> OnSpecialResponse;
  Event<const std::vector<int>&> OnKenoRequest;  // the numbers
  Event<bool> OnUseSpinUI, OnEnableSpinButton, OnEnableAutoSpinButton;
  Event<> OnEnableSkip, OnForceStop;
  Event<int64_t, WinGrade> OnBigWinOpened, OnBigWinClosed;
  Event<int64_t, int> OnJackpotClosed;  // coins, grade
  Event<> OnReelGroupStopSpin;
  Event<> OnReelStripChanged;
  Event<> OnPaytable;
  Event<Ref<BaseReel>> OnJumpReelStripChange;
  Event<const std::string&, const std::string&> OnError;  // title, message

  virtual void DispatchWinCoins(int64_t coins, float duration, WinGrade grade, bool coinInit);
  virtual void DispatchTotalWinCoins(int64_t coins, float duration);
  virtual void DispatchEarnCoins(int64_t coins);
  virtual void DispatchEarnPearls(int64_t pearls);
  virtual void DispatchEarnTickets(int64_t tickets);
  virtual void DispatchPayCoins(int64_t coins);
  virtual void DispatchMoreCoins();
  virtual void DispatchChangeJackpotCoins(const std::vector<int64_t>& jackpots, bool reset = false);
  virtual void DispatchChangeReelMode(ReelMode mode);
  virtual void DispatchChangeFreespins(int current, int total);
  virtual void DispatchChangeLinkRespins(int current, int remain);
  virtual void DispatchChoice(int index);
  virtual void DispatchChangeAutoSpin(bool on);
  virtual void DispatchChangeFastSpin(bool on);
  virtual void DispatchShare();
  virtual void DispatchOutsideUiActive(bool on, OutsideUIType type, bool animation);
  virtual void DispatchGameUiRaycast(bool on);
  virtual void DispatchChangeTotalBet(int64_t totalBet);
  virtual void DispatchChangeAverageBet(std::optional<int64_t> averageBet);
  virtual void DispatchSpecialRequest(const std::string& act);
  virtual void DispatchKenoSpecialRequest(const std::vector<int>& numbers);
  virtual void DispatchUseSpinUI(bool on);
  virtual void DispatchEnableSpinButton(bool on);
  virtual void DispatchEnableAutoSpinButton(bool on);
  virtual void DispatchEnableSkip();
  virtual void DisaptchForceStop();
  virtual void DispatchHitBigwinOpened(int64_t coins, WinGrade grade);
  virtual void DispatchHitBigwinClosed(int64_t coins, WinGrade grade);
  virtual void DispatchJackpotClosed(int64_t coins, int jackpotGrade);
  virtual void DispatchReelGroupStopSpin();
  virtual void DispatchReelStripChanged();
  virtual void DispatchTryReelStripChange(Ref<BaseReel> reel);
  virtual void DispatchTotalBetRequest(int64_t totalBet);
  virtual void DispatchSkinChange(const std::string& skin);
  virtual void DispatchPayTable();
  virtual void DispatchError(const std::string& title, const std::string& message, bool debugOnly);

 protected:
  ~SlotMachineEvents() = default;
};

}  // namespace slots
