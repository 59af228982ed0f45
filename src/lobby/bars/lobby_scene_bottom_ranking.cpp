/*
 * Asks the server for the player's rank in the channels of the game's ranking, one after another,
 * and then plays the ranks as a bubble. SetRankingView starts a round and hands it the handle of
 * the one before, whose end it awaits, while refresh_ makes the older round give up at its next
 * check. ShowBubble then walks through the finished texts.
 */
#include "lobby/bars/lobby_scene_bottom_ranking.h"

#include "app/screen.h"
#include "features/events/ranking/popup_ranking.h"
#include "features/events/ranking_datas.h"
#include "lobby/scene/lobby_enum.h"
#include "protocol/Kavrin/Lobby/CRankingMyRank_Ans.h"
#include "protocol/Kavrin/Lobby/CRankingMyRank_Req.h"
#include "protocol/Kavrin/Lobby/RankingID.h"

namespace client {

FIELDS(LobbySceneBottomRanking, _animator, _txtRanking)
METHODS(LobbySceneBottomRanking, OnClick_Ranking)

using namespace Kavrin::Lobby;

void LobbySceneBottomRanking::SetRankingView(int gameCode) {
  // The old handle is passed on before round_ takes the new one, so a round waits for its
  // forerunner and not for itself.
  round_ = Forget(RankingAsync(gameCode, round_));
}

Routine LobbySceneBottomRanking::RankingAsync(int gameCode, RoutineHandle before) {
  // Raised before the wait: once it goes from 4 to 5, the round that holds 4 leaves after its
  // current answer.
  int refresh = ++refresh_;
  try {
    RankingDatas& rankings = Managers::Data().Ranking();
    int rankingID = RankingHelper::GetRankingIDByGameCode(gameCode);
    bool isShown = rankingID != 0 && rankingID != static_cast<int>(RankingID::RankingSlot);
    object->SetActive(isShown);
    if (!isShown) co_return;
    // An answer doesn't name its channel: two rounds at once would take each other's.
    co_await While([&] { return before.IsRunning(); });
    if (IsDestroyed() || refresh != refresh_) co_return;

    std::vector<int> channels;
    if (rankings.CheckRankingTime(rankingID))
      for (const auto& channel : rankings.GetRankingInfo(rankingID)->channelData)
        channels.push_back(static_cast<int>(channel.channelCode));
    std::vector<std::string> texts;
    for (int channel : channels) {
      CRankingMyRank_Req request;
      request.rankingID = rankingID;
      request.channelCode = channel;
      auto answer = co_await NetworkHelper::SendToLobbyServer(request);
      if (IsDestroyed() || refresh != refresh_) co_return;
      if (answer->errorCode != 0 || answer->rankingID != rankingID) continue;
      rankings.AddMyRankingData(rankingID, answer->groupID, answer->rankerData);
      // Ranks count from 0, so rank 0 is shown as 1; a negative one gets no text.
      if (answer->rankerData.rank >= 0)
        texts.push_back(LocalizeWapper::Format(
            "LOBBY_RANKING_CHANNEL_RANK",
            Utils::Localize::SetCasinoChannelTitle(static_cast<CASINO_CHANNEL>(channel)),
            answer->rankerData.rank + 1));
    }
    // ShowBubble loops over _bubbleMsgList by reference, so it has to stop before the list is
    // replaced.
    bubble_.Stop();
    _bubbleMsgList = std::move(texts);
    if (!IsActive()) co_return;  // the bar has left meanwhile
    if (_bubbleMsgList.empty())
      _animator->Play("Icon_RankingEvent_None");
    else
      bubble_ = StartRoutine(ShowBubble());
    DebugLog::KELog("RankingAsync refresh ");
  } catch (const std::exception& error) {
    DebugLog::KELog(Format("LobbySceneBottomRanking RankingAsync Exception : {0} ", error.what()));
  }
}

Routine LobbySceneBottomRanking::ShowBubble() {
  for (const std::string& text : _bubbleMsgList) {
    _txtRanking->text = text;
    _animator->Play("Icon_RankingEvent_RankEntry", -1, 0);
    co_await Seconds(_animator->CurrentState().length);
  }
  _animator->Play("Icon_RankingEvent_None", -1, 0);
  _bubbleMsgList.clear();
}

void LobbySceneBottomRanking::OnClick_Ranking() { PopupRanking::Open(); }

}  // namespace client
