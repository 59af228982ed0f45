/*
 * Drives the machine's states around a gauge that bonus symbols fill and a map stage that a full
 * gauge starts. During a result, BonusAppearState flies icons to the gauge beside the normal
 * states; GetStateBeforeEnd then turns to BonusMaxState if the gauge is full, which leads to
 * MapFeatureState and back to the base's flow. The spin's extras supply points, stage and prizes,
 * while myBonusCount_ keeps the gauge's position in slider units. Auto spin is paused for the
 * feature and resumed after it, with isAutoSpin_ as the memory.
 */
#include "slots/machines/1017/slot_machine_1017.h"

#include "engine/animation/skeleton.h"
#include "engine/ui/button.h"
#include "engine/ui/description.h"
#include "engine/ui/renderer.h"
#include "slots/machines/1017/map_feature_popup_1017.h"
#include "slots/machines/common/common.h"

namespace slots::s1017 {

FIELDS(SlotMachine1017, intro, introDimm, introWaitingTime, introFadeoutTime, introAnimation,
       wildSymbolTargetID, wildChangeTime, wildSymbolAppearTimeInFree, wildEffectReference,
       wildParticleReference, wildEffectPool, wildEndTime, bonusSlider, bonusPos,
       bonusIconReference, bonusIconPool, bonusIconRoot, bonusIconMoveDelay, bonusIntervalTime,
       bonusLayerOffset, bonusIconPosOffest, bonusSymbolID, bonusMaxCount, bonusGaugeStart,
       bonusLastGaugeLength, bonusFullEffectAnimator, bonusFreeMode, bonusButton,
       bonusFullEffectTime, bonusIntroTime, mapFeaturePopup, backgroundAnimator, shakeDuration,
       shakeStrength, shakeVibrato, shakeRandomness, bgObjectlist, shakeBgDuration, shakeBgStrength,
       shakeBgVibrato, shakeBgRandomness, normalBGM, freeBGM, wildAppearSound, wildDropSound,
       wildFrameSound, vikingSigSound, bonusSound, bonusGaugePullSound)
METHODS(SlotMachine1017, OnClickedBtn_MapFeature, OnReelEffectSymbolCanceled)

constexpr std::string_view kFreeSpinPopup = "FreeSpinPopup";

SlotMachine1017::SlotMachine1017() {
  AddState(STATE_BONUS_MAX, &SlotMachine1017::BonusMaxState);
  AddState(STATE_MAP_FEATURE, &SlotMachine1017::MapFeatureState);
}

int SlotMachine1017::GetExtraValueIndex(int index) const {
  if (!Info->IsValidExtra(index))
    LogInfo(Format("[slot1017] GetExtraValue index overflow : {0}", index));
  return SpinExtras(*Info).Int(index);
}

int64_t SlotMachine1017::GetExtraValueCoin(int index) const {
  return SpinExtras(*Info).At(index, 999999);
}

// --- entering and leaving

void SlotMachine1017::OnCreated() {
  Base::OnCreated();
  // Music asked for during the intro is held back until it is over; PlayIntro sets both delays to
  // 0 at the end so that later starts are immediate.
  normalBGM->delay = freeBGM->delay = introWaitingTime + introFadeoutTime;
  OnAutoSpin.Add(this, &SlotMachine1017::OnAutoSpinHandler);
}

Routine SlotMachine1017::EnterState() {
  // Before ChangeEnvReelMode, because SetupBonus hides bonusFreeMode; the other way round,
  // entering during free spins would lose it.
  SetupBonus();
  SetupWild();
  ChangeEnvReelMode(CurrentReelMode);
  co_await PlayIntro();
  co_await Base::EnterState();
}

Routine SlotMachine1017::PlayIntro() {
  co_await Seconds(0.3);
  intro->SetActive(true);
  introAnimation->SetAnimation(0, "intro", false);
  co_await Seconds(introWaitingTime);
  co_await Tween::Fade(introDimm, 0, introFadeoutTime);
  intro->SetActive(false);
  normalBGM->delay = freeBGM->delay = 0;
}

void SlotMachine1017::ChangeEnvReelMode(ReelMode mode) {
  bool isFree = mode == ReelMode::Free;
  bonusButton->SetActive(!isFree);
  // A trigger "Off" not yet consumed would otherwise send the background straight back after "On".
  if (isFree) backgroundAnimator->ResetTrigger("Off");
  backgroundAnimator->SetTrigger(isFree ? "On" : "Off");
  bonusFullEffectAnimator->object->SetActive(!isFree);
  bonusFreeMode->SetActive(isFree);
  // OpenFreespinPopup may have started this music already, and starting it again would cut it off.
  if (isFree && !freeBGM->IsInPlay()) freeBGM->Play();
}

// --- spins

Routine SlotMachine1017::IdleState() {
  // The map can be opened only between spins and without auto spin; SpinStartState locks the
  // button again.
  bonusButton->GetComponent<Button>()->interactable = !autoSpin;
  co_await Base::IdleState();
}

void SlotMachine1017::OnAutoSpinHandler(bool on) {
  if (!on) isAutoSpin_ = false;
  if (CurrentState == SlotMachineState::IDLE)
    bonusButton->GetComponent<Button>()->interactable = !on;
}

Routine SlotMachine1017::SpinStartState() {
  // A counter and not a flag, so that several routines can each wait for the next spin without
  // having to reset anything.
  ++spinsStarted_;
  isAutoSpin_ = autoSpin;
  bonusButton->GetComponent<Button>()->interactable = false;
  co_await Base::SpinStartState();
}

Routine SlotMachine1017::UntilNextSpin() {
  // Copied at the call: if it is 7, the wait ends as soon as SpinStartState makes it 8.
  int spins = spinsStarted_;
  co_await Until([this, spins] { return spinsStarted_ != spins; });
}

Routine SlotMachine1017::SpinEndState() {
  if (CurrentReelMode == ReelMode::Free) co_await ChangeWildSymbol();
  co_await Base::SpinEndState();
}

Routine SlotMachine1017::ResultStartState() {
  // Not awaited, so the icons fly while the result goes on; BonusMaxState checks
  // isDoneUpdateSlider_ to see whether the gauge has caught up.
  if (SpinExtras(*Info).At(EXTRAS_INDEX_BNS_COUNT) != 0) StartRoutine(BonusAppearState());
  co_await Base::ResultStartState();
}

std::string SlotMachine1017::GetStateBeforeEnd(const StateBeforeEndFlags& flags) {
  // A full gauge comes before anything the base would choose.
  return IsBonusCountMax() ? std::string(STATE_BONUS_MAX) : Base::GetStateBeforeEnd(flags);
}

void SlotMachine1017::OnReelEffectSymbolCanceled(
    const std::vector<ReelEffect::TriggeredInfo>& canceled) {
  for (const ReelEffect::TriggeredInfo& info : canceled) {
    Ref<Symbol> symbol =
        reelGroup->GetReel(info.symbolInfo.column)->GetMainSymbol(info.symbolInfo.row);
    if (symbol->isScatter) StartRoutine(DimScatterUntilNextSpin(symbol));
  }
}

Routine SlotMachine1017::DimScatterUntilNextSpin(Ref<Symbol> scatter) {
  scatter->AddSubstituteVisual({SymbolVisualType::Idle}, {SymbolVisualType::Etc2});
  // The replacement lasts until another spin starts, so the scatter stays dimmed through the whole
  // result.
  co_await UntilNextSpin();
  scatter->RemoveSubstituteVisual({SymbolVisualType::Idle});
}

// --- free spins

Routine SlotMachine1017::FreespinStartState() {
  co_await Base::FreespinStartState();
  ChangeEnvReelMode(ReelMode::Free);
}

Routine SlotMachine1017::OpenFreespinPopup() {
  freeBGM->Play();
  return OpenOwnPopup<FreeSpinPopup1017>(*this, kFreeSpinPopup)
      .OnInitialize(&FreeSpinPopup1017::Initialize, Info->FreespinTotalCount, IsAutoClose(),
                    useVibrate, true)
      .SetBackgroundAlpha(0.8f)
      .WaitForClose();
}

Routine SlotMachine1017::FreespinEndState() {
  co_await Base::FreespinEndState();
  // After the base's end state, so the free spin scenery remains while that runs.
  ChangeEnvReelMode(ReelMode::Regular);
  RemoveAllSubstituteVisuals();
}

// --- the gauge

// The extras may be those of a spin that filled the gauge, so it is not tested for being full here.
void SlotMachine1017::SetupBonus() {
  // The slider has a lead-in and an end piece besides the points. With a start of 2, a maximum of
  // 50 and a last length of 3, it runs to 55, and 10 points stand at 12.
  bonusSlider->maxValue =
      static_cast<float>(bonusLastGaugeLength + bonusGaugeStart + bonusMaxCount);
  SlideGaugeTo(int64_t{bonusGaugeStart} + GetExtraValueIndex(EXTRAS_INDEX_BNS_TOTAL_COUNT), 0);
  bonusIcons_ = {bonusIconReference, bonusIconPool, 5};
  bonusFullEffectAnimator->keepStateOnDisable = true;
  bonusFreeMode->SetActive(false);
}

// On a full gauge the extras report points won but a total already back at 0: 3 points with total
// 0 is full, 3 with total 12 is not. The last test turns false once SlideGaugeTo(0, ...) has
// emptied the gauge.
bool SlotMachine1017::IsBonusCountMax() const {
  return GetExtraValueIndex(EXTRAS_INDEX_BNS_COUNT) >= 1 &&
         GetExtraValueIndex(EXTRAS_INDEX_BNS_TOTAL_COUNT) == 0 && myBonusCount_ > 0;
}

void SlotMachine1017::UpdateBonusPointSlider(int points, float animationTime) {
  // An emptied gauge stands at 0, below the lead-in, so it is raised to the start first: with a
  // start of 2, 3 points give 5. This comes before IsBonusCountMax, which needs a count above 0.
  myBonusCount_ = std::max<int64_t>(myBonusCount_, bonusGaugeStart) + points;
  SlideGaugeTo(IsBonusCountMax() ? static_cast<int64_t>(bonusSlider->maxValue) : myBonusCount_,
               animationTime);
  isDoneUpdateSlider_ = true;
}

void SlotMachine1017::SlideGaugeTo(int64_t units, float animationTime) {
  // Holds the target at once, while the slider is still moving; a running slide is ended so that
  // two don't pull at the same slider.
  myBonusCount_ = units;
  Tween::KillOf(bonusSlider);
  Tween::Slide(bonusSlider, static_cast<float>(units), animationTime);
}

void SlotMachine1017::Describe(Description& out) {
  // With a start of 2 and a maximum of 50, a full slider at 55 gives 53 and is cut to 50, and an
  // emptied one gives -2 and is raised to 0.
  int64_t count = std::clamp<int64_t>(myBonusCount_ - bonusGaugeStart, 0, bonusMaxCount);
  out.Label(bonusSlider, Format("Gauge {0}/{1}", count, bonusMaxCount));
}

// Runs beside the states of the result.
Routine SlotMachine1017::BonusAppearState() {
  isDoneUpdateSlider_ = false;
  std::optional<int> points = GetExtraValueIndex(EXTRAS_INDEX_BNS_COUNT);  // the first icon's
  if (IsBonusCountMax() && isAutoSpin_) {
    LogDebug("-- bonus stage start, auto spin 일시정지");
    SetAutoSpin(false);
    // Set again because turning auto spin off can reach OnAutoSpinHandler, which clears it;
    // ResultMapFeature needs it to resume.
    isAutoSpin_ = true;
  }
  float z = bonusIconRoot->Position().z;
  for (int column = 0; column < reelGroup->Column(); ++column) {
    for (int row = 0; row < reelGroup->Row(); ++row) {
      Ref<Symbol> symbol = reelGroup->GetReel(column)->GetMainSymbol(row);
      if (symbol->id != bonusSymbolID) continue;
      symbol->SetVisual(SymbolVisualType::Idle);
      Vec3 place = symbol->object->Position();
      // The exchange hands the spin's points to the first icon and empties them, so three icons
      // still add them only once.
      StartRoutine(FlyIcon({place.x, place.y, z}, std::exchange(points, {})));
      // Each icon flies on a layer of its own: from z 0 with an offset of 0.1 they lie at 0, -0.1
      // and -0.2.
      z -= bonusLayerOffset;
      co_await Seconds(bonusIconMoveDelay);
    }
    Play(bonusSound);
  }
}

Routine SlotMachine1017::FlyIcon(Vec3 from, std::optional<int> points) {
  Ref<BonusIcon1017> icon = bonusIcons_.Get();
  icon->object->SetParent(bonusIconRoot);
  icon->object->SetPosition(from);
  // A pooled icon may still have the reduced size of its last flight.
  icon->object->SetLocalScale({1, 1, 1});
  co_await Tween::Move(icon->object, from + Vec3(-bonusIconPosOffest, bonusIconPosOffest), 0.3);
  co_await Seconds(bonusIntervalTime * 0.5f);
  Vec3 gauge = bonusPos->Position();
  // Keeps the icon's own z, so that overlapping icons stay in order on the way.
  icon->curveMovement->Move({gauge.x, gauge.y, from.z});
  co_await Seconds(bonusIntervalTime);
  Tween shrink = Tween::Scale(icon->object, 0.5f, icon->curveMovement->duration);
  // The hit comes 0.3 s plus two and a half intervals after the start: with an interval of 0.2, at
  // 0.8 s, and the icon is returned at 1.2 s.
  co_await Seconds(bonusIntervalTime);
  icon->StartRoutine(icon->StartEffect());
  if (points) UpdateBonusPointSlider(*points, 1);
  co_await Seconds(2 * bonusIntervalTime);
  // Ended before the return, or it would go on scaling an icon that the next flight may have
  // taken.
  shrink.Kill();
  icon->EndEffect();
  bonusIcons_.Return(icon);
}

// --- the map

Routine SlotMachine1017::BonusMaxState() {
  LogDebug("BonusMaxState");
  StopRepeatWinningLines(true);
  paylinesHelper->Clear();
  if (!isDoneUpdateSlider_) co_await NextFrame();
  co_await Seconds(1);
  Play(bonusGaugePullSound);
  bonusFullEffectAnimator->SetTrigger("GaugeFull");
  co_await Seconds(bonusFullEffectTime);
  intro->SetActive(true);
  Play(vikingSigSound);
  introAnimation->SetAnimation(0, "gauge", false);
  co_await Seconds(bonusIntroTime);
  intro->SetActive(false);
  NextState(STATE_MAP_FEATURE);
  // Empties the gauge over a second while the map state takes over; the count itself is 0 at once.
  SlideGaugeTo(0, 1);
}

int SlotMachine1017::GetNextStageIndex() const {
  int played = GetExtraValueIndex(EXTRAS_INDEX_STAGE);
  // The extras already point past the stage just won: 4 means that index 3 is to be played, and 0
  // means that the map has wrapped, so the last one is.
  return played == 0 ? MAX_STAGE_INDEX : played - 1;
}

Routine SlotMachine1017::MapFeatureState() {
  std::vector<int64_t> others, gradeCoins;
  for (int index : {EXTRAS_INDEX_BNS_NORMAL_PICK1, EXTRAS_INDEX_BNS_NORMAL_PICK2})
    others.push_back(GetExtraValueCoin(index));
  // Relies on the four coin extras being consecutive, from grand to minor, the order the jackpot
  // game uses for its kinds.
  for (int index = EXTRAS_INDEX_COIN_GRAND; index <= EXTRAS_INDEX_COIN_MINOR; ++index)
    gradeCoins.push_back(GetExtraValueCoin(index));
  mapFeaturePopup->AwakeFeature(holdType);
  co_await mapFeaturePopup->OpenMapFeature(GetNextStageIndex(), Info->SpinResult.WinCoinsFeature,
                                           others, GetExtraValueIndex(EXTRAS_INDEX_BNS_PICK_INDEX),
                                           gradeCoins);
  co_await ResultMapFeature();
}

Routine SlotMachine1017::ResultMapFeature() {
  if (!normalBGM->IsInPlay()) normalBGM->Play();
  co_await HitFeatureWin(*this);
  if (isAutoSpin_) SetAutoSpin(true);
  // Calls the base's version directly, past the override that leads to the gauge, so the feature
  // isn't entered again for the same spin.
  NextState(Base::GetStateBeforeEnd(GetStateFlags()));
}

void SlotMachine1017::OnClickedBtn_MapFeature() {
  // Uses the stage as it stands, without stepping back: the view marks the one before it as
  // completed.
  mapFeaturePopup->OpenMapFeature(GetExtraValueIndex(EXTRAS_INDEX_STAGE));
}

}  // namespace slots::s1017
