/*
 * Tells the player of balances above their limits and leads to the membership shop; a second popup
 * lists amounts that came back. ExcessesOf turns the raw numbers into a short list, from which
 * both layouts of Popup_OverMoney are filled, and Init picks the layout by whether a membership
 * can be bought. OnClick_Buy records in IsMoveBuyItem whether the shop was chosen, and the OnClose
 * hook passes that to OpenAsync, which then waits for the shop as well. Popup_OverMoneyReward
 * reads shared amounts and clears them when it closes.
 */
#include "features/security/popup_over_money.h"

#include "app/base/event.h"
#include "app/data/game_code.h"
#include "app/hub/context_manager.h"
#include "app/navigation/locator_helper.h"
#include "app/popups/dialogs.h"
#include "app/popups/popup_base.h"
#include "app/screen.h"
#include "app/texts/time.h"
#include "features/security/over_money_data.h"
#include "features/security/over_money_get_datas.h"
#include "features/shop/members/membership.h"
#include "features/shop/popup_shop.h"
#include "protocol/Kavrin/Baccarat/BaccaratLeaveRoom_Req.h"
#include "protocol/Kavrin/BlackJack/BlackJackLeaveRoom_Req.h"
#include "protocol/Kavrin/Holdem/HoldemLeaveRoom_Req.h"
#include "protocol/Kavrin/Lobby/ITEM_SUB_CATEGORY.h"
#include "protocol/Kavrin/ShopGroupCode.h"
#include "protocol/Kavrin/Taisai/TaisaiLeaveRoom_Req.h"
#include "slots/host/slot_game_process.h"
#include "tables/base/ask_game.h"
#include "tables/poker/room/game_controller.h"
#include "tables/poker/room/game_room_info.h"

namespace client {

using namespace Kavrin;
using namespace Kavrin::Lobby;

FIELDS(Popup_OverMoney, _objNoPremium, _objGoldBank, _objPremium, _txtNoPremiumInfo_1,
       _txtNoPremiumInfo_2, _txtNoPremiumExcessGood_1, _txtNoPremiumExcessGood_Value_1,
       _txtNoPremiumExcessGood_2, _txtNoPremiumExcessGood_Value_2, _txtPremiumInfo_1,
       _txtPremiumInfo_2, _btnBuy)
METHODS(Popup_OverMoney, OnClick_Buy)
FIELDS(Popup_OverMoneyReward, _txtDesc, _txtCoin_Value, _txtChip_Value, _txtBank_Value, _objCOIN,
       _objCHIP, _objBANK)

namespace {

std::string WholeAmount(int64_t amount) { return Utils::Money::GetMoneyMarkString(amount, 0); }

// What one balance has above its limit.
struct Excess {
  // Keys of localized texts. ExcessesOf sets them to string literals, so the views stay valid in
  // every copy.
  std::string_view labelKey, titleKey, unitKey;
  int64_t limit, amount, expiry;

