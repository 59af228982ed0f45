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
FIELDS(Popup_BJ_Banish)
METHODS(Popup_BJ_Banish, OnButtonOk)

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
  if (!btnNo->interactable) return;
  btnYes->interactable = btnNo->interactable = false;
  SendAnswer(result);
  object->SetActive(false);
  PlayFx("FX_BJ_BJ_botton");
}

void BlackJackDecisionPopup::Describe(Description& out) {
  if (!ownerPlayer) return;
  int seat = ownerPlayer->SeatNum + 1;
  std::string where = ownerPlayer->IsOwnerSeat() ? "" : Format(" on seat {0}", seat);
  out.HideChildren();
  out.Line(Format("Seat {0}: {1}? {2} s", seat, Subject(), std::ceil(remainTime)));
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
  remainTime = 2;
  object->SetActive(true);
  PlayVoice(SND::SND_BLJ_NOMONEY_EN);
}

void BlackJackInsuranceAlertPopup::OnFrame() {
  if ((remainTime -= Clock::Delta()) <= 0) object->SetActive(false);
}

// --- sending a player away ----------------------------------------------------------------------

void Popup_BJ_Banish::CreatePopup(std::shared_ptr<Popup_BJ_Banish_Param> param) {
  Managers::Popup().CreatePopup<Popup_BJ_Banish>(std::string(PopupName), POPUP_DEPTH::STAGE_03,
                                                 std::move(param));
}

void Popup_BJ_Banish::OnCreatePopup(std::shared_ptr<Popup_Param> param) {
  Base::OnCreatePopup(std::move(param));
  if (auto own = GetPopupParam<Popup_BJ_Banish_Param>()) {
    banishSeat = own->banishSeat;
    playerId = own->playerId;
  }
}

void Popup_BJ_Banish::OnButtonOk() {
  Ref<BlackjackGameSceneRoot> table = Managers::Context().BlackjackScene();
  Ref<BlackjackPlayer> seat = table ? table->GetSeatPlayer(banishSeat) : nullptr;
  // He may have left, and somebody else have taken his seat.
  if (seat && seat->IsSeat && seat->PlayerInfo().playerId == playerId) {
    Kavrin::BanishFromRoom_Req request;
    request.seatNum = static_cast<int16_t>(banishSeat);
    request.playerId = playerId;
    SendToGame(request);
  }
  ClosePopup();
}

}  // namespace client
