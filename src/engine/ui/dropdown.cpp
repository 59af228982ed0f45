#include "engine/ui/dropdown.h"

#include "engine/ui/text.h"
#include "engine/ui/toggle.h"

namespace engine {

FIELDS(DropdownOption, text)
FIELDS(Dropdown, listTemplate, captionText, itemText, options, onValueChanged, value)
METHODS(Dropdown, SetValue, Show, Hide)

void Dropdown::Set(int index, bool notify) {
  index = std::clamp(index, 0, std::max(static_cast<int>(options.size()) - 1, 0));
  if (index == value) return;
  value = index;
  RefreshShownValue();
  if (notify) onValueChanged.Raise(value);
}

void Dropdown::AddOptions(const std::vector<std::string>& texts) {
  for (const std::string& text : texts) options.push_back({.text = text});
  RefreshShownValue();
}

void Dropdown::ClearOptions() {
  options.clear();
  value = 0;
  RefreshShownValue();
}

void Dropdown::RefreshShownValue() {
  bool known = value >= 0 && value < static_cast<int>(options.size());
  if (captionText) captionText->text = known ? options[static_cast<size_t>(value)].text : "";
}

void Dropdown::Show() {
  if (list_ || !listTemplate || !IsInteractable()) return;
  list_ = CreateDropdownList(listTemplate);
  list_->SetActive(true);
  auto original = list_->GetComponentInChildren<Toggle>(true);
  if (!original) return;
  for (size_t i = 0; i < options.size(); ++i) {
    auto item = Instantiate(original, original->object->Parent());
    item->object->name = "Item " + std::to_string(i) + ": " + options[i].text;
    if (auto label = item->object->GetComponentInChildren<Text>(true))
      label->text = options[i].text;
    item->SetIsOnWithoutNotify(static_cast<int>(i) == value);
    item->object->SetActive(true);
    item->onValueChanged.Add(this, [this, i](bool) {
      SetValue(static_cast<int>(i));
      Hide();
    });
    items_.push_back(item);
  }
  original->object->SetActive(false);
}

void Dropdown::Hide() {
  items_.clear();
  if (Ref<SceneObject> list = std::exchange(list_, {})) DestroyDropdownList(list);
}

void Dropdown::OnDisabled() {
  Hide();
  Base::OnDisabled();
}

Ref<SceneObject> Dropdown::CreateDropdownList(Ref<SceneObject> original) {
  auto list = Instantiate(original, original->Parent());
  list->name = "Dropdown List";
  return list;
}
void Dropdown::DestroyDropdownList(Ref<SceneObject> list) { list->Destroy(); }

}  // namespace engine
