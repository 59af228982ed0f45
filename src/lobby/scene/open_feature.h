#pragma once
#include "app/hub/managers.h"
#include "app/popups/popup.h"
#include "app/texts/localize.h"
#include "startup/if_built.h"

namespace client {

namespace detail {
template <std::invocable F>
Routine OpenFeature(F open) {
  std::string missing = co_await IfBuilt(std::move(open));
  if (!missing.empty())
    Managers::Popup().ShowAlramPopup(LocalizeWapper::GetString("LOBBY_FEATURE_TO_COME"));
}
}  // namespace detail

// What a button of the lobby opens. A feature that is still to come says so to the player. With the
// last of them this file goes.
template <std::invocable F>
void OpenFeature(F open) {
  Forget(detail::OpenFeature(std::move(open)));
}

}  // namespace client
