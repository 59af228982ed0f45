#pragma once
// The current screen in words: what a player would see and could use.
#include <string>
#include <string_view>
#include <vector>

namespace client {

struct ScreenItem {
  std::string text;        // "Buy", "Sound: on", "Nickname: Bob"
  std::string name;        // of its object
  Ref<Component> control;  // none: there is nothing to use
  bool usable = false;
  int number = 0;  // of a control
  bool beginsLine = false;
};

// A canvas, or a screen on it: a popup, a panel with a component of its own.
struct ScreenSection {
  std::string title;
  std::vector<ScreenItem> items;
};

struct ScreenText {
  // Controls keep the numbers that they had before.
  static ScreenText Read(const ScreenText& before = {});

  std::vector<ScreenSection> sections;  // the top-most first

  // A control by its number, its text, its object's name or path, or its beginning, or a part of
  // it; one that can be used goes before one that can't.
  const ScreenItem* Find(std::string_view wanted) const;
  bool Shows(std::string_view text) const;  // in any letter case

  // Styled: with the escape codes of a terminal.
  std::vector<std::string> Lines(int width, bool styled) const;
};

}  // namespace client
