/*
 * Shows jackpot amounts in three separate ways: as running values per grade, as a panel for a win
 * by symbols, and as a popup for wins of the lobby. The running values glide from the last list to
 * the new one. The panel lives as long as IsJackpotResult, which OnPressOK clears through
 * OnHideResult. The popup is reached through a shared reference that Init sets, and its callback
 * releases the routine waiting in MessagePopupWaitforOk.
 */
#include "slots/legacy/components/features/jackpot.h"

#include "slots/legacy/components/buttons/button_state.h"
#include "slots/legacy/components/display/score_result.h"
#include "slots/legacy/design/casino_string.h"
#include "slots/legacy/host/out_game.h"
#include "slots/legacy/hub/hub.h"
#include "slots/legacy/states/state_machine.h"
#include "slots/legacy/texts/casino_text.h"
#include "zqlibs/text/draw_number.h"

namespace client::legacy {

FIELDS(SlotGameJackpotText)
FIELDS(SlotMachineJackpotResult)
METHODS(SlotMachineJackpotResult, OnPressOK)
FIELDS(JackpotTounamentWinPopup, animatorParameter)
METHODS(JackpotTounamentWinPopup, OnButtonOk, OnShareButtonOk)
FIELDS(SlotGameJackpotPopup)

// --- the running amounts

Ref<Component> SlotGameJackpotText::TextOf(size_t grade) const {
  // The single text stands for any grade. As all glides then share one id, each stops the one
  // before, and the last grade of the list remains.
  if (singleText) return singleText;
  if (grade < raruvIrazerevJackpot.size()) return raruvIrazerevJackpot[grade];
  if (grade < jackpots.size()) return jackpots[grade];
  return {};
}

void SlotGameJackpotText::SetJackpotText(const std::vector<double>& jackpot, double betMoney) {
  // A list without grades says nothing of the amounts.
  if (jackpot.size() < 2) return;
  for (size_t grade = 1; grade < jackpot.size(); ++grade) {
    // A grade seen for the first time starts at its own value and does not move. With a bet of 100
    // and a change from 20 to 20.5, the text starts at 2000 and gains 50.
    double before = grade < prevJackpot.size() ? prevJackpot[grade] : jackpot[grade];
    AddJackpotValue(TextOf(grade), before * betMoney, (jackpot[grade] - before) * betMoney);
  }
  prevJackpot = jackpot;
}

void SlotGameJackpotText::AddJackpotValue(Ref<Component> text, double currentScore,
                                          double scoringScore) {
  if (!text) return;
  // An earlier glide would end on the amount of the bet before.
  RoutineHandle& glide = glides_[text->InstanceId()];
  glide.Stop();
  glide = StartRoutine(SlotMachineScoring::Instance().ShowJackpotScoringScore(
      text->object, currentScore, scoringScore));
}

// --- the panel

Routine SlotMachineJackpotResult::OnShowResult() {
  IsJackpotResult = true;
  const std::vector<double> jackpot = Hub().Model().winJackpot;
  // Worked out before the wait, so a later change of the bet does not alter the amount shown.
  int64_t amount = WonJackpotAmount(jackpot, Hub().money->BetMoney());
  textScore->SetText({});
  // The first entry is the grade, cut to a whole number to name the trigger. An empty list makes
  // at() throw.
  Hub().stateMachine->animator->SetTrigger(
      Format("JackpotSymbolLevel{0}", std::trunc(jackpot.at(0))));
  // The count starts together with that of the money. Closing the panel also ends the wait, or the
  // routine would hang if the money never started.
  co_await Until([this] { return Hub().money->IsPlayingShowScore || !IsJackpotResult; });
  StartRoutine(SlotMachineScoring::Instance().ShowScoringScore(textScore->object, amount));
}

void SlotMachineJackpotResult::OnPressOK() {
  // A press after the panel has gone must not stop a later count of the money.
  if (!IsJackpotResult) return;
  OnHideResult();
  Hub().money->StopShowScore();
  slotMachineGameButtonState->OnSpinButtonEnable(false);
}

void SlotMachineJackpotResult::OnHideResult() {
  // The exchange makes a second call harmless: the closing trigger is set once for each showing.
  if (std::exchange(IsJackpotResult, false))
    Hub().stateMachine->animator->SetTrigger("JackpotSymbolLevelOut");
}

// --- the lobby's wins

Ref<JackpotTounamentWinPopup>& JackpotTounamentWinPopup::JackpotManager() {
  return RunState<Ref<JackpotTounamentWinPopup>>();
}

void JackpotTounamentWinPopup::Init() {
  JackpotPopupTarget = World::Current().Find("JackpotTounamentWinPopup");
  messageBoxTarget = JackpotPopupTarget->Find("MessageBox");
  popupMessageTarget = messageBoxTarget->Find("Message");
  animatorTarget = messageBoxTarget->GetComponent<Animator>();
  JackpotManager() = this;
  // Back to 0, so that the type set afterwards is a change even when the same kind is shown twice
  // in a row.
  if (animatorTarget) animatorTarget->SetInteger(animatorParameter, 0);
  messageBoxTarget->SetActive(false);
}

Ref<JackpotTounamentWinPopup> JackpotTounamentWinPopup::ShowJackpot(std::string_view, int64_t score,
                                                                    JackpotType type, float timer,
                                                                    Callback callback) {
  // Init must have run on some popup before, because the shared reference is followed here ahead
  // of this call's own Init.
  JackpotTounamentWinPopup& popup = *JackpotManager();
  popup.Init();
  popup.messageBoxTarget->SetActive(true);
  TextBase(popup.popupMessageTarget).SetNumValue(static_cast<double>(score));
  popup.jacpotType = type;
  popup.callback = std::move(callback);
  Hub().sound->StopBgm();
  // With a timer of 0 or less, the popup stays until a button is pressed.
  if (timer > 0) popup.Invoke("OnButtonOk", timer);
  if (popup.animatorTarget)
    popup.animatorTarget->SetInteger(popup.animatorParameter, static_cast<int>(type));
  return popup;
}

void JackpotTounamentWinPopup::OnButtonOk() {
  Hub().sound->PlayCurrentBgm();
  // Drops the pending timer when the player was faster; it could otherwise close the next popup
  // early.
  CancelInvoke("OnButtonOk");
  messageBoxTarget->SetActive(false);
  // Emptied before the call, so a second press tells nobody, and the callback may open another
  // popup without losing the new callback.
  if (Callback told = std::exchange(callback, nullptr)) told(Result::OK);
}

Routine SlotGameJackpotPopup::PopupJackpot(float timer) {
  return MessagePopupWaitforOk("WIN", OutGameInterface::Instance().JackpotScore(), timer,
                               JackpotTounamentWinPopup::JackpotType::Jackpot);
}

Routine SlotGameJackpotPopup::PopupTournament(float timer) {
  return MessagePopupWaitforOk("WIN", OutGameInterface::Instance().TournamentScore(), timer,
                               JackpotTounamentWinPopup::JackpotType::Tournarment);
}

Routine SlotGameJackpotPopup::MessagePopupWaitforOk(std::string title, int64_t score, float timer,
                                                    JackpotTounamentWinPopup::JackpotType type) {
  // The flag is shared because the popup keeps the callback, which may outlive this routine.
  auto isClosed = std::make_shared<bool>(false);
  JackpotTounamentWinPopup::ShowJackpot(title, score, type, timer,
                                        [isClosed](JackpotTounamentWinPopup::Result result) {
                                          if (result == JackpotTounamentWinPopup::Result::OK)
                                            zqDebug::Log("You selected 'OK'.");
                                          *isClosed = true;
                                        });
  co_await Until([&] { return *isClosed; });
}

}  // namespace client::legacy
