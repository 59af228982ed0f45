#pragma once
// From a machine's scene to the end of its loading screen: the bundles are loaded, the design is
// bound, the server is asked, and an interrupted game is restored.

namespace client::zq {
class zqAssetBundleLoader;
}

namespace client::legacy {

class ClassicHiddenReelManager;
class InGameNetwork;
class RaruvIrazerevFreeGame;
class SlotGameLoading;
class SlotMachineQAButton;
class SlotQAButton;
class SlotResourceFinder;
class VidUrOredidiResourceFinder;

class SlotDesignLoader : public Component {
  COMPONENT(SlotDesignLoader, Component)
 public:
  static constexpr std::string_view extensionName = ".ludra3d";

  std::string gameAsset, loadingAsset;  // names of the two bundles
  float endTime = 10;                   // seconds that CheckFinderError waits

  void OnDeleteAssetsBundle(std::string_view bundleName, bool allObjects);
  // Shows a box if the design is still not bound after that time. The loader doesn't start it: a
  // slow device needs longer for the bundles, and the finders name what they miss themselves.
  Routine CheckFinderError();

 protected:
  void OnCreated() override;
  void OnStarted() override;

  virtual bool BindDesign() = 0;
  virtual void SetUpThemes() = 0;  // those that the design's flags ask for

 private:
  Routine Load();
  Routine LoadBundles();
  static void LeaveUnloaded();
  Routine OnShowSlotGameLoading();
  Routine LoadingProgress(float target);  // from where it stands

  Ref<zq::zqAssetBundleLoader> assetBundleLoader;
  Ref<InGameNetwork> inGameNetwork;
  Ref<SlotGameLoading> slotGameLoading;
  float progress_ = 0;
  bool findOK = false;
};

// The loader of the newer machines, whose designs are bound by tags.
class SlotMachineLoader : public SlotDesignLoader {
  COMPONENT(SlotMachineLoader, SlotDesignLoader)
 public:
  Ref<SlotMachineQAButton> slotMachineQAButton;  // not read

 protected:
  bool BindDesign() override;
  void SetUpThemes() override;
};

// The loader of the older machines, whose designs are bound by paths.
class SlotResourceLoader : public SlotDesignLoader {
  COMPONENT(SlotResourceLoader, SlotDesignLoader)
 public:
  Ref<SlotResourceFinder> slotResourceFinder;
  Ref<RaruvIrazerevFreeGame> raruvIrazerevFreeGame;
  Ref<VidUrOredidiResourceFinder> vidUrOredidiResourceFinder;
  Ref<ClassicHiddenReelManager> classicHiddenReelManager;
  Ref<SlotQAButton> slotQAButton;  // not read

 protected:
  bool BindDesign() override;
  void SetUpThemes() override;
};

}  // namespace client::legacy
