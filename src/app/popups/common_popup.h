#pragma once
// Older forms of messages that still belong to some screens.

namespace client {

// A dialog that is part of a screen; the popup manager does not manage it.
class CommonPopup : public Component {
  COMPONENT(CommonPopup, Component)
 public:
  Ref<Text> Title, Message, OKText, CancelText;
  Ref<Button> BtnOK, BtnCancel;
  Ref<Image> Background;

  void SetOKButtonText(std::string text);
  void SetCancelText(std::string text);
  void SetText(std::string title, std::string msg);  // an empty one changes nothing
  void SetButtonCount(int n);                        // 1: only OK
  void SetButtonSize(float width, float height);
  void SetBackgroundSize(float width, float height);
  void SetOKButtonImage(std::string_view) {}  // all have the template's

 protected:
  void OnCreated() override;
};

namespace CommonPopupManager {
// No type has a template of its own any more.
inline Ref<CommonPopup> CommonPopupFactory(int /*type*/, std::string_view /*title*/,
                                           std::string_view /*msg*/) {
  return {};
}
}  // namespace CommonPopupManager

enum class SYSTEMALERTSTYLE : int {
  SYSAS_NONE,
  SYSAS_APPQUIT,
  SYSAS_RELOGIN,
  SYSAS_UPDATE_PATCH,
  SYSAS_RECOMMEND_PATCH,
  SYSAS_REPETITIONCONNECT,
  SYSAS_LOGOUT,
  SYSAS_ASK_EXITGAMEROOM,
  SYSAS_ASK_MOBILESELFAUTH,
  SYSAS_ASK_MOBILESELFAUTHEX,
  SYSAS_ASK_MOBILESELFAUTH_DUTY,
  SYSAS_INSURANCE,
  SYSAS_FEED_ON_REFILL,
  SYSAS_FEED_ON_JACKPOT
};
enum class SYSTEMPOPUP_BTN_TYPE : int { SYSBT_ONE_BTN, SYSBT_TWO_BTN, SYSBT_TWO_BTN_BUY };
enum class SYSTEMPOPUP_BTN_CMD : int { SYSBC_OK, SYSBC_CANCEL, SYSBC_CLOSE, SYSBC_BUY };

struct SystemAlertModel {
  SYSTEMALERTSTYLE enAlertStyle{};
  SYSTEMPOPUP_BTN_TYPE enPopupBtnType{};
  SYSTEMPOPUP_BTN_CMD enBtnCmd{};
  std::string TitleText, NoticeText;
};

}  // namespace client
