/*
 * Checks how an avatar loads an uploaded picture and when a members badge is shown. The picture
 * tests share a local server that draws a picture of the width named in the address and counts
 * requests. So the width on the screen tells which answer was used, and the count tells whether a
 * picture was fetched again. Answers arrive while the app runs, so the tests run it between a
 * request and its check.
 */
#include "features/profile/avatar.h"

#include "engine/content/picture.h"
#include "engine/io/http_server.h"
#include "engine/ui/image.h"
#include "features/profile/members.h"
#include "features/shop/shop_datas.h"
#include "net/net_app.h"
#include "protocol/Kavrin/PROFILE_TYPE.h"
#include "startup/developer/develop_helper.h"

namespace client {
namespace {

using enum Kavrin::PROFILE_TYPE;

// Serves "/N" as a picture that is N pixels wide; the narrowest takes longest.
struct UploadedPictures : testing::Test {
  // Uploaded pictures have to come from the lobby's host, here the local server's; the last
  // picture test changes it to get a refusal.
  UploadedPictures() { app.lobby.LSIP = "127.0.0.1"; }

  static int Width(const Avatar& avatar) {
    Ref<Sprite> sprite = avatar.ImgAvatar->sprite;
    return sprite && sprite->texture ? sprite->texture->width : 0;
  }

  NetApp app;
  // Declared before the server, whose handler counts here and so must not outlive it.
  int downloads = 0;
  HttpServer server{[this](const HttpServer::Request& request) {
    ++downloads;
    Texture picture;
    picture.width = std::stoi(request.path.substr(1));
    picture.height = 1;
    // Width 1 takes 2 seconds and the others 0.5, so a picture asked for first can arrive last.
    return HttpServer::Answer{.body = EncodePng(picture), .delay = picture.width == 1 ? 2 : 0.5};
  }};
  Avatar& avatar = app.Open<Avatar>();
};

TEST_F(UploadedPictures, EachIsDownloadedOnce) {
  Avatar& second = app.Open<Avatar>();
  for (Avatar* each : {&avatar, &second})
    each->SetAvatar(PROFILE_TYPE_USER_UPLOAD, server.Url() + "/8", "friend");
  EXPECT_TRUE(avatar.objWaitIndicator->IsActive());
  // The first to ask goes away during the shared download, which must still serve the second.
  avatar.object->Destroy();
  app.Run(1);
  EXPECT_EQ(Width(second), 8);
  EXPECT_FALSE(second.objWaitIndicator->IsActive());
  EXPECT_EQ(downloads, 1);

  second.SetAvatar(PROFILE_TYPE_USER_UPLOAD, server.Url() + "/9", "friend");
  app.Run(1);
  second.SetAvatar(PROFILE_TYPE_USER_UPLOAD, server.Url() + "/8");
  // No time has passed since the call, so the picture has to come from those already loaded.
  EXPECT_EQ(Width(second), 8);
  EXPECT_EQ(downloads, 2);
}

TEST_F(UploadedPictures, ALatePictureDoesNotReplaceANewerOne) {
  avatar.SetAvatar(PROFILE_TYPE_USER_UPLOAD, server.Url() + "/1");
  avatar.SetAvatar(PROFILE_TYPE_USER_UPLOAD, server.Url() + "/8");
  // Longer than the 2 seconds of "/1", so its late answer would show by now if it were used.
  app.Run(3);
  EXPECT_EQ(Width(avatar), 8);

  avatar.SetAvatar(PROFILE_TYPE_USER_UPLOAD, server.Url() + "/9");
  avatar.SetAvatar(PROFILE_TYPE_PIC, "no number");
  app.Run(1);
  EXPECT_NE(Width(avatar), 9);
  EXPECT_EQ(avatar.GetColor().r, 1);
}

TEST_F(UploadedPictures, UnsafeAddressesAndHugePicturesStayBlack) {
  auto shows = [&](const std::string& url) {
    avatar.SetAvatar(PROFILE_TYPE_USER_UPLOAD, url);
    app.Run(1);
    return avatar.GetColor().r == 1;
  };
  EXPECT_FALSE(shows(server.Url() + "/3000"));
  EXPECT_FALSE(shows("http://name:word@" + server.Url().substr(7) + "/8"));
  app.lobby.LSIP = "203.0.113.1";
  EXPECT_FALSE(shows(server.Url() + "/8"));
  // Just "/3000" reached the server; the other two were turned down before any request.
  EXPECT_EQ(downloads, 1);
}

TEST(MembersBadge, OnlyThePlayersOwnFollowsHisMembershipWhileEnabled) {
  TestApp app;
  DevelopHelper::Data().ID = "me";
  Members& badge = app.Open<Members>();
  badge.ImgMebers = nullptr;
  badge.SetMembers("me", 0);
  for (auto [grade, isShown] : {std::pair{126, false}, {118, true}, {0, false}, {116, true}}) {
    Managers::Command().InvokeCommand(MembersUpdateCommand(grade));
    EXPECT_EQ(badge.goMembers->IsActiveSelf(), isShown) << grade;
  }
  badge.SetMembers("another", 116);
  // The player's own loss of membership must not touch the badge of somebody else.
  Managers::Command().InvokeCommand(MembersUpdateCommand(0));
  EXPECT_TRUE(badge.goMembers->IsActiveSelf());
  badge.SetMembers("me", 116);
  badge.SetEnabled(false);
  Managers::Command().InvokeCommand(MembersUpdateCommand(0));
  EXPECT_TRUE(badge.goMembers->IsActiveSelf());
}

}  // namespace
}  // namespace client
