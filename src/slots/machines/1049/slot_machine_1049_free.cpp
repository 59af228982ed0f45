// The free games of the three vaults, which may run together.
#include "engine/text/format.h"
#include "slots/framework/foundation/sound/sound_system.h"
#include "slots/machines/1049/slot_machine_1049.h"
#include "slots/machines/common/common.h"

namespace slots::s1049 {

// --- start and end

Routine SlotMachine1049::FreespinStartState() {
  // A restart happens in the middle of a free game, so it must not overwrite the symbols saved
  // from the regular reels, which FreespinEndState loads at the end.
  if (!Info->IsFreespinRestart) SaveSymbols(false);
  co_await Base::FreespinStartState();
  // Touches stay off through the intro and the delays after it, until the last line of the
  // routine.
  DispatchGameUiRaycast(false);
  auto changeFeatures = [this] {
    // Clearing reads the screen flags, which PrepareVaultFeatures then overwrites. If a purple
    // game restarted as a red one without this, the purple flag would be lost and the taller reels
    // would stay.
    if (Info->IsFreespinRestart) ClearVaultFeatures();
    StopRepeatWinningLines(true);
    PrepareVaultFeatures();
  };
  co_await ShowVaultIntro(changeFeatures, [this] { Play(freeBGM); });
  // The flag is set by changeFeatures during the intro, so it can't be tested before the wait
  // above has ended.
  if (isGreenVaultFeatureOn_) {
    Play(allwinsX3SFX);
    allWinsX3->SetActive(true);
    co_await Wait(vaultBonusX3Delay);
  }
  co_await Wait(vaultBonusIntroAfterDelay);
  DispatchGameUiRaycast(true);
}

Routine SlotMachine1049::FreespinEndState() {
  // Trails that land later would still change the gauge and the vaults, after the intro has put
  // them back to their regular look.
  co_await WaitForEndOfMapTrailEffect();
  co_await WaitForEndOfVaultTrailEffect();
  co_await Base::FreespinEndState();
  allWinsX3->SetActive(false);
  // The symbols are loaded last, when ClearVaultFeatures has brought the usual reels back; before
  // that they would meet the override of a purple game.
  co_await ShowVaultIntro([this] {
    ClearVaultFeatures();
    StopRepeatWinningLines(true);
    LoadSymbols();
  });
  Play(normalBGM);
  // A free game that won nothing goes without the closing win display.
  if (Info->TotalWinCoins >= 1) co_await TotalFreespinBigWin();
}

Routine SlotMachine1049::ShowVaultIntro(std::function<void()> onStart,
                                        std::function<void()> onStartClose) {
  const FeatureInfo1049& info = CurrentFeatureInfo();
  // Uses the record rather than the screen flags: at the start of a free game those are set only
  // by onStart, which runs as part of this very intro. This is a plain function, so Show is called
  // at once and only the wait for hiding is left to the returned routine.
  vaultBonusIntro->Show(info.IsRedVaultFeatureOn, info.IsGreenVaultFeatureOn,
                        info.IsPurpleVaultFeatureOn, std::move(onStart), std::move(onStartClose));
  return vaultBonusIntro->WaitForHide();
}

Routine SlotMachine1049::OpenFreespinPopup(std::string, int freeSpinCount) {
  // Either music may be on: the regular one before a first start, the free one before a restart.
  Stop(freeBGM);
  Stop(normalBGM);
  const FeatureInfo1049& info = CurrentFeatureInfo();
  // The SetLayer further down the chain replaces the one from OpenPopup, so fullSizeFreeGamePopup
  // decides on the layer. The name passed in by the caller is ignored.
  return OpenPopup<FreeSpinPopup1049>(POPUP_FREEGAME_1049)
      .OnInitialize(&FreeSpinPopup1049::Initialize, info.IsRedVaultFeatureOn,
                    info.IsGreenVaultFeatureOn, info.IsPurpleVaultFeatureOn, freeSpinCount,
                    IsAutoClose(), useVibrate, muteBgmWhenFreeSpinPopupOpens)
      .SetLayer(fullSizeFreeGamePopup ? "" : UI_LAYER)
      .WaitForClose();
}

void SlotMachine1049::BeforeOpeningResult() {
  StopRepeatWinningLines(false);
  SoundSystem::Instance().StopBGM(1);
}

Routine SlotMachine1049::OpenResultWinPopup() {
  const FeatureInfo1049& info = CurrentFeatureInfo();
  return OpenPopup<ResultWinPopup1049>(POPUP_RESULT_WIN_1049)
      .OnInitialize(&ResultWinPopup1049::Initialize, info.IsRedVaultFeatureOn,
                    info.IsGreenVaultFeatureOn, info.IsPurpleVaultFeatureOn, Info->TotalWinCoins,
                    IsAutoClose(), GetShareAction())
      .WaitForClose();
}

// --- what each vault changes

void SlotMachine1049::PrepareVaultFeatures() {
  // Starts from the look of the 50 lines; if purple is on, UseExpandedReels turns these two round
  // at the end.
  line50->SetActive(true);
  line100->SetActive(false);
  allWinsX3->SetActive(false);
  // Lets a wild that lands show its idle look in place of the appearing one.
  Symbol::AddSubstituteVisualAtGlobal(ID_SYMBOL_WILD, {SymbolVisualType::Appear},
                                      {SymbolVisualType::Idle});
  const FeatureInfo1049& info = CurrentFeatureInfo();
  // Without a valid vault feature only the reset above takes place, and the three flags keep their
  // values.
  if (!info.IsValidVaultFeature()) return;
  isRedVaultFeatureOn_ = info.IsRedVaultFeatureOn;
  isGreenVaultFeatureOn_ = info.IsGreenVaultFeatureOn;
  isPurpleVaultFeatureOn_ = info.IsPurpleVaultFeatureOn;
  LogDebug("isRedVaultFeatureOn : {0}", isRedVaultFeatureOn_);
  LogDebug("isGreenVaultFeatureOn : {0}", isGreenVaultFeatureOn_);
  LogDebug("isPurpleVaultFeatureOn : {0}", isPurpleVaultFeatureOn_);
  ShowVaultSteps(false);
  if (isRedVaultFeatureOn_ || isGreenVaultFeatureOn_ || isPurpleVaultFeatureOn_) {
    SetBG(ReelMode::Free);
    SelectWinSounds(*this, WINSOUND_VOULT_FEATURE);
  }
  // The features are independent of each other: with red and purple both on, the jackpots and the
  // reels are switched one after the other.
  if (isRedVaultFeatureOn_) UseExpandedJackpots(true);
  if (isPurpleVaultFeatureOn_) UseExpandedReels(true);
}

void SlotMachine1049::ClearVaultFeatures() {
  SetBG(ReelMode::Regular);
  // This step and the next work on the current reel group, so they must come before
  // UseExpandedReels(false). Afterwards they would reach the usual reels and leave the bonuses on
  // the taller ones.
  ResetVaultBonusSymbols();
  ClearReelStripValues();
  SelectWinSounds(*this, WINSOUND_NORMAL);
  // Only what the screen flags say was switched on is switched off, which is why the flags are
  // reset last.
  if (isRedVaultFeatureOn_) UseExpandedJackpots(false);
  if (isPurpleVaultFeatureOn_) UseExpandedReels(false);
  // UseExpandedReels(false) removes the Appear substitute of each id in the pool, so the wild's
  // own rule is set after it.
  Symbol::AddSubstituteVisualAtGlobal(ID_SYMBOL_WILD, {SymbolVisualType::Appear},
                                      {SymbolVisualType::Idle});
  ShowVaultSteps(true);
  isRedVaultFeatureOn_ = isGreenVaultFeatureOn_ = isPurpleVaultFeatureOn_ = false;
}

void SlotMachine1049::ShowVaultSteps(bool force) {
  for (VaultFeature vault : kVaults)
    vaultHUD->Skip(vault, CurrentFeatureInfo().GetVaultPot(vault).currentStep, force);
}

void SlotMachine1049::UseExpandedJackpots(bool on) {
  expandedJackpotHUD->object->SetActive(on);
  // The jackpot lights start dark; each red vault with a jackpot bonus lights one of them later.
  if (on)
    for (Jackpot jackpot : kJackpots) expandedJackpotHUD->SetAllJackpotsActive(jackpot, false);
  jackpotHUD->object->SetActive(!on);
  vaultHUD->object->SetActive(!on);
  // Turning the expanded display on also asks for the default values of disabled jackpots; turning
  // it off doesn't.
  UpdateJackpotImmediately(on);
}

// On the taller reels, each look of a symbol shows its second variant.
void SlotMachine1049::UseExpandedReels(bool on) {
  using enum SymbolVisualType;
  line50->SetActive(!on);
  line100->SetActive(on);
  // For each look, variant 0 is redirected to variant 1, for example Idle 0 to Idle 1. Switching
  // off removes the same keys, so both directions must go through the same list of looks.
  for (const std::string& id : symbolPool->GetAllID())
    for (SymbolVisualType look : {Idle, Hit, Appear, Etc1, Etc2, Etc3, Etc4, Etc5}) {
      if (on)
        Symbol::AddSubstituteVisualAtGlobal(id, {look, 0}, {look, 1});
      else
        Symbol::RemoveSubstituteVisualAtGlobal(id, {look, 0});
    }

  // The two groups trade places, so the rest of the method is the same for both directions.
  Ref<ReelGroup> from = on ? reelGroup : expandedReelGroup, to = on ? expandedReelGroup : reelGroup;
  // The strips of the new reels take over the old positions, so that the symbols are redrawn from
  // the same place. The old group needs at least as many columns as the new one.
  for (int i = 0; i < to->Column(); ++i)
    to->GetReel(i)->reelStrip.Jump(from->GetReel(i)->reelStrip.CurrentIndex);
  on ? MainMachine()->SetOverrideReelGroup(to) : MainMachine()->ClearOverrideReelGroup();
  reelGroupHelper->ChangeSymbolsWithCurrentReelStripIndex();
  SwitchPayline(on ? 1 : 0, to);
  PaylineObject1049::SetIndex(on ? PAYLINE_VIEW_TYPE_PURPLE : PAYLINE_VIEW_TYPE_NORMAL);
}

void SlotMachine1049::SwitchPayline(int index, Ref<ReelGroup> reels) {
  // The reels, their size and the index of the paylines must be in place first, since
  // SetupPaylines builds from Info.
  paylines->reelGroup = reels;
  Info->SetReelColumnAndRow(reels->Column(), reels->Row());
  Info->SwitchPaylines(index);
  MainMachine()->SetupPaylines(*Info);
}

// --- the purple reels

void SlotMachine1049::SetReelStopInfoForNudge() {
  for (int reel = 0; reel < Info->ReelColumn; ++reel) {
    if (!CurrentFeatureInfo().IsNudge(reel)) continue;
    // This is a copy, so the nudge count takes effect only through SetStopInfo. That call gets no
    // reel number of its own, hence the reelIndex in the struct.
    ReelStopInfo stop = Info->SpinResult.GetStopInfo(reel);
    stop.reelIndex = reel;
    stop.nudgeCount = CurrentFeatureInfo().GetNudgeCount(reel);
    Info->SpinResult.SetStopInfo(stop);
    LogDebug("SetReelStopInfoForNudge reel : {0} , count : {1}", reel, stop.nudgeCount);
  }
}

void SlotMachine1049::OnExtendedReelStateStartHandler(int reelIndex, ReelState state,
                                                      Ref<BaseReel> reel) {
  // Reels of a hidden group may report states too, and must not start effects.
  if (!reel->object->IsActive()) return;
  if (state == ReelState::Slowdown) SetSubSymbolsForPurpleFeatureForSlowdown(reelIndex, *reel);
  if (state == ReelState::Nudge && CurrentFeatureInfo().IsNudge(reelIndex)) {
    // All symbols go back to idle before the nudge moves them, so no other look is carried along.
    reel->SetVisualAllSymbols(SymbolVisualType::Idle);
    StartRoutine(PlayNudgeEffect(reel));
  }
}

Routine SlotMachine1049::PlayNudgeEffect(Ref<BaseReel> reel) {
  Ref<SceneObject> effect = nudgeEffectPool_.Get();
  // The effect sits beside the reel under the same parent, not on it, so it stays in place while
  // the reel's contents move.
  effect->SetParent(reel->object->Parent());
  effect->SetLocalPosition(reel->object->LocalPosition());
  Play(nudgeSFX);
  co_await Seconds(nudgeEffectDuration);
  // The effect belongs to this routine until here; after the return another reel may take it.
  nudgeEffectPool_.Return(effect);
}

// The strip jumps when the reel slows down. Stacks of wilds must stay whole across that seam.
void SlotMachine1049::SetSubSymbolsForPurpleFeatureForSlowdown(int reelIndex,
                                                               BaseReel& reel) const {
  // Shuffled, so that neighbouring replacements always differ and don't form a stack of their own.
  std::vector ids(ID_SYMBOL_LOW_AND_MIDDLE_LIST.begin(), ID_SYMBOL_LOW_AND_MIDDLE_LIST.end());
  LudraExtensions::Shuffle(ids);
  int last = reel.AllSymbolsLength() - 1;
  // Removes only the run of wilds that touches the last cell. If the last cell is 7 and wilds are
  // in 7, 6 and 4, then 7 and 6 change, 5 ends the loop and 4 stays.
  for (int i = last; i >= 0 && !ids.empty() && reel.GetSymbol(i)->id == ID_SYMBOL_WILD; --i) {
    reel.ChangeSymbol(i, ids.back());
    ids.pop_back();
  }

  // The strip is read one stack height before the stop, and wilds are counted from there upwards.
  // With a stack of 4 and a stop at 20 that means positions 16 to 19.
  int first = Info->SpinResult.GetStopInfo(reelIndex).stopIndexOnReelStrip - STACKED_WILD_COUNT;
  int wilds = 0;
  while (wilds < STACKED_WILD_COUNT && reel.reelStrip.GetID(first + wilds) == ID_SYMBOL_WILD)
    ++wilds;
  // No wild at the first position means that no stack crosses the seam.
  if (wilds == 0) return;
  // Adds the part of the stack that the strip doesn't hold: 3 wilds out of 4 put one wild into the
  // last cell, and a whole stack adds none. The test against last keeps short reels in range.
  for (int i = 0; i < STACKED_WILD_COUNT - wilds && i <= last; ++i)
    reel.ChangeSymbol(last - i, ID_SYMBOL_WILD);
}

}  // namespace slots::s1049
