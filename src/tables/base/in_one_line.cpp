/*
 * Walks the active objects below its own, depth first, and joins what they say with two spaces,
 * where a describable view takes precedence over a plain text on the same object.
 */
#include "tables/base/in_one_line.h"

#include "app/screen.h"
#include "engine/content/word_table.h"

namespace client {

FIELDS(InOneLine)

namespace {

void AppendWordsBelow(const SceneObject& parent, std::string& line) {
  for (SceneObject* child : parent.Children()) {
    if (!child->IsActive()) continue;
    Description said;
    if (Ref<Describable> view = child->GetComponent<Describable>())
      view->Describe(said);
    else if (Ref<Text> label = child->GetComponent<Text>())
      said.Add(Text::WithoutTags(label->text));
    for (const Description::Entry& entry : said.entries)
      if (!entry.text.empty()) line += (line.empty() ? "" : "  ") + Say(entry.text);
    if (!said.hidesChildren) AppendWordsBelow(*child, line);
  }
}

}  // namespace

void InOneLine::Describe(Description& out) {
  std::string line;
  AppendWordsBelow(*object, line);
  // Hidden even when the line is empty, since this view has already spoken for everything below
  // it.
  out.HideChildren();
  if (!line.empty()) out.Line(std::move(line));
}

}  // namespace client
