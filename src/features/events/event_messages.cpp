// What the lobby server says of rankings and events.
#include "app/data/hot_time.h"
#include "app/navigation/locator_helper.h"
#include "app/screen.h"
#include "features/events/christmas/christmas_event.h"
#include "features/events/ranking_datas.h"
#include "lobby/flows/lobby_network_handler.h"
#include "lobby/flows/on_lobby.h"
#include "protocol/Kavrin/Lobby/AllCRankingInfo_Ans.h"
#include "protocol/Kavrin/Lobby/CRankingMyRank_Ans.h"
#include "protocol/Kavrin/Lobby/CRankingMyRank_Ntf.h"
#include "protocol/Kavrin/Lobby/CRankingScheduleStatus_Ntf.h"
#include "protocol/Kavrin/Lobby/HotTimeEvent_Ntf.h"
#include "protocol/Kavrin/Lobby/PXmas2023_Login_Ntf.h"
#include "protocol/Kavrin/Lobby/RankingID.h"

namespace client {

using namespace Kavrin::Lobby;

ON_LOBBY(HotTimeEvent_Ntf) { Managers::Data().HotTimeEvent().HotTimeEVent = m; }
ON_LOBBY(PXmas2023_Login_Ntf) { ChristmasEvent_Common::SetEventDate(*m); }

// --- rankings -----------------------------------------------------------------------------------

ON_LOBBY(AllCRankingInfo_Ans) {
  // An error leaves the stored list as it was and sends no command.
  if (m->errorCode != 0) return;
  Managers::Data().Ranking().AllRankingInfos = m->rankingInfos;
  DebugLog::KELog("@@ AllCRankingInfo_Ans RankingScheduleStateCommand");
  // Sent after the list is replaced, since listeners such as Event_Rank_ingame look the ranking up
  // again. ID 0 addresses every ranking widget.
  Managers::Command().InvokeCommand(RankingScheduleStateCommand(0, ScheduleStatus::Progress));
}

namespace {

template <class M>
void KeepOwnRank(const M& news, bool isChanged) {
  // The rank is stored in any case; only the command depends on being in a game. The slot widget
  // takes isChanged as leave to animate, so an answer is written at once and a notice may count.
  Managers::Data().Ranking().AddMyRankingData(news.rankingID, news.groupID, news.rankerData);
  if (LocatorHelper::IsInGame())
    Managers::Command().InvokeCommand(RankingMyRankCommand(news.rankingID, isChanged));
}

}  // namespace

ON_LOBBY(CRankingMyRank_Ans) {
  if (m->errorCode == 0) KeepOwnRank(*m, false);
}
ON_LOBBY(CRankingMyRank_Ntf) { KeepOwnRank(*m, true); }

ON_LOBBY(CRankingScheduleStatus_Ntf) {
  int id = m->scheduleData.rankingID;
  DebugLog::KELog(Format(" CRankingScheduleStatus_Ntf rankingID : {0}", id));
  RankingDatas& rankings = Managers::Data().Ranking();
  auto stored = std::ranges::find(rankings.AllRankingInfos, id, &CRankingInfo_Ntf::rankingID);
  bool isStored = stored != rankings.AllRankingInfos.end();
  if (m->scheduleStatus == ScheduleStatus::Progress) {
    // This ranking is not patched in place: the whole list is asked for again, and its answer
    // sends the command.
    if (id == static_cast<int>(RankingID::RankingSlot))
      return LobbyNetworkHandler::Request_AllCRankingInfo();
    // Without a stored entry there is nothing to update, and stored must not be dereferenced. A
    // result or close below is still passed on for such a ranking.
    if (!isStored) return;
    stored->scheduleData = m->scheduleData;
    stored->scheduleStatus = m->scheduleStatus;
    Managers::Command().InvokeCommand(RankingScheduleStateCommand(id, m->scheduleStatus));
  } else if (m->scheduleStatus == ScheduleStatus::Result ||
             m->scheduleStatus == ScheduleStatus::Close) {
    // The player's rank and the banners go before the command, so that listeners no longer find
    // the old ones.
    rankings.MyRankingData.erase(id);
    rankings.RankingBannerClear();
    if (isStored) stored->scheduleStatus = m->scheduleStatus;
    Managers::Command().InvokeCommand(RankingScheduleStateCommand(id, m->scheduleStatus));
  }
}

}  // namespace client
