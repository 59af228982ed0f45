#pragma once
// What a Describable component says of itself. src/terminal/README.md has examples.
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

  // --- its parts: texts, pictures and controls, on its own object or below
  // Shows these words in place of the part's own; empty words hide it. `name` is a second, short
  // way to address a control, such as an id. A part that is none is ignored.
  void Label(Ref<Component> part, std::string text, std::string name = {});
  void Hint(Ref<Component> control, std::string text);  // shown behind the control's words
  // Leaves out everything below its object, except the parts that it labels.
  void HideChildren() { hidesChildren = true; }

  // --- what can be pressed and is no component: a cell of a board that is drawn as one
  // `name` is shown, and tells it from the component's other actions: keep it constant.
  void Action(std::string name, std::function<void()> press, bool usable = true);
  // A control that a list has scrolled away. It is not shown; asking for it by these words or this
  // name calls `reveal`, after which a control with the same words must be on the screen.
  void OutOfView(std::string text, std::string name, std::function<void()> reveal);
  // What the terminal's "back" does where the game ignores the phone's back button.
  void OnBack(std::function<void()> close) { back = std::move(close); }

  // --- for the reader of the screen
  struct Entry {
    std::string text, name;
    bool beginsLine = false;
    std::function<void()> act;  // none: plain text
    bool usable = true, outOfView = false;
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
