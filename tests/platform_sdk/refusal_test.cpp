// What the player sees when the platform refuses, and where it leads.
#include "app/hub/my_info.h"
#include "app/texts/time.h"
#include "engine/platform/fake.h"
#include "platform_sdk/auth_results.h"
#include "platform_sdk/exception_handlers.h"
#include "platform_sdk/wrappers.h"
#include "startup/auth_exception_handler.h"
#include "startup/start_app.h"

namespace client {
namespace {

using VyrexException::Auth::LinkException;

// Each case replaces the reply to the guest sign-in, follows the dialog if there is one, and must
// end at the sign-in buttons again. Codes 1011 and 5003 lead straight back without a dialog. For
// -1202, a missing detail and a remaining time of 0 give the same text, that of a completed
// closing.
TEST(SignInRefusalTest, EndsAtTheSignInButtons) {
  StartApp start;
  start.Start();
  ASSERT_TRUE(start.Sees("LOGIN_AS_GUEST"));
  const std::string closing = "VYREX_AUTH_ERROR_NOT_AVAILABLE_ACCOUNT_FOR_WITHDRAWAL";
  struct {
    const char* answer;
    std::string message;  // none: only the buttons
    const char* button;
  } cases[] = {
      {R"({"errorcode":1011})", "", ""},
      {R"({"errorcode":5003})", "", ""},
      {R"({"errorcode":-1204})", LocalizeWapper::Format("VYREX_ERROR_UNDEFINED", "-1204"),
       "BUTTON_TEXT_OK"},
      {R"({"errorcode":-1202})", start.Text(closing + "_COMPLETED"),
       "COMMON_BUTTON_NAME_CONTACT_US"},
      {R"({"errorcode":-1202,"detail":{"unlockTimeToSecond":0}})",
       start.Text(closing + "_COMPLETED"), "COMMON_BUTTON_NAME_CONTACT_US"},
      {R"({"errorcode":-1203})", start.Text("VYREX_AUTH_ERROR_NOT_AVAILABLE_DORMANCY_ACCOUNT"),
       "BUTTON_TEXT_CANCEL"},
  };
  for (auto& [answer, message, button] : cases) {
    start.platform.DisturbNothing();
    start.platform.Disturb("/Device", [&](auto& reply) { reply.body = answer; });
    start.app.Press("Guest");
    // The buttons must be gone right after the press. Otherwise the wait at the end of the loop
    // could be met by buttons that had stayed on screen all along.
    EXPECT_FALSE(start.app.Shows(start.Text("LOGIN_AS_GUEST")));
    if (!message.empty()) {
      ASSERT_TRUE(start.app.Sees(message, 5)) << answer;
      start.app.Run(1);
      start.app.Press(start.Text(button));
    }
    ASSERT_TRUE(start.Sees("LOGIN_AS_GUEST", 5)) << answer;
    start.app.Run(1);
  }

  // An account that is being closed says for how long, and whom to ask.
  start.platform.DisturbNothing();
  start.platform.Disturb("/Device", [](auto& reply) {
    reply.body = R"({"errorcode":-1202,"detail":{"pid":"P","unlockTimeToSecond":"90061"}})";
  });
  start.app.Press("Guest");
  // 90061 seconds are 86400 + 3600 + 60 + 1, that is one day, one hour, one minute and one second,
  // so each of the four requested units has something to show. The reply carries the number as
  // text, which has to be accepted too.
  std::string days = LocalizeWapper::Format(
      closing, Utils::Time::SetTimeForRoulette(90061,
                                               Utils::Time::TIME_DAY | Utils::Time::TIME_HOUR |
                                                   Utils::Time::TIME_MIN | Utils::Time::TIME_SEC,
                                               false));
  EXPECT_TRUE(start.app.Sees(days, 5));

  // Without the account's id there is no page to prove one's identity on.
  start.app.Run(1);
  start.app.Back();
  ASSERT_TRUE(start.Sees("LOGIN_AS_GUEST", 5));
  start.app.Run(1);
  start.platform.DisturbNothing();
  // Cancel on this dialog went straight back to the buttons in the table above. OK tries to go on
  // to the proof of identity, and since the reply has no detail it ends in the failure message
  // first.
  start.platform.Refuse("/Device", -1203, "dormant");
  start.app.Press("Guest");
  ASSERT_TRUE(start.Sees("VYREX_AUTH_ERROR_NOT_AVAILABLE_DORMANCY_ACCOUNT", 5));
  start.app.Run(1);
  start.app.Press(start.Text("BUTTON_TEXT_OK"));
  ASSERT_TRUE(start.Sees("VYREX_AUTH_CERTIFICATION_FAIL", 5));
  start.app.Run(1);
  start.app.Press(start.Text("BUTTON_TEXT_OK"));
  EXPECT_TRUE(start.Sees("LOGIN_AS_GUEST", 5));
}

// Hands a made-up link failure straight to the handler, so no request is needed to provoke it.
// Fail yields a plain Result, so the cast assigns just the base part of the LinkResult;
// linkPlatform belongs to the derived part and is set separately.
void RefuseLink(int code) {
  vyrex::LinkResult result;
  static_cast<vyrex::Result&>(result) = vyrex::Result::Fail(code, "m");
  result.linkPlatform = vyrex::Platform::Google;
  VyrexAuthExceptionHandler::OnLinkException(LinkException(vyrex::AuthPlatform::Google, result));
}

// Codes with a text of their own show that text. Others fall back to the undefined-error text with
// the name of the code filled in: 107011 becomes ExpiredIDToken, and 123456, which has no name,
// becomes Unknown.
TEST(LinkRefusalTest, NamesTheCause) {
  StartApp start;
  start.Start();
  ASSERT_TRUE(start.Sees("LOGIN_AS_GUEST"));
  std::pair<int, std::string> cases[] = {
      {301011, start.Text("VYREX_AUTH_ERROR_LOGIN_CANCELLED")},
      {107006, start.Text("VYREX_AUTH_ERROR_ACCOUNT_ALREADY_LINKED")},
      {107004, start.Text("VYREX_AUTH_ERROR_NOT_AVAILABLE_ACCOUNT_FOR_WITHDRAWAL_COMPLETED")},
      {107011, LocalizeWapper::Format("VYREX_ERROR_UNDEFINED", "ExpiredIDToken")},
      {123456, LocalizeWapper::Format("VYREX_ERROR_UNDEFINED", "Unknown")}};
  for (auto& [code, message] : cases) {
    RefuseLink(code);
    EXPECT_TRUE(start.app.Sees(message, 5)) << code;
    start.app.Run(1);
    start.app.Press(start.Text("BUTTON_TEXT_OK"));
    start.app.Run(1);
  }
  // The account that has the provider is a button away.
  RefuseLink(107008);
  ASSERT_TRUE(start.Sees("VYREX_AUTH_ERROR_LINKED_ACCOUNT_ALREADY_CLAIMED", 5));
  start.app.Run(1);
  start.app.Press(start.Text("BUTTON_TEXT_OK"));
  start.app.Run(1);
  // OK leads to the login scene, and the refused result travels along as its scene parameter, so
  // the scene can tell which failure brought the player there.
  ASSERT_TRUE(start.Reaches("Scene_Login"));
  auto param = Managers::Context().LoginScene()->GetSceneParam<LoginSceneParam>();
  ASSERT_TRUE(param && param->LinkResult);
  EXPECT_EQ(param->LinkResult->detailCode, 107008);
}

// First a Google account is created and left, then a guest signs in on the same device. Refusal
// 107003 must then lead from the guest to the Google account, recognised by the PID remembered in
// owner.
TEST(LinkRefusalTest, TheAccountThatExistsIsEnteredWithoutAnotherChoice) {
  StartApp start;
  engine::Platform& device = engine::Platform::Current();
  auto& google = platform::Install<platform::FakeGameServices>(device.gameServices);
  auto& faceBook = platform::Install<platform::FakeSocialNetwork>(device.socialNetwork);
  start.Start();
  ASSERT_TRUE(start.Sees("LOGIN_AS_GUEST"));
  VyrexAuthWrapper& auth = Managers::VyrexAuth();
  // Runs the app until the call's routine has ended, for at most 30 seconds. Only the end is
  // checked, so the PID and the scene have to show whether the call succeeded.
  auto finish = [&](auto call) {
    RoutineHandle running = Forget(std::move(call));
    EXPECT_TRUE(start.app.Until([&] { return !running.IsRunning(); }, 30));
  };
  finish(auth.Login(vyrex::AuthPlatform::Google));
  const std::string owner = auth.GetPID();
  finish(auth.Logout(true));
  finish(auth.Login(vyrex::AuthPlatform::Device));

  google.signedIn = true;  // from the attempt to link it
  // This error stands for a player who dismisses a new Google prompt. The lobby with the owner's
  // PID therefore shows that the sign-in already held was used.
  google.error = "Authentication canceled";
  faceBook.signedIn = true;  // of the former account
  RefuseLink(107003);
  ASSERT_TRUE(start.Sees("VYREX_AUTH_ERROR_ALREADY_EXISTS", 5));
  start.app.Run(1);
  start.app.Press(start.Text("BUTTON_TEXT_OK"));
  EXPECT_TRUE(start.Reaches("Scene_Lobby")) << start.app.ScreenInWords();
  EXPECT_EQ(auth.GetPID(), owner);
  EXPECT_FALSE(faceBook.signedIn);
}

// The switch to the account that owns the provider fails because Google sign-in answers 503. After
// both messages the player is offered a reconnect, which must bring back the account he had
// before, the first one the service created.
TEST(LinkRefusalTest, WhoCanNotChangeHisAccountNowKeepsHisOwn) {
  StartApp start;
  platform::Install<platform::FakeGameServices>(engine::Platform::Current().gameServices);
  start.SignIn();
  ASSERT_TRUE(start.Reaches("Scene_Lobby"));
  // No count is given, so the disturbance lasts for the rest of the test. Reconnect can then
  // succeed only without Google.
  start.platform.Disturb("/Google", [](auto& answer) { answer = {.status = 503}; });
  RefuseLink(107008);
  for (const char* message :
       {"VYREX_AUTH_ERROR_LINKED_ACCOUNT_ALREADY_CLAIMED", "TEXT_NC_LOGIN_ANS_E107"}) {
    ASSERT_TRUE(start.Sees(message, 20));
    start.app.Run(1);
    start.app.Press(start.Text("BUTTON_TEXT_OK"));
  }
  ASSERT_TRUE(start.Sees("LOGIN_RECONNECT"));
  start.app.Run(1);
  start.app.Press("Reconnect");
  EXPECT_TRUE(start.Reaches("Scene_Lobby"));
  EXPECT_EQ(MyInfo::Instance().PID(), start.platform.accounts.at(0).pid);
}

}  // namespace
}  // namespace client
