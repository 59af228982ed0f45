// The states of a bingo and of the mini games within it.
#include "slots/machines/1053/base_feature_1053.h"
#include "slots/machines/1053/bingo/bingo_feature_1053.h"
#include "slots/machines/1053/mini_games/mini_game_1053.h"
#include "slots/machines/1053/slot_machine_1053.h"
#include "slots/machines/1053/views/popup_manager_1053.h"

namespace slots::s1053 {

// Runs a bingo from its opening to its closing, with any mini game inside it, as a chain of states
// that each choose the next. The start state sets isBingo_ and the end state clears it, and the
// spin states read that flag to tell a mini game's spins from ordinary ones. The reward state
// leads into a mini game, is entered again when that closes, and goes to the end once none is due.
// A mini game borrows the spin loop through RESULT_END and gives the base reels and payline back
// when it closes.
constexpr float kBingoCountSeconds = 2.5f, kMiniGameHitSeconds = 2;

Routine SlotMachine1053::BingoStartState() {
  PlayBGM(FeatureType::Bingo);
  isBingo_ = true;
  bingoFeature->ClearCellExpect();
  baseFeature->HitMachine(Info->IsFreespinResult());
  co_await NextFrame();
  MachineStopRepeatWinningLines();
  co_await bingoFeature->HitBingoBoard(bingoResult);
  co_await popupManager->OpenBingoMatchPopup();
  // Outside free spins the shown win restarts from zero, so that the bingo is counted apart from
  // the line pays; within them the running total stays.
  if (!info1053->IsInFreespins()) CountWins(0, 0, 0, WinGrade::None);
  // Must come before the reward starts, because the jackpots reach the bingo feature inside
  // bingoResult.
  SetupJackpotPayInfo();
  co_await bingoFeature->BingoRewardStart(bingoResult, false);
  NextState(STATE_BINGO);
}

void SlotMachine1053::SetupJackpotPayInfo() {
  for (const SpinResult::WinInfo* win :
       Info->SpinResult.GetFeatureWinInfoList(PAY_FEATURE_JACKPOT)) {
    // The value is used as an index into cachedJackpotInfo below, so a negative one must be
    // skipped.
    if (win->jackpot < 0) continue;
    bingoResult.AddJackpotPayInfo(win->jackpot, info1053->cachedJackpotInfo[win->jackpot]);
    LogDebug("Grade : {0}, Coins : {1}", win->jackpot, win->winCoins);
  }
}

Routine SlotMachine1053::BingoState() {
  co_await bingoFeature->BingoReward(bingoResult);
  // Tells ResultEndState that this bingo has been played, so the coming end of the result does not
  // start it again. HitBigwin also leaves the total as it was passed from here on.
  isRewarded_ = true;
  // An index of 2 with miniGameFinalEnd at 0 starts the mini game; the same index with 1 goes to
  // the bingo's end, which keeps a finished game from opening again.
  bool isMiniGameDue = info1053->MiniGameIndex > 0 && CurrentExtra().miniGameFinalEnd != 1;
  NextState(isMiniGameDue ? STATE_MINIGAME_START : STATE_BINGO_END);
}

Routine SlotMachine1053::BingoEndState() {
  co_await bingoFeature->CloseRewardPanel();
  int64_t win = info1053->BingoTotalWin;
  WinGrade grade = GetWinGrade(win);
  if (IsBigWin(grade)) co_await OpenBigWinPopup(grade, win);
  // Must be cleared before RESULT_END, since ResultEndState would otherwise take its mini game
  // branch and skip the payout.
  isBingo_ = false;

  SelectWinSounds(*this, INDEX_JUKEBOX_TYPE_C);
  ChooseWinSound(win, grade);
  if (winSoundInfo) winSoundInfo->duration = kBingoCountSeconds;
  bool isFree = info1053->IsInFreespins();
  CountWins(win, Info->TotalWinCoins, kBingoCountSeconds, grade);
  BeforeOpeningResult();
  ClearWinDisplay();
  // The spin that wins the free spins still counts as the base game here; their own music starts
  // in OpenFreespinPopup.
  if (!isFree || Info->IsFreespinStart) {
    SelectWinSounds(*this, INDEX_JUKEBOX_TYPE_A);
    PlayBGM(FeatureType::Base);
  } else {
    PlayBGM(FreespinType());
  }
  co_await bingoFeature->BingoEnd();
  NextState(Info->IsFreespinEnd ? SlotMachineState::FREESPIN_END : SlotMachineState::RESULT_END);
}

std::string SlotMachine1053::PrepareBigWinPopup(WinGrade grade) {
  // Reset first, so that a disabled sound player leaves no sound rather than that of an earlier
  // win.
  winSoundInfo.reset();
  if (winSoundPlayer && winSoundPlayer->IsEnabled()) winSoundInfo = winSoundPlayer->GetInfo(grade);
  switch (grade) {
    case WinGrade::Epic: return GetPopupNameForOrientation(POPUP_NAME_EPICWIN);
    case WinGrade::Mega: return GetPopupNameForOrientation(POPUP_NAME_MEGAWIN);
    case WinGrade::Huge: return GetPopupNameForOrientation(POPUP_NAME_HUGEWIN);
    default: return GetPopupNameForOrientation(POPUP_NAME_BIGWIN);
  }
}

Routine SlotMachine1053::OpenBigWinPopup(WinGrade grade, int64_t coins) {
  // This step also fills the winSoundInfo that is passed to the popup below, so it has to run
  // first.
  std::string popupName = PrepareBigWinPopup(grade);
  DispatchHitBigwinOpened(coins, grade);
  return popupManager->OpenBigwinPopup(coins, popupName, winSoundInfo);
}

// --- mini games

Routine SlotMachine1053::MiniGameStartState() {
  MachineStopRepeatWinningLines();
  popupManager->OpenMiniGameStartPopup(info1053->MiniGameIndex);
  StartMiniGame(false);
  baseFeature->UnactiveMachine();
  bingoFeature->UnactiveBingoBoard();
  SwitchPayline(INDEX_MINIGAME_PAYLINE, miniGameFeature->CurrentMiniGame->GetReelGroup());
  co_await miniGameFeature->OpenMiniGame(false);
  // With isBingo_ set and the mini game not ended, ResultEndState goes on to idle, from where the
  // mini game's spins start.
  NextState(SlotMachineState::RESULT_END);
}

// Starts the spin at once instead of waiting in idle; StartSpin picks MiniGameRedSpinStart because
// this state is the current one.
Routine SlotMachine1053::MiniGameRedIdle() {
  StartSpin();
  co_return;
}

void SlotMachine1053::MiniGameRedSpinStart() {
  if (!IsInitialized()) return;
  if (CurrentState != STATE_MINIGAME_RED_IDLE) {
    LogInfo("[SlotMachine] This machine is busy.");
    return;
  }
  AcceptSpin(false);
  skipResult = validSkipResult = IsForceStop = false;  // as the idle state of other spins does
  machineGroup.ForEachGroupHelper([](ReelGroupHelper& reels) { reels.SetTimeRateAll(1); });
  NextState(SlotMachineState::SPIN_START);
}

Routine SlotMachine1053::HitMiniGameState() {
  const Extra& extra = CurrentExtra();
  auto game = static_cast<MiniGameType>(info1053->MiniGameIndex);
  // The total win is the fallback: Red shows the win of its last spin, and a green respin shows
  // the mini game's total.
  int64_t win = Info->TotalWinCoins;
  if ((game == MiniGameType::Red && extra.redFreeSpinCount > 0) || info1053->IsMiniGameRedEnd)
    win = extra.RedWin(extra.LastRedSpin());
  else if (game == MiniGameType::Green && extra.greenRespinCount > 0)
    win = info1053->MiniGameTotalWin;
  WinGrade grade = GetWinGrade(win);
  LogDebug("MiniGame WinGrade : {0}, WinCoins : {1}", grade, win);
  co_await HitMiniGame(grade, win);
  NextState(SlotMachineState::RESULT_END);
}

Routine SlotMachine1053::HitMiniGame(WinGrade grade, int64_t coins) {
  std::string popupName = PrepareBigWinPopup(grade);
  hitSymbolsCoroutine = StartRoutine(HitSymbols(kMiniGameHitSeconds));
  return miniGameFeature->HitMiniGame({kMiniGameHitSeconds, grade, coins, popupName, winSoundInfo});
}

Routine SlotMachine1053::MiniGameEndState() {
  MachineStopRepeatWinningLines();
  int64_t win = CurrentExtra().winMiniGameCoins;
  if (IsBigWin(win)) co_await OpenBigWinPopup(GetWinGrade(win), win);
  baseFeature->ActiveMachine(info1053->IsInFreespins() && !Info->IsFreespinStart);
  bingoFeature->ActiveBingoBoard(bingoResult);
  MainMachine()->ClearOverrideReelGroup(false);
  // Where the machine was entered in a mini game, the base feature has not been set up yet, so
  // that is done before the mini game closes.
  if (!isBaseInitialize_) {
    InitializeBaseFaeture(true);
    baseFeature->SetupReelSetInfo();
  }
  co_await miniGameFeature->CloseMiniGame();
  miniGameFeature->Release(*this);
  SwitchPayline(INDEX_BASE_PAYLINE, reelGroup);
  NextState(STATE_BINGO);
  info1053->RefreshMiniGameInfo();
}

}  // namespace slots::s1053
