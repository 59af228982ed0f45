// A visit to a game leaves nothing behind that grows with the next visit.
#include "slots/host/slot_game_process.h"
#include "tables/table_app.h"
#include "whole/footprint.h"

namespace client {
namespace {

struct Visits : testing::Test, TableApp {
  Visits() {
    practice::SlotEndpoint::Current();
    practice::Phone::Current();
    app.SetLocale("en");
    app.Run(10);
  }

  void VisitMachine(const std::string& poster) {
    app.Do("press " + poster);
    app.Run(10);
    if (LocatorHelper::IsLobby()) app.Do("press " + poster);  // the first press has downloaded it
    app.Do("expect Spin within 60");
    app.Run(15);
    SlotGameProcess::Instance().Request_SlotLeaveRoom();
    ASSERT_TRUE(Reaches("Scene_Lobby"));
    app.Run(5);
  }

  void VisitTable(int gameCode) {
    ASSERT_TRUE(Enter({.gameCode = gameCode}));
    app.Run(3);
    if (!ScreenText::Reach("Leave")) app.Do("press Menu");
    app.Do("press Leave");
    ASSERT_TRUE(Reaches("Scene_Lobby"));
    app.Run(5);
  }

  // The first two tours fill the caches and pools.
  void ExpectNoGrowth(const std::function<void()>& tour) {
    auto after = [&](int tours) {
      Footprint now;
      for (int i = 0; i < tours; ++i) {
        tour();
        now = Footprint::Of(*this);  // each time, so that the lists of records keep their capacity
      }
      return now;
    };
    Footprint first = after(2), last = after(3);
    EXPECT_EQ(last.inScenes, first.inScenes);
    EXPECT_EQ(last.persistent, first.persistent);
    EXPECT_EQ(last.templates, first.templates);
    EXPECT_LE(last.heapKB, first.heapKB + 4);
  }
};

TEST_F(Visits, ToTablesCostNoMemory) {
  tables.computers = 0;
  ExpectNoGrowth([&] {
    for (int gameCode : {GAME_CODE_POKER, GAME_CODE_HOLDEM, GAME_CODE_BACCARAT, GAME_CODE_BLACKJACK,
                         GAME_CODE_TAISAI})
      VisitTable(gameCode);
  });
}

TEST_F(Visits, ToMachinesCostNoMemory) {
  ExpectNoGrowth([&] {
    for (std::string poster : {"1068", "Five Rungs"}) VisitMachine(poster);
  });
  for (const SceneObject* original : World::Current().Templates().Roots())
    EXPECT_FALSE(original->name.ends_with("_help") || original->name.ends_with("_ext"))
        << original->name << " came with a machine that was left";
}

}  // namespace
}  // namespace client
