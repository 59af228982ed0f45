/*
 * Collects the special cells of a spin and later plays them as a timed sequence on the reels. The
 * save methods fill lists and raise isShowEvent_; the matching show routine locks the spin button,
 * starts the animations, waits between steps and lowers the flag. Attached symbols and wilds are
 * thrown or changed cell by cell, while block wilds cover a whole reel with a copy of one
 * animator. Saving has to come before showing, as the routines play what the lists hold.
 */
#include "slots/legacy/features/attach_events.h"

#include "engine/content/word_table.h"
#include "engine/ui/description.h"
#include "slots/legacy/host/animator_director.h"
#include "slots/legacy/hub/hub.h"
#include "slots/legacy/reels/reel_manager.h"

namespace client::legacy {

FIELDS(SlotMachineThrowingEvent)
METHODS(SlotMachineThrowingEvent, OnChangeSymbolEvent, OnChangeWildEvent, OnChangeStickyEvent,
        OnChangeMultiplierEvent)
FIELDS(SlotMachineAttachSymbolEvent)
FIELDS(SlotMachineAttachWildEvent)
FIELDS(SlotMachineBlockWildEvent)

// --- throwing -----------------------------------------------------------------------------------

void SlotMachineThrowingEvent::OnChangeSymbolEvent(float index) {
  zqDebug::LogError(Format("ChangeSymbolEvent::{0}", index));
}
void SlotMachineThrowingEvent::OnChangeWildEvent(float index) {
  zqDebug::LogError(Format("OnChangeWildEvent::{0}", index));
}
void SlotMachineThrowingEvent::OnChangeStickyEvent(float index) {
  zqDebug::LogError(Format("ChangeStickyEvent::{0}", index));
}
void SlotMachineThrowingEvent::OnChangeMultiplierEvent(float index) {
  zqDebug::LogError(Format("ChangeMultiplierEvent::{0}", index));
}

Routine SlotMachineThrowingEvent::OnThrowing(int row, int col, float delay) {
  // Both coordinates are set before the wait. The delay alone decides when the caller goes on, not
  // the end of an animation.
  Hub().slotMachineAnimatorDirector->SlotMachineSetInteger("row", row);
  Hub().slotMachineAnimatorDirector->SlotMachineSetInteger("col", col);
  co_await Seconds(delay);
}

void SlotMachineThrowingEvent::LandWild(float index) {
  // A value that yields no cell leaves the reels untouched.
  if (std::optional<Cell> cell = Cell::OfClipValue(index))
    LaySymbol(CurrentReels(), *cell, WildSymbol());
}

// --- attached symbols ---------------------------------------------------------------------------

void SlotMachineAttachSymbolEvent::OnCreated() {
  // The child's transform serves as a settings table: its position holds the three delays, and any
  // rotation about x selects changing in place over throwing. Without the child the fields keep
  // their values.
  Ref<SceneObject> delays = object->Find("Delay");
  if (!delays) return;
  startDelay = delays->LocalPosition().x;
  intervalDelay = delays->LocalPosition().y;
  waitDelay = delays->LocalPosition().z;
  IsNotThrowing = Quaternion::Euler(delays->Angles()).x != 0;
}

void SlotMachineAttachSymbolEvent::SaveAttachSymbol(int reelIndex, int lineIndex, int symbolValue) {
  symbolKeyList.push_back({{reelIndex, lineIndex}, symbolValue});
  isShowEvent_ = true;
}

void SlotMachineAttachSymbolEvent::OnSaveSpecialSymbol(int reelIndex, int lineIndex,
                                                       int eventValue) {
  // A TOP_SYMBOL comes alive at once. Other values wait in the list until OnShowSpecialSymbol
  // starts them together.
  if (eventValue == SlotGameEvent::TOP_SYMBOL)
    OnShowSpecialSymbolAnimation({reelIndex, lineIndex});
  else
    specialSymbolKeyList.push_back({reelIndex, lineIndex});
  isShowEvent_ = true;
}

void SlotMachineAttachSymbolEvent::OnShowSpecialSymbolAnimation(Cell cell) {
  // The view is kept so that OnEndPlayAnimation can switch "play" off on exactly those that were
  // started.
  reelSpriteList.emplace_back(CellOf(CurrentReels(), cell).symbol)->SetBool("play", true);
}

Routine SlotMachineAttachSymbolEvent::OnShowAttachSymbolEvent() {
  LockSpinButton();
  co_await OnShowSpecialSymbol();
  const bool isFree = Hub().IsFreeGame;
  // Free games take the shorter path: 1 second, the symbols stop, then 0.5 more, so throwing
  // begins after 1.5 seconds instead of 3. In the main game the symbols are not told to stop.
  Hub().slotMachineAnimatorDirector->SlotMachineSetInteger("show_mystery", isFree ? 2 : 1);
  co_await Seconds(isFree ? 1 : 3);
  if (isFree) {
    OnEndPlayAnimation();
    co_await Seconds(0.5);
  }
  co_await OnShowWildThrowing();
  isShowEvent_ = false;
  // The lists can go only now, as the throwing loop reads them and Describe reports from them.
  OnRemoveAttackWild();
  co_await NextFrame();
}

Routine SlotMachineAttachSymbolEvent::OnShowSpecialSymbol() {
  // Symbols already started while saving are not in this list, so they add no extra second.
  if (specialSymbolKeyList.empty()) co_return;
  for (Cell cell : specialSymbolKeyList) OnShowSpecialSymbolAnimation(cell);
  co_await Seconds(1);
}

void SlotMachineAttachSymbolEvent::OnEndPlayAnimation() {
  for (const Ref<SymbolSprite>& view : reelSpriteList) view->SetBool("play", false);
}

Routine SlotMachineAttachSymbolEvent::OnShowWildThrowing() {
  co_await Seconds(startDelay);
  while (thrown_ < symbolKeyList.size()) {
    // The counter moves on before the wait, so Describe already includes the entry in progress.
    // The entry is copied and the size is read anew on each pass, so an entry saved during a wait
    // is still played in this round.
    const auto [cell, symbol] = symbolKeyList[thrown_++];
    // Throwing passes on the cell but not the saved symbol, which is why Describe calls each
    // thrown entry a wild.
    co_await (IsNotThrowing ? ChangeSymbol(cell, symbol) : ThrowAt(cell));
  }
  co_await Seconds(waitDelay);
}

Routine SlotMachineAttachSymbolEvent::ChangeSymbol(Cell cell, int symbol) {
  CellOf(CurrentReels(), cell).symbol->SetTrigger("Change");
  // The saved value kWild is a marker, replaced by whatever WildSymbol() returns; other values are
  // laid as they are.
  LaySymbol(CurrentReels(), cell, symbol == kWild ? WildSymbol() : symbol);
  co_await NextFrame();
}

void SlotMachineAttachSymbolEvent::OnRemoveAttackWild() {
  symbolKeyList.clear();
  specialSymbolKeyList.clear();
  reelSpriteList.clear();
  // The counter must be reset along with the list. Left at 3, it would skip the first three
  // entries of the next round and let Describe reach past the end of a shorter list.
  thrown_ = 0;
}

void SlotMachineAttachSymbolEvent::Describe(Description& out) {
  if (!reelSpriteList.empty()) out.Line("A special symbol comes alive");
  // Only entries whose turn has come are told: with five saved and thrown_ at 2, the first two.
  for (const auto& [cell, symbol] : std::span(symbolKeyList).first(thrown_))
    out.Line(symbol == kWild || !IsNotThrowing
                 ? Say("A wild lands on {0}", Say(cell.InWords()))
                 : Say("Symbol {0} lands on {1}", symbol, Say(cell.InWords())));
}

// --- attached wilds -----------------------------------------------------------------------------

void SlotMachineAttachWildEvent::OnSaveAttachWild(int reelIndex, int lineIndex) {
  zqDebug::Log(Format("OnSaveAttachWild::reelIndex::{0}::lineIndex::{1}", reelIndex, lineIndex));
  wildKeyList.push_back({reelIndex, lineIndex});
  isShowEvent_ = true;
}

void SlotMachineAttachWildEvent::OnSaveSpecialWild(int reelIndex, int lineIndex) {
  zqDebug::Log(Format("OnSaveSpecialWild::reelIndex::{0}::lineIndex::{1}", reelIndex, lineIndex));
  specialWildKeyList.push_back({reelIndex, lineIndex});
  isShowEvent_ = true;
}

Routine SlotMachineAttachWildEvent::OnShowAttachWildEvent() {
  LockSpinButton();
  co_await OnShowSpecialWild();
  // The trigger comes after the special wilds have had their second and before the first throw.
  Hub().slotMachineAnimatorDirector->SlotMachineSetTrigger("wild_start");
  co_await OnShowWildThrowing();
  isShowEvent_ = false;
  wildKeyList.clear();
  specialWildKeyList.clear();
  co_await NextFrame();
}

Routine SlotMachineAttachWildEvent::OnShowSpecialWild() {
  if (specialWildKeyList.empty()) co_return;
  for (Cell cell : specialWildKeyList) CellOf(CurrentReels(), cell).symbol->SetTrigger("gold_play");
  co_await Seconds(1);
}

Routine SlotMachineAttachWildEvent::OnShowWildThrowing() {
  co_await Seconds(startDelay);
  // The loop walks a copy, as a wild saved during a wait could move the list's storage and break
  // the iteration.
  for (Cell cell : std::vector(wildKeyList)) co_await ThrowAt(cell);
  co_await Seconds(waitDelay);
}

// --- block wilds --------------------------------------------------------------------------------

void SlotMachineBlockWildEvent::OnCreated() {
  if (Ref<SceneObject> delays = object->Find("Delay")) showTime = delays->LocalPosition().x;
}

void SlotMachineBlockWildEvent::OnInitBlockWild() {
  // The original stays hidden as a template, and OnShowBlockWild activates its copies one by one.
  // The length of its first clip becomes the wait after the last of them.
  blockWildAnimator->object->SetActive(false);
  if (auto clips = blockWildAnimator->Clips(); !clips.empty())
    showDelayTime = static_cast<float>(clips[0]->length);
}

void SlotMachineBlockWildEvent::OnSaveAttachBlockWild(int reelIndex, int) {
  // One block covers the whole reel, so the line is ignored and further wilds on the same reel add
  // nothing.
  if (std::ranges::count(savedReels_, reelIndex) > 0) return;
  zqDebug::Log(Format("SaveAttachBlockWild::reelIndex::{0}", reelIndex));
  savedReels_.push_back(reelIndex);
  isShowEvent_ = true;
}

Routine SlotMachineBlockWildEvent::OnShowBlockWildEvent() {
  LockSpinButton();
  // The copies must exist before OnShowBlockWild looks them up by reel.
  OnCreateBlockWild();
  Hub().slotMachineAnimatorDirector->SlotMachineSetInteger("show_mystery", 1);
  co_await OnShowBlockWild(showTime);
  co_await Seconds(showDelayTime);
  isShowEvent_ = false;
}

void SlotMachineBlockWildEvent::OnCreateBlockWild() {
  blockWildDic.clear();
  for (int reel : savedReels_) {
    // The first reel gets no block: of five reels, only indexes 1 to 4 pass.
    if (reel < 1 || reel >= CurrentReels().ReelCount()) continue;
    ReelSprite& top = CellOf(CurrentReels(), {reel, 0});
    Ref<Animator> block = blockWildDic[reel] = Instantiate(blockWildAnimator);
    // The block takes only its x from the reel's top cell; y and z are 0.
    block->object->SetPosition({top.symbol->GetPosition().x, 0, 0});
    top.AddChild(block->object, false);
  }
}

Routine SlotMachineBlockWildEvent::OnShowBlockWild(float delay) {
  co_await Seconds(startDelay);
  // The saved reels are taken out before the first block shows, so one saved during a wait belongs
  // to the next round.
  for (int reel : std::exchange(savedReels_, {})) {
    Ref<Animator> block = blockWildDic[reel];
    // A reel that was given no block yields null here and costs no delay: for reels 0, 2 and 3,
    // only the last two wait.
    if (!block) continue;
    block->object->SetActive(true);
    block->SetTrigger(Hub().IsFreeGame ? "show_free" : "show_main");
    co_await Seconds(delay);
  }
}

void SlotMachineBlockWildEvent::OnRestoreBlockWild() {
  // Rebuilds the saved reels from the current result, then plays the usual sequence if there is
  // anything to show.
  for (auto [cell, value] : EventsOf(Hub().Result().WinReelInfo, SlotGameEvent::AttachWild))
    if (value == SlotGameEvent::BLOCK_WILD) OnSaveAttachBlockWild(cell.reel, cell.line);
  if (isShowEvent_) StartRoutine(OnShowBlockWildEvent());
}

void SlotMachineBlockWildEvent::Describe(Description& out) {
  for (const auto& [reel, block] : blockWildDic)
    if (block && block->IsActive()) out.Line(Format("Reel {0} is all wild", reel + 1));
}

}  // namespace client::legacy
