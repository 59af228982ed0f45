#pragma once
#include <string>
#include <string_view>

namespace engine::text {

// Makes a text safe for a terminal: invalid UTF-8 and control characters other than line feed and
// tab become U+FFFD.
std::string Printable(std::string_view text);

}  // namespace engine::text
