/*
 * Turns drums and deals values to their faces as they pass behind, so that a chosen value ends in
 * front. ArraySetting takes the values and the target and fixes the angle at rest, then SpinStart
 * runs full turns and a last one of 270 degrees. Each step goes through Rotate to OnTurned, which
 * works out the faces that passed the trigger volume. They are reported by message, and each gets
 * the next value of the list or, once a spin, the target.
 */
#include "slots/legacy/themes/vid_ur_oredidi/spheres.h"

#include "engine/content/assets.h"
#include "engine/ui/description.h"
#include "slots/legacy/themes/vid_ur_oredidi/sphere_events.h"

namespace client::legacy {

FIELDS(VidUrOredidiSphereSpinManager)
METHODS(VidUrOredidiSphereSpinManager, SpinSkip)
FIELDS(VidUrOredidiSpherePiecesTriggerCheck)
FIELDS(VidUrOredidiSphereSpinController)
METHODS(VidUrOredidiSphereSpinController, SpinStart, SpinStop, TextureChangeMessageReceiver,
        ValueListIndexPlus)
FIELDS(VidUrOredidiSphereEventMessageReceiver)
METHODS(VidUrOredidiSphereEventMessageReceiver, OnSetActiveTrue, OnSetActiveFalse, OnSpinStart,
        OnEndAnimation)
FIELDS(VidUrOredidiSpinSphereMessageReceiver)
METHODS(VidUrOredidiSpinSphereMessageReceiver, OnStopReelSpin)

// --- turning

void VidUrOredidiSphereSpinManager::Rotate(int degrees) {
  static constexpr std::array<Vec3, 4> kAxes{{{0, 1, 0}, {0, -1, 0}, {-1, 0, 0}, {1, 0, 0}}};
  // The angle stays within 0 to 359, so 350 turned by 20 becomes 10 and adds -340, which is the
  // same pose. OnTurned still gets 350 and 370 and so sees the whole way. The added 360 keeps the
  // backward turns of SpinSkip from going below 0.
  const int from = std::exchange(angle_, (angle_ + degrees + 360) % 360);
  spinSphere->SetLocalAngles(spinSphere->LocalAngles() +
                             kAxes[static_cast<size_t>(dir)] * static_cast<float>(angle_ - from));
  OnTurned(from, from + degrees);
}

Routine VidUrOredidiSphereSpinManager::SpinTargetValue(int speed, int targetAngle) {
  isSpin = true;
  // In slow motion a step of 0 would never end the turn.
  const int step = speed * std::max(1, static_cast<int>(std::nearbyint(Clock::Scale())));
  int left = targetAngle;
  // What is left below one step is turned without a wait: 100 degrees in steps of 30 take three
  // frames, then 10 more. Clearing isSpin makes all that is left follow at once.
  for (; isSpin && left >= step; left -= step) {
    Rotate(step);
    co_await NextFrame();
  }
  Rotate(left);
  isSpin = false;
}

Routine VidUrOredidiSphereSpinManager::SpinSphere(int speed, int lastAngle,
                                                  std::optional<int> loopCount) {
  isAroundEnd = false;
  isLoop = true;
  if (angle_ != initializationRotation)
    co_await SpinTargetValue(speed, (initializationRotation - angle_ + 360) % 360);
  for (int turns = 0; loopCount ? turns < *loopCount : isLoop; ++turns)
    co_await SpinTargetValue(speed, 360);
  // Set before the last turn begins, since the first face which that turn moves into the volume is
  // the one that ends in front.
  isAroundEnd = true;
  co_await SpinTargetValue(speed, lastAngle);
  isLoop = true;
}

void VidUrOredidiSphereSpinManager::SpinSkip() {
  StopAllRoutines();
  Rotate(initializationRotation - angle_);
  isSpin = false;
  isAroundEnd = true;
}

void VidUrOredidiSphereSpinManager::TextureChange(Renderer& face, std::span<const Vec2> offsets,
                                                  int value) {
  if (value < 0 || value >= std::ssize(offsets)) return;  // the atlas has no picture of it
  Material& material = *face.GetMaterial();
  material.mainTextureScale = {0.125f, 0.125f};
  material.mainTextureOffset = offsets[value];
}

// --- the faces

using Sphere = VidUrOredidiSphereSpinController;

void VidUrOredidiSpherePiecesTriggerCheck::OnTriggerEnter(Ref<Collider> other) {
  manager->SendMessage(textureChangeMethodName,
                       other->object->Child(0)->GetComponent<MeshRenderer>());
}

// Faces enter the volume by angle. It sits where the first face of the last turn ends in front.
void Sphere::OnTurned(int from, int to) {
  // With 8 faces, lead is 5. From a rest of 0 the last turn first crosses mark 1, which reports
  // face 6, and at 270 degrees FrontFace gives 6 too. A step across several marks reports a face
  // for each.
  const int faces = FaceCount(), lead = faces * kLastTurn / 360 - 1;
  for (int mark = from * faces / 360 + 1; mark <= to * faces / 360; ++mark)
    triggerCheck->OnTriggerEnter(
        spherePices[(mark + lead) % faces]->object->GetComponentInParent<Collider>(true));
}

void Sphere::Show(size_t face, int value) {
  faceValues_.at(face) = value;
  TextureChange(*spherePices[face], multipleTexturesUV, value);
}

void Sphere::ShowNextValue(size_t face) {
  Show(face, valueList[valueListIndex]);
  ValueListIndexPlus();
}

void Sphere::TextureChangeMessageReceiver(Ref<MeshRenderer> renderer) {
  const size_t face = std::ranges::find(spherePices, renderer) - spherePices.begin();
  // The exchange clears the flag, so one face gets the target, and the list does not move on for
  // it.
  std::exchange(isAroundEnd, false) ? Show(face, targetValue) : ShowNextValue(face);
}

void Sphere::ArraySetting(std::vector<int> values, int target) {
  // This has to come before StartTextureSetting, which takes the present angle as the new rest.
  if (isSpin) SpinSkip();  // a quick player can be ahead of the last spin
  targetValue = target;
  valueList = std::move(values);
  // The index carries on from the last list and is only brought into range. The list needs at
  // least one value, as the remainder by 0 is undefined.
  valueListIndex %= valueList.size();
  StartTextureSetting();
}

void Sphere::StartTextureSetting() {
  faceValues_.resize(spherePices.size());
  for (size_t face = 0; face < spherePices.size(); ++face) ShowNextValue(face);
  initializationRotation = Angle();
}

Routine Sphere::SpinStart(bool isLooping, Ref<AudioSource> player) {
  if (sphereLoopSource) (player ? player : sphereLoopSource)->PlayOneShot(sphereLoopSource->clip);
  return SpinSphere(speed, kLastTurn, isLooping ? std::nullopt : std::optional(spinLoopCount));
}

void Sphere::Describe(Description& out) {
  out.HideChildren();
  if (valueInWords) out.Line(isSpin ? "A sphere turns" : valueInWords(FrontValue()));
}

// --- the receivers

void VidUrOredidiSphereEventMessageReceiver::Show(float sphere, bool isShown) {
  if (EqualsFloat(sphere, kFire)) fire->object->SetActive(isShown);
  if (!EqualsFloat(sphere, kPowerChance)) return;
  free->object->SetActive(isShown);
  water->object->SetActive(!isShown);
}

void VidUrOredidiSphereEventMessageReceiver::Tell(float sphere, std::string_view message) {
  if (EqualsFloat(sphere, kFire)) fireSphereController->object->SendMessage(message);
  if (EqualsFloat(sphere, kPowerChance)) freeSphereController->object->SendMessage(message);
}

Routine VidUrOredidiSphereEventMessageReceiver::OnSpinStart(float sphere) {
  co_await Seconds(1);
  if (EqualsFloat(sphere, kFire)) {
    fireSphereController->ActiveCharacter(false);
    co_await fire->SpinStart(false);
  } else if (EqualsFloat(sphere, kPowerChance)) {
    co_await free->SpinStart(false);
  }
  Tell(sphere, "OnSpinEnd");
}

void VidUrOredidiSpinSphereMessageReceiver::OnStopReelSpin(int reelIndex) {
  // SpinStop only clears isLoop, which is read between full turns. The sphere therefore finishes
  // its turn and makes the last one before it rests.
  if (reelIndex == 0) object->SendMessage("SpinStop");
}

}  // namespace client::legacy
