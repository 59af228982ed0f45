/*
 * Turns the machine's state into animator parameters and texts for the pot display, the respin
 * panel and the popups. Nothing here decides a mode or an amount: callers hand these in, and the
 * only state kept is the pot set of the bonus popup, for its description.
 */
#include "slots/machines/1066/displays_1066.h"

#include "engine/animation/animator.h"
#include "engine/content/word_table.h"
#include "engine/ui/description.h"
#include "engine/ui/text.h"

namespace slots::s1066 {

FIELDS(PotBonusHUD1066, ani, currentRespinNumText, totalRespinNumText)
FIELDS(RespinWinPanel1066, root, winCoinText)
FIELDS(PotBonusPopup1066, ani)
FIELDS(RespinPopup1066)
FIELDS(JackpotPopup1066, ani, includeSymbolObject)
FIELDS(ResultPopup1066)

void PotBonusHUD1066::SetRespinText(int current, int total) {
  for (const Ref<Text>& each : currentRespinNumText) each->text = std::to_string(current);
  for (const Ref<Text>& each : totalRespinNumText) each->text = std::to_string(total);
}

void PotBonusHUD1066::SetRespinHUD(bool on) {
  ani->SetTrigger(on ? RESPIN_TRIGGER_NAME : NORMAL_TRIGGER_NAME);
}

void PotBonusHUD1066::SetHUD(bool on) {
  ani->SetTrigger(on ? NORMAL_TRIGGER_NAME : LOCK_TRIGGER_NAME);
}

void PotBonusHUD1066::SetHUD(PotType type) {
  // The integer goes in before the trigger, so that the set is already there when the trigger
  // fires. Purple with blue arrives as 5.
  ani->SetInteger(STEP_INT_NAME, type);
  ani->SetTrigger(SET_TRIGGER_NAME);
}

void RespinWinPanel1066::SetActive(bool show) {
  // Clearing happens on showing only, so a hidden panel keeps its last text until it is shown
  // again.
  if (show) ResetWinCoin();
  root->SetActive(show);
}

void RespinWinPanel1066::ResetWinCoin() {
  SetCoin(0, 0);
  // Emptied after the zero is written, so the panel opens blank instead of with a 0.
  winCoinText->text.clear();
}

void PotBonusPopup1066::SetPotMode(PotType type) {
  type_ = type;
  ani->SetInteger(STEP_INT_NAME, type);
  ani->SetTrigger(SET_TRIGGER_NAME);
}

void PotBonusPopup1066::Describe(Description& out) {
  out.Line(Say("Free spins with {0}",
               PotsInWords(type_, {"a hit zone", "more bears", "a sticky bear"})));
}

void JackpotPopup1066::Set(int jackpotGrade, bool includeSymbol) {
  ani->SetInteger(SET_INT_NAME, jackpotGrade);
  includeSymbolObject->SetActive(includeSymbol);
}

}  // namespace slots::s1066
