#pragma once
// The base class and the parameters of all popups.
//
//   struct PopupShop_Param : Popup_Param { int category = 0; };
//   class PopupShop : public PopupBase { COMPONENT(PopupShop, PopupBase) ... };
//   Managers::Popup().CreatePopup<PopupShop>("Popup_Shop", POPUP_DEPTH::STAGE_01, param);

namespace client {

class PopupAnimationEvent;
class PopupBase;

enum class POPUP_DEPTH : int {
  NONE = -1,     // takes no part in the rules: toasts
  STAGE_00 = 0,  // closes everything from STAGE_01 on
  STAGE_01 = 1,  // all the others stack above what is open
  STAGE_02 = 2,
  STAGE_03 = 3,
  STAGE_04 = 4,
  DIALOG = 5
};
ENUM_NAMES(POPUP_DEPTH, NONE, STAGE_00, STAGE_01, STAGE_02, STAGE_03, STAGE_04, DIALOG)

// What a popup is opened with. The popup keeps it for its whole life.
struct Popup_Param {
  POPUP_DEPTH depth = POPUP_DEPTH::NONE;
  std::string assetBundle;
  std::string strName;  // of the popup and of its template
  std::function<void(PopupBase&)> OnCreate;
  std::function<void(PopupBase&)> OnClose;  // not when it is replaced or closed with all others
  bool IsShowBlocker = true;
  bool IsEnableBackButton = true;

  // Set once the popup is gone: closed, replaced, dropped from the queue, or never made. Code that
  // awaits the popup's answer awaits this, and treats a missing answer as a refusal.
  Completion<> Gone;

  virtual ~Popup_Param() = default;
};

class PopupBase : public Component {
  COMPONENT(PopupBase, Component)
 public:
  std::shared_ptr<Popup_Param> paramBase;
  Ref<PopupAnimationEvent> popupCloseEvent;
  Ref<Animator> Anim;

  // Called by the popup manager right after the popup was made. An override calls this one first.
  virtual void OnCreatePopup(std::shared_ptr<Popup_Param> param);
  // A close button or the back button: closes after the close animation, if there is one.
  virtual void OnClickClose();
  virtual bool ProcessBackButton();  // whether the popup took it
  void ClosePopup();                 // at once

  POPUP_DEPTH PopupDepth() const { return paramBase ? paramBase->depth : POPUP_DEPTH::NONE; }
  POPUP_DEPTH GetPopupDepth() const { return PopupDepth(); }
  bool IsShowBlocker() const { return paramBase && paramBase->IsShowBlocker; }
  // Null if the parameter is of another class.
  template <class T>
  std::shared_ptr<T> GetPopupParam() const {
    return std::dynamic_pointer_cast<T>(paramBase);
  }

  // Click sounds for all buttons and toggles under the object.
  static void AssembleBtnClickEvent(Ref<SceneObject> root);

 protected:
  void OnDestroyed() override;
};

}  // namespace client
