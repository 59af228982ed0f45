#pragma once
#include "app/log.h"
#include "app/managers.h"
#include "app/popup.h"

namespace client {

namespace detail {
template <std::invocable F>
Routine OpenFeature(F open) {
  try {
    if constexpr (std::is_void_v<std::invoke_result_t<F>>)
      open();
    else
      co_await open();
  } catch (const std::logic_error& missing) {
    if (!std::string_view(missing.what()).ends_with(" is not built yet")) throw;
    DebugLog::KELog(missing.what());
    Managers::Popup().ShowAlramPopup(missing.what());
  }
  co_return;
}
}  // namespace detail

// What a button of the lobby opens. A feature that is still to come says so to the player. With the
// last of them this file goes.
template <std::invocable F>
void OpenFeature(F open) {
  Forget(detail::OpenFeature(std::move(open)));
}

}  // namespace client
