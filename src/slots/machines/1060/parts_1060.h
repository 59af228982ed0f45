#pragma once
#include "slots/framework/reels/effects/curve_movement.h"
#include "slots/machines/common/keno/machine.h"

namespace slots::s1060 {

class KenoUI1060 : public KenoSidePanel {
  COMPONENT(KenoUI1060, KenoSidePanel)
};
class HotCold1060 : public KenoHotCold {
  COMPONENT(HotCold1060, KenoHotCold)
};

class PayTable1060 : public KenoPayTable {
  COMPONENT(PayTable1060, KenoPayTable)
 public:
  void ShowHitBar(int hitCount) override;  // that row alone: the bar climbs during the draw
};

class RollingMessage1060 : public RollingMessage {
  COMPONENT(RollingMessage1060, RollingMessage)
 public:
  static constexpr int HIT_WAIT_MUL = 6, HIT_FREESPIN = 7, HIT_RETRIGGER = 8;
  static constexpr int JACKPOT_GRAND = 9, JACKPOT_MAJOR = 10, JACKPOT_MINOR = 11;
  static constexpr std::string_view FLASH_TRIGGER_NAME = "Flash", IDLE_TRIGGER_NAME = "Idle";

  RollingMessage1060();

  void OnHitCountUpdate(int count) override;
  void OnIdle() override;
  void OnSpinEndHitWaiting() override { Show(IDLE_TRIGGER_NAME, HIT_WAIT); }
  void OnSpinEndHitWaiting(int64_t mul);
  void OnFreeSpin() { Show(FLASH_TRIGGER_NAME, HIT_FREESPIN); }
  void OnRetrigger() { Show(FLASH_TRIGGER_NAME, HIT_RETRIGGER); }
  void OnJackpot(int jackpotIndex) override;

 protected:
  int64_t MessageNumber() const override {
    return CurrentState() == HIT_WAIT_MUL ? mul_ : hitCount;
  }

 private:
  void Show(std::string_view trigger, int state);
  int64_t mul_ = 0;
};

// Sits on the cell of the last ball, and flies to the multiplier when it adds free games.
class RaTrail1060 : public Component {
  COMPONENT(RaTrail1060, Component)
 public:
  static constexpr std::string_view RA_TRAIL_TRIGGER_NAME = "Trail", RA_HIT_TRIGGER_NAME = "Hit";
  static constexpr std::string_view RA_NO_HIT_TRIGGER_NAME = "NoHit";
  static constexpr std::string_view RA_DISAPPEAR_TRIGGER_NAME = "Close";

  Ref<CurveMovement> curveMovement;
  Ref<Animator> ani;
  Ref<SceneObject> trans;

  void Appear(float x, float y, bool hit);
  void StartTrail(Vec3 target, std::function<void()> callback);
  void Disappear();
};

// Pops up with the win, counts on to the multiplied one and flies to the total.
class WinPanel1060 : public Component, public Describable {
  COMPONENT(WinPanel1060, Component)
 public:
  Ref<SceneObject> root;
  Ref<Text> winCoinText;
  float coinIncreaseDuration = 0, scaleUpDuration = 0, moveDuration = 0, fadeDuration = 0;
  int kmbMaxLength = 10;

  Vec2 winCoinStartPos, winCoinEndPos;

  void Init(Ref<SceneObject> parent, Vec2 start, Vec2 end);
  void SetWinCoin(int64_t coin);
  void SetWinCoinEnd(int64_t coin);
  void SetMultiWinCoin(int64_t coin);
  void MoveWinCoin();
  void Describe(Description& out) override;

 private:
  void ChooseUnit(int64_t coin);
  void GoToStart();

  NumberFormat format_;
  Tween flight_;
};

// Dims the board by the threshold of its material: 1 is undimmed.
class DissolveEffect1060 : public Component {
  COMPONENT(DissolveEffect1060, Component)
 public:
  static constexpr std::string_view PROPERTY_NAME = "_Threshold";
  static constexpr float MIN_LEVEL_VALUE = 0, MAX_LEVEL_VALUE = 1;

  Ref<Image> img;
  float speed = 1;          // of the whole way, per second
  float diffValue = 0.01f;  // it stops this close to the end

  Ref<Material> rend;

  void Init();
  void Show() { StartRoutine(Dissolve(MAX_LEVEL_VALUE, MIN_LEVEL_VALUE)); }
  void Hide(bool immediately);

 private:
  Routine Dissolve(float from, float to);
  void SetLevel(float value);
};

// --- popups

class KenoWinPopupBall1060 : public PlayingWinPopupBall {
  COMPONENT(KenoWinPopupBall1060, PlayingWinPopupBall)
 public:
  Ref<SceneObject> multiHitBall;
  Ref<Animator> multiHitBallAnim;
  Ref<Text> multiText;
  std::string addMultiText;

  int multiNum = 0;  // 0: it shows a number

  void Initialize(const std::string& number, bool free) override;
  void Initialize(int multi);
  void Play() override;
};

// The multiplier on its way to the control bar. It closes on arrival.
class Multiple1060 : public KenoMultiplePopup {
  COMPONENT(Multiple1060, KenoMultiplePopup)
 public:
  static constexpr std::string_view MULTI_INT_NAME = "Multiple", TRAIL_TRIGGER_NAME = "Trail";

  Ref<Animator> multiAni;
  Ref<CurveMovement> multiEffect;

  void Initialize(int64_t multiple) override;
  void MoveMultiEffect(Vec3 start, Vec3 end);
};

class FreeSpin1060 : public FreeSpinPopup {
  COMPONENT(FreeSpin1060, FreeSpinPopup)
};

// A popup that its own animation closes.
class Retrigger1060 : public FeaturePopup {
  COMPONENT(Retrigger1060, FeaturePopup)
 public:
  static constexpr std::string_view MULTI_TRIGGER_NAME = "SpinMulti";
  static constexpr std::string_view MAX_MULTI_TRIGGER_NAME = "Spin";

  Ref<Animator> ani;

  void SetData(bool isMaxMulti);
};

class ResultWin1060 : public PopupBehaviour {
  COMPONENT(ResultWin1060, PopupBehaviour)
 public:
  static constexpr std::string_view CLOSE_TRIGGER_NAME = "Close";

  Ref<Animator> ani;
  Ref<Button> skipButton;
  Ref<SetNumberPlayer> totalWinText;
  float winTextDuration = 0;
  Ref<Text> freeSpinNum;

  bool isSetText = false;  // the count has ended
  bool isSkip = false;     // the closing animation has begun

  void SetTotalWin(int64_t win, int freeNum);
  void OnClickCloseButton();
  void Close() override;  // begins the closing animation, which calls it again

 protected:
  void OnCreated() override;

 private:
  void StartClosing();
};

}  // namespace slots::s1060
