#pragma once
#include "slots/machines/common/gated_popups.h"
#include "slots/machines/common/jackpot_popups.h"

namespace slots::s1052 {

class IntroPopup1052 : public FeaturePopup {
  COMPONENT(IntroPopup1052, FeaturePopup)
 public:
  void Initialize(bool /*isAuto*/, bool enableAutoClose, bool useVibrate) {
    FeaturePopup::Initialize(enableAutoClose, useVibrate);
  }
};

// A popup whose animation calls OnTranstion while it hides the reels.
class LinkStartPopup1052 : public FeaturePopup {
  COMPONENT(LinkStartPopup1052, FeaturePopup)
 public:
  Ref<SoundPlayer> openSound, transitionSound;

  void Initialize(std::function<void()> onLinkTransition, bool enableAutoClose, bool useVibrate);
  void OnTranstion();

 private:
  std::function<void()> OnLinkTransition;
};

class LinkResultPopup1052 : public GatedResultPopup {
  COMPONENT(LinkResultPopup1052, GatedResultPopup)
};

class JackpotPopup1052 : public CountingJackpotPopup {
  COMPONENT(JackpotPopup1052, CountingJackpotPopup)
 public:
  struct JackpotObject {
    RECORD(JackpotObject)
    Ref<SceneObject> backLight, ribbon, text, horn;
  };

  std::vector<JackpotObject> jackpotObjects;  // from Grand to Mini, as are the sounds
  std::vector<Ref<SoundPlayer>> jackpotSounds;

  void Open(int grade, int64_t coin, float duration);
  void AllJackpotOff();
  void SetJackpotObject(int index, bool enable);

 protected:
  void OnCreated() override { AllJackpotOff(); }
};

// Also shows the wild cells that the wheel has chosen.
class SuperFreespinStartPopup1052 : public FreeSpinPopup {
  COMPONENT(SuperFreespinStartPopup1052, FreeSpinPopup)
 public:
  std::vector<Ref<SceneObject>> superReels;  // by wedge

  void Initialize(int count, int superIndex, bool enableAutoClose, bool useVibrate, bool muteBgm);
};

}  // namespace slots::s1052
