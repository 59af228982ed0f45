#include "terminal/page.h"

#include "engine/content/word_table.h"
#include "engine/text/text.h"

namespace client {

std::vector<std::string> Page::Of(const ScreenText& screen, ScreenText::Style style, int room) {
  NoteOffers(screen);
  Place& place = places_.back();
  std::vector<std::string> lines = screen.Lines(style);
  // Not to and fro with each line that comes and goes.
  place.isDense = std::ssize(lines) > (place.isDense ? room * 3 / 4 : room);
  style.dense = place.isDense;
  if (place.isDense) lines = screen.Lines(style);
  auto pageIn = [&](int rows) {
    if (!place.isTurned && !place.news.empty()) place.start = StartOfNews(place, lines, rows - 1);
    return Of(lines, rows);
  };
  std::vector<std::string> page = pageIn(room);
  if (std::ranges::count_if(page, IsUrgent) == std::ranges::count_if(lines, IsUrgent)) return page;
  std::vector<std::string> urgent = TakeUrgent(lines, room / 2);
  page = pageIn(room - static_cast<int>(urgent.size()));
  page.insert(page.begin(), urgent.begin(), urgent.end());
  return page;
}

bool Page::IsUrgent(const std::string& line) { return line.find(kCantWait) != line.npos; }

std::vector<std::string> Page::TakeUrgent(std::vector<std::string>& lines, int room) {
  const auto others = std::ranges::stable_partition(lines, IsUrgent);
  const auto end = lines.begin() + std::min<ptrdiff_t>(others.begin() - lines.begin(), room);
  std::vector<std::string> urgent(lines.begin(), end);
  lines.erase(lines.begin(), end);
  return urgent;
}

std::vector<std::string> Page::Of(std::vector<std::string> lines, int room) {
  const int count = static_cast<int>(lines.size());
  hidden_ = count > room ? count - --room : 0;
  if (hidden_ == 0) return lines;
  const int above = std::clamp(places_.back().start, 0, hidden_), below = hidden_ - above;
  lines.erase(lines.begin(), lines.begin() + above);
  lines.resize(static_cast<size_t>(room));
  std::string others = Say("Page Up: {0} more, Page Down: {1} more", above, below);
  if (above == 0) others = Say("{0} more lines below: Page Down", below);
  if (below == 0) others = Say("{0} more lines above: Page Up", above);
  lines.push_back("\x1b[2m" + others + "\x1b[0m");
  return lines;
}

void Page::Turn(int lines) {
  if (hidden_ == 0) return;
  Place& place = places_.back();
  place.start = std::clamp(std::min(place.start, hidden_) + lines, 0, hidden_);
  place.isTurned = true;
}

void Page::NoteOffers(const ScreenText& screen) {
  std::map<int, std::string> offered;
  for (const ScreenSection& section : screen.sections)
    for (const ScreenItem& item : section.items)
      if (item.usable && !item.outOfView) offered[item.number] = item.name;
  if (offered.empty()) return;  // for a moment, such as while reels spin

  // A screen is known by what it goes on to offer. Those above it have been closed. The name counts
  // as well: a popup may have got the number of a control that is long gone.
  auto isOffered = [&](const auto& control) {
    auto same = offered.find(control.first);
    return same != offered.end() && same->second == control.second;
  };
  auto known = std::find_if(places_.rbegin(), places_.rend(), [&](const Place& each) {
    return std::ranges::any_of(each.offered, isOffered);
  });
  if (known == places_.rend())
    places_.emplace_back().offered = offered;
  else
    places_.erase(known.base(), places_.end());
  Place& place = places_.back();
  std::set<int> news;
  for (int number : offered | std::views::keys)
    if (!place.offered.contains(number)) news.insert(number);
  std::erase_if(place.news, [&](int number) { return !offered.contains(number); });
  // Fewer are no turn: somebody has sat down, or one may move again.
  if (news.size() > 1 && news.size() >= place.news.size()) place.news = std::move(news);
  place.offered = std::move(offered);
}

// The beginning of the section with most of the news, or as much further down as it takes to see
// them, but not beyond the first of them.
int Page::StartOfNews(const Place& place, const std::vector<std::string>& lines, int room) {
  constexpr std::string_view kTitle = "\x1b[2m--", kNumber = "\x1b[1m[";
  struct Section {
    int begin = 0, news = 0, first = 0, last = 0;
  } section, best;
  for (int line = 0; line < std::ssize(lines); ++line) {
    const std::string& text = lines[static_cast<size_t>(line)];
    if (text.starts_with(kTitle)) section = {.begin = line};
    for (size_t at = 0; (at = text.find(kNumber, at)) != text.npos;) {
      at += kNumber.size();
      if (!place.news.contains(std::atoi(text.c_str() + at))) continue;
      if (section.news++ == 0) section.first = line;
      section.last = line;
      if (section.news > best.news) best = section;
    }
  }
  return std::max(best.begin, std::min(best.last + 1 - room, best.first - 1));
}

}  // namespace client
