/*
 * Shows the best winners of a game's channels as pages of a popup, by number of wins or by money.
 * Open asks the lobby server for one channel, puts the answer into a
 * ChannelFeatureRankingDataSource and hands that to the popup through Init. The source makes its
 * pages from the channels of the game the player is in, but without their winners; NextRanking
 * fetches those when the player moves to a page that has none yet. The list asks OnGetItemByIndex
 * for pages, and the view fills its rows from the page's winners.
 */
#include "features/events/ranking/channel_feature_ranking.h"

#include "app/data/game_code.h"
#include "app/navigation/locator_helper.h"
#include "app/popups/busy_scope.h"
#include "app/popups/dialogs.h"
#include "app/popups/open_popup.h"
#include "app/screen.h"
#include "app/ui/countdown.h"
#include "engine/text/datetime.h"
#include "engine/ui/loop_list_view.h"
#include "features/events/ranking_datas.h"
#include "features/profile/avatar.h"
#include "features/social/friends/popup_profile_mini.h"
#include "lobby/channels/card_game_channel_datas.h"
#include "lobby/channels/casino_game_channel_datas.h"
#include "lobby/scene/lobby_helper.h"
#include "protocol/Kavrin/Lobby/WinningInfo_Ans.h"
#include "protocol/Kavrin/Lobby/WinningInfo_Req.h"
#include "protocol/irux_msg.h"

