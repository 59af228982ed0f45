/*
 * Keeps a row of dots in step with a list of pages. The owner appends or removes dots until their
 * number fits, then calls Select; which dot is marked is not stored but read back from the active
 * objects.
 */
#include "lobby/scene/page_dots.h"

#include "app/screen.h"

namespace client {

// A dot with both pictures active doesn't count as selected.
bool PageDots::DotElem::IsSelected() const {
  return dotSelect && dotSelect->IsActiveSelf() && !(dotNormal && dotNormal->IsActiveSelf());
}

void PageDots::Append(Ref<SceneObject> parent, Ref<SceneObject> original) {
  int index = Count();
  Ref<SceneObject> dot = Instantiate(original, parent);
  dot->name = "dot" + std::to_string(index);
  dot->SetActive(true);
  dot->SetLocalScale({1, 1, 1});
  dot->SetLocalAngles({});
  dot->SetAnchoredPosition({});
  dot->SetAsLastSibling();
  Ref<Button> button = dot->GetComponent<Button>();
  if (!button) button = dot->AddComponent<Button>();
  // The index is fixed here, which stays right because dots are removed only from the end.
  button->onClick.Add(owner_, [this, index] { onClick_(index); });
  _dotElemList.push_back({dot, dot->Find("DotNormal"), dot->Find("DotSelect")});
}

void PageDots::RemoveLast(int count) {
  for (; count > 0 && !_dotElemList.empty(); --count) {
    if (const Ref<SceneObject>& dot = _dotElemList.back().dotElemRoot) dot->Destroy();
    _dotElemList.pop_back();
  }
}

// An index outside the row unmarks all dots, and Selected then returns 0.
void PageDots::Select(int index) {
  for (int i = 0; const DotElem& dot : _dotElemList) {
    SetShown(dot.dotNormal, i != index);
    SetShown(dot.dotSelect, i == index);
    ++i;
  }
}

int PageDots::Selected() const {
  auto found = std::ranges::find_if(_dotElemList, &DotElem::IsSelected);
  return found == _dotElemList.end() ? 0 : static_cast<int>(found - _dotElemList.begin());
}

void PageDots::Describe(Description& out, std::string_view noun) const {
  for (int number = 1; const DotElem& dot : _dotElemList)
    out.Label(dot.dotElemRoot->GetComponent<Button>(),
              Format("{0} {1}{2}", noun, number++, dot.IsSelected() ? " (shown)" : ""));
}

}  // namespace client
