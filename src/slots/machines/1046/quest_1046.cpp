/*
 * Shows progress along a road of chapters, each a row of steps, where the last step of one chapter
 * can be the same node as step 0 of the next. QuestHUD1046 sends a position to its groups; the one
 * that holds the chapter becomes visible, sets the state of its nodes and fills its slider. Moves
 * go through Walk, which advances one step per interval and shows each new position with
 * SetChapter. Road positions come from ConvertChapterToRoadIndex, which counts a shared node once.
 */
#include "slots/machines/1046/quest_1046.h"

#include "engine/ui/description.h"
#include "slots/machines/common/common.h"

namespace slots::s1046 {

FIELDS(QuestStep1046, animator, clearObject, progressObject)
FIELDS(QuestHudItem1046::Chapter, id, stepList)
FIELDS(QuestHudItem1046, zeroStepIsClear, slider, startEffect, chapterList)
FIELDS(QuestHUD1046, road, toolTip, questItemList, normalStepSFX, bonusStepSFX)
METHODS(QuestHUD1046, OpenQuestMap, OpenToolTip)

void QuestStep1046::SetState(QuestStepState state, bool force) {
  // Indexed by the state's value, so the order here has to match the enumerators of
  // QuestStepState.
  constexpr int kTriggerOfState[] = {TRIGGER_NONE, TRIGGER_CLEAR, TRIGGER_PROGRESS,
                                     TRIGGER_PROGRESS_AND_CLEAR};
  state_ = state;
  // ClearAndProgress shows neither of the two objects; that state is left to the animator.
  SetShown(clearObject, state == QuestStepState::Clear);
  SetShown(progressObject, state == QuestStepState::Progress);
  int trigger = kTriggerOfState[static_cast<size_t>(state)];
  // SetStep sets its nodes again on every move, so an unchanged trigger is skipped unless force is
  // set.
  if (!animator || (!force && trigger == currentTrigger_)) return;
  currentTrigger_ = trigger;
  animator->SetInteger(TRIGGER_NAME, trigger);
}

// --- a group of chapters

void QuestHudItem1046::OnCreated() {
  if (!slider || chapterList.empty()) return;
  const Chapter &head = chapterList.front(), &tail = chapterList.back();
  float first = ItemAt(head.stepList, 0)->object->LocalPosition().x;
  float last = ItemAt(tail.stepList, tail.StepCount() - 1)->object->LocalPosition().x;
  // The distances of both end nodes from the origin add up to the width: nodes at -300 and 300
  // give 600.
  sliderWidth = std::abs(last) + std::abs(first);
  slider->interactable = false;
  SceneObject& bar = *slider->object;
  Vec3 place = bar.LocalPosition();
  bar.SetSize({sliderWidth, bar.Size().y});
  // With the pivot at the left edge, the bar placed at the first node's x stretches right from
  // there to the last node.
  bar.SetPivot({0, 0.5f});
  bar.SetLocalPosition({first, place.y, place.z});
}

auto QuestHudItem1046::GetChapter(int id) const -> const Chapter* {
  auto found = std::ranges::find(chapterList, id, &Chapter::id);
  return found == chapterList.end() ? nullptr : &*found;
}

void QuestHudItem1046::ChangeState(QuestPosition at, QuestStepState state, bool force) {
  // Does nothing if this group lacks the chapter, which lets QuestHUD1046 send the same change to
  // every group.
  if (const Chapter* chapter = GetChapter(at.chapter))
    if (Ref<QuestStep1046> node = ItemAt(chapter->stepList, at.step)) node->SetState(state, force);
}

QuestStepState QuestHudItem1046::StateOf(QuestPosition node, QuestPosition current) const {
  using enum QuestStepState;
  if (node == current) return current.step == 0 && zeroStepIsClear ? ClearAndProgress : Progress;
  // The chapter is compared before the step, so {0, 4} lies before {1, 0} although its step is
  // higher.
  return std::tie(node.chapter, node.step) < std::tie(current.chapter, current.step) ? Clear : None;
}

void QuestHudItem1046::SetStep(QuestPosition at) {
  if (!ContainsID(at.chapter)) return;
  SetShown(startEffect, at == QuestPosition{chapterList.front().id, 0});
  // Starts at the left end of a centred bar and then follows the last node reached.
  float reachedX = sliderWidth * -0.5f;
  Ref<QuestStep1046> current;
  for (const Chapter& chapter : chapterList)
    for (int step = 0; step < chapter.StepCount(); ++step) {
      Ref<QuestStep1046> node = chapter.stepList[step];
      // At {0, 4} the shared node is set to Progress; visited again as {1, 0} it would count as
      // not reached and fall back to None.
      if (node == current) continue;  // it also begins the next chapter
      QuestStepState state = StateOf({chapter.id, step}, at);
      if (state != QuestStepState::None) reachedX = node->object->LocalPosition().x;
      if (at == QuestPosition{chapter.id, step}) current = node;
      node->SetState(state, false);
    }
  if (slider && sliderWidth > 0)
    slider->SetValue((reachedX - slider->object->LocalPosition().x) / sliderWidth);
}

// --- the road

void QuestHUD1046::OnCreated() { slotMachine = object->GetComponentInParent<SlotMachine>(true); }

void QuestHUD1046::SetChapter(QuestPosition at) {
  shown_ = at;
  for (const Ref<QuestHudItem1046>& group : questItemList) {
    bool holdsChapter = group->ContainsID(at.chapter);
    group->object->SetActive(holdsChapter);
    if (!holdsChapter) continue;
    currentQuestItem = group;
    group->SetStep(at);
  }
  if (road) road->MoveTo(ConvertChapterToRoadIndex(at));
}

Routine QuestHUD1046::SetChapter(QuestPosition start, QuestStepState startState, QuestPosition end,
                                 float moveInterval, bool enableSound) {
  // Only the state of the start changes here, so the start must already be on show; the overload
  // below shows it first.
  ChangeState(start, startState, false);
  co_await Walk(start, end, moveInterval, enableSound);
}

Routine QuestHUD1046::SetChapter(QuestPosition start, QuestPosition end, float moveInterval,
                                 bool enableSound) {
  SetChapter(start);
  co_await Walk(start, end, moveInterval, enableSound);
}

Routine QuestHUD1046::Walk(QuestPosition at, QuestPosition end, float moveInterval,
                           bool enableSound) {
  int roadIndex = ConvertChapterToRoadIndex(at);
  // The end is tested after a step, so at least one move is tried even when start and end are
  // equal.
  do {
    bool staysInChapter = IsValid(at) && !IsLastStep(at);
    // After the last step of a chapter comes step 0 of the next. With five steps, {0, 3} leads to
    // {0, 4} and then to {1, 0}.
    at = staysInChapter ? QuestPosition{at.chapter, at.step + 1} : QuestPosition{at.chapter + 1, 0};
    // The road ends here, so the walk stops even though it has not met the end position.
    if (!IsValid(at)) break;
    // Crossing into the next chapter adds 0, so the road stays where it is, but the interval is
    // still waited out.
    if (road) road->MoveTo(roadIndex, roadIndex + staysInChapter, moveInterval);
    roadIndex += staysInChapter;
    co_await Seconds(moveInterval);
    SetChapter(at);
    // Entering a new chapter makes no sound, as the place on the road is the one just reached.
    if (enableSound && staysInChapter) PlayStepSFX(IsLastStep(at));
  } while (at != end);
}

void QuestHUD1046::ChangeState(QuestPosition at, QuestStepState state, bool force) {
  for (const Ref<QuestHudItem1046>& group : questItemList) group->ChangeState(at, state, force);
}

int QuestHUD1046::ConvertChapterToRoadIndex(QuestPosition at) const {
  int index = 0;
  for (const Ref<QuestHudItem1046>& group : questItemList)
    for (const QuestHudItem1046::Chapter& chapter : group->chapterList) {
      if (chapter.id == at.chapter && at.step >= 0 && at.step < chapter.StepCount())
        return index + at.step;
      // One less than the step count, because the last step is also the next chapter's first. With
      // five steps per chapter, {0, 4} and {1, 0} both give 4, and {1, 2} gives 6.
      index += chapter.StepCount() - 1;
    }
  // A position that no chapter holds ends up at the last index of the road.
  return index;
}

int QuestHUD1046::StepCount(int chapter) const {
  for (const Ref<QuestHudItem1046>& group : questItemList)
    if (const QuestHudItem1046::Chapter* found = group->GetChapter(chapter))
      return found->StepCount();
  return 0;
}

void QuestHUD1046::OpenQuestMap() {
  if (!slotMachine) return;
  const SlotMachineInfo& info = *slotMachine->Info;
  // The map opens only from an idle machine outside free spins. Auto spin blocks it as well,
  // except when the free spins have just ended.
  if ((slotMachine->autoSpin && !info.IsFreespinEnd) || info.IsFreespin ||
      slotMachine->CurrentState != SlotMachineState::IDLE)
    OpenToolTip();
  else
    onQuestMapOpen();
}

void QuestHUD1046::OpenToolTip() { SetTrigger(toolTip, OPEN_TRIGGER); }
void QuestHUD1046::PlayStepSFX(bool isBonusStep) const {
  Play(isBonusStep ? bonusStepSFX : normalStepSFX);
}

void QuestHUD1046::Describe(Description& out) {
  for (const Ref<QuestHudItem1046>& group : questItemList) out.Label(group->slider, "");
  // Step 0 is the starting point and not counted, so a chapter with five steps reads as "of 4".
  if (IsValid(shown_))
    out.Line(Format("Quest: chapter {0}, step {1} of {2}", shown_.chapter + 1, shown_.step,
                    StepCount(shown_.chapter) - 1));
  if (slotMachine) return;  // the whole road is for the popups
  for (const Ref<QuestHudItem1046>& group : questItemList)
    for (const QuestHudItem1046::Chapter& chapter : group->chapterList) {
      out.Line(Format("Chapter {0}:", chapter.id + 1));
      for (int step = 1; step < chapter.StepCount(); ++step) {
        std::string words = IsLastStep({chapter.id, step}) ? "bonus" : "hunt";
        // Comparing road indices marks a shared node under either name: at {1, 0} the star goes to
        // the last step of chapter 0, since this loop leaves out step 0.
        bool isShown =
            ConvertChapterToRoadIndex({chapter.id, step}) == ConvertChapterToRoadIndex(shown_);
        out.Add(isShown ? "*" + words + "*" : words);
      }
    }
}

}  // namespace slots::s1046
