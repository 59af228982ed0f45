/*
 * Checks converters that rewrite symbol ids so that long symbols, stacks, groups and alternating
 * blanks stay intact while reels spin, land or take another strip. ConverterRig gives all reels
 * one strip, written as a string of one-digit ids. A test adds a converter to the inactive reel
 * group, sets its fields and then calls Enter, so the settings are in place when the machine
 * starts. The ids on the reels are then compared with exact strings, or matched against a pattern
 * that says which orders are allowed.
 */
#include "slots/framework/reels/converters/reel_converter.h"

#include <gmock/gmock.h>

#include "engine/text/text.h"
#include "slots/framework/reels/converters/blank_converter.h"
#include "slots/framework/reels/converters/long_symbol_converter.h"
#include "slots/slot_rig.h"

namespace slots {
namespace {

// A machine whose reels all have one strip, given from the bottom up. The server deals what is on
// it, and now and then sends the strip anew, so that the reels jump.
struct ConverterRig {
  SlotRig<> rig;
  std::string strip, sent;

  explicit ConverterRig(std::string ids) : strip(std::move(ids)) {
    std::string reel;
    // The server's strips run from the top down, so the string is walked backwards: "123" is sent
    // as "3,2,1". Testing i before lowering it ends the loop at 0 without wrapping the unsigned
    // index.
    for (size_t i = strip.size(); i-- > 0;)
      reel += (reel.empty() ? "\"" : ",") + strip.substr(i, 1);
    reel += "\"";
    sent = Format("\"reels\":[{0},{0},{0},{0},{0}]", reel);
    rig.enter = Format(R"({"slotid":"1012","bets":[100],"paylines":[992],{0}})", sent);
    // Components added from here on stay asleep until Enter, which leaves time to set their
    // fields.
    rig->reelGroup->object->SetActive(false);
  }
  template <class T>
  Ref<T> Add() {
    return rig->reelGroup->object->AddComponent<T>();
  }
  void Enter() {
    rig->reelGroup->object->SetActive(true);
    rig.Enter();
  }
  Ref<BaseReel> Reel(int column) { return rig->reelGroup->GetReel(column); }

