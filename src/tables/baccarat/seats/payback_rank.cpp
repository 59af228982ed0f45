/*
 * Shows the payback ranking on a board and puts its promotion panel on a table whose channel takes
 * part. Choosing a tab stores the channel in curTab, fills the rows with placeholders and asks the
 * lobby; OnRankers later overwrites the same rows in the order of the answer. The row at kOwnRow
 * goes through SetMyRank, the others through SetRank. The countdown is independent of the tabs and
 * starts when the board is enabled.
 */
#include "tables/baccarat/seats/payback_rank.h"

#include "app/data/game_code.h"
#include "app/navigation/locator_helper.h"
#include "app/screen.h"
#include "app/texts/time.h"
#include "app/ui/sprite_setter.h"
#include "engine/content/word_table.h"
#include "features/events/ranking_datas.h"
#include "features/profile/avatar.h"
#include "lobby/flows/lobby_network_handler.h"
#include "protocol/Kavrin/Lobby/CRankingRankerInfoOfGroup_Req.h"
#include "tables/baccarat/baccarat_common.h"
#include "tables/baccarat/baccarrat_game_scene_root.h"
#include "tables/base/show_hide_script.h"

namespace client {

using namespace baccarat;
using Kavrin::Ranking::CRankingRankerData;

FIELDS(Item_PaybackRank, Image_Avatar, img_none, nick_name, save_gold_Num, award_gold_Num, Bg,
       rank_top4, rank_my_bottom, rank_my_bottom_Num, percentage, rankObj, t_rank)
FIELDS(Bct_PaybackRankBoard, tab, tabSelect, item_PaybackRank, text_calculate, text_count,
       time_number, showHideScript)
METHODS(Bct_PaybackRankBoard, OnButtonTab, OnButtonClose)

namespace {
// kOwnRow is also the number of rows above it, so ranks 0 to 3 get a rank_top4 sprite, but only
// ranks 0 to 2 get a percentage.
constexpr int kPaybackRanking = 1, kOwnRow = 4, kRewardedRanks = 3;
}

// --- a row --------------------------------------------------------------------------------------

void Item_PaybackRank::SetUI(const CRankingRankerData& ranker) {
  // Zero and negative amounts both show a dash.
  auto amount = [](int64_t gold) { return gold < 1 ? "-" : Utils::Money::GetCommaNumber(gold); };
  object->SetActive(true);
  // A negative avatarCode stands for nobody; OnButtonTab sets -1 for its placeholders.
  bool hasAvatar = ranker.avatarCode >= 0;
  SetShown(img_none, !hasAvatar);
  SetShown(Image_Avatar, hasAvatar);
  if (hasAvatar) Image_Avatar->SetAvatar(ranker.profileType, ranker.profile);
  nick_name->text = ranker.nickName.empty() ? "-" : ranker.nickName;
  save_gold_Num->text = amount(ranker.score);
  award_gold_Num->text = amount(ranker.reward);
}

// Rows are reused, so everything that depends on the rank is hidden first. SetRank and SetMyRank
// then turn on only what applies; without this a row would keep the marks of its previous rank.
void Item_PaybackRank::Reset(bool isMine) {
  Bg->Set(isMine ? 0 : 1);
  SetShown(rank_my_bottom, isMine);
  HideAll(rank_top4, percentage, rankObj);
}

void Item_PaybackRank::SetRank(int rank, int channelCode) {
  Reset(false);
  if (rank >= 0 && rank < kOwnRow) rank_top4->Set(rank);
  // Rank 3 has its sprite by now but stops here, without a percentage or a reward.
  if (rank < 0 || rank >= kRewardedRanks) return;
  SetShown(percentage, true);
  SetShown(ItemAt(rankObj, rank), true);
  const auto* reward = Managers::Data().Ranking().GetRewardData(rank, channelCode);
  WriteText(ItemAt(t_rank, rank), reward ? std::to_string(reward->reward) : "");
}

// The rank counts from 0 and is shown from 1: rank 2 gives "3" with "rd", rank 3 gives "4" with
// "th", and -1 gives a dash with no suffix. The sum is made in 64 bits, so the largest int doesn't
// overflow.
void Item_PaybackRank::SetMyRank(int rank) {
  constexpr const char* kSuffixes[kRewardedRanks] = {"st", "nd", "rd"};
  Reset(true);
  rank_my_bottom_Num->text = rank == -1 ? "-" : std::to_string(int64_t{rank} + 1);
  WriteText(PartOf<Text>(rank_my_bottom->Find("rannk_number/th")),
            rank < 0 ? "" : Say(rank < kRewardedRanks ? kSuffixes[rank] : "th"));
}

// --- the board ----------------------------------------------------------------------------------

void Bct_PaybackRankBoard::OnEnabled() {
  NetworkBroadcaster::On<Kavrin::Lobby::CRankingRankerInfoOfGroup_Ans>().AddUntilDisabled(
      this, &Bct_PaybackRankBoard::OnRankers);
  // Without ranking info no countdown starts, and the time texts stay as they are.
  if (const auto* ranking = Managers::Data().Ranking().GetRankingInfo(kPaybackRanking))
    StartRoutine(ShowTimes(ranking->scheduleData));
}

// Takes the schedule by value because the routine outlives the call that started it. It counts
// down to endDate under text_count, then to resultDate under text_calculate. A date already past
// is skipped without a wait, so a board opened between the two goes straight to the second
// countdown.
Routine Bct_PaybackRankBoard::ShowTimes(Kavrin::Ranking::CRankingScheduleData schedule) {
  SetShown(text_calculate, false);
  SetShown(text_count, true);
  co_await CountDownTo(schedule.endDate);
  SetShown(text_count, false);
  SetShown(text_calculate, true);
  co_await CountDownTo(schedule.resultDate);
  time_number->text = "00:00:00";
}

Routine Bct_PaybackRankBoard::CountDownTo(int64_t time) {
  using namespace Utils::Time;
  // The remaining time is read from the server time on each pass rather than counted down locally,
  // so late wake-ups don't add up.
  for (int64_t left; (left = GetRemainTimeByServerTime(time)) > 0;) {
    time_number->text = SetTimeInColon(left, TIME_HOUR | TIME_MIN | TIME_SEC);
    co_await Seconds(1);
  }
}

int Bct_PaybackRankBoard::GetTabIndex(int channelCode) {
  // Code 3 is tab 0, code 4 is tab 1, and every other code falls to tab 2.
  return channelCode == 3 ? 0 : channelCode == 4 ? 1 : 2;
}

// Until the answer comes the rows are empty, but for their rewards.
void Bct_PaybackRankBoard::OnButtonTab(int channelCode) {
  // Has to be set before the rows are filled, since ShowRanker passes it on to look up the
  // rewards.
  curTab = channelCode;
  for (int row = 0; row < std::ssize(item_PaybackRank); ++row) {
    CRankingRankerData nobody;
    nobody.avatarCode = -1;
    // A placeholder takes its row as its rank, so row 0 shows rank 0. The player's own row gets -1
    // and shows a dash.
    nobody.rank = row == kOwnRow ? -1 : row;
    if (const auto* reward = Managers::Data().Ranking().GetRewardData(row, channelCode))
      nobody.reward = reward->reward;
    ShowRanker(row, nobody);
  }
  ShowOnly(tabSelect, GetTabIndex(channelCode));
  ItemAt(tab, GetTabIndex(channelCode))->SetAsLastSibling();

  Kavrin::Lobby::CRankingRankerInfoOfGroup_Req request;
  request.rankingID = kPaybackRanking;
  request.channelCode = channelCode;
  SendToLobby(request);
}

void Bct_PaybackRankBoard::OnRankers(Msg<Kavrin::Lobby::CRankingRankerInfoOfGroup_Ans> answer) {
  // Answers for other rankings arrive here too.
  if (answer->rankingID != kPaybackRanking) return;
  int row = 0;
  // Rows are filled by position, not by the rank in the data, so the player's own entry has to be
  // the fifth. After a shorter answer the remaining rows keep their placeholders.
  for (const CRankingRankerData& ranker : answer->rankerInfo) ShowRanker(row++, ranker);
}

void Bct_PaybackRankBoard::ShowRanker(int row, const CRankingRankerData& ranker) {
  Ref<Item_PaybackRank> item = ItemAt(item_PaybackRank, row);
  // Entries beyond the rows of the board are dropped.
  if (!item) return;
  item->SetUI(ranker);
  row == kOwnRow ? item->SetMyRank(ranker.rank) : item->SetRank(ranker.rank, curTab);
}

void Bct_PaybackRankBoard::OnButtonClose() { showHideScript->Hide(); }

// --- the promotion ------------------------------------------------------------------------------

void BaccarratRank::OnSceneReady() {
  if (LocatorHelper::IsInGame() && LocatorHelper::GetLocationGameCode() == GAME_CODE_BACCARAT)
    OnSceneGameReady();
}

void BaccarratRank::OnSceneGameReady() {
  Ref<BaccarratGameSceneRoot> table = TableRoot();
  // The channel is known only once the room info is there.
  if (!table || !table->Data.bctRoomInfo) return;
  int channel = static_cast<int>(table->Data.bctRoomInfo->channelCode);
  if (!Managers::Data().Ranking().CheckRankingChannel(kPaybackRanking, channel)) return;
  // The player's rank is asked for on every entry, while the panel below is made only if there is
  // none yet.
  LobbyNetworkHandler::Request_RankingMyRank(kPaybackRanking, channel);
  if (PromotionObj) return;  // the table is ready a second time after a re-entry
  PromotionObj =
      Managers::AssetBundle().InstantiateFromBundle("Event_Bct_ingame", table->Panel_AllwaysEvent);
  if (PromotionObj) PromotionObj->SetAsFirstSibling();
}

}  // namespace client
