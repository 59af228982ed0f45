// What a broken or hostile operator can send.
#include "app/data/banner.h"
#include "app/hub/my_info.h"
#include "app/popups/popup.h"
#include "app/texts/time.h"
#include "engine/content/assets.h"
#include "engine/io/http.h"
#include "engine/text/datetime.h"
#include "engine/text/json.h"
#include "engine/text/printable.h"
#include "net/broadcaster.h"
#include "net/net_app.h"
#include "protocol/Kavrin/Lobby/ServerNotice_Ntf.h"
#include "startup/start_app.h"

namespace client {
namespace {

TEST(HostileOperator, ABundleThatDoesNotArriveEndsInAPopup) {
  constexpr void (*faults[])(HttpServer::Answer&) = {
      [](HttpServer::Answer& answer) { answer.status = 404; },
      [](HttpServer::Answer& answer) { answer.body.resize(answer.body.size() / 2); }};
  for (auto fault : faults) {
    StartApp start;
    start.content.Disturb("zuzadudorur/sounds", fault);
    start.SignIn();
    ASSERT_TRUE(start.Sees("TEXT_ABM_ASSETBUNDLE_DOWNLOAD_FAIL_1"));
    start.app.Run(20);
    EXPECT_TRUE(start.IsIn("Scene_Login"));
    EXPECT_FALSE(start.app->IsQuitting());
  }
}

TEST(HostileOperator, ControlCharactersDontReachTheTerminal) {
  constexpr std::pair<std::string_view, std::string_view> cases[] = {
      {"\x1b[2J", "\uFFFD[2J"},   {"a\u009Bb", "a\uFFFDb"}, {"\x9b", "\uFFFD"},
      {"\r\x7f", "\uFFFD\uFFFD"}, {"a\u202Eb", "a\uFFFDb"}, {"점검\n\t중", "점검\n\t중"}};
  for (auto [sent, shown] : cases) EXPECT_EQ(text::Printable(sent), shown);

  StartApp start;
  Managers::Popup().ShowAlramPopup("Notice\u009B2J");
  ASSERT_TRUE(start.app.Sees("Notice"));
  EXPECT_EQ(start.app.ScreenInWords().find("\u009B"), std::string::npos);
}

TEST(HostileOperator, ListsThatWouldFillTheMemoryAreRefused) {
  auto listOf = [](std::string_view item, int count) {
    std::string list = "[";
    while (--count > 0) list.append(item).append(",");
    return list.append(item).append("]");
  };
  EXPECT_THROW(Json::Parse(listOf("0", 200'000)), JsonError);
  EXPECT_THROW(ReadRecord<std::vector<ZoneData>>(listOf("{}", 90'000)), JsonError);
  EXPECT_EQ(ReadRecord<std::vector<ZoneData>>(listOf("{}", 100)).size(), 100u);
}

TEST(HostileOperator, DownloadsAreLimitedAloneAndTogether) {
  StartApp start;
  start.content.pages["/long"] = std::string(Http::kMaxBundleBytes - 1, ' ');
  auto failures = [&](int count, HttpRequest request) {
    request.url = start.content.Url() + "/long";
    std::vector<HttpCall> calls;
    while (count-- > 0) calls.push_back(Http::Send(request));
    start.app.Until([&] { return std::ranges::all_of(calls, &HttpCall::IsDone); });
    return std::ranges::count(calls, HttpFailure::Data, [](auto& c) { return c.Answer().failure; });
  };
  EXPECT_EQ(failures(1, {}), 1);
  EXPECT_GT(failures(4, {.maxBytes = Http::kMaxBundleBytes}), 0);
  EXPECT_EQ(failures(1, {.maxBytes = Http::kMaxBundleBytes}), 0);
}

TEST(HostileOperator, ABundleCannotKeepItsBytesInMemoryAsItsName) {
  TestApp app;
  EXPECT_TRUE(AssetBundle::Open(AssetBundle::MakeFile("zuzadudorur/sounds")));
  EXPECT_FALSE(AssetBundle::Open(AssetBundle::MakeFile(std::string(1 << 20, 'x'))));
}

TEST(HostileOperator, HeadersAreLimited) {
  StartApp start;
  start.content.pages["/headers"] = "text";
  start.content.Disturb("/headers", [](auto& answer) { answer.headers.assign(5000, {"a", "b"}); });
  HttpCall call = Http::Send({.url = start.content.Url() + "/headers"});
  ASSERT_TRUE(start.app.Until([&] { return call.IsDone(); }));
  EXPECT_EQ(call.Answer().failure, HttpFailure::Data);
}

TEST(HostileOperator, AFloodWaitsInTheSocketWhileTheQueueIsFull) {
  NetApp app;
  ASSERT_TRUE(app.ConnectLobby());
  int arrived = 0;
  NetworkBroadcaster::On<Kavrin::Lobby::ServerNotice_Ntf>().Add([&](auto) { ++arrived; });
  Kavrin::Lobby::ServerNotice_Ntf notice;
  notice.strChat.key.assign(100'000, 'x');
  app.lobby.dontDispatchMsg = true;
  for (int i = 0; i < 300; ++i) app.op.lobby.Push(notice);
  app.Step(30);
  app.lobby.dontDispatchMsg = false;
  app.Step();
  EXPECT_LT(arrived, 100);
  EXPECT_TRUE(app.Until([&] { return arrived == 300; }));
}

TEST(HostileOperator, ExtremeNumbersDontOverflow) {
  StartApp start;
  for (int64_t now : {INT64_MIN, INT64_MAX}) {
    Utils::Time::SetServerTime(now);
    start.app.Run(2);
    EXPECT_EQ(Utils::Time::GetNowTimeFromServer() > 0, now > 0);
    EXPECT_GE(Utils::Time::GetRemainTimeByServerTime(INT64_MAX), -3);
    EXPECT_LE(Utils::Time::GetRemainTimeByServerTime(INT64_MIN), 0);
  }
  BannerData always;
  always.Info.startDate = INT64_MIN;
  always.Info.endDate = INT64_MAX;
  EXPECT_TRUE(always.IsCheckBannerPeriod());
  MyInfo::Instance().SetCrystal(INT32_MAX, INT32_MAX);
  EXPECT_EQ(MyInfo::Instance().Crystal(), INT32_MAX);
  MyInfo::Instance().userInfo_client.coin = MyInfo::Instance().userInfo_client.goldBank = INT64_MAX;
  EXPECT_EQ(MyInfo::Instance().TotalCoin(), INT64_MAX);
}

}  // namespace
}  // namespace client
