// A link board's set-up and its spins. What follows a spin is in link_feature_item_1039_steps.cpp.
#include "slots/machines/1039/link_feature_item_1039.h"

#include "engine/ui/description.h"
#include "slots/framework/reels/strips/reel_strip_feed.h"
#include "slots/machines/1039/link_feature_1039.h"
#include "slots/machines/1039/parts_1039.h"
#include "slots/machines/1039/slot_machine_1039.h"
#include "slots/machines/common/common.h"

namespace slots::s1039 {

FIELDS(LinkFeatureItem1039, machineItem, linkReelGroup, feed, stickyContainer, unlockContainer,
       longSpinEffectPoolContainer, longSpinReelEffect, longSpinDuration, longSpinHideDuration,
       longSpinChanceThreshold, sfxLongSpin, firstStopInterval, eachStopInterval, fullPumpkinMark,
       fullPumpkinAnimation, unlockCover, unlockAnim, unlockDestination, multiplierAreas)

// --- cells

int LinkFeatureItem1039::ItemIndex() const { return machineItem->index; }
Ref<BaseReel> LinkFeatureItem1039::Reel(int cell) const { return linkReelGroup->GetReel(cell); }
Ref<Symbol> LinkFeatureItem1039::ReelSymbol(int cell) const { return Reel(cell)->GetMainSymbol(0); }
bool LinkFeatureItem1039::IsSticky(int cell) const { return Reel(cell)->IsStickyMainSymbol(0); }

// Asks the reel for the sticky symbol as well. ReelSymbol would not do for a taken cell, since it
// gives the symbol underneath.
Ref<LinkSymbol1039> LinkFeatureItem1039::LinkSymbolAt(int cell) const {
  return LinkSymbol1039::Of(Reel(cell)->GetMainSymbol(0, true));
}

Ref<LinkSymbol1039> LinkFeatureItem1039::ValueSymbolAt(int cell) const {
  Ref<LinkSymbol1039> link = LinkSymbolAt(cell);
  return link && !link->IsJackpot() ? link : Ref<LinkSymbol1039>();
}

// The list holds a cell at most once, because DetectLinkSymbol refuses sticky cells, so nine
// entries mean a full board.
bool LinkFeatureItem1039::IsFullPumpkin() const {
  return !fullPumpkinMarked && stickiedLinkIndexList.size() == SPIN_ORDERS.size();
}

// --- the start of a game

void LinkFeatureItem1039::Init(Ref<LinkFeature1039> feature, Ref<SlotMachine1039> machine,
                               Ref<SlotUI1039> ui) {
  // The other methods use these references without a test, so Init has to come before any of them.
  linkFeature = feature;
  slotMachine = machine;
  slotUI = ui;
  machine->AddSymbolAddedEvent(*linkReelGroup);
  linkReelGroup->OnStateStart.Add(this, &LinkFeatureItem1039::OnLinkReelStateStartHandler);
  SetShown(fullPumpkinMark, false);
  SetShown(unlockCover, false);
  SetShown(unlockAnim, false);
  if (longSpinReelEffect) longSpinEffectPool = {longSpinReelEffect, longSpinEffectPoolContainer, 2};
}

void LinkFeatureItem1039::Lock() {
  IsLocked = true;
  // Named before the cover is shown, so that it does not appear with the animation of an earlier
  // opening.
  if (unlockCover) unlockCover->animationName = SPINE_IDLE;
  SetShown(unlockCover, true);
}

void LinkFeatureItem1039::LinkRespinStart(std::optional<std::vector<std::string>> startSymbolIDs) {
  // During a game cells are only ever erased from this list, so each game has to start with all
  // nine again.
  spinOrderList.assign(SPIN_ORDERS.begin(), SPIN_ORDERS.end());
  linkReelGroup->object->SetActive(true);
  StartRoutine(SetUpBoard(std::move(startSymbolIDs)));
}

// The order matters: strips first, then the reels built from them, then sticking, then values,
// with a frame left after each of the first two steps. The ids are taken by value because the
// routine outlives the call that starts it.
Routine LinkFeatureItem1039::SetUpBoard(std::optional<std::vector<std::string>> startSymbolIDs) {
  FeedToReelStrip();
  co_await NextFrame();
  startSymbolIDs ? InitializeReels(*startSymbolIDs) : InitializeReelsFromSyms();
  co_await NextFrame();
  StickyLinkSymbolFromStart();
  UpdateDirectPayFromServer();
  // Only a resumed game is marked at once. A new one that starts full is left to ReadyToFirstSpin,
  // which plays the step in time.
  if (!startSymbolIDs && IsFullPumpkin()) ApplyFullPumpkinImmediately();
}

void LinkFeatureItem1039::FeedToReelStrip() {
  std::vector<std::string> strips = slotMachine->Info->GetReelsAt(ItemIndex());
  // Brings the answer to one strip per reel: seven strips get two empty ones added, and surplus
  // strips are cut off.
  strips.resize(SPIN_ORDERS.size());
  FeedWithDefaultStrip(*feed, std::move(strips), std::string(DEFAULT_STRIP));
}

void LinkFeatureItem1039::ReelStripJumpToSyms() {
  JumpStripsToGrid(
      *linkReelGroup, *machineItem->ReelStripHelper, slotMachine->Info->GetSymsAt(ItemIndex()),
      [this](std::vector<std::string>& ids, int cell) { ChangeMysterySymbols(ids, cell); });
}

// Replaces ids in place and asks again for each match, so no mystery symbol is left on the strip
// when the reel jumps to it.
void LinkFeatureItem1039::ChangeMysterySymbols(std::vector<std::string>& ids, int reelIndex) const {
  for (std::string& id : ids)
    if (id == SlotMachine1039::SYMBOL_M_NORMAL || id == SlotMachine1039::SYMBOL_M_LINK)
      id = slotMachine->GetMysteryResultOrRandomID(reelIndex);
}

void LinkFeatureItem1039::ReelStripRandomJump() { JumpStripsAtRandom(*linkReelGroup); }

void LinkFeatureItem1039::InitializeReelsFromSyms() {
  ReelStripJumpToSyms();
  InitializeEachReel(*linkReelGroup);
}

// Only the first board takes over what the main grid has shown.
void LinkFeatureItem1039::InitializeReels(const std::vector<std::string>& startSymbolIDs) {
  ReelStripRandomJump();
  // The main grid's ids are read with at(), which throws if there are fewer than nine. The other
  // boards get symbols that are not links, so they start with no cell taken.
  for (int cell : SPIN_ORDERS) {
    Reel(cell)->Initialize();
    Reel(cell)->ChangeMainSymbol(0, ItemIndex() == 0
                                        ? startSymbolIDs.at(cell)
                                        : SlotMachine1039::GetRandomSymbolIDExeptLink());
  }
}

void LinkFeatureItem1039::StickyLinkSymbolFromStart() {
  for (int cell : SPIN_ORDERS) StickyLinkSymbol(cell, true);
}

// Turns coins into multiples of the line bet: 5000 coins at a line bet of 100 give 50. The
// division drops any remainder, and a line bet of 0 gives 0 instead of a division by zero.
// Jackpots are passed over, as ValueSymbolAt returns none for them.
void LinkFeatureItem1039::UpdateDirectPayFromServer() {
  int64_t lineBet = slotMachine->Info->CurrentLineBet();
  for (int cell : SPIN_ORDERS)
    if (Ref<LinkSymbol1039> link = ValueSymbolAt(cell))
      link->SetDP(lineBet == 0 ? 0 : slotMachine->GetLinkCoinValue(cell, ItemIndex()) / lineBet);
}

// --- the reels start

void LinkFeatureItem1039::ClearLandedSymbols() {
  addedSumLinkSymbolList.clear();
  moreSymbolIndexList.clear();
  addedMultiplierSymbolReelIndexList.clear();
  unlockSymbolIndexList.clear();
}

void LinkFeatureItem1039::SpinStart() {
  UpdateSpinOrderList();
  // Also drops the sum symbols listed while sticking at the start of the game, so that the first
  // respin does not take them for new ones.
  ClearLandedSymbols();
  HideParts(multiplierAreas);
  // Reset before the loop, because GetReelStopInterval sets it again when this respin has a long
  // spin. ShowLongSpinEffect then needs it for its position.
  fullPumpkinLongspinReelIndex = -1;
  for (int cell : SPIN_ORDERS)
    linkReelGroup->GetReelInfo(cell).stopIntervalDefault = GetReelStopInterval(cell);
  if (IsSingleFullPumpkinChance()) ShowLongSpinEffect();
  // Comes last, since ShowLongSpinEffect may still take cells out of the list.
  slotMachine->SetSpinReelIndexAt(ItemIndex(), spinOrderList);
}

// Taken cells before the last free one spin blank, so that the stops keep their rhythm.
void LinkFeatureItem1039::UpdateSpinOrderList() {
  // With cells 2, 7 and 8 taken, this removes 8 and 7 and stops at 6, so cell 2 still spins. On a
  // full board it runs down to 0 and leaves the list empty.
  for (int cell = SPIN_ORDERS.back(); cell >= 0 && IsSticky(cell); --cell)
    std::erase(spinOrderList, cell);
}

// In a long spin the eight taken cells get an interval of 0 and the single free one gets
// longSpinDuration, so the whole wait falls on the cell that decides.
float LinkFeatureItem1039::GetReelStopInterval(int cell) {
  if (!IsSingleFullPumpkinChance()) return cell == 0 ? firstStopInterval : eachStopInterval;
  if (IsSticky(cell)) return 0;
  fullPumpkinLongspinReelIndex = cell;
  return longSpinDuration;
}

// True with eight of nine cells taken on the single board. RemainCount has already been lowered
// for this respin, so the default threshold of 1 admits only a count of 0, the last spin.
bool LinkFeatureItem1039::IsSingleFullPumpkinChance() const {
  return !IsBonanaza && stickiedLinkIndexList.size() + 1 == SPIN_ORDERS.size() &&
         linkFeature->RemainCount < longSpinChanceThreshold;
}

void LinkFeatureItem1039::ShowLongSpinEffect() {
  // The long stop interval is already set by now, so without the optional effect the cell still
  // spins long, just without zoom or sound.
  if (!longSpinReelEffect) return;
  // Unlike UpdateSpinOrderList, this removes taken cells anywhere on the board, so only the free
  // one is left to spin.
  std::erase_if(spinOrderList, [this](int cell) { return IsSticky(cell); });
  Vec3 position = Reel(fullPumpkinLongspinReelIndex)->object->Position();
  longSpinEffect = longSpinEffectPool.Get();
  longSpinEffect->object->SetPosition(position);
  slotMachine->zoomInOut->ZoomIn(position, 0.75f);
  Play(sfxLongSpin);
}

void LinkFeatureItem1039::HideLongSpinEffect() {
  // Emptying the member while handing its effect to the routine means that the slowdown of a
  // further reel finds nothing, and the effect goes back to the pool just once.
  if (longSpinEffect) StartRoutine(FadeLongSpinEffect(std::exchange(longSpinEffect, {})));
}

Routine LinkFeatureItem1039::FadeLongSpinEffect(Ref<ReelEffectElement> effect) {
  const BaseReel& last = *Reel(fullPumpkinLongspinReelIndex);  // has yet to land
  // The strip's stop index tells which symbol is coming while the reel still moves. Since the
  // other eight cells are taken, a link symbol there fills the board.
  bool fillsBoard =
      SlotMachine1039::IsLinkSymbolID(last.reelStrip.GetID(last.StopIndexOnReelStrip), true);
  effect->OnHideEffect(effect->object, longSpinHideDuration, fillsBoard);
  Stop(sfxLongSpin);
  co_await Seconds(longSpinHideDuration);
  longSpinEffectPool.Return(effect);
}

void LinkFeatureItem1039::SpinPreStop() {
  if (slotMachine->Info->IsReelChanged) FeedToReelStrip();
}

// --- the reels land

void LinkFeatureItem1039::OnLinkReelStateStartHandler(int cell, ReelState state,
                                                      Ref<BaseReel> reel) {
  // The sound and the fading belong to the slowdown; the symbol is examined only at the bounce,
  // when it is in place.
  if (state == ReelState::Slowdown) {
    HideLongSpinEffect();
    PlayReelStopSound(cell);
  } else if (state == ReelState::Bounce) {
    OnLanded(cell, *reel);
    // Must follow OnLanded, which may just have stuck the ninth symbol and so changes what
    // IsFullPumpkin answers. Without a long spin the index is -1 and matches no cell.
    if (cell == fullPumpkinLongspinReelIndex) slotMachine->zoomInOut->ZoomOut(IsFullPumpkin());
  }
}

// A cell counts as one kind at most, and a taken cell fails all four tests. The multiplier and
// extra-spin tests also change the symbol's look when they succeed, so they should be asked once
// per landing.
void LinkFeatureItem1039::OnLanded(int cell, const BaseReel& reel) {
  if (DetectLinkSymbol(cell, reel)) {
    StickyLinkSymbol(cell, false);
  } else if (DetectMultiplierSymbol(cell)) {
    addedMultiplierSymbolReelIndexList.push_back(cell);
    Play(linkFeature->sfxAppearSpecial);
  } else if (DetectMoreSpinSymbol(cell)) {
    moreSymbolIndexList.push_back(cell);
    Play(linkFeature->sfxAppearSpecial);
  } else if (DetectUnlockSymbol(cell)) {
    AppearUnlockSymbol(cell);
    Play(linkFeature->sfxAppearUnlock);
  }
}

void LinkFeatureItem1039::PlayReelStopSound(int cell) {
  if (!IsSticky(cell)) linkFeature->PlayReelStopSound(cell, ItemIndex());
}

bool LinkFeatureItem1039::DetectLinkSymbol(int cell, const BaseReel& reel) const {
  return !IsSticky(cell) && LinkSymbol1039::Of(reel.GetMainSymbol(0));
}

// The kind is a pointer to one of Symbol's flags, so a single method serves both multipliers and
// extra spins.
bool LinkFeatureItem1039::AppearIf(int cell, bool Symbol::* kind) {
  if (IsSticky(cell) || !((*ReelSymbol(cell)).*kind)) return false;
  ReelSymbol(cell)->SetVisual(Look::Etc1, 0);
  return true;
}

bool LinkFeatureItem1039::DetectUnlockSymbol(int cell) const {
  Ref<Symbol> symbol = ReelSymbol(cell);
  // When every board is open a key is not recorded at all, so it brings neither its sound nor an
  // unlocking step.
  return linkFeature->HasNextLockedLinkItem() && !IsSticky(cell) && !symbol->isLink &&
         symbol->id == SlotMachine1039::SYMBOL_UNLOCK;
}

void LinkFeatureItem1039::AppearUnlockSymbol(int cell) {
  ReelSymbol(cell)->GetComponent<UnlockSymbol1039>()->Appear();
  unlockSymbolIndexList.push_back(cell);
}

// Moves a link symbol out of its reel so that it stays while later respins go on, and records its
// cell. At the start of a game it goes straight to its loop; after a respin it appears with a
// sound.
void LinkFeatureItem1039::StickyLinkSymbol(int cell, bool atStart) {
  Ref<BaseReel> reel = Reel(cell);
  if (!DetectLinkSymbol(cell, *reel)) return;
  Ref<LinkSymbol1039> link = slotMachine->StickLinkSymbol(
      *reel, GetAdditionalSortingOrder(cell), IsLocked ? unlockContainer : stickyContainer);
  // Blanks what the reel holds now; the converter set at the end does the same for ids that it
  // takes up later.
  for (int buffer : {0, 2}) reel->ChangeSymbol(buffer, SlotMachine1039::SYMBOL_NULL);
  if (atStart) {
    link->Loop();
  } else {
    link->Appear();
    // The stuck symbol follows the reel's own symbol through the bounce until SpinEnd stops it, at
    // half the factor on the small boards.
    link->SyncYpos(ReelSymbol(cell)->object, IsBonanaza ? 0.5f : 1);
    Play(AppearSound(*link));
  }
  link->symbol->UnlockVisual();
  stickiedLinkIndexList.push_back(cell);
  if (link->linkType == LinkSymbol1039::LinkType::Sum) addedSumLinkSymbolList.push_back(link);
  // From here the reel gives blanks whatever its strip holds, so nothing shows beneath the stuck
  // symbol. ReadyToResut lifts this again.
  reel->SetIDConverter(&NullSymbolConverter);
}

std::string LinkFeatureItem1039::NullSymbolConverter(BaseReel&, const std::string&) {
  return std::string(SlotMachine1039::SYMBOL_NULL);
}

Ref<SoundPlayer> LinkFeatureItem1039::AppearSound(const LinkSymbol1039& link) const {
  // An index of 0 or more means that eight cells were taken when this respin began, so the link
  // symbol landing now completes the board. That outranks the symbol's own kind.
  if (fullPumpkinLongspinReelIndex >= 0) return linkFeature->sfxAppearFull;
  if (link.IsJackpot()) return linkFeature->sfxAppearJackpotLink;
  return link.linkType == LinkSymbol1039::LinkType::Sum ? linkFeature->sfxAppearSpecial
                                                        : linkFeature->sfxAppearLink;
}

void LinkFeatureItem1039::StopSyncLinkSymbols() {
  // Each listed cell holds a link symbol, so the result needs no test. Keep the list and the
  // sticky symbols in step.
  for (int cell : stickiedLinkIndexList) LinkSymbolAt(cell)->StopSyncYpos();
}

// --- the end of a game

void LinkFeatureItem1039::ReadyToResut() {
  // The symbols are told about the full board before the flag is cleared below.
  if (!IsLocked)
    for (int cell : stickiedLinkIndexList) LinkSymbolAt(cell)->ReadyCollect(fullPumpkinMarked);
  for (int cell : SPIN_ORDERS) Reel(cell)->ClearIDConverter();
  if (fullPumpkinMarked && fullPumpkinMark && fullPumpkinMark->object->IsActiveSelf()) {
    fullPumpkinMark->SetTrigger(ANIM_OFF);
    // The cells are still stuck, so IsFullPumpkin can answer true again from here on.
    // LinkRespinEnd must empty the list before another game asks.
    fullPumpkinMarked = false;
  }
}

// By the answer: the symbols of the last respin have yet to land.
Ref<LinkSymbol1039> LinkFeatureItem1039::DealtLinkSymbol(int cell) const {
  const std::vector<int>& syms = slotMachine->Info->GetSymsAt(ItemIndex());
  if (cell >= std::ssize(syms)) return {};
  const std::vector<SymbolPoolInfo>& known = Reel(cell)->symbolPool->symbolPoolInfoList;
  // The answer gives numbers while the pool knows its symbols by text, so a 12 is looked up as
  // "12". What comes back is the pool's reference object and not a symbol on the reel, so it
  // should only be read.
  auto dealt = std::ranges::find(known, std::to_string(syms[cell]), &SymbolPoolInfo::id);
  return dealt == known.end() ? Ref<LinkSymbol1039>() : LinkSymbol1039::Of(dealt->referenceObject);
}

bool LinkFeatureItem1039::CacheLinkJackpotCoins() {
  bool isRaised = false;
  for (int cell : SPIN_ORDERS) {
    Ref<LinkSymbol1039> link = IsSticky(cell) ? LinkSymbolAt(cell) : DealtLinkSymbol(cell);
    if (!link || !link->IsJackpot()) continue;
    int64_t coin = slotMachine->GetLinkCoinValue(cell, ItemIndex());
    // The cache only ever rises: with 500 cached, a coin value of 700 replaces it, while 500 or
    // less changes nothing. Of two jackpots of the same grade the larger one therefore stays.
    if (slotMachine->GetLinkJackpotCoin(link->JackpotGrade()) >= coin) continue;
    slotMachine->SetLinkJackpotCoin(link->JackpotGrade(), coin);
    isRaised = true;
  }
  return isRaised;
}

void LinkFeatureItem1039::LinkRespinEnd() {
  fullPumpkinMarked = false;
  SetShown(fullPumpkinAnimation, false);
  SetShown(fullPumpkinMark, false);
  ClearLandedSymbols();
  linkReelGroup->SetEnabled(true);
  ClearStickyLinkSymbols();
  linkReelGroup->object->SetActive(false);
  // LinkRespinStart of the feature only locks boards and opens none, so a flag left set here would
  // carry over into the next game.
  IsLocked = false;
  SetShown(unlockCover, false);
}

void LinkFeatureItem1039::ClearStickyLinkSymbols() {
  // The list is emptied before the loop and its old content walked. The sorting order is reset
  // first, as LinkSymbolAt can no longer find the symbol once it has been removed from the reel.
  for (int cell : std::exchange(stickiedLinkIndexList, {})) {
    LinkSymbolAt(cell)->symbol->SetAdditionalSortingOrder(0);
    Reel(cell)->RemoveAllStickySymbols();
  }
}

// --- in words

std::string LinkFeatureItem1039::CellInWords(int cell) const {
  // A taken cell can be told even while its reel moves. A free one has nothing settled yet, and
  // without symbols ReelSymbol would have nothing to give.
  if (!IsSticky(cell) && (Reel(cell)->IsBusy() || Reel(cell)->symbols.empty())) return "~";
  if (Ref<LinkSymbol1039> link = LinkSymbolAt(cell)) {
    if (link->IsJackpot()) return std::string(LinkSymbol1039::JackpotName(link->JackpotGrade()));
    bool isSum = link->linkType == LinkSymbol1039::LinkType::Sum;
    return (isSum ? "sum:" : "") + StringUtils::ToGeneralKMB(link->GetDP());
  }
  Ref<Symbol> symbol = ReelSymbol(cell);
  if (auto multiplier = symbol->GetComponent<MultiplierSymbol1039>())
    return Format("x{0}", multiplier->multiplierValue);
  if (symbol->isBonus) return "+1 spin";
  return symbol->id == SlotMachine1039::SYMBOL_UNLOCK ? "key" : ".";
}

void LinkFeatureItem1039::Describe(Description& out) {
  out.HideChildren();
  // The children are hidden before this return, so an inactive board adds nothing to the
  // description.
  if (!linkReelGroup->object->IsActive()) return;
  out.Line(IsBonanaza ? Format("Board {0}", ItemIndex() + 1) : "Link board");
  if (IsLocked) out.Add("locked");
  if (fullPumpkinMarked) out.Add("full: values doubled");
  Description::Rows rows(kSide);
  // Cells come in rising order, so each row fills from left to right: cell 5 goes to row 5 / 3 = 1
  // as its third entry.
  for (int cell : SPIN_ORDERS) rows[cell / kSide].push_back(CellInWords(cell));
  out.Grid(rows);
}

}  // namespace slots::s1039
