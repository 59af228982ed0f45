/*
 * Runs the spin states of a slot machine whose main reels wear one of three looks: normal, free or
 * link. The state overrides wrap the base machine's, and the handlers that EnterState hooks up add
 * anticipation, coin sounds and dimming while the reels move. currentReelType_ picks the music,
 * the backgrounds and the receiver of a spin, which is linkFeature on the link board and the base
 * machine otherwise. OnSlotMachineStart has to create coinManager before a spin can use it.
 */
#include "slots/machines/1031/slot_machine_1031.h"

#include "engine/animation/skeleton.h"
#include "slots/framework/reels/effects/reel_effect.h"
#include "slots/machines/common/common.h"

namespace slots::s1031 {

using Visual = SymbolVisualType;

FIELDS(SlotMachine1031, frameRoots, zoomInValue, zoomInEase, zoomOutValue, zoomOutEase, zoomTime,
       movePosY, startDelayTime, skull, skullSpine, mainBGAnimator, reelBG, particle,
       dimdReelAnimator, dimdNormalTextColor, dimdFreeTextColor, dimdBGAnimator, dimdBGOnDelayTime,
       scatterSymbolID, reelChangeTime, reelEffect, reelEffectWinStartDelayTime, linkEndDelayTime,
       dimdOffDelayTime, BGEffect, wildSymbolID, wildExpendStartDelayTime, wildExpendAccTime,
       wildEndTime, signalObject, coinSymbolID, linkFeature, linkFeatureSymbolPool,
       linkFeatureStartPopup, linkFeatureStartDelayTime, linkFeaturePopupStartDelayTime,
       twinkleDelayTime, regularBGM, freeBGM, linkBGM, linkPopupStartSound, wildNudgeSound,
       wildNudgeWinSound, signalSound, linkEndSound, scatterAccSound, scatterHitSound, linkAccSound,
       coinHitSound, coinAppearSound1, coinAppearSound3)
METHODS(SlotMachine1031, OnClickedBtn_LinkStart)

constexpr int kScatterPreset = 0;
constexpr int kSignalPercent = 60;

SlotMachine1031::SlotMachine1031() {
  AddState(LINK_FEATURE_STATE_START, &SlotMachine1031::LinkFeatureStateStart);
  AddState(LINK_FEATURE_STATE_END, &SlotMachine1031::LinkFeatureStateEnd);
}

void SlotMachine1031::OnSlotMachineStart() {
  coinManager = CoinManager1031(Info, reelGroup);
  coinManager->SetReelStripStartCoinValue();
}

Routine SlotMachine1031::EnterState() {
  // The environment and the handlers are in place before Base::EnterState runs, so an event raised
  // during it already finds them.
  ChangeReelModeEnv();
  for (Ref<SceneObject> hidden : {linkFeatureStartPopup, signalObject, BGEffect})
    hidden->SetActive(false);
  linkFeature->object->SetActive(false);
  linkFeatureStartPopup->GetComponentInChildren<PopupAutoCloser>(true)->onTimesUp.Add(this, [this] {
    if (IsAutoClose()) OnClickedBtn_LinkStart();
  });
  reelEffect->onReelEffecAppear.Add(this, &SlotMachine1031::OnReelEffectAppear);
  reelEffect->onReelEffecDisappearDetail.Add(this, &SlotMachine1031::OnReelEffectDisapperDetail);
  paylinesHelper->OnPaylineDrawAllEvent.Add(this, &SlotMachine1031::OnPaylineDrawAll);
  reelGroup->OnStateStart.Add(this, [this](int, ReelState state, Ref<BaseReel>) {
    // ShowSignal takes the UI away, and a reel entering Stop brings it back. The signal object is
    // still active then, because SpinEndState hides it later.
    if (state == ReelState::Stop && signalObject->IsActiveSelf())
      SetActiveUI(true, GameUIType::All, true);
  });
  reelGroup->OnStateEnd.Add(this, &SlotMachine1031::OnReelStateEnd);
  co_await Base::EnterState();
}

void SlotMachine1031::After(float seconds, std::function<void()> call) {
  Sequence::Create(this).AppendInterval(seconds).AppendCallback(std::move(call));
}

// --- the three environments

void SlotMachine1031::ChangeReelModeEnv() {
  if (CurrentReelMode == ReelMode::Free) {
    // In free spins a landing wild shows Etc4 in place of Appear. The swap is global, so the
    // regular branch has to take it back.
    Symbol::AddSubstituteVisualAtGlobal(wildSymbolID, {Visual::Appear, 0}, {Visual::Etc4, 0});
    SetCurrentReelType(ReelType::Free);
  } else if (CurrentReelMode == ReelMode::Regular) {
    UndoWildExpansion();
    Symbol::RemoveSubstituteVisualAtGlobal(wildSymbolID, {Visual::Appear, 0});
    SetCurrentReelType(ReelType::Normal);
  }
}

void SlotMachine1031::SetCurrentReelType(ReelType type) {
  ReelType previous = std::exchange(currentReelType_, type);
  DimBackground(false);
  // DefaultMax has no entry in the three-element array below, so it must leave here.
  if (type == ReelType::DefaultMax) return;
  // The order follows the enum: Normal gives idle, Free idle2 and Link idle3.
  std::string_view idle = std::array{"idle", "idle2", "idle3"}[static_cast<int>(type)];
  skull->SetTrigger(idle);
  particle->SetTrigger(idle);
  // The link board's music waits for its start popup to close, and CloseStartPopup plays it.
  if (type != ReelType::Link) {
    Play(type == ReelType::Free ? freeBGM : regularBGM);
    skullSpine->SetAnimation(0, idle, true);
  }
  for (int i = 0; i < std::ssize(reelBG); ++i) StartRoutine(FadeReelBG(i));
  // A trigger of the old type that has not fired yet must not pull the background back after the
  // new one.
  mainBGAnimator->ResetTrigger(EnumName(previous));
  mainBGAnimator->SetTrigger(EnumName(type));
  if (previous == ReelType::Link) StartRoutine(FlashBackground());
}

// Fades one background towards the type that is current. With Free chosen, index 1 fades to 1,
// while 0 and 2 fade to 0 and are switched off after half a second.
Routine SlotMachine1031::FadeReelBG(int index) {
  constexpr float kFadeTime = 0.5f;
  auto isCurrent = [&] { return index == static_cast<int>(currentReelType_); };
  if (isCurrent()) reelBG[index]->SetActive(true);
  FadeSpritesAndTexts(*reelBG[index], isCurrent() ? 1 : 0, kFadeTime);
  co_await Seconds(kFadeTime);
  // Asked afresh after the wait: if the type has changed meanwhile, this background may be in use
  // again and must then stay active.
  if (!isCurrent()) reelBG[index]->SetActive(false);
}

Routine SlotMachine1031::FlashBackground() {
  BGEffect->SetActive(true);
  Play(linkEndSound);
  co_await Seconds(1.5);
  BGEffect->SetActive(false);
}

void SlotMachine1031::DimBackground(bool on) { dimdBGAnimator->SetBool("bg_dimd_onoff", on); }

void SlotMachine1031::OnPaylineDrawAll() {
  bool isNormal = currentReelType_ == ReelType::Normal;
  dimdReelAnimator->SetTrigger(isNormal ? "normal" : "free");
  // The link board has no coins to tint here. On the main reels the tint lasts until
  // dimdSymbolList_ is reset.
  if (currentReelType_ == ReelType::Link) return;
  for (const ShownSymbol& coin : ShownSymbols(*reelGroup, coinSymbolID))
    dimdSymbolList_.Add(coin.symbol, isNormal ? dimdNormalTextColor : dimdFreeTextColor);
}

void SlotMachine1031::UndimReels() {
  dimdSymbolList_.Reset();
  dimdReelAnimator->SetTrigger("idle");
}

// --- spins

Routine SlotMachine1031::IdleState() {
  // Set again at each idle, which also undoes the Extra2 that ShowSignal leaves behind.
  reelGroup->intervalType =
      Info->IsFreespin ? ReelGroup::IntervalType::Extra1 : ReelGroup::IntervalType::Default;
  co_await Base::IdleState();
}

void SlotMachine1031::StartSpin() {
  currentReelType_ == ReelType::Link ? linkFeature->StartSpin(true) : Base::StartSpin();
}

Routine SlotMachine1031::SpinStartState() {
  // Counted before the first wait, so that RemoveExpansionLater of the last spin sees this one
  // begin.
  ++spinCount_;
  coinCountByIndex_ = {};
  isAppearTrigger_ = false;
  reelGroupHelper->SetVisualAllSymbols(Visual::Idle);
  UndimReels();
  if (dimdOffDelayTime > 0) co_await Seconds(dimdOffDelayTime);
  coinManager->SetReelStripStartCoinValue();
  co_await Base::SpinStartState();
  if (CurrentReelMode == ReelMode::Free && IsAppearFeatureAccInFreeSpin() &&
      DrawPercentBelow(kSignalPercent))
    co_await ShowSignal();
}

// A link feature qualifies by itself; otherwise it takes a win and two wilds anywhere on the grid.
// The grid holds numbers and the symbol id is a string, hence the projection.
bool SlotMachine1031::IsAppearFeatureAccInFreeSpin() const {
  auto wilds =
      std::ranges::count(Info->GetSyms(), wildSymbolID, [](int id) { return std::to_string(id); });
  return IsLinkFeatureState() || (Info->SpinResult.WinGrade != WinGrade::None && wilds >= 2);
}

Routine SlotMachine1031::ShowSignal() {
  reelGroup->intervalType = ReelGroup::IntervalType::Extra2;
  DispatchUseSpinUI(false);
  co_await Seconds(1);
  SetActiveUI(false, GameUIType::All, true);
  signalObject->SetActive(true);
  Play(signalSound);
}

void SlotMachine1031::StopSpin(const SpinData& spinData) {
  // A stop on the link board goes to linkFeature alone, so the coin and jackpot work below is for
  // the main reels.
  if (currentReelType_ == ReelType::Link) return linkFeature->StopSpin();
  Base::StopSpin(spinData);
  if (!IsLinkFeatureState()) return;
  coinManager->SetCoinInfo();
  // A copy is raised coin by coin and sent once at the end, so Info keeps its own numbers.
  std::vector<int64_t> jackpots = Info->jackpotCoins;
  std::vector<CoinInfo> coins = coinManager->GetJackpotCoinInfoList();
  for (const CoinInfo& coin : coins) RaiseJackpot(jackpots, coin.JackpotKind, coin.CoinValue);
  if (!coins.empty()) DispatchChangeJackpotCoins(jackpots);
}

Routine SlotMachine1031::SpinStopState() {
  bool hasCoins = coinManager->SetReelStripStopCoinValue();
  co_await Base::SpinStopState();
  if (!hasCoins) coinManager->SetReelStripStartCoinValue();
}

// Counts the coins of each row as the reels finish slowing down, and lets the fullest row that
// this reel added to choose the sound. If row 1 has two coins and a third lands there, most is 3
// and coinAppearSound3 plays; 1 or 2 gives coinAppearSound1, and a reel without coins is silent.
void SlotMachine1031::OnReelStateEnd(int, ReelState state, Ref<BaseReel> reel) {
  if (state != ReelState::Slowdown) return;
  int most = 0;
  for (int row = 0; row < kRows; ++row)
    if (reel->GetMainSymbol(row)->id == coinSymbolID)
      most = std::max(most, ++coinCountByIndex_[row]);
  if (most > 0) Play(most > 2 ? coinAppearSound3 : coinAppearSound1);
}

Routine SlotMachine1031::SpinEndState() {
  if (CurrentReelMode == ReelMode::Free && Info->SpinResult.WinGrade != WinGrade::None)
    co_await ExpandWilds();
  // The dimming stays on into free spins that are about to start and into a feature that pays.
  if (!Info->IsFreespinStart && Info->SpinResult.WinCoinsFeature <= 0) DimBackground(false);
  // Only the coins' anticipation zooms in, so only then is there something to zoom back.
  if (isAppearTrigger_) ZoomFrame(frameRoots, zoomOutValue, {}, zoomTime, zoomOutEase);
  signalObject->SetActive(false);
  co_await Base::SpinEndState();
}

// --- anticipation

void SlotMachine1031::OnReelEffectAppear(int preset, int reelIndex, Ref<BaseReel>) {
  After(dimdBGOnDelayTime, [this] { DimBackground(true); });
  if (preset == kScatterPreset) {
    After(0.5f, [this, reelIndex] {
      if (reelGroup->ignoreInterval) return;
      for (const ShownSymbol& shown : ShownSymbols(*reelGroup))
        if (shown.reelIndex < reelIndex && shown.symbol->isScatter)
          shown.symbol->SetVisual(Visual::Etc1);
    });
    return Play(scatterAccSound);
  }
  Play(linkAccSound);
  After(twinkleDelayTime, [this, preset, reelIndex] {
    // A coin preset watches one row, the one marked 1 in enabledRows; coins of other rows keep
    // still.
    int row = LudraExtensions::IndexOf(reelEffect->GetPreset(preset).enabledRows, 1);
    for (const ShownSymbol& coin : ShownSymbols(*reelGroup, coinSymbolID))
      if (coin.row == row && coin.reelIndex <= reelIndex) coin.symbol->SetVisual(Visual::Etc3, 1);
  });
  isAppearTrigger_ = true;
  After(startDelayTime,
        [this] { ZoomFrame(frameRoots, zoomInValue, movePosY, zoomTime, zoomInEase); });
}

void SlotMachine1031::OnReelEffectDisapperDetail(int preset, int reelIndex,
                                                 Ref<SceneObject> effect) {
  Ref<Animator> animator = effect->GetComponent<Animator>();
  if (!animator) return;
  std::vector<std::string> column =
      SlotMachineUtils::ConvertSymsToList(Info->GetSyms(), kColumns, kRows).at(reelIndex);
  // A scatter counts anywhere in the column. A coin must be in the preset's own row, and the
  // presets for rows start at 1, so preset 2 checks row 1.
  bool isSuccess = preset == kScatterPreset ? LudraExtensions::Contains(column, scatterSymbolID)
                                            : column.at(preset - 1) == coinSymbolID;
  if (!isSuccess) return animator->SetTrigger("fail");
  After(reelEffectWinStartDelayTime, [animator] { animator->SetTrigger("win"); });
}

// --- expanding wilds

Routine SlotMachine1031::ExpandWilds() {
  UndoWildExpansion();
  std::vector<ShownSymbol> wilds = ShownSymbols(*reelGroup, wildSymbolID);
  if (wilds.empty()) co_return;
  co_await Seconds(wildExpendStartDelayTime);
  for (const ShownSymbol& wild : wilds) wild.symbol->SetVisual(Visual::Etc1, wild.row);
  Play(wildNudgeSound);
  co_await Seconds(wildExpendAccTime);

  for (const ShownSymbol& wild : wilds) {
    wildExpandList_.push_back(wild.symbol);
    // From here on the ordinary visuals lead to the expanded ones: SpinStartState can set every
    // symbol to Idle and the wild still shows Etc2.
    wild.symbol->AddSubstituteVisual({Visual::Hit, 0}, {Visual::Etc3, wild.row});
    wild.symbol->AddSubstituteVisual({Visual::Idle, 0}, {Visual::Etc2, wild.row});
    wild.symbol->AddSubstituteVisual({Visual::Spin, 0}, {Visual::Etc2, wild.row});
    for (const ShownSymbol& other : ShownSymbols(*reelGroup)) {
      if (other.reelIndex != wild.reelIndex || other.row == wild.row) continue;
      other.symbol->SetVisualDelegate(wild.symbol);
      wildDelegateSymbols_.push_back(other.symbol);
    }
  }
  // Not awaited, or the spin could not end: the routine itself waits for the next one.
  StartRoutine(RemoveExpansionLater());
}

Routine SlotMachine1031::RemoveExpansionLater() {
  int spin = spinCount_;
  co_await Until([&] { return spinCount_ != spin || reelGroup->ignoreInterval; });
  // When a new spin ended the wait, the wilds stay a little longer while the reels start; when
  // ignoreInterval did, they go at once.
  if (spinCount_ != spin) co_await Seconds(wildEndTime);
  UndoWildExpansion();
}

void SlotMachine1031::UndoWildExpansion() {
  // Emptying each list as it is read makes a second call do nothing, which matters because there
  // are several callers.
  for (Ref<Symbol> symbol : std::exchange(wildDelegateSymbols_, {})) symbol->ClearVisualDelegate();
  for (Ref<Symbol> wild : std::exchange(wildExpandList_, {})) {
    // The substitutes go first; with them in place Idle would still show Etc2.
    wild->RemoveAllSubstituteVisuals();
    wild->SetVisual(Visual::Idle);
  }
}

// --- the result

Routine SlotMachine1031::ResultStartState() {
  if (!Info->IsFreespinStart) reelGroupHelper->SetVisualSymbolsByID(scatterSymbolID, Visual::Idle);
  co_await Base::ResultStartState();
}

Routine SlotMachine1031::HitState() {
  reelGroupHelper->SetVisualSymbolsByID(coinSymbolID, Visual::Idle, 1);
  co_await WaitForSeconds(hitDelayTime);
  ShowDimPanel();
  bool isBigWin = Info->SpinResult.IsBigWin();
  if (!isBigWin && !wildExpandList_.empty()) Play(wildNudgeWinSound);
  NextState(isBigWin ? SlotMachineState::HIT_BIGWIN : SlotMachineState::HIT_WIN);
}

std::string SlotMachine1031::GetStateBeforeEnd() {
  return IsLinkFeatureState() ? std::string(LINK_FEATURE_STATE_START) : Base::GetStateBeforeEnd();
}

// --- free spins

Routine SlotMachine1031::ScatterState() {
  reelGroupHelper->SetVisualSymbolsByID(coinSymbolID, Visual::Idle, 1);
  co_await Seconds(1);
  Play(scatterHitSound);
  co_await Base::ScatterState();
}

Routine SlotMachine1031::FreespinStartState() {
  co_await Base::FreespinStartState();
  ChangeReelModeEnv();
}

Routine SlotMachine1031::FreespinEndState() {
  co_await Base::FreespinEndState();
  ChangeReelModeEnv();
  UndimReels();
  Symbol::RemoveAllSubstituteVisualsAtGlobal();
}

}  // namespace slots::s1031
