/*
 * Steps a developer through the Localizer components of the current world with a dropdown. Collect
 * fills `components` and the dropdown's options together, the two buttons move the dropdown's
 * value, and on each frame Show writes the text, path and frame of the chosen one. The choice is
 * kept nowhere but in that value, which Selected turns into a component.
 */
#include "app/texts/localize_debug.h"

#include "app/device/publisher.h"
#include "app/hub/managers.h"
#include "engine/content/localization.h"
#include "engine/ui/button.h"
#include "engine/ui/dropdown.h"
#include "engine/ui/input.h"
#include "engine/ui/text.h"
#include "engine/ui/view_helpers.h"

namespace client {

FIELDS(LocalizeDebug, ddKey, value, btnLeft, btnRight, planCard, indicator, pos)
METHODS(LocalizeDebug, OnClickCopyValue, OnClickCopyPos)

void LocalizeDebug::OnStarted() {
  btnLeft->onClick.Add(this, &LocalizeDebug::OnClickLeft);
  btnRight->onClick.Add(this, &LocalizeDebug::OnClickRight);
  Collect();
}

void LocalizeDebug::Collect() {
  // Options and `components` have to come from the same list in the same order, since Selected
  // uses the dropdown's value as an index. A term that occurs twice gets two entries.
  components = World::Current().FindComponents<Localizer>();
  ddKey->ClearOptions();
  std::vector<std::string> keys;
  for (const Ref<Localizer>& each : components) keys.push_back(each->term);
  ddKey->AddOptions(keys);
  ddKey->object->SetActive(!components.empty());
  ddKey->SetValue(0);
}

Ref<Localizer> LocalizeDebug::Selected() const { return ItemAt(components, ddKey->Value()); }

void LocalizeDebug::OnFrame() {
  const Input& input = Input::Current();
  if (input.WentUp(Key('E'))) Collect();
  for (const Ref<Localizer>& each : components) {
    // The list is renewed only by Collect, so an entry is tested before it is used.
    if (!each) continue;
    if (input.WentUp(Key('D'))) each->ShowTerm();
    if (input.WentUp(Key('F'))) each->Apply();
  }
  // With 3 texts the values run from 0 to 2: at 0 the left button goes, at 2 the right one, as 2 +
  // 1 < 3 fails. Hiding them is what keeps Move, which checks no bounds, inside the list.
  btnLeft->object->SetActive(ddKey->Value() > 0);
  btnRight->object->SetActive(ddKey->Value() + 1 < static_cast<int>(components.size()));
  Show();
}

void LocalizeDebug::Show() {
  Ref<Localizer> selected = Selected();
  value->text = selected ? selected->ShownText() : std::string();
  indicator->SetActive(selected && selected->object->IsActive());
  if (!selected) return;
  pos->text = selected->object->Path();
  // For an inactive object the path is still written, but its frame is not placed.
  if (!indicator->IsActiveSelf()) return;
  const SceneObject& shown = *selected->object;
  Vec2 size = shown.Size();
  // A text with a width or height of 1 or less would get a frame that nobody sees, so the parent's
  // size is taken. The position stays that of the text.
  if ((size.x <= 1 || size.y <= 1) && shown.Parent()) size = shown.Parent()->Size();
  indicator->SetSize(size);
  indicator->SetPosition(shown.Position());
}

void LocalizeDebug::Move(int step) {
  ddKey->SetValue(ddKey->Value() + step);
  Ref<Localizer> selected = Selected();
  if (!selected) return;
  Vec3 place = planCard->LocalPosition();
  // Only the sign of the sum counts: an offset of -200 and a position of 150 give -50, and the
  // card goes to 470.
  place.y = selected->object->OffsetMin().y + selected->object->Position().y >= 0 ? 0 : 470;
  planCard->SetLocalPosition(place);
}

void LocalizeDebug::OnClickCopyValue() {
  if (Ref<Localizer> selected = Selected())
    Managers::Publisher().CurrentPlatform().CopyStringToClipboard(selected->term + " : " +
                                                                  selected->ShownText());
}
void LocalizeDebug::OnClickCopyPos() {
  Managers::Publisher().CurrentPlatform().CopyStringToClipboard(pos->text);
}

}  // namespace client
