#pragma once
// The message classes of each namespace, for the connections' registries.
#include <span>

#include "protocol/irux_msg.h"

namespace client {

struct MessageNamespace {
  std::string_view name;  // "Kavrin::Lobby"
  std::span<const MessageClass* const> classes;
};

// In the order of the schema.
std::span<const MessageNamespace> MessageNamespaces();
// Those of one namespace, without the ones inside it; an unknown name has none.
std::span<const MessageClass* const> MessagesOf(std::string_view nameSpace);

}  // namespace client
