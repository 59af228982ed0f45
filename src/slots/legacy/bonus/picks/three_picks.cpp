/*
 * Plays a bonus game of several steps, with the animator setting the pace. The start record is cut
 * into scores for each step and the steps are queued; touches open items of the current step, and
 * once enough are touched the rest are revealed. Events of the animation then clear the texts,
 * report the win or ask for the result. After the first step the game moves on only when the
 * callback of a reported win arrives, and it closes with the callback of the result.
 * MultiStepFinderController passes the messages to the machine and calls back itself where there
 * is no controller.
 */
#include "slots/legacy/bonus/picks/three_picks.h"

#include "engine/ui/description.h"
#include "slots/legacy/bonus/bonus_game.h"
#include "slots/legacy/components/buttons/button_state.h"
#include "slots/legacy/design/shuffle.h"
#include "slots/legacy/hub/hub.h"
#include "slots/legacy/states/restore_base.h"

namespace client::legacy {

FIELDS(StepInfo, buttons, casinoStringInfoArray)
FIELDS(MultiStepBonus, animationEventOption, stepInfoArray)
METHODS(MultiStepBonus, OnClick, OnTouch, OnAnimationEvent, OnAnimationEventNumber)
FIELDS(ZuzovuZedUriBonusGame)
METHODS(ZuzovuZedUriBonusGame, StartBonusGame, RestartBonusGame, BonusGameRestoreDataSave,
        OnAddScoreCallBack, OnResultCallBack)

void MultiStepBonus::Describe(Description& out) {
  // The numbers start again at 1 in each step. An item with a score reads "Box 2: 500", one
  // without reads "Box 2".
  for (const StepInfo& step : stepInfoArray)
    for (int number = 0; const Ref<CasinoStringInfo>& item : step.casinoStringInfoArray) {
      const std::string score = item->touchText ? item->touchText->Text() : "";
      out.Label(item, Format("Box {0}{1}{2}", ++number, score.empty() ? "" : ": ", score));
    }
}

// --- the bonus list -----------------------------------------------------------------------------

MultiStepBonusGameInfoManager::MultiStepBonusGameInfoManager(SlotBonusGameInfo start)
    : info(std::move(start)), feverList(FeverSuffle({2, 2, 3, 4, 5}, GetFever())) {}

// Both ends are held inside the list, so a short record gives fewer scores or none: of ten
// entries, Cut(9, 3) returns only the last.
std::vector<int> MultiStepBonusGameInfoManager::Cut(size_t first, size_t count) const {
  const std::vector<int>& list = info.scoreList;
  return {list.begin() + std::min(first, list.size()),
          list.begin() + std::min(first + count, list.size())};
}

// Shuffles its own copy, then swaps the first entry equal to notFever to the front. If 2, 2, 3, 4,
// 5 is shuffled to 5, 2, 4, 3, 2 and the value is 4, the result is 4, 2, 5, 3, 2. A value that is
// not in the list leaves the plain shuffle.
std::vector<int> MultiStepBonusGameInfoManager::FeverSuffle(std::vector<int> fever, int notFever) {
  ShuffleManager::Out::Shuffle(fever);
  if (auto own = std::ranges::find(fever, notFever); own != fever.end())
    std::iter_swap(own, fever.begin());
  return fever;
}

void MultiStepBonusGameInfoManager::GameResultScore() const {
  if (info.sender) info.sender->SendMessage("OnBonusGameTotalScore", TotalAmount());
}

void MultiStepBonusGameInfoManager::GameEnd() const {
  if (info.sender) info.sender->SendMessage("OnBonusGameEnd");
}

// --- a step -------------------------------------------------------------------------------------

MultiStepBonusStep::MultiStepBonusStep(const StepInfo& design) : StepInfo(design) {
  // Builds the list in the order of the design, because touches address items by their position.
  // The controllers sit on the scene objects and outlive the step, so later steps and games find
  // them again.
  for (const Ref<CasinoStringInfo>& texts : casinoStringInfoArray) {
    auto item = texts->GetComponent<CasinoStringInfoController>();  // of an earlier step or game
    if (!item) item = texts->object->AddComponent<CasinoStringInfoController>();
    item->touchText = texts->touchText;
    item->centerText = texts->centerText;
    stringInfoList.push_back(item);
  }
  // A reused controller can still be marked as touched, and ViewTouchText would then ignore it.
  ViewTextReset();
}

int64_t MultiStepBonusStep::TotalWin() const {
  // The 64-bit start value makes the whole sum run in 64 bits although the scores are ints. It
  // covers all win scores of the step, opened or not.
  return std::accumulate(winScoreList.begin(), winScoreList.end(), int64_t{0});
}

// touchCount is both the number of touches and the index of the next score, so each call uses one
// up. Past the end the count still rises and the result is empty.
std::optional<int> MultiStepBonusStep::GetWinScore() {
  const auto next = static_cast<size_t>(touchCount++);
  return next < winScoreList.size() ? std::optional(winScoreList[next]) : std::nullopt;
}

std::optional<int> MultiStepBonusStep::GetViewScore(size_t index) const {
  return index < viewScoreList.size() ? std::optional(viewScoreList[index]) : std::nullopt;
}

std::optional<int> MultiStepBonusStep::GetCurrentScore(const MultiStepBonusGameInfoManager& manager,
                                                       int currentTotalScore) {
  return isFever ? manager.GetTotalScore() - currentTotalScore : GetWinScore();
}

void MultiStepBonusStep::ViewTouchText(int item) {
  // A bad number or a second touch of the same item must leave before GetWinScore, or it would use
  // up a score and count as a touch.
  if (item < 0 || item >= std::ssize(stringInfoList) || stringInfoList[item]->GetisTouch()) return;
  stringInfoList[item]->SetText(GetWinScore());
  stringInfoList[item]->SetTouch(true);
}

void MultiStepBonusStep::ViewOtherText() {
  // Untouched items take the view scores in order, without gaps: if the middle one of three was
  // touched, the first gets score 0 of the list and the last gets score 1.
  for (size_t next = 0; const auto& item : stringInfoList)
    if (!item->GetisTouch()) item->SetText(GetViewScore(next++));
}

void MultiStepBonusStep::ViewTextReset() {
  for (const auto& item : stringInfoList) {
    item->SetText({});
    item->SetTouch(false);
  }
}

// --- the machine --------------------------------------------------------------------------------

void MultiStepFinderController::GetFinder() {
  // A part that is not in the scene leaves its object empty, and the senders below test for that.
  auto objectOf = [](Ref<Component> part) { return part ? part->object : nullptr; };
  characterObject = World::Current().Find("/Character");
  slotGameController = objectOf(SlotGameController::Instance());
  gameSpinObject = objectOf(FindInScene<SlotGameButtonStateCommon>());
  interfaceStandard = objectOf(FindInScene<SlotGameUserInterfaceBase>());
}

ValueList MultiStepFinderController::CreatAddScoreList(int64_t score, Ref<SceneObject> target,
                                                       std::string message, bool isAnimation) {
  return BonusGame::CreateAddScoreList({}, score, target, std::move(message), isAnimation);
}

void MultiStepFinderController::Request(std::string_view message, int64_t score,
                                        Ref<SceneObject> callbackObject, std::string callback,
                                        bool isAnimation) const {
  // Without a controller the callback is sent straight away with the same score, so the game does
  // not wait for an answer that cannot come.
  if (slotGameController)
    slotGameController->SendMessage(
        message, CreatAddScoreList(score, callbackObject, callback, isAnimation));
  else
    callbackObject->SendMessage(callback, score);
}

void MultiStepFinderController::SendSlotControllerAddScore(int64_t score,
                                                           Ref<SceneObject> callbackObject,
                                                           std::string callback,
                                                           bool isAnimation) const {
  Request("OnAddScore", score, callbackObject, std::move(callback), isAnimation);
}

void MultiStepFinderController::SendSlotControllerScoreResult(int64_t score,
                                                              Ref<SceneObject> callbackObject,
                                                              std::string callback,
                                                              bool isAnimation) const {
  Request("OnScoreResult", score, callbackObject, std::move(callback), isAnimation);
}

void MultiStepFinderController::SendSlotButtonState() const {
  if (gameSpinObject) gameSpinObject->SendMessage("OnEnableSpin");
}

void MultiStepFinderController::SendSlotInterface(int64_t score, bool isFever) const {
  if (!interfaceStandard) return;
  // Fever wins and wins of 0 send an empty message instead of a score.
  if (score > 0 && !isFever)
    interfaceStandard->SendMessage("OnGameScoreMessage", score);
  else
    interfaceStandard->SendMessage("OnGameMessage", "");
}

// --- the game -----------------------------------------------------------------------------------

void ZuzovuZedUriBonusGame::StartBonusGame(const SlotBonusGameInfo& value) {
  // Replaces the record of an earlier game, and has to come before Init, which cuts its scores.
  bonusGameInfoManager.emplace(value);
  animator->SetTrigger("BonusGameStart");
  Init();
}

void ZuzovuZedUriBonusGame::RestartBonusGame(const SlotInfoRestoreDataBonus& data) {
  // Begins again at the first step; no earlier touches are taken over. The record must carry a
  // sender for the message below.
  StartBonusGame(data.slotBonusGameInfo);
  data.slotBonusGameInfo.sender->SendMessage("OnShowRestore", false);
}

void ZuzovuZedUriBonusGame::Init() {
  constexpr size_t kFirstStep = 3;
  // Drops steps that an unfinished game may have left in the queue.
  stepQueue = {};
  multiStepBonusFinder.GetFinder();
  for (const StepInfo& design : stepInfoArray) {
    // The queue size is the index of the step being built, so it must be read before emplace. With
    // three items a step, the blocks begin at entries 3, 6 and 9, each with its win scores first
    // and its view scores after them. This relies on all steps having the same number of items.
    const size_t first = kFirstStep + stepQueue.size() * design.casinoStringInfoArray.size();
    MultiStepBonusStep& next = stepQueue.emplace(design);
    next.winScoreList = bonusGameInfoManager->Cut(first, winScoreLength);
    next.viewScoreList = bonusGameInfoManager->Cut(first + winScoreLength, ViewScoreLength);
  }
  step = 0;
  EventNextStep();
}

void ZuzovuZedUriBonusGame::EventNextStep() {
  // The animator counts rounds from 1. With three steps the fourth call sets 4 and leaves no
  // current step, so OnTouch then does nothing.
  animator->SetInteger("roundReady", ++step);
  animator->SetInteger("touchIndex", 0);
  currentStep.reset();
  if (stepQueue.empty()) return;
  currentStep = std::move(stepQueue.front());
  stepQueue.pop();
}

void ZuzovuZedUriBonusGame::OnTouch(int getTouchNum) {
  if (!currentStep) return;
  // Items count from 0 but the animator's touchIndex from 1, as 0 means that nothing is touched
  // yet. The value -1 tells it that the step is complete.
  animator->SetInteger("touchIndex", getTouchNum + 1);
  currentStep->ViewTouchText(getTouchNum);
  if (!GetTouchComplate(currentStep->GetTouchCount())) return;
  currentStep->ViewOtherText();
  animator->SetInteger("touchIndex", -1);
}

void ZuzovuZedUriBonusGame::OnAnimationEventNumber(int animationEventNumber) {
  // The number is a position in animationEventOption, and the name found there is handled like an
  // event that carries it directly.
  OnAnimationEvent({.stringParameter = animationEventOption.at(animationEventNumber)});
}

void ZuzovuZedUriBonusGame::OnAnimationEvent(const AnimationEvent& event) {
  const std::string& name = event.stringParameter;
  if (name == "OnTextDisable" && currentStep) {
    currentStep->ViewTextReset();
  } else if (name == "OnAddScoreEvent") {
    // Read first: the callback moves on to the next step.
    const int64_t won = currentStep && bonusGameInfoManager
                            ? currentStep->TotalWin() * bonusGameInfoManager->info.betMoney
                            : 0;
    const bool isFever = currentStep && currentStep->isFever;
    // The score sent here is 0. The win goes to the interface alone: scores of 2 and 3 at a bet of
    // 100 show 500. The full amount follows with OnResultEvent.
    multiStepBonusFinder.SendSlotControllerAddScore(0, object, "OnAddScoreCallBack", true);
    multiStepBonusFinder.SendSlotButtonState();
    multiStepBonusFinder.SendSlotInterface(won, isFever);
  } else if (name == "OnResultEvent" && bonusGameInfoManager) {
    multiStepBonusFinder.SendSlotControllerScoreResult(bonusGameInfoManager->TotalAmount(), object,
                                                       "OnResultCallBack", true);
  }
}

void ZuzovuZedUriBonusGame::OnAddScoreCallBack(int64_t score) {
  currentTotalScore = score;
  EventNextStep();
}

void ZuzovuZedUriBonusGame::OnResultCallBack() {
  zqDebug::Log("Bonus Result");
  currentStep.reset();
  // Emptying the manager first means that a repeated callback finds nothing and reports no second
  // end, and that a game started by these messages keeps its own record.
  if (auto ended = std::exchange(bonusGameInfoManager, {})) {
    ended->GameResultScore();
    ended->GameEnd();
  }
}

}  // namespace client::legacy
