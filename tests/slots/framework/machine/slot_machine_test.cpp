/*
 * Runs whole slot machines frame by frame and checks the states they pass, the events they raise
 * and the symbols they end on. SlotRig sets up a machine with its reels, hands it the prepared
 * answers and keeps the player's balance and a log of states and events. Usually a test changes
 * settings first, calls Enter to set the machine up, starts a spin and runs the app until a named
 * state is reached. Settings made before Enter take part in the set-up, so their place in a test
 * matters.
 */
#include "slots/framework/machine/slot_machine.h"

#include <gmock/gmock.h>

#include "engine/ui/button.h"
#include "slots/framework/machine/spin_panel.h"
#include "slots/slot_rig.h"

namespace slots {
namespace {

using testing::ElementsAre;

// The symbols are listed row by row from the top, five to a row.
const char* const kLoss = R"({"earn":0,"progs":[10010,5005],
    "syms":[1,1,1,1,1, 2,2,2,2,2, 3,3,3,3,3]})";
// The position 992 covers the cells 5 to 9, the middle row of 3s.
const char* const kWin =
    R"({"earn":300,"progs":[10010,5005],"syms":[2,2,2,2,2, 3,3,3,3,3, 4,4,4,4,4],
    "pays":[{"line":1,"pos":992,"ori":300,"pay":300,"mul":1}]})";

TEST(SlotMachineTest, OneFullSpin) {
  SlotRig<> rig;
  rig.Enter();
  EXPECT_THAT(rig.states, ElementsAre("EnterState", "IdleState"));
  rig.states.clear();
  rig.events.clear();

  rig.Spin(kWin);
  EXPECT_THAT(rig.states, ElementsAre("SpinStartState", "SpinUpdateState", "SpinPreStopState",
                                      "SpinStopState", "SpinEndState", "ResultStartState",
                                      "HitState", "HitNormalState", "ResultEndState", "IdleState"));
  EXPECT_EQ(rig->Info->SpinResult.WinGrade, WinGrade::Normal);
  for (int column = 0; column < 5; ++column) {
    EXPECT_EQ(rig->Info->SpinResult.GetStopInfo(column).stopIndexOnReelStrip, 2);
    // Ids reads a reel from the bottom up, with the hidden symbol at either end. The answer's rows
    // are the 4, 3 and 2 in the middle; 5 and 1 are their neighbours on the strip.
    EXPECT_EQ(Ids(*rig->reelGroup->GetReel(column)), "54321");
  }
  // The player begins with 1000, pays the bet of 100 and wins 300.
  EXPECT_EQ(rig.balance, 1200);
  EXPECT_EQ(rig->Info->coins, 1200);
}

TEST(SlotMachineTest, ReelsWithoutAnyStripShowTheirPlainSymbols) {
  SlotRig<> rig;
  // This answer brings no strips and the presets are removed below, so the reels have no source
  // for symbols but their own plain ones.
  rig.enter = R"({"slotid":"1012","bets":[100],"paylines":[992]})";
  Ref<ReelGroup> side = MakeReels(rig.machine->object);
  for (const Ref<ReelGroup>& reels : {rig->reelGroup, side})
    reels->GetComponent<ReelStripFeed>()->presets.clear();
  side->GetComponent<ReelStripFeed>()->relatvieMachineItemIndex = 1;  // nobody has strips for it
  rig.Enter();
  for (const Ref<ReelGroup>& reels : {rig->reelGroup, side})
    for (int column = 0; column < 5; ++column)
      EXPECT_THAT(Ids(*reels->GetReel(column)), testing::MatchesRegex("[1-6]{5}"));
  // The dealt symbols must show even though no strip contains them. Only the three visible cells
  // are compared, as the hidden ones are not dealt.
  rig.Spin(kWin);
  EXPECT_EQ(Ids(*rig->reelGroup->GetReel(0)).substr(1, 3), "432");
}

