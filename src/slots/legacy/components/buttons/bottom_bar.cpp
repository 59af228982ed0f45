/*
 * Switches the controls around the spin control on and off, shows presses on an older bar's
 * controls, and leads out of the machine. A press on that bar becomes a click only if the pointer
 * lifts without having left. SlotExit waits for a scene to bring its button, makes itself the
 * target of that button's messages, and loads the exit scene when told to.
 */
#include "slots/legacy/components/buttons/bottom_bar.h"

#include "engine/animation/tween.h"
#include "engine/content/localization.h"
#include "engine/core/scenes.h"
#include "slots/legacy/components/buttons/button_base.h"
#include "slots/legacy/components/buttons/button_state.h"
#include "slots/legacy/components/buttons/game_button.h"
#include "slots/legacy/hub/hub.h"

namespace client::legacy {

FIELDS(SlotGameBottomUICanvasButtons)
FIELDS(SlotBottomButton, DownScale, DownScale_Duration, ReturnScale_Duration, TargetImageList,
       NorSpriteList, PressSpriteList, EnterSpriteList, TargetText, NorColor, PressColor,
       EnterColor, EventFuncction)
FIELDS(SlotGameSpinButtonTab)
METHODS(SlotGameSpinButtonTab, OnMouseTab)
FIELDS(SlotExit, buttonState, exitScene)
METHODS(SlotExit, MainGUI_ExitButton)
FIELDS(SlotMachineQAButton)
FIELDS(SlotQAButton)

void SlotGameBottomUICanvasButtons::Enable(Ref<Button> button, bool enable) {
  if (button) button->interactable = enable;
}

void SlotGameBottomUICanvasButtons::EnableLever(bool enable) {
  // The lever is an image, not a button, so it is switched by whether it takes touches.
  if (rever) rever->raycastTarget = enable;
}

void SlotGameBottomUICanvasButtons::EnableAll(bool enable) {
  for (Ref<Button> button : {home, shop, bet, help, maxBet}) Enable(button, enable);
  EnableLever(enable);
}

void SlotBottomButton::Touch(STATE look) {
  // Hovering clears the press too, so a finger that slid off and came back does not click.
  isPressed_ = look == STATE::PRESS;
  SetButtonState(look);
  if (DownScale > 1) SetButtonScale(DownScale, DownScale_Duration);
}

void SlotBottomButton::OnPointerExit(PointerEvent&) {
  isPressed_ = false;
  SetButtonState(STATE::NOR);
  // A scaling still under way would overwrite the size set next.
  Tween::KillOf(object);
  object->SetLocalScale({1, 1, 1});
}

void SlotBottomButton::OnPointerUp(PointerEvent&) {
  SetButtonState(STATE::NOR);
  SetButtonScale(1, ReturnScale_Duration);
  if (std::exchange(isPressed_, false)) EventFuncction.Raise();
}

void SlotBottomButton::SetButtonState(STATE look) {
  const auto& sprites = look == STATE::NOR     ? NorSpriteList
                        : look == STATE::PRESS ? PressSpriteList
                                               : EnterSpriteList;
  // Image i takes sprite i; a shorter list, a missing sprite or an inactive image leaves that
  // image as it is.
  for (size_t i = 0; i < TargetImageList.size() && i < sprites.size(); ++i)
    if (Ref<Image> image = TargetImageList[i]; image && image->object->IsActive() && sprites[i])
      image->sprite = sprites[i];
  if (TargetText && TargetText->IsActive())
    TargetText->color = look == STATE::NOR ? NorColor : PressColor;
}

void SlotBottomButton::SetButtonScale(float endScale, float seconds) {
  Tween::KillOf(object);
  Tween::Scale(object, endScale, seconds);
}

void SlotGameSpinButtonTab::OnMouseTab() {
  if (Hub().isMainReady()) FindInScene<SlotGameButton>()->SpinButtonTab();
}

void SlotExit::OnCreated() { Scenes::Current().OnLoaded.Add(this, &SlotExit::OnSceneLoaded); }

void SlotExit::OnSceneLoaded(const std::string&, bool) {
  Ref<SceneObject> back = World::Current().Find("buttonBack");
  if (!back) return;
  exitButtonObj = back;
  buttonState->buttonExit = back->GetComponent<ButtonBase>();
  // Only the target changes: the button keeps its own message name, which has to be that of
  // MainGUI_ExitButton for a click to leave.
  buttonState->buttonExit->sendMessageTarget = object;
}

void SlotExit::MainGUI_ExitButton() {
  SceneObject* holder = exitButtonObj ? exitButtonObj->Parent() : nullptr;
  // Sent before the load, to the object two levels above the button, where there is one.
  if (holder && holder->Parent()) holder->Parent()->SendMessage("BottomUIActive");
  Scenes::Current().Load(exitScene);
}

void SlotMachineQAButton::OnLocalizeChange(std::string_view languageCode, bool on) {
  // A language switched off is ignored; the one switched on is set.
  if (on) Localization::Current().SetLanguage(languageCode);
}

}  // namespace client::legacy
