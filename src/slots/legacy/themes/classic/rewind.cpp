/*
 * Pays a line win again for each rewind that a result grants, with the reels running backwards in
 * between. After a stop the check state starts or continues the rewind, pays, plays the shake, and
 * then either leaves or counts one rewind off and fires "IsReWind". The loop state lets ordinary
 * spins pass and, in a rewind, takes over the reels' listeners for one more run. Only the loop
 * state creates the controller, so it has to be entered first. IsRewind and currentRewindCount
 * carry the progress from one stop to the next.
 */
#include "slots/legacy/themes/classic/rewind.h"

#include "slots/legacy/components/buttons/button_state.h"
#include "slots/legacy/host/animator_director.h"
#include "slots/legacy/hub/hub.h"
#include "slots/legacy/themes/classic/respin.h"

namespace client::legacy {

FIELDS(ClassicRewindController)
METHODS(ClassicRewindController, OnStopEndReelSpin)
FIELDS(SlotMachineStateRewindLoop)
FIELDS(SlotMachineStateRewindCheck)

void ClassicRewindController::Init() {
  slotGameButtonState = FindInScene<SlotMachineGameButtonState>();
  director = Hub().slotMachineAnimatorDirector->InGameAnimator();
  targetReelManager = &Hub().reelManager->Current();
  SetReelStartPosition();
}

// A start sets the count once for a result, since later stops find IsRewind set; an end takes
// effect only at a count of 0. Two rewinds make a list of 3 + 2 * 7 = 17 entries: the first stop
// sets the count to 2, the check state takes it to 1 and then to 0, and the third stop ends the
// rewind. The line has then paid three times.
void ClassicRewindController::IsRewindGame(bool start) {
  using enum ReelStripsSprite::ReelDirection;
  if (start) {
    totalRewindCount = RespinBonusInfo::CountIn(rewindBonusInfo);
    // An empty list gives (0 - 3) / 7, which is cut to 0. That equals the idle count, so nothing
    // starts.
    if (IsRewind || currentRewindCount == totalRewindCount) return;
    currentRewindCount = totalRewindCount;
  } else if (currentRewindCount != 0) {
    return;
  }
  IsRewind = start;
  ChangeReelMoveDirection(start ? UP : DOWN);
}

// --- the reels

void ClassicRewindController::SetReelStartPosition() {
  // Has to be read while the reels stand still, because PlaceCells works out every position from
  // these and not from where a cell is now.
  startPosition.clear();
  for (const Ref<ReelStripsSprite>& reel : targetReelManager->reelStripsList) {
    std::vector<Vec3>& places = startPosition.emplace_back();
    for (const ReelSprite& cell : reel->CurrentReel()) places.push_back(cell.symbol->GetPosition());
  }
}

void ClassicRewindController::PlaceCells(int reelIndex, float height) {
  for (int cell = 0; const Vec3& at : startPosition.at(reelIndex))
    targetReelManager->Reel(reelIndex).GetReel(cell++).symbol->SetPosition(at + Vec3{0, height, 0});
}

void ClassicRewindController::RestoreReelPosition() {
  for (int reel = 0; reel < std::ssize(startPosition); ++reel) PlaceCells(reel, 0);
}

void ClassicRewindController::ChangeReelMoveDirection(ReelStripsSprite::ReelDirection direction) {
  for (const auto& reel : targetReelManager->reelStripsList) reel->moveDirection = direction;
}

void ClassicRewindController::SetRewindReelIndex() {
  Hub().reelManager->SetReelStopSymbolIndex(Hub().Result().DisplaySymbolInfo);
}

void ClassicRewindController::ChangeTargetReelManager(Ref<ReelManager> reels) {
  targetReelManager = reels;
  listening_.TakeOver(reels, object);
}

// Restores the usual listeners before the message that all reels have stopped.
void ClassicRewindController::OnStopEndReelSpin() {
  director->SetInteger("rot_show", 0);
  if (targetReelManager->reelMoveEndCount == targetReelManager->ReelCount()) listening_.GiveBack();
}

// --- the effect, whose animation takes "isRewindEffect" off when it ends

Routine ClassicRewindController::RewindAnimation() {
  director->SetTrigger(IsRewind ? "isRewindTrigger" : "isRewindEnd");
  // Set before the shaking starts, as ReWindShaking runs only while it is true.
  director->SetBool("isRewindEffect", true);
  RewindShakingReel();
  co_await While([this] { return director->GetBool("isRewindEffect"); });
}

void ClassicRewindController::RewindShakingReel() {
  for (int reel = 0; reel < targetReelManager->ReelCount(); ++reel)
    StartRoutine(ReWindShaking(reel, shakeAmount, shakeMax, shakeIncrease));
}

Routine ClassicRewindController::ReWindShaking(int reelIndex, float amount, float max,
                                               float increase) {
  PlaceCells(reelIndex, 0);
  // The cells jump above and below their places in turn. The amount grows up to max, so a max of 6
  // means 12 units either way. The flag is tested before each move, so a wait that outlasts the
  // effect moves nothing afterwards.
  for (float sign = 1; director->GetBool("isRewindEffect"); sign = -sign) {
    PlaceCells(reelIndex, 2 * sign * amount);
    amount = std::min<float>(amount + increase * Clock::Delta(), max);
    co_await Seconds(0.05);
  }
}

// Unlike the money's own count-up, it grades the win of all passes so far.
Routine ClassicRewindController::RewindShowScore(int64_t score) {
  const Ref<SlotGameMoneyBase> money = Hub().money;
  slotGameButtonState->OnSpinButtonEnable(true);
  // While another count-up runs, the score goes to the money's own routine and no second count
  // starts here.
  if (money->IsPlayingShowScore) co_return co_await money->ShowScore(score);
  if (score > 0) {
    money->IsPlayingShowScore = true;
    money->SkipShowScore = false;
    // Each step is shown as these two plus the counted part, so the steps do not add up on each
    // other. With 500 won before and a score of 200, the sound is chosen for 700 and the win runs
    // from 500 to 700.
    const int64_t win = money->WinPoint, balance = money->PlayPoint;
    auto show = [&](int64_t counted) {
      money->SetWinPoint(win + counted);
      money->SetPlayPoint(balance + counted);
    };
    co_await money->PlaySound(win + score);
    for (SlotGameMoneyBase::Counter counter(*money);
         counter.Current() < static_cast<double>(score) && !money->SkipShowScore;
         co_await NextFrame()) {
      counter.Step(score);
      show(static_cast<int64_t>(counter.Current()));
    }
    // Lands on the exact sum, whether the player skipped or the last step fell beside it.
    show(score);
    money->IsPlayingShowScore = false;
    co_await money->StopSound();
  }
  slotGameButtonState->OnSpinButtonEnable(false);
}

// --- the states

Routine SlotMachineStateRewindLoop::Enter(Ref<StateMachine> machine) {
  if (!RewindController) RewindController = FindInScene<ClassicRewindController>();
  if (!RewindController) {
    RewindController = SceneObject::Create("ClassicRewindBonusGame", object)
                           ->AddComponent<ClassicRewindController>();
    RewindController->Init();
  }
  if (!RewindController->IsRewind) co_return machine->GoNext();
  const Ref<ReelManager> reels = RewindController->targetReelManager;
  reels->Reel(2).addStopTime = 0;
  // Needed for each rewind, since the listeners are given back whenever all reels have stopped.
  RewindController->ChangeTargetReelManager(reels);
  machine->animator->SetTrigger("IsReWind");
}

Routine SlotMachineStateRewindCheck::Enter(Ref<StateMachine> machine) {
  if (!RewindController) RewindController = FindInScene<ClassicRewindController>();
  const Ref<ClassicRewindController> rewind = RewindController;
  rewind->rewindBonusInfo = Hub().Result().BonusGameInfo;
  rewind->IsRewindGame(true);
  rewind->SetReelStartPosition();
  // Skipped at the stop that starts the rewind, where both counts are still equal.
  if (rewind->IsRewind && rewind->totalRewindCount != rewind->currentRewindCount)
    rewind->director->SetTrigger("isRewindTrigger");
  Hub().reelEvent->StartShowLineEvent(Hub().Model());
  co_await rewind->RewindShowScore(Hub().Result().TotalLineScore);
  // Comes before the animation, which chooses its trigger by IsRewind: at a count of 0 it must
  // already be the ending one.
  rewind->IsRewindGame(false);
  co_await rewind->RewindAnimation();
  // The shake can end with the cells off their places.
  rewind->RestoreReelPosition();
  if (!rewind->IsRewind) co_return machine->GoNext();
  --rewind->currentRewindCount;
  Hub().HideReserveSpin();
  // The result has not changed, so the reels are told to stop on the symbols they show now.
  rewind->SetRewindReelIndex();
  machine->animator->SetTrigger("IsReWind");
}

}  // namespace client::legacy
