#pragma once
// Opens the popup T::PopupName and has `fill` prepare it.
#include "app/hub/managers.h"
#include "app/popups/popup.h"

namespace client {

template <class T>
std::shared_ptr<Popup_Param> OpenPopup(POPUP_DEPTH depth, std::function<void(T&)> fill) {
  auto param = std::make_shared<Popup_Param>();
  param->OnCreate = [fill = std::move(fill)](PopupBase& popup) { fill(dynamic_cast<T&>(popup)); };
  Managers::Popup().CreatePopup<T>(T::PopupName, depth, param);
  return param;
}

// Ends when the popup is there, or will never be.
template <class T>
Routine OpenPopupAsync(POPUP_DEPTH depth, std::function<void(T&)> fill) {
  Completion<> created;
  auto param = OpenPopup<T>(depth, [fill = std::move(fill), created](T& popup) {
    fill(popup);
    created.Set();
  });
  co_await Until([&] { return created.IsDone() || param->Gone.IsDone(); });
}

}  // namespace client