TEST(SlotMachineTest, EventsOfALosingSpinComeInOrder) {
  SlotRig<> rig;
  rig.Enter();
  rig.events.clear();
  rig.Spin(kLoss);
  rig.app.Step();
  // A loss goes from the start of the result straight to its end, without the hit states. The
  // earning is reported even when it is 0.
  EXPECT_THAT(rig.events, ElementsAre("> SpinStartState", "total 0", "win 0 None", "pay 100",
                                      "jackpot 0 10010", "jackpot 1 5005", "> SpinUpdateState",
                                      "> SpinPreStopState", "> SpinStopState", "> SpinEndState",
                                      "> ResultStartState", "> ResultEndState", "earn 0",
                                      "> IdleState", "jackpot 0 10010", "jackpot 1 5005"));
}

TEST(SlotMachineTest, SpinsThatCannotStartChangeNothing) {
  SlotRig<> rig;
  rig->StartSpin(true);  // before it is set up
  // One chip less than the bet. The refusal also has to switch automatic play off, or the machine
  // would keep trying.
  rig.balance = 99;
  rig.Enter();
  rig.events.clear();
  rig->SetAutoSpin(true);
  rig->StartSpin();
  EXPECT_THAT(rig.events, ElementsAre("more coins"));
  EXPECT_FALSE(rig->autoSpin);
  rig.app.Step(5);
  EXPECT_EQ(rig->CurrentState, "IdleState");

  // The assignment inside the call gives the rig and the machine the same amount, exactly one bet.
  rig->SetCoins(rig.balance = 100);
  rig->StartSpin();
  rig->StartSpin(true);  // the machine is busy
  rig.app.Step(3);
  EXPECT_EQ(rig->CurrentState, "SpinStartState");
  rig.events.clear();
  rig->StartSpin();  // the reels move: stops them
  EXPECT_THAT(rig.events, ElementsAre("force stop"));

  rig->StopSpin(Answer<SpinData>(kLoss));
  rig->StopSpin(Answer<SpinData>(kWin));  // the second answer is not taken
  rig.RunUntil("IdleState");
  EXPECT_EQ(rig->Info->SpinResult.WinCoinsTotal, 0);
  // One bet of 100 was taken and the 300 of the refused answer were not paid.
  EXPECT_EQ(rig.balance, 0);
}

TEST(SlotMachineTest, AutomaticPlayAndFreeSpinsGoOnByThemselves) {
  SlotRig<> rig;
  rig.Enter();
  // Four answers for four spins: a loss, the spin that wins the free game, and its two free spins.
  rig.answers = {kLoss, R"({"free_start":true,"free_total":2,"free_remained":2})",
                 R"({"free_total":2,"free_remained":1})", R"({"free_total":2,"free_remained":0})"};
  rig->MachineUI->SetAutoSpin(true);
  for (int i = 0; i < 4; ++i) rig.RunUntil("IdleState");
  // Only the first two spins are paid for, 1000 - 2 * 100.
  EXPECT_EQ(rig.balance, 800);  // free spins cost nothing
  EXPECT_THAT(rig.events, testing::IsSupersetOf({"mode Free", "free spin 1/2", "free spin 2/2"}));
  EXPECT_EQ(rig->CurrentReelMode, ReelMode::Regular);
}

TEST(SlotMachineTest, ABoughtFeatureSpinsFreelyAndTakesItsPrice) {
  SlotRig<> rig;
  rig.bet = R"({"bet":100,"buy":{"unlock":0,"list":[{"feature":"free","coin":700}]}})";
  rig.Enter();
  rig.answers = {kLoss};
  // The flag alone makes the idle machine begin the bought spin; StartSpin is not called.
  rig->Info->buyFeaturePurchased = true;
  rig.RunUntil("BuyFeatureState");
  EXPECT_EQ(rig->Info->BuyFeatureValue(), "free");
  rig.RunUntil("IdleState");
  // The price of 700 replaces the bet: 1000 - 700, with no further 100 taken. The flag is cleared
  // so that the feature is not bought again.
  EXPECT_EQ(rig.balance, 300);
  EXPECT_FALSE(rig->Info->buyFeaturePurchased);
}

