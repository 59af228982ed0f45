#pragma once
#include "engine/animation/animator.h"
#include "engine/content/audio.h"
#include "slots/legacy/texts/casino_text.h"

namespace client::legacy {

// The countdown after which a bonus game picks for the player. Its animation makes it tick.
class SlotGameSTOController : public Component {
  COMPONENT(SlotGameSTOController, Component)
 public:
  enum class State { Ready, Inside, Display };  // Inside: it runs, but is not shown yet

  Ref<Animator> targetAnimator;
  Ref<SceneObject> targetText;
  State state = State::Ready;
  std::string showName = "sto_show", hideName = "sto_hide";
  float insideWaitingTime = 2;
  float displayWaitingTime = 10;

  bool IsRunning() const { return isRunning; }
  void SetIsRunning(bool running) { isRunning = running; }

  void Init();
  void EventStart();  // unless it runs
  void EventEnd();    // if it runs; without a callback
  void STOStart();
  void STOEnd();
  Routine STOPlay();
  void CountDown();  // one tick
  void ChangeCallback(std::function<void()> action);
  void ChangeCallback(Ref<SceneObject> target, std::string methodName);
  void SetTrigger(std::string_view name);
  void PlayAudio();

 private:
  TextBase countdownText;
  Ref<AudioSource> stoAudio;
  int count = 0;
  bool isRunning = false;
  std::function<void()> callback;
  Ref<SceneObject> callbackTarget;
  std::string callbackName;
  RoutineHandle playing_;
};

}  // namespace client::legacy
