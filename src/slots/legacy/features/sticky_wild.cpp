/*
 * Keeps wilds in place over the reels from spin to spin, in one form for newer machines and one
 * for older. The newer form holds an animator per cell whose active flag means that a wild is
 * there, with a short list of those still to be introduced. The older form holds a symbol view per
 * cell and a set of the marked ones. In both, the overlays have to be built before a cell can be
 * saved, and saving comes before showing.
 */
#include "slots/legacy/features/sticky_wild.h"

#include "engine/content/word_table.h"
#include "engine/ui/description.h"
#include "slots/legacy/hub/hub.h"
#include "slots/legacy/reels/reel_manager.h"

namespace client::legacy {

FIELDS(SlotMachineStickyWildEvent)
FIELDS(StickyWildReelEvent, stickySymbol, StickyShowDelay)
FIELDS(StickyWildReelStopReelEvent, defaultDelay)

// --- the newer machines -------------------------------------------------------------------------

void SlotMachineStickyWild::ChangeWildSymbol() const { LaySymbol(FreeReels(), cell, WildSymbol()); }

void SlotMachineStickyWildEvent::OnCreated() {
  Ref<SceneObject> times = object->Find("StickyDelay");
  if (!times) return zqDebug::LogError("StickyDelay is null");
  // The child's position carries three times in seconds: between wilds, after the last one, and
  // for the fade.
  showTime = times->LocalPosition().x;
  showDelayTime = times->LocalPosition().y;
  hideTime = times->LocalPosition().z;
}

void SlotMachineStickyWildEvent::InitSticky() {
  if (stickyWildDic.empty()) CreateSticky();
}

void SlotMachineStickyWildEvent::CreateSticky() {
  for (const auto& [cell, overlay] : CloneOverCells(stickyAnimator, object))
    stickyWildDic[cell] = {overlay, cell};
  // The free games may be about to begin, with the main reels still current.
  CurrentReels().slotMachineStickyWildEvent = FreeReels().slotMachineStickyWildEvent = this;
}

void SlotMachineStickyWildEvent::SaveSticky(int reelIndex, int lineIndex, int eventValue) {
  // The first reel has no overlays, so a sticky wild reported there ends here.
  auto found = stickyWildDic.find({reelIndex, lineIndex});
  if (found == stickyWildDic.end()) return;
  SlotMachineStickyWild& wild = found->second;
  wild.Count = SlotGameEvent::GetStickyWildCount(eventValue);
  zqDebug::Log(Format("SaveSticky::reelIndex::{0}::lineIndex::{1}::eventValue::{2}::Count::{3}",
                      reelIndex, lineIndex, eventValue, wild.Count));
  // An overlay that is being hidden gives way to the new wild.
  if (RoutineHandle& hiding = hiding_[wild.cell]; hiding.IsRunning()) {
    // Without the stop, the old timer would fire later and switch off the wild that has just been
    // saved. Hiding it at once also makes it inactive, so that it is listed below as new.
    hiding.Stop();
    wild.Hide();
  }
  // A wild that is already up only gets its new Count; it isn't introduced again.
  if (wild.IsActive()) return;
  wild.Show();
  showStickySymbolKeyList.push_back(wild.cell);
}

Routine SlotMachineStickyWildEvent::ShowStickyEvent() {
  LockSpinButton();
  co_await ShowSticky(SHOW, showTime);
  co_await Seconds(showDelayTime);
  // The wilds stay active; the list only names those that still have to be introduced, so
  // IsShowEvent-style checks don't need it for wilds already shown.
  showStickySymbolKeyList.clear();
}

Routine SlotMachineStickyWildEvent::ShowSticky(STICKY_EVENT sticky, float delay) {
  // A copy, because saving during a wait would add to the list being walked.
  for (Cell cell : std::vector(showStickySymbolKeyList)) {
    stickyWildDic.at(cell).StickyAnimator->SetInteger("sticky", sticky);
    co_await Seconds(delay);
  }
}

Routine SlotMachineStickyWildEvent::HideStickyEvent() {
  for (auto& [cell, wild] : stickyWildDic) {
    if (!wild.IsActive() || wild.IsSurvive()) continue;
    wild.Count = 0;
    // The cell below becomes a wild before the overlay fades, so the old symbol doesn't show
    // through.
    wild.ChangeWildSymbol();
    wild.StickyAnimator->SetInteger("sticky", HIDE);
    // The handle is kept so that SaveSticky can cancel this fade.
    hiding_[cell] = HideSticky(cell);
  }
  co_return;
}

RoutineHandle SlotMachineStickyWildEvent::HideSticky(Cell cell) {
  return After(hideTime, [this, cell] { stickyWildDic.at(cell).Hide(); });
}

void SlotMachineStickyWildEvent::AllHideStickyEvent() {
  for (auto& [cell, wild] : stickyWildDic) {
    if (!wild.IsActive()) continue;
    wild.Count = 0;
    wild.ChangeWildSymbol();
    wild.Hide();
  }
}

// The restored spin is played again, and brings its own new wilds.
void SlotMachineStickyWildEvent::RestoreSticky() {
  InitSticky();
  // Only wilds carried over from earlier spins are put back here.
  for (auto [cell, value] : EventsOf(Hub().Result().WinReelInfo, SlotGameEvent::StickyWild))
    if (!SlotGameEvent::IsNewStickyWild(value)) SaveSticky(cell.reel, cell.line, value);
  StartRoutine(ShowRestoreStickyEvent());
}

Routine SlotMachineStickyWildEvent::ShowRestoreStickyEvent() {
  // Uses its own animator state and no pause between wilds, so they all return together.
  co_await ShowSticky(RESTORE, 0);
  showStickySymbolKeyList.clear();
}

Ref<Animator> SlotMachineStickyWildEvent::ShownAt(Cell cell) const {
  auto found = stickyWildDic.find(cell);
  // An inactive overlay counts as no wild, so callers get nothing for it.
  if (found == stickyWildDic.end() || !found->second.IsActive()) return {};
  return found->second.StickyAnimator;
}

void SlotMachineStickyWildEvent::PlayAni(int reelIndex, int lineIndex) {
  if (Ref<Animator> overlay = ShownAt({reelIndex, lineIndex})) overlay->SetBool("play", true);
}

void SlotMachineStickyWildEvent::StopAni() {
  for (const auto& [cell, wild] : stickyWildDic)
    if (wild.IsActive()) wild.StickyAnimator->SetBool("play", false);
}

void SlotMachineStickyWildEvent::PlayPayBox(int reelIndex, int lineIndex, bool isPlay) {
  if (Ref<Animator> overlay = ShownAt({reelIndex, lineIndex}); overlay && overlay->GetBool("play"))
    overlay->SetBool("paybox", isPlay);
}

void SlotMachineStickyWildEvent::Describe(Description& out) {
  for (const auto& [cell, wild] : stickyWildDic) {
    // A fading overlay is still active but already gone for the player, hence the look at its
    // state.
    if (!wild.IsActive() || wild.StickyAnimator->GetInteger("sticky") == HIDE) continue;
    out.Line(Say("Sticky wild on {0}", Say(cell.InWords())) +
             (wild.Count > 0 ? Format(" ({0} left)", wild.Count) : ""));
  }
}

// --- the older machines -------------------------------------------------------------------------

void StickyWildReelEvent::Init(const SlotGameModel& model, Ref<ReelManager> reels) {
  // Clears the views of an earlier Init first, so it can be called again without doubling them.
  Destroy(model);
  parentStickyWild = SceneObject::Create("StickyWildParent", object);
  for (Cell cell : VisibleCells(*reels)) {
    Ref<SymbolSprite> view = SymbolManagerSprite::Instance().CreateSymbol(stickySymbol);
    view->SetParent(parentStickyWild);
    view->SetName(Format("Sticky_SpriteSymbolBase_{0}_{1}", cell.reel, cell.line));
    view->SetPosition(CellOf(*reels, cell).symbol->GetPosition());
    // A view is made for every visible cell, the first reel included, and waits hidden until its
    // cell is marked.
    view->object->SetActive(false);
    symbolSprite[cell] = view;
  }
}

void StickyWildReelEvent::Destroy(const SlotGameModel&) {
  stickyEnable.clear();
  symbolSprite.clear();
  // The views hang under this parent and go with it. The member is emptied first, so a second call
  // finds nothing to destroy.
  if (parentStickyWild) std::exchange(parentStickyWild, {})->Destroy();
}

bool StickyWildReelEvent::Mark(Cell cell) {
  // The order matters: a cell without a view is never inserted, so each marked cell can be looked
  // up in symbolSprite without failing. A cell marked before gives false.
  return symbolSprite.contains(cell) && stickyEnable.insert(cell).second;
}

void StickyWildReelEvent::SaveStickyWild(int reelIndex, int lineIndex, int eventType) {
  if (eventType == SlotGameEvent::None || !Mark({reelIndex, lineIndex})) return;
  PrizeEvent = true;
  // Adds up one delay per new wild, so three wilds at 0.5 seconds give 1.5, the time
  // ShowStickyWild needs to bring them in.
  StickyShowDelayAll += StickyShowDelay;
}

Routine StickyWildReelEvent::ShowStickyWild() {
  if (!PrizeEvent) co_return;
  LockSpinButton();
  std::vector<Cell> marked(stickyEnable.begin(), stickyEnable.end());
  // The set is ordered by reel, and the stable sort by line keeps that order within a row. Cells
  // (1, 1), (2, 0) and (3, 0) thus appear as (2, 0), (3, 0), (1, 1): row by row, from left to
  // right.
  std::ranges::stable_sort(marked, {}, &Cell::line);
  for (auto [reel, line] : marked) {
    // Wilds of earlier spins are already visible and take no time.
    if (Ref<SymbolSprite> view = StickySymbol(reel, line); !view || view->object->IsActive())
      continue;
    co_await Seconds(StickyShowDelay);
    Show(reel, line);
  }
}

void StickyWildReelEvent::Show(int reelIndex, int lineIndex) {
  Ref<SymbolSprite> view = StickySymbol(reelIndex, lineIndex);
  if (!view) return;
  view->object->SetActive(true);
  view->PlaySymbol(true, false);
}

void StickyWildReelEvent::RestoreShowStickyWild(int reelIndex, int lineIndex, int64_t eventSet) {
  // Shown at once, without touching PrizeEvent or the summed delay, so a restored wild doesn't
  // hold up the flow.
  if (SlotGameEvent::HasEvent(eventSet, SlotGameEvent::StickyWild) && Mark({reelIndex, lineIndex}))
    Show(reelIndex, lineIndex);
}

Ref<SymbolSprite> StickyWildReelEvent::StickySymbol(int reelIndex, int lineIndex) const {
  const Cell cell{reelIndex, lineIndex};
  return stickyEnable.contains(cell) ? symbolSprite.at(cell) : nullptr;
}

void StickyWildReelEvent::Describe(Description& out) {
  // The views are children too, and would otherwise be described a second time.
  out.HideChildren();
  for (Cell cell : stickyEnable)
    if (symbolSprite.at(cell)->object->IsActive())
      out.Line(Say("Sticky wild on {0}", Say(cell.InWords())));
}

Routine StickyWildReelStopReelEvent::Enter(Ref<SlotGameStateBase> state) {
  if (!state->game->IsFreeGame) co_return;
  // Holds the flow for as long as the new wilds take to appear, plus a margin.
  if (stickyWildReelEvent->PrizeEvent)
    co_await Seconds(stickyWildReelEvent->StickyShowDelayAll + defaultDelay);
  // Reset only after the wait, since ShowStickyWild reads the flag when it starts. Both are
  // cleared together, or the next spin would add to this one's delay.
  stickyWildReelEvent->PrizeEvent = false;
  stickyWildReelEvent->StickyShowDelayAll = 0;
}

}  // namespace client::legacy
