/*
 * Small visual helpers for machine 1041: the golden wild overlay, the flying goldbar, two triggers
 * that animations can call and a scrolling texture. The overlay must be initialized with its reel
 * before it can be shown or hidden. The goldbar runs from Play to Stop, which shows the arrival
 * and starts a timer that reports its end. The triggers pass their calls on to the slot machine
 * found in the scene and do nothing if there is none.
 */
#include "slots/machines/1041/effects_1041.h"

#include "engine/content/assets.h"
#include "engine/ui/description.h"
#include "engine/ui/renderer.h"
#include "slots/framework/foundation/simple_timer.h"
#include "slots/machines/1041/slot_machine_1041.h"
#include "slots/machines/common/common.h"

namespace slots::s1041 {

FIELDS(GoldenWild1041)
FIELDS(GoldbarEffect1041, startObject, endObjectList)
FIELDS(FlashTrigger1041, autoStartWhenEnable, delay, slotMachine1041)
METHODS(FlashTrigger1041, Flash, Flash2)
FIELDS(ShakeTrigger1041)
METHODS(ShakeTrigger1041, Shake)
FIELDS(Scrolling1041, sprite, scrollSpeed)

// --- the golden wild

void GoldenWild1041::Initialize(BaseReel& reel, Ref<Animator> frontTemplate,
                                Ref<Animator> backTemplate, float hideDuration) {
  // Later calls are ignored. The flag is set up front because HideImmediately at the end would be
  // refused by Begin without it.
  if (std::exchange(isInit_, true)) return;
  hideDuration_ = hideDuration;
  object->SetParent(reel.object);
  object->SetLocalPosition({});
  for (const Ref<Symbol>& symbol : MainSymbols(reel)) {
    frontList_.push_back(Instantiate(frontTemplate, object));
    // World positions are copied once, so the reel's main symbols should be at rest in their rows
    // at this moment.
    frontList_.back()->object->SetPosition(symbol->object->Position());
  }
  back_ = Instantiate(backTemplate, object);
  back_->object->SetLocalPosition({});
  HideImmediately();
}

bool GoldenWild1041::Begin(bool show) {
  if (!isInit_) {
    LogWarning("Initialize First.");
    return false;
  }
  isShow_ = show;
  // Stops a show or hide still in progress, so that its later steps cannot undo the new call. This
  // has to come before the caller starts its own routine.
  StopAllRoutines();
  return true;
}

std::vector<Ref<Animator>> GoldenWild1041::Parts() const {
  std::vector<Ref<Animator>> parts{back_};
  parts.insert(parts.end(), frontList_.begin(), frontList_.end());
  return parts;
}

void GoldenWild1041::Show(float interval, float delay) {
  if (Begin(true)) StartRoutine(ShowRoutine(interval, delay));
}
Routine GoldenWild1041::ShowRoutine(float interval, float delay) {
  co_await Seconds(delay);
  Reactivate(back_->object);
  // Front parts follow from the first row on: with a delay of 0.5 and an interval of 0.2 they
  // appear at 0.5, 0.7 and 0.9 seconds. IsShow is already true during the delay.
  for (Ref<Animator> front : frontList_) {
    Reactivate(front->object);
    co_await Seconds(interval);
  }
}
void GoldenWild1041::ShowImmediately() {
  if (!Begin(true)) return;
  for (Ref<Animator> part : Parts()) {
    part->object->SetActive(true);
    part->SetTrigger(TRIGGER_IDLE);
  }
}

void GoldenWild1041::Hide() {
  if (Begin(false)) StartRoutine(HideRoutine());
}
Routine GoldenWild1041::HideRoutine() {
  for (Ref<Animator> part : Parts()) part->SetTrigger(TRIGGER_OFF);
  // Leaves time for the off animation, as deactivating the parts at once would cut it short.
  co_await Seconds(hideDuration_);
  for (Ref<Animator> part : Parts()) part->object->SetActive(false);
}
void GoldenWild1041::HideImmediately() {
  if (!Begin(false)) return;
  for (Ref<Animator> part : Parts()) part->object->SetActive(false);
}

void GoldenWild1041::Describe(Description& out) {
  // Drops the first four characters of the parent's name, so "Reel2" gives "2". The parent is the
  // reel, set by Initialize, without which isShow_ stays false.
  if (isShow_) out.Line(Format("Golden wild on reel {0}", object->Parent()->name.substr(4)));
}

// --- the flying goldbar

void GoldbarEffect1041::OnCreated() {
  // A timer that is added to an active object starts before it can be told not to.
  timer_ = object->AddComponent<SimpleTimer>();
  timer_->playOnEnable = false;
  timer_->ignoreStopEventOnDisable = true;
  timer_->Stop();
  Reset();
}

void GoldbarEffect1041::Reset() {
  startObject->SetActive(false);
  HideAll(endObjectList);
  // Drops a waiting callback, so a goldbar disabled on its way does not report an arrival later.
  if (timer_) timer_->onStop.Clear();
}

void GoldbarEffect1041::Play() {
  Reactivate(startObject);
  HideAll(endObjectList);
}

// endIndex counts from zero, so the first goldbar uses 0. The start object stays on until Reset,
// and onStop may be empty.
void GoldbarEffect1041::Stop(int endIndex, float duration, std::function<void()> onStop) {
  ShowOnly(endObjectList, endIndex);
  if (onStop) timer_->onStop.Add(this, std::move(onStop));
  timer_->Play(duration);
}

// --- for animations

void FlashTrigger1041::OnEnabled() {
  if (autoStartWhenEnable) Flash();
}
void FlashTrigger1041::FlashAt(int index) {
  // Looked up on first use, because OnEnabled can already ask for a flash. The result is kept for
  // later calls.
  if (!slotMachine1041) slotMachine1041 = World::Current().FindComponent<SlotMachine1041>();
  if (slotMachine1041) slotMachine1041->Flash(index, delay);
}

void ShakeTrigger1041::OnStarted() {
  // Found once at the start, so a Shake that comes earlier has no effect.
  slotMachine1041_ = World::Current().FindComponent<SlotMachine1041>();
}
void ShakeTrigger1041::Shake() {
  if (slotMachine1041_) slotMachine1041_->SakeFreeResult();
}

void Scrolling1041::OnStarted() {
  // Kept so that OnDisabled can put the material back as it was. While scrolling, only its y is
  // used.
  if (Ref<Material> material = sprite->GetMaterial()) startOffset_ = material->mainTextureOffset;
}
void Scrolling1041::OnFrame() {
  double way = Clock::Game() * scrollSpeed;
  // Keeps the fraction alone, so the offset stays small however long the game runs: at speed 0.25,
  // 10 seconds give 2.5 and thus 0.5. A negative speed works too, as floor rounds down: -0.25
  // becomes 0.75. The texture has to repeat for the jump back to 0 to go unseen.
  SetOffset({static_cast<float>(way - std::floor(way)), startOffset_.y});
}
void Scrolling1041::SetOffset(Vec2 offset) {
  if (!sprite) return;
  if (Ref<Material> material = sprite->GetMaterial()) material->mainTextureOffset = offset;
}

}  // namespace slots::s1041
