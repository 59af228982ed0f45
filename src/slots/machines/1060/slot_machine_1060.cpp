/*
 * Runs a keno game whose last drawn number is the Ra ball, which can start or extend free games
 * with a growing multiplier. SpinEndState reveals the result from the extras, HitState shows a
 * retrigger before the win, and the HitNormal overloads present the win with or without the
 * multiplier. The pieces report little back, so the order rests on timed waits. Shared between the
 * steps are cuRaEffect, the one Ra ball on the board, shownMulti, the multiplier on display, and
 * exMulti, the one a retrigger is compared with.
 */
#include "slots/machines/1060/slot_machine_1060.h"

#include "engine/ui/description.h"
#include "engine/ui/text_mesh.h"
#include "slots/machines/common/common.h"

namespace slots::s1060 {

FIELDS(SlotMachine1060, boardDimmed, winPanel, raEffect, raEffectRoot, raEffectTarget,
       raMultiStartTarget, dimmedEffect, freeNumAni, raBonusMuiltiAni, freeCountText, freeTotalText,
       raMultiOpenTime, raMultiUpTime, raMultiCloseTime, raHitDelay, raEffectMoveDuration,
       freeCountAddTime, boardDimmedDelay, noHitDealy, beforeRetriggerPopupDelay,
       afterRetriggerPopupDelay, freeSpinStartDelay, freeSpinEndDelay, afterJackpotPopupDelay,
       multipleEffectDelay, afterMultipleEffect, setWinCoinDuration, setMultiWinCoinDuration,
       setWinPanelCoinDuration, addValue, winPanelAddPos, winTargetAddPos, freeBGM, pickSFX,
       pickComSFX, matchSFX, raHitSFX, freeStartSFX, multiStartSFX, retriggerSFX, addFreeSpinSFX,
       bellSFX, freeEndSFX, introSFX, multiSFX, retriggerVoiceSFX)

int SlotMachine1060::Extra(int index) const { return SpinExtras(*Info).Int(index); }

// --- set-up

void SlotMachine1060::SetupPopups() {
  Base::SetupPopups();
  CacheOwnPopup<FreeSpin1060>(*this, POPUP_FREE_START);
  CacheOwnPopup<ResultWin1060>(*this, POPUP_FREE_RESULT);
  CacheOwnPopup<Retrigger1060>(*this, POPUP_RETRIGGER);
  CacheOwnPopup<Multiple1060>(*this, POPUP_MULTI);
}

Routine SlotMachine1060::EnterState() {
  raEffectPool = GameObjectPool<RaTrail1060>(raEffect, raEffectRoot, RA_EFFECT_NUM);
  kenoManager->OnUserPickBlock.Add(this, &SlotMachine1060::SetUserPick);
  Play(Info->IsFreespin ? freeBGM : introSFX);
  SelectJukeBox(Info->IsFreespin ? FREE_SOUND_INDEX : BASE_SOUND_INDEX);
  // Entering during free games restores the multiplier at its current step. The idle trigger shows
  // it without the opening animation, and the step is set first so the animator reads the right
  // one.
  if (Info->IsFreespin && Info->IsValidExtra(EXTRA_MULTI_VALUE)) {
    exMulti = shownMulti = Extra(EXTRA_MULTI_VALUE);
    raBonusMuiltiAni->SetInteger(RA_MULTI_STEP_INT_NAME, Extra(EXTRA_MULTI_INDEX));
    raBonusMuiltiAni->SetTrigger(RA_MULTI_IDLE_TRIGGER_NAME);
  }
  // Fetches the material and starts undimmed; Show and Hide depend on it.
  boardDimmed->Init();
  // Both ends of the win panel's flight are offsets from the control bar, so they follow its place
  // on the screen.
  Vec2 bar = MachineUI->root->Position();
  winPanel->Init(MachineUI->root, bar + winPanelAddPos, bar + winTargetAddPos);
  return Base::EnterState();
}

void SlotMachine1060::SelectJukeBox(int index) { SelectWinSounds(*this, index); }

// --- the board and the side panel

void SlotMachine1060::OnSpinStateToUserInput(bool locked) {
  // In free games an unlock is not passed on, while a lock still is.
  if (locked || !Info->IsFreespin) Base::OnSpinStateToUserInput(locked);
}

void SlotMachine1060::SetHitCount(int count) {
  Base::SetHitCount(count);
  // A count of 0 leaves the bar alone; HideHitBar and ClearBoard take care of clearing it.
  if (count > 0) kenoUI->ShowHitBar(count);
}

// The count is ignored because SetHitCount already moves the bar during the draw. What is left for
// this call is the jackpot message.
void SlotMachine1060::ShowHitBar(int) {
  if (Info->SpinResult.IsJackpot()) rollingMsg->OnJackpot(Info->SpinResult.JackpotGrade);
}

void SlotMachine1060::SetUserPick() { Play(pickSFX); }

void SlotMachine1060::DispatchErase() {
  ReturnRaEffect();
  Base::DispatchErase();
}

void SlotMachine1060::UpdateJackpotCoins() {
  // Before a result with extras there are no numbers to show, and the base's update is skipped as
  // well.
  if (Info->GetExtrasCount() == 0) return;
  if (auto supers = NumbersAt(EXTRA_INDEX_SUPER, EXTRA_COUNT_SUPER); supers.empty())
    kenoUI->SetHotColdEmpty();
  else
    kenoUI->SetHotColdNumber(NumbersAt(EXTRA_INDEX_HOT, EXTRA_COUNT_HOT),
                             NumbersAt(EXTRA_INDEX_COLD, EXTRA_COUNT_COLD), supers);
  // jackpotIncrease is true from the end of a spin until the next one has started.
  kenoUI->OnChangeJackpotCoins(Info->finalJackpotCoins, jackpotIncrease);
  Base::UpdateJackpotCoins();
}

void SlotMachine1060::Describe(Description& out) {
  out.Label(freeCountText, "");
  out.Label(freeTotalText, "");
  // The last result number is the Ra ball's, and the line is left out while no such ball is on the
  // board.
  if (cuRaEffect) out.Line(Format("Ra ball: {0}", Extra(EXTRA_RESULT_INDEX_END)));
  if (CurrentReelMode == ReelMode::Free)
    out.Line(Format("Free game {0} of {1}, Ra multiplier {2}x", freeCountText->text,
                    freeTotalText->text, shownMulti));
}

// --- a game

void SlotMachine1060::StartSpin() {
  DispatchEnableSpinButton(false);
  if (kenoManager->OnEnableSpinState()) Base::StartSpin();
}

Routine SlotMachine1060::SpinStartState() {
  DispatchEnableSpinButton(false);
  HideHitBar();
  ReturnRaEffect();
  if (Info->IsFreespin) {
    // The stored count doesn't include the game that is starting, so 0 played games show as 1.
    freeCountText->text = std::to_string(Info->FreespinCurrentCount + 1);
    freeTotalText->text = std::to_string(Info->FreespinTotalCount);
    Banner()->OnSpinEndHitWaiting(Extra(EXTRA_MULTI_VALUE));
  } else {
    rollingMsg->OnSpinEndHitWaiting();
  }
  co_await Base::SpinStartState();
  jackpotIncrease = false;
}

Routine SlotMachine1060::SpinEndState() {
  DispatchEnableSpinButton(false);
  jackpotIncrease = true;
  Extras extras = SpinExtras(*Info);
  // An index needs a list one longer than itself, so this checks that the multiplier is there
  // before anything is revealed.
  extras.Require(EXTRA_MULTI_VALUE + 1);
  for (int i = EXTRA_RESULT_INDEX_START; i <= EXTRA_RESULT_INDEX_END; ++i) {
    Play(pickComSFX);
    if (kenoManager->GetResultBlock(extras.Int(i))) Play(matchSFX);
    // The last number gets the Ra ball on its cell, and its delay comes before the usual pause.
    if (i == EXTRA_RESULT_INDEX_END) co_await ShowRaBall(extras.Int(i));
    co_await WaitForSeconds(resultOpenTime);
  }
  co_await Base::SpinEndState();
}

Routine SlotMachine1060::ShowRaBall(int number) {
  Ref<KenoBlock> block = kenoManager->GetBlock(number);
  // Without a block there is no cell to sit on, so cuRaEffect stays empty and later steps have to
  // allow for that.
  if (!block) co_return;
  bool winsFreeGames = Info->IsFreespinStart || Info->IsExtraSpin;
  Vec3 cell = block->object->Position();
  cuRaEffect = raEffectPool.Get();
  cuRaEffect->Appear(cell.x, cell.y, winsFreeGames);
  // A ball that wins free games gets its own look and a pause for its animation. Otherwise the
  // look depends on whether the player had marked the number.
  if (winsFreeGames) {
    block->SetVisual(KenoBlockVisualType::Etc3, 0);
    Play(raHitSFX);
    co_await WaitForSeconds(raHitDelay);
    co_return;
  }
  std::vector<int> marks =
      SpinExtras(*Info).Ints(EXTRA_SELECT_INDEX_START, EXTRA_SELECT_INDEX_END + 1);
  bool isMarked = LudraExtensions::Contains(marks, number);
  block->SetVisual(isMarked ? KenoBlockVisualType::Etc2 : KenoBlockVisualType::Etc1, 0);
}

// Empties cuRaEffect as it hands the ball over. This is called from several places, and a ball
// must not go back to the pool twice.
void SlotMachine1060::ReturnRaEffect() { raEffectPool.Return(std::exchange(cuRaEffect, {})); }

Routine SlotMachine1060::ResultStartState() {
  co_await Base::ResultStartState();
  if (Info->SpinResult.WinGrade == WinGrade::None) co_await WaitForSeconds(noHitDealy);
}

// --- wins

Routine SlotMachine1060::HitState() {
  DispatchEnableSpinButton(false);
  // Comes before the win, so the new total of free games and the raised multiplier are on display
  // when the win is counted.
  if (Info->IsExtraSpin) co_await ShowRetrigger();
  co_await Base::HitState();
}

Routine SlotMachine1060::HitNormalState() {
  co_await Base::HitNormalState();
  // Kept for the next retrigger, which compares it with the new multiplier to choose its
  // animation.
  exMulti = Multiple();
}

Keno::Balls SlotMachine1060::MakeWinBalls() {
  Balls balls = Base::MakeWinBalls();
  // Multipliers below 2 change nothing and get no ball. With 5, one more ball showing 5 follows
  // the base's balls.
  if (Multiple() < 2) return balls;
  balls.push_back(popupBallOP.Get());
  balls.back()->GetComponent<KenoWinPopupBall1060>()->Initialize(Multiple());
  return balls;
}

Routine SlotMachine1060::HitNormal(WinGrade winGrade, int64_t winCoinsOriginal, int64_t winCoins,
                                   int64_t totalWinCoinsOriginal, int64_t totalWinCoins,
                                   int64_t multiple) {
  DispatchEnableSpinButton(true);
  float duration = ChooseWinSound(totalWinCoins, winGrade);
  // A multiplied win first plays on the win panel and then counts the total. A plain win counts
  // the total while the symbols play.
  if (multiple >= 2) {
    Play(multiStartSFX);
    AllowSkip();
    co_await ShowMultipliedWin(winCoinsOriginal, winCoins, multiple);
    CountTotalWithSound(totalWinCoins, duration);
    AllowSkip();
    co_await WaitForSeconds(duration + afterMultipleEffect);
  } else {
    CountTotalWithSound(totalWinCoinsOriginal, duration);
    float hitTime = GetBlockHitTime(duration);
    co_await HitSymbols(hitTime);
    // The symbols take only part of the count: with a duration of 3 s and a hit time of 2 s, 1 s
    // is left to wait.
    co_await WaitForSeconds(duration - hitTime);
  }
  StopWinSound();
  // A duration of 0 sets the exact total at once, whatever the count had reached.
  DispatchTotalWinCoins(totalWinCoins, 0);
}

Routine SlotMachine1060::HitNormal(WinType winType, Balls ballRefs, int64_t winCoinsOriginal,
                                   int64_t winCoins, int64_t totalWinCoinsOriginal,
                                   int64_t totalWinCoins, int64_t multiple) {
  DispatchEnableSpinButton(true);
  float duration = ChooseWinSound(totalWinCoins, WinGrade::None);
  if (multiple >= 2) {
    co_await ShowMultipliedWin(winCoinsOriginal, winCoins, multiple);
    CountTotalWithSound(totalWinCoins, duration);
    AllowSkip();
    // Unlike the other overload, this doesn't wait for the whole count, because the win popup
    // follows.
    co_await WaitForSeconds(afterMultipleEffect);
  } else {
    CountTotalWithSound(totalWinCoinsOriginal, duration);
    co_await HitSymbols(duration);
  }
  // Ends the sound before the popup opens.
  StopWinSound();
  co_await ShowWinPopup(winType, std::move(ballRefs), winCoins, totalWinCoins);
  DispatchTotalWinCoins(totalWinCoins, 0);
}

Routine SlotMachine1060::ShowMultipliedWin(int64_t winCoinsOriginal, int64_t winCoins,
                                           int64_t multiple) {
  winPanel->SetWinCoin(winCoinsOriginal);
  co_await WaitForSeconds(setWinCoinDuration);
  Stop(multiStartSFX);
  // Settles the panel on the full original win before the multiplier flies, even if its count is
  // still running.
  winPanel->SetWinCoinEnd(winCoinsOriginal);
  // The step in the extras starts at 1 and the list at 0, so step 3 plays the sound at index 2.
  Play(ItemAt(multiSFX, int64_t{Extra(EXTRA_MULTI_INDEX)} - 1));
  co_await OpenMultiplierPopup(multiple);
  winPanel->SetMultiWinCoin(winCoins);
  co_await WaitForSeconds(setMultiWinCoinDuration);
  winPanel->MoveWinCoin();
  co_await WaitForSeconds(setWinPanelCoinDuration);
}

Routine SlotMachine1060::OpenMultiplierPopup(int64_t multiple) {
  Ref<SceneObject> start = ItemAt(raMultiStartTarget, int64_t{Extra(EXTRA_MULTI_INDEX)} - 1);
  // Where the step has no start target of its own, the multiplier flies from the Ra ball's target.
  Vec3 from = (start ? start : raEffectTarget)->Position();
  Vec3 to = MachineUI->root->Position() + Vec3{addValue.x, addValue.y, 0};
  auto initialize = [=](Multiple1060& popup) {
    popup.Initialize(multiple);
    popup.MoveMultiEffect(from, to);
  };
  // Not awaited: the popup closes itself on arrival, and the caller goes on after
  // multipleEffectDelay.
  OpenOwnPopup<Multiple1060>(*this, POPUP_MULTI).OnInitialize(initialize).SetBackgroundAlpha(0);
  return WaitForSeconds(multipleEffectDelay);
}

// The sound player listens for the current win, which this machine doesn't dispatch.
void SlotMachine1060::CountTotalWithSound(int64_t coins, float duration) {
  if (winSoundInfo) winSoundPlayer->Play(*winSoundInfo);
  DispatchTotalWinCoins(coins, duration);
}

void SlotMachine1060::StopWinSound() {
  if (winSoundPlayer) winSoundPlayer->Stop();
  // Without the reset, CountTotalWithSound could play this sound again for a later win that has
  // none.
  winSoundInfo.reset();
}

// Each step of a multiplied win is skipped by a press of its own.
void SlotMachine1060::AllowSkip() {
  skipResult = false;
  DispatchEnableSpinButton(true);
}

// --- free games

void SlotMachine1060::ShowBoardDimmed() {
  Play(bellSFX);
  // Shared by the first trigger and the retrigger. The first starts the free game music, while a
  // retrigger keeps it playing and adds a voice if one was drawn.
  if (Info->IsFreespinStart) {
    Play(freeBGM);
    Play(freeStartSFX);
  } else {
    if (auto* voice = DrawOne(retriggerVoiceSFX)) Play(*voice);
    if (Info->IsExtraSpin) Play(retriggerSFX);
  }
  SetKenoDimd(false);
  boardDimmed->Show();
  dimmedEffect->SetTrigger(DIMMED_EFFECT_OPEN_TRIGGER_NAME);
}

void SlotMachine1060::HideBoardDimmed(bool immediately) {
  boardDimmed->Hide(immediately);
  // An immediate hide gives the effect no closing animation.
  if (!immediately) dimmedEffect->SetTrigger(DIMMED_EFFECT_CLOSE_TRIGGER_NAME);
}

// Leaves an empty board on the way into and out of free games. The undimming is immediate, and a
// hit count of 0 switches the pay table's bars off.
void SlotMachine1060::ClearBoard() {
  HideBoardDimmed(true);
  DispatchTotalWinCoins(0, 0);
  kenoManager->ResetBlock();
  ReturnRaEffect();
  kenoUI->ShowHitBar(0);
}

Routine SlotMachine1060::FreespinStartState() {
  DispatchEnableSpinButton(false);
  SelectJukeBox(FREE_SOUND_INDEX);
  ShowBoardDimmed();
  Banner()->OnFreeSpin();
  co_await WaitForSeconds(boardDimmedDelay);
  // Updated together with the animation that opens the multiplier, so the description matches the
  // screen.
  shownMulti = Extra(EXTRA_MULTI_VALUE);
  raBonusMuiltiAni->SetTrigger(RA_MULTI_OPEN_TRIGGER_NAME);
  co_await WaitForSeconds(raMultiOpenTime);
  co_await Base::FreespinStartState();
  // No free game has been played yet; SpinStartState raises this to 1.
  freeCountText->text = "0";
  freeTotalText->text = std::to_string(Info->FreespinTotalCount);
  // Waits until the base's start sequence is over, so the triggering game stays on the board until
  // then.
  ClearBoard();
  Banner()->OnSpinEndHitWaiting(Extra(EXTRA_MULTI_VALUE));
  co_await WaitForSeconds(freeSpinStartDelay);
}

Routine SlotMachine1060::OpenFreespinPopup() {
  return OpenOwnPopup<FreeSpin1060>(*this, POPUP_FREE_START)
      .OnInitialize(&FreeSpin1060::Initialize, Info->FreespinTotalCount, holdType == HoldType::Off,
                    useVibrate, true)
      .WaitForStartClosing();
}

Routine SlotMachine1060::ShowRetrigger() {
  hitDelayTime = 0;  // for all later wins too
  ShowBoardDimmed();
  Banner()->OnRetrigger();
  co_await WaitForSeconds(boardDimmedDelay + beforeRetriggerPopupDelay);
  co_await OpenExtraSpinPopup();
  co_await WaitForSeconds(afterRetriggerPopupDelay);
  // The ball flies to the multiplier before the multiplier steps up, so the rise looks like its
  // effect.
  co_await MoveRaEffect();
  shownMulti = Extra(EXTRA_MULTI_VALUE);
  raBonusMuiltiAni->SetTrigger(RA_MULTI_UP_TRIGGER_NAME);
  co_await WaitForSeconds(raMultiUpTime);
  // The stored total already includes the extra games, so the display counts up to it. With a
  // total of 15 and 5 extra games it shows 11, 12, 13, 14 and 15.
  for (int left = Info->ExtraSpinCount - 1; left >= 0; --left) {
    int total = Info->FreespinTotalCount - left;
    Play(addFreeSpinSFX);
    freeNumAni->SetTrigger(FREE_NUM_UP_TRIGGER_NAME);
    DispatchChangeFreespins(Info->FreespinCurrentCount, total);
    freeTotalText->text = std::to_string(total);
    co_await WaitForSeconds(freeCountAddTime);
  }
  HideBoardDimmed(false);
  // The retrigger message has replaced the result on the banner, so the jackpot or the hit count
  // is put back.
  if (Info->SpinResult.IsJackpot())
    rollingMsg->OnJackpot(Info->SpinResult.JackpotGrade);
  else
    rollingMsg->OnHitCountUpdate(kenoManager->GetHitCount());
  co_await WaitForSeconds(boardDimmedDelay);
}

Routine SlotMachine1060::OpenExtraSpinPopup() {
  auto initialize = [autoClose = holdType == HoldType::Off, vibrate = useVibrate,
                     isMaxMulti = Extra(EXTRA_MULTI_VALUE) == exMulti](Retrigger1060& popup) {
    popup.Initialize(autoClose, vibrate);
    popup.SetData(isMaxMulti);
  };
  return OpenOwnPopup<Retrigger1060>(*this, POPUP_RETRIGGER)
      .OnInitialize(initialize)
      .WaitForStartClosing();
}

// The ball goes back to the pool on arrival. The wait is a fixed time and also runs when there is
// no ball, so raEffectMoveDuration has to fit the flight.
Routine SlotMachine1060::MoveRaEffect() {
  if (cuRaEffect)
    cuRaEffect->StartTrail(raEffectTarget->Position(),
                           [machine = Ref<SlotMachine1060>(this)] { machine->ReturnRaEffect(); });
  return WaitForSeconds(raEffectMoveDuration);
}

// ShowRetrigger has already presented the extra games in HitState, so this state only passes on to
// the end of the result.
Routine SlotMachine1060::ExtraspinState() {
  co_await NextFrame();
  NextState(SlotMachineState::RESULT_END);
}

Routine SlotMachine1060::FreespinEndState() {
  DispatchEnableSpinButton(false);
  SelectJukeBox(BASE_SOUND_INDEX);
  Play(freeEndSFX);
  raBonusMuiltiAni->SetTrigger(RA_MULTI_CLOSE_TRIGGER_NAME);
  co_await WaitForSeconds(raMultiCloseTime);
  co_await Base::FreespinEndState();
  // Comes after the base's end sequence, so the last game and its total stay visible until that is
  // done.
  ClearBoard();
  rollingMsg->OnSpinEndHitWaiting();
  co_await WaitForSeconds(freeSpinEndDelay);
}

Routine SlotMachine1060::OpenResultWinPopup() {
  // The number of games includes those added by retriggers. The wait ends when closing begins, so
  // the machine continues during the closing animation.
  return OpenOwnPopup<ResultWin1060>(*this, POPUP_FREE_RESULT)
      .OnInitialize(&ResultWin1060::SetTotalWin, Info->TotalWinCoins, Info->FreespinTotalCount)
      .WaitForStartClosing();
}

}  // namespace slots::s1060
