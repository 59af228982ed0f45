/*
 * Runs the spins of the machine by extending the framework's states and handing coins to the link
 * feature. SpinStartState empties the coin list, StopSpin fills it from the extras of the result,
 * and SpinStopState writes the values onto the stopping reels. While the reels turn, the
 * anticipation effect is judged from the strips. After the wins, GetStateBeforeEnd sends a coin
 * win either to the link feature or to the grand jackpot state. Free spins swap frame, music and
 * reel mode inside transitions on the way in and out.
 */
#include "slots/machines/1057/slot_machine_1057.h"

#include "slots/framework/reels/effects/reel_effect_symbol_trigger.h"
#include "slots/machines/1057/coin_symbol_1057.h"
#include "slots/machines/common/common.h"

namespace slots::s1057 {

using Visual = SymbolVisualType;

FIELDS(SlotMachine1057, machineAnimator, reelEffect, linkFeature, wildSymbolID, waitAnimationTime,
       shakeAnim, ui, spinEffectProbability, spinEffects, goodSignalAnim, goodSignalProbability,
       goodSignalStartDelay, goodSignalDuration, goodSignalForceStop, grandEffectAnim,
       baseGradeJackpotStateDelay, grandEffectBaseDuration, grandEffectLinkDuration, freeTransition,
       freeTransitionInDuration, freeTransitionOutDuration, linkFeatureStartDelayWithoutHit,
       linkFeatureHitDuration, linkTransition, linkTransitionDelay, linkTransitionInDuration,
       linkTransitionOutDuration, linkFeatureEndDelay, thunderEffectObject, thunderEffectRoot,
       jackpotCoinDurations, bgmRegular, bgmFree, bgmLink, coinAppearSFX, jackpotCoinAppearSFX,
       goodSignalSFX, linkIntroSFX, linkIntroTransitionSFX, linkOutroTransitionSFX,
       linkIntroVoiceSFX, sndLinkBell, linkLastHitSFX, directGrandJackpotSFX,
       freeOutroTransitionSFX, introVoiceSFX, resultVoiceSFX, wildSFX)
METHODS(SlotMachine1057, ShowRandomSpinEffect)

constexpr int kScatterPreset = 0, kCoinPreset = 1;

// GetStateBeforeEnd answers with names, so the states it can choose have to be registered under
// the same constants.
SlotMachine1057::SlotMachine1057() {
  AddState(LINK_FEATURE_START_STATE, &SlotMachine1057::LinkFeatureStartState);
  AddState(LINK_FEATURE_END_STATE, &SlotMachine1057::LinkFeatureEndState);
  AddState(BASE_GRAND_STATE, &SlotMachine1057::BaseGradeJackpotState);
  AddState(BASE_GRAND_END_STATE, &SlotMachine1057::BaseGradeJackpotEndState);
}

// --- set-up

void SlotMachine1057::OnSlotMachineStart() {
  // Kept so that SpinEndState can put the duration back after a spin in which it was changed.
  reelEffectDuration_ = reelEffect->GetPreset(kScatterPreset).duration;
  thunderPool_ = GameObjectPool<ThunderEffect1057>(thunderEffectObject, thunderEffectRoot, 3);
  reelGroup->OnStateStart.Add(this, &SlotMachine1057::OnReelStateStart);
  reelEffect->SetExternalJudgeEffectSuccess(
      std::bind_front(&SlotMachine1057::JudgeReelEffectSuccess, this));
  reelEffect->onReelEffecAppear.Add(this, &SlotMachine1057::ReelEffectStarted);
  reelEffect->onReelEffecDisappearDetail.Add(this, &SlotMachine1057::ReelEffectStopped);
  if (auto trigger = reelEffect->GetComponent<ReelEffectSymbolTrigger>())
    trigger->onSymbolAppeared.Add(this, &SlotMachine1057::OnReelEffectSymbolTriggerAppeared);
  ui->Setup(this);
  // Creates the coin manager, so it must precede the use of Coins() in the next line.
  linkFeature->Setup(this);
  // Gives the coins on the strips values before the first spin, when there is no result to take
  // them from.
  Coins().UpdateLinkSymbolValueToRandom(*reelGroup);
  SwitchReelGroup(ReelGroupType::Main);
}

void SlotMachine1057::SetupPopups() {
  Base::SetupPopups();
  PopupSystem::Instance().RemoveCachedPopup(POPUP_NAME_FREE);
  CacheOwnPopup<FreeSpinPopup>(*this, CUSTOM_POPUP_FREESPIN);
  CacheOwnPopup<LinkStartPopup1057>(*this, CUSTOM_POPUP_LINK);
  CacheOwnPopup<JackpotPopup1057>(*this, CUSTOM_POPUP_JACKPOT);
}

// When the machine is entered in the middle of free spins, the free frame and its music come with
// the transition instead of the regular music.
Routine SlotMachine1057::EnterState() {
  Play(introVoiceSFX);
  HideSpinEffects();
  if (Info->IsFreespin) {
    freeTransition->In([this] { ShowFreespinFrame(); });
    co_await Seconds(freeTransitionInDuration);
  } else {
    Play(bgmRegular);
  }
  co_await Base::EnterState();
}

void SlotMachine1057::SetSlotState(SlotState state) {
  machineAnimator->SetInteger("SlotState", static_cast<int>(state));
}

void SlotMachine1057::StopBGM() { SoundSystem::Instance().StopBGM(1); }

void SlotMachine1057::ShowRandomSpinEffect() {
  if (!spinEffects.empty() && DrawAtMost(spinEffectProbability))
    (*DrawOne(spinEffects))->SetActive(true);
}

void SlotMachine1057::HideSpinEffects() { SetShown(spinEffects, false); }

// --- spins

void SlotMachine1057::StartSpin() {
  if (currentReelGroupType == ReelGroupType::Main)
    Base::StartSpin();
  else if (CurrentState == LINK_FEATURE_END_STATE)
    SkipResult();
  else
    linkFeature->SkipSpin();
}

Routine SlotMachine1057::SpinStartState() {
  // ParsingExtras only adds coins, so without this those of the last spin would be mixed with the
  // new ones.
  Coins().Clear();
  Coins().UpdateLinkSymbolValueToRandom(*reelGroup);
  goodSignalAnim->object->SetActive(false);
  // The first free spin alone uses the Extra1 intervals; the next spin sets the default again.
  bool isFirstFreespin = Info->IsFreespin && Info->FreespinCurrentCount == 0;
  reelGroup->intervalType =
      isFirstFreespin ? ReelGroup::IntervalType::Extra1 : ReelGroup::IntervalType::Default;
  co_await Base::SpinStartState();
}

// ParsingExtras reads Info, so it comes after the base has been given the spin data. The jackpots
// are raised only if a jackpot coin is among the parsed ones.
void SlotMachine1057::StopSpin(const SpinData& spinData) {
  Base::StopSpin(spinData);
  ParsingExtras();
  if (std::ranges::any_of(Coins().Coins(), &CoinInfo::IsJackpot)) CacheLinkJackpotCoins();
  LogDebug("syms:\n{0}", Info->GetPrettySyms(3, 0));
}

// Reads groups of four numbers. The group 2, 7, 300, -1 is an ordinary coin worth 300 that lands
// in cell 7 on respin 2.
void SlotMachine1057::ParsingExtras() {
  auto groups = SpinExtras(*Info).Groups<EXTRA_LENGTH_PER_ITEM>(0);
  LogDebug("Parsing Extra. extrasCount: {0} coinInfoTotal: {1}", Info->GetExtrasCount(),
           groups.size());
  for (auto [spin, pos, value, jackpot] : groups) {
    // A group of four zeros marks the end, and whatever follows it is ignored. A coin of spin 0 in
    // cell 0 is still read, as its value is not zero.
    if (spin == 0 && pos == 0 && value == 0 && jackpot == 0) break;
    int kind = static_cast<int>(jackpot);
    // A grand jackpot gets the spin number -1 whatever its group says. It therefore never matches
    // a respin and is found by that number alone.
    Coins().AddLinkData(kind == kGrandCoin ? CoinManager1057::kGrandSpin : static_cast<int>(spin),
                        static_cast<int>(pos), value, kind);
  }
}

// No jackpot shows less than its coin pays, until that has been collected.
void SlotMachine1057::CacheLinkJackpotCoins() {
  // Works on a copy, so the final jackpots in Info stay as they came.
  std::vector<int64_t> jackpots = Info->finalJackpotCoins;
  for (const CoinInfo& coin : Coins().Coins()) RaiseJackpot(jackpots, coin.jackpot, coin.value);
  LogDebug("UpdateJackpotHUD,\n{0}\n{1}", LudraExtensions::ToEachString(Info->jackpotCoins, ", "),
           LudraExtensions::ToEachString(Info->finalJackpotCoins, ", "));
  DispatchChangeJackpotCoins(jackpots);
}

Routine SlotMachine1057::SpinStopState() {
  // Must come before the reels stop, so that they land with the values of this result and not with
  // random ones.
  Coins().SetCoinValueOnMainReelStopped();
  bool isGood = IsLinkTrigger() || Info->SpinResult.IsBigWin() || Info->IsFreespinStart;
  // The chance is drawn only for a good result, so the signal never promises something that does
  // not come.
  if (isGood && DrawAtMost(goodSignalProbability)) co_await GoodSignal();
  co_await Base::SpinStopState();
}

Routine SlotMachine1057::GoodSignal() {
  co_await WaitForSeconds(goodSignalStartDelay.Random());
  Play(goodSignalSFX);
  goodSignalAnim->object->SetActive(true);
  co_await Seconds(goodSignalDuration);
  // Either the signal stops all reels at once, or the lines below withdraw a forced stop made
  // earlier, so that the reels keep their intervals after the signal.
  if (goodSignalForceStop) co_return ForceStop();
  machineGroup.ForEachGroup([](ReelGroup& reels) { reels.ignoreInterval = false; });
  IsForceStop = false;
  if (!MachineUI) co_return;
  MachineUI->enableForceStop = false;
  MachineUI->UpdateButtons();
}

// Plays at most one coin sound per reel. A jackpot coin wins at once, even below an ordinary one,
// and several ordinary coins share a single sound. Coins count only while they show Etc1, the
// visual that CoinSymbol1057::Appear sets.
void SlotMachine1057::OnReelStateStart(int, ReelState state, Ref<BaseReel> reel) {
  if (state != ReelState::Bounce) return;
  Ref<SoundPlayer> sound;
  for (const Ref<Symbol>& symbol : MainSymbols(*reel)) {
    if (!symbol->isLink || symbol->GetVisual().visualType != Visual::Etc1) continue;
    if (CoinManager1057::IsJackpotValue(symbol->Value())) return Play(jackpotCoinAppearSFX);
    sound = coinAppearSFX;
  }
  Play(sound);
}

Routine SlotMachine1057::SpinEndState() {
  reelEffect->GetPreset(kScatterPreset).duration = reelEffectDuration_;
  co_await Base::SpinEndState();
}

// --- anticipation

bool SlotMachine1057::JudgeReelEffectSuccess(const ReelEffect::ActivatedEffect& effect) const {
  Ref<BaseReel> reel = reelGroup->GetReel(effect.ReelIndex);
  // Counts on the strip from the stop index on, not among the symbols on show, so the answer does
  // not depend on how far the reel has turned.
  auto countAtStop = [&](std::string_view id) {
    int count = 0;
    for (int row = 0; row < reel->mainSymbolsLength; ++row)
      count += reel->reelStrip.GetID(reel->StopIndexOnReelStrip + row) == id;
    return count;
  };
  bool isSuccess = false;
  if (effect.PresetIndex == kCoinPreset) {
    int coins = countAtStop(SYMBOL_COIN);
    bool isLast = effect.ReelIndex >= reelGroup->Column() - 1;
    // Before the last reel one coin is enough. On the last one, index 4 of five columns, the spin
    // must also have won the link feature, or a coin that completes nothing would pass as a
    // success.
    isSuccess = coins > 0 && (!isLast || IsLinkTrigger());
    LogDebug(isLast ? "reel success last. linkCount: {0} isSuccess: {1}"
                    : "reel success less 4. linkCount: {0} isSuccess: {1}",
             coins, isSuccess);
  } else if (effect.PresetIndex == kScatterPreset) {
    // A scatter counts only if the result really brings free spins, either new ones or extra ones.
    isSuccess = countAtStop(SYMBOL_SCATTER) > 0 && (Info->IsFreespinStart || Info->IsExtraSpin);
  }
  LogDebug("reel success. preset: {0} isSuccess: {1}", effect.PresetIndex, isSuccess);
  return isSuccess;
}

void SlotMachine1057::OnReelEffectSymbolTriggerAppeared(const ReelEffect::TriggeredInfo& info) {
  if (info.presetIndex != kScatterPreset) return;
  const ReelEffect::SymbolInfo& at = info.symbolInfo;
  reelGroup->GetReel(at.column)->GetMainSymbol(at.row)->SetVisual(Visual::Etc1, 0);
}

void SlotMachine1057::ReelEffectStarted(int preset, int reelIndex, Ref<BaseReel>) {
  LogDebug("ReelEffectStarted. preset: {0} reel: {1}", preset, reelIndex);
}
void SlotMachine1057::ReelEffectStopped(int preset, int reelIndex, Ref<SceneObject> effect) {
  LogDebug("ReelEffectStopped. preset: {0} reel: {1} effect: {2}", preset, reelIndex, effect->name);
}

// --- the result

// Whether any of the winning symbols fits.
bool SlotMachine1057::HitWinningSymbols(const std::function<bool(const Symbol&)>& fits,
                                        int visualIndex) {
  // Goes through all wins without stopping at the first match, since each fitting symbol needs its
  // visual. A symbol that is part of two wins is simply set twice.
  bool isFound = false;
  for (const SpinResult::WinInfo& win : Info->SpinResult.AllWins())
    for (int column = 0; column < std::ssize(win.hitSymbolPositions); ++column)
      for (int row : win.hitSymbolPositions[column]) {
        Ref<Symbol> symbol = reelGroup->GetReel(column)->GetMainSymbol(row);
        if (!fits(*symbol)) continue;
        symbol->SetVisual(Visual::Hit, visualIndex);
        isFound = true;
      }
  return isFound;
}

// Winning wilds play before the base shows the result; without one there is no delay.
Routine SlotMachine1057::ResultStartState() {
  if (HitWinningSymbols([this](const Symbol& symbol) { return symbol.id == wildSymbolID; }, 0)) {
    Play(wildSFX);
    co_await WaitForSeconds(waitAnimationTime);
  }
  co_await Base::ResultStartState();
}

Routine SlotMachine1057::HitNormalState() {
  if (HitWinningSymbols(&Symbol::isScatter, 1)) co_await WaitForSeconds(waitAnimationTime);
  co_await Base::HitNormalState();
}

// The base decides unless coins have won. The good signal is hidden here because both ways out
// leave the usual course of the spin.
std::string SlotMachine1057::GetStateBeforeEnd() {
  if (!IsLinkTrigger()) return Base::GetStateBeforeEnd();
  goodSignalAnim->object->SetActive(false);
  return std::string(Coins().IsBaseGrandJackpot() ? BASE_GRAND_STATE : LINK_FEATURE_START_STATE);
}

Routine SlotMachine1057::ResultEndState() {
  HideSpinEffects();
  co_await Base::ResultEndState();
}

// --- free spins

Routine SlotMachine1057::ScatterState() {
  StopRepeatWinningLines(true);
  ClearWinDisplay();
  for (const Ref<Symbol>& symbol : MainSymbols(*reelGroup))
    if (symbol->isScatter) symbol->SetVisual(Visual::Etc2, 1);
  co_await WaitForSeconds(scatterHitDelayTime, true);
  ShowDimPanel();
  HitScatterSymbols();
  co_await WaitForSeconds(scatterHitAnimationTime, true);
  NextState(GetStateAfterScatter());
}

void SlotMachine1057::HitScatterSymbols() {
  for (const Ref<Symbol>& symbol : MainSymbols(*reelGroup))
    if (symbol->isScatter) symbol->SetVisual(Visual::Hit, 1);
}

Routine SlotMachine1057::FreespinStartState() {
  co_await Base::FreespinStartState();
  // The frame is changed by the callback, at the moment the transition chooses, and not when this
  // state begins.
  freeTransition->In([this] { ShowFreespinFrame(); });
  co_await Seconds(freeTransitionInDuration);
}

void SlotMachine1057::ShowFreespinFrame() {
  SetSlotState(SlotState::Free);
  ui->FreespinStart();
  Play(bgmFree);
}

Routine SlotMachine1057::OpenFreespinPopup() {
  return OpenFreespinPopup(std::string(CUSTOM_POPUP_FREESPIN));
}
Routine SlotMachine1057::OpenFreespinPopup(std::string name, int freeSpinCount) {
  return OpenCountPopup(name, freeSpinCount).WaitForClose();
}

PopupObject<FreeSpinPopup> SlotMachine1057::OpenCountPopup(std::string_view name, int count) {
  return OpenOwnFreeSpinPopup(*this, name, count).SetBackgroundAlpha(0.75f);
}

// The win sounds have one set for free spins and one for all other modes. Machines without a win
// sound player skip this.
void SlotMachine1057::OnReelModeChanged(ReelMode mode) {
  if (!winSoundPlayer) return;
  winSoundPlayer->SelectJukeBox(mode == ReelMode::Free ? WINSOUND_FREE_INDEX
                                                       : WINSOUND_NORMAL_INDEX);
}

Routine SlotMachine1057::OpenResultWinPopup() {
  Play(resultVoiceSFX);
  return Base::OpenResultWinPopup();
}

// The result is shown while the free frame is still up. LeaveFreespins is handed to the
// transition, and the state moves on to the result end only after the transition's duration has
// passed.
Routine SlotMachine1057::FreespinEndState() {
  co_await ShowFreespinResult();
  Play(freeOutroTransitionSFX);
  freeTransition->Out([this] { LeaveFreespins(); });
  co_await Seconds(freeTransitionOutDuration);
  freeTransition->ExecuteTransition();
  NextState(SlotMachineState::RESULT_END);
}

void SlotMachine1057::LeaveFreespins() {
  SetReelMode(ReelMode::Regular);
  HideDimPanel();
  ClearWinDisplay();
  // Brings back the symbols from before the free spins, if the machine is set to save them; the
  // mode is regular by then.
  if (saveSymbolsBeforeFreespins) LoadSymbols();
  DispatchGameUiRaycast(true);
  SetSlotState(SlotState::Regular);
  ui->FreespinEnd();
  Play(bgmRegular);
}

}  // namespace slots::s1057
