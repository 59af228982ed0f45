#pragma once
// Popups from a machine's own bundle.
//
//   CacheOwnPopup<MapPopup>(*this, POPUP_MAP);       in SetupPopups
//   RemoveCachedPopups({POPUP_MAP});                 in RemovePopups
//   co_await OpenOwnPopup<MapPopup>(*this, POPUP_MAP, [=](MapPopup& popup) { popup.Show(step); })
//       .WaitForClose();
#include "slots/framework/machine/slot_machine.h"
#include "slots/framework/ui/popups/popup_system.h"

namespace slots {

template <class T>
void CacheOwnPopup(const SlotMachine& machine, std::string_view name) {
  PopupSystem::Instance().AddCachedPopup<T>(machine.slotAssets, name);
}

// The popup system may have ended before the machine does.
inline void RemoveCachedPopups(std::initializer_list<std::string_view> names) {
  if (!PopupSystem::IsActive()) return;
  for (std::string_view name : names) PopupSystem::Instance().RemoveCachedPopup(name);
}

// The popup is kept for the next time. It is initialized in a later frame, so capture by value.
template <class T>
PopupObject<T> OpenOwnPopup(const SlotMachine& machine, std::string_view name,
                            std::function<void(T&)> initialize = {}) {
  return PopupSystem::Instance()
      .Open<T>(machine.slotAssets, name)
      .OnInitialize(std::move(initialize))
      .Cache();
}

}  // namespace slots
