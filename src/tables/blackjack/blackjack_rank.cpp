/*
 * Requests the player's own rank and puts up the banner when a Blackjack scene is ready and the
 * channel of the table takes part in the ranking.
 */
#include "tables/blackjack/blackjack_rank.h"

#include "app/data/game_code.h"
#include "app/hub/context_manager.h"
#include "app/navigation/locator_helper.h"
#include "app/screen.h"
#include "features/events/ranking_datas.h"
#include "lobby/flows/lobby_network_handler.h"
#include "protocol/Kavrin/Lobby/RankingID.h"
#include "tables/blackjack/blackjack_game_scene_root.h"

namespace client {

void BlackjackRank::OnSceneReady() {
  if (LocatorHelper::IsInGame() && LocatorHelper::GetLocationGameCode() == GAME_CODE_BLACKJACK)
    OnSceneGameReady();
}

void BlackjackRank::OnSceneGameReady() {
  constexpr std::string_view kBanner = "Event_BJK_ingame";
  constexpr int kRanking = static_cast<int>(Kavrin::Lobby::RankingID::RankingBlackJack);
  Ref<BlackjackGameSceneRoot> table = Managers::Context().BlackjackScene();
  // Without a table there is no channel to ask about. A banner that is already in the scene ends
  // the call too, so a repeated call adds no second banner and sends no second request.
  if (!table || World::Current().Find(kBanner)) return;
  int channel = table->Data.ChannelCode();
  if (!Managers::Data().Ranking().CheckRankingChannel(kRanking, channel)) return;
  LobbyNetworkHandler::Request_RankingMyRank(kRanking, channel);
  Managers::AssetBundle().InstantiateFromBundle(kBanner,
                                                World::Current().FindWithTag("Panel_DownEvent"));
}

}  // namespace client
