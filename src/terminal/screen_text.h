#pragma once
// The current screen in words: what a player would see and could use.

namespace client {

// Of a control's number at most; more digits are a text or a code.
inline constexpr size_t kNumberDigits = 3;

// With escapes, each line that can't wait has this before such a text. It changes no colour.
inline constexpr std::string_view kCantWait = "\x1b[39m";

struct ScreenItem {
  std::string text;              // "Buy", "Sound: on", "Nickname: Bob"
  std::string name;              // of its object, or as its component gave it
  std::string hint;              // "hold: automatic play"
  Ref<Component> control;        // none: there is nothing to use
  std::function<void()> action;  // in place of a touch; `control` has offered it
  bool usable = false;
  bool outOfView = false;  // not shown; `action` brings it into view
  bool detail = false;     // the name of a picture or an animation: shown only on request
  bool cantWait = false;   // a text that is seen on every page and behind a popup, too
  int number = -1;         // of a control
  bool beginsLine = false;
  const void* part = nullptr;  // what it belongs to: the same for a seat's words and its buttons
  bool isMixed = false;        // its part has both

  // Why it can't be used now, in a player's words; empty if it can.
  std::string Obstacle() const;
  // Answers the obstacle, or nothing once it is pressed.
  std::string Press() const;
};

// A canvas, or a screen on it: a popup, a panel with a component of its own.
struct ScreenSection {
  enum class TitleSource { ObjectName, Text, Heading };  // Text: on the screen, or from the texts

  std::string title;
  std::vector<ScreenItem> items;
  TitleSource titleSource = TitleSource::ObjectName;
};

struct ScreenText {
  static ScreenText Read();
  // The same words in a third of the time, without finding out which controls can be used.
  static ScreenText ReadWords();
  // Reads the screen and finds a control, scrolling to it if its list offers that.
  static std::optional<ScreenItem> Reach(std::string_view wanted, bool toFill = false);

  std::vector<ScreenSection> sections;  // the top-most first
  std::function<void()> back;           // see Description::OnBack

  // A control by its number, its text, its object's name or path, or its beginning, or a part of
  // it; one that can be used goes before one that can't. `toFill`: fields and sliders go first.
  const ScreenItem* Find(std::string_view wanted, bool toFill = false) const;
  // A control that can be used and shows just these words; a single one in the same letter case.
  const ScreenItem* FindWhole(std::string_view wanted) const;
  bool Shows(std::string_view text) const;  // in any letter case, details included

  struct Style {
    int width = 100;
    bool escapes = false;  // bold and dim, for a terminal
    bool details = false;
    bool dense = false;  // what belongs together shares lines: for a screen that is too long
  };
  std::vector<std::string> Lines(Style style) const;
};

// Takes as much off the text as fits in a line, up to the end of a word.
std::string TakeLine(std::string& text, int width);

}  // namespace client
