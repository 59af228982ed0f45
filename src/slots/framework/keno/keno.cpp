/*
 * Runs a keno round on the slot machine's states, with a board of marked numbers in place of
 * reels. StartSpin takes the marks from kenoManager, sends them to the server when they differ
 * from the saved ones, and enters KENO_PICK; KenoPickState waits for the answer and then starts
 * the spin proper. StopSpin brings the result in, and the spin states run straight through to
 * SPIN_END, where the marks are saved for the next comparison.
 */
#include "slots/framework/keno/keno.h"

#include "slots/framework/reels/reel_group.h"

namespace slots {

using S = SlotMachineState;

FIELDS(Keno, OnErase, OnQuickPick, userInputStartIndex, userInputCount, kenoManager, popupBallRef,
       popupBallRoots)

Keno::Keno() { AddState(S::KENO_PICK, &Keno::KenoPickState); }

// --- set-up

void Keno::SetupInfo(const EnterData& enterData, const BetData& betData,
                     SlotOrientationType orientation) {
  Base::SetupInfo(enterData, betData, orientation);
  enterExtras_ = enterData.extras.value_or(std::vector<int64_t>());
}

void Keno::SetupUI(Ref<SceneObject> container, MachineUiType uiType, int layoutIndex,
                   SlotOrientationType orientation) {
  CreateCustomMachineUI = nullptr;  // it would lack the buttons for the marks
  Base::SetupUI(container, uiType, layoutIndex, orientation);
  if (!MachineUI) return;
  KenoUI = MachineUI->GetComponent<KenoBottomUI>();
  // Both handlers are virtual, so a machine that overrides them is reached through the same
  // pointers.
  KenoUI->OnQuickPick.Add(this, &Keno::DispatchQuickPick);
  KenoUI->OnErase.Add(this, &Keno::DispatchErase);
}

void Keno::SetupPopups() {
  PopupSystem& popups = PopupSystem::Instance();
  popups.AddCachedPopup<KenoWinPopup>(commonAssets,
                                      GetPopupNameForOrientation(POPUP_NAME_KENO_WIN));
  popups.AddCachedPopup<KenoMultiplePopup>(commonAssets,
                                           GetPopupNameForOrientation(POPUP_NAME_KENO_MULTIPLE));
}

void Keno::OnDestroyed() {
  popupBallOP.Release();
  TryRemovePopups();
}

Routine Keno::EnterState() {
  SetKenoDimd(false);
  KenoSetup();
  OnSpecialResponse.Add(this, &Keno::SpecialResponse);
  OnStateChange.Add(kenoManager.Get(), &KenoManager::OnStateChange);
  OnChangeReelMode.Add(kenoManager.Get(), &KenoManager::OnChangeReelMode);
  // The handler above hears only later changes, so the present mode is handed over once.
  kenoManager->OnChangeReelMode(CurrentReelMode);
  if (Info->IsFreespin) kenoManager->OnDispatchLockUserInput(true);
  co_await Base::EnterState();
}

void Keno::KenoSetup() {
  SetKenoGroup();
  SetPopupBalls();
}

void Keno::SetKenoGroup() {
  std::vector<int> picks;
  int count = static_cast<int>(enterExtras_.size());
  // The extras must be longer than userInputCount, or the board starts without marks. With start 2
  // and count 10, 12 extras give the entries 2 to 11, and 11 extras give 2 to 10.
  if (count > userInputCount)
    for (int i = userInputStartIndex; i < std::min(userInputStartIndex + userInputCount, count);
         ++i)
      picks.push_back(static_cast<int>(enterExtras_[i]));
  kenoManager->Initialize(picks);
}

void Keno::SetPopupBalls() {
  popupBallOP = GameObjectPool<KenoWinPopupBall>(popupBallRef, popupBallRoots, POPUP_BALL_COUNT);
}

// --- marks

void Keno::DispatchChangeAutoSpin(bool on) {
  kenoManager->OnDispatchLockAutoSpin(on);
  Base::DispatchChangeAutoSpin(on);
}

void Keno::DispatchKenoSpecialRequest(const std::vector<int>& numbers) {
  // Set before the request goes out, so that an answer arriving during the call isn't overwritten
  // and KenoPickState doesn't wait for ever.
  IsPickWaiting = true;
  kenoManager->prevPickList.clear();  // the server forgets them, even if no spin follows
  Base::DispatchKenoSpecialRequest(numbers);
}

void Keno::SpecialResponse(const SpecialData&) {
  LogDebug("[Keno] SpecialResponse");
  IsPickWaiting = false;
}

// --- spins

void Keno::OnStartButtonClicked() {
  kenoManager->OnDispatchLockUserInput(true);
  Base::OnStartButtonClicked();
}

void Keno::StartSpin() {
  if (CurrentState != S::IDLE) {
    SkipResult();
    return;
  }
  userInputList = kenoManager->GetUserPickInfo();
  if (userInputList.empty()) return;
  // Unchanged marks need no request. IsPickWaiting then stays false and KenoPickState goes on at
  // once.
  if (!kenoManager->IsSameInputValue()) DispatchKenoSpecialRequest(userInputList);
  NextState(S::KENO_PICK);
}

Routine Keno::KenoPickState() {
  co_await While([this] { return IsPickWaiting; });
  StartSpin(true);
  // StartSpin returns without a new state when the machine isn't initialized; the routine then
  // stays here instead of ending in KENO_PICK.
  co_await While([this] { return CurrentState == S::KENO_PICK; });
}

void Keno::StartSpin(bool isPaid) {
  if (!IsInitialized()) return;
  if (CurrentState != S::KENO_PICK) {
    LogInfo("[SlotMachine] This machine is busy.");
    return;
  }
  NextState(AcceptSpin(isPaid) ? S::SPIN_START : S::IDLE);
}

void Keno::StopSpin(const SpinData& spinData) {
  if (!TakeSpinAnswer(spinData)) return;
  DispatchChangeJackpotCoins(Info->jackpotCoins);
  NextState(S::SPIN_UPDATE);
}

Routine Keno::IdleState() {
  kenoManager->SetSpinState();
  skipResult = false;
  co_await Base::IdleState();
}

Routine Keno::SpinStartState() {
  SetKenoDimd(false);
  kenoManager->ResetBlock();
  UpdateJackpotCoins();
  ClearWinsForSpin();
  // StopSpin ends this wait by moving to SPIN_UPDATE.
  co_await While([this] { return CurrentState == S::SPIN_START; });
}

// There are no reels to slow down, so this state and the next two pass straight on to SPIN_END.
Routine Keno::SpinUpdateState() {
  NextState(S::SPIN_PRESTOP);
  co_return;
}
Routine Keno::SpinPreStopState() {
  NextState(S::SPIN_STOP);
  co_return;
}
Routine Keno::SpinStopState() {
  NextState(S::SPIN_END);
  co_return;
}
Routine Keno::SpinEndState() {
  // From here on the same marks count as known. Because DispatchKenoSpecialRequest emptied the
  // saved list, new marks whose round never gets here are sent again.
  kenoManager->SavePrevPickList();
  co_await Base::SpinEndState();
}

Routine Keno::ResultEndState() {
  EarnTotalWin();
  co_await WaitForSeconds(GetResultEndDelay());
  NextState(S::IDLE);
}

// --- features

Routine Keno::ScatterState() {
  skipResult = false;  // a tap that cut the win short isn't meant for the free games
  co_await WaitForSeconds(scatterHitDelayTime, true);
  HitScatterSymbols();
  co_await WaitForSeconds(scatterHitAnimationTime, true);
  NextState(GetStateAfterScatter());
}
void Keno::HitScatterSymbols() {
  // Has to come before the dimming: OnDimd spares only blocks already in Hit or FreeHit, so the
  // other order would darken the free numbers as well.
  kenoManager->OnFreeHitBlock();
  SetKenoDimd(true);
}

Routine Keno::FreespinStartState() {
  kenoManager->OnDispatchLockUserInput(true);
  co_await Base::FreespinStartState();
}
Routine Keno::FreespinEndState() {
  // The marks stay locked until the base routine is through.
  co_await Base::FreespinEndState();
  kenoManager->OnDispatchLockUserInput(false);
}

// --- wins

Routine Keno::HitState() {
  co_await WaitForSeconds(hitDelayTime);
  ShowDimPanel();
  NextState(S::HIT_WIN);
}

void Keno::HitKenoBlock() {
  // The same order as in HitScatterSymbols, so that the hits stay bright.
  kenoManager->OnHitBlock();
  SetKenoDimd(true);
}
Routine Keno::HitSymbols(float delayTime) {
  HitKenoBlock();
  co_await WaitForSeconds(delayTime);
}

float Keno::GetBlockHitTime(float duration) const {
  // A spin flagged as the start or the end of the free spins doesn't count as one of them here.
  bool inFreeSpins = Info->IsFreespin && !Info->IsFreespinStart && !Info->IsFreespinEnd;
  return GetHitTime(duration, autoSpin || Info->IsRespin || inFreeSpins);
}

bool Keno::Vibrates(int64_t winCoins) const {
  // Big itself is not enough; the grade must be above it.
  return useVibrate && GetWinGrade(winCoins) > WinGrade::Big;
}

// winCoins already contains the multiplier; nothing is multiplied here. For 500 times 3 this shows
// 500, opens the multiplier popup and then counts on to 1500.
Routine Keno::HitNormal(WinGrade winGrade, int64_t winCoinsOriginal, int64_t winCoins,
                        int64_t totalWinCoinsOriginal, int64_t totalWinCoins, int64_t multiple) {
  float duration = ChooseWinSound(winCoinsOriginal, winGrade);
  CountWins(winCoinsOriginal, totalWinCoinsOriginal, duration, winGrade);
  float hitTime = GetBlockHitTime(duration);
  co_await HitSymbols(hitTime);
  // The rest of the count: of 3 seconds with 2 for the hits, 1 is left.
  co_await WaitForSeconds(duration - hitTime);
  if (multiple <= 1) {
    CountWins(winCoins, totalWinCoins, 0, winGrade);
    co_return;
  }
  CountWins(winCoinsOriginal, totalWinCoinsOriginal, 0, winGrade);
  // A skip of the first count must not carry over to the popup and the second count.
  skipResult = false;
  co_await OpenMultiplierPopup(multiple);
  co_await CountWinsToEnd(winCoins, totalWinCoins, duration, winGrade);
}

// The balls come by value, because a coroutine goes on after its first wait, when the caller's
// argument may be gone.
Routine Keno::HitNormal(WinType winType, Balls ballRefs, int64_t winCoinsOriginal, int64_t winCoins,
                        int64_t totalWinCoinsOriginal, int64_t totalWinCoins, int64_t multiple) {
  float duration = ChooseWinSound(winCoinsOriginal, WinGrade::None);
  CountWins(winCoinsOriginal, totalWinCoinsOriginal, duration, WinGrade::None);
  co_await HitSymbols(duration);
  if (multiple >= 2) {
    CountWins(winCoinsOriginal, totalWinCoinsOriginal, 0, WinGrade::None);
    skipResult = false;
    co_await OpenMultiplierPopup(multiple);
    // The sound and its length are chosen anew for the multiplied amount.
    duration = ChooseWinSound(winCoins, WinGrade::None);
    CountWins(winCoins, totalWinCoins, duration, WinGrade::None);
    co_await WaitForSeconds(duration);
  }
  CountWins(winCoins, totalWinCoins, 0, WinGrade::None);
  co_await OpenWinPopup(winType, std::move(ballRefs), winCoins, Vibrates(winCoins)).WaitForClose();
}

Routine Keno::HitJackpot(WinType winType, Balls ballRefs, int64_t winCoins, int64_t totalWinCoins) {
  co_await WaitForSeconds(jackpotDelayTime);
  // Not awaited: the popup opens after jackpotHitDelayTime, even when the hit animation takes
  // longer.
  StartRoutine(HitSymbols(hitAnimationTime));
  co_await WaitForSeconds(jackpotHitDelayTime);
  winSoundInfo.reset();  // the popup plays its own sound
  CountWins(winCoins, totalWinCoins, winCoinDuration, WinGrade::None);
  co_await OpenWinPopup(winType, std::move(ballRefs), winCoins, true).WaitForClose();
  CountWins(winCoins, totalWinCoins, 0, WinGrade::None);
}

PopupObject<KenoWinPopup> Keno::OpenWinPopup(WinType winType, Balls balls, int64_t winCoins,
                                             bool vibrate) {
  // The close handler holds its own copy of the balls, since the argument is gone by the time the
  // popup closes.
  return PopupSystem::Instance()
      .Open<KenoWinPopup>(commonAssets, GetPopupNameForOrientation(POPUP_NAME_KENO_WIN))
      .OnInitialize(&KenoWinPopup::Initialize, winCoins, winType, balls, vibrate, {})
      .OnClose([=, machine = Ref<Keno>(this)] {
        for (const Ref<KenoWinPopupBall>& ball : balls) machine->popupBallOP.Return(ball);
      })
      .SetLayer(fullSizeBigwinPopup ? std::string_view() : DEFAULT_LAYER)
      .Cache();
}

Routine Keno::OpenMultiplierPopup(int64_t multiple) {
  return PopupSystem::Instance()
      .Open<KenoMultiplePopup>(commonAssets, GetPopupNameForOrientation(POPUP_NAME_KENO_MULTIPLE))
      .OnInitialize(&KenoMultiplePopup::Initialize, multiple)
      .SetLayer(fullSizeBigwinPopup ? std::string_view() : DEFAULT_LAYER)
      .Cache()
      .WaitForClose();
}

Keno::WinType Keno::GetWinType(bool jackpot, int64_t count) {
  constexpr WinType kJackpots[] = {WinType::JACKPOT_GRAND, WinType::JACKPOT_MAJOR,
                                   WinType::JACKPOT_MINOR};
  constexpr WinType kHits[] = {WinType::HIT_2, WinType::HIT_3, WinType::HIT_4, WinType::HIT_5,
                               WinType::HIT_6, WinType::HIT_7, WinType::HIT_8, WinType::HIT_9};
  // The grade is an index: 0 is the grand, 1 the major and 2 the minor jackpot.
  if (jackpot) return count >= 0 && count < 3 ? kJackpots[count] : WinType::NONE;
  // The table starts at two hits, so 5 reads kHits[3], which is HIT_5. Fewer than 2 or more than 9
  // give NONE.
  return count >= 2 && count <= 9 ? kHits[count - 2] : WinType::NONE;
}

}  // namespace slots
