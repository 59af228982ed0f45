/*
 * Tests the offer game of machine 1055, where a spin brings an offer that the player accepts with
 * "take" or swaps with "try", up to five offers in a row. OfferRig injects the answers through
 * SetSpecial in a chosen order and at chosen times. Machine1055Test goes through the network
 * requests instead and replaces their handler to lose, delay or refuse an answer. Two rules run
 * through the tests: the buttons come back when no answer arrives, and an offer is paid once,
 * together with the spin's own win.
 */
#include "engine/io/preferences.h"
#include "engine/ui/button.h"
#include "engine/ui/text.h"
#include "protocol/Kavrin/Lobby/Slot_S2_Req.h"
#include "slots/machines/1055/slot_machine_1055.h"
#include "slots/machines/support/machine_case.h"
#include "slots/machines/support/odd_extras.h"

namespace slots::s1055 {
namespace {

MACHINE_CASE(1055, .asksInAuto = {{"TopDollarFeatureStart", "he picks a card"}})

using Machine1055Test = EnteredMachineTest<SlotMachine1055, 1055>;

using Acts = std::vector<std::string>;

// A machine whose spin has won 300 and brought an offer of 7,000, with a card worth 30 and a wheel
// that stops on 3.
struct OfferRig : SlotRig<SlotMachine1055> {
  Acts acts;
  std::vector<int64_t> extras{9, 17, 9, 555, 100, 666, 20, 20, 10, 10, 5, 4, 3, 2, 1};

  explicit OfferRig(std::array<int64_t, 4> offer = {}) : SlotRig(1055) {
    enter = R"({"bets":[100],"paylines":[56],"reels":["1,2,3","1,2,3","1,2,3","9,17,9,10"]})";
    Enter();
    machine->OnSpecialRequest.Add([this](const std::string& act) { acts.push_back(act); });
    // The offer fills indexes 15 to 18 and its total of 7000 follows at 19, so the order of the
    // two inserts is fixed. A test can write extras[15] to change the first tile.
    extras.insert(extras.end(), offer.begin(), offer.end());
    extras.insert(extras.end(), {7000, 0, 6, 7, 8, 3, 1, 0});
  }
  TopDollarFeature1055& Feature() { return *machine->topDollarFeature; }

