/*
 * Gives buttons and lists their reactions: scaling under the pointer, a marker that moves to a
 * chosen button, a list box moved in and out of view, and colours for drop-down items. Components
 * fetched from the same object are looked up in OnCreated or OnStarted, before the handlers use
 * them, while the list box needs its InitListBox call. A new scaling or glide stops the earlier
 * one first, so that two do not pull at one object.
 */
#include "app/ui/buttons.h"

#include "app/base/log.h"
#include "app/ui/animator_events.h"
#include "engine/text/text.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "engine/ui/toggle.h"

namespace client {

FIELDS(UIButtonScaler, scaleFactor, time)
FIELDS(AdditiveColor, colorFactor)
FIELDS(UIButtonColorAdd, colorFactor)
FIELDS(KEButton)
FIELDS(ButtonAni, SourceButton, Target, fTime, myEase)
METHODS(ButtonAni, SetAniY, SetPosX, SetPosY)
FIELDS(ButtonGroup)
METHODS(ButtonGroup, SetGroup)
FIELDS(ButtonListBox, listBox, sendMessageTarget, sendMessageName)
METHODS(ButtonListBox, CloseListBox, OpenListBox, SelectedListBox, RepressListBoxButton,
        InitListBox)
FIELDS(UIDropdown)
FIELDS(UIDropdownArrow)
FIELDS(UIDropdownItem, label, defaultFontColor, clickedFontColor, checkedFontColor, background,
       defaultBgColor, clickedBgColor)
METHODS(UIDropdownItem, OnAnimationNormalState, OnAnimationPressedState)

// --- buttons ------------------------------------------------------------------------------------

void UIButtonScaler::OnCreated() {
  originScale = object->LocalScale();
  button = GetComponent<Button>();
}
void UIButtonScaler::OnEnabled() {
  // A press may have been cut short by disabling, so the button comes back at its original scale
  // with no tween running.
  scaling_.Kill();
  object->SetLocalScale(originScale);
}

void UIButtonScaler::SetScaler(float factor, float seconds) {
  scaleFactor = factor;
  time = seconds;
}
void UIButtonScaler::ScaleTo(float factor) {
  // Factors apply to the original scale, not the current one, so quick presses do not add up: an
  // original of 2 and a factor of 0.95 give 1.9, and a factor of 1 leads back to 2.
  scaling_.Kill();
  scaling_ = Tween::Scale(object, originScale * factor, time);
}
void UIButtonScaler::OnPointerDown(PointerEvent&) {
  if (button && !button->interactable) return;
  ScaleTo(scaleFactor);
  DebugLog::KELog("OnPointerDown");
}
void UIButtonScaler::OnPointerUp(PointerEvent&) {
  if (button && !button->interactable) return;
  ScaleTo(1);
  DebugLog::KELog("OnPointerUp");
}

void UIButtonColorAdd::OnStarted() {
  Base::OnStarted();
  // The factor is copied once at the start, so later changes to it do not reach the graphic.
  if (targetGraphic && transition == Transition::ColorTint)
    targetGraphic->object->AddComponent<AdditiveColor>()->colorFactor = colorFactor;
}

void KEButton::OnStarted() {
  GetComponent<Button>()->onClick.Add(this, [] { DebugLog::KELog("Click"); });
}

// --- marker -------------------------------------------------------------------------------------

bool ButtonAni::Has(int index) const {
  // The sign is tested before the cast, which would turn a negative index into a huge one.
  return Target && index >= 0 && static_cast<size_t>(index) < SourceButton.size();
}
void ButtonAni::ShowOnly(int index) {
  for (size_t i = 0; i < SourceButton.size(); ++i)
    SourceButton[i]->SetActive(static_cast<int>(i) == index);
}

void ButtonAni::SetAniX(int index, bool activate) {
  if (!Has(index)) return;
  if (activate) ShowOnly(index);
  // Kills by object, not by axis, so a glide along one axis ends a running one along the other.
  Tween::KillOf(Target);
  Tween::MoveX(Target, SourceButton[index]->Position().x, fTime).SetEase(myEase);
}
void ButtonAni::SetAniY(int index) {
  if (!Has(index)) return;
  Tween::KillOf(Target);
  Tween::MoveY(Target, SourceButton[index]->Position().y, fTime);
}

void ButtonAni::SetPosX(int index) {
  if (!Has(index)) return;
  // Each axis has its own handle: a new call replaces one still waiting for the same axis and
  // leaves the other alone.
  placing_[0].Stop();
  placing_[0] = StartRoutine(Place(index, Axis::Horizontal));
}
void ButtonAni::SetPosY(int index) {
  if (!Has(index)) return;
  placing_[1].Stop();
  placing_[1] = StartRoutine(Place(index, Axis::Vertical));
}
Routine ButtonAni::Place(int index, Axis axis) {
  co_await EndOfFrame();  // by then the layout has placed the buttons
  const Vec3 source = SourceButton[index]->Position();
  // Read after the wait, so when both axes are placed in one frame the second keeps what the first
  // has set.
  const Vec3 marker = Target->Position();
  Target->SetPosition(axis == Axis::Horizontal ? Vec3(source.x, marker.y)
                                               : Vec3(marker.x, source.y));
  ShowOnly(index);
}

void ButtonGroup::OnStarted() { buttonAnimator = GetComponent<ButtonAnimator>(); }
// Needs OnStarted to have found a ButtonAnimator beside it, and that one to have its animator.
void ButtonGroup::SetGroup(int group) { buttonAnimator->animator->SetInteger("Group", group); }

// --- lists --------------------------------------------------------------------------------------

void ButtonListBox::InitListBox() {
  listBoxCache = listBox;
  // The present place becomes the open one, so this must run before the list is first moved away.
  listBoxDefaultPosition = listBox->LocalPosition();
}
void ButtonListBox::CloseListBox() {
  listBoxCache->SetLocalPosition({3000, 0, 0});
  IsActive = false;
}
void ButtonListBox::OpenListBox() {
  listBoxCache->SetLocalPosition(listBoxDefaultPosition);
  IsActive = true;
}
void ButtonListBox::RepressListBoxButton() {
  // IsActive starts as true, so a first press closes the list unless it was closed before.
  if (IsActive) return CloseListBox();
  IsActive = true;
  listBoxCache->SetLocalPosition(listBoxDefaultPosition);
}
void ButtonListBox::SelectedListBox(std::string_view value) {
  // Closes even if the text turns out to be no number and the throw follows.
  CloseListBox();
  const auto number = text::Parse<int>(value);
  if (!number) throw std::invalid_argument("no whole number: " + std::string(value));
  // The number goes first, so that the target has it when the update message comes.
  sendMessageTarget->SendMessage(sendMessageName, *number, true);
  sendMessageTarget->SendMessage("UpdateBetMoney", {}, true);
}

void UIDropdown::TurnArrow(float y) {
  // A y of -1 mirrors the arrow upside down and 1 sets it upright. Without an arrow nothing
  // happens.
  if (auto arrow = object->GetComponentInChildren<UIDropdownArrow>(true))
    arrow->object->SetLocalScale({1, y, 1});
}
Ref<SceneObject> UIDropdown::CreateDropdownList(Ref<SceneObject> original) {
  TurnArrow(-1);
  return Base::CreateDropdownList(original);
}
void UIDropdown::DestroyDropdownList(Ref<SceneObject> list) {
  Base::DestroyDropdownList(list);
  TurnArrow(1);
}

void UIDropdownItem::OnCreated() { _toggle = GetComponent<Toggle>(); }
void UIDropdownItem::OnAnimationNormalState() {
  // Being checked changes only the text colour here; the background is the same for both, and the
  // pressed state does not look at the toggle.
  label->color = _toggle->IsOn() ? checkedFontColor : defaultFontColor;
  background->color = defaultBgColor;
}
void UIDropdownItem::OnAnimationPressedState() {
  label->color = clickedFontColor;
  background->color = clickedBgColor;
}

}  // namespace client
