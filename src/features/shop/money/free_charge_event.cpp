/*
 * Runs the ticket machine of the free-charge event and answers, from the state kept in MyInfo,
 * whether the event is on and what each grade costs and allows. A click on a grade checks its
 * limit and the player's tickets, asks for confirmation and sends the request. The host then
 * passes the reward to TicketUseEffect, which starts the opening animation. Whether that plays out
 * or is skipped, it finishes in EndEffect, which puts the animators to rest and announces the
 * reward.
 */
#include "features/shop/money/free_charge_event.h"

#include "app/screen.h"
#include "app/sound/snd.h"
#include "app/texts/time.h"
#include "lobby/flows/lobby_network_handler.h"
#include "protocol/Kavrin/FreeChargeEventInfo_Ntf.h"

namespace client {

using Kavrin::Lobby::TICKET_GRADE;
using LocalizeWapper::GetString;

FIELDS(FreeChargeEventTicketUseComponent, Animator_TicketOpenEffect, Animator_TicketEndEffect,
       TextReward, BtnSkip, SkipableTime, Capsule, Capsule_Open, BtnReward, TxtCount)
METHODS(FreeChargeEventTicketUseComponent, OnClickTicketUseButton)

namespace {

// Dereferences the state untested, so it must have been set before any caller gets here.
// GetRunningEventSchedule makes that test itself.
const Kavrin::FreeChargeEventInfo_Ntf& EventState() {
  return *MyInfo::Instance().FreeChargeEventInfo;
}

// A grade outside the three yields an empty T: 0 for a count or price, null for a C string. The
// click handler relies on both.
template <class T>
T ByGrade(TICKET_GRADE grade, T bronze, T silver, T gold) {
  switch (grade) {
    case TICKET_GRADE::TICKET_BRONZE: return bronze;
    case TICKET_GRADE::TICKET_SILVER: return silver;
    case TICKET_GRADE::TICKET_GOLD: return gold;
    default: return {};
  }
}

void WarnOfTickets(std::string text) {
  Managers::Popup().ShowAlramPopup(std::move(text), 1.4f, 0, -1, 26, true,
                                   "Popup_Alarm_FreeCharge_Warning");
}

// Takes both arguments by value, because the routine goes on after its caller's expression has
// ended and a reference could dangle.
Routine PlayToEnd(Ref<Animator> animator, std::string clip) {
  animator->Play(clip);
  co_await EndOfFrame();
  co_await WaitForEnd(animator);
  co_await NextFrame();
}

// Undoes the resting state: OnCreated and EndEffect leave the animators disabled, and the end
// effect's object may be inactive as well.
void StartAnimator(Animator& animator) {
  animator.object->SetActive(true);
  animator.SetEnabled(true);
  animator.Rebind();
}

}  // namespace

namespace FreeChargeEventHelper {

// Both ends count: a period from 100 to 200 runs at 100 and at 200, but not at 201. The server's
// time is used, so the device's clock setting does not decide it. A null period is not running.
bool IsRunning(const Kavrin::FreeChargeEventInfo* period) {
  const int64_t now = Utils::Time::GetNowTimeFromServer();
  return period && period->startdate <= now && now <= period->enddate;
}

// Where periods overlap, the first in the schedule wins. The pointer leads into MyInfo's state, so
// don't keep it beyond a change of that state.
const Kavrin::FreeChargeEventInfo* GetRunningEventSchedule() {
  if (!MyInfo::Instance().FreeChargeEventInfo) return nullptr;
  for (const Kavrin::FreeChargeEventInfo& period : EventState().eventSchedule.eventSchedule)
    if (IsRunning(&period)) return &period;
  return nullptr;
}

int GetUsedTicketCountByTicketGrade(TICKET_GRADE grade) {
  const auto& state = EventState();
  return ByGrade(grade, state.BronzeCount, state.SilverCount, state.GoldCount);
}
int GetTickeLimitByTicketGrade(TICKET_GRADE grade) {
  const auto& state = EventState();
  return ByGrade(grade, state.BronzeLimit, state.SilverLimit, state.GoldLimit);
}
int GetTicketPriceByTicketGrade(TICKET_GRADE grade) {
  const auto& state = EventState();
  return ByGrade(grade, state.BronzePrice, state.SilverPrice, state.GoldPrice);
}

}  // namespace FreeChargeEventHelper

void FreeChargeEventTicketUseComponent::OnCreated() {
  if (BtnSkip) BtnSkip->onClick.Add(this, &FreeChargeEventTicketUseComponent::OnClickSkipButton);
  Animator_TicketOpenEffect->SetEnabled(false);
  Animator_TicketEndEffect->SetEnabled(false);
  Animator_TicketEndEffect->object->SetActive(false);
}

// A grade's number is also the index of its label and button, so both lists need an entry for
// every grade below TICKET_MAX; at() throws otherwise. With 2 of 3 used the label reads "2/3" and
// the button works; at "3/3" it is disabled.
void FreeChargeEventTicketUseComponent::Init() {
  for (size_t i = 0; i < static_cast<size_t>(TICKET_GRADE::TICKET_MAX); ++i) {
    const auto grade = static_cast<TICKET_GRADE>(i);
    const int used = FreeChargeEventHelper::GetUsedTicketCountByTicketGrade(grade);
    const int limit = FreeChargeEventHelper::GetTickeLimitByTicketGrade(grade);
    TxtCount.at(i)->text = Format("{0}/{1}", used, limit);
    BtnReward.at(i)->interactable = used < limit;
  }
  Capsule->SetActive(false);
}

void FreeChargeEventTicketUseComponent::OnClickTicketUseButton(int grade) {
  using namespace FreeChargeEventHelper;
  ticketGrade = static_cast<TICKET_GRADE>(grade);
  // The grade picks the clips that PlayEffect plays later; an unknown grade gives null and leaves
  // the previous names.
  if (const char* metal = ByGrade<const char*>(ticketGrade, "Bronze", "Silver", "Gold")) {
    openEffectName = Format("PromoRefill_Machine_New_Open_{0}", metal);
    endEffectName = Format("PromoRefill_Get_Fx_N_{0}", metal);
  }
  SoundHelper::ClickNormalButton();
  // Checked again although Init disables the button of a used-up grade. An unknown grade stops
  // here too, as its count and limit are both 0.
  if (GetUsedTicketCountByTicketGrade(ticketGrade) >= GetTickeLimitByTicketGrade(ticketGrade))
    return WarnOfTickets(GetString("TEXT_FCETUC_E_LIMITCOUNT"));
  const int price = GetTicketPriceByTicketGrade(ticketGrade);
  // With a price of 5 and 3 tickets the player lacks 2, and the warning names that number. Holding
  // exactly the price gives 0 and passes.
  if (const int lacking = price - EventState().ticket; lacking > 0)
    return WarnOfTickets(LocalizeWapper::Format("TEXT_FCETUC_E_NEEDCOUNT", lacking));
  Managers::Popup().CreateMsgPopup(
      GetString("TEXT_FCETUC_REQ_T"), LocalizeWapper::Format("TEXT_FCETUC_REQ_MSG", price),
      {.txtConfirm = GetString("TEXT_FCETUC_REQ_OK"),
       .txtCancel = GetString("TEXT_FCETUC_REQ_CANCEL"),
       .onConfirm = [machine = Ref<FreeChargeEventTicketUseComponent>(this)] {
         // The player may confirm after the machine has gone, hence a Ref that is tested rather
         // than a bare this.
         if (machine) machine->RequestTicketUse();
       }});
}

void FreeChargeEventTicketUseComponent::RequestTicketUse() {
  // Set before sending and cleared by TicketUseEffect, so the host can tell that a request is
  // under way.
  isReqUseTicketPacket = true;
  LobbyNetworkHandler::Request_GetFreeChargeEvent_UseTicket(ticketGrade);
}

// The reward is stored because both the effect's label and the closing notice read it, and the
// handle is kept so that a skip can stop the routine.
void FreeChargeEventTicketUseComponent::TicketUseEffect(int64_t reward) {
  isReqUseTicketPacket = false;
  ticketReward = reward;
  useTicketCorutine = StartRoutine(PlayEffect());
}

Routine FreeChargeEventTicketUseComponent::PlayEffect() {
  Managers::Sound().PlaySFX(SND::SND_FreeChargeStart_SFX);
  showUseTicketEffect = true;
  // Skipping is allowed SkipableTime seconds from now: with 2 at clock 100, clicks count from 102
  // on.
  skipableTime = Clock::Game() + SkipableTime;
  TextReward->text = Utils::Money::GetMoneyMarkString(ticketReward, 2);
  BtnSkip->object->SetActive(true);
  StartAnimator(*Animator_TicketOpenEffect);
  co_await PlayToEnd(Animator_TicketOpenEffect, openEffectName);
  Capsule->SetActive(false);
  StartAnimator(*Animator_TicketEndEffect);
  co_await PlayToEnd(Animator_TicketEndEffect, endEffectName);
  co_await PlayToEnd(Animator_TicketEndEffect, "PromoRefill_Get_Fx_N_End");
  Animator_TicketEndEffect->object->SetActive(false);
  EndEffect();
}

void FreeChargeEventTicketUseComponent::OnClickSkipButton() {
  if (!showUseTicketEffect || Clock::Game() < skipableTime) return;
  // The routine must stop first: left running, it would reach its own EndEffect and announce the
  // reward a second time.
  useTicketCorutine.Stop();
  Animator_TicketEndEffect->Rebind();
  Capsule_Open->SetActive(false);
  EndEffect();
}

// Shared by the full run and the skip, so it may assume nothing about how far the clips got.
// Clearing showUseTicketEffect makes further skip clicks do nothing.
void FreeChargeEventTicketUseComponent::EndEffect() {
  Animator_TicketEndEffect->SetEnabled(false);
  Animator_TicketOpenEffect->Rebind();
  Animator_TicketOpenEffect->SetEnabled(false);
  BtnSkip->object->SetActive(false);
  showUseTicketEffect = false;
  SoundHelper::ShowingFlashPopup();
  Managers::Popup().ShowAlramPopup(
      LocalizeWapper::Format("TEXT_FCETUC_RESULT",
                             Utils::Money::GetMoneyMarkString(ticketReward, 2)),
      2.5f, 0, -1, 26, true, "Popup_Alarm_FreeCharge");
}

}  // namespace client
