/*
 * Builds the board of numbers, follows the finger over it and shows what was drawn. A KenoBlock
 * holds the state of one number and reports changes through events; KenoManager listens, keeps the
 * lists of marked, hit and free blocks, and sends locks and resets back by events of its own. A
 * touch first sets the look that the stroke paints, then changes the block, then the list of
 * marks. Draws turn marked blocks into matches, OnHitBlock turns those into hits, and ResetBlock
 * rebuilds every block from the list of marks.
 */
#include "slots/framework/keno/keno_board.h"

#include "engine/animation/animator.h"
#include "engine/content/assets.h"
#include "engine/text/format.h"
#include "engine/ui/canvas.h"
#include "engine/ui/description.h"
#include "engine/ui/image.h"
#include "engine/ui/input.h"
#include "engine/ui/layout.h"
#include "slots/framework/foundation/extensions.h"
#include "slots/framework/machine/slot_machine_state.h"

namespace slots {

using Look = KenoBlockVisualType;

// --- looks

FIELDS(KenoBlockVisualElement, currentType, gameObject, animator, animatorTrigger)
FIELDS(KenoBlockVisualGroup, visualType, elements)

Ref<SceneObject> KenoBlockVisualElement::RootObject() const {
  return currentType == KenoBlockVisualElementType::Animator ? animator->object : gameObject;
}
void KenoBlockVisualElement::SetActive(bool active) const { RootObject()->SetActive(active); }
void KenoBlockVisualElement::Execute() const {
  if (currentType != KenoBlockVisualElementType::Animator) return;
  // A trigger still pending from an earlier look could otherwise fire along with the new one.
  LudraExtensions::ResetAllTriggers(*animator);
  animator->SetTrigger(animatorTrigger);
}

void KenoBlockVisualGroup::SetActive(bool active) const {
  for (const KenoBlockVisualElement& element : elements) element.SetActive(active);
}
void KenoBlockVisualGroup::SetActive(bool active, int index) const {
  if (const KenoBlockVisualElement* element = GetElement(index)) element->SetActive(active);
}
void KenoBlockVisualGroup::Execute(int index) const {
  if (const KenoBlockVisualElement* element = GetElement(index)) element->Execute();
}
const KenoBlockVisualElement* KenoBlockVisualGroup::GetElement(int index) const {
  // A negative index becomes a huge one, so the single comparison catches both ends.
  auto at = static_cast<size_t>(index);
  return at < elements.size() ? &elements[at] : nullptr;
}

// --- numbers

FIELDS(KenoBlockNumber, space, spriteNum0, spriteNum1, spriteNum2, spriteNum3, spriteNum4,
       spriteNum5, spriteNum6, spriteNum7, spriteNum8, spriteNum9)

void KenoBlockNumber::SetNumber(uint32_t number) {
  // Clear sets the number to 0, so without firstUpdate_ a 0 set after it would be taken as
  // unchanged and stay hidden.
  if (!firstUpdate_ && number == currentNumber_) return;
  firstUpdate_ = false;
  currentNumber_ = number;
  Show();
}
void KenoBlockNumber::ForceUpdate() {
  if (!firstUpdate_) Show();
}
void KenoBlockNumber::Clear() {
  HideDigits();
  currentNumber_ = 0;
  firstUpdate_ = true;
}

void KenoBlockNumber::HideDigits() {
  for (const Ref<Image>& image : totalImageList_) {
    image->sprite = {};
    image->object->SetActive(false);
  }
}

// The first pass fills the images and adds up the width, the second centres the row. Two digits 20
// wide with a space of 4 make 44, so the row starts at -22 and the digits' centres lie at -12 and
// 12.
void KenoBlockNumber::Show() {
  HideDigits();
  const Ref<Sprite>* sprites[] = {&spriteNum0, &spriteNum1, &spriteNum2, &spriteNum3, &spriteNum4,
                                  &spriteNum5, &spriteNum6, &spriteNum7, &spriteNum8, &spriteNum9};
  size_t count = 0;
  float width = 0;
  for (char digit : std::to_string(currentNumber_)) {
    const Ref<Sprite>& sprite = *sprites[digit - '0'];
    // A digit without a sprite is left out and takes no room.
    if (!sprite) continue;
    if (count == totalImageList_.size())
      totalImageList_.push_back(SceneObject::Create("Number", object)->AddComponent<Image>());
    Image& image = *totalImageList_[count++];
    image.object->SetActive(true);
    image.object->name = std::string("Number_") + digit;
    image.sprite = sprite;
    // OnFrame looks for a KenoBlock on the very object it hits, so a digit that took the ray would
    // cover its block.
    image.raycastTarget = false;
    image.SetNativeSize();
    width += image.object->Size().x + (count > 1 ? space : 0);
  }
  float x = -width / 2;
  for (size_t i = 0; i < count; ++i) {
    SceneObject& digit = *totalImageList_[i]->object;
    digit.SetLocalPosition({x + digit.Size().x / 2, 0, 0});
    x += digit.Size().x + space;
  }
}

// --- one number of the board

FIELDS(KenoBlock, visualGroups, dimdObject)

void KenoBlock::Initialize(int number) {
  Number = number;
  object->name = "block_" + std::to_string(number);
  for (const auto& text : object->GetComponentsInChildren<KenoBlockNumber>(true))
    text->SetNumber(static_cast<uint32_t>(number));
  // SetVisual turns off only the group it showed last, so whatever the original has switched on
  // must go first.
  for (const KenoBlockVisualGroup& group : visualGroups) group.SetActive(false);
  SetCurrentState(Look::Idle);
}

const KenoBlockVisualGroup* KenoBlock::FindGroup(Look type) const {
  auto found = std::ranges::find(visualGroups, type, &KenoBlockVisualGroup::visualType);
  return found == visualGroups.end() ? nullptr : &*found;
}

// A look without a group changes nothing on screen, and currentVisual_ goes on naming the last
// group shown. The old group goes off first, so showing the same look again switches it off and
// on.
void KenoBlock::SetVisual(Look visualType, int index) {
  const KenoBlockVisualGroup* next = FindGroup(visualType);
  if (!next) return;
  if (const KenoBlockVisualGroup* shown = FindGroup(currentVisual_.visualType))
    shown->SetActive(false);
  currentVisual_ = {visualType, index};
  next->SetActive(true, index);
  next->Execute(index);
}

// The state moves on even when no group exists to show it. It is set before the event, so a
// listener that asks the block gets the new one.
void KenoBlock::SetCurrentState(Look state) {
  SetVisual(state, 0);
  currentState_ = state;
  OnStateChange(state);
}

// The outcome depends on where the block stands: a marked one becomes Match, an unmarked one
// KenoPick. A second draw of the same number would take a Match back to Idle, so ResetBlock
// belongs between rounds.
void KenoBlock::SetResultBlock() {
  switch (currentState_) {
    case Look::Idle: return SetCurrentState(Look::KenoPick);
    case Look::UserPick: return SetCurrentState(Look::Match);
    case Look::Free: return SetCurrentState(Look::FreeMatch);
    case Look::Hit:
    case Look::FreeHit: return SetCurrentState(Look::UserPick);
    default: return SetCurrentState(Look::Idle);
  }
}

void KenoBlock::ResetBlock(bool picked) { SetCurrentState(picked ? Look::UserPick : Look::Idle); }
void KenoBlock::OnHit() {
  if (currentState_ == Look::Match) SetCurrentState(Look::Hit);
}
void KenoBlock::OnFreeHit() {
  if (currentState_ == Look::FreeMatch) SetCurrentState(Look::FreeHit);
}

bool KenoBlock::EnableDimd() const {
  return currentState_ != Look::Hit && currentState_ != Look::FreeHit;
}
void KenoBlock::OnDimd(bool on) {
  // Hits are spared only when the dimming goes on; taking it off reaches every block, also one
  // that became a hit while dimmed.
  if (!on || EnableDimd()) dimdObject->SetActive(on);
}

// For marks that don't come from a finger: the lock and the stroke's look are not asked.
// OnPickState then brings the block into the manager's list.
void KenoBlock::OnInitializePickState() {
  SetCurrentState(Look::UserPick);
  OnPickState(this);
}

void KenoBlock::OnUserPick() {
  // A block that already has the stroke's look is left alone, so a stroke that crosses it twice
  // doesn't toggle it.
  if (lockUserPick || currentState_ == inputVisualState) return;
  SetCurrentState(inputVisualState);
  OnPickState(this);
}

// A tap may end before the board looks at the touches. A second finger marks nothing.
void KenoBlock::OnPointerDown(PointerEvent&) {
  // Comes first because the manager may answer by changing inputVisualState and the lock, and
  // OnUserPick reads both.
  OnPickStateStart(currentState_);
  if (Input::Current().Touches().size() <= 1) OnUserPick();
}

// --- the board

FIELDS(KenoManager, kenoBlock, kenoBoards, graphicRaycaster, BLOCK_MAX_COUNT, BLOCK_COUNT,
       PICK_MAX_COUNT, PICK_MIN_COUNT, OnUserInputLock, OnReset, OnSpinStateLock, OnHitCountUpdate,
       OnMarkCountUpdate, OnHitState, OnSpecialBallHit, OnChangeInputVisual, OnNormalMatch,
       OnFreeMatch, OnUserPickBlock, OnServerPickBlock)

void KenoManager::Initialize(const std::vector<int>& picks) {
  allBlockList.clear();
  pickList.clear();
  hitBlocks.clear();
  SetHitCount(0);
  for (const Ref<SceneObject>& panel : kenoBoards)
    for (int i = 0; i < BLOCK_COUNT; ++i) {
      Ref<KenoBlock> block = Instantiate(kenoBlock, panel);
      block->object->SetLocalScale({1, 1, 1});
      block->object->SetActive(true);
      // The numbers run on across the panels: with 40 blocks to a panel the second one starts at
      // 41.
      block->Initialize(static_cast<int>(allBlockList.size()) + 1);
      block->OnPickState.Add(this, &KenoManager::OnPickStateBlock);
      block->OnPickStateStart.Add(this, &KenoManager::OnPickStateStart);
      block->OnStateChange.Add(this, &KenoManager::OnStateChangeBlock);
      OnUserInputLock.Add(block.Get(), &KenoBlock::OnLock);
      OnChangeInputVisual.Add(block.Get(), &KenoBlock::SetInputVisual);
      OnReset.Add(block.Get(), &KenoBlock::ResetBlock);
      allBlockList.push_back(block);
      // The listeners must be in place by now, since a restored mark gets into pickList through
      // OnPickStateBlock.
      if (std::ranges::count(picks, block->Number) > 0) block->OnInitializePickState();
    }
  // The cells never move again, and a live layout would go over them whenever a ball shows.
  for (const Ref<SceneObject>& panel : kenoBoards)
    if (auto layout = panel->GetComponent<LayoutGroup>(); layout && layout->IsActive()) {
      // The cells need their places before the layout goes off.
      RebuildLayout(*panel);
      layout->SetEnabled(false);
    }
  OnSpinStateLock(true);
  if (IsMaxPickToLocked()) OnUserInputLock(true);
  OnMarkCountUpdate(GetPickCount());
}

Ref<KenoBlock> KenoManager::GetBlock(int number) const {
  // 0 and negative numbers wrap to a huge index and give an empty reference, as numbers beyond the
  // board do.
  auto index = static_cast<size_t>(number) - 1;
  return index < allBlockList.size() ? allBlockList[index] : Ref<KenoBlock>();
}

// --- marks

// Each number counts once while the finger stays on it.
void KenoManager::OnFrame() {
  std::span<const Touch> touches = Input::Current().Touches();
  bool isDown = touches.size() == 1 && touches[0].phase <= TouchPhase::Stationary;
  Ref<SceneObject> touched;
  if (isDown && graphicRaycaster) touched = graphicRaycaster->Raycast(touches[0].position);
  // The new object is stored in any case and compared with the one before. Lifting the finger
  // stores an empty one, so the next touch of the same block counts again.
  if (std::exchange(touched_, touched) == touched || !touched) return;
  if (auto block = touched->GetComponent<KenoBlock>()) block->OnUserPick();
}

bool KenoManager::IsStateChangeIdle(Look state) {
  return state == Look::UserPick || state == Look::Match || state == Look::Hit;
}

// The first number under the finger decides whether the stroke marks or unmarks.
void KenoManager::OnPickStateStart(Look state) {
  if (isAutoSpin_) return;
  bool picks = !IsStateChangeIdle(state);
  OnChangeInputVisual(picks ? Look::UserPick : Look::Idle);
  // In IDLE a full board locks out only a stroke that marks. One begun on a marked number lifts
  // the lock, or nothing could be unmarked once PICK_MAX_COUNT is reached.
  if (isFree_)
    OnUserInputLock(true);
  else if (slotmachineState_ == SlotMachineState::IDLE)
    OnUserInputLock(picks && IsMaxPickToLocked());
}

void KenoManager::OnPickStateBlock(Ref<KenoBlock> block) {
  if (isAutoSpin_) return;
  OnDispatchUserPickBlock();
  // By its state: one that was marked before, and shown as a match, stays marked.
  if (block->CurrentState() == Look::Idle) {
    std::erase(pickList, block);
    OnUserInputLock(false);
  } else if (std::ranges::count(pickList, block) == 0) {
    if (IsMaxPickToLocked()) return;
    pickList.push_back(block);
  }
  if (IsMaxPickToLocked()) OnUserInputLock(true);
  OnMarkCountUpdate(GetPickCount());
  SetSpinState();
}

std::vector<int> KenoManager::GetUserPickInfo() const {
  std::vector<int> numbers;
  for (const Ref<KenoBlock>& block : pickList) numbers.push_back(block->Number);
  return numbers;
}

bool KenoManager::IsSameInputValue() const {
  // The order of marking doesn't matter: 3, 7 equals 7, 3. An emptied prevPickList equals only an
  // empty pickList, so any marks are then sent anew.
  return std::ranges::is_permutation(pickList, prevPickList);
}

bool KenoManager::IsMaxPickToLocked() const {
  bool isFull = GetPickCount() >= PICK_MAX_COUNT;
  if (isFull) LogDebug("IsMaxPickToLocked");
  return isFull;
}

void KenoManager::OnErase() {
  // ResetBlock doesn't raise OnPickState, so the list has to be emptied here.
  pickList.clear();
  OnMarkCountUpdate(0);
  SetHitCount(0);
  OnReset(false);
  OnUserInputLock(false);
  SetSpinState();
}

void KenoManager::OnQuickPick() {
  if (isAutoSpin_) return;
  pickList.clear();
  OnReset(false);
  // A copy is shuffled, because GetBlock needs allBlockList in the order of the numbers.
  std::vector<Ref<KenoBlock>> blocks = allBlockList;
  LudraExtensions::Shuffle(blocks);
  constexpr size_t kQuickPicks = 10;
  blocks.resize(std::min({kQuickPicks, blocks.size(), static_cast<size_t>(PICK_MAX_COUNT)}));
  // Each block gets into pickList through OnPickStateBlock, which takes no more once the list is
  // full; that is why the old marks had to go first.
  for (const Ref<KenoBlock>& block : blocks) block->OnInitializePickState();
  SetSpinState();
  ResetBlock();
}

void KenoManager::ResetBlock() {
  for (const Ref<KenoBlock>& block : allBlockList)
    block->ResetBlock(std::ranges::count(pickList, block) > 0);
  hitBlocks.clear();
  freeBlocks.clear();
  SetHitCount(0);
}

void KenoManager::OnDispatchLockAutoSpin(bool on) {
  isAutoSpin_ = on;
  // Turning auto spin off doesn't lift the lock here.
  if (on) OnUserInputLock(true);
}

// --- results

void KenoManager::SetHitCount(int count) {
  hitCount_ = count;
  OnHitCountUpdate(count);
}

// Applies one drawn number and tells whether it met a mark. With 3 and 7 marked, drawing 7 returns
// true and raises the count; drawing 12 shows KenoPick and returns false. A block in Free becomes
// FreeMatch, which isn't counted either.
bool KenoManager::GetResultBlock(int number) {
  Ref<KenoBlock> block = GetBlock(number);
  if (!block) {
    LogWarning("KenoManager.SetResultBlock:: can't find block by number " + std::to_string(number));
    return false;
  }
  block->SetResultBlock();
  if (block->CurrentState() != Look::Match) return false;
  SetHitCount(hitCount_ + 1);
  hitBlocks.push_back(block);
  return true;
}

void KenoManager::SetFreeBlock(int number) {
  Ref<KenoBlock> block = GetBlock(number);
  if (!block) return;
  block->SetFreeBlock();
  freeBlocks.push_back(block);
}

void KenoManager::OnStateChangeBlock(Look state) {
  if (state == Look::KenoPick) OnDispatchPickBlockServer();
  if (state == Look::FreeMatch) OnDispatchFreeMatch();
  if (state == Look::Match) OnDispatchNormalMatch();
}

void KenoManager::OnHitBlock() {
  for (const Ref<KenoBlock>& block : hitBlocks) block->OnHit();
  OnHitState(hitCount_);
}
void KenoManager::OnFreeHitBlock() {
  for (const Ref<KenoBlock>& block : freeBlocks) block->OnFreeHit();
}
void KenoManager::OnDimd(bool on) {
  for (const Ref<KenoBlock>& block : allBlockList) block->OnDimd(on);
}
void KenoManager::OnSecialBallHitBlock(int number) {
  LogDebug("OnSuperballHitBlock");
  OnSpecialBallHit(number);
}

// --- in words

static std::string InWords(const KenoBlock& block) {
  // The signs around the numbers must agree with the legend that Describe prints under the grid.
  std::string number = std::to_string(block.Number);
  switch (block.CurrentState()) {
    case Look::UserPick: return "+" + number + "+";
    case Look::KenoPick: return "(" + number + ")";
    case Look::Match:
    case Look::Hit: return "*" + number + "*";
    case Look::Free: return "<" + number + ">";
    case Look::FreeMatch:
    case Look::FreeHit: return "<*" + number + "*>";
    default: return number;
  }
}

// Eighty controls would fill the screen, so only the one last asked for is listed.
void KenoManager::Describe(Description& out) {
  constexpr int kColumns = 10;
  out.HideChildren();
  Description::Rows rows;
  for (const Ref<KenoBlock>& block : allBlockList) {
    // 1, 11, 21 and so on open a row. The blocks start at 1, so rows.back() has a row from the
    // first pass on.
    if (block->Number % kColumns == 1) rows.emplace_back();
    rows.back().push_back(InWords(*block));
  }
  out.Grid(rows);
  out.Line("+marked+ (drawn) *hit* <free>");
  for (const Ref<KenoBlock>& block : allBlockList) {
    std::string name = Format("No.{0}", block->Number);
    if (block->Number != listedNumber_) {
      // Choosing this entry only stores the number; the next description then lists that block as
      // a control.
      out.OutOfView(name, name, [this, number = block->Number] { listedNumber_ = number; });
      continue;
    }
    out.Label(block, name, name);
    out.Hint(block, "or No.1 to No.80: marks or unmarks it");
  }
}

}  // namespace slots
