/*
 * Keeps five bubbles spread over a centre and two sides, and flies them between these areas
 * whenever a spin's answer lists them differently. Initialize builds the records from the answer
 * and gives each one an object and a slot; OnMoveChange later compares the records with a new
 * answer, marks who must move, and OnMovePos turns the marks into swaps or flights to free slots.
 * The flights hold references to the records, so these may be dropped only after the routines are
 * stopped. Apart from that, the pot's level animations share a ready flag, which OnBubbleShot
 * waits for.
 */
#include "slots/machines/1048/top_bubble_1048.h"

#include "engine/text/text.h"
#include "engine/ui/description.h"
#include "slots/machines/1048/jackpots_1048.h"
#include "slots/machines/common/common.h"

namespace slots::s1048 {

FIELDS(TopBubble1048::Rooms, totalRoom)
FIELDS(TopBubble1048, topUIAnim, bubbleAnim, moveDuration, bubbleReference, bubbleRooms, bubblePool,
       mainCenterArea, potArea, shakeDuration, hitDuration, shotDuration)
METHODS(TopBubble1048, TriggerIdle)

Ref<SceneObject> TopBubble1048::Rooms::GetEmptyRoom() {
  if (!IsEnableEmptyRoom()) {
    LogWarning("Top Bubble EmptyRoom Count == 0");
    return {};
  }
  // Slots leave at the front and come back at the back, so a slot that was just freed is the last
  // to be used again.
  Ref<SceneObject> slot = emptyRoom.front();
  emptyRoom.pop_front();
  return slot;
}

int TopBubble1048::GetColorIndex(int originValue) {
  // The position in colorOrder is the rank: 9 gives 0, 18 gives 1 and 8 gives 2.
  return LudraExtensions::IndexOf(colorOrder, originValue);
}

TopBubble1048::Layout TopBubble1048::ReadLayout(bool afterPick) const {
  Extras extras = SpinExtras(*info_);
  int count =
      extras.Int(afterPick ? EXTRA_INDEX_POT_IN_COUNT_AFTER_PICK : EXTRA_INDEX_POT_IN_COUNT);
  int first = afterPick ? EXTRA_INDEX_POT_START_INDEX_AFTER_PICK : EXTRA_INDEX_POT_START_INDEX;
  // The count is clamped to 0..5 because the callers split the five codes by it. Before the pick
  // the count is at 0 and the codes at 1 to 5; after it, they are at 43 and 44 to 48.
  return {std::clamp(count, 0, POT_VALUE_COUNT), extras.Ints(first, POT_VALUE_COUNT)};
}

// Returns null after a warning when no record has this value, so each caller has to test the
// result.
BubbleInfo1048* TopBubble1048::Find(int originValue) {
  for (BubbleInfo1048& bubble : bubbleInfos_)
    if (bubble.core.originValue == originValue) return &bubble;
  LogWarning(Format("[TopBubble1048] the pot has no bubble {0}", originValue));
  return nullptr;
}

// The pointers lead into bubbleInfos_ and stay good until InitializeArea clears it.
BubbleList TopBubble1048::At(PosType posType) {
  BubbleList bubbles;
  for (BubbleInfo1048& bubble : bubbleInfos_)
    if (bubble.posType == posType) bubbles.push_back(&bubble);
  return bubbles;
}

// --- set-up

void TopBubble1048::Initialize(Held<SlotMachineInfo> info) {
  // Set first, since ReadLayout takes the spin's extras from it.
  info_ = info;
  bubbleOP_.Create(bubbleReference, bubblePool);
  InitializeArea();
  InitializeBubbleInfo();
  SetCenterColorOrder();
  SetTransform();
}

void TopBubble1048::InitializeArea() {
  StopAllRoutines();  // flights refer to the records
  // The objects go back to their pools before the records that know them are cleared.
  for (BubbleInfo1048& bubble : bubbleInfos_) bubbleOP_.Of(bubble.core).Return(bubble.Bubble());
  bubbleInfos_.clear();
  for (Rooms& rooms : bubbleRooms) rooms.Initialize();
}

void TopBubble1048::InitializeBubbleInfo() {
  auto [centerCount, codes] = ReadLayout(false);
  // Splits what is not in the centre between the sides, with the odd one going right. With 2 in
  // the centre this is 2 + 3 / 2 = 3, so places 0 and 1 are centre, 2 is left, and 3 and 4 are
  // right.
  int firstRight = centerCount + (POT_VALUE_COUNT - centerCount) / 2;
  for (int i = 0; i < POT_VALUE_COUNT; ++i) {
    // A code carries the state in its multiples of stateFactor and the bubble's identity in the
    // remainder.
    int code = codes[i], id = code % stateFactor;
    if (code % indexfactor < GAP_INDEX) {
      LogWarning(Format("[TopBubble1048] {0} is no bubble", code));
      continue;
    }
    PosType place = i < centerCount  ? PosType::Center
                    : i < firstRight ? PosType::Left
                                     : PosType::Right;
    BubbleCoreValue core{code % indexfactor, GetColorIndex(id), id};
    // A deque does not move its elements when it grows at the end, so references to earlier
    // records hold.
    BubbleInfo1048& bubble =
        bubbleInfos_.emplace_back(core, place, static_cast<StateType>(code / stateFactor));
    bubble.onChangeSkin = [this] { SetSkinOrder(); };
  }
}

// Needs the records and freshly filled rooms, as each bubble other than the top one takes a slot
// out of its area's queue.
void TopBubble1048::SetTransform() {
  for (PosType area : {PosType::Center, PosType::Left, PosType::Right})
    for (BubbleInfo1048* bubble : At(area)) {
      bubble->SetBubble(bubbleOP_.Of(bubble->core).Get());
      bubble->SetParent(GetRandomTransform(area, bubble->core.IsTop()));
    }
}

// Nothing is drawn by chance here: the top bubble has a fixed slot, and the others get the next
// free one of the area.
Ref<SceneObject> TopBubble1048::GetRandomTransform(PosType posType, bool mainCenter) {
  return mainCenter ? mainCenterArea : RoomsOf(posType).GetEmptyRoom();
}

// --- looks

void TopBubble1048::SetCenterColorOrder() {
  BubbleList center = GetCenterInfos();
  std::ranges::stable_sort(
      center, {}, [](BubbleInfo1048* bubble) { return GetColorIndex(bubble->core.originValue); });
  // The rank within the centre replaces the rank among all colours. Values 8, 18 and 36 have
  // colour ranks 2, 1 and 6, so 18 gets index 0, 8 gets 1 and 36 gets 2. Only the list of pointers
  // is sorted; the records keep their order.
  for (int color = 0; BubbleInfo1048 * bubble : center) bubble->core.index = color++;
}

void TopBubble1048::SetSkin() {
  for (BubbleInfo1048* bubble : GetCenterInfos()) bubble->OnStateEnable();
}

void TopBubble1048::SetSkinOrder() {
  // The indexes have to be renewed before the skins are applied, since a change in the centre can
  // shift the others' ranks.
  SetCenterColorOrder();
  SetSkin();
}

void TopBubble1048::OnReset() {
  for (BubbleInfo1048& bubble : bubbleInfos_) bubble.OnReset();
}

void TopBubble1048::OnIdle() {
  for (BubbleInfo1048& bubble : bubbleInfos_) bubble.OnIdle();
}

void TopBubble1048::OnShake(const BubbleList& moving) {
  for (BubbleInfo1048& bubble : bubbleInfos_)
    bubble.OnShake(LudraExtensions::Contains(moving, &bubble));
}

void TopBubble1048::SetStateDiable(BubbleCoreValue core) {
  if (BubbleInfo1048* bubble = Find(core.originValue)) bubble->OnStateChange();
}

// --- moves

void TopBubble1048::OnMoveChange(bool init, bool pickEnd) {
  // Marks left from the previous call are wiped first, or old moves would be made again.
  LogDebug("OnMoveChange()");
  isMove_ = false;
  isPickEnd_ = pickEnd;
  for (BubbleInfo1048& bubble : bubbleInfos_) bubble.moveType = MoveType::Stay;

  auto [centerCount, codes] = ReadLayout(pickEnd);
  int fromLeft = 0, fromRight = 0;
  for (int i = 0; int code : codes) {
    // The index advances before the lookup, so a code without a bubble still uses up its place.
    bool belongsInCenter = i++ < centerCount;
    BubbleInfo1048* bubble = Find(code % stateFactor);
    if (!bubble) continue;
    bool moves = belongsInCenter != (bubble->posType == PosType::Center);
    if (moves && belongsInCenter) {
      bubble->moveType = MoveType::ToCenter;
      // The codes of the centre come first, so both counters are complete before the first leaving
      // bubble asks ChooseSide. If one bubble comes in from the left and one leaves, the leaver
      // finds fromLeft at 1 and goes left.
      ++(bubble->posType == PosType::Left ? fromLeft : fromRight);
    } else if (moves) {
      bubble->moveType = ChooseSide(fromLeft, fromRight);
    }
    if (moves || init) bubble->SetStateType(static_cast<StateType>(code / stateFactor));
  }
  OnMovePos();
}

// A bubble that leaves the centre takes the place of one that comes, or else the emptier side.
MoveType TopBubble1048::ChooseSide(int& fromLeft, int& fromRight) {
  if (fromLeft > 0) {
    --fromLeft;
    return MoveType::ToLeft;
  }
  if (fromRight > 0) {
    --fromRight;
    return MoveType::ToRight;
  }
  // On a tie the bubble goes right: with 2 free slots on the left and 1 on the right it goes left,
  // with 2 and 2 it goes right.
  return RoomsOf(PosType::Right).GetEmptyRoomCount() < RoomsOf(PosType::Left).GetEmptyRoomCount()
             ? MoveType::ToLeft
             : MoveType::ToRight;
}

void TopBubble1048::OnMovePos() {
  auto stays = [](BubbleInfo1048* bubble) { return bubble->moveType == MoveType::Stay; };
  BubbleList moving;
  for (BubbleInfo1048& bubble : bubbleInfos_)
    if (!stays(&bubble)) moving.push_back(&bubble);

  for (BubbleInfo1048* bubble : moving) {
    if (stays(bubble)) continue;  // it has been the partner of another
    // Relies on the MoveType values for the three areas being equal to those of PosType.
    auto area = static_cast<PosType>(bubble->moveType);
    BubbleList partners = At(area);
    // Only bubbles that must leave the target area themselves may be swapped, so those that stay
    // are not pushed out. A swap needs no free slot; without a partner one is taken from the
    // queue, and if that is empty the bubble does not fly.
    std::erase_if(partners, stays);
    if (!partners.empty())
      OnMove(*bubble, *partners[GetRandomIndex(partners)]);
    else if (Ref<SceneObject> slot = GetRandomTransform(area, false))
      OnMove(*bubble, slot);
  }
  if (isMove_) OnShake(moving);
}

void TopBubble1048::OnMove(BubbleInfo1048& bubble, Ref<SceneObject> slot) {
  // The old slot is handed back while posType and Parent() still tell where the bubble sits.
  RoomsOf(bubble.posType).SetEmptyRoom(bubble.Parent());
  StartMove(bubble, slot);
}

void TopBubble1048::OnMove(BubbleInfo1048& first, BubbleInfo1048& second) {
  // Read before either flight starts, so that both bubbles trade the slots they held at the
  // outset. No slot becomes free, hence the rooms are left alone.
  Ref<SceneObject> firstSlot = first.Parent();
  StartMove(first, second.Parent());
  StartMove(second, firstSlot);
}

void TopBubble1048::StartMove(BubbleInfo1048& bubble, Ref<SceneObject> slot) {
  isMove_ = true;
  // Where the bubble came from is noted now, because its posType may be another by the time it
  // lands.
  auto onIdle = [this, &bubble, wasInCenter = bubble.posType == PosType::Center] {
    OnArrived(bubble, wasInCenter);
  };
  StartRoutine(bubble.DoMove(slot, moveDuration, onIdle, shakeDuration, hitDuration, isPickEnd_));
}

// The engine finds no contacts by itself, and every flight crosses the rim of the pot.
void TopBubble1048::OnArrived(BubbleInfo1048& bubble, bool wasInCenter) {
  Ref<Collider> collider = bubble.Bubble()->GetComponent<Collider>();
  // Leaving the centre raises an exit and coming in raises an enter, which stands in for the
  // contact with potArea.
  wasInCenter ? collider->RaiseExit(potArea) : collider->RaiseEnter(potArea);
  OnIdle();
}

// --- level

void TopBubble1048::OnBubbleLvInit(int level) {
  // Each level animation takes the ready flag back; TriggerIdle, called by the animation, sets it
  // again.
  isShotReady_ = false;
  bubbleAnim->SetTrigger(Format(TRIGGER_LEVEL, level));
  currentLevel_ = level;
}

void TopBubble1048::OnBubbleLvUp(int level) {
  isShotReady_ = false;
  bubbleAnim->SetInteger(TRIGGER_COUNT, level);
  currentLevel_ = level;
}

void TopBubble1048::OnBubbleHit(int) {
  isShotReady_ = false;
  // The parameter is not used; the trigger follows the level last set, so level 2 fires "hit2".
  bubbleAnim->SetTrigger(Format(TRIGGER_HIT, currentLevel_));
  topUIAnim->SetTrigger(TRIGGER_SHAKE);
}

void TopBubble1048::OnBubblePickUp() {
  isShotReady_ = false;
  LogDebug("OnBubblePick LvUp {0} ", currentLevel_);
  bubbleAnim->SetTrigger(TRIGGER_UP);
}

Routine TopBubble1048::OnBubbleShot() {
  // Holds the shot until the running level animation has reported idle. Without that call the
  // routine would keep waiting.
  co_await Until([this] { return isShotReady_; });
  LogDebug("shot!");
  bubbleAnim->SetTrigger(TRIGGER_SHOT);
  co_await Seconds(shotDuration);
  LogDebug("shot end -- ");
}

void TopBubble1048::Describe(Description& out) {
  std::vector<std::string> inside, outside;
  for (const BubbleInfo1048& bubble : bubbleInfos_) {
    bool isWon = bubble.stateType() == StateType::Disable;
    (bubble.posType == PosType::Center ? inside : outside)
        .push_back(JackpotName(bubble.core.JackpotGrade()) + (isWon ? " (won)" : ""));
  }
  out.Line(Format("Pot, level {0}: {1}", currentLevel_, text::Join(inside, ", ")));
  if (!outside.empty()) out.Line("Beside it: " + text::Join(outside, ", "));
}

}  // namespace slots::s1048
