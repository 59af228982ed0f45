/*
 * Shows what a starter package gave once it is bought. Open waits until the dialog has closed, and
 * ShowGoods fills it from the reward list: both money lines are hidden first and come back only
 * for rewards that are found, while an avatar sets its picture and text.
 */
#include "features/shop/goods/popup_starter_complete.h"

#include "app/screen.h"
#include "features/shop/goods_display.h"

namespace client {

using LocalizeWapper::GetString;

FIELDS(PopupShopItemInfoForStarterComplete, _txtTitle, _imgAvatar, _txtAvatar, _goFyxcoin,
       _goCrystal, _txtFyxcoin, _txtCrystal)

namespace {

// A duration of -1 means without limit and 0 means at once; other values are seconds, shown as
// whole days.
std::string AmountAndPeriod(const ItemEffect& effect) {
  std::string period = effect.Duration == -1 ? GetString("SHOP_UI_UNLIMITED")
                       : effect.Duration == 0
                           ? GetString("SHOP_UI_IMMEDIATELY_GET")
                           : LocalizeWapper::Format("SHOP_UI_DAILY_GET_FORMAT",
                                                    GoodsDisplay::WholeDays(effect.Duration));
  return Format("{0} <color=#5f5d91>{1}</color>", GoodsDisplay::MoneyText(effect.Param1), period);
}

}  // namespace

Routine PopupShopItemInfoForStarterComplete::Open(ShopGoods goods) {
  // The result of OpenFor is dropped, so callers learn only that the dialog has ended.
  co_await OpenFor(PopupName, std::move(goods), nullptr);
}

void PopupShopItemInfoForStarterComplete::ShowGoods() {
  using enum Kavrin::Lobby::ITEM_EFFECT_INFO;
  _txtTitle->text =
      LocalizeWapper::Format("SHOP_UI_REWARD_TITLE_FORMAT", GetString(_data->goodsNameCode));
  SetShown(_goFyxcoin, false);
  SetShown(_goCrystal, false);
  for (const GoodsReward& reward : GoodsDisplay::RewardsOf(*_data)) {
    if (reward.Gives(GIVE_FYXCOIN) || reward.Gives(GIVE_FYXCOIN_DAILY)) {
      // One-time and daily coins share this line, so the later reward in the list replaces the
      // earlier. Gives has already ruled out a null effect.
      _txtFyxcoin->text = AmountAndPeriod(*reward.effect);
      SetShown(_goFyxcoin, true);
    } else if (reward.Gives(GIVE_CRYSTAL)) {
      _txtCrystal->text = AmountAndPeriod(*reward.effect);
      SetShown(_goCrystal, true);
    } else if (reward.Is(Kavrin::Lobby::ITEM_MAIN_CATEGORY::AVATAR)) {
      _imgAvatar->sprite = Managers::AssetBundle().GetSprite(
          "VPX_Avatar_Square_M", Format("Avatar_Square_M_{0}", reward.item.SubCategoryID));
      // PeriodText accepts a null effect and returns an empty text, in which case no trailing
      // space is added.
      const std::string period = GoodsDisplay::PeriodText(reward.effect);
      _txtAvatar->text = GetString("SHOP_UI_AVATAR") + (period.empty() ? "" : " " + period);
    }
  }
}

}  // namespace client
