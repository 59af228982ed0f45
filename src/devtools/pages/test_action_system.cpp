/*
 * Keeps the registry of commands and tells its listeners of each one added or removed. TestAction
 * registers its items when it is created and removes them when it is destroyed.
 */
#include "devtools/pages/test_action_system.h"

#include "app/screen.h"

namespace slots::devtools {

FIELDS(TestAction::ActionItem, name, description, action)
FIELDS(TestAction, category, items)

std::vector<TestActionPtr>::iterator TestActionSystem::Find(std::string_view id) {
  return std::ranges::find(infos_, id, &TestActionInfo::ID);
}

void TestActionSystem::Add(TestActionPtr info) {
  if (Find(info->ID) != infos_.end()) return;
  infos_.push_back(info);
  OnAdd(info);
}

void TestActionSystem::Remove(std::string_view id) {
  auto found = Find(id);
  if (found == infos_.end()) return;
  TestActionPtr info = *found;
  infos_.erase(found);
  // Listeners are called after the erase, so GetInfoList no longer has the command. The local
  // pointer keeps it alive for them.
  OnRemove(info);
}

void TestAction::OnCreated() {
  for (ActionItem& item : items) {
    // The instance's id keeps equal names in two components apart; within one component, a
    // repeated name is ignored by Add.
    item.info = std::make_shared<TestActionInfo>(Format("{0}/{1}", InstanceId(), item.name),
                                                 category, item.name, item.description,
                                                 std::make_shared<Event<>>(item.action));
    TestActionSystem::Instance().Add(item.info);
  }
}

void TestAction::OnDestroyed() {
  if (!App::IsRunning()) return;  // the registry ends with the run
  for (const ActionItem& item : items)
    if (item.info) TestActionSystem::Instance().Remove(item.info);
}

}  // namespace slots::devtools
