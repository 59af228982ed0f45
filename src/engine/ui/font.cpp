#include "engine/ui/font.h"

#include "engine/text/text.h"

namespace engine {

FIELDS(Font, material, dynamic)

float Font::Width(char32_t c) {
  if (c < 0x1100) return c < 0x20 ? 0 : 0.5f;
  bool wide = c <= 0x11ff || (c >= 0x2e80 && c <= 0xd7a3) || (c >= 0xf900 && c <= 0xfaff) ||
              (c >= 0xff00 && c <= 0xff60) || (c >= 0x1f300 && c <= 0x1faff) || c >= 0x20000;
  return wide ? 1 : 0.5f;
}

void Font::RequestCharacters(std::string_view text, int size) {
  for (size_t at = 0; at < text.size();)
    if (char32_t c = text::NextCharacter(text, at); c >= 0x20) requested_.emplace(size, c);
}

std::optional<Font::Glyph> Font::GetGlyph(char32_t character, int size) const {
  if (!requested_.contains({size, character})) return std::nullopt;
  auto height = static_cast<float>(size);
  float width = Width(character) * height;
  // The pen stands on the base line; the upper edge of a quad has the larger y.
  return Glyph{.uv = {0, 0, 1, 1}, .quad = {0, 0.8f * height, width, -height}, .advance = width};
}

}  // namespace engine
