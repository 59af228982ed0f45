#pragma once
// The standard way into a bonus game and out of it. The game is an object of its own, and all that
// passes between the two are messages.
#include "engine/animation/animator.h"
#include "slots/legacy/hub/bonus_controller.h"

namespace client::legacy {

class CharacterManager;
class InGameNetwork;
class RaruvIrazerevFreeGame;
class ReelManager;
class SlotMachineAnimatorDirector;
class SlotMachineScoreResult;

// What both generations do alike.
class SlotGameControllerBonusCommon : public SlotGameControllerBonusExtension {
  EXTENSION(SlotGameControllerBonusCommon, SlotGameControllerBonusExtension)
 public:
  std::string startAutoPlayMessage = "AutoPlay";
  Ref<SlotMachineAnimatorDirector> slotMachineAnimatorDirector;
  Ref<InGameNetwork> inGameNetwork;
  Ref<ReelManager> mainReelManager;
  Ref<CharacterManager> characterManager;

  void SaveBonusGame(const Bytes& bonusGameData) override;
  void StartAutoPlay() override;
  void SendMessageOnGameEnd();
  void FindMainReelManager();
  // What the bonus game is told; it brings the character for it in.
  SlotBonusGameInfo GameInfo(std::vector<double> extra);

 protected:
  void OnCreated() override;
  void SwitchStrips(bool isActive, float delay);
  void LaunchGame(std::vector<double> extra);  // where there is none, the bonus ends
  void RestoreCharacter();

 private:
  Ref<Animator> StartInteraction(int bonusType);
  Routine EndMissingGame();

  RoutineHandle switching_;
};

class SlotMachineGameControllerBonusStandard : public SlotGameControllerBonusCommon {
  EXTENSION(SlotMachineGameControllerBonusStandard, SlotGameControllerBonusCommon)
 public:
  Ref<SlotMachineScoreResult> slotMachineScoreResult;

  Routine StartBonusGame() override;
  Routine StopBonusGame() override;

 protected:
  void OnCreated() override;
};

// For the older machines: it waits for a cover animation, which reports its ends by name.
class SlotGameControllerBonusStandard : public SlotGameControllerBonusCommon {
  EXTENSION(SlotGameControllerBonusStandard, SlotGameControllerBonusCommon)
 public:
  Ref<Animator> bonusCoverEvent;
  Ref<RaruvIrazerevFreeGame> raruvIrazerevFreeGame;

  Routine StartBonusGame() override;
  Routine StopBonusGame() override;
  void BonusGameEnterAnimationEnd();
  void BonusGameExitAnimationEnd();
  void CoverAnimationActive(bool isActive);
  Routine HideCoverActive();

 protected:
  void OnCreated() override;

 private:
  bool PlayCover(std::string_view trigger, std::string_view directorTrigger);  // false: has none

  bool bonusGameEnterAnimationEnd = false, bonusGameExitAnimationEnd = false;
  RoutineHandle hiding_;
};

}  // namespace client::legacy
