/*
 * Assembles the bonus game at run time from the references that the design's connector holds.
 * ZevadAzuvizSetFinder finds the connector, adds and fills the game component, clones the main
 * reels under the same object and then starts the game's own init. That order is fixed: both steps
 * read the connector, and AddReels hands its reels to the manager that AddGame has created.
 * ZevadAzuvizReelManagerInit is separate and only hooks a state into the older flow.
 */
#include "slots/legacy/themes/zevad_azuviz/wiring.h"

#include "engine/text/text.h"
#include "engine/ui/text.h"
#include "slots/legacy/components/buttons/button_state.h"
#include "slots/legacy/components/display/sound_standard.h"
#include "slots/legacy/flow/spin_states.h"
#include "slots/legacy/host/animator_director.h"
#include "slots/legacy/loading/machine_finder.h"

namespace client::legacy {

FIELDS(ZevadAzuvizFindConnector, director, bonusGameObejct, freeGameCamera, payTables,
       underPanelScores, underPanelCounts, freeGameCameraViewport, freeGameBGM,
       freeGamePaytableEffect)
FIELDS(ZevadAzuvizResourceFinder)

namespace {

std::vector<int> MultiplesOf(const SceneObject& payTable) {
  std::vector<int> multiples;
  for (const Ref<Text>& entry : payTable.GetComponentsInChildren<Text>(true)) {
    const std::optional<int> multiple = text::Parse<int>(entry->text);
    if (!multiple) zqDebug::LogError(entry->object->Path() + " states no whole number.");
    // A text that cannot be read still gets an entry, 0, so that the multiples after it keep their
    // positions.
    multiples.push_back(multiple.value_or(0));
  }
  return multiples;
}

}  // namespace

void ZevadAzuvizResourceFinder::ZevadAzuvizSetFinder() {
  designConnector = FindInScene<ZevadAzuvizFindConnector>();
  AddGame();
  AddReels();
  ZevadAzuvizFreeGameInit();
}

void ZevadAzuvizResourceFinder::AddGame() {
  const ZevadAzuvizFindConnector& design = *designConnector;
  zevadAzuvizFreeGameManager = design.bonusGameObejct->AddComponent<ZevadAzuvizFreeGameManager>();
  ZevadAzuvizFreeGameManager& game = *zevadAzuvizFreeGameManager;
  // The tables and payTableMultiple are filled in the same order, so one game type indexes both.
  game.paytables = design.payTables;
  for (const Ref<SceneObject>& table : design.payTables)
    game.payTableMultiple.push_back(MultiplesOf(*table));
  game.paytableEffects = design.freeGamePaytableEffect;
  game.director = design.director->GetComponent<SlotMachineAnimatorDirector>();
  game.zevadAzuvizCamera = design.freeGameCamera;
  game.underCountTexts = design.underPanelCounts;
  game.underScoreTexts = design.underPanelScores;
  // Only the positions are kept, in the order of the children, so that order decides which level
  // gets which place.
  for (SceneObject* level : design.freeGameCameraViewport->Children())
    game.freeCameraViewport.push_back(level->Position());
  game.bgm = design.freeGameBGM;
  game.bgm->loop = true;
  game.slotMachineGameSoundExtensionStandard = FindInScene<SlotMachineGameSoundExtensionStandard>();
}

void ZevadAzuvizResourceFinder::AddReels() {
  const Ref<SceneObject> root = designConnector->bonusGameObejct;
  // The bonus gets a ReelManager of its own, on which the reels' init can set another size, width
  // and set of strips.
  const Ref<ReelManager> copy =
      Instantiate(FindInScene<SlotMachineFinder>()->mainReelManager, root);
  copy->object->name = "ZevadAzuvizReelManager";
  copy->object->SetLocalPosition({});
  // Replaces the whole list of targets, which leaves the bonus object as the only one.
  copy->OnSendMessageTargets = {root};
  const auto reels = copy->object->AddComponent<ZevadAzuvizReelManager>();
  reels->reelManager = copy;
  reels->buttonState = FindInScene<SlotMachineGameButtonState>();
  // The strips are not built here; that waits for the init of the reels, which the states in
  // reels.cpp call.
  zevadAzuvizFreeGameManager->zevadAzuvizReelManager = reels;
}

Component* ZevadAzuvizResourceFinder::AddCopy(const Component& source, SceneObject& destination) {
  Component* copy = destination.AddComponent(source.GetClass());
  // Both blocks of memory belong to the same class, which is what lets one field list describe
  // source and copy.
  CopyFields(source.GetClass(), FieldMemory(source), FieldMemory(*copy));
  return copy;
}

void ZevadAzuvizResourceFinder::ZevadAzuvizReelManagerInit() {
  // The Exit of that component is what builds the bonus reels.
  FindInScene<SlotGameStateInit>()->extend = FindInScene<ZevadAzuvizCreateSymbolManager>();
}

}  // namespace client::legacy
