/*
 * Keeps a chosen index in step with a caption and shows the options as a temporary list of
 * toggles. Show builds the list, its items and, under a canvas, an invisible blocker behind it.
 * Picking an item goes through SetValue and then Hide; touching the blocker goes straight to Hide.
 * The open list itself is the state, so a second Show does nothing until Hide has let go of it.
 */
#include "engine/ui/dropdown.h"

#include "engine/ui/canvas.h"
#include "engine/ui/text.h"
#include "engine/ui/toggle.h"

namespace engine {

FIELDS(Dropdown, listTemplate, captionText, options, onValueChanged, value)
METHODS(Dropdown, SetValue, Show, Hide)

void Dropdown::Set(int index, bool notify) {
  // The inner max keeps the upper bound from falling below the lower one when there are no
  // options. With 3 options, 7 becomes 2 and -1 becomes 0.
  index = std::clamp(index, 0, std::max(static_cast<int>(options.size()) - 1, 0));
  if (index == value) return;
  value = index;
  RefreshShownValue();
  if (notify) onValueChanged.Raise(value);
}

void Dropdown::AddOptions(const std::vector<std::string>& texts) {
  options.insert(options.end(), texts.begin(), texts.end());
  RefreshShownValue();
}

void Dropdown::ClearOptions() {
  options.clear();
  // Assigned directly, so listeners of onValueChanged aren't told.
  value = 0;
  RefreshShownValue();
}

void Dropdown::RefreshShownValue() {
  // The options are public and can shrink behind the value's back; the caption is then empty.
  bool known = value >= 0 && value < static_cast<int>(options.size());
  if (captionText) captionText->text = known ? options[static_cast<size_t>(value)] : "";
}

namespace {

// Puts an object above everything else on the screen.
void Raise(SceneObject& object, int order) {
  auto canvas = object.GetComponent<Canvas>();
  if (!canvas) canvas = object.AddComponent<Canvas>();
  canvas->overrideSorting = true;
  canvas->sortingOrder = order;
}

constexpr int kListOrder = 30000;

}  // namespace

// A list without options would only cover the screen.
void Dropdown::Show() {
  if (list_ || options.empty() || !IsInteractable()) return;
  list_ = CreateDropdownList(listTemplate);
  list_->SetActive(true);
  MakeItems();
  auto canvas = object->GetComponentInParent<Canvas>();
  if (!canvas) return;
  Raise(*list_, kListOrder);
  // A touch beside the list closes it.
  blocker_ = SceneObject::Create("Blocker", canvas->RootCanvas()->object);
  blocker_->SetAnchors({0, 0}, {1, 1});
  Raise(*blocker_, kListOrder - 1);
  // The hit test asks for raycastTarget and not for the colour, so a transparent graphic can still
  // catch touches.
  blocker_->AddComponent<Graphic>()->color.a = 0;
  blocker_->AddComponent<Button>()->onClick.Add(this, &Dropdown::Hide);
}

void Dropdown::MakeItems() {
  auto original = list_->GetComponentInChildren<Toggle>(true);
  if (!original) {  // no template: lines of the dropdown's own size below it
    Vec2 size = object->Size();
    list_->SetAnchors({0, 0}, {1, 0});
    list_->SetPivot({.5f, 1});
    list_->SetSizeDelta({0, size.y * static_cast<float>(options.size())});
    auto line = SceneObject::Create("Item", list_);
    line->SetAnchors({0, 1}, {1, 1});
    line->SetPivot({.5f, 1});
    line->SetSizeDelta({0, size.y});
    auto label = SceneObject::Create("Item Label", line);
    label->SetAnchors({0, 0}, {1, 1});
    label->AddComponent<Text>();
    original = line->AddComponent<Toggle>();
  }
  float height = original->object->Size().y;
  for (size_t i = 0; i < options.size(); ++i) {
    auto item = Instantiate(original, original->object->Parent());
    SceneObject& line = *item->object;
    line.name = "Item " + std::to_string(i) + ": " + options[i];
    // Item 0 stays in the template's place and the others follow below: with a height of 40, item
    // 2 lies 80 lower.
    line.SetAnchoredPosition(line.AnchoredPosition() - Vec2{0, height * static_cast<float>(i)});
    if (auto label = line.GetComponentInChildren<Text>(true)) label->text = options[i];
    // Done before the listener is added and without notifying, or marking the current option would
    // close the list at once.
    item->SetIsOnWithoutNotify(static_cast<int>(i) == value);
    line.SetActive(true);
    // The new state of the toggle is ignored, so touching the current option closes the list too,
    // without a change of value.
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
  if (blocker_) blocker_->DestroyNow();
  // list_ is emptied first, so an override of DestroyDropdownList already sees the dropdown as
  // closed.
  if (Ref<SceneObject> list = std::exchange(list_, {})) DestroyDropdownList(list);
}

void Dropdown::OnCreated() {
  if (listTemplate) listTemplate->SetActive(false);
  RefreshShownValue();
}

void Dropdown::OnDisabled() {
  Hide();
  Base::OnDisabled();
}

Ref<SceneObject> Dropdown::CreateDropdownList(Ref<SceneObject> original) {
  auto list = original ? Instantiate(original, original->Parent())
                       : SceneObject::Create("Dropdown List", object);
  list->name = "Dropdown List";
  return list;
}
void Dropdown::DestroyDropdownList(Ref<SceneObject> list) { list->DestroyNow(); }

}  // namespace engine
