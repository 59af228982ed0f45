/*
 * Leads a slot machine's screen through its states, from the intro to the end of free spins, and
 * ties reel events to scaling, laser and sounds. In a regular spin SpinStopState reads a block of
 * reels from the spin's extras and widens it step by step; the laser goes off when the block's
 * first reel slows down, and SpinEndState takes the block apart. After a free spin SpinStopState
 * moves the walking wilds instead. EnterState has to come before all spins, because it creates
 * bigMaker_, which the reel handlers use.
 */
#include "slots/machines/1019/slot_machine_1019.h"

#include "engine/text/text.h"
#include "engine/ui/description.h"
#include "slots/framework/reels/effects/reel_effect.h"
#include "slots/machines/1019/expanding_lazer.h"
#include "slots/machines/common/common.h"

namespace slots::s1019 {

constexpr int kExtraFirstReel = 0, kExtraBlockSize = 1;

FIELDS(SlotMachine1019, root, reelEffect, regularBGM, paylineSFX, reelAcc1, reelAcc2,
       introTitleAnimator, bgAnimator, bgMoveAnimator, topAnimator, introTitleDuration,
       introTitleSound, introTitleSoundReel, rootMoveDelay, rootMoveDuration, rootMoveEase,
       hideDuration, showDuration, hideEase, showEase, subSymbolHideScale, symbolChunks2X,
       symbolChunks3X, nullSymbolID, reelLines, expandingLazer, expandingDelays, expandingSFX2,
       expandingSFX3, expandingStopSFX, rootDefaltScale, rootZoomScale, inDuration, outDuration,
       inEase, outEase, walkingWildMoveTime, walkingWildDisappearTime, walkingWildDisapparDistance,
       walkingWildMoveEase, walkingWildAppearSFX, walkingWildMoveSFX, walkingWildOutSFX)
METHODS(SlotMachine1019, PlayRegularBGM, PlayPaylineSound)

// --- entering

void SlotMachine1019::OnCreated() {
  Base::OnCreated();
  SetShown(introTitleAnimator, false);
  // Intro moves the root down and tweens it back to this position, so it must be stored before
  // that.
  originalRootPos_ = root->LocalPosition();
}

Routine SlotMachine1019::EnterState() {
  reelGroup->OnStateStart.Add(this, &SlotMachine1019::OnReelStateStart);
  reelGroup->OnStateEnd.Add(this, &SlotMachine1019::OnReelStateEnd);
  reelEffect->onReelEffecAppear.Add(this, &SlotMachine1019::ReelEffectAppear);
  reelEffect->onReelEffecDisappear.Add(this, &SlotMachine1019::ReelEffectDisappear);
  // Has to exist before the loop below, as ChangeSubSymbols asks it which symbols are big.
  bigMaker_.emplace(this, reelGroup).SetNullSymbol(nullSymbolID);
  // A duration of 0 sets the scale at once, so the symbols outside the window are already at their
  // hide scale when the reels rise.
  for (BaseReel& reel : reelGroup->Reels())
    ChangeSubSymbols(reel, 0, subSymbolHideScale, hideEase, true, true);
  if (Info->IsFreespin) StartWalkingWild();
  co_await Intro();
  co_await Base::EnterState();
}

// The reels rise into view below the title.
Routine SlotMachine1019::Intro() {
  root->SetLocalPosition({originalRootPos_.x, -11, originalRootPos_.z});
  SetFreeBackground(Info->IsFreespin);
  SetShown(introTitleAnimator, true);
  Play(introTitleSound);
  // Created before the title's wait and awaited after it, so the two overlap: with the default
  // times the rise takes 2 + 0.4 seconds, of which the title covers the first 0.5.
  Tween rise = Tween::LocalMove(root, originalRootPos_, rootMoveDuration)
                   .SetDelay(rootMoveDelay)
                   .SetEase(rootMoveEase);
  topAnimator->SetTrigger(TRANSITION_INTRO);
  co_await Seconds(introTitleDuration);

  Play(introTitleSoundReel);
  bgAnimator->SetTrigger(TRANSITION_INTRO);
  co_await rise;
  // Until this is set, PlayRegularBGM holds the music back by 2 seconds.
  introComplete_ = true;
}

void SlotMachine1019::SetFreeBackground(bool isFree) {
  bgAnimator->SetBool(TRANSITION_ISFREE, isFree);
  bgMoveAnimator->SetBool(TRANSITION_TRANCE, isFree);
}

// --- states

Routine SlotMachine1019::SpinStartState() {
  // The count is always 0: FadeOutWalkingWild keeps no list of the leaving wilds.
  LogDebug("wlk startSpin: {0}\ndisappearWalkingWildList count:0",
           LudraExtensions::ToEachString(wlkWildInfoList_));
  for (const WalkingWildInfo& wild : wlkWildInfoList_)
    wild.symbol->SetVisual(SymbolVisualType::Sticky);
  // With size 0 the test in DisplayReelLine holds for every line, so those that the last block
  // switched off come back.
  DisplayReelLine(0, 0);
  co_await Base::SpinStartState();
}

void SlotMachine1019::StopSpin(const SpinData& spinData) {
  Base::StopSpin(spinData);
  LogDebug("syms:\n{0}", Info->GetPrettySyms(Info->ReelRow));
  UpdateVariableSymbols(reelGroup);
}

Routine SlotMachine1019::SpinStopState() {
  if (Info->IsFreespinResult()) {
    // Must come before WalkWild, which sticks whatever is left in the list back onto its reel. It
    // isn't awaited, so the leaving wilds move while the others take their step.
    FadeOutWalkingWild();
    co_await WalkWild();
  } else {
    co_await ExtendReels();
  }
  co_await Base::SpinStopState();
}

// Also in the spin that wins free spins: these are dealt for single reels.
Routine SlotMachine1019::SpinEndState() {
  // Free spins start no block, so the effect that StartWalkingWild disabled stays off through
  // them.
  if (bigMaker_->IsActivated()) {
    bigMaker_->StopBigSymbol(true);
    reelEffect->Enable(0);
  }
  co_await Base::SpinEndState();
}

Routine SlotMachine1019::ResultEndState() {
  co_await Base::ResultEndState();
  AddReservedWalkingWild();
}

Routine SlotMachine1019::ScatterState() {
  Symbol::AddSubstituteVisualAtGlobal(SYMBOL_ID_WILD, {SymbolVisualType::Hit},
                                      {SymbolVisualType::Etc2});
  co_await Base::ScatterState();
  // The substitute is global, so without this later hits of the wild would keep the look meant for
  // the scatter.
  Symbol::RemoveSubstituteVisualAtGlobal(SYMBOL_ID_WILD, {SymbolVisualType::Hit});
}

Routine SlotMachine1019::FreespinStartState() {
  co_await Base::FreespinStartState();
  SetFreeBackground(true);
  StartWalkingWild();
}

Routine SlotMachine1019::FreespinEndState() {
  RemoveAllWalkingWild();  // before the grid from before the free spins is back
  co_await Base::FreespinEndState();
  SetFreeBackground(false);
  StopWalkingWild();
}

// --- the reels

void SlotMachine1019::OnReelStateStart(int reelIndex, ReelState state, Ref<BaseReel> reel) {
  if (state == ReelState::Wind) {
    // Just the symbols above the window grow back here, before the spin carries them into view;
    // Bounce shrinks both ends again.
    ChangeSubSymbols(*reel, showDuration, {1, 1, 1}, showEase, true, false);
  } else if (state == ReelState::Slowdown) {
    HideExpanding(reelIndex);
  } else if (state == ReelState::Bounce) {
    HideSymbolBelowSticky(*reel);
    ChangeSubSymbols(*reel, hideDuration, subSymbolHideScale, hideEase, true, true);
  }
}

void SlotMachine1019::OnReelStateEnd(int, ReelState state, Ref<BaseReel> reel) {
  if (state == ReelState::Slowdown && Info->IsFreespinResult()) AppearWildSound(*reel);
}

// A big symbol outside of the window may reach into it, and keeps its size.
void SlotMachine1019::ChangeSubSymbols(BaseReel& reel, float duration, Vec3 targetScale, Ease ease,
                                       bool top, bool bottom) {
  for (int index = 0; index < ALL_SYMBOL_LENGTH; ++index) {
    // With 10 symbols and 3 at each end, indexes 0 to 2 and 7 to 9 change, while 3 to 6 keep their
    // scale.
    bool changes = (bottom && index < SUM_SYMBOL_LENGTH) ||
                   (top && index >= ALL_SYMBOL_LENGTH - SUM_SYMBOL_LENGTH);
    Ref<Symbol> symbol = reel.GetSymbol(index);
    if (!changes || bigMaker_->IsBigSymbol(symbol->id)) continue;
    if (duration == 0)
      symbol->object->SetLocalScale(targetScale);
    else
      Tween::Scale(symbol->object, targetScale, duration).SetEase(ease);
  }
}

// --- blocks of reels

bool SlotMachine1019::HasBigSymol() const {
  // The block must fit on the grid: on five reels, one of three may start at reel 0, 1 or 2. The
  // fallback of -1 for absent extras fails too.
  return (bigSize_ == 2 || bigSize_ == 3) && startIndex_ >= 0 &&
         startIndex_ <= reelGroup->Column() - bigSize_;
}

Routine SlotMachine1019::ExtendReels() {
  Extras extras = SpinExtras(*Info);
  startIndex_ = extras.Int(kExtraFirstReel, -1);
  bigSize_ = extras.Int(kExtraBlockSize, -1);
  if (!HasBigSymol()) co_return;

  reelEffect->Disable(0);
  expandingLazer->Show(reelGroup->GetReel(startIndex_)->object->Position());
  // The handle doubles as the sign that the laser is on: HideExpanding and Describe both test it.
  Play(expandingSFX_ = bigSize_ == 2 ? expandingSFX2 : expandingSFX3);
  co_await Seconds(expandingDelays.at(0));
  // A block of three is first shown as a pair, then whole, and uses the delays 0, 1 and 2. The
  // list needs bigSize_ entries, or at() throws.
  for (int size = 2; size <= bigSize_; ++size) {
    Widen(size);
    co_await expandingLazer->Up();
    co_await Seconds(expandingDelays.at(size - 1));
  }
}

// The big forms of the symbols 1 to 9 are 21 to 29 on two reels, and 31 to 39 on three.
void SlotMachine1019::Widen(int size) {
  DisplayReelLine(startIndex_, size);
  std::map<std::string, std::string> bigIds;
  for (int id = 1; id <= 9; ++id) bigIds[std::to_string(id)] = std::to_string(size * 10 + id);
  bigMaker_->SetReelStrip(text::Split(size == 2 ? symbolChunks2X : symbolChunks3X, ","))
      .SetBigSymbolIDMap(std::move(bigIds))
      .StartBigSymbol(startIndex_, size);
}

void SlotMachine1019::DisplayReelLine(int startIndex, int size) {
  for (int i = 0; const Ref<DisplayToggle>& line : reelLines) {
    line->SetOn(i <= startIndex || i >= startIndex + size);
    ++i;
  }
}

void SlotMachine1019::HideExpanding(int reelIndex) {
  // The first reel of the block acts for all of it. startIndex_ keeps its value into later free
  // spins, so the sound handle is needed to tell whether a laser is really on.
  if (reelIndex != startIndex_ || !expandingSFX_) return;
  Stop(std::exchange(expandingSFX_, {}));
  expandingLazer->Hide();
  Play(expandingStopSFX);
  ZoomEffect();
}

void SlotMachine1019::ZoomEffect() {
  // Both scales default to 1, so there is no zoom until they are set apart.
  if (inDuration > 0 && rootZoomScale != rootDefaltScale)
    ZoomInAndOut(root, rootZoomScale, inDuration, inEase, rootDefaltScale, outDuration, outEase);
}

void SlotMachine1019::Describe(Description& out) {
  if (expandingSFX_)
    out.Line(
        Format("The laser joins the reels {0} to {1}", startIndex_ + 1, startIndex_ + bigSize_));
}

// --- sounds

void SlotMachine1019::PlayRegularBGM() { regularBGM->PlayWithDelay(introComplete_ ? 0 : 2); }
void SlotMachine1019::PlayPaylineSound() { Play(paylineSFX); }

Routine SlotMachine1019::HitSymbols(float delayTime) {
  PlayPaylineSound();
  co_await Base::HitSymbols(delayTime);
}

void SlotMachine1019::ReelEffectAppear(int presetIndex, int, Ref<BaseReel>) {
  int level = reelEffect->GetLevelIndex(presetIndex);
  // Kept in a field so that ReelEffectDisappear can cut the sound off before its duration is over.
  currentReelAccSFX_ = level == 0 ? reelAcc1 : reelAcc2;
  currentReelAccSFX_->PlayWithDuration(reelEffect->GetPreset(presetIndex).GetLevelDuration(level));
}

void SlotMachine1019::ReelEffectDisappear() { Stop(std::exchange(currentReelAccSFX_, {})); }

}  // namespace slots::s1019
