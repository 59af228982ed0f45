#pragma once
#include "engine/ui/button.h"

namespace engine {

class Text;
class Toggle;

// A button that opens a list of options: a copy of its template, with one copy of the template's
// item (the first toggle in it) per option.
class Dropdown : public Selectable, public PointerClickHandler {
  COMPONENT(Dropdown, Selectable)
 public:
  Ref<SceneObject> listTemplate;  // kept inactive; null: plain lines below the dropdown
  Ref<Text> captionText;
  std::vector<std::string> options;
  Event<int> onValueChanged;

  int Value() const { return value; }
  // Clamps to the options; raises onValueChanged if the value changes.
  void SetValue(int index) { Set(index, true); }
  void SetValueWithoutNotify(int index) { Set(index, false); }

  void AddOptions(const std::vector<std::string>& texts);
  void ClearOptions();
  void RefreshShownValue();

  void Show();
  void Hide();
  bool IsExpanded() const { return static_cast<bool>(list_); }
  const std::vector<Ref<Toggle>>& ShownItems() const { return items_; }

  void OnPointerClick(PointerEvent&) override { Show(); }

 protected:
  // Creates the open list. Override to decorate it.
  virtual Ref<SceneObject> CreateDropdownList(Ref<SceneObject> original);
  virtual void DestroyDropdownList(Ref<SceneObject> list);
  void OnCreated() override;
  void OnDisabled() override;

 private:
  void Set(int index, bool notify);
  void MakeItems();
  int value = 0;
  Ref<SceneObject> list_, blocker_;
  std::vector<Ref<Toggle>> items_;
};

}  // namespace engine
