/*
 * Plays the animations around the reels: piggies at the frame, a banner, particle-led flights of
 * values, and the transitions into and out of the link game. The piggies and the banner only start
 * or queue animations, while flights and transitions are routines that a caller can await. A
 * flight is run as Appear, Move and DisAppear, in that order. A transition puts up the raycast
 * blocker, plays its graphics and reports completion from an animation event, which may come well
 * before its routine ends. In and Out share the mode, the callback and the Running flag, so one
 * transition plays at a time.
 */
#include "slots/machines/1043/effects_1043.h"

#include "engine/animation/animator.h"
#include "engine/animation/tween.h"
#include "engine/text/format.h"
#include "engine/ui/particle_system.h"
#include "slots/machines/common/common.h"

namespace slots::s1043 {

FIELDS(PlayFramePiggy1043, piggy, ptcGoodSignal)
FIELDS(GoodSignal1043, goodSignalAnim, goodSignalHideDuration, typeCount)
FIELDS(LinkEffect1043, anim, startParticle, moveParticle, endParticle, disAppearDuration)
FIELDS(LinkTransition1043, raycastBlocker, transitionIn, transitionInShot,
       transitionInEventDispatcher, startEventDispatcher, transitionOutEventDispatcher,
       transitionInDuration, transitionInShotDuration, transitionOutDuration, inAnimatioName,
       inShotAnimatioName, outAnimatioName, transitionOut)

// --- frame piggies

void PlayFramePiggy1043::Appear() {
  constexpr int kLoops = 5;
  piggy->SetAnimation(0, ANIM_APPEAR, false);
  // The name is ANIM_PREFIX followed by the number drawn, so a 3 gives Piggy_Frame_Ani_3. The
  // skeleton needs an animation for each number that can be drawn.
  piggy->AddAnimation(0, Format("{0}{1}", ANIM_PREFIX, RandomInt(1, kLoops + 1)), false);
}

void PlayFramePiggy1043::FakeAppear(float loopTime) {
  Appear();
  // Queued on the same track behind the two animations of Appear, with loopTime as its delay.
  piggy->AddAnimation(0, ANIM_DISAPPEAR, false, loopTime);
}

void PlayFramePiggy1043::Disappear() { piggy->SetAnimation(0, ANIM_DISAPPEAR, false); }

void PlayFramePiggy1043::GoodSignal() {
  // Unlike Appear, this queues no idle animation behind the entrance.
  piggy->SetAnimation(0, ANIM_APPEAR, false);
  if (ptcGoodSignal) ptcGoodSignal->Play();
}

void PlayFramePiggy1043::Win(float disappearDelay) {
  piggy->SetAnimation(0, ANIM_WIN, false);
  piggy->AddAnimation(0, ANIM_DISAPPEAR, false, disappearDelay);
}

// --- the banner

void GoodSignal1043::Open() {
  goodSignalAnim->object->SetActive(true);
  goodSignalAnim->SetInteger(ANIM_TYPE, RandomInt(1, typeCount + 1));
}

// --- flying values

Routine LinkEffect1043::Appear(Vec3 start) {
  // Move starts from wherever the object is and ignores its own start argument, so Appear has to
  // run first.
  object->SetPosition(start);
  if (startParticle) startParticle->Play();
  co_return;
}

Routine LinkEffect1043::Move(Vec3, Vec3 target, float moveTime, Curve curve) {
  if (moveParticle) moveParticle->Play();
  Tween::Move(object, target, moveTime).SetEase(std::move(curve));
  // The tween runs by itself; waiting for the same time lets the caller resume as the effect
  // arrives.
  co_await Seconds(moveTime);
}

Routine LinkEffect1043::DisAppear(Vec3) {
  // The end time is fixed before the particle is awaited, so the two durations overlap. With 0.3 s
  // here, a particle of 0.5 s makes the whole take 0.5 s, and one of 0.2 s makes it 0.3 s.
  double end = Clock::Game() + disAppearDuration;
  if (moveParticle) moveParticle->Stop();
  if (anim) anim->SetTrigger(ANIM_HIDE);
  if (endParticle) {
    endParticle->Play();
    co_await Seconds(endParticle->duration);
  }
  co_await Until([end] { return Clock::Game() >= end; });
}

// --- intro and outro

static void ShowGraphics(const std::vector<Ref<SkeletonGraphic>>& graphics, bool on) {
  for (const Ref<SkeletonGraphic>& graphic : graphics) graphic->object->SetActive(on);
}

void LinkTransition1043::OnCreated() {
  // Both sets start hidden; PlayIn and PlayOut show their own set and hide it again.
  ShowGraphics(transitionIn, false);
  ShowGraphics(transitionOut, false);
  SetShown(raycastBlocker, false);
}

RoutineHandle LinkTransition1043::In(bool isGrandChance, bool isAutomatic, Action onHold,
                                     Action onComplete) {
  onHold_ = std::move(onHold);
  autoFreeGameAndFeature_ = isAutomatic;
  LogDebug("autoFreeGameAndFeature: {0}", isAutomatic);
  // Cleared before PlayIn starts, or a click from the previous intro would end the new wait at
  // once.
  wasStartButtonClicked_ = false;
  return Begin(std::move(onComplete)) ? StartRoutine(PlayIn(isGrandChance)) : RoutineHandle();
}

RoutineHandle LinkTransition1043::Out(Action onComplete) {
  return Begin(std::move(onComplete)) ? StartRoutine(PlayOut()) : RoutineHandle();
}

bool LinkTransition1043::Begin(Action onComplete) {
  onTransitionComplete_ = std::move(onComplete);
  raycastBlocker->SetActive(true);
  if (Running) Complete();
  return !Running;
}

void LinkTransition1043::Complete() {
  // The callback is called through a copy, so it stays alive even if onTransitionComplete_ is
  // replaced while it runs.
  if (Action onComplete = onTransitionComplete_) onComplete();
  raycastBlocker->SetActive(false);
}

Routine LinkTransition1043::PlayIn(bool isGrandChance) {
  Running = true;
  mode_ = TransitionMode::In;
  ShowGraphics(transitionIn, true);
  for (const Ref<SkeletonGraphic>& graphic : transitionIn) graphic->Initialize(true);
  // The listeners and animations below need the dispatcher to be ready after the graphics were
  // initialised.
  co_await Until([this] { return transitionInEventDispatcher->IsReady(); });
  // Added before the animations are set, so that no early event is missed.
  transitionInEventDispatcher->OnAnimationEvent.Add(this, &LinkTransition1043::OnTransitionEvent);
  startEventDispatcher->OnAnimationEvent.Add(this, &LinkTransition1043::OnStartEvent);
  for (const Ref<SkeletonGraphic>& graphic : transitionIn) {
    // Only graphics listed in transitionInShot have the short form, and a grand chance plays the
    // full form for all of them.
    bool isShort = !isGrandChance && std::ranges::count(transitionInShot, graphic) > 0;
    graphic->SetAnimation(0, isShort ? inShotAnimatioName : inAnimatioName, false);
  }

  double end = Clock::Game() + (isGrandChance ? transitionInDuration : transitionInShotDuration);
  if (!autoFreeGameAndFeature_) {
    co_await Until([this] { return wasStartButtonClicked_; });
    // The hold froze the animation, so its length is added to the end. Starting at 10 s with a
    // duration of 3 s and a hold of 4 s, the intro ends at 17 s instead of 13 s.
    end += holdTotalTime_;
  }
  co_await Until([end] { return Clock::Game() >= end; });
  // Without this, the next intro would add the listeners a second time and its events would be
  // handled twice.
  transitionInEventDispatcher->OnAnimationEvent.RemoveAllOf(this);
  startEventDispatcher->OnAnimationEvent.RemoveAllOf(this);
  ShowGraphics(transitionIn, false);
  Running = false;
}

Routine LinkTransition1043::PlayOut() {
  Running = true;
  mode_ = TransitionMode::Out;
  ShowGraphics(transitionOut, true);
  co_await Until([this] { return transitionOutEventDispatcher->IsReady(); });
  transitionOutEventDispatcher->OnAnimationEvent.Add(this, &LinkTransition1043::OnTransitionEvent);
  for (const Ref<SkeletonGraphic>& graphic : transitionOut)
    graphic->SetAnimation(0, outAnimatioName, false);
  co_await Seconds(transitionOutDuration);
  transitionOutEventDispatcher->OnAnimationEvent.RemoveAllOf(this);
  ShowGraphics(transitionOut, false);
  Running = false;
}

void LinkTransition1043::OnTransitionEvent(Ref<TrackEntry>, const std::string& name) {
  // The event that counts depends on the mode, so other events of the skeleton are passed over.
  if (name == (mode_ == TransitionMode::In ? EVENT_TRANSITION_IN : EVENT_TRANSITION_OUT))
    Complete();
}

void LinkTransition1043::OnStartEvent(Ref<TrackEntry>, const std::string& name) {
  if (name != EVENT_START || autoFreeGameAndFeature_) return;
  holdStartTime_ = Clock::Game();
  // All intro graphics are frozen together, which keeps them in step when StartButtonClicked lets
  // them run on.
  SetIntroTimeScale(0);
  if (onHold_) onHold_();
}

void LinkTransition1043::StartButtonClicked() {
  wasStartButtonClicked_ = true;
  // PlayIn adds this to its end time. It is measured from the moment OnStartEvent froze the intro.
  holdTotalTime_ = Clock::Game() - holdStartTime_;
  SetIntroTimeScale(1);
}

void LinkTransition1043::SetIntroTimeScale(double scale) {
  for (const Ref<SkeletonGraphic>& graphic : transitionIn) graphic->timeScale = scale;
}

}  // namespace slots::s1043
