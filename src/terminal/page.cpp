#include "terminal/page.h"

#include "engine/content/word_table.h"
#include "engine/text/text.h"

namespace client {

std::vector<std::string> Page::Of(const ScreenText& screen, ScreenText::Style style, int room) {
  NoteOffers(screen);
  std::vector<std::string> lines = screen.Lines(style);
  style.dense = std::ssize(lines) > room;
  return Of(style.dense ? screen.Lines(style) : std::move(lines), room);
}

std::vector<std::string> Page::Of(std::vector<std::string> lines, int room) {
  const int count = static_cast<int>(lines.size());
  hidden_ = count > room ? count - --room : 0;
  start_ = std::clamp(turnedTo_ ? *turnedTo_ : Start(lines, room), 0, hidden_);
  if (hidden_ == 0) return lines;
  lines.erase(lines.begin(), lines.begin() + start_);
  lines.resize(static_cast<size_t>(room));
  const int above = start_, below = hidden_ - start_;
  std::string others = Say("Page Up: {0} more, Page Down: {1} more", above, below);
  if (above == 0) others = Say("{0} more lines below: Page Down", below);
  if (below == 0) others = Say("{0} more lines above: Page Up", above);
  lines.push_back("\x1b[2m" + others + "\x1b[0m");
  return lines;
}

void Page::Turn(int lines) { turnedTo_ = start_ = std::clamp(start_ + lines, 0, hidden_); }

void Page::NoteOffers(const ScreenText& screen) {
  std::set<int> offered, news;
  for (const ScreenSection& section : screen.sections)
    for (const ScreenItem& item : section.items)
      if (item.usable && !item.outOfView) offered.insert(item.number);
  if (offered.empty()) return;  // for a moment, such as while reels spin
  std::ranges::set_difference(offered, offered_, std::inserter(news, news.end()));
  std::erase_if(news_, [&](int number) { return !offered.contains(number); });
  if (news.size() == offered.size()) {  // another screen has opened
    turnedTo_.reset();
    news_.clear();
    start_ = 0;
  } else if (news.size() > 1 && news.size() >= news_.size()) {
    news_ = std::move(news);  // fewer are no turn: somebody has sat down, or one may move again
  }
  offered_ = std::move(offered);
}

// The beginning of the section in which the last of the news are, or as much further down as it
// takes to see them, but not beyond the first of them. Once they are gone, the page stays.
int Page::Start(const std::vector<std::string>& lines, int room) const {
  if (news_.empty()) return start_;
  constexpr std::string_view kTitle = "\x1b[2m--", kNumber = "\x1b[1m[";
  int title = 0, section = 0, first = 0, last = -1;
  for (int line = 0; line < std::ssize(lines); ++line) {
    const std::string& text = lines[static_cast<size_t>(line)];
    if (text.starts_with(kTitle)) title = line;
    for (size_t at = 0; (at = text.find(kNumber, at)) != text.npos;) {
      at += kNumber.size();
      if (!news_.contains(std::atoi(text.c_str() + at))) continue;
      if (last < 0) first = line;
      last = line;
      section = title;
    }
  }
  return std::max(section, std::min(last + 1 - room, first - 1));
}

}  // namespace client
