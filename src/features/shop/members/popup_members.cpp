/*
 * Shows a membership as a shop row, as a dialog that sells it and as a notice of its expiry. The
 * row and the dialog both look up the player's own item through Membership, and from its state
 * choose what to offer. The dialog shows one of three panels and moves to the confirmation after a
 * purchase. The notice sells nothing itself: both of its buttons open the dialog.
 */
#include "features/shop/members/popup_members.h"

#include "app/screen.h"
#include "engine/ui/toggle.h"
#include "features/shop/goods_display.h"
#include "features/shop/members/membership.h"
#include "protocol/Kavrin/UserPeriodicItem.h"

namespace client {

FIELDS(PopupShopMembersItem, _txtDays, _btnPurchaseComplete, _txtPurchaseComplete,
       _goBtnPurchaseDisable)
FIELDS(PopupShopMembersInfo, _goPurchase, _goConfirm, _goNotAvailable, _btnConfirm, _toggle,
       _btnPurchase, _imgPriceType, _txtPrice, _txtDays, _btnNotAvailable)
FIELDS(PopupShopMembersEndInfo, _btnInfo, _btnPurchase, _imgPriceType, _txtPrice)

// --- the row ------------------------------------------------------------------------------------

void PopupShopMembersItem::OnStarted() {
  Base::OnStarted();
  if (_btnPurchaseComplete)
    _btnPurchaseComplete->onClick.Add(this, &PopupShopMembersItem::OnBtnPurchaseCompleteClicked);
}

void PopupShopMembersItem::Bind() {
  SetTag();
  SetRemainTime();
  SetDays(*_data);
  SetPrice();
  SetButtonState();
}

void PopupShopMembersItem::SetDays(const Kavrin::ShopDisplay& goods) {
  WriteText(_txtDays, Membership::DaysText(goods));
}

void PopupShopMembersItem::SetRemainTime() {
  if (!_txtRemainTime) return;
  // The badge counts to the end of the player's own item, not to the end of the sale; without such
  // an item it is given a zero time.
  const Kavrin::UserPeriodicItem* owned = Membership::OwnedItem(*_data);
  GoodsDisplay::ShowRemainBadge(owned ? ShopHelper::TimeUntil(owned->endUsedDate) : TimeSpan(),
                                _imgRemainTime, _txtRemainTime);
}

void PopupShopMembersItem::SetButtonState() {
  using LocalizeWapper::GetString;
  using State = Kavrin::USER_PERIODICITEM_STATE;
  const Kavrin::UserPeriodicItem* owned = Membership::OwnedItem(*_data);
  const bool isInUse = owned && owned->state == State::ACTIVE;
  // A paused membership counts as bought too, so it hides the buy button just like one in use;
  // only the colour and the word in brackets differ.
  const bool isBought = Membership::IsBought(owned);
  SetShown(_btnPurchase, !isBought);
  SetShown(_btnPurchaseComplete, isBought);
  // The disabling object appears when the player has no such item but some grade is running, for
  // example gold. An item that is held but neither active nor paused doesn't bring it up.
  if (isBought)
    _txtPurchaseComplete->text =
        Format("<color=#e0e1e6>{0}</color><color={1}>({2})</color>",
               GetString("SHOP_UI_PURCHASE_COMPLETE"), isInUse ? "#ffed88" : "#a2a2a2",
               GetString(isInUse ? "SHOP_UI_MEMBERS_USE" : "SHOP_UI_MEMBERS_PAUSE"));
  else
    _goBtnPurchaseDisable->SetActive(!owned && !Membership::IsAvailableForPurchase());
}

// --- the dialog that sells it -------------------------------------------------------------------

Task<bool> PopupShopMembersInfo::Open(ShopGoods goods, ShopCancellation cts) {
  // Read before goods is moved into OpenFor, since the pointer can't be relied on afterwards.
  const bool isPremium = ShopHelper::IsPremiumMembersGoods(*goods);
  return OpenFor(isPremium ? "PopupShopPremiumMembersInfo" : "PopupShopStandardMembersInfo",
                 std::move(goods), std::move(cts));
}

void PopupShopMembersInfo::ShowGoods() {
  _btnConfirm->onClick.Add(this, &PopupShopMembersInfo::OnBtnConfirmClicked);
  _btnPurchase->onClick.Add(this, &PopupShopMembersInfo::OnBtnPurchaseClicked);
  _toggle->onValueChanged.Add(this, &PopupShopMembersInfo::OnToggleValueChanged);
  _btnNotAvailable->onClick.Add(this, &PopupShopMembersInfo::OnBtnNotAvailableClicked);
  // The button is locked directly, without counting on the toggle to report a change when it is
  // set to off. From here on, OnToggleValueChanged unlocks it.
  _btnPurchase->interactable = false;
  _toggle->SetIsOn(false);

  ShowPanel(ChoosePanel());
  // Days and price belong to the purchase panel alone. The test reads what ShowPanel has just set,
  // so the panel must be chosen first.
  if (!_goPurchase->IsActiveSelf()) return;
  SetDays(*_data);
  SetPrice(*_data);
}

void PopupShopMembersInfo::SetDays(const Kavrin::ShopDisplay& goods) {
  WriteText(_txtDays, Membership::DaysText(goods));
}

void PopupShopMembersInfo::SetPrice(const Kavrin::ShopDisplay& goods) {
  GoodsDisplay::ShowPrice(goods, _imgPriceType, _txtPrice);
}

Ref<SceneObject> PopupShopMembersInfo::ChoosePanel() const {
  using enum Kavrin::MEMBERS_GRADE;
  // The order matters. A running gold or diamond grade blocks the sale even of goods already
  // owned. Next, goods in use or paused get the confirmation, so a paused standard membership
  // under a running premium shows as bought and not as a downgrade. With premium running and no
  // standard item owned, the standard goods are unavailable; other goods can be bought.
  if (Membership::IsEarlierGradeRunning()) return _goNotAvailable;
  if (Membership::IsBought(Membership::OwnedItem(*_data))) return _goConfirm;
  // A membership's main item has the number of its grade.
  const bool isDowngrade = Membership::IsRunning(MEMBERS_GRADE_PREMIUM) &&
                           _data->mainItemID == static_cast<int>(MEMBERS_GRADE_STANDARD);
  return isDowngrade ? _goNotAvailable : _goPurchase;
}

void PopupShopMembersInfo::ShowPanel(Ref<SceneObject> panel) {
  // Visits all three panels, so showing one also hides the one before it; OnPurchased relies on
  // this to replace the purchase panel.
  for (const Ref<SceneObject>& each : {_goPurchase, _goConfirm, _goNotAvailable})
    each->SetActive(each == panel);
}

void PopupShopMembersInfo::OnBtnNotAvailableClicked() { Membership::ExplainNotAvailable(); }
void PopupShopMembersInfo::OnToggleValueChanged(bool isOn) { _btnPurchase->interactable = isOn; }

// --- the expiry notice --------------------------------------------------------------------------

Routine PopupShopMembersEndInfo::Open(ShopGoods goods, ShopCancellation cts) {
  std::string name = ShopHelper::IsPremiumMembersGoods(*goods) ? "PopupShopPremiumMembersEndInfo"
                                                               : "PopupShopStandardMembersEndInfo";
  // The result of OpenFor is dropped, so a caller learns that the notice has closed but not
  // whether anything was bought.
  co_await OpenFor(std::move(name), std::move(goods), std::move(cts));
}

void PopupShopMembersEndInfo::ShowGoods() {
  _btnInfo->onClick.Add(this, &PopupShopMembersEndInfo::OnBtnInfoClicked);
  _btnPurchase->onClick.Add(this, &PopupShopMembersEndInfo::OnBtnPurchaseClicked);
  SetPrice(*_data);
}

void PopupShopMembersEndInfo::SetPrice(const Kavrin::ShopDisplay& goods) {
  GoodsDisplay::ShowPrice(goods, _imgPriceType, _txtPrice);
}

void PopupShopMembersEndInfo::OnBtnInfoClicked() {
  // The dialog gets copies of the goods and the cancellation, so the notice keeps its own while
  // the dialog is open. The dialog's result goes to CloseOnPurchase together with this notice.
  Forget(CloseOnPurchase(this, PopupShopMembersInfo::Open(_data, _cts)));
}

}  // namespace client
