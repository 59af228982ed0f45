/*
 * Talks to the lobby server about daily missions and mission passes, asks the player before a
 * refresh or an extra dash, and turns refusals into popups. A task sends a request for one
 * currency side, throws if the answer carries an error, and otherwise returns the answer for the
 * caller to apply to its own view. Balances and passes are stored by the ON_LOBBY handlers
 * instead. Views start their tasks through MissionFlows::Run, which admits one flow at a time and
 * wraps it in the handlers that catch those errors.
 */
#include "features/missions/mission_task.h"

#include "app/base/event.h"
#include "app/data/mediator.h"
#include "app/navigation/locator_helper.h"
#include "app/screen.h"
#include "features/events/slot_name.h"
#include "features/missions/mission_datas.h"
#include "features/missions/mission_popups.h"
#include "features/missions/popup_mission.h"
#include "features/shop/shop_exception_handler.h"
#include "features/shop/shop_tasks.h"
#include "features/social/inventory_helper.h"
#include "lobby/flows/on_lobby.h"
#include "net/turns.h"
#include "protocol/Kavrin/Lobby/DailyMissionDashPurchase_Req.h"
#include "protocol/Kavrin/Lobby/OpenDailyMissionNextDash_Req.h"
#include "protocol/Kavrin/Lobby/RecvDailyMissionReward_Req.h"
#include "protocol/Kavrin/Lobby/RefreshMission_Req.h"
#include "protocol/Kavrin/Lobby/RemainMissionReward_Req.h"
#include "protocol/Kavrin/Lobby/ViewDailyMission_Req.h"
#include "protocol/Kavrin/Lobby/ViewMissionPass_Req.h"
#include "protocol/Kavrin/UserMoneyInfo.h"

