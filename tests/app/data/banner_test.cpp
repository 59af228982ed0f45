/*
 * Checks which banners are shown at a place and how their pictures are stored and found again. A
 * received list is filtered by place, device and the server's time, then sorted. Pictures are
 * downloaded from the practice server, kept under the file name of their address and later served
 * from there, whatever host the address names.
 */
#include "app/data/banner.h"

#include "app/assets/file_path.h"
#include "app/hub/data.h"
#include "app/hub/managers.h"
#include "app/texts/time.h"
#include "engine/io/crypto.h"
#include "practice/content_server.h"
#include "protocol/Kavrin/Lobby/BannerInfoList.h"
#include "test_app.h"

namespace client {
namespace {

using namespace Kavrin::Lobby;

// Has to be a real picture, since the tests expect anything else that is downloaded not to be
// stored.
const std::string kPicture = crypto::ToString(*crypto::FromBase64(
    "iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJg"
    "gg=="));

class BannerTest : public testing::Test {
 protected:
  TestApp app;
  practice::ContentServer& server = practice::ContentServer::Current();
  BannerDatas& banners = Managers::Data().Banner();

  void Await(Routine routine) {
    RoutineHandle running = Forget(std::move(routine));
    EXPECT_TRUE(app.Until([&] { return !running.IsRunning(); }));
  }
  bool IsStored(std::string name) {
    return Utils::FilePath::IsExist(
        Utils::FilePath::GetDataPath(std::string(BannerDatas::subPath) + name));
  }
};

TEST_F(BannerTest, ThoseOfAPlaceForThisDeviceAndMoment) {
  Utils::Time::SetServerTime(Utils::Time::GetTodaySecTime());
  // Moves only the device's clock, a day ahead. Banners lasting 60 seconds would all be over if
  // that clock were used instead of the server's time.
  Clock::ShiftWall(86400);  // the device's date doesn't matter
  // The time is captured once, so that all banners share the same start. With 0 for ends, a banner
  // is over the moment it begins.
  auto banner = [now = Utils::Time::GetNowTimeFromServer()](
                    std::string title, int order, PLACEMENT_TYPE place,
                    BANNER_VIEW_TYPE view = BANNER_VIEW_TYPE::BANNER_ALL, int64_t ends = 60) {
    BannerInfo info;
    info.title = title;
    info.locType = order;
    info.Placement = place;
    info.viewType = view;
    info.startDate = now;
    info.endDate = now + ends;
    return info;
  };
  using enum PLACEMENT_TYPE;
  using enum BANNER_VIEW_TYPE;
  BannerInfoList list;
  list.lists = {banner("third", 2, PLACEMENT_Slot),
                banner("first", 1, PLACEMENT_None),
                banner("second", 1, PLACEMENT_Slot, BANNER_AOS),
                banner("elsewhere", 0, PLACEMENT_Fyxcoin),
                banner("other device", 0, PLACEMENT_Slot, BANNER_IOS),
                banner("over", 0, PLACEMENT_Slot, BANNER_ALL, 0)};
  banners.ReciveBannerList(list);
  banners.ReciveBannerList(BannerInfoList());  // changes nothing
  std::string titles;
  // A banner without a place shows at this one too. Sorting goes by locType, and "first" and
  // "second", both with 1, keep the order in which they came.
  for (const BannerData& each : banners.GetPlaceBannerDatas(PLACEMENT_Slot))
    titles += each.Info.title + " ";
  EXPECT_EQ(titles, "first second third ");
  // The count is wider than the list above: it gives 4 where only three banners are shown, so it
  // can't stand in for the number shown.
  EXPECT_EQ(banners.GetPlaceBannerDataCount(PLACEMENT_Slot), 4);
}

TEST_F(BannerTest, OnlyPicturesAreStoredAndUsedAgain) {
  server.pages["/banner/a.png"] = kPicture;
  server.pages["/banner/b.png"] = "<html>Please log in to this network</html>";
  // Takes the address by value, because the string built in the call is gone while the routine
  // still runs. The lambda itself captures nothing.
  auto request = [](BannerDatas& from, std::string url) -> Routine {
    co_await from.RequestBannerTextureTask(url);
  };
  Await(request(banners, server.Url() + "/banner/a.png"));
  Await(request(banners, server.Url() + "/banner/b.png"));
  Await(request(banners, server.Url() + "/banner/none.png"));
  EXPECT_TRUE(IsStored("a.png"));
  EXPECT_FALSE(IsStored("b.png") || IsStored("none.png"));

  // Another address with a file of that name: the stored one serves.
  std::string url = "https://cdn.invalid/new/a.png";
  // This call only looks up what is loaded and doesn't start a load, so the sprite is there only
  // after the asynchronous call. No host under .invalid can be reached, so the picture must come
  // from the stored file.
  EXPECT_FALSE(banners.GetBannerSprite(url));
  Await(banners.GetBannerSpriteAsync(url));
  EXPECT_TRUE(banners.GetBannerSprite(url));
  Await(banners.GetBannerSpriteAsync("http://cdn.invalid/b.png"));
  // Neither this nor the address before it leads to a picture. Both routines still have to come to
  // an end, which Await checks.
  Await(banners.GetBannerSpriteAsync("image:nothing"));
  EXPECT_FALSE(banners.GetBannerSprite("image:nothing"));
}

}  // namespace
}  // namespace client
