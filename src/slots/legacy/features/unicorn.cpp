/*
 * Gathers a spin's special symbols in one map per kind, keyed by cell, and plays them kind after
 * kind. The Save methods fill the maps; ShowSymbolEvent goes through them as a coroutine, hanging
 * animated copies on cells and waiting for a kind's map to become empty. The clips' end methods
 * empty the maps and lower isShowEvent_, which lets the coroutine go on. CreateEventSymbol has to
 * run before sticky wilds can be seen, and StopAni has to clear the maps before the next spin is
 * saved.
 */
#include "slots/legacy/features/unicorn.h"

#include "engine/content/word_table.h"
#include "engine/ui/description.h"
#include "engine/ui/text.h"
#include "slots/legacy/bonus/bonus_game.h"
#include "slots/legacy/design/animator_event.h"
#include "slots/legacy/host/animator_director.h"
#include "slots/legacy/hub/hub.h"
#include "slots/legacy/loading/machine_finder.h"
#include "slots/legacy/reels/reel_manager.h"

namespace client::legacy {

FIELDS(SlotMachineUnicornSymbolEvent)
METHODS(SlotMachineUnicornSymbolEvent, OnAttachSymbolShowEnd, OnAttachBigSymbolEventEnd,
        OnAttachBlockSymbolShowEnd, OnFreeTouchSymbolEventEnd, OnWinScoreEventEnd)
FIELDS(RavuvodIvurozFreeSymbolEvent)
METHODS(RavuvodIvurozFreeSymbolEvent, OnFreeTouchSymbolisTouch)

namespace {

using Unicorn = SlotMachineUnicornSymbolEvent;

constexpr int kBigSide = 3;
constexpr Cell kBigCorner{1, 0};
constexpr int kFirstPlainSymbol = 3;  // those below stay as they are under the big symbol
constexpr size_t kLeastFreeTouchSymbols = 3;

void ChangeCell(Cell cell, int symbol) {
  ReelSprite& shown = CellOf(CurrentReels(), cell);
  shown.ChangeReel(shown.StripIndex, symbol);
}

void HideCopy(const UnicornSymbolInfo& info) {
  if (info.animator) info.animator->object->SetActive(false);
}

}  // namespace

// Makes the views for reels 0 and 4 in advance; later they are just switched on and off. Their
// places are read from the cells now, so the reels have to stand first.
void Unicorn::CreateEventSymbol() {
  Ref<SceneObject> parent = SceneObject::Create("StickyWildParent", *object->GetScene());
  for (Cell cell : VisibleCells(CurrentReels())) {
    if (cell.reel != 0 && cell.reel != 4) continue;
    Ref<SymbolSprite> view = SymbolManagerSprite::Instance().CreateSymbol(WildSymbol());
    view->SetName("stickySymbol");
    view->SetParent(parent);
    view->SetPosition(CellOf(CurrentReels(), cell).symbol->GetPosition() + Vec3{0, 0, -200});
    view->object->SetActive(false);
    createStickySymbolEventList[cell] = view;
  }
}

// --- saving

void Unicorn::Save(Cells& list, Cell cell, int value) {
  // emplace leaves an existing entry alone, so one left over from an earlier spin would win over
  // the new one.
  list.emplace(cell, UnicornSymbolInfo{value});
  isShowEvent_ = true;
}

void Unicorn::SaveSticky(int reelIndex, int lineIndex, int value) {
  Save(stickySymbolEventList, {reelIndex, lineIndex}, value);
  zqDebug::Log("SaveSticky :" + Cell{reelIndex, lineIndex}.Key());
}
void Unicorn::SaveFreeTouchSymbol(int reelIndex, int lineIndex, int value) {
  Save(freeTouchSymbolEventList, {reelIndex, lineIndex}, value);
  zqDebug::Log("SaveFreeTouchSymbol :" + Cell{reelIndex, lineIndex}.Key());
}
void Unicorn::SaveAttachBlockSymbol(int reelIndex, int lineIndex, int value) {
  Save(attachBlockSymbolEventList, {reelIndex, lineIndex}, value);
  zqDebug::Log("SaveAttachBlockSymbol :" + Cell{reelIndex, lineIndex}.Key());
}

void Unicorn::SaveAttachSymbol(int reelIndex, int lineIndex, int value) {
  Save(attachSymbolEventList, {reelIndex, lineIndex}, value);
  if (reelIndex >= 1 && reelIndex <= kBigSide && lineIndex < kBigSide)
    bigSymbol.insert({reelIndex, lineIndex});
  // bigSymbol is a set, so a cell reported twice counts once. With nine different cells in it, the
  // attached symbols saved so far, those outside the middle included, go over to the big one.
  if (bigSymbol.size() < kBigSide * kBigSide) return;
  attachBigSymbolEventList.merge(attachSymbolEventList);
  attachSymbolEventList.clear();
}

// --- showing

void Unicorn::EndUnlessPending() {
  // Sticky wilds are left out, as they are just switched on and no clip reports their end.
  if (attachSymbolEventList.empty() && freeTouchSymbolEventList.empty() &&
      attachBigSymbolEventList.empty() && attachBlockSymbolEventList.empty())
    isShowEvent_ = false;
}

// FreeGameEnd hides the earlier sticky wilds before those of this spin are shown. The second
// EndUnlessPending is for a list dropped without a clip: with just two free-touch symbols saved,
// the first call leaves isShowEvent_ up, CheckFreeSymbolEvent clears the two, and without the
// second call the last wait would not end.
Routine Unicorn::ShowSymbolEvent() {
  EndUnlessPending();
  FreeGameEnd();
  LockSpinButton();
  co_await CheckStickSymbolEvent();
  co_await CheckAttachSymbolEvent();
  co_await CheckAttachBlockSymbolEvent();
  co_await CheckFreeSymbolEvent();
  CheckAttachBigSymbolEvent();
  EndUnlessPending();
  co_await While([this] { return isShowEvent_; });
}

// The copy loses its tag and its own event component at once, so that a search by tag finds the
// original and not a copy.
Animator& Unicorn::HangCopy(Cell cell, UnicornSymbolInfo& info) {
  Ref<SceneObject> copy = Instantiate(object);
  copy->name = "EventSymbol(Clone)";
  if (Ref<FinderID> tag = copy->GetComponent<FinderID>()) tag->DestroyNow();
  copy->GetComponent<Unicorn>()->DestroyNow();
  CellOf(CurrentReels(), cell).AddChild(copy, true);
  info.animator = copy->GetComponent<Animator>();
  return *info.animator;
}

Routine Unicorn::CheckStickSymbolEvent() {
  if (stickySymbolEventList.empty()) co_return;
  // Goes by the views, so a sticky event on reels 1 to 3, which have none, is passed over.
  for (const auto& [cell, view] : createStickySymbolEventList)
    if (stickySymbolEventList.contains(cell)) view->object->SetActive(true);
  co_await NextFrame();
}

Routine Unicorn::CheckAttachSymbolEvent() {
  for (auto& [cell, info] : attachSymbolEventList)
    HangCopy(cell, info).SetTrigger("ShowAttachSymbol");
  // The first clip to end empties the whole list, so this waits for one report, not for one from
  // each copy.
  co_await Until([this] { return attachSymbolEventList.empty(); });
}

// One copy for each reel, on its first cell, as high as the reel has cells.
Routine Unicorn::CheckAttachBlockSymbolEvent() {
  // Needs the map ordered by reel, then by line. With events on (1,0), (1,1), (1,2) and (3,1),
  // lower_bound of (2,0) gives (3,1): one copy hangs on (1,0) with height 3, the next on (3,1)
  // with height 1.
  Cells& blocks = attachBlockSymbolEventList;
  for (auto first = blocks.begin(); first != blocks.end();) {
    auto& [cell, info] = *first;
    const auto next = blocks.lower_bound({cell.reel + 1, 0});
    HangCopy(cell, info)
        .SetInteger(Format("ShowAttachBlockSymbol_{0}", CellOf(CurrentReels(), cell).SymbolIndex),
                    std::distance(first, next));
    first = next;
  }
  for (const auto& [cell, info] : attachBigSymbolEventList) blocks.erase(cell);
  co_await Until([this] { return attachBlockSymbolEventList.empty(); });
}

Routine Unicorn::CheckFreeSymbolEvent() {
  if (freeTouchSymbolEventList.size() < kLeastFreeTouchSymbols) freeTouchSymbolEventList.clear();
  for (auto& [cell, info] : freeTouchSymbolEventList) {
    Animator& copy = HangCopy(cell, info);
    copy.object->AddComponent<RavuvodIvurozFreeSymbolEvent>()->cell = cell;
    copy.SetTrigger("changeFreeTouchSymbol");
  }
  co_await Until([this] { return freeTouchSymbolEventList.empty(); });
}

// The corner's value stands for the whole big symbol. at() relies on the list being filled only
// once the middle is complete, so bigSymbol has to start each spin empty. The wait for the clip is
// the last step of ShowSymbolEvent.
void Unicorn::CheckAttachBigSymbolEvent() {
  if (attachBigSymbolEventList.empty()) return;
  isShowEvent_ = true;  // the end of a kind before it has cleared that
  UnicornSymbolInfo& info = attachBigSymbolEventList.at(kBigCorner);
  HangCopy(kBigCorner, info)
      .SetInteger("ShowAttachBigSymbol", info.symbolValue < kFirstPlainSymbol ? 0 : 3);
}

// --- the ends of the clips

void Unicorn::OnAttachSymbolShowEnd() {
  // exchange empties the list before the cells change, so a second copy's report finds no cells
  // left.
  for (const auto& [cell, info] : std::exchange(attachSymbolEventList, {})) {
    HideCopy(info);
    ChangeCell(cell, info.symbolValue);
  }
  isShowEvent_ = false;
}

void Unicorn::OnAttachBigSymbolEventEnd() {
  for (const auto& [cell, info] : std::exchange(attachBigSymbolEventList, {}))
    if (info.symbolValue >= kFirstPlainSymbol) ChangeCell(cell, info.symbolValue);
  isShowEvent_ = false;
}

void Unicorn::OnAttachBlockSymbolShowEnd() {
  attachBlockSymbolEventList.clear();
  zqDebug::Log("OnAttachBlockSymbolShowEnd");
  isShowEvent_ = false;
}

// Shows the total and credits the part that the lines don't: with a total of 500 and 200 for the
// lines, 300 are added now. Without a win no WinScore clip starts, so Invoke calls
// OnWinScoreEventEnd instead and the wait in CheckFreeSymbolEvent still ends.
void Unicorn::OnFreeTouchSymbolEventEnd() {
  const int64_t total = Hub().Result().RealTotalScore();
  GetComponent<AnimatorEvent>()->setTransformList.at(0).target->GetComponent<Text>()->text =
      std::to_string(total);
  if (total < 1) return Invoke("OnWinScoreEventEnd", 1);
  GetComponent<Animator>()->SetTrigger("WinScore");
  zqDebug::Log("WinScore");
  // The lines are credited when they are shown.
  if (const int64_t touched = total - Hub().Result().TotalAwardScore(); touched > 0)
    Hub().OnAddScore(CreateParm(touched, {}, {}, false));
}

ValueList Unicorn::CreateParm(int64_t score, Ref<SceneObject> callback, std::string callbackName,
                              bool isAnimation) {
  return BonusGame::CreateAddScoreList({}, score, callback, std::move(callbackName), isAnimation);
}

void Unicorn::OnWinScoreEventEnd() {
  freeTouchSymbolEventList.clear();
  isShowEvent_ = false;
}

// The list stays full, because CheckFreeSymbolEvent takes an empty one as the end of the whole
// event.
void Unicorn::FreeTouchSymbolisTouch(Cell chosen) {
  for (const auto& [cell, info] : freeTouchSymbolEventList)
    if (cell != chosen) HideCopy(info);
}

void RavuvodIvurozFreeSymbolEvent::OnFreeTouchSymbolisTouch() {
  if (std::exchange(isChosen, true)) return;
  FindInScene<SlotMachineFinder>()
      ->FindTarget<Unicorn>(FinderID::OBJECT_ID::event_attachBlockSymbol)
      ->FreeTouchSymbolisTouch(cell);
  GetComponent<Animator>()->SetTrigger("changeFreeTouchEnd");
  // The cells of the middle count from 0, reel by reel.
  const std::string trigger =
      Format("freeScatterEvent_{0}", kBigSide * (cell.reel - 1) + cell.line);
  Hub().slotMachineAnimatorDirector->CharacterSetTrigger("changeFreeTouchSymbolEnd");
  Hub().slotMachineAnimatorDirector->CharacterSetTrigger(trigger);
  zqDebug::Log("*triggerString* :" + trigger);
}

// --- wins

void Unicorn::PlayAni(int reelIndex, int lineIndex) {
  if (const Cell cell{reelIndex, lineIndex}; attachBlockSymbolEventList.contains(cell))
    CellOf(CurrentReels(), cell).PlayScatter(false, true, false);
}

// Forgets what the spin has saved but leaves the sticky views as they are; HideOldWilds and
// FreeGameEnd switch those off.
void Unicorn::StopAni() {
  for (Cells* list : {&stickySymbolEventList, &freeTouchSymbolEventList, &attachSymbolEventList,
                      &attachBlockSymbolEventList, &attachBigSymbolEventList})
    list->clear();
  bigSymbol.clear();
  for (const Ref<ReelStripsSprite>& reel : CurrentReels().reelStripsList)
    for (const ReelSprite& cell : reel->CurrentReel())
      cell.symbol->PlayScatter(false, false, false);
}

// Goes by the list as it is now, so between StopAni and the next SaveSticky it hides every view.
void Unicorn::HideOldWilds() {
  for (const auto& [cell, view] : createStickySymbolEventList)
    if (!stickySymbolEventList.contains(cell)) view->object->SetActive(false);
}

void Unicorn::FreeGameEnd() {
  for (const auto& [cell, view] : createStickySymbolEventList) view->object->SetActive(false);
}

void Unicorn::Describe(Description& out) {
  // An entry without a copy isn't shown, so the nine cells of a big symbol give one line, and a
  // block gives one for its reel.
  auto isShown = [](const UnicornSymbolInfo& info) {
    return info.animator && info.animator->IsActive();
  };
  for (const auto& [cell, view] : createStickySymbolEventList)
    if (view->object->IsActive()) out.Line(Say("Sticky wild on {0}", Say(cell.InWords())));
  for (const auto& [cell, info] : attachSymbolEventList)
    if (isShown(info))
      out.Line(Say("Symbol {0} lands on {1}", info.symbolValue, Say(cell.InWords())));
  for (const auto& [cell, info] : attachBigSymbolEventList)
    if (isShown(info)) out.Line(Format("A big symbol {0} covers the middle", info.symbolValue));
  for (const auto& [cell, info] : attachBlockSymbolEventList)
    if (isShown(info)) out.Line(Say("A block grows from {0}", Say(cell.InWords())));
  for (const auto& [cell, info] : freeTouchSymbolEventList) {
    if (!isShown(info)) continue;
    auto symbol = info.animator->GetComponent<RavuvodIvurozFreeSymbolEvent>();
    out.Action(
        "Touch " + cell.InWords(), [symbol] { symbol->OnFreeTouchSymbolisTouch(); },
        !symbol->isChosen);
  }
}

}  // namespace client::legacy
