#pragma once
// Developer commands, which any code may register:
//
//   auto info = std::make_shared<TestActionInfo>("shop.fill", "Shop", "Fill", "Gives every item");
//   info->Action->Add(this, &Shop::Fill);
//   TestActionSystem::Instance().Add(info);
#include "slots/framework/foundation/singletons.h"

namespace slots::devtools {

struct TestActionInfo {
  TestActionInfo(std::string id, std::string category, std::string name, std::string description,
                 std::shared_ptr<Event<>> action = std::make_shared<Event<>>())
      : ID(std::move(id)),
        Category(std::move(category)),
        Name(std::move(name)),
        Description(std::move(description)),
        Action(std::move(action)) {}

  std::string ID, Category, Name, Description;
  std::shared_ptr<Event<>> Action;
};
using TestActionPtr = std::shared_ptr<TestActionInfo>;

// The registry of the commands.
class TestActionSystem : public Singleton<TestActionSystem> {
 public:
  Event<TestActionPtr> OnAdd, OnRemove;

  void Add(TestActionPtr info);  // ignored if its id is taken
  void Remove(const TestActionPtr& info) { Remove(info->ID); }
  void Remove(std::string_view id);
  std::vector<TestActionPtr> GetInfoList() const { return infos_; }

 private:
  std::vector<TestActionPtr>::iterator Find(std::string_view id);

  std::vector<TestActionPtr> infos_;  // in the order of registration
};

// Commands that content states. They are registered for as long as the component lives.
class TestAction : public Component {
  COMPONENT(TestAction, Component)
 public:
  struct ActionItem {
    RECORD(ActionItem)
    std::string name, description;
    Event<> action;
    TestActionPtr info;
  };

  std::string category;
  std::vector<ActionItem> items;

 protected:
  void OnCreated() override;
  void OnDestroyed() override;
};

}  // namespace slots::devtools
