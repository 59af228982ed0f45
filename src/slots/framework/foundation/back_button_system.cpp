/*
 * Keeps a list without duplicates in order of adding, and passes a back press to its last entry.
 */
#include "slots/framework/foundation/back_button_system.h"

namespace slots {

bool BackButtonSystem::Contains(Ref<IBackable> item) const {
  return std::ranges::count(backableList_, item) > 0;
}

void BackButtonSystem::Add(Ref<IBackable> item) {
  if (item && !Contains(item)) backableList_.push_back(item);
}

void BackButtonSystem::Remove(Ref<IBackable> item) {
  // Entries that have become null go too; left last, one would make Back do nothing.
  std::erase_if(backableList_, [&](const auto& each) { return !each || each == item; });
}

Ref<IBackable> BackButtonSystem::Pop() const {
  return backableList_.empty() ? Ref<IBackable>() : backableList_.back();
}

void BackButtonSystem::Back() {
  if (Ref<IBackable> item = Pop(); item && item->CanBack()) item->GoBack();
}

}  // namespace slots
