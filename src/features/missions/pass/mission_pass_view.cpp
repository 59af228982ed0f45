/*
 * Shows one side's mission pass with its price, remaining time and scrolling track, and runs the
 * claims and the purchase started from it. SetMissionPass copies the player's points and builds
 * the track entries; the list then asks for its cells by index. The last point and the gauge half
 * before it stand in a separate panel, filled by the same helpers. Claims are coroutines that ask
 * the server, bring the stored pass up to date and redraw the view if it is still open. A bought
 * pass arrives by another path, through the shop refresh command.
 */
#include "features/missions/pass/mission_pass_view.h"

#include "app/screen.h"
#include "app/texts/time.h"
#include "app/ui/countdown.h"
#include "engine/ui/loop_list_view.h"
#include "features/missions/mission_datas.h"
#include "features/missions/pass/popup_mission_pass_complete.h"
#include "features/shop/shop_datas.h"
#include "features/shop/shop_exception_handler.h"
#include "features/social/storage/inventory_tasks.h"
#include "features/social/tb_item_info_list.h"
#include "protocol/Kavrin/Lobby/AccumulateReceivedMissionPassReward.h"
#include "protocol/Kavrin/Lobby/ITEM_SUB_CATEGORY.h"
#include "protocol/Kavrin/Lobby/ItemBagList_Req.h"
#include "protocol/Kavrin/Lobby/ReceiveAllMissionPassReward_Req.h"
#include "protocol/Kavrin/Lobby/RecvMissionPassReward_Req.h"
#include "protocol/Kavrin/Lobby/ViewMissionPass_Ans.h"
#include "protocol/Kavrin/PRICE_TYPE.h"
#include "protocol/Kavrin/REWARDTYPE.h"

