/*
 * What all popups do alike when they open, close and go. Opening binds the end of the close
 * animation, adds the click sounds and runs the creation callback. OnClickClose plays the
 * animation if it can and otherwise goes straight to ClosePopup, which runs the close callback and
 * tells the manager. OnDestroyed sets Gone, which releases the code that awaits the popup.
 */
#include "app/popups/popup_base.h"

#include "app/hub/managers.h"
#include "app/popups/popup.h"
#include "app/popups/popup_parts.h"
#include "app/sound/sound.h"
#include "app/ui/ui_toggle_button.h"
#include "engine/animation/animator.h"
#include "engine/ui/toggle.h"

namespace client {

// The close animation is chosen from the animator.
FIELDS(PopupBase, Anim)
METHODS(PopupBase, OnClickClose, ClosePopup)

void PopupBase::OnCreatePopup(std::shared_ptr<Popup_Param> param) {
  if (!param) return;
  if (!popupCloseEvent && Anim) {
    popupCloseEvent = Anim->GetComponent<PopupAnimationEvent>();
    // An event component that comes with the template is bound by it.
    if (!popupCloseEvent) {
      popupCloseEvent = Anim->object->AddComponent<PopupAnimationEvent>();
      // The Ref is tested because the popup may be destroyed before the animation ends.
      popupCloseEvent->SetEventKey([popup = Ref<PopupBase>(this)] {
        if (popup) popup->ClosePopup();
      });
    }
  }
  AssembleBtnClickEvent(object);
  paramBase = std::move(param);
  // paramBase is set by now, so the callback can already ask the popup for its depth or parameter.
  if (paramBase->OnCreate) paramBase->OnCreate(*this);
}

void PopupBase::OnClickClose() {
  // False means that no animation runs and no event will follow, so the popup has to close here.
  if (!popupCloseEvent || !popupCloseEvent->PlayAnimationClip()) ClosePopup();
}

bool PopupBase::ProcessBackButton() {
  // PopupDepth gives NONE when there is no parameter, so paramBase is not null in the second test.
  if (PopupDepth() == POPUP_DEPTH::NONE || !paramBase->IsEnableBackButton) return false;
  OnClickClose();
  return true;
}

void PopupBase::ClosePopup() {
  if (paramBase && paramBase->OnClose) paramBase->OnClose(*this);
  Managers::Popup().ClosePopup(this);
}

void PopupBase::OnDestroyed() {
  // Comes before the early return, so that waiting code is released on shutdown too.
  if (paramBase) paramBase->Gone.Set();
  if (!Managers::IsCreate()) return;  // all ends
  PopupMgr& manager = Managers::Popup();
  // Nothing to erase means that the popup had already left the list. Otherwise its object was
  // destroyed without ClosePopup, and the list and the blocker are put right here.
  if (std::erase(manager.PopupList, Ref<PopupBase>(this)) == 0) return;
  LogWarning("OnDestroy : " + object->name + " is not ClosePopup. ");
  manager.UpdatePopupList();
}

// --- click sounds -------------------------------------------------------------------------------

namespace {

void PlayTabSound() {
  Managers::Sound().PlaySFXFromBundle("zuzadudorur/sounds", "se_ui_button_03");
}
void PlayToggleSound(bool isOn) {
  // Silent when turned off, so a switch from one toggle to another sounds once.
  if (isOn) PlayTabSound();
}

void (*ClickSoundOf(std::string_view buttonName))() {
  auto has = [&](std::string_view part) { return buttonName.find(part) != buttonName.npos; };
  if (has("SnsConnected")) return [] { Managers::Sound().PlaySFX("Sounds/Sfx/se_ui_button_01"); };
  // The search minds upper and lower case: "btn_tab_1" gets the tab sound, "btn_Tab_1" the normal
  // one.
  if (has("tab") || has("tap")) return PlayTabSound;
  return SoundHelper::ClickNormalButton;
}

}  // namespace

void PopupBase::AssembleBtnClickEvent(Ref<SceneObject> root) {
  for (const Ref<Button>& button : root->GetComponentsInChildren<Button>(true))
    button->onClick.Add(ClickSoundOf(button->object->name));
  for (const Ref<Toggle>& toggle : root->GetComponentsInChildren<Toggle>())
    toggle->onValueChanged.Add(PlayToggleSound);
  for (const Ref<UIToggleButton>& toggle : root->GetComponentsInChildren<UIToggleButton>())
    toggle->onValueChanged.Add(PlayToggleSound);
}

}  // namespace client
