#pragma once
#include <string>
#include <string_view>

namespace engine::text {

// For a terminal, which would obey them: control characters but line feed and tab, and bytes that
// are no UTF-8, become U+FFFD.
std::string Printable(std::string_view text);

}  // namespace engine::text
