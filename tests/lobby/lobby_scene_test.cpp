/*
 * Loads the lobby's scene against the practice operator and presses its bottom tabs, checking
 * after each press that the tab, the background and the saved last game agree. Open has to succeed
 * before the other helpers are used, as they reach the tabs through the scene's root without a
 * null check. The helpers wait for a state or give up at a time limit, so a test asserts on what
 * they return instead of sleeping.
 */
#include "app/context_manager.h"
#include "app/data.h"
#include "app/msg_box.h"
#include "app/my_info.h"
#include "app/player_prefs.h"
#include "app/ui/tabs.h"
#include "engine/scenes.h"
#include "lobby/lobby_app.h"
#include "lobby/lobby_change_background.h"
#include "lobby/lobby_enum.h"
#include "lobby/lobby_helper.h"
#include "lobby/lobby_scene_bottom_channel.h"
#include "lobby/lobby_scene_bottom_main.h"
#include "lobby/lobby_scene_root.h"
#include "lobby/lobby_scene_top_menu.h"
#include "lobby/lobby_scroll_view_base.h"
#include "lobby/locator_helper.h"
#include "practice/content_server.h"
#include "protocol/Kavrin/Lobby/GameDisplayInfo_Fyxcoin_Ans.h"
#include "protocol/Kavrin/Lobby/GameDisplayInfo_Fyxcoin_Req.h"
#include "protocol/Kavrin/Lobby/LeaveGame_Ans.h"
#include "protocol/Kavrin/Lobby/LeaveGame_Req.h"
#include "protocol/Kavrin/Lobby/ShopInfo_Req.h"

namespace client {
namespace {

using namespace Kavrin::Lobby;

// The player in the lobby's scene, connected to the practice operator.
class LobbySceneTest : public testing::Test {
 protected:
  LobbyApp app;
  practice::Operator& op = app.op;

  LobbySceneTest() { practice::ContentServer::Current().BringBundles(); }

  Ref<LobbySceneRoot> Root() { return Managers::Context().LobbyScene(); }
  Ref<LobbySceneBottomMain> Bar() { return Root()->MainBottomScript; }
  bool Open(double seconds = 20) {
    Scenes::Current().Load("Scene_Lobby");
    // Root() comes first because Bar() dereferences it.
    return app.Until([&] { return Root() && Bar() && Root()->TopMenuScript; }, seconds);
  }
  // The lobby shows the view of that tab and can be used again.
  bool IsAt(BottomGameTab tab) {
    // All of it must hold at the same moment: no change of lobby under way, the tabs usable, and
    // both the index and the background those of the wanted tab.
    return app.Until(
        [&] {
          return !Root()->IsChangeGameLobbyChannel && Bar()->_tabGroup->Interactable &&
                 Bar()->_tabGroup->TabIndex() == static_cast<int>(tab) &&
                 LobbyHelper::GetLobbyBackgroundType() == LobbyHelper::GetBackgroundOf(tab);
        },
        10);
  }
  void PressTab(BottomGameTab tab) {
    app.Press(Bar()->_tabGroup->GetTab(static_cast<int>(tab))->_normalbutton);
  }
};

TEST_F(LobbySceneTest, TabsLeadFromLobbyToLobby) {
  ASSERT_TRUE(Open());
  ASSERT_TRUE(IsAt(BottomGameTab::Slot));
  // PokerChip is reached from two different tabs and ends the list, so it is the saved game when
  // the scene is loaded again.
  for (BottomGameTab tab : {BottomGameTab::FyxCoin, BottomGameTab::PokerChip, BottomGameTab::Slot,
                            BottomGameTab::PokerChip}) {
    PressTab(tab);
    ASSERT_TRUE(IsAt(tab)) << static_cast<int>(tab);
    EXPECT_EQ(Utils::PlayerPrefs::LoadLastPlayGame(), LobbyHelper::GetMainLobbyCode(tab));
  }
  // The next arrival begins there.
  ASSERT_TRUE(Open());
  EXPECT_TRUE(IsAt(BottomGameTab::PokerChip));
}

}  // namespace
}  // namespace client
