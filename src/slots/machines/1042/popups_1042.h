#pragma once
// The machine's own popups. Their animations call the methods that are marked as events.
#include "slots/framework/ui/popups/feature_popups.h"

namespace slots::s1042 {

class JackpotPopup1042 : public PopupBehaviour {
  COMPONENT(JackpotPopup1042, PopupBehaviour)
 public:
  std::vector<Ref<SceneObject>> jackpotGrade, particles;  // by grade
  Ref<Animator> animator;
  Ref<Text> jackpotCoin;
  Ref<Button> button, shareButton;
  Ref<SceneObject> lineBetText;  // says that line wins are included
  float autoCloseDuration = 0;
  int fontSizeRegular = 0, fontSizeLarge = 0;
  int64_t LargeTextValue = 0;  // from which on the large font is used
  Ref<SoundPlayer> buttonSound;

  void Open(int grade, int64_t coin, bool isAutoClose, float winCoinDuration, bool isIncludeLineBet,
            std::function<void()> onShare, std::function<void(int64_t)> onWinCoin);
  void StartWinCoin();                               // event
  void OnAppearBttuon() { isButtonAppear_ = true; }  // event; until then it can't be closed
  void Share();
  void Close() override;

 protected:
  void OnCreated() override;

 private:
  void ShowGrade(int grade);

  bool isButtonAppear_ = false, isClosed_ = false;
  std::function<void()> onShare_;
  std::function<void(int64_t)> onWinCoin_;
  int64_t coinValue_ = 0;
  float winCoinDuration_ = 0;
};

// A popup that can be closed once its intro has played, and then starts the link game.
class IntroGatedPopup : public FeaturePopup {
  COMPONENT(IntroGatedPopup, FeaturePopup)
 public:
  Ref<Button> button;
  float closeTime = 0;

  void Close() override;

 protected:
  using Action = std::function<void()>;

  void OnCreated() override;
  void Begin(std::vector<Action> onClose, std::string_view closeTrigger, bool enableAutoClose,
             bool useVibrate);

  bool isPlayedIntro = false;

 private:
  Routine PlayOut();

  std::vector<Action> onClose_;
  std::string closeTrigger_;
  bool isClosed_ = false;
};

class LinkStartPopup1042 : public IntroGatedPopup {
  COMPONENT(LinkStartPopup1042, IntroGatedPopup)
 public:
  static constexpr std::string_view ON_CLICK_TRIGGER = "Click";

  void Initialize(Action onLinkInit, bool enableAutoClose, bool useVibrate) {
    Begin({onLinkInit}, ON_CLICK_TRIGGER, enableAutoClose, useVibrate);
  }
  void SetIdle() { isPlayedIntro = true; }  // event
  void SetLinkInit() {}                     // event; only the super popup acts on it
};

class LinkSuperStartPopup1042 : public IntroGatedPopup {
  COMPONENT(LinkSuperStartPopup1042, IntroGatedPopup)
 public:
  static constexpr std::string_view ON_CLOSE_TRIGGER = "Close";

  void Initialize(Action onLinkInit, Action onLinkClick, bool enableAutoClose, bool useVibrate) {
    Begin({onLinkInit, onLinkClick}, ON_CLOSE_TRIGGER, enableAutoClose, useVibrate);
  }
  void SetLinkInit() { isPlayedIntro = true; }  // event
};

class LinkEndPopup1042 : public FeaturePopup {
  COMPONENT(LinkEndPopup1042, FeaturePopup)
 public:
  float closeTime = 0;

  void Initialize(std::function<void()> onPlayBGM, bool enableAutoClose, bool useVibrate);
  void PlayBGM();  // event

 protected:
  void OnCreated() override;

 private:
  Routine PlayOut();

  std::function<void()> onPlayBGM_;
};

class FreespinResultPopup1042 : public ResultWinPopup {
  COMPONENT(FreespinResultPopup1042, ResultWinPopup)
 public:
  float coinCountTime = 0;

  void Initialize(int64_t coins, bool enableAutoClose, std::function<void()> onShare) override;
};

}  // namespace slots::s1042
