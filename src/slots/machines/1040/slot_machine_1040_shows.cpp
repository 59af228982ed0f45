// The light shows of machine 1040 before its reels stop, and the star bonus after they have.
#include "slots/framework/foundation/sound/sound_system.h"
#include "slots/machines/1040/slot_machine_1040.h"
#include "slots/machines/1040/symbols_1040.h"
#include "slots/machines/common/common.h"

namespace slots::s1040 {

// --- which show plays

Routine SlotMachine1040::PreSeqeunce() {
  // Not a coroutine itself: the kind of spin is judged at the call, and the caller awaits the
  // chosen routine directly.
  return IsFreeSpinning() ? FreePreSequence() : RegularPreSequence();
}

Routine SlotMachine1040::RegularPreSequence() {
  using Self = SlotMachine1040;
  static constexpr std::array kShows{&Self::PreSequenceTypeA, &Self::PreSequenceTypeB,
                                     &Self::PreSequenceTypeC, &Self::PreSequenceTypeD,
                                     &Self::PreSequenceTypeE};
  Extras extras = SpinExtras(*Info);
  // The draw is made only if a show was asked for, by the flag or by the spin data, so a spin
  // without a request can't get one by luck.
  usePreSequence = (usePreSequence || extras.At(0) > 0) && DrawAtMost(preEffectProbability);
  if (!usePreSequence) co_return;
  presequenceStartTime_ = Clock::Game();
  VolumeDownBGM(false);
  co_await (this->**DrawOne(kShows))();
  // The shows end with the ColorBlur look still set; it is removed here so that the reels stop
  // with their plain symbols.
  ConvertSpinSymbolToLight();

  // None, or a number outside the type, leaves by the co_return below and keeps the usual
  // intervals and the scatter preset's duration.
  preSequenceStopType = static_cast<ReelStopType>(extras.Int(1));
  if (preSequenceStopType == ReelStopType::AtOnce)
    machineGroup.IgnoreInterval();
  else if (preSequenceStopType == ReelStopType::Fast)
    reelGroup->intervalType = ReelGroup::IntervalType::Extra2;
  else
    co_return;
  // A scatter anticipation would hold back reels that are meant to stop early, so it gets no time.
  // The preset keeps this zero until another duration is written to it.
  reelEffect->GetPreset(kScatterPreset).duration = 0;
}

Routine SlotMachine1040::WaitForSecondsUntilForceStop(float duration, float minDurationRatio) {
  // A duration of 0, such as typeAPreDelay, returns without waiting for a frame.
  for (float elapsed = 0; elapsed < duration;) {
    co_await NextFrame();
    elapsed += Clock::SmoothDelta();
    // A forced stop ends the wait once the least share has passed: with 2 seconds and a ratio of
    // 0.5, not before 1 second. At the default 0 it ends after about a frame. The show itself
    // isn't cancelled, so its remaining steps still run quickly one after another and leave
    // lights, cover and looks in their final state.
    if (elapsed > duration * minDurationRatio && reelGroup->ignoreInterval) break;
  }
}

void SlotMachine1040::VolumeDownBGM(bool isFree) {
  // Uses the same depth type as RestoreBGM, which is what makes the two a pair.
  SoundSystem::Instance().TurnDownWholeVolume(1, 0.5f, isFree ? 0.2f : 0, SoundProofDepthType::Bgm);
}

void SlotMachine1040::RestoreBGM() {
  SoundSystem::Instance().RestoreWholeVolume(1, 0.3f, 0, SoundProofDepthType::Bgm);
}

void SlotMachine1040::SpeedUp(float from, float to, float duration, Ease ease) {
  // A forced stop can cut a wait short while the last ramp still runs, and two ramps would write
  // the time rate of the reels in turn.
  speedUp_.Kill();
  speedUp_ = Tween::Value(this, from, to, duration, [this](float rate) {
               reelGroupHelper->SetTimeRateAll(rate);
             }).SetEase(ease);
}

// --- the shows

// A signal, a while of darkness, and then the frame lights up.
Routine SlotMachine1040::BeginShow(Ref<SoundPlayer> signal, float delay, SymbolSubstituteMode look,
                                   float darkFor) {
  // The signal is remembered so that it can still be reached after this routine has ended.
  Play(currentSigSFX_ = signal);
  co_await WaitForSecondsUntilForceStop(delay);
  SetLight(regularFrameLight, REGULAR_LIGHT_OFF);
  ConvertSpinSymbolToDark(look);
  DoEachReel(&VerticalReel1040::AnimLightOff);
  co_await WaitForSecondsUntilForceStop(darkFor);
  SetLight(regularFrameLight, REGULAR_LIGHT_TENSION);
  // Replaces the look of the dark phase, so shows that began with Dark go on with ColorBlur once
  // the frame is lit.
  ConvertSpinSymbolToDark(SymbolSubstituteMode::ColorBlur);
}

Routine SlotMachine1040::PreSequenceTypeA() {
  co_await BeginShow(sfxSigA, typeAPreDelay, SymbolSubstituteMode::ColorBlur,
                     typeALightOffDuration);
  // Spreads from the middle outwards: with a step of 0.075 seconds, reel 2 starts at 0, reel 1 at
  // 0.075, reel 3 at 0.15, reel 0 at 0.225 and reel 4 at 0.3.
  for (float turn = 0; int reel : {2, 1, 3, 0, 4})
    Reel(reel).PreEffectA(turn++ * typeAColorStartInterval, typeAColorChangeDuration,
                          typeAEffectType);
  co_await WaitForSecondsUntilForceStop(typeASpinDuration1);
  SetCover(typeACoverType);
  SpeedUp(1, 2, typeASpinDuration2, Ease::InCubic);
  co_await WaitForSecondsUntilForceStop(typeASpinDuration2);
  DoEachReel(&VerticalReel1040::AnimAccScatter);
  // Starts at the rate where the first ramp ended; another value would make the reels jump in
  // speed.
  SpeedUp(2, 2.5f, typeASpinDuration3, Ease::InOutCubic);
  co_await WaitForSecondsUntilForceStop(typeASpinDuration3);
}

Routine SlotMachine1040::PreSequenceTypeB() {
  co_await BeginShow(sfxSigB, typeBPreDelay, SymbolSubstituteMode::Dark, typeBLightOffDuration);
  // The cover and the ramp start together, and the ramp lasts as long as the wait, so the show
  // ends as the rate reaches 1.5.
  SetCover(typeBCoverType);
  DoEachReel([this](auto& reel) { reel.PreEffectB(typeBEffectType, typeBEffectStartTime); });
  SpeedUp(1, 1.5f, typeBSpinDuration, Ease::InCubic);
  co_await WaitForSecondsUntilForceStop(typeBSpinDuration);
}

Routine SlotMachine1040::PreSequenceTypeC() {
  co_await BeginShow(sfxSigC, typeCPreDelay, SymbolSubstituteMode::Dark, typeCLightOffDuration);
  SetCover(typeCCoverType);
  SpeedUp(1, 1.75f, typeCCoverDuration, Ease::InExpo);
  co_await WaitForSecondsUntilForceStop(typeCCoverDuration);
  // The cover is up only while the reels gain speed; it clears before the reels start their own
  // effect, which would otherwise play beneath it.
  SetCover(COVER_IDLE);
  DoEachReel([this](auto& reel) { reel.PreEffectC(typeCEffectType); });
  co_await WaitForSecondsUntilForceStop(typeCSpinDuration);
}

Routine SlotMachine1040::PreSequenceTypeD() {
  // Parity 0 lights reels 0, 2 and 4 and turns off 1 and 3; parity 1 does the reverse.
  auto lightEveryOther = [this](int parity) {
    DoEachReel([parity](VerticalReel1040& reel) {
      reel.reelIndex % 2 == parity ? reel.AnimBlueLightOn() : reel.AnimBlueLightOff();
    });
  };
  co_await BeginShow(sfxSigD, typeFPreDelay, SymbolSubstituteMode::Dark, typeFLightOffDuration);
  SetCover(typeFCoverType);
  // The ramp starts before the short cover delay but lasts as long as the first light pattern, so
  // by default full speed is reached 0.2 seconds before the pattern swaps.
  SpeedUp(1, 1.5f, typeFSpinDuration1, Ease::InOutCubic);
  co_await WaitForSecondsUntilForceStop(typeFFullCoverStartDelay);
  lightEveryOther(0);
  co_await WaitForSecondsUntilForceStop(typeFSpinDuration1);
  lightEveryOther(1);
  co_await WaitForSecondsUntilForceStop(typeFSpinDuration2);
  DoEachReel(&VerticalReel1040::AnimBlueLightLoop);
  co_await WaitForSecondsUntilForceStop(typeFSpinDuration3);
}

Routine SlotMachine1040::PreSequenceTypeE() {
  co_await BeginShow(sfxSigE, typeEPreDelay, SymbolSubstituteMode::ColorBlur,
                     typeELightOffDuration);
  // The blinking is left to the reels, which get its whole timing at once; the routine only waits
  // and brings in the cover for the last 0.3 seconds.
  DoEachReel([this](VerticalReel1040& reel) {
    reel.PreEffectE(typeEEffectType, typeEBlinkCount, typeEBlinkInterval, typeEBlinkOnDuration,
                    typeEAccDuration);
  });
  co_await WaitForSecondsUntilForceStop(typeESpinDuration);
  SetCover(typeECoverType);
  co_await WaitForSecondsUntilForceStop(typeECoverDuration);
}

Routine SlotMachine1040::FreePreSequence() {
  // Whole-number division drops the rest: a win of 1990 at a bet of 200 is 9 and stays below a
  // minimum of 10. A bet of 0 counts as 0 and is not divided by.
  int64_t bet = GetCurrentTotalBet(), multiple = bet == 0 ? 0 : Info->SpinResult.WinCoinsHit / bet;
  // Relies on FindStarChance having run and on InitStarEffectInfo not having emptied the list yet.
  // On this way out neither the sound nor usePreSequence is touched.
  if (std::ssize(starReelIndexList) < typeFreeStarCound || multiple < typeFreeMinMultiplier)
    co_return;
  presequenceStartTime_ = Clock::Game();
  usePreSequence = true;
  Play(currentSigSFX_ = sfxSigFree);
  VolumeDownBGM(true);
  co_await WaitForSecondsUntilForceStop(typeFreeDelay);

  ConvertSpinSymbolToDark(SymbolSubstituteMode::Dark);
  DoEachReel(&VerticalReel1040::AnimLightOff);
  DoEachReel(&VerticalReel1040::StopReelEffect);
  SetShown(starFreeGoodEffect, true);
  co_await WaitForSecondsUntilForceStop(typeFreeOffDuration);

  ConvertSpinSymbolToDark(SymbolSubstituteMode::ColorBlur);
  DoEachReel(&VerticalReel1040::FreeGoodSpinReady);
  co_await WaitForSecondsUntilForceStop(typeFreeOnDuration);

  DoEachReel(&VerticalReel1040::FreeGoodSpin);
  // The ramp takes three quarters of the phase: 2.25 of 3 seconds, so the last 0.75 seconds run at
  // full speed.
  SpeedUp(1, typeFreeReelSpeed, typeFreeAccelDuration * 0.75f, Ease::InCubic);
  SetCover(typeFreeCoverType);
  co_await WaitForSecondsUntilForceStop(typeFreeAccelDuration);

  SetShown(starFreeGoodEffect, false);
  // After this build-up the reels stop without the usual intervals, whatever the spin data says
  // about the stop.
  machineGroup.IgnoreInterval();
  DoEachReel(&VerticalReel1040::StopReelEffect);
}

// --- the star bonus

Animator& SlotMachine1040::Star(const StarEffectInfo& info) const {
  return *starEffects.at(info.starIndex);
}

// Meant to run once, before a star has been moved: it appends the positions, and ShowStarEffect
// later places stars by them.
void SlotMachine1040::InitStars() {
  for (const Ref<Animator>& star : starEffects) {
    LudraExtensions::ResetAllTriggers(*star);
    star->object->SetActive(false);
    starLocalPosList_.push_back(star->object->LocalPosition());
  }
}

void SlotMachine1040::FindStarChance() {
  if (!IsFreeSpinning()) return;
  // Goes from left to right, which later gives the leftmost star reel star 0. It appends, so a
  // second call for one result would list the reels twice.
  for (int reel = 0; reel < std::ssize(reels); ++reel)
    if (ContainsScatter(reel)) starReelIndexList.push_back(reel);
}

void SlotMachine1040::InitStarEffectInfo() {
  // The exchange hands over the reels and empties the list in one step, so the same chance can't
  // start a second bonus.
  for (int star = 0; int reel : std::exchange(starReelIndexList, {}))
    startEffectInfoList.push_back({reel, star++});
  LogDebug("InitStarEffectInfo: {0}", startEffectInfoList.size());
}

bool SlotMachine1040::IsStarBonusReel(int reelIndex) const {
  return std::ranges::count(startEffectInfoList, reelIndex, &StarEffectInfo::reelIndex) > 0;
}

Routine SlotMachine1040::StarBonus() {
  LogDebug("StarBonus");
  co_await Seconds(starEffectDelay);
  Play(sfxFreeStar);
  // The steps below all work from this list, and from here on the named reels count as star reels.
  InitStarEffectInfo();
  LightOffNotStarBonusReels();
  ConvertSpinSymbolToDark(SymbolSubstituteMode::HighlightWild);
  co_await ShakeStarReels();
  co_await ShowStarEffect();
  HideStarEffect();
  co_await StarSpinTriggerEffect();
  LightOnNotStarBonusReels();
  Play(sfxSpin);
  co_await StarSpin();
  Stop(sfxSpin);
  // Only asks the reels to stop; the wait below lets them come to rest.
  StopStarSpin();
  SetLight(freeFreameLight, REGULAR_LIGHT_OFF);
  // The group has not started these reels, so its busy state doesn't include them.
  co_await Until([this] {
    // StartFlag is checked too, so a reel that has been told to start but isn't busy yet is not
    // taken for one at rest.
    return std::ranges::none_of(reels,
                                [](const auto& reel) { return reel->IsBusy() || reel->StartFlag; });
  });
  DeactiveAllStartEffects();
  // Shared by all wild backgrounds, so it may drop only after the last star reel has stopped.
  WildBG1040::starSpinning() = false;
  WinGrade grade = Info->SpinResult.WinGrade;
  bool isSmallWin = grade == WinGrade::Normal || grade == WinGrade::Mini;
  // Larger wins rest a little longer: 0.75 seconds instead of 0.5.
  co_await Seconds(starEffectCompleteDelay * (isSmallWin ? 1 : 1.5));
  ConvertSpinSymbolToDark(SymbolSubstituteMode::ColorBlur);
  // Takes back the faster rate that LightOffNotStarBonusReels gave the star reels, or the next
  // spin would start with it.
  reelGroupHelper->SetTimeRateAll(1);
}

void SlotMachine1040::LightOffNotStarBonusReels() {
  DoEachReel([this](VerticalReel1040& reel) {
    // Star reels leave here with their new speed, before the dimming, which is for the others.
    if (IsStarBonusReel(reel.reelIndex)) return reel.SetTimeSpeedRate(starReelSpinTimeRate);
    reel.AnimWaitStarSpin();
    reel.DisableAllSymbol();
  });
}

void SlotMachine1040::LightOnNotStarBonusReels() {
  DoEachReel([this](VerticalReel1040& reel) {
    if (!IsStarBonusReel(reel.reelIndex)) reel.HighlightMainSymbol(false);
  });
}

Routine SlotMachine1040::ShakeStarReels() {
  SetLight(freeFreameLight, REGULAR_LIGHT_OFF);
  for (auto [reel, star] : startEffectInfoList) Reel(reel).Shake(star);
  // The shaking starts at the call, and the returned wait only covers its time; it does not drive
  // the reels.
  return WaitForSeconds(starShakeDuration);
}

Routine SlotMachine1040::ShowStarEffect() {
  animTopBoard->SetTrigger(INTEGER_DISAPPEAR);
  co_await WaitForSeconds(starHideDuration);
  for (const StarEffectInfo& info : startEffectInfoList) {
    LogDebug("ShowStarEffect reel: {0} star: {1}", info.reelIndex, info.starIndex);
    Animator& star = Star(info);
    // The star is chosen by its place in the row, but its position by the reel: for reel 3 and
    // star 1, the second star moves to where the fourth one rested.
    star.object->SetLocalPosition(starLocalPosList_.at(info.reelIndex));
    star.object->SetActive(true);
    star.SetInteger(INTEGER_COLOR, info.starIndex + 1);
  }
  co_await WaitForSeconds(starEffectDuration);
}

void SlotMachine1040::HideStarEffect() {
  for (const StarEffectInfo& info : startEffectInfoList) Star(info).SetTrigger(TRIGGER_END);
}

Routine SlotMachine1040::StarSpinTriggerEffect() {
  SetLight(freeFreameLight, REGULAR_LIGHT_TENSION);
  for (auto [reel, star] : startEffectInfoList) Reel(reel).StarEffect(star);
  // With the default of 0 this adds no pause, and the spin follows the trigger effect directly.
  return WaitForSeconds(starTriggerduration);
}

Routine SlotMachine1040::StarSpin() {
  // Set before the reels start, so that wilds added from the first moment of the spin find it on.
  WildBG1040::starSpinning() = true;
  SetLight(freeFreameLight, REGULAR_LIGHT_STAR);
  animTopBoard->SetTrigger(INTEGER_APPEAR);
  for (auto [reel, star] : startEffectInfoList) {
    Reel(reel).StartSpin();
    Reel(reel).StarBonusSpin(star);
  }
  return WaitForSeconds(starReelSpinDuration);
}

void SlotMachine1040::StopStarSpin() {
  // A star reel is stopped where three wilds begin on its strip, so the strip must hold three
  // SYMBOL_WILD in a row.
  const std::vector<std::string> stackWildSyms(3, std::string(SYMBOL_WILD));
  for (const StarEffectInfo& info : startEffectInfoList) {
    VerticalReel1040& reel = Reel(info.reelIndex);
    reel.StopSpin(reelStripHelper->FindStopIndexOnReelStrip(reel.reelStrip, stackWildSyms));
  }
}

void SlotMachine1040::DeactiveAllStartEffects() {
  // Reads the list without emptying it, so the reels still count as star reels when the bonus is
  // over.
  for (const StarEffectInfo& info : startEffectInfoList) {
    Star(info).SetInteger(INTEGER_COLOR, 0);
    Star(info).object->SetActive(false);
    Reel(info.reelIndex).StopStarTriggerEffect();
  }
}

}  // namespace slots::s1040
