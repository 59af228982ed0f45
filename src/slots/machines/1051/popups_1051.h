#pragma once
#include "slots/framework/ui/popups/feature_popups.h"

namespace slots::s1051 {

class SlotMachine1051;

// One of the sounds by chance; the last is played only if it is the only one.
void PlayAnyButLast(const std::vector<Ref<SoundPlayer>>& sounds);

// Won with bucks on the main reels.
class RapidJackpotPopup1051 : public JackpotPopup {
  COMPONENT(RapidJackpotPopup1051, JackpotPopup)
 public:
  std::vector<Ref<SceneObject>> jackpotGradeArr;
  std::vector<Ref<SoundPlayer>> introSoundArr;  // by grade

  void Open(int grade, int64_t coins, bool enableAutoClose, std::function<void()> onShared,
            bool vibrate, std::optional<WinSoundInfo> soundInfo);
  void SetJackpotGrade(int grade);
  Ref<SoundPlayer> GetIntroSoundByJackpotGrade(int grade) const;
};

// Won in a mini slot.
class DiamondJackpotPopup1051 : public JackpotPopup {
  COMPONENT(DiamondJackpotPopup1051, JackpotPopup)
 public:
  std::vector<Ref<SceneObject>> diamondList, diamondTrailList;  // by mini slot
  Ref<Animator> animator;
  int currentMiniSlotIndex = 0;

  void Open(int miniSlotIndex, int64_t coins, bool enableAutoClose, std::function<void()> onShared,
            bool vibrate, std::optional<WinSoundInfo> soundInfo);
  void ResetDiamond();
  void UpdateDiamond();
  void UpdateDiamondTrail();  // the diamond turns into its trail

 protected:
  void OnCreated() override;
};

class MiniSlotStartPopup1051 : public FeaturePopup {
  COMPONENT(MiniSlotStartPopup1051, FeaturePopup)
 public:
  Ref<Button> button;
  std::vector<Ref<SoundPlayer>> beginSoundArr;

  void Open(Ref<SlotMachine1051> machine, int miniSlotCount, bool enableAutoClose, bool useVibrate);
  void Close() override;
  void PlayBeginSound(int miniSlotCount);

 protected:
  void OnCreated() override;

 private:
  Ref<SlotMachine1051> slotMachine;
};

class FreeSpinStartPopup1051 : public FreeSpinPopup {
  COMPONENT(FreeSpinStartPopup1051, FreeSpinPopup)
 public:
  std::vector<Ref<SoundPlayer>> introSoundArr;

  void Open(int count, bool enableAutoClose, bool useVibrate, bool muteBgm);
  void RandomPlayIntro() { PlayAnyButLast(introSoundArr); }
};

class SuperFreeSpinStartPopup1051 : public FreeSpinStartPopup1051 {
  COMPONENT(SuperFreeSpinStartPopup1051, FreeSpinStartPopup1051)
 public:
  void Open(int count, bool enableAutoClose, bool useVibrate, bool muteBgm);  // the intro first
};

}  // namespace slots::s1051
