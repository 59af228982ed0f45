#include "terminal/screen_text.h"

#include <fmt/format.h>

#include "engine/content/word_table.h"
#include "engine/text/printable.h"
#include "engine/text/text.h"
#include "engine/ui/canvas.h"
#include "engine/ui/event_system.h"
#include "engine/ui/input_field.h"
#include "engine/ui/slider.h"
#include "terminal/object_names.h"

namespace client {

// --- using --------------------------------------------------------------------------------------

std::string ScreenItem::Obstacle() const {
  if (!control) return Say("{0} is gone", text);
  const std::string obstacle = action ? "" : CanPress(control).obstacle;
  if (obstacle.empty()) return usable ? "" : Say("{0} can't be used now", text);
  // The engine names objects by their paths.
  const std::string path = control->object->Path();
  if (!obstacle.starts_with(path)) return Say(obstacle);
  const std::string why = obstacle.substr(path.size());
  return why.starts_with(" is covered by ") ? Say("{0} is covered by something else", text)
                                            : Say("{0}" + why, text);
}

std::string ScreenItem::Press() const {
  if (std::string obstacle = Obstacle(); !obstacle.empty()) return obstacle;
  if (!action) return engine::Press(control).obstacle;
  Try(text, action);
  return {};
}

std::optional<ScreenItem> ScreenText::Reach(std::string_view wanted, bool toFill) {
  ScreenText screen = Read();
  const ScreenItem* item = screen.Find(wanted, toFill);
  if (item && item->outOfView && item->usable) {
    item->action();
    Canvas::UpdateAll();
    screen = Read();
    item = screen.Find(wanted, toFill);
  }
  if (!item || (item->outOfView && item->usable)) return std::nullopt;
  return *item;
}

// --- asking -------------------------------------------------------------------------------------

namespace {

// Where the words begin in a text, in any letter case. Up to three Latin letters must be a word of
// their own: "OK" is no "Poker", and "no" no "Not now".
size_t FindWords(std::string_view in, std::string_view wanted) {
  std::string text = text::ToLower(in), words = text::ToLower(wanted);
  auto isLatin = [](char c) { return std::isalpha(static_cast<unsigned char>(c)) != 0; };
  bool isWhole = words.size() <= 3 && std::ranges::all_of(words, isLatin);
  size_t at = text.find(words);
  while (isWhole && at != text.npos &&
         ((at > 0 && isLatin(text[at - 1])) ||
          (at + words.size() < text.size() && isLatin(text[at + words.size()]))))
    at = text.find(words, at + 1);
  return at;
}

// Whether the words are all that the text calls a control by. Its state may follow: after a comma,
// or the dot of an open tab.
bool IsCalled(std::string_view text, std::string_view wanted) {
  if (!text::EqualsIgnoreCase(text.substr(0, wanted.size()), wanted)) return false;
  const std::string_view state = text.substr(wanted.size());
  return state.empty() || state.starts_with(',') || state == " ●";
}

bool IsFilled(Component& control) {
  return engine::detail::As<InputField>(&control) || engine::detail::As<Slider>(&control);
}

// A control's number; never a text that consists of digits, as the control may just have gone.
std::optional<int> AsNumber(std::string_view wanted) {
  return wanted.size() <= kNumberDigits ? text::Parse<unsigned>(wanted) : std::nullopt;
}

}  // namespace

const ScreenItem* ScreenText::FindWhole(std::string_view wanted) const {
  if (AsNumber(wanted)) return nullptr;
  bool severalWords = wanted.find(' ') != wanted.npos;
  for (const ScreenSection& section : sections)
    for (const ScreenItem& item : section.items)
      if (item.control && item.usable && !item.outOfView &&
          (severalWords ? text::EqualsIgnoreCase(item.text, wanted) : item.text == wanted))
        return &item;
  return nullptr;
}

const ScreenItem* ScreenText::Find(std::string_view wanted, bool toFill) const {
  if (auto number = AsNumber(wanted)) {
    for (const ScreenSection& section : sections)
      for (const ScreenItem& item : section.items)
        if (item.number == *number) return &item;
    return nullptr;
  }
  const ScreenItem* best = nullptr;
  int bestRank = 0;
  for (const ScreenSection& section : sections)
    for (const ScreenItem& item : section.items) {
      if (!item.control) continue;
      int rank = 0;
      if (IsCalled(item.text, wanted) || text::EqualsIgnoreCase(item.name, wanted))
        rank = 3;
      else if (text::EqualsIgnoreCase(NameInWords(item.name), wanted) ||
               text::EqualsIgnoreCase(GivenWords(item.name), wanted) ||
               FindWords(item.text, wanted) == 0)
        rank = 2;
      else if (wanted.find('/') != wanted.npos && item.control->object->Path().ends_with(wanted))
        rank = 3;
      else if (FindWords(item.text, wanted) != std::string::npos)
        rank = 1;
      if (rank == 0) continue;
      rank = rank * 2 + (item.outOfView ? 0 : 1) + (item.usable ? 10 : 0);
      if (toFill && IsFilled(*item.control)) rank += 20;
      if (rank > bestRank) best = &item, bestRank = rank;
    }
  return best;
}

bool ScreenText::Shows(std::string_view wanted) const {
  for (const ScreenSection& section : sections)
    for (const ScreenItem& item : section.items)
      if (!item.outOfView && text::ContainsIgnoreCase(item.text, wanted)) return true;
  return false;
}

// --- layout -------------------------------------------------------------------------------------

std::string TakeLine(std::string& text, int width) {
  std::string line = text::CutToWidth(text, width, "");
  if (line.size() < text.size())
    if (size_t blank = line.rfind(' '); blank != line.npos && blank > line.size() / 2)
      line.resize(blank);
  text = std::string(text::Trim(std::string_view(text).substr(line.size())));
  return line;
}

namespace {

// Sets titles and items out in lines.
class Layout {
 public:
  explicit Layout(ScreenText::Style style) : style_(style) {}

