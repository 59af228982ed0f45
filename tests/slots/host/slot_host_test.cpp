/*
 * Plays visits to machine 1012 from the slot lobby against a practice operator, and checks what
 * the player sees, which requests the operator gets and whether both sides have the same balance.
 * A visit goes from SetSlotGameStart through loading to the machine's IdleState, where spins and
 * bets start, and ends when a leave request is granted and process.IsLoaded turns false. Spins are
 * queued with the dealer in the order in which the machine will ask for them. Faults come from
 * answers that the operator refuses, ignores, delays, doubles or pushes without a request.
 */
#include "app/data/settings_datas.h"
#include "app/hub/data.h"
#include "app/hub/my_info.h"
#include "app/navigation/location.h"
#include "app/navigation/locator.h"
#include "app/popups/loading.h"
#include "engine/core/scenes.h"
#include "engine/io/files.h"
#include "engine/platform/device.h"
#include "engine/text/format.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "features/security/over_money_get_datas.h"
#include "lobby/lobby_app.h"
#include "practice/content_server.h"
#include "practice/slots/slot_dealer.h"
#include "protocol/Kavrin/Lobby/ConnectorVersion_Req.h"
#include "protocol/Kavrin/Lobby/InsuranceType.h"
#include "protocol/Kavrin/Lobby/Login_Req.h"
#include "protocol/Kavrin/Lobby/MoneyInsurance_Ntf.h"
#include "protocol/Kavrin/Lobby/OverMoney_Ntf.h"
#include "protocol/Kavrin/Lobby/Slot_Leave_Room_Ans.h"
#include "protocol/Kavrin/Lobby/Slot_Leave_Room_Req.h"
#include "protocol/Kavrin/Lobby/Slot_S2_Req.h"
#include "slots/framework/foundation/sound/sound_system.h"
#include "slots/framework/machine/slot_machine.h"
#include "slots/framework/ui/bottom_ui.h"
#include "slots/host/downloads/slot_bundle_manager.h"
#include "slots/host/posters/slot_posters.h"
#include "slots/host/slot_chip_bank.h"
#include "slots/host/slot_game_process.h"
#include "slots/host/slot_game_scene_s2.h"
#include "slots/host/slot_game_top_ui.h"
#include "slots/host/slot_loading.h"
#include "slots/machine_visit.h"
#include "slots/machines/1012/slot_machine_1012.h"  // links the machine that these tests open
#include "startup/start_app.h"

namespace client {
namespace {

using Kavrin::Lobby::Slot_Leave_Room_Ans;
using Kavrin::Lobby::Slot_Leave_Room_Req;
using Kavrin::Lobby::Slot_S2_Ans;
using Kavrin::Lobby::Slot_S2_Req;
using practice::SlotDealer;

// A player with the bundles of machine 1012, in the slot lobby.
class SlotHostTest : public testing::Test {
 protected:
  LobbyApp app;
  practice::Operator& op = app.op;
  // Needs a client that is already logged in, as LobbyApp provides; without a session there would
  // be nothing to refer to. It is the operator's own record, through which the tests read and
  // change the account.
  practice::Player& player = *op.lobby.Sessions().begin()->second->player;
  SlotGameProcess& process = SlotGameProcess::Instance();

  SlotHostTest() {
    EXPECT_TRUE(DownloadMachine(app, 1012));
    app.GoTo(GAME_CODE_SLOT);
  }
  Ref<SlotGameScene_S2> Scene() { return process.S2Scene; }
  Ref<slots::SlotMachine> Machine() { return Scene()->S2SlotPlayer.slotMachine; }

