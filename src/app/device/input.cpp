#include "app/device/input.h"

#include "app/hub/managers.h"
#include "app/navigation/locator.h"
#include "app/popups/loading.h"
#include "app/popups/popup.h"
#include "engine/ui/input.h"
#include "engine/ui/input_field.h"
#include "engine/ui/text.h"

namespace client {

FIELDS(InputManager)

void InputManager::OnCreated() { Input::Current().multiTouch = false; }

void InputManager::OnFrame() {
  if (Input::Current().WentUp(Key::Escape)) ProcessBackButton();
}

void InputManager::ProcessBackButton() {
  if (Managers::Locator().FindLast<Location_InGame_Slot>() || Managers::Indicator().IsShow() ||
      Managers::Popup().ProcessBackButton())
    return;
  for (const Ref<SceneObject>& root : World::Current().FindAllWithTag("SceneRoot"))
    if (root) root->SendMessage("BackButtonUp");
}

FIELDS(InputFieldHandler)

void InputFieldHandler::OnStarted() { input_ = GetComponent<InputField>(); }
void InputFieldHandler::OnPointerClick(PointerEvent&) {
  if (!input_ || !input_->GetText().empty() || !input_->placeholder) return;
  if (Ref<Text> hint = input_->placeholder->GetComponent<Text>()) hint->text = "";
}

}  // namespace client
