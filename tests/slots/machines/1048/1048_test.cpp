/*
 * Plays the 1048 machine through whole spins and checks its pot of bubbles, pick game, link game,
 * joined wilds and the order in which wins are shown and paid. PotRig fills in the enter and bet
 * answers; Spin then queues an answer and starts the machine, and a link game takes further
 * answers from the same queue. The balance begins at 1,000 and a spin costs 100, so 900 in a check
 * means that the win has not been paid yet. The last test plays named features through
 * MachinePlayer instead of hand-written answers.
 */
#include "slots/machines/1048/displays_1048.h"
#include "slots/machines/1048/link_feature_1048.h"
#include "slots/machines/1048/pick_feature_1048.h"
#include "slots/machines/1048/slot_machine_1048.h"
#include "slots/machines/1048/top_bubble_1048.h"
#include "slots/machines/common/common.h"
#include "slots/machines/support/machine_case.h"
#include "slots/slot_rig.h"

namespace slots::s1048 {
namespace {

MACHINE_CASE(1048)

// A machine at a bet of 100 whose pot holds 9, 27 and 18, with 36 on its left and 45 on its right.
struct PotRig : SlotRig<SlotMachine1048> {
  // The resumed text goes into the enter answer as it is and needs a trailing comma. With it a
  // test can begin inside a running link game, without a spin or its cost.
  explicit PotRig(std::string_view resumed = {}) : SlotRig(1048) {
    std::string strips = text::Join(std::vector<std::string>(15, "\"1,2,3,4\""), ",");
    // In the extras the first number says how many of the following values lie in the centre: 3
    // takes 9, 27 and 18, which leaves 36 and 45 for the sides.
    enter = R"({"slotid":"1048","bets":[100],"paylines":[992],"extras":[3,9,27,18,36,45],
        "direct_pays":{"syms":[24,25],"pays":[50,100]},)" +
            std::string(resumed) + R"("reels":[)" + strips + "]}";
    bet = R"({"bet":100,"progs":[9000,5000,4000,3000,2000,1000]})";
  }

  // Extras with a pot that a pick game leaves as it is.
  static std::string ExtrasOf(std::vector<int> pot, std::vector<int> picks = {}) {
    // The pot fills indexes 0 to 5, the picks start at 16, and the pot is repeated at 43 to 48.
    // Six values end exactly at the size of 49, so a pot must not be longer than that.
    std::vector<int> extras(49);
    std::ranges::copy(pot, extras.begin());
    std::ranges::copy(picks, extras.begin() + 16);
    std::ranges::copy(pot, extras.begin() + 43);
    return R"("progs":[9000,5000,4000,3000,2000,1000],"extras":[)" +
           LudraExtensions::ToEachString(extras) + "]";
  }

  // Returns without waiting. The answer is queued first, because starting the spin is what asks
  // for it.
  void Spin(std::string fields) {
    answers.push_back("{" + fields + "}");
    machine->StartSpin();
  }