namespace client {

using namespace Kavrin::Lobby;
using Kavrin::PRICE_TYPE;

MissionErrorException::MissionErrorException(int errorCode)
    : std::runtime_error(Format("MissionErrorException : {0}", errorCode)),
      ErrorCode(static_cast<Kavrin::ErrorCode>(errorCode)) {}

// Code 0 means success. The tasks call this right after the answer, so nothing below it runs on a
// refusal.
void MissionErrorException::ThrowIfSet(int errorCode) {
  if (errorCode != 0) throw MissionErrorException(errorCode);
}

namespace MissionTask {
namespace {

// A type of its own for the turns that MissionPassAsync takes.
struct PassLoading : Turns {};

// Writes the side into a request and sends it. Callers with further fields, such as a game code,
// pass a filled request; the others name just the type and get an empty one.
template <class Request>
auto AskForSide(Category category, Request request = {}) {
  request.missionCategory = category;
  return NetworkHelper::SendToLobbyServer(request);
}

// Throws before anything is asked or sent. A balance equal to the price is enough: 100 pays a
// price of 100, while 99 throws.
void RequireBalance(PRICE_TYPE type, int64_t price) {
  if (MyInfo::Instance().GetCurrencyByPriceType(static_cast<int>(type)) < price)
    throw NotEnoughCurrencyException(static_cast<int>(type));
}

void ApplyBalances(const Kavrin::UserMoneyInfo& balances) {
  // The balances go in before the event, so that the top bar redraws with the new amounts.
  Mediator::SetBalances(balances);
  Managers::Event().DispatchEvent(EventName::LOBBY_UPDATE_UI_TOP_MENU_GOODS);
}

}  // namespace

ON_LOBBY(DailyMissionDashPurchase_Ans) {
  // The purchase task itself does not touch the balances; it checks the error and returns the
  // answer.
  if (m->errorCode == 0) ApplyBalances(m->moneyInfo);
}
// In a game, only the free changes can be had.
ON_LOBBY(RefreshMission_Ans) {
  if (m->errorCode == 0 && LocatorHelper::IsLobby()) ApplyBalances(m->moneyInfo);
}

// By its own side: a late answer may come to who waits for the other one.
ON_LOBBY(ViewMissionPass_Ans) {
  // A failed answer leaves the stored pass as it was. The error is raised by MissionPassAsync.
  if (m->errorCode != 0) return;
  MissionDatas& missions = Managers::Data().Mission();
  // Both sides are compared by name, so a category that is neither is dropped, although the
  // lookups in MissionDatas would count it as poker chips.
  if (m->missionCategory == Category::FYXCOIN) missions.SetFyxCoinPassData(m);
  if (m->missionCategory == Category::POKERCHIP) missions.SetPokerChipPassData(m);
}

// Loads four things one after the other: the missions of both sides into the returned source, then
// both passes, which end up in MissionDatas. The first error throws and no source is returned, but
// a pass that had arrived by then stays stored.
Task<MissionDataSource> MissionDataAsync() {
  MissionDataSource source;
  auto fyxCoin = co_await AskForSide<ViewDailyMission_Req>(Category::FYXCOIN);
  MissionErrorException::ThrowIfSet(fyxCoin->errorCode);
  source.SetDailyFyxCoinMission(fyxCoin);
  auto pokerChip = co_await AskForSide<ViewDailyMission_Req>(Category::POKERCHIP);
  MissionErrorException::ThrowIfSet(pokerChip->errorCode);
  source.SetDailyPokerChipMission(pokerChip);
  co_await MissionPassAsync(Category::FYXCOIN);
  co_await MissionPassAsync(Category::POKERCHIP);
  co_return source;
}

Routine MissionPassAsync(Category category) {
  // Held until the routine ends, also when it throws, so pass loads that take these turns do not
  // overlap.
  const std::shared_ptr<void> turn = co_await RunState<PassLoading>().Take();
  auto pass = co_await AskForSide<ViewMissionPass_Req>(category);  // ON_LOBBY stores it
  MissionErrorException::ThrowIfSet(pass->errorCode);
}

Routine RemainMissionRewardTask() {
  // A failure is logged and leaves the flag unchanged. Otherwise four counts are added, the first
  // widened so that the sum is formed in 64 bits; a single waiting reward on either side is enough
  // to set the flag.
  auto answer = co_await NetworkHelper::SendToLobbyServer(RemainMissionReward_Req());
  if (answer->errorCode != 0)
    DebugLog::SendApplicationInsightLog("RemainMissionRewardTask Error = ",
                                        EnumName(Kavrin::ErrorCode(answer->errorCode)));
  else
    Managers::Data().Mission().IsRemainRewardMission =
        int64_t{answer->dailyMissionFyxCoinRewardCount} + answer->dailyMissionPokerChipRewardCount +
            answer->missionPassFyxCoinRewardCount + answer->missionPassPokerChipRewardCount >
        0;
}

// Claims the reward of a finished mission. The request carries the mission's game code and the
// side; the new mission in the answer is left for the caller to put in place.
Task<Msg<RecvDailyMissionReward_Ans>> RewardDailyMissionAsync(Category category,
                                                              DailyMission_Comm_Data mission) {
  RecvDailyMissionReward_Req request;
  request.gameCode = mission.gameCode;
  auto answer = co_await AskForSide(category, request);
  MissionErrorException::ThrowIfSet(answer->errorCode);
  // The popup shows the values of the claimed mission, since the mission in the answer is already
  // the next one.
  PopupMissionComplete::Open(static_cast<int>(mission.rewardPoint), mission.rewardType,
                             mission.rewardCount);
  // The claim has moved the pass forward, so its stored point follows and newly reached rewards
  // count as waiting.
  Managers::Data().Mission().SetCurrentPassPoint(category, answer->currentMissionPassPoint);
  co_return answer;
}

// Replaces the mission of one game after asking the player. A free refresh asks with the remaining
// count, and a paid one in the lobby asks with the price. Null means that the player declined; a
// shortage or a refusal by the server throws.
Task<Msg<RefreshMission_Ans>> RefresDailyMissionAsync(MissionDataSource::View view, int gameCode) {
  bool isConfirmed = true;
  if (view->remainRefreshCount > 0) {
    isConfirmed = co_await ConfirmRefreshMission(
        LocalizeWapper::Format("MISSION_REFRESH_COUNT", view->remainRefreshCount));
  } else if (LocatorHelper::IsLobby()) {
    // Checked before the question, so that nobody is asked to confirm a price he cannot pay.
    RequireBalance(view->missionRefreshPurchasePriceType, view->missionRefreshPurchasePrice);
    isConfirmed = co_await ConfirmRefreshMissionPurchase(
        view->missionRefreshPurchasePriceType, ToText(view->missionRefreshPurchasePrice, "N0"));
  }
  if (!isConfirmed) co_return nullptr;
  RefreshMission_Req request;
  request.gameCode = gameCode;
  auto answer = co_await AskForSide(view->missionCategory, request);
  MissionErrorException::ThrowIfSet(answer->errorCode);
  co_return answer;
}

Task<Msg<OpenDailyMissionNextDash_Ans>> NextDashOpenAsync(Category category) {
  auto answer = co_await AskForSide<OpenDailyMissionNextDash_Req>(category);
  MissionErrorException::ThrowIfSet(answer->errorCode);
  co_return answer;
}

Task<Msg<DailyMissionDashPurchase_Ans>> NextDashPurchaseAsync(Category category,
                                                              MissionDataSource::View view) {
  // The balance matters only while a purchase is left. At 2 of 3 a shortage throws here; at 3 of 3
  // the check is skipped, so the player hears of the reached limit and not of missing money.
  if (view->missionDashPurchaseCount < view->missionDashMaxPurchaseCount)
    RequireBalance(view->missionDashPurchasePriceType, view->missionDashPurchasePrice);
  bool isConfirmed = co_await ConfirmAddMissionPurchase(
      view->missionDashPurchasePriceType, ToText(view->missionDashPurchasePrice, "N0"),
      view->missionDashPurchaseCount, view->missionDashMaxPurchaseCount);
  // Null covers both a declined purchase and a reached limit, as the question returns false for
  // either.
  if (!isConfirmed) co_return nullptr;
  auto answer = co_await AskForSide<DailyMissionDashPurchase_Req>(category);
  MissionErrorException::ThrowIfSet(answer->errorCode);
  co_return answer;
}

Task<bool> PurchaseMissionPassAsync(Held<Kavrin::ShopDisplay> goods, int64_t rewardIdx) {
  // Goods priced in won go through the in-app purchase, all others through the shop's ordinary
  // one. Whatever the shop returns is reduced to whether it succeeded.
  if (goods->priceType == static_cast<int>(PRICE_TYPE::PRICE_TYPE_WON))
    co_return static_cast<bool>(co_await ShopTasks::PurchaseInAppItemAsync(goods, rewardIdx));
  co_return static_cast<bool>(co_await ShopTasks::PurchaseItemAsync(goods, rewardIdx));
}

// --- questions ----------------------------------------------------------------------------------

Task<bool> ConfirmRefreshMission(std::string count) {
  // The count text becomes the label of the confirm button, where the paid question shows the
  // price.
  return OpenPopupMissionConfirm(LocalizeWapper::GetString("MISSION_REFRESH_TITLE"),
                                 LocalizeWapper::GetString("MISSION_REFRESH_CONFIRM"),
                                 std::move(count));
}

Task<bool> ConfirmRefreshMissionPurchase(PRICE_TYPE priceType, std::string price) {
  return OpenPopupMissionConfirmPrice(LocalizeWapper::GetString("MISSION_REFRESH_TITLE"),
                                      LocalizeWapper::GetString("MISSION_REFRESH_CONFIRM"),
                                      priceType, std::move(price));
}

Task<bool> ConfirmAddMissionPurchase(PRICE_TYPE priceType, std::string price, int count,
                                     int maxCount) {
  std::string title = LocalizeWapper::GetString("MISSION_PURCAHSE_ADD_TITLE");
  if (count < maxCount)
    co_return co_await OpenPopupMissionConfirmPrice(
        title, LocalizeWapper::GetString("MISSION_PURCAHSE_ADD_INFO"), priceType, price);
  // At the limit there is nothing to choose, so this message has one button, is not waited for,
  // and the answer is no.
  Managers::Popup().CreateMsgOneBtnPopup(
      title, LocalizeWapper::GetString("MISSION_PURCAHSE_MAXCOUNT_ERROR"));
  co_return false;
}

Task<bool> OpenPopupMissionConfirm(std::string title, std::string message, std::string button) {
  return OpenPopupMissionConfirmPrice(std::move(title), std::move(message),
                                      PRICE_TYPE::PRICE_TYPE_WON, std::move(button));
}

// Turns the popup's two actions into one awaited yes or no. The lambdas hold copies of choice, so
// they can still set it however long the popup lives.
Task<bool> OpenPopupMissionConfirmPrice(std::string title, std::string message,
                                        PRICE_TYPE priceType, std::string button) {
  Completion<bool> choice;
  Completion<> gone = PopupMissionConfirm::Open(
      title, message, priceType, button, [choice] { choice.Set(true); },
      [choice] { choice.Set(false); });
  // Waiting for choice alone would never end if the popup went away without calling an action.
  co_await Until([&] { return choice.IsDone() || gone.IsDone(); });
  // After a confirm, this second Set has to leave the earlier true in place.
  choice.Set(false);  // a popup that was closed with all others has called neither action
  co_return co_await choice;
}

}  // namespace MissionTask

// --- refusals -----------------------------------------------------------------------------------

namespace MissionExceptionHandler {
namespace {

void ShowRefusal(std::string message) {
  Managers::Popup().CreateBasicMsgPopup(LocalizeWapper::GetString("POPUP_COMMON_ALARM_TITLE"),
                                        std::move(message));
}

// Covers the three currencies that have a text of their own. For another type no popup appears.
void ShowShortage(PRICE_TYPE currency) {
  using enum PRICE_TYPE;
  if (currency == PRICE_TYPE_MONEY)
    ShowRefusal(LocalizeWapper::GetString("COMMON_ERROR_NOT_ENOUGH_FYXCOIN"));
  else if (currency == PRICE_TYPE_GOLD)
    ShowRefusal(LocalizeWapper::GetString("COMMON_ERROR_NOT_ENOUGH_POKERCHIP"));
  else if (currency == PRICE_TYPE_CRYSTAL)
    ShowRefusal(LocalizeWapper::GetString("COMMON_ERROR_NOT_ENOUGH_CRYSTAL"));
}

// Awaits the flow so that what it throws surfaces here. Server refusals and shortages end in a
// popup, a timeout is passed on after the mission window is closed, and other exceptions go
// straight to the caller.
Routine ShowingRefusals(Routine flow) {
  try {
    co_await std::move(flow);
  } catch (const MissionErrorException& error) {
    OnMissionErrorException(error);
  } catch (const NotEnoughCurrencyException& error) {
    OpenMissionNotEnoughNotice(error);
  } catch (const TimeoutError&) {
    // What he asked for may be paid and come later. Still on sale there, it would be paid twice.
    Managers::Popup().ClosePopup<PopupMission>();
    throw;
  }
}

}  // namespace

void OnMissionErrorException(const MissionErrorException& error) {
  using enum Kavrin::ErrorCode;
  // Shortages reported by the server share their texts with those found by RequireBalance. Codes
  // without a case of their own get the general text about invalid data.
  switch (error.ErrorCode) {
    case ErrorCode_InvalidState:
      return ShowRefusal(LocalizeWapper::GetString("MISSION_ERROR_DASH_PURCHASE"));
    case ErrorCode_NotEnoughCrystal: return ShowShortage(PRICE_TYPE::PRICE_TYPE_CRYSTAL);
    case ErrorCode_NotEnoughMoney: return ShowShortage(PRICE_TYPE::PRICE_TYPE_MONEY);
    case ErrorCode_NotEnoughCoin: return ShowShortage(PRICE_TYPE::PRICE_TYPE_GOLD);
    default: return ShowRefusal(LocalizeWapper::GetString("MISSION_ERROR_INVALID_DATA"));
  }
}

void OpenMissionNotEnoughNotice(const NotEnoughCurrencyException& error) {
  ShowShortage(static_cast<PRICE_TYPE>(error.PriceType));
}

}  // namespace MissionExceptionHandler

void MissionFlows::Run(Routine flow) {
  // While a flow runs, a further one is not handed on and not queued, so a second click does not
  // start a second claim. The mission handler sits inside the shop's, which therefore sees what
  // the inner one lets through, such as timeouts.
  if (!running_.IsRunning())
    running_ = Forget(ShopExceptionHandler::TryCatchOnShop(
        MissionExceptionHandler::ShowingRefusals(std::move(flow))));
}

// --- names and icons ----------------------------------------------------------------------------

namespace MissionHelper {

std::string GetMissionName(const DailyMission_Comm_Data& mission) {
  std::string name = LocalizeWapper::GetString(mission.missionName);
  // The localized name is a pattern. Slot missions fill in the slot's name; for others a numeric
  // extraInfo is filled in with separators, so 50000 reads 50,000. If extraInfo is neither, the
  // name stays as it is.
  if (mission.missionName == "MISSION_SLOT_GAME_PLAY" && !mission.extraInfo.empty())
    name = Format(name, GetSlotName(mission.extraInfo));
  else if (auto number = text::Parse<int64_t>(mission.extraInfo))
    name = Format(name, Format("{0:N0}", *number));
  // Appends the progress, with the target in its own colour: 3 of 10 ends in 3/10.
  return name +
         Format(" {0}/<color=#b2adfa>{1}</color>", mission.processCount, mission.completeCount);
}

std::string GetPriceTypeName(PRICE_TYPE type) {
  // Types outside the range from money to crystal have no name here and give an empty string.
  if (type < PRICE_TYPE::PRICE_TYPE_MONEY || type > PRICE_TYPE::PRICE_TYPE_CRYSTAL) return {};
  return InventoryHelper::GetSubCategoryName(static_cast<int>(type));
}

MISSION_CATEGORY GetCurrentCategory() {
  return LocatorHelper::IsPokerChip() ? MISSION_CATEGORY::POKERCHIP : MISSION_CATEGORY::FYXCOIN;
}

Ref<Sprite> GetIcon(Kavrin::REWARDTYPE type) {
  // The sprite's name is built from the number of the reward type, so type 2 asks for Item_S_2.
  // The overload for prices relies on this number too.
  return Managers::AssetBundle().GetSprite("VPX_Item_S",
                                           Format("Item_S_{0}", static_cast<int>(type)));
}
// The currencies have the same numbers as prices and as rewards.
Ref<Sprite> GetIcon(PRICE_TYPE type) { return GetIcon(static_cast<Kavrin::REWARDTYPE>(type)); }

}  // namespace MissionHelper

}  // namespace client
