/*
 * Runs the machine's states around those of the base class: entry sets up the views, each spin
 * moves the collection lists on, and results start the collecting and choose sounds and delays.
 * EnterState must come first, since it fills the lists and creates the golden wilds that the later
 * states use. At a stop the current list becomes the previous one and the new answer takes its
 * place; ResultStartState then animates the difference while the win display goes on.
 */
#include "slots/machines/1041/slot_machine_1041.h"

#include "slots/framework/foundation/sound/sound_system.h"
#include "slots/machines/common/common.h"

namespace slots::s1041 {

FIELDS(ShakeInfo, duration, strength, vibrato, randomness)
FIELDS(TransitionItem, destination, duration, moveEase, scale, scaleEase)
FIELDS(TransitionInfo, expand, fold)
FIELDS(SuperBonusTransitionInfo, freeMoveDistance, expandTitleOrder, flodTitleOrder,
       expandStarOrder, foldStarOrder)
FIELDS(SlotMachine1041, reelGroupRoot, bgAnim, reelBgAnim, reelGlowAnim, bgTriggerNormal,
       bgTriggerFree, bgTriggerSuper, betInfoView, hitDelayTimeForGoldbar, regularBGM, freeBGM,
       superFreeBGM, goldbarAppearSFX1, goldbarAppearSFX2, goldbarAppearSFX3, hitSheriffSymbolSFX,
       hitLadySymbolSFX, hitWildSymbolSFX, collectionHUD, waitForGoldbarCollection,
       goldbarEffectTemplate, goldbarEffectMoveDuration, goldbarEffectEndDuration,
       goldbarEffectMoveCurve, goldbarInterval, counterDelay, goldenWildFrontTemplate,
       goldenWildBackTemplate, goldenWildInterval, goldenWildHideDuration,
       goldenWildShowDelayWhenAutoSpin, goldbarEffectSFX, bonusCountingSFX1, bonusCountingSFX2,
       bonusCountingSFX3, goldenWildStartSFX, goldenWildRefillSFX, reduceCountSFX,
       superBonusChangeDuration, freeGameSuperBonusUpdateDelay, resetSymbolsWhenChangeSuperBonus,
       waitingStartFreeTransition, freeTransitionStartDelay, freeTransitionFlashDelay,
       freeGamePopupOpenDelay, freeGamePopupCloseAfterDelay, freeGameStartDelay,
       superFreeGameCollectionDelay, superFreeGameCollectionDuration,
       superFreeGameChangeGoldbarDelay, superFreeGameCollecitonEndDelay, freeGameEndTransitionDelay,
       freeGameBigwinDelay, freeTransitionEndFlashDelay, freeTransitionEndChangeBgDelay,
       freeTransitionEndExpandDelay, freeGameEndSuperbonusResetDelay, bgTransY, bgTransOnDuration,
       bgTransOffDuration, reelTransY, reelTransOnDuration, reelTransOffDuration,
       bgTransOnAnimCurve, bgTransOffAnimCurve, reelTransOnAnimCurve, reelTransOffAnimCurve,
       freeGameEffectTriggerType, freeGameEffectList, flashEffect, flashEffect2, freeGameEndEffect,
       freeResultReelShake, freeResultBgShake, freeGameIntroSFX, superFreeGameIntroSFX,
       freeGameResultShotSFX, collectionChangeSFX, superBonusHUD, superBonusSequenceCountingDelay,
       superBonusSequenceCountingInterval, superBonusSequenceTitleInterval,
       superBonusSequenceTitleAfterDelay, superBonusAddSFX, superBonusMaxSFX,
       reelGroupTransitionInfo, superBonusTransitionInfo)
METHODS(SlotMachine1041, SakeFreeResult, TransitionFold, ResetAllCollectionsInfoList)

// --- set-up

void SlotMachine1041::OnSlotMachineAwake() {
  // HitState overwrites hitDelayTime at every hit, so the configured value is kept here.
  cachedHitDelayTime_ = hitDelayTime;
  SelectWinSounds(*this, WINSOUND_NORMAL_INDEX);
  OnTotalBetChange.Add(this, &SlotMachine1041::OnTotalBetChangeHandler);
  for (Ref<SceneObject> effect : {freeGameEndEffect, flashEffect, flashEffect2})
    SetShown(effect, false);
  SetShown(betInfoView, true);  // it hides itself when it is created
  reelGroup->OnStateStart.Add(this, &SlotMachine1041::OnReelStateStart);
}

void SlotMachine1041::SetupPopups() {
  Base::SetupPopups();
  CacheOwnPopup<FreeSpinPopup>(*this, POPUP_FREE_1041);
  CacheOwnPopup<FreeSpinPopup>(*this, POPUP_SUPERFREE_1041);
  CacheOwnPopup<ResultWinPopup>(*this, POPUP_RESULTWIN_1041);
  CacheOwnPopup<ExtraSpinPopup>(*this, POPUP_EXTRA_1041);
}

Routine SlotMachine1041::EnterState() {
  using enum CollectionHUD1041::CollectionType;
  // Read the resting heights before any transition can move the objects.
  defaultBgLocalY_ = bgAnim->object->LocalPosition().y;
  defaultReelRootLocalY_ = reelGroupRoot->LocalPosition().y;
  // Order matters from here: the collection display, backgrounds and music read IsSuperFree, and
  // the display and the golden wilds read the lists that SetupCollectionInfo fills.
  UpdateSuperFreeValue();
  SetupCollectionInfo();
  collectionHUD->Change(IsSuperFree ? Super : Normal, currCollectionInfoList, false, false, 0);
  SetupGoldbarEffect();
  SetupGoldenWilds();
  SetupReelTransitions();
  SetupSuperBonus();
  HideAll(freeGameEffectList);
  SetAllBgAnimations(CurrentReelMode);
  PlayBGM(CurrentReelMode);

  // The scene is set up behind the intro; the base state begins only when the popup has closed.
  LogDebug("Intro - Begin");
  co_await PopupSystem::Instance()
      .Open<PopupBehaviour>(slotAssets, POPUP_INTRO_1041)
      .SetBackgroundAlpha(0)
      .WaitForClose();
  LogDebug("Intro - End");
  co_await Base::EnterState();
}

void SlotMachine1041::OnTotalBetChangeHandler(int64_t) {
  if (betInfoView) betInfoView->Show();
  if (goldenWildList.empty()) return;  // not entered yet: EnterState shows this bet's collections
  // Stop the old bet's collecting first, or its routine could go on lighting goldbars over the new
  // bet's display.
  StopCollecting();
  UpdateAllCollectionsInfoList();
  collectionHUD->Change(CollectionHUD1041::CollectionType::Normal, currCollectionInfoList, false,
                        false, 0);
  HideAllGoldenWilds();
  // A bet change does not spin the reels, so a wild appears now only where the symbols are all
  // golden; for the other reels the next SpinStopState shows it.
  UpdateGoldenWilds(currCollectionInfoList, {.immediately = true, .checkGoldenSymbols = true});
  ResetSymbolsAndLines();
}

// --- spins

void SlotMachine1041::StartSpin() {
  if (betInfoView && betInfoView->IsShow()) betInfoView->Hide();
  Base::StartSpin();
}

// The answer may come during the wait; the reels then still start before they stop.
Routine SlotMachine1041::SpinStartState() {
  // A manual spin does not wait, so its stop can overtake a collection that still runs.
  if (autoSpin || Info->IsFreespin) co_await While([this] { return collection_.IsRunning(); });
  co_await Base::SpinStartState();
}

Routine SlotMachine1041::SpinStopState() {
  // The list still holds the last answer here, so reels that became full in it get their golden
  // wild before the base stops the reels. Hiding is left to the second call.
  UpdateGoldenWilds(currCollectionInfoList, {.ignoreHide = true});
  // Lets the last goldbars light up before the reduction below can put a reel's goldbars out.
  if (waitForGoldbarCollection) co_await While([this] { return isGoldbarCollecting_; });
  UpdateSuperFreeValue();
  UpdateAllCollectionsInfoList();
  answerInLists_ = Info->SpinResult.UpdatedCount;
  // Hide before reducing: a wild goes once its counter was 0 in the last answer. If the reduction
  // came first, a counter of 1 would already read 0 and the wild would go one spin early.
  UpdateGoldenWilds(prevCollectionInfoList, {.ignoreShow = true});
  ReduceAllCollectionsBonusCount(prevCollectionInfoList);
  co_await Base::SpinStopState();
}

void SlotMachine1041::OnReelStateStart(int, ReelState state, Ref<BaseReel> reel) {
  if (state != ReelState::Bounce) return;
  // Indexed by goldbar count; entry 0 is empty, for a bonus symbol that is no goldbar.
  const Ref<SoundPlayer> sounds[] = {{}, goldbarAppearSFX1, goldbarAppearSFX2, goldbarAppearSFX3};
  for (const Ref<Symbol>& symbol : MainSymbols(*reel))
    if (symbol->isBonus) Play(sounds[GoldbarsOf(symbol->id)]);
}

int SlotMachine1041::GoldbarsOf(std::string_view symbolID) {
  if (symbolID == SYMBOL_ID_GOLDBAR1) return 1;
  if (symbolID == SYMBOL_ID_GOLDBAR2) return 2;
  return symbolID == SYMBOL_ID_GOLDBAR3 ? 3 : 0;
}

Routine SlotMachine1041::SpinEndState() {
  if (Info->IsFreespinStart) co_await WaitForEndOfSymbolsSpineAnimation("appear");
  co_await Base::SpinEndState();
}

// --- wins

Routine SlotMachine1041::ResultStartState() {
  // Starts the collecting without waiting for it, so it runs while the base shows the result.
  UpdateCollections();
  co_await Base::ResultStartState();
}

Routine SlotMachine1041::HitState() {
  // Chosen anew for every result, before the base state runs, because the value of the last one
  // remains in the field.
  hitDelayTime = IsGoldbarChanged() ? hitDelayTimeForGoldbar : cachedHitDelayTime_;
  co_await Base::HitState();
}

Routine SlotMachine1041::HitSymbols(float delayTime) {
  // The order must match FindSymbolHitSfxIndex: 0 wild, 1 lady, 2 sheriff.
  const Ref<SoundPlayer> sounds[] = {hitWildSymbolSFX, hitLadySymbolSFX, hitSheriffSymbolSFX};
  if (int index = FindSymbolHitSfxIndex(); index >= 0 && !Info->SpinResult.IsBigWin())
    Play(sounds[index]);
  co_await Base::HitSymbols(delayTime);
}

// The best of the winning symbols: 2 for a sheriff, 1 for a lady, 0 for a wild, else -1.
int SlotMachine1041::FindSymbolHitSfxIndex() const {
  int best = -1;
  for (const auto& win : Info->SpinResult.AllWins())
    for (int reel = 0; reel < std::ssize(win.hitSymbolPositions); ++reel)
      for (int row : win.hitSymbolPositions[reel]) {
        const std::string& id = reelGroup->GetReel(reel)->GetMainSymbol(row, true)->id;
        // Nothing ranks above a sheriff, so the search ends here.
        if (id == SYMBOL_ID_SHERIFF || id == SYMBOL_ID_SHERIFF_GOLD) return 2;
        if (id == SYMBOL_ID_LADY || id == SYMBOL_ID_LADY_GOLD) best = 1;
        // The maximum keeps a lady found earlier: 1 stays 1 when a wild follows.
        if (id == SYMBOL_ID_WILD) best = std::max(best, 0);
      }
  return best;
}

void SlotMachine1041::ResetSymbolsAndLines() {
  reelGroupHelper->SetVisualAllSymbols(SymbolVisualType::Idle);
  StopRepeatWinningLines(true);
  paylinesHelper->Clear();
}

// --- backgrounds and music

void SlotMachine1041::OnReelModeChanged(ReelMode mode) {
  if (!winSoundPlayer) return;
  if (mode == ReelMode::Free) winSoundPlayer->SelectJukeBox(WINSOUND_FREE_INDEX);
  if (mode == ReelMode::Regular) winSoundPlayer->SelectJukeBox(WINSOUND_NORMAL_INDEX);
}

// An animator that is not set is skipped, and modes other than free and regular send no trigger.
void SlotMachine1041::SetBgAnimation(ReelMode mode, Ref<Animator> animator) const {
  if (!animator) return;
  if (mode == ReelMode::Free) animator->SetTrigger(IsSuperFree ? bgTriggerSuper : bgTriggerFree);
  if (mode == ReelMode::Regular) animator->SetTrigger(bgTriggerNormal);
}
void SlotMachine1041::SetAllBgAnimations(ReelMode mode) const {
  for (Ref<Animator> animator : {reelBgAnim, bgAnim, reelGlowAnim}) SetBgAnimation(mode, animator);
}

// Unlike the backgrounds, each mode other than regular counts as free here, super or not by
// IsSuperFree.
void SlotMachine1041::PlayBGM(ReelMode mode) const {
  Play(mode == ReelMode::Regular ? regularBGM : IsSuperFree ? superFreeBGM : freeBGM);
}
void SlotMachine1041::StopBGM() { SoundSystem::Instance().StopBGM(1); }

}  // namespace slots::s1041
