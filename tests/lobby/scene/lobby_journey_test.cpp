// From the first scene through the lobby to a table, and back.
#include "app/navigation/locator.h"
#include "lobby/navigation/quick_menu_link_mgr.h"
#include "practice/tables/tables.h"
#include "startup/start_app.h"

namespace client {
namespace {

// The link leads to a table, but the practice tables hold no game, so entering fails. The player
// must stay in the lobby scene and stand at the Hold'em channels, not in the main lobby where the
// link began.
TEST(LobbyJourney, ATableThatHasEndedLeadsBackToItsChannels) {
  StartApp run;
  practice::Tables::Current().games.clear();
  run.SignIn();
  ASSERT_TRUE(run.Reaches("Scene_Lobby"));
  Managers::QuickMenu().SetQuickLinkData(QuickMenuLinkMgr::MoveInGame{
      .GameCode = GAME_CODE_HOLDEM, .ChannelMode = CARD_GAME_CHANNEL_MODE::POKERCHIP});
  EXPECT_TRUE(run.Sees("TEXT_POPUP_ENTER_FAIL_ENDED"));
  EXPECT_TRUE(run.IsIn("Scene_Lobby"));
  EXPECT_EQ(Managers::Locator().ToString(),
            "Locator : Location_Lobby_PokerChip > Location_Lobby_Channel_Holdem");
}

}  // namespace
}  // namespace client
