#pragma once
#include "slots/framework/machine/machine_item.h"
#include "slots/framework/machine/slot_machine_events.h"
#include "slots/framework/machine/slot_machine_info.h"
#include "slots/framework/machine/slot_machine_settings.h"
#include "slots/framework/machine/slot_machine_state.h"
#include "slots/framework/machine/win_sound_player.h"

namespace slots {

struct BuyFeatureOptions;

// What decides where the result of a spin leads.
struct StateBeforeEndFlags {
  bool isExtraSpin = false;
  bool isFreespinStart = false, isFreespinEnd = false;
  bool isRespin = false, isRespinStart = false, isRespinEnd = false;
  bool isFreeChoiceStart = false;
  bool isLinkRespin = false, isLinkRespinStart = false, isLinkRespinEnd = false;
};

// Base of all numbered machines: a cycle of states from the spin button to the pay-out, each a
// routine that a machine may override, and adds its own to. It sends nothing itself: its events
// tell the host, which answers by the calls under "the host". README.md in slots/ shows how to
// write one.
class SlotMachine : public Component,
                    public SlotMachineSettings,
                    public SlotMachineEvents,
                    public ISlotMachineListener {
  COMPONENT(SlotMachine, Component)
 public:
  SlotMachine();
  ~SlotMachine() override;

  // --- run-time state
  Held<SlotMachineInfo> Info;
  MachineItemGroup machineGroup;
  Held<ReelStripHelper> reelStripHelper;  // these three of the main item
  Held<ReelGroupHelper> reelGroupHelper;
  Held<PaylinesHelper> paylinesHelper;
  Ref<AssetBundle> commonAssets, slotAssets;
  Ref<SlotPreset> slotPreset;
  Ref<WinSoundPlayer> winSoundPlayer;
  std::optional<WinSoundInfo> winSoundInfo;  // of the current win; none: it has no sound
  Ref<slots::SignalEffect> SignalEffect;
  Ref<BottomUI> MachineUI;
  HoldType holdType = HoldType::Off;
  MaxbetType maxbetType = MaxbetType::Coin;
  std::string skin;
  bool autoSpin = false, fastSpin = false;
  bool skipResult = false;       // cuts the waits of the result short
  bool validSkipResult = false;  // it may be skipped
  bool IsForceStop = false;
  ReelMode CurrentReelMode = ReelMode::None;
  std::string CurrentState{SlotMachineState::ENTER};
  std::vector<Ref<ReelGroup>> enableReelGroupList;

  Ref<MachineItem> MainMachine() const { return machineGroup.MainItem(); }

  // --- the host
  void Initialize(const EnterData& enterData, const BetData& betData, int machineUILayoutIndex,
                  Ref<SceneObject> uiContainer, HoldType holdType, MaxbetType maxbetType,
                  const BuyFeatureOptions& options, std::string_view skin = SKIN_EMPTY);
  bool IsInitialized() const;
  void SetCoins(int64_t coins);
  void SetBet(const BetData& betData);
  void Choice(const ChoiceData& choiceData);
  void SetSpecial(const SpecialData& specialData);
  // Only before it is initialized. Decides the control bar and the popups.
  void SetForceUiOrientationType(SlotOrientationType type);
  // In place of the control bars of the common bundle.
  std::function<Ref<BottomUI>(MachineUiType, int layoutIndex, SlotOrientationType)>
      CreateCustomMachineUI;

  void SetAutoSpin(bool on);
  void SetFastSpin(bool on);
  void SetSkin(std::string_view name);

  // Pauses nest: the machine goes on after as many Resume calls, or after one ForceResume.
  void Pause() { SetPause(true); }
  void Resume() { SetPause(false); }
  void ForceResume();
  bool IsPause() const { return pauseCount_ > 0; }

  // --- money and bets
  bool HasEnoughCoinsForSpin() const { return Info->coins >= GetCurrentTotalBet(); }
  bool PayCoins(int64_t cost);
  void EarnCoins(int64_t coins) { DispatchEarnCoins(coins); }
  void EarnPearls(int64_t pearls) { DispatchEarnPearls(pearls); }
  void EarnTickets(int64_t tickets) { DispatchEarnTickets(tickets); }
  int64_t GetCurrentTotalBet() const { return Info->CurrentTotalBet(); }
  std::optional<int64_t> GetCurrentAverageBet() const { return Info->CurrentAverageTotalBet; }
  int64_t GetNextTotalBet() const;  // the current one at the end
  int64_t GetPrevTotalBet() const;
  bool IsFirstTotalBet() const { return Info->TotalBetIndex == 0; }
  bool IsLastTotalBet() const { return Info->TotalBetIndex + 1 == Info->GetTotalBetCount(); }
  int64_t GetMaxTotalBet() const;  // by the rule that maxbetType selects
  int64_t GetMaxTotalBetForIndex() const { return Info->GetTotalBet(Info->MaxTotalbetIndex()); }
  int64_t GetMaxTotalBetForCoins() const;  // the highest that the balance covers, or 0
  bool IsMaxTotalBet() const { return GetCurrentTotalBet() >= GetMaxTotalBet(); }
  bool IsMaxTotalBetForIndex() const { return GetCurrentTotalBet() >= GetMaxTotalBetForIndex(); }
  bool IsMaxTotalBetForCoins() const { return GetCurrentTotalBet() >= GetMaxTotalBetForCoins(); }
  void SetAverageBet(std::optional<int64_t> value);
  void ClearAverageBet() { SetAverageBet({}); }
  void SetChoiceIndex(int index);
  int GetJackpotCoinsCount() const { return static_cast<int>(Info->finalJackpotCoins.size()); }
  int64_t GetJackpotCoins(int index) const { return Info->finalJackpotCoins.at(index); }
  int GetCurrentFreeSpinIndex() const { return Info->FreespinCurrentCount; }
  int GetTotalFreeSpins() const { return Info->FreespinTotalCount; }
  const std::string& GetID() const { return Info->ID; }

  // --- states
  // Adds a state, or puts another routine in the place of one. In the constructor:
  //   AddState("WheelState", &SlotMachine1050::WheelState);
  template <class T>
  void AddState(std::string_view name, Routine (T::*state)()) {
    states_.insert_or_assign(std::string(name), static_cast<State>(state));
  }
  // Makes Info an object of the machine's own class, which that field keeps. In the constructor:
  //   UseInfo(info1050);
  template <class Pointer>
  void UseInfo(Pointer& field) {
    makeInfo_ = [&field](auto... how) {
      auto made = std::make_shared<std::remove_cvref_t<decltype(*field)>>(how...);
      field = made;
      return Held<SlotMachineInfo>(made);
    };
  }
  std::vector<std::string> StateNames() const;
  // The first call in a state counts.
  void NextState(std::string_view name);
  // Ends early when the player skips the result; does not end while the machine is paused.
  Routine WaitForSeconds(float seconds, bool ignoreSkipResult = false);
  Routine ReadyToResultSkip(float delay);

  void SetReelMode(ReelMode mode);
  static ReelMode CalculateReelMode(bool isFreespin, bool isLinkRespin, bool isRespin);

  // The reels that the next spins start, of the main item or another; none: all of them.
  void SetSpinReelIndex(std::vector<int> reels) { SetSpinReelIndexAt(0, std::move(reels)); }
  void SetSpinReelIndexAt(int itemIndex, std::vector<int> reels);
  void ResetSpinReelIndex() { SetSpinReelIndexAt(0, {}); }
  void ResetSpinReelIndexAt(int itemIndex) { SetSpinReelIndexAt(itemIndex, {}); }
  void ResetSpinReelIndexAll();
  // Finds the strip positions that show the server's symbols: of all reels, which are added to the
  // spin result, or of one.
  void CreateReelStopInfo();
  ReelStopInfo CreateReelStopInfo(ReelStrip& reelStrip, const std::vector<std::string>& symbolIds,
                                  int machineIndex, int reelIndex);
  void UpdateVariableSymbols(Ref<ReelGroup> reelGroup);

  // ----------------------------------------------------------------------------------------------
  // What machines override.

  // --- states of a spin
  virtual Routine EnterState();
  virtual Routine IdleState();
  virtual Routine SpinStartState();
  virtual Routine SpinUpdateState();
  virtual Routine SpinPreStopState();
  virtual Routine ChangeReels();
  // Applies the reel's queued strip, if any. False makes ChangeReels try again in the next frame.
  virtual bool TryChangeReelStrip(Ref<BaseReel> reel);
  virtual void UpdateEnableReelGroupList();
  virtual void UpdateJackpotCoins();
  virtual Routine SpinStopState();
  virtual Routine SpinEndState();
  virtual Routine ResultStartState();
  virtual Routine ResultEndState();
  virtual float GetResultEndDelay();

  // --- wins. The short forms call the long ones with dispatchWinCoins set.
  virtual Routine HitState();
  virtual Routine HitNormalState();
  virtual Routine HitNormal(WinGrade winGrade, int64_t winCoins, int64_t totalWinCoins,
                            bool dispatchWinCoins, bool hitSymbols);
  virtual Routine HitNormal(WinGrade winGrade, int64_t winCoins, int64_t totalWinCoins,
                            bool hitSymbols) {
    return HitNormal(winGrade, winCoins, totalWinCoins, true, hitSymbols);
  }
  virtual Routine HitBigwinState();
  virtual Routine HitBigwin(WinGrade winGrade, int64_t winCoins, int64_t totalWinCoins,
                            bool dispatchWinCoins, bool hitSymbols);
  virtual Routine HitBigwin(WinGrade winGrade, int64_t winCoins, int64_t totalWinCoins,
                            bool hitSymbols) {
    return HitBigwin(winGrade, winCoins, totalWinCoins, true, hitSymbols);
  }
  virtual Routine HitJackpotState();
  virtual Routine HitJackpot(int jackpotGrade, int64_t winCoins, int64_t totalWinCoins,
                             bool dispatchWinCoins, bool hitSymbols);
  virtual Routine HitJackpot(int jackpotGrade, int64_t winCoins, int64_t totalWinCoins,
                             bool hitSymbols) {
    return HitJackpot(jackpotGrade, winCoins, totalWinCoins, true, hitSymbols);
  }
  // The name and the alpha are for overrides: the base always opens the common jackpot popup.
  virtual Routine OpenJackpotPopup(int jackpotGrade, int64_t winCoins);
  virtual Routine OpenJackpotPopup(int jackpotGrade, int64_t winCoins, std::string name);
  virtual Routine OpenJackpotPopup(int jackpotGrade, int64_t winCoins, std::string name,
                                   float alpha);

  // --- features. Each form of a popup operation adds a default and calls the next longer form.
  virtual Routine RespinStartState();
  virtual Routine RespinEndState();
  virtual Routine BuyFeatureState();
  virtual Routine ScatterState();
  virtual void HitScatterSymbols();
  virtual Routine FreespinStartState();
  virtual Routine OpenFreespinPopup();
  virtual Routine OpenFreespinPopup(std::string name);
  virtual Routine OpenFreespinPopup(std::string name, int freeSpinCount);
  virtual Routine FreespinEndState();
  virtual Routine TotalFreespinBigWin();
  virtual void BeforeOpeningResult();
  virtual Routine OpenResultWinPopup();
  virtual Routine OpenResultWinPopup(std::string name);
  virtual Routine OpenResultWinPopup(std::string name, float alpha);
  virtual Routine OpenResultLosePopup();
  virtual Routine OpenResultLosePopup(std::string name);
  virtual Routine ChoiceStartState();
  virtual Routine OpenChoicePopup();
  virtual Routine OpenChoicePopup(std::string name);
  virtual Routine ChoiceEndState();
  virtual Routine ExtraspinState();
  virtual Routine OpenExtraSpinPopup();
  virtual Routine OpenExtraSpinPopup(std::string name);
  virtual Routine LinkRespinScatterState();
  virtual void HitLinkSymbols();
  virtual Routine LinkRespinStartState();
  virtual Routine LinkRespinEndState();

  // --- winning lines. The index counts the items that are awake.
  virtual void StopRepeatWinningLines(bool resetAllSymbolsVisual);
  virtual bool IsRepeatWinningLinesOn();
  virtual Routine RepeatWinningLines(int enabledMachineIndex, const SpinResult& spinResult,
                                     WinningLinesRepeatType repeat, PaylineIgnoreType ignore);
  // Returns for how many seconds the line is to be shown.
  virtual float HitSymbolInRepeatWinningLinesForJackpot(int enabledMachineIndex,
                                                        const SpinResult::WinInfo& winInfo,
                                                        PaylineIgnoreType ignore, float delay,
                                                        int hitVisualIndex);
  virtual Routine HitSymbolInRepeatWinningLinesForSingle(int enabledMachineIndex,
                                                         const SpinResult::WinInfo& winInfo,
                                                         PaylineIgnoreType ignore, bool isSkip,
                                                         float delay, int hitVisualIndex);
  virtual Routine HitSymbolInRepeatWinningLinesForAll(int enabledMachineIndex,
                                                      const SpinResult& spinResult,
                                                      PaylineIgnoreType ignore, float delay,
                                                      int hitVisualIndex);
  virtual Routine HitSymbosAllBeforeRepeatWinningLines(const SpinResult& spinResult, float delay,
                                                       int hitVisualIndex);
  virtual Routine HitSymbols(float delayTime);
  virtual bool ValidRepeatWinningLines();

  // --- the state that follows a win. The form without arguments passes the info's flags to the
  // other one, which the respin and link states call again with their own flags cleared.
  virtual std::string GetStateBeforeEnd();
  virtual std::string GetStateBeforeEnd(const StateBeforeEndFlags& flags);
  virtual Routine WaitForSpinSignalEffect();
  virtual Routine WaitForBigwinSignalEffect();

  // --- set-up
  virtual void SetupUI(Ref<SceneObject> container, MachineUiType uiType, int layoutIndex,
                       SlotOrientationType orientation);
  virtual void SetUiContainer(Ref<SceneObject> container);
  virtual void SetActiveUI(bool on, GameUIType uiType, bool animation);
  virtual void OnStartButtonClicked();
  virtual void OnTotalBetButtonClicked(int64_t totalBet);
  virtual void OnPaytableButtonClicked();
  virtual void PostInitializeLegacy(const EnterData& enterData);  // with strips of its own
  virtual void PostInitialize(const EnterData& enterData);        // with the server's
  virtual void ReelStripJumpToStartIndex(const EnterData& enterData);
  virtual void SetupInfo(const EnterData& enterData, const BetData& betData,
                         SlotOrientationType orientation);
  virtual Held<SlotMachineInfo> CreateSlotMachineInfo(int reelColumn, int reelRow,
                                                      SlotOrientationType orientation,
                                                      JackpotWinType jackpotWinType);
  virtual void SetupPopups();
  virtual void RemovePopups();
  virtual void SetupBuyFeature(const BuyFeatureOptions& options);

  // --- the player's commands
  virtual void StartSpin();  // the spin button: spins, stops the reels, or skips the result
  void StartSpin(bool isPaid);
  virtual void ForceStop();
  virtual void StopSpin(const SpinData& spinData);  // the answer to a spin
  virtual void SkipResult();
  virtual bool IsResultSkipPossible();
  virtual void OnReelModeChanged(ReelMode mode);

  virtual void SaveSymbols(bool includeStickySymbol);
  virtual void LoadSymbols();
  virtual void RestoreReelsBeforeFreeGames();
  virtual bool IsJackpot(const SpinResult& spinResult, int enabledJackpotGrade);

  // ----------------------------------------------------------------------------------------------
  // What machines use.

  void ShowDimPanel();
  void HideDimPanel();
  static bool IsBigWin(WinGrade grade) { return grade >= WinGrade::Big; }
  bool IsBigWin(int64_t winCoins) const;  // against the current bet
  WinGrade GetWinGrade(int64_t winCoins) const;
  bool IsTotalFreespinBigwin() const;
  void StartRepeatWinningLines(const SpinResult& spinResult, WinningLinesRepeatType repeat,
                               PaylineIgnoreType ignore);
  bool IsValidPaylineExceptIgnoreType(PaylineIgnoreType ignore) const;  // some win is left
  static bool ExistFeatureInPaylineIgnoreType(int feature, PaylineIgnoreType ignore);  // it counts
  // Waits until the visible symbols that play the animation have finished it: on all reels, or on
  // the first reelColumn reels.
  Routine WaitForEndOfSymbolsSpineAnimation(std::string animationName, int track = 0);
  Routine WaitForEndOfSymbolsSpineAnimation(std::string animationName, int reelColumn, int track);
  std::string GetPopupNameForOrientation(std::string_view name) const;
  bool IsAutoClose() const { return holdType != HoldType::On; }  // popups don't wait for the player
  std::function<void()> GetShareAction();                        // empty unless useShare is set
  StateBeforeEndFlags GetStateFlags() const;                     // as the last answer left them

 protected:
  void OnDestroyed() override;

  // --- steps of the set-up and of the states, for overrides that replace one as a whole
  void SetupMachineItems();
  void SetupSignalEffect();
  Ref<BottomUI> CreateUI(MachineUiType uiType, int layoutIndex, SlotOrientationType orientation);
  void UpdateLineBetSummary();
  void SetupFSM();
  void BroadcastMessage(void (ISlotMachineListener::*message)());
  void TryRemovePopups();  // logs a failure

  // Marks the spin as paid or free. False: the balance is too low, and the host has been told.
  bool AcceptSpin(bool isPaid);
  // The current win, and the total unless it was still adding up when the spin was accepted: the
  // answer may be here already.
  void ClearWinsForSpin();
  // Begins a StopSpin: pays for the spin and gives the answer to the info. False: no spin waits for
  // an answer.
  bool TakeSpinAnswer(const SpinData& spinData);
  void TakeNextReels();  // the strips that the answer has brought for the spins to come
  void EarnTotalWin();   // pays out, unless the total is still adding up
  // Sets winSoundInfo and returns for how many seconds the win counts up.
  float ChooseWinSound(int64_t winCoins, WinGrade winGrade);
  // How long the winning symbols show: in automatic play hardly longer than the count-up.
  float GetHitTime(float duration, bool isAuto) const;
  void CountWins(int64_t winCoins, int64_t totalWinCoins, float duration, WinGrade winGrade);
  Routine CountWinsToEnd(int64_t winCoins, int64_t totalWinCoins, float duration,
                         WinGrade winGrade);
  Routine OpenBigwinPopup(WinGrade winGrade, int64_t winCoins);
  Routine HitTotalBigwin();  // the big-win popup for a total that the displays already show
  void ResetSymbolsBeforeHit(ReelGroupHelper& reels);
  void HitLine(int enabledMachineIndex, const SpinResult::WinInfo& winInfo,
               PaylineIgnoreType ignore, int hitVisualIndex, bool clearLines);
  void HitAllLines(MachineItem& item, int enabledMachineIndex, const SpinResult& spinResult,
                   PaylineIgnoreType ignore, int hitVisualIndex);
  // A cycle for an override of RepeatWinningLines that lights the symbols in its own way: each win
  // in turn, then all together.
  Routine ShowWinsInTurn(const SpinResult& spinResult, WinningLinesRepeatType repeat,
                         PaylineIgnoreType ignore,
                         std::function<void(const SpinResult::WinInfo&)> showOne,
                         std::function<void(const SpinResult&)> showAll);
  void ClearWinDisplay();  // removes the drawn lines and sets all symbols idle
  // Clears the win display, and after the delay lights the symbols that trigger a feature.
  Routine ShowTriggers(void (SlotMachine::*hit)(), float delay, float duration);
  std::string_view GetStateAfterScatter() const;
  // Begins FreespinEndState: the popup of the result, and that of a big total. The screen takes no
  // touches from then on.
  Routine ShowFreespinResult();
  std::string GetStateAfterRespin();

  std::vector<std::vector<int>> spinReelIndexList;  // per machine item
  RoutineHandle hitSymbolsCoroutine;                // runs beside the hit state
  std::vector<RoutineHandle> repeatWinningLinesCoroutineList;

 private:
  using State = Routine (SlotMachine::*)();

  SlotOrientationType UiOrientation() const;
  Routine StartFSM();
  Routine RunStates();
  void SetPause(bool on);

  std::map<std::string, State, std::less<>> states_;
  std::function<Held<SlotMachineInfo>(int, int, SlotOrientationType, JackpotWinType)> makeInfo_;
  std::string runningState_;
  bool isInitialize_ = false;
  bool pauseStateTransition_ = false;
  bool clearsTotalWin_ = false;  // with the start of the reels
  int pauseCount_ = 0;
  std::string summaryFormat_;
  std::optional<SlotOrientationType> forceUiOrientationType_;
  int idleCount_ = 0;  // entries into the idle state
};

}  // namespace slots
