// The rules of the practice operator, and the roads that the client draws from its results.
#include "engine/text/text.h"
#include "engine/ui/description.h"
#include "engine/ui/scroll_rect.h"
#include "lobby/rooms/lobby_score_board_manager.h"
#include "practice/tables/baccarat/baccarat_rules.h"
#include "tables/baccarat/roads/derived_roads.h"
#include "tables/baccarat/roads/main_roads.h"
#include "test_app.h"

namespace client {
namespace {

// The chances of an endless shoe are well known, and any wrong drawing rule shifts them.
TEST(BaccaratRules, GiveTheKnownOdds) {
  using namespace practice::BaccaratRules;
  std::array<double, 3> chances{};
  double classicBanker = 0;
  auto play = [&](auto& self, Hand player, Hand banker, double chance) -> void {
    Hand* next = player.size() < 2                                                         ? &player
                 : banker.size() < 2                                                       ? &banker
                 : banker.size() == 2 && player.size() == 2 && PlayerDraws(player, banker) ? &player
                 : banker.size() == 2 && BankerDraws(player, banker)                       ? &banker
                                                                     : nullptr;
    if (!next) {
      auto result = Judge(player, banker, true);
      chances.at(static_cast<size_t>(result.winState)) += chance;
      classicBanker += chance * static_cast<double>(Gain(kBanker, 100, result, true));
      return;
    }
    next->push_back(0);
    for (int card : {0, 1, 2, 3, 4, 5, 6, 7, 8, 12}) {  // the ten stands for the pictures too
      next->back() = card;
      self(self, player, banker, chance * (card == 8 ? 4 : 1) / 13);
    }
  };
  play(play, {}, {}, 1);
  EXPECT_NEAR(chances[kPlayer], 0.44615, 1e-5);
  EXPECT_NEAR(chances[kBanker], 0.45843, 1e-5);
  EXPECT_NEAR(chances[kTie], 0.09543, 1e-5);
  EXPECT_NEAR(classicBanker, -1.064, 1e-3);
}

struct BaccaratRoads : testing::Test {
  // A letter for each round: P, B, T, or S for Super Six. A p or b after it is a pair.
  void Play(std::string_view shoe) {
    using namespace Kavrin::Baccarat;
    board.Reset();
    board.scoreDataList.clear();
    for (char sign : shoe)
      if (sign == 'p' || sign == 'b') {
        TPAIR_STATE& pairs = board.scoreDataList.back().pairState;
        pairs = TPAIR_STATE(static_cast<int>(pairs) + (sign == 'p' ? 1 : 2));
      } else {
        board.CreateResultData(TWIN_STATE(sign == 'P' ? 0 : sign == 'T' ? 2 : 1), 6, {});
        board.scoreDataList.back().superSix = sign == 'S';
      }
    board.ProcImportData();
  }
  // Its rows without blanks, joined by slashes.
  std::string Drawn(std::string_view road) {
    Description words;
    board.lobbyScoreBoard->Find(road)->GetComponent<RoadInWords>()->Describe(words);
    std::string rows;
    for (size_t i = 1; i < words.entries.size(); ++i)
      rows += (i > 1 && words.entries[i].beginsLine ? "/" : "") + words.entries[i].text;
    return text::Replace(rows, " ", "");
  }

  TestApp app;
  LobbyScoreBoardManager& board = app.Open<LobbyScoreBoardManager>();
};

TEST_F(BaccaratRoads, DrawShoes) {
  struct Case {
    std::string_view shoe, road, drawn;
  };
  const Case cases[] = {
      {"PpBbTSpbPPB", "Bead plate", "PpB/Bb./T./Spb./P./P."},
      {"TPB", "Big road", "TB/P."},
      {"BTBP", "Big road", "BP/T./B."},
      {"BSTP", "Big road", "BP/S./T."},
      // A long run turns at the bottom; the next keeps a cell clear of its tail, but a tie doesn't.
      {"BBBBBBBBPPPPP", "Big road", "BP./BP./BP./BPP/B../BBB"},
      {"BBBBBBBBPPPPT", "Big road", "BP./BP./BP./BP./BT./BBB"},
      // The runs are 2, 3, 1, 1, 3 and 2 long; ties don't count.
      {"BBPTPPBPBBTBPP", "Big eye road", "rbrbrbr/.b...../.b....."},
      {"BBPTPPBPBBTBPP", "Small road", "brb/b.b/b.."},
      {"BBPTPPBPBBTBPP", "Cockroach road", "brb/.r./.r."},
      {"BP", "Big eye road", ""}};
  for (const Case& each : cases) {
    Play(each.shoe);
    EXPECT_EQ(Drawn(each.road), each.drawn) << each.shoe << " " << each.road;
  }
}

TEST_F(BaccaratRoads, PreviewTellsTheNextCell) {
  ChinaFortunePreview& preview = *board.GetComponent<ChinaFortunePreview>();
  std::string shoe = "BBPBPP";
  for (char next : std::string_view("PBBBPBPPB")) {
    Play(shoe);
    CHINATYPE told = (next == 'P' ? preview.p_china2ndItem : preview.b_china2ndItem)->type;
    Play(shoe += next);
    EXPECT_EQ(preview.china2nd->chinaList.back().back(), told) << shoe;
  }
  board.Reset();
  EXPECT_FALSE(app.Shows("If Player wins"));
}

TEST_F(BaccaratRoads, SurviveRepeatsAndBeingDisabled) {
  Play("BB");
  board.ProcImportData();
  EXPECT_EQ(Drawn("Big road"), "B/B");

  board.baseWonmeBoard->SetEnabled(false);
  board.baseWonmeBoard->SetEnabled(true);
  board.TotalPosProcess(board.CreateResultData(board.scoreDataList.back().winState, 1, {}));
  EXPECT_EQ(Drawn("Big road"), "B");
}

TEST_F(BaccaratRoads, KeepTheNewestColumnInView) {
  std::string shoe;
  while (shoe.size() < 70) shoe += "PB";
  Play(shoe);
  app.Step(3);
  ScrollRect& view = *board.baseWonmeBoard->wonmeScrollRect;
  float x = view.content->GetComponentsInChildren<WonmeItem>().back()->object->Position().x;
  EXPECT_GT(x, view.viewport->WorldCorners()[0].x);
  EXPECT_LT(x, view.viewport->WorldCorners()[3].x);
}

}  // namespace
}  // namespace client
