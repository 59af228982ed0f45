/*
 * Checks the queue that holds server notices back until the player can read them, and the boxes
 * and toasts made from them. A notice leaves the queue when the context has a lobby root and the
 * ready gate is open, and then it holds up the next one until its box is closed. Tests put
 * messages in with EnqueueInfo, or report an error through EnterGameRoom_Error, then read the
 * screen with Shown and clear it with CloseAll.
 */
#include "app/hub/msg_box.h"

#include "app/hub/context_manager.h"
#include "app/hub/data.h"
#include "app/hub/managers.h"
#include "app/hub/my_info.h"
#include "app/navigation/location_factory.h"
#include "app/navigation/locator.h"
#include "app/popups/popup_alram.h"
#include "app/popups/popup_common_msg.h"
#include "engine/content/localization.h"
#include "engine/ui/button.h"
#include "engine/ui/text.h"
#include "features/profile/sign_out.h"
#include "lobby/channels/card_game_channel_datas.h"
#include "lobby/channels/casino_game_channel_datas.h"
#include "lobby/scene/lobby_scene_root.h"
#include "protocol/Kavrin/Baccarat/BaccaratLeaveRoom_Ans.h"
#include "protocol/Kavrin/GameOverResult.h"
#include "protocol/Kavrin/Lobby/Maintenance_Ntf.h"
#include "protocol/Kavrin/Taisai/TaisaiLeaveRoom_Ans.h"
#include "protocol/Kavrin/UserOutRoom_Ntf.h"
#include "startup/network_reachability_controller.h"
#include "test_app.h"

namespace client {
namespace {

class MsgBoxTest : public testing::Test {
 protected:
  TestApp app;
  MsgBoxManager& box = Managers::MsgBox();

