#pragma once
#include "slots/framework/machine/slot_records.h"

namespace client {

// Loads a numbered machine from the bundles that the lobby has downloaded.
class SlotGameLoader {
 public:
  // What the machine is set up with.
  struct Data {
    slots::EnterData enterData;
    slots::BetData betData;
    Ref<slots::SlotMachine> slotMachine;
  } data;

  // Turns the screen's layout to the machine's, too. Throws where a bundle, or what it has to have,
  // is missing.
  Routine Load(int gameID, Ref<SceneObject> parent);

 private:
  static Routine LoadAssetBundle(std::string bundleName);
};

}  // namespace client
