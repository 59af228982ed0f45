// The states, the two reel groups, the pot and the added wilds. The lion has a file of its own.
#include "slots/machines/1063/slot_machine_1063.h"

#include "engine/ui/camera.h"
#include "engine/ui/renderer.h"
#include "slots/machines/common/common.h"

namespace slots::s1063 {

FIELDS(SlotMachine1063, mainCamera, normalReelGroup, expandedReelGroup, normalReelEffect,
       expandReelEffect, paylines, jackpotHUD, wheelView, flexibleReelMask, bgAnimator,
       reelBgAnimator, freeTransition, freeTransitionTime, dimmedSymbolData, normalFuLionCharacter,
       moreFuLionCharacter, fuLionSymbolTemplate, fuLionTrailEffectPoolRoot, fuLionTrailEffectRoot,
       fuLionTrailEffectTemplate, fuLionFeatureSymbolChangeDelay, fuLionFeatureSymbolChangeDuration,
       fuLionFeatureSymbolExpandEffectDelay, fuLionFeatureSymbolExpandEffectDuration,
       fuLionFeatureSymbolExpandEffectAfterDelay, fuLionFeatureExtraSymbolDelay,
       fuLionFeatureExtraSymbolInterval, fuLionFeatureChangeDpDelay,
       fuLionFeatureChangeDpAfterDelay, fuLionFeatureWinDuration, fuLionFeatureEndBigwinDelay,
       fuLionFeatureEndInterval, potTrailEffectPoolRoot, potTransition, potTrailEffectTemplate,
       potFeatureStartDelay, potFeatureTriggerDuration, potTransitionDelay, moreWildCharacter,
       moreWildSignalRate, moreWildIntroDelay, moreWildSymbolDelay, moreWildSymbolInterval,
       moreWildSymbolAfterDelay)
METHODS(SlotMachine1063, CheckFuLionFeatureSignal)

SlotMachine1063::SlotMachine1063() {
  // GetStateBeforeEnd sends the machine to this name, so it must be registered before the first
  // spin ends.
  AddState(POST_FEATURE_STATE, &SlotMachine1063::PostFeatureState);
}

// --- entering

Held<SlotMachineInfo> SlotMachine1063::CreateSlotMachineInfo(int reelColumn, int reelRow,
                                                             SlotOrientationType orientation,
                                                             JackpotWinType winType) {
  // Info keeps the derived type of the same object that the framework receives, so both see each
  // change.
  return Info = std::make_shared<SlotMachineInfo1063>(reelColumn, reelRow, orientation, winType);
}

void SlotMachine1063::PostInitialize(const EnterData& enterData) {
  // An answer without direct pays gives an empty table.
  coinManager.SetDirectPays(enterData.direct_pays.value_or(DirectPayData()));
  // Makes the same choice as EnterState, because the coin values in the next line go by this
  // group.
  coinManager.reelGroup = Info->IsFreespin ? expandedReelGroup : normalReelGroup;
  coinManager.SetReelstripCoinValue();
  dimmedSymbolData.SetEnable(false);
  Base::PostInitialize(enterData);
}

void SlotMachine1063::SetupPopups() {
  Base::SetupPopups();
  CacheOwnPopup<ResultWinPopup>(*this, POPUP_NAME_FREERESULT_1063);
  CacheOwnPopup<FreeSpinPopup>(*this, POPUP_NAME_FREESPIN_1063);
  CacheOwnPopup<JackpotPopup1063>(*this, POPUP_NAME_JACKPOT_1063);
}

Routine SlotMachine1063::EnterState() {
  // The pot and the lion are prepared before a cabinet is shown, since showing one sets the mode
  // of the lion. This is a plain function that returns the base routine, so its setup is done by
  // the time the caller has that routine.
  InitializePotFeature();
  InitializeFuLionFeature();
  expandedReelGroup->object->SetActive(false);
  freeTransition->SetActive(false);
  Info->IsFreespin ? ShowFreeGame() : ShowBaseGame();
  return Base::EnterState();
}

// --- the cabinet

void SlotMachine1063::ShowFreeGame() {
  SetBG(BGMode::Free);
  SwitchReelGroup(SlotMachineInfo1063::EXPANDED_PAYLINE_INDEX, expandedReelGroup);
  jackpotHUD->ToFree();
  bool hasMoreWilds = Info->CurrentFreeGameType == FreeGameType::MoreWild;
  // For another type of free game the taller reels are in place by now, but the lion mode and the
  // wild character stay as they were.
  if (!hasMoreWilds && Info->CurrentFreeGameType != FreeGameType::MoreFuLion) return;
  // The two types exclude each other: more wilds play without a lion, and more lions without the
  // wild character.
  SetFuLionFeatureMode(hasMoreWilds ? FuLionMode::None : FuLionMode::Free);
  SetMoreWildFeature(hasMoreWilds);
  reelBgAnimator->SetTrigger(hasMoreWilds ? REEL_BG_ANIM_TRIGGER_MORE_WILD_INTRO
                                          : REEL_BG_ANIM_TRIGGER_MORE_FULION_INTRO);
}

void SlotMachine1063::ShowBaseGame() {
  SetBG(BGMode::Normal);
  SwitchReelGroup(SlotMachineInfo1063::NORMAL_PAYLINE_INDEX, normalReelGroup);
  SetFuLionFeatureMode(FuLionMode::Normal);
  SetMoreWildFeature(false);
}

void SlotMachine1063::SwitchReelGroup(int paylineIndex, Ref<ReelGroup> target) {
  LogDebug("SwitchReelGroup - paylineIndex : {0} , targetReelGroup : {1}", paylineIndex,
           target->object->name);
  // The paylines hold the group in use, so they tell what to switch from. If it is the target
  // already, nothing below runs, and a repeated call changes neither strips nor symbols.
  Ref<ReelGroup> before = paylines->reelGroup;
  if (before == target) return LogDebug("SwitchReelGroup - 현재 설정된 reelGroup과 동일함.");
  Ref<MachineItem> item = MainMachine();
  // The normal group is what the machine has without an override, so going back means clearing it.
  target == expandedReelGroup ? item->SetOverrideReelGroup(target) : item->ClearOverrideReelGroup();
  // Puts each new reel at the strip index of the old one, so the switch does not jump to another
  // part of the strip. The old group must have at least as many columns as the target.
  for (int column = 0; column < target->Column(); ++column)
    target->GetReel(column)->reelStrip.Jump(before->GetReel(column)->reelStrip.CurrentIndex);
  // The paylines and the coin manager must name the same group. This comes before the coin values
  // are set below, which would otherwise go by the old group.
  paylines->reelGroup = coinManager.reelGroup = target;
  // Info takes the new size and paylines before SetupPaylines reads it.
  Info->SetReelColumnAndRow(target->Column(), target->Row());
  Info->SwitchPaylines(paylineIndex);
  coinManager.SetReelstripCoinValue();
  // Comes after the jump and the coin values, so the symbols are drawn from strips that are up to
  // date.
  item->ReelGroupHelper->ChangeSymbolsWithCurrentReelStripIndex();
  item->SetupPaylines(*Info);
  // SetupPaylines may bring another helper, so the machine's own reference is taken again after
  // it.
  paylinesHelper = item->PaylinesHelper;
}

void SlotMachine1063::SetBG(BGMode mode) {
  SetOnlyTrigger(bgAnimator,
                 mode == BGMode::Free ? BG_ANIM_TRIGGER_FREESPIN : BG_ANIM_TRIGGER_NORMAL);
}

void SlotMachine1063::ExpandReel(int activeRow, bool isOn) {
  constexpr std::array intros{REEL_BG_ANIM_TRIGGER_EXPAND_1_INTRO,
                              REEL_BG_ANIM_TRIGGER_EXPAND_2_INTRO,
                              REEL_BG_ANIM_TRIGGER_EXPAND_3_INTRO};
  constexpr std::array outros{REEL_BG_ANIM_TRIGGER_EXPAND_1_OUTRO,
                              REEL_BG_ANIM_TRIGGER_EXPAND_2_OUTRO,
                              REEL_BG_ANIM_TRIGGER_EXPAND_3_OUTRO};
  // The rows beyond the usual height. When closing, the argument is not used, and the rows of the
  // last answer count instead.
  int added = (isOn ? activeRow : Info->ActiveRow) - SlotMachineInfo1063::FULION_REEL_VALID_ROW;
  // The cast turns a negative index into a huge one, so a single comparison rejects both ends: no
  // added row gives -1 and sets no trigger, two give index 1 and "Long2_Intro", and four fall
  // outside.
  if (auto at = static_cast<size_t>(added - 1); at < intros.size())
    reelBgAnimator->SetTrigger(isOn ? intros[at] : outros[at]);
}

void SlotMachine1063::SetReelEffectType(ReelEffectType type) {
  // Both groups get the type, so it still holds after a switch between them.
  normalReelEffect->type = expandReelEffect->type = type;
}

Ref<ReelEffect> SlotMachine1063::GetCurrentReelEffect() const {
  return normalReelGroup->object->IsActive() ? normalReelEffect : expandReelEffect;
}

void SlotMachine1063::KeepSpinning(bool isOn) {
  machineGroup.ForEachGroupHelper([isOn](ReelGroupHelper& reels) { reels.SetKeepSpinning(isOn); });
}

// --- a spin

void SlotMachine1063::ForceStop() {
  if (!isValidForceStop) return;
  // While the lion arrives or the extra coins land, a stop also asks to skip the result. The flag
  // is set before the base handles the stop.
  if (fuLionFeatureState == FuLionFeatureState::Intro ||
      fuLionFeatureState == FuLionFeatureState::ExtraDP)
    skipResult = true;
  Base::ForceStop();
}

void SlotMachine1063::ResetForceStop() {
  // Takes back what hurries or holds the reels: the flag, the ignored intervals, the time rate and
  // the endless spin. The notice goes out last, when the reels are back to normal.
  IsForceStop = false;
  machineGroup.ForEach([](MachineItem& item) {
    item.reelGroup()->ignoreInterval = false;
    item.ReelGroupHelper->SetTimeRateAll(1);
  });
  KeepSpinning(false);
  DisaptchForceStop();
}

Routine SlotMachine1063::SpinStartState() {
  // Both flags are armed for each spin. GetStateBeforeEnd uses up the first, and ForceStop does
  // nothing without the second.
  enablePostFeatureState = isValidForceStop = true;
  ResetMoreWildFeature();
  // Of the wilds that never flew, only a rise of the pot is still worth showing.
  std::erase_if(Info->PotDataQueue, [](const PotData& data) { return !data.isUpgrade; });
  // Not awaited, so the lion leaves while the new spin is already starting.
  if (Info->HasFuLion()) StartRoutine(OutroFuLionFeature());
  return Base::SpinStartState();
}

Routine SlotMachine1063::SpinStopState() {
  // The coin values must be on the strips before the base lets the reels stop.
  coinManager.SetReelstripCoinValue();
  SetReelEffectType(ReelEffectType::GENERAL);
  // The lion has precedence and its intro runs beside the stopping reels, while more wilds are
  // awaited so that the reels stop after the last one is placed. With neither, a free spin result
  // stops without the reel effect.
  if (Info->IsFuLionFeatureTrigger)
    StartRoutine(IntroFuLionFeature(true));
  else if (IsMoreWildFeatureReady() && !Info->IsFreespinStart)
    co_await PlayMoreWildFeature();
  else if (Info->IsFreespinResult())
    SetReelEffectType(ReelEffectType::NONE);
  co_await Base::SpinStopState();
}

Routine SlotMachine1063::SpinEndState() {
  // Undoes the NONE that SpinStopState may have set.
  SetReelEffectType(ReelEffectType::GENERAL);
  if (Info->IsFuLionFeatureTrigger)
    co_await ExtraDpFuLionFeature();
  else
    EndMoreWildFeature();
  co_await Base::SpinEndState();
}

Routine SlotMachine1063::ResultStartState() {
  // The base result comes first, and the lion pays after it.
  co_await Base::ResultStartState();
  if (Info->IsFuLionFeatureTrigger) co_await ResultFuLionFeature();
}

bool SlotMachine1063::ValidRepeatWinningLines() {
  return !Info->HasFuLion() && Base::ValidRepeatWinningLines();
}

std::string SlotMachine1063::GetStateBeforeEnd(const StateBeforeEndFlags& flags) {
  // The exchange lets the extra state run once per spin. The first call leads to PostFeatureState,
  // whose own call at its end then gets the state of the base; without clearing the flag it would
  // lead back to itself.
  return std::exchange(enablePostFeatureState, false) ? std::string(POST_FEATURE_STATE)
                                                      : Base::GetStateBeforeEnd(flags);
}

Routine SlotMachine1063::PostFeatureState() {
  // A mystery lion comes after the reels have stopped, so its three steps, which a normal lion
  // spreads over the states of the spin, run here in one go. The pot follows when that is done.
  if (Info->IsFuLionFeatureMysteryTrigger) {
    co_await IntroFuLionFeature(false);
    co_await ExtraDpFuLionFeature();
    co_await ResultFuLionFeature();
  }
  if (Info->IsPotTrigger) co_await PlayPotFeature();
  NextState(GetStateBeforeEnd());
}

// --- free games

Routine SlotMachine1063::FreespinStartState() {
  reelGroupHelper->SetVisualAllSymbols(SymbolVisualType::Idle);
  freeTransition->SetActive(true);
  co_await Seconds(freeTransitionTime);
  freeTransition->SetActive(false);
  jackpotHUD->WheelIntro();
  // Shows the free game type that the server has already chosen; the wheel does not decide it. The
  // cabinet changes after the wheel has ended.
  co_await wheelView->Play(WheelMode::Free, Info->FreeWheelIndex, false);
  co_await Base::FreespinStartState();
  wheelView->End();
  jackpotHUD->WheelOutro();
  ShowFreeGame();
}

// The saved symbols are those of the normal reels, so they go back only after the switch.
Routine SlotMachine1063::FreespinEndState() {
  // Holds back the flag during the base call, so that the base does not restore the symbols while
  // the taller reels are still in use. It is put back right after.
  bool restoresSymbols = std::exchange(saveSymbolsBeforeFreespins, false);
  co_await Base::FreespinEndState();
  saveSymbolsBeforeFreespins = restoresSymbols;
  jackpotHUD->ToNormal();
  // Closes the added rows before ShowBaseGame switches away from the taller reels.
  if (Info->IsExpandReel) ExpandReel(Info->ActiveRow, false);
  ResetMoreWildFeature();
  ShowBaseGame();
  // A lion of the last spin leaves with the free game, and not with the next spin.
  dimmedSymbolData.SetEnable(false);
  Info->IsFuLionFeatureTrigger = Info->IsFuLionFeatureMysteryTrigger = false;
  // Matches the intro that ShowFreeGame chose by the same type. Other types had none and get no
  // outro.
  if (Info->CurrentFreeGameType == FreeGameType::MoreWild)
    reelBgAnimator->SetTrigger(REEL_BG_ANIM_TRIGGER_MORE_WILD_OUTRO);
  else if (Info->CurrentFreeGameType == FreeGameType::MoreFuLion)
    reelBgAnimator->SetTrigger(REEL_BG_ANIM_TRIGGER_MORE_FULION_OUTRO);
  if (!restoresSymbols) co_return;
  // The reels go back before the symbols are loaded onto them.
  if (saveSymbolsWithReels) RestoreReelsBeforeFreeGames();
  LoadSymbols();
}

Routine SlotMachine1063::OpenFreespinPopup(std::string, int freeSpinCount) {
  // The name that the framework passes is ignored in favour of the machine's own popup.
  return OpenOwnPopup<FreeSpinPopup>(*this, POPUP_NAME_FREESPIN_1063)
      .OnInitialize(&FreeSpinPopup::Initialize, freeSpinCount, true, useVibrate,
                    muteBgmWhenFreeSpinPopupOpens)
      .SetBackgroundAlpha(0.5f)
      .WaitForClose();
}

Routine SlotMachine1063::OpenResultWinPopup() {
  return OpenOwnResultPopup(*this, POPUP_NAME_FREERESULT_1063, Info->TotalWinCoins)
      .SetBackgroundAlpha(0.5f)
      .WaitForClose();
}

// --- more wilds

bool SlotMachine1063::IsMoreWildFeatureReady() const {
  // A real trigger makes the draw unnecessary. Otherwise the draw may start a tease, at the
  // default rate in about one of five spins that get here.
  return Info->IsMoreWildFeatureTrigger || DrawAtMost(moreWildSignalRate);
}

void SlotMachine1063::ResetMoreWildFeature() {
  EndMoreWildFeature();
  // The added wilds lie over the reels as sticky symbols and would stay there into the next spin.
  reelGroupHelper->RemoveAllStickySymbols();
  if (moreWildCharacter->IsActive()) moreWildCharacter->Idle();
}

Routine SlotMachine1063::PlayMoreWildFeature() {
  isMoreWildFeaturePlaying = true;
  // Holds the reels turning through the intro and the placing of wilds. Both branches below reach
  // the line that lets them go.
  KeepSpinning(true);
  moreWildCharacter->Intro();
  co_await Seconds(moreWildIntroDelay);
  if (Info->IsMoreWildFeatureTrigger) {
    moreWildCharacter->Success();
    // The exchange yields the first delay once and the interval from then on, so the wait before
    // the first wild can differ from the waits between wilds.
    float delay = moreWildSymbolDelay;
    for (auto [column, row] : Info->MoreWildSymbolPositions) {
      co_await Seconds(std::exchange(delay, moreWildSymbolInterval));
      Vec3 at = Reels().GetSymbolPos(column, row);
      Reels().GetReel(column)->AddStickyMainSymbol(row, SlotMachineInfo1063::SYMBOL_ID_WILD, at.x,
                                                   at.y);
    }
    co_await Seconds(moreWildSymbolAfterDelay);
  } else {
    // The tease: the character has appeared, but no wild follows and the reels are released at
    // once.
    moreWildCharacter->Failure();
  }
  KeepSpinning(false);
}

// --- the pot

void SlotMachine1063::InitializePotFeature() {
  potTrails_ = {potTrailEffectTemplate, potTrailEffectPoolRoot, kTrails};
  // Listens to the normal group alone, so wilds on the taller reels of free games send nothing to
  // the pot.
  normalReelGroup->OnStateEnd.Add(this, &SlotMachine1063::CheckPotTrail);
  normalFuLionCharacter->PotLevel(Info->PotLevel);
  potTransition->SetActive(false);
}

void SlotMachine1063::CheckPotTrail(int reelIndex, ReelState state, Ref<BaseReel> reel) {
  // Wilds fly as a reel slows down. The first reel sends none, nor does a spin in which the lion
  // was triggered.
  if (state != ReelState::Slowdown || reelIndex == 0 || Info->IsFuLionFeatureTrigger) return;
  std::deque<PotData>& queue = Info->PotDataQueue;
  // Each wild takes the next entry of the queue, from the top row down. With two entries and three
  // wilds the third does not fly. Entries without a wild stay queued, and SpinStartState keeps the
  // upgrades among them.
  for (int row = 0; row < reel->mainSymbolsLength && !queue.empty(); ++row) {
    Ref<Symbol> symbol = reel->GetMainSymbol(row);
    if (!symbol->isWild) continue;
    TrailToPot(symbol->object->Position(), queue.front());
    queue.pop_front();
  }
}

void SlotMachine1063::TrailToPot(Vec3 startPosition, PotData potData) {
  Ref<MovableEffect> trail = potTrails_.Get();
  // Copies the data, because its entry leaves the queue right after the launch and long before the
  // trail lands.
  auto onState = [this, potData](MovableEffect::State state) {
    if (state != MovableEffect::State::EndEffect) return;
    if (potData.isUpgrade) {
      LogDebug("Pot Upgrade!!!!!!!!!!!!!!!!");
      normalFuLionCharacter->Upgrade();
      // Reads the level on landing, so the pot shows the value that Info has then, and not the one
      // at launch.
      normalFuLionCharacter->PotLevel(Info->PotLevel);
    }
    normalFuLionCharacter->PotEffect();
  };
  trail->Play(
      startPosition, normalFuLionCharacter->TrailPosition(),
      [this, trail] { potTrails_.Return(trail); }, onState);
}

Routine SlotMachine1063::PlayPotFeature() {
  co_await Seconds(potFeatureStartDelay);
  normalFuLionCharacter->PotBlust();
  // Runs beside the wait below, so the transition can appear before the wheel does. The handle is
  // kept to end it later.
  RoutineHandle transition = StartRoutine(PlayPotTransition());
  co_await Seconds(potFeatureTriggerDuration);
  jackpotHUD->WheelIntro();
  co_await wheelView->Play(WheelMode::Jackpot, Info->JackpotWheelIndex, false);
  const SpinResult& result = Info->SpinResult;
  jackpotHUD->Hit(result.JackpotGrade);
  co_await HitJackpot(result.JackpotGrade, result.WinCoinsJackpot, Info->TotalWinCoins);
  wheelView->End();
  // Stopped before the object is hidden, as a routine still in its delay would turn it on again.
  transition.Stop();
  potTransition->SetActive(false);
  jackpotHUD->WheelOutro();
  normalFuLionCharacter->Reset();
  // The burst has emptied the pot, so the character goes back to level 0 whatever level Info
  // holds.
  normalFuLionCharacter->PotLevel(0);
}

Routine SlotMachine1063::PlayPotTransition() {
  // Turned off first, so that turning it on after the delay takes effect even if it was left
  // active.
  potTransition->SetActive(false);
  co_await Seconds(potTransitionDelay);
  potTransition->SetActive(true);
}

Routine SlotMachine1063::HitJackpot(int grade, int64_t winCoins, int64_t totalWinCoins) {
  co_await WaitForSeconds(jackpotHitDelayTime, true);
  co_await OpenOwnPopup<JackpotPopup1063>(*this, POPUP_NAME_JACKPOT_1063)
      .OnInitialize(&JackpotPopup1063::Open, grade, winCoins)
      .SetBackgroundAlpha(0.5f)
      .WaitForClose();
  // The closing is reported before the coins count up, and the count starts only once the player
  // has closed the popup.
  DispatchJackpotClosed(winCoins, grade);
  co_await CountWinsToEnd(winCoins, totalWinCoins, winCoinDuration, WinGrade::None);
}

}  // namespace slots::s1063
