/*
 * Checks the 1047 machine by feeding it made-up server answers and running its clock until a state
 * or a text appears. Progress builds the list of extras for both levels of test: the
 * MapProgress1047 tests parse it directly, while the Machine1047Test ones wrap it into the enter
 * answer or a queued spin answer. Answers have to be queued with Deal before the spin that uses
 * them, and a free spin needs one of its own. The checks then read the machine's public fields,
 * its texts and the balance.
 */
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "slots/machines/1047/slot_machine_1047.h"
#include "slots/machines/support/machine_case.h"
#include "slots/slot_rig.h"

namespace slots::s1047 {
namespace {

// Raises the bet by one step and gives the click a second to take effect. At a higher bet it
// returns at once, so running it before a spin does not push the bet up again and again.
void UnlockGauge(MachinePlayer& player) {
  if (!player.Machine()->IsFirstTotalBet()) return;
  player.Machine()->MachineUI->OnBetUpButtonClick();
  player.app.Run(1);
}

MACHINE_CASE(1047, .avoid = {"Map"}, .beforeSpin = UnlockGauge)

// Step 2 doubles its wheel; step 3 gives 9 free spins. The average bet is 3,000.
struct Progress {
  // stickyMask has one bit a cell, row by row from the top, five to a row. Rows count up from the
  // bottom, so on a grid of 5 by 4 bit 1 is {1, 3} and bit 5 is {0, 2}.
  int step = 0, diamonds = 0, stickyMask = 0, potStart = 0, mode = 0;
  std::vector<int64_t> wheel;

