/*
 * Drives the machine through entry, spins, results and free spins, and hands over to the pick game
 * or the link feature when a spin has brought one. The extras of the answer are parsed as the stop
 * begins; nudges, picks and link coins go into stores that later states look at and use up.
 * GetStateBeforeEnd reads what is left to choose the next state, so a feature must have used up
 * its own store before it asks again. Scenery and music follow the same states, and the
 * anticipation flags raised during landing are cleared as the spin ends.
 */
#include "slots/machines/1028/slot_machine_1028.h"

#include "engine/animation/skeleton.h"
#include "engine/ui/particle_system.h"
#include "slots/framework/reels/effects/reel_effect_symbol_trigger.h"
#include "slots/machines/common/common.h"

namespace slots::s1028 {

using Visual = SymbolVisualType;

FIELDS(SlotMachine1028, pot, potGrow, potBonus, wildCollector, freeLeaf, freeSpinResultDelay,
       delayBeforeLink, delayNudgeBigwin, delayFreeSpinEnd, potEndDelay, dimScatter, dimLink,
       dimWaitLink, bgAnimator, bgLinkPtcs, machineAnimator, lanterns, lanternsPtcs,
       PlayLinkSymbolLoopDelay, linkgSpineAccDuration, longSpinAfterDelay, expandAimDuration,
       expandTotalDuration, expandMoveDuration, expandMoveInterval, expandMoveCurve, linkIntroPopup,
       linkFeature, linkFeatureStartDelayWithoutHit, linkFeatureHitDuration,
       linkFeatureInitDuration, linkFeatureEndDelay, nudgeDuration, nudgeCurve,
       nudgeStartEffectSpawner, nudgeEndEffectSpawner, collectWildPreDelay, addWilsAnim,
       addWilsSpinDelay, addWilsAnimDelay, addWilsAnimDuration, addWilsSpinTimeRate,
       addWilsSpinTimeRateDuration, addWilsSpinAccelCurve, scatterAppearDuration, bgmRegular,
       bgmFree, bgmPot, bgmLink, sndScatterHitJing, sndScatterAppear, sndLinkAppearArr,
       sndStackwildAppeared, sndStackwildNudge, sndPotIntro, sndLinkIntro1, sndLinkIntro2,
       sndReelEffectLink, sndReelEffectScatter, sndFreeSpinTransition, sndNudgeLaugh, sndWildExpand,
       sndAddWilds, sndLinkBell)

// The extras go on with the nudges, then the picks or the link symbols, as far as the type has any.
constexpr int kExtraPotLevel = 0, kExtraPotValue = 1, kExtraFeatureType = 2;

// The names registered here are the ones that GetStateBeforeEnd and NextState hand out, so a new
// feature state needs its entry here as well.
SlotMachine1028::SlotMachine1028() {
  AddState(STATE_POT_BONUS, &SlotMachine1028::PotBonusState);
  AddState(STATE_LINK_FEATURE_START, &SlotMachine1028::LinkFeatureStartState);
  AddState(STATE_LINK_FEATURE_END, &SlotMachine1028::LinkFeatureEndState);
}

// --- set-up

void SlotMachine1028::OnSlotMachineAwake() {
  // Coin visuals reach the machine through this class-wide pointer rather than a field of their
  // own, so it is set in Awake, ahead of the work in OnSlotMachineStart.
  CoinVisual1028::slotMachine() = this;
  CacheOwnPopup<FreeSpinPopup>(*this, POPUP_NAME_FREE_1028);
  CacheOwnPopup<ExtraSpinPopup>(*this, POPUP_NAME_EXTRA_1028);
}

void SlotMachine1028::OnSlotMachineStart() {
  addWilsAnim->SetActive(false);
  SetSceneryBool("Free", false);
  SetSceneryBool("Link", false);
  linkFeature->Setup(this);
  Coins().UpdateLinkSymbolValue(*reelGroup);

  // The children are searched once. An effect, trigger or changer that is added under the machine
  // later gets no handler from here.
  for (auto effect : object->GetComponentsInChildren<ReelEffect>()) {
    effect->onReelEffecAppear.Add(this, &SlotMachine1028::ReelEffectStarted);
    effect->onReelEffecDisappearDetail.Add(this, &SlotMachine1028::ReelEffectStopped);
  }
  for (auto trigger : object->GetComponentsInChildren<ReelEffectSymbolTrigger>())
    trigger->onSymbolAppeared.Add(this, &SlotMachine1028::OnSymbolAppearedHander);
  for (auto changer : object->GetComponentsInChildren<ReelSymbolVisualChanger>())
    changer->OnExecuteEvent.Add(this, &SlotMachine1028::OnReelSymbolVisualChanger);
}

Routine SlotMachine1028::EnterState() {
  // On entry the extras may be missing, so they are tested instead of required; without them level
  // and value keep what they had, 0 at first. They are read before pot->Setup, which is given this
  // machine.
  if (Extras extras = SpinExtras(*Info); extras.Has(kExtraPotValue)) {
    PotLevel = extras.Int(kExtraPotLevel);
    PotValue = extras.At(kExtraPotValue);
  }
  pot->Setup(this);
  paylinesHelper->OnPaylineDrawAllEvent.Add(this, &SlotMachine1028::OnPaylineDrawAllEvent);
  reelGroup->OnStateEnd.Add(this, &SlotMachine1028::OnReelStateEndHandler);
  SwitchReelGroup(ReelGroupType::Main);
  TurnOffLanterns();
  // Look, music and reel interval all come from IsFreespin, so a player who enters in the middle
  // of free spins gets the free-spin setting without passing through FreespinStartState.
  SetFreeLook(Info->IsFreespin);
  PlayBGM(Info->IsFreespin ? bgmFree : bgmRegular);
  reelGroup->intervalType =
      Info->IsFreespin ? ReelGroup::IntervalType::Extra1 : ReelGroup::IntervalType::Default;
  co_await Base::EnterState();
}

// --- the extras

bool SlotMachine1028::HasNudgeFeature() const {
  return featureType == FeatureType::Nudge || featureType == FeatureType::NudgeAndLink ||
         featureType == FeatureType::NudgeAndPotBonus;
}
bool SlotMachine1028::HasLinkFeature() const {
  return featureType == FeatureType::Link || featureType == FeatureType::NudgeAndLink;
}
bool SlotMachine1028::HasPotBonusFeature() const {
  return featureType == FeatureType::PotBonus || featureType == FeatureType::NudgeAndPotBonus;
}

// The first three extras are pot level, pot value and feature type; what follows depends on the
// type. On five reels the nudges fill indices 3 to 12, so rest moves from 3 to 13 and picks or
// coins are read from there. Without nudges they begin at 3. The nudges must therefore be parsed
// first.
void SlotMachine1028::ProcessingExtras() {
  Extras extras = SpinExtras(*Info);
  extras.Require(kExtraFeatureType + 1);
  PotLevel = extras.Int(kExtraPotLevel);
  PotValue = extras.At(kExtraPotValue);
  LogDebug("Pot level {0} ({1})", PotLevel, PotValue);
  featureType = GetFeatureType(extras);

  int rest = kExtraFeatureType + 1;
  if (HasNudgeFeature() && extras.Has(rest)) rest = GetNudgeValue(extras, rest);
  potBonusPickQueue.clear();
  if (HasPotBonusFeature())
    for (auto [grade] : extras.Groups<1>(rest)) potBonusPickQueue.push_back(grade);
  // A link coin takes four values: spin, symbol id, position and value. The id is turned into text
  // because symbol ids are strings throughout the machine.
  if (HasLinkFeature())
    for (auto [spin, id, pos, value] : extras.Groups<4>(rest))
      Coins().AddLinkData(static_cast<int>(spin), std::to_string(id), static_cast<int>(pos), value);
}

auto SlotMachine1028::GetFeatureType(const Extras& extras) const -> FeatureType {
  int64_t type = extras.At(kExtraFeatureType);
  // The range is checked before the cast: 5 is NudgeAndPotBonus, while 6 or -1 logs a warning and
  // becomes None, so that nothing after the type is read.
  if (type >= 0 && type <= static_cast<int>(FeatureType::NudgeAndPotBonus))
    return static_cast<FeatureType>(type);
  LogWarning(Format("!!!!!! Feature value Invalid !!!!!! '{0}'", type));
  return FeatureType::None;
}

// Reads a pair of direction and count for each reel. Direction 1 negates the count, a higher one
// keeps it, and 0 or less means no nudge but still uses up its two values. On reel 0 the pair 1, 2
// gives {0, -2} and the pair 2, 2 gives {0, 2}. If a pair is cut short, the loop stops and the
// index of that pair is returned.
int SlotMachine1028::GetNudgeValue(const Extras& extras, int first) {
  int at = first;
  for (int column = 0; column < reelGroup->Column(); ++column, at += 2) {
    if (!extras.Has(at + 1)) {
      LogError("Extras value invalid. Nudge feature must 10 values");
      break;
    }
    int64_t direction = extras.At(at);
    // The count is limited to the height of the reel in both directions, so a nudge cannot move a
    // reel further than its visible rows.
    int count = std::clamp(extras.Int(at + 1), -reelGroup->Row(), reelGroup->Row());
    if (direction >= 1) nudgeDataList.push_back({column, direction == 1 ? -count : count});
  }
  return at;
}

// --- scenery

Ref<DimPanel> SlotMachine1028::GetDim(DimType type) const {
  switch (type) {
    case DimType::Scatter: return dimScatter;
    case DimType::Link: return dimLink;
    case DimType::WaitLink: return dimWaitLink;
    default: return {};
  }
}
void SlotMachine1028::ShowDim(DimType type) {
  if (Ref<DimPanel> dim = GetDim(type)) dim->Show();
}
// Without a duration the panel's own hideDuration applies; the end of the link feature passes a
// value of its own.
void SlotMachine1028::HideDim(DimType type, std::optional<float> duration) {
  if (Ref<DimPanel> dim = GetDim(type)) dim->Hide(duration.value_or(dim->hideDuration));
}

// The old music is stopped first and the new one remembered, so one track runs at a time. Asking
// for the current track starts it afresh.
void SlotMachine1028::PlayBGM(Ref<SoundPlayer> bgm) {
  StopBGM();
  Play(currentBGM_ = bgm);
}
// The exchange empties currentBGM_. A second stop, as when PlayBGM follows StopBGM, therefore
// passes on an empty Ref.
void SlotMachine1028::StopBGM() { Stop(std::exchange(currentBGM_, {})); }

// The three animators share their parameter names, so a new name must exist in all of their
// controllers.
void SlotMachine1028::SetSceneryBool(std::string_view name, bool on) {
  for (Ref<Animator> animator : {potGrow, bgAnimator, machineAnimator}) animator->SetBool(name, on);
}

void SlotMachine1028::SetFreeLook(bool on) {
  SetSceneryBool("Free", on);
  pot->FreeMode(on);
  SelectWinSounds(*this, on ? 1 : 0);
}

// --- spins

void SlotMachine1028::StartSpin() {
  if (currentReelGroupType_ == ReelGroupType::Main)
    Base::StartSpin();
  else if (CurrentState == STATE_LINK_FEATURE_END)
    SkipResult();
  else
    linkFeature->StartSpin();
}

Routine SlotMachine1028::SpinStartState() {
  // The flag starts as true so that the first reel to land is examined at all; DetectScatterAppear
  // clears it at the first reel without a scatter.
  isScatterAppearInaRow_ = true;
  appearedScatterCount_ = 0;
  wildCollector->Clear();
  potBonusPickQueue.clear();
  Coins().UpdateLinkSymbolValue(*reelGroup);
  linkSymbolAppearedInfo_.clear();
  HideDim(DimType::Scatter);
  if (Info->IsFreespinStart) {
    co_await Seconds(addWilsSpinDelay);
    // Started but not awaited, so the wilds are added while the base state sets the reels going.
    StartRoutine(AddWildsToFreeSpin());
    PlayBGM(bgmFree);
    reelGroup->intervalType = ReelGroup::IntervalType::Extra1;
  }
  co_await Base::SpinStartState();
  // Holds the state until AddWildsToFreeSpin has cleared the flag. On other spins the flag is
  // already false and the wait passes.
  co_await While([this] { return isAddigWild_; });
}

void SlotMachine1028::StopSpin(const SpinData& spinData) {
  Base::StopSpin(spinData);
  LogDebug("!!!!! recv syms:\n{0}", Info->GetPrettySyms(3, 0));
}

Routine SlotMachine1028::SpinStopState() {
  // Parsing comes before the coin values and the base stop, because it fills the link data that
  // the coins show and the nudges that SpinEndState carries out.
  ProcessingExtras();
  Coins().SetCoinValueOnMainReelStopped();
  co_await Base::SpinStopState();
}

Routine SlotMachine1028::SpinEndState() {
  // The ramp of the first free spin may still be running. It is killed before the rate is set to
  // 1, or its next step would overwrite that.
  addWildsAcceleration_.Kill();
  machineGroup.ForEachGroupHelper([](ReelGroupHelper& reels) { reels.SetTimeRateAll(1); });
  if (waitingLink_ || waitingFree_) {
    StopLinkLongSpin();
    waitingFree_ = false;
    co_await WaitForSeconds(longSpinAfterDelay);
    // Lets the last scatter finish its appearance. With a scatterAppearDuration of 1 and a landing
    // 0.4 seconds ago, 0.6 seconds remain; if the time is already over, there is no wait.
    if (appearedScatterCount_ > 0)
      co_await Until(
          [this] { return Clock::Game() - latestScatterAppearTime_ >= scatterAppearDuration; });
  }
  bool isNudged = NudgeLongWilds();
  bool isExpanded = ExpandWilds();
  if (isNudged || isExpanded) {
    // Nudges and expansions run side by side in routines that nobody awaits, so the longer
    // duration stands for the end of both: 0.3 and 2 give 2 seconds. The wilds are collected after
    // it because only then are they in their final cells.
    co_await Seconds(std::max(isNudged ? nudgeDuration : 0, isExpanded ? expandTotalDuration : 0));
    co_await CollectExpandedOrNudgeWilds();
    if (Info->SpinResult.IsBigWin()) co_await Seconds(delayNudgeBigwin);
  }
  co_await Base::SpinEndState();
}

// --- the result

Routine SlotMachine1028::ResultStartState() {
  if (Coins().GetCount() > 0) co_await Seconds(delayBeforeLink);
  co_await Base::ResultStartState();
}

Routine SlotMachine1028::HitState() {
  co_await Base::HitState();
  ShowDimPanel();
}

void SlotMachine1028::OnPaylineDrawAllEvent() {
  // A big win leaves this sound out, and so does a spin that brings neither free spins nor extra
  // ones.
  if (!Info->SpinResult.IsBigWin() && (Info->IsFreespinStart || Info->IsExtraSpin))
    Play(sndScatterHitJing);
}

// Picks come before the link feature. Both features call this again when they are done:
// PotBonusState has emptied the queue by then, so the choice falls to the coins or to the base.
// Coins still counted after the link feature would start it over.
std::string SlotMachine1028::GetStateBeforeEnd() {
  if (!potBonusPickQueue.empty()) return std::string(STATE_POT_BONUS);
  if (Coins().GetCount() > 0) return std::string(STATE_LINK_FEATURE_START);
  return Base::GetStateBeforeEnd();
}

Routine SlotMachine1028::ResultEndState() {
  if (!wildCollector->HasMovingWilds()) pot->UpdatePotLevel(PotLevel);  // else their arrival does
  co_await Base::ResultEndState();
}

// --- free spins

bool SlotMachine1028::IsScatterSymbol(std::string_view id) {
  return id == SYMBOL_SCATTER || id == SYMBOL_SCATTER_WILD || id == SYMBOL_SCATTER_WILD_EX;
}

Routine SlotMachine1028::ScatterState() {
  // Extra spins are won while the free-spin music is playing, so it goes on for them.
  if (!Info->IsExtraSpin) StopBGM();
  co_await Base::ScatterState();
}

void SlotMachine1028::HitScatterSymbols() {
  // The count is also the number of reels from the left that had a scatter without a gap. With 3,
  // reels 0 to 2 light up and a scatter on reel 4 stays as it is.
  for (int column = 0; column < appearedScatterCount_; ++column)
    for (const Ref<Symbol>& symbol : MainSymbols(*reelGroup->GetReel(column), true))
      if (IsScatterSymbol(symbol->id)) symbol->SetVisual(Visual::Etc3);
}

Routine SlotMachine1028::FreespinStartState() {
  // SpinStartState resets the count on every spin, so the triggering one is kept for
  // FreespinEndState. A restart is left out, or its own scatters would replace those of the main
  // game.
  if (saveSymbolsBeforeFreespins && !Info->IsFreespinRestart)
    savedAppearedScatterCount_ = appearedScatterCount_;
  if (Info->IsFreespinRestart) DispatchWinCoins(0, 0, WinGrade::None, true);  // the base does not
  co_await Base::FreespinStartState();
  // The total goes back to 0 except in a restart that stacks its total, where the sum shown has to
  // carry on.
  if (!Info->IsFreespinRestart || !Info->IsStackedTotalWin) DispatchTotalWinCoins(0, 0);
  SetFreeLook(true);
  Play(sndFreeSpinTransition);
  freeLeaf->Play();
}

Routine SlotMachine1028::FreespinEndState() {
  StopBGM();
  co_await Base::FreespinEndState();
  Play(sndScatterHitJing);
  // Lights the scatters that started the free spins, on as many reels as were saved. The exchange
  // sets the number back to 0, so it cannot be used for a later round; with 0 nothing lights up.
  int reels = std::exchange(savedAppearedScatterCount_, 0);
  for (const ShownSymbol& shown : ShownSymbols(*reelGroup))
    if (shown.reelIndex < reels && (shown.symbol->isScatter || IsScatterSymbol(shown.symbol->id)))
      shown.symbol->SetVisual(shown.symbol->isScatter ? Visual::Etc3 : Visual::Hit);
  SetFreeLook(false);
  PlayBGM(bgmRegular);
  reelGroup->intervalType = ReelGroup::IntervalType::Default;
  co_await WaitForSeconds(delayFreeSpinEnd);
}

Routine SlotMachine1028::OpenFreespinPopup() {
  return OpenOwnFreeSpinPopup(*this, POPUP_NAME_FREE_1028, Info->FreespinTotalCount).WaitForClose();
}

Routine SlotMachine1028::OpenExtraSpinPopup() {
  return OpenOwnExtraSpinPopup(*this, POPUP_NAME_EXTRA_1028).WaitForClose();
}

// The machine goes on while the result popups close.
Routine SlotMachine1028::OpenResultWinPopup() {
  co_await Seconds(freeSpinResultDelay);
  co_await PopupSystem::Instance()
      .Open<ResultWinPopup>(commonAssets, POPUP_NAME_RESULT_WIN)
      .OnInitialize(&ResultWinPopup::Initialize, Info->TotalWinCoins, IsAutoClose(),
                    GetShareAction())
      .Cache()
      .WaitForStartClosing();
}

Routine SlotMachine1028::OpenResultLosePopup() {
  co_await Seconds(freeSpinResultDelay);
  co_await PopupSystem::Instance()
      .Open<ResultLosePopup>(commonAssets, POPUP_NAME_RESULT_LOSE)
      .OnInitialize(&ResultLosePopup::Initialize, Info->TotalWinCoins, IsAutoClose())
      .Cache()
      .WaitForStartClosing();
}

}  // namespace slots::s1028
