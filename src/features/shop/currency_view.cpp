/*
 * Shows four balances and keeps them current. Enabling it adds a listener for the goods event and
 * hooks up the buttons; each event redraws all the texts from MyInfo, so a balance must be set
 * there before the event is sent. The buttons lead to the shop, the lucky bonus or the bank.
 */
#include "features/shop/currency_view.h"

#include "app/base/event.h"
#include "app/screen.h"
#include "features/missions/lucky/popup_lucky_bonus.h"
#include "features/security/popup_gold_bank.h"
#include "features/shop/goods_display.h"
#include "features/shop/popup_shop.h"

namespace client {

FIELDS(CurrencyView, _txtMoney, _txtCoin, _txtCrystal, _txtBank, _btnMoney, _btnCoin, _btnCrystal,
       _btnBank)

void CurrencyView::RefreshUserInfo() {
  const MyInfo& me = MyInfo::Instance();
  _txtMoney->text = GoodsDisplay::MoneyText(me.Money());
  _txtCoin->text = GoodsDisplay::MoneyText(me.Coin());
  _txtCrystal->text = GoodsDisplay::MoneyText(me.Crystal());

  const Kavrin::UserInfo_VPClient& account = me.userInfo_client;
  // goldBankFloat counts thousandths of a coin: 500 adds 0.5.
  const float held =
      static_cast<float>(account.goldBankFloat) / 1000 + static_cast<float>(account.goldBank);
  // A limit of 0 or less shows 0.0% instead of dividing by it. With 333 held of 1000, tenths is
  // 333, shown as 33 and .3.
  const auto limit = static_cast<float>(account.members_limitGoldBank);
  // Counted in tenths, so that the culture's decimal mark plays no part.
  const int64_t tenths = limit > 0 ? std::llround(held / limit * 100 * 10.0) : 0;
  _txtBank->text = Format("<size=20>{0}</size><size=16>.{1}%</size>", tenths / 10, tenths % 10);
}

void CurrencyView::OnEnabled() {
  Managers::Event().AddEventListener(EventName::LOBBY_UPDATE_UI_TOP_MENU_GOODS, object,
                                     [this](const EventParam*) { RefreshUserInfo(); });
  _btnMoney->onClick.AddUntilDisabled(this, &CurrencyView::OnMoney);
  _btnCoin->onClick.AddUntilDisabled(this, &CurrencyView::OnCoin);
  _btnCrystal->onClick.AddUntilDisabled(this, &CurrencyView::OnCrystal);
  _btnBank->onClick.AddUntilDisabled(this, &CurrencyView::OnBank);
  // Makes up for events sent before the listener was added.
  RefreshUserInfo();
}

void CurrencyView::OnMoney() { PopupShop::BringUp(Kavrin::ShopGroupCode::SHOPGROUP_AVATAR); }
void CurrencyView::OnCrystal() { PopupShop::BringUp(Kavrin::ShopGroupCode::SHOPGROUP_DIA); }

void CurrencyView::OnCoin() {
  if (Ref<PopupBase> bonus = Managers::Popup().FindPopup("PopupLuckyBonus")) {
    // An open bonus popup is brought to the front instead of opening a second one.
    bonus->object->SetAsLastSibling();
    Managers::Popup().UpdatePopupList();
  } else {
    PopupLuckyBonus::Open();
  }
}

void CurrencyView::OnBank() { PopupGoldBank::CreatePopup(); }

}  // namespace client
