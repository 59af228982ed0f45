/*
 * Turns what the warrior's design states into components that act, and holds the helpers that both
 * of its wheels share. On entry, the flow state adds a behaviour beside each design component and
 * hands it the design through InitStep, before the machine goes on. The collider event works apart
 * from this, driven by contacts at the wheel's pointer. The angle helpers turn a wheel's stop into
 * saved bytes and back.
 */
#include "slots/legacy/bonus/warrior/design.h"

#include "engine/ui/description.h"
#include "slots/legacy/bonus/picks/three_picks.h"
#include "slots/legacy/bonus/warrior/game.h"
#include "slots/legacy/bonus/warrior/mystery.h"

namespace client::legacy {

FIELDS(StepContainer, stepObject, buttonList)
FIELDS(MultiBonusGameWarriorDesign, bonusEffectSource, bonus2ndBgmClip, bonusBgmClip,
       cameraEventObject, cameraObject, wheelRotator, wheelInfo, scoreEvent, walls,
       wallinSymbolList01, wallinSymbolList02, wallinSymbolList03, payTable, stepContainerList)
METHODS(MultiBonusGameWarriorDesign, AttackTurnWall, AttackEnd, WallFoward)
FIELDS(WarriorMysteryMainDesign, mysteryBgmClip, button, wheelRotator, wheelInfo, scoreEvent)
FIELDS(MultiBonusGameWarriorDragDesign, rootActive, sliderHandle, fillImage, handTarget,
       sendMessageTarget, sendMessageName, sendMessageValue, sliderHandleMaxValue, smoothResetTime)
METHODS(MultiBonusGameWarriorDragDesign, PointerUp, PointerDown)
FIELDS(MultiBonusGameWarriorDragButton)
METHODS(MultiBonusGameWarriorDragButton, SetActive, Drag, PointerDown, PointerUp, Touch)
FIELDS(MultiBonusGameWarriorColliderEvent, pinLedObjectTarget, pinSoundObjectTarget,
       wheelTriggerClip, ledCheckObjectArray, ledObjectArray)
FIELDS(SlotMachineStateWarriorInit)
FIELDS(ZuzovuZedUriResourceFinder)
METHODS(ZuzovuZedUriResourceFinder, ZuzovuZedUriSetFinder)

// Only the game's own camera sees it.
void MultiBonusGameWarriorDesign::Describe(Description& out) {
  if (!cameraObject->IsActive()) return out.HideChildren();
  if (!wheelRotator->IsActive()) out.Line("Strike the walls: two or three alike win");
}

void MultiBonusGameWarriorDragButton::InitStep(const MultiBonusGameWarriorDragDesign& design) {
  rootActive = design.rootActive;
  sliderHandle = design.sliderHandle;
  fillImage = design.fillImage;
  handTarget = design.handTarget;
  sendMessageTarget = design.sendMessageTarget;
  sendMessageName = design.sendMessageName;
  sendMessageValue = design.sendMessageValue;
  sliderHandleMaxValue = design.sliderHandleMaxValue;
  smoothResetTime = design.smoothResetTime;
  // Connected last, so that a change of the slider finds the handle's fields already filled.
  sliderHandle->onValueChanged.Add(this, [this](float) { Drag(); });
}

// --- the lights of a wheel

void MultiBonusGameWarriorColliderEvent::OnCreated() {
  audioSourceTarget = GetComponent<AudioSource>();
  for (const Ref<SceneObject>& light : ledObjectArray) light->SetActive(false);
}

void MultiBonusGameWarriorColliderEvent::OnTriggerEnter(Ref<Collider> other) {
  if (other->object->name != pinLedObjectTarget->name && other->object->name != "Pin")
    audioSourceTarget->PlayOneShot(wheelTriggerClip);
  std::vector<DistanceObject> places;
  for (const Ref<SceneObject>& place : ledCheckObjectArray) {
    // Only x and y count, so a difference in depth between pointer and place does not matter.
    const Vec3 way = place->Position() - pinLedObjectTarget->Position();
    places.push_back({std::hypot(way.x, way.y), place});
  }
  if (places.empty()) return;
  // The minimum is a copy of one of the stored distances, so the exact comparison below is sure to
  // find it. Distances 0.4, 0.1, 0.3 give index 1, and only light 1 stays on.
  const float nearest = std::ranges::min(places, {}, &DistanceObject::dis).dis;
  for (size_t i = 0; i < places.size(); ++i) {
    // A place that is already lit is passed over, which leaves the lights as they are. Places are
    // told apart by name, so their names must differ.
    if (places[i].dis != nearest || places[i].gameObject->name == otherLedName) continue;
    for (size_t light = 0; light < ledObjectArray.size(); ++light)
      ledObjectArray[light]->SetActive(light == i);
    otherLedName = places[i].gameObject->name;
    return;
  }
}

// --- setting the machine up

namespace {
// Each run adds a further behaviour to every design it finds, so this belongs in a state that is
// entered once for a scene.
template <class Behaviour, class Design>
void AddBesideEach() {
  for (const Ref<Design>& design : World::Current().FindComponents<Design>(true))
    design->object->template AddComponent<Behaviour>()->InitStep(*design);
}
}  // namespace

Routine SlotMachineStateWarriorInit::Enter(Ref<StateMachine> machine) {
  AddBesideEach<MultiBonusGameWarriorDragButton, MultiBonusGameWarriorDragDesign>();
  AddBesideEach<MultiBonusGameWarrior, MultiBonusGameWarriorDesign>();
  AddBesideEach<WarriorMysteryMain, WarriorMysteryMainDesign>();
  co_return machine->GoNext();
}

void ZuzovuZedUriResourceFinder::ZuzovuZedUriSetFinder() {
  const Ref<MultiStepBonus> board = FindInScene<MultiStepBonus>();
  // The steps are copied before the board is switched off. The scene must hold a MultiStepBonus,
  // as the result of the search is used directly.
  board->object->AddComponent<ZuzovuZedUriBonusGame>()->stepInfoArray = board->stepInfoArray;
  board->object->SetActive(false);
}

// --- the wheels

void SpinWarriorWheel(BaseWheelRotator& rotator, int64_t score) {
  // The settings go in before the start. The bonus game reads EndPoint right after this call in
  // order to save it, so the stop has to be settled by then.
  rotator.rotationCount = 4;
  rotator.rotationTime = 10;
  rotator.rotationDirection = RotationDirection::RIGHT;
  rotator.StartRotate(score);
}

Bytes AngleToBytes(float degrees) {
  Bytes bytes;
  Serializer::WriteData(bytes, degrees);
  return bytes;
}

float AngleFromBytes(ByteSpan bytes) {
  float degrees = 0;
  // Too few bytes leave the angle at 0, and an infinite or NaN value becomes 0 as well, so a wheel
  // is never turned to an angle that is not a number.
  if (bytes.size() >= sizeof degrees) Serializer::ReadData(degrees, bytes, 0);
  return std::isfinite(degrees) ? degrees : 0;
}

}  // namespace client::legacy
