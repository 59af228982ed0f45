#pragma once
#include "app/base/command.h"

namespace client {

// The player's own avatar or frame has changed.
struct AvatarUpdateCommand : Command {};
struct FrameUpdateCommand : Command {
  std::string Msg;  // a notice, or empty
  explicit FrameUpdateCommand(std::string message) : Msg(std::move(message)) {}
};

}  // namespace client
