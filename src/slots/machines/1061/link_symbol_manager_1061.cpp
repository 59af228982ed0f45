/*
 * Keeps the table of what each link symbol pays at the bet, and writes those values onto link
 * symbols as the reels add them. Initialize stores the pay data, listens to the reels of each
 * group and picks the current group. An added symbol then goes through OnSymbolAdded to
 * SetLinkSymbol, which chooses a value, shows it and sets the drawing orders. The current reel
 * index decides which orders are used, so UpdateReelGroup has to run again when the pot feature
 * starts or ends. TotalBetChangeUpdateInfo recomputes the table before it repaints the base reels.
 */
#include "slots/machines/1061/link_symbol_manager_1061.h"

#include "engine/text/format.h"
#include "engine/text/text.h"
#include "slots/machines/common/amounts.h"
#include "slots/machines/common/common.h"

namespace slots::s1061 {

// --- the table

using LinkSymbolInfo = LinkSymbolManager1061::LinkSymbolInfo;

FIELDS(LinkSymbolManager1061::LinkSymbolInfo, id, type, potType, jackpotType, DP, dpIndex)

static int64_t CoinValue(int64_t pay, int64_t totalBet) {
  // The fraction is cut, not rounded: a pay of 150 at a bet of 200 gives 300, while 5 at a bet of
  // 50 gives 2.5 and so 2.
  return static_cast<int64_t>(static_cast<double>(SafeProduct(pay, totalBet)) *
                              LinkSymbolInfo::CORRECTION_VALUE);
}

int LinkSymbolInfo::IntID() const { return text::Parse<int>(id).value_or(0); }

void LinkSymbolInfo::SetDirectPay(const DirectPayData& data, int64_t totalBet) {
  // The order matters: a jackpot stores its grade in DP and takes no coins, and an unlock symbol
  // draws a new random pay on each call. An id without pay data keeps the DP it had.
  if (IsjackpotType())
    DP = Grade();
  else if (IsUnlock())
    DP = GetRandomDirectPay(data, totalBet);
  else if (LudraExtensions::Contains(data.syms, IntID()))
    DP = CoinValue(data.GetPay(IntID()), totalBet);
  else
    LogDebug(" -- Not Found DirectPayData == " + id);
}

int64_t LinkSymbolInfo::GetRandomDirectPay(const DirectPayData& data, int64_t totalBet) const {
  auto at = static_cast<size_t>(RandomInt(0, 9));
  // Both lists are read at the same index, so the shorter one bounds it. An index past the end, or
  // an id outside 21 to 28, gives back the present DP.
  bool isCoin = at < std::min(data.syms.size(), data.pays.size()) && data.syms[at] >= 21 &&
                data.syms[at] <= 28;
  return isCoin ? CoinValue(data.pays[at], totalBet) : DP;
}

std::string LinkSymbolInfo::ToString() const { return Format("ID {0}, DP {1}", id, DP); }

FIELDS(LinkSymbolManager1061, linkSymbolInfoList, topCustomMask, bottomCustomMask,
       topLinkCustomMask, bottomLinkCustomMask, featureReelGroups, spinPanels)

const LinkSymbolInfo* LinkSymbolManager1061::GetLinkSymbolInfo(std::string_view id) const {
  auto found = std::ranges::find(linkSymbolInfoList, id, &LinkSymbolInfo::id);
  // Points into the list, so it holds only as long as the list is not resized.
  return found == linkSymbolInfoList.end() ? nullptr : &*found;
}

const LinkSymbolInfo* LinkSymbolManager1061::GetLinkSymbolInfo(int64_t value) const {
  // Values below 1 are compared with grades, the others with DP. The first match in list order
  // wins, so of two entries with equal pay the earlier is returned.
  for (const LinkSymbolInfo& info : linkSymbolInfoList)
    if (value < 1 ? info.Grade() == value : info.GetDirectPay(value)) return &info;
  return nullptr;
}

int64_t LinkSymbolManager1061::GetValue(std::string_view id) const {
  const LinkSymbolInfo* info = GetLinkSymbolInfo(id);
  // A jackpot's grade is read directly, so it does not depend on SetDirectPay having run.
  return !info ? 0 : info->IsjackpotType() ? info->Grade() : info->DP;
}

int64_t LinkSymbolManager1061::GetRandomValue(std::string_view id) const {
  const LinkSymbolInfo* info = GetLinkSymbolInfo(id);
  if (!info) return 0;
  if (info->IsjackpotType()) return info->DP;
  return info->GetRandomDirectPay(directPayData, slotMachineInfo->CurrentTotalBet());
}

std::string LinkSymbolManager1061::ParseNormalLinkSymbolID(const std::string& id) {
  std::string parsed = id;
  // Only the first digit changes, by its parity: "54" becomes "34" and "41" becomes "21".
  if (!id.empty()) parsed[0] = normalLinkSymbolKeyID[(id[0] - '0') % 2 != 0];
  LogDebug("ParseNormalLinkSymbolID {0} -> {1}", id, parsed);
  return parsed;
}

// --- values on the reels

void LinkSymbolManager1061::Initialize(DirectPayData directPays, Ref<ExtraInfo1061> extras,
                                       Held<SlotMachineInfo> info) {
  directPayData = std::move(directPays);
  extraInfo = extras;
  slotMachineInfo = info;
  for (const Ref<ReelGroup>& reels : featureReelGroups)
    for (int index = 0; reels && index < reels->Column(); ++index) {
      Ref<BaseReel> reel = reels->GetReel(index);
      // Each group is listened to, not just the current one, so a later switch of groups needs no
      // new subscription.
      reel->OnSymbolAdded.Add(this, [this, index, reel](Ref<Symbol> symbol, int stripIndex) {
        OnSymbolAdded(index, reel, symbol, stripIndex);
      });
    }
  // Comes last because it reads extraInfo.
  UpdateReelGroup();
}

void LinkSymbolManager1061::UpdateReelGroup() {
  // Both groups must be in the list, since at() throws for an index that is missing.
  currentReelIndex = extraInfo->HasPotFeature() ? LINK_REEL_INDEX : NORMAL_REEL_INDEX;
  currentReelgroup = featureReelGroups.at(currentReelIndex);
}

void LinkSymbolManager1061::TotalBetChangeUpdateInfo(std::optional<int64_t> bet) {
  int64_t totalBet = bet.value_or(slotMachineInfo->CurrentTotalBet());
  for (LinkSymbolInfo& info : linkSymbolInfoList) info.SetDirectPay(directPayData, totalBet);
  // On the link grid only the table changes, and the symbols there keep the values they show.
  if (currentReelIndex != NORMAL_REEL_INDEX) return;
  for (SymbolPosition cell : CellsFromBottom(*currentReelgroup))
    if (!currentReelgroup->GetReel(cell.reelIndex)->symbols.empty())
      SetLinkSymbol(SymbolIn(*currentReelgroup, cell), cell.reelIndex, false);
}

void LinkSymbolManager1061::OnSymbolAdded(int reelIndex, Ref<BaseReel> reel, Ref<Symbol> symbol,
                                          int) {
  if (!symbol->isLink) return;
  // The recorded pay is asked for only while the reel slows down and the table knows the id.
  // Symbols added at other times show table values.
  SetLinkSymbol(symbol, reelIndex,
                reel->CurrentState == ReelState::Slowdown && GetLinkSymbolInfo(symbol->id));
}

Ref<LinkSymbol1061> LinkSymbolManager1061::GetLinkSymbol(Ref<Symbol> symbol) {
  return symbol && symbol->isLink ? symbol->GetComponent<LinkSymbol1061>() : nullptr;
}

void LinkSymbolManager1061::SetLinkSymbol(Ref<Symbol> symbol, int reelIndex, bool useRespinInfo) {
  Ref<LinkSymbol1061> visual = GetLinkSymbol(symbol);
  if (!visual) return;
  int64_t value = visual->IsUnlock() ? GetRandomValue(symbol->id) : GetValue(symbol->id);
  const auto* record = useRespinInfo ? extraInfo->GetRespinInfo(reelIndex) : nullptr;
  // A recorded pay of 0 counts as none: with 300 in the table, a record of 500 shows 500 and a
  // record of 0 shows 300.
  visual->Show(record && record->PayValue != 0 ? record->PayValue : value);
  UpdateShowingWheelSymbol(*visual, reelIndex);
}

// --- drawing orders

void LinkSymbolManager1061::UpdateShowingWheelSymbol(LinkSymbol1061& symbol, int reelIndex) {
  bool isWheel = dynamic_cast<LinkWheelSymbol1061*>(&symbol) != nullptr;
  if (currentReelIndex == LINK_REEL_INDEX)
    isWheel ? UpdateShowingWheelSymbol_Link(symbol, reelIndex)
            : UpdateShowingLinkSymbol(symbol, reelIndex);
  else if (isWheel)
    UpdateShowingWheelSymbol_Normal(symbol);
}

void LinkSymbolManager1061::UpdateShowingWheelSymbol_Normal(LinkSymbol1061& wheel) {
  // Wheels take the row slots in turn. With three rows the indexes run 0, 1, 2, 0 and the masks
  // get the orders 21, 23, 25, 21.
  int index = linkWheelSymbolShowingCount % currentReelgroup->Row();
  int order = wheel.OnSymbolAdded(index);
  for (auto mask : {ItemAt(topCustomMask, index), ItemAt(bottomCustomMask, index)})
    if (mask) mask->sortingOrder = order;
  linkWheelSymbolShowingCount = (index + 1) % currentReelgroup->Row();
}

void LinkSymbolManager1061::UpdateShowingWheelSymbol_Link(LinkSymbol1061& wheel, int cell) {
  for (const auto* masks : {&topLinkCustomMask, &bottomLinkCustomMask})
    for (const Ref<SpriteRenderer>& mask : *masks) mask->object->SetActive(true);
  // The grid has one reel per cell, so dividing by the cells in a row gives the row. If a row had
  // 5 cells, cell 7 would use mask 1.
  Ref<SpriteRenderer> mask = ItemAt(topLinkCustomMask, cell / DEFAULT_ROW_COUNT);
  wheel.OnSymbolAddedLink(mask ? mask->sortingOrder : 0, ReelOrder(cell));
}

void LinkSymbolManager1061::UpdateShowingLinkSymbol(LinkSymbol1061& symbol, int cell) {
  // The mask order is 0 because a symbol that is no wheel ignores it.
  symbol.OnSymbolAddedLink(0, ReelOrder(cell));
}

int LinkSymbolManager1061::ReelOrder(int cell) const {
  // Reads the link group by its fixed index, whichever group is current. A cell without a reel
  // component or mask has order 0.
  auto reel =
      featureReelGroups.at(LINK_REEL_INDEX)->GetReel(cell)->GetComponent<VerticalReel1061>();
  return reel && reel->GetTargetMask() ? reel->GetTargetMask()->backSortingOrder : 0;
}

}  // namespace slots::s1061
