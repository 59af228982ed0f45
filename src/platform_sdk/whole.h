#pragma once

namespace client {

// Runs a call of the platform to its end, also when the screen that waits for it is gone. Stopped
// half-way, it could leave the player signed in or charged without the client knowing.
template <class T>
Task<T> Whole(Task<T> call) {
  Completion<T> result;
  Forget(engine::detail::Capture(std::move(call), result));
  co_return co_await result;
}

}  // namespace client
