#pragma once
// The popups behind PopupMgr's messages, questions and errors.
#include "app/popups/popup.h"

namespace client {

struct PopupCommonMsg_Param : Popup_Param {
  enum class MSG_TYPE : int { TITLE, ERROR, TITLE_ICON };
  MSG_TYPE enType = MSG_TYPE::TITLE;
  std::string strTitle, strMsg, strConfirm, strCancel;
  bool msgReady = false;  // its end lets the message-box queue go on
  bool autoClose = false;
  bool bDontResponseBackButton = false;  // kept only: the back button closes whatever it says
  std::optional<int> fontSize;
  std::optional<TextAnchor> alignment;
  std::optional<float> lineSpacing;
  int nErrorCode = 0;
  std::vector<std::string> listIconName;
  float iconScale = 1;
  std::function<void()> confirmAction, cancelAction, closeAction;
};

class PopupCommonMsg : public PopupBase {
  COMPONENT(PopupCommonMsg, PopupBase)
 public:
  Ref<Text> txtMsg;
  Ref<Button> btnConfirm, btnCancel, btnClose;
  Ref<Text> txtBtnCancel, txtBtnConfirm;
  Ref<Text> txtErrorCode;

  void SetMessage(const PopupCommonMsg_Param& param);
  void SetErrorCode(int errorCode);  // shown unless it is 0
  void OnClickConfirm();
  void OnClickCancel();
  void OnClickClose() override;
  void MPQuit();  // confirms in 5 seconds
  void PreventWordWrap();

 protected:
  void OnCreated() override;
  // With the error code, in the template's own form; stays until it is answered.
  void SetPlainMessage(PopupCommonMsg_Param param);

 private:
  void Answer(std::function<void()>& action);

  RoutineHandle quitRoutine;
  std::function<void()> onConfirmFunc, onCancelFunc, onCloseFunc;  // one of them, once
};

class PopupCommonMsg_Title : public PopupCommonMsg {
  COMPONENT(PopupCommonMsg_Title, PopupCommonMsg)
 public:
  static constexpr std::string_view PopupName = "PopupCommonMsg_Title";
  static constexpr std::string_view PopupName_Icon = "PopupCommonMsg_Title_Icon";
  static void CreatePopup(std::shared_ptr<PopupCommonMsg_Param> param);
  static bool IsOpen();  // or about to open: another one would take its place
  // PopupMgr::CreateErrorPopup, for a caller that has to know when the message goes, or to close
  // it.
  static std::shared_ptr<PopupCommonMsg_Param> CreateError(
      int code, std::string text, std::function<void()> onConfirm = nullptr);

  Ref<Text> txtTitle;
  Ref<SceneObject> trIconContainer;

 protected:
  void OnStarted() override;

 private:
  void AddIcon(const std::string& name, float scale);
};

// Whether the player pressed the message's only button. None: the message has gone without him, say
// because another one has taken its place.
Task<std::optional<bool>> AskWithOneButton(std::string title, std::string msg,
                                           MsgPopupOptions options = {});

// Without a title.
class PopupCommonMsg_Flat : public PopupCommonMsg {
  COMPONENT(PopupCommonMsg_Flat, PopupCommonMsg)
 public:
  static constexpr std::string_view PopupName = "PopupCommonMsg_Flat";
  static void CreatePopup(std::shared_ptr<PopupCommonMsg_Param> param);

 protected:
  void OnStarted() override;
};

}  // namespace client
