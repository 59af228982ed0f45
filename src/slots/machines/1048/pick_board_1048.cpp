/*
 * Runs a picking game whose results are fixed before the first click. SetResutlInfo queues the
 * results, SetBubbles fills the slots, and each OnPickBubble shows the next result on whichever
 * bubble was chosen, so the choice of slot doesn't change the outcome. When the queue is empty,
 * OnShowingResult reveals the other bubbles from allValueInfos and marks the winning kind. Bubbles
 * come from a pool and are reset when enabled and when placed.
 */
#include "slots/machines/1048/pick_board_1048.h"

#include "engine/ui/description.h"
#include "slots/machines/common/common.h"

namespace slots::s1048 {

FIELDS(PickBubble1048, anim, col, idleWaitTime, nums, colors, bubblePickSound)
FIELDS(PickEffect1048, particles)
FIELDS(BoardInfo1048, mainBoardParent, mainBoards)

// --- a bubble

void PickBubble1048::OnEnabled() {
  HideAll(nums);
  HideAll(colors);
  col->SetEnabled(false);
  LudraExtensions::ResetAllTriggers(*anim);
}

void PickBubble1048::InitializeInfo(int slotIndex) {
  bubbleIndex_ = slotIndex;
  core_ = {};
}

void PickBubble1048::SetActive(BubbleCoreValue kind, std::function<void(int)> callback) {
  onClick_ = std::move(callback);
  SetCoreInfo(kind);
  object->SetPosition({});
}

void PickBubble1048::SetCoreInfo(BubbleCoreValue kind) {
  core_ = kind;
  SetClickInfo();
}

void PickBubble1048::OnPick(BubbleCoreValue kind, int count) {
  SetCoreInfo(kind);
  // The first pick of a kind sets 1, and every later one sets 2.
  anim->SetInteger(TRIGGER_PICK, std::min(count, 2));
  Play(bubblePickSound);
}

void PickBubble1048::OnDimd() { anim->SetTrigger(TRIGGER_DIMD); }
void PickBubble1048::OnHit() { anim->SetTrigger(TRIGGER_HIT); }

void PickBubble1048::DisableCollider() {
  onClick_ = nullptr;
  col->SetEnabled(false);
}

void PickBubble1048::OnClicked() {
  // Without the copy, clearing onClick_ during the call would destroy the function that is still
  // running.
  if (auto onClick = onClick_) onClick(bubbleIndex_);  // a copy: the last pop clears all callbacks
  DisableCollider();
}

void PickBubble1048::Describe(Description& out) {
  if (col->IsEnabled())
    out.Label(col, Format("Bubble {0}", bubbleIndex_ + 1));
  else
    out.Add("(" + (IsFaceDown() ? "?" : core_.InWords()) + ")");
}

void PickEffect1048::OnEffect(int colorIndex) { SetShown(ItemAt(particles, colorIndex), true); }
void PickEffect1048::OnDisabled() { HideAll(particles); }

// --- the board

void BoardInfo1048::SetResutlInfo(const SlotMachineInfo& info, const BubbleList& centerInfos) {
  constexpr int kMultiplied = 2;
  // Bubbles still on the board should go back through ReturnPickBubbles before this, since it
  // forgets them here. Kinds put into allValueInfos earlier are lost too.
  bubbleInfo.clear();
  pickInfo.clear();
  allValueInfos.clear();
  pickCounts.clear();

  Extras extras = SpinExtras(info);
  std::map<int, int> counts;
  // Results for which no bubble is left could never be revealed.
  size_t bubbles = centerInfos.size() * PICK_COUNT_MAX;
  for (int i = EXTRA_INDEX_PICK_START; extras.Int(i) > 0 && pickInfo.size() < bubbles; ++i) {
    int code = extras.Int(i);
    // A code holds two parts: its remainder by stateFactor is the kind, and a quotient of 2 marks
    // the pick as multiplied.
    auto kind = std::ranges::find(centerInfos, code % stateFactor,
                                  [](BubbleInfo1048* bubble) { return bubble->core.originValue; });
    if (kind == centerInfos.end()) {
      LogWarning(Format("[BoardInfo1048] the pick {0} is not in the pot", code));
      continue;
    }
    pickInfo.push_back({(*kind)->core, code / stateFactor == kMultiplied});
    // The first code to reach PICK_COUNT_MAX decides the game, so later results are not queued.
    if (++counts[code] == PICK_COUNT_MAX) break;
  }
}

void BoardInfo1048::SetBubbles(int slot, Ref<PickBubble1048> bubble) {
  bubble->object->SetParent(mainBoards.at(slot));
  bubble->object->SetLocalPosition({});
  bubble->object->SetLocalScale({1, 1, 1});
  bubble->InitializeInfo(slot);
  bubbleInfo[slot] = bubble;
}

bool BoardInfo1048::OnPickBubble(int slot, const GaugeCallback& onGauge) {
  // A pick after the last result changes nothing and reports the end again.
  if (pickInfo.empty()) return true;
  resultBubbleInfo = pickInfo.front();
  pickInfo.pop_front();
  BubbleCoreValue kind = resultBubbleInfo.core;
  int count = ++pickCounts[kind.Key()];

  GetBubble(slot)->OnPick(kind, count);
  onGauge(GetBubble(slot), count);
  for (const auto& [place, bubble] : bubbleInfo)
    if (count > 1 && bubble->IsMatchedPickResult(kind)) bubble->SetIdleTrigger();

  // allValueInfos keeps the kinds that can still be revealed. With three each of A and B and the
  // picks A, B, A, A, the first three remove one entry each, and the last removes all that is left
  // of A. The two remaining bubbles then show B, not another winner.
  if (pickInfo.empty())
    std::erase(allValueInfos, kind);
  else if (auto one = std::ranges::find(allValueInfos, kind); one != allValueInfos.end())
    allValueInfos.erase(one);
  return pickInfo.empty();
}

void BoardInfo1048::EnableCollider() {
  for (const auto& [slot, bubble] : bubbleInfo) bubble->OnEnableCollider();
}

void BoardInfo1048::DisbleCollider() {
  for (const auto& [slot, bubble] : bubbleInfo) bubble->DisableCollider();
}

void BoardInfo1048::OnShowingResult() {
  // This needs the last pick to be done, because resultBubbleInfo then holds the winning kind.
  // Picked bubbles keep their kind, and only those still face down take one from the shuffled
  // rest.
  Shuffle(allValueInfos);
  auto next = allValueInfos.begin();
  for (const auto& [slot, bubble] : bubbleInfo) {
    // With a single kind in the pot these can be the winners.
    if (bubble->IsFaceDown() && next != allValueInfos.end()) bubble->SetCoreInfo(*next++);
    bubble->IsMatchedPickResult(resultBubbleInfo.core) ? bubble->OnHit() : bubble->OnDimd();
  }
}

void BoardInfo1048::ReturnPickBubbles(GameObjectPool<PickBubble1048>& pool) {
  // The map is emptied before the first bubble is returned, so the board no longer refers to
  // bubbles that the pool may hand out again.
  for (const auto& [slot, bubble] : std::exchange(bubbleInfo, {})) pool.Return(bubble);
}

void BoardInfo1048::ClearMainBoard() {
  // A bubble that is still the first child of its slot would be destroyed here instead of going
  // back to the pool, so ReturnPickBubbles belongs before this.
  for (const Ref<SceneObject>& slot : mainBoards)
    if (Ref<SceneObject> left = slot->Child(0)) left->Destroy();
}

}  // namespace slots::s1048
