#include "engine/text/printable.h"

#include <unicode/utf8.h>

namespace engine::text {

std::string Printable(std::string_view text) {
  std::string out;
  auto* bytes = reinterpret_cast<const uint8_t*>(text.data());
  for (size_t at = 0; at < text.size();) {
    size_t begin = at;
    UChar32 c;  // negative for a broken sequence
    U8_NEXT(bytes, at, text.size(), c);
    bool isControl = (c < 0x20 && c != '\n' && c != '\t') || (c >= 0x7F && c < 0xA0);
    // These turn the direction of writing for all that follows in the line.
    bool isTurn = (c >= 0x202A && c <= 0x202E) || (c >= 0x2066 && c <= 0x2069);
    out += isControl || isTurn ? "\uFFFD" : text.substr(begin, at - begin);
  }
  return out;
}

}  // namespace engine::text
