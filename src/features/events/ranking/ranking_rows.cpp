/*
 * Turns ranking records into visible rows for the ranking lists, the history and the player's
 * profile. Filled and empty places of a list take the same path: SetDefaultRank builds a
 * substitute record and sends it through SetRankerInfo, then corrects the parts that differ. Fill
 * spreads a list of rankers over a fixed set of rows and serves both the current ranking and the
 * history. Ranks are zero-based in the data and become one-based only when written as text.
 */
#include "features/events/ranking/ranking_rows.h"

#include "app/screen.h"
#include "engine/content/word_table.h"
#include "features/events/banner_items.h"
#include "features/events/ranking_datas.h"
#include "features/events/slot_name.h"
#include "features/profile/avatar.h"
#include "features/social/friends/popup_profile_mini.h"
#include "lobby/channels/channel_view_item.h"
#include "lobby/scene/lobby_enum.h"
#include "protocol/Kavrin/Lobby/RankingID.h"

namespace client {

FIELDS(RankingListUserInfo, _imgAvatar, _txtNickName, _txtRankNum, _txtSavings, _txtReward,
       _imgRank, _imgInfo, _objRank, _frameView)
METHODS(RankingListUserInfo, OnClick_UserProfile)
FIELDS(RankingHistoryItem, _userList, _objChannel, _txtChannel, _imgChannel, _objEffect, _gradient,
       _slotObject, _txtSlotName, _imgSlot)
FIELDS(MyRankingListViewItem, _imgGameIcon, _txtGameName, _imgRanking, _txtRanking, _topRankings,
       _txtScore, _imgReward, _txtReward)

using Kavrin::Lobby::RankingID;
using Kavrin::Ranking::CRankingRankerData;

namespace RankingGroup {

// The case is changed to fit the key: "grand" and "GRAND" both give TEXT_CHANNEL_NAME_GRAND. The
// emblem's name below needs lower case instead.
std::string ChannelName(std::string_view groupID) {
  return LocalizeWapper::GetString("TEXT_CHANNEL_NAME_" + text::ToUpper(groupID));
}
Ref<Sprite> ChannelEmblem(std::string_view groupID) {
  return Managers::AssetBundle().GetSprite("VPX_Common",
                                           "Common_Ui_Emblem_Big_" + text::ToLower(groupID));
}
// Takes a machine's id as text: "120" gives Slot_Thum_120.
Ref<Sprite> SlotThumbnail(std::string_view groupID) {
  return Managers::AssetBundle().GetSprite("VPX_SlotThum", "Slot_Thum_" + std::string(groupID));
}

}  // namespace RankingGroup

// --- a ranker -----------------------------------------------------------------------------------

void RankingListUserInfo::Fill(const std::vector<Ref<RankingListUserInfo>>& rows,
                               std::span<const CRankingRankerData> rankers) {
  // Each row is written, so none keeps a ranker from an earlier list. With 10 rows and 7 rankers,
  // the eighth row gets the default rank 7 and reads "8". Rankers beyond the last row are dropped.
  for (size_t i = 0; i < rows.size(); ++i)
    i < rankers.size() ? rows[i]->SetRankerInfo(rankers[i])
                       : rows[i]->SetDefaultRank(static_cast<int>(i), false);
}

void RankingListUserInfo::SetRankerInfo(const CRankingRankerData& ranker) {
  // Kept for OnClick_UserProfile. An empty PID marks a place without a player, which hides the
  // avatar and makes a click do nothing.
  pid_ = ranker.PID;
  SetShown(_imgAvatar, !pid_.empty());
  if (!pid_.empty()) _imgAvatar->SetAvatar(ranker.avatarCode);
  if (_frameView) _frameView->SetFrame(ranker.frameCode);
  _txtNickName->text =
      ranker.nickName.empty() ? "-" : RankingHelper::GetRankerNickName(pid_, ranker.nickName);
  _txtSavings->text = ranker.score < 1 ? "0" : Utils::Money::GetMoneyMarkString(ranker.score);
  // The sum is made in 64 bits, so even the largest int rank does not overflow: rank 0 reads "1".
  // The dash for a negative rank is also what Describe looks for.
  WriteText(_txtRankNum, ranker.rank < 0 ? " - " : std::to_string(int64_t{ranker.rank} + 1));
  SetShown(_objRank, ranker.rank >= 0);
  SetRewardValue(ranker.reward);
  SetRankImage(ranker.rank);
  SetInfoImage(ranker.rank);
}

void RankingListUserInfo::SetDefaultRank(int rank, bool isMine) {
  CRankingRankerData nobody;
  nobody.rank = rank;
  // The player's own row shows his name, avatar and frame even when he has no rank.
  const MyInfo& me = MyInfo::Instance();
  if (isMine) {
    nobody.PID = me.PID();
    nobody.nickName = me.NickName();
    nobody.avatarCode = me.userInfo_client.curAvatarItemGroupCode;
    nobody.frameCode = me.userInfo_client.curFrameItemGroupCode;
  }
  // Going through the full setter overwrites what the row showed before. The two corrections below
  // must follow it, since it writes the rank's text and shows _objRank itself.
  SetRankerInfo(nobody);
  // Default places are numbered up to 99: rank 98 reads "99", rank 99 only a dash.
  if (rank < 0 || rank > 98) WriteText(_txtRankNum, "-");
  SetShown(_objRank, false);
}

void RankingListUserInfo::SetRewardValue(int64_t reward) {
  // Zero and negative rewards both read "0".
  _txtReward->text = reward < 1 ? "0" : Utils::Money::GetCommaNumber(reward);
}

// Ranks 0 to 3 have pictures 1 to 4, and picture 5 serves the rest: rank 2 takes Num_3, while rank
// 7 and -1 take Num_5. Rows without _imgRank are left alone.
void RankingListUserInfo::SetRankImage(int rank) {
  if (_imgRank)
    _imgRank->sprite = Managers::AssetBundle().GetSprite(
        "VPX_Ranking", Format("Ranking_Ui_Top_Num_{0}", rank >= 0 && rank <= 3 ? rank + 1 : 5));
}

void RankingListUserInfo::SetInfoImage(int rank) {
  // Only the first three ranks have a metal frame; the others, -1 included, share "Etc".
  std::string metal = rank == 0 ? "gold" : rank == 1 ? "silver" : rank == 2 ? "bronze" : "Etc";
  if (_imgInfo)
    _imgInfo->sprite =
        Managers::AssetBundle().GetSprite("VPX_Ranking", "Ranking_Ui_Top_Frame_" + metal);
}

void RankingListUserInfo::OnClick_UserProfile() {
  if (!pid_.empty()) PopupProfileMini::Open(pid_);
}

void RankingListUserInfo::Describe(Description& out) {
  // The row is described as one sentence, so its separate texts are hidden to keep them from being
  // given again.
  out.HideChildren();
  const std::string rank = _txtRankNum ? _txtRankNum->text : "";
  // Finds both forms of "no rank", the " - " of SetRankerInfo and the "-" of SetDefaultRank. A
  // change to either text must keep the dash.
  const bool isRanked = rank.find('-') == rank.npos;
  std::string words =
      Say(isRanked ? "{0}. {1}, score {2}, reward {3}" : "No rank: {1}, score {2}, reward {3}",
          rank, _txtNickName->text, _txtSavings->text, _txtReward->text);
  // A row with a button puts the sentence on it as its label, so the description and the action
  // stay together.
  if (Ref<Button> button = object->GetComponentInChildren<Button>())
    out.Label(button, words);
  else
    out.Line(words);
}

// --- a group of the history ---------------------------------------------------------------------

void RankingHistoryItem::SetItemData(int rankingID, const std::string& groupID,
                                     const std::vector<CRankingRankerData>& rankers) {
  bool isSlot = rankingID == static_cast<int>(RankingID::RankingSlot);
  // Both blocks are switched on each call, so an item that showed a channel before can be reused
  // for a slot machine, and the reverse.
  _objChannel->SetActive(!isSlot);
  _slotObject->SetActive(isSlot);
  if (isSlot) {
    _imgSlot->sprite = RankingGroup::SlotThumbnail(groupID);
    _txtSlotName->text = GetSlotName(groupID);
  } else {
    // The group's name is turned into a channel code, which selects the gradient's colours and
    // shows the effect for the legend channel alone.
    auto channel = static_cast<CASINO_CHANNEL>(BannerHelper::GetBannerRankingChannelCode(groupID));
    _txtChannel->text = RankingGroup::ChannelName(groupID);
    _imgChannel->sprite = RankingGroup::ChannelEmblem(groupID);
    _objEffect->SetActive(channel == CASINO_CHANNEL::CHANNEL_LEGEND);
    _gradient->color1 = Utils::Color::GetChannelEmblemGradientRightBottomColor(channel);
    _gradient->color2 = Utils::Color::GetChannelEmblemGradientLeftTopColor(channel);
  }
  // The whole list goes to the rows here; no last entry is split off for the player, unlike in
  // PopupRankingList::SetRankingList.
  RankingListUserInfo::Fill(_userList, rankers);
}

// --- an own rank --------------------------------------------------------------------------------

void MyRankingListViewItem::SetItemData(const Kavrin::Lobby::CRankingMyRank_Ntf& mine, int) {
  const CRankingRankerData& ranker = mine.rankerData;
  // The group "VIP" is shown as "LEGEND", and must be renamed before SetGame builds the icon and
  // text names from it.
  SetGame(mine.rankingID, mine.groupID == "VIP" ? "LEGEND" : mine.groupID);
  SetRanking(ranker.rank);
  _txtScore->text = ToText(ranker.score, "N0");
  // Without a reward the picture is hidden and the text is a dash, not the "0" of the ranking
  // lists.
  SetShown(_imgReward, ranker.reward > 0);
  _txtReward->text = ranker.reward > 0 ? ToText(ranker.reward, "N0") : "-";
}

void MyRankingListViewItem::SetGame(int rankingID, const std::string& group) {
  // Baccarat and Blackjack differ only in stem and title: group "GRAND" with the Baccarat stem
  // gives Profile_Ui_Ranking_icon_baccarat_grand.
  auto showTable = [&](std::string iconStem, const std::string& game) {
    _imgGameIcon->sprite =
        Managers::AssetBundle().GetSprite("VPX_ProfileRanking", iconStem + text::ToLower(group));
    _txtGameName->text = game + " " + RankingGroup::ChannelName(group);
  };
  switch (static_cast<RankingID>(rankingID)) {
    case RankingID::RankingBaccarat:
      return showTable("Profile_Ui_Ranking_icon_baccarat_",
                       LocalizeWapper::GetString("TEXT_SERVER_GAME_NAME_BACCARAT"));
    case RankingID::RankingBlackJack:
      return showTable("Profile_Ui_Ranking_icon_blackjack_",
                       LocalizeWapper::GetString("TEXT_SERVER_GAME_NAME_BLACKJACK"));
    case RankingID::RankingSlot:
      _imgGameIcon->sprite = RankingGroup::SlotThumbnail(group);
      _txtGameName->text = GetSlotName(group);
      return;
    // An unknown ranking clears both, so a reused row does not keep the game it showed before.
    default: _imgGameIcon->sprite = nullptr; _txtGameName->text.clear();
  }
}

void MyRankingListViewItem::SetRanking(int rank) {
  // Ranks 0 to 2 show a picture in place of the number: rank 2 takes the third of _topRankings,
  // while rank 3 shows the text "4" and -1 a dash.
  bool hasMedal = rank >= 0 && rank < 3;
  try {
    SetShown(_imgRanking, hasMedal);
    SetShown(_txtRanking, !hasMedal);
    if (hasMedal) _imgRanking->sprite = ItemAt(_topRankings, rank);
    _txtRanking->text = rank < 0 ? "-" : ToText(int64_t{rank} + 1, "N0");
  } catch (const std::exception& error) {  // the rest of the row is still filled
    DebugLog::KELog(std::string("RankingProfileViewItem::SetRanking - ") + error.what());
  }
}

}  // namespace client
