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
  start_ = std::clamp(turnedTo_ ? *turnedTo_ : BestStart(lines, room), 0, hidden_);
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

void Page::Turn(int lines) { turnedTo_ = std::clamp(start_ + lines, 0, hidden_); }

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
  } else if (news.size() > 1 && news.size() >= news_.size()) {
    news_ = std::move(news);  // fewer are no turn: somebody has sat down, or one may move again
  }
  offered_ = std::move(offered);
}

// Of the page that offers most of the news, with the line that leads to them, and then most of all
// else.
int Page::BestStart(const std::vector<std::string>& lines, int room) const {
  if (news_.empty()) return 0;
  constexpr std::string_view kNumber = "\x1b[1m[";
  constexpr int kNews = 10000, kLead = 100;
  std::vector<int> weights;
  bool isLed = false;
  for (const std::string& line : lines) {
    int weight = 0;
    for (size_t at = 0; (at = line.find(kNumber, at)) != line.npos;) {
      at += kNumber.size();
      weight += news_.contains(std::atoi(line.c_str() + at)) ? kNews : 1;
    }
    if (weight >= kNews && !std::exchange(isLed, true) && !weights.empty()) weights.back() += kLead;
    weights.push_back(weight);
  }
  int best = 0, most = 0;
  for (int start = 0; start + room <= std::ssize(weights); ++start)
    if (int sum = std::reduce(&weights[start], &weights[start] + room); sum > most)
      best = start, most = sum;
  return best;
}

}  // namespace client
