/*
 * Lets the player move chips or money between the balance in hand and the safe. The switch picks
 * the goods and the tabs pick the direction; each change recomputes the limits and sets the amount
 * back to zero. The amount is held in count_ as a number of steps, which SetCount alone writes
 * here, and the slider, the input field and the labels mirror it. Move sends the request, while
 * the new balances arrive through the UpdateSafeInfo_Ans handler, which works without the popup.
 */
#include "features/security/safe/popup_safe_deposit.h"

#include "app/base/event.h"
#include "app/popups/busy_scope.h"
#include "app/popups/dialogs.h"
#include "app/popups/popup_base.h"
#include "app/screen.h"
#include "app/ui/sprite_setter.h"
#include "app/ui/tabs.h"
#include "engine/ui/input_field.h"
#include "engine/ui/slider.h"
#include "engine/ui/toggle.h"
#include "features/profile/popup_more_details.h"
#include "features/security/safe_deposit_datas.h"
#include "features/shop/members/membership.h"
#include "features/shop/popup_shop.h"
#include "lobby/flows/on_lobby.h"
#include "lobby/scene/lobby_helper.h"
#include "protocol/Kavrin/ErrorCode.h"
#include "protocol/Kavrin/Lobby/SAFE_ACTION.h"
#include "protocol/Kavrin/Lobby/SAFE_GOODS.h"
#include "protocol/Kavrin/Lobby/UpdateSafeInfo_Req.h"
#include "protocol/Kavrin/ShopGroupCode.h"