TEST(SlotMachineTest, AResultIsSkippedOnlyWithinItself) {
  SlotRig<> rig;
  rig->RESULT_SKIP_DELAY = 1.5f;  // the win is over by then
  // The next spin follows at once, so the delay for skipping runs out during that spin and not
  // during the result it belongs to.
  rig->AutoSpinInterval = 0;
  rig.Enter();
  // There is one answer for two spins, which leaves the second one waiting in its first state.
  rig.answers = {kWin};
  rig->MachineUI->SetAutoSpin(true);
  rig.RunUntil("IdleState");
  rig.app.Run(2);  // in the next spin, whose answer takes long
  EXPECT_EQ(rig->CurrentState, "SpinStartState");
  EXPECT_THAT(rig.events, testing::Not(testing::Contains("may skip")));
  // Permission that came late would let a touch skip something in a spin that has no result yet.
  EXPECT_FALSE(rig->validSkipResult);
}

// --- states of a machine's own

class CountingMachine : public SlotMachine {
  COMPONENT(CountingMachine, SlotMachine)
 public:
  CountingMachine() {
    // A state is found by its name, so NextState has to use the same text as given here.
    AddState("WheelState", &CountingMachine::WheelState);
    AddState("LateState", &CountingMachine::LateState);
  }
  int turns = 0;
  double waited = 0;

  Routine SpinEndState() override {
    NextState("WheelState");  // the first request counts
    // The base state asks for its own successor too. As the first request wins, the one above has
    // to come before this call.
    co_await Base::SpinEndState();
  }
  // A run that ends without a request leaves the machine in this state, and it is run again in the
  // next frame.
  Routine WheelState() {  // asks for another state in its third run
    if (++turns == 3) NextState("LateState");
    co_return;
  }
  Routine LateState() {
    double start = Clock::Game();
    // Allows StartSpin to cut the wait below short, as it does for a regular result.
    validSkipResult = true;
    co_await WaitForSeconds(1);
    waited = Clock::Game() - start;
    NextState(SlotMachineState::RESULT_END);
  }
};
FIELDS(CountingMachine)

TEST(SlotMachineTest, MachinesOverrideAndAddStates) {
  SlotRig<CountingMachine> rig;
  rig.Enter();
  rig.answers = {kLoss, kLoss, kLoss};
  rig->StartSpin();
  rig.RunUntil("WheelState");
  int64_t frame = Clock::Frame();
  rig.RunUntil("LateState");
  // Three runs have two steps between them, and the third moves on within its own frame.
  EXPECT_EQ(Clock::Frame() - frame, 2);  // a state that asks for nothing runs once a frame
  EXPECT_EQ(rig->turns, 3);
  rig.RunUntil("IdleState");
  EXPECT_NEAR(rig->waited, 1, 0.05);

  // A player's skip cuts the wait short.
  rig->turns = 2;
  rig->StartSpin();
  rig.RunUntil("LateState");
  rig->StartSpin();
  rig.RunUntil("IdleState");
  EXPECT_LT(rig->waited, 0.05);

  // A pause holds it, until every one has been taken back.
  rig->turns = 2;
  rig->StartSpin();
  rig.RunUntil("LateState");
  // Pauses are counted, so two of them need two calls of Resume. After the single one below the
  // machine must still stand still.
  rig->Pause();
  rig->Pause();
  rig.app.Run(3);
  rig->Resume();
  rig.app.Run(1);
  EXPECT_TRUE(rig->IsPause());
  EXPECT_EQ(rig->CurrentState, "LateState");
  // Takes back all pauses at once, however many are left.
  rig->ForceResume();
  EXPECT_FALSE(rig->IsPause());
  rig.RunUntil("IdleState");
  // The clock goes on during a pause: the wait of 1 second ran out within the 3 + 1 seconds, and
  // only what follows it was held back. The result is therefore 4 and not 5.
  EXPECT_NEAR(rig->waited, 4, 0.1);
}

// --- set-up

class Listener : public Component, public ISlotMachineListener {
  COMPONENT(Listener, Component)
 public:
  std::string heard;
  void OnSlotMachineAwake() override {
    heard += "awake ";
    throw std::runtime_error("listener fails");
  }
  void OnSlotMachineStart() override { heard += "start "; }
  void OnSlotMachineExit() override { LogWarning(heard + "exit"); }
};
FIELDS(Listener)

