/*
 * Plays the sphere events that a spin result can carry: water and the power chance when a state is
 * left, fire when one is entered. None of them starts during free games. SphereEvents decodes the
 * result, ArraySetting hands the sphere its faces and outcome, and the power chance and fire then
 * wait for spinEnd. A power chance that leads to free games leaves its symbols and arcs on screen
 * until FreeStartBlind clears them.
 */
#include "slots/legacy/themes/vid_ur_oredidi/sphere_events.h"

#include "engine/content/assets.h"
#include "engine/ui/layers.h"
#include "slots/legacy/bonus/hosted/effects.h"
#include "slots/legacy/components/display/stage.h"
#include "slots/legacy/components/features/free_standard.h"
#include "slots/legacy/design/shuffle.h"
#include "slots/legacy/features/wild_effects.h"
#include "slots/legacy/hub/hub.h"
#include "slots/legacy/reels/reel_manager.h"
#include "slots/legacy/themes/vid_ur_oredidi/effects.h"
#include "slots/legacy/themes/vid_ur_oredidi/spheres.h"

namespace client::legacy {

FIELDS(VidUrOredidiWaterSphereController)
METHODS(VidUrOredidiWaterSphereController, WaterBonusMultipleEffect, WaterWinPlaySound)
FIELDS(VidUrOredidiFreeSphereController, centerFreeSymbolPos, destinationPos, objectMoveSpeed,
       audioSource)
METHODS(VidUrOredidiFreeSphereController, OnSpinEnd, FreeStartBlind)
FIELDS(VidUrOredidiFireSphereController)
METHODS(VidUrOredidiFireSphereController, OnSpinEnd)

namespace {

// The states of the design's event animators.
constexpr int kChanceStarts = 10, kChanceEnds = 11, kFireStarts = 100, kFireEnds = 101;

// What a result says of the spheres. Entries that it lacks read as 0.
struct SphereEvents {
  explicit SphereEvents(const SlotInfoGameStart& result) {
    auto at = [&rows = result.WinEventInfo](size_t row, size_t entry) {
      return row < rows.size() && entry < rows[row].size() ? static_cast<int>(rows[row][entry]) : 0;
    };
    // Row 0 holds the fire count; row 1 holds the chance flag and then its face.
    fire = at(0, 0);
    hasChance = at(1, 0) != 0;
    chanceFace = at(1, 1);
  }

