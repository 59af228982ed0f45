/*
 * Checks the decisions and looks of the popups and event panels at the tables. Plain decisions are
 * called directly with lists of inputs. The popups run in a whole TableApp, whose practice
 * operator keeps the requests it receives, so a case can prove that one was sent or held back. The
 * event panels are opened alone in a TestApp, given their data, and then read through their own
 * fields.
 */
#include "app/popups/popup.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "protocol/Kavrin/BanStatus.h"
#include "protocol/Kavrin/Banish_Req.h"
#include "protocol/Kavrin/Lobby/Buddy_BlockAdd_Req.h"
#include "protocol/Kavrin/PromotionUserInfo.h"
#include "tables/events/event_hiddencard.h"
#include "tables/events/golden_time.h"
#include "tables/poker/room/game_room_info.h"
#include "tables/popups/popup_banish.h"
#include "tables/popups/popup_mini_profile_card_game.h"
#include "tables/table_app.h"

namespace client {
namespace {

// What counts is the state at the end compared with the one at the start, not the number of
// presses. From 2, "fb" ends blocked and sends Block alone, with no DeleteBuddy before it, and
// "fbb" ends where it began and sends nothing. From 3, "f" has no effect until "b" has lifted the
// block, and then Unblock has to precede AddBuddy.
TEST(RelationChoice, OnlyDifferencesBecomeRequests) {
  using enum RelationChoice::Request;
  struct Case {
    int buddyType;
    std::string_view presses;  // b: the block button, f: the friend button
    std::vector<RelationChoice::Request> requests;
  };
  const Case cases[] = {
      {0, "bb", {}}, {0, "f", {AddBuddy}},          {0, "bf", {Block}}, {1, "bf", {}},
      {2, "b", {}},  {2, "f", {DeleteBuddy}},       {2, "fb", {Block}}, {2, "fbb", {}},
      {3, "f", {}},  {3, "bf", {Unblock, AddBuddy}}};
  for (const Case& each : cases) {
    RelationChoice choice(each.buddyType);
    for (char press : each.presses) press == 'b' ? choice.ToggleBlock() : choice.ToggleBuddy();
    EXPECT_EQ(choice.Requests(), each.requests) << each.buddyType << " " << each.presses;
  }
}

// A null status is valid input and means Warn for 0 but Kick for 116. Both statuses carry a
// warning count of 1, so it is their flags that tell AlreadyWarned from CancelKick.
TEST(KickStep, OnlyMembersKickWithoutAWarning) {
  Kavrin::BanStatus warned, reserved;
  warned.banWarningCount = reserved.banWarningCount = 1;
  warned.isWarningRound = reserved.banReserve = true;
  EXPECT_EQ(NextKickStep(0, nullptr), KickStep::Warn);
  EXPECT_EQ(NextKickStep(0, &warned), KickStep::AlreadyWarned);
  EXPECT_EQ(NextKickStep(0, &reserved), KickStep::CancelKick);
  EXPECT_EQ(NextKickStep(116, nullptr), KickStep::Kick);
}

TEST(CardGameMiniProfile, ShowsTheGamesRecordAndSendsTheChoiceOnClosing) {
  TableApp run;
  run.app.SetLocale("en");
  auto param = std::make_shared<Popup_MiniProfileCardGame_Param>();
  param->gameCode = GAME_CODE_BADUKI;
  param->info = Kavrin::MiniProfile_Info();
  param->info->playerId = param->info->nickName = "Jiho";
  // A large record in another game, which must not leak into the rate: Baduki alone gives 1 win of
  // 1 + 2 + 1 hands, or 25%. Without the folds it would be 33%.
  param->info->pokerWins = 500;
  param->info->badukiWins = 1;
  param->info->badukiLoses = 2;
  param->info->badukiFolds = 1;
  param->gameUserInfo = Kavrin::UserGameInfoForEnterRoom();
  Popup_MiniProfileCardGame::CreatePopup(Popup_MiniProfileCardGame::PopupName_LB_Family_InGame,
                                         param);
  run.app.Run(1);
  EXPECT_TRUE(run.app.Shows("25")) << run.app.ScreenInWords();

  // The answer is laid ready before the request exists. Pressing Block sends nothing yet. Closing
  // does, and the error then has to reach the player as a message.
  Kavrin::Lobby::Buddy_BlockAdd_Ans full;
  full.errorCode = 33;
  run.op.Answer(full);
  run.app.Press("Block");
  run.app.Run(1);
  EXPECT_FALSE(run.op.Take<Kavrin::Lobby::Buddy_BlockAdd_Req>());
  run.app.Press("Close");
  run.app.Run(1);
  EXPECT_TRUE(run.app.Shows("Your list of blocked players is full."));
  EXPECT_FALSE(run.app.Shows("Unblock"));
  EXPECT_TRUE(run.op.Take<Kavrin::Lobby::Buddy_BlockAdd_Req>());

  // Also when the player is taken from the table.
  Popup_MiniProfileCardGame::CreatePopup(Popup_MiniProfileCardGame::PopupName_LB_Family_InGame,
                                         param);
  run.app.Run(1);
  run.app.Press("Block");
  Managers::Popup().CloseAllPopup();
  // The first wait takes the request out, so the second one proves that closing by force did not
  // send it twice.
  EXPECT_TRUE(run.op.WaitFor<Kavrin::Lobby::Buddy_BlockAdd_Req>(1));
  EXPECT_FALSE(run.op.WaitFor<Kavrin::Lobby::Buddy_BlockAdd_Req>(1));
}

TEST(KickQuestion, ConcernsThePlayerWhereverHeSits) {
  TableApp run;
  ASSERT_TRUE(run.Enter({.gameCode = GAME_CODE_POKER}));
  const std::optional<int> hasLeft;
  // The seat is 3 when the question opens and 4, or none, when it is confirmed. The request must
  // name the later seat, and with -1 no request may go out at all.
  for (std::optional<int> seatByThen : {std::optional(4), hasLeft}) {
    int seat = 3;
    Ref<Popup_Banish> question;
    Popup_Banish::CreatePopup([&](Popup_Banish& popup) {
      question = popup;
      // The popup keeps a function that reads the local variable, so it has to be gone before this
      // pass of the loop ends. The check after the confirmation makes sure of that.
      popup.ShowBanishPopup([&] { return seat; }, 0, "Jiho", false);
    });
    ASSERT_TRUE(run.app.Until([&] { return static_cast<bool>(question); }, 1));
    seat = seatByThen.value_or(-1);
    question->OnClickConfirm();
    run.app.Run(1);
    EXPECT_FALSE(question);
    auto request = run.op.Take<Kavrin::Banish_Req>();
    EXPECT_EQ(request ? std::optional(request->seatNum) : std::nullopt, seatByThen);
  }
}

// The window runs from minute 1320 to minute 120 of the next day. 23:30 and 1:00 lie inside, while
// both ends and minute 0 count as closed.
TEST(GoldenTime, TheWindowMayRunOverMidnightAndTheGaugeStartsAnew) {
  for (auto [minute, isOpen] :
       {std::pair{23 * 60 + 30, true}, {60, true}, {22 * 60, false}, {120, false}, {0, false}})
    EXPECT_EQ(GoldenTime::IsWindowOpen(22 * 60, 120, minute), isOpen) << minute;

  TestApp app;
  GoldenTime& panel = app.Open<GoldenTime>();
  Kavrin::UserInfo_VPClient& me = MyInfo::Instance().userInfo_client;
  me.goldenGageMax = 100;
  // The fill is what is left after whole gauges of 100: 250 leaves 50, or 0.5. An exact multiple
  // such as 200 shows a full gauge instead of an empty one, and 0 stays empty.
  for (auto [gauge, fill] : {std::pair{250, 0.5f}, {200, 1.f}, {0, 0.f}}) {
    me.goldenGage = gauge;
    panel.InitGoldGage();
    EXPECT_EQ(panel.GStartGage->fillAmount, fill);
  }
}

TEST(HiddenCardPanel, TheLastPlayOfTheLastCardEndsOnTheOverPlayLook) {
  TestApp app;
  Event_hiddencard& panel = app.Open<Event_hiddencard>();
  // The cards have to be in the list before Init runs.
  for (int i = 0; i < 3; ++i) panel.goCard.push_back(SceneObject::Create("Card", panel.object));
  panel.Init();
  Kavrin::PromotionUserInfo info;
  info.maxPlayCount = 3;
  info.curCardCount = info.maxCardCount = 5;
  // The card counter already stands at its maximum of 5. Play 2 of 3 shows the second card, at
  // index 1. Play 3 hides it and brings up goOverPlay.
  for (info.curPlayCount = 2; info.curPlayCount <= 3; ++info.curPlayCount) {
    panel.SetPlayTime(info);
    app.Run(2);
    EXPECT_EQ(panel.goCard[1]->IsActive(), info.curPlayCount == 2);
    EXPECT_EQ(panel.goOverPlay->IsActive(), info.curPlayCount == 3);
  }
}

}  // namespace
}  // namespace client
