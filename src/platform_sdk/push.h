#pragma once
// The device's push token. The rest of push is not built yet.
#include <utility>

#include "engine/core/wait.h"
#include "platform_sdk/result.h"

namespace vyrex {

enum class PushPlatform : int { Google, IOS, Web, PC, None = 100 };
ENUM_NAMES(PushPlatform, Google, IOS, Web, PC, None)
enum class TagKeyType : int { None, LocaleCode };
ENUM_NAMES(TagKeyType, None, LocaleCode)

struct PushResult : Result {
  std::string pushToken;
  std::pair<TagKeyType, std::string> tagInfo;
};

struct Push {
  static PushPlatform GetPushPlatform() { return PushPlatform::Google; }
  static engine::Task<PushResult> GetPushToken();
};

}  // namespace vyrex
