#pragma once
#include "slots/framework/types.h"

namespace slots {

// The banner above a keno board. Its state is an index into its texts: the first six are common,
// and each machine's banner numbers its own after them.
class RollingMessage : public Component {
  COMPONENT(RollingMessage, Component)
 public:
  static constexpr int PICK_3 = 0, PICK_9 = 1, PICK_10 = 2, HIT = 3, HITS = 4, HIT_WAIT = 5;
  enum class JackpotKind { Grand, Major, Minor };
  static constexpr std::string_view TRIGGER_NOT_ENOUGH_PICK = "NotEnoughPick";

  std::vector<std::string> msgGroups{
      "MARK 4-10 SPOTS AND PRESS PLAY!",           "MARK 10 SPOTS FOR GRAND JACKPOT!",
      "MATCH 10 SPOTS FOR THE GRAND JACKPOT!",     "YOU HAVE <color=#FFD400>{0}</color> HIT!!",
      "YOU HAVE <color=#FFD400>{0}</color> HITS!", "GOOD LUCK!"};
  Ref<Animator> anim;
  Ref<Text> commonMsg;
  std::vector<Ref<SceneObject>> jackpotObj;  // by grade
  std::vector<Ref<SceneObject>> multiObj;    // each has a graphic
  float fadeTime = 0;

  std::string message;
  int hitCount = 0, pickCount = 0;

  int CurrentState() const { return currentState_; }
  void SetCurrentState(int state);

  void OnPickCountUpdate(int count);
  virtual void OnHitCountUpdate(int count);
  virtual void OnIdle();
  virtual void OnSpinEndHitWaiting() { SetCurrentState(HIT_WAIT); }
  virtual void OnJackpot(int jackpotIndex);
  void FadeMultiText();
  void PlayAnimNotEnoughPick();

 protected:
  // The three jackpot states begin at this one, the highest grade first.
  explicit RollingMessage(int jackpotIndex) : JACKPOT_INDEX(jackpotIndex) {}

  void OnStarted() override;
  virtual void SetMessage();
  virtual int64_t MessageNumber() const { return hitCount; }  // in place of {0}
  virtual int MultiplierPicture() const { return -1; }        // of the current state
  void ShowHits(int count) { SetCurrentState(count < 2 ? HIT : HITS); }

  const int JACKPOT_INDEX;

 private:
  int currentState_ = PICK_3;
};

}  // namespace slots
