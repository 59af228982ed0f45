/*
 * Puts a machine in front of a server that refuses, garbles or withholds its answers, and checks
 * how often the client asks, which code its box shows and whether the way out works. The
 * operator's rule for one kind of request is replaced by an answer, a handler or silence, and
 * FollowRule puts the normal behaviour back. Requests pile up until they are taken, so a count
 * covers what has come since the last taking; the fixture therefore empties the init requests
 * after it has entered.
 */
#include "app/popups/loading.h"
#include "engine/core/scenes.h"
#include "net/network_helper.h"
#include "practice/legacy/record_writer.h"
#include "practice/slots/named_rounds.h"
#include "protocol/Kavrin/Lobby/OverMoney_Ntf.h"
#include "protocol/Kavrin/Lobby/Slot_End_Ans.h"
#include "protocol/Kavrin/Lobby/Slot_End_Req.h"
#include "protocol/Kavrin/Lobby/Slot_Init_Ans.h"
#include "protocol/Kavrin/Lobby/Slot_Leave_Room_Ans.h"
#include "protocol/Kavrin/Lobby/Slot_Leave_Room_Req.h"
#include "protocol/Kavrin/Lobby/Slot_Start_Ans.h"
#include "protocol/Kavrin/Lobby/Slot_Step_Req.h"
#include "slots/host/slot_game_process.h"
#include "slots/host/slot_game_top_ui.h"
#include "slots/legacy/host/in_game_network.h"
#include "slots/legacy/host/slot_game_scene_hd.h"
#include "slots/legacy/hub/hub.h"
#include "slots/legacy/support/legacy_player.h"

namespace client::legacy {
namespace {

namespace Lobby = Kavrin::Lobby;

// An open machine whose server answers badly, or not at all.
class LegacyHost : public testing::Test {
 protected:
  struct BadAnswer {
    int errorCode;
    std::string data;
    // Counts the first request as well: 4 is one request and three repeats.
    int requests;      // until the host gives up
    std::string mark;  // in the box
  };

  void SetUp() override {
    player.app.SetLocale("en");
    ASSERT_TRUE(player.Enter());
    TakeAll<Lobby::Slot_Init_Req>();
  }
  template <class Request>
  int TakeAll() {
    int count = 0;
    while (op.Take<Request>()) ++count;
    return count;
  }
  bool Shows(const std::string& words) {
    return player.app.Until([&] { return player.app.Shown().find(words) != words.npos; });
  }
  void Spin(const std::string& round) {
    ASSERT_TRUE(practice::NamedRounds::Current().Request(round));
    ASSERT_TRUE(player.app.Until([&] { return player.TryPress("Spin"); }, 5));
  }
  // Where the game can't go on, the box leads out.
  void LeaveByTheBoxAndReopen() {
    player.app.Press("OK");
    // The indicator has to be hidden as well as the machine unloaded before it is opened again.
    ASSERT_TRUE(player.app.Until(
        [] { return !SlotGameProcess::Instance().IsLoaded && !Managers::Indicator().IsShow(); }));
    player.app.Run(1);
    ASSERT_TRUE(player.Enter());
    TakeAll<Lobby::Slot_Init_Req>();
  }

