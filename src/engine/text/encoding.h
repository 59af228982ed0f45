#pragma once
#include <string>
#include <string_view>

namespace engine::text {

// Converts bytes in a named encoding ("UTF-16LE", "EUC-KR") to UTF-8 without a byte order mark.
// Throws std::invalid_argument for an unknown encoding.
std::string Decode(std::string_view bytes, const std::string& encoding);

}  // namespace engine::text
