/*
 * Sets quick links on the link manager and checks where the player ends up, what he is told and
 * which requests reach the practice operator. A test prepares the operator's answers first, then
 * sets its links, then lets the app run, because a link does its work while the app runs. The slot
 * machine test goes around the links and drives the download popup itself, with the practice
 * content server as its source.
 */
#include "lobby/navigation/quick_menu_link_mgr.h"

#include "app/data/config.h"
#include "app/data/room_request.h"
#include "app/hub/data.h"
#include "engine/platform/device.h"
#include "lobby/flows/lobby_tasks.h"
#include "lobby/games/game_list_datas.h"
#include "lobby/lobby_app.h"
#include "lobby/navigation/popup_quick_menu_slot_download.h"
#include "practice/content_server.h"
#include "protocol/Kavrin/Lobby/HoldemEnterGame_Req.h"
#include "protocol/Kavrin/Lobby/LeaveGame_Req.h"
#include "protocol/Kavrin/Lobby/Lobby_QuickStart_Req.h"
#include "protocol/Kavrin/Lobby/SlotEnterGame_Ans.h"
#include "slots/host/downloads/slot_bundle_manager.h"
#include "slots/host/downloads/slot_download_manager.h"

namespace client {
namespace {

using namespace Kavrin::Lobby;
using enum CARD_GAME_CHANNEL_MODE;
using Mode = Kavrin::Baccarat::BaccaratCustomMode;
using Links = QuickMenuLinkMgr;

class QuickMenuTest : public testing::Test {
 protected:
  LobbyApp app;
  practice::Operator& op = app.op;
  Links& links = Managers::QuickMenu();