  // Each reel is to show the strip from one position higher than the one before it.
  void Spin(int position, bool newStrips = false) {
    // Starts a spin and returns; the caller has to run the machine until it lands. The top row
    // goes first, as the server sends it. With strip "155523412" and position 1, reel 0 gets 5, 5,
    // 5 and reel 1, one cell higher, 5, 5, 2 from the bottom up. The index wraps at the strip's
    // end.
    std::string syms;
    for (int row = 2; row >= 0; --row)
      for (int column = 0; column < 5; ++column) {
        if (!syms.empty()) syms += ',';
        syms += strip[static_cast<size_t>(position + row + column) % strip.size()];
      }
    rig.answers = {Format(R"({"syms":[{0}]{1}})", syms, newStrips ? "," + sent : "")};
    // Filled up for each spin, as a strip of 13 cells is spun 26 times at a bet of 100.
    rig.balance = 1000;
    rig->SetCoins(1000);
    rig->StartSpin();
  }
  // With every frame all that the reels show has to fit the form.
  void SpinEverywhere(std::string_view form, bool newStrips = true) {
    text::Pattern inOrder(form);
    // Two spins for each position: the first goes on with the strip it has, and the second gets
    // the strips sent anew if newStrips is set.
    for (int spin = 0; spin < 2 * static_cast<int>(strip.size()); ++spin) {
      Spin(spin / 2, newStrips && spin % 2 == 1);
      // The loop looks for IdleState among the states logged from here on; one left from an
      // earlier spin would end it too soon.
      size_t seen = rig.states.size();
      do {
        rig.app.Step();
        for (int column = 0; column < 5; ++column) {
          std::string ids = Ids(*Reel(column));
          ASSERT_TRUE(inOrder.Matches(ids)) << ids << " on reel " << column << " in spin " << spin
                                            << ", state " << EnumName(Reel(column)->CurrentState);
        }
      } while (std::ranges::count(std::span(rig.states).subspan(seen), "IdleState") == 0);
    }
  }
};

// A 5 has two 6 above it. What is cut at the ends may have fewer.
const char* const kWholeLongSymbols = "^6{0,2}([^56]|566)*(5|56)?$";

void KeepLongSymbols(Ref<ReelConverter> converter) {
  // Assigns the whole struct, so a test that wants another type or more ids has to change them
  // after this call.
  converter->converter = {.convertType = ReelConverter::ConvertType::Long,
                          .longSymbolID = "5",
                          .emptySymbolID = "6",
                          .reelIndexes = {0, 1, 2, 3, 4},
                          .count = 3,
                          .randomIds = "1, 2"};
}

TEST(ReelConverterTest, LongSymbolsStayWhole) {
  ConverterRig rig("1555234155512");
  KeepLongSymbols(rig.Add<ReelConverter>());
  rig.Enter();
  // Three 5s in a row turn into 5, 6, 6 in place. The length stays 13, so the server's positions
  // still fit.
  EXPECT_EQ(rig.Reel(0)->reelStrip.GetStripString(), "1, 5, 6, 6, 2, 3, 4, 1, 5, 6, 6, 1, 2");
  rig.SpinEverywhere(kWholeLongSymbols);
}

// What the server cuts lands cut, and with the looks of its lowest cell.
TEST(ReelConverterTest, LongSymbolsLandWhereTheServerSays) {
  // The ids take in one cell below and one above the three visible rows. At position 2 the server
  // deals 5, 5, 2 upwards; the cell below holds the first 5, so the reel reads 5, 6, 6, 2, 3. At
  // position 3 that first 5 is no longer on the reel, and its two 6 have no symbol to borrow a
  // look from.
  struct Case {
    int position;  // of the bottom row
    const char *ids, *delegated;
  } cases[] = {
      {1, "15662", "..66."}, {2, "56623", ".66.."}, {0, "21566", "...66"}, {3, "66234", ""}};
  for (const Case& each : cases) {
    SCOPED_TRACE(each.position);
    ConverterRig rig("155523412");
    Ref<ReelConverter> converter = rig.Add<ReelConverter>();
    KeepLongSymbols(converter);
    converter->useVisualDelegate = true;
    converter->substituteVisualInfos = {{SymbolVisualType::Hit, 0, SymbolVisualType::Idle, 0}};
    rig.Enter();
    rig.Spin(each.position);
    rig.rig.RunUntil("IdleState");
    EXPECT_EQ(Ids(*rig.Reel(0)), each.ids);
    std::string delegated;
    for (const Ref<Symbol>& symbol : rig.Reel(0)->symbols) {
      bool isCovered = symbol->GetVisualDelegate() && symbol->GetVisualDelegate()->id == "5";
      EXPECT_EQ(isCovered, symbol->id == "6" && *each.delegated);
      // The replacement for Hit applies to the 5 and to the cells it covers, so that they change
      // together.
      EXPECT_EQ(symbol->ContainsSubstituteVisual({SymbolVisualType::Hit, 0}),
                isCovered || symbol->id == "5");
    }
    // A machine may keep cells out.
    converter->LongSymbolCondition = [](int, int) { return true; };
    // The condition is consulted when the looks are handed out, so they are taken back first and
    // then given anew. It returns true for all cells here, and none may borrow.
    converter->RemoveDelegateTrigger();
    converter->SetCustomDelegateTrigger();
    for (const Ref<Symbol>& symbol : rig.Reel(0)->symbols)
      EXPECT_FALSE(symbol->GetVisualDelegate());
  }
}

// Symbols that the reels show at the machine's start, of which the server knows only one id.
TEST(ReelConverterTest, FirstSymbolsBecomeWhole) {
  // In the second strip the reel starts with a lone 5 in its lowest cell. It is taken for the end
  // of a symbol that began below and becomes a 6 with a look of its own. The pair at the top
  // begins a new symbol: 5, then a 6 that borrows from it.
  for (const auto& [strip, shown, delegated] :
       {std::tuple("2555134", "56613", ".66.."), std::tuple("2513551", "61356", "....6")}) {
    ConverterRig rig(strip);
    Ref<ReelConverter> converter = rig.Add<ReelConverter>();
    KeepLongSymbols(converter);
    converter->useVisualDelegate = true;
    rig.Enter();
    EXPECT_EQ(Ids(*rig.Reel(0)), shown);
    std::string lent;
    for (const Ref<Symbol>& symbol : rig.Reel(0)->symbols)
      lent += symbol->GetVisualDelegate() ? symbol->id : ".";
    EXPECT_EQ(lent, delegated);
  }
}

TEST(ReelConverterTest, BlanksGoOnInTurn) {
  ConverterRig rig("162636465616");
  Ref<ReelConverter> converter = rig.Add<ReelConverter>();
  converter->isBlank = true;
  converter->blankSymbolID = "6";
  rig.Enter();
  // Allows no two blanks and no two other symbols side by side, whichever kind the reel starts
  // with.
  rig.SpinEverywhere("^6?([^6]6)*[^6]?$");
}

// A stop frame that begins with a whole stack: at most one cell more has to pass before it.
TEST(ReelConverterTest, BlanksGoOnInTurnBeforeAWholeStack) {
  ConverterRig rig("162636555616");
  Ref<ReelConverter> converter = rig.Add<ReelConverter>();
  KeepLongSymbols(converter);
  converter->converter.convertType = ReelConverter::ConvertType::Stack;
  converter->converter.stackSymbolID = "5";
  converter->isBlank = true;
  converter->blankSymbolID = "6";
  rig.Enter();
  std::set<std::pair<bool, int>> passed;  // whether the top cell is blank, and how many pass
  // Slowdown is where the count of cells still to pass can be read. If the top cell is not blank,
  // one blank must pass before the stack; if it is blank, the stack may follow at once.
  rig.rig->reelGroup->OnStateStart.Add([&](int column, ReelState state, Ref<BaseReel> reel) {
    if (state == ReelState::Slowdown && column == 0)
      passed.emplace(reel->symbols.back()->id == "6", reel->PassStripCount);
  });
  for (int spin = 0; spin < 20; ++spin) {
    // The changing speed makes the slowdown begin at different cells, so that both kinds of top
    // cell occur.
    rig.Reel(0)->GetComponent<VerticalReel>()->spinSpeed = 10 + static_cast<float>(spin);
    // The cell below the window is then strip[6], the first of the three 5s.
    rig.Spin(7, true);
    rig.rig.RunUntil("IdleState");
  }
  EXPECT_THAT(passed, testing::ElementsAre(std::pair(false, 1), std::pair(true, 0)));
}

// The part of a stack or group that the stop frame lacks is on the reel before it.
TEST(ReelConverterTest, StacksAndGroupsAreCompletedBelowALanding) {
  using enum ReelConverter::ConvertType;
  for (ReelConverter::ConvertType type : {Stack, Group}) {
    SCOPED_TRACE(EnumName(type));
    // At position 5 the cell below the window is strip[4], the last of three. The other two are
    // missing from the stop frame and must already be at the top of the reel when it slows down.
    // In the group's strip they are 5 and 4, yet the cut cell's own id is repeated, so 55 is right
    // for both types.
    ConverterRig rig(type == Stack ? "12555341" : "12545631");
    Ref<ReelConverter> converter = rig.Add<ReelConverter>();
    converter->converter = {.convertType = type,
                            .stackSymbolID = "5",
                            .groupingSymbolIDs = {"3,2", "4, 5"},
                            .reelIndexes = {0},
                            .count = 3,
                            .randomIds = "1"};
    rig.Enter();
    rig.Spin(5);  // its lowest cell shows the last of them
    std::string before;
    // Added after the spin has started but before the machine runs on, so the landing is still to
    // come.
    rig.rig->reelGroup->OnStateStart.Add([&](int column, ReelState state, Ref<BaseReel> reel) {
      if (state == ReelState::Slowdown && column == 0) before = Ids(*reel);
    });
    rig.rig.RunUntil("IdleState");
    EXPECT_TRUE(before.ends_with("55")) << before;
  }
}

// --- LongSymbolConverter

Ref<LongSymbolConverter> AddLongSymbolConverter(ConverterRig& rig) {
  Ref<SceneObject> object = rig.rig->reelGroup->object;
  Ref<LongSymbolConverter> converter = object->AddComponent<LongSymbolConverter>();
  converter->reelGroup = rig.rig->reelGroup;
  converter->longSymbolID = "5";
  converter->emptySymbolID = "6";
  converter->symbolHeight = 3;
  converter->reelIndexes = {0, 1, 2, 3, 4};
  return converter;
}

TEST(LongSymbolConverterTest, GivesSymbolsTheirFillers) {
  // Missing fillers are inserted, which lengthens the strip: 2513 grows from four cells to six. A
  // run of three is turned into one symbol in place. Of four in a row the last stays a 5 and the
  // rest become fillers, which follow it across the strip's end.
  struct Case {
    const char *strip, *converted;
  } cases[] = {{"2513", "2, 5, 6, 6, 1, 3"},
               {"55513", "5, 6, 6, 1, 3"},
               {"5555", "6, 6, 6, 5"},
               {"21345", "2, 1, 3, 4, 5, 6, 6"}};
  for (const Case& each : cases) {
    ConverterRig rig(each.strip);
    // Enter leaves the strips alone, so the result comes from the call to OnReelStripChanged.
    AddLongSymbolConverter(rig)->initializeWhenEnter = false;
    rig.Enter();
    rig.rig->OnReelStripChanged();
    EXPECT_EQ(rig.Reel(0)->reelStrip.GetStripString(), each.converted);
  }
}

TEST(LongSymbolConverterTest, PreparesLandingsAndLendsLooks) {
  ConverterRig rig("1555234155512");
  Ref<LongSymbolConverter> converter = AddLongSymbolConverter(rig);
  rig.Enter();
  int prepared = 0;
  // Raised once for each of the five reels in a spin.
  converter->OnStateEnd.Add([&](Ref<BaseReel>) { ++prepared; });
  rig.Spin(1);
  rig.rig.RunUntil("IdleState");
  EXPECT_EQ(prepared, 5);
  EXPECT_EQ(Ids(*rig.Reel(0)), "15662");
  // The bottom row holds the 5, and the 6 above it borrows that very symbol, not merely one with
  // the same id.
  EXPECT_TRUE(rig.Reel(0)->GetMainSymbol(1)->GetVisualDelegate() == rig.Reel(0)->GetMainSymbol(0));
}

TEST(LongSymbolConverterTest, SymbolsStayWhole) {
  ConverterRig rig("1555234155512");
  AddLongSymbolConverter(rig);
  rig.Enter();
  rig.SpinEverywhere(kWholeLongSymbols, false);
  EXPECT_EQ(rig.Reel(0)->reelStrip.Length(), 13);  // every column was found on it
}

// --- BlankConverter

TEST(BlankConverterTest, BlanksGoOnInTurn) {
  ConverterRig rig("1626364656");
  rig.Add<BlankConverter>()->blankSymbolID = "6";
  rig.Enter();
  rig.SpinEverywhere("^6?([^6]6)*[^6]?$");
}

TEST(BlankConverterTest, AStripGoesOnInTurnAcrossItsEnd) {
  // Both ends hold a symbol that is not blank, so 5 and 1 would meet where the strip closes. One
  // blank is added at the end, and the second spin must not add another.
  ConverterRig rig("162636465");
  rig.Add<BlankConverter>()->blankSymbolID = "6";
  rig.Enter();
  for (int spin = 0; spin < 2; ++spin) {
    rig.Spin(2);
    rig.rig.RunUntil("IdleState");
    EXPECT_EQ(rig.Reel(0)->reelStrip.GetStripString(), "1, 6, 2, 6, 3, 6, 4, 6, 5, 6");
  }
}

// --- another strip

// The reel takes the strip anew again and again, and goes on a little each time.
void ExpectInOrderAcrossJumps(ConverterRig& rig, std::string_view form) {
  // Enters the machine itself, so the converter has to be set up before this is called.
  rig.Enter();
  text::Pattern inOrder(form);
  std::vector<std::string> ids;
  for (char id : rig.strip) ids.push_back({id});
  Ref<BaseReel> reel = rig.Reel(0);
  for (int i = 0; i < 100; ++i) {
    reel->reelStrip.SetNextData(ids);
    // The reel jumps to the new strip without spinning, and Next then brings in one cell at a time
    // at the top. Between 1 and 7 cells pass before the next jump, so the cut falls at different
    // places within a symbol.
    rig.rig->TryChangeReelStrip(reel);
    // The bar marks where the new cells begin in a failure message; it is removed before matching.
    std::string shown = Ids(*reel) + "|";
    for (int next = 0; next < 1 + i % 7; ++next) {
      reel->Next();
      shown += reel->symbols.back()->id;
    }
    std::string all = text::Replace(shown, "|", "");
    ASSERT_TRUE(inOrder.Matches(all)) << shown;
  }
}

TEST(ReelConverterTest, AnotherStripCompletesWhatIsCut) {
  using enum ReelConverter::ConvertType;
  // In each form, what is cut at the bottom comes first, then whole pieces, then what is cut at
  // the top. A group is any mix of three 4s and 5s. With blanks, a stack of 555 counts as one
  // symbol between two 6.
  struct Case {
    ReelConverter::ConvertType type;
    bool isBlank;
    const char *strip, *form;
  } cases[] = {
      {Long, false, "1555234155512", kWholeLongSymbols},
      {Stack, false, "15552341", "^5{0,2}([^5]|555)*5{0,3}$"},
      {Group, false, "145523312", "^[45]{0,2}([123]|[45]{3})*[45]{0,3}$"},
      {Stack, true, "162636555616", "^(5{0,2}6)?(([^56]|555)6)*([^56]|5{1,3})?$"},
  };
  for (const Case& each : cases) {
    SCOPED_TRACE(each.strip);
    ConverterRig rig(each.strip);
    Ref<ReelConverter> converter = rig.Add<ReelConverter>();
    KeepLongSymbols(converter);
    converter->converter.convertType = each.type;
    converter->converter.stackSymbolID = "5";
    converter->converter.groupingSymbolIDs = {"4,5"};
    converter->isBlank = each.isBlank;
    converter->blankSymbolID = "6";
    ExpectInOrderAcrossJumps(rig, each.form);
  }
}

TEST(BlankConverterTest, AnotherStripCompletesWhatIsCut) {
  ConverterRig rig("1626454636");
  Ref<BlankConverter> converter = rig.Add<BlankConverter>();
  converter->blankSymbolID = "6";
  // The run 4, 5, 4 stands for one symbol, so blanks go around it but not between its cells.
  converter->groups = {{.count = 3, .groupingSymbolIDs = {"4", "5"}}};
  ExpectInOrderAcrossJumps(rig, "^([45]{0,2}6)?(([123]|[45]{3})6)*([123]|[45]{1,3})?$");
}

}  // namespace
}  // namespace slots
