/*
 * Checks how slot records, scrambled bytes written as Base64 text, are parsed into structures and
 * written again. Fixed samples pin the format from both sides; the other cases change a spin, a
 * machine or raw bytes and look at what comes back. A refused record is expected as an empty
 * result, not as an exception. The fixture sets the key and the bit table before the test body,
 * since reading a sample depends on the settings.
 */
#include "app/base/settings.h"
#include "engine/io/crypto.h"
#include "practice/legacy/record_writer.h"
#include "slots/legacy/records/cryptogram.h"
#include "slots/legacy/records/game_event.h"
#include "slots/legacy/records/game_info_extend.h"
#include "slots/legacy/records/game_restore.h"
#include "slots/legacy/records/parser.h"
#include "test_app.h"

namespace client::legacy {
namespace {

using practice::LegacySpin;
using Ints = std::vector<int>;
using Amounts = std::vector<int64_t>;

// Made by a program that shares no code with the client, with the key of this fixture.
constexpr std::string_view kSampleInit =
    "V42FjITExYSPjo3Ehc2EzM6NhoeHjIzNxMXOzY/"
    "GhIUBjY3ExcSHjo2FhYSEzMyFhofFjIzExMXHzY+EhIWGjc3HxcQChMWNjc3NxcSPjo3MhYSMzMyMhofNjIyPxMXPzY+"
    "NhIWOjc1IxYSOjo2NhYTNzMyNhofMjIzMxMWMzY+MhIWPjc3PxcSNhIUBjY3ExcSHjo2FhYSEzMyFhofFjIzExMXHzY+"
    "EhIWGjc3HxcQCjs2EhYTFzMzEhofEjIzFxMWEzY/HhIWHjc3GxcSFhIWOjc2ExcQCjs2EhYTFzMzEhofEjIzFxMWEzY/"
    "HhIWHjc3GxcSFjo2HhYRAzIzFhoeFjIyExMWFzY/GhIXEjc2FxcSEhIWPjc3PxcSNjo0IhcTMzMzMhoeNjIzNxMWNzY/"
    "PhIXMjc3OxcSMjo2PhYTPzMxJhseMjIyMxMXMzY/OhIXNjc2NxcTPhIWHjc3GxcSFjo2HhYRAzIzFhoeFjIyExMWFzY/"
    "GhIXEjc2FxcSEjo2GhYTHzMzGhoeNjIxNxMXNzY+GhIWNjc3ExcSOhIVFjQ0MxcSHjo2NhYTFzMzMhoeFjIzNxMXMzY/"
    "OhMSVQg==";
constexpr std::string_view kSampleWin =
    "roSFjITExcQSzoRF4Y3NxcXEjo7NxIWEzczMjc7PjYyMzYyNzM2PzszNjI3NxMTEj46NxYeHxIwFzU+"
    "MhIfNjc1OxUYEhAcHjU9OxUYEjg+EhYSEzMyEhobGjI2FxMVHzY+GhMWNjc3NxcSPjo3MhYTGzM4=";
constexpr std::string_view kSampleLoss =
    "rISFjITExQ/ijo2FhYTMzIyFhoeNjIyFxcXMzY/"
    "OzM2Mjc2Fx8ePjo2EhITNzMyNzs+EzEWNDc7Fxs6OjQ6FBkbMTk+GDw6FBkbMDsWGhwaMjIXEhc3Nj4+"
    "EhYyNzYzFxISOjw==";

class SlotRecords : public testing::Test {
 protected:
  SlotRecords() {
    Settings::SlotRecords& settings = Settings::Current().slotRecords;
    for (size_t i = 0; i < settings.key.size(); ++i)
      settings.key[i] = static_cast<char>('0' + i % 10);
    settings.bitSwapEncodeTable = {3, 0, 6, 1, 7, 2, 5, 4};
  }

  static LegacySpin Win() {
    // The prize is pay times bet per line, 12 * 100 = 1200. The lowest bit of reelMask is the
    // first reel, so 0b111 marks the three reels that show 4, 5, 6.
    return {.totalScore = 1200,
            .betPerLine = 100,
            .selectLine = 3,
            .symbols = {{4, 5, 6}, {4, 5, 6}, {4, 5, 6}, {1, 2, 3}, {7, 8, 9}},
            .lines = {{.line = 0, .reelMask = 0b111, .pay = 12}}};
  }
  static Held<SlotInfoGameStart> Read(const LegacySpin& spin) {
    return SlotGameParser::ParseGameStartFromBase64(practice::WriteGameStart(spin));
  }
  static Bytes Plain(std::string_view record) {
    // Both results are used unchecked, so the text must be one that decodes.
    return *Cryptogram::DecodeData(*crypto::FromBase64(record), Cryptogram::LEVEL_3);
  }
  static Bytes Scrambled(ByteSpan plain) {
    return *Cryptogram::EncodeData(plain, Cryptogram::LEVEL_3);
  }