  void AddTitle(std::string title) {
    const int dashes = style_.dense ? 2 : std::max(style_.width - text::Width(title), 2);
    title.append(static_cast<size_t>(dashes), '-');
    title = text::CutToWidth(text::Printable(title), style_.width);
    line_ = In(kDim, title);
    used_ = text::Width(title);
    if (!style_.dense) EndLine();
  }

  void AddItem(const ScreenItem& item) {
    constexpr int kColumn = 20;
    if (style_.dense ? first_ && BeginsRow(item) : item.beginsLine) EndRow();
    if (item.text.starts_with(' ')) EndLine();  // a grid's first row, behind the title
    if (!first_) first_ = &item;
    last_ = &item;
    if (item.control) control_ = &item;
    const std::string number = item.usable ? fmt::format("[{}] ", item.number) : "";
    std::string text = item.control && !item.usable ? "(" + item.text + ")" : item.text;
    if (item.usable && !item.hint.empty()) text += " (" + item.hint + ")";
    text = text::Printable(text);
    const int wanted = text::Width(number) + text::Width(text);
    // Columns, so that a longer value seldom moves what is behind it.
    std::string gap(static_cast<size_t>(kColumn + 1 - (used_ + 1) % kColumn), ' ');
    if (style_.dense) gap = item.beginsLine && first_ != &item && !item.control ? " | " : "  ";
    if (used_ > 0 && used_ + std::ssize(gap) + wanted > style_.width) EndLine();
    if (used_ > 0) {
      line_ += gap;
      used_ += static_cast<int>(gap.size());
    }
    if (!number.empty()) line_ += In(kBold, number);
    const std::string_view mark = item.cantWait && style_.escapes ? kCantWait : "";
    int room = style_.width - text::Width(number);  // long texts go on in further lines
    while (text::Width(text) > room) {
      line_.append(mark) += TakeLine(text, room);
      EndLine();
      room = style_.width;
    }
    line_ += mark;
    line_ += item.control && !item.usable ? In(kDim, text) : text;
    used_ += wanted;
  }

  void EndRow() {
    EndLine();
    first_ = last_ = control_ = nullptr;
  }
  void EndLine() {
    if (!line_.empty()) lines_.push_back(std::exchange(line_, {}));
    used_ = 0;
  }

  std::vector<std::string> TakeLines() { return std::move(lines_); }

 private:
  // In a dense layout a row may hold the controls of one part, the words of its smaller parts, or
  // its own words and then its controls: none stands beside what it doesn't belong to.
  bool BeginsRow(const ScreenItem& item) const {
    const bool isOfLast = item.part && item.part == last_->part;
    if (item.control && control_ && item.part != control_->part) return true;
    const bool isAlike = item.control ? first_->control || (item.isMixed && first_->isMixed)
                                      : !first_->control && !item.isMixed && !first_->isMixed;
    return item.beginsLine && !(isOfLast && item.part == first_->part && isAlike);
  }

  static constexpr std::string_view kBold = "\x1b[1m", kDim = "\x1b[2m", kPlain = "\x1b[0m";

  std::string In(std::string_view escape, const std::string& text) const {
    return style_.escapes ? fmt::format("{}{}{}", escape, text, kPlain) : text;
  }

  const ScreenText::Style style_;
  std::vector<std::string> lines_;
  std::string line_;
  int used_ = 0;  // columns of the line
  // Of the row, which may take several lines: the first item, the last one, and the last control.
  const ScreenItem *first_ = nullptr, *last_ = nullptr, *control_ = nullptr;
};

}  // namespace

std::vector<std::string> ScreenText::Lines(Style style) const {
  using TitleSource = ScreenSection::TitleSource;
  auto isShown = [&](const ScreenItem& item) {
    return !item.outOfView && (style.details || !item.detail);
  };
  Layout layout(style);
  bool usableAbove = false;
  for (const ScreenSection& section : sections) {
    if (std::ranges::none_of(section.items, isShown)) continue;
    auto has = [&](bool usable) {
      return std::ranges::any_of(section.items, [&](const ScreenItem& item) {
        return item.control && item.usable == usable;
      });
    };
    const bool hasUsable = has(true), hasUnusable = has(false);
    // Of what lies behind a popup the title is enough, and what can't wait. A heading joins a
    // machine's reels with its bar, which rests while they spin.
    const bool isBehind =
        usableAbove && hasUnusable && !hasUsable && section.titleSource != TitleSource::Heading;
    auto isTold = [&](const ScreenItem& item) {
      return isShown(item) && (!isBehind || item.cantWait);
    };
    usableAbove |= hasUsable;
    const bool isTitleGiven = section.titleSource != TitleSource::ObjectName;
    // A toast or a notice speaks for itself: its object's name would add nothing.
    const bool isNamed = style.details || isTitleGiven || hasUsable || hasUnusable;
    const std::string title =
        isNamed ? "-- " + section.title + (isBehind ? " (" + Say("behind") + ") " : " ") : "";
    if (style.dense && std::ranges::none_of(section.items, isTold)) continue;
    layout.AddTitle(title);
    const bool tellsTitle = isTitleGiven && text::Width(title) + 2 <= style.width;
    for (const ScreenItem& item : section.items)
      if (isTold(item) && (!tellsTitle || item.control || item.text != section.title))
        layout.AddItem(item);
    layout.EndRow();
  }
  return layout.TakeLines();
}

}  // namespace client
