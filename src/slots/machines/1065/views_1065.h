#pragma once
// The pot, the jackpot displays, the wheel of sticky reels, and the popups.
#include "engine/animation/animator.h"
#include "engine/ui/describable.h"
#include "slots/framework/machine/wheel.h"
#include "slots/framework/ui/jackpot_hud.h"
#include "slots/framework/ui/popups/feature_popups.h"
#include "slots/machines/common/common.h"
#include "slots/machines/common/skippable_popups.h"

namespace slots::s1065 {

// Jackpots are named after the number of jackpot symbols that wins them.
inline constexpr int MIN_JACKPOT = 5, MAX_JACKPOT = 9;
inline constexpr int MAX_POT_STEP = 5;
inline constexpr std::string_view JACKPOT_SYMBOL_ID = "21";

// The reels that stay wild in a free game, by the wheel's segment. An answer only names the
// segment: if the server's table differs, the wrong reels turn wild.
using StickyReels = std::array<int, 5>;
inline constexpr std::array<StickyReels, 8> STICKY_REEL_INFO_INDEX{{
    {0, 1, 0, 1, 0},
    {0, 1, 0, 0, 1},
    {0, 1, 0, 1, 1},
    {1, 0, 1, 1, 0},
    {1, 1, 1, 1, 1},
    {0, 0, 1, 0, 0},
    {0, 0, 0, 0, 1},
    {1, 1, 0, 1, 0},
}};

class Pot1065 : public Component, public Describable {
  COMPONENT(Pot1065, Component)
 public:
  static constexpr std::string_view STEP_INT_NAME = "Step", UP_TRIGGER_NAME = "Up",
                                    SAVE_TRIGGER_NAME = "Save", HIT_TRIGGER_NAME = "Hit";
  Ref<Animator> ani;
  Ref<SceneObject> pot;
  int potStep = 0;

  Vec3 GetPotPosition() const { return {pot->Position().x, pot->Position().y, 0}; }
  void SetPot(int step);
  void UpPot(int step) { Show(step, UP_TRIGGER_NAME); }
  void SavePot() { Show(potStep, SAVE_TRIGGER_NAME); }
  void HitPot() { Show(1, HIT_TRIGGER_NAME); }
  void Describe(Description& out) override;

 private:
  void Show(int step, std::string_view trigger);
};

// Shows its running number among the jackpot symbols of the spin.
class JackpotSymbol1065 : public Component {
  COMPONENT(JackpotSymbol1065, Component)
 public:
  static constexpr int MAX_JACKPOT_NUM = 9;
  static constexpr std::string_view OVER_JACKPOT_ADD_STRING = "9+";
  std::vector<Ref<TextMesh>> jackpotNumText;

  void SetJackpotNum(int number);
  // Gives the reel's jackpot symbols the numbers after `count`, from the top. False: it has none.
  static bool NumberAll(const BaseReel& reel, int& count);

 protected:
  void OnDisabled() override { Show({}); }

 private:
  void Show(std::string_view words);
};

// Plays the next of the rising sounds; the last one repeats.
void PlayRising(const std::vector<Ref<SoundPlayer>>& sounds, int& next);

// A count above the highest jackpot stands for that one.
class JackpotHUD1065 : public Component {
  COMPONENT(JackpotHUD1065, Component)
 public:
  static constexpr std::string_view HIT_TRIGGER_NAME = "Hit", IDLE_TRIGGER_NAME = "Idle";
  Ref<SceneObject> root;
  Ref<CanvasGroup> canvasGroup;
  Ref<JackpotHUD> jackpotHud;             // the highest first
  std::vector<Ref<Animator>> jackpotAni;  // the lowest first

  void SetActive(bool show);
  void WinJackpot(int jackpot) { Trigger(jackpot, HIT_TRIGGER_NAME); }
  void SetIdle(int jackpot) { Trigger(jackpot, IDLE_TRIGGER_NAME); }
  void SetJackpotCoin(int jackpot, const std::vector<int64_t>& values);
  void SetJackpotCoin(int jackpot, int64_t coin);

 private:
  static int EntryOf(int jackpot) { return MAX_JACKPOT - std::clamp(jackpot, 0, MAX_JACKPOT); }
  void Trigger(int jackpot, std::string_view name);
};

struct FreeWheelWild {
  RECORD(FreeWheelWild)
  std::vector<Ref<SceneObject>> wildObjectList;  // by reel
};

class FreeWheel1065 : public Component, public Describable {
  COMPONENT(FreeWheel1065, Component)
 public:
  static constexpr std::string_view SPIN_TRIGGER_NAME = "Spin", RESULT_TRIGGER_NAME = "Result";
  Ref<SceneObject> root;
  Ref<Animator> ani;
  Ref<Wheel> wheel;
  Ref<Button> spinButton;
  std::vector<FreeWheelWild> wheelWildList;
  float wheelOpenDuration = 1, wheelBeforeSpinDuration = 0.3f, wheelSpinDuration = 2;
  float wheelStopDuration = 3, wheelResultDuration = 2;
  Ref<SoundPlayer> sfxSpinWheel, sfxResultWheel;

  void SetActive(bool show);
  void SetWheel(int index, StickyReels stickyList, float speed);
  void SetWildObject();
  // Ends when the player has spun it and the result was shown. `callback` runs when it can be spun,
  // `setWild` when its animation calls SetWild.
  Routine SetWheelRoutine(std::function<void()> callback, std::function<void()> setWild);
  void OnClickSpinButton();
  Routine SpinWheelRoutine();
  void StopWheel() { wheel->Stop(wheelIndex); }
  void SetWild();
  void Describe(Description& out) override;

 protected:
  void OnCreated() override;

 private:
  StickyReels sticyReelList{};
  int wheelIndex = 0;
  float wheelSpinSpeed = 0;
  bool isCompleteSpin = false, showsResult_ = false;
  std::function<void()> setWildCallback;
};

class FreeStartPopup1065 : public FreeSpinPopup {
  COMPONENT(FreeStartPopup1065, FreeSpinPopup)
 public:
  static constexpr int FREE_SPIN_NUM_1 = 7, FREE_SPIN_NUM_2 = 10, FREE_SPIN_NUM_3 = 15;
  static constexpr int FREE_SPIN_NUM_1_INDEX = 0, FREE_SPIN_NUM_2_INDEX = 1,
                       FREE_SPIN_NUM_3_INDEX = 2;
  std::vector<Ref<SceneObject>> freeSpinNumObjectList;

  void Initialize(int count, bool enableAutoClose, bool useVibrate, bool muteBgm);
  void SetFreeSpinObject();
};

class FreeEndPopup1065 : public FreeEndPopup {
  COMPONENT(FreeEndPopup1065, FreeEndPopup)
};

class JackpotPopup1065 : public SkippablePopup {
  COMPONENT(JackpotPopup1065, SkippablePopup)
 public:
  static constexpr std::string_view STEP_INT_NAME = "Step", OPEN_TRIGGER_NAME = "Open";
  static constexpr int NOT_SKIP_JACKPOT = 9;
  Ref<Animator> ani;
  Ref<SetNumberPlayer> jackpotCoinText;
  std::vector<Ref<SoundPlayer>> sfxOpen;  // the lowest jackpot's first
  Ref<SceneObject> linePayObject;
  Ref<Text> titleText;

  void Set(int64_t coins, int jackpot);
  void SetLinePay(bool include) { linePayObject->SetActive(include); }
};

}  // namespace slots::s1065
