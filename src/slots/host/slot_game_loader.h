#pragma once
#include "slots/framework/machine/slot_records.h"

namespace client {

// Loads a numbered machine from the bundles that the lobby has downloaded.
class SlotGameLoader {
 public:
  static constexpr std::string_view ERROR_ASSETBUNDLE = "Failed to load asset bundles";
  using FailureCallback = std::function<void(const std::string& error)>;

  // What the machine is set up with. The scene stores the server's two records.
  struct Data {
    std::string slotID;
    slots::EnterData enterData;
    slots::BetData betData;
    Ref<slots::AssetBundle> commonAssetBundle, slotAssetbundle;
    Ref<slots::SlotMachine> slotMachine;
  } data;
  int SlotID = 0;
  bool isPortraitSlot = false;  // according to the machine's preset

  // A desktop's window can't be turned, so an upright machine is laid out for a screen of its own.
  static bool IsDesktop();
  static void FixUprightScreenSize();

  void InitSlotGameLoader(int gameID, FailureCallback onFailed);
  // Makes the machine below `parent` and fits the screen to its orientation. Returns false, after
  // OnLoadFailed, if a bundle can't be loaded. Throws if the bundle has no preset or no machine.
  Task<bool> Load(Ref<SceneObject> parent);
  Task<bool> LoadAssetBundle(std::string url, std::string bundleName);
  void OnLoadFailed(const std::string& error);  // drops the data

 private:
  FailureCallback onLoadFailed;
};

}  // namespace client
