#pragma once
#include "terminal/screen_text.h"

namespace client {

// What a terminal shows of a text that has more lines than there is room for. Of a screen it shows
// by itself what can be pressed since a moment ago, such as the buttons of a turn. A page that the
// player has turned stays while that screen is open, also below a popup, or if it is shorter for a
// moment. What can't wait stands above the page if it isn't on it.
class Page {
 public:
  // With a last line that tells of the others, unless all of them fit.
  std::vector<std::string> Of(std::vector<std::string> lines, int room);
  // Set out densely if it doesn't fit otherwise.
  std::vector<std::string> Of(const ScreenText& screen, ScreenText::Style style, int room);

  // Takes out the lines that can't wait, or as many as there is room for.
  static std::vector<std::string> TakeUrgent(std::vector<std::string>& lines, int room);

  void Turn(int lines);  // down, or up

 private:
  struct Place {
    int start = 0;          // the first line shown, if there are as many
    bool isTurned = false;  // by the player
    bool isDense = false;
    std::map<int, std::string> offered;  // names of the controls that can be pressed, by number
    std::set<int> news;                  // numbers of those that came last
  };

  static bool IsUrgent(const std::string& line);
  void NoteOffers(const ScreenText& screen);
  static int StartOfNews(const Place& place, const std::vector<std::string>& lines, int room);

  std::vector<Place> places_ = std::vector<Place>(1);  // on the open screens; the last is shown
  int hidden_ = 0;                                     // lines that aren't shown
};

}  // namespace client
