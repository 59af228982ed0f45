// What the lobby server says of friends, their invitations and presents.
#include "app/navigation/location.h"
#include "app/navigation/locator.h"
#include "app/screen.h"
#include "features/social/popup_friends_alarm.h"
#include "features/social/sns_mgr.h"
#include "lobby/flows/on_lobby.h"
#include "protocol/Kavrin/Lobby/BonusMoneyTake_Ntf.h"
#include "protocol/Kavrin/Lobby/BuddyStatusList_Ans.h"
#include "protocol/Kavrin/Lobby/Buddy_BlockList_Ans.h"
#include "protocol/Kavrin/Lobby/Buddy_FacebookList_Ans.h"
#include "protocol/Kavrin/Lobby/Buddy_List_Ans.h"
#include "protocol/Kavrin/Lobby/Buddy_List_Bidirectional_Ans.h"
#include "protocol/Kavrin/Lobby/Buddy_SearchConnectList_Ans.h"
#include "protocol/Kavrin/Lobby/Buddy_SearchNicknameList_Ans.h"
#include "protocol/Kavrin/Lobby/ConfirmInviteFriendlyGame_Ntf.h"
#include "protocol/Kavrin/Lobby/FacebookBuddyInviteToGame_Ans.h"
#include "protocol/Kavrin/Lobby/FacebookBuddyInvitedList_Ans.h"
#include "protocol/Kavrin/Lobby/FacebookGiftBagList_Ans.h"
#include "protocol/Kavrin/Lobby/FacebookGiftBagReward_Ans.h"

namespace client {

using namespace Kavrin::Lobby;

ON_LOBBY(ConfirmInviteFriendlyGame_Ntf) {
  // An invitation that comes in during login is dropped, not kept for later. Otherwise its popup
  // opens without being awaited.
  if (Managers::Locator().Contain<Location_Login>())
    DebugLog::KELog("로그인 중 초대 메세지 무시");
  else
    Forget(Popup_Friends_Alarm::Open(m->invitation));
}

ON_LOBBY(BuddyStatusList_Ans) {
  // A refusal leaves the old list and count in place.
  if (m->errorCode != 0) return;
  SnsMGR& sns = Managers::Sns();
  // The packet is handed over first, because RefreshBuddyList takes the friends from the kept
  // answer and not from m. IsPresentAvailable works with the count set last.
  sns.NotifiedToGetPacket(m);
  sns.RefreshBuddyList();
  sns.TodayPresentsSentCount = m->todaySentCount;
}
ON_LOBBY(FacebookBuddyInvitedList_Ans) {
  if (m->errorCode == 0) {
    Managers::Sns().NotifiedToGetPacket(m);
    Managers::Sns().SetInvitedFBID(m->facebookInvitedList);
  }
  DebugLog::KELog("StopNetworkProcScript(Proc_GetInvetedFBFriendList)");
}
ON_LOBBY(FacebookBuddyInviteToGame_Ans) {
  // Only ids not yet held are added, so an answer that names an earlier friend again does not list
  // them twice.
  if (m->errorCode == 0) Managers::Sns().AddInvitedFBID(m->facebookInvitedList);
}
ON_LOBBY(Buddy_FacebookList_Ans) {
  DebugLog::KELog("StopNetworkProcScript(Proc_SendFBFriendList)");
}
ON_LOBBY(Buddy_List_Ans) { Managers::Sns().NotifiedToGetPacket(m); }
ON_LOBBY(Buddy_List_Bidirectional_Ans) { Managers::Sns().NotifiedToGetPacket(m); }
ON_LOBBY(Buddy_BlockList_Ans) { Managers::Sns().NotifiedToGetPacket(m); }
ON_LOBBY(Buddy_SearchConnectList_Ans) { Managers::Sns().NotifiedToGetPacket(m); }
ON_LOBBY(Buddy_SearchNicknameList_Ans) { Managers::Sns().NotifiedToGetPacket(m); }
// ClaimableGifts reads this list later and measures each gift's remaining time from the packet's
// receive time.
ON_LOBBY(FacebookGiftBagList_Ans) { Managers::Sns().NotifiedToGetPacket(m); }
// Passed on even when refused: SnsMGR ends a batch only when it has counted an answer for each
// request.
ON_LOBBY(FacebookGiftBagReward_Ans) { Managers::Sns().NotifiedGetReceiveGiftAns(*m); }
ON_LOBBY(BonusMoneyTake_Ntf) {
  // The notice and its time belong together: IsBonusMoneyAvailable needs both and measures the
  // wait with the same clock.
  Managers::Sns().bonusMoney_Ntf = m;
  Managers::Sns().bonumsMoney_Ntf_receivedTime = Clock::Real();
}

}  // namespace client