  MsgBoxTest() {
    // The expected texts below are English, so the language must not depend on the machine.
    Localization::Current().SetLanguage("en");
    Managers::NetworkReachability().SetEnabled(false);  // nobody signs in here
  }
  void EnterLobby() {
    Ref<SceneObject> lobby = SceneObject::Create("Lobby");
    lobby->SetActive(false);  // it shall be there, but not live
    // The component joins an object that is already inactive. In the other order the lobby could
    // come to life before it is switched off.
    Managers::Context().SceneRoot = lobby->AddComponent<LobbySceneRoot>();
  }
  // What is shown next: a message as "title: text", a toast as "(text)"; empty: nothing.
  std::string Shown() {
    Ref<PopupCommonMsg_Title> popup;
    Ref<PopupAlramController> toast;
    // Waits up to half a second for either kind. On a timeout both references stay empty and so
    // does the result. Some tests ignore the result and call this just to let a box appear.
    app.Until(
        [&] {
          popup = Managers::Popup().FindPopup<PopupCommonMsg_Title>("PopupCommonMsg_Title");
          toast = World::Current().FindComponent<PopupAlramController>();
          return popup || toast;
        },
        0.5);
    app.Step(2);
    std::string text;
    // A message goes before a toast if both are on the screen.
    if (popup)
      text = popup->txtTitle->text + ": " + popup->txtMsg->text;
    else if (toast)
      text = "(" + toast->Text_Contents->text + ")";
    return text;
  }
  template <class M>
  static Msg<M> LeaveAnswer(int errorCode) {
    auto answer = std::make_shared<M>();
    answer->errorCode = errorCode;
    return answer;
  }
  void CloseAll() {
    Managers::Popup().CloseAllPopup();
    app.Step(2);
  }
};

using Kavrin::Baccarat::BaccaratLeaveRoom_Ans;
using Kavrin::Taisai::TaisaiLeaveRoom_Ans;

TEST_F(MsgBoxTest, MessagesWaitForTheLobbyAndForReadiness) {
  auto banned = std::make_shared<Kavrin::UserOutRoom_Ntf>();
  banned->reason = Kavrin::REASON_OUTROOM::REASON_OUTROOM_BANNED;
  box.EnqueueInfo(std::make_shared<Kavrin::GameOverResult>());
  box.EnqueueInfo(banned);
  box.EnqueueInfo(std::make_shared<Kavrin::GameOverResult>());
  app.Step(3);
  EXPECT_TRUE(box.HasInfoInQueue("Kavrin::GameOverResult"));
  // Removal goes by type name and takes both results, the one before the ban notice and the one
  // after it. If one were left, the next check would still find it.
  box.RemoveQueueInfo("Kavrin::GameOverResult");
  EXPECT_FALSE(box.HasInfoInQueue("Kavrin::GameOverResult"));
  // Shuts the gate before the lobby exists, so that entering alone releases nothing: both
  // conditions have to hold.
  box.SetNotReady();
  EnterLobby();
  EXPECT_EQ(Shown(), "");
  box.SetReady();
  EXPECT_FALSE(box.HasInfoInQueue("Kavrin::UserOutRoom_Ntf"));  // within the call
  EXPECT_EQ(Shown(), "Notice: You were sent out of the room.");
}

TEST_F(MsgBoxTest, NothingWaitsForTheNextPlayer) {
  box.EnqueueInfo(std::make_shared<Kavrin::GameOverResult>());
  // Nothing waits for this routine and the app isn't stepped before the check, so the queue has to
  // be emptied in the part that runs before its first pause.
  Forget(SignOutOfPlatform());  // of a test account, which the platform doesn't know
  EXPECT_FALSE(box.HasInfoInQueue("Kavrin::GameOverResult"));
}

TEST_F(MsgBoxTest, AHandlerThatClearsReadinessHoldsTheNextOnes) {
  EnterLobby();
  box.SetNotReady();
  box.EnqueueInfo(LeaveAnswer<BaccaratLeaveRoom_Ans>(0));  // shows nothing and goes on
  box.EnqueueInfo(LeaveAnswer<BaccaratLeaveRoom_Ans>(50201));
  box.EnqueueInfo(std::make_shared<Kavrin::GameOverResult>());
  // Put in front, so the order is now 50115, 0, 50201, jackpot. The first two pass silently, 50201
  // shows its box and the jackpot has to wait behind it.
  box.EnqueueInfoFront(LeaveAnswer<BaccaratLeaveRoom_Ans>(50115));  // few chips: the same
  box.SetReady();
  EXPECT_EQ(Shown(), "Notice: The room was closed; you are back in the lobby. (50201)");
  EXPECT_TRUE(box.HasInfoInQueue("Kavrin::GameOverResult"));
  CloseAll();  // as another message does that replaces it
  EXPECT_FALSE(box.HasInfoInQueue("Kavrin::GameOverResult"));
  app.Run(0.5);
  EXPECT_EQ(Shown(), "Jackpot: You have won the jackpot!");
}

TEST_F(MsgBoxTest, EachMessageStaysUntilItIsRead) {
  EnterLobby();
  auto notice = std::make_shared<Kavrin::Lobby::Maintenance_Ntf>();
  // Step 3 is announced in a box that must be closed; step 1, used in the next test, gives a toast
  // with the time left.
  notice->info.step = 3;
  box.EnqueueInfo(std::make_shared<Kavrin::GameOverResult>());
  box.EnqueueInfo(notice);
  // Three seconds without an answer must not bring up the second message.
  app.Run(3);
  EXPECT_EQ(Shown(), "Jackpot: You have won the jackpot!");
  app.Press("OK");
  app.Run(1);
  EXPECT_EQ(Shown(), "Notice: Maintenance has begun.");
  CloseAll();

  // Another box that takes its place is read as well.
  box.EnqueueInfo(std::make_shared<Kavrin::GameOverResult>());
  box.EnqueueInfo(notice);
  // Called for its waiting: the jackpot box has to be open before another box can take its place.
  Shown();
  // This box is made past the queue and replaces the jackpot. The notice still waits until this
  // one is closed as well.
  Managers::Popup().CreateBasicMsgPopup("Other", "Text");
  app.Run(3);
  EXPECT_EQ(Shown(), "Other: Text");
  CloseAll();
  EXPECT_EQ(Shown(), "Notice: Maintenance has begun.");
  CloseAll();

  // The next one waits for the next lobby if the player is taken out of this one.
  box.EnqueueInfo(std::make_shared<Kavrin::GameOverResult>());
  box.EnqueueInfo(notice);
  Shown();
  // The lobby goes while the jackpot is still open. Closing the box then releases nothing, and the
  // notice comes with the next lobby without being queued again.
  Managers::Context().SceneRoot = nullptr;
  CloseAll();
  EXPECT_EQ(Shown(), "");
  EnterLobby();
  EXPECT_EQ(Shown(), "Notice: Maintenance has begun.");
  CloseAll();

  // One that the lobby shows by itself lets nothing through that the lobby holds back.
  box.SetNotReady();
  box.EnterGameRoom_Error(1106, 0, 0, 0, 0);
  box.EnqueueInfo(notice);
  Shown();
  // Closing the error's box must not count as SetReady: the notice stays in the queue until the
  // gate is opened below.
  CloseAll();
  EXPECT_EQ(Shown(), "");
  box.SetReady();
  EXPECT_EQ(Shown(), "Notice: Maintenance has begun.");
}

TEST_F(MsgBoxTest, MaintenanceIsAToastUntilItBegins) {
  EnterLobby();
  auto notice = std::make_shared<Kavrin::Lobby::Maintenance_Ntf>();
  notice->info.step = 1;
  notice->info.remainTime = 600;
  box.EnqueueInfo(notice);
  EXPECT_EQ(Shown(), "(Maintenance begins in 10min.)");
  CloseAll();
  // The same object is changed and queued again, which works because its earlier toast has already
  // been read. Minutes are rounded up: 600 seconds give 10, and 59 give 1 rather than 0.
  notice->info.remainTime = 59;
  box.EnqueueInfo(notice);
  EXPECT_EQ(Shown(), "(Maintenance begins in 1min.)");
  CloseAll();
  notice->info.step = 3;
  box.EnqueueInfo(notice);
  EXPECT_EQ(Shown(), "Notice: Maintenance has begun.");
}

TEST_F(MsgBoxTest, EntryErrorsTellTheAmountThatIsAsked) {
  // Sets up one channel for each kind of limit: Holdem channel 2 asks for at least 50000, and
  // Baccarat channel 3 stops at 70000. The rows below reach them by game code and channel number.
  auto& cards = Managers::Data().CardGameChannel();
  cards.ChannelListHoldem.emplace_back();
  cards.ChannelListHoldem[0].channelCode = 2;
  cards.ChannelListHoldem[0].config.min = 50000;
  auto& casino = Managers::Data().CasinoGameChannel();
  casino.ChannelListBaccarat.emplace_back();
  casino.ChannelListBaccarat[0].config.channelCode = Kavrin::Baccarat::TCHANNEL_CODE(3);
  casino.ChannelListBaccarat[0].config.maxChips = 70000;
  // Code 1008 shows the three ways a lookup can end: channel 0 gives a toast, channel 2 is found
  // and its 50000 goes into the text, and channel 9 is unknown, so the box names no amount. Code
  // 1104 shows nothing, and a code without a text of its own, such as 777, is put in brackets
  // behind a general one.
  struct {
    int code, gameCode, channel;
    bool fyxCoin;
    std::string_view shown;
  } cases[] = {
      {1008, 1004, 0, true, "(You have too little money.)"},
      {1008, 1004, 2, true, "Can't enter: You need at least 50000 FyxCoins."},
      {1008, 1004, 9, true, "Can't enter: You have too little money."},
      {1013, 2001, 3, false, "Can't enter: You can't enter with 70000 chips or more."},
      {1013, 1004, 2, true, "(You have reached the limit of FyxCoins.)"},
      {1013, 1001, 1, false, "(You have reached the limit of chips.)"},
      {1104, 1004, 1, false, ""},
      {3006, 1004, 1, false, "Can't enter: There is no room 1234."},
      {50401, 2001, 1, false, "Can't enter: You were sent out of this room."},
      {777, 2001, 1, false, "Can't enter: You could not enter. (777)"},
  };
  for (auto& each : cases) {
    SCOPED_TRACE(each.code);
    // Each row starts from a single lobby, so a place from the row before can't affect the text.
    Managers::Locator().Clear();
    if (each.fyxCoin)
      Managers::Locator().Push(std::make_shared<Location_Lobby_FyxCoin>());
    else
      Managers::Locator().Push(std::make_shared<Location_Lobby_PokerChip>());
    // The last argument is the room number, which the text for 3006 repeats.
    box.EnterGameRoom_Error(each.code, each.gameCode, each.channel, 0, 1234);
    EXPECT_EQ(Shown(), each.shown);
    // Without this the next row would find the old box, and the row for 1104 would not see an
    // empty screen.
    CloseAll();
  }
}

}  // namespace
}  // namespace client
