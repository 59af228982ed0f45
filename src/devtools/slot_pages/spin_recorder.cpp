/*
 * Keeps running totals from a machine's state changes and rewrites the text after each update.
 * Setup subscribes to the machine and starts from zero; a paid spin adds its bet when it starts,
 * and wins are added when a spin ends.
 */
#include "devtools/slot_pages/spin_recorder.h"

#include "app/screen.h"
#include "slots/framework/machine/slot_machine.h"

namespace slots::devtools {

FIELDS(SpinRecorder, text)

void SpinRecorder::Setup(Ref<SlotMachine> slot) {
  // Otherwise the earlier machine would still feed the totals.
  if (slot_) slot_->OnStateChange.RemoveAllOf(this);
  slot_ = slot;
  slot->OnStateChange.Add(this, &SpinRecorder::OnSlotMachineStateChange);
  ResetData();
}

void SpinRecorder::ResetData() {
  spinCount_ = freeEnterCount_ = 0;
  totalBet_ = totalWin_ = 0;
  UpdateText();
}

void SpinRecorder::OnSlotMachineStateChange(const std::string& state) {
  const SlotMachineInfo& info = *slot_->Info;
  if (state == SlotMachineState::SPIN_START && info.isPaid) {
    ++spinCount_;
    totalBet_ += info.CurrentTotalBet();
    UpdateText();
  } else if (state == SlotMachineState::SPIN_END) {
    // Wins of unpaid spins count too, although they add no bet.
    totalWin_ += info.SpinResult.WinCoinsTotal;
    if (info.IsFreespinStart || info.IsLinkRespinStart) ++freeEnterCount_;
    UpdateText();
  }
}

void SpinRecorder::UpdateText() {
  int targetRtp = slot_ && slot_->Info ? slot_->Info->SpinResult.GetData().rtp : 0;
  // Bets of 200 and wins of 150 give 75; before the first bet the rate is 0, which avoids a
  // division by zero.
  float rtp =
      totalBet_ < 1 ? 0 : static_cast<float>(totalWin_) / static_cast<float>(totalBet_) * 100;
  text->text = Format("{0} : SPIN\n", spinCount_) + Format("{0} : FREE GAME\n", freeEnterCount_) +
               Format("{0:#,##0} : BET\n", totalBet_) + Format("{0:#,##0} : WIN\n", totalWin_) +
               Format("{0} : TARGET RTP\n", targetRtp) + Format("{0:0.00} : CURRENT RTP", rtp);
}

}  // namespace slots::devtools
