/*
 * Covers machine 1046: its jackpot reel, the hunt for enemies that carry coins, and the quest
 * whose road leads to a bonus game. The fixture queues the server's answers with Deal and follows
 * the machine through its recorded states and shown texts. Extras start with the three symbols of
 * the jackpot reel, then give chapter and step, both counted from 0, and the enemies' coins. Some
 * tests skip the spin and set the zone, the quest display or an enemy directly.
 */
#include "engine/ui/text.h"
#include "slots/machines/1046/hunting_1046.h"
#include "slots/machines/1046/slot_machine_1046.h"
#include "slots/machines/support/machine_case.h"
#include "slots/slot_rig.h"

namespace slots::s1046 {
namespace {

MACHINE_CASE(1046, .avoid = {"Quest map", "JackpotLock"})

class Machine1046Test : public testing::Test {
 protected:
  SlotRig<SlotMachine1046> rig{1046};

  // The extras after those of the jackpot reel: chapter, step and the enemies' coins.
  void Enter(std::string_view extras, std::string_view fields = "") {
    // Adds a sixth strip, that of the jackpot reel, at the end of the last list; the other fields
    // go just behind the opening brace. Both must be in place before rig.Enter().
    rig.enter.insert(rig.enter.rfind(']'), R"(,"11,15,12,15,13,15,14,15")");
    rig.enter.insert(1, Format("{0}\"extras\":[11,15,12,{1}],", fields, extras));
    rig.Enter();
  }
  // Queues one answer, to be used in the order of the calls. The centre is the eighth symbol sent,
  // which lands in row 1 of reel 2. The outer braces are added separately, because Format reads
  // braces as placeholders.
  void Deal(std::string_view extras, std::string_view fields, int centre = 2) {
    rig.answers.push_back("{" +
                          Format("{0}\"extras\":[{1}],\"syms\":[1,1,1,1,1,2,2,{2},2,2,3,3,3,3,3]",
                                 fields, extras, centre) +
                          "}");
  }
  // A failure ends this helper alone; the calling test goes on.
  void RunUntil(const std::function<bool()>& condition) {
    ASSERT_TRUE(rig.app.Until(condition, 60));
  }
  // Plays one spin and returns the states between ResultStartState and the last two, so a spin
  // without a win gives an empty list. The spin must pass ResultStartState, or there is no start
  // to count from.
  std::vector<std::string> StatesOfResult() {
    rig.states.clear();
    rig->StartSpin();
    rig.RunUntil("IdleState");
    return {std::ranges::find(rig.states, "ResultStartState") + 1, rig.states.end() - 2};
  }
  // Writes the coins and the stack count of each enemy, such as "40/1 " for 40 coins after one
  // raise.
  std::string Enemies() {
    std::string words;
    for (const auto& enemy : rig->enemiesHUD->itemList)
      words += Format("{0}/{1} ", enemy->coinText->text, enemy->stackEffectCount);
    return words;
  }
};

TEST_F(Machine1046Test, AnEventInTheLastFrameOfAnAnimationArrives) {
  Enter("0,0");
  HuntingZone1046& zone = *rig->huntingZone;
  zone.ShowImmediately();
  std::vector<int> events;
  RoutineHandle hiding =
      rig->StartRoutine(zone.WaitForEndOfHide([&](int event) { events.push_back(event); }));
  // No time runs between the event and the end of the animation, so the waiting routine learns of
  // both at once and must still deliver the event.
  zone.SendAnimationEvent(1);
  zone.StopAnimation();
  RunUntil([&] { return !hiding; });
  EXPECT_EQ(events, std::vector{1});
}

TEST_F(Machine1046Test, JackpotIsShownOnceAndBeforeTheLineWins) {
  using States = std::vector<std::string>;
  Enter("0,0");
  Deal("15,14,15", R"("earn":5000,"pays":[{"pay":5000,"jp":3}],)");
  EXPECT_EQ(StatesOfResult(), States{"HitBrelixJackpotState"});
  EXPECT_EQ(rig->jackpotReel->GetMainSymbol(1)->id, "14");

  // Symbol 11 goes with jackpot 0, as 14 went with jackpot 3 above. The 9000 of the jackpot and
  // the 50 of the line make up the 9050 earned.
  Deal("15,11,15", R"("earn":9050,"pays":[{"pay":9000,"jp":0},{"pay":50,"line":1,"pos":224}],)");
  EXPECT_EQ(StatesOfResult(),
            (States{"HitState", "HitBrelixJackpotState", "HitState", "HitNormalState"}));
  EXPECT_EQ(std::ranges::count(rig.events, "total 9000"), 2);
  EXPECT_EQ(rig.balance, 1'000 - 200 + 5'000 + 9'050);

  Deal("15", "");  // too short for the jackpot reel
  EXPECT_EQ(StatesOfResult(), States{});
}

TEST_F(Machine1046Test, HuntRaisesTheEnemiesExceptOnTheLastFreeSpin) {
  // All three answers are queued before entering, because the machine enters with free spins left
  // and starts them by itself. Each hit pays what the enemy carried before its raise: 20, then 10
  // and 40, then 20.
  Deal("11,15,12, 0,1, 10,40,30,40",
       R"("free_total":3,"free_remained":2,"earn":20,"pays":[{"pay":20,"feature":2}],)", 7);
  Deal("11,15,12, 0,1, 20,60,60,80",
       R"("free_total":3,"free_remained":1,"earn":50,
          "pays":[{"pay":10,"feature":1},{"pay":40,"feature":4}],)",
       10);
  // The 99 for the first enemy must not be shown: after the last spin it still reads 20 with one
  // raise.
  Deal("11,15,12, 0,1, 99,60,60,80", R"("free_total":3,"earn":20,"pays":[{"pay":20,"feature":1}],)",
       6);
  Enter("0,1, 10,20,30,40", R"("free_total":3,"free_remained":3,)");
  EXPECT_EQ(Enemies(), "10/0 20/0 30/0 40/0 ");
  EXPECT_FALSE(rig->questHUD->IsActive());
  std::vector<bool> restartsCount;
  rig->OnWinCoins.Add([&](int64_t coins, float, WinGrade, bool fromZero) {
    if (coins > 0) restartsCount.push_back(fromZero);
  });
  rig.RunUntil("ResultEndState");
  EXPECT_EQ(Enemies(), "10/0 40/1 30/0 40/0 ");
  // Only the first amount counts up from zero; the following ones continue from the total reached.
  EXPECT_EQ(restartsCount, (std::vector{true, false, false, false}));
  rig.RunUntil("ResultEndState");
  EXPECT_EQ(Enemies(), "20/1 60/2 60/1 80/1 ");
  rig.RunUntil("FreespinEndState");
  EXPECT_EQ(Enemies(), "20/1 60/2 60/1 80/1 ");
  rig.RunUntil("IdleState");
  // Nothing is taken for free spins, so the balance grows by the full 20 + 50 + 20.
  EXPECT_EQ(rig.balance, 1'000 + 90);
}

TEST_F(Machine1046Test, LastFreeGameIsABonusGameAndReplaysTheWholeRoad) {
  Enter("2,2");
  // Moves from step 2 to step 3 of the third chapter, which completes the road. The 17 in the
  // centre gives way to a 10 during the bonus game and must be back at the end.
  Deal("11,15,12, 2,3, 10,20,30,40", R"("free_start":true,"free_total":1,"free_remained":1,)", 17);
  Deal("11,15,12, 0,0", R"("free_total":1,)");
  auto centre = [&] { return rig->reelGroup->GetReel(2)->GetMainSymbol(1)->id; };
  rig->StartSpin();
  RunUntil([&] { return rig.app.Shows("without symbol 3"); });
  EXPECT_EQ(centre(), "10");
  rig.RunUntil("FreespinEndState");
  // The replay passes through earlier chapters, and only afterwards does the quest stand at the
  // start again, as the last answer says.
  RunUntil([&] { return rig.app.Shows("Quest: chapter 2, step 1 of 3"); });
  RunUntil([&] { return rig.app.Shows("Quest: chapter 3, step 3 of 3"); });
  rig.RunUntil("IdleState");
  EXPECT_EQ(centre(), "17");
  EXPECT_EQ(PopupSystem::Instance().Count(), 0);
  EXPECT_TRUE(rig.app.Shows("Quest: chapter 1, step 0 of 3"));
}

TEST_F(Machine1046Test, AFreeGameThatStartsAnewKeepsTheSymbolsFromBeforeTheFirst) {
  constexpr const char* kStart = R"("free_start":true,"free_total":1,"free_remained":1,)";
  Enter("0,0");
  Deal("11,15,12, 0,1", kStart, 17);
  // A second start while the first game is running. Its 7 must not replace the saved 17, which is
  // what has to return at the end.
  Deal("11,15,12, 0,2", kStart, 7);
  Deal("11,15,12, 0,2", R"("free_total":1,)", 6);
  rig->StartSpin();
  RunUntil([&] { return std::ranges::count(rig.states, "FreespinEndState") > 0; });
  EXPECT_EQ(std::ranges::count(rig.states, "FreespinStartState"), 2);
  rig.RunUntil("IdleState");
  EXPECT_EQ(rig->reelGroup->GetReel(2)->GetMainSymbol(1)->id, "17");
}

TEST_F(Machine1046Test, ChaptersShareTheirBoundaryNodes) {
  using enum QuestStepState;
  Enter("0,0");
  QuestHUD1046& hud = *rig->questHUD;
  const QuestHudItem1046& road = *hud.questItemList[0];
  // The road index is three times the chapter plus the step, so the end of one chapter and the
  // start of the next share a node: {0, 3} and {1, 0} both give 3. Only the state of that node
  // tells them apart.
  const std::tuple<QuestPosition, int, QuestStepState> cases[] = {
      {{0, 2}, 2, None}, {{0, 3}, 3, Progress}, {{1, 0}, 3, ClearAndProgress}, {{2, 1}, 7, Clear}};
  for (auto [at, roadIndex, boundary] : cases) {
    hud.SetChapter(at);
    EXPECT_EQ(hud.ConvertChapterToRoadIndex(at), roadIndex);
    EXPECT_EQ(road.GetChapter(1)->stepList[0]->State(), boundary);
    EXPECT_NEAR(road.slider->Value(), roadIndex / 9.0, 1e-4);
  }
  // A chapter beyond the third has no place on this road, which is then hidden.
  hud.SetChapter({7, 0});
  EXPECT_FALSE(road.IsActive());
}

TEST_F(Machine1046Test, MapDoesNotOpenInAutoSpin) {
  Enter("1,2");
  // Auto spin comes first, while no map has been opened yet. The two seconds at the end let the
  // message vanish before the next round checks that it is absent.
  for (bool autoSpin : {true, false}) {
    rig->autoSpin = autoSpin;
    rig->questHUD->OpenQuestMap();
    rig.app.Run(1);
    EXPECT_EQ(rig.app.Shows("The quest"), !autoSpin);
    EXPECT_EQ(rig.app.Shows("The map opens between spins"), autoSpin);
    rig.app.Run(2);
  }
}

TEST(Machine1046, ATapOnTheLockedGrandJackpotRaisesTheBetUntilItIsOpen) {
  MachinePlayer player({.id = 1046});
  ASSERT_TRUE(player.Enter());
  player.app.Run(1);
  player.app.Press(player.Machine<SlotMachine1046>()->benefitJackpotHUD->itemList[0].button);
  EXPECT_TRUE(player.app.Sees("Total bet: 50,000,000", 5));
}

TEST_F(Machine1046Test, EnemyCoinsAreShortenedToTheirRoom) {
  Enter("0,0");
  EnemyHudItem1046& enemy = *rig->enemiesHUD->itemList[0];
  // With room for three digits, larger amounts are cut rather than rounded: 999,999 becomes 999K,
  // not 1M. A length of 0 sets no limit.
  const std::tuple<int, int64_t, std::string> cases[] = {
      {3, 999, "999"},      {3, 1'000, "1K"},         {3, 999'999, "999K"},
      {3, 1'000'000, "1M"}, {3, 2'000'000'000, "2B"}, {0, 1'000'000, "1,000,000"}};
  for (const auto& [digits, coins, shown] : cases) {
    enemy.textMaxLength = digits;
    enemy.SetCoinValue(coins, 0);
    EXPECT_EQ(enemy.coinText->text, shown);
  }
}

}  // namespace
}  // namespace slots::s1046
