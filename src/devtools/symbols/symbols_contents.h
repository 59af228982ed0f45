#pragma once
#include "devtools/slot_pages/slot_machine_contents.h"
#include "devtools/symbols/symbol_views.h"

namespace slots::devtools {

// The page that forces the symbols of the next spin. Each combination of reel groups in play has
// an editor and presets of its own; one file for each machine keeps the saved ones.
class SymbolsContents : public SlotMachineContents {
  COMPONENT(SymbolsContents, SlotMachineContents)
 public:
  static constexpr std::string_view FILE_NAME_FORMAT = "syms_{0}.sav";
  static constexpr int PRESET_NUM = 10;

  struct PresetValues {
    RECORD(PresetValues)
    std::optional<PresetTexts> values;  // none until it is saved
  };
  struct PresetGroupInfo {
    RECORD(PresetGroupInfo)
    std::string id;
    std::vector<PresetValues> presets;
  };
  // What the file holds.
  struct SymbolsContentsInfo {
    RECORD(SymbolsContentsInfo)
    std::vector<PresetGroupInfo> presetGroupInfos;

    PresetGroupInfo* GetPresetGroup(std::string_view id);
    bool ContainsPresetGroupID(std::string_view id) { return GetPresetGroup(id) != nullptr; }
    std::string ToString() const;
  };
  struct ContentViewInfo {
    Ref<SymbolsContentView> contentView;
    Ref<SymbolsContentsMiniView> miniView;
  };

  Ref<SceneObject> contentView, contentMiniView;  // the parents of the views
  Ref<Text> reelGroupNameText, messageText;
  Ref<SymbolsContentView> contentViewReference;
  Ref<SymbolsContentsMiniView> contentMiniViewReference;
  ContentViewInfo currentViewInfo;  // none while no reel group has been in play

  bool PreInitialize() override;
  void SetActive(bool isOn) override;
  void Initialize() override;  // a shortcut may call it before the first opening

  void Apply(int presetIndex);
  void Apply(const std::string& id, int presetIndex, const PresetTexts& presets);
  void ResetCheatInfo();

  std::string GetFileName();
  SymbolsContentsInfo LoadFromStorage();
  void SaveToStorage(const std::string& id, int presetIndex, const PresetTexts& presets);
  void DisplayMessageText(std::string message);

 protected:
  void OnFrame() override;

 private:
  void OnStateChangeHandler(const std::string& state);
  void FollowReelGroups();
  void UpdateActivedReelGroups();
  bool UpdateContentID();  // whether it has changed
  void SetContentView(const std::string& id);
  ContentViewInfo CreateViews(const std::string& id);
  void UpdateShortcut();

  SymbolsContentsInfo symbolsContentsInfo_;
  std::vector<Ref<ReelGroup>> reelGroupList_, activedReelGroupList_;
  std::string currentContentID_;
  std::map<std::string, ContentViewInfo> contentViewInfoList_;
  bool isMachineGroupValid_ = false;  // the machine has several grids
  bool isInit_ = false;
};

}  // namespace slots::devtools
