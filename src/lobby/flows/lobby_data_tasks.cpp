// What the lobby shows: loaded after the login, and when a screen opens.
#include "app/data/banner.h"
#include "app/data/config.h"
#include "app/data/room_request.h"
#include "app/data/small_datas.h"
#include "app/device/build.h"
#include "app/device/publisher.h"
#include "app/popups/busy_scope.h"
#include "app/screen.h"
#include "engine/io/http.h"
#include "features/events/ranking_datas.h"
#include "features/missions/lucky/lucky_bonus_datas.h"
#include "features/missions/mission_datas.h"
#include "features/shop/shop_datas.h"
#include "features/shop/vip_datas.h"
#include "lobby/flows/lobby_tasks.h"
#include "platform_sdk/wrappers.h"
#include "protocol/Kavrin/ErrorCode.h"
#include "protocol/Kavrin/Lobby/AllCRankingInfo_Req.h"
#include "protocol/Kavrin/Lobby/BannerList_Req.h"
#include "protocol/Kavrin/Lobby/CheckInvitation_Req.h"
#include "protocol/Kavrin/Lobby/GetLossLimitInfo_Req.h"
#include "protocol/Kavrin/Lobby/LawLimitMoneyInfo_Req.h"
#include "protocol/Kavrin/Lobby/LevelRewardItemInfo_Req.h"
#include "protocol/Kavrin/Lobby/LuckyBonusInfo_Req.h"
#include "protocol/Kavrin/Lobby/MoveGameMoneyState_Req.h"
#include "protocol/Kavrin/Lobby/ShopInfo_Req.h"
#include "protocol/Kavrin/Lobby/Slot_Jackpot_List_Req.h"
#include "protocol/Kavrin/Lobby/VIPInfo_Req.h"
#include "protocol/Kavrin/Lobby/ViewMissionPass_Req.h"
#include "slots/host/slot_game_datas.h"

