#pragma once
#include "engine/content/assets.h"

namespace engine {

// Fixed metrics stand in for those of a real font: a character is half as wide as the font size, or
// as wide where the script asks for it (Hangul, Han, emoji).
class Font : public Asset {
  ASSET(Font, Asset)
 public:
  Ref<Material> material;
  bool dynamic = true;       // renders glyphs on demand; otherwise the set of glyphs is fixed
  Event<> onTextureRebuilt;  // texture coordinates read earlier are now stale

  // The glyph's place in the font's texture and around the pen, in pixels.
  struct Glyph {
    Rect uv, quad;
    float advance = 0;
    bool flipped = false;
  };
  void RequestCharacters(std::string_view text, int size);
  // Empty for control characters and for glyphs that were not requested in that size.
  std::optional<Glyph> GetGlyph(char32_t character, int size) const;

  static float Width(char32_t character);  // as a fraction of the font size

 private:
  std::set<std::pair<int, char32_t>> requested_;
};

}  // namespace engine
