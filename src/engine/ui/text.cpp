/*
 * Measures text from character widths, line breaks, word wrap and rich-text tags, and derives
 * preferred sizes, the best-fitting font size and the visible line count. MeasureText works in
 * multiples of the font size and scales the width at the end. Repeated questions go through
 * MeasureCached, while the best-fit search measures each size it tries directly.
 */
#include "engine/ui/text.h"

#include "engine/text/text.h"
#include "engine/ui/font.h"

namespace engine {

FIELDS(Text, text, font, fontSize, fontStyle, alignment, lineSpacing, richText, wrap, overflow,
       bestFit, bestFitMinSize, bestFitMaxSize)

namespace {

// Length of the tag that begins here; 0 if it is plain text.
size_t TagLength(std::string_view text) {
  if (!text.starts_with('<')) return 0;
  size_t end = text.find_first_of("<>", 1);
  // A second '<' before any '>' makes the first one plain text: in "a < b <i>", only the last part
  // is a tag.
  if (end == text.npos || text[end] == '<') return 0;
  std::string_view tag = text.substr(1, end - 1);
  if (tag.starts_with('/')) tag.remove_prefix(1);
  // The name ends at '=' or a blank, so "size=20" is known as "size". Tags with unknown names stay
  // visible text.
  std::string name = text::ToLower(tag.substr(0, tag.find_first_of("= ")));
  for (std::string_view known : {"b", "i", "size", "color", "material", "quad"})
    if (name == known) return end + 1;
  return 0;
}

}  // namespace

std::string Text::WithoutTags(std::string_view text) {
  std::string plain;
  for (size_t at = 0; at < text.size();) {
    if (size_t tag = TagLength(text.substr(at)))
      at += tag;
    else
      plain += text[at++];
  }
  return plain;
}

Text::Extent Text::MeasureText(std::string_view text, float fontSize, float width, bool richText) {
  Extent extent{.lines = text.empty() ? 0 : 1};
  // A width of 100 at font size 20 allows 5 units. Zero or less means no wrapping, and the small
  // surplus absorbs rounding errors.
  float limit = width > 0 ? width / fontSize + 0.001f : std::numeric_limits<float>::max();
  // Widths of the settled line, the open word and the blanks before it.
  float line = 0, word = 0, blanks = 0;
  auto breakLine = [&](float carried) {
    extent.width = std::max(extent.width, line);
    ++extent.lines;
    line = carried;
    blanks = word = 0;
  };
  for (size_t at = 0; at < text.size();) {
    if (size_t tag = richText ? TagLength(text.substr(at)) : 0) {
      at += tag;
      continue;
    }
    char32_t c = text::NextCharacter(text, at);
    if (c == '\n') {
      line += word > 0 ? blanks + word : 0;
      breakLine(0);
    } else if (c == ' ') {
      // A blank settles the open word. The blank itself counts only once another word follows on
      // the line.
      if (word > 0) line += blanks + word, blanks = word = 0;
      blanks += Font::Width(c);
    } else {
      float next = Font::Width(c);
      // With a limit of 5, a line of 3, blanks of 0.5, a word of 1.5 and a character of 0.5 make
      // 5.5, so the word moves down. The second condition keeps at least one character on a line,
      // however narrow.
      if (line + blanks + word + next > limit && line + word > 0) {
        if (line > 0) {  // the word moves to a line of its own
          // Saved first, since breakLine clears the word.
          float moved = word;
          breakLine(0);
          word = moved;
        } else {  // a word longer than a line is cut
          line = word;
          breakLine(0);
        }
      }
      word += next;
    }
  }
  line += word > 0 ? blanks + word : 0;
  extent.width = std::max(extent.width, line) * fontSize;
  return extent;
}

const Text::Extent& Text::MeasureCached(float size, float width) {
  // Two entries, so that asking for the width and the wrapped height in turn does not evict either
  // result. Line spacing is not compared, as callers apply it to the line count.
  Measured& last = width > 0 ? wrapped_ : single_;
  if (last.fontSize != size || last.width != width || last.richText != richText ||
      last.text != text)
    last = {text, size, width, richText, MeasureText(text, size, width, richText)};
  return last.extent;
}

float Text::PreferredWidth() { return MeasureCached(static_cast<float>(fontSize), 0).width; }

float Text::PreferredHeight() {
  auto size = static_cast<float>(fontSize);
  // Wrapping uses the object's present width, so the height is right only once that width is set.
  float width = wrap ? object->Size().x : 0;
  return static_cast<float>(MeasureCached(size, width).lines) * LineHeight(size, lineSpacing);
}

int Text::RenderedFontSize() {
  if (!bestFit) return fontSize;
  Vec2 room = object->Size();
  int low = std::max(bestFitMinSize, 1), high = std::max(bestFitMaxSize, low);
  while (low < high) {
    // Searches by halving for the largest size that fits. Rounding up matters: between 10 and 11,
    // rounding down would try 10 forever. The smallest size is returned even if it does not fit.
    int size = (low + high + 1) / 2;
    auto height = static_cast<float>(size);
    Extent extent = MeasureText(text, height, wrap ? room.x : 0, richText);
    bool fits =
        extent.width <= room.x + 0.01f &&
        static_cast<float>(extent.lines) * LineHeight(height, lineSpacing) <= room.y + 0.01f;
    if (fits)
      low = size;
    else
      high = size - 1;
  }
  return low;
}

int Text::RenderedLineCount() {
  auto size = static_cast<float>(RenderedFontSize());
  Vec2 room = object->Size();
  int lines = MeasureCached(size, wrap ? room.x : 0).lines;
  if (overflow || lines <= 1) return lines;
  // Counts whole lines: a height of 50 holds 2 lines of 20. At least one line is reported, even in
  // a lower room.
  return std::clamp(static_cast<int>((room.y + 0.01f) / LineHeight(size, lineSpacing)), 1, lines);
}

LayoutSize Text::Measure(Axis axis) {
  return {0, axis == Axis::Horizontal ? PreferredWidth() : PreferredHeight(), -1};
}

}  // namespace engine