  std::string Area(PosType area) {
    std::vector<std::string> bubbles;
    for (BubbleInfo1048* bubble : machine->topBubble->At(area)) {
      // The info and the bubble it describes must hang under the same slot, or the text built here
      // would name a place where the bubble is not drawn.
      EXPECT_EQ(bubble->Parent(), bubble->Bubble()->Parent());
      bubbles.push_back(Format("{0}@{1}", bubble->core.originValue, bubble->Parent()->name));
    }
    return text::Join(bubbles, " ");
  }
};

TEST(Machine1048, BubblesTradePlacesAndNeverShareASlot) {
  PotRig rig;
  rig.Enter();
  Ref<TopBubble1048> pot = rig->topBubble;
  // OnMoveChange is not given a layout, so the spin data has to be replaced first. The caller then
  // runs the clock for as long as the bubbles should travel.
  auto move = [&](std::vector<int64_t> layout) {
    rig->Info->SetData(SpinData{.extras = layout}, 1, 5, 3, false);
    pot->OnMoveChange(false, false);
  };
  EXPECT_EQ(rig.Area(PosType::Center), "9@mainCenterArea 27@Center0 18@Center1");

  move({3, 9, 36, 18, 27, 45});
  rig.app.Run(2.5);
  // 36 takes over Center0, which 27 has left for the left side, while 9 and 18 keep their slots.
  EXPECT_EQ(rig.Area(PosType::Center), "9@mainCenterArea 18@Center1 36@Center0");
  EXPECT_EQ(rig.Area(PosType::Left), "27@Left0");
  EXPECT_EQ(pot->GetCenterInfos().back()->core.InWords(), "Orange Minor");  // third in rank

  // The second move begins while the bubble is still on its way.
  move({4, 9, 36, 18, 45, 27});
  rig.app.Run(0.3);
  move({3, 9, 36, 18, 145, 27});
  rig.app.Run(2.5);
  EXPECT_EQ(rig.Area(PosType::Right), "45@Right1");
  // The bubble that turned back halfway must not keep its slot in the centre: Center2 is free
  // again, at the end of the list.
  EXPECT_EQ(pot->bubbleRooms[0].emptyRoom.back()->name, "Center2");
  EXPECT_TRUE(rig.app.Shows("Minor") && rig.app.Shows("Mini (won)"));

  // A quick next spin, whose pot is the same, leaves the bubble its colour.
  for (float seconds : {0.3f, 2.5f}) {
    move({4, 9, 36, 18, 45, 27});
    rig.app.Run(seconds);
  }
  // The last of four bubbles in the centre is a Mini, where the last of three was a Minor.
  EXPECT_EQ(pot->GetCenterInfos().back()->core.InWords(), "Green Mini");
}

TEST(Machine1048, PopsShowTheServersPicksAndTheRestIsRevealed) {
  PotRig rig;
  rig.Enter();
  rig.Spin(PotRig::ExtrasOf({3, 9, 27, 18, 36, 45}, {27, 18, 27, 27, 9}) +
           R"(,"earn":3000,"pays":[{"pay":3000,"jp":3,"mul":1,"feature":2}])");
  ASSERT_TRUE(rig.app.Until([&] { return rig->pickFeature->utilText->IsActive(); }, 30));
  EXPECT_EQ(std::ranges::count(rig.states, "HitState"), 0);
  BoardInfo1048& board = rig->pickFeature->pickBoardInfos[2];
  // The second click on slot 0 must not use up a pick. Slots 8, 0, 4 and 2 therefore get 27, 18,
  // 27 and 27, which makes three of a kind and leaves the 9 unused.
  for (int slot : {8, 0, 0, 4, 2}) board.GetBubble(slot)->OnClicked();  // one of them twice
  rig.app.Run(1.5);

  std::map<int, int> shown;
  for (const auto& [slot, bubble] : board.bubbleInfo) ++shown[bubble->GetCoreInfo().originValue];
  // All nine slots are open by now. Whatever was picked, the board has to hold each of the three
  // values three times.
  EXPECT_EQ(shown, (std::map<int, int>{{9, 3}, {18, 3}, {27, 3}}));
  for (int slot : {8, 4, 2}) EXPECT_EQ(board.GetBubble(slot)->GetCoreInfo().originValue, 27);
  EXPECT_EQ(rig.balance, 900);
  ASSERT_TRUE(rig.app.Sees("Major jackpot"));
  ASSERT_TRUE(rig.app.Until([&] { return rig.states.back() == "IdleState"; }, 30));
  EXPECT_EQ(rig.balance, 3900);
}

TEST(Machine1048, AFeatureThatCannotBePlayedEndsWithTheErrorBox) {
  const struct {
    std::string answer, error;
  } cases[] = {
      {PotRig::ExtrasOf({3, 9, 27, 18, 36, 45}, {45, 45, 45}), "the pick game has no results"},
      {PotRig::ExtrasOf({0, 9, 27, 18, 36, 45}, {9, 9, 9}), "the pick game has no bubbles"},
      {PotRig::ExtrasOf({3, 9, 27, 18, 36, 45}) + R"(,"link_respin":2,"link_respin_cnt":1)",
       "the link game has not begun"}};
  for (const auto& each : cases) {
    PotRig rig;
    rig.Enter();
    bool hasFailed = false;
    rig->OnError.Add([&](const std::string&, const std::string&) { hasFailed = true; });
    rig.Spin(each.answer);
    EXPECT_TRUE(rig.app.Until([&] { return hasFailed; }, 60));
    EXPECT_TRUE(rig.app.TookError(each.error));
  }
}

TEST(Machine1048, TwoLinesPayDoubleAtTheEndOfTheLinkGame) {
  // The bottom row lacks its last cell, which the answer fills with 24.
  PotRig rig(R"("link_respin":1,"link_respin_cnt":4,"free_coin":50,
      "syms":[25,0,0,0,0, 24,23,20,17,0, 25,24,24,17,0],)");
  // The last cell falls into place. The second random jackpot finds no record, and pays nothing.
  rig.answers.push_back(R"({"link_respin":0,"link_respin_cnt":5,"earn":9200,
      "syms":[25,1,1,1,23, 24,23,20,17,1, 25,24,24,17,24],"pays":[
      {"pay":2000,"jp":5,"mul":2,"feature":3},{"pay":6000,"jp":3,"mul":2,"feature":3},
      {"pay":1200,"jp":-1,"mul":2,"feature":3}]})");
  rig.Enter();
  ASSERT_TRUE(rig.app.Until([&] { return rig.states.back() == "LinkRespinEndState"; }, 60));
  // The link wins are not in the balance yet when the end state begins. They follow before the
  // machine is idle.
  EXPECT_EQ(rig.balance, 1000);
  std::vector<std::string> cells = VisibleSymbolIds(*rig->linkFeature->reelGroup, true);
  EXPECT_EQ(cells[10], "25");
  EXPECT_EQ(std::ranges::count_if(cells, IsLinkSymbolID), 1);
  ASSERT_TRUE(rig.app.Until([&] { return rig.states.back() == "IdleState"; }, 60));
  // The records already contain the doubling: 1,200 is 2 * 600, and 2,000 + 6,000 + 1,200 makes
  // the 9,200 of earn. The 50 is the free_coin of the enter answer.
  EXPECT_EQ(rig.balance, 1000 + 50 + 2 * 600 + 6000 + 2000);
}

