// One spin from idle to the end of its result, and free spins.
#include "slots/machines/1053/base_feature_1053.h"
#include "slots/machines/1053/bingo/bingo_feature_1053.h"
#include "slots/machines/1053/mini_games/mini_game_1053.h"
#include "slots/machines/1053/slot_machine_1053.h"
#include "slots/machines/1053/util_1053.h"
#include "slots/machines/1053/views/direct_pay_1053.h"
#include "slots/machines/1053/views/popup_manager_1053.h"
#include "slots/machines/1053/views/super_bonus_hud_1053.h"
#include "slots/machines/1053/views/trail_manager_1053.h"

namespace slots::s1053 {

// Carries a spin from idle through start, stop and result to its end, and handles the free spins
// around it. The base machine's states do the common work; these add the bombs, the board check
// and the hand-over to a bingo, or pass the spin to the mini game while isBingo_ is set. A result
// can reach its end state more than once, so isRewarded_, isPlayedScatter_ and earnedAnswer_
// record what has been done, to keep the bingo, the free spin start and the payout from repeating.
Routine SlotMachine1053::IdleState() {
  // Stays false until a mini game spin starts, so ResultEndState skips the mini game's own result
  // end when MiniGameStartState sends it there straight after a base spin.
  isMiniGameSpin_ = false;
  bool isRed = info1053->MiniGameIndex == static_cast<int>(MiniGameType::Red);
  if (info1053->IsMiniGameRedRestart || (isRed && !info1053->IsMiniGameRedEnd))
    NextState(STATE_MINIGAME_RED_IDLE);
  else
    co_await Base::IdleState();
}

void SlotMachine1053::StartSpin() {
  if (CurrentState == STATE_MINIGAME_RED_IDLE)
    MiniGameRedSpinStart();
  else
    Base::StartSpin();
}

Routine SlotMachine1053::SpinStartState() {
  // Taken once before the base state runs, so that the two mini game calls around it follow the
  // same choice, whatever the info says afterwards.
  isMiniGameSpin_ = info1053->IsMiniGameSpin();
  if (isMiniGameSpin_) miniGameFeature->MiniGamePreSpinStart();
  co_await Base::SpinStartState();
  LogDebug("SPIN START - isBingo : {0}, info1053.IsMiniGame : {1}", isBingo_, info1053->IsMiniGame);
  if (isMiniGameSpin_) miniGameFeature->MiniGameSpinStart();
}

// The reels spin on while random symbols fall on the board.
Routine SlotMachine1053::SpinPreStopState() {
  co_await Base::SpinPreStopState();
  if (isBingo_ && isMiniGameSpin_) {
    miniGameFeature->MiniGamePreStop();
    co_return;
  }
  // Applies to the first mega or super free spin, unless isEnterSuperFree_ is set. The board
  // routine runs beside the popup below, and the popup is the one this state waits for.
  if (IsSpecialStep() && Info->FreespinCurrentCount == 1 && !isEnterSuperFree_)
    StartRoutine(bingoFeature->SuperFreeInitBoard());
  else if (bingoFeature->AppearedRandomBingoSymbol())
    StartRoutine(bingoFeature->RandomBingoBoard());
  else
    co_return;
  co_await popupManager->OpenBingoBoardSignalPopup(BingoBoardSignalPopup1053::OpenType::Random);
}

Routine SlotMachine1053::SpinStopState() {
  if (isBingo_)
    miniGameFeature->SetupSpinStop();
  else
    directdPayManager->UpdateDirectPay(*reelGroup);
  return Base::SpinStopState();
}

Routine SlotMachine1053::SpinEndState() {
  if ((isBingo_ && info1053->IsMiniGame) || info1053->IsMiniGameEnd)
    co_await miniGameFeature->MiniGameSpinEnd();
  else
    co_await DropBombs();
  co_await Base::SpinEndState();
}

Routine SlotMachine1053::DropBombs() {
  // Both cell lists are emptied before the early return, so a spin without bombs cannot leave the
  // cells of an earlier spin to ExpectLinesOfSpin.
  bingoFeature->ClearFinalExtraTrailCellList();
  trailTargetCellList_.clear();
  std::map<int, Ref<BaseReel>> bombReels = baseFeature->GetBombSymbolInfos();
  if (bombReels.empty()) co_return;
  std::vector<int> bombCells;
  for (const auto& [cell, reel] : bombReels) {
    bombCells.push_back(cell);
    trailTargetCellList_.push_back(bingoFeature->GetCell(cell));
  }
  co_await WaitForSeconds(bombTrailDelayTime, true);
  for (const auto& [cell, reel] : bombReels)
    reel->GetMainSymbol(0)->SetVisual(SymbolVisualType::Etc1);
  co_await trailManager->BombTrail(bombReels);
  // The spin that wins the free spins is still played as a base spin, so its bombs get no extra
  // trail.
  if (info1053->IsInFreespins() && !Info->IsFreespinStart) co_await ExtraBombTrail(bombCells);
}

// The cells are taken by value, so the coroutine holds its own list across its waits. Normal free
// spins leave at once, without the delays.
Routine SlotMachine1053::ExtraBombTrail(std::vector<int> bombCells) {
  if (!IsSpecialStep()) co_return;
  co_await WaitForSeconds(bombExtraTrailDelayTime, true);
  co_await bingoFeature->ExtraTrail(FreespinType(), bombCells);
  co_await WaitForSeconds(bombExtraTrailAfterDelayTime, true);
}

// --- the result

void SlotMachine1053::ExpectLinesOfSpin() {
  if (bingoResult.resultType != BingoResult::ResultType::Expect) return;
  // Mega and super free spins run the extra trail after the bombs, so their lines are judged by
  // the cells of that trail instead of the bombs' own.
  bool spreads = IsSpecialStep() && info1053->IsInFreespins();
  const auto& cells = spreads ? bingoFeature->finalExtraTrailCellList : trailTargetCellList_;
  if (bingoFeature->ExpectLine(bingoResult, &cells)) bingoFeature->ExpectCell(bingoResult, false);
}

Routine SlotMachine1053::ResultStartState() {
  // The board is left alone during a bingo, so bingoResult still describes the lines that started
  // it when the mini game returns to the reward. Otherwise the inspection has to come first, as
  // ExpectLinesOfSpin and GetStateBeforeEnd read its outcome.
  if (!isBingo_) {
    InspectBoard();
    ExpectLinesOfSpin();
  }
  int64_t win = isBingo_ ? info1053->MiniGameTotalWin : Info->SpinResult.WinCoinsHit;
  LogDebug("[Result Start] Judgment Win Grade By Total Win Coins : {0}", win);
  if (GetWinGrade(win) > WinGrade::None) {
    StartRoutine(ReadyToResultSkip(RESULT_SKIP_DELAY));
    NextState(SlotMachineState::HIT);
  } else {
    if ((isBingo_ && info1053->IsMiniGame) || info1053->IsMiniGameEnd)
      co_await miniGameFeature->NoHitMiniGame();
    // The last spin of a mini game goes straight to the end of the result, where ResultEndState
    // turns to MINIGAME_END.
    if (info1053->IsMiniGameEnd)
      NextState(SlotMachineState::RESULT_END);
    else
      NextState(GetStateBeforeEnd());
  }
  co_await NextFrame();
}

Routine SlotMachine1053::HitState() {
  co_await WaitForSeconds(hitDelayTime);
  const SpinResult& result = Info->SpinResult;
  WinGrade grade = GetWinGrade(isBingo_ ? result.WinCoinsFeature : result.WinCoinsHit);
  // The order matters: a jackpot goes before the mini game's own hit state, and that goes before
  // the choice by grade. Grades other than Normal and Mini fall through to the big win.
  if (IsJackpot(result, enabledJackpotGrade))
    NextState(SlotMachineState::HIT_JACKPOT);
  else if (isBingo_ && info1053->IsInMiniGame())
    NextState(STATE_MINIGAME_HIT);
  else if (grade == WinGrade::Normal || grade == WinGrade::Mini)
    NextState(SlotMachineState::HIT_WIN);
  else
    NextState(SlotMachineState::HIT_BIGWIN);
}

// A spin that starts a bingo shows its line pays alone; the bingo's are counted at its end.
int64_t SlotMachine1053::TotalBeforeBingo() const {
  const SlotMachineInfo1053& info = *info1053;
  if (!info.IsInFreespins() || info.IsFreespinStart) return info.LinePayTotalWin;
  // In a free game with a total of 900 and a bingo win of 300 this gives 600. With a mini game
  // included nothing is taken off, and 900 stays.
  return info.TotalWinCoins - (info.IncludeMiniGame ? 0 : info.BingoTotalWin);
}

Routine SlotMachine1053::HitNormal(WinGrade grade, int64_t winCoins, int64_t totalWinCoins,
                                   bool hitSymbols) {
  if (info1053->IsBingoStart) totalWinCoins = TotalBeforeBingo();
  return Base::HitNormal(grade, winCoins, totalWinCoins, true, hitSymbols);
}

Routine SlotMachine1053::HitBigwin(WinGrade grade, int64_t winCoins, int64_t totalWinCoins,
                                   bool dispatchWinCoins, bool hitSymbols) {
  // The total of a free game that ends with a bingo comes here too, and must stay on the display.
  if (info1053->IsBingoStart && !isRewarded_) {
    totalWinCoins = TotalBeforeBingo();
    dispatchWinCoins = true;
  }
  return Base::HitBigwin(grade, winCoins, totalWinCoins, dispatchWinCoins, hitSymbols);
}

std::string SlotMachine1053::GetStateBeforeEnd(const StateBeforeEndFlags& flags) {
  // A mini game's spin skips the scatter and bingo choices below, as it already runs inside a
  // bingo.
  if (isBingo_ && info1053->IsMiniGame) return std::string(SlotMachineState::RESULT_END);
  if (!isBingo_ && bingoResult.resultType == BingoResult::ResultType::Bingo &&
      info1053->IsBingoStart)
    // More free spins are announced first; the end of the result then starts the bingo.
    return std::string(flags.isExtraSpin ? SlotMachineState::SCATTER : STATE_BINGO_START);
  return Base::GetStateBeforeEnd(flags);
}

// Free spins that come with a bingo start after it, once.
bool SlotMachine1053::DefersFreespinStart() {
  const Extra& extra = CurrentExtra();
  isMiniGameAfterScatter_ =
      Info->IsFreespinStart && (extra.miniGameFinalEnd == 1 || extra.miniGameNext == 1);
  bool isBingoAfterScatter = Info->IsFreespinStart && info1053->IsBingoStart;
  // Works as a toggle across two ends of one result. On the first the flag is false and turns
  // true, which sends the result to the scatter state; on the second it is true and turns false,
  // so the result ends normally.
  isPlayedScatter_ = (isMiniGameAfterScatter_ || isBingoAfterScatter) && !isPlayedScatter_;
  return isPlayedScatter_;
}

// The result of a bingo that the board did not find ends twice: before the bingo and after it.
void SlotMachine1053::EarnOnce() {
  bool awaitsMiniGame = info1053->IsBingoStart && info1053->IncludeMiniGame;
  // Leaves before the answer is recorded, so a later call for the same result can still pay it.
  if (Info->IsStackedTotalWin || awaitsMiniGame) return;
  int64_t answer = Info->SpinResult.UpdatedCount;
  // With UpdatedCount at 7 the first call swaps -1 for 7 and pays; a second call gets 7 back,
  // finds it equal and pays nothing.
  if (std::exchange(earnedAnswer_, answer) == answer) return;
  LogDebug("[SlotMachine] Earn : {0} Coins", Info->TotalWinCoins);
  EarnTotalWin();
}

Routine SlotMachine1053::ResultEndState() {
  // Within a bingo nothing is paid here; the loop goes back to idle for the next mini game spin or
  // leaves for the mini game's end.
  if (isBingo_) {
    if (isMiniGameSpin_) co_await miniGameFeature->ResultEnd(info1053->IsMiniGameEnd);
    NextState(info1053->IsMiniGameEnd ? STATE_MINIGAME_END : SlotMachineState::IDLE);
    co_return;
  }
  if (DefersFreespinStart()) {
    NextState(SlotMachineState::SCATTER);
    co_return;
  }
  EarnOnce();
  co_await WaitForSeconds(GetResultEndDelay());
  TakeNextReels();
  co_await NextFrame();
  // Catches a bingo that GetStateBeforeEnd did not start, such as one held back while extra spins
  // were announced. After the bingo the same result passes here again with isRewarded_ set and
  // goes to idle.
  bool isBingoDue = info1053->IsBingoStart && !isRewarded_;
  // Read just above and cleared for the next spin; left set, it would keep that spin's bingo from
  // starting here.
  isRewarded_ = false;
  NextState(isBingoDue ? STATE_BINGO_START : SlotMachineState::IDLE);
}

Routine SlotMachine1053::LinkRespinEndState() {
  SetReelMode(CalculateReelMode(Info->IsFreespin, Info->IsLinkRespin, Info->IsRespin));
  NextState(SlotMachineState::RESULT_END);
  co_return;
}

// --- free spins

Routine SlotMachine1053::ScatterState() {
  Play(sfxBell);
  co_await Base::ScatterState();
  // Extra spins won during free spins do not fill the gauge, nor do bets below its limit.
  if (!Info->IsExtraSpin && IsBenefit()) co_await CollectScatters();
}

Routine SlotMachine1053::CollectScatters() {
  // The same step serves as the trails' target and as the argument of NextStep, so the scatters
  // land on the place that then advances.
  int step = CurrentExtra().superBonusStep;
  Vec3 target = superBonusHUD->GetTrailTargetPosition(step);
  std::vector<Ref<CurveMovement>> trails;
  auto fly = [&](Symbol& symbol) {
    if (symbol.isScatter)
      trails.push_back(trailManager->ScatterTrail(symbol.object->Position(), target));
  };
  SlotMachineUtil1053::LoopMainSymbol(*reelGroup, fly, false);
  Play(sfxScatterTrail);
  // One wait covers the whole group, as the trails set off together in the loop above. They go
  // back to the pool afterwards, before the gauge moves.
  co_await Seconds(*trailManager->GetTrailDuration(TrailType::Scatter));
  for (const Ref<CurveMovement>& trail : trails)
    trailManager->ReturnPoolTrail(TrailType::Scatter, trail);
  co_await superBonusHUD->NextStep(step);
}

Routine SlotMachine1053::FreespinStartState() {
  SelectWinSounds(*this, INDEX_JUKEBOX_TYPE_C);
  DispatchGameUiRaycast(false);
  // On a restart the symbols are not saved again and the win display is not set back to zero.
  if (saveSymbolsBeforeFreespins && !Info->IsFreespinRestart) SaveSymbols(false);
  if (!Info->IsFreespinRestart) DispatchWinCoins(0, 0, WinGrade::None, true);
  StopRepeatWinningLines(true);
  SetReelMode(ReelMode::Free);
  DispatchChangeFreespins(Info->FreespinCurrentCount, Info->FreespinTotalCount);
  if (IsSpecialStep()) {
    // Must be set before the average bet is applied, so that the change of bet it causes is taken
    // as the machine's own.
    noneActDispatchChangeTotalBet_ = true;
    SetAverageBetAndLog();
  }
  co_await OpenFreespinPopup();
  if (std::exchange(isMiniGameAfterScatter_, false)) {
    // No end of the result follows, and the first free spin would overwrite the bingo's win.
    EarnOnce();
    TakeNextReels();
    // Done here because this path goes to idle without ResultEndState, which would otherwise
    // settle these flags; left set, they would upset the next bingo or free spin start.
    isPlayedScatter_ = isRewarded_ = false;
    NextState(SlotMachineState::IDLE);
  } else {
    NextState(SlotMachineState::RESULT_END);
  }
  DispatchGameUiRaycast(true);
}

Routine SlotMachine1053::OpenFreespinPopup() {
  int total = Info->FreespinTotalCount;
  if (IsMegaStep())
    co_await popupManager->OpenFreespinMegaPopup(total);
  else if (IsSuperStep())
    co_await popupManager->OpenFreespinSuperPopup(total);
  else
    co_await popupManager->OpenFreespinNormalPopup(total);
  PlayBGM(FreespinType());
  // Mega and super are played on a cleared board, which LeaveSpecialFreespins later restores;
  // normal free spins go on with the board as it is.
  if (IsSpecialStep()) {
    co_await popupManager->OpenSignalSpecialFreespinPopup(true, IsMegaStep());
    co_await bingoFeature->ClearBingoBoard(false);
  } else {
    co_await popupManager->OpenSignalNormalFreespinPopup(true);
  }
  baseFeature->BackGroundFree();
  co_await baseFeature->MergeMachine();
  if (IsMegaStep()) superBonusHUD->DimmedMegaStep();
}

Routine SlotMachine1053::OpenExtraSpinPopup() {
  return popupManager->OpenFreespinExtraPopup(Info->ExtraSpinCount);
}

Routine SlotMachine1053::OpenResultWinPopup() {
  FreespinPopupType kind = IsMegaStep()    ? FreespinPopupType::Mega
                           : IsSuperStep() ? FreespinPopupType::Super
                                           : FreespinPopupType::Normal;
  return popupManager->OpenFreespinResultPopup(kind, Info->TotalWinCoins);
}

Routine SlotMachine1053::FreespinEndState() {
  co_await Base::FreespinEndState();
  PlayBGM(FeatureType::Base);
  // The step must still be the one the free spins were played with, as it decides whether the bet
  // and the board have to be put back.
  if (IsSpecialStep())
    co_await LeaveSpecialFreespins();
  else
    co_await popupManager->OpenSignalNormalFreespinPopup(false);
  StopRepeatWinningLines(true);
  baseFeature->BackGroundNormal();
  co_await baseFeature->ToDropMachine();
  SelectWinSounds(*this, INDEX_JUKEBOX_TYPE_A);
}

// Back to the player's own bet and its board.
Routine SlotMachine1053::LeaveSpecialFreespins() {
  isEnterSuperFree_ = false;
  // Has to come before GetCurrentTotalBet is read, so that the bet sent out is the player's own
  // and not the average.
  ClearAverageBet();
  noneActDispatchChangeTotalBet_ = true;
  DispatchChangeTotalBet(GetCurrentTotalBet());
  DispatchChangeJackpotCoins(Info->finalJackpotCoins, true);
  co_await popupManager->OpenSignalSpecialFreespinPopup(false, IsMegaStep());
  co_await bingoFeature->RestoreBingoBoard();
  // The gauge is reset after super alone; a mega step leaves it as it stands.
  if (IsSuperStep()) superBonusHUD->Reset();
  // Must follow the restore, so that the inspection and the expected lines refer to the player's
  // board and not to the one of the special free spins.
  InspectBoard();
  InspectBingoExpect();
  baseFeature->BaseWildIdle();
}

}  // namespace slots::s1053
