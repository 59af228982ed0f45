/*
 * Places the results of a shoe on two kinds of road. A result raised at the EventProcess reaches
 * the board's PosProcess method, which drops rounds already drawn, works out a place, takes a cell
 * from the pool of RoadBoard, fills it with SetData and scrolls. Results must come oldest first:
 * the bead plate goes by the number of cells so far, the big road by its last cell and the last
 * winner that was no tie.
 */
#include "tables/baccarat/roads/main_roads.h"

#include "app/navigation/locator_helper.h"
#include "app/screen.h"
#include "engine/ui/scroll_rect.h"

namespace client {

using enum Kavrin::Baccarat::TWIN_STATE;
using enum Kavrin::Baccarat::TPAIR_STATE;

FIELDS(RoundCell, playerPair, bankerPair)
FIELDS(YukmeItem, yukmeItemImages, IsInTop)
FIELDS(YukmeBoard, yukmeScrollRect, yukmeItem, IsGrid)
FIELDS(YukmeBoard_Top)
FIELDS(YukmeBoard_Bottom, yukmeGridItem)
FIELDS(WonmeItem, number, wonmeBackImages, IsNotNumber)
FIELDS(WonmeBoard, wonmeScrollRect, wonmeItem, IsGrid)
FIELDS(WonmeBoard_Top)
FIELDS(WonmeBoard_ScrollItem)
FIELDS(WonmeBoard_Bottom, wonmeGridItem)
FIELDS(BaccaratWonmeBoardItem)

namespace {
constexpr int kSuperSixLook = 3;  // after those of the three winners
}

void RoundCell::ShowRound(const Kavrin::Baccarat::Road& road,
                          const std::vector<Ref<Sprite>>& pictures) {
  resultinfo = road;
  // The fourth picture is used just when the list has exactly four; otherwise a Super Six round
  // shows the picture of its winner.
  int look =
      road.superSix && pictures.size() == 4 ? kSuperSixLook : static_cast<int>(road.winState);
  if (Ref<Sprite> picture = ItemAt(pictures, look)) back->sprite = picture;
  // Both marks are set for shown and for hidden, because a pooled cell still has the marks of the
  // round it showed before.
  SetShown(playerPair, road.pairState == TPAIR_STATE_PLAYER || road.pairState == TPAIR_STATE_BOTH);
  SetShown(bankerPair, road.pairState == TPAIR_STATE_BANKER || road.pairState == TPAIR_STATE_BOTH);
}

std::string RoundCell::InWords() const {
  // Super Six is tested before the winner, as such a round has a winner too. With a banker pair it
  // reads "Sb".
  std::string words = resultinfo.superSix                        ? "S"
                      : resultinfo.winState == TWIN_STATE_PLAYER ? "P"
                      : resultinfo.winState == TWIN_STATE_BANKER ? "B"
                                                                 : "T";
  if (playerPair && IsShown(playerPair->object)) words += 'p';
  if (bankerPair && IsShown(bankerPair->object)) words += 'b';
  return words;
}

// --- the bead plate -----------------------------------------------------------------------------

void YukmeItem::SetData(const Kavrin::Baccarat::Road& road) {
  if (static_cast<int>(road.winState) >= std::ssize(yukmeItemImages))
    DebugLog::KELog("정의한 값보다 이미지가 많음.");
  ShowRound(road, yukmeItemImages);
}

void YukmeBoard::OnEnabled() {
  Base::OnEnabled();
  eventProcess->AfterCreateResult.AddUntilDisabled(this, &YukmeBoard::YukmePosProcess);
}

void YukmeBoard::SetUp() {
  // Measured before Init, since the grid is drawn with rows_. A derived SetUp has set its gaps by
  // now, and they decide how many rows fit.
  Measure();
  Base::SetUp();
  Init();
}

void YukmeBoard::Init() {
  if (IsGrid) YukmeGridProcess();
}

void YukmeBoard::Reset() {
  Base::Reset();
  Measure();
  Init();
  ShowBeginning();
}

void YukmeBoard::YukmePosProcess(const Road& road) {
  if (!TakeRound(road)) return;
  // Taken before AddCell raises the count. With 6 rows and 14 cells in use, the next round goes to
  // column 2, row 2, both counted from 0.
  auto [column, row] = std::div(GetActiveObjCount(), rows_);
  Vec2 place{startLeftGap + Step().x * static_cast<float>(column),
             -startTopGap - Step().y * static_cast<float>(row)};
  static_cast<YukmeItem&>(AddCell(place)).SetData(road);
  // Called for its effect: it moves the right edge that ShowNewest reads next.
  GetYukmeItemMaxWidth();
  ShowNewest();
}

void YukmeBoard_Top::SetUp() {
  // The gaps go first, because the base SetUp measures the rows with them.
  SetGaps(2);
  Base::SetUp();
}

void YukmeBoard_Bottom::SetUp() {
  SetGaps(GapOfPlace());
  Base::SetUp();
}

// --- the big road -------------------------------------------------------------------------------

void WonmeItem::SetData(const Kavrin::Baccarat::Road& road) {
  constexpr Color kAtTable[] = {ColorOf255(0, 101, 255), ColorOf255(194, 23, 23),
                                ColorOf255(19, 137, 0), ColorOf255(219, 131, 28)};
  constexpr std::string_view kInLobby[] = {"#4172ff", "#af112b", "#139909", "#f3ab11"};
  ShowRound(road, wonmeBackImages);
  if (IsNotNumber || !number) return;
  number->text = std::to_string(road.rank);
  // Keeps the index into the colours within the three winners. For another winner the number is
  // written but keeps the colour it had.
  if (road.winState < TWIN_STATE_PLAYER || road.winState > TWIN_STATE_TIE) return;
  // Unlike the picture, the colour of Super Six does not depend on how many images there are.
  int look = road.superSix ? kSuperSixLook : static_cast<int>(road.winState);
  number->color =
      LocatorHelper::IsInGame() ? kAtTable[look] : Utils::Color::StrToColor(kInLobby[look]);
}

void WonmeBoard::OnCreated() {
  Base::OnCreated();
  Measure();
}

void WonmeBoard::OnEnabled() {
  Base::OnEnabled();
  eventProcess->AfterCreateResult.AddUntilDisabled(this, &WonmeBoard::WonmePosProcess);
}

void WonmeBoard::OnDisabled() {
  // The runs and the cells go together, so that the next round drawn finds an empty list and opens
  // a column rather than asking for the last cell.
  wonmeList.clear();
  HideCells();
}

void WonmeBoard::SetUp() {
  Base::SetUp();
  Init();
}

void WonmeBoard::Init() {
  currWonmeType = currWonmeTypeWithoutTie = TWIN_STATE_NONE;
  if (IsGrid) WonmeGridProcess();
}

void WonmeBoard::Reset() {
  Base::Reset();
  wonmeList.clear();
  Init();
  ShowNewest();
}

void WonmeBoard::GridRedraw() {
  if (IsGrid) WonmeGridProcess();
  ShowNewest();
}

void WonmeBoard::WonmePosProcess(const Road& road) {
  if (!TakeRound(road)) return;
  Winner winner = road.winState;
  bool isTie = winner == TWIN_STATE_TIE;
  // A tie never ends a run, and neither does the first win after opening ties. T, T, B, B, T, P
  // gives two runs: T T B B T, then P.
  bool endsRun =
      !isTie && currWonmeTypeWithoutTie != TWIN_STATE_NONE && winner != currWonmeTypeWithoutTie;
  Vec2 place;
  if (wonmeList.empty() || endsRun) {
    // The size is read before the new run is added, so the third run asks for column 2.
    place = PlaceOfColumn(wonmeList.size());
    wonmeList.emplace_back();
  } else {
    // A tie may touch an earlier tail. For a win, the cell to the lower left counts as touching if
    // it has the same winner.
    place = PlaceInRun(isTie, [winner](RoadCell& cell) {
      return static_cast<WonmeItem&>(cell).resultinfo.winState == winner;
    });
  }
  wonmeList.back().push_back(road);
  static_cast<WonmeItem&>(AddCell(place)).SetData(road);
  currWonmeType = winner;
  if (!isTie) currWonmeTypeWithoutTie = winner;
  ShowNewest();
  // Raised last, so that a listener finds the run, the winners and the cell already up to date.
  AfterCreateItem.Raise(road);
}

void WonmeBoard::ShowNewest() {
  SceneObject& content = *wonmeScrollRect->content;
  float edge = Cells().empty() ? 0 : Cells().back()->object->LocalPosition().x + itemSize_.x;
  // With the last cell at x 200 and 20 wide, the edge is 220: a viewport of 300 leaves 80 and
  // stays at the start, one of 250 leaves 30 and scrolls.
  if (wonmeScrollRect->viewport->Size().x - edge > 50)
    return wonmeScrollRect->SetHorizontalNormalizedPosition(0);
  // Widens by ten cell widths at once, so the content need not grow with each new column.
  if (edge > content.Size().x - 50) content.SetSize(content.Size() + Vec2{10 * itemSize_.x, 0});
  ScrollTo(edge);
}

void WonmeBoard_Top::SetUp() {
  SetGaps(2);
  Base::SetUp();
}

void WonmeBoard_ScrollItem::SetUp() {
  SetGaps(3);
  Base::SetUp();
}

void WonmeBoard_Bottom::SetUp() {
  SetGaps(GapOfPlace());
  Base::SetUp();
}

void BaccaratWonmeBoardItem::OnCreated() {
  // Set before the base OnCreated, which measures the rows with these gaps.
  startTopGap = 13;
  startLeftGap = 1;
  columnGap = 3.1f;
  rowGap = 2.2f;
  Base::OnCreated();
}

}  // namespace client
