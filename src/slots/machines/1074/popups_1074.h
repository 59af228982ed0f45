#pragma once
#include "slots/framework/ui/popups/feature_popups.h"

namespace slots {
class ShakeTrigger;
}

namespace slots::s1074 {

// A popup whose animation cracks its bottles, in a new order each time.
class FreeSpinPopup1074 : public FreeSpinPopup {
  COMPONENT(FreeSpinPopup1074, FreeSpinPopup)
 public:
  std::string bottleCrackTriggerName = "Crack", bottleShakeID = "ShakePopup";
  std::vector<Ref<Animator>> bottleAnimList;
  Ref<ShakeTrigger> bottleShakeTrigger;
  Ref<SoundPlayer> crackSFX;

  void ResetBottles();
  void CrackBottle();

 protected:
  void OnEnabled() override;

 private:
  std::vector<Ref<Animator>> bottleAnimQueue_;  // not cracked yet; the next is the last
};

class ResultWinPopup1074 : public ResultWinPopup {
  COMPONENT(ResultWinPopup1074, ResultWinPopup)
 public:
  Ref<Text> totalFreeSpinText;

  void Initialize(int64_t coins, int totalFreeSpins, bool enableAutoClose,
                  std::function<void()> onShare);
};

}  // namespace slots::s1074
