#pragma once
// Opening a popup whose class has a PopupName. `onCreate` prepares it once it exists.
#include "app/hub/managers.h"
#include "app/popups/popup.h"

namespace client {

// Returns at once; the result's Gone tells when the popup has closed.
template <class T>
std::shared_ptr<Popup_Param> RequestPopup(POPUP_DEPTH depth, std::function<void(T&)> onCreate,
                                          std::function<void(PopupBase&)> onClose = nullptr) {
  auto param = std::make_shared<Popup_Param>();
  param->OnCreate = [onCreate = std::move(onCreate)](PopupBase& popup) {
    onCreate(dynamic_cast<T&>(popup));
  };
  param->OnClose = std::move(onClose);
  Managers::Popup().CreatePopup<T>(std::string(T::PopupName), depth, param);
  return param;
}

// Ends when the popup exists, or when it never will. `onCreate` may be empty.
template <class T>
Routine OpenPopup(POPUP_DEPTH depth, std::function<void(T&)> onCreate,
                  std::function<void(PopupBase&)> onClose = nullptr) {
  Completion<> created;
  auto prepare = [created, onCreate](T& popup) {
    created.Set();
    if (onCreate) onCreate(popup);
  };
  auto param = RequestPopup<T>(depth, prepare, std::move(onClose));
  co_await Until([&] { return created.IsDone() || param->Gone.IsDone(); });
}

}  // namespace client
