// What the lobby server tells a player during a hand, at the table of each game.
#include "tables/table_app.h"

namespace client {
namespace {

// Each case runs once for every game listed below. Play asks for a situation, sits down and waits
// until the player is in the hand. The case then follows what the client shows and what the
// operator has reserved.
struct LobbySituationAt : testing::TestWithParam<int> {
  LobbySituationAt() { run.app.SetLocale("en"); }

  // Until the player has a stake in that hand. At a casino table the operator only pretends it.
  void Play(std::string_view situation) {
    // The situation has to be asked for before entering, so that it is waiting when the table
    // starts its hand.
    ASSERT_TRUE(run.tables.Ask(situation));
    ASSERT_TRUE(run.Enter({.gameCode = GetParam()}));
    for (const practice::GuestPtr& guest : run.Table()->Guests())
      if (!guest->IsComputer()) me = guest;
    // Nobody bets here, so the flag is set by hand for the games whose codes lie above Holdem's.
    // The card games set it themselves, within 60 seconds.
    if (GetParam() > GAME_CODE_HOLDEM) me->isPlaying = true;
    ASSERT_TRUE(run.app.Until([&] { return me->isPlaying; }, 60));
  }
  bool Reserves(Kavrin::TRESERVATION_TYPE kind) {
    return run.app.Until([&] { return me->reservation == kind; }, 3);
  }

  TableApp run;
  practice::GuestPtr me;
};
INSTANTIATE_TEST_SUITE_P(Games, LobbySituationAt,
                         testing::Values(GAME_CODE_POKER, GAME_CODE_BADUKI, GAME_CODE_HOLDEM,
                                         GAME_CODE_BACCARAT, GAME_CODE_BLACKJACK,
                                         GAME_CODE_TAISAI));

TEST_P(LobbySituationAt, ALevelUpIsShown) {
  Play("level-up");
  auto isShown = [&] { return run.app.Shows("reaches level 2"); };
  // For Baduki the full five seconds must pass without the words. The new level still has to reach
  // MyInfo there.
  EXPECT_EQ(run.app.Until(isShown, 5), GetParam() != GAME_CODE_BADUKI);
  EXPECT_TRUE(run.app.Until([&] { return !isShown(); }, 5));
  EXPECT_EQ(MyInfo::Instance().userInfo_client.pokerChipLevel, 2);
}

TEST_P(LobbySituationAt, AnAcceptedInvitationIsFollowedAfterTheHand) {
  using enum Kavrin::TRESERVATION_TYPE;
  Play("invitation");
  ASSERT_TRUE(run.app.Sees("Accept", 3));
  run.app.Run(0.6);
  run.app.Press("Accept");
  // Poker and Baduki note an accepted invitation as a plain leave, the other four games as an
  // invitation.
  EXPECT_TRUE(Reserves(GetParam() < GAME_CODE_HOLDEM ? TRESERVATION_TYPE_LEAVEROOM
                                                     : TRESERVATION_TYPE_INVITE));
  // A password other than 0 tells the invited room from the first one. Table() is null on the way
  // between them, which is why IsAtTable comes first.
  EXPECT_TRUE(
      run.app.Until([&] { return run.IsAtTable() && run.Table()->setup.room.password != 0; }, 200))
      << run.app.ScreenInWords();
}

TEST_P(LobbySituationAt, ARestrictedPlayerLeavesAfterTheHand) {
  Play("restriction");
  EXPECT_TRUE(Reserves(Kavrin::TRESERVATION_TYPE::TRESERVATION_TYPE_LEAVEROOM));
  EXPECT_TRUE(run.app.Until([&] { return run.IsIn("Scene_Lobby"); }, 200));
}

TEST_P(LobbySituationAt, MaintenanceClosesTheTableAfterTheHand) {
  Play("maintenance");
  EXPECT_TRUE(run.app.Until([&] { return run.IsIn("Scene_Lobby"); }, 200));
}

}  // namespace
}  // namespace client
