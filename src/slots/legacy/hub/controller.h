#pragma once
#include "slots/legacy/hub/common.h"
#include "slots/legacy/hub/game_state.h"
#include "slots/legacy/hub/model.h"
#include "slots/legacy/records/game_restore.h"

namespace client::legacy {

class SlotGameControllerBonusBase;
class SlotGameControllerButton;
class SlotGameControllerFreeBase;
class SlotGameLogicBase;
class SlotGameMoneyBase;
class SlotGameReelEventBase;
class SlotGameReelManagerBase;
class SlotGameSoundBase;
class SlotGameStateMachine;
class SlotGameUserInterfaceBase;
class SlotMachineAnimatorDirector;
class StateMachine;

// The pace of a machine, in seconds.
struct SlotGameControllerOption {
  RECORD(SlotGameControllerOption)
  float minSpinTime = 2;
  // Pauses after a spin.
  float freeGameSpinDelayforScore = 1;
  float freeGameSpinDelayforNoScore = 0.5f;
  float mainGameSpinDelayforScore = 1;
  float mainGameSpinDelayforNoScore = 0.5f;
  float mainGameSpinDelayForAutoSpinScore = 1;
  float mainGameSpinDelayForAutoSpinNoScore = 0.5f;
  double StartSpinTime = 0;  // game time

  // How long the reels must still spin; 0 or less: they may stop.
  double SpinDelayTime() const { return minSpinTime - (Clock::Game() - StartSpinTime); }
};

// The hub of a machine: its components reach each other through it, and input from buttons, bonus
// games and the server goes through it to the flow.
class SlotGameController : public SceneSingleton<SlotGameController> {
  COMPONENT(SlotGameController, SceneSingleton<SlotGameController>)
 public:
  Ref<SlotGameStateMachine> machine;  // the older flow
  Ref<StateMachine> stateMachine;     // the newer one, which counts where there is no older
  bool IsFreeGame = false;
  bool IsBonusGame = false;
  bool IsJackpotGame = false;
  Ref<SlotGameLogicBase> logic;
  Ref<SlotGameSoundBase> sound;
  Ref<SlotGameMoneyBase> money;
  Ref<SlotGameControllerButton> button;
  Ref<SlotGameReelEventBase> reelEvent;
  Ref<SlotGameReelManagerBase> reelManager;
  Ref<SlotGameControllerFreeBase> freeGameController;
  Ref<SlotGameControllerBonusBase> bonusGameController;
  Ref<SlotGameUserInterfaceBase> interfaceManager;
  SlotGameControllerOption option;
  Ref<SlotMachineAnimatorDirector> slotMachineAnimatorDirector;  // bound by the finder
  Held<SlotInfoGameStart> SavedGameStartInfo;  // the spin that has won the running free games
  RestoreDataManager restoreData;
  bool reserveSpin = false;  // a spin is to start as soon as the flow is ready

  SlotGameModel& Model() const;
  SlotInfoGameStart& Result() const;  // of the last spin

  // --- moving the flow on. Outside of their states the last three do nothing.
  void SlotGameInit();
  void SlotGameStart();
  void SlotGameStop();
  void OnClickStop() { SlotGameStop(); }
  void OnBonusGameEnd();

  // --- steps that both flows take
  bool TakeBet();         // otherwise auto spin ends, and the player is told why
  Routine BeginSpin();    // clears the last win away; counts a free game down
  Routine ShowResult();   // its multiplier, and to the reels their symbols
  Routine ReportAward();  // to the displays and the free games, before it is counted up
  // Five of a kind, the lines and the count-up; where all lines are shown, it waits for them.
  Routine PresentAward(int64_t award, bool isShowAllLineEvent);
  Routine AwardFreeGames();
  Routine StartFreeGames();
  Routine EndRound();
  Routine EndGameAtServer();
  void SaveStep(int step);  // at the highest restore level, unless it is the last one saved

  // --- where the flow is
  bool isMainReady() const;
  bool isGameBreak() const;
  bool isGameStop() const;
  bool isAwardPrize() const;
  bool isAwardDone() const;
  bool isGameEnd() const;
  bool isMainEnd() const;
  bool IsState(SlotGameState state) const;  // of the newer flow it knows MainReady alone

  // --- the player
  bool IsShowAllLineEvent() const;
  bool IsreserveSpinCheck() const;
  void OnClickSpin();
  void OnClickSkip();
  void ReserveSpinEvent() { reserveSpin = true; }
  void HideReserveSpin() { reserveSpin = false; }
  void StopEventAll();

  // --- what bonus games and the server's client report
  void OnAddScore(const ValueList& param);  // sender, callback name, score, whether to count up
  void OnAddScoreDone();
  void OnScoreResult(const ValueList& param);
  void OnBonusGameTotalScore(int64_t total);
  void OnSaveBonusGame(const Bytes& data);
  void OnSaveFreeGame(const Bytes& data);
  void OnShowRestore(bool show);
  void OnSendRestoreData(int step);
  void OnUpdateWinJackpot(const std::vector<double>& jackpot);

 protected:
  void OnCreated() override;

 private:
  template <class NewerState>
  bool IsIn(SlotGameState olderState) const;
  bool IsRestoring() const;
  Routine EndBonusAfterRestore();
  void GoTo(SlotGameState olderState);
  bool Skip();  // whether there was anything to skip
};

}  // namespace client::legacy
