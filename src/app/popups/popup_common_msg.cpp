/*
 * Message popups, from a short notice to an error with its code. The manager's operations turn
 * their options into one PopupCommonMsg_Param through the Make functions, and Open queues it at
 * DIALOG. When the popup starts, it reads that parameter back, and SetMessage fills in the texts
 * and copies the callbacks. A press goes through Answer, which runs at most one callback and then
 * closes. The awaited operations put callbacks of their own into the parameter and wait for an
 * answer or for Gone, whichever is first.
 */
#include "app/popups/popup_common_msg.h"

#include "app/assets/assets.h"
#include "app/hub/managers.h"
#include "app/hub/msg_box.h"
#include "app/popups/loading.h"
#include "app/texts/localize.h"
#include "engine/platform/device.h"
#include "engine/text/format.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "engine/ui/text.h"
#include "engine/ui/view_helpers.h"

namespace client {

// --- the popups ---------------------------------------------------------------------------------

FIELDS(PopupCommonMsg, txtMsg, btnConfirm, btnCancel, btnClose, txtBtnCancel, txtBtnConfirm,
       txtErrorCode)
FIELDS(PopupCommonMsg_Title, txtTitle, trIconContainer)
FIELDS(PopupCommonMsg_Flat)

void PopupCommonMsg::OnCreated() {
  Base::OnCreated();
  btnConfirm->onClick.Add(this, &PopupCommonMsg::OnClickConfirm);
  btnCancel->onClick.Add(this, &PopupCommonMsg::OnClickCancel);
  btnClose->onClick.Add(this, &PopupCommonMsg::OnClickClose);
  // Stays hidden unless SetErrorCode gets a code other than 0.
  SetShown(txtErrorCode, false);
}

void PopupCommonMsg::SetMessage(const PopupCommonMsg_Param& param) {
  txtMsg->text = param.strMsg;
  if (txtErrorCode) txtErrorCode->text.clear();
  if (param.fontSize) txtMsg->fontSize = *param.fontSize;
  if (param.alignment) txtMsg->alignment = *param.alignment;
  if (param.lineSpacing) txtMsg->lineSpacing = *param.lineSpacing;

  // Either a callback or a label is enough to show the cancel button. With a label alone, a press
  // just closes the popup.
  bool canCancel = param.cancelAction || !param.strCancel.empty();
  btnCancel->object->SetActive(canCancel);
  // Only a close callback of its own shows this button; the fallback chosen below serves the back
  // button without showing it.
  btnClose->object->SetActive(param.closeAction != nullptr);
  txtBtnCancel->text = param.strCancel;
  txtBtnConfirm->text = param.strConfirm;

  onConfirmFunc = param.confirmAction;
  onCancelFunc = param.cancelAction;
  onCloseFunc = param.closeAction;
  // Without a close callback, the back button falls back on a button's callback.
  if (!onCloseFunc) onCloseFunc = canCancel ? onCancelFunc : onConfirmFunc;

  if (param.autoClose) MPQuit();
}

// Works on a copy, so the style and the auto close are dropped for the display while the popup's
// own parameter keeps them.
void PopupCommonMsg::SetPlainMessage(PopupCommonMsg_Param param) {
  param.autoClose = false;
  param.fontSize.reset();
  param.alignment.reset();
  param.lineSpacing.reset();
  SetMessage(param);
  // Has to follow SetMessage, which empties the error text.
  SetErrorCode(param.nErrorCode);
}

void PopupCommonMsg::SetErrorCode(int errorCode) {
  if (!txtErrorCode) return;
  // Eight hexadecimal digits, padded with zeros: 255 becomes 0x000000FF.
  txtErrorCode->text = Format("0x{0:X8}\nv{1}", errorCode, Device::Current().appVersion);
  txtErrorCode->object->SetActive(errorCode != 0);
}

// The first answer counts. Another press can follow while the popup moves out.
void PopupCommonMsg::Answer(std::function<void()>& action) {
  // The action is one of the three members cleared on the next line, so it is moved out first.
  // Clearing before the call also means that a press during the callback finds nothing left to
  // run.
  std::function<void()> chosen = std::move(action);
  onConfirmFunc = onCancelFunc = onCloseFunc = nullptr;
  if (chosen) chosen();
  // The base version is named on purpose: this class's own OnClickClose would call Answer again
  // without end.
  Base::OnClickClose();
}
void PopupCommonMsg::OnClickConfirm() { Answer(onConfirmFunc); }
void PopupCommonMsg::OnClickCancel() { Answer(onCancelFunc); }
void PopupCommonMsg::OnClickClose() { Answer(onCloseFunc); }

void PopupCommonMsg::MPQuit() {
  // A second SetMessage starts the 5 seconds anew instead of leaving two timers.
  quitRoutine.Stop();
  quitRoutine = After(5, [this] { OnClickConfirm(); });
}
// Shrinks the font until the text takes no more lines than its own line breaks ask for. "one\ntwo"
// may take 2 lines; if it is drawn in 3 at size 26, size 25 is tried next, and so on down to 1.
void PopupCommonMsg::PreventWordWrap() {
  // The line count is that of the last layout, so the layout is brought up to date here and after
  // each change of size.
  Canvas::UpdateAll();
  auto lines = static_cast<int>(std::ranges::count(txtMsg->text, '\n')) + 1;
  while (txtMsg->RenderedLineCount() > lines && txtMsg->fontSize > 1) {
    --txtMsg->fontSize;
    Canvas::UpdateAll();
  }
}

namespace {

Routine SetReadyAfter(std::shared_ptr<PopupCommonMsg_Param> param) {
  co_await param->Gone;  // whether it has opened or not
  Managers::MsgBox().SetReady();
}
template <class T>
void Open(std::string_view name, std::shared_ptr<PopupCommonMsg_Param> param) {
  // The parameter is passed as a copy, because the next line still needs it.
  Managers::Popup().CreatePopup<T>(std::string(name), POPUP_DEPTH::DIALOG, param);
  // Runs on the manager and not on the popup, which may never be made.
  if (param->msgReady) Managers::Popup().StartRoutine(SetReadyAfter(param));
}

// Weak, so that remembering the latest message doesn't keep its parameter and callbacks alive.
struct LatestTitled {
  std::weak_ptr<Popup_Param> param;
};

}  // namespace

// True from the request on, so also while the popup waits in the queue. Gone is tested as well,
// because a caller that awaits the answer can hold the parameter after the popup has gone.
// Messages with icons don't count.
bool PopupCommonMsg_Title::IsOpen() {
  const auto latest = RunState<LatestTitled>().param.lock();
  return latest && !latest->Gone.IsDone();
}

void PopupCommonMsg_Title::CreatePopup(std::shared_ptr<PopupCommonMsg_Param> param) {
  // An error ends what the busy indicator stands for, and the indicator would cover the button.
  if (param->enType == PopupCommonMsg_Param::MSG_TYPE::ERROR)
    Managers::Indicator().ShowLoading(false);
  bool hasIcons = param->enType == PopupCommonMsg_Param::MSG_TYPE::TITLE_ICON;
  if (!hasIcons) RunState<LatestTitled>().param = param;
  // The icon template has a name of its own, so a message with icons doesn't replace an open one
  // without them.
  Open<PopupCommonMsg_Title>(hasIcons ? PopupName_Icon : PopupName, std::move(param));
}

void PopupCommonMsg_Title::OnStarted() {
  Base::OnStarted();
  auto param = GetPopupParam<PopupCommonMsg_Param>();
  if (!param) return;
  if (param->enType == PopupCommonMsg_Param::MSG_TYPE::ERROR) {
    txtTitle->text = LocalizeWapper::GetString("POPUP_ERROR_TITLE");
    // A copy, so that the parameter keeps its cancel callback. With no callback and no cancel
    // label, an error shows the confirm button alone.
    PopupCommonMsg_Param shown = *param;
    shown.cancelAction = nullptr;
    SetPlainMessage(std::move(shown));
    return;
  }
  txtTitle->text = param->strTitle;
  if (param->enType == PopupCommonMsg_Param::MSG_TYPE::TITLE_ICON)
    for (const std::string& name : param->listIconName) AddIcon(name, param->iconScale);
  SetMessage(*param);
}

// An icon that can't be loaded is left out.
void PopupCommonMsg_Title::AddIcon(const std::string& name, float scale) {
  Try("icon " + name, [&] {
    if (auto icon = Managers::AssetBundle().InstantiateFromBundle(name, trIconContainer))
      icon->SetLocalScale({scale, scale, scale});
  });
}

void PopupCommonMsg_Flat::CreatePopup(std::shared_ptr<PopupCommonMsg_Param> param) {
  Open<PopupCommonMsg_Flat>(PopupName, std::move(param));
}

void PopupCommonMsg_Flat::OnStarted() {
  Base::OnStarted();
  auto param = GetPopupParam<PopupCommonMsg_Param>();
  if (!param) return;
  PopupCommonMsg_Param shown = *param;
  // Without it the close button is hidden, and the back button acts as cancel if there is a cancel
  // button, else as confirm.
  shown.closeAction = nullptr;
  SetPlainMessage(std::move(shown));
}

// --- the manager's messages ---------------------------------------------------------------------

namespace {

// The key is looked up only for an empty text; any other text is shown as it is.
std::string TextOr(std::string text, std::string_view key) {
  return text.empty() ? LocalizeWapper::GetString(key) : std::move(text);
}

using MessageParam = std::shared_ptr<PopupCommonMsg_Param>;

// Builds the parameters that all message popups share.
MessageParam MakeMessage(std::string msg, MsgPopupOptions& options) {
  auto param = std::make_shared<PopupCommonMsg_Param>();
  param->strMsg = std::move(msg);
  param->strConfirm = TextOr(std::move(options.txtConfirm), "BUTTON_TEXT_OK");
  // Moved out of the options, which the callers go on reading for the fields not used here.
  // strCancel and cancelAction stay empty, and that is what makes a message with one button.
  param->confirmAction = std::move(options.onConfirm);
  param->msgReady = options.bMsgReady;
  return param;
}

MessageParam MakeTitledMessage(std::string title, std::string msg, MsgPopupOptions& options) {
  MessageParam param = MakeMessage(std::move(msg), options);
  param->strTitle = std::move(title);
  param->closeAction = std::move(options.onClose);
  param->fontSize = options.fontSize;
  param->alignment = options.alignment;
  param->lineSpacing = options.lineSpacing;
  return param;
}

MessageParam MakeOneButtonMessage(std::string title, std::string msg, MsgPopupOptions& options) {
  MessageParam param = MakeTitledMessage(std::move(title), std::move(msg), options);
  // Taken over for one button only; a question with two buttons doesn't answer itself.
  param->autoClose = options.autoClose;
  param->bDontResponseBackButton = options.bDontResponseBackButton;
  return param;
}

MessageParam MakeTwoButtonMessage(std::string title, std::string msg, MsgPopupOptions& options) {
  // An empty title gets the common one here, while a message with one button keeps its title
  // empty.
  MessageParam param = MakeTitledMessage(TextOr(std::move(title), "POPUP_COMMON_ALARM_TITLE"),
                                         std::move(msg), options);
  // The label makes SetMessage show the cancel button even if there is no onCancel.
  param->strCancel = TextOr(std::move(options.txtCancel), "BUTTON_TEXT_CANCEL");
  param->cancelAction = std::move(options.onCancel);
  return param;
}

MessageParam MakeErrorMessage(int code, std::string msg, std::function<void()> onConfirm) {
  MsgPopupOptions options{.onConfirm = std::move(onConfirm)};
  MessageParam param = MakeMessage(std::move(msg), options);
  // OnStarted uses this type to take the title from the translations and to show the code.
  param->enType = PopupCommonMsg_Param::MSG_TYPE::ERROR;
  param->nErrorCode = code;
  return param;
}

// Opens the message and waits for its buttons. None: it has gone without an answer.
Task<std::optional<bool>> AskUntilGone(MessageParam param) {
  // The copies in the callbacks share one state with this one, so a press reaches the waiting code
  // below.
  Completion<bool> answer;
  auto refuse = [answer] { answer.Set(false); };
  // Replaces the onConfirm from the options: whoever awaits gets the answer as the result, not
  // through a callback.
  param->confirmAction = [answer] { answer.Set(true); };
  // Only with a label, since a cancel callback alone would add a cancel button to a message that
  // has just one.
  if (!param->strCancel.empty()) param->cancelAction = refuse;
  // This also shows the close button. An error gets none, so its back button falls back on confirm
  // and answers true.
  if (param->enType != PopupCommonMsg_Param::MSG_TYPE::ERROR) param->closeAction = refuse;
  PopupCommonMsg_Title::CreatePopup(param);
  // A popup that is replaced or dropped from the queue gets no press. Waiting for the answer alone
  // would then never end.
  co_await Until([&] { return answer.IsDone() || param->Gone.IsDone(); });
  // The answer is looked at first, because both can be done by now: a press sets the answer and
  // then closes the popup.
  if (!answer.IsDone()) co_return std::nullopt;
  co_return co_await answer;
}
// The same, with no answer as a refusal.
Task<bool> Ask(MessageParam param) {
  std::optional<bool> answer = co_await AskUntilGone(std::move(param));
  co_return answer.value_or(false);
}

}  // namespace

void PopupMgr::CreateBasicMsgPopup(std::string title, std::string msg, MsgPopupOptions options) {
  PopupCommonMsg_Title::CreatePopup(
      MakeOneButtonMessage(std::move(title), std::move(msg), options));
}

void PopupMgr::CreateTwoBtnMsgPopup(std::string title, std::string msg, MsgPopupOptions options) {
  MessageParam param = MakeTwoButtonMessage(std::move(title), std::move(msg), options);
  // If false, PopupBase::ProcessBackButton doesn't take the button, and the message has to be
  // answered by a press.
  param->IsEnableBackButton = options.enableBackButton;
  PopupCommonMsg_Title::CreatePopup(param);
}

void PopupMgr::CreateTwoBtnMsgPopupWithIcons(std::string title, std::string msg,
                                             MsgPopupOptions options) {
  MessageParam param = MakeTwoButtonMessage(std::move(title), std::move(msg), options);
  param->enType = PopupCommonMsg_Param::MSG_TYPE::TITLE_ICON;
  param->listIconName = std::move(options.listIconName);
  param->iconScale = options.iconScale;
  PopupCommonMsg_Title::CreatePopup(param);
}

// Takes its arguments by value, since it goes on after the caller has returned and references
// could be dangling by then.
Routine PopupMgr::CreateAtEndOfFrame(CreateMessage create, std::string title, std::string msg,
                                     MsgPopupOptions options) {
  co_await EndOfFrame();
  (this->*create)(std::move(title), std::move(msg), std::move(options));
}

void PopupMgr::CreateMsgOneBtnPopup(std::string title, std::string msg, MsgPopupOptions options) {
  // Only these four options get through. The others, such as onClose, autoClose and alignment, are
  // left at their defaults.
  StartRoutine(CreateAtEndOfFrame(&PopupMgr::CreateBasicMsgPopup, std::move(title), std::move(msg),
                                  {.txtConfirm = std::move(options.txtConfirm),
                                   .onConfirm = std::move(options.onConfirm),
                                   .bMsgReady = options.bMsgReady,
                                   .fontSize = options.fontSize}));
}

void PopupMgr::CreateMsgPopup(std::string title, std::string msg, MsgPopupOptions options) {
  // These three are set back whatever the caller gave; the other options go on to
  // CreateTwoBtnMsgPopup.
  options.alignment.reset();
  options.lineSpacing.reset();
  options.enableBackButton = true;
  StartRoutine(CreateAtEndOfFrame(&PopupMgr::CreateTwoBtnMsgPopup, std::move(title), std::move(msg),
                                  std::move(options)));
}

void PopupMgr::CreateMsgNotiPopup(std::string msg, std::function<void()> msgFunc, bool bMsgReady) {
  CreateFlatMsgPopup(std::move(msg), {.onConfirm = std::move(msgFunc), .bMsgReady = bMsgReady});
}

void PopupMgr::CreateFlatMsgPopup(std::string msg, MsgPopupOptions options) {
  MessageParam param = MakeMessage(std::move(msg), options);
  // No default label here, unlike a titled question: without txtCancel and onCancel the popup has
  // the confirm button alone.
  param->strCancel = std::move(options.txtCancel);
  param->cancelAction = std::move(options.onCancel);
  PopupCommonMsg_Flat::CreatePopup(std::move(param));
}

std::shared_ptr<PopupCommonMsg_Param> PopupCommonMsg_Title::CreateError(
    int code, std::string text, std::function<void()> onConfirm) {
  MessageParam param = MakeErrorMessage(code, std::move(text), std::move(onConfirm));
  CreatePopup(param);
  // The caller can await Gone on it to learn when the error has been dealt with or replaced.
  return param;
}
void PopupMgr::CreateErrorPopup(int intCode, std::string errorMSG, std::function<void()> errFunc) {
  PopupCommonMsg_Title::CreateError(intCode, std::move(errorMSG), std::move(errFunc));
}

Task<bool> PopupMgr::OpenConfirmPopupWithOneBtn(std::string title, std::string msg,
                                                MsgPopupOptions options) {
  // The parameter is complete before Ask starts, so the coroutine keeps no reference to options,
  // which end with this call.
  return Ask(MakeOneButtonMessage(std::move(title), std::move(msg), options));
}

Task<bool> PopupMgr::OpenConfirmPopupWithTwoBtn(std::string title, std::string msg,
                                                MsgPopupOptions options) {
  return Ask(MakeTwoButtonMessage(std::move(title), std::move(msg), options));
}

// Keeps apart what Ask merges: true for confirm, false for close, and none if the popup went
// without an answer, for example because another replaced it.
Task<std::optional<bool>> AskWithOneButton(std::string title, std::string msg,
                                           MsgPopupOptions options) {
  return AskUntilGone(MakeOneButtonMessage(std::move(title), std::move(msg), options));
}

Routine PopupMgr::OpenErrorPopup(int intCode, std::string errorMSG) {
  // The answer is dropped; the routine just lasts until the error is confirmed or gone.
  co_await Ask(MakeErrorMessage(intCode, std::move(errorMSG), nullptr));
}

}  // namespace client