  void Enter(int screenType = 0) {
    process.SetSlotGameStart(1012, screenType, Kavrin::Lobby::SLOT_DISPLAY_AREA::ALL, 3,
                             "Lobby_Slot");
    // Scene and machine are tested first, because IsIn goes through both and they don't exist
    // before loading has got that far. A failed ASSERT leaves only Enter, not the test that called
    // it.
    ASSERT_TRUE(app.Until([&] { return Scene() && Machine() && IsIn("IdleState"); }, 60));
    app.Run(1);
  }
  bool IsIn(std::string_view state) { return Machine()->CurrentState == state; }
  void Deal(std::string spin) { SlotDealer::Current().Queue("spin", std::move(spin)); }
  void Spin() {
    Machine()->StartSpin();
    // The stop is awaited first: right after StartSpin the machine may still be idle, and a wait
    // for IdleState alone could end before the spin has begun.
    EXPECT_TRUE(app.Until([&] { return IsIn("SpinStopState"); }));
    EXPECT_TRUE(app.Until([&] { return IsIn("IdleState"); }));
    app.Step(2);
  }
  // From an error box, though the server refuses at first.
  void LeaveAtTheSecondAttempt() {
    Slot_Leave_Room_Ans refusal;
    refusal.errorCode = 4711;
    op.Answer(refusal);
    app.Press(app.Message()->btnConfirm);
    ASSERT_TRUE(app.Sees("4711", 5));
    app.Press(app.Message()->btnConfirm);
    app.Run(1);
    // Up to here the operator refuses the leave requests. Now its usual rule applies again, and
    // the home button gets the player out.
    op.FollowRule<Slot_Leave_Room_Req>();
    app.Press(Scene()->MenuScript->ImgHomeBtn);
    EXPECT_TRUE(app.Until([&] { return !process.IsLoaded; }));
  }
  // The player's balance, as the client and the operator have it.
  std::pair<int64_t, int64_t> Balances() {
    // The operator keeps whole chips and thousandths apart, the client one number: 100,000,000 and
    // 345 make 100,000,000,345.
    return {process.TotalBit(), player.account.coin * 1000 + player.account.coinFloat};
  }
};

constexpr std::string_view kNothing = R"({"syms":[1,2,3,4,5,2,3,4,5,6,3,4,5,6,8]})";

TEST_F(SlotHostTest, FromTheLobbyToASpinAndBack) {
  player.account.coinFloat = 345;
  Enter();
  // The two variables are initialised from left to right, so they get the first two requests in
  // the order in which they were sent.
  Msg<Slot_S2_Req> enter = op.Take<Slot_S2_Req>(), bet = op.Take<Slot_S2_Req>();
  EXPECT_EQ(enter->req, "enter");
  EXPECT_EQ(enter->displayIndex, 3);
  EXPECT_EQ(enter->lobbyLocation, "Lobby_Slot");
  EXPECT_EQ(bet->req, "bet");
  EXPECT_EQ(bet->bet, Machine()->GetCurrentTotalBet());
  EXPECT_EQ(Balances().first, Balances().second);
  EXPECT_TRUE(app.Shows("100,000,000,345"));

  Deal(R"({"earn":2500,"syms":[1,2,3,4,5,2,2,2,5,6,3,4,5,6,8],
           "pays":[{"line":1,"pos":224,"ori":2500,"pay":2500,"mul":1}]})");
  Spin();
  EXPECT_EQ(op.Take<Slot_S2_Req>()->req, "spin");
  // Bet and win are in thousandths like the total, so they need no conversion.
  EXPECT_EQ(Balances().first, 100'000'000'345 - bet->bet + 2500);
  EXPECT_EQ(Balances().first, Balances().second);
  EXPECT_EQ(Machine()->Info->coins, Balances().first);
  EXPECT_EQ(MyInfo::Instance().Coin(), player.account.coin);

  app.Press("Chip bank");
  const Ref<SlotChipSavingTooltip>& saving = Scene()->MenuScript->_chipSavingTooltip;
  EXPECT_TRUE(app.Until([&] { return saving->_txtValue->text == "0.1%"; }, 2));

  app.Press(Scene()->MenuScript->ImgHomeBtn);
  EXPECT_TRUE(op.WaitFor<Slot_Leave_Room_Req>());
  EXPECT_TRUE(app.Until([&] { return !process.IsLoaded; }));
  EXPECT_EQ(app.Place().find("Slot\n"), std::string::npos);
}

TEST_F(SlotHostTest, OneBetAtATimeAndOnlyWhileIdle) {
  Enter();
  while (op.Take<Slot_S2_Req>()) continue;
  int64_t next = Machine()->GetNextTotalBet();
  Machine()->DispatchTotalBetRequest(next);
  // This bet is dropped and not queued, as the first is still without an answer.
  Machine()->DispatchTotalBetRequest(next + 1);
  EXPECT_TRUE(app.Until([&] { return Machine()->GetCurrentTotalBet() == next; }));
  EXPECT_EQ(op.Take<Slot_S2_Req>()->bet, next);
  EXPECT_FALSE(op.Take<Slot_S2_Req>());

  Deal(std::string(kNothing));
  Machine()->StartSpin();
  app.Step(3);
  // A bet during a spin isn't made up for later either, which is why the check comes after the
  // return to IdleState.
  Machine()->DispatchTotalBetRequest(next);
  app.Until([&] { return IsIn("IdleState"); });
  EXPECT_EQ(op.Take<Slot_S2_Req>()->req, "spin");
  EXPECT_FALSE(op.Take<Slot_S2_Req>());
}

// However the box goes, and as often as the server refuses to let the player go.
TEST_F(SlotHostTest, WhatCanNotGoOnLeadsBackToTheLobby) {
  Enter();
  Slot_Leave_Room_Ans refusal;
  refusal.errorCode = 4711;
  op.Answer(refusal);
  // An error code other than 0 decides the text by itself. With 0 it depends on the request: an
  // unreadable or incomplete response to each kind has a number of its own.
  struct {
    int errorCode;
    std::string req, response, shown;
  } cases[] = {{5054, "spin", "", "You don't have enough chips."},
               {5001, "spin", "", "(A2)"},
               {0, "enter", "no JSON", "(A3)"},
               {0, "bet", "{}", "(A5)"},
               {0, "spin", "{\"data\":5}", "(A6)"},
               {0, "choice", "", "(A7)"},
               {0, "special", "", "(A8)"}};
  for (auto& each : cases) {
    SCOPED_TRACE(each.shown);
    Slot_S2_Ans answer;
    answer.errorCode = each.errorCode;
    answer.req = each.req;
    answer.response = each.response;
    op.lobby.Push(answer);
    EXPECT_TRUE(app.Sees(each.shown, 5));
    // The box goes without its button being pressed, and the leave request has to follow all the
    // same. The operator's refusal opens another box; pressing that away leaves the machine open
    // for the next case.
    app.CloseMessages();  // as another message would
    EXPECT_TRUE(op.WaitFor<Slot_Leave_Room_Req>());
    EXPECT_TRUE(app.Sees("4711", 5));
    app.Press(app.Message()->btnConfirm);
    app.Run(1);
  }
  op.FollowRule<Slot_Leave_Room_Req>();
  app.Press(Scene()->MenuScript->ImgHomeBtn);
  EXPECT_TRUE(app.Until([&] { return !process.IsLoaded; }));
}

TEST_F(SlotHostTest, ASilentServerEndsTheSpinWithAWayOut) {
  Enter();
  op.Ignore<Slot_S2_Req>();
  Machine()->StartSpin();
  // The port is held for 20 seconds, which don't count as silence. Once it is free, (A1) comes no
  // sooner than after 5 + 9 = 14 seconds and no later than after 19. The stray answer in between
  // isn't taken for that of the spin.
  app.stuckPorts = {op.lobby.Port()};  // after a tunnel it may yet answer
  app.Run(20);
  app.stuckPorts.clear();
  app.Run(5);
  op.lobby.Push(Slot_S2_Ans());  // to nothing that the machine has asked
  app.Run(9);
  EXPECT_FALSE(app.Shows("(A1)"));
  EXPECT_TRUE(app.Sees("(A1)", 5));
  op.Ignore<Slot_Leave_Room_Req>();
  app.Press(app.Message()->btnConfirm);
  app.Run(16);  // nor is there an answer to that
  app.Press(app.Message()->btnConfirm);
  app.Run(1);
  op.On<Slot_Leave_Room_Req>([](practice::Session& client, const Slot_Leave_Room_Req&) {
    // The second answer arrives when the first has already let the player go. It must not lead out
    // of the lobby again, as the last check shows.
    for (int i = 0; i < 2; ++i) client.Send(Slot_Leave_Room_Ans());  // the first was only late
  });
  app.Press(Scene()->MenuScript->ImgHomeBtn);
  EXPECT_TRUE(app.Until([&] { return !process.IsLoaded; }));
  app.Run(1);
  EXPECT_TRUE(Managers::Locator().Contain<Location_Lobby_Slot>());
}

TEST_F(SlotHostTest, TheMachineGoesOnAfterTwoLeaveRequestsWithoutAnAnswer) {
  Enter();
  op.Ignore<Slot_Leave_Room_Req>();
  // The second request starts the wait anew: about 16 seconds after the first the machine is still
  // paused, and about 16 after the second it goes on. Hiding the loading indicator doesn't end the
  // wait.
  for (int i = 0; i < 2; ++i) {
    app.Press(Scene()->MenuScript->ImgHomeBtn);
    EXPECT_TRUE(op.WaitFor<Slot_Leave_Room_Req>());
    app.Run(8);
    Managers::Indicator().ShowLoading(false);  // as the answer to any other request may do
  }
  EXPECT_TRUE(Machine()->IsPause());
  app.Run(8);
  EXPECT_TRUE(app.Message());
  EXPECT_FALSE(Machine()->IsPause());
}

TEST_F(SlotHostTest, AnAnswerThatIsTooLateLeadsToNoFurtherBet) {
  Enter();
  op.On<Slot_S2_Req>([&](practice::Session& client, const Slot_S2_Req& request) {
    // Shared, because the answer is sent 17 seconds later, long after this handler has returned.
    auto answer = std::make_shared<Slot_S2_Ans>();
    SlotDealer::Current().Answer(player, request, *answer);
    client.SendLater(17, answer);
  });
  Deal(std::string(kNothing));
  Machine()->MachineUI->SetAutoSpin(true);
  ASSERT_TRUE(app.Sees("(A1)", 20));
  while (op.Take<Slot_S2_Req>()) continue;
  EXPECT_TRUE(app.Until([&] { return IsIn("IdleState"); }, 20));
  app.Run(2);
  EXPECT_FALSE(op.Take<Slot_S2_Req>());
  EXPECT_TRUE(app.Shows("(A1)"));
}

TEST_F(SlotHostTest, AnswersThatComeTwiceOrNeverCostNoMachineThatCanGoOn) {
  // Set before Enter, so that the requests of the entry are answered twice as well.
  op.On<Slot_S2_Req>([&](practice::Session& client, const Slot_S2_Req& request) {
    Slot_S2_Ans answer;
    SlotDealer::Current().Answer(player, request, answer);
    for (int i = 0; i < 2; ++i) client.Send(answer);
  });
  Enter();
  op.Ignore<Slot_S2_Req>();
  Machine()->DispatchTotalBetRequest(Machine()->GetNextTotalBet());
  app.Run(1);
  op.FollowRule<Slot_S2_Req>();
  Deal(std::string(kNothing));
  Spin();
  // Gives the unanswered bet time to run out. That must not raise an error, since the machine has
  // gone on with a spin in the meantime.
  app.Run(16);
  EXPECT_TRUE(IsIn("IdleState"));
  EXPECT_FALSE(app.Message());
}

TEST_F(SlotHostTest, AMachineThatCanNotBeLoadedReplacesTheLoadingScreenByAnError) {
  // Spoils the file after the fixture has installed it, so that the visit begins as usual and the
  // loading fails.
  files::Write(SlotBundleManager::GetSlotAssetBundleLocalPath("slot_1012"), "damaged");
  process.SetSlotGameStart(1012, 0, Kavrin::Lobby::SLOT_DISPLAY_AREA::ALL, 3, "Lobby_Slot");
  ASSERT_TRUE(app.Sees("(L2)", 60));
  EXPECT_FALSE(Scene()->LoadingObject->IsActive());
  EXPECT_FALSE(Scene()->LoadingSlider->object->IsActive());
  LeaveAtTheSecondAttempt();
}

TEST_F(SlotHostTest, ARefusedEntryLeavesAWayOut) {
  Slot_S2_Ans refusal;
  refusal.errorCode = 5001;
  op.Answer(refusal);
  process.SetSlotGameStart(1012, 0, Kavrin::Lobby::SLOT_DISPLAY_AREA::ALL, 3, "Lobby_Slot");
  ASSERT_TRUE(app.Sees("(A2)", 60));
  LeaveAtTheSecondAttempt();
}

TEST_F(SlotHostTest, ASpecialAnswerWithoutARecordIsAnErrorOnlyIfTheMachineWaitsForIt) {
  Enter();
  op.Ignore<Slot_S2_Req>();
  Slot_S2_Ans answer;
  answer.req = "special";
  answer.response = "{}";
  // The machine hasn't asked for this one, so it is passed over. After DispatchSpecialRequest the
  // same answer is awaited, and without a record it is an error. The operator ignores the request
  // so that no answer of its own gets in first.
  op.lobby.Push(answer);
  app.Run(1);
  EXPECT_FALSE(app.Shows("(A8)"));
  Machine()->DispatchSpecialRequest("pick");
  op.lobby.Push(answer);
  app.Run(1);
  EXPECT_TRUE(app.Shows("(A8)"));
}

TEST_F(SlotHostTest, LeavesAfterTheSpinWhenAskedToMeanwhile) {
  Enter();
  Deal(std::string(kNothing));
  // Auto spin would go on to another bet. The reservation switches it off at once but holds the
  // leave request back until the running spin is over.
  Machine()->SetAutoSpin(true);
  Machine()->StartSpin();
  app.Step(3);
  process.Reservation_ExitRoom();
  EXPECT_FALSE(Machine()->autoSpin);
  app.Step(5);
  EXPECT_FALSE(op.Take<Slot_Leave_Room_Req>());
  EXPECT_TRUE(op.WaitFor<Slot_Leave_Room_Req>());
}

TEST_F(SlotHostTest, NoFreeSpinFollowsTheLeaveRequestUnlessItIsRefused) {
  Enter();
  // Three answers for one start: the spin that wins two free spins, then these two, with 1 and 0
  // remaining.
  Deal(R"({"syms":[1,2,3,4,5,2,3,4,5,6,3,4,5,6,8],
           "free_start":true,"free_total":2,"free_remained":2})");
  Deal(R"({"syms":[1,2,3,4,5,2,3,4,5,6,3,4,5,6,8],"free_total":2,"free_remained":1})");
  Deal(R"({"syms":[1,2,3,4,5,2,3,4,5,6,3,4,5,6,8],"free_total":2,"free_remained":0})");
  Machine()->StartSpin();
  ASSERT_TRUE(app.Until([&] { return Machine()->Info->FreespinCurrentCount == 1; }, 60));
  // As long as the leave request has no answer, the second free spin is held back. The refusal
  // pushed below releases it; otherwise the player would be left with a machine that stands still.
  op.Ignore<Slot_Leave_Room_Req>();
  process.Reservation_ExitRoom();
  ASSERT_TRUE(op.WaitFor<Slot_Leave_Room_Req>());
  while (op.Take<Slot_S2_Req>()) continue;
  app.Run(5);
  EXPECT_FALSE(op.Take<Slot_S2_Req>());
  Slot_Leave_Room_Ans refusal;
  refusal.errorCode = 4711;
  op.lobby.Push(refusal);
  EXPECT_TRUE(op.WaitFor<Slot_S2_Req>());
}

TEST_F(SlotHostTest, ANoticeOfTheBalanceWaitsForTheEndOfTheSpin) {
  Enter();
  Deal(std::string(kNothing));
  Machine()->StartSpin();
  app.Step(3);
  Kavrin::Lobby::OverMoney_Ntf notice;
  notice.gold = 77'777;
  notice.goldBank = 5;
  notice.goldFloat = 21;
  op.lobby.Push(notice);
  app.Step(5);
  // The notice is kept until the spin is over and then replaces the balance: 77,777 chips and 21
  // thousandths make 77,777,021.
  EXPECT_NE(process.Chip(), 77'777);
  EXPECT_TRUE(app.Until([&] { return process.Chip() == 77'777; }));
  EXPECT_EQ(process.TotalBit(), 77'777'021);
  EXPECT_EQ(process.ChipBank(), 5);

  // It holds all that this spin pays.
  Machine()->DispatchEarnCoins(4000);
  EXPECT_EQ(process.Chip(), 77'777);
  ASSERT_TRUE(app.Until([&] { return IsIn("IdleState"); }));
  Deal(R"({"syms":[1,2,3,4,5,2,3,4,5,6,3,4,5,6,8],"earn":5000,"pays":[{"pay":5000}]})");
  int64_t before = process.TotalBit() - Machine()->GetCurrentTotalBet();
  Spin();
  EXPECT_EQ(process.TotalBit(), before + 5000);
}

TEST_F(SlotHostTest, ANoticeOfTheBalanceHidesNothingThatFollowsIt) {
  Enter();
  // Slows the answers down, so that a notice pushed two steps after the start of the spin gets
  // there before the spin's result.
  op.latency = 0.3;
  auto notify = [&] {
    Kavrin::Lobby::OverMoney_Ntf notice;
    notice.gold = player.account.coin;
    notice.goldFloat = player.account.coinFloat;
    op.lobby.Push(notice);
  };
  auto insure = [&] {
    Kavrin::Lobby::MoneyInsurance_Ntf paid;
    paid.type = static_cast<int>(Kavrin::Lobby::InsuranceType::InsuranceType_GoldPayment);
    // Evaluated from the right: the notice gets its 500 first, and the account grows by the same
    // amount.
    player.account.coin += paid.insurance.insuranceMoney = 500;
    op.lobby.Push(paid);
  };
  // Before the answer, the notice holds a balance without this spin, whose result must still
  // count. After it, the balance includes the spin but not the payment that follows. Adding the
  // win twice or losing the 500 would part the two balances.
  for (bool isAfterAnswer : {false, true}) {
    SCOPED_TRACE(isAfterAnswer);
    Deal(R"({"syms":[1,2,3,4,5,2,3,4,5,6,3,4,5,6,8],"earn":5000,"pays":[{"pay":5000}]})");
    Machine()->StartSpin();
    app.Step(2);
    if (!isAfterAnswer) notify();  // the spin isn't booked yet
    ASSERT_TRUE(app.Until([&] { return IsIn("SpinStopState"); }));
    if (isAfterAnswer) {
      notify();
      insure();
      Slot_S2_Ans plain;  // tells no balance
      plain.req = "special";
      plain.response = "{}";
      op.lobby.Push(plain);
    }
    ASSERT_TRUE(app.Until([&] { return IsIn("IdleState"); }));
    app.Step(2);
    EXPECT_EQ(Balances().first, Balances().second);
  }
}

TEST_F(SlotHostTest, ANoticeOfTheBalanceReachesTheIdleMachine) {
  Enter();
  // A notice left at its defaults carries a balance of zero. The idle machine has no spin to wait
  // for, so it has to take this over within a few steps.
  op.lobby.Push(Kavrin::Lobby::OverMoney_Ntf());  // all chips are gone
  app.Step(5);
  EXPECT_FALSE(Machine()->HasEnoughCoinsForSpin());
  Kavrin::Lobby::MoneyInsurance_Ntf paid;
  paid.type = static_cast<int>(Kavrin::Lobby::InsuranceType::InsuranceType_GoldPayment);
  paid.insurance.insuranceMoney = 5'000'000;
  op.lobby.Push(paid);
  app.Step(5);
  EXPECT_EQ(process.Chip(), 5'000'000);
  EXPECT_TRUE(Machine()->HasEnoughCoinsForSpin());
}

TEST_F(SlotHostTest, ANoticeCountsOnceOnTheWayIntoAMachineAndOut) {
  // The visit is started without waiting for it, so that the payment comes in before there is a
  // scene. The second notice comes when the scene has gone again. Both have to reach MyInfo.
  process.SetSlotGameStart(1012, 0, Kavrin::Lobby::SLOT_DISPLAY_AREA::ALL, 3, "Lobby_Slot");
  Kavrin::Lobby::MoneyInsurance_Ntf paid;
  paid.type = static_cast<int>(Kavrin::Lobby::InsuranceType::InsuranceType_MoneyPayment);
  paid.userMoney = 777;
  op.lobby.Push(paid);
  app.Step(5);
  ASSERT_FALSE(Scene()) << "the notice has to come before it";
  EXPECT_EQ(MyInfo::Instance().Money(), 777);

  ASSERT_TRUE(app.Until([&] { return Scene() && Machine() && IsIn("IdleState"); }, 60));
  app.Run(1);
  process.Request_SlotLeaveRoom();
  ASSERT_TRUE(app.Until([&] { return !process.IsLoaded; }));
  Kavrin::Lobby::OverMoney_Ntf notice;
  notice.pid = MyInfo::Instance().PID();
  notice.gold = 55;
  notice.overGoldGet = 3;
  op.lobby.Push(notice);
  ASSERT_TRUE(app.Until([] { return MyInfo::Instance().Coin() == 55; }, 5));
  EXPECT_EQ(Managers::Data().OverMoneyGet().overGoldGet, 3);
}

TEST_F(SlotHostTest, TheOperatorsJackpotIsShownAsItIsPaid) {
  Enter();
  op.On<Slot_S2_Req>([&](practice::Session& client, const Slot_S2_Req& request) {
    Slot_S2_Ans answer;
    SlotDealer::Current().Answer(player, request, answer);
    // Evaluated from the right: the jackpot becomes 5000 and is added to the coins of the answer,
    // and the sum becomes the account's, so both sides agree.
    player.account.coin = answer.coin += answer.jackpot = 5000;
    client.Send(answer);
  });
  Deal(std::string(kNothing));
  Spin();
  // 5000 chips are 5,000,000 thousandths. The space before or the line end after the number keeps
  // it from matching inside a longer one, such as 25,000,000.
  EXPECT_TRUE(app.Until([&] { return app.Shows(" 5,000,000") || app.Shows("5,000,000\n"); }, 20));
  EXPECT_EQ(Balances().first, Balances().second);
}

TEST_F(SlotHostTest, ANoticeDuringFreeSpinsDoesNotHideTheWinsOfTheLaterOnes) {
  Enter();
  Deal(R"({"syms":[1,2,3,4,5,2,3,4,5,6,3,4,5,6,8],
           "free_start":true,"free_total":2,"free_remained":2})");
  for (int left : {1, 0})
    Deal(Format(R"({{"syms":[1,2,3,4,5,2,3,4,5,6,3,4,5,6,8],"free_total":2,"free_remained":{0},
                    "earn":5000,"pays":[{{"pay":5000}}]}})",
                left));
  Machine()->StartSpin();
  // The notice arrives while the win of the first free spin is still to be paid. It covers that
  // win, but the 5000 of the second spin come later and must be added.
  ASSERT_TRUE(app.Until(
      [&] { return Machine()->Info->FreespinCurrentCount == 1 && IsIn("SpinStopState"); }, 60));
  Kavrin::Lobby::OverMoney_Ntf notice;
  notice.gold = player.account.coin;
  notice.goldFloat = player.account.coinFloat;
  op.lobby.Push(notice);
  ASSERT_TRUE(app.Until([&] { return !Machine()->Info->IsFreespin && IsIn("IdleState"); }, 60));
  EXPECT_EQ(Balances().first, Balances().second);
}

// The machine, which doesn't know what happened during the outage, is still there.
TEST(SlotHost, ANoticeAfterANewLoginReachesTheAccount) {
  using Kavrin::Lobby::InsuranceType;
  // Two kinds of notice at two moments make four runs, each with an app of its own.
  for (bool isInsurance : {true, false})
    for (uint32_t moment :
         {Kavrin::Lobby::ConnectorVersion_Req::msgid_, Kavrin::Lobby::Login_Req::msgid_}) {
      SCOPED_TRACE(testing::Message() << isInsurance << " at " << moment);
      StartApp run;
      run.SignIn();
      ASSERT_TRUE(run.Reaches("Scene_Lobby"));
      ASSERT_TRUE(DownloadMachine(run.app, 1012));
      SlotGameProcess::Instance().SetSlotGameStart(1012, 0, Kavrin::Lobby::SLOT_DISPLAY_AREA::ALL,
                                                   0, "Lobby_Slot");
      ASSERT_TRUE(run.Reaches("Scene_SlotGame_H"));
      run.app.Run(10);
      Kavrin::UserInfo_VPClient& account = run.op.Player(MyInfo::Instance().PID()).account;
      // The client isn't told of these 1000, so its old balance plus the payment alone would be
      // wrong at the end.
      account.coin += 1000;
      run.op.OnHandled.Add([&](const practice::Session&, const IRuxMsg& request) {
        // The login's answer doesn't know the payment, before or after which it is told.
        if (request.GetMessageId() == moment) {
          Kavrin::Lobby::MoneyInsurance_Ntf insurance;
          insurance.type = static_cast<int>(InsuranceType::InsuranceType_GoldPayment);
          insurance.insurance.insuranceMoney = 500;
          insurance.userMoney = account.coin + 500;
          Kavrin::Lobby::OverMoney_Ntf limits;
          limits.pid = account.pid;
          limits.money = account.money;
          limits.gold = account.coin + 500;
          run.op.lobby.Push(isInsurance ? static_cast<IRuxMsg&>(insurance) : limits);
        }
        // This comes after the push, so a notice sent at the login states coin + 500 before the
        // account has it. Thus the notices name the same final balance at either moment.
        if (request.GetMessageId() == Kavrin::Lobby::Login_Req::msgid_) account.coin += 500;
      });
      // A second without a network makes the client log in again once it is back.
      Reachability before =
          std::exchange(Device::Current().reachability, Reachability::NotReachable);
      run.app.Run(1);
      Device::Current().reachability = before;
      ASSERT_TRUE(run.Reaches("Scene_Lobby"));
      run.app.Run(3);
      EXPECT_EQ(MyInfo::Instance().Coin(), account.coin);
    }
}

TEST_F(SlotHostTest, ABetAboveThePlayersGradeCostsNoMachine) {
  std::vector<int64_t> asked;
  int64_t allowed = 0;
  op.On<Slot_S2_Req>([&](practice::Session& client, const Slot_S2_Req& request) {
    Slot_S2_Ans answer;
    SlotDealer::Current().Answer(player, request, answer);
    if (request.req == "enter") answer.betPerLineIndex = 3;
    if (request.req == "bet") {
      asked.push_back(request.bet);
      // As allowed is 0, the bets are refused except for the second. On entry the remembered bet
      // is refused and the lowest accepted. The third and fourth, sent below, are refused and must
      // leave the accepted bet in force.
      if (request.bet > allowed && asked.size() != 2) answer.errorCode = 5046;
    }
    client.Send(answer);
  });
  Enter();  // with the lowest bet in place of the remembered one
  ASSERT_EQ(asked.size(), 2u);
  EXPECT_GT(asked[0], asked[1]);
  EXPECT_EQ(Machine()->GetCurrentTotalBet(), asked[1]);
  // The first round finds the text about the grade. It then erases that text, so the second round
  // has to fall back on the bare error code.
  for (std::string_view reason : {"VIP", "5046"}) {
    Machine()->DispatchTotalBetRequest(asked[0]);
    EXPECT_TRUE(app.Sees(reason, 5));
    app.Press(app.Message()->btnConfirm);
    app.Run(1);
    // An operator's own texts may lack these words.
    Localization::Current().FindSource("SlotTexts")->terms.erase("TEXT_SLOTPROC_MSG_NEEDVIP");
  }
  EXPECT_EQ(asked.size(), 4u);
  EXPECT_EQ(Machine()->GetCurrentTotalBet(), asked[1]);
  EXPECT_TRUE(process.IsLoaded);
}

TEST_F(SlotHostTest, TheMachineFollowsThePlayersSoundOptionsAndKeepsThem) {
  Kavrin::ClientOptionModel& option = Managers::Data().Settings().MyOption;
  option.sound = false;
  option.soundEffect = option.voice = true;
  Enter();
  EXPECT_FALSE(option.sound);
  // Full volume is asked for both, but the player's options have the last word: music is off and
  // stays at 0, while effects are on and get their 1.
  slots::SoundSystem::Instance().SetBgmVolume(1);
  slots::SoundSystem::Instance().SetSfxVolume(1);
  EXPECT_EQ(slots::SoundSystem::Instance().BgmVolume(), 0);
  EXPECT_EQ(slots::SoundSystem::Instance().SfxVolume(), 1);
}

// The notice is waiting for the pay-out (true), or was taken between two free spins (false).
struct SlotHostLeaving : SlotHostTest, testing::WithParamInterface<bool> {};
INSTANTIATE_TEST_SUITE_P(IsPlaying, SlotHostLeaving, testing::Bool());

TEST_P(SlotHostLeaving, ANoticeOfTheBalanceOutranksTheUnpaidWin) {
  Enter();
  Deal(R"({"syms":[1,2,3,4,5,2,3,4,5,6,3,4,5,6,8],"earn":5000,"pays":[{"pay":5000}]})");
  Machine()->StartSpin();
  ASSERT_TRUE(app.Until([&] { return IsIn("SpinStopState"); }));
  // The win of 5000 thousandths is known but will not be paid by the machine. The balance of the
  // notice must stand as it is, 777 chips and not 782.
  Machine()->StopAllRoutines();  // it never gets to pay
  // Held to see the scene go: the reference tests as false once the scene has been destroyed.
  Ref<SlotGameScene_S2> scene = Scene();
  scene->IsPlaying = GetParam();
  Kavrin::Lobby::OverMoney_Ntf notice;
  notice.pid = MyInfo::Instance().PID();
  notice.gold = 777;
  notice.overGold = 55;
  notice.expireOverGold = 4'000'000'000;
  op.lobby.Push(notice);
  app.Step(5);
  process.Request_SlotLeaveRoom();
  ASSERT_TRUE(app.Until([&] { return !scene; }));
  EXPECT_EQ(MyInfo::Instance().Coin(), 777);
  EXPECT_EQ(MyInfo::Instance().userInfo_client.overGold, 55);  // kept for the player
}

TEST_F(SlotHostTest, PortraitMachinesHaveTheirBarsAtTheEnds) {
  // Screen type 1 opens the upright scene, where the menu has to hang in the top group made for
  // that format.
  Enter(1);
  EXPECT_EQ(Scenes::Current().ActiveName(), "Scene_SlotGame_V_S2");
  EXPECT_EQ(Scene()->MenuScript->object->Parent(), Scene()->TopGroup_V);
}

}  // namespace
}  // namespace client