TEST(SlotMachineTest, ComponentsHearOfItsLifeThoughOneFails) {
  SlotRig<> rig;
  for (const char* name : {"First", "Second"}) {
    auto object = SceneObject::Create(name, rig->object);
    object->AddComponent<Listener>();
    // Components on inactive objects have to be told as well.
    object->SetActive(false);
  }
  rig.Enter();
  EXPECT_TRUE(rig.app.TookError("listener fails"));
  int exits = 0;
  // Counts only complete lives: each listener must have been started in spite of its failure, and
  // the failure of the first must not keep the second from being called.
  rig.app->OnLog.Add(
      [&](LogLevel, const std::string& text) { exits += text == "awake start exit"; });
  rig->object->DestroyNow();
  EXPECT_EQ(exits, 2);
}

TEST(SlotMachineTest, GridsAreOrderedAndOnlyThoseAwakeCount) {
  SlotRig<> rig;
  std::vector<Ref<MachineItem>> items;
  // Created out of order on purpose: items[1] has index 0 and has to become the main one, whatever
  // its place in the scene.
  for (int index : {2, 0, 1}) {
    auto object = SceneObject::Create("Item", rig->object);
    object->AddComponent<ReelGroup>();
    items.push_back(object->AddComponent<MachineItem>());
    items.back()->index = index;
  }
  rig.Enter();
  const MachineItemGroup& group = rig->machineGroup;
  EXPECT_EQ(rig->MainMachine(), items[1]);
  EXPECT_EQ(group.Count(), 3);
  // After the set-up only the main grid is awake; the others wait for WakeUp.
  EXPECT_EQ(group.EnabledCount(), 1);
  EXPECT_EQ(group.GetItem(-1), nullptr);
  EXPECT_EQ(group.GetItem(3), nullptr);

  items[0]->WakeUp();  // the last one
  // Here the index counts the grids that are awake, so the item with index 2 comes second. GetItem
  // counts all of them.
  EXPECT_EQ(group.GetEnableItem(1), items[0]);
  EXPECT_EQ(group.GetEnableItem(2), nullptr);
  std::vector<std::pair<int, int>> visited;
  group.ForEachWithIndex([&](MachineItem& item, int i) { visited.emplace_back(item.index, i); });
  EXPECT_THAT(visited, ElementsAre(std::pair(0, 0), std::pair(2, 1)));

  // Each gets the wins of its own grid.
  rig.Spin(R"({"earn":30,"multi_result":[{"pays":[{"line":1,"pay":10}]},
                                               {"pays":[{"line":1,"pay":20}]}]})");
  EXPECT_EQ(rig->Info->SpinResult.GetWinInfo(1, 0)->winCoins, 20);
  EXPECT_EQ(rig.balance, 930);

  // A forced stop is for the reels that turn, not for the next spin of the others.
  rig->StartSpin();
  rig.app.Run(0.5);
  rig->StartSpin();
  EXPECT_TRUE(group.GetItem(0)->reelGroup()->ignoreInterval);
  // If the flag were set on a grid that sleeps, nothing would clear it before that grid turns for
  // the first time.
  EXPECT_FALSE(group.GetItem(1)->reelGroup()->ignoreInterval);
}

// --- symbols and strips

TEST(SlotMachineTest, SymbolsAreSavedAndLoaded) {
  SlotRig<> rig;
  rig->saveSymbolsWithValues = true;
  rig.Enter();
  rig.answers = {kWin, kLoss};
  rig->StartSpin();
  rig.RunUntil("IdleState");
  rig->reelGroup->GetReel(1)->GetMainSymbol(2)->SetValue("500");
  // Lies on top of the symbol 2 in the upper row. What gets saved is the symbol beneath, so the
  // reel comes back as 54321 without the 6.
  rig->reelGroup->GetReel(2)->AddStickyMainSymbol(2, "6");
  rig->SaveSymbols(false);
  rig->StartSpin();
  rig.RunUntil("IdleState");
  // The strip is a ring: above the 1 at the top follows its other end, the 6.
  EXPECT_EQ(Ids(*rig->reelGroup->GetReel(1)), "43216");
  rig->LoadSymbols();
  for (int column = 0; column < 5; ++column)
    EXPECT_EQ(Ids(*rig->reelGroup->GetReel(column)), "54321");
  EXPECT_EQ(rig->reelGroup->GetReel(1)->GetMainSymbol(2)->Value(), "500");
  // Values return to the very symbol they were on and do not spread to its neighbours.
  EXPECT_EQ(rig->reelGroup->GetReel(1)->GetMainSymbol(1)->Value(), "");
}

