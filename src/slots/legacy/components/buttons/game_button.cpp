/*
 * Turns presses on the spin, skip, auto-spin and big-win controls into calls to the button
 * controller or the hub, and shows the bet, the lines and the jackpot. Spin and skip presses first
 * disable the spin control; it is the button state classes that enable it again as the flow moves
 * on. UpdateBetMoney is the common entry after a change of bet and ends in UpdateWinJackpot,
 * because the jackpot text is given the bet as well.
 */
#include "slots/legacy/components/buttons/game_button.h"

#include "slots/legacy/components/buttons/button_base.h"
#include "slots/legacy/components/buttons/button_lists.h"
#include "slots/legacy/components/buttons/machine_buttons.h"
#include "slots/legacy/components/display/stage.h"
#include "slots/legacy/components/features/jackpot.h"
#include "slots/legacy/design/casino_string.h"
#include "slots/legacy/host/out_game.h"
#include "slots/legacy/hub/hub.h"
#include "slots/legacy/texts/casino_text.h"
#include "slots/legacy/themes/jackpots/counters.h"
#include "slots/legacy/themes/zuzedud/pay_table.h"
#include "zqlibs/text/ludra_text.h"

namespace client::legacy {

FIELDS(SlotGameButtonCommon, buttonController, money, jackpotText, bigwinShare, bigwinExit)
METHODS(SlotGameButtonCommon, SkipButtonTouch, BigWinShareTouch, BigWinExitTouch,
        EnableButtonBigWinShare, EnableButtonBigWinExit)
FIELDS(SlotMachineGameButton, vizurivOzeruJackpotEvent, dizoZizorerJackpotEvent)
METHODS(SlotMachineGameButton, SpinButtonTouch, SpinButtonTab, SpinButtonTabClassic,
        SpinButtonRever, AutoSpinButtonTouch, UpdateBetMoney)
FIELDS(SlotGameButton)
METHODS(SlotGameButton, SpinButtonTouch, SpinButtonTab, AutoSpinButtonTouch, UpdateBetMoney)

bool SlotGameButtonCommon::IsAutoSpin() const {
  // Without a controller this is false, so a touch on the stop control does nothing.
  return buttonController && buttonController->IsAutoSpin();
}

void SlotGameButtonCommon::UpdateWinJackpot() {
  if (jackpotText)
    jackpotText->SetJackpotText(Hub().Model().winJackpot, static_cast<double>(money->BetMoney()));
}

void SlotGameButtonCommon::BigWinExitTouch() {
  if (slotGameShareToastPopup) slotGameShareToastPopup->PlayOnShotAudio();
  SkipButtonTouch();
  // Both big-win controls go off after the skip, so neither can be pressed again for the same win.
  EnableButtonBigWinShare(false);
  EnableButtonBigWinExit(false);
}

void SlotGameButtonCommon::EnableButtonBigWinShare(bool active) {
  // A guest login never gets the share control, whatever the caller asks for.
  if (bigwinShare) bigwinShare->interactable = active && !OutGameInterface::IsGuestLogin();
}

void SlotGameButtonCommon::EnableButtonBigWinExit(bool active) {
  if (bigwinExit) bigwinExit->interactable = active;
}

// --- the newer machines

bool SlotMachineGameButton::PressSpin() {
  // The exchange switches the control off and tells whether it was on. A second press before it is
  // enabled again gets false, so it starts no other spin and plays no sound.
  if (!std::exchange(buttonSpin->interactable, false)) return false;
  buttonController->OnClickSpin();
  return true;
}

void SlotMachineGameButton::SpinButtonTouch() {
  if (PressSpin() && buttonSpinAudio) buttonSpinAudio->Play();
}

void SlotMachineGameButton::SpinButtonTab() {
  // A press held outside the ready state is ignored, so the list cannot open in the middle of a
  // spin.
  if (Hub().isMainReady()) slotMachineButtonAutoSpin->ListIntro();
}

void SlotMachineGameButton::SpinButtonTabClassic() {
  if (Hub().isMainReady()) slotMachineButtonAutoSpin->OnStartAutoSpinClassic();
}

void SlotMachineGameButton::AutoSpinButtonTouch() {
  if (!IsAutoSpin()) return;
  slotMachineButtonAutoSpin->ButtonOuttro();
  buttonController->OnClickAutoStop();
}

void SlotMachineGameButton::SkipButtonTouch() {
  buttonSpin->interactable = false;
  buttonController->OnClickSkip();
}

void SlotMachineGameButton::UpdateBetMoney() {
  if (betPointText) betPointText->SetNumValue(static_cast<double>(money->BetMoney()));
  UpdateWinJackpot();
}

void SlotMachineGameButton::UpdateWinJackpot() {
  // The common jackpot text is written only if ShowThemeJackpot returns false, so a theme with its
  // own display does not get both.
  if (!ShowThemeJackpot(vizurivOzeruJackpotEvent, dizoZizorerJackpotEvent,
                        Hub().Model().winJackpot))
    Base::UpdateWinJackpot();
}

void SlotMachineGameButton::SetTextLine() {
  const std::vector<int>& steps = Hub().Model().gameInitInfo->lineStep;
  // An empty lineStep leaves the text as it was; the check also guards the read of the first step.
  if (betLineText && !steps.empty()) betLineText->SetText(std::to_string(steps[0]));
}

// --- the older machines

void SlotGameButton::OnCreated() {
  zuzEdudEvent = FindInScene<ZuzEdudEvent>();
  jackpotText = FindInScene<SlotGameJackpotText>();
}

void SlotGameButton::SpinButtonTouch() {
  // Disabled before the hub hears of the press, so that whatever the hub's handling then sets on
  // the control is not overwritten here.
  buttonSpin->SetDISABLED(true);
  Hub().OnClickSpin();
}

void SlotGameButton::SkipButtonTouch() {
  buttonSpin->SetDISABLED(true);
  Hub().OnClickSkip();
}

void SlotGameButton::SpinButtonTab() { buttonAutoSpin->ListIntro(); }

void SlotGameButton::AutoSpinButtonTouch() {
  // Ignored once auto spin is over, when there is nothing left to stop.
  if (!IsAutoSpin()) return;
  if (buttonAutoSpinStop && buttonAutoSpinStop->audioSource)
    buttonAutoSpinStop->audioSource->Play();
  buttonAutoSpin->ButtonOuttro();
  buttonController->OnClickAutoStop();
}

void SlotGameButton::UpdateBetMoney() {
  if (betPointText) betPointText->SetNumValue(static_cast<double>(money->BetMoney()));
  // The pay table depends on both the total bet and the lines, so it is refreshed together with
  // the bet text.
  if (zuzEdudEvent) zuzEdudEvent->SetPayTable(money->BetMoney(), money->SelectLine);
  UpdateWinJackpot();
}

void SlotGameButton::SetTextLine() {
  if (betLineText) betLineText->SetText(std::to_string(Hub().Model().gameInitInfo->PayLineCount()));
}

}  // namespace client::legacy
