/*
 * Declares the map component and the rules that tie a stage's number to its game. Stage indices
 * count from zero throughout and also index the lists of pins and paths. The two OpenMapFeature
 * overloads differ in kind: one is awaited and ends with the stage's game, the other just opens
 * the view and returns.
 */
#pragma once
#include "engine/ui/describable.h"
#include "slots/framework/ui/popups/popup_behaviour.h"

namespace slots::s1017 {

class PickBonus1017;
class PickBonusNormal1017;

// The map of twenty stages. A full gauge moves the pin on and plays the stage's game; the map
// button only shows it. It is a part of the machine, and no popup of the popup system.
class MapFeaturePopup1017 : public Component, public Describable {
  COMPONENT(MapFeaturePopup1017, Component)
 public:
  enum class Stage { Normal, Pick };

  static constexpr std::string_view PIN_TRIGGER_BASE = "base", PIN_TRIGGER_MOVE = "move",
                                    PIN_TRIGGER_STOP = "stop", MAP_TRIGGER_OUT = "out";
  static constexpr std::string_view PIN_SPINE_INTRO = "1_intro",
                                    PIN_SPINE_INTRO_LOOP = "2_intro_loop",
                                    PIN_SPINE_COMPLETE = "3_complete",
                                    PIN_SPINE_OUTRO_LOOP = "4_outtro_loop",
                                    PIN_SPINE_OUTRO = "5_outtro";
  // Counted from zero, so a player meets these as stages 2, 6, 10, 15 and 20.
  static constexpr std::array PICK_STAGES{1, 5, 9, 14, 19};
  static constexpr int LAST_STAGE_INDEX = 19;

  Ref<SceneObject> raycastBlockPopup;  // has the TouchInput1017
  Ref<SceneObject> mapFeature;
  Ref<PickBonus1017> pickBonus;
  // Both lists need an entry for each stage that is drawn, as they are read by the same index; a
  // shorter pinAnimator makes at() throw.
  std::vector<Ref<Animator>> pinAnimator, pathAnimator;  // by stage
  std::vector<Ref<SkeletonGraphic>> pinSpine;
  float mapPinChangeTime = 0;
  Ref<Text> normalResultCoinText, pickResultCoinText;
  Ref<PickBonusNormal1017> normalResultPopup;
  Ref<SceneObject> pickResultPopup;
  Ref<PopupAutoCloser> pickBonusCloser;
  float coinTextAnimationTime = 0, mapFeatureDelayTime = 0;
  Ref<SceneObject> TouchToScreenText;
  // The intro loop starts after pinIntroSoundDelayTime + pinIntroDelayTime, whichever sound the
  // stage plays.
  float pinIntroDuration = 0, pinIntroDelayTime = 0, pinIntroSoundDelayTime = 0;
  float pinIntroSoundIconDelayTime = 0, pinCompleteDuration = 0, pinOutroDuration = 0;
  Ref<SoundPlayer> mapOpenSound, mapCloseSound, mapOldPinSound, mapNewPinSound, mapIconSound;
  Ref<SoundPlayer> resultPopupSound;

  static bool IsPickStage(int stageIndex) { return std::ranges::count(PICK_STAGES, stageIndex); }
  static Stage GetStage(int stageIndex) {
    return IsPickStage(stageIndex) ? Stage::Pick : Stage::Normal;
  }

  // Call this before the playing OpenMapFeature: it stores the hold type that both games read and
  // clears the coin texts of the last round.
  void AwakeFeature(HoldType holdType);
  Routine OpenMapFeature(int stageIndex, int64_t winCoins, std::vector<int64_t> normalPickOthers,
                         int pickBonusIndex, std::vector<int64_t> gradeCoins);
  void OpenMapFeature(int stageIndex);  // for viewing
  // Keeps the handle so that a view opened during the closing can stop it.
  void MapClose() { closing_ = StartRoutine(MapPopupCloseEffect()); }
  void CloseView();  // also takes the touch layer away
  void CollectButtonClick_Pick();
  void Describe(Description& out) override;

 protected:
  void OnCreated() override;

 private:
  void AnimatorInit();
  void SetStageTrigger(size_t stage, std::string_view trigger);
  Routine NormalBonus(int64_t coins, std::vector<int64_t> normalPickOthers);
  Routine PickBonus(int stageIndex, int pickBonusIndex, std::vector<int64_t> gradeCoins);
  Routine PinPointEffect(int stageIndex, bool btnOpen);
  Routine CurrentStage(size_t stage, bool btnOpen);
  Routine ShowCompletedPin(size_t stage);
  Routine MovePinTo(size_t stage);
  Routine MapPopupCloseEffect();
  Routine PickResultPopupEffect();
  Routine TouchInputTimer();

  HoldType holdType_ = HoldType::Off;
  // Set as soon as a pin change begins, while prevStageIndex_ follows only after mapPinChangeTime;
  // Describe therefore names the new stage at once.
  int shownStageIndex_ = 0;
  int prevStageIndex_ = -1;  // whose pins were drawn last
  // Cleared when a stage opens and set when the pick result has closed; PickBonus waits on it.
  bool isCollectButtonClicked_ = false;
  RoutineHandle closing_, collecting_;
};

}  // namespace slots::s1017
