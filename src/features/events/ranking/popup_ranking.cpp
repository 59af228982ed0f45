/*
 * Runs two popups: the rankings of the running period, as an endless loop of pages, and the
 * rankers of the period before, as a plain list. Opening either first asks the lobby server for
 * rankers and creates the popup only once an answer is there. The pages of the running rankings
 * share one data source, to which each arrow press adds the rankers of the page it turns to. A
 * schedule command for the shown ranking redraws the pages and, when the period is over, empties
 * that source first.
 */
#include "features/events/ranking/popup_ranking.h"

#include "app/data/game_code.h"
#include "app/navigation/locator_helper.h"
#include "app/popups/busy_scope.h"
#include "app/popups/dialogs.h"
#include "app/popups/open_popup.h"
#include "app/screen.h"
#include "app/texts/time.h"
#include "engine/ui/loop_list_view.h"
#include "features/events/banner_items.h"
#include "features/events/ranking/ranking_rows.h"
#include "protocol/Kavrin/Lobby/CRankingInfo_Ntf.h"
#include "protocol/Kavrin/Lobby/CRankingRankerInfoOfGroupEx_Ans.h"
#include "protocol/Kavrin/Lobby/CRankingRankerInfoOfGroupEx_Req.h"
#include "protocol/Kavrin/Lobby/RankingID.h"
#include "protocol/Kavrin/Lobby/ScheduleStatus.h"
#include "protocol/irux_msg.h"

