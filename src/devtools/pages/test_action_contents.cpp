/*
 * Shows the registered commands as buttons, one category at a time, and follows the registry as
 * commands come and go. OnAddHandler and OnRemoveHandler keep the command lists inside the
 * category buttons, while command buttons exist just for the current category and are swapped by
 * SetCategory. Both kinds of button come from pools and are cleared before they go back. Running a
 * command stores its category as the recent one, which the separate recent button leads to, also
 * in the next run.
 */
#include "devtools/pages/test_action_contents.h"

#include "app/screen.h"
#include "engine/io/preferences.h"

namespace slots::devtools {

FIELDS(TestActionCategory, onGraphic, text)
METHODS(TestActionCategory, Select)
FIELDS(TestActionItem, text)
METHODS(TestActionItem, InvokeAction)
FIELDS(TestActionContents, poolRoot, testActionCategoryRef, testActionItemRef, recentCategory,
       categoryRoot, actionItemRoot)

namespace {

// Adds a button to the list and to its parent, both of which are kept in the order of the names.
template <class T>
void InsertByName(std::vector<Ref<T>>& list, Ref<T> button, Ref<SceneObject> parent,
                  std::string T::* name) {
  // The button needs its parent before the last loop, which moves each button to the end in list
  // order and so gives the siblings that order: B added to A, C is sorted to A, B, C, then shown
  // so. The sort is stable, so equal names stay in the order they were added.
  button->object->SetParent(parent);
  list.push_back(button);
  std::ranges::stable_sort(list, [&](const Ref<T>& a, const Ref<T>& b) {
    return text::Compare((*a).*name, (*b).*name) < 0;
  });
  for (const Ref<T>& each : list) each->object->SetAsLastSibling();
}

}  // namespace

// --- buttons

void TestActionCategory::Initialize(std::string id, std::function<void(std::string)> onSelect) {
  text->text = ID = std::move(id);
  OnSelect = std::move(onSelect);
  // Setting up turns the highlight off, so a caller that wants it on calls SetDisplayOn
  // afterwards, as UpdateRecent does.
  SetDisplayOn(false);
}

void TestActionCategory::Clear() {
  infoList.clear();
  Initialize({}, {});
}

void TestActionCategory::Select() {
  // For the recent button, SetCategory leads to UpdateRecent, which replaces OnSelect and ID
  // during this call. ID is passed by value, so the callee's name survives that.
  if (auto select = OnSelect) select(ID);  // a copy: selecting sets this button up again
}

void TestActionCategory::AddActionInfo(const TestActionPtr& info) {
  if (!ContainsActionInfo(info)) infoList.push_back(info);
}

bool TestActionCategory::ContainsActionInfo(const TestActionPtr& info) const {
  return std::ranges::count(infoList, info) > 0;
}

void TestActionItem::Initialize(std::string id, std::string displayName,
                                std::shared_ptr<Event<>> event, std::function<void()> onSelect) {
  ID = std::move(id);
  text->text = DisplayName = std::move(displayName);
  action = std::move(event);
  OnSelect = std::move(onSelect);
}

void TestActionItem::InvokeAction() {
  // The category is recorded before the command runs, since the command may remove itself and
  // thereby change the current category.
  if (OnSelect) OnSelect();
  if (auto event = action) event->Raise();  // a copy: a command may remove itself
}

// --- the page

void TestActionContents::Initialize() {
  // The recent name and the pools have to be ready before the loop: OnAddHandler compares with the
  // name and takes buttons from the pools. Commands registered earlier go through the same handler
  // as later ones.
  recentCategoryName_ = Preferences::GetString(KEY_RECENT_CATEGORY_NAME);
  categoryPool_ = GameObjectPool<TestActionCategory>(testActionCategoryRef, poolRoot);
  actionItemPool_ = GameObjectPool<TestActionItem>(testActionItemRef, poolRoot);
  TestActionSystem& registry = TestActionSystem::Instance();
  for (const TestActionPtr& info : registry.GetInfoList()) OnAddHandler(info);
  registry.OnAdd.Add(this, &TestActionContents::OnAddHandler);
  registry.OnRemove.Add(this, &TestActionContents::OnRemoveHandler);
}

void TestActionContents::SetActive(bool isOn) {
  Base::SetActive(isOn);
  if (IsOn) UpdateRecent();
}

Ref<TestActionCategory> TestActionContents::FindCategory(std::string_view name) const {
  for (const auto& category : categoryList_)
    if (category->ID == name) return category;
  return {};
}

Ref<TestActionCategory> TestActionContents::AddCategory(const std::string& name) {
  Ref<TestActionCategory> category = categoryPool_.Get();
  category->Initialize(name, std::bind_front(&TestActionContents::SetCategory, this));
  InsertByName(categoryList_, category, categoryRoot, &TestActionCategory::ID);
  return category;
}

void TestActionContents::AddActionItem(const TestActionInfo& info) {
  Ref<TestActionItem> item = actionItemPool_.Get();
  item->Initialize(info.ID, info.Name, info.Action, [this] { OnActionHandler(); });
  InsertByName(actionItemList_, item, actionItemRoot, &TestActionItem::DisplayName);
}

void TestActionContents::RemoveActionItem(const TestActionInfo& info) {
  auto found = std::ranges::find(actionItemList_, info.ID, [](auto item) { return item->ID; });
  // No button is found when the command isn't on show; then there is nothing to return to the
  // pool.
  if (found == actionItemList_.end()) return;
  (*found)->Clear();
  actionItemPool_.Return(*found);
  actionItemList_.erase(found);
}

void TestActionContents::OnAddHandler(TestActionPtr info) {
  Ref<TestActionCategory> category = FindCategory(info->Category);
  if (!category) category = AddCategory(info->Category);
  if (!category->ContainsActionInfo(info)) {
    category->AddActionInfo(info);
    // A category that isn't current gets no command buttons here; SetCategory creates them from
    // infoList when it is selected.
    if (category->ID == currentCategoryName_) AddActionItem(*info);
  }
  // The first category is selected so that the page isn't empty, and the remembered one takes over
  // when it turns up. With "Shop" remembered, "Audio" registered first is selected, then "Shop"
  // replaces it. If the category is current already, SetCategory returns at once and adds no
  // button twice.
  if (categoryList_.size() == 1 || category->ID == recentCategoryName_) SetCategory(category->ID);
}

void TestActionContents::OnRemoveHandler(TestActionPtr info) {
  Ref<TestActionCategory> category = FindCategory(info->Category);
  if (!category) return;
  // Taken now, because Clear empties the ID further down.
  bool isCurrent = category->ID == currentCategoryName_;
  if (isCurrent) RemoveActionItem(*info);
  category->RemoveActionInfo(info);
  if (category->infoList.empty()) {
    std::erase(categoryList_, category);
    category->Clear();
    categoryPool_.Return(category);
    // The name is reset before another category is chosen, so SetCategory doesn't look for the
    // buttons of the one that is gone. The front of the list is the first by name.
    if (isCurrent) currentCategoryName_.reset();
    if (isCurrent && !categoryList_.empty()) SetCategory(categoryList_.front()->ID);
  }
  UpdateRecent();
}

void TestActionContents::SetCategory(std::string category) {
  if (category == currentCategoryName_) return;
  // The old buttons go back to the pool before the new category asks for its own, so they can be
  // used again.
  if (auto previous = currentCategoryName_ ? FindCategory(*currentCategoryName_) : nullptr)
    for (const TestActionPtr& info : previous->infoList) RemoveActionItem(*info);
  currentCategoryName_ = category;
  for (const auto& each : categoryList_) each->SetDisplayOn(each->ID == category);
  if (auto current = FindCategory(category))
    for (const TestActionPtr& info : current->infoList) AddActionItem(*info);
  UpdateRecent();
}

void TestActionContents::OnActionHandler() {
  recentCategoryName_ = currentCategoryName_.value_or("");
  Preferences::SetString(KEY_RECENT_CATEGORY_NAME, recentCategoryName_);
  UpdateRecent();
}

void TestActionContents::UpdateRecent() {
  // The recent name may belong to a category that isn't registered, or no longer is. The button is
  // then hidden but the name is kept, so it returns if the category does.
  bool exists = !recentCategoryName_.empty() && FindCategory(recentCategoryName_);
  recentCategory->object->SetActive(exists);
  if (!exists) return recentCategory->Clear();
  recentCategory->Initialize(recentCategoryName_,
                             std::bind_front(&TestActionContents::SetCategory, this));
  recentCategory->SetDisplayOn(recentCategoryName_ == currentCategoryName_);
}

void TestActionContents::Describe(Description& out) {
  out.Label(recentCategory->GetComponent<Button>(), "Recent: " + recentCategoryName_);
}

}  // namespace slots::devtools