namespace client {

FIELDS(MissionPassView, _loopListView, _lastPassGauge, _lastPassPoint, _txtPassProgress,
       _btnRecieveAll, _btnPassPurchase, _txtRemainTime, _imgPurchaseIcon, _txtPurchaseCount,
       _leftArrow, _rightArrow)
METHODS(MissionPassView, OnClick_RecieveAll, OnClick_PurchasePremium, Hide)

using namespace Kavrin::Lobby;
using Kavrin::REWARDTYPE;

// The list is set up from its own start event, which may come before or after the first
// SetMissionPass; both paths set the cell count and the position.
void MissionPassView::OnCreated() {
  _loopListView->onStart.Add(this, &MissionPassView::OnListViewStart);
  Managers::Command().AddCommandListener(this, &MissionPassView::ShowPurchasedPass);
}

void MissionPassView::SetMissionPass(MISSION_CATEGORY category) {
  const MissionDatas& missions = Managers::Data().Mission();
  _category = category;
  _dataSource.Set(category);
  Show();
  // Both totals must be copied before the two calls below, which read the members and not the
  // stored missions.
  _currentPoint = missions.GetMissionPassCurrentPoint(category);
  _lastPoint = missions.GetMissionPassMaxPoint(category);
  SetPassInfo();
  SetLastPoint();
  // A list that has not started is left alone, since OnListViewStart will initialise it from the
  // entries built above.
  if (_loopListView->IsInitialized()) {
    _loopListView->SetListItemCount(CellCount(), false);
    MoveToCurrentPoint();
  }
  // The countdown of the side shown before is stopped first, or two of them would write to the
  // same text.
  remainTime_.Stop();
  auto words = [](int64_t left) {
    using namespace Utils::Time;
    return LocalizeWapper::Format(
        "MISSION_PASS_REMAIN_TIME",
        GetRemainTimeInColon(left, TIME_DAY | TIME_HOUR | TIME_MIN | TIME_SEC));
  };
  remainTime_ = StartRoutine(CountDownOn(
      _txtRemainTime, static_cast<int64_t>(missions.GetMissionPassData(category)->missionEndTime),
      words));
}

// Redraws reward states, price and buttons from the stored pass. The totals and the track entries
// stay as SetMissionPass left them, and the list is not sent back to the current point.
void MissionPassView::Refresh() {
  SetPassInfo();
  SetLastPoint();
  if (!_loopListView->IsInitialized()) return;
  _loopListView->SetListItemCount(CellCount(), false);
  _loopListView->RefreshAllShownItem();
}

// Emptying the list means that SetMissionPass has to set the count again on the next opening.
// Running flows are not stopped here, which is why they test IsShow before they redraw.
void MissionPassView::Hide() {
  if (_loopListView->IsInitialized()) _loopListView->SetListItemCount(0);
  object->SetActive(false);
}

// --- around the track ---------------------------------------------------------------------------

Held<Kavrin::ShopDisplay> MissionPassView::PremiumGoods() const {
  Ref<TB_ItemInfoList> catalogue = TB_ItemInfoList::Get();
  if (!catalogue ||
      (_category != MISSION_CATEGORY::FYXCOIN && _category != MISSION_CATEGORY::POKERCHIP))
    return {};
  auto kind = _category == MISSION_CATEGORY::FYXCOIN ? ITEM_SUB_CATEGORY::FYXCOIN_PREMIUM_PASS
                                                     : ITEM_SUB_CATEGORY::POKERCHIP_PREMIUM_PASS;
  // Stays empty when no item is of this kind; an empty optional equals no mainItemID, so no goods
  // are found. If several items match, the last one counts.
  std::optional<int> itemId;
  for (const auto& item : catalogue->Datas)
    if (item.SubCategoryID == static_cast<int>(kind)) itemId = item.ItemID;
  for (const auto& goods : Managers::Data().Shop().GoodsList())
    if (goods->mainItemID == itemId) return goods;
  return {};
}

void MissionPassView::SetPassInfo() {
  const MissionDatas& missions = Managers::Data().Mission();
  bool isPremium = missions.GetMissionPassData(_category)->isPremium;
  _btnRecieveAll->interactable = missions.IsRemainRewardPass(_category);
  _txtPassProgress->text = LocalizeWapper::Format(
      "MISSION_PROGRESS_POINT", ToText(_currentPoint, "N0"), ToText(_lastPoint, "N0"));
  _btnPassPurchase->interactable = !isPremium;
  Held<Kavrin::ShopDisplay> goods = PremiumGoods();
  // The rest deals only with the price, which needs goods and matters only while the premium pass
  // can still be bought.
  if (isPremium || !goods) return;
  auto priceType = static_cast<Kavrin::PRICE_TYPE>(goods->priceType);
  // A price in won carries its sign in the text and hides the icon; other price types show their
  // icon beside a bare number.
  bool isInStore = priceType == Kavrin::PRICE_TYPE::PRICE_TYPE_WON;
  SetShown(_imgPurchaseIcon, !isInStore);
  if (!isInStore) _imgPurchaseIcon->sprite = MissionHelper::GetIcon(priceType);
  _txtPurchaseCount->text = (isInStore ? "₩" : "") + ToText(goods->price, "N0");
}

// The list draws the first half of the last interval, this panel the second.
void MissionPassView::SetLastPoint() {
  const std::vector<int64_t>& points =
      Managers::Data().Mission().GetMissionPassAllPoints(_category);
  // With totals 0, 100 and 300 this is 100, so the panel's gauge runs from 200 to 300 and 250
  // points fill half of it. With a single total the interval begins at 0.
  int64_t before = points.size() > 1 ? points[points.size() - 2] : 0;
  Fill(*_lastPassPoint, _lastPoint, true);
  _lastPassGauge->SetGauge(std::midpoint(before, _lastPoint), _lastPoint, _currentPoint);
}

// --- the track ----------------------------------------------------------------------------------

void MissionPassView::OnListViewStart(Ref<LoopListView> list) {
  list->Init(CellCount(), this, &MissionPassView::OnGetItemByIndex);
  MoveToCurrentPoint();
  // Added last, so position changes raised during Init or the first move don't reach OnScroll.
  list->onValueChanged.Add(this, &MissionPassView::OnScroll);
}

void MissionPassView::MoveToCurrentPoint() {
  _loopListView->MoveToItem(_dataSource.GetCurrentPositionIndex(_currentPoint),
                            _loopListView->object->Size().x / 2);
}

// The listeners are assigned and not accumulated, so filling a reused cell again still leaves one
// action for each press. The point is handed over by the cell at the press, so the lambdas need
// not capture it.
void MissionPassView::Fill(MissionPassViewPoint& cell, int64_t point, bool isLast) {
  cell.SetPoint(point, _category, isLast);
  cell.AddNormalRewardEventListener([this](int64_t at) { OnReward(at, false); });
  cell.AddPremiumRewardEventListener([this](int64_t at) { OnReward(at, true); });
}

Ref<LoopListItem> MissionPassView::OnGetItemByIndex(Ref<LoopListView> list, int index) {
  constexpr float kGaugeHeight = 220;
  const MissionPassItemData* cell = _dataSource.GetItemDataByIndex(index);
  if (!cell) return {};
  if (cell->Type == MissionPassListType::Point) {
    Ref<LoopListItem> item = list->NewItem("MissionPassViewPoint");
    Ref<MissionPassViewPoint> point = item->GetComponent<MissionPassViewPoint>();
    item->object->SetSize({point->GetPointWidth(cell->Point), item->object->Size().y});
    Fill(*point, cell->Point, false);
    return item;
  }
  Ref<LoopListItem> item = list->NewItem("MissionPassViewGauge");
  auto width = static_cast<float>(MissionPassDistanceTable::Get()->GetDistance(cell->Point));
  int64_t end = cell->NextPoint;
  // The last entry is a gauge, cut to its first half: 100 to 300 becomes 100 to 200 at half the
  // width, which keeps the scale. SetLastPoint also passes the lower bound first to std::midpoint,
  // which rounds towards it, so both halves meet at the same value.
  if (index == CellCount() - 1) {
    width /= 2;
    end = std::midpoint(cell->Point, cell->NextPoint);
    DebugLog::KELog(Format("@@ nextPoint {0}", end));
  }
  // The size comes before SetGauge, because that call measures the mask to size its effect.
  item->object->SetSize({width, kGaugeHeight});
  item->GetComponent<MissionPassViewGauge>()->SetGauge(cell->Point, end, _currentPoint);
  return item;
}

void MissionPassView::OnScroll(Vec2 position) {
  _leftArrow->SetActive(position.x > 0.1f);
  _rightArrow->SetActive(position.x < 0.9f);
  // The last gauge lies outside the list, so its effect is shown only when the track is scrolled
  // to the very end. If the player's points are not within it, SetGauge has already turned the
  // effect off.
  if (_lastPassGauge->IsProgressGague) _lastPassGauge->SetShowFx(position.x == 1);
}

// --- claims. The popup may be gone when an answer comes. -----------------------------------------

namespace {

// After a claim, which must count even if the new bags don't come.
Routine ReloadItemBags() {
  // An error code or a timeout leaves both old bags in place. Other exceptions still reach the
  // claim that is waiting.
  try {
    auto bags = co_await NetworkHelper::SendToLobbyServer(ItemBagList_Req());
    if (bags->errorCode != 0) co_return;
    MyInfo::Instance().ItemBag = bags->itemBag;
    MyInfo::Instance().PeriodicItemBag = bags->periodicItemBag;
  } catch (const TimeoutError& error) {
    LogWarning(error.what());
  }
}

// After a success, which missing news must not make look like a failure.
Routine ReloadPass(MISSION_CATEGORY category) {
  // Only these two failures are logged and dropped; any other ends the calling flow.
  try {
    co_await MissionTask::MissionPassAsync(category);
  } catch (const MissionErrorException& error) {
    LogWarning(error.what());
  } catch (const TimeoutError& error) {
    LogWarning(error.what());
  }
}

}  // namespace

void MissionPassView::OnReward(int64_t point, bool isPremium) {
  const MissionDatas& missions = Managers::Data().Mission();
  const MissionDatas::Pass& pass = missions.GetMissionPassData(_category);
  // Pressing a premium reward or its lock without a premium pass leads to the purchase instead of
  // a claim. A point without an entry on the chosen side starts nothing.
  if (pass && isPremium && !pass->isPremium)
    flows_.Run(PurchasePremiumPassAsync());
  else if (const auto* reward = missions.GetPassRewardInfo(_category, point, isPremium))
    flows_.Run(RewardMissionPassAsync(static_cast<int>(reward->idx), isPremium));
}

void MissionPassView::OnClick_RecieveAll() {
  SoundHelper::ClickNormalButton();
  flows_.Run(RewardAllMissionPassAsync());
}

void MissionPassView::OnClick_PurchasePremium() {
  SoundHelper::ClickNormalButton();
  flows_.Run(PurchasePremiumPassAsync());
}

Routine MissionPassView::RewardMissionPassAsync(int rewardIdx, bool isPremium) {
  RecvMissionPassReward_Req request;
  request.missionCategory = _category;
  request.rewardIdx = rewardIdx;
  request.isPremium = isPremium;
  // The view may have changed to the other side during this wait, so the code below takes the
  // category from the request and not from _category.
  auto answer = co_await NetworkHelper::SendToLobbyServer(request);
  MissionErrorException::ThrowIfSet(answer->errorCode);
  // An answer without a reward ends the flow here, with no popup, no change of state and no
  // completion command.
  if (answer->rewardType == REWARDTYPE::REWARDTYPE_NONE) co_return;
  bool isItem = answer->rewardType == REWARDTYPE::REWARDTYPE_ITEM;
  if (isItem) co_await ReloadItemBags();
  Managers::Data().Mission().SetPassRewardState(request.missionCategory, answer->rewardIdx,
                                                answer->isPremium);
  // IsDestroyed is tested first, so a view that is gone is not asked whether it is shown. The
  // popup, the gift count and the command follow in either case.
  if (!IsDestroyed() && IsShow()) Refresh();
  // For an item, rewardValue is its ID and the count is 1. For a currency, the type takes the
  // place of the ID and rewardValue is the amount.
  if (isItem)
    PopupMissionPassComplete::Open(static_cast<int>(answer->rewardValue), 1);
  else
    PopupMissionPassComplete::Open(static_cast<int>(answer->rewardType), answer->rewardValue);
  co_await InventoryTasks::GiftCountTask();
  Managers::Command().InvokeCommand(MissionPassRewardCompleteCommand());
}

Routine MissionPassView::RewardAllMissionPassAsync() {
  ReceiveAllMissionPassReward_Req request;
  request.missionCategory = _category;
  auto answer = co_await NetworkHelper::SendToLobbyServer(request);
  MissionErrorException::ThrowIfSet(answer->errorCode);
  PopupMissionPassComplete::Rewards sums;
  bool hasItem = false;
  // Normal and premium rewards are added up under one itemID. Two item entries with the same ID
  // give 2, while currency entries of 500 and 300 give 800.
  for (const auto* rewards : {&answer->normalReward, &answer->premiumReward})
    for (const AccumulateReceivedMissionPassReward& reward : *rewards) {
      bool isItem = reward.rewardType == REWARDTYPE::REWARDTYPE_ITEM;
      sums[reward.itemID] += isItem ? 1 : reward.totalRewardValue;
      hasItem |= isItem;
    }
  // Opened before the reloads, so the player sees the gains without waiting for two more answers.
  PopupMissionPassComplete::Open(sums);
  // One claim can settle many entries, so the whole pass is fetched again, where a single claim
  // marks just its own entry.
  co_await ReloadPass(request.missionCategory);
  if (hasItem) co_await ReloadItemBags();
  if (!IsDestroyed() && IsShow()) Refresh();
  co_await InventoryTasks::GiftCountTask();
  Managers::Command().InvokeCommand(MissionPassRewardCompleteCommand());
}

Routine MissionPassView::PurchasePremiumPassAsync() {
  Held<Kavrin::ShopDisplay> goods = PremiumGoods();
  // Thrown and not returned, so that flows_ can show the player why nothing was bought.
  if (!goods) throw BuyItemAnsErrorException(Kavrin::ErrorCode::ErrorCode_NotFoundData);
  // The result is not needed here: ShowPurchasedPass reloads the pass when the shop refresh
  // command arrives.
  co_await MissionTask::PurchaseMissionPassAsync(goods);
}

// The goods may come when the purchase has ended and the page is closed, or from the shop.
Routine MissionPassView::ShowPurchasedPass(ShopRefreshCommand) {
  // Nothing is read from the command about which side was bought, so each stored pass without
  // premium is reloaded, one after the other. Sides that are already premium or not stored are
  // skipped.
  const MissionDatas& missions = Managers::Data().Mission();
  for (auto category : {MISSION_CATEGORY::FYXCOIN, MISSION_CATEGORY::POKERCHIP})
    if (const MissionDatas::Pass& pass = missions.GetMissionPassData(category);
        pass && !pass->isPremium)
      co_await ReloadPass(category);
  if (IsShow()) Refresh();
  // Sent even when no pass was reloaded or the view is closed, so listeners must not take it as
  // proof of a claim.
  Managers::Command().InvokeCommand(MissionPassRewardCompleteCommand());
}

}  // namespace client