  LegacyPlayer player{902};
  practice::Operator& op = player.app.op;
};

TEST_F(LegacyHost, ABadInitAnswerIsAskedForThreeTimesMore) {
  zqDebug::ActiveLog() = false;  // an unreadable record is an error line
  for (const BadAnswer& bad : {BadAnswer{1, "AAAA", 4, "(I1)"},
                               {0, "", 4, "(I2)"},
                               {0, "<HTML>", 4, "(I3)"},
                               {0, "AAAA", 1, "data can't be read"}}) {
    Lobby::Slot_Init_Ans answer;
    answer.errorCode = bad.errorCode;
    answer.initData = bad.data;
    op.Answer(answer);
    // The init is sent again from an open machine, so the box comes up there and not during
    // loading.
    FindInScene<InGameNetwork>()->SendMessage_GameInit();
    EXPECT_TRUE(Shows(bad.mark)) << bad.mark;
    EXPECT_EQ(TakeAll<Lobby::Slot_Init_Req>(), bad.requests) << bad.mark;
    // The reopening needs a good init answer, so the rule comes back before it.
    op.FollowRule<Lobby::Slot_Init_Req>();
    // An ASSERT inside the helper ends just the helper; this wrapper carries the failure on to the
    // test.
    ASSERT_NO_FATAL_FAILURE(LeaveByTheBoxAndReopen());
  }
}

TEST_F(LegacyHost, ABadStartAnswerIsAskedForAgainUnlessItIsARefusal) {
  zqDebug::ActiveLog() = false;
  // Can be decoded, but has a single reel, which counts as unreadable too and is not asked for
  // again.
  const std::string oneReel = practice::WriteGameStart({.symbols = {{1, 2, 3}}});
  for (const BadAnswer& bad : {BadAnswer{0, "", 4, "(S2)"},
                               {4705, "", 4, "(S3)"},
                               {4707, "", 1, "(S4)"},
                               {4708, "", 1, "don't have enough chips"},
                               {0, "<!doctype html>", 4, "(S5)"},
                               {0, "AAAA", 1, "data can't be read"},
                               {0, practice::WriteGameStart({}), 1, "data can't be read"},
                               {0, oneReel, 1, "data can't be read"}}) {
    Lobby::Slot_Start_Ans answer;
    answer.errorCode = bad.errorCode;
    answer.mainData = bad.data;
    op.Answer(answer);
    Spin("lose");
    EXPECT_TRUE(Shows(bad.mark)) << bad.mark;
    EXPECT_EQ(TakeAll<Lobby::Slot_Start_Req>(), bad.requests) << bad.mark;
    ASSERT_NO_FATAL_FAILURE(LeaveByTheBoxAndReopen());
  }
}

TEST_F(LegacyHost, AGoodAnswerToARepeatedStartPlaysOnAndClearsTheCount) {
  // The second round fails three times again: were the count of the first one kept, it would give
  // up before the good answer.
  for (int round = 0; round < 2; ++round) {
    int failures = 0;
    op.On<Lobby::Slot_Start_Req>([&](practice::Session& client, const Lobby::Slot_Start_Req&) {
      client.Send(Lobby::Slot_Start_Ans{});
      ++failures;
    });
    const int64_t before = player.Balance();
    Spin("lose");
    ASSERT_TRUE(player.app.Until([&] { return failures == 3; }));
    // After three empty answers the rule handles the fourth request. The handler took no bet for
    // the first three, so the round costs one bet.
    op.FollowRule<Lobby::Slot_Start_Req>();
    ASSERT_TRUE(player.PlayUntil([&] { return player.IsIdle(); }));
    EXPECT_EQ(TakeAll<Lobby::Slot_Start_Req>(), 4);
    EXPECT_EQ(before - player.Balance(), Hub().money->BetMoney());
  }
}

TEST(LegacyMachines, AFailedLoadingLeavesAWayOutThoughTheServerRefusesAtFirst) {
  LegacyPlayer player(902);
  Lobby::Slot_Init_Ans failure;
  failure.errorCode = 1;
  player.app.op.Answer(failure);
  Lobby::Slot_Leave_Room_Ans refusal;
  refusal.errorCode = 4711;
  player.app.op.Answer(refusal);
  // Enter doesn't return before the loading screen has gone, so the box of the failed init has to
  // be confirmed from here.
  player.whileLoading = [&] {
    if (player.app.Message()) player.app.Press(player.app.Message()->btnConfirm);
  };
  ASSERT_TRUE(player.Enter());  // until the loading screen has gone
  // Up to here a request to leave is refused with 4711; from now on the home button has to work.
  player.app.op.FollowRule<Lobby::Slot_Leave_Room_Req>();
  player.app.Press(SlotGameProcess::Instance().HDScene->MenuScript->ImgHomeBtn);
  EXPECT_TRUE(player.app.Until([] { return !SlotGameProcess::Instance().IsLoaded; }));
}

TEST(LegacyMachines, PlayAlsoInTheLandscapeScene) {
  for (int id : {16, 902}) {  // one of each flow
    LegacyPlayer player(id);
    player.isUpright = false;
    ASSERT_TRUE(player.Enter());
    EXPECT_TRUE(Scenes::Current().IsLoaded("Scene_SlotGame_H"));
    EXPECT_TRUE(player.Play("lose"));
  }
}

TEST_F(LegacyHost, ANoticeChangesWhatTheNextBetIsCoveredWith) {
  // PlayPoint is a thousand times the chips, so 77,000 chips are held as 77,000,000; the division
  // drops a remainder.
  auto covers = [&](int64_t chips) {
    return player.app.Until([=] { return Hub().money->PlayPoint / 1000 == chips; }, 5);
  };
  Lobby::OverMoney_Ntf notice;
  notice.gold = 77'000;
  op.lobby.Push(notice);
  EXPECT_TRUE(covers(77'000));
  // A lost spin is over at the server before its reels have stopped.
  Spin("lose");
  ASSERT_TRUE(player.app.Until([] { return Hub().isGameBreak(); }));
  // The reels are still turning while the end has already been answered, so the second notice
  // falls between the two.
  ASSERT_TRUE(Hub().logic->IsGameEndComplete);
  notice.gold = 88'000;
  op.lobby.Push(notice);
  EXPECT_TRUE(covers(88'000));
  EXPECT_TRUE(Hub().isMainReady());
}

TEST_F(LegacyHost, WhoWantsToLeaveDuringALostSpinLeavesAfterIt) {
  Spin("lose");
  ASSERT_TRUE(player.app.Until([] { return Hub().isGameBreak(); }));
  // The exit is reserved and the spin goes on; the count of one start shows that no further spin
  // follows it.
  SlotGameProcess::Instance().Reservation_ExitRoom();
  EXPECT_TRUE(player.app.Until([] { return !SlotGameProcess::Instance().IsLoaded; }));
  EXPECT_EQ(TakeAll<Lobby::Slot_Start_Req>(), 1);
}

// A machine that saves nothing ends, on opening, a game that the server may still hold.
TEST_F(LegacyHost, TheLateEndOfAnEarlierGameDoesNotEndTheSpinThatBegins) {
  // Answers the start with the end of a game and nothing else. Taking it for the end of this spin
  // would close a round whose result has not arrived.
  op.On<Lobby::Slot_Start_Req>([](practice::Session& client, const Lobby::Slot_Start_Req&) {
    client.Send(Lobby::Slot_End_Ans{});
  });
  Spin("lose");
  player.app.Run(1);
  EXPECT_FALSE(Hub().logic->IsGameEndComplete);
}

TEST_F(LegacyHost, ARefusedEndIsShownWithItsCodeAndLeadsOut) {
  Lobby::Slot_End_Ans answer;
  answer.errorCode = 4711;
  op.Answer(answer);
  Spin("lose");
  ASSERT_TRUE(Shows("(E2 4711)"));
  player.app.Press("OK");
  EXPECT_TRUE(player.app.Until([] { return !SlotGameProcess::Instance().IsLoaded; }));
}

TEST_F(LegacyHost, ASilentServerIsNotAskedAgainForWhatMovesMoney) {
  // A start without an answer may still have been carried out, so it isn't sent twice, whereas an
  // empty answer is asked for again.
  op.Ignore<Lobby::Slot_Start_Req>();
  Spin("lose");
  ASSERT_TRUE(Shows("(S1)"));
  EXPECT_EQ(TakeAll<Lobby::Slot_Start_Req>(), 1);
  op.FollowRule<Lobby::Slot_Start_Req>();
  ASSERT_NO_FATAL_FAILURE(LeaveByTheBoxAndReopen());
  op.Ignore<Lobby::Slot_End_Req>();
  Spin("lose");
  ASSERT_TRUE(Shows("(E1)"));
  EXPECT_EQ(TakeAll<Lobby::Slot_End_Req>(), 1);
}

TEST_F(LegacyHost, StepsWithoutAnAnswerTimeOutInTurnAndTheRoundIsStillPaid) {
  zqDebug::ActiveLog() = false;  // a time-out is an error line
  op.Ignore<Lobby::Slot_Step_Req>();
  InGameNetwork& network = *FindInScene<InGameNetwork>();
  // Two steps are handed over, and the second is not sent while the first waits. Just short of the
  // time-out one request has come; two seconds later the first has expired and the second is out;
  // after another time-out nothing is pending and the repeat count is 0.
  for (int step : {10, 50}) network.SendRestoreData(step);
  player.app.Run(NetworkHelper::kTimeout - 1);
  EXPECT_EQ(TakeAll<Lobby::Slot_Step_Req>(), 1);
  player.app.Run(2);
  EXPECT_EQ(TakeAll<Lobby::Slot_Step_Req>(), 1);
  player.app.Run(NetworkHelper::kTimeout);
  EXPECT_EQ(network.lastProtocol, BaseClient::PROTOCOL_TYPE::NONE);
  EXPECT_EQ(network.currentRetryCount, 0);
  EXPECT_TRUE(player.Play("win"));
}

TEST_F(LegacyHost, TheClientRepeatsATimedOutRequestThreeTimes) {
  zqDebug::ActiveLog() = false;
  op.Ignore<Lobby::Slot_End_Req>();
  InGameNetwork& network = *FindInScene<InGameNetwork>();
  network.SendMessage_GameEnd();
  // Raises the time-out by hand instead of waiting for it. The first three bring a repeat each,
  // the fourth puts the client into GAME_ERROR: 1 + 3 = 4 requests.
  for (int timeOut = 0; timeOut < 4; ++timeOut) {
    EXPECT_NE(network.clientState, BaseClient::CLIENT_STATE::GAME_ERROR);
    SlotGameScene_HD::Current()->OnError.Raise(SlotGameScene_HD::kTimeOutCode, "");
    player.app.Run(1);
  }
  EXPECT_EQ(network.clientState, BaseClient::CLIENT_STATE::GAME_ERROR);
  EXPECT_EQ(TakeAll<Lobby::Slot_End_Req>(), 4);
}

}  // namespace
}  // namespace client::legacy
