/*
 * Lets objects follow a named target, switch places among siblings and vanish after a time.
 * Targets stand in one shared list from creation to destruction. Followers search it by name until
 * they hold one, then copy its size or position late in the frame. The other two components work
 * on their own object alone.
 */
#include "app/ui/anchors.h"

namespace client {

FIELDS(UITarget, customName)
FIELDS(UITargetTrack, target, targetName, isTrackPositon, isTrackRectSize)
FIELDS(UIToggleSiblingIndex, destinationIndex, _originIndex)
METHODS(UIToggleSiblingIndex, Toggle, DebugToggle)
FIELDS(ActiveInterval, DurationTime, IsDestroy)
METHODS(ActiveInterval, Hide)

// --- places with names --------------------------------------------------------------------------

namespace {
using UITargetList = std::vector<UITarget*>;  // all that exist, the oldest first
}

const std::string& UITarget::Name() const { return customName.empty() ? object->name : customName; }

Ref<UITarget> UITarget::GetByName(std::string_view name) {
  for (UITarget* target : RunState<UITargetList>())
    if (target->Name() == name) return target;
  return {};
}
void UITarget::OnCreated() { RunState<UITargetList>().push_back(this); }
void UITarget::OnDestroyed() { std::erase(RunState<UITargetList>(), this); }

void UITargetTrack::OnLateFrame() {
  // The lookup runs only while there is no target, so a found one is kept even if its name
  // changes.
  if (!target && !targetName.empty()) target = UITarget::GetByName(targetName);
  if (!target) return;
  if (isTrackRectSize) object->SetSize(target->object->Size());
  if (isTrackPositon) object->SetPosition(target->object->Position());
}

// --- among siblings -----------------------------------------------------------------------------

void UIToggleSiblingIndex::TakeOrigin() {
  if (_originIndex < 0) _originIndex = object->SiblingIndex();
}
void UIToggleSiblingIndex::OnCreated() { TakeOrigin(); }

void UIToggleSiblingIndex::Toggle() {
  // With origin 3 and destination 0, the first call moves it to 0 and the next back to 3.
  object->SetSiblingIndex(_isToggled ? _originIndex : destinationIndex);
  _isToggled = !_isToggled;
}
void UIToggleSiblingIndex::DebugToggle() {
  TakeOrigin();
  Toggle();
}

// --- for a time ---------------------------------------------------------------------------------

void ActiveInterval::OnEnabled() {
  // Drops a pending call first, so the full time counts from the latest enabling.
  CancelInvoke("Hide");
  Invoke("Hide", DurationTime);
}
void ActiveInterval::OnDisabled() { CancelInvoke("Hide"); }

void ActiveInterval::Hide() {
  if (!object->IsActive()) return;
  if (IsDestroy)
    object->Destroy();
  else
    object->SetActive(false);
}

}  // namespace client
