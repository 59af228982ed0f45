#pragma once
#include "terminal/screen_text.h"

namespace client {

// What a terminal shows of a text that has more lines than there is room for. Of a screen it shows
// by itself what can be pressed since a moment ago, such as the buttons of a turn. A page that the
// player has turned stays while the same screen is open, also if that is shorter for a moment.
class Page {
 public:
  // With a last line that tells of the others, unless all of them fit.
  std::vector<std::string> Of(std::vector<std::string> lines, int room);
  // Set out densely if it doesn't fit otherwise.
  std::vector<std::string> Of(const ScreenText& screen, ScreenText::Style style, int room);

  void Turn(int lines);  // down, or up

 private:
  void NoteOffers(const ScreenText& screen);
  int Start(const std::vector<std::string>& lines, int room) const;

  int start_ = 0, hidden_ = 0;    // the first line shown, and how many lines aren't
  std::optional<int> turnedTo_;   // by the player
  std::set<int> offered_, news_;  // numbers of what can be pressed, and of what came last
};

}  // namespace client
