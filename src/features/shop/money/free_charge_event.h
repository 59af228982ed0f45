#pragma once
// The free-charge event: while it runs, the player spends tickets on refills of three grades.
#include "protocol/Kavrin/FreeChargeEventInfo.h"
#include "protocol/Kavrin/Lobby/TICKET_GRADE.h"

namespace client {

namespace FreeChargeEventHelper {

const Kavrin::FreeChargeEventInfo* GetRunningEventSchedule();  // null: none
bool IsRunning(const Kavrin::FreeChargeEventInfo* period);
inline bool IsRunning() { return GetRunningEventSchedule() != nullptr; }
// These need the event's state to be there.
int GetUsedTicketCountByTicketGrade(Kavrin::Lobby::TICKET_GRADE grade);
int GetTickeLimitByTicketGrade(Kavrin::Lobby::TICKET_GRADE grade);
int GetTicketPriceByTicketGrade(Kavrin::Lobby::TICKET_GRADE grade);

}  // namespace FreeChargeEventHelper

// The ticket machine. Its host calls Init when it shows it and after each answer, and
// TicketUseEffect with the reward of a successful one.
class FreeChargeEventTicketUseComponent : public Component {
  COMPONENT(FreeChargeEventTicketUseComponent, Component)
 public:
  Ref<Animator> Animator_TicketOpenEffect, Animator_TicketEndEffect;
  Ref<Text> TextReward;
  Ref<Button> BtnSkip;
  float SkipableTime = 0;  // seconds into the effect
  Ref<SceneObject> Capsule, Capsule_Open;
  std::vector<Ref<Button>> BtnReward;  // by grade
  std::vector<Ref<Text>> TxtCount;

  void Init();
  void OnClickTicketUseButton(int grade);
  void TicketUseEffect(int64_t reward);
  void OnClickSkipButton();
  bool IsReqUseTicketPacket() const { return isReqUseTicketPacket; }

 protected:
  void OnCreated() override;

 private:
  void RequestTicketUse();
  Routine PlayEffect();
  void EndEffect();

  Kavrin::Lobby::TICKET_GRADE ticketGrade = Kavrin::Lobby::TICKET_GRADE::TICKET_MAX;
  std::string openEffectName, endEffectName;
  double skipableTime = 0;  // on the game clock
  int64_t ticketReward = 0;
  bool isReqUseTicketPacket = false, showUseTicketEffect = false;
  RoutineHandle useTicketCorutine;
};

}  // namespace client