  QuickMenuTest() {
    app.Outcome(LobbyTasks::LeaveGameLobbyTask("me"));  // brings the list of games
    // Empties the operator's record of the leave requests that the task above sent, so that
    // Moves() counts only what a test causes.
    while (op.Take<LeaveGame_Req>()) {
    }
  }
  // Counts the lobby moves by their leave requests. Taking a request removes it, so each call
  // counts only those since the call before.
  int Moves() {
    int count = 0;
    while (op.Take<LeaveGame_Req>()) ++count;
    return count;
  }
};

TEST_F(QuickMenuTest, OneLinkAtATimeAndNoneTwice) {
  Links::MoveLobby holdem{.GameCode = GAME_CODE_HOLDEM, .ChannelMode = FYXCOIN};
  Links::MoveLobby slots{.GameCode = GAME_CODE_SLOT, .ChannelMode = POKERCHIP};
  // Three links are set with no time between them. The repeated one is dropped, so there are 2
  // moves and not 3, and the last link decides the place.
  links.SetQuickLinkData(holdem);
  links.SetQuickLinkData(holdem);
  links.SetQuickLinkData(slots);
  app.Run(0.5);
  EXPECT_EQ(Moves(), 2);
  EXPECT_EQ(app.Place(), "Locator : Location_Lobby_Slot");
  links.SetQuickLinkData(slots);  // he is there
  app.Run(0.5);
  EXPECT_EQ(Moves(), 0);
}

TEST_F(QuickMenuTest, AMoveThatFailsMakesRoomForTheNext) {
  HoldemEnterGame_Ans refused;
  // This code comes back in brackets at the end of the message, which ties the message to this
  // refusal.
  refused.errorCode = 3;
  op.Answer(refused);
  app.GoTo(LOBBY_FYXCOIN, GAME_CODE_POKER);
  links.SetQuickLinkData(Links::MoveInGame{.GameCode = GAME_CODE_HOLDEM, .ChannelMode = FYXCOIN});
  // Set while the first link is still open. It has to run although the one before it ends in an
  // error, and the final place shows that it did.
  links.SetQuickLinkData(Links::MoveLobby{.GameCode = GAME_CODE_SLOT, .ChannelMode = POKERCHIP});
  EXPECT_EQ(app.Shown(), "Could not go there: The server reported an error. (3)");
  app.Run(1);
  EXPECT_EQ(app.Place(), "Locator : Location_Lobby_Slot");
}

TEST_F(QuickMenuTest, WhoIsNotLetToTheChannelsAsksForNoTable) {
  HoldemEnterGame_Ans refused;
  refused.errorCode = 3;
  op.Answer(refused);
  links.SetQuickLinkData(Links::MoveInGame{.GameCode = GAME_CODE_HOLDEM, .ChannelMode = FYXCOIN});
  EXPECT_EQ(app.Shown(), "Could not go there: The server reported an error. (3)");
  app.Run(1);
  // A request for a table would have had the second above to arrive. The refusal at the channels
  // must end the link before that step.
  EXPECT_FALSE(op.Take<Lobby_QuickStart_Req>());
}

TEST_F(QuickMenuTest, AGameThatTheSideDoesNotOfferIsNotEntered) {
  links.SetQuickLinkData(Links::MoveLobby{.GameCode = GAME_CODE_TAISAI, .ChannelMode = FYXCOIN});
  EXPECT_EQ(app.Shown(), "Error: You can't go there now.");
  EXPECT_EQ(app.Place(), "Locator : Location_Lobby_FyxCoin");
}

TEST_F(QuickMenuTest, AFriendsRoomIsEnteredWithItsPassword) {
  Links::MoveFriendInGame link{.GameCode = GAME_CODE_HOLDEM, .ChannelMode = POKERCHIP};
  link.InvitationCardGame.gameCode = GAME_CODE_HOLDEM;
  link.InvitationCardGame.channelCode = 102;
  link.InvitationCardGame.roomPWD = 4321;
  // The answer is prepared before the link is set, so it is there when the request comes.
  op.Answer(Lobby_QuickStart_Ans());
  links.SetQuickLinkData(link);
  Msg<Lobby_QuickStart_Req> request = op.WaitFor<Lobby_QuickStart_Req>();
  ASSERT_TRUE(request);
  // Password and channel must arrive just as the invitation had them.
  EXPECT_EQ(request->roomPWD, 4321);
  EXPECT_EQ(request->channelNo, 102);
  EXPECT_EQ(request->requestType, Kavrin::ROOM_REQUEST_TYPE::ROOM_REQUEST_TYPE_ENTERROOM);
}

TEST_F(QuickMenuTest, OnlyWebPagesAreOpened) {
  std::string opened;
  // Notes the addresses in the order they are opened, each followed by a space, so that one
  // comparison covers both which were opened and in what order.
  Device::Current().OnOpenAddress.Add([&](const std::string& address) { opened += address + " "; });
  // Only the http and https addresses get through. One of them comes last, which shows that a
  // refused address does not hold up the links after it.
  for (std::string address : {"https://example.com/event", "file:///etc/passwd", "$(reboot)",
                              "javascript:alert(1)", "http://example.com"})
    links.SetQuickLinkData(Links::OpenPopup{.PopupName = "WebView", .Content = address});
  app.Run(1);
  EXPECT_EQ(opened, "https://example.com/event http://example.com ");
}

// --- the download of a slot machine -------------------------------------------------------------

TEST_F(QuickMenuTest, ASlotMachineIsFetchedFirst) {
  SlotEnterGame_Ans offer;  // the operator offers only machines that this program has
  offer.gameCode = GAME_CODE_SLOT;
  offer.infoLists.lists.resize(2);
  offer.infoLists.lists[0].GID = 1001;
  offer.infoLists.lists[0].SlotName = "Golden Harvest";
  offer.infoLists.lists[1].GID = 1002;
  op.Answer(offer);
  // Entering the slot lobby takes in the offer above, where the popup's text later finds the name
  // "Golden Harvest".
  app.Outcome(LobbyTasks::EnterMainLobby(GAME_CODE_SLOT, "me", {}));
  // Two flags, because a false ready alone could mean either that the popup said no or that it is
  // still open.
  struct Result {
    bool ready = false, done = false;
  };
  // A coroutine lambda must not rely on captures once the lambda is gone, so this one captures
  // nothing and takes the shared result by value.
  auto open = [](int slotID, std::shared_ptr<Result> result) -> Routine {
    result->ready = co_await Popup_QuickMenuSlotDownLoad::Open(slotID);
    result->done = true;
  };
  // Starts the popup without waiting for its answer, finds it, and lets meanwhile act on it while
  // the download goes on. After that the popup has 5 seconds to end, so meanwhile must wait for
  // the entry or press the close button.
  auto run = [&](int slotID, std::function<void(Popup_QuickMenuSlotDownLoad&)> meanwhile) {
    auto result = std::make_shared<Result>();
    Forget(open(slotID, result));
    Ref<Popup_QuickMenuSlotDownLoad> popup;
    app.Until(
        [&] { return popup = World::Current().FindComponent<Popup_QuickMenuSlotDownLoad>(); });
    app.Step(2);
    meanwhile(*popup);
    EXPECT_TRUE(app.Until([&] { return result->done; }, 5));
    return result->ready;
  };
  auto& server = practice::ContentServer::Current();
  // The client needs the practice server's configuration before the first download starts.
  Managers::Data().Config().ConfigData = server.config;
  // Its poster has begun the download, and still follows it.
  int finished = 0;
  auto unit = std::make_shared<SlotGameDownInfoUnit>();
  unit->SetSlotDownLoadItem(1001, SLOT_ASSET_TYPE::ASSET_TYPE_GAME, "slot_1001");
  unit->Callback_DownLoadComplete = [&](int, SLOT_DOWN_COMPLETE) { ++finished; };
  Managers::SlotBundle().Downloader().AddDownLoadList(1001, unit);
  EXPECT_TRUE(run(1001, [&](auto& popup) {
    EXPECT_EQ(popup._txtSlotName->text, "Golden Harvest is being downloaded.");
    app.Until([&] { return popup._txtSlotName->text == "Entering Golden Harvest."; });
  }));
  // Exactly once: the popup that joined the same download neither took the poster's callback away
  // nor made it fire again.
  EXPECT_EQ(finished, 1);
  // A file that cannot be fetched leaves the popup open with a message and a close button. It
  // answers false only once that button is pressed.
  server.Disturb("slot_1002.ludra3d", [](auto& answer) { answer.status = 404; });
  EXPECT_FALSE(run(1002, [&](auto& popup) {
    app.Until([&] { return popup._objCloseBtn->IsActive(); });
    EXPECT_EQ(popup._txtSlotName->text, "You can't go there now.");
    app.Press(popup._objCloseBtn->template GetComponent<Button>());
  }));
  // Machine 5 is not in the offer, so there is no download to wait for and the popup can be closed
  // at once.
  EXPECT_FALSE(run(5, [&](auto& popup) {  // no such machine
    app.Press(popup._objCloseBtn->template GetComponent<Button>());
  }));
}

TEST_F(QuickMenuTest, ASlotLinkSaysWhatIsMissing) {
  links.SetQuickLinkData(
      Links::MoveInGame{.GameCode = GAME_CODE_SLOT, .ChannelMode = POKERCHIP, .SlotID = 5});
  // Only the beginning is compared, because Shown() adds an error code to the text when the popup
  // has one.
  EXPECT_TRUE(app.Shown().starts_with("Error: You can't go there now."));
}

}  // namespace
}  // namespace client
