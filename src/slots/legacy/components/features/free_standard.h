#pragma once
// The standard presentation of free games: the switch of the reels, the counter, and the total at
// the end.
#include "engine/animation/animator.h"
#include "slots/legacy/hub/free_controller.h"

namespace client::legacy {

class InGameNetwork;
class RaruvIrazerevFreeGame;
class SlotGameControllerBonusExtension;
class SlotGameControllerMessage;
class SlotGameReelEventStandard;
class VidUrOredidiPearlBonusGameManager;

// What both generations do alike.
class SlotGameControllerFreeCommon : public SlotGameControllerFreeExtension {
  EXTENSION(SlotGameControllerFreeCommon, SlotGameControllerFreeExtension)
 public:
  Ref<SlotGameReelEventStandard> slotGameReelEventStandard;
  Ref<SlotGameControllerBonusExtension> bonusStandard;  // its game multiplies the total
  bool FreeResultBonusCallBack = false;                 // that game has ended
  // These get "FreeStartBlind" and "FreeEndBlind".
  std::vector<Ref<SceneObject>> introCoverBlind, outtroCoverBlind;
  Ref<InGameNetwork> inGameNetwork;

  Routine UpdateScatterEvent(float delayTime, int winFreeCount, int totalFreeCount,
                             bool isMain) override;
  Routine FreeGameExit() override;
  void SaveFreeGame(const Bytes& freeGameData) override;
  void UseMainStrips() override;
  Routine UseFreeStrips();
  Routine StartFreeResultBonusGame();
  void ShowResult();
  virtual void ShowResultCallback() = 0;  // the result panel has closed

 protected:
  void OnCreated() override;
  virtual int FirstFreeResultScore() const = 0;  // stands before the multipliers of that game
};

class SlotMachineGameControllerFreeStandard : public SlotGameControllerFreeCommon {
  EXTENSION(SlotMachineGameControllerFreeStandard, SlotGameControllerFreeCommon)
 public:
  Routine FreeGameEnter() override { return UseFreeStrips(); }
  void ShowResultCallback() override;

 protected:
  int FirstFreeResultScore() const override;
};

// For the older machines, whose cover animations switch the reels and report their ends by name.
class SlotGameControllerFreeStandard : public SlotGameControllerFreeCommon {
  EXTENSION(SlotGameControllerFreeStandard, SlotGameControllerFreeCommon)
 public:
  Ref<Animator> freeCoverEvent, freeGUIEvent;
  Ref<RaruvIrazerevFreeGame> raruvIrazerevFreeGame;
  Ref<VidUrOredidiPearlBonusGameManager> pearlBonusGameManager;
  Ref<SlotGameControllerMessage> controllerMessage;  // not read: it only leads to Hub()

  Routine FreeGameEnter() override;
  Routine FreeGameExit() override;
  void ShowResultCallback() override;
  void FreeGameEnterAnimationEnd();
  void FreeGameExitAnimationEnd();
  void CaverAnimationActive(bool isActive);
  Routine HideCoverActive();

  // The exit animation brings the main strips back, so the hub must not do it again.
  template <class T>
  static constexpr uint32_t HooksOf() {
    return Base::HooksOf<T>() & ~Bit(Hook::UseMainStrips);
  }

 protected:
  void OnCreated() override;
  int FirstFreeResultScore() const override { return 0; }

 private:
  void PlayCover(std::string_view trigger, std::string_view directorTrigger);

  bool freeGameEnterAnimationEnd = false, freeGameExitAnimationEnd = false;
  RoutineHandle hiding_;
};

}  // namespace client::legacy
