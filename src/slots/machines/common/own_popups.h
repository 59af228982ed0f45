#pragma once
// Popups from a machine's own bundle.
//
//   CacheOwnPopup<MapPopup>(*this, POPUP_MAP);       in SetupPopups
//   co_await OpenOwnPopup<MapPopup>(*this, POPUP_MAP)
//       .OnInitialize(&MapPopup::Show, step)
//       .WaitForClose();
#include "slots/framework/framework.h"

namespace slots {

template <class T>
void CacheOwnPopup(const SlotMachine& machine, std::string_view name) {
  PopupSystem::Instance().AddCachedPopup<T>(machine.slotAssets, name);
}

// The common ones in landscape, for a SetupPopups that does not call its base.
inline void CacheBigWinPopups(const SlotMachine& machine) {
  for (std::string_view name : {SlotMachine::POPUP_NAME_BIGWIN, SlotMachine::POPUP_NAME_HUGEWIN,
                                SlotMachine::POPUP_NAME_MEGAWIN, SlotMachine::POPUP_NAME_EPICWIN})
    PopupSystem::Instance().AddCachedPopup<BigWinPopup>(machine.commonAssets, name);
}

// The popup is kept for the next time.
template <class T>
PopupObject<T> OpenOwnPopup(const SlotMachine& machine, std::string_view name) {
  return PopupSystem::Instance().Open<T>(machine.slotAssets, name).Cache();
}

// --- own popups that are initialized as the common ones are

template <class T = FreeSpinPopup>
PopupObject<T> OpenOwnFreeSpinPopup(const SlotMachine& machine, std::string_view name, int count) {
  return OpenOwnPopup<T>(machine, name)
      .OnInitialize(&T::Initialize, count, machine.IsAutoClose(), machine.useVibrate,
                    machine.muteBgmWhenFreeSpinPopupOpens);
}

inline PopupObject<ExtraSpinPopup> OpenOwnExtraSpinPopup(const SlotMachine& machine,
                                                         std::string_view name) {
  return OpenOwnPopup<ExtraSpinPopup>(machine, name)
      .OnInitialize(&ExtraSpinPopup::Initialize, machine.Info->ExtraSpinCount,
                    machine.muteBgmWhenExtraPopupOpens);
}

template <class T = ResultWinPopup>
PopupObject<T> OpenOwnResultPopup(SlotMachine& machine, std::string_view name, int64_t coins) {
  return OpenOwnPopup<T>(machine, name)
      .OnInitialize(&T::Initialize, coins, machine.IsAutoClose(), machine.GetShareAction());
}

}  // namespace slots
