#pragma once
// What moves around the reels: the frame piggies, the banner, flying values, the link intro.
#include "engine/animation/animator.h"
#include "engine/animation/curve.h"
#include "engine/animation/skeleton.h"
#include "slots/framework/types.h"

namespace slots::s1043 {

// A piggy that peeks out from behind the machine's frame.
class PlayFramePiggy1043 : public Component {
  COMPONENT(PlayFramePiggy1043, Component)
 public:
  static constexpr std::string_view ANIM_PREFIX = "Piggy_Frame_Ani_";
  static constexpr std::string_view ANIM_APPEAR = "Piggy_Frame_Ani_Appear";
  static constexpr std::string_view ANIM_DISAPPEAR = "Piggy_Frame_Ani_Disappear";
  static constexpr std::string_view ANIM_WIN = "Piggy_Frame_Ani_Win";

  Ref<SkeletonAnimation> piggy;
  Ref<ParticleSystem> ptcGoodSignal;

  void Appear();
  void FakeAppear(float loopTime);  // and leaves again
  void Disappear();
  void GoodSignal();
  void Win(float disappearDelay);
};

// The banner that announces a promising spin.
class GoodSignal1043 : public Component {
  COMPONENT(GoodSignal1043, Component)
 public:
  static constexpr std::string_view ANIM_TYPE = "Type";

  Ref<Animator> goodSignalAnim;
  float goodSignalHideDuration = 0.5f;
  int typeCount = 2;

  void Open();
  void Hide() {
    After(goodSignalHideDuration, [this] { goodSignalAnim->object->SetActive(false); });
  }
};

// A value on its way between a piggy and the next-wins counter.
class LinkEffect1043 : public Component {
  COMPONENT(LinkEffect1043, Component)
 public:
  static constexpr std::string_view ANIM_HIDE = "Hide";

  Ref<Animator> anim;
  Ref<ParticleSystem> startParticle, moveParticle, endParticle;
  float disAppearDuration = 0.3f;

  Routine Appear(Vec3 start);
  Routine Move(Vec3 start, Vec3 target, float moveTime, Curve curve);
  Routine DisAppear(Vec3 target);
};

// The intro and outro of the link game. An event of their animation tells when the screen is
// covered and the reels may be exchanged; the routines go on to the animation's end.
class LinkTransition1043 : public Component {
  COMPONENT(LinkTransition1043, Component)
 public:
  enum class TransitionMode { In, Out };
  using Action = std::function<void()>;

  static constexpr std::string_view EVENT_START = "start";
  static constexpr std::string_view EVENT_TRANSITION_IN = "transition_in";
  static constexpr std::string_view EVENT_TRANSITION_OUT = "transition_out";

  Ref<SceneObject> raycastBlocker;
  std::vector<Ref<SkeletonGraphic>> transitionIn, transitionOut;
  std::vector<Ref<SkeletonGraphic>> transitionInShot;  // of the intro, those with a shorter form
  Ref<SkeletonGraphic> transitionInEventDispatcher, startEventDispatcher;
  Ref<SkeletonGraphic> transitionOutEventDispatcher;
  float transitionInDuration = 0, transitionInShotDuration = 0, transitionOutDuration = 0;
  std::string inAnimatioName, inShotAnimatioName, outAnimatioName;

  bool Running = false;

  // While another transition runs, these complete at once and return no routine. Unless it is
  // automatic, the intro calls onHold at its start mark and waits for StartButtonClicked.
  RoutineHandle In(bool isGrandChance, bool isAutomatic, Action onHold, Action onComplete);
  RoutineHandle Out(Action onComplete);
  void StartButtonClicked();

 protected:
  void OnCreated() override;

 private:
  bool Begin(Action onComplete);
  void Complete();
  Routine PlayIn(bool isGrandChance);
  Routine PlayOut();
  void OnTransitionEvent(Ref<TrackEntry> entry, const std::string& name);
  void OnStartEvent(Ref<TrackEntry> entry, const std::string& name);
  void SetIntroTimeScale(double scale);

  TransitionMode mode_ = TransitionMode::In;
  Action onHold_, onTransitionComplete_;
  bool autoFreeGameAndFeature_ = false, wasStartButtonClicked_ = false;
  double holdStartTime_ = 0, holdTotalTime_ = 0;
};

}  // namespace slots::s1043