// Holds for any frame times, settings and force stops.
TEST(SlotMachineTest, ReelsShowWhatTheServerDeals) {
  SlotRig<> rig;
  std::vector<Ref<VerticalReel>> reels;
  for (int column = 0; column < 5; ++column)
    reels.push_back(rig->reelGroup->GetReel(column)->GetComponent<VerticalReel>());
  // Every reel gets a different setting, so one spin tries five kinds of movement side by side.
  reels[0]->reverse = true;
  reels[1]->windDuration = reels[1]->windRelativeY = 0.4f;
  reels[2]->spinSpeed = 90;
  reels[3]->slowdownRelativeY = -0.8f;  // beyond the next cell
  reels[4]->subSymbolsLength = 6;
  rig->forceStopReelTimeRate = 3;
  // Enough for all spins, since none of them wins and each costs a bet.
  rig.balance = 1000000;
  rig.Enter();
  rig->OnReelGroupStopSpin.Add([&] {
    for (int column = 0; column < 5; ++column) {
      ReelStopInfo info = rig->Info->SpinResult.GetStopInfo(column);
      info.nudgeCount = RandomInt(-2, 3);
      // The info above is a copy, so the changed nudge has to be written back. Nudges and passing
      // strips may change the way a reel takes, but not where it ends.
      rig->Info->SpinResult.SetStopInfo(info);
      reels[column]->SetPassStripCount(RandomInt(0, 5));
    }
  });
  for (int spin = 0; spin < 30; ++spin) {
    std::string ids, shown;
    for (int cell = 0; cell < 15; ++cell) ids += Format("{0},", RandomInt(1, 7));
    ids.pop_back();
    rig.answers = {Format("{\"syms\":[{0}]}", ids)};
    rig->StartSpin();
    // At least one frame has to pass before the state is compared, as the machine may still be
    // idle right after the call.
    do {
      rig.app->Step(RandomFloat(0.001f, 0.15f));
      // While the grids are busy this is a force stop. Without the check the call could start
      // another spin that has no answer.
      if (rig->machineGroup.IsBusy() && RandomInt(0, 50) == 0) rig->StartSpin();
    } while (rig->CurrentState != "IdleState");
    // Rows are numbered from the bottom but dealt from the top, so they are read downwards.
    for (int row = 2; row >= 0; --row)
      for (const Ref<VerticalReel>& reel : reels) {
        Ref<Symbol> symbol = reel->GetMainSymbol(row);
        shown += symbol->id + ",";
        // The rows rest at -1, 0 and 1. The comparison is exact, so no remainder of the movement
        // may be left over.
        EXPECT_EQ(symbol->object->LocalPosition().y, static_cast<float>(row - 1));
      }
    shown.pop_back();
    ASSERT_EQ(shown, ids) << "spin " << spin;
  }
}

TEST(SlotMachineTest, NewStripsComeInWhileTheReelsSpin) {
  SlotRig<> rig;
  rig.Enter();
  rig.Spin(R"({"reels":["1,2,3,4","1,2,3","1,2,3","1,2,3","1,2,3"]})");
  // A strip is kept in the reverse of the order in which the server sends it.
  EXPECT_EQ(rig->reelGroup->GetReel(0)->reelStrip.GetStripString(), "4, 3, 2, 1");
  EXPECT_EQ(rig->reelGroup->GetReel(0)->reelStrip.ChangedCount, 1);
  // With only four symbols the ring closes within sight: the hidden symbols at both ends are the
  // same 4.
  EXPECT_EQ(Ids(*rig->reelGroup->GetReel(0)), "43214");

  // Or are announced by one answer, and come in with the next.
  rig->updateNextReelType = UpdateNextReelType::SpinStop;
  rig.answers = {R"({"next_reels":["4,3,2,1","1,2,3","1,2,3","1,2,3","1,2,3"]})", "{}"};
  // After the first spin the old strip is still in use; the announced one is there after the
  // second, whose answer has no strips itself.
  for (const char* strip : {"4, 3, 2, 1", "1, 2, 3, 4"}) {
    rig->StartSpin();
    rig.RunUntil("IdleState");
    EXPECT_EQ(rig->reelGroup->GetReel(0)->reelStrip.GetStripString(), strip);
  }
}

