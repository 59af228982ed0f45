/*
 * Hands the objects and settings of the design to the states of the free games and to the bonus
 * game. SetFinder first looks up what is in the scene, then makes the second reel set, and then
 * fills in the free states and the bonus game. That order matters, because both of the last steps
 * pass on references found or made before them. The two games share one second reel set, one
 * button state and one award check, so a change to any of these shows in both.
 */
#include "slots/legacy/themes/vizudur/wiring.h"

#include "slots/legacy/components/buttons/button_state.h"
#include "slots/legacy/components/buttons/machine_buttons.h"
#include "slots/legacy/host/animator_director.h"
#include "slots/legacy/loading/machine_finder.h"

namespace client::legacy {

// The fields are listed as they are spelled in the class, so a renamed one has to change here too.
// PharaohFinder lists none, since its references are all set at run time.
FIELDS(PharaohConnector, free_OpeningAudioSource, free_SpinLoopSoruce, free_ReelBreakSoruce,
       free_OpeningSelectButtons, free_ShowScore, free_TextFreeScatter, free_SpinTime,
       free_EffectDelayTime, free_AwardDelayTime, freeCount3, freeCount4, freeCount5,
       bonus_Animator, bonus_AudioSource, bonus_BGM, bonus_MoveBox, bonus_MoveBoxSound,
       bonus_ReelStop, bonus_selectedScore, bonus_notSelectedScore, bonus_MoveBox_TotalTime,
       bonus_MoveBox_GapTime, bonus_MoveBox_Acceleration, bonus_MoveBox_TopPosition,
       bonus_MoveBox_MiddlePosition, bonus_MoveBox_BottomPosition, bonus_HoldToSpinTime,
       bonus_SpinToStopTime, bonus_StopToAnimationTime, bonus_AnimationToShowScoreTime,
       bonus_AnimaitonShowDelayTime, bonus_ShowScoreToResultTime, bonus_AwardDoneDelayTime)
FIELDS(PharaohFinder)

void PharaohFinder::SetFinder() {
  Init();
  // Needs the finder from Init, and must precede both binding steps, which would otherwise pass on
  // an empty reel set.
  CreateExtendReelManager();
  SetFinderFree();
  SetFinderBonus();
}

// The later steps use these results without testing them, so the scene has to contain each of
// them.
void PharaohFinder::Init() {
  finder = FindInScene<SlotMachineFinder>();
  connector = FindInScene<PharaohConnector>();
  director =
      finder->FindTarget<SlotMachineAnimatorDirector>(FinderID::OBJECT_ID::animation_director);
  buttonState = FindInScene<SlotMachineGameButtonState>();
  awardCheck = FindInScene<SlotMachineStatePharaohFreeAwardCheck>();
}

void PharaohFinder::CreateExtendReelManager() {
  const Ref<ReelManager> mainReels = finder->mainReelManager;
  // The copy gets the parent of the main set, so both live in the same space.
  const Ref<ReelManager> copy = Instantiate(mainReels, mainReels->object->Parent());
  copy->object->name = "PharaohExtendReelManager";
  // StartPosition is set along with the actual position, so that the two agree from the start.
  copy->StartPosition = finder->FindTarget(FinderID::OBJECT_ID::symbol_reelPostion)->Position();
  copy->object->SetPosition(copy->StartPosition);
  extendReelManager = copy->object->AddComponent<PharaohExtendReelManager>();
  // AddComponent leaves this reference empty, and CopyReelSpeed, ShowMainReelManager and
  // HideMainReelManager go through it.
  extendReelManager->mainReelManager = mainReels;
  // Comes after AddComponent, as it fetches the copy's own ReelManager. It also clears the copy's
  // message targets and hides its reels, so the copy stays out of sight until a game puts it up.
  extendReelManager->Init();
}

void PharaohFinder::SetFinderFree() {
  const PharaohConnector& design = *connector;
  awardCheck->director = director;
  // The award check counts on the design's text, and through this same object the bonus game does
  // as well.
  awardCheck->scoreText = design.free_ShowScore;
  awardCheck->buttonSpin =
      finder->FindTarget<SlotMachineLongPressButton>(FinderID::OBJECT_ID::button_spin);
  // The done state gets the very check bound above, so it sees the same isAct.
  FindInScene<SlotMachineStatePharaohFreeAwardDone>()->pharaohAwardCheck = awardCheck;

  const auto start = FindInScene<SlotMachineStatePharaohFreeOpeningGameStart>();
  start->extendReelManager = extendReelManager;
  start->slotMachineGameButtonState = buttonState;
  start->freeSymbolCount3 = design.freeCount3;
  start->freeSymbolCount4 = design.freeCount4;
  start->freeSymbolCount5 = design.freeCount5;
  // The run state keeps a reference to the start state, which by now has its prize tables.
  BindOpeningRun(start);

  const auto end = FindInScene<SlotMachineStatePharaohFreeOpeningGameEnd>();
  end->director = director;
  end->extendReelManager = extendReelManager;
}

void PharaohFinder::BindOpeningRun(Ref<SlotMachineStatePharaohFreeOpeningGameStart> openingStart) {
  const PharaohConnector& design = *connector;
  auto& run = *FindInScene<SlotMachineStatePharaohFreeOpeningGameRun>();
  run.buttonState = buttonState;
  run.director = director;
  run.extendReelManager = extendReelManager;
  run.openingStart = openingStart;
  // This text is looked up by its id in the scene, while the scatter text comes from the
  // connector.
  run.textTotalCount = finder->FindTarget<CasinoString>(FinderID::OBJECT_ID::text_FreeCount);
  run.buttons = design.free_OpeningSelectButtons;
  run.textFreeScatter = design.free_TextFreeScatter;
  run.spinTime = design.free_SpinTime;
  run.effectDelayTime = design.free_EffectDelayTime;
  run.awardDelayTime = design.free_AwardDelayTime;
  run.runAudioSource = design.free_OpeningAudioSource;
  run.spinLoopAudioSource = design.free_SpinLoopSoruce;
  run.reelStopAudioSource = design.free_ReelBreakSoruce;
  // Stays last, so that the run state sets itself up with all its references and times in place. A
  // new field belongs above it.
  run.OpeningGameRunInit();
}

void PharaohFinder::SetFinderBonus() {
  const PharaohConnector& design = *connector;
  const Ref<SceneObject> holder = finder->FindTarget(FinderID::OBJECT_ID::bonus_game);
  // Both bonus components are added here at run time, to the object found by its id. Binding twice
  // would add them twice.
  PharaohBonusGameManager& game = *holder->AddComponent<PharaohBonusGameManager>();
  game.bonusUpDown = holder->AddComponent<PharaohBonusGameUpDown>();
  // The moving box plays through the same audio source as the bonus game itself, with a clip of
  // its own.
  game.bonusUpDown->audioSource = design.bonus_AudioSource;
  game.bonusUpDown->audioClip = design.bonus_MoveBoxSound;
  game.buttonState = buttonState;
  game.extendReelManager = extendReelManager;
  // Already bound by SetFinderFree, with its director, text and spin button.
  game.awardCheck = awardCheck;
  game.bonusAnimator = design.bonus_Animator;
  game.bonusAudioSource = design.bonus_AudioSource;
  game.bonusBGM = design.bonus_BGM;
  game.bonusReelStop = design.bonus_ReelStop;
  game.selectedScoreForm = design.bonus_selectedScore;
  game.notSelectedScoreForm = design.bonus_notSelectedScore;
  game.moveBox = design.bonus_MoveBox;
  game.moveBoxTotalTime = design.bonus_MoveBox_TotalTime;
  game.moveBoxGapTime = design.bonus_MoveBox_GapTime;
  game.moveBoxAcceleration = design.bonus_MoveBox_Acceleration;
  game.moveBoxTopPos = design.bonus_MoveBox_TopPosition;
  game.moveBoxMiddlePos = design.bonus_MoveBox_MiddlePosition;
  game.moveBoxBottomPos = design.bonus_MoveBox_BottomPosition;
  game.holdToSpin = design.bonus_HoldToSpinTime;
  game.spinToStop = design.bonus_SpinToStopTime;
  game.stopToAnimation = design.bonus_StopToAnimationTime;
  game.animationToShowScore = design.bonus_AnimationToShowScoreTime;
  game.animationShowDelay = design.bonus_AnimaitonShowDelayTime;
  game.showScoreToResult = design.bonus_ShowScoreToResultTime;
  game.awardDoneDelayTime = design.bonus_AwardDoneDelayTime;
  // The box starts hidden, whatever its state in the design.
  game.moveBox->SetActive(false);
}

}  // namespace client::legacy
