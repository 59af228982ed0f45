/*
 * Opens the SDK's pages on a fake phone, answers them as a player would, and checks the WebState
 * that the calls end with. The show calls return tasks: Play runs one and presses the named
 * button, while Finish runs one that should end with nothing pressed. The fake library lists the
 * pages it was asked for, so a test can read addresses afterwards, or count pages to prove that
 * none was opened. The service's answers can be refused or replaced to reach the rarer paths.
 */
#include "platform_sdk/web_view/web_view.h"

#include <gmock/gmock.h>

#include "platform_sdk/core/urls.h"
#include "platform_sdk/platform_app.h"

namespace client {
namespace {

using testing::EndsWith;
using testing::HasSubstr;
using testing::Not;
using vyrex::WebState;

struct Browsing : PhoneApp {
  Browsing() { device.showsWelcomePages = true; }
  VyrexWebViewWrapper& pages = Managers::VyrexWebView();
  // Needs a page to have been opened before, as back() of an empty container is undefined.
  const platform::FakeLibrary::Page& LastPage() { return device.library.Pages().back(); }
};

TEST(WebViewTest, PagesAreFilledForThePlayer) {
  Browsing run;
  auto& urls = vyrex::VyrexURLS::Current();
  urls.originalNoticeURL = "https://n/{lang}/{os}";
  urls.originalLimitLoseURL = "https://l/{pid}/{gamename}";
  urls.originalUPPTestURL = "https://u/{pid}/{gamecode}/{platform}";
  run.pages.SetWebViewLocale(vyrex::WebViewLocaleCode::zh_TW);
  EXPECT_THAT(run.device.library.calls, testing::Contains("SetLanguage zh-rTW"));
  // Closes the page first and reads its address afterwards, which works because the library still
  // lists a closed page.
  auto address = [&](Task<WebState> showing) {
    EXPECT_EQ(run.Play(std::move(showing), "Close the page"), WebState::Close);
    return run.LastPage().url;
  };
  // The same locale is written in two ways: zh-tw in an address, zh-rTW for the library's
  // SetLanguage.
  EXPECT_EQ(address(run.pages.ShowNotice({})), "https://n/zh-tw/AOS");
  EXPECT_EQ(run.LastPage().settingsJson,
            R"({"SetShowDim":false,"SetShowControlPanel":false,"SetNotShowToday":false,)"
            R"("SetFloatingBack":false,"SetShowTitleBar":false,"SetClose":true})");
  EXPECT_EQ(address(run.pages.ShowLimitLoss(2002, "P", {})), "https://l/P/Blackjack");
  EXPECT_EQ(address(run.pages.ShowUPPTest("P", 2002, {})), "https://u/P/2002/upp-mobile");
  EXPECT_THAT(address(run.pages.ShowVIPCustomerInquiry("P", {})),
              EndsWith("vipCustomerinquiryurl?pid=P"));
  EXPECT_THAT(
      address(run.pages.ShowWebViewCertification(vyrex::CertificationCallType::CertOnly, "P", {})),
      EndsWith("&CallType=certonly"));
}

TEST(WebViewTest, PageThatCannotOpenFails) {
  PlatformApp run;
  VyrexWebViewWrapper& pages = Managers::VyrexWebView();
  EXPECT_EQ(run.Finish(pages.ShowNotice({})), WebState::Fail) << "before the start";
  run.Start();
  EXPECT_EQ(run.Finish(pages.ShowTermsInfo({})), WebState::Fail) << "nobody is signed in";
  EXPECT_EQ(run.Finish(pages.ShowLimitLoss(2001, "", {})), WebState::Fail);
  EXPECT_TRUE(run.app.TookError("PID not found"));
  EXPECT_TRUE(run.phone.library.Pages().empty());
}

TEST(WebViewTest, TermsAreAskedForUntilAgreedAndMigrated) {
  Browsing run;
  // Closing is no agreement, so the next call shows the terms again.
  EXPECT_EQ(run.Play(run.pages.ShowTermsInfo({}), "Close the page"), WebState::Close);
  EXPECT_EQ(run.Play(run.pages.ShowTermsInfo({}), "Agree to all"), WebState::Success);
  EXPECT_TRUE(run.service.accounts[0].terms["nightPushAgreement"]);

  // With the migration refused, the page comes back even for a player who has agreed, and his new
  // choice replaces the old one.
  run.service.Refuse("/TermsMigration", 1001, "no", 1);
  EXPECT_EQ(run.Play(run.pages.ShowTermsInfo({}), "Agree to what is required"), WebState::Success);
  EXPECT_FALSE(run.service.accounts[0].terms["nightPushAgreement"]);

  EXPECT_EQ(run.Finish(run.pages.ShowTermsInfo({})), WebState::Close);
  // Without this mark, which is kept under the pid, the service is asked about the migration again
  // and gives the altered answer below.
  Preferences::Delete("VyrexTermsMigration" + vyrex::Vyrex::Instance().UserInfo->pid);
  run.service.Disturb("/TermsMigration", [](auto& answer) { answer = {.body = "OK"}; });
  EXPECT_EQ(run.Finish(run.pages.ShowTermsInfo({})), WebState::Close) << "any success is one";
  // Three pages for five calls: closed, agreed to all, agreed to what is required. The last two
  // calls opened none.
  EXPECT_EQ(run.device.library.Pages().size(), 3u);
}

TEST(WebViewTest, PermissionNoticeComesUntilItIsClosed) {
  Browsing run;
  run.device.library.onPage = [&](auto& page) {
    // The first page answers 42, which is no known state and leaves the notice due; the second
    // answers 1, which is Close, so the third call opens nothing.
    bool isFirst = run.device.library.Pages().size() == 1;
    run.device.library.AnswerPage(page.number, {{"WebViewState", isFirst ? "42" : "1"}});
  };
  for (WebState expected : {WebState::Unknown, WebState::Close, WebState::Close})
    EXPECT_EQ(run.Finish(run.pages.ShowAccessAuthority()), expected);
  EXPECT_EQ(run.device.library.Pages().size(), 2u);
}

TEST(WebViewTest, OnlyTheLastPromotionPageEndsTheCall) {
  Browsing run;
  EXPECT_EQ(run.Finish(run.pages.ShowPromotion({})), WebState::Close) << "there are none";
  run.service.Disturb("/ContentData", [](auto& answer) {
    answer.body = R"([{"url":"https://first"},{"url":"https://second"}])";
  });
  for (int chain = 0; chain < 2; ++chain) {
    RoutineHandle showing = Forget(run.pages.ShowPromotion({}));
    run.app.Do("expect https://first");
    run.app.Do("press Close the page");
    run.app.Do("expect https://second");
    EXPECT_TRUE(showing.IsRunning());
    run.app.Do("press Close the page");
    EXPECT_TRUE(run.app.Until([&] { return !showing.IsRunning(); }));
  }
}

TEST(WebViewTest, NothingBreaksOutOfTheFormsScript) {
  // The values hold what could upset the page: a quote, a closing script tag, a backslash, a line
  // break, and the words inputMethod and {inputs}, which must come through as plain text.
  std::string page = vyrex::WebView::GetVyrexHTML("https://a/\"inputMethod</script>", "Post",
                                                  {{"k\\", "{inputs}\n"}, {"b", "c"}});
  // The less-than sign is escaped because an HTML parser ends a script at its closing tag even
  // inside a string.
  EXPECT_THAT(page, HasSubstr(R"(form.action = "https://a/\"inputMethod\u003c/script>")"));
  EXPECT_THAT(page, HasSubstr(R"(elem0.name = "k\\")"));
  EXPECT_THAT(page, HasSubstr(R"(elem0.value = "{inputs}\n")"));
  EXPECT_LT(page.find("appendChild(elem1)"), page.find("document.body.appendChild(form)"));
}

TEST(WebViewTest, SignInOnAPage) {
  Browsing run;
  std::string guest = run.auth.GetPID();
  EXPECT_THROW(run.Play(run.auth.Login(vyrex::AuthPlatform::Apple), "Close the page"),
               VyrexException::Auth::AuthLoginException);
  run.Play(run.auth.Login(vyrex::AuthPlatform::Apple), "Sign in");
  EXPECT_NE(run.auth.GetPID(), guest);
  EXPECT_TRUE(run.auth.ContainsProvider(vyrex::AuthPlatform::Apple));
  EXPECT_THAT(run.log, Not(HasSubstr("practice-sign-in")));
}

}  // namespace
}  // namespace client