// The random jackpot of the first full line must not take the other feature's record.
TEST(Machine1048, AJackpotThatComesWithALinkGameIsPaidOnceAndBeforeIt) {
  const struct {
    int feature, grade;
    std::vector<int> picks;
  } cases[] = {{SlotMachine1048::FEATURE_ID_NORMAL_MAGIC, 0, {}},
               {SlotMachine1048::FEATURE_ID_NORMAL_QUICK, 1, {}},
               {SlotMachine1048::FEATURE_ID_PICK, 1, {9, 9, 9}}};
  for (const auto& each : cases) {
    SCOPED_TRACE(each.feature);
    PotRig rig;
    rig.Enter();
    std::vector<int> pot{3, 9, 27, 18, 36, 45};
    // The bottom row is full from the start, so the link game has wins of 2,000 and 400 at once.
    // With the 9,000 of the other feature they make 11,400.
    rig.Spin(PotRig::ExtrasOf(pot, each.picks) + R"(,"link_respin":1,"earn":11400,
        "syms":[1,2,3,4,1, 1,2,3,4,1, 24,24,17,24,24],"pays":[{"pay":9000,"mul":1,)" +
             Format(R"("jp":{0},"feature":{1})", each.grade, each.feature) + R"(},
        {"pay":2000,"jp":4,"mul":1,"feature":3},{"pay":400,"jp":-1,"mul":1,"feature":3}])");
    rig.answers.push_back("{" + PotRig::ExtrasOf(pot) + R"(,"link_respin_cnt":1})");
    ASSERT_TRUE(rig.app.Until([&] { return rig.states.back() == "LinkRespinEndState"; }, 120));
    // Just the 9,000 has been paid at this point. Paying it again with the link game, or holding
    // it back until then, would change one of the two balances.
    EXPECT_EQ(rig.balance, 900 + 9000);
    if (each.picks.empty())
      EXPECT_EQ(std::ranges::count(rig.events, "total 11400"), 0) << "gives away the link game";
    ASSERT_TRUE(rig.app.Until([&] { return rig.states.back() == "IdleState"; }, 60));
    EXPECT_EQ(rig.balance, 900 + 11400);
  }
}

