#pragma once
#include "engine/ui/describable.h"
#include "slots/framework/ui/jackpot_hud.h"

namespace slots::s1043 {

class SlotMachine1043;

// The jackpots with the grades that the bet unlocks, their popups, and the two counters of the link
// game.
class SlotUI1043 : public Component, public ISlotMachineListener, public Describable {
  COMPONENT(SlotUI1043, Component)
 public:
  Ref<SlotMachine1043> slotMachine;
  Ref<JackpotHUD> jackpotHUD;
  Ref<Animator> jackpotAnimator, jackpotEffectAnimator, titleAndLink;
  std::vector<Ref<Text>> unlockBetTexts;  // from benefit grade 1 on
  Ref<Animator> remainAnimator;
  Ref<Animator> nextWins;
  Ref<Text> nextWinsText;
  Ref<SceneObject> nextWinsTarget;
  Ref<ParticleSystem> collectPtc, toBluePtc;
  Ref<Animator> jackpotPopupAnimator;
  std::vector<Ref<Text>> jackpotPopupCoinTexts;  // mega, major, minor, mini; the sounds as well
  std::vector<Ref<SoundPlayer>> sfxOpenJackpotPopups;
  float jackpotPopupDelay = 0;
  float jackpotPopupMegaDuration = 1.75f, jackpotPopupMajorDuration = 1.75f;
  float jackpotPopupMinorDuration = 1.75f, jackpotPopupMiniDuration = 1.75f;
  Ref<SoundPlayer> sfxUnlockJackpot;

  // --- run-time state
  int currentGrade = 0;  // of the bet
  std::vector<int64_t> finalJackpotCoins;
  std::vector<int64_t> winJackpotCoins;  // as shown: a won amount stays until its popup is over
  int64_t nextWinValue = 0;

  void OnSlotMachineStart() override;

  // --- what the bet unlocks
  bool HasGrandJackpotChance() const { return currentGrade > 3; }
  void InitBet();
  void UpdateUnlockBetValue();
  void InitJackpotUI();
  void ResetJackpotUI();
  void OnTotalBetChange(int64_t totalBet);
  void OnJackpotButtonClicked(int nextGrade);

  // --- jackpot amounts
  void ResetJackpotCoins(const std::vector<int64_t>& values);
  int64_t GetWinjackpotCoins(int index) const;
  void SetWinJackpotCoins(int index, int64_t value);
  void UpdateJackpotHUD(bool immediately);
  void UpdateToNextJackpotValue(int index);
  void WinJackpot(int grade);  // lights it; -1: none
  Routine OpenJackpotPopup(int jackpotGrade);
  static std::string_view JackpotName(int jackpotGrade);  // empty for one without a popup

  // --- remaining respins
  void LinkStart();
  void LinkEnd();
  void LinkSpinStart();
  void RecoveryReaminCount();
  void LinkComplete();
  void SetLinkSpinImmediately(int count);

  // --- next wins
  static KMBOption NextWinsKMBOption();
  Vec3 NextWinsPos() const { return nextWinsTarget->Position(); }
  void AddNextWis(int64_t value) { SetNextWins(nextWinValue + value); }
  void SetNextWins(int64_t value);
  void AnimCollect();
  void AnimToBlue();
  void AnimToBlueLaunch();

  void Describe(Description& out) override;
};

}  // namespace slots::s1043
