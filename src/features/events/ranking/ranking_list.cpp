/*
 * Shows one ranking in a popup page: its rankers, the player's own entry and a countdown.
 * SetRanking takes the fetched lists and a channel, and passes the channel to SetRankingList,
 * which picks the matching group and fills the rows. A later tab change calls SetRankingList again
 * with the channel found in _channelList, so the tabs and that list must stay in the same order.
 * The schedule comes from the shared ranking data, not from the fetched lists, and decides whether
 * rankers or empty rows appear. The slot page adds tabs that stand for machines and can lead into
 * a game.
 */
#include "features/events/ranking/ranking_list.h"

#include "app/data/game_code.h"
#include "app/popups/popup_base.h"
#include "app/screen.h"
#include "app/texts/time.h"
#include "app/ui/countdown.h"
#include "app/ui/tabs.h"
#include "features/events/popup_lobby_info.h"
#include "features/events/ranking/popup_ranking.h"
#include "features/events/ranking/ranking_rows.h"
#include "features/events/ranking_datas.h"
#include "features/events/slot_name.h"
#include "lobby/navigation/quick_menu_link_mgr.h"
#include "lobby/scene/lobby_enum.h"
#include "protocol/Kavrin/Lobby/SLOT_DISPLAY_AREA.h"
#include "protocol/Kavrin/Lobby/ScheduleStatus.h"

