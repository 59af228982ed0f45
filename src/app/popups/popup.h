#pragma once
// The popup service. Popups are made one after another, at most one a frame, from the template of
// their name.
//
//   Managers::Popup().CreateMsgOneBtnPopup(title, message, {.onConfirm = [] { ... }});
//   if (co_await Managers::Popup().OpenConfirmPopupWithTwoBtn(title, message)) ...
//   Managers::Popup().ShowAlramPopup(text);                                          a toast

#include "app/popups/popup_base.h"

namespace Kavrin {
enum class REWARDTYPE : int32_t;
}

namespace client {

class PopupBackBlocker;

// What a message popup may have besides its title and text. Each operation takes what it can show.
struct MsgPopupOptions {
  std::string txtConfirm, txtCancel;  // empty: "OK", "Cancel"
  std::function<void()> onConfirm, onCancel, onClose;
  bool bMsgReady = false;  // its end lets the message-box queue go on
  bool autoClose = false;  // confirms itself after 5 seconds
  bool bDontResponseBackButton = false;
  bool enableBackButton = true;
  std::optional<int> fontSize;
  std::optional<TextAnchor> alignment;
  std::optional<float> lineSpacing;
  std::vector<std::string> listIconName;  // templates shown above the text
  float iconScale = 1;
};

// A toast that waits to be shown.
struct AlarmInfo {
  std::string Message;
  float CloseTime = 0;
  int IconType = 0;
  int Priority = 0;  // the smallest first
  int FontSize = 0;
  std::string PopupName;  // of the template; empty: the common one
  bool isBlocker = false;
  Kavrin::REWARDTYPE RewardType{};
};

class PopupMgr : public Component {
  COMPONENT(PopupMgr, Component)
 public:
  Ref<Canvas> Canvas_Default;
  Ref<PopupBackBlocker> popupBlocker;
  Ref<Canvas> Canvas_ForceTop;
  std::vector<Ref<PopupBase>> PopupList;  // the open ones, the oldest first

  // --- opening. One that is open or waiting under the same name is replaced.
  void CreatePopup(std::shared_ptr<Popup_Param> param);
  template <class TPopup, class TParam = Popup_Param>
  void CreatePopup(std::string popupName, POPUP_DEPTH popupDepth = POPUP_DEPTH::NONE,
                   std::shared_ptr<TParam> param = nullptr,
                   std::function<void(PopupBase&)> onCreate = nullptr) {
    static_assert(std::derived_from<TPopup, PopupBase>);
    if (!param) param = std::make_shared<TParam>();
    param->depth = popupDepth;
    param->strName = std::move(popupName);
    if (!param->OnCreate) param->OnCreate = std::move(onCreate);
    CreatePopup(std::shared_ptr<Popup_Param>(std::move(param)));
  }
  // At once, and outside of the manager's list. None if there is no such template.
  Ref<SceneObject> LoadPopupPrefab(std::string_view name, Ref<SceneObject> parent = {});

  // --- looking up the open ones
  Ref<PopupBase> FindPopup(std::string_view name) const;
  template <class TPopup>
  Ref<TPopup> FindPopup(std::string_view name) const {
    return dynamic_cast<TPopup*>(FindPopup(name).Get());
  }
  template <class TPopup>
  std::vector<Ref<TPopup>> FindPopup() const {
    std::vector<Ref<TPopup>> found;
    for (const Ref<PopupBase>& popup : PopupList)
      if (auto* typed = dynamic_cast<TPopup*>(popup.Get())) found.push_back(typed);
    return found;
  }
  // The popup itself, or that component of its object.
  template <class T>
  Ref<T> GetPopupScrpit(std::string_view name) const {
    Ref<PopupBase> popup = FindPopup(name);
    return popup ? popup->GetComponent<T>() : Ref<T>();
  }
  int GetPopupDepthNum(POPUP_DEPTH depth) const;

  // --- closing
  bool ClosePopup(Ref<PopupBase> popup);  // whether it was open
  bool ClosePopup(std::string_view name);
  template <class TPopup>
  bool ClosePopup() {
    return ClosePopup(TPopup::StaticClass().name);
  }
  // STAGE_00: all but toasts; any other stage: the dialogs.
  bool ClosePopupByDepth(POPUP_DEPTH depth);
  void CloseAllPopup();  // also those that wait
  void OnClickShowNextError();
  void OnClickSkipError();

  bool ProcessBackButton();  // whether a popup took it
  void UpdatePopupList();    // puts the dim blocker where it belongs
  void CheckActiveCanvas();
  void CanvasRotation(ScreenOrientation orientation);

  // --- messages and questions, at DIALOG. Texts are translated already.
  void CreateBasicMsgPopup(std::string title, std::string msg, MsgPopupOptions options = {});
  void CreateMsgOneBtnPopup(std::string title, std::string msg, MsgPopupOptions options = {});
  void CreateTwoBtnMsgPopup(std::string title, std::string msg, MsgPopupOptions options = {});
  void CreateMsgPopup(std::string title, std::string msg, MsgPopupOptions options = {});
  void CreateTwoBtnMsgPopupWithIcons(std::string title, std::string msg, MsgPopupOptions options);
  void CreateMsgNotiPopup(std::string msg, std::function<void()> msgFunc = nullptr,
                          bool bMsgReady = false);
  void CreateFlatMsgPopup(std::string msg, MsgPopupOptions options = {});
  void CreateErrorPopup(int intCode, std::string errorMSG, std::function<void()> errFunc = nullptr);

  // Awaited: true for the confirm button; false for all else, also when the popup is replaced.
  Task<bool> OpenConfirmPopupWithOneBtn(std::string title, std::string msg,
                                        MsgPopupOptions options = {});
  Task<bool> OpenConfirmPopupWithTwoBtn(std::string title, std::string msg,
                                        MsgPopupOptions options = {});
  Routine OpenErrorPopup(int intCode, std::string errorMSG);

  // --- toasts, one after another
  void ShowAlramPopup(std::string Contents, float CloseTime = 1.5f, int iconType = 0,
                      int Priority = -1, int FontSize = 26, bool IsBlocker = true,
                      std::string PopupName = {});
  // Always uses the reward template, whatever PopupName says.
  void ShowRewardAlramPopup(std::string Contents, Kavrin::REWARDTYPE rewardType,
                            float CloseTime = 1.5f, int iconType = 0, int Priority = -1,
                            int FontSize = 26, bool IsBlocker = true,
                            std::string_view PopupName = {});
  void AddAlarm(AlarmInfo alarm);
  void AlarmProc();  // the next one; called by name

 private:
  Routine CreatePopups();
  Routine CreateNext(std::shared_ptr<Popup_Param> param);
  Task<Ref<SceneObject>> LoadPopupAsync(std::shared_ptr<Popup_Param> param);
  bool CloseFrom(POPUP_DEPTH depth);  // that depth and all above; whether there were any
  void TellWhatIsClosed();
  using CreateMessage = void (PopupMgr::*)(std::string, std::string, MsgPopupOptions);
  Routine CreateAtEndOfFrame(CreateMessage create, std::string title, std::string msg,
                             MsgPopupOptions options);
  void CallAlarmProcIn(double seconds);

  std::vector<AlarmInfo> listAlarmInfo;  // that wait, in the order of their priorities
  std::vector<std::shared_ptr<Popup_Param>> createPopupParams;  // that wait
  bool isCreating_ = false;
};

}  // namespace client
