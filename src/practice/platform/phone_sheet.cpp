#include "practice/platform/phone_sheet.h"

#include "engine/ui/canvas.h"
#include "engine/ui/description.h"
#include "engine/ui/image.h"

namespace client::practice {

FIELDS(PhoneSheet)

Ref<PhoneSheet> PhoneSheet::Show(std::string title, std::vector<std::string> lines,
                                 std::vector<Choice> choices) {
  constexpr int kAboveTheGame = 1'000'000;
  Ref<SceneObject> root = SceneObject::Create(std::move(title));
  root->KeepOnLoad();
  root->AddComponent<Canvas>()->sortingOrder = kAboveTheGame;
  root->AddComponent<Image>();
  Ref<PhoneSheet> sheet = root->AddComponent<PhoneSheet>();
  sheet->lines_ = std::move(lines);
  sheet->choices_ = std::move(choices);
  return sheet;
}

void PhoneSheet::Choose(size_t index) {
  if (!IsActive()) return;
  object->SetActive(false);
  object->Destroy();
  choices_.at(index).act();
}

void PhoneSheet::Describe(Description& out) {
  for (const std::string& line : lines_) out.Line(line);
  for (size_t i = 0; i < choices_.size(); ++i)
    out.Action(choices_[i].name, [this, i] { Choose(i); });
  out.OnBack([this] { Dismiss(); });
}

}  // namespace client::practice
