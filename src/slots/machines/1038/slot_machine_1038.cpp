/*
 * Plays a spin from its answer to its end and picks at most one feature for it: nudged wilds, the
 * statue, or the wheel bonus. StopSpin stores the symbols of the answer, SpinStartState works out
 * the feature from them and from the extras, and SpinEndState shows a nudge or the statue before
 * the base goes on. A wheel answer leaves the normal path at GetStateBeforeEnd and runs through
 * the three wheel states, which lead back to RESULT_END. featureType carries the choice between
 * these steps until IdleState clears it.
 */
#include "slots/machines/1038/slot_machine_1038.h"

#include "engine/ui/particle_system.h"
#include "slots/machines/1038/displays_1038.h"
#include "slots/machines/1038/statue_1038.h"
#include "slots/machines/common/common.h"

namespace slots::s1038 {

FIELDS(SlotMachine1038, machineAnim, hud, popups, signalObject, normalBGFX, wheelBGFX, reelEffect,
       reelEffectDuration, nudgeStartDelay, nudgeDuration, nudgeInterval, nudgeEndDelay, nudgeCurve,
       sol, solStartDelay, solEndDelay, multiplierPoolRoot, multiplierTemplate, transitionInterval,
       cloneInterval, cloneEndDelayTime, transitionEndDelayTime, wheelBonus, wheelStartFireworks,
       wheelTransitionOutDuration, wheelModeTransitionDuration, wheelGameStartDelay,
       wheelResultCloseDelay, wheelTransitionEndDelay, bgmRegular, bgmWheel, wildAppear,
       wildLongAppear, signalSound, reelAccSound, wildNudges, scatterHit, scatterSound1,
       scatterSound2, scatterSound3, scatterSound4, scatterSound5)
METHODS(SlotMachine1038, ScatterSymbolAppear)

SlotMachine1038::SlotMachine1038() {
  // GetStateBeforeEnd and NextState reach the wheel by these names, so each name needs its state
  // registered here.
  AddState(WHEEL_START, &SlotMachine1038::WheelStartState);
  AddState(WHEEL_GAME, &SlotMachine1038::WheelGameState);
  AddState(WHEEL_END, &SlotMachine1038::WheelEndState);
}

// --- a spin

Routine SlotMachine1038::EnterState() {
  co_await Base::EnterState();
  InitMultiplier();
  hud->SetState(HUDState::Normal);
  popups->Init(this);
  // The bonus works on the same HUD and panels as this class. The panels get their machine first,
  // as they need it to open.
  wheelBonus->Init(hud, popups);
  SetShown(normalBGFX, true);
  SetShown(wheelBGFX, false);
  SetShown(signalObject, false);
  reelGroup->OnStateStart.Add(this, &SlotMachine1038::OnReelStateStart);
  reelGroup->OnStateEnd.Add(this, &SlotMachine1038::OnReelStateEnd);
  reelEffect->onReelEffecDisappearDetail.Add(this, &SlotMachine1038::OnReelEffectDisapperDetail);
}

Routine SlotMachine1038::IdleState() {
  // Undoes what the last spin left: its feature, its extras and the intervals of a signal. This
  // isn't a coroutine, so the reset is done before the base routine is handed back.
  featureType = FeatureType::None;
  Info->ClearExtras();
  reelGroup->intervalType = ReelGroup::IntervalType::Default;
  return Base::IdleState();
}

Routine SlotMachine1038::SpinStartState() {
  // Comes before the base step so that the statue is freed from the reel's symbols and can leave
  // with them.
  SpinStatueOfLiberty();
  co_await Base::SpinStartState();
  // Reads the answer, so it can't move ahead of the base step. The signal check below in turn
  // needs the feature chosen here.
  DetermineFeatureType();
  if (!IsOnSignalAcc()) co_return;
  reelGroup->intervalType = ReelGroup::IntervalType::Extra1;
  DispatchUseSpinUI(false);
  co_await Seconds(1);
  SetActiveUI(false, GameUIType::All, true);
  // More than a look: while this object is active, OnReelStateStart shows no scatter anticipation
  // and brings the UI back when a reel stops.
  signalObject->SetActive(true);
  Play(signalSound);
}

Routine SlotMachine1038::SpinEndState() {
  // Both features finish before the base step, so what the base does at the end of a spin finds
  // the wilds and the statue in place.
  if (featureType == FeatureType::StatueOfLiberty) co_await StatueOfLiberty();
  if (featureType == FeatureType::Nudge) co_await NudgeWilds();
  signalObject->SetActive(false);
  co_await Base::SpinEndState();
}

std::string SlotMachine1038::GetStateBeforeEnd() {
  return featureType == FeatureType::Wheel ? std::string(WHEEL_START) : Base::GetStateBeforeEnd();
}

// --- what an answer means

void SlotMachine1038::StopSpin(const SpinData& spinData) {
  Base::StopSpin(spinData);
  // Sorted by reel, and known before the reels land. That lets the stack check and the
  // anticipation look ahead of what is on screen.
  resultSymsList_ =
      SlotMachineUtils::ConvertSymsToList(Info->GetSyms(), reelGroup->Column(), reelGroup->Row());
  updateJackpotCoins_ = spinData.progs;
  LogDebug(Info->GetPrettySyms(reelGroup->Column()));
}

void SlotMachine1038::DetermineFeatureType() {
  // The number of extras tells the features apart: exactly 2 are a direction and a count of
  // nudges, more than 2 are wheel stops, and fewer leave the stack of wilds to be checked.
  int count = Info->GetExtrasCount();
  if (count == 2) {
    featureType = FeatureType::Nudge;
    ProcessNudgeExtras();
  } else if (count > 2) {
    featureType = FeatureType::Wheel;
    ProcessWheelExtras();
  } else {
    featureType = DetectWholeStackWilds() ? FeatureType::StatueOfLiberty : FeatureType::None;
  }
  LogInfo(Format("FeatureType: {0}", featureType));
}

void SlotMachine1038::ProcessNudgeExtras() {
  Extras extras = SpinExtras(*Info);
  nudgeDirection = std::clamp(extras.Int(0), -1, 1);
  // Held below the number of rows: with 4 rows, a count of 5 becomes 3. A count of 0 or less makes
  // no nudge at all.
  nudgeCount = std::min(extras.Int(1), reelGroup->Row() - 1);
}

void SlotMachine1038::ProcessWheelExtras() {
  std::vector<const SpinResult::WinInfo*> wins;
  for (const SpinResult::WinInfo& win : Info->SpinResult.AllWins())
    if (win.feature == 1) wins.push_back(&win);
  wheelSpinDatas.clear();
  wheelSpinCount = 0;
  Extras extras = SpinExtras(*Info);
  // Pairs the stops with the pays. A level-up takes no pay and lifts the next stop, while a
  // jackpot takes one and drops the next stop a level. A level-up, a jackpot and a plain stop with
  // two pays thus run on levels 1, 2 and 1, giving three entries but a wheelSpinCount of 2.
  for (int i = 0, level = 1; i < extras.Count(); ++i) {
    WheelSpinData spin{.level = level,
                       .stopIndex = std::clamp(extras.Int(i), 0, WheelBonus1038::kSegments - 1),
                       .tb = GetCurrentTotalBet()};
    if (spin.IsLevelUp()) {
      ++level;
    } else if (wheelSpinCount < std::ssize(wins)) {
      const SpinResult::WinInfo& win = *wins[wheelSpinCount++];
      spin.pay = win.winCoins;
      spin.jackpot = win.jackpot;
      if (spin.IsJackpotSpin()) --level;
    } else {
      // Stops reading here. The entries stored so far stay and can be played, and the stops from
      // this one on are dropped.
      return LogWarning("The answer has more wheel stops than wheel pays");
    }
    wheelSpinDatas.push_back(spin);
  }
}

bool SlotMachine1038::DetectWholeStackWilds() const {
  // The size is checked before the reel is indexed, because an answer may hold fewer reels. A full
  // stack without a win doesn't count.
  return Info->SpinResult.GetWinInfoCountOfAllMachines() > 0 &&
         std::ssize(resultSymsList_) > REEL_LIBERTY &&
         std::ranges::count(resultSymsList_[REEL_LIBERTY], SYMBOL_WILD_SOL) == reelGroup->Row();
}

bool SlotMachine1038::IsOnSignalAcc() const {
  if (featureType == FeatureType::Wheel) return DrawPercentBelow(APPEAR_60_VALUE);
  // Whole multiples of the bet, rounded down, with 0 for a bet of 0. At a bet of 100, a win of 499
  // gives 4 and no draw, 1099 gives 10 and the lower chance, and 1100 gives 11 and the higher one.
  int64_t bet = GetCurrentTotalBet(), mul = bet == 0 ? 0 : Info->TotalWinCoins / bet;
  LogInfo(Format("IsOnSignalAcc :: {0}", mul));
  return mul >= 5 && DrawPercentBelow(mul > 10 ? APPEAR_60_VALUE : APPEAR_30_VALUE);
}

// --- the reels

int SlotMachine1038::GetStartIndex(int reelIndex) {
  // Leading rows to skip, growing with the distance from the middle reel: 0 on it, 1 beside it and
  // 2 on the next. A reel outside the range skips none.
  return reelIndex < 0 || reelIndex > REEL_LAST ? 0 : std::abs(reelIndex - REEL_LIBERTY);
}

std::vector<Ref<Symbol>> SlotMachine1038::ScattersOn(int reelIndex, bool includeSticky) const {
  std::vector<Ref<Symbol>> scatters;
  for (int row = GetStartIndex(reelIndex); row < reelGroup->Row(); ++row)
    if (auto symbol = SymbolIn(*reelGroup, {reelIndex, row}, includeSticky); symbol->isScatter)
      scatters.push_back(symbol);
  return scatters;
}

void SlotMachine1038::OnReelStateStart(int reelIndex, ReelState state, Ref<BaseReel>) {
  if (signalObject->IsActive()) {
    if (state == ReelState::Stop) SetActiveUI(true, GameUIType::All, true);
  } else if (state == ReelState::Slowdown && reelIndex == REEL_LAST - 1) {
    OnReelEffect();
  }
}

void SlotMachine1038::OnReelStateEnd(int reelIndex, ReelState state, Ref<BaseReel> reel) {
  if (state != ReelState::Slowdown) return;
  sol->ResetSpine();
  if (reelIndex == REEL_LIBERTY && Info->SpinResult.WinCoinsTotal > 0 &&
      reel->ContainsMainSymbol(SYMBOL_WILD_SOL))
    Play(wildAppear);
}

void SlotMachine1038::OnReelEffect() {
  scatterSymbols_.clear();
  int count = 0;
  for (int reel = 0; reel < std::min<int64_t>(REEL_LAST - 1, std::ssize(resultSymsList_)); ++reel) {
    const std::vector<std::string>& ids = resultSymsList_[reel];
    for (int row = 0; row < std::ssize(ids) - GetStartIndex(reel); ++row) {
      if (ids[row] != SYMBOL_SCATTER) continue;
      LogInfo(Format("OnReelEffect:: reelIndex {0} , mainSymbolIndex {1}", reel, row));
      ++count;
    }
  }
  // Needs two scatters before the last two reels, and is left out when the reels ignore their
  // intervals, as there is then no wait to fill.
  if (count < 2 || reelGroup->ignoreInterval) return;
  Play(reelAccSound);
  reelEffect->ShowWithDuration(1, REEL_LAST, reelEffectDuration);
  // The handle is kept so that the end of the effect can stop this routine during its half second
  // of waiting.
  scatterWaiting_ = StartRoutine(ScatterWaiting());
}

Routine SlotMachine1038::ScatterWaiting() {
  for (int reel = 0; reel < REEL_LAST - 1; ++reel)
    std::ranges::copy(ScattersOn(reel), std::back_inserter(scatterSymbols_));
  co_await Seconds(0.5);
  for (const Ref<Symbol>& symbol : scatterSymbols_) symbol->SetVisual(SymbolVisualType::Etc2);
}

void SlotMachine1038::OnReelEffectDisapperDetail(int, int, Ref<SceneObject> effectObject) {
  SetTrigger(effectObject->GetComponent<Animator>(), ANIM_OUT);
  // Stopped before the symbols go back to idle, or it could set its waiting look on them
  // afterwards. The list is emptied by the exchange, so a second call changes nothing.
  scatterWaiting_.Stop();
  for (const Ref<Symbol>& symbol : std::exchange(scatterSymbols_, {}))
    symbol->SetVisual(SymbolVisualType::Idle);
}

void SlotMachine1038::ScatterSymbolAppear(const ReelEffect::TriggeredInfo& triggerInfo) {
  if (triggerInfo.presetIndex != 0) return;
  SymbolIn(*reelGroup, {triggerInfo.symbolInfo.column, triggerInfo.symbolInfo.row})
      ->SetVisual(SymbolVisualType::Etc1);
}

// --- nudges and the statue

void SlotMachine1038::InitMultiplier() {
  multiplierPool_ = {multiplierTemplate, multiplierPoolRoot, 5};
}

Routine SlotMachine1038::NudgeWilds() {
  LogInfo("NudgeWilds!");
  co_await WaitForSeconds(nudgeStartDelay);
  Ref<BaseReel> reel = reelGroup->GetReel(REEL_LIBERTY);
  int multiplier = 1;
  for (int sound = 0; nudgeCount >= 1; ++sound) {
    // Puts a wild one row outside the window, before the first row or after the last depending on
    // the direction. The move that follows then brings in a wild and not whatever the strip held
    // there.
    reel->ChangeSymbol(reel->CalculateMainIndex(nudgeDirection < 0 ? reel->mainSymbolsLength : -1),
                       SYMBOL_WILD_SOL);
    Play(ItemAt(wildNudges, sound));
    co_await reel->MoveReel(reel->symbolSize.y * static_cast<float>(nudgeDirection), nudgeDuration,
                            nudgeCurve);
    Ref<MultiplierFX1038> effect = multiplierPool_.Get();
    // Raised before it is shown: three nudges show 2, 3 and 4, and the statue then gets 4. The
    // effect goes back to the pool only when it has finished playing.
    effect->Play(++multiplier, {}, [this, effect] { multiplierPool_.Return(effect); });
    // nudgeCount itself is used up by the loop, and the pause falls between nudges but not after
    // the last one.
    if (--nudgeCount >= 1) co_await WaitForSeconds(nudgeInterval);
  }
  co_await WaitForSeconds(nudgeEndDelay);
  co_await ShowStatueOfLiberty(multiplier);
}

Routine SlotMachine1038::StatueOfLiberty() {
  LogInfo("StatueOfLiberty!");
  co_await WaitForSeconds(solStartDelay);
  co_await ShowStatueOfLiberty(10);
}

Routine SlotMachine1038::ShowStatueOfLiberty(int multiplier) {
  Play(wildLongAppear);
  // There may be no statue for a multiplier, in which case the handle is empty and a single frame
  // passes instead.
  if (RoutineHandle appearing = sol->Appear(multiplier))
    co_await appearing;
  else
    co_await NextFrame();
  // From here on, looks set on the middle reel's symbols go to the statue, so a win there animates
  // it and not the symbols. SpinStatueOfLiberty ends this at the next spin.
  DelegateMiddleReelTo(sol->DelegateSymbol());
  co_await WaitForSeconds(solEndDelay);
}

void SlotMachine1038::SpinStatueOfLiberty() {
  DelegateMiddleReelTo({});  // also after a multiplier for which no statue came
  sol->DelegateSymbol()->SetVisual(SymbolVisualType::Idle);  // its last win is over
  // Ties the statue to a symbol of the reel so that it moves along with the strip as the reel
  // starts.
  if (sol->IsActivated()) sol->StartSync(reelGroup->GetReel(REEL_LIBERTY)->symbols.back()->object);
}

void SlotMachine1038::DelegateMiddleReelTo(Ref<Symbol> symbol) {
  for (int row = 0; row < reelGroup->Row(); ++row)
    SymbolIn(*reelGroup, {REEL_LIBERTY, row})->SetVisualDelegate(symbol);
}

// --- the wheels

Routine SlotMachine1038::WheelStartState() {
  co_await WaitForSeconds(scatterHitDelayTime);
  // The winning lines are cleared first, since they would go on changing the looks of symbols that
  // the scatters need for their own show.
  StopRepeatWinningLines(true);
  ClearWinDisplay();
  co_await WaitForSeconds(scatterHitDelayTime, true);
  ShowDimPanel();
  HitScatterSymbols(0, true);
  co_await WaitForSeconds(scatterHitAnimationTime, true);
  for (int reel : SCATTER_CLONE_ORDER) co_await CloneScatter(reel);
  co_await Seconds(transitionEndDelayTime);
  // Runs after the cloning has been done on all reels of the order, so the copies take part in it
  // as well.
  for (int reel : SCATTER_CLONE_ORDER) co_await TransitionScatterSymbols(reel);
  co_await Seconds(cloneEndDelayTime);
  HitScatterSymbols(1, false);
  co_await WaitForSeconds(scatterHitAnimationTime, true);

  for (const Ref<ParticleSystem>& firework : wheelStartFireworks) firework->Play();
  HideDimPanel();
  DispatchTotalWinCoins(0, 0);
  ControlTopAndBottomUI(false, false, true, true, 0);
  Play(scatterSound4);
  hud->SetSpinCount(wheelSpinCount);
  machineAnim->SetTrigger(AINM_WHEEL);
  // The count leaves out level-ups while the list holds them, so the two may differ. Setup has to
  // come before StartWheel, which runs in the next state.
  wheelBonus->Setup(wheelSpinCount, wheelSpinDatas, [this] { DispatchJackpotCoins(); });
  co_await WaitForSeconds(wheelModeTransitionDuration);
  SetShown(normalBGFX, false);
  SetShown(wheelBGFX, true);
  co_await WaitForSeconds(wheelTransitionEndDelay);

  co_await popups->OpenWheelStart(wheelSpinCount);
  Play(bgmWheel);
  SetShown(wheelBGFX, false);
  NextState(WHEEL_GAME);
  // Still runs after NextState, which doesn't end this routine. It clears the scatter looks left
  // by the show above.
  machineGroup.ForEachGroupHelper(
      [](ReelGroupHelper& reels) { reels.SetVisualAllSymbols(SymbolVisualType::Idle); });
}

Routine SlotMachine1038::WheelGameState() {
  co_await WaitForSeconds(wheelGameStartDelay);
  RestoreScatterDepth();
  co_await wheelBonus->StartWheel();
  NextState(WHEEL_END);
}

Routine SlotMachine1038::WheelEndState() {
  int64_t wheelCoins = Info->SpinResult.WinCoinsFeature;
  LogInfo(Format("wheelCoins client: {0} server: {1}", hud->CurrentWheelScore, wheelCoins));
  // A difference is only logged. The panel and the payout go by the server's amount, not by the
  // sum on the board.
  if (hud->CurrentWheelScore != wheelCoins) LogWarning("!!!! wheelCoins do not matched !!!!");
  hud->HideScoreBoard();
  co_await popups->OpenWheelResult(wheelCoins, hud->CurrentMultiplier);

  ControlTopAndBottomUI(true, true, true, true, 0);
  hud->SetState(HUDState::Normal);
  co_await WaitForSeconds(wheelResultCloseDelay);
  Play(scatterSound5);
  machineAnim->SetTrigger(AINM_REEL);
  SetShown(normalBGFX, true);
  co_await WaitForSeconds(wheelTransitionOutDuration);
  // Closed only after the way out has had its time, so the wheels don't vanish while they are
  // still in view.
  wheelBonus->Close();
  co_await WaitForSeconds(wheelModeTransitionDuration);
  Play(bgmRegular);
  co_await HitFeatureWin(*this);
  NextState(SlotMachineState::RESULT_END);
}

int SlotMachine1038::GetScatterIndex(Ref<BaseReel> reel, int reelIndex) {
  // Finds the topmost scatter among the rows that count, from which CloneScatter fills downwards.
  // The -1 means that the reel has none.
  for (int row = GetStartIndex(reelIndex); row < reel->mainSymbolsLength; ++row)
    if (reel->GetMainSymbol(row)->isScatter) return row;
  return -1;
}

void SlotMachine1038::HitScatterSymbols(int visualIndex, bool includeStickySymbol) {
  Play(visualIndex != 0 ? scatterSound3 : scatterHit);
  for (int reel = 0; reel < reelGroup->Column(); ++reel)
    for (const Ref<Symbol>& symbol : ScattersOn(reel, includeStickySymbol))
      symbol->SetVisual(SymbolVisualType::Hit, visualIndex);
}

static void SetDepth(Symbol& symbol, float z) {
  Vec3 position = symbol.object->LocalPosition();
  symbol.object->SetLocalPosition({position.x, position.y, z});
}

Routine SlotMachine1038::CloneScatter(int reelIndex) {
  Ref<BaseReel> reel = reelGroup->GetReel(reelIndex);
  int first = GetScatterIndex(reel, reelIndex);
  // A reel without a scatter is passed over with no delay, so the order list may name reels that
  // have none.
  if (first < 0) co_return;
  float z = reel->GetMainSymbol(first)->object->LocalPosition().z;
  for (int row = first + 1; row < reel->mainSymbolsLength; ++row) {
    Ref<Symbol> clone = reel->ChangeMainSymbol(row, SYMBOL_SCATTER);
    clone->SetVisual(SymbolVisualType::Etc4);
    // Each copy lies 0.1 lower in z than the one above it: a first scatter at 0 gives -0.1, then
    // -0.2. This keeps overlapping symbols in a fixed order.
    SetDepth(*clone, z -= 0.1f);
    Play(scatterSound1);
    co_await WaitForSeconds(cloneInterval);
  }
}

Routine SlotMachine1038::TransitionScatterSymbols(int reelIndex) {
  // Lists the scatters once, before the first wait. Each of them adds transitionInterval, so a
  // filled reel takes longer than one with a single scatter.
  for (Ref<Symbol> symbol : ScattersOn(reelIndex)) {
    Play(scatterSound2);
    symbol->SetVisual(SymbolVisualType::Etc3);
    co_await WaitForSeconds(transitionInterval);
  }
}

void SlotMachine1038::RestoreScatterDepth() {
  // z starts again from 0 on each reel, so its scatters get 0.1, 0.2 and so on from the top. These
  // are set values that undo the stacking of CloneScatter, not the depths the symbols had before.
  for (int reel = 0; reel < reelGroup->Column(); ++reel)
    for (float z = 0; const Ref<Symbol>& symbol : ScattersOn(reel)) SetDepth(*symbol, z += 0.1f);
}

}  // namespace slots::s1038
