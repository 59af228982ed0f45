#pragma once
// Views of the reel groups that are in play together: the editor, and its small read-only copy.
#include "devtools/symbols/symbol_grid.h"

namespace slots {
class SlotMachine;
}

namespace slots::devtools {

using Grids = std::vector<Cells>;              // one for each reel group
using PresetTexts = std::vector<std::string>;  // the same, with each grid joined by commas

// Shows one grid for each reel group.
class SymbolsContentsBaseView : public Component {
  COMPONENT(SymbolsContentsBaseView, Component)
 public:
  Ref<SceneObject> root, reelGroupView;
  Ref<SymbolsContentReelView> reelViewReference;

  std::string id;  // the names of its reel groups
  bool IsOn = false;
  std::vector<Ref<SymbolsContentReelView>> contentReelViewList;

  virtual void Initialize(std::string contentID, Ref<SlotMachine> machine,
                          std::vector<Ref<ReelGroup>> groups);
  virtual void SetActive(bool isOn);
  virtual void OnSymbolChangedCallback(Ref<SymbolsContentReelView> reelView, int column, int row,
                                       const std::string& symbolID) = 0;
  void UpdateReelViewPosition();

 protected:
  void ShowGrids(const Grids& grids);

  Ref<SlotMachine> slotMachine;
  std::vector<Ref<ReelGroup>> reelGroups;
  std::shared_ptr<const SymbolSpriteFactory> symbolSpriteFactory;  // of the first group

 private:
  void SetupReelView();
};

// Edits the presets, and remembers the grids of the last spins.
class SymbolsContentView : public SymbolsContentsBaseView {
  COMPONENT(SymbolsContentView, SymbolsContentsBaseView)
 public:
  using Callback = std::function<void(const std::string& id, int presetIndex, const PresetTexts&)>;

  static constexpr int MAX_HISTORY_COUNT = 15;

  Ref<SymbolsContentSymbolMenu> symbolMenu;
  Ref<SymbolsContentTabMenu> tabMenu;
  Ref<SymbolsContentsHistoryMenu> historyMenu;
  Ref<InputField> symsInputField;
  std::vector<Grids> PresetList;

  using Base::Initialize;
  void Initialize(std::string contentID, Ref<SlotMachine> machine,
                  const std::vector<PresetTexts>& presets, std::vector<Ref<ReelGroup>> groups,
                  Callback onSaveCallback, Callback onApplyCallback);
  void SetActive(bool isOn) override;

  void SelectTabMenu(int index) { tabMenu->Select(index); }
  int GetCurrentPresetIndex() const { return tabMenu->CurrentTabIndex; }

  void OnSymbolChangedCallback(Ref<SymbolsContentReelView> reelView, int column, int row,
                               const std::string& symbolID) override;
  int GetIndexOfReelView(Ref<SymbolsContentReelView> reelView) const;  // -1: not one of its own
  void UpdatePreset(int presetIndex, int reelIndex, int symbolIndex, std::string symbolID);
  void ClearSymbols();

  Grids GetCurrentSyms() const;  // what the reels show, without sticky symbols
  void AppendHistory();
  void OnSelectHistory(int historyIndex);

  // With `useRandomID`, each empty cell gets an id from the strip of its reel.
  PresetTexts ConvertPresetsToArray(int presetIndex, bool useRandomID) const;
  void Apply(int presetIndex);
  void Save(int presetIndex);
  void OnApplyButtonClickHandler() { Apply(GetCurrentPresetIndex()); }
  void OnSaveButtonClickHandler() { Save(GetCurrentPresetIndex()); }

 protected:
  void OnFrame() override;
  void OnDisabled() override;

 private:
  void SetupPresets(const std::vector<PresetTexts>& presets);
  void SetupInputField();
  Grids& CurrentPreset() { return PresetList.at(GetCurrentPresetIndex()); }
  void OnSelectTab(int index) { ShowGrids(PresetList.at(index)); }
  void OnSelectSymbolInMenu(Ref<SymbolsContentsSymbolItem> item);
  void OnInputFieldEndEdit(const std::string& value);
  void OnStateChangeHandler(const std::string& state);

  std::deque<Grids> historyList_;  // the newest first
  Callback onSaveCallback_, onApplyCallback_;
};

// Shows for a moment which preset was applied.
class SymbolsContentsMiniView : public SymbolsContentsBaseView {
  COMPONENT(SymbolsContentsMiniView, SymbolsContentsBaseView)
 public:
  Ref<CanvasGroup> miniView;
  Ref<SceneObject> miniViewReelRoot;
  Ref<Text> miniVewPresetText;

  using Base::Initialize;
  void Initialize(Ref<SymbolsContentView> linkTarget, std::string contentID,
                  Ref<SlotMachine> machine, std::vector<Ref<ReelGroup>> groups);
  void Show(int presetIndex);
  void Hide();
  void OnSymbolChangedCallback(Ref<SymbolsContentReelView>, int, int, const std::string&) override {
  }

 private:
  Ref<SymbolsContentView> linkTarget_;
  RoutineHandle autoHide_;
};

}  // namespace slots::devtools
