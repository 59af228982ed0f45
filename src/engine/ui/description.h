#pragma once
// The description that a Describable component fills in. src/terminal/README.md has examples.
#include <functional>
#include <string>
#include <vector>

#include "engine/core/component.h"
#include "engine/ui/describable.h"

namespace engine {

class Description {
 public:
  using Rows = std::vector<std::vector<std::string>>;

  // --- what it shows
  void Line(std::string text);  // begins a new line
  void Add(std::string text);   // follows on the same line
  void Grid(const Rows& rows);  // from the top row down, in columns of equal width

  // What was said so far is seen on every page and behind a popup: while the player doesn't know of
  // it he loses a hand.
  void CantWait();

  // --- its parts: texts, pictures and controls, on its own object or below
  // Replaces the part's own text; an empty text hides the part. `name` is a second, short way to
  // address a control, such as an id. A null part is ignored.
  void Label(Ref<Component> part, std::string text, std::string name = {});
  void Hint(Ref<Component> control, std::string text);  // shown after the control's label
  // Hides the object's descendants, except the parts that were given a label.
  void HideChildren() { hidesChildren = true; }

  // --- what can be pressed and is no component: a cell of a board that is drawn as one
  // `name` is shown and identifies the action within the component, so keep it constant.
  void Action(std::string name, std::function<void()> press, bool usable = true);
  // A control that a list has scrolled out of view. Asking for it by label or name calls `reveal`,
  // which must bring a control with the same label onto the screen.
  void OutOfView(std::string text, std::string name, std::function<void()> reveal);
  // What the terminal's "back" does where the game ignores the phone's back button.
  void OnBack(std::function<void()> close) { back = std::move(close); }

  // --- for the reader of the screen
  struct Entry {
    std::string text, name;
    bool beginsLine = false;
    std::function<void()> act;  // empty: plain text
    bool usable = true, outOfView = false;
    bool cantWait = false;
  };
  struct Part {
    Ref<Component> component;
    std::string text, name;
  };
  std::vector<Entry> entries;
  std::vector<Part> labels, hints;
  bool hidesChildren = false;
  std::function<void()> back;
};

}  // namespace engine
