#pragma once
#include "devtools/slot_pages/slot_machine_contents.h"

namespace slots::devtools {

// The row of one test key.
class CheatContentsItem : public Component {
  COMPONENT(CheatContentsItem, Component)
 public:
  Ref<Text> nameText;
  Ref<engine::Toggle> toggle;
  int ID = 0;

  void SetName(std::string name);
  const std::string& GetCheatKey() const;  // its name
};

// The page that chooses the test key of the next request, from those of the machine's preset.
class CheatContents : public SlotMachineContents {
  COMPONENT(CheatContents, SlotMachineContents)
 public:
  Ref<CheatContentsItem> itemReference;
  Ref<SceneObject> cheatRoot;
  Ref<CanvasGroup> miniView;  // not below `target`: it shows while the page is closed
  Ref<Text> miniVewCheatNameText;

  void SetActive(bool isOn) override;
  void Initialize() override;

  void SelectItem(int index);
  int GetSelectedCheatkeyID() const;  // -1: none
  void Apply();
  void OnApplyButtonClickHandler();
  void ResetCheatInfo();
  void Shortcut(int number);  // applies the row with that number, counted from 1
  void HideMinView();

 protected:
  void OnFrame() override;

 private:
  void SetupCheatkeyPreset();
  void OnStateChangeHandler(const std::string& state);
  Routine ShowMinView(std::string name, int index);

  std::vector<Ref<CheatContentsItem>> cheatItems_;
  RoutineHandle notice_;
};

}  // namespace slots::devtools
