/*
 * Drives the popups that offer special goods to the player, one after another if the opener
 * wishes. OpenOffer passes the goods id and the opener's cancellation along; OnStarted turns the
 * id into a list of offers, starts the countdown and lets the subclass's ShowOffer fill the face.
 * ShowOffer ties buttons to goods through SellAt, and a click opens the purchase popup that
 * OpenGoodsPopup chooses. The monthly package differs: it loads its face from a bundle and leads
 * on to the shop.
 */
#include "features/shop/offers/shop_offers.h"

#include "app/popups/dialogs.h"
#include "app/screen.h"
#include "features/shop/goods/popup_goods_info.h"
#include "features/shop/goods_display.h"
#include "features/shop/popup_shop.h"
#include "features/shop/shop_datas.h"

namespace client {

using Kavrin::SpecialShopGoodsType;
using enum SpecialShopGoodsType;

FIELDS(PopupShopOfferBase, _txtRemainTime)
METHODS(PopupShopOfferBase, RefreshRemainTime)
FIELDS(PopupShopSingleOffer, _btnGoods, _imgPriceType, _txtPrice)
FIELDS(PopupShopListOffer, _btnGoods, _goPurchaseComplete)
FIELDS(PopupShopOfferLifeFirst)
FIELDS(PopupShopCardRankOffer)
FIELDS(PopupShopOfferCardRankGold)
FIELDS(PopupShopOfferCardRankSilver)
FIELDS(PopupShopOfferStarter)
FIELDS(PopupShopOfferWelcomeBack)
FIELDS(PopupShopOfferLimitedTime)
FIELDS(PopupShopOfferLevelUp)
FIELDS(PopupShopOfferAllinChance)
FIELDS(PopupShopOfferMonthly)
FIELDS(PopupShopOfferMonthlyItem, purchaseButton, closeButton)

namespace {

// Those on display, the most expensive first.
std::vector<ShopGoods> SpecialGoodsOf(int subCategory) {
  std::vector<ShopGoods> found;
  for (const ShopGoods& goods : Managers::Data().Shop().GoodsList())
    if (goods->mainCategory == 0 && goods->subCategory == subCategory &&
        ShopHelper::IsOnDisplay(*goods))
      found.push_back(goods);
  // Goods of equal price keep the catalogue's order, so the choice of the first one is stable:
  // prices 900, 3300, 900 become 3300, 900, 900.
  std::ranges::stable_sort(found, std::greater(),
                           [](const ShopGoods& goods) { return goods->price; });
  return found;
}

}  // namespace

Routine PopupShopOfferBase::OpenOffer(std::string name, int goodsId, ShopCancellation cts) {
  auto param = std::make_shared<PopupShopOfferParam>();
  param->goodsId = goodsId;
  param->cts = std::move(cts);
  return Dialogs::ShowUntilGone(std::move(name), param, POPUP_DEPTH::STAGE_00);
}

void PopupShopOfferBase::OnStarted() {
  param_ = GetPopupParam<PopupShopOfferParam>();
  if (!param_) return;
  const auto& catalogue = Managers::Data().Shop().GoodsDict();
  // An id that is not in the catalogue leaves OfferDatas empty. ShowOffer still runs, so each
  // subclass has to cope with that.
  if (auto opening = catalogue.find(param_->goodsId); opening != catalogue.end())
    OfferDatas = OffersFor(opening->second);
  InvokeRepeating("RefreshRemainTime", 1, 1);
  // The repeating call first comes after a second; this one fills the label at once.
  RefreshRemainTime();
  ShowOffer();
}

// Sold-out goods are dropped here, so the first entry can still be bought. The card rank offers
// override this to sell exactly the goods they were opened for.
std::vector<ShopGoods> PopupShopOfferBase::OffersFor(const ShopGoods& opening) const {
  std::vector<ShopGoods> onSale = SpecialGoodsOf(opening->subCategory);
  std::erase_if(onSale, [](const ShopGoods& goods) { return ShopHelper::IsSoldOut(*goods); });
  return onSale;
}

void PopupShopOfferBase::RefreshRemainTime() {
  // The first and most expensive offer stands for the whole popup's countdown.
  if (!OfferDatas.empty() && object->IsActive()) SetRemainTime(OfferDatas.front());
}

void PopupShopOfferBase::SetRemainTime(const ShopGoods& goods) {
  if (!goods || !_txtRemainTime) return;
  const TimeSpan remaining = ShopHelper::TimeUntil(goods->displayEndDate);
  // The label disappears when the time is up, at exactly zero too, instead of showing a negative
  // rest.
  _txtRemainTime->object->SetActive(remaining > TimeSpan());
  if (remaining > TimeSpan()) _txtRemainTime->text = GoodsDisplay::RemainText(remaining);
}

void PopupShopOfferBase::OnBtnGoods(ShopGoods goods) {
  Forget(CloseOnPurchase(this, OpenGoodsPopup(std::move(goods))));
}

// Virtual so that a kind can bring its own purchase popup, as the starter offer does. The buttons
// are wired in ShowOffer, which OnStarted reaches only with a parameter, so param_ is not tested
// here.
Task<bool> PopupShopOfferBase::OpenGoodsPopup(ShopGoods goods) {
  return PopupShopItemInfoForCoupon::Open(std::move(goods), param_->cts);
}

void PopupShopOfferBase::SellAt(Ref<Button> button, ShopGoods goods) {
  // The handler copies the goods, because the next line moves the parameter into sold_, which
  // Describe reads for its hints.
  button->onClick.Add(this, [this, goods] { OnBtnGoods(goods); });
  sold_.emplace_back(std::move(button), std::move(goods));
}

// A picture shows what a package holds.
void PopupShopOfferBase::Describe(Description& out) {
  for (const auto& [button, goods] : sold_) out.Hint(button, GoodsDisplay::ContentsInWords(*goods));
}

void PopupShopSingleOffer::ShowOffer() {
  if (OfferDatas.empty()) return;
  GoodsDisplay::ShowPrice(*OfferDatas.front(), _imgPriceType, _txtPrice);
  SellAt(_btnGoods, OfferDatas.front());
}

void PopupShopListOffer::ShowOffer() {
  // Asks by kind again instead of using OfferDatas, which lacks the sold-out goods that are to be
  // shown here with their mark.
  const std::vector<ShopGoods> shown = SpecialGoodsOf(static_cast<int>(Kind()));
  // The shorter list decides: with five goods and three buttons, the three most expensive are
  // shown.
  for (size_t i = 0; i < std::min(shown.size(), _btnGoods.size()); ++i) {
    SellAt(_btnGoods[i], shown[i]);
    // A template without marks leaves its buttons as they are.
    if (i >= _goPurchaseComplete.size()) continue;
    const bool isSoldOut = ShopHelper::IsSoldOut(*shown[i]);
    _btnGoods[i]->interactable = !isSoldOut;
    _goPurchaseComplete[i]->SetActive(isSoldOut);
  }
}

// The number of each kind is matched against the goods' subCategory.
SpecialShopGoodsType PopupShopOfferStarter::Kind() const { return SPECIAL_STARTER; }
SpecialShopGoodsType PopupShopOfferWelcomeBack::Kind() const { return SPECIAL_WECOME; }
SpecialShopGoodsType PopupShopOfferLimitedTime::Kind() const { return SPECIAL_LIMITED; }
SpecialShopGoodsType PopupShopOfferLevelUp::Kind() const { return SPECIAL_LEVELUP; }
SpecialShopGoodsType PopupShopOfferAllinChance::Kind() const { return SPECIAL_ALLIN; }

Task<bool> PopupShopOfferStarter::OpenGoodsPopup(ShopGoods goods) {
  return PopupShopItemInfoForStarter::Open(std::move(goods), param_->cts);
}

// --- the monthly package ------------------------------------------------------------------------

void PopupShopOfferMonthlyItem::Initialize(std::function<void()> purchase,
                                           std::function<void()> close) {
  AddPurchaseButtonEvent(std::move(purchase));
  AddCloseButtonEvent(std::move(close));
}
void PopupShopOfferMonthlyItem::AddPurchaseButtonEvent(std::function<void()> action) {
  purchaseButton->onClick.Add(this, std::move(action));
}
void PopupShopOfferMonthlyItem::AddCloseButtonEvent(std::function<void()> action) {
  closeButton->onClick.Add(this, std::move(action));
}

void PopupShopOfferMonthly::CreateMonthlyOfferItem() {
  // Each month's package has its own asset, named by the goods id: id 7001 loads
  // "PopupShopOfferMonthlyItem_7001".
  auto item = Managers::AssetBundle().InstantiateFromBundle<PopupShopOfferMonthlyItem>(
      Format("{0}{1}", PopupShopOfferMonthlyItem::ItemName, param_->goodsId), Anim->object);
  if (item) return item->Initialize([this] { OnBtnPurchaseClicked(); }, [this] { OnClickClose(); });
  DebugLog::KELog("Can not find a Monthly offer item");
  // A popup without its face would have no close button, so it closes itself, which also lets the
  // waiting opener go on.
  OnClickClose();
}

void PopupShopOfferMonthly::OnBtnPurchaseClicked() {
  // Cancelled before closing: the opener waits for this popup to close and should find its
  // sequence already cancelled then, not bring up another offer over the shop.
  if (param_->cts) param_->cts->Cancel();
  OnClickClose();
  PopupShop::Open(Kavrin::ShopGroupCode::SHOPGROUP_SPECIAL);
}

}  // namespace client
