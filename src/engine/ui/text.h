#pragma once
#include "engine/ui/graphic.h"

namespace engine {

class Font;

enum class TextAnchor {
  UpperLeft,
  UpperCenter,
  UpperRight,
  MiddleLeft,
  MiddleCenter,
  MiddleRight,
  LowerLeft,
  LowerCenter,
  LowerRight
};
ENUM_NAMES(TextAnchor, UpperLeft, UpperCenter, UpperRight, MiddleLeft, MiddleCenter, MiddleRight,
           LowerLeft, LowerCenter, LowerRight)

enum class FontStyle { Normal, Bold, Italic, BoldAndItalic };
ENUM_NAMES(FontStyle, Normal, Bold, Italic, BoldAndItalic)

// Measured with fixed metrics per character: half the font size for narrow ones, all of it for wide
// ones (Hangul, Han, emoji). Tags such as <color=red> take no room.
class Text : public Graphic {
  COMPONENT(Text, Graphic)
 public:
  std::string text;
  Ref<Font> font;
  int fontSize = 14;
  FontStyle fontStyle = FontStyle::Normal;
  TextAnchor alignment = TextAnchor::UpperLeft;
  float lineSpacing = 1;
  bool richText = true;
  bool wrap = true;       // at the rectangle's width; otherwise lines run over it
  bool overflow = false;  // show lines below the rectangle's lower edge
  bool bestFit = false;   // the largest size that fits, within these limits
  int bestFitMinSize = 10;
  int bestFitMaxSize = 40;

  // The displayed font size, which differs from fontSize under best fit.
  int RenderedFontSize();
  int RenderedLineCount();
  // The size the whole text needs: its width on one line, its height at the current width.
  float PreferredWidth();
  float PreferredHeight();

  LayoutSize Measure(Axis axis) override;
  uint64_t LayoutInputs() const override {
    return HashOf(std::string_view(text), fontSize, lineSpacing, wrap, richText);
  }

  // The line count and widest line of a text. With width 0 it breaks only at line feeds.
  struct Extent {
    int lines = 0;
    float width = 0;
  };
  static Extent MeasureText(std::string_view text, float fontSize, float width, bool richText);
  static std::string WithoutTags(std::string_view text);
  static float LineHeight(float fontSize, float lineSpacing) {
    return fontSize * 1.15f * lineSpacing;
  }

 private:
  // The last measurement, cached because most texts are measured again unchanged.
  struct Measured {
    std::string text;
    float fontSize = 0, width = -1;
    bool richText = false;
    Extent extent;
  };
  const Extent& MeasureCached(float fontSize, float width);
  Measured single_, wrapped_;
};

}  // namespace engine