  std::string Label() const { return LocalizeWapper::GetString(labelKey); }
  std::string HeldUntil() const {
    return LocalizeWapper::Format(
        "POPUP_OVERMONEY_EXCESSAMOUNT_TODATE",
        WholeAmount(amount) + " " + LocalizeWapper::GetString(unitKey),
        Utils::Time::UnixTimeStampToDateString(static_cast<double>(expiry)));
  }
  std::string UnableToHold() const {
    return LocalizeWapper::Format("POPUP_OVERMONEY_EXCESSINFOMSG_UNABLEHOLD", Label(),
                                  WholeAmount(limit));
  }
};

// None, one, or those of the chips and of their bank.
std::vector<Excess> ExcessesOf(ITEM_SUB_CATEGORY type, const OverMoneyPopupData& data) {
  // The limits come from the account as it is now, the amounts and expiry times from the notice.
  const auto& account = MyInfo::Instance().userInfo_client;
  std::vector<Excess> all;
  if (type == ITEM_SUB_CATEGORY::POKERCHIP)
    all = {{"ITEM_POKERCHIP", "POPUP_OVERMONEY_EXCESSPOKERCHIP", "ITEM_POKERCHIP",
            account.members_limitGold, data.overPokerChip, data.expireOverPokerChip},
           {"POPUP_OVERMONEY_GOLDBANK", "POPUP_OVERMONEY_GOLDBANK", "ITEM_POKERCHIP",
            account.members_limitGoldBank, data.overGoldBank, data.expireOverGoldBank}};
  else
    all = {{"ITEM_FYXCOIN", "POPUP_OVERMONEY_EXCESSFYXCOIN", "ITEM_FYXCOIN",
            account.members_limitMoney, data.overFyxCoin, data.expireOverFyxCoin}};
  // Balances within their limit drop out. With 0 chips and 500 of the bank in excess, the bank is
  // the only entry and moves to the front, so all[0] is not always the chips.
  std::erase_if(all, [](const Excess& excess) { return excess.amount < 1; });
  return all;
}

// Needs at least one entry, because front() on an empty vector is undefined. Both callers return
// early on an empty list.
std::string DescribeExcesses(const std::vector<Excess>& all) {
  const Excess &first = all.front(), &last = all.back();
  if (all.size() == 1)
    return LocalizeWapper::Format("POPUP_OVERMONEY_EXCESSINFOMSG_GOODS", first.Label(),
                                  WholeAmount(first.limit), first.Label(),
                                  WholeAmount(first.amount));
  return LocalizeWapper::Format("POPUP_OVERMONEY_EXCESSINFOMSG_POKERCHIP_OVERLAP", first.Label(),
                                WholeAmount(first.limit), last.Label(), WholeAmount(last.limit),
                                first.Label(), WholeAmount(first.amount), last.Label(),
                                WholeAmount(last.amount));
}

// The flow that leaves the room takes the busy indicator down.
void LeaveCurrentGame() {
  int gameCode = LocatorHelper::GetLocationGameCode();
  // A slot game takes its own reservation to leave, and no busy indicator is shown for it here.
  if (gameCode == GAME_CODE_SLOT) return SlotGameProcess::Instance().Reservation_ExitRoom();
  // A second request would take a reserved departure back.
  Ref<GameController> table = Managers::Context().ActiveGameController();
  // When the table accepts the reservation, it leaves in its own time, so neither the indicator
  // nor a leave request may follow.
  if (table && table->ReserveExitRoom()) return;
  Managers::Indicator().ShowLoading(true, false, false, true);
  switch (gameCode) {
    case GAME_CODE_POKER:
    case GAME_CODE_BADUKI:
    // The three poker games share one way out; each of the games below has a leave request of its
    // own type.
    case GAME_CODE_NEWPOKER: return GameRoomInfo::Instance().Request_ExitRoom();
    case GAME_CODE_HOLDEM: return AskGame(Kavrin::Holdem::HoldemLeaveRoom_Req());
    case GAME_CODE_BACCARAT: return AskGame(Kavrin::Baccarat::BaccaratLeaveRoom_Req());
    case GAME_CODE_BLACKJACK: return AskGame(Kavrin::BlackJack::BlackJackLeaveRoom_Req());
    case GAME_CODE_TAISAI: return AskGame(Kavrin::Taisai::TaisaiLeaveRoom_Req());
  }
}

}  // namespace

Routine Popup_OverMoney::OpenAsync(ITEM_SUB_CATEGORY type, OverMoneyPopupData data) {
  // With nothing above a limit the routine ends at once and no popup appears.
  if (ExcessesOf(type, data).empty()) co_return;
  auto param = std::make_shared<Popup_OverMoney_Param>();
  param->overMoneyInfo = data;
  param->overType = type;
  Completion<> wentToShop;
  // The hook holds a copy of wentToShop, yet setting it is seen below, since copies share one
  // state. The popup's flag has to be read here, while the popup still exists.
  param->OnClose = [wentToShop](PopupBase& popup) {
    if (static_cast<Popup_OverMoney&>(popup).IsMoveBuyItem) wentToShop.Set();
  };
  co_await Dialogs::ShowUntilGone<Popup_OverMoney>(param, &Popup_OverMoney::Init);
  if (!wentToShop.IsDone()) co_return;
  // The shop opens only after the server has answered, and may not open at all.
  const auto& open = Managers::Popup().PopupList;
  double end = Clock::Game() + NetworkHelper::kTimeout;
  // The first wait ends when a popup is open or the time is up, the second when none is open. If
  // the shop never came, the list is still empty and the second wait ends at once.
  co_await Until([&] { return !open.empty() || Clock::Game() >= end; });
  co_await Until([&] { return open.empty(); });
}

void Popup_OverMoney::Init() {
  auto param = GetPopupParam<Popup_OverMoney_Param>();
  _overMoneyInfo = param->overMoneyInfo;
  _overType = param->overType;
  // With no membership left to buy, the player gets the layout without the buy button.
  if (Membership::IsAvailableForPurchase())
    SetOverMoneyInfo();
  else
    SetOverMoneyInfo_BestMembers();
}

void Popup_OverMoney::SetOverMoneyInfo() {
  std::vector<Excess> all = ExcessesOf(_overType, _overMoneyInfo);
  // The code below reads all[0], so an empty list has to stop here.
  if (all.empty()) return OnClickClose();
  _objNoPremium->SetActive(true);
  _objPremium->SetActive(false);
  _txtNoPremiumInfo_1->text = DescribeExcesses(all);
  _txtNoPremiumExcessGood_1->text = LocalizeWapper::GetString(all[0].titleKey);
  _txtNoPremiumExcessGood_Value_1->text = all[0].HeldUntil();
  _objGoldBank->SetActive(all.size() > 1);
  if (all.size() == 1) return;
  // A second entry exists only when chips and their bank are both in excess, and the bank is then
  // the second, so this title is fixed.
  _txtNoPremiumExcessGood_2->text = LocalizeWapper::GetString("POPUP_OVERMONEY_EXCESSGOLDBANK");
  _txtNoPremiumExcessGood_Value_2->text = all[1].HeldUntil();
}

void Popup_OverMoney::SetOverMoneyInfo_BestMembers() {
  std::vector<Excess> all = ExcessesOf(_overType, _overMoneyInfo);
  if (all.empty()) return OnClickClose();
  _objNoPremium->SetActive(false);
  _objPremium->SetActive(true);
  SetShown(_btnBuy, false);
  // One line for each entry: chips and bank both in excess give two lines.
  _txtPremiumInfo_2->text =
      all[0].UnableToHold() + (all.size() > 1 ? "\n" + all[1].UnableToHold() : "");
  // Chips end here, because the clearing below concerns FyxCoins alone.
  if (_overType == ITEM_SUB_CATEGORY::POKERCHIP) {
    _txtPremiumInfo_1->text = DescribeExcesses(all);
    return;
  }
  _txtPremiumInfo_1->text =
      LocalizeWapper::Format("POPUP_OVERMONEY_EXCESSINFOMSG_MAXGRADE_FYXCOIN", all[0].Label(),
                             WholeAmount(all[0].limit), all[0].Label());
  // No higher grade could bring these FyxCoins back.
  auto& account = MyInfo::Instance().userInfo_client;
  account.overMoney = account.expireOverMoney = 0;
  // Sent after the fields are cleared, so that a listener reading the account finds the zeros.
  if (LocatorHelper::IsLobby())
    Managers::Event().DispatchEvent(EventName::LOBBY_UPDATE_UI_TOP_MENU_GOODS);
}

void Popup_OverMoney::OnClick_Buy() {
  // During a game the button leaves the game instead of opening the shop. The flag then stays
  // false, and OpenAsync does not wait for a shop.
  IsMoveBuyItem = !LocatorHelper::IsInGame();
  if (IsMoveBuyItem)
    PopupShop::Open(ShopGroupCode::SHOPGROUP_MEMBERSHIP);
  else
    LeaveCurrentGame();
  // Has to come after IsMoveBuyItem is set, because the OnClose hook reads it.
  OnClickClose();
}

Routine Popup_OverMoneyReward::OpenAsync() {
  auto param = std::make_shared<Popup_Param>();
  // The amounts are shared data, so they are zeroed on closing to keep a later opening from
  // listing them again.
  param->OnClose = [](PopupBase&) { Managers::Data().OverMoneyGet().SetOverMoneyGet(0, 0, 0); };
  return Dialogs::ShowUntilGone<Popup_OverMoneyReward>(param, &Popup_OverMoneyReward::Init);
}

void Popup_OverMoneyReward::SetOverMoneyInfo() {
  // An amount of 0 hides its group and leaves the text as it was.
  auto show = [](SceneObject& group, Text& value, int64_t amount, std::string_view unitKey) {
    group.SetActive(amount > 0);
    if (amount > 0) value.text = WholeAmount(amount) + LocalizeWapper::GetString(unitKey);
  };
  const OverMoneyGetDatas& received = Managers::Data().OverMoneyGet();
  show(*_objCOIN, *_txtCoin_Value, received.overMoneyGet, "ITEM_FYXCOIN");
  show(*_objCHIP, *_txtChip_Value, received.overGoldGet, "ITEM_POKERCHIP");
  // The bank holds poker chips, so it shares their unit.
  show(*_objBANK, *_txtBank_Value, received.overGoldBankGet, "ITEM_POKERCHIP");
  _txtDesc->text = LocalizeWapper::GetString("POPUP_OVERMONEY_REWARD1");
}

}  // namespace client
