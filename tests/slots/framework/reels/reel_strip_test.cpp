/*
 * Checks the list of symbols that a reel turns through, the search for the position at which it
 * shows a wanted column, and the feed that fills the strips of a group. Strips run from the bottom
 * up while columns are written from the top down, so a column is compared with the strip, or
 * written to it, in reverse. Strip changes are either made at once and undone by Reset, or kept as
 * next data until they are consumed.
 */
#include "slots/framework/reels/strips/reel_strip.h"

#include <gmock/gmock.h>

#include "engine/text/format.h"
#include "engine/text/text.h"
#include "slots/framework/machine/spin_result.h"
#include "slots/framework/reels/strips/reel_strip_helper.h"
#include "slots/test_reels.h"
#include "test_app.h"

namespace slots {
namespace {

using testing::ElementsAre;
using testing::Pair;

ReelStrip MakeStrip(std::string_view ids) {
  ReelStrip strip;
  strip.Setup(text::Split(ids, ","));
  return strip;
}

TEST(ReelStripTest, PositionsWrapAtBothEnds) {
  // The empty entry is dropped, which leaves ten symbols with each id at its own position. So 23
  // wraps to 3, and -11 to 9.
  ReelStrip strip = MakeStrip("0,1,,2,3,4,5,6,7,8,9");
  for (auto [index, id] : {std::pair(10, "0"), {23, "3"}, {-1, "9"}, {-10, "0"}, {-11, "9"}})
    EXPECT_EQ(strip.GetID(index), id) << index;
  strip.Prev();
  EXPECT_EQ(strip.CurrentIndex, 9);
  strip.Next();
  EXPECT_EQ(strip.CurrentIndex, 0);
}

TEST(ReelStripTest, ChangesLastUntilItIsReset) {
  ReelStrip strip = MakeStrip("1,2,1");
  // The tag marks both 1s, and SetID then finds them by that tag, giving 9, 2, 9. Position -1 is
  // the last symbol, which moves to position 3 once the 8 is put in front of it.
  strip.SetAllTags("1", "origin");
  strip.SetID("origin", "9");
  strip.SetValue(-1, "500");
  strip.InsertID(3, "7", "60");
  strip.InsertID(0, "8");
  strip.CurrentIndex = 1;
  EXPECT_EQ(strip.GetStripString(), "8, 9, 2, 9, 7");
  EXPECT_EQ(strip.GetInfo(3).ToDetailString(), "ID : 9 , Value : 500 , Tag : origin");

  // The new data waits. The length stays 5, and even Reset leaves it waiting until ConsumeNextData
  // puts it in.
  strip.SetNextData({"5", "6"});
  EXPECT_EQ(strip.Length(), 5);
  strip.Reset();
  EXPECT_EQ(strip.GetStripString(), "1, 2, 1");
  EXPECT_EQ(strip.GetValue(2) + strip.GetTag(2), "");
  // Reset restores symbols, values and tags but does not move the strip.
  EXPECT_EQ(strip.CurrentIndex, 1);
  strip.ConsumeNextData();
  EXPECT_EQ(strip.GetStripString(), "5, 6");
  EXPECT_EQ(strip.ChangedCount, 1);
  EXPECT_FALSE(strip.HasNextData());
}

TEST(ReelStripTest, StopsWhereItShowsTheColumn) {
  TestApp app;
  struct Case {
    const char* strip;
    const char* column;                      // from the top
    std::vector<std::pair<int, int>> share;  // position, and its part of six
  } cases[] = {
      {"1,2,3,4,5", "3,2", {{1, 6}}},
      {"5,1,2,3,4", "5,4", {{4, 6}}},                  // over the end
      {"7,7,7,7", "7,7", {{0, 2}, {2, 2}, {4, 2}}},    // matches don't overlap
      {"1,2,1,2,1", "2,1", {{0, 2}, {2, 2}, {5, 2}}},  // 5 is 0 again
      {"1,1,2", "2,1", {{1, 6}}},                      // begins within a match that fails
      {"11,12,12,5", "11,11,11", {{0, 3}, {4, 3}}},    // 12 stands for 11, not the other way
      {"11,12,12,5", "12,12", {{1, 6}}},
  };
  for (const Case& each : cases) {
    SCOPED_TRACE(Format("{0} in {1}", each.column, each.strip));
    ReelStrip strip = MakeStrip(each.strip);
    ReelStripHelper helper;
    helper.AddConvertReplaceID("11", "12");
    // If this second conversion counted, the 5 would stand for 11 as well and the strip would have
    // more matches.
    helper.AddConvertReplaceID("11", "5");  // the first one counts
    std::map<int, int> found;
    for (int i = 0; i < 600; ++i)
      ++found[helper.FindStopIndexOnReelStrip(strip, text::Split(each.column, ","))];
    // The size must be checked before the loop, since found[position] adds an entry for a position
    // that never came.
    EXPECT_EQ(found.size(), each.share.size());
    // Each sixth is 100 of the 600 draws. The margin of 60 is about five times the usual scatter
    // of a random choice, so the test does not fail by chance.
    for (auto [position, part] : each.share) EXPECT_NEAR(found[position], part * 100, 60);
  }
}

TEST(ReelStripTest, AColumnThatTheStripLacksIsWrittenToItsEnd) {
  TestApp app;
  std::vector<std::string> warnings;
  app->OnLog.Add([&](LogLevel level, const std::string& text) {
    if (level == LogLevel::Warning) warnings.push_back(text);
  });
  ReelStrip strip = MakeStrip("1,2,3");
  strip.SetValue(1, "500");
  ReelStripHelper helper;
  // The column is added from its bottom symbol up, as 2, 9, 1, and the answer is the position
  // where it begins, the old length 3.
  EXPECT_EQ(helper.FindStopIndexOnReelStrip(strip, {"1", "9", "2"}), 3);
  EXPECT_EQ(strip.GetStripString(), "1, 2, 3, 2, 9, 1");
  EXPECT_EQ(strip.GetValue(3), "500");  // as that symbol has elsewhere
  EXPECT_EQ(helper.GetSymbolValues("9"), "");
  // The message holds the strip as it was before the column was added.
  EXPECT_THAT(warnings,
              ElementsAre("Cannot find index to stop on this reel strip: 1, 9, 2 in\n1, 2, 3"));
  ReelStrip empty;
  // With nothing on the strip, the column becomes the whole of it and starts at 0.
  EXPECT_EQ(helper.FindStopIndexOnReelStrip(empty, {"1", "2"}), 0);
  EXPECT_EQ(empty.GetStripString(), "2, 1");
}

TEST(ReelStripTest, StickySymbolsGetAnotherIdBelowThem) {
  TestApp app;
  Ref<ReelGroup> reels = MakeReels(SceneObject::Create("Machine"), 2);
  for (int i = 0; i < 2; ++i) {
    reels->GetReel(i)->reelStrip.Setup({"1", "1", "1", "1", "1"});
    reels->GetReel(i)->Initialize();
  }
  reels->GetReel(1)->AddStickyMainSymbol(2);
  SpinResult result(JackpotWinType::Normal);
  result.AddStopInfo({.reelIndex = 1, .stopIndexOnReelStrip = 4});
  // Reel 1 stops at 4, so its sticky row 2 lies over position 6, which wraps to 1. The range from
  // 3 to 3 leaves a single id to draw, which makes the result certain. Reel 0 has nothing sticky
  // and keeps its strip.
  ReelStripHelper().ReplaceStickySymbolWithRandom(*reels, result, 3, 3);
  EXPECT_EQ(reels->GetReel(0)->reelStrip.GetStripString(), "1, 1, 1, 1, 1");
  EXPECT_EQ(reels->GetReel(1)->reelStrip.GetStripString(), "1, 3, 1, 1, 1");
}

// --- feeds

TEST(ReelStripTest, FeedsTakePresetsUntilTheServerSendsStrips) {
  TestApp app;
  Ref<ReelGroup> reels = MakeReels(SceneObject::Create("Machine"), 2);
  auto feed = reels->GetComponent<ReelStripFeed>();
  // The empty chunk leaves reel 1 as it is, and the third has no reel to go to.
  feed->presets = {
      {.mode = ReelMode::Free, .symbolChunks = {"1,2,3", "", "4"}},
      {.feedType = ReelStripFeed::FeedType::Key, .key = "Wheel", .symbolChunks = {"5"}}};
  auto strips = [&] {
    return reels->GetReel(0)->reelStrip.GetStripString() + " | " +
           reels->GetReel(1)->reelStrip.GetStripString();
  };
  feed->Feed(ReelMode::Regular);  // there is none
  EXPECT_EQ(strips(), " | ");
  feed->Feed(ReelMode::Free);
  EXPECT_EQ(strips(), "1, 2, 3 | ");
  // A preset found by its key sets the current key but leaves the mode of the last one.
  feed->Feed("Wheel", ReelMode::None);
  EXPECT_EQ(strips(), "5 | ");
  EXPECT_EQ(feed->CurrentReelMode, ReelMode::Free);
  EXPECT_EQ(feed->CurrentPresetKey, "Wheel");

  feed->fallbackReelStrip = "9,9,7";
  // Strips given as a list are written from the top and get turned round, unlike the presets. The
  // empty one is replaced by the fallback, also turned round.
  feed->Feed({"", "5,6"});
  EXPECT_EQ(strips(), "7, 9, 9 | 6, 5");
  feed->startColumnIndex = 1;
  // Reel 0 now takes the second strip. None is left for reel 1, which keeps its own and doesn't
  // get the fallback.
  feed->Feed({"", "5,6"});
  EXPECT_EQ(strips(), "6, 5 | 6, 5");
  // Since strips have been sent, the presets are no longer used, not even for a mode that had one.
  feed->Feed(ReelMode::Free);  // gone
  EXPECT_EQ(strips(), "6, 5 | 6, 5");

  // Changing the strip under a spinning reel would change the symbols in view, so it is kept as
  // next data while reel 1 changes at once.
  reels->GetReel(0)->CurrentState = ReelState::Spin;  // its strip has to wait
  feed->startColumnIndex = 0;
  feed->Feed({"1,2", "3,4"});
  EXPECT_EQ(strips(), "6, 5 | 4, 3");
  EXPECT_TRUE(reels->GetReel(0)->reelStrip.HasNextData());
}

}  // namespace
}  // namespace slots
