/*
 * Checks the lobby's list of machines from the catalogue data up to a click on a poster. The first
 * tests feed the catalogue by hand and read back the sections built from it, or the bets and
 * jackpots parsed from its strings. The last one runs the whole lobby against the practice content
 * server: a poster fails to download, is tried again, succeeds and then opens its machine.
 */
#include "slots/host/posters/slot_view.h"

#include "app/hub/context_manager.h"
#include "app/hub/data.h"
#include "app/hub/managers.h"
#include "engine/core/scenes.h"
#include "engine/text/format.h"
#include "engine/ui/text.h"
#include "lobby/bars/lobby_scene_bottom_main.h"
#include "lobby/lobby_app.h"
#include "lobby/scene/lobby_scene_root.h"
#include "practice/content_server.h"
#include "protocol/Kavrin/Slot/SlotJackpotInfo.h"
#include "protocol/Kavrin/Slot/Slot_Display.h"
#include "slots/host/downloads/slot_bundle_manager.h"
#include "slots/host/posters/slot_posters.h"
#include "slots/host/slot_game_process.h"

namespace client {
namespace {

// The list in short: headings by number, machines by the area, place and badge they are shown with.
std::string List() {
  // The source reads the shared catalogue when MakeSlotDisPlay is called, so a fresh one here
  // shows whatever was set last.
  SlotViewDataSource source;
  source.MakeSlotDisPlay();
  std::string list;
  for (const SlotViewItemData& item : source.ItemDatas) {
    if (item.enPosterType == SLOT_POSTER_TYPE::INDICATOR)
      list += Format("[{0}] ", static_cast<int>(item.IndicatorData.enIndicatorType));
    for (const Held<SlotGameData>& game : item.PosterData.PosterDatas)
      list += Format("{0}@{1}.{2}!{3}{4}", game->GID, static_cast<int>(game->SlotDisplayArea),
                     game->SlotDisplayAreaIndex, static_cast<int>(game->SlotBadgeType),
                     &game == &item.PosterData.PosterDatas.back() ? " " : "+");
  }
  return list;
}

TEST(SlotView, SectionsOfTheList) {
  TestApp app;
  SlotGameDatas& catalogue = Managers::Data().SlotGame();
  std::vector<Kavrin::Slot::Slot_Display> games;
  auto add = [&](int id, SLOT_BADGE_TYPE badge) {
    games.emplace_back();
    games.back().GID = id;
    games.back().SlotBadgeType = static_cast<int>(badge);
    // Lower indices come first, which turns the order of the IDs round: 1003 gets 8997 and stands
    // before 1001 with 8999.
    games.back().SlotSlotDisplayIndex = 10'000 - id;
  };
  using enum SLOT_BADGE_TYPE;
  add(0, TYPE_NONE);  // an advertisement
  add(1001, TYPE_FEATURED);
  add(1002, TYPE_NONE);
  add(1003, TYPE_HOT);
  catalogue.SetSlotGameListInfo(games);
  // The entry with ID 0 is left out. Area 3 shows the featured 1001 without its badge, while area
  // 4 keeps the badge and puts the machines that have one before 1002, which has none.
  EXPECT_EQ(List(), "[1] 1001@3.0!0 [3] 1003@4.0!2+1001@4.1!3 1002@4.2!0 ");

  add(1004, TYPE_NEW);
  catalogue.SetSlotGameListInfo(games);
  // The machine played last gets area 1 to itself, without a heading and with badge 7, and still
  // keeps its usual place in area 4.
  catalogue.LastPlaySlotID = 1002;
  catalogue.SetMatchingSlotList({1003, 5, 1001});  // 5 is not offered, so 1003 has no partner
  EXPECT_EQ(List(),
            "1002@1.0!7 [2] 1003@2.0!2 1001@2.2!3 [1] 1004@3.0!1 1001@3.1!0 "
            "[3] 1004@4.0!1+1003@4.1!2 1001@4.2!3+1002@4.3!0 ");
}

TEST(SlotView, AnUnreadableListConcernsOnlyItsMachine) {
  TestApp app;
  SlotGameDatas& catalogue = Managers::Data().SlotGame();
  std::vector<Kavrin::Slot::Slot_Display> games;
  // Asking for bet 1 gives the first in the list. An empty list gives -1, and so does "[1,x]",
  // although its first entry could be read; 1004 after them must still be parsed.
  for (auto [id, bets] : {std::pair(1001, "[1,2]"), {1002, "[]"}, {1003, "[1,x]"}, {1004, "[5]"}}) {
    games.emplace_back();
    games.back().GID = id;
    games.back().SlotGameBetList = bets;
  }
  catalogue.SetSlotGameListInfo(games);
  for (auto [id, bet] : {std::pair(1001, 1), {1002, -1}, {1003, -1}, {1004, 5}})
    EXPECT_EQ(catalogue.GetSlot_Real_Bet(id, 1), bet);

  std::vector<Kavrin::Slot::SlotJackpotInfo> jackpots;
  // The unreadable rows come first on purpose: 700 for 1004 shows that they did not stop the loop.
  for (auto [id, progress] : {std::pair(1001, ""), {1002, "none"}, {1004, "[700]"}}) {
    jackpots.emplace_back();
    jackpots.back().gameId = id;
    jackpots.back().jackpot_progress = progress;
  }
  catalogue.SetSlotGameJackpotListInfo(jackpots);
  EXPECT_EQ(catalogue.GetSlotGameJackpotMoney(1004), 700);
}

// From its poster: the machine is downloaded, and then opened. It may stand in the list twice.
TEST(SlotView, APosterDownloadsItsMachineAndOpensIt) {
  LobbyApp app;
  practice::ContentServer::Current().BringBundles();
  // The routine runs on by itself, and its handle turns false at the end. The lobby is loaded only
  // after that, with the configuration in place.
  RoutineHandle configs = Forget(Managers::SlotBundle().UpdateSlotBundleConfig());
  app.Until([&] { return !configs; });
  Scenes::Current().Load("Scene_Lobby");
  Ref<SlotViewPosterItem> poster;
  ASSERT_TRUE(app.Until([&] {
    for (const auto& each : World::Current().FindComponents<SlotViewPosterItem>())
      if (!poster && each->GetDownLoadState() == SLOT_DOWN_STATE::NEED_DOWN) poster = each;
    return static_cast<bool>(poster);
  }));
  // A second poster for the same machine, filled from the same data. It is never clicked, so its
  // state can change only by following the machine's download.
  Ref<SlotViewPosterItem> twin = Instantiate(poster->object)->GetComponent<SlotViewPosterItem>();
  SlotViewDataSource source;
  twin->UpdateItem(SLOT_POSTER_KIND::DOUBLE, poster->GetData(), source);
  Ref<LobbySceneRoot> lobby = Managers::Context().LobbyScene();
  ASSERT_TRUE(app.Until(
      [&] { return lobby->MainBottomScript && lobby->MainBottomScript->IsChangingTab(); }));
  // Two ways to fail: an error status with a body, and a success status with nothing in it. Both
  // must lead back to NEED_DOWN, so that the poster can be clicked again.
  for (auto [status, body] : {std::pair(404, "x"), std::pair(200, "")}) {
    practice::ContentServer::Current().Disturb(
        ".ludra3d", [=](auto& answer) { answer = {.status = status, .body = body}; });
    poster->OnClick_Click();  // while the posters still slide in
    EXPECT_TRUE(app.Sees("Download failed", 5));
    // The message has to be gone before the next round, or that round could take this one for its
    // own.
    EXPECT_TRUE(app.Until([&] { return !app.Shows("Download failed"); }));
    EXPECT_EQ(poster->GetDownLoadState(), SLOT_DOWN_STATE::NEED_DOWN);
    // Lifted before the round ends, since the download after the loop needs the genuine answer.
    practice::ContentServer::Current().DisturbNothing();
  }
  poster->OnClick_Click();
  app.Step(2);
  for (const auto& each : {poster, twin})
    EXPECT_EQ(each->GetDownLoadState(), SLOT_DOWN_STATE::DOWN_LOADING);
  EXPECT_TRUE(app.Until([&] { return poster->GetDownLoadState() == SLOT_DOWN_STATE::NONE; }));
  // Read without another step: both posters must be done in the same one.
  EXPECT_EQ(twin->GetDownLoadState(), SLOT_DOWN_STATE::NONE);
  EXPECT_TRUE(app.Shows("Ready"));
  app.Run(2);
  // With nothing left to download, the same poster now opens the machine.
  app.Press(poster);
  EXPECT_TRUE(app.Until([&] { return SlotGameProcess::Instance().S2Scene; }));
}

}  // namespace
}  // namespace client
