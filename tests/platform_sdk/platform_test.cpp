/*
 * Checks the start of the platform, its addresses, locale, result codes, terms, promotion pages,
 * answers of the native library and game logs. The practice service normally answers properly;
 * Disturb changes its answers for an address, for a number of times or until DisturbNothing is
 * called, and the tests then look at the result, the requests sent and the log. Tests that need a
 * player use SignedIn, the others start the platform themselves or not at all. Answers of the
 * library travel by number: a receiver is registered, gets a number, and is called with what was
 * answered to that number.
 */
#include <gmock/gmock.h>

#include "engine/io/preferences.h"
#include "engine/platform/device.h"
#include "platform_sdk/core/game_object.h"
#include "platform_sdk/core/locale.h"
#include "platform_sdk/core/log.h"
#include "platform_sdk/core/urls.h"
#include "platform_sdk/core/util.h"
#include "platform_sdk/platform_app.h"

namespace client {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;
using vyrex::TermsType;

TEST(PlatformStartTest, TheListOfAddressesIsAskedForFiveTimes) {
  PlatformApp run;
  auto fail = [&](int times) {
    // Forgets the requests of an earlier start, so that the size checked below counts one start
    // only.
    run.service.requested.clear();
    run.service.Disturb(
        "/Urlist", [](auto& answer) { answer = {.status = 503, .body = "down"}; }, times);
  };
  // All five tries fail here, and the exception carries the last answer's body. With four
  // failures, further down, the fifth try gets the proper list and the start succeeds.
  fail(5);
  try {
    run.Start();
    // Reached only if Start returns without throwing, which would otherwise pass unnoticed.
    ADD_FAILURE();
  } catch (const VyrexException::Auth::InitializeException& error) {
    EXPECT_EQ(error.Result->detailCode, 4);
    EXPECT_EQ(error.Result->message, "down");
  }
  EXPECT_EQ(run.service.requested.size(), 5u);
  EXPECT_FALSE(run.auth.IsInitialized());
  fail(4);
  EXPECT_TRUE(run.Start()->IsSuccess()) << "a second start has as many tries";
  EXPECT_TRUE(run.auth.IsInitialized());

  // A list that arrives but holds no addresses is final. Only one answer is spoiled, so a second
  // try would have succeeded and nothing would be thrown.
  run.service.Disturb("/Urlist", [](auto& answer) { answer.body = "[]"; }, 1);
  EXPECT_THROW(run.Start(), VyrexException::Auth::InitializeException);
  run.service.Disturb("/CountryInfo", [](auto& answer) { answer.cutAt = 3; });
  EXPECT_TRUE(run.Start()->IsSuccess()) << "where the caller is does not matter";
}

TEST(PlatformStartTest, PagesAreKnownToTheLibrary) {
  PlatformApp run;
  // The addresses are set before Start, since they are what the start hands to the library.
  run.service.endpoints.Set("customerserviceurl", "https://c/{lang}")
      .Set("limitLoseURL", "https://l/{pid}/{gamename}/{titleid}")
      .Set("vantryURL", "https://v/");
  run.Start();
  auto& urls = vyrex::VyrexURLS::Current();
  EXPECT_THAT(urls.VanTryWebLoginURL, testing::EndsWith("/pages/vantry?client_id=practice"));
  auto& calls = run.phone.library.calls;
  // Returns a copy of the calls made by this update alone, so each expectation also proves that no
  // other page was touched.
  auto updated = [&](auto update) {
    calls.clear();
    update();
    return calls;
  };
  EXPECT_THAT(updated([&] { urls.UpdateCustomerServiceURL(""); }),
              ElementsAre("SetURL 8 https://c/en-us"));
  // The id is escaped, "&" to %26 and "=" to %3D, so it stays one value and cannot add a parameter
  // of its own.
  EXPECT_THAT(updated([&] { urls.UpdateCustomerServiceURL("P&x=1"); }),
              ElementsAre("SetURL 8 https://c/en-us?pid=P%26x%3D1"));
  EXPECT_THAT(updated([&] { urls.UpdateLimitLoseURL("7 poker", "P"); }),
              ElementsAre("SetURL 6 https://l/P/7%20poker/ZZDR1"));
  // One update sets two pages, which differ only in the CallType at the end.
  EXPECT_THAT(
      updated([&] { urls.UpdateCertificationForCertOnlyURL("P"); }),
      ElementsAre("SetURL 2 https://v/Cert/VyrexCert?Pid=P&TitleID=ZZDR1",
                  "SetURL 14 https://v/Cert/VyrexCert?Pid=P&TitleID=ZZDR1&CallType=certonly"));
}

TEST(PlatformStartTest, LocaleOfTheDevice) {
  TestApp app;
  // Hong Kong is mapped to zh-TW while Singapore keeps its own code. An unsupported language and a
  // missing country both fall back to ko-KR, even where the other half, such as "US" or "en", is
  // known.
  struct {
    const char *language, *country, *expected;
  } cases[] = {{"ko", "KR", "ko-KR"}, {"en", "US", "en-US"}, {"zh", "HK", "zh-TW"},
               {"zh", "SG", "zh-SG"}, {"iw", "US", "ko-KR"}, {"en", "", "ko-KR"}};
  for (auto& each : cases) {
    Device::Current().language = each.language;
    Device::Current().country = each.country;
    vyrex::Locale::Current().Get2LetterISOCodeFromSystemLanguage();
    EXPECT_EQ(vyrex::Locale::Current().GetLocaleCode(), each.expected) << each.language;
  }
}

TEST(PlatformResultTest, CodesWithoutTheirArea) {
  using vyrex::DetailCode;
  // The area in front is dropped before the code is looked up. 100000 has nothing behind its area
  // and so reads as Success even though it was made with Fail, and a number without an entry
  // becomes Unknown.
  auto code = [](int detail) { return vyrex::Result::Fail(detail, "").GetErrorCode(); };
  EXPECT_EQ(code(604017), DetailCode::IAPPurchaseCancel);
  EXPECT_EQ(code(123456), DetailCode::Unknown);
  EXPECT_EQ(code(100000), DetailCode::Success);
  EXPECT_EQ(code(-1202), DetailCode::NotAvailableWithdrawalAccount);
}

// A guest signed in on the scriptable phone. The library stays the fake one, unlike in PhoneApp,
// so tests can set its values and answer its pages. The push token is set before the start and is
// later sent along with the terms.
struct SignedIn : PlatformApp {
  SignedIn() {
    phone.library.pushToken = "push-token";
    Start();
    Finish(auth.Login(vyrex::AuthPlatform::Device));
  }
};

TEST(PlatformTermsTest, ConsentsAreKeptByThePlatform) {
  SignedIn run;
  using vyrex::Util;
  EXPECT_TRUE(run.Finish(Util::UpdateTermsInfo(
                             {{TermsType::pushAgreement, true}, {TermsType::smsAgreement, false}}))
                  .IsSuccess());
  auto all = run.Finish(Util::GetTermsInfoAll());
  EXPECT_TRUE(all.DicTermsInfo[TermsType::pushAgreement]);
  // Read with at() because operator[] would create a missing entry as false and hide that the
  // refusal was not kept.
  EXPECT_FALSE(all.DicTermsInfo.at(TermsType::smsAgreement));
  EXPECT_EQ(run.Finish(Util::GetTermsInfo(TermsType::smsAgreement)).DicTermsInfo.size(), 1u);
  // The kind of terms is part of the address; the body names only the device.
  Json sent = Json::Parse(run.Sent("/DeviceTermsInfo/smsAgreement").body);
  EXPECT_EQ(sent.Write(), R"({"deviceToken":"push-token","platform":"0"})");

  // An error code the platform knows gets its own number, an unknown one gets 100001, and an
  // answer of the wrong shape gets 100003. An empty body is no error here: 100000 is the code
  // without a detail.
  struct {
    const char* answer;
    int code;
  } cases[] = {{R"({"error":{"code":"NotFound","message":"m"}})", 104021},
               {R"({"error":{"code":"-9999"}})", 90001},
               {R"({"error":{"code":"what"}})", 100001},
               {R"({"pushAgreement":"yes"})", 100003},
               {"<html>", 100003},
               {"", 100000}};
  for (auto& each : cases) {
    // The previous case set its answer without a limit, so it has to be taken away before the next
    // one is set.
    run.service.DisturbNothing();
    run.service.Disturb("/DeviceTermsInfo", [&](auto& answer) { answer = {.body = each.answer}; });
    EXPECT_EQ(run.Finish(Util::GetTermsInfoAll()).detailCode, each.code) << each.answer;
  }
}

TEST(PlatformPromotionTest, PagesOfTheLanguage) {
  SignedIn run;
  using vyrex::WebViewLocaleCode;
  auto pages = [&](const char* answer, WebViewLocaleCode locale = WebViewLocaleCode::ko_KR) {
    run.service.DisturbNothing();
    run.service.Disturb("/ContentData", [=](auto& reply) { reply = {.body = answer}; });
    return run.Finish(vyrex::Util::GetPromotionURL(locale, "id"));
  };
  // The title contains the word "error" in a valid answer, so failure has to be recognized by the
  // structure and not by searching the text.
  auto found = pages(R"([{"title":"No error","priority":2,"url":"u"}])", WebViewLocaleCode::zh_TW);
  ASSERT_TRUE(found);
  EXPECT_EQ(found->at(0).title, "No error");
  auto& headers = run.Sent("/ContentData").headers;
  EXPECT_THAT(headers, testing::Contains(testing::Pair("X-Vyrex-Language", "zh-tw")));
  EXPECT_THAT(headers, testing::Contains(testing::Pair("X-Vyrex-Country", "tw")));
  // An empty list is an answer with no pages, which is different from the failures below that give
  // no list at all.
  EXPECT_TRUE(pages("[]")->empty());
  for (const char* none : {"{}", "", "<html>", R"({"error":{"code":1}})", R"([{"priority":"x"}])"})
    EXPECT_FALSE(pages(none)) << none;
}

TEST(PlatformLibraryTest, AnswersReachWhoeverAsked) {
  SignedIn run;
  std::vector<std::string> heard;
  int number = vyrex::VyrexNativeCallBackManager::Current().AddReturnMessage(
      [&](const vyrex::VyrexNativeCallBack& answer) {
        heard.push_back(answer.GetString("WebViewState"));
      });
  auto answer = [&](platform::Properties values) {
    run.phone.library.AnswerPage(number, std::move(values));
    run.app.Run(1);
    // Empties the list while returning it, so each answer is judged without the entries of earlier
    // ones.
    return std::exchange(heard, {});
  };
  EXPECT_THAT(answer({{"WebViewState", "1"}, {"WebLocation", "Notice"}}), ElementsAre("1"));
  run.log.clear();
  // An answer from the terms page is more than passed on: the consent is saved at the service
  // first, and the receiver hears "3" only when that worked.
  platform::Properties agreed{{"WebViewState", "3"},
                              {"WebLocation", "xTermsInfo"},
                              {"AccessToken", "hidden"},
                              {"pushAgreement", "true"}};
  EXPECT_THAT(answer(agreed), ElementsAre("3"));
  EXPECT_TRUE(run.service.accounts[0].terms["pushAgreement"]);
  EXPECT_TRUE(vyrex::Util::IsTermsAgree());
  // Neither the access token nor the values of the answer may be written to the log.
  EXPECT_THAT(run.log, Not(HasSubstr("hidden")));
  EXPECT_THAT(run.log, Not(HasSubstr("\"true\"")));

  // Takes back the consent of the successful round, so that the last check shows that the failed
  // rounds did not set it again.
  vyrex::Util::RemoveTermsAgree();
  run.service.Refuse("/DeviceTerms", -9999, "no");
  EXPECT_THAT(answer(agreed), ElementsAre("2")) << "not saved, not agreed";
  run.service.DisturbNothing();
  run.service.Disturb("/DeviceTerms", [](auto& answer) {
    answer = {.status = 403, .body = R"({"message":"Forbidden"})"};
  });
  EXPECT_THAT(answer(agreed), ElementsAre("2")) << "a gateway has saved nothing";
  EXPECT_FALSE(vyrex::Util::IsTermsAgree());
}

TEST(PlatformLibraryTest, OrdersAreAskedForThreeTimes) {
  PlatformApp run;
  std::vector<std::string> heard;
  int number = vyrex::VyrexNativeCallBackManager::Current().AddReturnMessage(
      [&](const vyrex::VyrexNativeCallBack& answer) {
        heard.push_back(answer.GetString("WebViewState") + answer.GetString("OptString"));
      });
  // The answers are used up in the order they were added: failures - 1 times status 500, once a
  // page that is not JSON, then the order. With 2 the third request gets "-17" and reports "4".
  // With 3 all three requests are spent and "2" is reported without an order.
  auto ask = [&](int failures) {
    run.service.DisturbNothing();
    run.service.Disturb("/order", [](auto& answer) { answer.status = 500; }, failures - 1);
    run.service.Disturb("/order", [](auto& answer) { answer = {.body = "<html>"}; }, 1);
    run.service.Disturb("/order",
                        [](auto& answer) { answer = {.body = R"({"info":{"orderId":"-17"}})"}; });
    vyrex::VyrexGameObject::Instance().VPLWebPolling(run.service.Url() + "/order", number);
    run.app.Until([&] { return !heard.empty(); });
    return std::exchange(heard, {});
  };
  EXPECT_THAT(ask(2), ElementsAre("4-17"));
  EXPECT_THAT(ask(3), ElementsAre("2"));
}

TEST(PlatformLogTest, RecordsGoOneAfterAnother) {
  PlatformApp run;
  bool called = false;
  auto send = [&](const char* id) {
    return vyrex::Log::SendGameLog(id, "1", Json::Object({{"n", 5}}));
  };
  send("early");
  // Set before the start, because the records sent afterwards are expected to contain it.
  run.phone.library.advertisingId = "ad-id";
  run.Start();
  run.app.Run(1);
  run.service.records.clear();
  run.service.Disturb(
      "/log/game",
      [&](auto& answer) {
        EXPECT_FALSE(std::exchange(called, true)) << "the first is not answered yet";
        answer.delay = 1;
      },
      1);
  auto first = send("a"), second = send("b");
  ASSERT_TRUE(run.app.Until([&] { return first.IsDone(); }));
  // The first record is answered, yet the second is still held back 0.4 later: a pause follows
  // each answer.
  run.app.Run(0.4);
  EXPECT_FALSE(second.IsDone()) << "no server shall take it for a flood";
  ASSERT_TRUE(run.app.Until([&] { return second.IsDone(); }));
  ASSERT_EQ(run.service.records.size(), 2u);
  EXPECT_EQ(run.service.records[0]["I_LogId"].Text(), "a") << "as it was when it was sent";
  EXPECT_EQ(run.service.records[1]["I_LogId"].Text(), "b");
  // The details are sent as JSON text within a field, not as a nested object.
  EXPECT_EQ(run.service.records[1]["I_LogDes"].Text(), R"({"n":5})");
  EXPECT_EQ(run.service.records[1]["I_PlatformADID"].Text(), "ad-id");
  EXPECT_EQ(run.service.records[1].Size(), 23u);
  EXPECT_THAT(run.log, Not(HasSubstr("ad-id")));
  EXPECT_THAT(run.log, Not(HasSubstr("early")));

  // Success is decided by the "success" field. Without it the result is Fail with the same detail
  // code, and only a body that cannot be parsed changes the code to 700003.
  auto codeOf = [&](const char* body) {
    run.service.DisturbNothing();
    run.service.Disturb("/log/game", [&](auto& answer) { answer.body = body; });
    return run.Finish(send("c").Wait()).ToString();
  };
  EXPECT_THAT(codeOf(R"({"success":true})"), HasSubstr(":: Success DetailCode :: 700002"));
  EXPECT_THAT(codeOf("{}"), HasSubstr(":: Fail DetailCode :: 700002"));
  EXPECT_THAT(codeOf("OK"), HasSubstr(":: Fail DetailCode :: 700003 Message :: e: "));
}

}  // namespace
}  // namespace client
