/*
 * Runs the states of a slot machine whose spins can win a pick game besides line wins and free
 * spins. StopSpin reads each answer and sets isPotWin_. While that flag is set, the overridden
 * result states present the line win alone and then lead to the PICK_FEATURE state. The pick game
 * adds its upgrades to the cached jackpot values, opens the popup, puts the earlier scene back and
 * rejoins the usual flow, where ResultEndState clears the flag. One current feature selects the
 * active scene object and drives the animators.
 */
#include "slots/machines/1064/slot_machine_1064.h"

#include "engine/text/format.h"
#include "slots/framework/reels/effects/signal_effect.h"
#include "slots/machines/1064/displays_1064.h"
#include "slots/machines/1064/pick_feature_1064.h"
#include "slots/machines/common/common.h"

namespace slots::s1064 {

using S = SlotMachineState;

FIELDS(SlotMachine1064, bgAnim, machineAnim, jackpotAnim, spinPanel, featureObject, potTrail,
       pickIntroTime, jackpotTextAnimTime, pickStartDelayTime, pickTransitionTime)

SlotMachine1064::SlotMachine1064() { AddState(PICK_FEATURE, &SlotMachine1064::OnPickFeature); }

// --- set-up

void SlotMachine1064::PostInitialize(const EnterData& enterData) {
  // The trail is handed extraInfo, so the component has to be fetched and initialized before it.
  extraInfo = GetComponent<ExtraInfo1064>();
  extraInfo->Initialize();
  potTrail->Initialize(extraInfo);
  Base::PostInitialize(enterData);
}

// The names cached here are the ones that the Open...Popup methods below ask for, so a name has to
// change in both places.
void SlotMachine1064::SetupPopups() {
  Base::SetupPopups();
  CacheOwnPopup<FreeSpinPopup>(*this, FREE_START_POPUP);
  CacheOwnPopup<ResultWinPopup>(*this, FREE_RESULT_POPUP);
  CacheOwnPopup<ExtraSpinPopup>(*this, RETRIGGER_POPUP);
  CacheOwnPopup<JackpotPopup1064>(*this, JACKPOT_POPUP);
}

Routine SlotMachine1064::EnterState() {
  LoadSymbols();
  SetCachedJackpot();
  SetCurrentState();
  co_await Base::EnterState();
}

// --- modes

void SlotMachine1064::SetCurrentFeature(FeatureKind kind) {
  // currentFeature starts as Idle, so entering outside free spins stops here and leaves the scene
  // as it was loaded.
  if (kind == currentFeature) return;
  // The trigger is the name of the enum value, so renaming a FeatureKind also needs new triggers
  // in all three animators.
  for (Ref<Animator> animator : {bgAnim, machineAnim, jackpotAnim})
    SetTrigger(animator, EnumName(kind));
  // The list must follow the order of FeatureKind: 0 is Idle, 1 is Free, 2 is Pick.
  // FeatureObject() indexes it the same way and throws if an entry is absent.
  for (int index = 0; const Ref<Feature1064>& feature : featureObject) {
    bool isChosen = index++ == static_cast<int>(kind);
    feature->object->SetActive(isChosen);
    if (isChosen) feature->Initialize(nullptr, extraInfo);
  }
  currentFeature = kind;
}

// Entering in the middle of free spins selects the free scene directly, without passing through
// FreespinStartState.
void SlotMachine1064::SetCurrentState() {
  SetCurrentFeature(Info->IsFreespin ? FeatureKind::Free : FeatureKind::Idle);
}

Ref<Feature1064> SlotMachine1064::FeatureObject() const {
  return featureObject.at(static_cast<size_t>(currentFeature));
}

// --- jackpot values

int64_t* SlotMachine1064::CachedJackpot(int grade) {
  // A negative grade turns into a huge unsigned number, so this one comparison rejects -1 as well
  // as a grade past the end.
  auto at = static_cast<size_t>(grade);
  return at < cachedJackpotCoins.size() ? &cachedJackpotCoins[at] : nullptr;
}

// Shows the suggested values without storing them; cachedJackpotCoins is first filled when a spin
// stops.
void SlotMachine1064::SetCachedJackpot() {
  DispatchChangeJackpotCoins(Info->GetSuggestJackpotCoins());
}

// Takes the upgrades back out of a won jackpot, so that the picks can add them again in view of
// the player. With 1000 cached, a win of 1300 and an upgrade of 300, the display stays at 1000
// until OnJackpotUpgradePick raises it. A win below the cached value changes nothing.
void SlotMachine1064::SetCachedJackpotCoins() {
  cachedJackpotCoins = Info->jackpotCoins;
  for (const SpinResult::WinInfo& win : Info->SpinResult.AllWins()) {
    int64_t* cached = CachedJackpot(win.jackpot);
    if (!cached) continue;
    int64_t upgrade = extraInfo->GetUpgradeValue(win.jackpot);
    LogDebug(
        "SetCachedJackpotCoins : totalWincoins {0}, upgradeValue {1}, winCoin {2}, "
        "cachedJackpot {3}",
        win.winCoins, upgrade, win.winCoins - upgrade, *cached);
    if (win.winCoins >= *cached) *cached = win.winCoins - upgrade;
  }
  DispatchChangeJackpotCoins(cachedJackpotCoins);
}

void SlotMachine1064::OnJackpotUpgradePick(int jackpotGrade) {
  if (int64_t* cached = CachedJackpot(jackpotGrade))
    *cached += extraInfo->GetAddValue(jackpotGrade);
  DispatchChangeJackpotCoins(cachedJackpotCoins);
}

void SlotMachine1064::DispatchChangeJackpotCoins(const std::vector<int64_t>& jackpots, bool reset) {
  LogDebug(LudraExtensions::ToEachString(jackpots, ", "));
  Base::DispatchChangeJackpotCoins(jackpots, reset);
}

// --- a spin

void SlotMachine1064::StopSpin(const SpinData& spinData) {
  // The upgrade values and the pot fields used below come from extraInfo, so it is refreshed
  // before the jackpots are cached and the flag is set.
  Base::StopSpin(spinData);
  extraInfo->OnUpdateInfo();
  SetCachedJackpotCoins();
  // Without a grade to find, the pick game could not end.
  isPotWin_ = extraInfo->IsPotFeature && IsJackpotGrade(extraInfo->ResultJackpotGrade);
  if (extraInfo->IsPotFeature && !isPotWin_)
    LogWarning("[SlotMachine1064] the pot is won, but no jackpot");
}

Routine SlotMachine1064::WaitForSpinSignalEffect() {
  if (!SignalEffect || !isPotWin_) return Base::WaitForSpinSignalEffect();
  constexpr auto kSpin = slots::SignalEffect::SignalPosition::Spin;
  std::string id(CurrentReelMode == ReelMode::Regular ? SIGNAL_BASE : SIGNAL_FREE);
  SignalEffect->ForcePlayOnce(kSpin, id);
  return SignalEffect->Play(kSpin, id);
}

Routine SlotMachine1064::SpinEndState() {
  // Runs on every spin, whether or not the pot is won, and is not waited for.
  OnPotTrail();
  return Base::SpinEndState();
}

void SlotMachine1064::OnPotTrail() {
  const ReelGroup& reels = *MainMachine()->reelGroup();
  for (const Ref<Symbol>& symbol : MainSymbols(reels))
    if (symbol->isWild) potTrail->OnPotTrail(symbol);
}

// --- the result. With a pot win the hit states show the line win alone, and keep the jackpot
// secret.

Routine SlotMachine1064::ResultStartState() {
  if (!isPotWin_) {
    co_await Base::ResultStartState();
  } else if (LineWinGrade() == WinGrade::None) {
    // Without a line win there is nothing to show first, so both hit states are passed over.
    NextState(GetStateBeforeEnd());
  } else {
    // Started, not awaited, so the skip can become ready while the hit state is already running.
    StartRoutine(ReadyToResultSkip(RESULT_SKIP_DELAY));
    NextState(S::HIT);
  }
}

Routine SlotMachine1064::HitState() {
  if (!isPotWin_) co_return co_await Base::HitState();
  DispatchEnableSpinButton(false);
  co_await WaitForSeconds(hitDelayTime);
  ShowDimPanel();
  // The grade comes from the line win alone; the grade of the whole win would give the jackpot
  // away.
  NextState(IsBigWin(LineWinGrade()) ? S::HIT_BIGWIN : S::HIT_WIN);
}

Routine SlotMachine1064::HitNormalState() {
  if (!isPotWin_) co_return co_await Base::HitNormalState();
  DispatchEnableSpinButton(false);
  int64_t win = Info->SpinResult.WinCoinsHit;
  // The line win stands in for the total too, because the real total would reveal the jackpot
  // before the picks.
  co_await HitNormal(LineWinGrade(), win, win, true);
  NextState(GetStateBeforeEnd());
}

Routine SlotMachine1064::HitBigwinState() {
  if (!isPotWin_) co_return co_await Base::HitBigwinState();
  DispatchEnableSpinButton(false);
  co_await WaitForSeconds(bigwinDelayTime);
  int64_t win = Info->SpinResult.WinCoinsHit;
  co_await HitBigwin(LineWinGrade(), win, win, true);
  // Cleared so that a skip during this big win does not stay set for the pick game that follows.
  skipResult = false;
  NextState(GetStateBeforeEnd());
}

std::string SlotMachine1064::GetStateBeforeEnd(const StateBeforeEndFlags& flags) {
  // A pot win overrides whatever the flags ask for.
  if (!isPotWin_) return Base::GetStateBeforeEnd(flags);
  DispatchEnableSpinButton(false);
  return std::string(PICK_FEATURE);
}

Routine SlotMachine1064::ResultEndState() {
  // The exchange stands first, so the flag is cleared even when no free spins were won. When the
  // announcement leads back here, the flag is false and SCATTER is not requested again.
  bool winsFreeSpins =
      std::exchange(isPotWin_, false) && (Info->IsFreespinStart || Info->IsExtraSpin);
  if (winsFreeSpins) NextState(S::SCATTER);
  co_await Base::ResultEndState();
  // Their announcement leads here again, which must not pay the same win twice.
  if (winsFreeSpins) Info->IsStackedTotalWin = true;
}

// --- the pick game

Routine SlotMachine1064::OnPickFeature() {
  LogDebug("** OnPickFeature");
  spinPanel->SetActive(false);
  co_await WaitForSeconds(pickStartDelayTime);

  // The pot can be won in the idle or the free scene, so the current one is remembered and
  // restored after the popup.
  FeatureKind before = currentFeature;
  SetCurrentFeature(FeatureKind::Pick);
  // The coins take taps from now on, also during the intro.
  Ref<PickFeature1064> pick = FeatureObject()->GetComponent<PickFeature1064>();
  // Connected before the intro wait, so that an upgrade tapped during the intro still reaches the
  // jackpot display.
  pick->SetJackpotUpgradeEvent([this](int grade) { OnJackpotUpgradePick(grade); });
  // The line win has been shown already; the counters restart from zero and PickResult counts up
  // the full win.
  DispatchWinCoins(0, 0, WinGrade::None, true);
  DispatchTotalWinCoins(0, 0);
  co_await WaitForSeconds(pickIntroTime);
  co_await pick->OnPlay();

  co_await WaitForSeconds(jackpotHitDelayTime);
  co_await OpenJackpotPopup(Info->SpinResult.JackpotGrade, Info->TotalWinCoins);
  pick->OnReset();
  SetCurrentFeature(before);
  spinPanel->SetActive(true);
  co_await PickResult();
}

Routine SlotMachine1064::PickResult() {
  co_await WaitForSeconds(pickTransitionTime);
  int64_t win = Info->SpinResult.WinCoinsTotal, total = Info->TotalWinCoins;
  // Graded by the whole win of the spin this time, since the jackpot is no longer a secret.
  WinGrade grade = GetWinGrade(win);
  if (IsTotalFreespinBigwin())  // the end of the free spins shows its popup
    co_await CountWinsToEnd(win, total, winCoinDuration, grade);
  else
    co_await HitBigwin(grade, win, total, false);
  // A pot on the last free spin must not leave the free reels in place.
  NextState(Info->IsFreespinEnd ? S::FREESPIN_END : S::RESULT_END);
}

Routine SlotMachine1064::OpenJackpotPopup(int jackpotGrade, int64_t winCoins) {
  int64_t featureWin = Info->SpinResult.WinCoinsFeature;
  const int64_t* shown = CachedJackpot(jackpotGrade);
  LogDebug(
      "OpenJackpotPopup = upgrade {0} , winCoins  {1}, cachedValue {2}, "
      "featureWinCoin {3}",
      extraInfo->GetUpgradeValue(jackpotGrade), winCoins, shown ? *shown : 0, featureWin);
  co_await OpenOwnPopup<JackpotPopup1064>(*this, JACKPOT_POPUP)
      .OnInitialize(&JackpotPopup1064::Open, jackpotGrade, featureWin, jackpotTextAnimTime,
                    extraInfo->JackpotUpgradeCount > 0)
      .WaitForClose();

  // Once the popup has closed, only the won grade moves on to its final value; the others keep
  // what is shown. A non-null pointer already rules out a negative grade, so only the upper bound
  // of the final list needs a check.
  const std::vector<int64_t>& final = Info->GetSuggestFinalJackpotCoins();
  if (int64_t* cached = CachedJackpot(jackpotGrade); cached && jackpotGrade < std::ssize(final))
    *cached = final[jackpotGrade];
  DispatchChangeJackpotCoins(cachedJackpotCoins);
}

// --- free spins

Routine SlotMachine1064::FreespinStartState() {
  // The base sequence is awaited first, so the free scene appears only after it has finished.
  co_await Base::FreespinStartState();
  SetCurrentFeature(FeatureKind::Free);
}

Routine SlotMachine1064::FreespinEndState() {
  co_await Base::FreespinEndState();
  // Must come before the switch to Idle, after which FeatureObject() would return the idle scene.
  FeatureObject()->OnEnd();
  SetCurrentFeature(FeatureKind::Idle);  // a pot of the last spin has been picked by now
}

Routine SlotMachine1064::OpenFreespinPopup() {
  return Base::OpenFreespinPopup(std::string(FREE_START_POPUP));
}

Routine SlotMachine1064::OpenResultWinPopup() {
  return Base::OpenResultWinPopup(std::string(FREE_RESULT_POPUP));
}

Routine SlotMachine1064::OpenExtraSpinPopup() {
  return Base::OpenExtraSpinPopup(std::string(RETRIGGER_POPUP));
}

}  // namespace slots::s1064