namespace client::LobbyTasks {

using namespace Kavrin::Lobby;

namespace {

std::string ErrorName(int errorCode) { return EnumName(Kavrin::ErrorCode(errorCode)); }

void LogRefusal(std::string_view format, int errorCode) {
  DebugLog::KELog(Format(format, ErrorName(errorCode)));
}

// The answer's data if it brings any; a refusal is reported by that name.
template <class R>
Task<Msg<typename R::Answer>> Load(R request, std::string_view report) {
  // Null stands for a refusal, so callers test the answer before they read it. An exception from
  // the send is not caught here: it ends the caller's flow too.
  auto answer = co_await NetworkHelper::SendToLobbyServer(request);
  if (answer->errorCode == 0) co_return answer;
  DebugLog::SendApplicationInsightLog(report, ErrorName(answer->errorCode));
  co_return nullptr;
}

}  // namespace

// --- after the login ----------------------------------------------------------------------------

Routine GetLobbyDataAsync() {
  // The loads run one after another, each awaited before the next is sent. A refusal costs only
  // its own data and the rest still load, but an exception ends the sequence and leaves the later
  // data as they were.
  DebugLog::KELog("[GetLobbyDataAsync]");
  co_await GetAllRankingData();
  co_await GetVIPInfoListAsync();
  co_await GetExchangeConfigData();
  DataManager& data = Managers::Data();
  if (auto answer = co_await Load(LuckyBonusInfo_Req(), "LuckyBonusInfo_Ans "))
    data.LuckyBonus().Set(*answer);
  if (auto answer = co_await Load(CheckInvitation_Req(), "CheckInvitation_Ans "))
    data.GameRoom().WaitingInvitation = answer->invitation;
  Managers::Publisher().CurrentPlatform().InitFreeShop();
  if (auto answer = co_await Load(LevelRewardItemInfo_Req(), "LevelRewardItemInfo_Ans ")) {
    data.Level().FyxCoinLevelRewardItemList = answer->fyxCoinLevelRewardItemList;
    data.Level().PokerChipLevelRewardItemList = answer->pokerChipLevelRewardItemList;
  }
  // One request serves both passes. Load takes it by value, so changing the category for the
  // second send can't touch the first.
  ViewMissionPass_Req pass;
  pass.missionCategory = MISSION_CATEGORY::FYXCOIN;
  if (auto answer = co_await Load(pass, "ViewMissionPass_Ans FYXCOIN "))
    data.Mission().SetFyxCoinPassData(answer);
  pass.missionCategory = MISSION_CATEGORY::POKERCHIP;
  if (auto answer = co_await Load(pass, "ViewMissionPass_Ans POKERCHIP "))
    data.Mission().SetPokerChipPassData(answer);
}

Routine GetAllRankingData() {
  // On a refusal the rankings of the last successful load stay.
  if (auto answer = co_await Load(AllCRankingInfo_Req(), "AllCRankingInfo_Ans "))
    Managers::Data().Ranking().AllRankingInfos = answer->rankingInfos;
}

// Unlike Load, this returns the answer even when it is a refusal, so a caller has to look at
// errorCode. The stored standing changes only when that is 0.
Task<Msg<VIPInfo_Ans>> GetVIPInfoListAsync() {
  auto answer = co_await NetworkHelper::SendToLobbyServer(VIPInfo_Req());
  if (answer->errorCode != 0) {
    LogRefusal("GetVIPInfoListAsync Error : {0}", answer->errorCode);
    DebugLog::SendApplicationInsightLog("GetVIPInfoListAsync Error = ",
                                        ErrorName(answer->errorCode));
    co_return answer;
  }
  Managers::Data().VIP().SetStanding(*answer);
  co_return answer;
}

// Fetches the exchanger's settings over HTTP, not from the lobby server. A missing config, an
// empty address, a failed request and unreadable JSON each end the routine normally and leave
// ExchangerConfigData as it was.
Routine GetExchangeConfigData() {
  constexpr double kTimeout = 10;
  ConfigDatas& config = Managers::Data().Config();
  if (!config.ConfigData || config.ConfigData->MoneyExchangeHideConfigUrl.empty()) co_return;
  // This word is put into the configured address. A build that is neither dev nor QA counts as
  // "real".
  std::string_view environment = Utils::Build::IsDevBuild()  ? "dev"
                                 : Utils::Build::IsQABuild() ? "qa"
                                                             : "real";
  HttpAnswer answer = co_await Http::Send(
      {.url = Format(config.ConfigData->MoneyExchangeHideConfigUrl, environment),
       .timeout = kTimeout});
  if (!answer.Ok()) co_return DebugLog::KELog(answer.error);
  try {
    // The assignment comes after the whole body has been parsed, so a JsonError can't leave half a
    // record behind.
    config.ExchangerConfigData = ReadRecord<ExchangerConfigData>(answer.body);
  } catch (const JsonError& error) {
    DebugLog::KELog(error.what());
  }
}

// --- screens ------------------------------------------------------------------------------------

Task<int> GetShopInfoAsync() {
  // The result is 0 on success and otherwise the server's error code, which the caller has to
  // handle: here it only goes to telemetry.
  auto answer = co_await NetworkHelper::SendToLobbyServer(ShopInfo_Req());
  if (answer->errorCode != 0) {
    DebugLog::SendApplicationInsightLog("ShopInfo_Ans ", ErrorName(answer->errorCode));
    co_return answer->errorCode;
  }
  ShopDatas& shop = Managers::Data().Shop();
  // Reached only after a success, so goods, offers and lotto displays change together, and a
  // refusal keeps the last ones.
  shop.SetGoods(answer->goodsList);
  shop.OfferGoodsList = answer->offerGoodsList;
  shop.LottoDisplays = answer->lottoDisplayList;
  co_return 0;
}

Routine GetBannerListAsync() {
  auto answer = co_await NetworkHelper::SendToLobbyServer(BannerList_Req());
  if (answer->errorCode == 0) {
    Managers::Data().Banner().ReciveBannerList(answer->banner);
    co_return;
  }
  LogRefusal("GetBannerListAsync Error : {0}", answer->errorCode);
  DebugLog::SendApplicationInsightLog("GetBannerListAsync Error = ", ErrorName(answer->errorCode));
}

Routine GetMoveGameMoneyStateTask() {
  // The two fields treat a refusal differently: upDateTime keeps its last value, while
  // MoveGameMoneyState is written each time. State 1 gives true; state 2, or no answer data, gives
  // false.
  auto answer = co_await Load(MoveGameMoneyState_Req(), "GetMoveGameMoneyStateTask Error = ");
  ExchangeDatas& exchange = Managers::Data().ExchangeDatas();
  if (answer) exchange.upDateTime = answer->updateTime;
  exchange.MoveGameMoneyState = answer && answer->state == 1;
}

Routine GetSlotJackPotListAsync() {
  // A refusal is only logged, without telemetry, and the jackpots already stored stay.
  auto answer = co_await NetworkHelper::SendToLobbyServer(Slot_Jackpot_List_Req());
  if (answer->errorCode == 0)
    Managers::Data().SlotGame().SetSlotGameJackpotListInfo(answer->jackpotList);
  else
    LogRefusal("GetSlotJackPotListAsync Error : {0}", answer->errorCode);
}

// --- the legal loss limit -----------------------------------------------------------------------

Routine GetInitialLimitLossInfoAsnyc() {
  // Awaits the whole exchange, the web page included, so a caller that awaits this goes on only
  // after the player is done with the page.
  GetLossLimitInfo_Req request;
  request.pid = MyInfo::Instance().PID();
  auto answer = co_await NetworkHelper::SendToLobbyServer(request);
  if (answer->errorCode == 0)
    co_await GetLossLimitInfo_Ans(answer);
  else
    LogRefusal("GetLossLimitInfoAsync Error : {0}", answer->errorCode);
}

// The function hides the message type of the same name in this namespace, so the parameter's type
// is written in full. Only an info of "N" opens the page, and && keeps the order: the limits are
// requested after the page has reported success, and not at all if it ends in another way.
Routine GetLossLimitInfo_Ans(Msg<Kavrin::Lobby::GetLossLimitInfo_Ans> answer) {
  constexpr int kPokerOfThePlatform = 42;
  if (answer->info == "N" &&
      co_await ShowSetFristLimitLoss(kPokerOfThePlatform, MyInfo::Instance().PID()))
    co_await AskLobby(LawLimitMoneyInfo_Req());  // whose answer is kept wherever it comes
}

// Reduces the page's end state to yes or no. Whatever is not Success counts as no limit set.
Task<bool> ShowSetFristLimitLoss(int gameCode, std::string pid) {
  vyrex::WebState state = co_await Managers::VyrexWebView().ShowFirstSetLimitLoss(
      gameCode, std::move(pid), vyrex::WebViewSettings::GetDefaultSettings());
  co_return state == vyrex::WebState::Success;
}

}  // namespace client::LobbyTasks
