/*
 * Runs the machine's spin cycle with its vault features, map and jackpots on top of the shared
 * base states. EnterState prepares popups' surroundings, pools, HUDs and handlers, then hands over
 * to the base. On each spin SpinUpdateState advances the feature record, SpinEndState launches the
 * map trails in the background, and the result states pay the vault bonuses and wait for trails
 * where the next step depends on them. A map trigger leads to the extra map state before the round
 * ends. Two feature records are kept, the current one and the one before it.
 */
#include "slots/machines/1049/slot_machine_1049.h"

#include "engine/text/format.h"
#include "slots/framework/reels/effects/signal_effect.h"
#include "slots/machines/common/common.h"

namespace slots::s1049 {

FIELDS(SlotMachine1049, symbolPool, paylines, expandedReelGroup, bgNormal, bgFree, bgFrameNormal,
       bgFrameFree, line50, line100, allWinsX3, jackpotHUD, expandedJackpotHUD, vaultHUD,
       vaultBonusIntro, mapHUD, bonusMap, megaBonusIntro, megaBonusGame, vaultTrailEffectRoot,
       mapTrailEffectRoot, nudgeEffectPoolRoot, vaultTrailEffect1, vaultTrailEffect2,
       vaultTrailEffect3, vaultBonusDpTrailEffect, vaultBonusSpinTrailEffect,
       vaultBonusGrandTrailEffect, vaultBonusMajorTrailEffect, vaultBonusMinorTrailEffect,
       vaultBonusMiniTrailEffect, mapTrailEffect, nudgeEffectRefrence, jackpotWinAnimDelay,
       jackpotWinAnimDuration, jackpotToIdleAnimDuration1, jackpotToIdleAnimDuration2,
       purpleVaultBonusScale, vaultHalfFullOpenAfterDelay, hitPurpleAndGreenStartDelay,
       hitPurpleAndGreenBonusDelay, hitPurpleInterval, hitGreenInterval, resultRedOpenDuration,
       resultRedBonusDuration, resultPurpleAndGreenBonusDuration, resultBonusWinCoinsDuration,
       resultBonusWinCoinsDelay, resultBonusWinExtraDelay, resultBonusWinJackpotDelay,
       vaultFullOpenBonusDelay, vaultFullOpenDelay, vaultCoinHitDuration, vaultResultEndDelay,
       vaultBonusX3Delay, vaultBonusIntroAfterDelay, normalBonusCloseDelay,
       mapTrailNotTriggeredDelay, mapBonusTriggerNoneHitDuration, mapBonusTriggerHitDuration,
       mapNormalMapOpenDelay, mapNormalMapMoveAfterDelay, nudgeEffectDuration, introSFX, normalBGM,
       freeBGM, pickBGM, mapSymbolTrailSFX, mapSymbolTrailEndSFX, vaultSymbolTrailSFX,
       vaultSymbolOpenSFX, vaultSymbolFullOpenSFX, goldenVaultSymbolAppearSFX,
       redVaultSymbolAppearSFX, purpleVaultSymbolAppearSFX, greenVaultSymbolAppearSFX,
       vaultBonusTrailStartSFX, vaultBonusTrailEndSFX, vaultSymbolTriggerSFX,
       vaultFeatureTriggerSFX, allwinsX3SFX, nudgeSFX)
METHODS(SlotMachine1049, TestMapResult)

SlotMachine1049::SlotMachine1049() { AddState(BONUS_MAP_STATE, &SlotMachine1049::BonusMapState); }

// --- set-up

void SlotMachine1049::SetupPopups() {
  CacheBigWinPopups(*this);
  PopupSystem::Instance().AddCachedPopup<ResultLosePopup>(commonAssets, POPUP_NAME_RESULT_LOSE);
  CacheOwnPopup<ResultWinPopup1049>(*this, POPUP_RESULT_WIN_1049);
  CacheOwnPopup<MapResultWinPopup1049>(*this, POPUP_MAP_RESULT_1049);
  CacheOwnPopup<ResultWinPopup>(*this, POPUP_MAP_MEGA_RESULT_1049);
  CacheOwnPopup<FreeSpinPopup1049>(*this, POPUP_FREEGAME_1049);
  CacheOwnPopup<JackpotPopup1049>(*this, POPUP_JACKPOT_1049);
}

Routine SlotMachine1049::EnterState() {
  SetBG(CurrentReelMode);
  Play(introSFX);
  SetupFeatureInfo();
  expandedReelGroup->object->SetActive(false);
  PaylineObject1049::SetIndex(PAYLINE_VIEW_TYPE_NORMAL);  // the last visit may have left another
  SetupPools();
  ShowVaultSteps(false);

  bonusMap->Initialize();
  bonusMap->Close(false);
  mapHUD->UpdateGauge(false);
  ShowMapChapter();
  mapHUD->onBonusMapOpen.Add(this, &SlotMachine1049::OpenCurrentBonusMap);

  PrepareVaultFeatures();
  const FeatureInfo1049& info = CurrentFeatureInfo();
  expandedJackpotHUD->Clear();
  // Each jackpot has its own binary word mask in the feature record, so the letters already won
  // are back on the HUD when the player returns.
  expandedJackpotHUD->SetAllJackpotsActive(Jackpot::Grand, info.GrandJackpotWordsBinary);
  expandedJackpotHUD->SetAllJackpotsActive(Jackpot::Major, info.MajorJackpotWordsBinary);
  expandedJackpotHUD->SetAllJackpotsActive(Jackpot::Minor, info.MinorJackpotWordsBinary);
  expandedJackpotHUD->SetAllJackpotsActive(Jackpot::Mini, info.MiniJackpotWordsBinary);
  megaBonusGame->Initialize();
  allWinsX3->SetActive(isGreenVaultFeatureOn_);

  reelGroup->OnStateEnd.Add(this, &SlotMachine1049::OnReelStateEndHandler);
  expandedReelGroup->OnStateEnd.Add(this, &SlotMachine1049::OnReelStateEndHandler);
  expandedReelGroup->OnStateStart.Add(this, &SlotMachine1049::OnExtendedReelStateStartHandler);
  OnTotalBetChange.Add(this, &SlotMachine1049::OnTotalBetChangeHandler);
  PlayModeBGM();
  // Nothing above suspends, so pools, HUDs and handlers are all in place before the base state
  // begins.
  co_await Base::EnterState();
}

void SlotMachine1049::SetupPools() {
  nudgeEffectPool_ = GameObjectPool<SceneObject>(nudgeEffectRefrence, nudgeEffectPoolRoot, 3);
  mapTrailEffectPool_ = EffectPool(mapTrailEffect, mapTrailEffectRoot, 5);

  vaultTrailEffectPool_ = GameObjectPoolGroup<MovableEffect>(vaultTrailEffectRoot);
  // The numbered fields get their colours here: 1 is purple, 2 is red and 3 is green. The order
  // differs from the red, green, purple of the popups, so go by the key.
  vaultTrailEffectPool_.Add("Purple", vaultTrailEffect1, 5);
  vaultTrailEffectPool_.Add("Red", vaultTrailEffect2, 5);
  vaultTrailEffectPool_.Add("Green", vaultTrailEffect3, 5);

  auto& bonuses = vaultBonusTrailEffectPool_;
  bonuses = GameObjectPoolGroup<VaultBonusMovableEffect1049>(vaultTrailEffectRoot);
  bonuses.Add("DP", vaultBonusDpTrailEffect, 5);
  bonuses.Add("ExtraSpin", vaultBonusSpinTrailEffect, 5);
  bonuses.Add("Grand", vaultBonusGrandTrailEffect, 3);
  bonuses.Add("Major", vaultBonusMajorTrailEffect, 3);
  bonuses.Add("Minor", vaultBonusMinorTrailEffect, 3);
  bonuses.Add("Mini", vaultBonusMiniTrailEffect, 3);
}

void SlotMachine1049::SetupFeatureInfo() {
  // Both records must know the machine before the first update, which swaps them and copies one
  // into the other.
  for (FeatureInfo1049& info : featureInfoList_) info.Initialize(*this);
  UpdateFeautreInfo();
}

// Moves the history on by one step. With A in slot 0 and B in slot 1, the swap leaves B in front
// and A behind; B is then overwritten from the previous record and updated. Call it once for each
// result, since a second call would push the older record out. The contents change places, so a
// reference taken to a slot earlier reads another record afterwards.
void SlotMachine1049::UpdateFeautreInfo() {
  std::swap(featureInfoList_[0], featureInfoList_[1]);
  featureInfoList_[0].Copy(PrevFeatureInfo());
  featureInfoList_[0].Update(false);
}

void SlotMachine1049::SetBG(ReelMode mode) {
  LogDebug("Set BG : {0}", mode);
  // Every mode other than Regular gets the free-game look.
  bool isRegular = mode == ReelMode::Regular;
  bgNormal->SetActive(isRegular);
  bgFrameNormal->SetActive(isRegular);
  bgFree->SetActive(!isRegular);
  bgFrameFree->SetActive(!isRegular);
}

void SlotMachine1049::PlayModeBGM() const {
  Play(CurrentReelMode == ReelMode::Free ? freeBGM : normalBGM);
}

void SlotMachine1049::ClearPaylines() {
  machineGroup.ForEachPayline([](PaylinesHelper& lines) { lines.Clear(); });
}

void SlotMachine1049::OnTotalBetChangeHandler(int64_t) {
  if (bonusMap->IsOpen) bonusMap->Close(false);
}

// --- jackpots: in the red free game, those that the bet leaves locked show fixed values

void SlotMachine1049::ResetDefaultValueForDisabledJackpot(std::vector<int64_t>& jackpots) const {
  // Stops at the shorter of the two lists. A jackpot that is on keeps its value; one that is off
  // becomes the bet times its multiple, so a bet of 1,000 with a multiple of 20 would show 20,000.
  for (size_t i = 0; i < std::min(jackpots.size(), JACKPOT_DEFAULT_MULTIPLE.size()); ++i)
    if (!expandedJackpotHUD->GetBenefitJackpotHUD()->IsOn(static_cast<int>(i)))
      jackpots[i] = GetCurrentTotalBet() * JACKPOT_DEFAULT_MULTIPLE[i];
}

// With true, locked jackpots take their fixed values; with false, the amounts that StopSpin saved
// are put back. Both the current and the final list change, so that counting from one to the other
// does not bring back the replaced amounts. If nothing was saved, the copy has length zero and the
// lists stay as they are.
void SlotMachine1049::UpdateJackpotImmediately(bool resetDefaultValueForDisabledJackpot) {
  for (std::vector<int64_t>* list : {&Info->jackpotCoins, &Info->finalJackpotCoins}) {
    if (resetDefaultValueForDisabledJackpot)
      ResetDefaultValueForDisabledJackpot(*list);
    else
      std::copy_n(tempJackotValues_.begin(), std::min(tempJackotValues_.size(), list->size()),
                  list->begin());
  }
  for (int i = 0; int64_t coins : Info->jackpotCoins) {
    jackpotHUD->SetCoins(i, coins, true);
    expandedJackpotHUD->GetJackpotHUD()->SetCoins(i++, coins, true);
  }
}

// --- spins

void SlotMachine1049::StartSpin() {
  // A spin asked for during the map state is dropped, not held for later.
  if (CurrentState != BONUS_MAP_STATE) Base::StartSpin();
}

void SlotMachine1049::StopSpin(const SpinData& spinData) {
  if (!CurrentFeatureInfo().IsRedVaultFeatureOn || !Info->IsFreespin)
    return Base::StopSpin(spinData);
  // The base gets an altered copy, while the amounts from the server stay in tempJackotValues_ for
  // UpdateJackpotImmediately to restore. Outside a red free spin the data passes through
  // untouched.
  SpinData shown = spinData;
  tempJackotValues_ = spinData.progs;
  ResetDefaultValueForDisabledJackpot(shown.progs);
  Base::StopSpin(shown);
}

Routine SlotMachine1049::IdleState() {
  vaultTrailEffectCountList_.clear();
  co_await Base::IdleState();
}

Routine SlotMachine1049::SpinStartState() {
  if (bonusMap->IsOpen) bonusMap->Close(false);
  ResetVaultBonusSymbols();
  // Taken before the base state runs, so later steps can compare with the total as it stood when
  // the spin began.
  freespinTotalCountWhenSpinStart_ = Info->FreespinTotalCount;
  co_await Base::SpinStartState();
}

Routine SlotMachine1049::SpinUpdateState() {
  co_await Base::SpinUpdateState();
  // Comes after the base state and before the lines below, which read the new record.
  UpdateFeautreInfo();
  // Kept in a member because GetStateBeforeEnd needs it much later. It is set anew on each spin,
  // so an old trigger does not carry over.
  bonusMapTrigger_ = CurrentFeatureInfo().IsMapFeatureTrigger;
  if (isPurpleVaultFeatureOn_) SetReelStopInfoForNudge();
  if (isRedVaultFeatureOn_ || isGreenVaultFeatureOn_) SetReelStripForVaultBonus();
}

Routine SlotMachine1049::WaitForSpinSignalEffect() {
  // The effect is forced before the base starts to wait, so that the wait covers it.
  if (SignalEffect && CurrentFeatureInfo().IsMysteryTrigger)
    SignalEffect->ForcePlayOnce(slots::SignalEffect::SignalPosition::Spin, 0);
  co_await Base::WaitForSpinSignalEffect();
}

Routine SlotMachine1049::SpinEndState() {
  if (!mapHUD->IsLock()) {
    mapTrails_.Stop();  // those of the last spin would report the end too early
    // Not awaited: the trails fly while the spin ends, and the handle lets later states wait for
    // them or stop them. A locked map sends none.
    mapTrails_ = StartRoutine(PlayAllMapTrailEffects());
  }
  co_await Base::SpinEndState();
}

// --- the result

Routine SlotMachine1049::ResultStartState() {
  co_await Base::ResultStartState();
  if ((isPurpleVaultFeatureOn_ || isGreenVaultFeatureOn_) && !isRedVaultFeatureOn_ &&
      ContainsVaultSymbols())
    co_await HitAndTrailAllVaultSymbols();
  // Without a win none of the hit states below has a win to show, so the vault bonus is paid here.
  // With a win, the hit state pays it after its own show.
  if (Info->SpinResult.WinGrade == WinGrade::None) co_await ResultVaultsBonus();
}

Routine SlotMachine1049::HitNormalState() {
  co_await Base::HitNormalState();
  co_await ResultVaultsBonus();
}
Routine SlotMachine1049::HitBigwinState() {
  co_await Base::HitBigwinState();
  co_await ResultVaultsBonus();
}
Routine SlotMachine1049::HitJackpotState() {
  co_await Base::HitJackpotState();
  co_await ResultVaultsBonus();
}

std::string SlotMachine1049::GetStateBeforeEnd(const StateBeforeEndFlags& flags) {
  // The map goes ahead of whatever state the base would choose.
  return bonusMapTrigger_ ? std::string(BONUS_MAP_STATE) : Base::GetStateBeforeEnd(flags);
}

Routine SlotMachine1049::ScatterState() {
  if (Info->IsExtraSpin) {  // the vaults have counted them up already
    // NextState does not leave the coroutine, so the return is needed to skip the scatter show.
    NextState(SlotMachineState::RESULT_END);
    co_return;
  }
  // Trails still in flight must land before the symbols are reset and the panel dims.
  co_await WaitForEndOfMapTrailEffect();
  co_await WaitForEndOfVaultTrailEffect();
  StopRepeatWinningLines(false);
  const ReelGroup& reels = *GetCurrentReelGroup();
  // Bonus symbols are left out, so they keep their current visual while the others fall back to
  // idle.
  for (const Ref<Symbol>& symbol : MainSymbols(reels))
    if (!symbol->isBonus) symbol->SetVisual(SymbolVisualType::Idle);
  ClearPaylines();
  co_await Wait(scatterHitDelayTime);
  ShowDimPanel();
  Play(vaultFeatureTriggerSFX);
  co_await Wait(scatterHitAnimationTime);
  NextState(SlotMachineState::FREESPIN_START);
}

Routine SlotMachine1049::ResultEndState() {
  co_await Base::ResultEndState();
  // A triggered map needs its trails to have landed. Otherwise a short delay is enough, and trails
  // still flying may run into the next spin, where SpinEndState stops them before it starts new
  // ones.
  if (CurrentFeatureInfo().IsMapFeatureTrigger)
    co_await WaitForEndOfMapTrailEffect();
  else if (mapTrails_)
    co_await Seconds(mapTrailNotTriggeredDelay);
  co_await WaitForEndOfVaultTrailEffect();
}

Routine SlotMachine1049::WaitForEndOfMapTrailEffect() {
  co_await While([this] { return mapTrails_.IsRunning(); });
}
Routine SlotMachine1049::WaitForEndOfVaultTrailEffect() {
  // Vault trails have no single handle like mapTrails_, so the wait asks IsVaultTrailEffectPlaying
  // instead.
  co_await While([this] { return IsVaultTrailEffectPlaying(); });
}

}  // namespace slots::s1049
