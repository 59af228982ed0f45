#pragma once
#include "app/hub/managers.h"
#include "app/popups/popup.h"

namespace client {

// Ends when the popup exists, or when it never will. For classes with a PopupName.
template <class T>
Routine OpenPopup(POPUP_DEPTH depth, std::function<void(T&)> onCreate,
                  std::function<void(PopupBase&)> onClose = nullptr) {
  auto param = std::make_shared<Popup_Param>();
  Completion<> created;
  param->OnCreate = [created, onCreate](PopupBase& popup) {
    created.Set();
    if (onCreate) onCreate(dynamic_cast<T&>(popup));
  };
  param->OnClose = std::move(onClose);
  Managers::Popup().CreatePopup<T>(std::string(T::PopupName), depth, param);
  co_await Until([&] { return created.IsDone() || param->Gone.IsDone(); });
}

}  // namespace client
