// Free spins and super free spins: their start and end, the meter and the two layouts.
#include "engine/text/format.h"
#include "slots/machines/1041/slot_machine_1041.h"
#include "slots/machines/common/common.h"

namespace slots::s1041 {
namespace {

Routine ReactivateAfter(Ref<SceneObject> effect, float delay) {
  if (delay > 0) co_await Seconds(delay);
  Reactivate(effect);
}

void SlideTo(Ref<SceneObject> target, float y, float duration, const Curve& curve) {
  // A slide that is still running would keep writing the target's position against the new one, so
  // it is ended first.
  Tween::KillOf(target);
  Tween::LocalMoveY(target, y, duration).SetEase(curve);
}

void ShakeBy(Ref<SceneObject> target, const ShakeInfo& shake) {
  Tween::KillOf(target, true);
  Tween::ShakePosition(target, shake.duration, shake.strength, shake.vibrato, shake.randomness);
}

}  // namespace

// The answer that ends super free spins has emptied the meter already.
void SlotMachine1041::UpdateSuperFreeValue() {
  // The first half keeps the flag up for the answer that ends the round: with the flag set,
  // IsFreespinEnd true and a meter of 0, (true && true) || false stays true, so FreespinEndState
  // can still take its super branches. On the next answer that isn't a free spin end and has a
  // meter below the maximum, both halves are false and the flag drops. The old flag is an input
  // here, so the result depends on the calls made before.
  IsSuperFree = (IsSuperFree && Info->IsFreespinEnd) || SuperBonusCount() >= MAX_SUPERBONUS_COUNT;
}

// --- the start

void SlotMachine1041::HitScatterSymbols() {
  Base::HitScatterSymbols();
  SetBgAnimation(ReelMode::Free, reelGlowAnim);
  SetBgAnimation(ReelMode::Free, reelBgAnim);
  // The shadow stays off until ChangeRegularBG turns it on again at the end of the round.
  if (IsSuperFree) superBonusHUD->SetShadowActive(false);
}

// Runs in three stages: the meter update with UI raycasts blocked, the slide away with the base
// class's start state on top of it, then the slide back with fresh symbols. SetActiveUI(false) and
// SetActiveUI(true) form a pair around the last two stages, so an early exit between them would
// leave the game UI off.
Routine SlotMachine1041::FreespinStartState() {
  DispatchGameUiRaycast(false);
  if (resetSymbolsWhenChangeSuperBonus) ResetSymbolsAndLines();
  UpdateSuperBonusCountWithDelay(freeGameSuperBonusUpdateDelay);
  // The meter update above runs on its own timer and isn't awaited. This wait has to outlast
  // freeGameSuperBonusUpdateDelay if the new count is to appear before raycasts come back and the
  // UI goes off.
  co_await Seconds(superBonusChangeDuration);

  DispatchGameUiRaycast(true);
  SetActiveUI(false, GameUIType::All, true);
  SetBgAnimation(ReelMode::Free, bgAnim);
  StopBGM();
  if (freeGameEffectTriggerType == FreeGameEffectTriggerType::TransitionStart)
    PlayFreeGameEffect(Info->FreespinTotalCount);
  Play(IsSuperFree ? superFreeGameIntroSFX : freeGameIntroSFX);
  // Both branches start the same slide. With a slide of 1.0 s and a start delay of 0.3 s, the
  // first goes on after 1.0 s, the second after 0.3 s while background and reels are still moving.
  if (waitingStartFreeTransition) {
    co_await StartFreeTransition(true);
  } else {
    StartRoutine(StartFreeTransition(true));
    co_await Seconds(freeTransitionStartDelay);
  }
  // Super free spins keep the expanded layout, the same choice that SetupSuperBonus makes.
  if (!IsSuperFree) TransitionFold(false);
  co_await Seconds(freeGamePopupOpenDelay);

  if (freeGameEffectTriggerType == FreeGameEffectTriggerType::FreeGamePopupOpen)
    PlayFreeGameEffect(Info->FreespinTotalCount);
  co_await Base::FreespinStartState();
  PlayBGM(CurrentReelMode);
  co_await Seconds(freeGamePopupCloseAfterDelay);

  // The symbols are swapped while the reels are still slid away, before the slide back brings them
  // into view.
  ResetSymbolsAndLines();
  Flash(0, freeTransitionFlashDelay);
  co_await StartFreeTransition(false);
  SetActiveUI(true, GameUIType::All, true);
  if (IsSuperFree) co_await StartSuperFreeCollectionsTransition();
  co_await Seconds(freeGameStartDelay);
}

Routine SlotMachine1041::StartSuperFreeCollectionsTransition() {
  co_await Seconds(superFreeGameCollectionDelay);
  collectionHUD->Change(CollectionHUD1041::CollectionType::Super, currCollectionInfoList, false,
                        false, superFreeGameChangeGoldbarDelay);
  Play(collectionChangeSFX);
  co_await Seconds(superFreeGameCollectionDuration);
  // The entries are changed in place, after Change has had its time to play with the old values,
  // and later uses of the list see the raised ones. A reel whose gold bars have reached its view's
  // maximum gets MAX_GOLDBAR_COUNT, and a bonus count of -1 on such a reel becomes
  // MAX_COUNTER_COUNT. The reel index advances inside the SetCounter call, so skipping that call
  // for one entry would shift the counters of the reels after it.
  for (int reel = 0; CollectionInfo & info : currCollectionInfoList) {
    if (info.goldbarCount >= collectionHUD->GetView(reel)->GetGoldbarMaxCount()) {
      info.goldbarCount = CollectionHUD1041::MAX_GOLDBAR_COUNT;
      if (info.bonusCount == -1) info.bonusCount = CollectionHUD1041::MAX_COUNTER_COUNT;
    }
    collectionHUD->SetCounter(reel++, info.bonusCount, false);
  }
}

// --- the end

Routine SlotMachine1041::FreespinEndState() {
  co_await Seconds(freeGameEndTransitionDelay);
  SetBgAnimation(ReelMode::Free, bgAnim);
  // Either path runs the base end state once and empties the super meter, but at different
  // moments: without a win before the base state, with a win after it, while the UI is still off.
  if (Info->TotalWinCoins != 0) {
    co_await ShowFreeResultWin();
  } else {
    if (IsSuperFree) UpdateSuperBonusCount(0, true, false, true);
    co_await Base::FreespinEndState();
  }

  // The flash, the background change and the collection change run on their own delays, side by
  // side with the expand below; their order on screen comes from the delay fields, not from the
  // order of these calls.
  Flash(1, freeTransitionEndFlashDelay);
  ChangeRegularBG(freeTransitionEndChangeBgDelay);
  if (IsSuperFree)
    collectionHUD->Change(superFreeGameCollecitonEndDelay, CollectionHUD1041::CollectionType::Back,
                          currCollectionInfoList, false, false, superFreeGameChangeGoldbarDelay);
  // This waits for the delay alone. The tweens that TransitionExpand starts are still running when
  // it returns.
  co_await TransitionExpand(freeTransitionEndExpandDelay, false);
  if (IsSuperFree) {
    co_await Seconds(freeGameEndSuperbonusResetDelay);
    // The meter was emptied above, so it is counted up again from 1 to the value in the current
    // answer, capped at the maximum.
    co_await WaitForUpdateSuperBonusCount(std::min(SuperBonusCount(), MAX_SUPERBONUS_COUNT));
  }
  PlayBGM(CurrentReelMode);
}

Routine SlotMachine1041::ShowFreeResultWin() {
  SetActiveUI(false, GameUIType::All, true);
  PlayFreeGameEffect(Info->FreespinTotalCount);
  // The slide isn't awaited, so the base end state begins while background and reels are still
  // moving. The slide back further down is awaited.
  StartRoutine(StartFreeTransition(true));
  co_await Base::FreespinEndState();
  if (IsSuperFree) UpdateSuperBonusCount(0, true, false, true);
  SetActiveUI(true, GameUIType::All, true);
  co_await StartFreeTransition(false);
  // A total below the big win mark ends the routine here, and FreespinEndState carries on with its
  // closing steps.
  if (!IsBigWin(Info->TotalWinCoins)) co_return;
  co_await Seconds(freeGameBigwinDelay);
  co_await TotalFreespinBigWin();
}

RoutineHandle SlotMachine1041::ChangeRegularBG(float delay) {
  return After(delay, [this] {
    SetAllBgAnimations(ReelMode::Regular);
    superBonusHUD->SetShadowActive(true);
  });
}

// --- popups

Routine SlotMachine1041::OpenFreespinPopup() {
  return OpenOwnFreeSpinPopup(*this, IsSuperFree ? POPUP_SUPERFREE_1041 : POPUP_FREE_1041,
                              Info->FreespinTotalCount)
      .SetBackgroundAlpha(0)
      .WaitForStartClosing();
}

Routine SlotMachine1041::OpenExtraSpinPopup() {
  return Base::OpenExtraSpinPopup(std::string(POPUP_EXTRA_1041));
}

Routine SlotMachine1041::OpenResultWinPopup() {
  return OpenOwnResultPopup<ResultWinPopup1041>(*this, POPUP_RESULTWIN_1041, Info->TotalWinCoins)
      .SetBackgroundAlpha(0)
      .WaitForStartClosing();
}

Routine SlotMachine1041::OpenResultLosePopup() {
  return PopupSystem::Instance()
      .Open<ResultLosePopup>(commonAssets, POPUP_NAME_RESULT_LOSE)
      .OnInitialize(&ResultLosePopup::Initialize, Info->TotalWinCoins, IsAutoClose())
      .Cache()
      .WaitForStartClosing();
}

// --- effects

// The background and the reels slide down, or back up.
Routine SlotMachine1041::StartFreeTransition(bool isOn) {
  if (isOn) {
    SlideTo(bgAnim->object, bgTransY, bgTransOnDuration, bgTransOnAnimCurve);
    SlideTo(reelGroupRoot, reelTransY, reelTransOnDuration, reelTransOnAnimCurve);
    // The two slides run together, so the longer one sets the wait: 0.5 s for the background and
    // 0.8 s for the reels give 0.8 s.
    co_await Seconds(std::max(bgTransOnDuration, reelTransOnDuration));
  } else {
    SlideTo(bgAnim->object, defaultBgLocalY_, bgTransOffDuration, bgTransOffAnimCurve);
    SlideTo(reelGroupRoot, defaultReelRootLocalY_, reelTransOffDuration, reelTransOffAnimCurve);
    co_await Seconds(std::max(bgTransOffDuration, reelTransOffDuration));
  }
}

void SlotMachine1041::PlayFreeGameEffect(int freeSpinTotal) {
  // The position of the total among the three counts picks the effect. A negative index, for a
  // total that matches none of them, is raised to 0 and plays the first effect.
  int index = LudraExtensions::IndexOf(
      std::array{FREEGAME_COUNT_1, FREEGAME_COUNT_2, FREEGAME_COUNT_3}, freeSpinTotal);
  Reactivate(ItemAt(freeGameEffectList, std::max(index, 0)));
}

void SlotMachine1041::Flash(int index, float delay) {
  StartRoutine(ReactivateAfter(index == 0 ? flashEffect : flashEffect2, delay));
}

void SlotMachine1041::SakeFreeResult() {
  Play(freeGameResultShotSFX);
  // Other tweens move these two objects as well: PlayTransition the reel group,
  // StartFreeTransition the background. The kill in ShakeBy applies to those too, not just to an
  // earlier shake.
  ShakeBy(reelGroup->object, freeResultReelShake);
  ShakeBy(bgAnim->object, freeResultBgShake);
}

// --- the meter

int SlotMachine1041::SuperBonusCount() const {
  return SpinExtras(*Info).Int(EXTRA_SUPERBONUS_INDEX);
}

void SlotMachine1041::SetupSuperBonus() {
  UpdateSuperBonusCount(true);
  // Puts the layout in place without animation, for a game that may be entered in the middle of
  // free spins.
  if (!IsSuperFree && Info->IsFreespin)
    TransitionFold(true);
  else
    TransitionExpand(true);
}

void SlotMachine1041::UpdateSuperBonusCount(bool immediately) {
  UpdateSuperBonusCount(SuperBonusCount(), immediately, true, true);
}
void SlotMachine1041::UpdateSuperBonusCount(int count, bool immediately, bool playSound,
                                            bool playTitleAnimation) {
  // Emptying the meter and immediate updates stay silent whatever playSound says. The maximum and
  // counts above it share one sound.
  if (count > 0 && !immediately && playSound)
    Play(count < MAX_SUPERBONUS_COUNT ? superBonusAddSFX : superBonusMaxSFX);
  superBonusHUD->SetCount(count, !immediately, playTitleAnimation);
  LogDebug("Update Super Bonus Count : {0}", count);
}

RoutineHandle SlotMachine1041::UpdateSuperBonusCountWithDelay(float delay) {
  return After(delay, [this] { UpdateSuperBonusCount(false); });
}

Routine SlotMachine1041::WaitForUpdateSuperBonusCount(int target) {
  co_await Seconds(superBonusSequenceCountingDelay);
  // For a target of 3 this shows 1, 2 and 3 with two intervals between them and none after the
  // last. The title stays still during the count and plays once in the extra update below. A
  // target of 0 skips the loop and goes straight to that update.
  for (int count = 1; count <= target; ++count) {
    UpdateSuperBonusCount(count, false, true, false);
    if (count < target) co_await Seconds(superBonusSequenceCountingInterval);
  }
  co_await Seconds(superBonusSequenceTitleInterval);
  UpdateSuperBonusCount(target, false, false, true);
  co_await Seconds(superBonusSequenceTitleAfterDelay);
}

// --- the layouts: folded in regular free spins, else expanded

void SlotMachine1041::SetupReelTransitions() {
  TransitionInfo& reels = reelGroupTransitionInfo;
  reels.target = reelGroup->object;
  // The current positions are taken as the expanded layout, so this has to run before anything
  // folds or moves the two objects; otherwise the shifted place would become the one that
  // TransitionExpand returns to.
  reels.expand.destination = reels.target->LocalPosition();
  reels.fold.destination = {};

  SuperBonusTransitionInfo& meter = superBonusTransitionInfo;
  meter.target = superBonusHUD->object;
  meter.expand.destination = meter.target->LocalPosition();
  // A meter at x = 100 with a freeMoveDistance of 40 folds to x = 140, its height unchanged.
  meter.fold.destination = meter.expand.destination + Vec2{meter.freeMoveDistance, 0};
  superBonusHUD->SetTitleSortingOrder(Info->IsFreespin ? meter.flodTitleOrder
                                                       : meter.expandTitleOrder);
}

void SlotMachine1041::PlayTransition(Ref<SceneObject> target, const TransitionItem& item,
                                     bool immediately, std::function<void()> onComplete) {
  // Ends a running transition even in the immediate case, where its next step would overwrite the
  // position set below.
  Tween::KillOf(target);
  Vec3 scale(item.scale.x, item.scale.y, 1);
  if (immediately) {
    target->SetLocalPosition(item.destination);
    target->SetLocalScale(scale);
    if (onComplete) onComplete();
    return;
  }
  Tween move = Tween::LocalMove(target, item.destination, item.duration).SetEase(item.moveEase);
  // The callback hangs on the move alone; the scale tween has the same duration. In the immediate
  // case it has already run before this method returns.
  if (onComplete) move.OnComplete(this, std::move(onComplete));
  Tween::Scale(target, scale, item.duration).SetEase(item.scaleEase);
}

Routine SlotMachine1041::TransitionExpand(float delay, bool immediately) {
  if (delay > 0) co_await Seconds(delay);
  PlayTransition(reelGroupTransitionInfo.target, reelGroupTransitionInfo.expand, immediately);
  // The sorting orders change when the move has finished, so the meter keeps its folded orders on
  // the way. TransitionFold sets its orders at once instead, as soon as the move starts.
  PlayTransition(superBonusTransitionInfo.target, superBonusTransitionInfo.expand, immediately,
                 [this] {
                   superBonusHUD->SetTitleSortingOrder(superBonusTransitionInfo.expandTitleOrder);
                   superBonusHUD->SetStarSortingOrder(superBonusTransitionInfo.expandStarOrder);
                 });
}

void SlotMachine1041::TransitionFold(bool immediately) {
  PlayTransition(reelGroupTransitionInfo.target, reelGroupTransitionInfo.fold, immediately);
  PlayTransition(superBonusTransitionInfo.target, superBonusTransitionInfo.fold, immediately);
  superBonusHUD->SetTitleSortingOrder(superBonusTransitionInfo.flodTitleOrder);
  superBonusHUD->SetStarSortingOrder(superBonusTransitionInfo.foldStarOrder);
}

}  // namespace slots::s1041
