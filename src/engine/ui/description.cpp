/*
 * Collects what a component says about itself. Text and actions go in call order into one list of
 * entries, while labels and hints are kept apart, each tied to a component. The calls only append
 * or mark records; running an action or a reveal is left to whoever reads them.
 */
#include "engine/ui/description.h"

#include "engine/content/word_table.h"
#include "engine/text/text.h"

namespace engine {

void Description::Line(std::string text) {
  entries.push_back({.text = std::move(text), .beginsLine = true});
}
void Description::Add(std::string text) { entries.push_back({.text = std::move(text)}); }

void Description::Grid(const Rows& rows) {
  Rows shown = rows;
  // Cells are aligned to the right, with two spaces more than the widest cell needs. If that one
  // is 3 wide, a cell of width 1 gets 2 + 3 - 1 = 4 spaces in front.
  int width = 2;
  for (auto& row : shown)
    for (std::string& cell : row) {
      cell = Say(std::move(cell));
      width = std::max(width, text::Width(cell));
    }
  for (const auto& row : shown) {
    std::string line;
    for (const std::string& cell : row)
      line.append(static_cast<size_t>(2 + width - text::Width(cell)), ' ').append(cell);
    Line(std::move(line));
  }
}

void Description::CantWait() {
  for (Entry& entry : entries) entry.cantWait = true;
}

void Description::Label(Ref<Component> part, std::string text, std::string name) {
  if (part) labels.push_back({part, std::move(text), std::move(name)});
}
void Description::Hint(Ref<Component> control, std::string text) {
  if (control) hints.push_back({control, std::move(text)});
}

void Description::Action(std::string name, std::function<void()> press, bool usable) {
  entries.push_back({.text = name, .name = name, .act = std::move(press), .usable = usable});
}
void Description::OutOfView(std::string text, std::string name, std::function<void()> reveal) {
  entries.push_back({.text = std::move(text),
                     .name = std::move(name),
                     .act = std::move(reveal),
                     .outOfView = true});
}

}  // namespace engine
