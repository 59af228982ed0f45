/*
 * Checks that reels 1 to 3 land small symbols as big ones that span all three reels, and that they
 * return to plain symbols afterwards. BigRig enters the machine before it builds the maker on the
 * reel group; the tests then spin given symbols and compare each reel's rows as a short string.
 * Nothing is converted until StartBigSymbol, and StopBigSymbol ends it either at once or after the
 * last big symbol has passed.
 */
#include "slots/framework/reels/converters/big_symbol_reel_maker.h"

#include <gmock/gmock.h>

#include "slots/slot_rig.h"

namespace slots {
namespace {

using testing::ElementsAre;

// The three reels in the middle show 1 and 2 as big 4 and 5.
struct BigRig {
  SlotRig<> rig;
  // Declared after rig, so it is destroyed before the machine whose reels it works on.
  std::optional<BigSymbolReelMaker> maker;

  BigRig() {
    rig.Enter();
    maker.emplace(rig.machine, rig->reelGroup);
    // The strip becomes 1, 1, 1, 2, 2, 2, 3, 3, 3, so a run of one id is as high as a big symbol.
    maker->SetNullSymbol("6")
        .SetReelStrip(BigSymbolReelMaker::ConvertToStable({"1", "2", "3"}, 3))
        .SetBigSymbolIDMap({{"1", "4"}, {"2", "5"}, {"", "3"}, {"3", "6"}});
  }
  void Spin(const char* syms) { rig.Spin(Format(R"({"syms":[{0}]})", syms)); }
  // The visible rows of a reel from the bottom; an x where a cell shows what a big symbol shows.
  std::string Rows(int column) {
    std::string ids;
    for (int row = 0; row < 3; ++row) {
      Ref<Symbol> symbol = rig->reelGroup->GetReel(column)->GetMainSymbol(row);
      ids += symbol->GetVisualDelegate() ? "x" : symbol->id;
    }
    return ids;
  }
};

TEST(BigSymbolReelMakerTest, LandsBigSymbolsOnWholeBlocks) {
  // The server lists the top row first, while Rows reads from the bottom. In the second case reel
  // 1 holds 1, 1, 2 upwards: two cells of a 4 that began below, then a new 5, hence 665. In the
  // third case one cell of the 4 is left, and on the other reels it borrows no look: 6, not x.
  struct Case {
    const char *syms, *first, *others;
  } cases[] = {
      {"2,1,1,1,2, 3,1,1,1,3, 4,1,1,1,4", "466", "xxx"},
      {"2,2,2,2,2, 3,1,1,1,3, 4,1,1,1,4", "665", "xxx"},
      {"2,2,2,2,2, 3,2,2,2,3, 4,1,1,1,4", "656", "6xx"},
      {"2,3,3,3,2, 3,3,3,3,3, 4,3,3,3,4", "666", "666"},  // its big id is the null symbol
  };
  BigRig rig;
  rig.Spin(cases[0].syms);
  EXPECT_EQ(rig.Rows(1), "111");
  rig.maker->StartBigSymbol(1, 3);
  for (const Case& each : cases) {
    SCOPED_TRACE(each.syms);
    rig.Spin(each.syms);
    EXPECT_EQ(rig.Rows(0), "432");
    EXPECT_EQ(rig.Rows(1), each.first);
    EXPECT_EQ(rig.Rows(2), each.others);
    EXPECT_EQ(rig.Rows(3), each.others);
  }
  rig.maker->StopBigSymbol(false);
  EXPECT_FALSE(rig.maker->IsActivated());
  rig.Spin(cases[0].syms);
  for (int column : {1, 2, 3}) EXPECT_EQ(rig.Rows(column), "111");
}

TEST(BigSymbolReelMakerTest, TheLastBigSymbolScrollsOutWhole) {
  BigRig rig;
  rig.maker->StartBigSymbol(1, 3);
  rig.Spin("2,2,2,2,2, 3,1,1,1,3, 4,1,1,1,4");  // a 5 begins in the top row
  rig.maker->StopBigSymbol(true);
  for (int column : {1, 2, 3}) {
    Ref<BaseReel> reel = rig.rig->reelGroup->GetReel(column);
    // The 5 has one cell in the top row and one above the window, so this step brings its third
    // and last. The step after it must show the strip's own id again.
    reel->Next();
    EXPECT_EQ(reel->symbols.back()->id, "6");
    reel->Next();
    EXPECT_EQ(reel->symbols.back()->id,
              reel->reelStrip.GetID(reel->GetNewSymbolIndex(reel->reelStrip.CurrentIndex)));
    EXPECT_FALSE(reel->idConverter);
  }
  rig.maker->StartBigSymbol(1, 3);
  rig.maker.reset();  // the reels go on without it
  rig.Spin("2,1,1,1,2, 3,1,1,1,3, 4,1,1,1,4");
  EXPECT_EQ(rig.Rows(2), "111");
}

TEST(BigSymbolReelMakerTest, ListsOfIds) {
  using Maker = BigSymbolReelMaker;
  // Equal neighbours count as one entry before the repeating, so 1, 2, 2, 3 gives two of each and
  // not four 2s.
  EXPECT_THAT(Maker::ConvertToStable({"1", "2", "2", "3"}, 2),
              ElementsAre("1", "1", "2", "2", "3", "3"));
  EXPECT_THAT(Maker::ConvertToStable({"4", "4", "4"}, 3), ElementsAre("4", "4", "4"));
  EXPECT_THAT(Maker::ConvertToStable({"4", "5"}, 0), ElementsAre("4", "5"));
  EXPECT_EQ(Maker::GetResultConsecutiveCount({"1", "2", "2"}), 2);
  EXPECT_EQ(Maker::GetResultConsecutiveCount({"2", "2", "2"}), 3);
  EXPECT_EQ(Maker::GetResultConsecutiveCount({}), 1);
}

}  // namespace
}  // namespace slots
