#pragma once
#include <concepts>
#include <string>

#include "app/base/log.h"
#include "engine/core/task.h"

namespace client {

// A step of an area that is still to come says so in the log and is left out. Answers what is
// missing; empty: it was done. With the last of them this file goes.
template <std::invocable F>
Task<std::string> IfBuilt(F step) {
  try {
    if constexpr (std::is_void_v<std::invoke_result_t<F>>)
      step();
    else
      co_await step();
  } catch (const std::logic_error& missing) {
    if (!std::string_view(missing.what()).ends_with(" is not built yet")) throw;
    DebugLog::KELog(missing.what());
    co_return missing.what();
  }
  co_return std::string();
}

}  // namespace client
