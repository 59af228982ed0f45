/*
 * Puts a yes/no question to a seat and sends exactly one reply for each time it is shown. Show
 * starts the countdown and enables both buttons. A click or the end of the time then leads to
 * Answer, which sends the reply through the derived class and hides the popup. The derived classes
 * supply only the voice, the wording and the request. The alert at the end stands apart: it has
 * its own timer and sends nothing.
 */
#include "tables/blackjack/views/decision_popups.h"

#include "app/screen.h"
#include "tables/blackjack/common.h"
#include "tables/blackjack/seat/blackjack_player.h"

namespace client {

using namespace blackjack;

FIELDS(BlackJackDecisionPopup, btnYes, btnNo, ownerPlayer)
METHODS(BlackJackDecisionPopup, OnClickYes, OnClickNo)
FIELDS(BlackJackEvenMoneyPopup)
FIELDS(BlackJackInsurancePopup)
FIELDS(BlackJackInsuranceAlertPopup)

// --- even money and insurance -------------------------------------------------------------------

void BlackJackDecisionPopup::Show() {
  remainTime = totalTime;
  btnYes->interactable = btnNo->interactable = true;
  object->SetActive(true);
  PlayVoice(Announcement());
}

void BlackJackDecisionPopup::OnStarted() { PlayFx("FX_BJ_Popup"); }

void BlackJackDecisionPopup::OnFrame() {
  if ((remainTime -= Clock::Delta()) <= 0) Answer(0);
}

void BlackJackDecisionPopup::Answer(int result) {
  // The state of btnNo doubles as the "still open" flag. It is cleared before sending, so a click
  // and a timeout in the same frame give one request.
  if (!btnNo->interactable) return;
  btnYes->interactable = btnNo->interactable = false;
  SendAnswer(result);
  object->SetActive(false);
  PlayFx("FX_BJ_BJ_botton");
}

void BlackJackDecisionPopup::Describe(Description& out) {
  if (!ownerPlayer) return;
  // SeatNum counts from 0, so seat 0 reads as "Seat 1".
  int seat = ownerPlayer->SeatNum + 1;
  std::string where = ownerPlayer->IsOwnerSeat() ? "" : Format(" on seat {0}", seat);
  out.HideChildren();
  out.Line(Format("Seat {0}: {1}? {2} s", seat, Subject(), std::ceil(remainTime)));
  out.CantWait();
  out.Label(btnYes, Format("Take {0}{1}", Subject(), where));
  out.Label(btnNo, Format("No {0}{1}", Subject(), where));
}

SND BlackJackEvenMoneyPopup::Announcement() const { return SND::SND_BLJ_EVEN_MONEY_EN; }
void BlackJackEvenMoneyPopup::SendAnswer(int result) {
  ownerPlayer->SceneRoot->Request_BjEvenMoneyDecide(result, ownerPlayer->SeatNum);
}

SND BlackJackInsurancePopup::Announcement() const { return SND::SND_BLJ_INSURACE_EN; }
void BlackJackInsurancePopup::SendAnswer(int result) {
  ownerPlayer->SceneRoot->Request_BjInsuranceDecide(result, ownerPlayer->SeatNum);
}

void BlackJackInsuranceAlertPopup::Show() {
  // Showing it again while it is up restarts the two seconds.
  remainTime = 2;
  object->SetActive(true);
  PlayVoice(SND::SND_BLJ_NOMONEY_EN);
}

void BlackJackInsuranceAlertPopup::OnFrame() {
  if ((remainTime -= Clock::Delta()) <= 0) object->SetActive(false);
}

}  // namespace client
