// The machine's set-up, its features, reels and gauge. Its states are in source files of their own.
#include "slots/machines/1052/slot_machine_1052.h"

#include "engine/text/format.h"
#include "slots/framework/reels/reel_sound_player.h"
#include "slots/framework/reels/strips/reel_strip_feed.h"
#include "slots/machines/1052/anticipation_1052.h"
#include "slots/machines/1052/extra_info_1052.h"
#include "slots/machines/1052/link_feature_1052.h"
#include "slots/machines/1052/link_ui_1052.h"
#include "slots/machines/1052/popups_1052.h"
#include "slots/machines/1052/sticky_manager_1052.h"
#include "slots/machines/1052/super_bonus_1052.h"
#include "slots/machines/1052/super_free_feature_1052.h"
#include "slots/machines/common/common.h"

namespace slots::s1052 {

FIELDS(SlotMachine1052::FeatureObject, kind, root, spinPanel, HUD, bgmSound, winSoundIndex,
       OnAnimatorTrigger)
FIELDS(SlotMachine1052, featureObject, OnFeatureChange, linkFeature, superLinkFeature,
       superFreeFeature, stickyManager, linkSymbolManager, linkBottomUI, superBonusHUD, wheelBonus,
       reelEffect, feed, reelSoundPlayers, dimmedSymbolData, bgAnim, machineBGAnim, roots,
       stickyRoots, commonPoolRoot, wildMovableEffectRoot, shakeObject, wildMovableEffectRef,
       wheelResultTrailEffect, freeIntro, superFreeIntro, freeOutro, superFreeOutro, wheelIntro,
       scatterHitSound, wildTrailMoveSound, wildTrailEndSound, introPopupSound, reelEffectSound,
       reelEffectHitSound, reelEffectShakeSound, freeStartPopupSound, freeIntroSound,
       freeEndPopupSound, freeOutroSound, superFreeStartPopupSound, superFreeIntroSound,
       superFreeEndPopupSound, superFreeOutroSound, linkEndPopupSound, superLinkEndPopupSound,
       wheelBellSound, wheelIntroSound, jackpotTextAnimTime, jackpotPopupOpenDelayTime,
       jackpotPopupCloseDleayTime, freeStartTimeForEnter, superFreeStartWildDelayTime,
       linkResultCoinIntervalTime, linkOutTransitionDelayTime, defaultReelEffectDuration,
       shortReelEffetcDuration, tooltipAutoWaitTime, appearTime, freeIntroTime,
       freeIntroIntervalTime, wheelIntroTime, appearVisual, loopVisual)
METHODS(SlotMachine1052, ChangeFeatureState, OnSignalStart, OnSignalEnd, OnWheelFeatureChange,
        OnWheelGameStart)

namespace {
constexpr SymbolVisualType kRestingScatter = SymbolVisualType::Etc2;
constexpr int kWildTrails = 10;
}  // namespace

// Hiding touches the scene objects alone and leaves the music to StopBGM. Showing also raises the
// trigger and plays the music, and does so again if the feature is already shown.
void SlotMachine1052::FeatureObject::SetObject(bool enable) {
  SetShown(root, enable);
  SetShown(spinPanel, enable);
  SetShown(HUD, enable);
  if (!enable) return;
  // The enumerator's name is the trigger, so renaming a FeatureKind changes what both background
  // animators receive through SetBGAnimator.
  OnAnimatorTrigger(EnumName(kind));
  Play(bgmSound);
}

void SlotMachine1052::FeatureObject::PauseBGM(bool active) const {
  if (bgmSound) active ? bgmSound->Pause() : bgmSound->Resume();
}

// --- set-up

void SlotMachine1052::PostInitialize(const EnterData& enterData) {
  extraInfo = GetComponent<ExtraInfo1052>();
  extraInfo->Initialize();
  ResetGauge();
  linkSymbolManager->Initialize(enterData.direct_pays.value_or(DirectPayData()), extraInfo);
  OnTotalBetChange.Add(this, &SlotMachine1052::OnTotalBetChangeHandler);
  // Raised by hand once the handler is attached, so that the link values start from the current
  // bet. The link symbol manager must be initialized by then, since the handler calls it.
  OnTotalBetChange(GetCurrentTotalBet());
  InitWildMovalbeEffect();
  stickyManager->Initialize(linkSymbolManager, extraInfo);
  for (FeatureObject& objects : featureObject)
    objects.OnAnimatorTrigger.Add(this, &SlotMachine1052::SetBGAnimator);
  ListenToAnticipation(*reelEffect, this);
  Base::PostInitialize(enterData);
}

void SlotMachine1052::InitWildMovalbeEffect() {
  wildTrail_ = Coroutines(this);
  wildMovableEffectPool = EffectPool(wildMovableEffectRef, commonPoolRoot, kWildTrails);
}

void SlotMachine1052::ReelStripJumpToStartIndex(const EnterData& enterData) {
  LogDebug("ReelStripJumpToStartIndex");
  Base::ReelStripJumpToStartIndex(enterData);
  // A link game that is already under way keeps the reels as the base class has placed them. One
  // that is just starting gets regular reels, as an entry without a link game does.
  if (!Info->IsLinkRespin || Info->IsLinkRespinStart) InitializeRegularReels();
}

void SlotMachine1052::SetupPopups() {
  Base::SetupPopups();
  CacheOwnPopup<LinkStartPopup1052>(*this, LINK_START_POPUP);
  CacheOwnPopup<LinkResultPopup1052>(*this, LINK_RESULT_POPUP);
  CacheOwnPopup<FeaturePopup>(*this, LINK_END_POPUP);
  CacheOwnPopup<FreeSpinPopup>(*this, FREESPIN_START_POPUP);
  CacheOwnPopup<JackpotPopup1052>(*this, JACKPOT_POPUP);
  CacheOwnPopup<ResultWinPopup>(*this, FREESPIN_RESULT_POPUP);
  CacheOwnPopup<ExtraSpinPopup>(*this, FREESPIN_EXTRA_POPUP);
  CacheOwnPopup<SuperFreespinStartPopup1052>(*this, SUPER_FREESPIN_START_POPUP);
  CacheOwnPopup<ExtraSpinPopup>(*this, SUPER_FREESPIN_EXTRA_POPUP);
  CacheOwnPopup<ResultWinPopup>(*this, SUPER_FREESPIN_RESULT_POPUP);
  CacheOwnPopup<IntroPopup1052>(*this, INTRO_POPUP);
}

// --- features

bool SlotMachine1052::IsSuper() const { return extraInfo->IsSuperFreeFeature(); }

// Listeners run between the two assignments: prevFeature and FeatureState() both name the old
// feature, and the new one is the argument. From Normal to Wheel, prevFeature becomes Normal, the
// event carries Wheel, and featureState follows. The parameter is a copy because OnWheelGame
// passes prevFeature itself, which is overwritten here before the event.
void SlotMachine1052::SetFeatureState(FeatureKind kind) {
  if (kind == featureState) return;
  prevFeature = featureState;
  OnFeatureChange(kind);
  featureState = kind;
  LogDebug("FeatureState Changed = {0} -> {1}", prevFeature, kind);
}

// Works from prevFeature, which SetFeatureState sets just before it raises the event, so a call
// from elsewhere could hide the wrong objects. The old feature is hidden before the new one is
// shown; an object listed under both ends up visible.
void SlotMachine1052::ChangeFeatureState(FeatureKind kind) {
  if (prevFeature != FeatureKind::None)
    ObjectsOf(prevFeature).SetObject(false);
  else if (kind == FeatureKind::None)
    LogInfo(
        Format("Prev Feature & Cur Feature is same state :: prev {0}, cur {1}", prevFeature, kind));
  if (kind == FeatureKind::None) return;

  ChangeReelSoundPlayer(kind);
  ObjectsOf(kind).SetObject(true);
  SelectWinSounds(*this, ObjectsOf(kind).WinSoundIndex());

  if (kind == FeatureKind::Normal && !extraInfo->restoreSymbols.empty()) {
    LogDebug("restoreSymbols :  " + LudraExtensions::ToEachString(extraInfo->restoreSymbols, ", "));
    MainMachine()->ChangeSymbols(extraInfo->restoreSymbols);
  } else if (kind == FeatureKind::SuperFree) {
    StopRepeatWinningLinkAndSetVisual();
    // True when coming straight from the base game. The wheel does not break this: OnWheelGame
    // goes back to Normal, so prevFeature is Normal again when the intro sets SuperFree. On entry
    // into running super free spins prevFeature is None, which gives false.
    superFreeFeature->OnStart(prevFeature == FeatureKind::Normal);
    UseAverageBet();
  }
  dimmedSymbolData.SetEnable(!IsLinkKind(kind));
}

// The average bet is set before the two dispatches, which read the bet and jackpots in force. An
// average of 0 is not set, but the displays are still refreshed. PlaySuperFreeOutro reverses this
// with ClearAverageBet.
void SlotMachine1052::UseAverageBet() {
  if (extraInfo->AvarageBet > 0) SetAverageBet(extraInfo->AvarageBet);
  DispatchChangeTotalBet(GetCurrentTotalBet());
  DispatchChangeJackpotCoins(Info->GetSuggestFinalJackpotCoins());
}

// Features other than these two keep whichever player was on: going from Normal to SuperFree, the
// base game's player stays enabled.
void SlotMachine1052::ChangeReelSoundPlayer(FeatureKind kind) {
  if (kind != FeatureKind::Normal && kind != FeatureKind::Free) return;
  reelSoundPlayers.at(0)->SetEnabled(kind == FeatureKind::Normal);
  reelSoundPlayers.at(1)->SetEnabled(kind == FeatureKind::Free);
}

void SlotMachine1052::SetBGAnimator(const std::string& trigger) {
  bgAnim->SetTrigger(trigger);
  machineBGAnim->SetTrigger(trigger);
}

// --- bets and jackpots

void SlotMachine1052::OnTotalBetChangeHandler(int64_t totalBet) {
  linkSymbolManager->TotalBetChangeUpdateInfo(totalBet);
  // The exchange stores the new index and returns the old one. Going from index 2 to 3 compares 2
  // with 3 and continues; another message for index 3 compares 3 with 3 and leaves the sticky
  // symbols and win lines alone.
  if (std::exchange(currentTotalBetIndex, Info->TotalBetIndex) == Info->TotalBetIndex) return;
  stickyManager->OnTotalBetChanged();
  StopRepeatWinningLines(true);
}

// Like the bet buttons, only between spins: a bet answer replaces the extras that are being shown.
void SlotMachine1052::OnTotalBetRequestMap(int index) {
  if (index >= 0 && index < Info->GetTotalBetCount())
    OnTotalBetButtonClicked(Info->GetTotalBet(index));
}

// The answer of a fixed link has the jackpots after the win already.
void SlotMachine1052::DispatchChangeJackpotCoins(const std::vector<int64_t>& jackpots, bool reset) {
  cachedJackpotCoins = jackpots;
  if (info1052->IsFixedLink) {
    std::vector<int64_t> won = extraInfo->GetJackpotList(static_cast<int>(jackpots.size()));
    // Raises a shown value to at least what was won: with 500 in the answer and 900 won it shows
    // 900, while a won entry of 0 leaves the 500. The won list must not be longer than jackpots,
    // as it indexes the copy.
    for (size_t i = 0; i < won.size(); ++i)
      cachedJackpotCoins[i] = std::max(cachedJackpotCoins[i], won[i]);
  }
  Base::DispatchChangeJackpotCoins(cachedJackpotCoins, reset);
}

// The cast turns a negative index into a huge one, so the size check covers both ends. With 9000
// and 500 cached, value 0 at index 1 gives 500, value 200 stays 200, and value 0 past the end
// stays 0.
int64_t SlotMachine1052::GetCachedJackpotCoins(int grade, int64_t value) const {
  auto index = static_cast<size_t>(JackpotIndex(grade));
  return value == 0 && index < cachedJackpotCoins.size() ? cachedJackpotCoins[index] : value;
}

// --- symbols and reels

void SlotMachine1052::SetInitializeSymbol() {
  if (featureState != FeatureKind::Normal && featureState != FeatureKind::Free) return;
  for (const Ref<Symbol>& symbol : MainSymbols(*reelGroup)) {
    if (symbol->isLink) symbol->SetVisual(loopVisual);
    if (symbol->isScatter) symbol->SetVisual(kRestingScatter);
  }
}

void SlotMachine1052::InitializeRegularReels() {
  InitializeEachReel(*reelGroup);
  // This goes through the class and not through the reel group, so it has to run before the
  // substitutes are added below, or it would take them away again.
  Symbol::RemoveAllSubstituteVisualsAtGlobal();
  for (const Ref<Symbol>& symbol : MainSymbols(*reelGroup, true)) {
    // From here on Idle stands for the loop visual on this symbol. The final call, which sets all
    // symbols to Idle, depends on that and so must come after the substitutes.
    if (symbol->isLink && !linkSymbolManager->IsWheelSymbol(symbol->id))
      symbol->AddSubstituteVisual(SymbolVisualType::Idle, 0, loopVisual, 0);
    if (symbol->isScatter) symbol->SetVisual(kRestingScatter);
  }
  ReelGroupHelper(reelGroup).SetVisualAllSymbols(SymbolVisualType::Idle);
}

void SlotMachine1052::UpdateMainReelStrips() {
  feed->Feed(Info->GetReels());
  JumpStripsAtRandom(*reelGroup, 1);
}

std::vector<std::string> SlotMachine1052::GetCurrentSymbolList() const {
  if (featureState != FeatureKind::Normal) return {};
  return VisibleSymbolIds(*reelGroup, true);
}

void SlotMachine1052::StopRepeatWinningLinkAndSetVisual() {
  StopRepeatWinningLines(true);
  machineGroup.ForEachPayline([](PaylinesHelper& paylines) { paylines.Clear(); });
  for (const Ref<Symbol>& symbol : MainSymbols(*reelGroup))
    symbol->SetVisual(SymbolVisualType::Idle);
}

void SlotMachine1052::OnReelStateEnd(int reelIndex, ReelState state, Ref<BaseReel> reel) {
  if (state != ReelState::Slowdown) return;
  for (int row = 0; row < reel->mainSymbolsLength; ++row)
    if (Ref<Symbol> symbol = reel->GetMainSymbol(row); symbol->isLink)
      StartRoutine(SetVisualAppear(reel, symbol, reelIndex, row));
  if (reelIndex == reelGroup->Column() - 1 && reelEffectSound->IsInPlay())
    StopSounds({reelEffectSound, reelEffectShakeSound});
}

// Landings overlap, and the next spin must wait for the last of them.
Routine SlotMachine1052::SetVisualAppear(Ref<BaseReel> reel, Ref<Symbol> symbol, int reelIndex,
                                         int row) {
  symbol->SetVisual(appearVisual);
  stickyManager->OnUpdateAppearSymbol(symbol);
  ++landingSymbols_;
  try {
    co_await WaitForSeconds(appearTime);
    co_await stickyManager->OnSticky(reel, reelIndex, row, false);
  } catch (...) {
    // Without this a failed landing would leave the count above zero, and IdleState, which waits
    // for isAppearEnd, would not go on.
    --landingSymbols_;
    throw;
  }
  --landingSymbols_;
}

bool SlotMachine1052::IsAppearWildBonus() const {
  return std::ranges::any_of(MainSymbols(*reelGroup),
                             [](const Ref<Symbol>& each) { return each->isWild; });
}

void SlotMachine1052::HitScatterSymbols() {
  machineGroup.ForEachGroupHelper([](ReelGroupHelper& reels) { reels.HitScatterSymbols(); });
  Play(scatterHitSound);
}

// --- anticipation

void SlotMachine1052::OnInitializeReelEffectDuration() { SetAnticipationTimes(*reelEffect, 0, 0); }

void SlotMachine1052::ResetReelEffectDuration() {
  SetAnticipationTimes(*reelEffect, reelEffectDuration, defaultReelEffectDuration);
}

void SlotMachine1052::SetReelEffectDuration() {
  for (int reelIndex = 0; reelIndex < reelGroup->Column(); ++reelIndex)
    SetReelEffectDuration(reelIndex);
}

// A reel whose cells are all taken can add nothing, and keeps the player waiting less.
void SlotMachine1052::SetReelEffectDuration(int reelIndex) {
  // With three rows, three stuck symbols make the reel full and give the short time, by default
  // 0.5 seconds; two give 1.9.
  bool isFull = std::ssize(reelGroup->GetReel(reelIndex)->stickySymbols) == reelGroup->Row();
  SetLinkAnticipationTime(*reelEffect, reelIndex,
                          isFull ? shortReelEffetcDuration : defaultReelEffectDuration);
}

void SlotMachine1052::OnSymbolAppeared(const ReelEffect::TriggeredInfo& info) {
  ShowCountedSymbol(*reelGroup, info, appearVisual, reelEffectSound, reelEffectHitSound);
}

void SlotMachine1052::OnReelEffectAppear(int presetIndex, int, Ref<BaseReel>) {
  if (IsSignalOn) return reelEffect->HideAll(true);
  if (presetIndex == kScatterPreset) SetShown(shakeObject, true);
  // An effect on a later reel joins the sound that is already running and does not restart it.
  // OnReelStateEnd stops both sounds when the last reel lands.
  if (reelEffectSound->IsInPlay()) return;
  Play(reelEffectShakeSound);
  Play(reelEffectSound);
}

// The flag holds SpinPreStopState until OnSignalEnd clears it, and the zero times take the
// anticipation out of the stop that follows.
void SlotMachine1052::OnSignalStart() {
  IsSignalOn = true;
  OnInitializeReelEffectDuration();
}

// --- the gauge and the wheel

void SlotMachine1052::ResetGauge() {
  superBonusHUD->SetGaugeImmediately(extraInfo->CurrentBonusPoint, extraInfo->SuperFreeBonusPoint);
}

void SlotMachine1052::UpdateHUD() {
  // A negative wedge means that no wheel result is held, and the wheel icon is shown. From 0 up,
  // the super icon for that wedge replaces it.
  int wedge = extraInfo->WheelOuterIndex;
  if (wedge >= 0) superBonusHUD->SuperIconUpdate(wedge, extraInfo->WheelInnerIndex);
  superBonusHUD->SetWheelIconActive(wedge < 0);
}

void SlotMachine1052::OnWildTrail() {
  if (!extraInfo->IsBonusPointIncreased() && !IsAppearWildBonus()) return;
  int goal = extraInfo->SuperFreeBonusPoint;
  wildTrail_.Clear();
  // The gauge waits for the trails. With a goal of 100 and 40 points it goes to 40; once super
  // free spins are won it goes to 100, whatever the current points say. Nothing awaits the
  // sequence, so the spin carries on meanwhile.
  wildTrail_.Add(TrailWildBonuses())
      .Add(superBonusHUD->WaitForSetGauge(IsSuper() ? goal : extraInfo->CurrentBonusPoint, goal))
      .Sequence();
}

Routine SlotMachine1052::TrailWildBonuses() {
  LogDebug("TrailWildBonuses - Start");
  // The callback holds a copy of this, so both must share one state. A trail that ends sets it and
  // plays the end sound, but one is enough for the wait below: with three wilds the gauge starts
  // at the first arrival.
  Completion<> arrived;
  auto onState = [this, arrived](MovableEffect::State state) {
    if (state != MovableEffect::State::EndEffect) return;
    arrived.Set();
    Play(wildTrailEndSound);
  };
  for (const Ref<Symbol>& symbol : MainSymbols(*reelGroup)) {
    if (!symbol->isWild) continue;
    Ref<MovableEffect> trail = wildMovableEffectPool.Get();
    trail->object->SetParent(wildMovableEffectRoot);
    symbol->SetVisual(SymbolVisualType::Etc1);
    Play(wildTrailMoveSound);
    // Runs when the trail is done, by which time the machine may be gone or inactive; the pool is
    // then left alone.
    auto putBack = [machine = Ref<SlotMachine1052>(this), trail] {
      if (machine && machine->IsActive()) machine->wildMovableEffectPool.Return(trail);
    };
    trail->Play(symbol->object->Position(), superBonusHUD->GetBonusIconPosition(), putBack,
                onState);
  }
  // With no wild in view no trail was started, and nothing would complete the wait.
  if (IsAppearWildBonus()) co_await arrived.Wait();
  LogDebug("TrailWildBonuses - End");
}

// The intro's animation calls OnWheelFeatureChange and OnWheelGameStart.
Routine SlotMachine1052::OnWheelFeature() {
  isWheelGameEnd = false;
  LogDebug("OnWheelFeature Started");
  DispatchEnableAutoSpinButton(false);
  DispatchEnableSpinButton(false);
  co_await superBonusHUD->OnWheel();
  wheelIntro->SetActive(true);
  Play(wheelIntroSound);
  // The intro's animation starts OnWheelGame, which sets the flag as its last step. The flag is
  // cleared at the top, before the animation can run. If the animation did not start the game,
  // this wait would not end.
  co_await Until([this] { return isWheelGameEnd; });
  if (autoSpin) co_await WaitForSeconds(tooltipAutoWaitTime);
}

Routine SlotMachine1052::OnWheelGame() {
  wheelBonus->object->SetActive(true);
  superBonusHUD->SetWheelIconActive(false);
  std::function<void()> resultTrail = [this] { OnWheelResultTrail(); };
  co_await wheelBonus->OnPlay(extraInfo->WheelInnerIndex, extraInfo->WheelOuterIndex, resultTrail,
                              holdType == HoldType::Off);
  // Returns to the feature from which the wheel was entered; prevFeature then becomes Wheel.
  SetFeatureState(prevFeature);
  co_await superBonusHUD->OnReel();
  superBonusHUD->SuperIconUpdate(extraInfo->WheelOuterIndex, extraInfo->WheelInnerIndex);
  isWheelGameEnd = true;
}

void SlotMachine1052::OnWheelResultTrail() {
  Ref<SceneObject> trail = wheelResultTrailEffect->object;
  trail->SetActive(true);
  wheelResultTrailEffect->Play(Vec3(), superBonusHUD->GetSuperIconPosition(),
                               [trail] { SetShown(trail, false); });
}

}  // namespace slots::s1052
