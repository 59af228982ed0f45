#pragma once

namespace client {

// A panel for signing in with the id and password of the brand's own account. No screen opens it,
// and it sends no request.
class VantryLoginAppUI : public Component {
  COMPONENT(VantryLoginAppUI, Component)
 public:
  enum class eLoginResultCode : int {
    Success = 0,
    IP_Block = 7000,
    PasswordWrongFiveTimes = 8000,
    MustChangePassword = 8001,
    RecommendedChangePassword = 8002,
    Minor = 9990,
    StopOrWarningAccount1 = 9991,
    StopOrWarningAccount2 = 9992,
    SuspendedAccount = 9993,
    AccountSecession = 9995,
    AuthTokenInvalid = 9996,
    IdOrPasswardWrong = 9997,
    RequiresAuthentication = 9998,
    InternalError = 9999
  };
  enum eLoginResultProcess : int {
    None = 1,
    Alert = 2,
    RetUrl = 4,
    ServiceCenterUrl = 8,
    EndLauncher = 16,
    SelfCheckDlg = 32,
    RetUrl_EndLauncher = RetUrl | EndLauncher,
    Alert_RetUrl_EndLauncher = Alert | RetUrl | EndLauncher,
    Alert_ServiceCenterUrl_EndLauncher = Alert | ServiceCenterUrl | EndLauncher
  };
  struct LoginInfo {
    std::string AccessToken, IDToken, RetUrl;
    bool SetSecondPassword = false;
    int SecondPasswordFailCnt = 0;
    std::string ErrMessage;
    eLoginResultCode RetCode = eLoginResultCode::Success;
  };

  Ref<InputField> input_ID, input_PW;
  Ref<Button> btnLogin;
  Ref<Text> TxtErrorMessage;
  std::function<void(bool success)> onResult;

  static bool Success();
  void OnClickLogin();
  Routine Login_Req();
  Routine RemoteIP_Req(std::function<void(std::string)> callback);  // this device's public address

 protected:
  void OnStarted() override;

 private:
  bool isRequested_ = false;
};

}  // namespace client