TEST(Machine1048, OnlyNeighbouringWildsOfWinningReelsAreJoined) {
  PotRig rig;
  rig.Enter();
  // Position 480 sets bits 5 to 8, the middle row of the first four reels. Reel 4 is not part of
  // the win and keeps its two 12s, and in reel 0 a 1 lies between the wilds. In reels 1, 2 and 3
  // the upper end of each run turns into 15.
  rig.Spin(PotRig::ExtrasOf({3, 9, 27, 18, 36, 45}) +
           R"(,"earn":10,"pays":[{"line":1,"pos":480,"pay":10,"jp":-1,"mul":1}],
      "syms":[12,12,2,12,12, 1,12,12,12,12, 12,12,12,3,4])");
  rig.RunUntil("ResultStartState");
  EXPECT_EQ(text::Join(VisibleSymbolIds(*rig->reelGroup), " "),
            "12 15 2 15 12 1 12 15 12 12 12 12 12 3 4");
  // Joined wilds share one picture: symbol 0 of the reel leaves its drawing to symbol 2.
  EXPECT_EQ(rig->reelGroup->GetReel(1)->GetMainSymbol(0)->GetVisualDelegate(),
            rig->reelGroup->GetReel(1)->GetMainSymbol(2));
}

TEST(Machine1048, JoinedWildsPartBeforeALinkGame) {
  PotRig rig;
  rig.Enter();
  std::string extras = PotRig::ExtrasOf({3, 9, 27, 18, 36, 45});
  rig.Spin(extras +
           R"(,"link_respin":1,"earn":10,"pays":[{"line":1,"pos":480,"pay":10,"jp":-1,"mul":1}],
      "syms":[1,12,2,3,4, 1,12,12,12,12, 24,24,17,24,24])");
  rig.answers.push_back("{" + extras + R"(,"link_respin_cnt":1})");
  rig.RunUntil("LinkRespinScatterState");
  // Cell 1 is the top of the second reel, where two wilds are still joined. After the link game
  // the grid must read as it was dealt, with 12 in that cell.
  EXPECT_EQ(VisibleSymbolIds(*rig->reelGroup)[1], "15");
  ASSERT_TRUE(rig.app.Until([&] { return rig.states.back() == "LinkRespinEndState"; }, 120));
  ASSERT_TRUE(rig.app.Until([&] { return rig.states.back() == "IdleState"; }, 60));
  EXPECT_EQ(text::Join(VisibleSymbolIds(*rig->reelGroup), " "),
            "1 12 2 3 4 1 12 12 12 12 24 24 17 24 24");
}

TEST(Machine1048, TheQuickWinIsShownBeforeTheMagicJackpot) {
  PotRig rig;
  rig.Enter();
  rig.Spin(PotRig::ExtrasOf({3, 9, 27, 18, 36, 45}) + R"(,"earn":9530,"pays":[
      {"line":1,"pos":224,"pay":10,"jp":-1,"mul":1},{"pay":20,"jp":-1,"mul":1,"feature":1},
      {"pay":9500,"jp":0,"mul":1,"feature":4}])");
  ASSERT_TRUE(rig.app.Sees("Magic jackpot", 30));
  // The line's 10 and the quick win's 20 are shown together as 30. The amount 9,510 is the
  // jackpot's 9,500 plus the line's 10.
  EXPECT_GT(std::ranges::count(rig.events, "win 30 Normal"), 0);
  EXPECT_TRUE(rig.app.Sees("9,510"));
  rig.RunUntil("IdleState");
  EXPECT_EQ(rig.balance, 900 + 9530);
}

TEST(Machine1048, FeaturesSayWhatTheyShow) {
  MachinePlayer player({.id = 1048});
  ASSERT_TRUE(player.Enter());
  auto comes = [&](std::string_view words) {
    // The texts are searched on every tenth frame, so words that stay up for less than ten frames
    // can be missed.
    return player.PlayUntil([&] { return Clock::Frame() % 10 == 0 && player.app.Shows(words); });
  };
  player.Begin("pick");
  ASSERT_TRUE(comes("Bubble 9"));
  player.app.Press("Bubble 9");
  auto& board = player.Machine<SlotMachine1048>()->pickFeature->pickBoardInfos[2];
  // The label counts from one and the slot from zero, so pressing Bubble 9 turns slot 8.
  EXPECT_FALSE(board.GetBubble(8)->IsFaceDown());
  ASSERT_TRUE(comes("3 of 3") && player.Finish());
  player.Begin("double");
  // Each wait starts where the one before it ended, so the words have to turn up in this order or
  // remain in view.
  ASSERT_TRUE(comes("Respins left: 2") && comes("20:Major") && comes("2 lines: all x2"));
  ASSERT_TRUE(comes("Major jackpot"));
  ASSERT_TRUE(player.Finish());
}

}  // namespace
}  // namespace slots::s1048