  TestApp app;
};

TEST_F(SlotRecords, ReadsAndWritesTheSampleOfAMachine) {
  Held<SlotInfoGameInit> machine = SlotGameParser::ParseGameInitFromBase64(kSampleInit, 59);
  ASSERT_TRUE(machine);
  EXPECT_EQ(machine->GameID, CasinoGameInfo::SlotGameID::Line3x5_50_Zeus);
  EXPECT_EQ(std::pair(machine->Row, machine->Col), std::pair(3, 5));
  EXPECT_EQ(machine->WildSymbol(), 0);
  EXPECT_TRUE(machine->IsFreeSymbol(10) && machine->IsBonusSymbol(11) && !machine->IsWildSymbol(1));
  EXPECT_EQ(machine->FreeReelStrips.at(4).size(), 12u);
  EXPECT_EQ(machine->PayLines, (Grid<int>{Ints(5, 1), Ints(5, 0), Ints(5, 2)}));
  EXPECT_EQ(practice::WriteGameInit(*machine), kSampleInit);
}

TEST_F(SlotRecords, ReadsAndWritesTheSamplesOfSpins) {
  Held<SlotInfoGameStart> win = SlotGameParser::ParseGameStartFromBase64(kSampleWin);
  ASSERT_TRUE(win);
  EXPECT_EQ(win->DisplaySymbolInfo, Win().symbols);
  // After the line number comes an amount for each reel. The first reel of the win carries the
  // whole 1200, the other two a 1 as a mark, the rest 0.
  EXPECT_EQ(win->WinLineScore, (Grid<int64_t>{{0, 1200, 1, 1, 0, 0}}));
  EXPECT_EQ(win->LineScores.at(0).count, 3);
  EXPECT_EQ(win->TotalAwardScore(), 1200);
  EXPECT_EQ(win->ReelStopOrder, (Ints{0, 1, 2, 3, 4}));
  EXPECT_FALSE(win->IsAnyEvent());
  EXPECT_EQ(practice::WriteGameStart(Win()), kSampleWin);
  EXPECT_TRUE(SlotGameParser::ParseGameStartFromBase64(kSampleLoss)->IsWinFail());
}

TEST_F(SlotRecords, RefusesEveryCutOfARecord) {
  std::string logged;
  SlotGameParser::Logger() = [&](std::string_view line) { logged = line; };
  // The cuts are made in the plain bytes, which are then scrambled again, so that the parser
  // itself meets the early end.
  const Bytes init = Plain(kSampleInit), win = Plain(kSampleWin);
  ASSERT_TRUE(SlotGameParser::ParseGameInitFromByteArray(Scrambled(init), 1));
  for (size_t size = 0; size < init.size(); ++size)
    ASSERT_FALSE(SlotGameParser::ParseGameInitFromByteArray(Scrambled({init.data(), size}), 1))
        << size;
  // The first parse succeeded, yet after a refusal no machine may be held.
  EXPECT_FALSE(SlotGameParser::GameInitInfo());
  for (size_t size = 0; size < win.size(); ++size)
    ASSERT_FALSE(SlotGameParser::ParseGameStartFromByteArray(Scrambled({win.data(), size})))
        << size;
  EXPECT_TRUE(logged.starts_with("ParseGameStart Exception,  ")) << logged;
}

TEST_F(SlotRecords, RefusesAMachineOfMoreReelsOrLinesThanAnyHas) {
  const SlotInfoGameInit sample = *SlotGameParser::ParseGameInitFromBase64(kSampleInit, 1);
  auto isRead = [&](auto change) {
    SlotInfoGameInit machine = sample;
    change(machine);
    return SlotGameParser::ParseGameInitFromBase64(practice::WriteGameInit(machine), 1) != nullptr;
  };
  // The unchanged copy has to pass, or the refusals below would prove nothing.
  EXPECT_TRUE(isRead([](SlotInfoGameInit&) {}));
  EXPECT_FALSE(isRead([](SlotInfoGameInit& machine) { machine.Col = INT32_MAX; }));
  EXPECT_FALSE(isRead([](SlotInfoGameInit& machine) { machine.Row = INT32_MAX; }));
  EXPECT_FALSE(isRead([](SlotInfoGameInit& machine) { machine.lineStep = {INT32_MAX}; }));
}

TEST_F(SlotRecords, RefusesWhatIsNoRecord) {
  EXPECT_FALSE(SlotGameParser::ParseGameStartFromBase64("<html>"));
  EXPECT_FALSE(SlotGameParser::ParseGameInitFromBase64("", 1));
  Bytes huge = Plain(kSampleWin);
  huge.resize(Cryptogram::kMaxUnpackedSize + 1);
  EXPECT_FALSE(SlotGameParser::ParseGameStartFromByteArray(Scrambled(huge)));

  LegacySpin noType = Win(), noRows{.cryptoVersion = 3}, overflowing = Win();
  noType.extras = {{}};
  // The bet is the product of both numbers, about 4.6e18, which still fits a signed 64-bit number;
  // 1000 times that does not.
  overflowing.betPerLine = overflowing.selectLine = INT32_MAX;
  overflowing.cellEvents = {{SlotGameEvent::AddSymbolScore(0, 1000)}};
  for (const LegacySpin& spin : {noType, noRows, overflowing}) EXPECT_FALSE(Read(spin));
}

TEST_F(SlotRecords, FollowsTheCryptoVersion) {
  for (int version = 1; version <= 4; ++version) {
    SCOPED_TRACE(version);
    LegacySpin spin = Win();
    spin.cryptoVersion = version;
    // The bet is 100 * 3 = 300. Version 1 gives some amounts as multiples of it: 600 is read as 2,
    // 3000 as 10 and 900 as 3, while 700 and -1 stay as they are.
    spin.freeInfo = {5, 1, 600};
    spin.bonusInfo = {3000, 2, 700, 900, -1};
    Held<SlotInfoGameStart> read = Read(spin);
    EXPECT_EQ(read->version, version >= 2);
    // The same five reels come out as three outer entries before version 4, so this size can't be
    // taken for the number of reels.
    EXPECT_EQ(read->DisplaySymbolInfo.size(), version >= 4 ? 5u : 3u);
    EXPECT_EQ(read->LineScores.at(0).scoreList, (Amounts{1200, 1, 1, 0, 0}));
    EXPECT_EQ(read->ReelStopOrder.empty(), version < 3);
    EXPECT_EQ(read->FreeScatterScore(), version == 1 ? 2 : 600);
    EXPECT_EQ(read->FreeResultMultiplier(), 0);
    EXPECT_EQ(read->BonusGameInfo, version == 1 ? (Ints{10, 2, 700, 3, -1}) : spin.bonusInfo);
  }
}

TEST_F(SlotRecords, TurnsCellsAndLinesIntoAmounts) {
  using namespace SlotGameEvent;
  LegacySpin spin = Win();
  spin.cellEvents.assign(5, Amounts(3));
  // Cell scores count in bets of 300: 2 becomes 600 and -1 becomes -300, which the total of 600
  // leaves out. The sticky wild shares one number with the score.
  spin.cellEvents[1] = {AddSymbolScore(AddEvent(0, StickyWild, 103), 2), AddSymbolScore(0, -1), 0};
  // A sixth entry, after the five reels, is read as WinEventInfo.
  spin.cellEvents.push_back({7});
  // 0b11100110 marks reels 1 and 2; its three top bits lie beyond the fifth reel and are dropped.
  // A line that pays 0 still has a 1 on its first reel, which tells it from the reels outside the
  // line.
  spin.lines = {{7, 0b11100110, 12}, {8, 0b11, 0}};
  spin.extras = {{2}};
  Held<SlotInfoGameStart> read = Read(spin);
  EXPECT_EQ(read->WinReelScore.at(1), (Amounts{600, -300, 0}));
  EXPECT_EQ(read->TotalSymbolScore, 600);
  EXPECT_EQ(read->WinEventInfo, (Grid<int64_t>{{7}}));
  EXPECT_EQ(GetStickyWildCount(GetEvent(read->WinReelInfo.at(1)[0], StickyWild)), 3);
  EXPECT_EQ(read->WinLineScore, (Grid<int64_t>{{7, 0, 1200, 1, 0, 0}, {8, 1, 1, 0, 0, 0}}));
  EXPECT_TRUE(read->HasUserSelect && !read->DidUserSelect);

  int64_t full = AddEvent(AddEvent(AddEvent(0, FreeSymbol, 0), AddSpin, 1), AddScore, 2);
  EXPECT_EQ(EventCount(full), 3);
  // A fourth event doesn't fit, and the answer is 0 instead of the three that were there.
  EXPECT_EQ(AddEvent(full, BonusSymbol, 0), 0);
}

TEST_F(SlotRecords, PacksRunsOfZeros) {
  // A run of zeros becomes a zero and its length, which must fit a byte: 300 is split into 255 and
  // 45, and exactly 255 is not followed by an empty run.
  const std::pair<Bytes, Bytes> cases[] = {{{5, 0, 0, 0, 7}, {5, 0, 3, 7}},
                                           {Bytes(300), {0, 255, 0, 45}},
                                           {Bytes(255), {0, 255}},
                                           {{9, 0}, {9, 0, 1}}};
  for (const auto& [plain, packed] : cases) {
    EXPECT_EQ(Cryptogram::EncodeData(plain, Cryptogram::LEVEL_1), packed);
    EXPECT_EQ(Cryptogram::DecodeData(packed, Cryptogram::LEVEL_1), plain);
  }
  // A zero without its length adds nothing.
  EXPECT_EQ(Cryptogram::DecodeData(Bytes{9, 0}, Cryptogram::LEVEL_1), Bytes{9});
}

TEST_F(SlotRecords, ListsTakeWholeItemsOnly) {
  // The first number is a length in bytes. 10 bytes hold two whole ints, so the result is 4 + 8 =
  // 12 and the odd two bytes are not counted. A negative length gives an empty list.
  for (auto [length, items] : {std::pair{10, 2}, {3, 0}, {-8, 0}}) {
    Ints list;
    EXPECT_EQ(Serializer::ReadCollection(list, Serializer::GetBytes(Ints{length, 1, 2, 3}), 0),
              4 + 4 * items);
    EXPECT_EQ(std::ssize(list), items);
  }
}

TEST_F(SlotRecords, RestoreBytesHaveAFullAndAShortForm) {
  // The first 3 counts the step, 20, and the data, 7 and 8. The 4 is the byte length of the quest
  // list, which holds one int, 3.
  const Bytes full{3, 0, 0, 0, 20, 7, 8, 4, 0, 0, 0, 3, 0, 0, 0};
  EXPECT_EQ(SlotInfoGameRestore::GetBytes(20, Bytes{7, 8}, Ints{3}), full);
  SlotInfoGameRestore record;
  record.ParseRestoreData(full);
  EXPECT_EQ(std::tie(record.restoreStep, record.restoreData, record.questData),
            std::tuple(20, Bytes{7, 8}, Ints{3}));
  // The short form has a step and data but no quest list, so the list read before stays.
  record.ParseRestoreData(Bytes{10, 5});
  EXPECT_EQ(std::tie(record.restoreStep, record.restoreData, record.questData),
            std::tuple(10, Bytes{5}, Ints{3}));
  // With a byte missing the lengths no longer fit, and the input is taken as the short form: the 3
  // that was a length becomes the step.
  record.ParseRestoreData(ByteSpan(full).first(full.size() - 1));
  EXPECT_EQ(record.restoreStep, 3);
}

TEST_F(SlotRecords, UnpacksTheBonusListsOfThemes) {
  // Packed numbers are taken apart from the low end, so 325 gives 5, 2, 3. The leading 0 of the
  // last number makes it octal: a digit is three bits and one cell, and 1, 0, 1 is the first row.
  SlotInfoGameStart spin{.FreeGameInfo = {0, 0, 0, 0, 325},
                         .BonusGameInfo = {1, 0, 65541, 0'765'432'101}};
  EXPECT_EQ(SlotGameInfoExtend::GetFreeResultMultiplierList(spin), (Ints{5, 2, 3}));
  EXPECT_EQ(SlotGameInfoExtend::GetZevadAzuvizBonusSymbolList(spin)->at(0),
            (Grid<int>{{1, 0, 1}, {2, 3, 4}, {5, 6, 7}}));
  // The last entry times 100 is the total of 200. 65541 is 65536 + 5, and the 5, 0b101, marks the
  // first and third cells, which come out as 14.
  spin.BonusGameInfo.back() = 2;
  auto pearls = SlotGameInfoExtend::GetPearlBonusInfo(spin, 100);
  EXPECT_EQ(std::tie(pearls->total_score, pearls->score_info), std::tuple(200, Amounts{100}));
  EXPECT_EQ(pearls->reel_info.at(0), (Grid<int>{{14, 0, 14, 0, 0}, Ints(5), Ints(5)}));
}

}  // namespace
}  // namespace client::legacy
