#pragma once
#include "slots/framework/ui/popups/feature_popups.h"

namespace slots::s1052 {

class IntroPopup1052 : public FeaturePopup {
  COMPONENT(IntroPopup1052, FeaturePopup)
 public:
  using FeaturePopup::Initialize;
  void Initialize(bool /*isAuto*/, bool enableAutoClose, bool useVibrate) {
    FeaturePopup::Initialize(enableAutoClose, useVibrate);
  }
};

// A popup whose animation calls OnTranstion while it hides the reels.
class LinkStartPopup1052 : public FeaturePopup {
  COMPONENT(LinkStartPopup1052, FeaturePopup)
 public:
  Ref<SoundPlayer> openSound, transitionSound;

  using FeaturePopup::Initialize;
  void Initialize(std::function<void()> onLinkTransition, bool enableAutoClose, bool useVibrate);
  void OnTranstion();

 private:
  std::function<void()> OnLinkTransition;
};

// Can't be closed before its intro has played.
class LinkResultPopup1052 : public ResultWinPopup {
  COMPONENT(LinkResultPopup1052, ResultWinPopup)
 public:
  static constexpr std::string_view TRIGGER_CLOSE = "Close";

  Ref<Animator> anim;
  float closeTime = 0, openTime = 0;

  void Initialize(int64_t wonCoins, bool enableAutoClose, std::function<void()> onShared) override;
  void Close() override;
  void OnTimesUp() override;
  void OnClosed() { StartRoutine(PlayOut()); }

 protected:
  void OnCreated() override;

 private:
  Routine PlayOut();

  bool isClosed = false, isPlayedIntro = false;
};

class JackpotPopup1052 : public PopupBehaviour {
  COMPONENT(JackpotPopup1052, PopupBehaviour)
 public:
  struct JackpotObject {
    RECORD(JackpotObject)
    Ref<SceneObject> backLight, ribbon, text, horn;
  };

  std::vector<JackpotObject> jackpotObjects;  // from Grand to Mini, as are the sounds
  std::vector<Ref<SoundPlayer>> jackpotSounds;
  Ref<Text> jackpotCoin;
  float autoCloseDuration = 0, closeTime = 0.5f;

  void Open(int grade, int64_t coin, float duration);
  void AllJackpotOff();
  void SetJackpotObject(int index, bool enable);
  void SetCoinCounting();
  void Close() override;

 protected:
  void OnCreated() override { AllJackpotOff(); }

 private:
  int64_t winCoin = 0;
  float winCoinDuration = 0;
  bool isClosed = false;
};

// Also shows the wild cells that the wheel has chosen.
class SuperFreespinStartPopup1052 : public FreeSpinPopup {
  COMPONENT(SuperFreespinStartPopup1052, FreeSpinPopup)
 public:
  std::vector<Ref<SceneObject>> superReels;  // by wedge

  void Initialize(int count, int superIndex, bool enableAutoClose, bool useVibrate, bool muteBgm);
};

}  // namespace slots::s1052
