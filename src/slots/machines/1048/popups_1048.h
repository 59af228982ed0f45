#pragma once
#include "slots/machines/common/gated_popups.h"

namespace slots::s1048 {

// Told when a popup counts its win, and when that is cut short.
using WinCoinAction = std::function<void(int64_t coins, float duration, bool paySoundOn)>;

// The quick-hit and magic jackpots of the base game.
class JackpotPopup1048 : public PopupBehaviour {
  COMPONENT(JackpotPopup1048, PopupBehaviour)
 public:
  std::vector<Ref<SceneObject>> jackpotGrade;  // from grade 1 on
  Ref<Text> jackpotCoin;
  Ref<Button> button, shareButton;
  float autoCloseDuration = 0;
  Ref<SceneObject> includeLineBet;  // says that the amount includes line wins
  Ref<SoundPlayer> quickHitPaySound, magicHitPaySound;
  float closeTime = 0.5f;

  void Open(int grade, bool includeLine, int64_t coin, bool isAutoClose, float winCoinDuration,
            std::function<void()> onShare, WinCoinAction onWinCoin);
  void Close() override;  // not before it is idle
  void Share();
  void OnDispatchWinCoin();

  // Called by its animation.
  void OnIdle() { isIdle_ = true; }
  void SetCoinCounting();

 protected:
  void OnCreated() override;

 private:
  Routine CloseLater();

  int64_t winCoin_ = 0;
  float winCoinDuration_ = 0;
  bool isIdle_ = false, isClosed_ = false;
  std::function<void()> onShare_;
  WinCoinAction onWinCoin_;
  Ref<SoundPlayer> paySound_;
};

class LinkStartPopup1048 : public FeaturePopup {
  COMPONENT(LinkStartPopup1048, FeaturePopup)
 public:
  Ref<Button> button;
  Ref<Animator> anim;
  float closeTime = 0.667f, openTime = 1;

  void Initialize(bool enableAutoClose, bool useVibrate) override;
  void Close() override;

 protected:
  void OnCreated() override;

 private:
  IntroGate gate_;
};

class LinkResultWinPopup1048 : public GatedResultPopup {
  COMPONENT(LinkResultWinPopup1048, GatedResultPopup)
 public:
  LinkResultWinPopup1048() { openTime = 1, closeTime = 0.667f; }

 protected:
  Routine PlayOut() override;
};

// A jackpot of the link game. It is part of the machine, and switches its own object off.
class QuickHitLinkPopup1048 : public Component {
  COMPONENT(QuickHitLinkPopup1048, Component)
 public:
  using WinSoundAction = std::function<void(int64_t coins, float duration)>;

  static constexpr std::string_view TRIGGER_CLOSE = "Close";

  std::vector<Ref<SceneObject>> jackpotGrade;
  Ref<Animator> multiplier;
  float autoCloseDuration = 0, multiAutoCloseDuration = 0;
  Ref<Text> jackpotCoin;
  Ref<Animator> anim;
  float closeTime = 0;
  Ref<SceneObject> multiplier2x, multiplier3x;
  float winCoinDuration = 0, winCoinMultiDuration = 0;
  Ref<SoundPlayer> jackpotSound, jackpotMultiSound, multiTagSound;

  // The coins include the multiplier.
  void Open(int jackpotIndex, int multiCount, int64_t coins, WinSoundAction onWinSound);
  void Close();
  void AllJackpotGradeOff();

  // Called by its animation.
  void SetCoinCounting() { CountTo(winCoin_); }
  void SetCoinMultiCounting();
  void PlaySoundMultiTag();

 protected:
  void OnCreated() override;

 private:
  void CountTo(int64_t coins);
  void HideTags();
  Routine CloseLater();

  WinSoundAction onWinSound_;
  int64_t winCoin_ = 0, winCoinMulti_ = 0;
  bool mul_ = false, isClosed_ = false;
};

// The jackpot of the pick game; there is one popup for each colour.
class PickHitPopup1048 : public PopupBehaviour {
  COMPONENT(PickHitPopup1048, PopupBehaviour)
 public:
  static constexpr std::string_view CLOSE_TRIGGER = "close";

  std::vector<Ref<SceneObject>> jackpotGrade;  // from the top bubble down
  float closeTime = 0, winCoinDuration = 0;
  Ref<Button> button, shareButton;
  float autoCloseDuration = 0;
  Ref<Text> jackpotCoin;

  // The grade is the bubble's value. onTransition may be called twice.
  void Open(int grade, int64_t coins, bool enableAutoClose, std::function<void()> onTransition,
            std::function<void()> onShare, WinCoinAction onWinCoin);
  void SetJackpotGrade(int grade);
  void Close() override;  // not before its intro has played
  void Share();

  // Called by its animation.
  void SetIdle() { isPlayedIntro_ = true; }
  void SetCoinCounting();
  void OnTranstion() { StartRoutine(Transition()); }
  void OnDispatchWinCoins() {}

 protected:
  void OnCreated() override;

 private:
  Routine Transition();
  Routine OnClosed();

  bool isClosed_ = false, isPlayedIntro_ = false;
  std::function<void()> onShare_, onTransition_;
  WinCoinAction onWinCoin_;
  int64_t winCoin_ = 0;
};

}  // namespace slots::s1048
