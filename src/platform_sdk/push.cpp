/*
 * Asks the Android library for the push token and remembers it, so later calls return at once
 * without asking again.
 */
#include "platform_sdk/push.h"

#include "engine/platform/platform.h"
#include "engine/platform/platform_library.h"

namespace vyrex {

using namespace engine;

Task<PushResult> Push::GetPushToken() {
  struct Known {
    std::string token;
  };
  // Only a success is stored, so a call after a failure asks again. Calls made before the first
  // answer arrives each ask the library.
  if (RunState<Known>().token.empty()) {
    Completion<PushResult> answer;
    engine::Platform::Current().library->GetFCMToken(
        {.OnSuccess =
             [answer](std::string token) {
               answer.Set(PushResult{Result::Success(Result::Error_Push), std::move(token)});
             },
         .OnError =
             [answer](std::string error) {
               LogWarning("Failed to get push token from android native : " + error);
               answer.Set(PushResult{Result::Fail(Result::Error_Push, std::move(error))});
             }});
    // Suspends until one of the handlers sets the answer.
    PushResult result = co_await answer;
    if (!result.IsSuccess()) co_return result;
    RunState<Known>().token = result.pushToken;
  }
  co_return PushResult{Result::Success(Result::Error_Push), RunState<Known>().token};
}

}  // namespace vyrex
