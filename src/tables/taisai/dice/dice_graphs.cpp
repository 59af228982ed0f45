/*
 * Turns past throws into three statistics: the share of each face, the shares of small, triple and
 * big, and the places of recent triples on a scale of rounds. The two share graphs count the
 * newest throws, round them in RatesOf and paint them with DrawBars. The triple graph gives each
 * triple the nearest free row and draws a line to its exact place. All of it expects the newest
 * throw first, and InWords repeats what the last SetGraph has written.
 */
#include "tables/taisai/dice/dice_graphs.h"

#include "app/screen.h"
#include "engine/ui/line.h"
#include "tables/taisai/board/betting_manager.h"
#include "tables/taisai/dice/dice_history.h"

namespace client::taisai {

FIELDS(DiceGraphController, ImgGraphArr, TxtGraphArr, MaxHeight)
FIELDS(STBGraphController, ImgSmallGraph, ImgTripleGraph, ImgBigGraph, TxtSmallGraph,
       TxtTripleGraph, TxtBigGraph, MaxHeight)
FIELDS(DiceTripleHistoryItem, Line, LineRender, ImgDiceArr, SprDiceNumArr, TxtRound, LineDice)
FIELDS(TrpleGraphController, ItemList, Target, Interval, MaxDisplayCount)

namespace {

// Percentages whose whole parts add up to 100; none if nothing was counted.
std::vector<float> RatesOf(const std::vector<int>& counts) {
  int total = std::accumulate(counts.begin(), counts.end(), 0);
  std::vector<float> rates;
  // Avoids a division by zero; DrawBars takes the empty list as bars without height or text.
  if (total == 0) return rates;
  for (int count : counts)
    rates.push_back(static_cast<float>(count * 100) / static_cast<float>(total));
  // Cuts off fractions just as DrawBars does for its texts, so the printed numbers are what is
  // summed. Counts of 1, 1, 1 give 33.3 each and a sum of 99; one step makes the first 34 and the
  // loop ends at 100. Each step adds exactly one, so the sum cannot jump past 100.
  auto wholeSum = [&] {
    return std::accumulate(rates.begin(), rates.end(), 0,
                           [](int sum, float rate) { return sum + static_cast<int>(rate); });
  };
  while (wholeSum() < 100 && DiceHistoryPopup::CheckRateSum100(rates)) continue;
  return rates;
}

void DrawBars(const std::vector<float>& rates, const std::vector<Ref<Image>>& bars,
              const std::vector<Ref<Text>>& texts, float maxHeight) {
  // The bar uses the rate with its fraction, the text only the whole part: 33.3 of a height of 162
  // is about 54, labelled 33%. A bar with no rate is flattened and its text emptied, which differs
  // from a counted 0%.
  for (size_t i = 0; i < bars.size(); ++i) {
    bool hasRate = i < rates.size();
    SceneObject& bar = *bars[i]->object;
    bar.SetSizeDelta({bar.SizeDelta().x, hasRate ? rates[i] * maxHeight / 100 : 0});
    texts.at(i)->text = hasRate ? std::to_string(static_cast<int>(rates[i])) + "%" : "";
  }
}

}  // namespace

// A view into the list, not a copy: it must not be used after the list has changed. A count above
// the size gives the whole list.
std::span<const DiceHistoryInfo> Newest(const Throws& throws, int count) {
  return std::span(throws).first(std::min(throws.size(), static_cast<size_t>(count)));
}

// --- shares -------------------------------------------------------------------------------------

void DiceGraphController::SetGraph(const Throws& throws) {
  // Each throw adds three faces, so the shares are of up to 300 dice, not of 100 throws. Values
  // outside 1 to 6 are left out of the total too.
  std::vector<int> counts(6);
  for (const DiceHistoryInfo& info : Newest(throws, 100))
    for (int face : FacesOf(info))
      if (face >= 1 && face <= 6) ++counts[face - 1];
  RateList = RatesOf(counts);
  DrawBars(RateList, ImgGraphArr, TxtGraphArr, MaxHeight);
}

std::string DiceGraphController::InWords() const {
  std::string words;
  for (int face = 1; const Ref<Text>& text : TxtGraphArr)
    words += Format("  {0}: {1}", face++, text->text);
  return words;
}

void STBGraphController::SetGraph(const Throws& throws) {
  // The value of ThrowKind is the index, so its order must match the order of the bars below:
  // small, triple, big.
  std::vector<int> counts(3);
  for (const DiceHistoryInfo& info : Newest(throws, 101))
    ++counts[static_cast<size_t>(KindOf(info))];
  RateList = RatesOf(counts);
  DrawBars(RateList, {ImgSmallGraph, ImgTripleGraph, ImgBigGraph},
           {TxtSmallGraph, TxtTripleGraph, TxtBigGraph}, MaxHeight);
}

std::string STBGraphController::InWords() const {
  return Format("Small {0}, triple {1}, big {2}", TxtSmallGraph->text, TxtTripleGraph->text,
                TxtBigGraph->text);
}

// --- triples ------------------------------------------------------------------------------------

void DiceTripleHistoryItem::SetInfo(int curRound, const DiceHistoryInfo& info,
                                    DiceTripleHistoryItem& marker) {
  object->SetActive(true);
  // TargetY must have been set by NearbyItem. The marker turns this height on its own scale into a
  // world position, which the line of this row then takes over, whatever its parent.
  Vec3 mark = marker.Line->LocalPosition();
  marker.Line->SetLocalPosition({mark.x, TargetY, mark.z});
  Line->SetPosition(marker.Line->Position());
  // Reads the local height that the line before has just changed, so the order matters. The line
  // needs at least two points.
  LineRender->points.at(1).position.y =
      (Line->LocalPosition().y - LineDice->LocalPosition().y) / -20;
  // One die speaks for all three, since SetGraph passes only triples.
  face = info.dice1;
  for (const Ref<Image>& die : ImgDiceArr) die->sprite = ItemAt(SprDiceNumArr, face - 1);
  TxtRound->text = LocalizeWapper::Format("TEXT_DTHI_ROUND", curRound - info.round);
}

void DiceTripleHistoryItem::Clear() {
  object->SetActive(false);
  IsUsed = false;
}

void TrpleGraphController::SetGraph(const Throws& throws) {
  constexpr int kRoundsShown = 200;
  // Frees all rows first, or NearbyItem would find those of the last call still taken.
  for (const Ref<DiceTripleHistoryItem>& item : ItemList) item->Clear();
  int curRound = Board().CurRound, placed = 0;
  for (const DiceHistoryInfo& info : throws) {
    int age = curRound - info.round;
    if (age > kRoundsShown || KindOf(info) != ThrowKind::Triple) continue;
    // The newest come first, so what is left out is older than what is shown. Triples that found
    // no free row count as well.
    if (placed++ >= MaxDisplayCount) break;
    if (Ref<DiceTripleHistoryItem> row = NearbyItem(age)) row->SetInfo(curRound, info, *Target);
  }
}

Ref<DiceTripleHistoryItem> TrpleGraphController::NearbyItem(int beforeRound) {
  // Round 1 back is at 190 and each further round lies Interval lower: with 1.9, 11 rounds back is
  // at 171 and 200 rounds back at -188.1.
  float height = 190 - Interval * static_cast<float>(beforeRound - 1);
  auto distance = [height](const auto& row) {
    return std::abs(row->object->LocalPosition().y - height);
  };
  Ref<DiceTripleHistoryItem> nearest;
  // Rows stay where they are and are only chosen. At equal distance the earlier one in the list
  // wins, and newer triples choose before older ones.
  for (const Ref<DiceTripleHistoryItem>& row : ItemList)
    if (!row->IsUsed && (!nearest || distance(row) < distance(nearest))) nearest = row;
  if (nearest) {
    nearest->IsUsed = true;
    nearest->TargetY = height;
  }
  return nearest;
}

std::string TrpleGraphController::InWords() const {
  std::string words;
  for (const Ref<DiceTripleHistoryItem>& row : ItemList)
    if (row->IsUsed) words += Format("  {0}{0}{0} {1}", row->face, row->TxtRound->text);
  return words;
}

}  // namespace client::taisai
