#pragma once
#include "net/scene_common_msg_handler.h"

namespace Kavrin::Lobby {
struct ConnectorVersion_Ans;
enum class MISSION_USER_ACTION : int32_t;
enum class TICKET_GRADE : int32_t;
}  // namespace Kavrin::Lobby

namespace client {

// Listens to the lobby server in every scene, for all that ON_LOBBY defines. Also sends the
// requests that are not awaited.
class LobbyNetworkHandler : public SceneCommonMsgHandler {
  COMPONENT(LobbyNetworkHandler, SceneCommonMsgHandler)
 public:
  // Tells the server that the player leaves the game for a while, or is back.
  static void Request_UserSleepMode(bool isSleep);
  static void Request_Logout();
  static void Request_RankingMyRank(int rankingID, int channelCode);
  static void Request_RankingInfo(int rankingID);
  static void Request_AllCRankingInfo();
  static void Request_GetFreeChargeEventInfo();
  static void Request_GetFreeChargeEventInfo_Reload();
  static void Request_GetFreeChargeEvent_DailyReward();
  static void Request_GetFreeChargeEvent_UseTicket(Kavrin::Lobby::TICKET_GRADE ticketGrade);
  static void Request_LuckyBonusCollect(int bonusId);
  static void Request_Message_Self_Verify_Check();
  static void RequestMissionCheck(Kavrin::Lobby::MISSION_USER_ACTION action);
  static void Slot_Jackpot_List_Req();

  // The server refuses this version of the client.
  static void ConnectorVersion_Ans(const Kavrin::Lobby::ConnectorVersion_Ans& answer);

  // Shows the notice of the lost connection again until the player is signed in or at a new login
  // scene. A change of scene closes the first popup, and ends a new login.
  void RemindOfLostConnection() override;

 protected:
  void OnEnabled() override;

 private:
  Routine Remind();

  RoutineHandle reminder_;
};

}  // namespace client
