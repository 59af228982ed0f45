/*
 * Puts the sign-in screen together: it holds the panels and provider buttons, offers the click
 * handlers and progress methods, and takes in server messages, commands and bundle events through
 * private handlers. Work that has to wait is a Routine, which a caller can await; the void methods
 * give nothing to wait on. An eLoadingType passed to the progress methods picks the loading panel
 * they act on.
 */
#pragma once

#include "app/base/held.h"
#include "app/navigation/login_scene_param.h"
#include "app/navigation/scene_root.h"
#include "platform_sdk/auth_types.h"
#include "protocol/irux_msg.h"
#include "startup/login_loading_ui.h"

namespace vyrex {
struct LinkResult;
}

namespace Kavrin::Lobby {
struct CasinoFreeCharge_Ans;
struct NewUserWelcomeBonus_Ntf;
struct Restriction_Status_Ntf;
}  // namespace Kavrin::Lobby

namespace client {

class LoginManagerForLoginScene;
class VantryLoginAppUI;
struct BundleConfig;
struct LoginCommand;
struct LoginLoadingUIHideCommand;
struct LoginLoadingUIShowCommand;

// Where every run signs in, and comes back after a lost connection or a logout.
class LoginSceneRoot : public SceneRootBase {
  COMPONENT(LoginSceneRoot, SceneRootBase)
 public:
  using AuthPlatform = vyrex::AuthPlatform;
  using LoginButtonDictionary = std::map<std::string, Ref<Button>, std::less<>>;
  // LoadingInfo and ConnectServer each have a panel field below, named after them; Null has none.
  enum class eLoadingType : int { Null, LoadingInfo, ConnectServer };

  Ref<SkeletonAnimation> BI;
  Ref<Text> TxtVersion;
  Ref<SceneObject> LoginUI;
  // The map's std::less<> allows a look-up by literal or string_view without building a
  // std::string first.
  LoginButtonDictionary LoginButtons;  // by the names of the providers; some have none
  Ref<SceneObject> ReconnectUI;
  Ref<LoginLoadingUI> LoadingUI_LoadingInfo, LoadingUI_ConnectServer;
  Ref<VantryLoginAppUI> VantryLoginUI;
  Ref<LoginManagerForLoginScene> LoginManager;

  // --- panels
  void ShowLoginUI(bool show);
  void ShowReconnectUI(bool show);
  void HideAllUI();
  // Const, so the look-up can't use operator[], which would add an empty entry for a provider that
  // has no button.
  Ref<Button> GetLoginButton(AuthPlatform provider) const;
  void SetVersionText(std::string text);

  // --- signing in
  Routine LoginAsync(AuthPlatform provider);
  Routine LoginAsync(Held<vyrex::LinkResult> linkResult);
  void OnClickLoginButton(AuthPlatform provider);
  void OnClickCustomLogin();
  bool IsPatch() const;  // the automatic login includes the patch step

  // --- buttons
  Routine OnButtonReConnect();
  void OnButtonSignOut();
  Routine OnButtonJoinLobby();
  Routine OnButtonRestoreJoinLobby();
  void OnButtonDiscconect();
  Routine OnButtonFAQ();
  Routine OnClickTerms();
  Routine OnClickPrivacy();

  // --- the brand's own account; its panel is never opened
  bool HasVantryAppLogin() const { return false; }
  void ShowLoginUIForVantryApp();
  void OnVantryLoginResult(bool success);

  // --- progress. Showing one loading panel hides all others.
  Ref<LoginLoadingUI> ActiveObject(eLoadingType type);
  Ref<LoginLoadingUI> GetObjectByType(eLoadingType type) const;
  void SetLoadingText(eLoadingType type, std::string_view text, bool isTextAni);
  void SetProgressValue(eLoadingType type, float value);
  void SetProgressValue(eLoadingType type, std::string_view message, float value);
  void PlayProgressbar(eLoadingType type, float endValue, float duration);
  // The message is a view, so it has to be copied if it is needed for longer than the call, such
  // as while the bar moves.
  void PlayProgressbar(eLoadingType type, std::string_view message, float endValue, float duration);
  void ChangeRateTextObject(eLoadingType type, LoginLoadingUI::eRateTextObjectType rate);

  Routine SetUp() override;

 protected:
  void OnCreated() override;
  void OnEnabled() override;

 private:
  // The template has no body here, so its definition must be visible in the source file that calls
  // it.
  template <class F>
  void OnPanel(eLoadingType type, F act);
  void SetActiveLoginButtons();
  void AddEventLoginButtons();
  void AnimateBI();

  Routine Initialize();  // once a run
  void RecordInstallation();
  static Routine InitializeIAP();
  static Routine InitializePush();
  static Routine ShowTermsInfo();
  // The text comes by value because a coroutine keeps its parameters in its frame; a view of the
  // caller's text could dangle after the first wait.
  Routine ShowUndefinedError(std::string message);
  Routine ShowPage(std::string name, std::string address);

  void OnRestrictionStatus(Msg<Kavrin::Lobby::Restriction_Status_Ntf> notice);
  void OnNewUserWelcomeBonus(Msg<Kavrin::Lobby::NewUserWelcomeBonus_Ntf> notice);
  void OnCasinoFreeCharge(Msg<Kavrin::Lobby::CasinoFreeCharge_Ans> answer);
  void OnLoginCommand(const LoginCommand&);
  void OnShowLoadingUI(const LoginLoadingUIShowCommand& command);
  // Takes the command that EndFindCardManager sends before it waits for the mini game to end.
  void OnHideLoadingUI(const LoginLoadingUIHideCommand&);

  void OnBundleCheckUpdates();
  void OnBundleDownloading();
  void OnBundleLoadStart();
  void OnBundleLoading();
  void OnBundleProgress(float part);
  void OnUpdateBundleVersionText(const BundleConfig& config);
  void OnError_RetryCountExceeded();
  void OnError_LackOfCapacity();
};

}  // namespace client