  bool SpinToOffer() {
    answers = {Format(R"({0}"earn":300,"pays":[{1}],"extras":[{2}]{3})", "{", R"({"pay":300})",
                      LudraExtensions::ToEachString(extras, ","), "}")};
    machine->StartSpin();
    return app.Until([this] { return Feature().takeButton->interactable; }, 60);
  }
};

TEST(Machine1055, RevealsTheOfferByValueAndPaysItWithTheSpinThatBroughtIt) {
  OfferRig rig({100, 666, 555, 20});
  ASSERT_TRUE(rig.SpinToOffer());
  const Tiles& tiles = rig.Feature().selectTopDollars;
  auto texts = [&] {
    Acts shown;
    for (const Ref<TopDollar1055>& tile : tiles) shown.push_back(tile->GetRewardTextValue());
    return shown;
  };
  // The tiles are sorted by what they pay: the entry 20 stands for 500 and so comes before 555 and
  // 666.
  EXPECT_EQ(texts(), (Acts{"100", "500", "555", "666"}));
  EXPECT_EQ(rig.Feature().infoUI->currentOffer->text, "600U");
  EXPECT_FALSE(rig.Feature().IsBestPlayCondition());
  // 1000 less the bet of 100: the win of 300 is held back until the offer is settled.
  EXPECT_EQ(rig.balance, 900);

  rig.Feature().OnClickedTakeOffer();
  rig->SetSpecial({.act = "take", .extras = rig.extras});
  CardPick1055& cards = *rig.Feature().cardPickPopup;
  cards.OnClickedBtn(1);
  EXPECT_EQ(cards.cardInfo[0].value->text + " " + cards.cardInfo[1].value->text, "35 30");
  ASSERT_TRUE(rig.app.Until([&] { return rig.Feature().resultPopup->IsActive(); }, 60));
  // The wheel's 3 multiplies the rest: 100 gives 300, 500 gives 1500, the card's 30 gives 90 at
  // tile 555, and tile 666 shows the 3x itself.
  EXPECT_EQ(texts(), (Acts{"300", "1500", "90", "3x"}));
  ASSERT_TRUE(rig.app.Until([&] { return rig->CurrentState == "IdleState"; }, 60));
  EXPECT_EQ(rig.balance, 900 + 7000 + 300);
  // Back in idle the tile has its plain value again, not the multiplied 1500.
  EXPECT_EQ(texts()[1], "500");
}

TEST(Machine1055, GivesTheButtonsBackWithoutAnAnswerAndTakesALateOneOnce) {
  OfferRig rig({20, 20, 20, 0});  // the board has only two of them
  ASSERT_TRUE(rig.SpinToOffer());
  ASSERT_EQ(rig.Feature().selectTopDollars.size(), 2u);
  EXPECT_NE(rig.Feature().selectTopDollars[0], rig.Feature().selectTopDollars[1]);

  rig.Feature().OnClickedTakeOffer();
  rig.app.Run(4.8);
  EXPECT_FALSE(rig.Feature().takeButton->interactable);
  // The buttons come back between 4.8 and 5.3 after the request.
  rig.app.Run(0.5);
  EXPECT_TRUE(rig.Feature().takeButton->interactable && rig.Feature().tryButton->interactable);
  // The late answer still counts and locks the buttons again. The second one carries no extras and
  // must change nothing, as the balance shows.
  rig->SetSpecial({.act = "take", .extras = rig.extras});
  EXPECT_FALSE(rig.Feature().takeButton->interactable || rig.Feature().tryButton->interactable);
  rig->SetSpecial({.act = "take"});
  ASSERT_TRUE(rig.app.Until([&] { return rig->CurrentState == "IdleState"; }, 60));
  EXPECT_EQ(rig.acts, Acts{"take"});
  EXPECT_EQ(rig.balance, 900 + 7000 + 300);
}

// "try" has timed out and the player has taken the offer; then both answers come.
TEST(Machine1055, AnOfferThatIsTakenWhileItIsShuffledShowsItsOwnTiles) {
  OfferRig rig({555, 20, 0, 0});
  ASSERT_TRUE(rig.SpinToOffer());
  // The new offer pays 100 and 500, the old one 500 and 555. The last tile in order of value
  // therefore tells them apart: 500 means the new offer, 555 the old.
  rig.extras[15] = 100;
  rig->SetSpecial({.act = "try", .extras = rig.extras});
  rig.app.Run(0.5);
  rig->SetSpecial({.act = "take", .extras = rig.extras});
  ASSERT_TRUE(rig.app.Until([&] { return rig.Feature().resultPopup->IsActive(); }, 60));
  EXPECT_EQ(rig.Feature().selectTopDollars.back()->DirectPay(), 500);
}

TEST(Machine1055, FewOrEmptyExtrasStartNoOffers) {
  OfferRig rig;
  for (std::string_view extras : {"9,17,9,1", "0,0,0,0,0,0", ""})
    PlayWithExtras(rig, "1,1,1,2,2,2,3,3,3", extras);
}

TEST_F(Machine1055Test, OffersGoOnAfterAVisitToTheLobbyAndTheFifthIsTaken) {
  player.Begin("winAndOffers");
  ASSERT_TRUE(player.PlayUntil([&] { return player.app.Shows("Offer 1 of 5: 45"); }));
  ASSERT_TRUE(player.Choose("Try again") && player.Choose("Try again"));
  ASSERT_TRUE(player.PlayUntil([&] { return player.app.Shows("Offer 3 of 5"); }));
  ASSERT_TRUE(player.Leave() && player.Enter());
  // The spin's win is stored in the preferences, so it survives a visit to the lobby before the
  // offer is settled.
  EXPECT_EQ(Preferences::GetString("KEY_SLOT_1055_HIT_COINS"),
            std::to_string(6 * player.Game().TotalBet()));
  ASSERT_TRUE(player.Choose("Try again") && player.Choose("Try again") && player.Finish());
  // The record spans both visits: two tries before leaving, two after the return, and one take for
  // the fifth offer.
  EXPECT_EQ(player.acts, (Acts{"try", "try", "try", "try", "take"}));
}

TEST_F(Machine1055Test, AnUnansweredChoiceCanBeRepeatedHoweverLateThePlayerIs) {
  using Kavrin::Lobby::Slot_S2_Req;
  player.Begin("winAndOffers");
  ASSERT_TRUE(player.PlayUntil([&] { return player.app.Shows("Offer 1 of 5"); }));
  player.app.op.Ignore<Slot_S2_Req>();
  ASSERT_TRUE(player.Choose("Try again"));
  player.app.Run(20);
  EXPECT_FALSE(player.app.Message());
  player.app.op.FollowRule<Slot_S2_Req>();
  ASSERT_TRUE(player.Choose("Try again"));
  EXPECT_TRUE(player.PlayUntil([&] { return player.app.Shows("Offer 2 of 5"); }));

  // The answer is only late. It has ended the choice, so the repetition is refused.
  int requests = 0;
  player.app.op.On<Slot_S2_Req>([&](client::practice::Session& client, const Slot_S2_Req& request) {
    auto answer = std::make_shared<Kavrin::Lobby::Slot_S2_Ans>();
    if (requests++ == 0)
      client::practice::SlotDealer::Current().Answer(*client.player, request, *answer);
    else
      answer->errorCode = 5001;
    answer->req = request.req;
    // The counter has already been raised here, so the first request gets its real answer after 8
    // and the second its refusal after 2. The choice opens again after about 5, well before the
    // real answer comes.
    client.SendLater(requests == 1 ? 8 : 2, answer);
  });
  ASSERT_TRUE(player.Choose("Accept the offer"));
  ASSERT_TRUE(player.Choose("Accept the offer"));
  EXPECT_TRUE(player.PlayUntil([&] { return requests == 2; }));
  player.app.op.FollowRule<Slot_S2_Req>();
  EXPECT_TRUE(player.Finish());
}

TEST_F(Machine1055Test, ARefusalLeadsOutThoughAnEarlierRequestWasLost) {
  using Kavrin::Lobby::Slot_S2_Req;
  player.Begin("winAndOffers");
  ASSERT_TRUE(player.PlayUntil([&] { return player.app.Shows("Offer 1 of 5"); }));
  player.app.op.Ignore<Slot_S2_Req>();
  ASSERT_TRUE(player.Choose("Try again"));
  player.app.Run(1);
  player.app.op.FollowRule<Slot_S2_Req>();
  ASSERT_TRUE(player.Choose("Try again"));
  ASSERT_TRUE(player.PlayUntil([&] { return player.app.Shows("Offer 2 of 5"); }));
  // The lost request was followed by one that was answered, so no answer is outstanding now and
  // the refusal has to bring up the message.
  player.app.op.On<Slot_S2_Req>([](client::practice::Session& client, const Slot_S2_Req& request) {
    auto answer = std::make_shared<Kavrin::Lobby::Slot_S2_Ans>();
    answer->req = request.req;
    answer->errorCode = 5001;
    client.SendLater(0, answer);
  });
  ASSERT_TRUE(player.Choose("Try again"));
  EXPECT_TRUE(player.app.Until([&] { return bool(player.app.Message()); }));
}

}  // namespace
}  // namespace slots::s1055
