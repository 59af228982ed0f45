#pragma once
#include "protocol/Kavrin/Lobby/LuckyBonusCollect_Ans.h"
#include "protocol/irux_msg.h"

namespace client {

namespace LuckyBonusTask {

Routine LoadAsync();  // a refusal leaves the data as they are

// Opens the game that shows what the player has won.
Routine OpenLuckyBonusAsync(Msg<Kavrin::Lobby::LuckyBonusCollect_Ans> answer);

// Local notifications for the times at which the box and the dice can be collected again.
void SendLuckyBoxNotification();
void SendLuckyDiceNotification();
void SendAllNotifications();
void CancelLuckyBoxNotification();
void CancelLuckyDiceNotification();
void CancelAllNotifications();

}  // namespace LuckyBonusTask

// Schedules the reminders when the app goes to the background, and cancels them when it returns.
class LocalPushManager : public Component {
  COMPONENT(LocalPushManager, Component)
 public:
  static void ExitApplication();
  static void EnterApplication();

 protected:
  void OnCreated() override;
};

}  // namespace client
