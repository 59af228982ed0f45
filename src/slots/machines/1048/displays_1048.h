#pragma once
// The small displays around the reels and the link board.
#include "engine/ui/describable.h"
#include "slots/framework/foundation/string_utils.h"
#include "slots/framework/types.h"

namespace slots::s1048 {

// Marks the jackpot that is being paid. A grade without a mark is ignored.
class JackpotUI1048 : public Component {
  COMPONENT(JackpotUI1048, Component)
 public:
  static constexpr std::string_view TRIGGER_ON = "on", TRIGGER_OFF = "off", TRIGGER_IDLE = "idle";

  std::vector<Ref<Animator>> jackpotHitAnim;  // by grade

  void OnJackpotUI(int grade);
  void OffJackpotUI(int grade, bool onIdle);
};

// Passes the events of a transition's clip on to what content has bound.
class Transition1048 : public Component {
  COMPONENT(Transition1048, Component)
 public:
  Event<> onStart, onPlay, onEnd;

  void OnStart() { onStart(); }
  void OnPlay() { onPlay(); }
  void OnEnd() { onEnd(); }
};

// The respins that are left and the five jackpots. Its grade g is entry g + 1 of the machine's.
class LinkHUD1048 : public Component, public Describable {
  COMPONENT(LinkHUD1048, Component)
 public:
  static constexpr std::string_view TRIGGER_ON = "on", TRIGGER_COUNT = "count",
                                    TRIGGER_MULTIPLIER = "{0}x", TRIGGER_CLOSE = "close";

  Ref<Animator> respinAnim;
  float countUpdateTime = 0;  // for each step of the counter
  std::vector<Ref<Animator>> multiplierAnim;
  Ref<JackpotUI1048> jackpotUI;
  std::vector<Ref<Text>> jackpotText;
  float jackpotTextAnimTime = 0.5f;
  int kmbMaxLength = 10;

  // Without `init` the game is a resumed one.
  void OnStart(Held<SlotMachineInfo> info, bool init, const std::vector<int64_t>& jackpotCoins);
  void UpdateRespinCount();
  Routine ResetRespinCount(int count);
  void ResetJackpot(int grade);
  void OnMultiplier(int grade, int multiCount);
  void OffMultiplier(int grade);
  void OnJackpot(int grade) { jackpotUI->OnJackpotUI(grade); }
  void OffJackpot(int grade) { jackpotUI->OffJackpotUI(grade, false); }

  void Describe(Description& out) override;

 protected:
  void OnCreated() override;

 private:
  Held<SlotMachineInfo> info_;
  int currentCount_ = 0;
  KMBOption kmbOption_{.forceKMBUnitIndex = -1};
};

// What the link game has won so far.
class LinkBottomUI1048 : public Component, public Describable {
  COMPONENT(LinkBottomUI1048, Component)
 public:
  static constexpr std::string_view TRIGGER_ONOFF = "onoff", TRIGGER_HIT = "hit";

  Ref<Animator> anim;
  Ref<Text> coinText;
  float coinTextAnimTime = 0, coinUpdateTime = 0;

  void OnStart(int64_t freeCoin);
  void OnHit();
  void OnEnd();
  Routine UpdateWinCoin(int64_t coins);

  void Describe(Description& out) override;
};

// Shown when two or three lines are full at once.
class LinkMultiplierPopup1048 : public Component {
  COMPONENT(LinkMultiplierPopup1048, Component)
 public:
  static constexpr int multiplier_2 = 2, multiplier_3 = 3;

  Ref<SceneObject> num2, num3;

  void Open(int num);
  void CloseAction() { object->SetActive(false); }  // called by its animation
};

}  // namespace slots::s1048