  int fire;  // so many thrown wilds; below 0: so many wild reels
  bool hasChance;
  int chanceFace;
};

void SetSphereEventState(Ref<SlotEventAnimation> animation, int state) {
  // A missing animation is only logged, so the event itself still goes on.
  animation ? animation->OnSetEventState(state) : zqDebug::Log("SlotEventAnimaion is null");
}

std::vector<int> ShuffledFaces(int count) {
  std::vector<int> values(count);
  std::iota(values.begin(), values.end(), 0);
  return ShuffleManager::Out::Shuffle(values);
}

void ShowToCinematicCamera(SceneObject& root) {
  root.layer = Layers::Number("CinematicCamera");
  for (SceneObject* child : root.Children()) ShowToCinematicCamera(*child);
}

// Returned by reference, so that callers add to and erase from the controller's own list.
std::vector<Ref<SceneObject>>& IntroCoverListeners() {
  return FindInScene<SlotGameControllerFreeStandard>()->introCoverBlind;
}

}  // namespace

// --- water

Routine VidUrOredidiWaterSphereController::Exit(Ref<SlotGameStateBase>) {
  if (Hub().IsFreeGame) co_return;
  // The multiplier counts from 1 and the faces from 0: a multiplier of 3 passes 2. SpinStart runs
  // on the controller and is not awaited, so leaving the state isn't held up.
  controller->ArraySetting(ShuffledFaces(5), Hub().Result().BaseMultiplier - 1);
  waterWinEffect->SetActive(false);
  controller->StartRoutine(controller->SpinStart(true));
}

void VidUrOredidiWaterSphereController::WaterBonusMultipleEffect(int baseMultiplier) {
  if (waterMultipleEffect)
    waterMultipleEffect->SetTrigger(Format("waterbonus_{0}", baseMultiplier));
}

void VidUrOredidiWaterSphereController::WaterWinPlaySound() {
  if (!waterMultipleEffect) return;
  waterWinEffect->SetActive(true);
  waterWinSound->PlayOneShot(waterWinSound->clip);
}

// --- the power chance

using PowerChance = VidUrOredidiFreeSphereController;

Routine PowerChance::Exit(Ref<SlotGameStateBase>) {
  const SphereEvents events(Hub().Result());
  if (Hub().IsFreeGame || !events.hasChance) co_return;
  // Cleared before the sphere is set up; a true left from an earlier event would end the wait
  // below at once.
  spinEnd = false;
  SetSphereEventState(slotEventAnimation, kChanceStarts);
  controller->ArraySetting({0, 1}, events.chanceFace);
  co_await Until([this] { return spinEnd; });
  // True takes the short way: the sphere is hidden after two seconds and no free symbols are made.
  // Only false goes on to the symbols and arcs.
  if (PowerChanceWinCheck(events.chanceFace)) {
    co_await Seconds(2);
    co_return HideSphere();
  }
  // The sphere is not hidden on this path. FreeStartBlind does that later and takes the object off
  // this list again.
  IntroCoverListeners().push_back(object);
  audioSource->clip = electricSound;
  audioSource->Play();
  co_await Seconds(1);
  FreeSymbolInstantiate();
  After(electricSound ? electricSound->length : 0, [this] { audioSource->Stop(); });
  co_await FreeSymbolMoveStart();
}

void PowerChance::HideSphere() {
  SetSphereEventState(slotEventAnimation, kChanceEnds);
  controller->object->Parent()->SendMessage("OnSetActiveFalse",
                                            VidUrOredidiSphereEventMessageReceiver::kPowerChance);
}

void PowerChance::FreeSymbolDestroy() {
  // The list is emptied before the symbols are destroyed, so a second call finds nothing left.
  for (const Ref<SymbolSprite>& symbol : std::exchange(symbolSprites, {}))
    symbol->object->Destroy();
}

void PowerChance::FreeStartBlind() {
  FreeSymbolDestroy();
  HideSphere();
  std::erase(IntroCoverListeners(), object);
}

void PowerChance::FreeSymbolInstantiate() {
  constexpr int kFreeSymbol = 11;
  std::vector<Vec3> places{centerFreeSymbolPos};
  int lastReel = -1;
  // Neighbouring events on the same reel count once: reels 0, 0, 2, 4 give three places after the
  // centre one. This relies on the events being grouped by reel, as 0, 2, 0 would add reel 0
  // twice.
  for (const CellEvent& event : EventsOf(Hub().Result().WinReelInfo, SlotGameEvent::FreeSymbol))
    if (std::exchange(lastReel, event.cell.reel) != event.cell.reel)
      places.push_back(CellOf(CurrentReels(), event.cell).symbol->GetPosition());

  // Capped so that each symbol has a destination with its own index, which FreeSymbolMoveStart
  // relies on.
  const size_t count = std::min(places.size(), destinationPos.size());
  for (size_t i = 0; i < count; ++i) {
    SymbolSprite& symbol =
        *symbolSprites.emplace_back(SymbolManagerSprite::Instance().CreateSymbol(kFreeSymbol));
    symbol.SetPosition({places[i].x, places[i].y, destinationPos[i].z});
    symbol.SetParent(object);
    for (const auto& renderer : symbol.object->GetComponentsInChildren<SpriteRenderer>(true)) {
      renderer->sortingLayerName = "Add_02";
      renderer->sortingOrder = 0;
    }
  }
  // The modulo closes the ring: four symbols are joined 0-1, 1-2, 2-3 and 3-0.
  for (size_t i = 0; i < count; ++i)
    JoinByArc(symbolSprites[i]->object, symbolSprites[(i + 1) % count]->object);
  // Done after the joining, because the arcs and their end points hang under the symbols and need
  // the layer too.
  for (const Ref<SymbolSprite>& symbol : symbolSprites) ShowToCinematicCamera(*symbol->object);
}

void PowerChance::JoinByArc(Ref<SceneObject> from, Ref<SceneObject> to) {
  Ref<SceneObject> arc = Instantiate(freeElectricObj, from);
  arc->SetLocalPosition({});
  arc->SetActive(true);
  // Both ends are looked up before the loop moves them out from under the arc. Each end then
  // follows its own symbol and aims at the other end, so the arc spans the two while they move.
  const std::array ends{arc->Find("Point_01"), arc->Find("Point_02")};
  for (size_t i : {0, 1}) {
    ends[i]->AddComponent<VidUrOredidiElectricEffectLookAt>()->target = ends[1 - i];
    ends[i]->SetParent(i == 0 ? from : to);
    ends[i]->SetLocalPosition({0, 0, 200});
  }
}

Routine PowerChance::FreeSymbolMoveStart() {
  RoutineHandle last;
  for (size_t i = 0; i < symbolSprites.size(); ++i)
    last = StartRoutine(FreeSymbolAnimation(symbolSprites[i], destinationPos[i]));
  // Only the last symbol's routine is waited for. With no symbols the handle stays empty and the
  // wait ends at once.
  co_await While([&] { return static_cast<bool>(last); });
}

Routine PowerChance::FreeSymbolAnimation(Ref<SymbolSprite> symbol, Vec3 destination) {
  const float kNearEnough = std::sqrt(10.f);
  do {
    symbol->SetPosition(
        BonusEffects::Approach(symbol->GetPosition(), destination, objectMoveSpeed));
    // The symbol is tested again after each frame, since FreeStartBlind may have destroyed it
    // meanwhile. Otherwise the move ends within about 3.16 units of the destination.
    co_await NextFrame();
  } while (symbol && (destination - symbol->GetPosition()).Length() > kNearEnough);
}

// --- fire

// A spin that wins free games shows its fire event after them, when its own lines are paid.
Routine VidUrOredidiFireSphereController::Enter(Ref<SlotGameStateBase> state) {
  if (Hub().IsFreeGame) co_return;
  if (state->stateID == SlotGameState::GameEnd && Hub().SavedGameStartInfo) {
    co_await Seconds(1);
    co_await OnEvent(*Hub().SavedGameStartInfo);
  } else if (state->stateID == SlotGameState::AwardCheck && !Hub().Result().IsAnyEvent()) {
    co_await OnEvent(Hub().Result());
  }
}

// The result is taken by value, so the routine keeps its own copy through all the waits even if
// the hub's result is replaced.
Routine VidUrOredidiFireSphereController::OnEvent(SlotInfoGameStart result) {
  constexpr auto kStyle = WildEffectStyle::DID_ED_EZAZIZ;
  const SphereEvents events(result);
  // This is the case in which the power chance hides its sphere after two seconds, so fire waits
  // as long before it starts.
  if (events.hasChance && PowerChance::PowerChanceWinCheck(events.chanceFace)) co_await Seconds(2);
  if (events.fire == 0) co_return;

  spinEnd = false;
  spinSphereEndEffect->SetActive(false);
  SetSphereEventState(slotEventAnimation, kFireStarts);
  // A positive count maps to its face from 0, so 3 thrown wilds pass 2. Negative counts go on from
  // kFirstBlockFace: -1 passes that face itself and -2 the next one.
  controller->ArraySetting(ShuffledFaces(16),
                           events.fire > 0 ? events.fire - 1 : kFirstBlockFace - 1 - events.fire);
  co_await Until([this] { return spinEnd; });
  if (events.fire < 0) {
    co_await FindInScene<WildBlockEffect>()->InitWildBlock(result.WinReelInfo, kStyle);
  } else {
    co_await FindInScene<WildThrowingEffect>()->ShowEffect(result.WinReelInfo, kStyle);
    co_await Seconds(1);
  }

  SetSphereEventState(slotEventAnimation, kFireEnds);
  ActiveCharacter(true);
  // The fade is not awaited, so the end effect and its sound play over it. FadeOutEnd switches
  // both the sphere and that effect off.
  StartRoutine(
      VidUrOredidiFadeEffect::FadeInOut(controller->object, false, 1, [this] { FadeOutEnd(); }));
  spinSphereEndEffect->SetActive(true);
  // Without a clip the routine ends here; with one, it holds the state for the clip's length.
  if (!spinSphereEndEffetSound || !spinSphereEndEffetSound->clip) co_return;
  spinSphereEndEffetSound->PlayOneShot(spinSphereEndEffetSound->clip);
  co_await Seconds(spinSphereEndEffetSound->clip->length);
}

void VidUrOredidiFireSphereController::FadeOutEnd() {
  // The fade is undone before the object is switched off, so that the next event doesn't begin
  // with a faded sphere.
  VidUrOredidiFadeEffect::FadeSetting(*controller->object, true);
  controller->object->SetActive(false);
  spinSphereEndEffect->SetActive(false);
}

void VidUrOredidiFireSphereController::ActiveCharacter(bool isShown) {
  // The scene must contain a CharacterManager, as the result is dereferenced directly.
  CharacterManager& characters = *FindInScene<CharacterManager>();
  isShown ? characters.ShowCharacter() : characters.HideCharacter();
}

}  // namespace client::legacy
