/*
 * Drives chat, rewarded ads, the profile picture and deep links against a practice service and a
 * fake phone. Calls that return a task go through run.Finish, which steps frames until the answer
 * is there and rethrows what the call throws. Callbacks fill local variables by reference, and
 * these are compared after frames have been stepped. Chat and ads are reached through static
 * functions, so the calls in a test build on each other and their order matters.
 */
#include <gmock/gmock.h>

#include "app/base/settings.h"
#include "engine/io/files.h"
#include "engine/ui/text.h"
#include "platform_sdk/chat/chat.h"
#include "platform_sdk/core/http.h"
#include "platform_sdk/kits/ads.h"
#include "platform_sdk/kits/deep_link.h"
#include "platform_sdk/kits/profile.h"
#include "platform_sdk/platform_app.h"

namespace client {
namespace {

using testing::ElementsAre;
using vyrex::Ads;
using vyrex::VyrexChat;

TEST(ChatTest, MessagesGoThroughTheHubAndStayInTheirGroup) {
  PhoneApp run;
  // The Pid doubles as the nickname, which is why the partner's nickname can be compared with
  // "Bob" further down.
  auto join = [&](const char* pid) {
    return run.Finish(VyrexChat::ChatUserSync(Json::Object({{"Pid", pid}, {"NickName", pid}})));
  };
  EXPECT_EQ(join(""), "");
  std::string ann = join("Ann"), bob = join("Bob");
  // One list for all handlers keeps the order across the different kinds of events. It is captured
  // by reference, so it has to outlive the connection.
  std::vector<std::string> heard;
  VyrexChat::Init(ann,
                  {.onConnected = [&] { heard.push_back("connected"); },
                   .onClosed = [&] { heard.push_back("closed"); },
                   .onCallerReceivedMessage =
                       [&](auto sent) { heard.push_back(sent.GroupType + sent.Message); },
                   .onChatConnectedChange = [&](bool on) { heard.push_back(on ? "on" : "off"); },
                   .onChatError = [&](auto error) { heard.push_back(error.ResultMsg); }});
  VyrexChat::Connect();
  VyrexChat::OpenChat();
  // An empty message leaves no entry in the list, neither a message nor an error, whereas the
  // unknown receiver two lines below yields "SendMessage failed".
  VyrexChat::SendMessage("Bob", "");
  VyrexChat::SendMessage("Bob", "hello");
  VyrexChat::SendMessage("nobody", "hello");
  VyrexChat::SendFullGroupMessage("all");
  VyrexChat::Release();
  run.app.Step();
  // Each message entry is the group type followed by the text: "SC" + "hello" for the one sent to
  // Bob, "FC" + "all" for the one to the full group. Both must come before "closed", although no
  // frame was stepped between Connect and Release.
  EXPECT_THAT(heard,
              ElementsAre("connected", "on", "SChello", "SendMessage failed", "FCall", "closed"));
  EXPECT_EQ(VyrexChat::State(), platform::HubState::Closed);

  vyrex::GroupInfo group(run.Finish(VyrexChat::GetGroupKeyByPid("Bob")));
  EXPECT_FALSE(group.IsFullChatGroup());
  auto detail = run.Finish(VyrexChat::GetGroupDetail(group.GroupKey)).ResultModel;
  EXPECT_EQ(detail.PartnerInfo.PartnerNickName, "Bob");
  EXPECT_EQ(detail.MessageList.at(0).Contents, "hello");
  EXPECT_EQ(run.Finish(VyrexChat::GetPrevFullGroupMessage()).ResultModel.at(0).Contents, "all");
  // Bob's key is passed to read the list from his side, where the message from Ann is still new.
  EXPECT_TRUE(run.Finish(VyrexChat::GetMyGroupList(bob)).ResultModel.at(0).IsNewMessage);
  EXPECT_EQ(run.Finish(VyrexChat::SetGroupRemove(group.GroupKey)).ResultNo, 1);
  EXPECT_TRUE(run.Finish(VyrexChat::GetMyGroupList()).ResultModel.empty());

  // An unknown key and a failed gateway give different numbers, -9998 and -9999, and neither of
  // them throws.
  EXPECT_EQ(run.Finish(VyrexChat::GetMyGroupList("stolen")).ResultNo, -9998);
  run.service.Disturb("/GetMyGroupList", [](auto& answer) { answer = {.status = 502}; });
  EXPECT_EQ(run.Finish(VyrexChat::GetMyGroupList()).ResultNo, -9999);
  // The key must not show up in the log. An empty key would be found at position 0, so this also
  // fails if joining gave none.
  EXPECT_EQ(run.log.find(ann), run.log.npos);
}

// The first connection is released and the second begun without a frame in between, so whatever
// the first still has to finish happens while the second is already current.
TEST(ChatTest, EndOfAnOldConnectionLeavesTheNewOne) {
  PlatformApp run;
  VyrexChat::Init("old", {});
  VyrexChat::Release();
  VyrexChat::Init("new", {});
  VyrexChat::Connect();
  run.app.Step();
  EXPECT_EQ(VyrexChat::State(), platform::HubState::Connected);

  platform::FakeHub& hub = *run.phone.hubs->back();
  // Once negotiation has given a token, requests carry that one and not the key passed to Init.
  hub.negotiatedToken = "negotiated";
  std::map<std::string, std::string> headers;
  hub.PrepareRequest(headers);
  EXPECT_EQ(headers["Authorization"], "Bearer negotiated");
}

TEST(AdsTest, VideoIsLoadedWatchedAndRewarded) {
  PhoneApp run;
  // Being constexpr, it can be used in the lambda given to Until without a capture.
  constexpr auto kNetwork = vyrex::AdsPlatform::AdMob;
  std::vector<Ads::AdShowState> states;
  auto show = [&] {
    Ads::ShowRewardedAds(kNetwork, [&](auto state, auto) { states.push_back(state); });
  };
  // Nothing is initialized or loaded yet, so this call accounts for the leading ContentFailed in
  // the list of states.
  show();
  Ads::Initialize(kNetwork);
  Ads::LoadRewardedAds(kNetwork, "publisher/unit", [](auto, auto) {});
  ASSERT_TRUE(run.app.Until([] { return Ads::CanShowRewardedAds(kNetwork); }));
  EXPECT_EQ(Json::Parse(run.Sent("/AdMob/Token").body)["storeOption"].Text(), "100");
  show();
  run.app.Do("press Watch to the end");
  using enum Ads::AdShowState;
  EXPECT_THAT(states, ElementsAre(ContentFailed, ContentOpened, Reward, ContentClosed));

  // The unit is the part after the first slash: "a/b/c" gives "b". A text without a slash is
  // refused with an error and no value.
  EXPECT_EQ(run.Finish(Ads::GetAdRewardInfo("a/b/c")).value->adUnit, "b");
  EXPECT_TRUE(run.Finish(Ads::GetUserAdInfo("a/b")).value->AdAvailable);
  auto refused = run.Finish(Ads::GetAdRewardInfo("no unit"));
  EXPECT_FALSE(refused.value);
  EXPECT_THAT(refused.error, testing::HasSubstr("8009"));
}

TEST(ProfilePictureTest, UploadDeletesOnlyTheTemporaryCopy) {
  PhoneApp run;
  auto upload = [&](const std::string& path) {
    run.device.library.pickedPicture = path;
    Completion<vyrex::ProfileResult> result;
    // The handler holds a copy of result, so copies have to share one answer for Wait to end.
    vyrex::Profile::SetProfileImage([result](const auto& uploaded) { result.Set(uploaded); });
    return run.Finish(result.Wait());
  };
  auto none = run.Finish(vyrex::Profile::LoadProfileURL());
  EXPECT_TRUE(none.IsSuccess() && none.profileURL.empty());

  std::string temporary = vyrex::BaseProfile::TemporaryFolder();
  // The path of the original begins with the temporary folder but leads out of it through "..".
  // Comparing only the beginning of the path would delete the player's own picture.
  std::string copy = temporary + "/me.jpeg", original = temporary + "/../me.png";
  EXPECT_EQ(upload(copy).message, "file not found");
  // One byte more than ten million is refused.
  files::Write(copy, std::string(10'000'001, 'x'));
  EXPECT_EQ(upload(copy).message, "file size over");
  files::Write(copy, "first");
  files::Write(original, "second");
  EXPECT_TRUE(upload(copy).IsSuccess());
  EXPECT_FALSE(files::Exists(copy));
  std::string url = upload(original).profileURL;
  EXPECT_TRUE(files::Exists(original));

  EXPECT_EQ(run.Finish(vyrex::Profile::LoadProfileURL()).profileURL, url);
  EXPECT_EQ(run.Finish(vyrex::VyrexHttp::MakeApiCallForText({.url = url})), "second");
}

TEST(ProfilePictureTest, ScalingBlendsNeighbours) {
  TestApp app;
  Ref<Texture> source = MakeAsset<Texture>("two pixels");
  source->width = 2;
  source->height = 1;
  source->pixels = {0, 0, 0, 255, 100, 200, 0, 255};
  // Target pixel x reads the source at x * 2 / 4, so at 0, 0.5, 1 and 1.5. The second is halfway
  // between the two pixels, (0 + 100) / 2 = 50 and (0 + 200) / 2 = 100. The last has no right
  // neighbour and repeats the edge pixel.
  EXPECT_THAT(vyrex::WindowProfile::ScaleTexture(*source, 4, 1)->pixels,
              ElementsAre(0, 0, 0, 255, 50, 100, 0, 255, 100, 200, 0, 255, 100, 200, 0, 255));
}

TEST(DeepLinkTest, LaunchLinkIsAnnouncedAndShownForThreeSeconds) {
  TestApp app;
  platform::FakePhone phone;
  auto intent = std::make_shared<platform::FakeAndroidObject>();
  intent->methods["getAction"] = [](auto&) { return Value("VIEW"); };
  intent->methods["getDataString"] = [](auto&) { return Value("game://shop"); };
  auto activity = std::make_shared<platform::FakeAndroidObject>();
  activity->methods["getIntent"] = [=](auto&) { return Value(platform::AndroidRef(intent)); };
  phone.android.Add(Settings::Current().playerClass).fields["currentActivity"] =
      platform::AndroidRef(activity);

  auto handler = SceneObject::Create("links")->AddComponent<vyrex::DeepLinkHanlder>();
  handler->GoPopup = SceneObject::Create("popup");
  // The label is not handed to the handler. It is a child of GoPopup, and the text has to reach it
  // from there.
  Ref<Text> label = SceneObject::Create("label", handler->GoPopup)->AddComponent<Text>();
  vyrex::DeepLinkHanlder::deepLinkActivated().Add(
      [&](const std::string& link) { handler->MakePopup(link); });
  // 2.9 and then 0.2 more enclose the three seconds: still shown at 2.9, hidden at 3.1.
  app.Run(2.9);
  EXPECT_EQ(label->text, "game://shop");
  EXPECT_TRUE(handler->GoPopup->IsActive());
  app.Run(0.2);
  EXPECT_FALSE(handler->GoPopup->IsActive());
}

}  // namespace
}  // namespace client