namespace client {

FIELDS(PopupRanking, _loopListView)
METHODS(PopupRanking, OnClick_Left, OnClick_Right)
FIELDS(PopupRankingHistory, _txtTitle, _loopListView)

using namespace Kavrin::Lobby;

namespace {

// Empty: the ranking has no page.
std::string_view PageTemplateOf(int rankingID) {
  switch (static_cast<RankingID>(rankingID)) {
    case RankingID::RankingBaccarat: return "PopupRankingList_Bct";
    case RankingID::RankingBlackJack: return "PopupRankingList_Bjk";
    case RankingID::RankingSlot: return "PopupRankingList_Slot";
    default: return {};
  }
}

// The request's day field counts periods back: 0 is the running one, 1 the one before. The error
// code is left for the callers to look at.
Task<Msg<CRankingRankerInfoOfGroupEx_Ans>> AskForRankers(int rankingID, int periodsAgo) {
  CRankingRankerInfoOfGroupEx_Req request;
  request.rankingID = rankingID;
  request.day = periodsAgo;
  return NetworkHelper::SendToLobbyServer(request);
}

// Of the running period. Between two periods there are no rankers to be had, and the page says so
// itself. Null: refused, and the player has been told.
Task<Msg<CRankingRankerInfoOfGroupEx_Ans>> AskForPage(int rankingID) {
  auto answer = co_await AskForRankers(rankingID, 0);
  // A failed answer is also passed on when the ranking is not running, so a non-null result does
  // not mean success. With an error code of 7, a running ranking gives the dialog and null, while
  // one between periods gives the answer with the 7 still in it.
  if (answer->errorCode == 0 || !Managers::Data().Ranking().CheckRankingTime(rankingID))
    co_return answer;
  Dialogs::ShowErrorCode(answer->errorCode);
  co_return nullptr;
}

Routine OpenRanking(int rankingID, int channelCode) {
  // Lives until the coroutine ends, so it spans both the request and the opening of the popup.
  BusyScope busy;
  auto answer = co_await AskForPage(rankingID);
  if (!answer) co_return;
  auto source = std::make_shared<RankingDataSource>();
  source->AddRankingData(rankingID, answer->rankerInfo);
  // Captures copies, because the callback runs inside a coroutine that may have been suspended.
  // The shared pointer keeps the source alive until the popup has it.
  co_await OpenPopup<PopupRanking>(POPUP_DEPTH::STAGE_00, [=](PopupRanking& popup) {
    popup.Init(source, rankingID, channelCode);
  });
}

Routine OpenHistory(int rankingID) {
  BusyScope busy;
  auto answer = co_await AskForRankers(rankingID, 1);
  if (answer->errorCode != 0) co_return Dialogs::ShowErrorCode(answer->errorCode);
  co_await OpenPopup<PopupRankingHistory>(POPUP_DEPTH::STAGE_00, [=](PopupRankingHistory& popup) {
    popup.Init(rankingID, answer->rankerInfo);
  });
}

}  // namespace

// --- the running period -------------------------------------------------------------------------

void PopupRanking::Open() {
  int game = LocatorHelper::GetLocationGameCode();
  int rankingID =
      RankingHelper::GetRankingIDByGameCode(game == GAME_CODE_NULL ? GAME_CODE_BACCARAT : game);
  Open(rankingID, RankingHelper::GetDefaultChannelCode(rankingID));
}

void PopupRanking::Open(int rankingID, int channelCode) {
  // A channel that does not belong to the ranking is logged and nothing is requested or opened.
  if (Managers::Data().Ranking().CheckRankingChannel(rankingID, channelCode))
    Forget(OpenRanking(rankingID, channelCode));
  else
    DebugLog::KELogError(
        Format("PopupRanking invalid rankingID : {0} channelCode : {1}", rankingID, channelCode));
}

void PopupRanking::OnCreated() {
  // A source of its own, so that the pointer is not null before Init replaces it. Init therefore
  // has to come after this method.
  _dataSource = std::make_shared<RankingDataSource>();
  // Rankings without a template are left out here, so an index into _rankingIDs leads to a page
  // that can be built.
  for (const CRankingInfo_Ntf& ranking : Managers::Data().Ranking().AllRankingInfos)
    if (!PageTemplateOf(ranking.rankingID).empty()) _rankingIDs.push_back(ranking.rankingID);
  _loopListView->onStart.Add(this, &PopupRanking::OnListViewStart);
  Managers::Command().AddCommandListener(this, &PopupRanking::UpdateScheduleStatus);
}

void PopupRanking::Init(std::shared_ptr<RankingDataSource> source, int rankingID, int channelCode) {
  _dataSource = std::move(source);
  _rankingID = rankingID;
  _channelCode = channelCode;
}

void PopupRanking::OnListViewStart(Ref<LoopListView> list) {
  list->snapEnabled = true;
  list->Init(LoopListView::kUnlimited, this, &PopupRanking::OnGetItemByIndex,
             {.smoothRate = 0.1f, .snapFinishThreshold = 0.01f, .snapSpeedThreshold = 25});
  // Init must have run by now for the list to start on the wanted ranking. Without an ID it stays
  // where it began.
  if (_rankingID <= 0) return;
  auto page = std::ranges::find(_rankingIDs, _rankingID);
  list->MoveToItem(page == _rankingIDs.end() ? -1 : static_cast<int>(page - _rankingIDs.begin()));
  list->horizontal = false;  // a page has no rankers until an arrow has asked for them
}

int PopupRanking::RankingAt(int index) const {
  // The list is endless in both directions, so its index may be negative, and the C++ remainder
  // keeps that sign. With three rankings, -1 gives (-1 + 3) % 3 = 2, the last one, and 3 gives 0,
  // the first. The zero check also avoids dividing by zero.
  int count = static_cast<int>(_rankingIDs.size());
  return count == 0 ? 0 : ItemAt(_rankingIDs, (index % count + count) % count);
}

Ref<LoopListItem> PopupRanking::OnGetItemByIndex(Ref<LoopListView> list, int index) {
  if (_rankingIDs.empty()) return {};
  Ref<LoopListItem> item = list->NewItem(PageTemplateOf(RankingAt(index)));
  // The page gets the popup's current channel, so NextRanking has to set _channelCode before it
  // refreshes the list.
  item->GetComponent<PopupRankingList>()->SetRanking(_dataSource, _channelCode);
  return item;
}

void PopupRanking::OnLateFrame() {
  constexpr float kPageWidth = 1280;
  for (const Ref<LoopListItem>& item : _loopListView->ShownItems()) {
    // Fades a page by the square of its distance, which makes both directions equal and the fade
    // slow near the middle. Half a page away, 640, gives 1 - 0.25 = 0.75. A full page away gives
    // 0, and the clamp holds it there further out.
    float away = _loopListView->DistanceFromSnapPoint(*item) / kPageWidth;
    item->GetComponent<PopupRankingList>()->CanvasGroup->alpha = Clamp01(1 - away * away);
  }
}

void PopupRanking::OnClick_Left() { StartRoutine(NextRanking(_loopListView->NearestIndex() - 1)); }
void PopupRanking::OnClick_Right() { StartRoutine(NextRanking(_loopListView->NearestIndex() + 1)); }

// Fetches first and turns afterwards, so the page already has its rankers when it slides in. With
// a single ranking both arrows lead back to it and ask for it again.
Routine PopupRanking::NextRanking(int index) {
  if (index == _loopListView->NearestIndex()) co_return;
  try {
    BusyScope busy;
    int rankingID = RankingAt(index);
    auto answer = co_await AskForPage(rankingID);
    // After a refusal nothing has been changed yet, and the present page stays.
    if (!answer) co_return;
    // Between two periods the answer carries an error and is not stored, but the page is turned to
    // all the same.
    if (answer->errorCode == 0) _dataSource->AddRankingData(rankingID, answer->rankerInfo);
    _rankingID = rankingID;
    _channelCode = RankingHelper::GetDefaultChannelCode(rankingID);
    // Has to follow the three updates above, since the items are filled from them.
    _loopListView->RefreshAllShownItem();
    // Takes the unwrapped index, so going right from the last of three rankings moves one page on
    // to 3 and not back across to 0.
    _loopListView->SnapTo(index);
  } catch (const std::exception&) {
    DebugLog::KELog("PopupRanking NextRanking  - Exception");
  }
}

void PopupRanking::UpdateScheduleStatus(const RankingScheduleStateCommand& command) {
  const RankingDatas& rankings = Managers::Data().Ranking();
  DebugLog::KELog(Format("PopupRanking schedule of {0} : {1}, the shown one runs : {2}",
                         command.RankingID, EnumName(command.Status),
                         rankings.CheckRankingTime(_rankingID)));
  if (const auto* baccarat = rankings.GetRankingInfo(static_cast<int>(RankingID::RankingBaccarat)))
    DebugLog::KELog(Format("PopupRanking now {0}, Baccarat from {1} to {2}",
                           Utils::Time::GetNowTimeFromServer(), baccarat->scheduleData.startDate,
                           baccarat->scheduleData.endDate));
  // A command with ID 0 concerns every ranking. One for a ranking other than the shown one ends
  // here, having only been logged.
  if (command.RankingID != 0 && command.RankingID != _rankingID) return;
  if (command.Status == ScheduleStatus::Result || command.Status == ScheduleStatus::Close)
    _dataSource->RankingData.clear();
  for (const Ref<LoopListItem>& item : _loopListView->ShownItems()) {
    Ref<PopupRankingList> page = item->GetComponent<PopupRankingList>();
    // Hands each page its own channel back, so that the redraw does not move it to the popup's
    // channel.
    page->SetRanking(_dataSource, page->ChannelCode);
  }
}

// --- the period before --------------------------------------------------------------------------

void PopupRankingHistory::Open(int rankingID) { Forget(OpenHistory(rankingID)); }

void PopupRankingHistory::Init(int rankingID,
                               std::vector<Kavrin::Ranking::CRankingRankerInfo> infos) {
  _rankingID = rankingID;
  _infos = std::move(infos);
  // Orders by channel code, highest first. Groups with equal codes stay in the server's order:
  // codes 2, 5, 2 become 5, 2, 2 with both 2s as they came.
  std::ranges::stable_sort(_infos, std::greater(), [](const auto& group) {
    return BannerHelper::GetBannerRankingChannelCode(group.groupID);
  });
  _txtTitle->text = RankingHelper::GetRankingGameName(rankingID) + " " +
                    LocalizeWapper::GetString("RANKING_HISTORY_TITLE");
}

void PopupRankingHistory::OnStarted() {
  // The item count is fixed here, so Init must have stored the groups before.
  _loopListView->Init(static_cast<int>(_infos.size()), this,
                      &PopupRankingHistory::OnGetItemByIndex);
}

Ref<LoopListItem> PopupRankingHistory::OnGetItemByIndex(Ref<LoopListView> list, int index) {
  // Indices outside the groups get no item, which also covers an empty answer.
  if (index < 0 || index >= std::ssize(_infos)) return {};
  const auto& group = _infos[index];
  Ref<LoopListItem> item = list->NewItem("RankingHistoryItem");
  item->GetComponent<RankingHistoryItem>()->SetItemData(_rankingID, group.groupID,
                                                        group.rankerInfo);
  return item;
}

}  // namespace client
