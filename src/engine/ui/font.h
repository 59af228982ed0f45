#pragma once
#include "engine/content/assets.h"

namespace engine {

// Fixed metrics stand in for those of a real font: a character is half as wide as the font size, or
// as wide where the script asks for it (Hangul, Han, emoji).
class Font : public Asset {
  ASSET(Font, Asset)
 public:
  Ref<Material> material;
  bool dynamic = true;  // makes glyphs as they are needed; otherwise it has some pictures of them
  Event<> onTextureRebuilt;  // glyphs taken from the texture before are in other places now

  // The glyph's place in the font's texture and around the pen, in pixels.
  struct Glyph {
    Rect uv, quad;
    float advance = 0;
    bool flipped = false;
  };
  void RequestCharacters(std::string_view text, int size);
  // None for control characters and what was not requested in that size.
  std::optional<Glyph> GetGlyph(char32_t character, int size) const;

  static float Width(char32_t character);  // in parts of the font size

 private:
  std::set<std::pair<int, char32_t>> requested_;
};

// The character that begins at `at`, which moves behind it. Broken bytes count one by one.
char32_t NextCharacter(std::string_view text, size_t& at);

}  // namespace engine
