/*
 * Declares the page of developer commands and its two kinds of button. A category button holds the
 * commands of its category and reports a click with its ID; a command button reports the click,
 * then raises the command's event. The page owns the pools and lists of both and supplies their
 * callbacks.
 */
#pragma once
#include "devtools/pages/test_action_system.h"
#include "devtools/panel/developer_tools.h"
#include "slots/framework/foundation/pools.h"

namespace slots::devtools {

// The button of a category; it keeps the category's commands.
class TestActionCategory : public Component {
  COMPONENT(TestActionCategory, Component)
 public:
  Ref<SceneObject> onGraphic;
  Ref<Text> text;
  // Receives the ID. Clear leaves it empty, and Select then does nothing.
  std::function<void(std::string)> OnSelect;
  std::string ID;
  // Without duplicates as long as commands enter through AddActionInfo. They are compared by
  // pointer, not by their ID.
  std::vector<TestActionPtr> infoList;

  void Initialize(std::string id, std::function<void(std::string)> onSelect);
  void SetDisplayOn(bool value) { onGraphic->SetActive(value); }
  void Clear();
  void Select();

  void AddActionInfo(const TestActionPtr& info);
  void RemoveActionInfo(const TestActionPtr& info) { std::erase(infoList, info); }
  bool ContainsActionInfo(const TestActionPtr& info) const;
  // An index outside the list throws std::out_of_range.
  TestActionPtr GetActionInfo(int index) const { return infoList.at(index); }
  int GetActionsInfoCount() const { return static_cast<int>(infoList.size()); }
};

// The button of a command.
class TestActionItem : public Component {
  COMPONENT(TestActionItem, Component)
 public:
  Ref<Text> text;
  // The page finds a button by ID and sorts by DisplayName, so two commands may share a name.
  std::string ID, DisplayName;
  // Shared with the command's TestActionInfo, so handlers added to that event later are raised
  // too.
  std::shared_ptr<Event<>> action;
  std::function<void()> OnSelect;

  void Initialize(std::string id, std::string displayName, std::shared_ptr<Event<>> event,
                  std::function<void()> onSelect);
  void Clear() { Initialize({}, {}, {}, {}); }
  void InvokeAction();
};

// The page that offers the registered commands by category.
class TestActionContents : public DeveloperToolsContents, public Describable {
  COMPONENT(TestActionContents, DeveloperToolsContents)
 public:
  static constexpr std::string_view KEY_RECENT_CATEGORY_NAME = "key_recent_category_name";

  Ref<SceneObject> poolRoot;
  Ref<TestActionCategory> testActionCategoryRef;
  Ref<TestActionItem> testActionItemRef;
  // It isn't in categoryList_ and comes from no pool; the page sets its name and callback and
  // leaves its infoList empty.
  Ref<TestActionCategory> recentCategory;  // leads to the category of the last command
  Ref<SceneObject> categoryRoot, actionItemRoot;

  void SetActive(bool isOn) override;
  void Initialize() override;
  void SetCategory(std::string category);

  void Describe(Description& out) override;

 private:
  void OnAddHandler(TestActionPtr info);
  void OnRemoveHandler(TestActionPtr info);
  void OnActionHandler();
  Ref<TestActionCategory> FindCategory(std::string_view name) const;
  Ref<TestActionCategory> AddCategory(const std::string& name);
  void AddActionItem(const TestActionInfo& info);
  void RemoveActionItem(const TestActionInfo& info);
  void UpdateRecent();

  GameObjectPool<TestActionCategory> categoryPool_;
  GameObjectPool<TestActionItem> actionItemPool_;
  std::vector<Ref<TestActionCategory>> categoryList_;  // both in the order shown
  std::vector<Ref<TestActionItem>> actionItemList_;
  // Empty while no category is selected, which differs from a category whose name is an empty
  // string.
  std::optional<std::string> currentCategoryName_;
  std::string recentCategoryName_;
};

}  // namespace slots::devtools
