/*
 * Assigns progress entries to the kinds of a pick game and flies copies of the pot's bubbles into
 * them. OnStart must run before the other calls, because they find their entry by the core it
 * stores. When a copy lands, its flight calls Open, which starts counting up the jackpot stored in
 * that entry. The copies come from pools and stay in bubbleInfos_ until ReturnObject hands them
 * back.
 */
#include "slots/machines/1048/pick_displays_1048.h"

#include "engine/ui/description.h"
#include "engine/ui/text.h"
#include "slots/framework/framework.h"
#include "slots/machines/1048/jackpots_1048.h"

namespace slots::s1048 {

FIELDS(PickProgressHUD1048::ProgressInfo, anim, jackpotCountText, jackpotGrades, colors,
       bubbleTarget, textDuration)
FIELDS(PickProgressHUD1048, progressInfo, kmbMaxLength)
FIELDS(TopBubblePick1048, bubbleRef, bubblePool, bubbleMoveTime, bubbleDeleteDelayTime,
       bubbleMoveEase, bubbleMoveTempo, bubbleMoveEndDelayTime, progressHUD, mainCenterArea,
       sideArea, moveStartSound, moveEndSound)

// --- progress

void PickProgressHUD1048::ProgressInfo::SetJackpotGradeNColor(BubbleCoreValue core,
                                                              int64_t winCoins) {
  currentCore = core;
  jackpotWinCoins = winCoins;
  // The amount is just stored here. The text stays at 0 until Open counts it up, and Describe
  // leaves out the payout as long as it reads 0.
  SetNumber(jackpotCountText, 0);
  core.ShowMarks(jackpotGrades, colors);
}

void PickProgressHUD1048::ProgressInfo::SetJackpotWinCoins(const KMBOption& option) {
  SetNumber(jackpotCountText, jackpotWinCoins, {.kmb = option}, textDuration);
}

void PickProgressHUD1048::OnStart(const BubbleList& centerInfos,
                                  const std::vector<int64_t>& jackpots) {
  // The option outlives a game, so its forced unit is set back before the new jackpots pass
  // through it. The entries share this one option when they open.
  kmbOption_.forceKMBUnitIndex = -1;
  for (ProgressInfo& entry : progressInfo) entry.Init();
  // With 5 entries and 3 bubbles, i starts at 2 and fills entries 2 to 4, while 0 and 1 keep the
  // default core. More bubbles than entries would wrap the unsigned start, and at() would throw.
  for (size_t i = progressInfo.size() - centerInfos.size(); BubbleInfo1048 * bubble : centerInfos) {
    int64_t jackpot = ItemAt(jackpots, bubble->core.JackpotGrade());
    StringUtils::SetForceUnitKMB(kmbOption_, jackpot, kmbMaxLength, 0);
    progressInfo.at(i++).SetJackpotGradeNColor(bubble->core, jackpot);
  }
}

PickProgressHUD1048::ProgressInfo* PickProgressHUD1048::GetProgressInfo(BubbleCoreValue core) {
  for (ProgressInfo& entry : progressInfo)
    if (entry.IsMatched(core)) return &entry;
  LogInfo(
      Format("GetProgressIndex is not found : jp ({0}) colorINdex ({1})", core.value, core.index));
  return nullptr;
}

void PickProgressHUD1048::Open(BubbleCoreValue core) {
  ProgressInfo* entry = GetProgressInfo(core);
  if (!entry) return;
  entry->anim->SetTrigger(TRIGGER_OPEN);
  entry->SetJackpotWinCoins(kmbOption_);
}

void PickProgressHUD1048::ShowOn(BubbleCoreValue core) {
  if (ProgressInfo* entry = GetProgressInfo(core)) entry->anim->SetTrigger(TRIGGER_ON);
}

void PickProgressHUD1048::GaugeOn(BubbleCoreValue core, int count) {
  // Despite its name, the gauge is an integer parameter. Describe reads it back as the number of
  // pops, so no other count is kept here.
  if (ProgressInfo* entry = GetProgressInfo(core)) entry->anim->SetInteger(TRIGGER_GAUGE, count);
}

void PickProgressHUD1048::OnHit(BubbleCoreValue core) {
  for (ProgressInfo& entry : progressInfo)
    if (!entry.IsDefaluteCore())
      entry.anim->SetTrigger(entry.IsMatched(core) ? TRIGGER_HIT : TRIGGER_OFF);
}

void PickProgressHUD1048::Describe(Description& out) {
  out.HideChildren();
  for (ProgressInfo& entry : progressInfo)
    if (!entry.IsDefaluteCore()) {
      out.Line(Format("{0}: {1} of 3", entry.currentCore.InWords(),
                      entry.anim->GetInteger(TRIGGER_GAUGE)));
      if (entry.jackpotCountText->text != "0") out.Add("pays " + entry.jackpotCountText->text);
    }
}

// --- the pot's bubbles

void TopBubblePick1048::Initialize(const BubbleList& centerInfos) {
  bubbleOP_.Create(bubbleRef, bubblePool);
  ReturnObject();
  for (BubbleInfo1048* original : centerInfos) {
    // GetBubbleInfos hands out pointers to these elements. A deque doesn't move them when it grows
    // at the end, as a vector could.
    BubbleInfo1048& copy =
        bubbleInfos_.emplace_back(original->core, original->posType, original->stateType());
    copy.SetBubble(bubbleOP_.Of(copy.core).Get());
    // The parent is set before the next slot is drawn, since a side slot counts as taken once it
    // has a child. There must be a free one for each bubble that isn't the top one.
    copy.SetParent(copy.core.IsTop() ? mainCenterArea : GetRandomSideTransform());
  }
}

Ref<SceneObject> TopBubblePick1048::GetRandomSideTransform() const {
  std::vector<Ref<SceneObject>> free = sideArea;
  std::erase_if(free, [](const Ref<SceneObject>& slot) { return slot->ChildCount() > 0; });
  return free.at(GetRandomIndex(free));
}

BubbleList TopBubblePick1048::GetBubbleInfos() {
  BubbleList bubbles;
  for (BubbleInfo1048& bubble : bubbleInfos_) bubbles.push_back(&bubble);
  return bubbles;
}

Routine TopBubblePick1048::OnMoveBubbleToHUD() {
  for (BubbleInfo1048* bubble : SortedByValue(GetBubbleInfos())) {
    // Flights are started without being awaited, so they may overlap. Three bubbles take three
    // tempos plus the end delay, whatever bubbleMoveTime is.
    if (auto* entry = progressHUD->GetProgressInfo(bubble->core))
      StartRoutine(OnMoveBubble(bubble->Bubble(), bubble->core, entry->bubbleTarget->Position()));
    co_await Seconds(bubbleMoveTempo);
  }
  co_await Seconds(bubbleMoveEndDelayTime);
}

Routine TopBubblePick1048::OnMoveBubble(Ref<SceneObject> bubble, BubbleCoreValue core,
                                        Vec3 target) {
  Play(moveStartSound);
  co_await Tween::Move(bubble, target, bubbleMoveTime).SetEase(bubbleMoveEase);
  Play(moveEndSound);
  progressHUD->Open(core);
  co_await Seconds(bubbleDeleteDelayTime);
  bubble->SetActive(false);
  // Undoes the flight's move, as the pool will hand this object out again.
  bubble->SetPosition({});
}

// The pools stay for the next game; new ones would leave their objects behind each time.
void TopBubblePick1048::ReturnObject() {
  for (BubbleInfo1048& bubble : bubbleInfos_) bubbleOP_.Of(bubble.core).Return(bubble.Bubble());
  bubbleInfos_.clear();
}

}  // namespace slots::s1048
