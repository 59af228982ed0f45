/*
 * Runs the popup that reveals the bonus symbol on a small reel, and the popup with the free spins'
 * result. Open prepares the reel; a click or the timer starts the animation, which calls back to
 * spin the reel and later to allow its stop. The stop itself waits for a chosen symbol to arrive,
 * so the reel comes to rest on the bonus symbol. The reel's end of stop then triggers the hit
 * animation, whose ClosePopup releases the waiting machine.
 */
#include "slots/machines/1075/popups_1075.h"

#include "engine/text/text.h"
#include "engine/ui/text.h"
#include "slots/framework/reels/effects/shake_helper.h"
#include "slots/framework/reels/strips/reel_strip_feed.h"
#include "slots/machines/1075/slot_machine_1075.h"
#include "slots/machines/common/common.h"

namespace slots::s1075 {

FIELDS(FreespinPopup1075, animator, reelGroup, reel, reelStripFeed, resultSymbolArray, shakeTrigger,
       sfxButtonClickAndSpin, sfxExpect, sfxHitAndClose)
METHODS(FreespinPopup1075, ButtonClick, SpinStart, SpinStopTrigger, HitSymbol, StartShake,
        StopShake, ClosePopup)
FIELDS(FreespinResultPopup1075, spinCountText)

void FreespinPopup1075::OnCreated() {
  Base::OnCreated();
  reel->OnSymbolAdded.Add(this, &FreespinPopup1075::OnSymbolAdded);
  reelGroup->OnStateEnd.Add(this, &FreespinPopup1075::OnStateStopEndHandler);
}

void FreespinPopup1075::Open(Ref<SlotMachine1075> slotMachine, std::string resultSymbolID,
                             int freeSpinCount, bool enableAutoClose, bool useVibrate,
                             bool muteBgm) {
  slotMachine_ = slotMachine;
  // Cleared at each opening, or a popup used again would ignore its button.
  isSpinStop_ = isStart_ = false;
  HideAll(resultSymbolArray);
  bonusSymbolID_ = resultSymbolID;
  targetSymbolID_ = CalcTargetSymbolID(resultSymbolID);
  // Passes false for the base's automatic closing; AutoStart below presses the button instead.
  Initialize(freeSpinCount, false, useVibrate, muteBgm);
  InitializeReel();
  if (enableAutoClose) StartRoutine(AutoStart(6));
}

std::string FreespinPopup1075::CalcTargetSymbolID(std::string_view bonusSymbolID) const {
  std::optional<int> bonus = text::Parse<int>(bonusSymbolID);
  // GetExtra gives -1 for a missing extra, so a negative id can arrive. "1" is on the strip, so
  // the reel can still stop.
  if (!bonus || *bonus < 0) return "1";
  int half = reel->SubSymbolsHalfLength(), rows = reel->mainSymbolsLength;
  // Stays within 1 to 9. With id 2, half 1 and 3 rows it is (2 + 1 + 3) % 9 + 1 = 7: the stop is
  // ordered when "7" arrives.
  int target = (*bonus % REEL_STRIP_LENGTH + half + rows) % REEL_STRIP_LENGTH + 1;
  LogInfo(
      Format("targetSymbolID : {0} reel.SubSymbolsHalfLength: {1} reel.MainSymbolsLength: {2} "
             "REEL_STRIP_LENGTH: {3}",
             target, half, rows, REEL_STRIP_LENGTH));
  return std::to_string(target);
}

void FreespinPopup1075::InitializeReel() {
  reelStripFeed->Feed(std::vector{std::string(POPUP_REEL)});
  reel->OnSlotMachineStart();  // it is not below the machine, which tells only its own reels
  reel->Initialize();
  reel->reelStrip.Jump(0);
  // Overwrites what the strip put there with a fixed picture; a reel with fewer than five symbols
  // takes only the first ones.
  for (int i = 0; std::string_view id : START_REEL_SYMBOL)
    if (i < reel->AllSymbolsLength()) reel->ChangeSymbol(i++, id);
}

Routine FreespinPopup1075::AutoStart(float delayTime) {
  for (float time = 0; !isStart_ && time <= delayTime; time += Clock::Delta()) co_await NextFrame();
  // Also reached after a click by the player, where isStart_ makes it do nothing.
  ButtonClick();
}

void FreespinPopup1075::ButtonClick() {
  if (std::exchange(isStart_, true)) return;
  AnimButtonClickPopup();
  Play(sfxButtonClickAndSpin);
}

void FreespinPopup1075::SpinStart() {
  reelGroup->StartSpin({std::begin(SPIN_REELINDEX_LIST), std::end(SPIN_REELINDEX_LIST)});
}

void FreespinPopup1075::OnSymbolAdded(Ref<Symbol> symbol, int) {
  // The target passes many times; it counts only once the animation has called SpinStopTrigger.
  // SpinStop disarms the flag, so the next pass cannot stop the reel again.
  if (isSpinStop_ && symbol->id == targetSymbolID_) SpinStop();
}

int FreespinPopup1075::ResultIndex() const {
  int id = text::Parse<int>(bonusSymbolID_).value_or(0);
  // "1" gives 0 and "9" gives 8; "0", "10" or text that is no number gives -1.
  return id >= 1 && id <= REEL_STRIP_LENGTH ? id - 1 : -1;
}

void FreespinPopup1075::SpinStop() {
  isSpinStop_ = false;
  // A bonus symbol that is not on the strip has no stop index, so the reel stops on the target
  // symbol, which is.
  std::string id = ResultIndex() < 0 ? targetSymbolID_ : bonusSymbolID_;
  reelGroup->StopSpin({ReelStopInfo{
      .stopIndexOnReelStrip = reelStripHelper_.FindStopIndexOnReelStrip(reel->reelStrip, {id})}});
  AnimExpectPopup();
  Play(sfxExpect);
}

void FreespinPopup1075::OnStateStopEndHandler(int, ReelState state, Ref<BaseReel>) {
  // The event reports the end of other states too.
  if (state != ReelState::Stop) return;
  AnimHitPopup();
  StopSounds({sfxButtonClickAndSpin, sfxExpect});
  PlayAny(sfxHitAndClose);
}

void FreespinPopup1075::HitSymbol() { ShowOnly(resultSymbolArray, ResultIndex()); }
void FreespinPopup1075::StartShake() { shakeTrigger->SetEnabled(true); }
void FreespinPopup1075::StopShake() { shakeTrigger->SetEnabled(false); }
// Ends the wait in the machine's OpenFreespinPopup, so Open must have set slotMachine_ before.
void FreespinPopup1075::ClosePopup() { slotMachine_->isPopupClose = true; }
void FreespinPopup1075::AnimHitPopup() { animator->SetTrigger(ANIM_TRIGGER_HIT); }
void FreespinPopup1075::AnimExpectPopup() { animator->SetTrigger(ANIM_TRIGGER_EXPECT); }
void FreespinPopup1075::AnimButtonClickPopup() { animator->SetTrigger(ANIM_TRIGGER_BUTTONCLICK); }

void FreespinResultPopup1075::Open(int64_t coins, int totalSpinCount, bool enableAutoClose,
                                   std::function<void()> onShare) {
  spinCountText->text = Format("{0}", totalSpinCount);
  Initialize(coins, enableAutoClose, std::move(onShare));
}

}  // namespace slots::s1075
