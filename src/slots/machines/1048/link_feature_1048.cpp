/*
 * Runs the link respins on a board where each cell is a reel of its own. Initialize swaps this
 * reel group in for the main one, fills the cells and sticks the link symbols already there. Each
 * respin then goes through SpinStart, SpinPreStop, SpinStop and SpinEnd, and LinkEnd gives the
 * main reels back. The steps share spinOrder_, the list of cells still free to spin: a cell leaves
 * it when its symbol sticks and returns when it is released.
 */
#include "slots/machines/1048/link_feature_1048.h"

#include "engine/animation/skeleton.h"
#include "engine/ui/renderer.h"
#include "slots/framework/reels/strips/reel_strip_feed.h"
#include "slots/framework/reels/strips/reel_strip_helper.h"
#include "slots/machines/1048/displays_1048.h"
#include "slots/machines/1048/jackpots_1048.h"
#include "slots/machines/1048/link_random_reel_1048.h"
#include "slots/machines/1048/slot_machine_1048.h"
#include "slots/machines/common/common.h"

namespace slots::s1048 {

namespace {

constexpr int kLinkCells = std::ssize(LinkFeature1048::SPIN_ORDERS);

std::string RandomLowSymbol() {
  auto [first, last] = LinkFeature1048::linkDimdSyms;
  return std::to_string(RandomInt(first, last));
}

// Stands in the reels' description where a coin has its value.
std::string NameOf(std::string_view id) {
  // The first jackpot symbol has grade 0 but name 1, "Grand", as name 0 is the magic jackpot.
  if (int grade = LinkFeature1048::IsJackpotSymbol(id); grade >= 0) return JackpotName(grade + 1);
  if (LinkFeature1048::IsRandomJackpot(id)) return "any jackpot";
  return id == LinkFeature1048::BLANK_SYMBOL_ID ? "blank" : "";
}

}  // namespace

FIELDS(LinkFeature1048, slotMachine, reelGroup, feed, stickyRoots, symbolPool, linkHUD,
       multiplierPopup, linkRandomReel, linkRandomReelRoot, initDelayTime, spinStartDelayTime,
       spinMoveEndDelayTime, spinEndDelayTime, linkStartDelayTime, resultStartDelayTime,
       coinHitTime, blankHitTime, coinMultiplyTime, randomReelStartDelayTime,
       randomReelEndDelayTime, appearTime, multiplyBeforeDelayTime, multiplyAfterDelayTime,
       dropStartDelayTime, dropTime, dropEase, dropHitAnims, dropHitOnTime, dropHitAfterDelayTime,
       dropHitTime, dropHitIdleLoopDelayTime, moveEffectRoot, moveEffectReference, moveTarget,
       moveTime, moveHitDelayTime, moveEffectEase, dropSound, dropEndSound, afterDropSound,
       frameOpenSound, frameHitSound, multiPopupSound, multiApplySound, winCoinTrailSound,
       respinResetSound, spinStartSound, reelStopSound)

void EndSkeletonAnimation(Symbol& symbol, std::string_view animation) {
  // Track 0 is cleared only while it plays the named animation, so others run on.
  SymbolVisualElement* element = symbol.GetVisualElement();
  if (element && element->skeletonAnimation &&
      element->EqualCurrentSkeletonAnimationName(animation))
    element->skeletonAnimation->ClearTrack(0);
}

void LinkFeature1048::OnCreated() {
  sortingGroups_ = object->GetComponentsInChildren<SortingGroup>(true);
  moveEffectOP_ = {moveEffectReference, moveEffectRoot, 5};
}

void LinkFeature1048::OnEnabled() {
  reelGroup->OnSymbolVisualActivationEvent.AddUntilDisabled(this,
                                                            &LinkFeature1048::OnSymbolVisualActive);
  for (const Ref<SortingGroup>& group : sortingGroups_)
    if (group) group->SetEnabled(true);
}

void LinkFeature1048::OnDisabled() {
  for (const Ref<SortingGroup>& group : sortingGroups_)
    if (group) group->SetEnabled(false);
}

void LinkFeature1048::OnSymbolVisualActive(int, Ref<Symbol> symbol, SymbolVisualType visual,
                                           bool active) {
  if (active && visual == SymbolVisualType::Idle) EndSkeletonAnimation(*symbol, "get_idle_loop");
}

// --- cells

bool LinkFeature1048::IsLinkSymbol(std::string_view id, bool exceptBlank) {
  return IsLinkSymbolID(id) && !(exceptBlank && id == BLANK_SYMBOL_ID);
}

int LinkFeature1048::IsJackpotSymbol(std::string_view id) {
  return LudraExtensions::IndexOf(jackpotSymbolIDs, id);
}

Ref<BaseReel> LinkFeature1048::ReelAt(int cell) const { return reelGroup->GetReel(cell); }

Ref<Symbol> LinkFeature1048::SymbolAt(int cell) const {
  return ReelAt(cell)->GetMainSymbol(MAIN_SYMBOL_INDEX, true);
}

void LinkFeature1048::SetStickySymbol(int cell) {
  Ref<BaseReel> reel = ReelAt(cell);
  std::string id = SymbolAt(cell)->id;
  // Cells that already hold a sticky symbol or have no link symbol are left alone, so this can run
  // over the whole board.
  if (reel->IsStickyMainSymbol(MAIN_SYMBOL_INDEX) || !IsLinkSymbol(id)) return;
  Stick(cell, id)->SetVisual(SymbolVisualType::Idle, 1);
  std::erase(spinOrder_, cell);
  // The sticky copy now stands in for the symbol on the reel, which is emptied along with its
  // value so that the coin isn't there twice.
  reel->ChangeMainSymbol(MAIN_SYMBOL_INDEX, EMPTY_SYMBOL_ID)->SetValue("");
}

Ref<Symbol> LinkFeature1048::Stick(int cell, const std::string& id) {
  std::string coins = coinManager_->GetStringCoinValue(id);
  // A symbol without a pay carries its name as the value, for which CoinVisual1048 shows no text.
  // One sticky root serves ROW_COUNT consecutive cells: if that is 3, cell 7 uses root 2.
  return StickWithValue(*ReelAt(cell), MAIN_SYMBOL_INDEX, id, coins.empty() ? NameOf(id) : coins,
                        stickyRoots.at(cell / ROW_COUNT));
}

void LinkFeature1048::Release(int cell) {
  ReelAt(cell)->RemoveStickyMainSymbol(MAIN_SYMBOL_INDEX);
  spinOrder_.push_back(cell);
  // The cell was added at the end and has to go back to its place in SPIN_ORDERS, because spins
  // and stops both use this list.
  std::ranges::sort(spinOrder_, {},
                    [](int at) { return LudraExtensions::IndexOf(SPIN_ORDERS, at); });
}

// Link symbols are tall enough to show from the places above and below a cell.
void LinkFeature1048::ConvertSymbol(BaseReel& reel) {
  for (int index : {0, 2})
    if (IsLinkSymbol(reel.GetSymbol(index)->id))
      reel.ChangeSymbol(index, std::to_string(linkDimdSyms[0]));
}

void LinkFeature1048::ConvertReelStrip(int cell, ReelStrip& strip) {
  // The strip runs round, so its last and first symbols are neighbours. Two link symbols there are
  // parted by a low one at the end, which leaves the other indices unchanged. The strip then no
  // longer ends in a link symbol, so a second call adds nothing.
  if (!IsLinkSymbol(strip.GetID(0)) || !IsLinkSymbol(strip.GetID(strip.Length() - 1))) return;
  strip.AddID(std::to_string(linkDimdSyms[0]));
  LogDebug("convert! {0} => {1}", cell, strip.GetStripString());
}

// The second idle look of a low symbol is its dimmed one.
void LinkFeature1048::AddSubstitute() {
  constexpr SymbolVisualType idle = SymbolVisualType::Idle;
  // Substitutes are global, so they have to go when the respins end; OnResult removes them.
  // Starting from none avoids doubles.
  Symbol::RemoveAllSubstituteVisualsAtGlobal();
  for (int id = linkDimdSyms[0]; id <= linkDimdSyms[1]; ++id)
    Symbol::AddSubstituteVisualAtGlobal(std::to_string(id), idle, 0, idle, 1);
  for (int cell = 0; cell < kLinkCells; ++cell) ReelAt(cell)->SetVisualAllMainSymbols(idle, 1);
}

// --- the start

Routine LinkFeature1048::Initialize(std::optional<std::vector<std::string>> startSymsList,
                                    std::vector<int64_t> jackpotCoins) {
  isInitialize_ = false;
  // A list means a new game. Without one the game is resumed: there is no delay, and the strips
  // jump to the machine's symbols.
  if (startSymsList) co_await Seconds(initDelayTime);
  LogDebug("Link Initialize");
  OverrideReelGroup();
  // All cells start out free. This must come before SetupReelGroup, which takes out those that
  // stick.
  spinOrder_.assign(SPIN_ORDERS.begin(), SPIN_ORDERS.end());
  SetupReelGroup(startSymsList);
  AddSubstitute();
  linkHUD->OnStart(slotMachine->Info, startSymsList.has_value(), jackpotCoins);
  for (const Ref<Animator>& frame : dropHitAnims) {
    frame->object->SetActive(true);
    LudraExtensions::ResetAllTriggers(*frame);
  }
  co_await OnDropLink();
  co_await Seconds(linkStartDelayTime);
  // Stays false until the first drop and the delay after it are over.
  isInitialize_ = true;
}

void LinkFeature1048::OverrideReelGroup() {
  slotMachine->MainMachine()->SetOverrideReelGroup(reelGroup);
}

void LinkFeature1048::FeedToReelStrip(bool) {
  LogDebug("FeedToReelStrip");
  feed->Feed(slotMachine->Info->GetReelsAt(0));
}

void LinkFeature1048::SetupReelGroup(const std::optional<std::vector<std::string>>& startSymsList) {
  FeedToReelStrip(false);
  if (!coinManager_) coinManager_.emplace(*slotMachine, reelGroup);
  // The amounts go on the strips just fed, before the reels are initialized.
  coinManager_->SetReelstripCoinValue();
  startSymsList ? InitializeReels(*startSymsList) : InitializeReels();
  for (int cell = 0; cell < kLinkCells; ++cell) SetStickySymbol(cell);
  // OnResult takes both handlers off again; otherwise they would pile up from one link game to the
  // next.
  reelGroup->OnStateStart.Add(this, &LinkFeature1048::OnReelStateStart);
  reelGroup->OnStateEnd.Add(this, &LinkFeature1048::OnReelStateEnd);
}

void LinkFeature1048::InitializeReels(const std::vector<std::string>& startSymsList) {
  LogDebug("InitializeReels");
  for (int cell = 0; cell < kLinkCells; ++cell) {
    const std::string& id = startSymsList.at(cell);
    ReelAt(cell)->Initialize();
    ReelAt(cell)->ChangeMainSymbol(
        MAIN_SYMBOL_INDEX, LudraExtensions::Contains(onlyNormalSyms, id) ? RandomLowSymbol() : id);
    ConvertSymbol(*ReelAt(cell));
  }
}

void LinkFeature1048::InitializeReels() {
  LogDebug("InitializeReels to start");
  ReelStripJumpToSyms();
  for (int cell = 0; cell < kLinkCells; ++cell) {
    ReelAt(cell)->Initialize();
    ConvertSymbol(*ReelAt(cell));
  }
}

void LinkFeature1048::ReelStripJumpToSyms() {
  const std::vector<int>& syms = slotMachine->Info->GetSyms();
  ReelStripHelper helper;
  // If the two counts differ, the shorter one sets the limit.
  for (int cell = 0; cell < std::min<ptrdiff_t>(std::ssize(syms), kLinkCells); ++cell) {
    std::string id = std::to_string(syms[cell]);
    ReelStrip& strip = ReelAt(cell)->reelStrip;
    // An empty symbol isn't searched for; a random low one is used instead.
    strip.Jump(
        helper.FindStopIndexOnReelStrip(strip, {id == EMPTY_SYMBOL_ID ? RandomLowSymbol() : id}));
  }
}

// --- a respin

Routine LinkFeature1048::SpinStart() {
  // Cells with a sticky symbol aren't in the list, so they stand still.
  slotMachine->SetSpinReelIndex(spinOrder_);
  co_await Seconds(spinStartDelayTime);
  Play(spinStartSound);
  linkHUD->UpdateRespinCount();
}

void LinkFeature1048::SpinPreStop() {
  // Coin values for the new strips are written in SpinStop, which has to follow.
  if (slotMachine->Info->IsReelChanged) FeedToReelStrip(false);
}

void LinkFeature1048::SpinStop() {
  // Needs the same spinOrder_ that SpinStart gave to the machine, so no cell may stick or be
  // released in between.
  KeepStopsInOrder(slotMachine->Info->SpinResult, spinOrder_);
  coinManager_->SetReelstripCoinValue();
}

void LinkFeature1048::OnReelStateStart(int cell, ReelState state, Ref<BaseReel> reel) {
  if (state == ReelState::Slowdown) ConvertReelStrip(cell, reel->reelStrip);
}

void LinkFeature1048::OnReelStateEnd(int cell, ReelState state, Ref<BaseReel> reel) {
  if (state != ReelState::Slowdown) return;
  Play(reelStopSound);
  Ref<Symbol> landed = reel->GetMainSymbol(MAIN_SYMBOL_INDEX);
  // SpinEnd waits for these routines, so each handle is kept.
  if (IsLinkSymbol(landed->id)) appearing_.push_back(StartRoutine(SetAppaer(landed, cell)));
}

Routine LinkFeature1048::SetAppaer(Ref<Symbol> symbol, int cell) {
  symbol->SetVisual(appearVisual);
  // Sticking empties the symbol on the reel, so it waits until the appear animation has had its
  // time.
  co_await Seconds(appearTime);
  SetStickySymbol(cell);
}

Routine LinkFeature1048::SpinEnd() {
  // Only sticky symbols can fall, and the reels may be at rest before the last one sticks.
  co_await While([this] { return std::ranges::any_of(appearing_, &RoutineHandle::IsRunning); });
  appearing_.clear();
  co_await OnDropLink();
  if (slotMachine->Info->IsLinkRespinEnd) co_await OnResult();
  co_await Seconds(spinEndDelayTime);
  // A count at the maximum means that the respins start afresh, so the display, which SpinStart
  // has lowered, climbs back.
  if (slotMachine->Info->LinkRespinRemainCount != MAX_RESPIN_COUNT) co_return;
  Play(respinResetSound);
  co_await linkHUD->ResetRespinCount(MAX_RESPIN_COUNT);
}

// --- the end

Routine LinkFeature1048::OnResult() {
  LogDebug("OnResult ");
  Symbol::RemoveAllSubstituteVisualsAtGlobal();
  reelGroup->OnStateStart.RemoveAllOf(this);
  reelGroup->OnStateEnd.RemoveAllOf(this);
  co_await Seconds(resultStartDelayTime);
}

void LinkFeature1048::LinkEnd() {
  LogDebug("LinkEnd");
  for (int cell = 0; cell < kLinkCells; ++cell) ReelAt(cell)->RemoveAllStickySymbols();
  slotMachine->MainMachine()->ClearOverrideReelGroup();
  // SpinStart limited spins to the free cells; without this the main reels would inherit that
  // list.
  slotMachine->ResetSpinReelIndex();
}

}  // namespace slots::s1048
