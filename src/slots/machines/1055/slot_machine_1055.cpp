/*
 * Runs a slot machine with three main reels, an extra reel and an offer game that can follow a
 * spin. The extra reel has a group and a helper of its own, so the steps of a spin are repeated
 * for it here beside the base class. When a result holds an offer, the flow turns to the offer's
 * start state, which waits for the feature to finish while requests and answers run alongside, and
 * then to its end state. The normal win waits in the preferences meanwhile and is paid together
 * with the offer's win.
 */
#include "slots/machines/1055/slot_machine_1055.h"

#include "engine/io/preferences.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "slots/machines/common/common.h"

namespace slots::s1055 {
namespace {

void LogSavedWin(std::string_view what) {
  LogDebug("<color=#00ff00ff>[1055. 버닝 탑 달러]</color> - {0}", what);
}

// SpinStartState writes zeros and EarnCoinBeforeTopDollarFeature the real amounts. Kept in the
// preferences rather than in a member, they do not depend on this object living until the offer
// ends.
void SaveWin(int64_t coins, int64_t pearls, int64_t tickets) {
  Preferences::SetString(SlotMachine1055::KEY_SLOT_1055_HIT_COINS, std::to_string(coins));
  Preferences::SetString(SlotMachine1055::KEY_SLOT_1055_HIT_PEARLS, std::to_string(pearls));
  Preferences::SetString(SlotMachine1055::KEY_SLOT_1055_HIT_TICKETS, std::to_string(tickets));
}

int64_t SavedCoins() {
  // A stored text that is not a number counts as 0, so the offer's win is then paid alone.
  int64_t coins =
      text::Parse<int64_t>(Preferences::GetString(SlotMachine1055::KEY_SLOT_1055_HIT_COINS))
          .value_or(0);
  LogSavedWin(
      Format("저장된 일반 당첨금 : Normal Hit Earn Coins : <color=#ffff00ff>{0}</color>", coins));
  return coins;
}

}  // namespace

FIELDS(SlotMachine1055, extraReelGroup, topDollarFeature, machineAnim, longSpinRate, introDelayTime,
       topDollarEndInterval, topDollarEndDelayTime, timeOutSec, bgmRegular, bgmOffer,
       slotIntroSound, extraReelEffectSound, jackpotHitSound, scatterHitSound, scatterAppearSound,
       extraHitSound_10, extraHitSound_25, extraHitSound_50, bonusIntroSound)

SlotMachine1055::SlotMachine1055() {
  canRepeatRequests = true;
  // NextState and GetStateBeforeEnd reach the two offer states by these names.
  AddState(FEATURE_TOP_DOLLAR_START, &SlotMachine1055::TopDollarFeatureStart);
  AddState(FEATURE_TOP_DOLLAR_END, &SlotMachine1055::TopDollarFeatureEnd);
}

void SlotMachine1055::SetupPopups() {
  Base::SetupPopups();
  CacheOwnPopup<JackpotPopup>(*this, CUSTOM_POPUP_JACKPOT);
}

void SlotMachine1055::UpdateEnableReelGroupList() {
  Base::UpdateEnableReelGroupList();
  // Comes after the base call, so that the extra group is appended to the list the base has
  // updated.
  enableReelGroupList.push_back(extraReelGroup);
}

Routine SlotMachine1055::EnterState() {
  // The extra reel and the handlers are set up before a state is chosen below, because the states
  // read extraReel and rely on these events.
  extraReelGroupHelper.SetReelGroup(extraReelGroup);
  extraReelGroup->PrecedingReelGroup = reelGroup;
  extraReel = extraReelGroup->GetReel(EXTRA_REEL_INDEX);
  reelGroup->OnStateEnd.Add(this, &SlotMachine1055::OnReelStateEnd);
  extraReelGroup->OnStateEnd.Add(this, &SlotMachine1055::OnExtraReelStateEnd);
  topDollarFeature->OnRequestTakeOffer.Add(this, &SlotMachine1055::OnRequestTakeOffer);
  topDollarFeature->OnRequestTryAgain.Add(this, &SlotMachine1055::OnRequestTryAgain);
  OnSpecialResponse.Add(this, &SlotMachine1055::OnResponseTryAgain);
  paylinesHelper->OnPaylineDrawAllEvent.Add(this, &SlotMachine1055::OnPaylineDrawAllEvent);
  paylinesHelper->OnPaylineDrawEvent.Add(this, &SlotMachine1055::OnPaylineDrawEvent);

  // An offer that is still open on entry is resumed directly, with its own music and without the
  // intro.
  if (IsTopDollarFeature()) {
    Play(bgmOffer);
    NextState(FEATURE_TOP_DOLLAR_START);
  } else {
    Play(bgmRegular);
    DispatchEnableSpinButton(false);
    Play(slotIntroSound);
    machineAnim->SetTrigger(TRIGGER_SLOT_INTRO);
    topDollarFeature->OnTriggerSlotIntro();
    co_await WaitForSeconds(introDelayTime);
  }
  co_await Base::EnterState();
}

// --- a spin

void SlotMachine1055::StartSpin() {
  if (extraReelGroup->IsBusy()) extraReelGroup->ignoreInterval = true;
  Base::StartSpin();
}

void SlotMachine1055::ForceStop() {
  Base::ForceStop();
  // The extra reel is sped up through its own helper. SpinStartState puts the rate back to the
  // default, so the haste lasts for one spin.
  extraReelGroupHelper.SetTimeRateAll(forceStopReelTimeRate);
}

Routine SlotMachine1055::IdleState() {
  // OnReelStateEnd takes any interval but Default for a long spin. Without this reset, a losing
  // spin after a win would still play the long-spin effects.
  extraReelGroup->intervalType = ReelGroup::IntervalType::Default;
  machineAnim->SetTrigger(TRIGGER_IDLE);
  return Base::IdleState();
}

Routine SlotMachine1055::SpinStartState() {
  // Cleared on each spin, because TopDollarFeatureEnd adds whatever is stored. Otherwise an offer
  // after a spin without a normal win would pay an older win again.
  SaveWin(0, 0, 0);
  LogSavedWin("일반 당첨금 초기화.");
  extraReelGroupHelper.SetTimeRateAll(defaultReelTimeRate);
  machineAnim->SetTrigger(TRIGGER_SPIN);
  extraReelGroup->StartSpin();
  co_await Base::SpinStartState();
  // Reads the result in Info, so it has to come after the base state and not beside the start of
  // the reel.
  SetExtraReelStopInterval();
}

bool SlotMachine1055::CalculateZoomRate() const { return DrawAtMost(longSpinRate); }

// After a win the extra reel keeps the player waiting, and often longer when it has a prize.
void SlotMachine1055::SetExtraReelStopInterval() {
  // Without a win the interval stays at Default. With a win, a blank extra symbol gives Extra2
  // without a draw, while a prize gives Extra1 if the draw succeeds and Extra2 if not.
  if (Info->TotalWinCoins < 1) return;
  bool isBlank = std::to_string(SpinExtras(*Info).At(EXTRA_MAIN_SYMBOL_INDEX)) == SYMBOL_ID_BLANK;
  extraReelGroup->intervalType = !isBlank && CalculateZoomRate() ? ReelGroup::IntervalType::Extra1
                                                                 : ReelGroup::IntervalType::Extra2;
}

Routine SlotMachine1055::SpinStopState() {
  DispatchReelGroupStopSpin();
  machineGroup.StopSpin(Info->SpinResult.ReelStopInfoList);
  ExtraSpinEndState();
  // The extra reel may stop well after the main ones, so the state waits for both before the spin
  // counts as ended.
  co_await While([this] { return machineGroup.IsBusy() || extraReelGroup->IsBusy(); });
  NextState(SlotMachineState::SPIN_END);
}

void SlotMachine1055::ExtraSpinEndState() {
  Extras extras = SpinExtras(*Info);
  extras.Require(EXTRA_MAINSYMBOL_COUNT);
  std::vector<std::string> ids;
  // An id of 0 or less means an empty place: 25 stops as the symbol with that id, 0 as the blank
  // one.
  for (int64_t id : extras.Range(0, EXTRA_MAINSYMBOL_COUNT))
    ids.push_back(id > 0 ? std::to_string(id) : std::string(SYMBOL_ID_BLANK));
  extraReelGroup->StopSpin({CreateReelStopInfo(extraReel->reelStrip, ids, 0, EXTRA_REEL_INDEX)});
}

Ref<Symbol> SlotMachine1055::ExtraSymbol() const {
  return extraReel->GetMainSymbol(EXTRA_MAIN_SYMBOL_INDEX);
}

void SlotMachine1055::OnReelStateEnd(int reelIndex, ReelState state, Ref<BaseReel>) {
  constexpr int kLastMainReel = 2;
  // Acts once the last main reel has slowed down, when the player is left waiting for the extra
  // reel. The sound started here runs until OnExtraReelStateEnd stops it.
  if (reelIndex != kLastMainReel || state != ReelState::Slowdown ||
      extraReelGroup->intervalType == ReelGroup::IntervalType::Default)
    return;
  Play(extraReelEffectSound);
  machineAnim->SetTrigger(TRIGGER_LONG_EXTRA);
  SetVisualInExtraLongSpin();
}

void SlotMachine1055::SetVisualInExtraLongSpin() {
  reelGroupHelper->HitAllSymbols(Info->SpinResult, PaylineIgnoreType::None, VISUAL_TYPE_WAIT, 0,
                                 true, false);
}

void SlotMachine1055::OnExtraReelStateEnd(int, ReelState state, Ref<BaseReel>) {
  if (state != ReelState::Slowdown) return;
  Stop(extraReelEffectSound);
  Ref<Symbol> symbol = ExtraSymbol();
  // A prize symbol shows its appearance only if the spin has won coins, while a scatter does so
  // without a win, as it leads to the offer.
  if (!symbol->isBlank && (symbol->isScatter || Info->SpinResult.WinCoinsHit > 0))
    symbol->SetVisual(VISUAL_TYPE_APPEAR);
  if (symbol->isScatter) {
    Play(scatterAppearSound);
    topDollarFeature->SetInfoUIScatterHit();
  }
  // The scatter is dealt with above this check, since it matters without a win too. The sounds
  // below belong to multiplying a win and are skipped when there is none.
  if (Info->SpinResult.GetWinInfoCountOfAllMachines() == 0) return;
  if (std::ranges::count(EXTRA_SYMBOL_ID_UNDER_10, symbol->id) > 0) Play(extraHitSound_10);
  if (symbol->id == EXTRA_SYMBOL_ID_25) Play(extraHitSound_25);
  if (symbol->id == EXTRA_SYMBOL_ID_50) Play(extraHitSound_50);
}

Routine SlotMachine1055::SpinEndState() {
  // After a win the symbols keep the look that the long spin gave them until the hit is shown.
  if (Info->TotalWinCoins == 0) reelGroupHelper->SetVisualAllSymbols(SymbolVisualType::Idle);
  return Base::SpinEndState();
}

// --- wins

Routine SlotMachine1055::HitState() {
  machineAnim->SetTrigger(TRIGGER_HIT);
  return Base::HitState();
}

void SlotMachine1055::OnPaylineDrawAllEvent() {
  ShowDimPanel();
  Ref<Symbol> symbol = ExtraSymbol();
  // The scatter is left out because TopDollarFeatureStart shows its hit later, with its own sound.
  if (!symbol->isBlank && !symbol->isScatter) symbol->SetVisual(SymbolVisualType::Hit);
}

Routine SlotMachine1055::HitJackpotState() {
  Play(jackpotHitSound);
  // Stays on for the whole of the base state, including its waits, and is switched off below once
  // that has finished.
  topDollarFeature->JackpotHit(true);
  machineAnim->SetTrigger(TRIGGER_JACKPOT);
  co_await Base::HitJackpotState();
  topDollarFeature->JackpotHit(false);
}

Routine SlotMachine1055::HitJackpot(int jackpotGrade, int64_t winCoins, int64_t totalWinCoins,
                                    bool dispatchWinCoins, bool hitSymbols) {
  if (hitSymbols) hitSymbolsCoroutine = StartRoutine(HitSymbols(hitAnimationTime));
  co_await WaitForSeconds(jackpotHitDelayTime);
  // Emptied first, so that without an enabled sound player the popup does not get the sound of an
  // earlier jackpot.
  winSoundInfo.reset();
  if (winSoundPlayer && winSoundPlayer->IsEnabled())
    winSoundInfo = winSoundPlayer->GetJackpotInfo(jackpotGrade);
  co_await OpenOwnPopup<JackpotPopup>(*this, CUSTOM_POPUP_JACKPOT)
      .OnInitialize(&JackpotPopup::Initialize, winCoins, true, {}, useVibrate, winSoundInfo)
      .WaitForClose();
  DispatchJackpotClosed(winCoins, jackpotGrade);
  if (dispatchWinCoins)
    co_await CountWinsToEnd(winCoins, totalWinCoins, winCoinDuration, WinGrade::None);
}

// --- the offer game

bool SlotMachine1055::IsTopDollarFeature() const {
  // An offer needs more extras than EXTRA_COUNT_TOP_DOLLAR and at least one that is not 0. A long
  // list of zeros therefore means no offer.
  if (Info->GetExtrasCount() <= EXTRA_COUNT_TOP_DOLLAR) return false;
  for (int i = 0; i < Info->GetExtrasCount(); ++i)
    if (Info->GetExtraValue(i) != 0) return true;
  return false;
}

std::string SlotMachine1055::GetStateBeforeEnd() {
  // This is where a finished spin turns off to the offer; without one, the base decides.
  return IsTopDollarFeature() ? std::string(FEATURE_TOP_DOLLAR_START) : Base::GetStateBeforeEnd();
}

// Stores the normal win without crediting it. The coins are credited in TopDollarFeatureEnd, in
// one sum with the offer's win.
Routine SlotMachine1055::EarnCoinBeforeTopDollarFeature() {
  SaveWin(Info->TotalWinCoins, Info->TotalWinPearls, Info->TotalWinTickets);
  LogSavedWin(
      Format("일반 당첨금 저장 : TotalWinCoin : <color=#ffff00ff>{0}</color> / TotalWinPearls : "
             "<color=#ffff00ff>{1}</color> / TotalWinTickets : <color=#ffff00ff>{2}</color>",
             Info->TotalWinCoins, Info->TotalWinPearls, Info->TotalWinTickets));
  co_await WaitForSeconds(GetResultEndDelay());
}

void SlotMachine1055::DisableSpinButton() { MachineUI->GetSpinButton()->interactable = false; }

Routine SlotMachine1055::TopDollarFeatureStart() {
  // With no win in the record nothing is written, so an amount that was stored earlier for this
  // offer survives when the offer is resumed.
  if (Info->TotalWinCoins > 0) co_await EarnCoinBeforeTopDollarFeature();
  // During the opening below, a click on the spin button disables it. The handler is taken off
  // again before the feature is initialized, so it must not be skipped by an early exit in
  // between.
  MachineUI->GetSpinButton()->onClick.Add(this, &SlotMachine1055::DisableSpinButton);
  CountWins(0, 0, 0, WinGrade::None);
  StopRepeatWinningLines(true);
  ClearWinDisplay();
  extraReelGroupHelper.SetVisualAllSymbols(SymbolVisualType::Idle);
  LogDebug("TopDollarFeatureStart");
  skipResult = validSkipResult = false;
  DispatchEnableSpinButton(false);
  topDollarWinCoins = 0;
  co_await WaitForSeconds(scatterHitDelayTime);

  // Only the scatter's show depends on the symbol. The offer itself starts in either case.
  if (ExtraSymbol()->isScatter) {
    Play(scatterHitSound);
    ExtraSymbol()->SetVisual(SymbolVisualType::Hit);
    machineAnim->SetTrigger(TRIGGER_SCATTER);
    co_await WaitForSeconds(scatterHitAnimationTime);
  }
  ExtraSymbol()->SetVisual(SymbolVisualType::Idle);
  machineAnim->SetTrigger(TRIGGER_BONUS);
  PlayAny(bonusIntroSound);
  Stop(bgmRegular);
  // EnterState has already started this music for a resumed offer, which should not begin again.
  if (!bgmOffer->IsInPlay()) Play(bgmOffer);
  MachineUI->GetSpinButton()->onClick.Remove(this, &SlotMachine1055::DisableSpinButton);
  topDollarFeature->Initialize(*Info, holdType == HoldType::Off);
  // The state sleeps here through all the offers, while OnResponseTryAgain feeds the answers to
  // the feature.
  co_await Until([this] { return topDollarFeature->ResultEnd; });
  NextState(FEATURE_TOP_DOLLAR_END);
}

void SlotMachine1055::Request(std::string_view act) {
  // The old timer goes first, so that a repeated request leaves a single time-out running, counted
  // from the latest one.
  timeOut_.Stop();
  timeOut_ = StartRoutine(OnResponseWait());
  DispatchSpecialRequest(std::string(act));
}

Routine SlotMachine1055::OnResponseWait() {
  co_await NextFrame();
  co_await WaitForSeconds(timeOutSec);
  topDollarFeature->OnTimeoutUpdate();
}

void SlotMachine1055::OnResponseTryAgain(const SpecialData& specialData) {
  LogDebug("OnSpecialResponseTry");
  // A request that was sent again after its time-out may be answered twice.
  if (!topDollarFeature->IsOffering()) return LogWarning("[1055] no offer awaits this answer");
  bool isTaken = specialData.act == SPECIAL_REQUEST_TAKE;
  // An answer to some other request returns before the timer is stopped, so the wait for the real
  // answer goes on.
  if (!isTaken && specialData.act != SPECIAL_REQUEST_TRY) return;
  timeOut_.Stop();
  // A try brings a new offer, and the start state keeps waiting. Only a take goes on to read the
  // win.
  if (!isTaken) return topDollarFeature->OnUpdateInfo(*Info, true);

  topDollarFeature->OnResult();
  Extras extras = SpecialExtras(*Info);
  // The last index read is EXTRA_INDEX_TOP_WINCOINS, so one more than that many extras must be
  // present.
  extras.Require(TopDollarFeature1055::EXTRA_INDEX_TOP_WINCOINS + 1);
  topDollarWinCoins = extras.At(TopDollarFeature1055::EXTRA_INDEX_TOP_WINCOINS);
  // No other machine changes the record of a spin, so the result hands it out read-only.
  if (Info->SpinResult.UpdatedCount > 0)
    const_cast<SpinData&>(Info->SpinResult.GetData()).coin += topDollarWinCoins;
}

Routine SlotMachine1055::TopDollarFeatureEnd() {
  LogDebug("TopDollarFeatureEnd");
  skipResult = false;
  DispatchEnableSpinButton(false);
  co_await WaitForSeconds(topDollarEndInterval);
  // With 500 stored from the spin and 2000 from the offer, the total is 2500. The big-win test
  // looks at the 2000 alone, the win display gets both numbers, and the 2500 are credited in one
  // go.
  int64_t total = topDollarWinCoins + SavedCoins();
  if (IsBigWin(topDollarWinCoins)) {
    co_await WaitForSeconds(bigwinDelayTime);
    co_await WaitForBigwinSignalEffect();
  }
  co_await HitFeatureWin(*this, topDollarWinCoins, total, true);
  EarnCoins(total);
  machineAnim->SetTrigger(TRIGGER_BONUS_RESULT);
  topDollarFeature->RestoreCreditValue();
  co_await WaitForSeconds(GetResultEndDelay());

  // The reels and the regular music are put back before the last pause, so that the machine is
  // ready for a spin when it reaches IDLE.
  TakeNextReels();
  Play(bgmRegular);
  Stop(bgmOffer);
  co_await WaitForSeconds(topDollarEndDelayTime);
  NextState(SlotMachineState::IDLE);
}

}  // namespace slots::s1055