namespace client {

FIELDS(ChannelFeatureRankingItem, _back, _avatar, _txtRank, _txtNickName, _txtValue, _txtWinning,
       _imgNo1RankEffect, _frameView, _winningColor_Text_1, _getMoneyColor_Text_1,
       _winningColor_Back_2_3, _winningColor_Back_4_5, _winningColor_Text_2345,
       _getMoneyColor_Back_2_3, _getMoneyColor_Back_4_5, _getMoneyColor_Text_2345)
METHODS(ChannelFeatureRankingItem, OnClick)
FIELDS(ChannelFeatureRankingView_Head, _txtFeatureTitle, _imgFeatureTitle)
FIELDS(ChannelFeatureRankingView, _rankUserList, _headUI)
FIELDS(Popup_ChannelFeatureRanking, _loopListView, _txtRemainTime, _objLeftBtn, _objRightBtn)
METHODS(Popup_ChannelFeatureRanking, OnClick_Left, OnClick_Right)

using Kavrin::WINNING_INFO_RANK_TYPE;
using Kavrin::WinningInfo;
using enum Kavrin::WINNING_INFO_RANK_TYPE;

// --- the pages' data ----------------------------------------------------------------------------

ChannelFeatureRankingDataSource::ChannelFeatureRankingDataSource() {
  // Pages start with a channel code and no winners; winning_list serves here just to leave out
  // channels without any.
  auto addPages = [&](const auto& channels) {
    for (const auto& channel : channels)
      if (!channel.winning_list.empty()) _featureRankingDatas.push_back({channel.channelCode});
  };
  int game = LocatorHelper::GetLocationGameCode();
  if (IsCardGame(game))
    addPages(Managers::Data().CardGameChannel().GetCardGameLobbyChannelList(
        game, LocatorHelper::GetChannelMode()));
  else if (game == GAME_CODE_BACCARAT || game == GAME_CODE_BLACKJACK)
    addPages(Managers::Data().CasinoGameChannel().GetCasinoLobbyChannelList(game));
}

void ChannelFeatureRankingDataSource::AddChannelFeatureRankingData(int channelCode,
                                                                   WinningList winnings) {
  auto page =
      std::ranges::find(_featureRankingDatas, channelCode, &FeatureRankingData::ChannelCode);
  // An unknown channel becomes the last page, and insert returns the new element, so the line
  // below works in both cases.
  if (page == _featureRankingDatas.end()) page = _featureRankingDatas.insert(page, {channelCode});
  page->Winnings = std::move(winnings);
}

// Null means that there is no such page; an empty list, that the page holds no winners so far. The
// pointer leads into the vector, so adding a page can make it invalid.
auto ChannelFeatureRankingDataSource::GetChannelFeatureRankingDatas(int index) const
    -> const WinningList* {
  return index >= 0 && index < TotalCount() ? &_featureRankingDatas[index].Winnings : nullptr;
}

bool ChannelFeatureRankingDataSource::IsHaveChannelFeatureRankingData(int index) const {
  const WinningList* winnings = GetChannelFeatureRankingDatas(index);
  return winnings && !winnings->empty();
}

// An unknown channel gives 0, the first page, which the caller cannot tell from a real match.
int ChannelFeatureRankingDataSource::GetListIndex(int channelCode) const {
  auto page =
      std::ranges::find(_featureRankingDatas, channelCode, &FeatureRankingData::ChannelCode);
  return page == _featureRankingDatas.end() ? 0
                                            : static_cast<int>(page - _featureRankingDatas.begin());
}

int ChannelFeatureRankingDataSource::GetChannelFeatureRankingChannelCode(int index) const {
  // NextRanking takes -1 as the end of the pages.
  return index >= 0 && index < TotalCount() ? _featureRankingDatas[index].ChannelCode : -1;
}

// --- a row --------------------------------------------------------------------------------------

void ChannelFeatureRankingItem::SetData(const WinningInfo& info) {
  object->SetActive(true);
  // Stored before the painting, since Paint, ShowAvatar and ShowValue read _info and take no
  // arguments.
  _info = info;
  Paint();
  bool isTaken = !info.nickName.empty();
  SetShown(_avatar, isTaken);
  SetShown(_frameView, isTaken);
  WriteText(_txtRank, std::to_string(info.rank));
  WriteText(_txtNickName,
            isTaken ? RankingHelper::GetRankerNickName(info.pid, info.nickName) : "-");
  // A row may be filled again with other data, so the old value has to go before the early return
  // for an empty place.
  WriteText(_txtValue, "-");
  WriteText(_txtWinning, "");
  if (!isTaken) return;
  ShowAvatar();
  ShowValue();
}

bool ChannelFeatureRankingItem::IsByWins() const {
  return _info.rank_type == WINNING_INFO_RANK_TYPE_WINCOUNT;
}

void ChannelFeatureRankingItem::Paint() {
  Color back, ink;  // white
  // Other ranking types are painted as rank 0, all white. By wins, rank 3 gets the 2_3 backing and
  // the 2345 text, rank 1 its own text on a white backing, and rank 6 white for both.
  int rank = IsByWins() || _info.rank_type == WINNING_INFO_RANK_TYPE_GETMONEY ? _info.rank : 0;
  if (rank == 1) ink = IsByWins() ? _winningColor_Text_1 : _getMoneyColor_Text_1;
  if (rank >= 2 && rank <= 5) ink = IsByWins() ? _winningColor_Text_2345 : _getMoneyColor_Text_2345;
  if (rank == 2 || rank == 3) back = IsByWins() ? _winningColor_Back_2_3 : _getMoneyColor_Back_2_3;
  if (rank == 4 || rank == 5) back = IsByWins() ? _winningColor_Back_4_5 : _getMoneyColor_Back_4_5;
  if (_back) _back->color = back;
  for (const Ref<Text>& label : {_txtRank, _txtNickName, _txtValue, _txtWinning})
    if (label) label->color = ink;
}

void ChannelFeatureRankingItem::ShowAvatar() {
  if (_frameView) _frameView->SetFrame(_info.frameCode);
  // Below first place the avatar goes by player id and avatar code; first place gets special art,
  // chosen by avatar code alone.
  if (_info.rank != 1) return _avatar->SetAvatar(_info.pid, _info.avatarCode);
  AssetBundleManager& assets = Managers::AssetBundle();
  if (_back)
    _back->sprite =
        assets.GetSprite("VPX_Common", IsByWins() ? "Common_Ui_Popup_Channel_Topranker_winbg"
                                                  : "Common_Ui_Popup_Channel_Topranker_prizebg");
  if (_imgNo1RankEffect)
    _imgNo1RankEffect->sprite = assets.GetSprite(
        "VPX_Common", IsByWins() ? "Common_Ui_Popup_Channel_Topranker_Bg_winlight"
                                 : "Common_Ui_Popup_Channel_Topranker_Bg_prizelight");
  _avatar->SetAvatar("VPX_Avatar_TopRanker", "Avatar_Popup_Topranker_", _info.avatarCode);
}

void ChannelFeatureRankingItem::ShowValue() {
  std::string value =
      IsByWins() ? std::to_string(_info.value) : Utils::Money::GetMoneyMarkShort(_info.value);
  if (IsByWins()) {
    WriteText(_txtWinning, LocalizeWapper::GetString("LOBBY_CHANNEL_FEATURE_WINNING"));
  } else if (_info.rank == 1 && _info.value > 9999) {  // its unit stands apart
    // Applies to first place from 10000 up when the ranking is not by wins. The last character of
    // the short text moves to _txtWinning, so a text of five characters leaves four as the value.
    WriteText(_txtWinning, Utils::String::Right(value, 1));
    value = Utils::String::Left(value, text::Length(value) - 1);
  }
  // The colour tag takes the place of the colour that Paint gave the label.
  WriteText(_txtValue,
            IsByWins() || _info.rank == 1 ? "<color=#ede119>" + value + "</color>" : value);
}

void ChannelFeatureRankingItem::OnClick() {
  if (!_info.pid.empty()) PopupProfileMini::Open(_info.pid);
}

// --- a page -------------------------------------------------------------------------------------

void ChannelFeatureRankingView_Head::SetData(std::string channelName, WINNING_INFO_RANK_TYPE type) {
  _txtFeatureTitle->text = std::move(channelName);
  _imgFeatureTitle->sprite = Managers::AssetBundle().GetSprite(
      "VPX_Common", type == WINNING_INFO_RANK_TYPE_WINCOUNT
                        ? "Common_Ui_Popup_Channel_Title_winking"
                        : "Common_Ui_Popup_Channel_Title_prizeking");
}

void ChannelFeatureRankingView::SetData(WINNING_INFO_RANK_TYPE type,
                                        const std::vector<WinningInfo>& winnings) {
  int channelCode = 0;
  WinningInfo nobody;
  nobody.rank_type = type;
  for (const auto& row : _rankUserList) {
    // The rank of nobody rises with each row, whether or not a winner is found, so a gap keeps its
    // place: with winners 1 and 3, the second row shows rank 2 and a dash. Winners beyond the last
    // row are not shown.
    auto winner = std::ranges::find(winnings, ++nobody.rank, &WinningInfo::rank);
    if (winner != winnings.end()) channelCode = winner->channelCode;
    row->SetData(winner != winnings.end() ? *winner : nobody);
  }
  _headUI->SetData(LobbyHelper::GetLobbyChannelName(channelCode), type);
}

// --- the popup ----------------------------------------------------------------------------------

namespace {

// Used for opening and for paging; it does not look at errorCode, so a caller must do that before
// using the list.
Task<Msg<Kavrin::Lobby::WinningInfo_Ans>> AskForWinners(int channelCode) {
  Kavrin::Lobby::WinningInfo_Req request;
  request.gameCode = LocatorHelper::GetLocationGameCode();
  request.game_sub = LobbyHelper::GetFeatureRankingGameSubID(request.gameCode);
  request.channelCode = channelCode;
  return NetworkHelper::SendToLobbyServer(request);
}

Routine OpenWinners(WINNING_INFO_RANK_TYPE type, int channelCode) {
  // Lasts to the end of the routine, so it covers the request and the opening of the popup.
  BusyScope busy;
  auto answer = co_await AskForWinners(channelCode);
  if (answer->errorCode != 0) {
    DebugLog::KELog(Format("Popup_ChannelFeatureRanking Open Error : chane - {0}, error - {1} ",
                           channelCode, answer->errorCode));
    co_return Dialogs::ShowErrorCode(answer->errorCode);
  }
  ChannelFeatureRankingDataSource source;
  source.AddChannelFeatureRankingData(answer->channelCode, answer->rank_list);
  co_await OpenPopup<Popup_ChannelFeatureRanking>(
      POPUP_DEPTH::STAGE_00, [=](auto& popup) { popup.Init(type, channelCode, source); });
}

}  // namespace

void Popup_ChannelFeatureRanking::Open(WINNING_INFO_RANK_TYPE type, int channelCode) {
  // Does not wait: the popup appears after the server has answered, and on an error a dialog takes
  // its place.
  Forget(OpenWinners(type, channelCode));
}

void Popup_ChannelFeatureRanking::Init(WINNING_INFO_RANK_TYPE type, int channelCode,
                                       ChannelFeatureRankingDataSource source) {
  _featureType = type;
  _channelCode = channelCode;
  _dataSource = std::move(source);
}

void Popup_ChannelFeatureRanking::OnStarted() {
  // Without Init the pages are still made from the player's location, but hold no winners yet.
  if (!_dataSource) _dataSource.emplace();
  _loopListView->Init(_dataSource->TotalCount(), this,
                      &Popup_ChannelFeatureRanking::OnGetItemByIndex);
  int index = _dataSource->GetListIndex(_channelCode);
  _loopListView->MoveToItem(index);
  ShowArrows(index);
  StartRoutine(ShowRemainTime());
}

Ref<LoopListItem> Popup_ChannelFeatureRanking::OnGetItemByIndex(Ref<LoopListView> list, int index) {
  const auto* winnings = _dataSource->GetChannelFeatureRankingDatas(index);
  if (!winnings) return {};
  Ref<LoopListItem> item = list->NewItem("ChannelFeatureRankingView");
  item->GetComponent<ChannelFeatureRankingView>()->SetData(_featureType, *winnings);
  return item;
}

// With three pages, index 0 hides the left arrow and index 2 the right one; a single page hides
// both.
void Popup_ChannelFeatureRanking::ShowArrows(int index) {
  _objLeftBtn->SetActive(index != 0);
  _objRightBtn->SetActive(index + 1 != _dataSource->TotalCount());
}

// The ranking day ends at 06:00 by the operator's clock.
Routine Popup_ChannelFeatureRanking::ShowRemainTime() {
  using Utils::Time::GetNowOnServerClock;
  DateTime reset = GetNowOnServerClock().Date().AddHours(6);
  // At 05:00 the target is today's 06:00, an hour away; at 06:00 sharp it is already tomorrow's,
  // 24 hours away.
  if (GetNowOnServerClock() >= reset) reset = reset.AddDays(1);
  for (;;) {
    // The target is set once, so when it has passed the clock stays at 0 rather than going
    // negative.
    int64_t left =
        std::max<int64_t>((reset - GetNowOnServerClock()).Ticks() / TimeSpan::kTicksPerSecond, 0);
    _txtRemainTime->text =
        LocalizeWapper::GetString("LOBBY_CHANNEL_FEATURE_REMAINTIME") + " : " + ClockText(left);
    co_await Seconds(1);
  }
}

void Popup_ChannelFeatureRanking::OnClick_Left() {
  // The index may fall outside of the pages here; NextRanking stops on it.
  StartRoutine(NextRanking(_loopListView->NearestIndex() - 1));
}
void Popup_ChannelFeatureRanking::OnClick_Right() {
  StartRoutine(NextRanking(_loopListView->NearestIndex() + 1));
}

Routine Popup_ChannelFeatureRanking::NextRanking(int index) {
  // Winners already held are shown without a new request.
  if (!_dataSource->IsHaveChannelFeatureRankingData(index)) {
    int code = _dataSource->GetChannelFeatureRankingChannelCode(index);
    if (code == -1) co_return;
    BusyScope busy;
    auto answer = co_await AskForWinners(code);
    if (answer->errorCode != 0) {
      DebugLog::KELog(
          Format("Popup_ChannelFeatureRanking NextRanking Error : chane - {0}, error - {1} ", code,
                 answer->errorCode));
      co_return Dialogs::ShowErrorCode(answer->errorCode);
    }
    // An empty answer keeps the popup on its page, as an error does.
    if (answer->rank_list.empty()) {
      DebugLog::KELog(
          Format("Popup_ChannelFeatureRanking NextRanking Error : chane - {0}, list count - {1} ",
                 code, 0));
      co_return;
    }
    _channelCode = code;
    _dataSource->AddChannelFeatureRankingData(answer->channelCode, answer->rank_list);
    // Drawn anew after the winners are stored, as the page may already have been built with empty
    // rows.
    _loopListView->RefreshItem(index);
  }
  _loopListView->SnapTo(index);
  // The arrows follow the page aimed at, without asking the list where it stands.
  ShowArrows(index);
}

}  // namespace client