  // Position matters here: step lands at index 15, diamonds at 42, stickyMask at 46, potStart at
  // 47, mode at 48 and the wheel from 49 on. Without a wheel the list ends after mode. The average
  // bet of 3,000 is the whole part of 9,001 / 3.
  std::vector<int64_t> Values() const {
    std::vector<int64_t> values = {0, 0, 0, 0, 0, 1,    -1, -1, -1, 5,
                                   2, 2, 2, 2, 3, step, 9,  0,  0,  9};
    values.resize(42);
    values.insert(values.end(), {diamonds, 10, 3, 9'001, stickyMask, potStart, mode});
    values.insert(values.end(), wheel.begin(), wheel.end());
    return values;
  }
  std::string Json() const {
    std::string list;
    for (int64_t value : Values()) list += Format(list.empty() ? "{0}" : ",{0}", value);
    return "\"extras\":[" + list + "]";
  }
};
// The first eight values are the inner ring, the next eight the outer one, and the last two the
// indexes won: inner 3 gives 8 extra spins, outer 1 gives a factor of 4.
const std::vector<int64_t> kWheel = {2, 4, 2, 8, 2, 4, 2, 4, 2, 4, 6, 8, 2, 4, 6, 800, 3, 1};

TEST(MapProgress1047, StepsHaveTheirStagesTypesAndMultipliers) {
  using enum StepType;
  MapProgress1047 map;
  map.Parse(Extras(Progress().Values()), 5, 4);
  // Each row holds step, stage, type and multiplier. Step 25 is the last; 26 has no stage and
  // gives -1, but still reads as Epic with a multiplier of 1.
  const std::tuple<int, int, StepType, int> steps[] = {
      {0, 0, Empty, 1},  {1, 0, Wheel, 1},  {2, 0, Wheel, 2}, {3, 0, Mega, 1},
      {4, 1, Wheel, 1},  {7, 1, Mega, 1},   {12, 2, Mega, 1}, {18, 3, Mega, 1},
      {19, 4, Wheel, 1}, {24, 4, Wheel, 3}, {25, 4, Epic, 1}, {26, -1, Epic, 1}};
  for (auto [order, stage, type, multiplier] : steps)
    EXPECT_EQ(std::tuple(map.GetStageIndexFrom(order), map.GetStepType(order),
                         map.GetMultiplierValue(order)),
              std::tuple(stage, type, multiplier))
        << order;
}

TEST(MapProgress1047, KeepsWhatAnAnswerLacks) {
  MapProgress1047 map;
  auto parse = [&](const Progress& answer) { map.Parse(Extras(answer.Values()), 5, 4); };
  parse({.step = 2, .diamonds = 12, .stickyMask = 0b100010, .potStart = 1, .wheel = kWheel});
  EXPECT_TRUE(map.HasPotBonus());
  EXPECT_EQ(map.AverageBet, 3'000);
  EXPECT_EQ(map.stickyWildPosList, (std::vector<SymbolPosition>{{0, 2}, {1, 3}}));
  // Here the wheel is absent, and in the next answer it is all zeros. Neither may wipe the 8 spins
  // and the factor 4 of the first answer.
  parse({.step = 2, .diamonds = 10, .potStart = 1});
  parse({.step = 2, .diamonds = 10, .wheel = std::vector<int64_t>(18)});
  EXPECT_EQ(map.wheelData.ExtraSpin(), 8);
  EXPECT_EQ(map.wheelData.WinLineBetFactor(), 4);

  // Values beyond the range are clamped: outer index 99 becomes 7 and step 99 becomes 25. The
  // three-value answer after it is too short to hold a step, so 25 stays, yet the pot bonus is
  // gone.
  parse({.step = 99, .diamonds = 10, .potStart = 1, .wheel = std::vector<int64_t>(18, 99)});
  EXPECT_EQ(map.wheelData.OuterIndex, 7);
  map.Parse(Extras({1, 2, 3}), 5, 4);
  EXPECT_EQ(map.currentStepOrder, 25);
  EXPECT_FALSE(map.HasPotBonus());
}

class Machine1047Test : public testing::Test {
 protected:
  SlotRig<SlotMachine1047> rig{1047};

  void Enter(const Progress& progress, std::string_view benefitRanges = "0") {
    // Position 1 is just behind the opening brace of the enter answer. The inserted text ends with
    // a comma, so other fields have to follow it.
    rig.enter.insert(1, Format("{0},\"benefit_ranges\":[{1}],", progress.Json(), benefitRanges));
    rig.Enter();
  }
  // The top row of the grid is given.
  void Deal(const Progress& progress, std::string fields = "", std::string top = "4,4,4,4,4") {
    // Five given symbols and fifteen fixed ones fill four rows of five. The text in fields must
    // bring its own trailing comma.
    rig.answers.push_back("{" + fields + progress.Json() + ",\"syms\":[" + top +
                          ",1,1,1,1,1,2,2,2,2,2,3,3,3,3,3]}");
  }
  void RunUntil(const std::function<bool()>& condition) {
    // A failed assertion leaves this helper but not the test that called it, so the later checks
    // still run.
    ASSERT_TRUE(rig.app.Until(condition, 90));
  }
  void RunUntilIdle() {
    RunUntil([&] { return rig->CurrentState == "IdleState" && !rig->Info->IsFreespin; });
  }
};

TEST_F(Machine1047Test, WheelHoldsBackItsMultiplierAndItsExtraSpins) {
  Enter({.step = 1, .diamonds = 9});
  Deal({.step = 2, .diamonds = 10, .potStart = 1, .wheel = kWheel},
       R"("earn":12000,"pays":[{"pay":12000,"feature":1}],)", "15,4,4,4,4");
  rig->StartSpin();
  Wheel1047& wheel = *rig->wheel;
  RunUntil([&] { return wheel.IsActive(); });
  // The step's doubling is left out until the wheel stops: 4 / 2 x 3,000 is 6K, and 800 / 2 x
  // 3,000 is 1,200K.
  EXPECT_EQ(wheel.txtOuterValues[1]->text, "6K");
  EXPECT_EQ(wheel.txtOuterValues[7]->text, "1,200K");
  // The server already counts 9 spins for step 3. Until the wheel has shown its 8, the map has to
  // say 9 - 8 = 1.
  EXPECT_EQ(rig->uiMap->steps[3]->InWords(), "Mega 1 spins");
  EXPECT_EQ(rig->GetCurrentTotalBet(), 3'000);
  rig->CloseMap(false);
  EXPECT_TRUE(rig->uiMap->IsOpen);

  RunUntil([&] { return rig.app.Shows("*+8*"); });
  EXPECT_TRUE(rig.app.Shows("*12K*"));
  EXPECT_EQ(wheel.imgInnerValues[3]->sprite, wheel.extraSpinFalbackSprite);
  RunUntilIdle();
  EXPECT_EQ(rig->uiMap->steps[3]->InWords(), "Mega 9 spins");
  EXPECT_EQ(rig.balance, 1'000 - 100 + 12'000);
  EXPECT_EQ(rig->GetCurrentTotalBet(), 100);
  EXPECT_TRUE(rig.app.Shows("Diamonds: 0%, next: 9 Mega free spins"));
}

TEST_F(Machine1047Test, StartFlagWithoutAFullGaugeShowsNoWheel) {
  Enter({.diamonds = 4});
  // Five diamonds of ten do not fill the gauge, so the spin has to come back to idle with the
  // gauge at 5 / 10, despite potStart and the wheel values.
  Deal({.diamonds = 5, .potStart = 1, .wheel = kWheel});
  rig->StartSpin();
  RunUntilIdle();
  EXPECT_FLOAT_EQ(rig->uiGauge->gaugeValue, 0.5f);
}

TEST_F(Machine1047Test, MapStartsAnewAfterTheLastStep) {
  Enter({.step = 24, .diamonds = 9});
  Deal({.step = 25, .diamonds = 10, .stickyMask = 0b110, .potStart = 1, .mode = 2},
       R"("free_start":true,"free_remained":1,"free_total":1,)");
  Deal({.step = 25, .stickyMask = 0b110, .mode = 2}, R"("free_total":1,)");
  rig->StartSpin();
  RunUntil([&] { return rig.app.Shows("Epic bonus"); });
  RunUntil([&] { return rig->CurrentState == "FreespinEndState"; });
  // Mask 0b110 sets two cells. They are counted at the end of the free spins because the container
  // must be empty by the time the machine is idle.
  EXPECT_EQ(rig->stickyWildList.size(), 2u);
  RunUntilIdle();
  EXPECT_EQ(rig->uiMap->currentStepOrder, 0);
  EXPECT_EQ(rig->uiMap->steps[2]->InWords(), "wheel x2");
  EXPECT_TRUE(rig.app.Shows("Diamonds: 0%, next: wheel"));
  EXPECT_FALSE(rig->GetCurrentAverageBet());
  EXPECT_EQ(rig->stickyWildContainer->ChildCount(), 0u);
}

TEST_F(Machine1047Test, ScattersCountFromTheFirstReelAlsoUnderAStickyWild) {
  Enter({});
  Progress free{.stickyMask = 0b10, .mode = 1};
  // The 4 on the third reel ends the count, so the two 13s to its right are not among the hits.
  Deal(free, R"("free_start":true,"free_remained":2,"free_total":2,)", "13,14,4,13,13");
  Deal(free, R"("free_remained":2,"free_total":3,)", "13,21,13,13,13");
  rig->StartSpin();
  rig.RunUntil("ScatterState");
  EXPECT_EQ(rig->hitScatterPosList, (std::vector<SymbolPosition>{{0, 3}, {1, 3}}));
  rig.RunUntil("ExtraspinState");
  ASSERT_EQ(rig->stickyWildList.size(), 1u);
  EXPECT_EQ(rig->stickyWildList[0]->symbol->GetVisual(),
            (SymbolVisualInfo{SymbolVisualType::Hit, 3}));
  rig.RunUntil("ResultEndState");
  EXPECT_EQ(rig->stickyWildList[0]->symbol->GetVisual(),
            (SymbolVisualInfo{SymbolVisualType::Etc3, 2}));
}

TEST_F(Machine1047Test, LockedGaugeAsksForItsBetOnceAndThenOpensTheMap) {
  Enter({.step = 10}, "2");
  std::vector<int64_t> requests;
  rig->OnTotalBetRequest.Add([&](int64_t bet) { requests.push_back(bet); });
  Deal({.step = 10});
  rig->StartSpin();
  rig.RunUntil("ResultEndState");
  // A click during the result asks for nothing. Once idle, two clicks in a row still make one
  // request, for 500.
  rig->uiUnlockButton->onClick();
  rig.RunUntil("IdleState");
  EXPECT_TRUE(requests.empty());
  rig->uiUnlockButton->onClick();
  rig->uiUnlockButton->onClick();
  EXPECT_EQ(requests, std::vector<int64_t>{500});
  rig->SetBet({.bet = 500});
  rig->autoSpin = true;
  rig->uiUnlockButton->onClick();
  EXPECT_TRUE(rig.app.Shows("The map can't be opened now"));
  rig->autoSpin = false;
  rig->uiUnlockButton->onClick();
  EXPECT_TRUE(rig.app.Shows("Map: step 10 of 25, average bet 3K"));

  // A click turns half a view; the release after a hold does not.
  UIMap1047& map = *rig->uiMap;
  auto scrollAfterPress = [&](double seconds) {
    float before = map.content->AnchoredPosition().x;
    PointerEvent touch;
    map.rightArrow->OnPointerDown(touch);
    rig.app.Run(seconds);
    map.rightArrow->OnPointerUp(touch);
    // Two more seconds let the movement settle, so that anything the release sets off is part of
    // the measured distance.
    rig.app.Run(2);
    return before - map.content->AnchoredPosition().x;
  };
  EXPECT_NEAR(scrollAfterPress(0.1), 500, 1);
  EXPECT_NEAR(scrollAfterPress(1.3), 100, 10);
}

}  // namespace
}  // namespace slots::s1047
