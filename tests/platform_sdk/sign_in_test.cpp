/*
 * Runs sign-in, linking, renewal and sign-out against a fake service and phone, and checks both
 * what the player gets and what was sent, stored and logged. A sign-in authorizes with a provider,
 * exchanges the returned code for tokens and keeps the refresh token in ProtectedStore, from which
 * the next start signs in again. Failures arrive as exceptions that carry the platform's result,
 * so many tests catch them to read its code. Disturb and Refuse change the service's answers by
 * the ending of the path, and a last argument limits how many answers are changed.
 */
#include <gmock/gmock.h>

#include "engine/io/files.h"
#include "engine/io/preferences.h"
#include "engine/io/protected_store.h"
#include "platform_sdk/auth/auth.h"
#include "platform_sdk/auth/login_key_store.h"
#include "platform_sdk/platform_app.h"

namespace client {
namespace {

using namespace VyrexException::Auth;
using testing::HasSubstr;
using testing::Not;
using vyrex::AuthPlatform;
using vyrex::DetailCode;

TEST(SignInTest, GuestGetsAnAccountAndNoSecretLeaksOut) {
  PlatformApp run;
  auto started = run.Start();
  // With nothing stored, a start still yields a result, whose message tells why nobody was signed
  // in.
  EXPECT_EQ(started->_AuthResult->message, "lastLoginProvider not found");
  EXPECT_FALSE(run.auth.IsLoggedIn());
  EXPECT_EQ(run.auth.GetChannelType(), 1000);

  auto result = run.Finish(run.auth.Login(AuthPlatform::Device));
  ASSERT_EQ(run.service.accounts.size(), 1u);
  const auto& account = run.service.accounts[0];
  EXPECT_EQ(result->PlayFabId, account.pid);
  EXPECT_EQ(run.auth.GetPID(), account.pid);
  EXPECT_EQ(run.auth.GetAccessToken(), account.accessToken);
  EXPECT_TRUE(run.auth.IsGuestLogin());
  EXPECT_EQ(run.auth.GetChannelType(), 1008);

  Json asked = Json::Parse(run.Sent("/Authorize/ZZDR1/Device").body);
  EXPECT_EQ(asked["DeviceType"].Text(), "android");
  EXPECT_EQ(asked["DeviceId"].Text(), run.auth.GetDeviceKey());
  // The exact count makes the test fail as soon as another field is added to this request, so that
  // new data about the device is not sent unnoticed.
  EXPECT_EQ(asked.Size(), 4u) << asked.Write();
  Json exchanged = Json::Parse(run.Sent("/Token/ZZDR1").body);
  std::string verifier = exchanged["CodeVerifier"].Text();
  EXPECT_EQ(verifier.size(), 16u);
  EXPECT_EQ(verifier.find('0'), verifier.npos);
  EXPECT_EQ(exchanged["CountryCode"].Text(), "KR");

  std::string refreshToken = ProtectedStore::Get("VyrexRefreshToken");
  std::string vyrexToken = ProtectedStore::Get("VyrexAccessToken");
  EXPECT_EQ(Preferences::GetString("VyrexAccessProvider"), "Device");
  // Waits until reports have reached the service. A search made too early could pass merely
  // because nothing had been written yet.
  run.app.Until([&] { return run.service.records.size() >= 5; });
  std::string said = run.log;
  for (const auto& report : run.phone.telemetry.reports)
    for (auto& [name, value] : report.properties) said += value + "\n";
  for (const auto& report : run.phone.attribution.reports)
    for (auto& [name, value] : report.properties) said += value + "\n";
  said += files::Read(files::DataFolder() + "/practice/platform.json").value_or("");
  for (const std::string& secret :
       {refreshToken, vyrexToken, account.accessToken, verifier, asked["CodeChallenge"].Text(),
        exchanged["AuthorizationCode"].Text()}) {
    // A missing or very short value would say nothing about a leak: every text contains the empty
    // string, and a few characters can turn up by chance.
    ASSERT_GE(secret.size(), 16u);
    EXPECT_THAT(said, Not(HasSubstr(secret)));
  }
  EXPECT_THAT(run.log, Not(HasSubstr(run.auth.GetDeviceKey())));
  // Shows that the log was really written, since the absence checks above would also hold for an
  // empty one.
  EXPECT_THAT(run.log, HasSubstr("vyrex_account"));
}

// Three runs share one data folder, and each PlatformApp is destroyed before the next starts. The
// second signs in from the stored token and then signs out, which revokes the token at the service
// and deletes it locally. The third finds no token, but a guest sign-in on the same device returns
// the same PID.
TEST(SignInTest, TheNextRunSignsTheSameGuestIn) {
  std::string folder = testing::TempDir() + "sign_in_again";
  // A folder left by an earlier test run would bring its own account and token along.
  std::filesystem::remove_all(folder);
  std::string pid;
  {
    PlatformApp run({.dataFolder = folder});
    run.Start();
    pid = run.Finish(run.auth.Login(AuthPlatform::Device))->PlayFabId;
  }
  {
    PlatformApp run({.dataFolder = folder});
    EXPECT_EQ(run.Start()->_AuthResult->PlayFabId, pid);
    EXPECT_TRUE(run.auth.IsLoggedIn());
    run.Finish(run.auth.Logout(true));
    EXPECT_FALSE(run.auth.IsLoggedIn());
    EXPECT_EQ(run.service.accounts[0].refreshToken, "") << "revoked";
    EXPECT_FALSE(ProtectedStore::Has("VyrexRefreshToken"));
  }
  PlatformApp run({.dataFolder = folder});
  EXPECT_EQ(run.Start()->_AuthResult->message, "VyrexRefreshToken Not Found");
  EXPECT_EQ(run.Finish(run.auth.Login(AuthPlatform::Device))->PlayFabId, pid);
}

// He would be shown the sign-in buttons, and could begin another account there.
TEST(SignInTest, ABusyServiceAtTheNextStartDoesNotSignTheGuestOut) {
  const AppOptions options{.dataFolder = testing::TempDir() + "sign_in_busy"};
  std::filesystem::remove_all(options.dataFolder);
  std::string pid;
  {
    PlatformApp run(options);
    run.Start();
    pid = run.Finish(run.auth.Login(AuthPlatform::Device))->PlayFabId;
  }
  for (const char* body : {"<html>", R"({"message":"busy"})", ""}) {
    PlatformApp run(options);
    // Two answers are spoiled and the next is good, so the start has to try at least three times.
    // The three bodies cover a page that is not JSON, a JSON message and an empty answer.
    run.service.Disturb(
        "/RefreshToken", [&](auto& answer) { answer = {.status = 503, .body = body}; }, 2);
    EXPECT_EQ(run.Start()->_AuthResult->PlayFabId, pid) << body;
    run.app.TookError("");  // unreadable answers are in the log
  }
  PlatformApp run(options);
  // A 401 is a final answer, unlike the 503 above: the request must be made exactly once, and its
  // message becomes the result.
  run.service.Refuse("/RefreshToken", 401, "expired");
  EXPECT_EQ(run.Start()->_AuthResult->message, "expired");
  EXPECT_EQ(std::ranges::count(run.service.requested, run.Sent("/RefreshToken").path), 1);
}

TEST(SignInTest, EveryFailureNamesItsCause) {
  PlatformApp run;
  run.Start();
  // Replaces the former disturbance with a new one, attempts a guest sign-in and returns a copy of
  // the result inside the exception. If the sign-in succeeds, it throws, because there is no
  // failure to return and the checks that follow would be meaningless.
  auto fail = [&](std::string ending, practice::WebService::Disturbance how) {
    run.service.DisturbNothing();
    run.service.Disturb(std::move(ending), std::move(how));
    try {
      run.Finish(run.auth.Login(AuthPlatform::Device));
    } catch (const AuthLoginException& error) {
      EXPECT_FALSE(run.auth.IsLoggedIn());
      EXPECT_EQ(error.AuthPlatform, AuthPlatform::Device);
      return *error.Result;
    }
    throw std::runtime_error("signed in");
  };
  auto dormant = fail("/Device", [](auto& answer) {
    answer.body =
        R"({"errorcode":-1203,"message":"m","detail":{"pid":"P1","unlockTimeToSecond":"3600"}})";
  });
  EXPECT_EQ(dormant.detailCode, -1203);
  EXPECT_EQ(dormant.message, "m");
  EXPECT_EQ(dormant.RestrictData->PID, "P1");
  // The service sends the remaining time as the text "3600"; it has to arrive as a number.
  EXPECT_EQ(dormant.RestrictData->remainTimeForUnlock, 3600);

  auto refused = fail("/Token/ZZDR1", [](auto& answer) {
    answer.body = R"({"error":{"code":"InvalidToken","message":"x"}})";
  });
  EXPECT_EQ(refused.GetErrorCode(), DetailCode::InvalidToken);
  // Answers that cannot be read end in -1, whether they are a web page, empty or cut off. For the
  // page, the message keeps the body so that the cause can still be seen.
  auto page = fail("/Device", [](auto& answer) { answer = {.status = 502, .body = "<html>"}; });
  EXPECT_EQ(page.detailCode, -1);
  EXPECT_EQ(page.message, "<html>");
  EXPECT_EQ(fail("/Token/ZZDR1", [](auto& answer) { answer.body = ""; }).detailCode, -1);
  EXPECT_EQ(fail("/Token/ZZDR1", [](auto& answer) { answer.cutAt = 5; }).detailCode, -1);
  run.app.TookError("");  // unreadable answers are in the log

  run.service.DisturbNothing();
  run.service.Disturb("/Device", [](auto& answer) { answer.delay = 20; });
  EXPECT_TRUE(run.Finish(run.auth.Login(AuthPlatform::Device))->IsSuccess()) << "late is not never";
}

TEST(SignInTest, ProvidersReportInTheirOwnCodes) {
  PlatformApp run;
  run.Start();
  // Returns 0 for a successful sign-in and the detail code for a refused one. Other exception
  // types pass through, which is why Line and the unknown number 10 are checked with EXPECT_THROW.
  auto codeOf = [&](AuthPlatform platform) {
    try {
      run.Finish(run.auth.Login(platform));
      return 0;
    } catch (const AuthLoginException& error) {
      return error.Result->detailCode;
    }
  };
  // Google's cancellation is recognised by its text and any other text counts as a failure, here
  // 301011 against 305001. Facebook reports cancellation in a flag of its own.
  run.phone.gameServices.error = "Authentication canceled";
  EXPECT_EQ(codeOf(AuthPlatform::Google), 301011);
  run.phone.gameServices.error = "broken";
  EXPECT_EQ(codeOf(AuthPlatform::Google), 305001);
  run.phone.socialNetwork.next = {.cancelled = true, .raw = "{}"};
  EXPECT_EQ(codeOf(AuthPlatform::FaceBook), 401011);
  run.phone.socialNetwork.next = {.error = "broken"};
  EXPECT_EQ(codeOf(AuthPlatform::FaceBook), 405003);
  EXPECT_EQ(codeOf(AuthPlatform::GameCenter), 5000);
  EXPECT_THROW(run.Finish(run.auth.Login(AuthPlatform::Line)), std::runtime_error);
  EXPECT_TRUE(run.app.TookError("ThisAPINotSupportOnTargetPlatform: vyrex.Client.Auth.LineAuth"));
  EXPECT_THROW(run.Finish(run.auth.Login(static_cast<AuthPlatform>(10))), std::out_of_range);

  // The same provider works once its error is gone, so the failed attempts leave nothing behind
  // that blocks a later one.
  run.phone.gameServices.error.clear();
  EXPECT_EQ(codeOf(AuthPlatform::Google), 0);
  EXPECT_EQ(Json::Parse(run.Sent("/Google").body)["providerToken"].Text(),
            run.phone.gameServices.token);
}

TEST(SignInTest, ProvidersAreLinkedAndGivenBack) {
  PlatformApp run;
  run.Start();
  run.Finish(run.auth.Login(AuthPlatform::Google));
  std::string other = run.auth.GetPID();
  run.Finish(run.auth.Logout(true));
  EXPECT_FALSE(run.phone.gameServices.signedIn);
  // Without this answer the list of linked providers stays unknown, so ContainsProvider is false
  // even for the provider just used. Signing out must still release the Google sign-in on the
  // phone.
  run.service.Disturb("/Link/" + other, [](auto& answer) { answer = {.status = 502}; });
  run.Finish(run.auth.Login(AuthPlatform::Google));
  EXPECT_FALSE(run.auth.ContainsProvider(AuthPlatform::Google));
  run.Finish(run.auth.Logout(true));
  EXPECT_FALSE(run.phone.gameServices.signedIn) << "also without the list of providers";
  run.app.TookError("syntax error");
  run.service.DisturbNothing();

  run.Finish(run.auth.Login(AuthPlatform::Device));
  // Just one answer is spoiled. If Link repeated its request by itself, the second attempt would
  // succeed and no exception would come.
  run.service.Disturb(
      "/FaceBook", [](auto& answer) { answer = {.status = 503, .body = R"({"message":"busy"})"}; },
      1);
  EXPECT_THROW(run.Finish(run.auth.Link(AuthPlatform::FaceBook, true)), LinkException);
  run.service.accounts.back().providers.erase("FaceBook");  // a busy service has done nothing
  run.Finish(run.auth.Link(AuthPlatform::FaceBook, true));
  EXPECT_TRUE(run.auth.ContainsProvider(AuthPlatform::FaceBook));
  run.Finish(run.auth.Unlink(AuthPlatform::FaceBook));
  EXPECT_FALSE(run.auth.ContainsProvider(AuthPlatform::FaceBook));
  try {
    run.Finish(run.auth.Link(AuthPlatform::Device, true));
    ADD_FAILURE() << "guests cannot be linked";
  } catch (const LinkException& error) {
    EXPECT_EQ(error.Result->detailCode, 101012);
  }

  // Keeps the result beyond the catch block, because it is needed to sign in to the account that
  // already has the provider.
  Held<vyrex::LinkResult> refused;
  try {
    run.Finish(run.auth.Link(AuthPlatform::Google, true));
  } catch (const LinkException& error) {
    refused = error.Result;
  }
  ASSERT_TRUE(refused);
  EXPECT_EQ(refused->detailCode, 107008);
  // The same result is reused with only its code changed, so the code alone decides: 107008 and
  // 107003 lead to the other account, while 107007 is rejected.
  for (int code : {107008, 107003}) {
    refused->detailCode = code;
    EXPECT_EQ(run.Finish(run.auth.Login(refused))->PlayFabId, other) << "the account that has it";
  }
  refused->detailCode = 107007;
  try {
    run.Finish(run.auth.Login(refused));
    ADD_FAILURE() << "another failure leads nowhere";
  } catch (const LinkLoginException& error) {
    EXPECT_EQ(error.Result->message, "not LinkedAccountAlreadyClaimed");
    EXPECT_STREQ(error.what(),
                 "Exception of type 'VyrexException.Auth.LinkLoginException' was thrown.");
  }

  ASSERT_TRUE(run.phone.socialNetwork.signedIn) << "its link was taken back";
  // Revoking the token gets no answer at all. Sign-out must give up waiting within six seconds of
  // real time and still clear the phone's Facebook sign-in.
  run.service.Disturb("/Token/Revoke", [](auto& answer) { answer.never = true; });
  const double start = Clock::Real();
  run.Finish(run.auth.Logout(true));
  EXPECT_LT(Clock::Real(), start + 6) << "the platform's answer changes nothing";
  run.app.TookError("syntax error");
  EXPECT_FALSE(run.phone.socialNetwork.signedIn) << "the next player has an account of his own";
}

TEST(SignInTest, TheWebAccountsTokenIsRenewedUntilThatIsRefused) {
  PlatformApp run;
  run.Start();
  run.Finish(run.auth.Login(AuthPlatform::Device));
  // The provider is added at the service, so the client learns of it only with the next sign-in,
  // which is also what starts the renewal.
  run.service.accounts[0].providers["VanTry"] = "web";
  vyrex::Auth::SaveTokensFromLoginToken("x=1&at=first&it=I");
  bool refused = false;
  run.service.Disturb("/GetRefreshAccessToken/", [&](auto& answer) {
    answer = {.body = refused ? R"({"ResultCode":0})"
                              : R"({"ResultCode":1,"AccessToken":"next","IDToken":"J"})"};
  });
  // Lets the app run for a second so that a due request can go out, then returns the number of
  // renewals requested since the start of the test.
  auto asked = [&] {
    run.app.Run(1);
    return std::ranges::count(run.service.requested, "/api/GetRefreshAccessToken/");
  };
  run.Finish(run.auth.Login(AuthPlatform::Device));
  EXPECT_EQ(asked(), 1) << "at once";
  EXPECT_EQ(Json::Parse(run.Sent("/GetRefreshAccessToken/").body)["AccessToken"].Text(), "first");
  EXPECT_EQ(ProtectedStore::Get("VyrexVanTryTok"), "next");
  // The renewal is due after 1800 seconds. About 1792 have passed at the next count, so there is
  // still one request; the step of 20 leads to about 1812 and the second. Had the pause restarted
  // the wait, only some 20 seconds would have passed by then.
  run.app->Step(1790);
  for (bool paused : {true, false}) run.app->OnPause(paused);  // the half hour goes on
  EXPECT_EQ(asked(), 1);
  refused = true;
  run.app->Step(20);
  EXPECT_EQ(asked(), 2) << "after half an hour";
  EXPECT_FALSE(ProtectedStore::Has("VyrexVanTryTok"));
  // More than another half hour passes without a third request: the refusal removed the token and
  // ended the renewal.
  run.app->Step(2000);
  EXPECT_EQ(asked(), 2);
}

TEST(SignInTest, TheWebAccountsTokenOutlivesALostNetworkButNotTheSignOut) {
  PlatformApp run;
  run.Start();
  run.Finish(run.auth.Login(AuthPlatform::Device));
  run.service.accounts[0].providers["VanTry"] = "web";
  vyrex::Auth::SaveTokensFromLoginToken("at=first&it=I");
  // A 403 without a ResultCode is not a refusal of the token, so the token is kept, unlike with
  // ResultCode 0.
  run.service.Disturb("/GetRefreshAccessToken/",
                      [](auto& answer) { answer = {.status = 403, .body = R"({"message":"x"})"}; });
  run.Finish(run.auth.Login(AuthPlatform::Device));
  run.app.Run(1);
  EXPECT_EQ(ProtectedStore::Get("VyrexVanTryTok"), "first");

  run.service.DisturbNothing();
  int asked = 0;
  run.service.Disturb("/GetRefreshAccessToken/", [&](auto& answer) {
    if (asked++ == 0)
      answer = {.body = R"({"ResultCode":1,"AccessToken":"second","IDToken":"J"})"};
    else
      answer = {.body = R"({"ResultCode":0})", .delay = 1};
  });
  // Both renewals start before the app runs again, so both are sent with "first". One quickly
  // brings "second", and the refusal of the other arrives a second later. It may remove only the
  // token it was asked about, not the newer one.
  for (int i = 0; i < 2; ++i) Forget(vyrex::Auth::RefreshVantryAccessToken());
  run.app.Run(3);
  EXPECT_EQ(asked, 2);
  EXPECT_EQ(ProtectedStore::Get("VyrexVanTryTok"), "second") << "only the old one was refused";

  run.service.DisturbNothing();
  run.service.Disturb("/GetRefreshAccessToken/", [](auto& answer) {
    answer = {.body = R"({"ResultCode":1,"AccessToken":"next","IDToken":"J"})", .delay = 5};
  });
  // The answer arrives after five seconds, when the player has already signed out. Running for ten
  // gives it time to come in, and it must not store a token again.
  Forget(vyrex::Auth::RefreshVantryAccessToken());
  run.Finish(run.auth.Logout(true));
  run.app.Run(10);
  EXPECT_FALSE(ProtectedStore::Has("VyrexVanTryTok"));
}

TEST(SignInTest, GameServicesAreAskedForAnIdTokenAndTelemetryLearnsThePlayer) {
  PlatformApp run;
  run.Start();
  run.Finish(run.auth.Login(AuthPlatform::Google));
  EXPECT_TRUE(run.phone.gameServices.configuration.idToken);
  EXPECT_EQ(run.phone.telemetry.common["PID"], run.auth.GetPID());
  EXPECT_EQ(run.phone.telemetry.common["ChannelType"], "1001");
  EXPECT_EQ(run.phone.telemetry.common["Store"], "0");
}

TEST(SignInTest, ProviderOfAnUnknownNumberDoesNotStopTheSignOut) {
  PlatformApp run;
  run.Start();
  run.Finish(run.auth.Login(AuthPlatform::Device));
  // Sign-out goes through the account's providers, and a number without a matching platform must
  // not interrupt it. Signing in with an unknown number, by contrast, throws.
  vyrex::Vyrex::Instance().UserInfo->AddProviderInfo("77", "id");
  run.Finish(run.auth.Logout(true));
  EXPECT_FALSE(run.auth.IsLoggedIn());
}

// Each step returns a token that the next one has to send: "first" goes from the mail request to
// the code check, "second" from there to the sign-up. Signing up yields a PID but does not sign
// the player in.
TEST(SignInTest, EmailStepsProveEachOther) {
  PlatformApp run;
  run.Start();
  auto give = [&](const char* ending, const char* body) {
    // The body is captured by value because the disturbance is called after give has returned,
    // when a reference to its parameter would no longer be valid.
    run.service.Disturb(ending, [body](auto& answer) { answer = {.body = body}; });
  };
  give("/SendEmailVerifyCode", R"({"verifyToken":"first"})");
  give("/EmailVerifyCodeCheck", R"({"verifyToken":"second"})");
  give("/SetEmailSignUp", R"({"pid":"P","accessToken":"A"})");
  EXPECT_TRUE(run.Finish(vyrex::Auth::SendVerifyEmail("a@b.c", {})).IsSuccess());
  EXPECT_TRUE(run.Finish(vyrex::Auth::CheckVerifyCode("1234", {})).IsSuccess());
  EXPECT_EQ(run.Finish(run.auth.SignUpEmail("secret"))->PlayFabId, "P");
  EXPECT_EQ(Json::Parse(run.Sent("/EmailVerifyCodeCheck").body)["VerifyToken"].Text(), "first");
  EXPECT_EQ(Json::Parse(run.Sent("/SetEmailSignUp").body)["VerifyToken"].Text(), "second");
  EXPECT_FALSE(run.auth.IsLoggedIn());
  run.service.Refuse("/SetEmailPasswordChange", -5017, "wrong");
  EXPECT_THROW(run.Finish(run.auth.ChangeEmailPassword("secret")), ChangeEmailPasswordException);
}

TEST(SignInTest, TokensOfEarlierVersionsMoveToProtectedStorage) {
  TestApp app;
  using Store = vyrex::LoginKeyStore;
  using vyrex::Platform;
  using Type = Store::TokenType;
  Preferences::SetString("VyrexRefreshToken", "old");
  // The old plain preference is still read as long as no protected token exists. Saving new tokens
  // deletes it, so that the old value cannot come back later.
  EXPECT_EQ(Store::GetVyrexRefreshKey(), "old");
  Store::SetTempSocialKey(Platform::VanTry, {{Type::AccessToken, "a"}, {Type::IdToken, "i"}});
  // Temporary keys are merged by type: this call replaces "a" with "b" and leaves the ID token "i"
  // from the call before. Both are in ProtectedStore after SaveLoginTokens.
  Store::SetTempSocialKey(Platform::VanTry, {{Type::AccessToken, "b"}});
  Store::SaveLoginTokens(Platform::VanTry, "access", "new");
  EXPECT_FALSE(Preferences::Has("VyrexRefreshToken"));
  EXPECT_EQ(Store::GetVyrexRefreshKey(), "new");
  EXPECT_EQ(ProtectedStore::Get("VyrexVanTryTok"), "b");
  EXPECT_EQ(ProtectedStore::Get("VyrexVantryIDToken"), "i");
  Store::RemoveLoginTokens();
  EXPECT_EQ(Store::GetVyrexRefreshKey(), "");
  // The provider survives the removal of the tokens, so the next start knows how the player last
  // signed in and reports a missing token instead of a missing provider.
  EXPECT_EQ(Store::GetVyrexAccessProvider(), Platform::VanTry);
  Store::RemoveSocialKey(Platform::VanTry);
  EXPECT_EQ(Store::GetSocialLoginKey(Platform::VanTry), "");
  // Stored names must stay as they are, or values saved earlier would not be found. Apple's user
  // id has a name of its own, while Google's is built from platform and type.
  EXPECT_EQ(Store::GetSocialKeyName(Platform::IosApple, Type::userId), "iOSAppleID");
  EXPECT_EQ(Store::GetSocialKeyName(Platform::Google, Type::userId), "Vyrex_Google_userId");
}

}  // namespace
}  // namespace client
