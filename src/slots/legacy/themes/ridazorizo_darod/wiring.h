/*
 * States what the theme's bonus games need and declares the component that assembles them. The
 * connector is plain data; the finder reads it and fills a select-game manager and a minor bonus
 * controller. The award state stands apart and only overrides how the prize is taken.
 */
#pragma once
// Ridazorizo Darod has the minor bonus and the animated select game. Its design only states their
// values; the finder makes the components.
#include "slots/legacy/bonus/select/animated_select.h"
#include "slots/legacy/states/states.h"

namespace client::legacy {

class SlotMachineFinder;

class RidazorizoDarodConnector : public Component {
  COMPONENT(RidazorizoDarodConnector, Component)
 public:
  // One thing to pick in the select game. The target and the button must be set, as binding uses
  // them without a check.
  struct SelectBonusGameObjects {
    RECORD(SelectBonusGameObjects)
    Ref<SceneObject> target;
    Ref<Button> targetButton;
    Ref<Image> targetTouchRect, targetSecondImage;
    Ref<Animator> targetAnimator;
    Ref<CasinoString> targetCasinoString;
  };
  struct SelectBonusGameSecondMultiple {
    RECORD(SelectBonusGameSecondMultiple)
    int value = 0;
    std::string viewText;
  };

  // Order matters: the place in each list becomes the index that a click reports.
  std::vector<SelectBonusGameObjects> majorBonus_FirstObjects, majorBonus_SecondObjects;
  std::string majorBonus_Parameter_ObjectSelect, majorBonus_Parameter_ObjectUnselect;
  std::string majorBonus_Parameter_ObjectNumber, majorBonus_Parameter_ObjectSecondGame;
  Ref<Animator> majorBonus_Animator;
  std::string majorBonus_Parameter_BonusStart, majorBonus_Parameter_BonusRestart;
  std::string majorBonus_Parameter_BonusEnd, majorBonus_Parameter_SecondGame;
  std::string majorBonus_Parameter_SecondStart, majorBonus_Parameter_SecondRestart;
  std::string majorBonus_Parameter_SecondEnd, majorBonus_Parameter_EffectNumber;
  // Never shown: their styles and sprites are copied.
  Ref<Text> majorBonus_FirstSelectedTextColor, majorBonus_FirstUnselectedTextColor;
  Ref<Text> majorBonus_SecondSelectedTextColor, majorBonus_SecondUnselectedTextColor;
  Ref<Image> majorBonus_SelectedSecondImage, majorBonus_UnselectedSecondImage;
  // Unlike the other texts here, this one has a default, which stays where nothing else is set.
  std::string majorBonus_collectName = "Collect";
  std::vector<SelectBonusGameSecondMultiple> majorBonus_SecondMultiples;
  float majorBonus_collectDelayTime = 0, majorBonus_secondDelayTime = 0;
  Ref<AudioSource> majorBonus_AudioSource;
  Ref<AudioClip> majorBonus_MainBGM, majorBonus_SecondBGM, majorBonus_ButtonSound;
  Ref<AudioClip> majorBonus_SecondButtonSound, majorBonus_CollectSound, majorBonus_SecondSound;

  // Gets the minor bonus controller as a component, so it must be set before the finder runs.
  Ref<SceneObject> minorBonus_target;
  Ref<Animator> minorBonus_targetAnimator;
  Ref<CasinoString> minorBonus_targetText;
  std::string minorBonus_Parameter_FirstLine, minorBonus_Parameter_LastLine;
  std::string minorBonus_Parameter_Show, minorBonus_Parameter_Hide;
  std::string minorBonus_Parameter_UnuseBigwin;
};

// Adds nothing to the select game that it derives from; the finder fills the inherited fields from
// the connector.
class RidazorizoDarodBonusGameManager : public SlotMachineSelectBonusGame {
  COMPONENT(RidazorizoDarodBonusGameManager, SlotMachineSelectBonusGame)
};

class RidazorizoDarodFinder : public Component {
  COMPONENT(RidazorizoDarodFinder, Component)
 public:
  // The one public method that binds anything. It runs the private steps below in the order that
  // they need.
  void SetRidazorizoDarodFinder();
  void SetFinderFree() {}  // the theme's free games have nothing of their own to bind

 private:
  void Init();
  void SetFinderMinorBonus();
  void SetFinderMajorBonus();
  void BindObjects();
  void BindParameters();
  void BindLooks();

  // Init fills the first two and SetFinderMajorBonus the third. The Bind methods need both
  // connector and bonusManager.
  Ref<SlotMachineFinder> finder;
  Ref<RidazorizoDarodConnector> connector;
  Ref<RidazorizoDarodBonusGameManager> bonusManager;
};

// Leaves out the scores of symbols, which the minor bonus has counted up.
class SlotMachineStateRidazorizoDarodAwardPrize : public SlotMachineStateAwardPrize {
  COMPONENT(SlotMachineStateRidazorizoDarodAwardPrize, SlotMachineStateAwardPrize)
 public:
  int64_t SetAwardPrize() override;
};

}  // namespace client::legacy
