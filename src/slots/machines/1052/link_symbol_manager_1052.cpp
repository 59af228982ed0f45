/*
 * Keeps the pays of the link symbols in step with the bet and dresses the symbols that the reels
 * add. Initialize must come first, since it stores the pays and the respin record and hooks the
 * reels of the feature groups. A bet change then rebuilds the amounts in the catalogue, and
 * lookups by id or by result read from it. When a reel adds a link symbol, OnSymbolAdded chooses
 * between the recorded look of its cell and the plain catalogue look. The current feature kind
 * decides whether recorded values and badges count at all.
 */
#include "slots/machines/1052/link_symbol_manager_1052.h"

#include "engine/text/format.h"
#include "slots/machines/1052/extra_info_1052.h"
#include "slots/machines/1052/link_symbols_1052.h"
#include "slots/machines/common/amounts.h"
#include "slots/machines/common/common.h"

namespace slots::s1052 {

FIELDS(LinkSymbolManager1052::LinkSymbolInfo, id, isSticky, type, jackpotType, dpIndex)
FIELDS(LinkSymbolManager1052, linkSymbolInfoList, featureReelGroups)
METHODS(LinkSymbolManager1052, OnChangeFeatureState)

namespace {

using SymbolEntry = LinkSymbolManager1052::LinkSymbolInfo;

template <class Test>
const SymbolEntry* FirstEntry(const std::vector<SymbolEntry>& entries, Test test) {
  auto found = std::ranges::find_if(entries, test);
  return found == entries.end() ? nullptr : &*found;
}

template <class Test>
const SymbolEntry* LastEntry(const std::vector<SymbolEntry>& entries, Test test) {
  auto found = std::find_if(entries.rbegin(), entries.rend(), test);
  return found == entries.rend() ? nullptr : &*found;
}

}  // namespace

// --- the ladder of one symbol

void SymbolEntry::SetDirectPay(const DirectPayData& directPayData, int64_t totalBet) {
  // A jackpot gets no ladder here: DP holds its grade, and with an empty dpList GetDirectPay stays
  // false.
  if (IsjackpotType()) {
    DP = Grade();
    return;
  }
  // An id without a pay keeps the ladder and the DP that it had before.
  if (!LudraExtensions::Contains(directPayData.syms, IntID()))
    return LogInfo(Format(" -- Not Found DirectPayData == {0}", IntID()));
  int64_t pay = directPayData.GetPay(IntID());  // in hundredths of the bet
  dpList.clear();
  // Each step adds 80% of the base pay, not of the step before. With a pay of 50 and a bet of 1000
  // the steps are 50, 90 and 130 hundredths, so the ladder begins 500, 900, 1300.
  for (int step = 0; step < DP_MAX_LENGTH; ++step) {
    double hundredths = std::trunc(IncreaseValue(pay, step) * static_cast<double>(totalBet));
    dpList.push_back(SafeAmount(CORRECTION_VALUE * hundredths));
  }
  DP = dpList.front();
}

double SymbolEntry::IncreaseValue(int64_t pay, int index) {
  auto base = static_cast<double>(pay);
  return base + INCREASE_VALUE * index * base;
}

int64_t SymbolEntry::GetNextDP(int64_t value) const {
  // A value that is not on the ladder counts as its first step, so the answer is then the second.
  return dpList.at(std::max(LudraExtensions::IndexOf(dpList, value), 0) + 1);
}

// --- the catalogue

void LinkSymbolManager1052::Initialize(DirectPayData directPays, Ref<ExtraInfo1052> extras) {
  // The first extras stay, while the pays are replaced on each call.
  if (!extraInfo) extraInfo = extras;
  directPayData = std::move(directPays);
  for (const Ref<ReelGroup>& group : featureReelGroups)
    for (int index = 0; group && index < group->Column(); ++index) {
      Ref<BaseReel> reel = group->GetReel(index);
      reel->OnSymbolAdded.RemoveAllOf(this);  // several kinds share a group
      reel->OnSymbolAdded.Add(this, [this, index, reel](Ref<Symbol> symbol, int stripIndex) {
        OnSymbolAdded(index, reel, symbol, stripIndex);
      });
    }
}

void LinkSymbolManager1052::OnChangeFeatureState(FeatureKind kind) {
  if (kind == currentFeature) return;
  // A kind without a group keeps the group used before, but still becomes the current kind.
  if (Ref<ReelGroup> group = ItemAt(featureReelGroups, static_cast<int>(kind))) reelGroup = group;
  currentFeature = kind;
  LogDebug("ReelGroup Change - {0}", kind);
}

void LinkSymbolManager1052::TotalBetChangeUpdateInfo(int64_t totalBet) {
  for (LinkSymbolInfo& info : linkSymbolInfoList) info.SetDirectPay(directPayData, totalBet);
}

const SymbolEntry* LinkSymbolManager1052::GetLinkSymbolInfo(std::string_view id) const {
  return FirstEntry(linkSymbolInfoList, [&](const LinkSymbolInfo& info) { return info.id == id; });
}

const SymbolEntry* LinkSymbolManager1052::GetLinkSymbolInfo(int64_t resultValue) const {
  return FirstEntry(linkSymbolInfoList, [&](const LinkSymbolInfo& info) {
    // A result below 1 is a grade, and only symbols that are not sticky can match it. A positive
    // one must equal the first step of a ladder, sticky or not.
    return resultValue < 1 ? !info.isSticky && info.Grade() == resultValue
                           : info.GetDirectPay(resultValue);
  });
}

const SymbolEntry* LinkSymbolManager1052::GetLinkStickySymbolInfo(int64_t resultValue,
                                                                  bool isSticky) const {
  if (resultValue > 0) {
    const LinkSymbolInfo* coin = FirstEntry(linkSymbolInfoList, [&](const LinkSymbolInfo& info) {
      return info.isSticky && info.GetDirectPay(resultValue);
    });
    // An amount that is no sticky coin's first step still gets a symbol, namely the first sticky
    // one. With a single ladder of 500, 900, 1300, a result of 900 ends here.
    return coin ? coin : GetStickySymbol();
  }
  // The wheel is tried by id and grade before the other sticky symbols. Both searches run from the
  // end of the list, so the last match wins.
  std::string_view wheelID = isSticky ? WHEEL_SYMBOL_ID : NORMAL_WHEEL_SYMBOL_ID;
  const LinkSymbolInfo* wheel = LastEntry(linkSymbolInfoList, [&](const LinkSymbolInfo& info) {
    return info.Grade() == resultValue && info.id == wheelID;
  });
  if (wheel) return wheel;
  return LastEntry(linkSymbolInfoList, [&](const LinkSymbolInfo& info) {
    return info.isSticky && info.Grade() == resultValue;
  });
}

const SymbolEntry* LinkSymbolManager1052::GetStickySymbol() const {
  return FirstEntry(linkSymbolInfoList, &LinkSymbolInfo::isSticky);
}

bool LinkSymbolManager1052::IsWheelSymbol(std::string_view id) const {
  const LinkSymbolInfo* info = GetLinkSymbolInfo(id);
  return info && info->IsWheelType();
}

int64_t LinkSymbolManager1052::GetValue(std::string_view id) const {
  const LinkSymbolInfo* info = GetLinkSymbolInfo(id);
  if (!info) return 0;
  // A wheel answers with its grade even when its type is DP, so callers may get a grade or an
  // amount.
  return info->IsjackpotType() || info->IsWheelType() ? info->Grade() : info->DP;
}

int LinkSymbolManager1052::GetCount(std::string_view id) const {
  const LinkSymbolInfo* info = GetLinkSymbolInfo(id);
  return info && info->isSticky ? MAX_STICKY_LINK_COUNT : 0;
}

Ref<LinkSymbol1052> LinkSymbolManager1052::GetLinkSymbol(Ref<Symbol> symbol) {
  return symbol->GetComponent<LinkSymbol1052>();
}

// --- symbols on the reels

void LinkSymbolManager1052::OnSymbolAdded(int reelIndex, Ref<BaseReel> reel, Ref<Symbol> symbol,
                                          int stripIndex) {
  if (!symbol->isLink) return;
  // Rows count from the stop: strip index 42 with a stop at 40 is row 2. Just the symbols that
  // land in the main rows of a slowing reel take the recorded value and count; others get the
  // catalogue look.
  int row = reel->reelStrip.GetValidIndex(stripIndex - reel->StopIndexOnReelStrip);
  if (reel->CurrentState != ReelState::Slowdown || row >= reel->mainSymbolsLength)
    return SetLinkSymbol(symbol);
  UpdateLinkSymbolValue(symbol, reelIndex, row);
  UpdateLinkSymbolCount(symbol, reelIndex, row);
}

void LinkSymbolManager1052::UpdateLinkSymbolValue(Ref<Symbol> symbol, int reelIndex,
                                                  int mainIndex) {
  const LinkSymbolInfo* info = GetLinkSymbolInfo(symbol->id);
  if (!symbol->isLink || !info) return;
  int64_t value = info->IsjackpotType() ? info->Grade() : info->DP;
  // Outside the link kinds a recorded pay of the cell replaces the pay at the current bet.
  // Jackpots show their grade whatever is recorded.
  if (!info->IsjackpotType() && !IsLink())
    if (auto cell = extraInfo->GetRespinInfo(reelIndex, mainIndex)) value = cell->PayValue;
  GetLinkSymbol(symbol)->Show(value);
}

void LinkSymbolManager1052::UpdateLinkSymbolCount(Ref<Symbol> symbol, int reelIndex,
                                                  int mainIndex) {
  const LinkSymbolInfo* info = GetLinkSymbolInfo(symbol->id);
  if (!symbol->isLink || !info) return;
  // Count 0 together with not sticky hides the badge.
  if (IsLink()) return GetLinkSymbol(symbol)->SetBadgeCount(0, false, false);
  auto cell = extraInfo->GetRespinInfo(reelIndex, mainIndex);
  // A sticky symbol in a cell without a record still has a badge, at count 0.
  GetLinkSymbol(symbol)->SetBadgeCount(cell ? cell->BedgeCount : 0, info->isSticky, true);
}

void LinkSymbolManager1052::SetLinkSymbol(Ref<Symbol> symbol) {
  const LinkSymbolInfo* info = GetLinkSymbolInfo(symbol->id);
  if (!symbol->isLink || !info) return;
  Ref<LinkSymbol1052> link = GetLinkSymbol(symbol);
  link->Show(GetValue(symbol->id));
  // The link kinds leave here, so they keep the skin that the symbol has.
  if (IsLink()) return link->SetBadgeCount(0, false, false);
  link->SetBadgeCount(GetCount(symbol->id), info->isSticky, true);
  link->SetSkin(SKIN_NORMAL);
}

// Shows the values of the sticky main symbols again without touching their badges. It needs a
// group, so a kind that has one must have been set before.
void LinkSymbolManager1052::UpdateLinkSymbol() {
  for (SymbolPosition cell : CellsFromBottom(*reelGroup))
    if (reelGroup->GetReel(cell.reelIndex)->IsStickyMainSymbol(cell.mainIndex))
      UpdateLinkSymbolValue(SymbolIn(*reelGroup, cell, true), cell.reelIndex, cell.mainIndex);
}

}  // namespace slots::s1052