TEST(SlotMachineTest, GridsStopInSequence) {
  SlotRig<> rig;
  // A grid begins to land only when the one before it is through, so the text below lists all
  // reels of grid 0 before those of grid 1.
  rig->machineItemsStopType = MachineItemsStopType::Sequence;
  std::string landed;
  for (int i = 0; i < 3; ++i) {
    auto object = SceneObject::Create("Item", rig->object);
    auto item = object->AddComponent<MachineItem>();
    item->index = i;
    item->baseReelGroup = i == 0 ? rig->reelGroup : MakeReels(object, 2);
    // The grid's number is copied, since the loop variable is gone by the time a reel lands. The
    // text is shared by all three grids.
    item->baseReelGroup->OnStateStart.Add([&landed, i](int column, ReelState state, Ref<BaseReel>) {
      if (state == ReelState::Slowdown) landed += Format("{0}{1} ", i, column);
    });
  }
  rig.enter = R"({"bets":[100]})";
  rig->OnChangeReelMode.Add([&rig](ReelMode mode) {
    for (auto feed : rig->object->GetComponentsInChildren<ReelStripFeed>()) feed->Feed(mode);
  });
  rig.Enter();
  // Has to come after Enter, which leaves only the main grid awake.
  rig->machineGroup.GetItem(1)->WakeUp();
  rig->machineGroup.GetItem(2)->WakeUp();
  // Each grid has its own width: the first has five symbols to a row, the others two.
  rig.Spin(R"({"multi_result":[{"syms":[1,1,1,1,1, 2,2,2,2,2, 3,3,3,3,3]},
                                     {"syms":[1,1, 2,2, 3,3]}, {"syms":[2,2, 3,3, 4,4]}]})");
  EXPECT_EQ(landed, "00 01 02 03 04 10 11 20 21 ");
  EXPECT_EQ(Ids(*rig->machineGroup.GetItem(2)->reelGroup()->GetReel(1)), "54321");
}

TEST(SlotMachineTest, AGameThatWasLeftGoesOn) {
  struct Case {
    const char* enter;
    ReelMode mode;
    const char* state;
  } cases[] = {
      {R"({"bets":[100]})", ReelMode::Regular, "IdleState"},
      {R"({"bets":[100],"free_total":10,"free_remained":4,"free_coin":70})", ReelMode::Free,
       "IdleState"},
      {R"({"bets":[100],"reels":["1,2","1,2","1,2","1,2","1,2"],"free_total":10,"free_remained":4})",
       ReelMode::Free, "IdleState"},
      {R"({"bets":[100],"free_choice":1})", ReelMode::Regular, "ChoiceStartState"},
  };
  for (const Case& each : cases) {
    SCOPED_TRACE(each.enter);
    SlotRig<> rig;
    // Called directly instead of through Enter, so that the mode can be checked before any frame
    // has run.
    rig->Initialize(Answer<EnterData>(each.enter), {}, 0, {}, HoldType::Off, MaxbetType::Coin, {});
    EXPECT_EQ(rig->CurrentReelMode, each.mode);
    std::string second;
    rig->OnStateChange.Add([&](const std::string& state) {
      // Keeps only the first state after entering, which shows where the machine picks the game up
      // again. Later changes are ignored.
      if (state != "EnterState" && second.empty()) second = state;
    });
    rig.app.Step(5);
    EXPECT_EQ(second, each.state);
  }
}

TEST(SlotMachineTest, PopupsAndBarFollowTheOrientation) {
  SlotRig<> rig;
  rig->SetForceUiOrientationType(SlotOrientationType::Portrait);
  std::vector<std::string> asked;
  // Returning nothing must not leave the machine without a bar: the error is logged and the common
  // bar for the forced orientation is made.
  rig->CreateCustomMachineUI = [&](MachineUiType type, int layout, SlotOrientationType way) {
    asked.push_back(Format("{0} {1} {2}", type, layout, way));
    return Ref<BottomUI>();
  };
  rig.Enter();
  EXPECT_TRUE(rig.app.TookError("CreateCustomMachineUI"));  // it takes the common one
  EXPECT_THAT(asked, ElementsAre("General 1 Portrait"));
  EXPECT_EQ(rig->MachineUI->object->name, "MachineUI_Portrait_General_0(Clone)");
  EXPECT_EQ(rig->GetPopupNameForOrientation("CommonBigWinPopup"), "CommonBigWinPopup_Portrait");
  // Not every popup has a version for portrait, and one without it keeps its plain name.
  EXPECT_EQ(rig->GetPopupNameForOrientation("CommonFreeSpinPopup"), "CommonFreeSpinPopup");
  // Forcing the orientation affects the interface only; the machine itself stays landscape.
  EXPECT_EQ(rig->Info->OrientationType, SlotOrientationType::Landscape);
}

