#pragma once
// Names and helpers that the platform's library uses throughout.

#include "engine/text/json.h"
#include "engine/text/text.h"

namespace vyrex {

using namespace engine;

// The name of a member, exactly, or any number.
template <class E>
std::optional<E> ParseEnum(std::string_view text) {
  if (auto member = EnumParse<E>(text)) return member;
  auto number = text::Parse<int>(text);
  return number ? std::optional(static_cast<E>(*number)) : std::nullopt;
}

// An object, or a text that holds one; else null.
Json AsObject(const Json& value);

}  // namespace vyrex
