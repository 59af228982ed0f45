/*
 * Turns calls from animation clips and states into animator parameters, messages, sounds and
 * fades. Clip events arrive as methods of components on the animated object, which pass them to
 * shared helpers together with the animator or object they are meant for. References are filled in
 * OnCreated, and the handlers rely on that having run. State behaviours act when their state is
 * entered, updated or left, and two routines let other code wait for animators to finish.
 */
#include "app/ui/animator_events.h"

#include "app/base/log.h"
#include "engine/content/audio.h"
#include "engine/ui/renderer.h"
#include "engine/ui/text.h"

namespace client {

FIELDS(AnimatorEventV1, animator, audioSource, parent)
METHODS(AnimatorEventV1, SetBoolCondition, SetIntCondition, SetFloatCondition, SendMessage,
        PlaySound, AddPositionToParent)
FIELDS(AnimatorEventBase, animatorTarget, sendMessageTarget)
METHODS(AnimatorEventBase, SetBoolConditionToSelf, SetBoolConditionToTarget, SetIntConditionToSelf,
        SetIntConditionToTarget, SetFloatConditionToSelf, SetFloatConditionToTarget,
        SetTriggerConditionToSelf, SetTriggerConditionToTarget, SendMessageToRoot,
        SendMessageParamToRoot, SendMessageToTarget, SendMessageParamToTarget, PlaySound,
        PlayLoopSound, StopLoopSound, PlayVibrate, AddPositionToRoot)
FIELDS(AnimatorEventV2, audioSource)
FIELDS(AnimatorEventV3, sendMessageTargetList, fadeOutAlpha, fadeInAlpha)
METHODS(AnimatorEventV3, SendMessageParamToTargetList, FadeOut, FadeIn)
FIELDS(AnimationEventDispatcher, OnAnimationStart, OnAnimationComplete)
METHODS(AnimationEventDispatcher, AnimationStartHandler, AnimationCompleteHandler)
FIELDS(ButtonAnimator, animator)
METHODS(ButtonAnimator, SetButtonState)
FIELDS(StateParams, type, when, target, targetName, frame, name, value)
FIELDS(StateMachineCallback)
FIELDS(StateNotify)
FIELDS(DisableAnimator)
FIELDS(DisableGameObject)

// --- called by clips ----------------------------------------------------------------------------

namespace {

void SetBool(const Ref<Animator>& animator, const AnimationEvent& event) {
  // An event with no parameter name ends here, before the animator is touched.
  if (!event.stringParameter.empty())
    animator->SetBool(event.stringParameter, event.intParameter == 1);
}
void SetInt(const Ref<Animator>& animator, const AnimationEvent& event) {
  if (!event.stringParameter.empty())
    animator->SetInteger(event.stringParameter, event.intParameter);
}
void SetFloat(const Ref<Animator>& animator, const AnimationEvent& event) {
  if (!event.stringParameter.empty())
    animator->SetFloat(event.stringParameter, event.floatParameter);
}
void SetTrigger(const Ref<Animator>& animator, std::string_view name) {
  if (!name.empty()) animator->SetTrigger(name);
}

void Send(SceneObject& to, std::string_view message) { to.SendMessage(message, {}, true); }
void SendParam(SceneObject& to, const AnimationEvent& event) {
  to.SendMessage(event.stringParameter, event.floatParameter, true);
}

}  // namespace

void AnimatorEventV1::OnCreated() {
  if (!audioSource) audioSource = GetComponent<AudioSource>();
  if (!animator) animator = GetComponent<Animator>();
  if (!parent) parent = object->Parent();
}

void AnimatorEventV1::SetBoolCondition(const AnimationEvent& event) { SetBool(animator, event); }
void AnimatorEventV1::SetIntCondition(const AnimationEvent& event) { SetInt(animator, event); }
void AnimatorEventV1::SetFloatCondition(const AnimationEvent& event) { SetFloat(animator, event); }
void AnimatorEventV1::SendMessage(std::string_view message) { Send(object->Root(), message); }
void AnimatorEventV1::PlaySound(Ref<AudioClip> clip) { audioSource->PlayOneShot(clip); }
// Adds the local offset as it stands, without the parent's rotation or scale: a parent at x 100
// and an offset of 30 give 130.
void AnimatorEventV1::AddPositionToParent() {
  parent->SetPosition(parent->Position() + object->LocalPosition());
}

void AnimatorEventBase::OnCreated() {
  // A source already on the object is not looked for: unless the field is set, a new one is added,
  // so the sound methods have one to use.
  if (!audioSource) audioSource = object->AddComponent<AudioSource>();
  animatorSelf = GetComponent<Animator>();
}

void AnimatorEventBase::SetBoolConditionToSelf(const AnimationEvent& event) {
  SetBool(animatorSelf, event);
}
void AnimatorEventBase::SetBoolConditionToTarget(const AnimationEvent& event) {
  SetBool(animatorTarget, event);
}
void AnimatorEventBase::SetIntConditionToSelf(const AnimationEvent& event) {
  SetInt(animatorSelf, event);
}
void AnimatorEventBase::SetIntConditionToTarget(const AnimationEvent& event) {
  SetInt(animatorTarget, event);
}
void AnimatorEventBase::SetFloatConditionToSelf(const AnimationEvent& event) {
  SetFloat(animatorSelf, event);
}
void AnimatorEventBase::SetFloatConditionToTarget(const AnimationEvent& event) {
  SetFloat(animatorTarget, event);
}
void AnimatorEventBase::SetTriggerConditionToSelf(std::string_view name) {
  SetTrigger(animatorSelf, name);
}
void AnimatorEventBase::SetTriggerConditionToTarget(std::string_view name) {
  SetTrigger(animatorTarget, name);
}

void AnimatorEventBase::SendMessageToRoot(std::string_view message) {
  Send(object->Root(), message);
}
void AnimatorEventBase::SendMessageParamToRoot(const AnimationEvent& event) {
  SendParam(object->Root(), event);
}
void AnimatorEventBase::SendMessageToTarget(std::string_view message) {
  // Without a target the message is dropped; it does not go to the root instead.
  if (sendMessageTarget) Send(*sendMessageTarget, message);
}
void AnimatorEventBase::SendMessageParamToTarget(const AnimationEvent& event) {
  if (sendMessageTarget) SendParam(*sendMessageTarget, event);
}

void AnimatorEventBase::PlaySound(Ref<AudioClip> clip) { audioSource->PlayOneShot(clip); }
void AnimatorEventBase::PlayLoopSound(Ref<AudioClip> clip) {
  audioSource->clip = clip;
  audioSource->loop = true;
  audioSource->Play();
}
void AnimatorEventBase::StopLoopSound() {
  audioSource->Stop();
  audioSource->clip = {};
  audioSource->loop = false;
}
void AnimatorEventBase::AddPositionToRoot() {
  SceneObject& root = object->Root();
  root.SetPosition(root.Position() + object->LocalPosition());
}

void AnimatorEventV3::OnCreated() {
  // The base goes first and sets audioSource and animatorSelf. Texts and renderers are gathered
  // just this once, so children added later take no part in fades.
  Base::OnCreated();
  text = object->GetComponentsInChildren<Text>();
  render = object->GetComponentsInChildren<Renderer>();
}

void AnimatorEventV3::SendMessageParamToTargetList(const AnimationEvent& event) {
  // The index counts from 0. One past the end makes at() throw std::out_of_range, and so does a
  // negative one, which turns into a huge unsigned value. An empty entry is skipped.
  const auto& to = sendMessageTargetList.at(event.intParameter);
  if (to) SendParam(*to, event);
}

void AnimatorEventV3::PlayLoopSound(Ref<AudioClip> clip) {
  // An event that comes round with each pass of a looping clip thus does not restart the running
  // sound.
  if (!audioSource->IsPlaying()) Base::PlayLoopSound(clip);
}

// Makes one pass a frame over the stored renderers and texts. With seconds 1 and frames of 0.5,
// the passes see elapsed 0, 0.5, 1 and 1.5, and the last one sets the exact target alpha.
Routine AnimatorEventV3::Fade(float alpha, float seconds) {
  for (float elapsed = 0;; elapsed += Clock::Delta()) {
    // A time of zero or less is over in the first pass, so it never reaches the division below.
    const bool over = elapsed > seconds || seconds <= 0;
    auto fade = [&](Color& color) {
      color.a = over ? alpha : Lerp(color.a, alpha, elapsed / seconds);
    };
    for (const Ref<Renderer>& each : render)
      if (each) fade(each->GetMaterial()->color);
    for (const Ref<Text>& each : text)
      if (each) fade(each->color);
    if (over) break;
    co_await NextFrame();
  }
  // Comes after the target alpha is in place, even if there was nothing to fade.
  if (animatorSelf) animatorSelf->SetTrigger("fade_done");
}

void AnimationEventDispatcher::OnCreated() {
  const Ref<Animator> animator = GetComponent<Animator>();
  // Clips are shared: another object may have added the events already.
  for (const Ref<AnimationClip>& clip : animator->Clips()) {
    // Without the check, each further object sharing the clip would add the event again and the
    // handler would be called several times. The clip's name travels as the event's text and
    // becomes the handler's argument.
    auto add = [&](const char* handler, double time) {
      if (!clip->HasEvent(handler))
        clip->AddEvent({.functionName = handler, .time = time, .stringParameter = clip->name});
    };
    // These must match the names of the registered methods, as events call by name.
    add("AnimationStartHandler", 0);
    add("AnimationCompleteHandler", clip->length);
  }
}

void ButtonAnimator::OnStarted() {
  if (!animator) animator = GetComponent<Animator>();
  if (!animator) LogError("Animator null point exception");
}
void ButtonAnimator::SetButtonState(int state) {
  if (animator)
    animator->SetInteger("State", state);
  else
    LogError("Animator is missing " + object->name);
}

// --- carried by states --------------------------------------------------------------------------

void StateParams::OnStateEnter(Animator& animator, const AnimatorStateInfo&, int) {
  if (when == When::Enter) Set(animator);
}
void StateParams::OnStateExit(Animator& animator, const AnimatorStateInfo&, int) {
  if (when == When::Exit) Set(animator);
  // Lets a Frame behaviour act again on the next visit to the state.
  isUsed = false;
}
// normalizedTime counts passes, so 1.5 is the middle of the second. With frame 0.5 in a looping
// state, it acts at, say, 0.52, jumps to -0.48 and comes to 0.5 again about one pass later.
// Without a loop, isUsed holds it back until the state is left.
void StateParams::OnStateUpdate(Animator& animator, const AnimatorStateInfo& info, int layer) {
  if (when != When::Frame || isUsed || info.normalizedTime < frame) return;
  // A loop goes back by one pass, so that the next one comes to the moment again.
  isUsed = !info.loop;
  Set(animator);
  // Set may have led to the animator's destruction or to another state, and playing this one again
  // would then pull the animator back.
  if (info.loop && !animator.IsDestroyed() &&
      animator.CurrentState(layer).FullPath() == info.FullPath())
    animator.Play(info.FullPath(), layer, info.normalizedTime - 1);
}

void StateParams::Set(Animator& animator) {
  switch (type) {
    case Type::Trigger: return animator.SetTrigger(name);
    // The cast cuts off the fraction: 2.9 becomes 2.
    case Type::Int: return animator.SetInteger(name, static_cast<int>(value));
    case Type::Float: return animator.SetFloat(name, value);
    case Type::Bool: return animator.SetBool(name, value != 0);
    case Type::SendMessage:
      // A name is looked up at every message and replaces a target set by hand. If nothing is
      // found, the animator's own object gets the message.
      if (!targetName.empty()) target = World::Current().Find(targetName);
      if (!target) target = animator.object;
      target->SendMessage(name, value, true);
      return;
  }
  // Reached only with a number outside the enum, since each case above returns.
  LogError("Parameter Type is invalid.");
}

void DisableAnimator::OnStateEnter(Animator& animator, const AnimatorStateInfo&, int) {
  animator.SetEnabled(false);
}
void DisableGameObject::OnStateEnter(Animator& animator, const AnimatorStateInfo&, int) {
  animator.object->SetActive(false);
}

// --- awaited by routines ------------------------------------------------------------------------

Routine WaitForAnimaterEndStateEnd(Ref<Animator> animator) {
  if (!animator) DebugLog::KELog("animator is null");
  // Also ends if the reference becomes empty during the wait. The lambda refers to the routine's
  // own copy of it, which lives as long as the routine.
  co_await While([&] { return animator && !animator->CurrentState().IsName("EndState"); });
  if (!animator) DebugLog::KELog("ani name :: ");
}

// All must have ended at the same test. An empty reference counts as ended, and an empty list ends
// the wait too. A looping state counts as ended once its first pass is over.
Routine WaitForAnimatorsEnd(std::vector<Ref<Animator>> animators) {
  co_await Until([&] {
    return std::ranges::all_of(animators, [](const Ref<Animator>& animator) {
      return !animator || animator->CurrentState().normalizedTime >= 1;
    });
  });
}

}  // namespace client
