/*
 * Shows the stage map in two ways: as a step of a result, where the pin moves and a game follows,
 * or as a plain view that a tap closes. The playing path expects AwakeFeature first, then moves
 * the pin, waits and runs either the jackpot game or the one-of-three game to its end before it
 * returns. The viewing path returns at once and leaves its work to routines. Both share the pins,
 * the touch layer and the indices of the stage shown and last drawn.
 */
#include "slots/machines/1017/map_feature_popup_1017.h"

#include "engine/animation/skeleton.h"
#include "engine/ui/description.h"
#include "engine/ui/text.h"
#include "slots/framework/framework.h"
#include "slots/machines/1017/pick_bonus_1017.h"
#include "slots/machines/1017/touch_input_1017.h"

namespace slots::s1017 {

FIELDS(MapFeaturePopup1017, raycastBlockPopup, mapFeature, pickBonus, pinAnimator, pathAnimator,
       pinSpine, mapPinChangeTime, normalResultCoinText, normalResultPopup, pickResultCoinText,
       pickResultPopup, pickBonusCloser, coinTextAnimationTime, mapFeatureDelayTime,
       TouchToScreenText, pinIntroDuration, pinIntroDelayTime, pinIntroSoundDelayTime,
       pinIntroSoundIconDelayTime, pinCompleteDuration, pinOutroDuration, mapOpenSound,
       mapCloseSound, mapOldPinSound, mapNewPinSound, mapIconSound, resultPopupSound)
METHODS(MapFeaturePopup1017, MapClose, CloseView, CollectButtonClick_Pick)

void MapFeaturePopup1017::OnCreated() {
  raycastBlockPopup->SetActive(false);
  mapFeature->SetActive(false);
  pickBonus->AwakePickBonus();
  // Running out of time takes the same way as collecting by hand, so PickBonus can't wait for ever
  // on an idle player.
  pickBonusCloser->onTimesUp.Add(this, &MapFeaturePopup1017::CollectButtonClick_Pick);
  AnimatorInit();
}

void MapFeaturePopup1017::AnimatorInit() {
  for (size_t i = 0; i < pathAnimator.size(); ++i) {
    SetStageTrigger(i, PIN_TRIGGER_BASE);
    // The map object is switched off between openings, and a view of an unchanged stage doesn't
    // redraw the pins, so the animators have to hold their state. The at() demands a pin for each
    // path.
    pathAnimator[i]->keepStateOnDisable = pinAnimator.at(i)->keepStateOnDisable = true;
  }
  for (Ref<SkeletonGraphic> pin : pinSpine) pin->Initialize(false);
}

// At index 2 the path reads "==@..J...J....J....J": a passed stage shows '=' even if it was a pick
// stage, as index 1 is here.
void MapFeaturePopup1017::Describe(Description& out) {
  if (!mapFeature->IsActive()) return;
  std::string path;
  for (int i = 0; i <= LAST_STAGE_INDEX; ++i)
    path += i == shownStageIndex_ ? '@' : i < shownStageIndex_ ? '=' : IsPickStage(i) ? 'J' : '.';
  out.Line(Format("Map: stage {0} of {1}", shownStageIndex_ + 1, LAST_STAGE_INDEX + 1));
  out.Add(path);
}

// --- a stage is played

void MapFeaturePopup1017::AwakeFeature(HoldType holdType) {
  holdType_ = holdType;
  // The layer goes up with its touch input off: it covers the screen until the map opens, but
  // CloseView refuses to act on it.
  raycastBlockPopup->GetComponent<TouchInput1017>()->SetEnabled(false);
  raycastBlockPopup->SetActive(true);
  normalResultCoinText->text = "0";
  SetNumber(pickResultCoinText, 0);
}

Routine MapFeaturePopup1017::OpenMapFeature(int stageIndex, int64_t winCoins,
                                            std::vector<int64_t> normalPickOthers,
                                            int pickBonusIndex, std::vector<int64_t> gradeCoins) {
  isCollectButtonClicked_ = false;
  TouchToScreenText->SetActive(false);
  raycastBlockPopup->SetActive(false);
  mapFeature->SetActive(true);
  Play(mapOpenSound);
  // This waits mapPinChangeTime, not the end of the pin's animation, which CurrentStage runs as a
  // routine of its own.
  co_await PinPointEffect(stageIndex, false);
  co_await Seconds(mapFeatureDelayTime);
  if (GetStage(stageIndex) == Stage::Pick)
    co_await PickBonus(stageIndex, pickBonusIndex, gradeCoins);
  else
    co_await NormalBonus(winCoins, normalPickOthers);
}

Routine MapFeaturePopup1017::NormalBonus(int64_t coins, std::vector<int64_t> normalPickOthers) {
  // Not awaited: the map closes while the result popup is already opening. PickBonus, by contrast,
  // waits until the map is gone.
  MapClose();
  normalResultPopup->object->SetActive(true);
  co_await normalResultPopup->Initialize(normalPickOthers, coins, holdType_);
  normalResultPopup->object->SetActive(false);
}

Routine MapFeaturePopup1017::PickBonus(int stageIndex, int pickBonusIndex,
                                       std::vector<int64_t> gradeCoins) {
  co_await MapPopupCloseEffect();
  // With four coin values the valid kinds are 0 to 3. For any other the map is already closed, no
  // game is played and the caller simply carries on.
  if (pickBonusIndex < 0 || pickBonusIndex >= std::ssize(gradeCoins)) {
    LogWarning(Format("[slot1017] no jackpot of the kind {0}", pickBonusIndex));
    co_return;
  }
  co_await pickBonus->StartPickBonus(pickBonusIndex, gradeCoins, stageIndex == LAST_STAGE_INDEX,
                                     holdType_);
  pickResultPopup->SetActive(true);
  Play(resultPopupSound);
  co_await Seconds(0.05);
  SetNumber(pickResultCoinText, gradeCoins[pickBonusIndex], {}, coinTextAnimationTime);
  // Set by PickResultPopupEffect once the popup has gone, about a second after collecting, so the
  // machine doesn't move on behind a popup still on screen.
  co_await Until([this] { return isCollectButtonClicked_; });
}

void MapFeaturePopup1017::CollectButtonClick_Pick() {
  // The handle keeps a second call during the closing from starting it again.
  if (!collecting_) collecting_ = StartRoutine(PickResultPopupEffect());
}

Routine MapFeaturePopup1017::PickResultPopupEffect() {
  pickResultPopup->GetComponent<Animator>()->SetTrigger("Out");
  co_await Seconds(1);
  pickResultPopup->SetActive(false);
  SetNumber(pickResultCoinText, 0);
  isCollectButtonClicked_ = true;
}

Routine MapFeaturePopup1017::MapPopupCloseEffect() {
  Play(mapCloseSound);
  mapFeature->GetComponent<Animator>()->SetTrigger(MAP_TRIGGER_OUT);
  co_await Seconds(0.75);
  mapFeature->SetActive(false);
}

// --- viewing

void MapFeaturePopup1017::OpenMapFeature(int stageIndex) {
  closing_.Stop();  // it would hide the map again
  TouchToScreenText->SetActive(true);
  StartRoutine(TouchInputTimer());
  raycastBlockPopup->SetActive(true);
  mapFeature->SetActive(true);
  Play(mapOpenSound);
  // prevStageIndex_ starts at -1, so the first view draws the pins; later ones do so only if the
  // stage has changed.
  if (stageIndex != prevStageIndex_) StartRoutine(PinPointEffect(stageIndex, true));
}

Routine MapFeaturePopup1017::TouchInputTimer() {
  Ref<TouchInput1017> touchInput = raycastBlockPopup->GetComponent<TouchInput1017>();
  // For the first half second CloseView ignores taps, so the tap that opened the map can't close
  // it too.
  touchInput->SetEnabled(false);
  co_await Seconds(0.5);
  touchInput->SetEnabled(true);
}

void MapFeaturePopup1017::CloseView() {
  if (!raycastBlockPopup->GetComponent<TouchInput1017>()->IsActive()) return;  // has just opened
  raycastBlockPopup->SetActive(false);
  MapClose();
}

// --- pins

void MapFeaturePopup1017::SetStageTrigger(size_t stage, std::string_view trigger) {
  pathAnimator.at(stage)->SetTrigger(trigger);
  pinAnimator.at(stage)->SetTrigger(trigger);
}

Routine MapFeaturePopup1017::PinPointEffect(int stageIndex, bool btnOpen) {
  LogDebug("PinPointEffect stageIndex : {0}", stageIndex);
  shownStageIndex_ = stageIndex;
  // For stage 3, stages 0 and 1 stop, 4 and up return to base, and 2 is left to CurrentStage,
  // which animates it together with 3. The std::cmp functions compare the unsigned index with the
  // signed stage correctly even when the stage is negative.
  for (size_t i = 0; i < pathAnimator.size(); ++i) {
    if (std::cmp_less(i + 1, stageIndex)) SetStageTrigger(i, PIN_TRIGGER_STOP);
    if (std::cmp_equal(i, stageIndex)) StartRoutine(CurrentStage(i, btnOpen));
    if (std::cmp_greater(i, stageIndex)) SetStageTrigger(i, PIN_TRIGGER_BASE);
  }
  co_await Seconds(mapPinChangeTime);
  prevStageIndex_ = stageIndex;
}

Routine MapFeaturePopup1017::CurrentStage(size_t stage, bool btnOpen) {
  if (stage > 0) {
    pathAnimator[stage - 1]->SetTrigger(PIN_TRIGGER_STOP);
    pinAnimator.at(stage - 1)->SetTrigger(PIN_TRIGGER_MOVE);
  }
  pathAnimator[stage]->SetTrigger(PIN_TRIGGER_MOVE);
  if (!btnOpen) {
    co_await MovePinTo(stage);
    co_return;
  }
  // A view shows the stage before as completed and leaves the current pin at base, since that
  // stage is still to be played.
  if (stage > 0) co_await ShowCompletedPin(stage - 1);
  pinAnimator.at(stage)->SetTrigger(PIN_TRIGGER_BASE);
}

Routine MapFeaturePopup1017::ShowCompletedPin(size_t stage) {
  pinSpine.at(stage)->SetAnimation(0, PIN_SPINE_COMPLETE, false);
  co_await Seconds(pinCompleteDuration);
  Play(mapNewPinSound);
  pinSpine[stage]->SetAnimation(0, PIN_SPINE_OUTRO_LOOP, true);
}

Routine MapFeaturePopup1017::MovePinTo(size_t stage) {
  if (stage > 0) {
    Play(mapOldPinSound);
    pinSpine.at(stage - 1)->SetAnimation(0, PIN_SPINE_OUTRO, false);
    co_await Seconds(pinOutroDuration);
  }
  pinSpine.at(stage)->SetAnimation(0, PIN_SPINE_INTRO, false);
  pinAnimator.at(stage)->SetTrigger(PIN_TRIGGER_MOVE);
  bool isPick = IsPickStage(static_cast<int>(stage));
  float soundDelay = isPick ? pinIntroSoundIconDelayTime : pinIntroSoundDelayTime;
  co_await Seconds(soundDelay);
  Play(isPick ? mapIconSound : mapNewPinSound);
  // Makes up for the earlier icon sound, so the loop starts at the same moment for both kinds.
  // With delays of 0.5 (sound), 0.2 (icon sound) and 1 (intro), a pick stage waits 0.2 + 1.3 and a
  // normal one 0.5 + 1, both 1.5 s.
  co_await Seconds(pinIntroSoundDelayTime - soundDelay + pinIntroDelayTime);
  pinSpine[stage]->SetAnimation(0, PIN_SPINE_INTRO_LOOP, true);
  co_await Seconds(pinIntroDuration);
}

}  // namespace slots::s1017