namespace client {

FIELDS(PopupRankingList, _rankingID, _rankingItems, _myRankItem, _btnHistory, _tabGroup, _txtRemain,
       _txtRemainTitle, CanvasGroup)
METHODS(PopupRankingList, OnClickClose, OnClick_Info, OnClick_History)
FIELDS(RankingListSlotTab, _imgIconOn, _txtNameOn, _imgIconOff, _txtNameOff, InstallScript)
METHODS(RankingListSlotTab, OnClick_Slot)
FIELDS(PopupRankingListSlot, _tabs)

using Kavrin::Lobby::RankingID;
using Kavrin::Ranking::CRankingRankerData;

void RankingDataSource::AddRankingData(int rankingID,
                                       std::vector<Kavrin::Ranking::CRankingRankerInfo> groups) {
  // An empty answer leaves an earlier list of this ranking in place; any other replaces it whole.
  if (!groups.empty()) RankingData[rankingID] = std::move(groups);
}

const std::vector<CRankingRankerData>* RankingDataSource::GetRankingList(
    int rankingID, std::string_view groupID) const {
  // The pointer returned leads into RankingData, so it must not be kept after this ranking's list
  // is replaced or the source is destroyed.
  if (auto ranking = RankingData.find(rankingID); ranking != RankingData.end())
    for (const auto& group : ranking->second)
      if (group.groupID == groupID) return &group.rankerInfo;
  return nullptr;
}

// --- a page -------------------------------------------------------------------------------------

void PopupRankingList::OnCreated() {
  _tabGroup->AddTabChangeEventListener(
      [this](int index, int previous) { OnTabChanged(index, previous); });
}

bool PopupRankingList::IsInProgress() const {
  // Goes by the status stored with the ranking, not by the clock. A ranking that is not in
  // AllRankingInfos counts as not in progress.
  const auto* ranking = Managers::Data().Ranking().GetRankingInfo(Id());
  return ranking && ranking->scheduleStatus == Kavrin::Lobby::ScheduleStatus::Progress;
}

void PopupRankingList::SetRanking(std::shared_ptr<const RankingDataSource> source,
                                  int channelCode) {
  // Comes before everything else, the early return included. A countdown left running from an
  // earlier call would go on writing its time and finally empty the rows just filled.
  countdown_.Stop();
  _dataSource = std::move(source);
  _channelList.clear();
  SetRankingList(channelCode);
  _btnHistory->interactable = IsInProgress();
  const auto* ranking = Managers::Data().Ranking().GetRankingInfo(Id());
  // Without schedule data the page keeps an empty _channelList, so OnTabChanged ignores each
  // index, and no countdown starts.
  if (!ranking) return;
  for (const auto& channel : ranking->channelData) _channelList.push_back(channel.channelCode);
  // The position in _channelList is the tab's index: with channels 3, 4, 5 and channelCode 5, tab
  // 2 is set. An unlisted channel falls back to tab 0.
  auto tab = std::ranges::find(_channelList, channelCode);
  _tabGroup->SetTabState(tab == _channelList.end() ? 0
                                                   : static_cast<int>(tab - _channelList.begin()));

  const auto& schedule = ranking->scheduleData;
  int64_t until = schedule.endDate;
  if (IsInProgress()) {
    _txtRemainTitle->text = LocalizeWapper::GetString("RANKING_REMAIN_TIME");
  } else {
    _txtRemainTitle->text =
        "<color=#FF0300>" + LocalizeWapper::GetString("RANKINGS_CALCULATING") + "</color>";
    // Outside the running period the clock counts to the next date that matters: the start if it
    // is still ahead, otherwise the publication date in resultDate.
    until = Utils::Time::GetNowTimeFromServer() < schedule.startDate ? schedule.startDate
                                                                     : schedule.resultDate;
  }
  countdown_ = StartRoutine(ShowRemainTime(until));
}

void PopupRankingList::SetRankingList(int channelCode) {
  // Set before any return, because ResetRanking reads ChannelCode to find the prizes.
  ChannelCode = channelCode;
  // Slot groups are named by the machine's number itself, table groups by grade: channel 4 gives
  // "GRAND", while slot 120 gives "120".
  std::string group = _rankingID == RankingID::RankingSlot
                          ? std::to_string(channelCode)
                          : std::string(RankingHelper::GetGroupIDByChannelCode(channelCode));
  const auto* rankers = _dataSource ? _dataSource->GetRankingList(Id(), group) : nullptr;
  // The check for an empty list also protects the next step, where size() - 1 would wrap around
  // and back() would have no element.
  if (!IsInProgress() || !rankers || rankers->empty()) return ResetRanking();
  // The last entry is the player's own and goes to _myRankItem. From a list of 11, the first 10 go
  // to the rows.
  RankingListUserInfo::Fill(_rankingItems, std::span(*rankers).first(rankers->size() - 1));
  _myRankItem->SetRankerInfo(rankers->back());
}

void PopupRankingList::ResetRanking() {
  RankingListUserInfo::Fill(_rankingItems, {});
  _myRankItem->SetDefaultRank(-1, true);
  // Empty Baccarat rows still show what each place would win. The prizes are written after Fill,
  // which would overwrite them, and rank starts at 1 because the lookup compares it directly with
  // rankID.
  if (_rankingID != RankingID::RankingBaccarat) return;
  for (int rank = 1; const auto& row : _rankingItems)
    if (const auto* prize = Managers::Data().Ranking().GetBaccaratRewardData(rank++, ChannelCode))
      row->SetRewardValue(prize->reward);
}

// "00:00:00" stands for one second before the rows are emptied.
Routine PopupRankingList::ShowRemainTime(int64_t until) {
  // The remaining time is asked from the server clock on each pass instead of being counted down,
  // so a late wake-up does not add up to an error.
  for (int64_t left; (left = Utils::Time::GetRemainTimeByServerTime(until)) >= 0;) {
    _txtRemain->text = ClockText(left);
    co_await Seconds(1);
  }
  _txtRemain->text = "00:00:00";
  ResetRanking();
}

void PopupRankingList::OnTabChanged(int index, int) {
  // The bounds check covers tabs that have no channel behind them.
  if (index >= 0 && index < std::ssize(_channelList)) SetRankingList(_channelList[index]);
}

void PopupRankingList::OnClickClose() {
  // The page does not close itself; it looks up the popup by name and does nothing if none is
  // found.
  if (Ref<PopupBase> popup = Managers::Popup().FindPopup(PopupRanking::PopupName))
    popup->OnClickClose();
}

void PopupRankingList::OnClick_Info() {
  std::string rules;
  if (_rankingID == RankingID::RankingBaccarat)
    rules = LocalizeWapper::GetString("RANKING_EVENT_INFO_BACCARAT");
  if (_rankingID == RankingID::RankingBlackJack)
    rules = LocalizeWapper::GetString("RANKING_EVENT_INFO_BLACKJACK");
  if (_rankingID == RankingID::RankingSlot)
    rules = LocalizeWapper::GetString("RANKING_EVENT_INFO_SLOT");
  // For a ranking other than these three the popup still opens, with empty rules.
  PopupLobbyInfoPopup::CreatePopup(LocalizeWapper::GetString("RANKING_EVENT_INFO"), rules);
}

void PopupRankingList::OnClick_History() { PopupRankingHistory::Open(Id()); }

// --- the page of the slots ----------------------------------------------------------------------

void PopupRankingListSlot::OnTabChanged(int index, int previous) {
  Base::OnTabChanged(index, previous);
  if (Ref<RankingListSlotTab> tab = ItemAt(_tabs, index)) tab->SetTabOn(true);
}

void PopupRankingListSlot::SetRanking(std::shared_ptr<const RankingDataSource> source,
                                      int channelCode) {
  // The base call must come first, since it rebuilds _channelList, from which the tabs are set
  // below.
  Base::SetRanking(std::move(source), channelCode);
  for (size_t i = 0; i < _tabs.size(); ++i) {
    // With 5 tabs and 3 machines, tabs 3 and 4 are hidden and skipped, so the list is not read
    // past its end. Machines beyond the number of tabs get none.
    SetShown(_tabs[i], i < _channelList.size());
    if (i >= _channelList.size()) continue;
    // SetTab must precede SetTabOn, which hands the stored _gameID to InstallScript.
    _tabs[i]->SetTab(_channelList[i]);
    _tabs[i]->SetTabOn(_channelList[i] == channelCode);
  }
}

void RankingListSlotTab::SetTab(int gameID) {
  _gameID = gameID;
  _imgIconOn->sprite = _imgIconOff->sprite = RankingGroup::SlotThumbnail(std::to_string(gameID));
  _txtNameOn->text = _txtNameOff->text = GetSlotName(std::to_string(gameID));
}

void RankingListSlotTab::OnClick_Slot() {
  if (!InstallScript->Tap()) return;
  // The link takes its own copy of _gameID before the popups close, so nothing of this tab is
  // needed afterwards.
  QuickMenuLinkMgr::MoveInGame link{.GameCode = GAME_CODE_SLOT,
                                    .ChannelMode = CARD_GAME_CHANNEL_MODE::POKERCHIP,
                                    .SlotID = _gameID,
                                    .SlotArea = Kavrin::Lobby::SLOT_DISPLAY_AREA::RANKING};
  Managers::Popup().CloseAllPopup();
  Managers::QuickMenu().SetQuickLinkData(link);
}

}  // namespace client
