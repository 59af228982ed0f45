/*
 * Builds the derived roads by foretelling, after each result that isn't a tie, which colour the
 * next one will bring. ChinaPosProcess runs when the big road has placed a result: it picks the
 * colour foretold earlier, lets GuessProcess make the next forecast from the big road's runs,
 * announces that forecast and then adds the cell. The preview listens to the announcements of the
 * three roads on its object and shows them as cells for either winner. The forecast is kept
 * between results, so results must arrive in order and a new shoe must go through Reset.
 */
#include "tables/baccarat/roads/derived_roads.h"

#include "app/screen.h"
#include "engine/ui/scroll_rect.h"
#include "tables/baccarat/roads/main_roads.h"
#include "tables/base/table_common.h"

namespace client {

using enum Kavrin::Baccarat::TWIN_STATE;

FIELDS(ChinaItem, chinaItemImages)
FIELDS(ChinaItem1st)
FIELDS(ChinaItem2nd)
FIELDS(ChinaItem3rd)
FIELDS(ChinaFortune, baseData, chinaScrollRect, chinaItem, chinaGridItem)
FIELDS(ChinaFortune1st)
FIELDS(ChinaFortune2nd)
FIELDS(ChinaFortune3rd)
FIELDS(ChinaFortunePreview, p_china1stItem, p_china2ndItem, p_china3rdItem, b_china1stItem,
       b_china2ndItem, b_china3rdItem)

void ChinaItem::SetData(CHINATYPE colour) {
  // Kept besides the picture because CreateItem looks for cells of the same colour and InWords
  // reads it.
  type = colour;
  back->sprite = ItemAt(chinaItemImages, static_cast<int>(colour));
}

// --- a road -------------------------------------------------------------------------------------

ChinaFortune::ChinaFortune(int distance) : startColumnIndex(distance) { _defaultMaxItemCount = 0; }

void ChinaFortune::OnEnabled() {
  Base::OnEnabled();
  HideCells();
  chinaList.clear();
  Measure();
  baseData->baseWonmeBoard->AfterCreateItem.AddUntilDisabled(this, &ChinaFortune::ChinaPosProcess);
}

void ChinaFortune::SetUp() {
  startTopGap = startLeftGap = GapOfPlace();
  columnGap = rowGap = 0;
  Base::SetUp();
}

void ChinaFortune::Reset() {
  Base::Reset();
  chinaList.clear();
  currChinaType = TWIN_STATE_NONE;
  // With no forecast, the first result after a reset can't add a cell.
  guessNextRow = guessNextColumn = CHINATYPE::NONE;
  ShowBeginning();
}

// A result gets the colour that was foretold for it.
void ChinaFortune::ChinaPosProcess(const Road& road) {
  if (!TakeRound(road)) return;
  // Must be read before GuessProcess replaces the forecast. A tie picks a colour here too, but
  // GuessProcess then returns false and nothing is added.
  CHINATYPE colour = road.winState == currChinaType ? guessNextRow : guessNextColumn;
  if (!GuessProcess()) return;
  AfterGuessProcess.Raise(&GetClass(), currChinaType, guessNextRow, guessNextColumn);
  if (colour != CHINATYPE::NONE) CreateItem(colour);
}

// Ties change nothing. A run that is as long as the one it is compared with is expected to end.
bool ChinaFortune::GuessProcess() {
  const WonmeBoard& bigRoad = *baseData->baseWonmeBoard;
  const auto& runs = bigRoad.wonmeList;
  // The run to compare with must exist: a distance of 1 needs two runs, a distance of 3 needs
  // four.
  if (std::ssize(runs) <= startColumnIndex || bigRoad.currWonmeType == TWIN_STATE_TIE) return false;
  // Ties are stored inside the runs but don't lengthen them: Player, tie, Player counts as 2.
  auto length = [](const std::vector<Road>& run) {
    return std::ssize(run) - std::ranges::count(run, TWIN_STATE_TIE, &Road::winState);
  };
  // With distance 1 and runs of 3 and then 2, the lengths differ: a repeat would be red and a
  // change blue. After that repeat both are 3, so the next repeat would be blue and a change red.
  bool isAsLong = length(runs.back()) == length(runs.rbegin()[startColumnIndex]);
  currChinaType = bigRoad.currWonmeType;
  guessNextRow = isAsLong ? CHINATYPE::BLUE : CHINATYPE::RED;
  guessNextColumn = isAsLong ? CHINATYPE::RED : CHINATYPE::BLUE;
  return true;
}

void ChinaFortune::CreateItem(CHINATYPE colour) {
  Vec2 place;
  if (chinaList.empty() || chinaList.back().back() != colour) {
    // The size is taken before the new run is appended, so it is the zero-based index of the new
    // column.
    place = PlaceOfColumn(chinaList.size());
    chinaList.emplace_back();
  } else {
    place = PlaceInRun(
        false, [colour](RoadCell& cell) { return static_cast<ChinaItem&>(cell).type == colour; });
  }
  chinaList.back().push_back(colour);
  static_cast<ChinaItem&>(AddCell(place)).SetData(colour);
  GetChinaItemMaxWidth();
  ShowNewest();
}

// --- the preview --------------------------------------------------------------------------------

void ChinaFortunePreview::OnCreated() {
  china1st = GetComponent<ChinaFortune1st>();
  china2nd = GetComponent<ChinaFortune2nd>();
  china3rd = GetComponent<ChinaFortune3rd>();
  if (!china1st || !china2nd || !china3rd)
    DebugLog::KELog("ChinaFortune 관련 컴포넌트에 문제가 발생했습니다.!");
}

void ChinaFortunePreview::HideCells() {
  HideAll(p_china1stItem, p_china2ndItem, p_china3rdItem, b_china1stItem, b_china2ndItem,
          b_china3rdItem);
}

void ChinaFortunePreview::OnEnabled() {
  HideCells();
  // A road that OnCreated didn't find is skipped, and its two cells stay hidden.
  for (const Ref<ChinaFortune>& road : {china1st, china2nd, china3rd})
    if (road) road->AfterGuessProcess.AddUntilDisabled(this, &ChinaFortunePreview::GuessProcess);
  if (auto process = GetComponent<EventProcess>())
    process->AfterReset.AddUntilDisabled(this, &ChinaFortunePreview::HideCells);
}

void ChinaFortunePreview::GuessProcess(const Class* road, ChinaFortune::Winner currType,
                                       CHINATYPE guessNextRow, CHINATYPE guessNextColumn) {
  auto show = [&](Ref<ChinaItem> repeating, Ref<ChinaItem> changing) {
    // The p_ cells stand for a Player win and the b_ cells for a Banker win. After a Banker win it
    // is the b_ cell that repeats, so the two trade places; ties never get this far.
    if (currType != TWIN_STATE_PLAYER) std::swap(repeating, changing);
    ShowAll(repeating, changing);
    repeating->SetData(guessNextRow);
    changing->SetData(guessNextColumn);
  };
  // The sender is told apart by the address of its class object, so just one of these lines
  // applies.
  if (road == &ChinaFortune1st::StaticClass()) show(p_china1stItem, b_china1stItem);
  if (road == &ChinaFortune2nd::StaticClass()) show(p_china2ndItem, b_china2ndItem);
  if (road == &ChinaFortune3rd::StaticClass()) show(p_china3rdItem, b_china3rdItem);
}

void ChinaFortunePreview::Describe(Description& out) {
  // The first road looks back the least and is the first to have a forecast; while it has none,
  // there is nothing to tell.
  if (!p_china1stItem->object->IsActive()) return;
  auto words = [](std::initializer_list<Ref<ChinaItem>> cells) {
    std::string all;
    for (const Ref<ChinaItem>& cell : cells)
      all += IsShown(cell->object) ? " " + cell->InWords() : "";
    return all;
  };
  out.Line("If Player wins:" + words({p_china1stItem, p_china2ndItem, p_china3rdItem}));
  out.Add("if Banker wins:" + words({b_china1stItem, b_china2ndItem, b_china3rdItem}));
}

}  // namespace client
