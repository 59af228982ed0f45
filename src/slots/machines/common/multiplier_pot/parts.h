#pragma once
// The components of the machines with a multiplier reel and a pot.
#include "slots/framework/reels/vertical_reel.h"

namespace slots {

class MultiplierPotMachine;

// The multiplier reel, with the two moves that strike low multipliers out before free spins.
class MultiplierReel : public VerticalReel {
  COMPONENT(MultiplierReel, VerticalReel)
 public:
  float eventReelSpinDuration = 0, eventReelDeleteDuration = 0, symbolDiappearTime = 0;
  std::string emptySymbolID = "9";

  Routine ReelNext();                          // one symbol down
  Routine MoveSymbolsAt(int mainSymbolIndex);  // strikes that row out and closes the gap
};

// What the pot's animations call.
class PotAnimationCtrl : public Component {
  COMPONENT(PotAnimationCtrl, Component)
 public:
  static constexpr std::string_view POT_SAVE = "save";
  Ref<Animator> potAnimator;
  Ref<SceneObject> potSaveObject;

  void PotTrailOn();
  void PotSaveOn();

 protected:
  void OnCreated() override;
};

// The displays of the free spins: counter, title, multiplier and result.
class MultiplierPotUI : public Component, public ISlotMachineListener {
  COMPONENT(MultiplierPotUI, Component)
 public:
  static constexpr int EXTRA_INDEX_BET_INDEX = 6;

  Ref<MultiplierPotMachine> slotMachine;
  Ref<Text> currentRespinText, totalRespinText;
  float respinTextAnimTime = 0;
  std::vector<Ref<SceneObject>> introTitleObjects, uiTitleObject;  // by the size of the free game
  Ref<Text> resultCoinText;
  float congratuDelayTime = 0, resultCoinDelayTime = 0, resultCoinAnimTime = 0;
  float resultCutSoundTime = 0;
  std::vector<Ref<SceneObject>> multiples;  // from the lowest multiplier on
  Ref<SoundPlayer> congratuSound, freeYouveWonSound, freeYouveWonCutSound;
  Ref<SoundPlayer> unlockSound, lockSound, resultLightSound;

  int TOTALBET_INDEX_UNLOCK = 0;
  int multiIndex = -1;  // of the picture that is shown
  int currentBetIndex = 0;

  void OnSlotMachineStart() override;
  bool IsLock() const { return currentBetIndex < TOTALBET_INDEX_UNLOCK; }
  void OnTotalBetChange(int64_t totalBet);
  void OnUnlockButtonClicked();

  void SetTotalRespinCount(int total, int current);
  void SetTitle(int total);
  int GetTitleIndex(int total) const;  // -1: no free game has that size
  void SetCurrentRespin(int current);
  virtual void OnFreeMultiple(int symbolID);
  virtual void OffFreeMultiple();
  Routine OnFreeResult(int64_t resultCoins);
  void OffFreeResult();

 protected:
  explicit MultiplierPotUI(std::array<int, 3> freeSpinCounts) : FREESPIN_COUNT(freeSpinCounts) {}
  virtual void OnBetIndexChanged(bool /*isUp*/) {}

  const std::array<int, 3> FREESPIN_COUNT;
};

}  // namespace slots
