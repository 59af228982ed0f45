/*
 * Runs a keno round from the spin button to the win display. On entry the machine subscribes to
 * the board's events and turns them into updates of the side panel and the banner; the pot variant
 * adds sounds and the draw itself. A spin first lets the previous balls out, then SpinEndState
 * reads the drawn numbers from the extras and shows them one at a time, and HitNormalState chooses
 * how the win is presented. The balls stay in the pot until the next spin, because IsSpecialHit
 * looks them up there while the win popup is filled.
 */
#include "slots/machines/common/keno/machine.h"

#include "slots/machines/common/common.h"

namespace slots {

FIELDS(PlayingWinPopupBall)

void PlayingWinPopupBall::Play() {
  if (hitBall->IsActiveSelf() && hitBallAnim)
    hitBallAnim->SetTrigger(TRIGGER_PLAY);
  else if (freeHitBall->IsActiveSelf() && freeHitBallAnim)
    freeHitBallAnim->SetTrigger(TRIGGER_PLAY);
}

// --- all three machines

FIELDS(KenoMachine, kenoUI, rollingMsg, resultOpenTime)

Routine KenoMachine::EnterState() {
  kenoManager->OnSpinStateLock.Add(this, &KenoMachine::OnSpinStateToUserInput);
  kenoManager->OnHitCountUpdate.Add(this, &KenoMachine::SetHitCount);
  kenoManager->OnMarkCountUpdate.Add(this, &KenoMachine::SetMarkCount);
  kenoManager->OnHitState.Add(this, &KenoMachine::ShowHitBar);
  kenoUI->SetTotalBet(GetCurrentTotalBet());
  return Base::EnterState();
}

Routine KenoMachine::IdleState() {
  rollingMsg->OnIdle();
  return Base::IdleState();
}

void KenoMachine::DispatchChangeTotalBet(int64_t totalBet) {
  kenoUI->OnChangeJackpotCoins(Info->finalJackpotCoins);  // they depend on the bet
  kenoUI->OnChangeTotalBet(totalBet);
  Base::DispatchChangeTotalBet(totalBet);
  kenoManager->SetSpinState();
}

void KenoMachine::DispatchErase() {
  HideHitBar();
  SetKenoDimd(false);
  kenoManager->OnErase();
}

void KenoMachine::DispatchQuickPick() {
  HideHitBar();
  SetKenoDimd(false);
  kenoManager->OnQuickPick();
}

void KenoMachine::SetHitCount(int count) {
  kenoUI->SetHitCount(count);
  // A count of 0 reaches the panel but leaves the banner's message alone.
  if (count > 0) rollingMsg->OnHitCountUpdate(count);
}

void KenoMachine::SetMarkCount(int count) {
  kenoUI->SetMarkCount(count);
  rollingMsg->OnPickCountUpdate(count);
  SetKenoDimd(false);
}

void KenoMachine::ShowHitBar(int count) {
  kenoUI->ShowHitBar(count);
  if (Info->SpinResult.IsJackpot()) rollingMsg->OnJackpot(Info->SpinResult.JackpotGrade);
}

int KenoMachine::Multiple() const { return SpinExtras(*Info).Int(EXTRA_INDEX_MULTI_VALUE); }

KenoHotCold::Numbers KenoMachine::NumbersAt(int first, int count) const {
  KenoHotCold::Numbers numbers;
  // Testing the last index covers the whole range: for first 36 and count 10 that is 45. If it is
  // not there, the list stays empty instead of partly filled.
  if (Info->IsValidExtra(first + count - 1))
    for (int i = 0; i < count; ++i)
      numbers.push_back(std::to_string(Info->GetExtraValue(first + i)));
  return numbers;
}

Routine KenoMachine::HitNormalState() {
  const SpinResult& result = Info->SpinResult;
  int64_t win = result.WinCoinsHit, baseWin = result.WinCoinsHitOriginal;
  // The base total swaps the multiplied win for the original one: with a total of 500, a win of
  // 300 and an original win of 100, it is 300.
  int64_t total = Info->TotalWinCoins, baseTotal = total - win + baseWin;
  int count =
      result.IsJackpot() ? result.JackpotGrade : SpinExtras(*Info).Int(EXTRA_INDEX_HIT_COUNT);
  WinType winType = GetWinType(result.IsJackpot(), count);
  // Size is tested before the jackpot, so a jackpot that does not count as a big win takes the
  // ordinary display.
  if (!IsBigWin(win)) {
    co_await HitNormal(result.WinGrade, baseWin, win, baseTotal, total, Multiple());
  } else if (result.IsJackpot()) {
    co_await HitJackpot(winType, MakeWinBalls(), win, total);
    co_await AfterJackpot();
  } else {
    co_await HitNormal(winType, MakeWinBalls(), baseWin, win, baseTotal, total, Multiple());
  }
  NextState(GetStateBeforeEnd());
}

Keno::Balls KenoMachine::MakeWinBalls() {
  Balls balls;
  for (const Ref<KenoBlock>& block : kenoManager->GetHitBlocks()) {
    balls.push_back(popupBallOP.Get());
    balls.back()->Initialize(std::to_string(block->Number), IsSpecialHit(block->Number));
  }
  return balls;
}

Routine KenoMachine::ShowWinPopup(WinType winType, Balls balls, int64_t winCoins,
                                  int64_t totalWinCoins) {
  auto opened = OpenWinPopup(winType, std::move(balls), winCoins, Vibrates(winCoins));
  // The popup is fetched a frame after opening was started. If there is none, the total is not
  // counted up; otherwise it uses the popup's own text duration, so that both counters run equally
  // long.
  co_await NextFrame();
  if (Ref<KenoWinPopup> popup = opened.GetPopup())
    DispatchTotalWinCoins(totalWinCoins, popup->TextDuration);
  co_await opened.WaitForClose();
}

// --- those with a pot

FIELDS(KenoPotMachine, kenoBallPot, targetBallPos, spinEndWaitTime, spinEndHitWaitTime, hitWaitTime,
       normalMatchSound, userPickSound, serverPickSound)

Routine KenoPotMachine::EnterState() {
  kenoManager->OnNormalMatch.Add(this, &KenoPotMachine::OnNormalBlockMatch);
  kenoManager->OnUserPickBlock.Add(this, &KenoPotMachine::OnUserPickBlock);
  kenoManager->OnServerPickBlock.Add(this, &KenoPotMachine::OnServerPickBlock);
  return Base::EnterState();
}

void KenoPotMachine::OnNormalBlockMatch() { Play(normalMatchSound); }
void KenoPotMachine::OnUserPickBlock() { Play(userPickSound); }
void KenoPotMachine::OnServerPickBlock() { Play(serverPickSound); }

void KenoPotMachine::StartSpin() {
  if (kenoManager->OnEnableSpinState()) return Base::StartSpin();
  rollingMsg->PlayAnimNotEnoughPick();
  if (autoSpin && MachineUI) MachineUI->SetAutoSpin(false);  // it would lock the marks
}

Routine KenoPotMachine::SpinStartState() {
  HideHitBar();
  kenoBallPot->SetFallOutOpen();
  // The opening animation is started before the base state runs, and the balls are let go after
  // it. Release is awaited, so the stacks are cleared before this state ends.
  co_await Base::SpinStartState();
  rollingMsg->OnSpinEndHitWaiting();
  co_await kenoBallPot->Release();
}

Routine KenoPotMachine::SpinEndState() {
  Extras extras = SpinExtras(*Info);
  // The multiple at index 35 is the highest extra read here, so requiring 36 also covers the
  // results at 13 to 32.
  extras.Require(EXTRA_INDEX_MULTI_VALUE + 1);
  // With one special ball this is 19. The 19 balls before it alternate, 10 right and 9 left, and
  // the special one goes left, which fills both stacks to 10.
  int firstSpecial = EXTRA_COUNT_RESULT - SpecialBallCount();
  for (int i = 0; i < EXTRA_COUNT_RESULT; ++i) {
    int number = extras.Int(EXTRA_INDEX_RESULT + i);
    BeforeBall();
    // A special number without a block on the board has no cell to land on, so it drops into the
    // pot like the others.
    if (Ref<KenoBlock> block = kenoManager->GetBlock(number); block && i >= firstSpecial) {
      Vec2 cell = block->object->Position();
      co_await kenoBallPot->ShowLastBall(number, {cell.x, targetBallPos->Position().y}, cell,
                                         i == firstSpecial);
    } else {
      // An ordinary number is marked at once, before its ball falls; a special one is marked by
      // the ball itself when it lands.
      kenoBallPot->ShowBall(number, kenoManager->GetResultBlock(number));
    }
    co_await WaitForSeconds(resultOpenTime);
  }
  co_await WaitForSeconds(Multiple() >= 1 ? spinEndHitWaitTime : spinEndWaitTime);
  co_await Base::SpinEndState();
}

bool KenoPotMachine::SpecialBallWins() const {
  bool wins = Info->SpinResult.WinCoinsHit != 0;
  if (!wins) LogDebug("No Hit - Super Ball passed");
  return wins;
}

void KenoPotMachine::UpdateJackpotCoins() {
  // Below 56 extras nothing is updated, not even the jackpots. The super numbers lie beyond that
  // bound, and if they are missing NumbersAt returns an empty list, which clears their marks.
  if (Info->GetExtrasCount() < EXTRA_INDEX_COLD + EXTRA_COUNT_COLD) return;
  kenoUI->SetHotColdNumber(NumbersAt(EXTRA_INDEX_HOT, EXTRA_COUNT_HOT),
                           NumbersAt(EXTRA_INDEX_COLD, EXTRA_COUNT_COLD),
                           NumbersAt(EXTRA_INDEX_SUPER, EXTRA_COUNT_SUPER));
  kenoUI->OnChangeJackpotCoins(Info->finalJackpotCoins);
  Base::UpdateJackpotCoins();
}

}  // namespace slots
