#include "slots/legacy/features/free_retrigger.h"

#include "slots/legacy/design/casino_string.h"
#include "slots/legacy/host/animator_director.h"
#include "slots/legacy/hub/hub.h"

namespace client::legacy {

FIELDS(SlotMachineFreeRetrigger)

void SlotMachineFreeRetrigger::Init(int64_t scatterScore, int winCount, int totalCount) {
  winFreeScatterScore = scatterScore;
  winFreeCount = winCount;
  totalFreeCount = totalCount;
}

Routine SlotMachineFreeRetrigger::ShowScatterMainResult() {
  return Hub().freeGameController->UpdateScatterEvent(ScatterDelay, winFreeCount, totalFreeCount,
                                                      true);
}

Routine SlotMachineFreeRetrigger::ShowScatterFreeResult() {
  SetInfo();
  ShowRetrigger();
  co_await Hub().freeGameController->UpdateScatterEvent(ScatterDelay, winFreeCount, totalFreeCount,
                                                        false);
}

void SlotMachineFreeRetrigger::SetInfo() {
  if (freeCountText) freeCountText->SetNumValue(winFreeCount);
  if (freeScoreText) freeScoreText->SetNumValue(static_cast<double>(winFreeScatterScore));
}

void SlotMachineFreeRetrigger::ShowRetrigger() {
  Hub().slotMachineAnimatorDirector->SlotMachineSetInteger("free_retrigger",
                                                           winFreeScatterScore >= 1 ? 3 : 4);
}

void SlotMachineFreeRetrigger::HideRetrigger() {
  if (ScatterDelay > 0)
    Hub().slotMachineAnimatorDirector->SlotMachineSetInteger("free_retrigger", 0);
}

}  // namespace client::legacy
