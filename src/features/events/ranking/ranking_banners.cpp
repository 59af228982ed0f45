/*
 * Fills the ranking pages of the lobby's banners from data that the ranking manager already holds;
 * nothing is requested here. UpdateItem stores the banner and then picks the page's state: rankers
 * while the period runs, otherwise a notice. The daily page shows the player's own rank per game,
 * while the others show the best rankers of one group and let the subclass draw that group. A tap
 * uses the group remembered from the last fill to choose the channel it leads to.
 */
#include "features/events/ranking/ranking_banners.h"

#include "app/screen.h"
#include "app/ui/countdown.h"
#include "features/events/ranking/ranking_rows.h"
#include "features/events/ranking_datas.h"
#include "features/events/slot_name.h"
#include "features/profile/avatar.h"
#include "protocol/Kavrin/Lobby/CRankingMyRank_Ntf.h"
#include "protocol/Kavrin/Lobby/LINK_ACTION_TYPE.h"
#include "protocol/Kavrin/Lobby/MyProfileRanking_Ans.h"
#include "protocol/Kavrin/Lobby/RankingBanner_Ans.h"

namespace client {

FIELDS(RankingBannerUserItem, _imgRankingMedal, _imgMeBack, _txtRanking, _txtNickName)
FIELDS(RankingBannerChannelItem, _imgIcon, _txtName)
FIELDS(RankingBannerSlotItem, _imgIcon, _txtName)
FIELDS(RankingBannerProfileItem, _avatar, _txtNickName)
FIELDS(RankingBannerRemainItem, _txtRemain, _rankingID)
FIELDS(RankingBannerPage, _objContents, _objLoading, _objEmptyUser, _objNotRankingProgress,
       _txtEmptyUser, _txtNotRankingProgress)
METHODS(RankingBannerPage, OnClick)
FIELDS(RankingBannerDaily, _profile, _slotRanking, _baccaratRanking, _blackjackRanking)
FIELDS(RankingBannerTopThree, _rankUserList)
FIELDS(RankingBannerSlot, _slot)
FIELDS(RankingBannerBaccarat, _channel)
FIELDS(RankingBannerBlackJack, _channel)

using namespace Kavrin::Lobby;

// --- parts --------------------------------------------------------------------------------------

void RankingBannerUserItem::OnCreated() { SetShown(_imgMeBack, false); }

void RankingBannerUserItem::SetRankUser(int rank, const RankingBannerItem* ranker) {
  // Reset of the page hides its rows, so a row has to be switched on again even when nobody has
  // the rank.
  object->SetActive(true);
  // The player's own row is recognised by nickname. A row without a ranker is not marked.
  SetShown(_imgMeBack, ranker && ranker->nickName == MyInfo::Instance().NickName());
  if (_imgRankingMedal)
    _imgRankingMedal->sprite =
        Managers::AssetBundle().GetSprite("VPX_Common", GetRankingMedalSpriteName(rank));
  // Ranks count from 0 in the data and from 1 on screen: 0 is written as 1. Widening before the
  // addition keeps the largest int from overflowing.
  WriteText(_txtRanking, std::to_string(int64_t{rank} + 1));
  WriteText(_txtNickName,
            ranker ? RankingHelper::GetRankerNickName(ranker->pid, ranker->nickName) : "-");
}

std::string RankingBannerUserItem::GetRankingMedalSpriteName(int rank) {
  // Ranks 0, 1 and 2 have medals of their own. Anything else, 3 and up as well as negative ranks,
  // gets the shared one.
  return std::string("Common_Lobby_Banner_Medal_") + (rank == 0   ? "gold"
                                                      : rank == 1 ? "silver"
                                                      : rank == 2 ? "bronze"
                                                                  : "etc");
}

void RankingBannerChannelItem::SetInfo(std::string_view groupID) {
  _imgIcon->sprite = RankingGroup::ChannelEmblem(groupID);
  _txtName->text = RankingGroup::ChannelName(groupID);
}

void RankingBannerSlotItem::SetInfo(std::string_view groupID) {
  _imgIcon->sprite = RankingGroup::SlotThumbnail(groupID);
  _txtName->text = GetSlotName(groupID);
}

void RankingBannerProfileItem::Init() {
  const MyInfo& me = MyInfo::Instance();
  if (_avatar) _avatar->SetAvatar(me.PID(), me.userInfo_client.curAvatarItemGroupCode);
  WriteText(_txtNickName, me.NickName());
}

void RankingBannerRemainItem::SetRemainTimeInfo() {
  // Stops the earlier countdown before a new one starts, or two would write to the same text. It
  // also comes before the early return, so that an old countdown cannot overwrite the dash.
  timer_.Stop();
  const auto* ranking = Managers::Data().Ranking().GetRankingInfo(static_cast<int>(_rankingID));
  if (!ranking) return Reset();
  auto words = [](int64_t left) {
    return LocalizeWapper::Format("BANNER_RANKING_REMAINTIME", ClockText(left));
  };
  timer_ = StartRoutine(CountDownOn(_txtRemain, ranking->scheduleData.endDate, words));
}

void RankingBannerRemainItem::Reset() { _txtRemain->text = "-"; }

// --- every page ---------------------------------------------------------------------------------

void RankingBannerPage::Init() {
  // Reset is virtual, so this clears the subclass's rows and labels too before the loading state
  // is shown.
  Reset();
  SetShown(_objLoading, true);
}

void RankingBannerPage::Reset() {
  // Hides all four states. Those who change the state call this first and then show one, which
  // keeps two from being visible together.
  for (const Ref<SceneObject>& state :
       {_objContents, _objLoading, _objEmptyUser, _objNotRankingProgress})
    SetShown(state, false);
}

void RankingBannerPage::UpdateItem(const BannerData& banner) {
  // Stored before anything can throw, because a tap reads the action from it whatever state the
  // page ends in.
  _bannerData = banner;
  try {
    Managers::Data().Ranking().CheckRankingTime(rankingID_) ? SetRankingData()
                                                            : SetNotRankingProgress();
  } catch (const std::exception& error) {  // one page must not stop the lobby's other banners
    DebugLog::KELog(error.what());
  }
}

void RankingBannerPage::SetNotRankingProgress() {
  Reset();
  // A ranking that the manager knows nothing of counts as having nobody ranked. The calculating
  // notice is for a known one outside its period.
  if (!Managers::Data().Ranking().GetRankingInfo(rankingID_)) return SetShown(_objEmptyUser, true);
  SetShown(_objNotRankingProgress, true);
  WriteText(_txtNotRankingProgress, LocalizeWapper::GetString("BANNER_RANKING_CALCULATE"));
}

void RankingBannerPage::SetEmptyRankingUser() {
  Reset();
  SetShown(_objEmptyUser, true);
  WriteText(_txtEmptyUser, LocalizeWapper::GetString(emptyKey_));
}

// --- the player's own ranks ---------------------------------------------------------------------

void RankingBannerDaily::Reset() {
  // The labels go back to a dash, and SetRankingData overwrites only those of games in which the
  // player has a rank.
  Base::Reset();
  for (const Ref<Text>& rank : {_slotRanking, _baccaratRanking, _blackjackRanking})
    rank->text = "-";
}

void RankingBannerDaily::SetRankingData() {
  std::vector<CRankingMyRank_Ntf> ranks;
  // Works on a copy, so erasing entries leaves the manager's answer as it was. No answer is
  // treated like an empty one and leads to the empty state.
  if (auto answer = Managers::Data().Ranking().GetMyRankingBannerData()) ranks = answer->myRankList;
  // -1 stands for unranked. Of the ranks -1, 4 and -1 one entry is left and is shown as 5; if all
  // are -1, the page is empty.
  std::erase_if(ranks, [](const CRankingMyRank_Ntf& mine) { return mine.rankerData.rank == -1; });
  if (ranks.empty()) return SetEmptyRankingUser();
  Reset();
  SetShown(_objContents, true);
  _profile->Init();
  for (auto [ranking, label] : {std::pair(RankingID::RankingBaccarat, _baccaratRanking),
                                {RankingID::RankingBlackJack, _blackjackRanking},
                                {RankingID::RankingSlot, _slotRanking}}) {
    auto mine = std::ranges::find(ranks, static_cast<int>(ranking), &CRankingMyRank_Ntf::rankingID);
    if (mine == ranks.end()) continue;
    label->text = LocalizeWapper::Format("BANNER_RANKING_RANK", int64_t{mine->rankerData.rank} + 1);
    // Kept as text for OnClick, which turns it into the number of the machine to open.
    if (ranking == RankingID::RankingSlot) _slotID = mine->groupID;
  }
}

void RankingBannerDaily::OnClick() {
  constexpr auto kAction = LINK_ACTION_TYPE::LINK_ACTION_RANK_SLOT;
  std::optional<int> machine;
  // The machine is used only if the banner itself carries the slot action. Otherwise, or if the
  // text is no number, the default channel is taken, but the action performed is the slot one in
  // either case.
  if (_bannerData.Info.actionType == kAction) machine = text::Parse<int>(_slotID);
  BannerHelper::BannerAction(kAction,
                             machine.value_or(RankingHelper::GetDefaultChannelCode(rankingID_)));
}

// --- the best three -----------------------------------------------------------------------------

void RankingBannerTopThree::Reset() {
  Base::Reset();
  HideAll(_rankUserList);
  // Cleared so that a tap on an empty page does not lead to the group shown before.
  _groupID.clear();
}

void RankingBannerTopThree::SetRankingData() {
  auto answer = Managers::Data().Ranking().GetRankingBannerData(rankingID_);
  // Leaves the page as it is, so after Init it goes on showing the loading state.
  if (!answer) return;
  std::vector<RankingBannerItem> rankers = answer->rankingItemList;
  if (rankers.empty()) return SetEmptyRankingUser();
  Reset();
  SetShown(_objContents, true);
  // The list above is a copy, so sorting does not disturb the manager's order. Equal ranks keep
  // their order.
  std::ranges::stable_sort(rankers, {}, &RankingBannerItem::rank);
  int64_t rank = 0;
  for (size_t i = 0; i < _rankUserList.size(); ++i) {
    const RankingBannerItem* ranker = i < rankers.size() ? &rankers[i] : nullptr;
    if (ranker) _groupID = ranker->groupID;
    // Rows beyond the last ranker count on from its rank. With three rows and rankers of rank 0
    // and 1, the third gets 2 and reads 3 with a dash. If two share rank 0, it gets 1 and reads 2.
    rank = ranker ? ranker->rank : rank + 1;
    _rankUserList[i]->SetRankUser(static_cast<int>(rank), ranker);
  }
  if (!_groupID.empty()) ShowGroup();
}

void RankingBannerTopThree::OnClick() {
  // The default stands unless the group gives something better. A slot group's ID is itself the
  // machine number, while the other games' IDs have to be translated to a channel code.
  int channel = RankingHelper::GetDefaultChannelCode(rankingID_);
  if (rankingID_ == static_cast<int>(RankingID::RankingSlot))
    channel = text::Parse<int>(_groupID).value_or(channel);
  else if (!_groupID.empty())
    channel = BannerHelper::GetBannerRankingChannelCode(_groupID);
  BannerHelper::BannerAction(_bannerData.Info.actionType, channel);
}

}  // namespace client
