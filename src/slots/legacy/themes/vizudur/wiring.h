/*
 * Holds the design's references and settings in one component and spreads them from another.
 * PharaohConnector is plain data with defaults, while PharaohFinder reads it once and copies the
 * values into the states and the bonus game. A later change to the connector therefore doesn't
 * reach the numbers already copied.
 */
#pragma once
// Binds the design of Vizudur to its opening game and its bonus game.
#include "slots/legacy/themes/vizudur/bonus_game.h"

namespace client::legacy {

class SlotMachineFinder;

// What the design states. Times are in seconds.
class PharaohConnector : public Component {
  COMPONENT(PharaohConnector, Component)
 public:
  Ref<AudioSource> free_OpeningAudioSource, free_SpinLoopSoruce, free_ReelBreakSoruce;
  std::vector<Ref<Button>> free_OpeningSelectButtons;  // by reel
  Ref<CasinoString> free_ShowScore, free_TextFreeScatter;
  float free_SpinTime = 2, free_EffectDelayTime = 2, free_AwardDelayTime = 2.5f;
  // These go to the start state as they are, so they have to keep the layout it reads: ten
  // entries, those without a scatter prize first.
  std::vector<int> freeCount3, freeCount4, freeCount5;

  Ref<Animator> bonus_Animator;
  Ref<AudioSource> bonus_AudioSource;
  Ref<AudioClip> bonus_BGM;
  Ref<SceneObject> bonus_MoveBox;
  Ref<AudioClip> bonus_MoveBoxSound, bonus_ReelStop;
  Ref<zqLudraText> bonus_selectedScore, bonus_notSelectedScore;
  float bonus_MoveBox_TotalTime = 0, bonus_MoveBox_GapTime = 0, bonus_MoveBox_Acceleration = 1;
  Vec3 bonus_MoveBox_TopPosition, bonus_MoveBox_MiddlePosition, bonus_MoveBox_BottomPosition;
  float bonus_HoldToSpinTime = 2, bonus_SpinToStopTime = 2, bonus_StopToAnimationTime = 2;
  float bonus_AnimationToShowScoreTime = 2, bonus_AnimaitonShowDelayTime = 1;
  float bonus_ShowScoreToResultTime = 2, bonus_AwardDoneDelayTime = 1;
};

class PharaohFinder : public Component {
  COMPONENT(PharaohFinder, Component)
 public:
  // Meant for one call per scene, since each call makes another copy of the reels.
  void SetFinder();

 private:
  void Init();
  void CreateExtendReelManager();
  void SetFinderFree();
  void BindOpeningRun(Ref<SlotMachineStatePharaohFreeOpeningGameStart> openingStart);
  void SetFinderBonus();

  Ref<SlotMachineFinder> finder;
  Ref<PharaohConnector> connector;
  Ref<SlotMachineAnimatorDirector> director;
  Ref<SlotMachineGameButtonState> buttonState;
  // Made by CreateExtendReelManager, whereas Init finds the others.
  Ref<PharaohExtendReelManager> extendReelManager;
  Ref<SlotMachineStatePharaohFreeAwardCheck> awardCheck;
};

}  // namespace client::legacy
