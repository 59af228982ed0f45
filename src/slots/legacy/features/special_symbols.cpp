/*
 * Plays symbols that award something of their own. The minor bonus counts symbols as they are
 * saved, then shows a banner while the hub counts the score up, and waits for two separate signals
 * before it lets the flow go on. The older event queues its entries and holds the flow in Enter
 * until each has been shown.
 */
#include "slots/legacy/features/special_symbols.h"

#include "slots/legacy/components/buttons/button_state.h"
#include "slots/legacy/design/casino_string.h"
#include "slots/legacy/host/animator_director.h"
#include "slots/legacy/hub/hub.h"
#include "slots/legacy/reels/reel_event_standard.h"
#include "slots/legacy/texts/casino_text.h"

namespace client::legacy {

FIELDS(SlotMachineMinorBonusGameController, targetAnimator, targetText, parameterNameFirstLine,
       parameterNameLastLine, parameterNameShow, parameterNameHide, parameterNameUnuseBigwin)
METHODS(SlotMachineMinorBonusGameController, OnAddScoreDone, OnAnimationDone)
FIELDS(SpecialSymbolEvent)

// --- the minor bonus

void SlotMachineMinorBonusGameController::SaveMinorBonusValues(int reelIndex, int lineIndex,
                                                               int64_t score) {
  ++minorBonusSymbolCount;
  (reelIndex == 0 ? firstLineIndex : lastLineIndex) = lineIndex;
  if (reelIndex == 0 || minorBonusSymbolCount < 2) return;
  isScoreDone = isAnimationDone = false;
  isShowEvent = true;
  addScore = score;
}

void SlotMachineMinorBonusGameController::InitMinorBonus() {
  minorBonusSymbolCount = 0;
  isShowEvent = isScoreDone = isAnimationDone = false;
}

Routine SlotMachineMinorBonusGameController::StartMinorBonusGame() {
  if (!isShowEvent) co_return;
  ShowEvent();  // first: a score of 0 is done at once, and hides the banner again
  OnAddScore();
  // The count-up and the banner's clip end independently, so both flags are needed, in whichever
  // order they come.
  co_await Until([this] { return isScoreDone && isAnimationDone; });
  isShowEvent = false;
  reelEventStandard->MinorBonusGameEventHide();
}

void SlotMachineMinorBonusGameController::OnAddScore() {
  // The callback goes by its name as text, so renaming the method means changing this string and
  // the METHODS line as well.
  Hub().OnAddScore({object, "OnAddScoreDone", addScore, true});
  buttonState->OnEnableSpin();
}

void SlotMachineMinorBonusGameController::ShowEvent() {
  targetAnimator->SetInteger(parameterNameFirstLine, firstLineIndex);
  targetAnimator->SetInteger(parameterNameLastLine, lastLineIndex);
  targetAnimator->SetBool(parameterNameShow, true);
  targetText->SetNumValue(static_cast<double>(addScore));
  director->SlotMachineSetBool(parameterNameUnuseBigwin, true);
}

void SlotMachineMinorBonusGameController::OnAddScoreDone() {
  isScoreDone = true;
  HideEvent();
}

void SlotMachineMinorBonusGameController::HideEvent() {
  targetAnimator->SetBool(parameterNameHide, true);
  director->SlotMachineSetBool(parameterNameUnuseBigwin, false);
  minorBonusSymbolCount = 0;
}

// --- added scores and spins

void SpecialSymbolEvent::OnCreated() {
  animator = GetComponent<Animator>();
  casinoText = object->Find("SPIN_3")->GetComponent<CasinoText>();
}

void SpecialSymbolEvent::Init() {
  object->SetActive(false);
  SpecialEventList = {};
  // -1 matches no reel or line, so the animator points at nothing.
  PointAt(-1, -1);
}

void SpecialSymbolEvent::AnimatorEvent(int reelIndex, int lineIndex, std::string text) {
  SpecialEventList.push({reelIndex, lineIndex, std::move(text)});
}

void SpecialSymbolEvent::PointAt(int reelIndex, int lineIndex) {
  animator->SetInteger("row", reelIndex);
  animator->SetInteger("col", lineIndex);
}

Routine SpecialSymbolEvent::Enter(Ref<SlotGameStateBase>) {
  // An empty queue leaves the button alone.
  if (!SpecialEventList.empty()) LockSpinButton();
  while (!SpecialEventList.empty()) {
    object->SetActive(true);
    // Taken out before the pop, which destroys the front element.
    const SpecialSymbolInfo next = std::move(SpecialEventList.front());
    SpecialEventList.pop();
    // A text with "SPIN" is shown as it is. Anything else has to begin with a number, or std::stod
    // throws.
    if (next.text.find("SPIN") != next.text.npos)
      casinoText->SetTextValue(next.text);
    else
      casinoText->SetNumValue(std::stod(next.text));
    PointAt(next.reelIndex, next.lineIndex);
    co_await Seconds(2.5);
    // Pointing away comes before the second wait, so the entry has 1.5 seconds to leave before the
    // object is switched off: 4 seconds for each entry in all.
    PointAt(-1, -1);
    co_await Seconds(1.5);
    object->SetActive(false);
  }
  co_await NextFrame();
}

}  // namespace client::legacy
