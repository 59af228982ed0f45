/*
 * Builds the theme's two bonus games from values that the design states in a connector component.
 * The finder looks up that connector, adds a controller for the minor bonus and one for the select
 * game, and copies references, animator parameter names, sounds and delays into them. Links run
 * both ways: the controllers get the scene's button state, while the reel events and the mystery
 * state get the minor bonus controller. The order counts, since the lookups come first and the
 * parameter names must be in place before the objects are bound. A small award state takes its
 * prize from the line score.
 */
#include "slots/legacy/themes/ridazorizo_darod/wiring.h"

#include "slots/legacy/components/buttons/button_state.h"
#include "slots/legacy/features/special_symbols.h"
#include "slots/legacy/host/animator_director.h"
#include "slots/legacy/hub/hub.h"
#include "slots/legacy/loading/machine_finder.h"
#include "slots/legacy/reels/reel_event_standard.h"

namespace client::legacy {

FIELDS(RidazorizoDarodConnector::SelectBonusGameObjects, target, targetButton, targetTouchRect,
       targetSecondImage, targetAnimator, targetCasinoString)
FIELDS(RidazorizoDarodConnector::SelectBonusGameSecondMultiple, value, viewText)
FIELDS(RidazorizoDarodConnector, majorBonus_FirstObjects, majorBonus_SecondObjects,
       majorBonus_Parameter_ObjectSelect, majorBonus_Parameter_ObjectUnselect,
       majorBonus_Parameter_ObjectNumber, majorBonus_Parameter_ObjectSecondGame,
       majorBonus_Animator, majorBonus_Parameter_BonusStart, majorBonus_Parameter_BonusRestart,
       majorBonus_Parameter_BonusEnd, majorBonus_Parameter_SecondGame,
       majorBonus_Parameter_SecondStart, majorBonus_Parameter_SecondRestart,
       majorBonus_Parameter_SecondEnd, majorBonus_Parameter_EffectNumber,
       majorBonus_FirstSelectedTextColor, majorBonus_FirstUnselectedTextColor,
       majorBonus_SecondSelectedTextColor, majorBonus_SecondUnselectedTextColor,
       majorBonus_SelectedSecondImage, majorBonus_UnselectedSecondImage, majorBonus_collectName,
       majorBonus_SecondMultiples, majorBonus_collectDelayTime, majorBonus_secondDelayTime,
       majorBonus_AudioSource, majorBonus_MainBGM, majorBonus_SecondBGM, majorBonus_ButtonSound,
       majorBonus_SecondButtonSound, majorBonus_CollectSound, majorBonus_SecondSound,
       minorBonus_target, minorBonus_targetAnimator, minorBonus_targetText,
       minorBonus_Parameter_FirstLine, minorBonus_Parameter_LastLine, minorBonus_Parameter_Show,
       minorBonus_Parameter_Hide, minorBonus_Parameter_UnuseBigwin)
FIELDS(RidazorizoDarodBonusGameManager)
FIELDS(RidazorizoDarodFinder)
FIELDS(SlotMachineStateRidazorizoDarodAwardPrize)

namespace {

// Gives back the same element, not a copy, now switched off. The design must set it, as it is used
// without a check.
template <class T>
Ref<T> AsForm(Ref<T> form) {
  form->object->SetActive(false);
  return form;
}

}  // namespace

// Init goes first because both bonus set-ups use the finder and the connector that it looks up.
// Call this once per machine, as each call adds components and click handlers.
void RidazorizoDarodFinder::SetRidazorizoDarodFinder() {
  Init();
  SetFinderMinorBonus();
  SetFinderMajorBonus();
}

void RidazorizoDarodFinder::Init() {
  finder = FindInScene<SlotMachineFinder>();
  connector = FindInScene<RidazorizoDarodConnector>();
}

void RidazorizoDarodFinder::SetFinderMinorBonus() {
  const RidazorizoDarodConnector& design = *connector;
  auto bonus = design.minorBonus_target->AddComponent<SlotMachineMinorBonusGameController>();
  bonus->buttonState = FindInScene<SlotMachineGameButtonState>();
  bonus->reelEventStandard = FindInScene<SlotMachineReelEventStandard>();
  bonus->targetAnimator = design.minorBonus_targetAnimator;
  bonus->targetText = design.minorBonus_targetText;
  bonus->director =
      finder->FindTarget<SlotMachineAnimatorDirector>(FinderID::OBJECT_ID::animation_director);
  bonus->parameterNameFirstLine = design.minorBonus_Parameter_FirstLine;
  bonus->parameterNameLastLine = design.minorBonus_Parameter_LastLine;
  bonus->parameterNameShow = design.minorBonus_Parameter_Show;
  bonus->parameterNameHide = design.minorBonus_Parameter_Hide;
  bonus->parameterNameUnuseBigwin = design.minorBonus_Parameter_UnuseBigwin;
  // Goes through the link set above, so bonus->reelEventStandard must be assigned before this
  // line. The reel events and the mystery state share this one controller.
  bonus->reelEventStandard->minorBonusGameController = bonus;
  FindInScene<SlotMachineStateMysteryEvent>()->minorBonusGameController = bonus;
}

void RidazorizoDarodFinder::SetFinderMajorBonus() {
  bonusManager = finder->FindTarget(FinderID::OBJECT_ID::bonus_game)
                     ->AddComponent<RidazorizoDarodBonusGameManager>();
  bonusManager->buttonState = FindInScene<SlotMachineGameButtonState>();
  bonusManager->bonusGameAnimator = connector->majorBonus_Animator;
  // BindParameters has to run before BindObjects, which passes parameterNameObjectNumber to each
  // object's animator. In the other order that name would not be filled in yet.
  BindParameters();
  BindObjects();
  BindLooks();
}

void RidazorizoDarodFinder::BindObjects() {
  using Game = SlotMachineSelectBonusGame;
  Game* game = &*bonusManager;
  // Turns one list of the design into game objects and wires each button to the given click
  // method. The place in the list is the identity: the third entry gets index 2 and number 3, its
  // animator is told 3, and its button calls onClick(2).
  auto bind = [game](const auto& stated, void (Game::*onClick)(int)) {
    Game::Objects objects;
    for (const RidazorizoDarodConnector::SelectBonusGameObjects& each : stated) {
      const int i = static_cast<int>(objects.size());
      // Both positions are read at this moment, so a move of the target before binding would be
      // recorded with them.
      objects.push_back({each.target, i, i + 1, each.targetButton, each.targetTouchRect,
                         each.targetSecondImage, each.targetAnimator, each.targetCasinoString,
                         each.target->LocalPosition(), each.target->Position()});
      objects.back().AnimatorSetInteger(game->parameterNameObjectNumber, i + 1);
      // Captures i by value, so each button keeps its own index after the loop has moved on.
      each.targetButton->onClick.Add(game, [game, onClick, i] { (game->*onClick)(i); });
    }
    return objects;
  };
  game->bonusGameFirstObjects = bind(connector->majorBonus_FirstObjects, &Game::OnClickFirstGame);
  game->bonusGameSecondObjects =
      bind(connector->majorBonus_SecondObjects, &Game::OnClickSecondGame);
  // The second game's objects are bound like the first's and then changed: they carry no second
  // image, and a flag tells their animators which game they belong to. The loop takes references,
  // so the changes reach the stored objects.
  for (Game::BonusGameObject& each : game->bonusGameSecondObjects) {
    each.targetSecondImage = nullptr;
    each.AnimatorSetBool(connector->majorBonus_Parameter_ObjectSecondGame, true);
  }
}

// Only names are copied here and nothing is sent to an animator yet, so this can run before the
// objects are bound.
void RidazorizoDarodFinder::BindParameters() {
  const RidazorizoDarodConnector& design = *connector;
  SlotMachineSelectBonusGame& game = *bonusManager;
  game.parameterNameBonusStart = design.majorBonus_Parameter_BonusStart;
  game.parameterNameBonusRestart = design.majorBonus_Parameter_BonusRestart;
  game.parameterNameBonusEnd = design.majorBonus_Parameter_BonusEnd;
  game.parameterNameSecondGame = design.majorBonus_Parameter_SecondGame;
  game.parameterNameSecondStart = design.majorBonus_Parameter_SecondStart;
  game.parameterNameSecondRestart = design.majorBonus_Parameter_SecondRestart;
  game.parameterNameSecondEnd = design.majorBonus_Parameter_SecondEnd;
  game.parameterNameEffectNumber = design.majorBonus_Parameter_EffectNumber;
  game.parameterNameObjectSelect = design.majorBonus_Parameter_ObjectSelect;
  game.parameterNameObjectUnselect = design.majorBonus_Parameter_ObjectUnselect;
  game.parameterNameObjectNumber = design.majorBonus_Parameter_ObjectNumber;
}

void RidazorizoDarodFinder::BindLooks() {
  const RidazorizoDarodConnector& design = *connector;
  SlotMachineSelectBonusGame& game = *bonusManager;
  game.firstSelectedTextColor = AsForm(design.majorBonus_FirstSelectedTextColor);
  game.firstUnselectedTextColor = AsForm(design.majorBonus_FirstUnselectedTextColor);
  game.secondSelectedTextColor = AsForm(design.majorBonus_SecondSelectedTextColor);
  game.secondUnselectedTextColor = AsForm(design.majorBonus_SecondUnselectedTextColor);
  game.selectedSecondImage = AsForm(design.majorBonus_SelectedSecondImage);
  game.unselectedSecondImage = AsForm(design.majorBonus_UnselectedSecondImage);
  game.collectText = design.majorBonus_collectName;
  game.collectDelayTime = design.majorBonus_collectDelayTime;
  game.secondDelayTime = design.majorBonus_secondDelayTime;
  game.bonusAudioSource = design.majorBonus_AudioSource;
  game.bonusMainBGM = design.majorBonus_MainBGM;
  game.bonusSecondBGM = design.majorBonus_SecondBGM;
  game.bonusButtonSound = design.majorBonus_ButtonSound;
  game.bonusSecondButtonSound = design.majorBonus_SecondButtonSound;
  game.bonusCollectSound = design.majorBonus_CollectSound;
  game.bonusSecondSound = design.majorBonus_SecondSound;
  // Splits each pair over two lists that share an index: 5 with "x5" puts 5 in one and "x5" in the
  // other at the same place. Both must grow together.
  for (const auto& multiple : design.majorBonus_SecondMultiples) {
    game.secondMultipleValue.push_back(multiple.value);
    game.secondMultipleViewTexts.push_back(multiple.viewText);
  }
}

int64_t SlotMachineStateRidazorizoDarodAwardPrize::SetAwardPrize() {
  // Reads the result that the hub holds now and takes only its line total: with 300 from lines,
  // the prize is 300 whatever else the result holds.
  return Hub().Result().TotalLineScore;
}

}  // namespace client::legacy
