/*
 * Leads the warrior's game through its stages and passes its wins to the machine. Init has to come
 * first, since it stores the stages and both callbacks that the other steps use. After that, a
 * released handle runs SetDisableButton and NextStepView moves on, with step as the index that
 * they share.
 */
#include "slots/legacy/bonus/warrior/stages.h"

namespace client::legacy {

FIELDS(MultiBonusSender)

namespace {
void ShowHandles(const StepContainer& stage, bool isShown) {
  for (const Ref<SceneObject>& handle : stage.buttonList) {
    handle->SetActive(isShown);
    if (isShown) handle->GetComponent<MultiBonusGameWarriorDragButton>()->StartTouchEvent();
  }
}
}  // namespace

void MultiStepControl::Init(Ref<Animator> animator, std::vector<StepContainer> stages,
                            std::function<void(int)> onNextStep, std::function<void()> onButton) {
  stepContainer = std::move(stages);
  for (StepContainer& stage : stepContainer) {
    stage.isAutoRestore = false;
    stage.stepObject->SetActive(false);
    ShowHandles(stage, true);
  }
  // A later Init keeps the first animator, while the stages and callbacks are replaced.
  if (!animatorController) animatorController = animator;
  nextStepCallBack = std::move(onNextStep);
  buttonCallBack = std::move(onButton);
  step = 0;
  // The wheel measures its pieces when it is first active.
  SecondContainer().stepObject->SetActive(true);
  SecondContainer().stepObject->SetActive(false);
}

bool MultiStepControl::IsCollect(const std::vector<int>& scoreList) const {
  // Stage 0 has its win at entry 3, stage 1 at 5 and stage 2 at 7. A list that ends earlier counts
  // as no win.
  const size_t entry = step * 2 + 3;
  return entry >= scoreList.size() || scoreList[entry] == 0;
}

Ref<MultiBonusGameWarriorDragButton> MultiStepControl::FirstHandle(size_t stage) const {
  if (stage >= stepContainer.size() || stepContainer[stage].buttonList.empty()) return {};
  return stepContainer[stage].buttonList.front()->GetComponent<MultiBonusGameWarriorDragButton>();
}

void MultiStepControl::SetStep() {
  // Everything is switched off before the current stage is switched on, so this works from
  // whatever stage was shown.
  for (const StepContainer& stage : stepContainer) {
    ShowHandles(stage, false);
    stage.stepObject->SetActive(false);
  }
  CurrentContainer().stepObject->SetActive(true);
  ShowHandles(CurrentContainer(), true);
}

// The callback gets the step that is being left, and the next handle is started before step moves.
// There must be a following stage with a handle.
void MultiStepControl::NextStepView() {
  nextStepCallBack(step);
  NextStepButton()->StartStoEvent();
  ++step;
  SetStep();
}

void MultiStepControl::SetDisableButton() {
  buttonCallBack();
  // The trigger has the name of the handle's scene object, so renaming a handle breaks its
  // animation.
  for (const Ref<SceneObject>& handle : CurrentContainer().buttonList)
    animatorController->SetTrigger(handle->name);
  ShowHandles(CurrentContainer(), false);
}

// Cuts the saved bytes into 3 for an attack and 4 for the wheel, 13 in all. With 7 bytes, the
// first two stages are restored; the odd byte is dropped and the later stages get nothing.
void MultiStepControl::SetRestoreCount(const Bytes& saved) {
  ByteSpan rest = saved;
  for (int index = 0; StepContainer & stage : stepContainer) {
    const size_t size = index++ == secondWheel ? sizeof(float) : kWalls;
    stage.isAutoRestore = rest.size() >= size;
    stage.restoreData.assign(rest.begin(), rest.begin() + (stage.isAutoRestore ? size : 0));
    rest = rest.subspan(std::min(size, rest.size()));
  }
}

void MultiBonusSender::SpinScoreState(BONUSSTATE state, int64_t score) {
  using enum BONUSSTATE;
  isSpinActive = true;
  // A lost stage comes here with a score of 0 and goes directly to the total. With a score,
  // BONUSSTATE_NONE just raises the flag, and BONUSSTATE_RESTORESCOREWIN adds the score without
  // the win message.
  if (state == BONUSSTATE_RESULT || score == 0) return ShowResult(totalScore, "OnResultCallBack");
  if (state == BONUSSTATE_SCOREWIN) ShowWinMessage(score);
  if (state != BONUSSTATE_NONE) AddScore(score, "OnAddScoreCallBack", state == BONUSSTATE_SCOREWIN);
}

}  // namespace client::legacy
