/*
 * Fills the two dialogs that show a received item or currency. Each Open packs its arguments into
 * a param and returns the routine of ShowUntilGone; OnCreatePopup then reads the param back and
 * sets the picture and texts. The item dialog looks its item up in a table by id, while the
 * currency dialog shows just what it was given.
 */
#include "features/social/reward_popups.h"

#include "app/popups/dialogs.h"
#include "app/screen.h"
#include "features/social/inventory_helper.h"
#include "features/social/tb_item_info_list.h"
#include "protocol/Kavrin/Lobby/ITEM_SUB_CATEGORY.h"

namespace client {

FIELDS(PopupItemGet, _imgReward, _txtItemName, _txtItemDesc)
FIELDS(PopupCurrencyGet, _txtTitle, _imgReward, _txtReward)

namespace {

std::string DescribeReceivedItem(int subCategory) {
  using Kavrin::Lobby::ITEM_SUB_CATEGORY;
  using LocalizeWapper::GetString;
  // Card decks are recognised by a helper and not by a single value, so they are handled ahead of
  // the switch.
  if (InventoryHelper::IsCardDeck(subCategory))
    return GetString("INVENTORY_ITEM_CARDDECK_GET_DESC");
  switch (static_cast<ITEM_SUB_CATEGORY>(subCategory)) {
    // Both kinds of mission change share one text, into which the name of the mission tab is put.
    case ITEM_SUB_CATEGORY::FYXCOIN_MISSION_CHANGE:
      return LocalizeWapper::Format("INVENTORY_MISSION_REFRESH_GET_DESC",
                                    GetString("MISSION_TAB_FYXCOIN"));
    case ITEM_SUB_CATEGORY::POKERCHIP_MISSION_CHANGE:
      return LocalizeWapper::Format("INVENTORY_MISSION_REFRESH_GET_DESC",
                                    GetString("MISSION_TAB_POKERCHIP"));
    case ITEM_SUB_CATEGORY::NICKNAME_CHANGE: return GetString("INVENTORY_NICKNAME_GET_DESC");
    // Other sub-categories get an empty description.
    default: return {};
  }
}

}  // namespace

Routine PopupItemGet::Open(int itemID, std::string itemNameKey) {
  auto param = std::make_shared<PopupItemGetParam>();
  param->ItemID = itemID;
  // The marks are taken out so that the key can be looked up: "#DECK_A" becomes "DECK_A".
  param->ItemNameKey = text::Replace(itemNameKey, "#", "");
  return Dialogs::ShowUntilGone<PopupItemGet>(param);
}

void PopupItemGet::OnCreatePopup(std::shared_ptr<Popup_Param> param) {
  Base::OnCreatePopup(std::move(param));
  // The argument has been moved into the base call, so the param must be read back from the popup.
  const auto given = GetPopupParam<PopupItemGetParam>();
  const auto* item = given ? TB_ItemInfoList::Find(given->ItemID) : nullptr;
  // For an unknown id the dialog still opens, with its picture and texts left as they were.
  if (!item) return;
  const int category = item->SubCategoryID;
  // The picture goes by sub-category and not by item: sub-category 7 uses "Item_L260_7", whatever
  // the item's id.
  _imgReward->sprite =
      Managers::AssetBundle().GetSprite("VPX_Item_L260", Format("Item_L260_{0}", category));
  _txtItemName->text = InventoryHelper::IsCardDeck(category)
                           ? LocalizeWapper::GetString(given->ItemNameKey)
                           : InventoryHelper::GetSubCategoryName(category);
  _txtItemDesc->text = DescribeReceivedItem(category);
}

Routine PopupCurrencyGet::Open(std::string title, Kavrin::REWARDTYPE rewardType,
                               int64_t rewardCount) {
  auto param = std::make_shared<PopupCurrencyGetParam>();
  param->Title = std::move(title);
  param->RewardType = rewardType;
  param->RewardCount = rewardCount;
  return Dialogs::ShowUntilGone<PopupCurrencyGet>(param);
}

void PopupCurrencyGet::OnCreatePopup(std::shared_ptr<Popup_Param> param) {
  Base::OnCreatePopup(std::move(param));
  const auto given = GetPopupParam<PopupCurrencyGetParam>();
  if (!given) return;
  _txtTitle->text = given->Title;
  // The cast puts the number of the reward type into the sprite's name: type 3 gives "Item_M_3".
  _imgReward->sprite = Managers::AssetBundle().GetSprite(
      "VPX_Item_M", Format("Item_M_{0}", static_cast<int>(given->RewardType)));
  _txtReward->text = Utils::Money::GetMoneyMarkString(given->RewardCount, 0);
}

}  // namespace client