namespace client {

using namespace Kavrin;
using namespace Kavrin::Lobby;

FIELDS(PopupSafeDeposit, _switch, _tabGroup, Arrow, BtnConfirm, TxtInfoMsg, TxtLeft, TxtSafe,
       TxtDeposit, moneyimage, TxtHoldMoney, TxtSafeMoney, TxtSetAmount, TxtfyxWon, TxtSliderMoney,
       TxtResultMoney, SliderMoney, inputMoney)
METHODS(PopupSafeDeposit, onChangeValueMoney, onChangeValueAmount, OnButtonInfo, OnBtnConfirm)
FIELDS(PopupSafeDepositNotice)
FIELDS(PopupSafeOverMoney, TxtDesc, goShop)
METHODS(PopupSafeOverMoney, OnClickShop)

namespace {

using Utils::Money::GetMoneyMarkString;

std::string SafeGoodsName(SAFE_GOODS goods) {
  return LocalizeWapper::GetString(goods == SAFE_GOODS::SAFE_GOODS_COIN
                                       ? "POPUP_SAFE_DEPOSIT_POKERCHIP"
                                       : "POPUP_SAFE_DEPOSIT_FYXCOIN");
}

// The most the player may hold outside the safe, which bounds withdrawals. Chips go by
// members_limitGold, the other goods by members_limitMoney.
int64_t HoldingLimit(SAFE_GOODS goods) {
  const auto& account = MyInfo::Instance().userInfo_client;
  return goods == SAFE_GOODS::SAFE_GOODS_COIN ? account.members_limitGold
                                              : account.members_limitMoney;
}

// Reads only the request, not the popup, whose selection may have changed or which may be gone by
// the time the answer comes.
void TellOfSafeMove(const UpdateSafeInfo_Req& request) {
  bool isDeposit = request.action == SAFE_ACTION::SAFE_ACTION_INPUT;
  Forget(Managers::Popup().OpenConfirmPopupWithOneBtn(
      LocalizeWapper::GetString(isDeposit ? "SAFE_INPUT_END" : "SAFE_OUTPUT_END"),
      LocalizeWapper::Format(isDeposit ? "SAFE_MONEY_INPUT_END" : "SAFE_MONEY_OUTPUT_END",
                             GetMoneyMarkString(request.goods_Count),
                             SafeGoodsName(request.goods))));
}

// The two limits have their own texts; every other code shares the last one.
std::string_view SafeRefusalKey(ErrorCode code) {
  if (code == ErrorCode::ErrorCode_Safe_LimitOver) return "POPUP_SAFE_DEPOSIT_LIMITOVER1";
  if (code == ErrorCode::ErrorCode_Safe_Out_LimitOver) return "POPUP_SAFE_DEPOSIT_LIMITOVER2";
  return "POPUP_SAFE_DEPOSIT_PASSWARD_SETTING_VERIFY_ERROR";
}

}  // namespace

// Takes over both goods whichever was moved, and nothing at all after an error. The event comes
// last, so that listeners who read the stores find the new balances there.
ON_LOBBY(UpdateSafeInfo_Ans) {
  if (m->errorCode != 0) return;
  MyInfo::Instance().SetMoney(m->money);
  MyInfo::Instance().SetCoin(m->coin);
  Managers::Data().SafeDepositDatas().SetSafeDepositInfo(m->safeMoney, m->safeCoin);
  // The menu shows its own copy of the safe's content, so it is updated by hand if it is open.
  if (auto menu = Managers::Popup().FindPopup<PopupMoreDetails>(PopupMoreDetails::PopupName))
    menu->SetData(m->safeMoney, m->safeCoin);
  Managers::Event().DispatchEvent(EventName::LOBBY_UPDATE_UI_TOP_MENU_GOODS);
}

void PopupSafeDeposit::Open() {
  Managers::Popup().CreatePopup<PopupSafeDeposit>(PopupName, POPUP_DEPTH::STAGE_01);
}

// The switch leads to goodstype and the tabs to actiontype; the rest of the popup follows from
// these two.
void PopupSafeDeposit::OnCreated() {
  _switch->onValueChanged.Add(this, &PopupSafeDeposit::OnTabMoneyChanged);
  _tabGroup->AddTabChangeEventListener(std::bind_front(&PopupSafeDeposit::OnTabChanged, this));
}

int64_t PopupSafeDeposit::InHand() const {
  return IsChips() ? MyInfo::Instance().Coin() : MyInfo::Instance().Money();
}

int64_t PopupSafeDeposit::InSafe() const {
  const auto& safe = Managers::Data().SafeDepositDatas();
  return IsChips() ? safe.PokerChipSafeDepositDatas : safe.FyxCoinSafeDepositDatas;
}

int64_t PopupSafeDeposit::SafeLimit() const {
  const auto& safe = Managers::Data().SafeDepositDatas();
  return IsChips() ? safe.PokerChipSafeDepositLimitDatas : safe.FyxCoinSafeDepositLimitDatas;
}

// The most steps that can be moved: limited by the source and by the room left at the target. A
// target already above its limit has negative room, which counts as 0. If Step() is 10,000, a
// deposit with 75,000 in hand and room for 52,000 gives 52,000 / 10,000 = 5, and the remainder
// can't be moved.
int64_t PopupSafeDeposit::MaxCount() const {
  int64_t most = IsDeposit() ? std::min(InHand(), SafeLimit() - InSafe())
                             : std::min(InSafe(), HoldingLimit(goodstype) - InHand());
  return std::max<int64_t>(most, 0) / Step();
}

void PopupSafeDeposit::OnTabMoneyChanged(bool isChips) {
  goodstype = isChips ? SAFE_GOODS::SAFE_GOODS_COIN : SAFE_GOODS::SAFE_GOODS_MONEY;
  UpdateMoneyType();
}

void PopupSafeDeposit::OnTabChanged(int index, int) {
  // The index is taken as the action itself, so the order of the tabs must match the values of
  // SAFE_ACTION.
  actiontype = SAFE_ACTION(index);
  UpdateDepositType();
}

void PopupSafeDeposit::UpdateMoneyType() {
  TxtInfoMsg->text = LocalizeWapper::Format(
      IsChips() ? "POPUP_SAFE_DEPOSIT_POKERCHIP_DESC" : "POPUP_SAFE_DEPOSIT_FYXCOIN_DESC",
      GetMoneyMarkString(SafeLimit()));
  TxtLeft->text = LocalizeWapper::GetString(IsChips() ? "POPUP_SAFE_DEPOSIT_POKERCHIP1"
                                                      : "POPUP_SAFE_DEPOSIT_FYXCOIN1");
  moneyimage->Set(IsChips() ? 1 : 0);
  // Balances and slider aren't written in this method; they follow from the tab change, through
  // OnTabChanged and UpdateDepositType.
  _tabGroup->SetTabIndex(0);
}

void PopupSafeDeposit::UpdateDepositType() {
  // One arrow for each direction, of which exactly one is visible.
  Arrow.at(0)->object->SetActive(IsDeposit());
  Arrow.at(1)->object->SetActive(!IsDeposit());
  TxtSafe->text = LocalizeWapper::Format(
      IsDeposit() ? "POPUP_SAFE_DEPOSIT_DESC_BEFOREDESC1" : "POPUP_SAFE_DEPOSIT_DESC_BEFOREDESC2",
      SafeGoodsName(goodstype));
  TxtDeposit->text = LocalizeWapper::GetString(IsDeposit() ? "POPUP_SAFE_DEPOSIT_DEPOSIT2"
                                                           : "POPUP_SAFE_DEPOSIT_WITHDRAWAL2");
  // Needs goods and action to be set already, because the range of the slider depends on both.
  SetSliderMoney();
  TxtHoldMoney->text = GetMoneyMarkString(InHand());
  TxtSafeMoney->text = GetMoneyMarkString(InSafe());
}

// The slider runs in steps, not in amounts: with a MaxCount of 5 it goes from 0 to 5. The range is
// set before the count goes back to 0.
void PopupSafeDeposit::SetSliderMoney() {
  SliderMoney->minValue = 0;
  SliderMoney->maxValue = static_cast<float>(MaxCount());
  TxtfyxWon->object->SetActive(!IsChips());
  SetCount(0);
  DebugLog::KELog("SetSliderMoney SliderMoney Min : " + ToText(SliderMoney->minValue));
  DebugLog::KELog("SetSliderMoney SliderMoney Max : " + ToText(SliderMoney->maxValue));
  DebugLog::KELog("SetSliderMoney SliderMoney value : " + ToText(SliderMoney->Value()));
}

// Slider, typing and reset all end here, so the count can't leave 0 to MaxCount. MaxCount is never
// negative, which the clamp needs.
void PopupSafeDeposit::SetCount(int64_t count) {
  count_ = std::clamp<int64_t>(count, 0, MaxCount());
  int64_t amount = count_ * Step();
  // Written without notifying, or the two controls would call back into this method, and the float
  // of the slider could replace the exact count.
  SliderMoney->SetValueWithoutNotify(static_cast<float>(count_));
  inputMoney->SetTextWithoutNotify(std::to_string(count_));
  TxtSliderMoney->text = TxtSetAmount->text = GetMoneyMarkString(amount);
  // Shows what would be in hand afterwards. With 75,000 in hand and 3 steps of 10,000, a deposit
  // leaves 45,000 and a withdrawal gives 105,000.
  TxtResultMoney->text = GetMoneyMarkString(InHand() + (IsDeposit() ? -amount : amount));
  BtnConfirm->interactable = count_ >= 1;
}

void PopupSafeDeposit::onChangeValueMoney() {
  float value = SliderMoney->Value();
  // A float holds whole numbers exactly only up to 16,777,216, so a maximum of 16,777,217 would
  // come back one short. At the upper end the exact MaxCount is taken instead. Elsewhere the
  // fraction is cut off.
  SetCount(value >= SliderMoney->maxValue ? MaxCount() : static_cast<int64_t>(value));
}

void PopupSafeDeposit::onChangeValueAmount() {
  auto count = text::Parse<int64_t>(inputMoney->GetText());
  // While the field is empty or holds no number, the last count stays in force.
  if (!count) return;
  // Only a withdrawal explains the excess, naming the largest amount that can be taken out. A
  // deposit is cut down without a message. In both cases SetCount does the limiting and corrects
  // the field.
  if (!IsDeposit() && *count > MaxCount()) {
    auto param = std::make_shared<PopupSafeOverMoney_Param>();
    param->MoneyType = goodstype;
    param->OverMoney = MaxCount() * Step();
    PopupSafeOverMoney::Open(param);
  }
  SetCount(*count);
}

void PopupSafeDeposit::OnButtonInfo() { PopupSafeDepositNotice::Open(); }

// Outlives the popup: what the server has moved must reach the balances.
Routine PopupSafeDeposit::Move() {
  // Filled before the wait, so what the player selects in the meantime affects neither the request
  // nor the message about it.
  UpdateSafeInfo_Req request;
  request.goods = goodstype;
  request.action = actiontype;
  request.goods_Count = count_ * Step();
  DebugLog::KELog("OnBtnConfirm SliderMoney value : " + ToText(SliderMoney->Value()));
  DebugLog::KELog("OnBtnConfirm minLimitMoney : " + ToText(minLimitMoney));
  DebugLog::KELog("OnBtnConfirm req.goods_Count  : " + ToText(request.goods_Count));
  auto answer = co_await AskLobby(request);

  if (answer->errorCode == 0) {
    TellOfSafeMove(request);
    // Goes back to the first tab with a count of 0 and the limits worked out anew. The popup may
    // have been closed during the wait, hence the test; the message is shown either way.
    if (!IsDestroyed()) UpdateMoneyType();
  } else {
    Forget(Dialogs::Tell("POPUP_SAFE_DEPOSIT_NOTICE_TITLE",
                         SafeRefusalKey(ErrorCode(answer->errorCode))));
    LobbyHelper::RefreshChannelView();  // as new balances do after a move
  }
}

void PopupSafeDepositNotice::Open() {
  Managers::Popup().CreatePopup<PopupSafeDepositNotice>(PopupName, POPUP_DEPTH::STAGE_01);
}

void PopupSafeOverMoney::Open(std::shared_ptr<PopupSafeOverMoney_Param> param) {
  Managers::Popup().CreatePopup<PopupSafeOverMoney>(PopupName, POPUP_DEPTH::DIALOG,
                                                    std::move(param));
}

void PopupSafeOverMoney::OnStarted() {
  // Without parameters the description keeps the text it has. The name is passed three times
  // because each placeholder takes its own argument, so the order here must fit the localized
  // text.
  if (auto param = GetPopupParam<PopupSafeOverMoney_Param>()) {
    std::string name = SafeGoodsName(param->MoneyType);
    TxtDesc->text = LocalizeWapper::Format("SAFE_OVERMONEY_POPUP", name,
                                           GetMoneyMarkString(HoldingLimit(param->MoneyType)), name,
                                           GetMoneyMarkString(param->OverMoney), name);
  }
  // The way to the shop is offered only while a membership can be bought there.
  goShop->SetActive(Membership::IsAvailableForPurchase());
}

void PopupSafeOverMoney::OnClickShop() {
  PopupShop::Open(ShopGroupCode::SHOPGROUP_MEMBERSHIP);
  ClosePopup();
}

}  // namespace client