TEST(SlotMachineTest, TheSpinPanelTakesTouchesWhereItsTargetShows) {
  SlotRig<> rig;
  auto panel = SceneObject::Create("Panel", rig->object)->AddComponent<SpinPanel>();
  panel->target = SceneObject::Create("Target", rig->object);
  panel->target->SetLocalPosition({3, 4, 5});
  panel->offset = {1, 0, 0};
  rig.Enter();
  rig.app.Run(0.2);
  // The target's 3 plus the offset of 1 gives x 4, and y is taken over. The depth of 5 is not
  // followed and stays 0.
  EXPECT_EQ(panel->object->LocalPosition(), (Vec3{4, 4, 0}));
  EXPECT_TRUE(panel->button->IsInteractable());
  // A hidden target takes the touches away, but a panel with no target at all, as below, goes on
  // taking them.
  panel->target->SetActive(false);
  rig.app.Run(0.2);
  EXPECT_FALSE(panel->button->IsInteractable());
  panel->target = {};
  rig.app.Run(0.2);
  EXPECT_TRUE(panel->button->IsInteractable());
}

// --- bets

TEST(SlotMachineTest, BetsStayWithinTheListAndTheBalance) {
  SlotRig<> rig;
  rig->useLineFormatSummary = true;
  rig->summary = "LINE BET {0}";
  rig->summaryLines = 25;
  rig.enter = R"({"bets":[100,200,12500]})";
  rig.Enter();
  // The lowest bet has none before it and returns itself, and the highest does the same for the
  // next one.
  EXPECT_EQ(rig->GetPrevTotalBet(), 100);
  EXPECT_EQ(rig->GetNextTotalBet(), 200);
  // The answer is the highest bet in the list that the coins can pay, or 0 if even the lowest is
  // too much. The last round leaves 20000 coins, enough for the spin at the end.
  for (auto [coins, max] : {std::pair(300, 200), {50, 0}, {20000, 12500}}) {
    rig->SetCoins(coins);
    EXPECT_EQ(rig->GetMaxTotalBet(), max);
  }

  rig.events.clear();
  rig->SetBet(Answer<BetData>(R"({"bet":12500,"progs":[7],"reels":["1,2,3"]})"));
  // The new strips are announced before the bet, and the jackpots last, marked as a reset.
  EXPECT_THAT(rig.events, ElementsAre("new strips", "bet 12500", "jackpot 0 7 reset"));
  EXPECT_EQ(rig->GetNextTotalBet(), 12500);
  EXPECT_EQ(rig->GetPrevTotalBet(), 200);
  // The bet is divided by the 25 summary lines: 12500 / 25 = 500.
  EXPECT_EQ(rig->summary, "LINE BET 500");

  // An average bet stands in for the chosen one only until it is cleared. It need not be in the
  // list of bets.
  rig->SetAverageBet(150);
  EXPECT_EQ(rig->GetCurrentTotalBet(), 150);
  rig->ClearAverageBet();
  EXPECT_EQ(rig->GetCurrentTotalBet(), 12500);

  // Bets are changed only while it is idle.
  std::vector<int64_t> requests;
  // A click only asks for another bet. The one made during the spin is dropped and not kept for
  // later.
  rig->OnTotalBetRequest.Add([&](int64_t bet) { requests.push_back(bet); });
  rig->OnTotalBetButtonClicked(100);
  rig->StartSpin();
  rig->OnTotalBetButtonClicked(200);
  EXPECT_THAT(requests, ElementsAre(100));
}

}  // namespace
}  // namespace slots
