/*
 * Fills one row of a gift list and reports clicks on its two buttons to the registered callbacks.
 * SetItemData is the entry: it keeps a copy of the gift, has GetGiftName and SetRewardInfo work
 * out the texts and pictures, and starts a countdown that disables the receive button when it
 * ends. The click handlers pass on the stored copy, so they speak for the gift that was set last.
 */
#include "features/social/storage/popup_inventory_item.h"

#include "app/screen.h"
#include "app/texts/time.h"
#include "app/ui/countdown.h"
#include "features/social/inventory_helper.h"
#include "features/social/tb_item_info_list.h"
#include "protocol/Kavrin/GIFTTYPE.h"
#include "protocol/Kavrin/Lobby/ITEM_SUB_CATEGORY.h"

namespace client {

FIELDS(PopupInventoryItem, _imgGiftIcon, _txtRemainTime, _txtGiftName, _txtRewardCount,
       _imgRewardCurrency, _imgRewardItem, _imgCarddeck, _btnReceive, _btnGift)
METHODS(PopupInventoryItem, OnClick_Receive, OnClick_SendGift)

void PopupInventoryItem::SetItemData(const Kavrin::GiftBagModel& gift, int64_t expireDate) {
  _giftInfo = gift;
  _txtGiftName->text = GetGiftName(gift);
  _imgGiftIcon->sprite = Managers::AssetBundle().GetSprite(
      "VPX_Storagebox", InventoryHelper::GetGiftIconName(gift.giftType));
  SetRewardInfo(gift);
  const auto* item = TB_ItemInfoList::Find(static_cast<int>(gift.rewardId));
  // An id that the item table doesn't hold gives null, which hides the button just as a UseGift
  // other than 1 does.
  _btnGift->object->SetActive(item && item->UseGift == 1);
  // The countdown of the gift shown before may have left the button disabled.
  _btnReceive->interactable = true;
  // Must come before the new start: a countdown still running for the former gift would write its
  // own time into this row and later disable the new gift's button.
  _timeCoroutine.Stop();
  _timeCoroutine = StartRoutine(CountDown(expireDate));
}

Routine PopupInventoryItem::CountDown(int64_t expireDate) {
  co_await CountDownOn(_txtRemainTime, expireDate, [](int64_t left) {
    using namespace Utils::Time;
    return LocalizeWapper::Format(
        "INVENTORY_REMAIN_TIME",
        GetRemainTimeInColon(left, TIME_DAY | TIME_HOUR | TIME_MIN | TIME_SEC));
  });
  _btnReceive->interactable = false;
}

std::string PopupInventoryItem::GetGiftName(const Kavrin::GiftBagModel& gift) {
  using enum Kavrin::GIFTTYPE;
  using LocalizeWapper::GetString;
  const Kavrin::KeyString& key = gift.giftName;
  const std::string name = LocalizeWapper::GetKeyString(key);
  switch (static_cast<Kavrin::GIFTTYPE>(gift.giftType)) {
    case GIFTTYPE_MISSION:
    case GIFTTYPE_DAILY_MISSION: return GetString("INVENTORY_REWARD_NAME_MISSION");
    case GIFTTYPE_GM: return GetString("INVENTORY_REWARD_NAME_GM");
    case GIFTTYPE_GIFT_LEVEL:
      // The level is the first parameter with its "#" taken out, so "#12" is shown as "12".
      // Without parameters there is no level to insert and the localized name is used alone.
      if (key.parameters.empty()) return name;
      return LocalizeWapper::Format("INVENTORY_REWARD_NAME_LEVEL",
                                    text::Replace(key.parameters[0], "#", ""));
    case GIFTTYPE_BUY_REWARD: return LocalizeWapper::Format("INVENTORY_REWARD_NAME_SHOP", name);
    case GIFTTYPE_MISSION_PASS: return GetString("INVENTORY_REWARD_NAME_MISSION_PASS");
    case GIFTTYPE_VIDEO_CHARGE: return GetString("INVENTORY_REWARD_NAME_VIDEO_CHARGE");
    case GIFTTYPE_FREE_CHARGE: return GetString("INVENTORY_REWARD_NAME_FREE_CHARGE");
    case GIFTTYPE_LOTTERY_REWARD:
    case GIFTTYPE_XMAS: return LocalizeWapper::Format("INVENTORY_REWARD_NAME", name);
    case GIFTTYPE_BUY_ITEM: return LocalizeWapper::Format("INVENTORY_REWARD_NAME_BUY_ITEM", name);
    // Gift types not listed above show their own name, and the default text only when the gift
    // carries no key.
    default: return key.key.empty() ? GetString("INVENTORY_REWARD_NAME_DEFAULT") : name;
  }
}

void PopupInventoryItem::SetRewardInfo(const Kavrin::GiftBagModel& gift) {
  using enum Kavrin::REWARDTYPE;
  AssetBundleManager& assets = Managers::AssetBundle();
  const Kavrin::REWARDTYPE type = gift.rewardType;
  const bool isCurrency = InventoryHelper::IsCurrencyRewardType(type);
  _imgRewardCurrency->object->SetActive(isCurrency);
  _imgRewardItem->object->SetActive(!isCurrency);
  // Both pictures start visible for anything but a currency; the branches below then switch off
  // the one that doesn't apply.
  _imgCarddeck->object->SetActive(!isCurrency);
  // Rows are used again: an unknown reward must not show the former gift's picture and amount.
  _imgRewardItem->sprite = _imgCarddeck->sprite = nullptr;
  _txtRewardCount->text.clear();

  const auto* item = TB_ItemInfoList::Find(static_cast<int>(gift.rewardId));
  if (isCurrency) {
    // For currencies the sprite number is the reward type itself, except for purchased crystals,
    // which take the number of the crystal sub category.
    _imgRewardCurrency->sprite = assets.GetSprite(
        "VPX_Item_S", type == REWARDTYPE_CRYSTAL_PURCHASE
                          ? Format("Item_S_{0}", Kavrin::Lobby::ITEM_SUB_CATEGORY::CRYSTAL)
                          : Format("Item_S_{0}", static_cast<int>(type)));
  } else if (item && type == REWARDTYPE_ITEM) {
    const bool isDeck = InventoryHelper::IsCardDeck(item->SubCategoryID);
    (isDeck ? _imgRewardItem : _imgCarddeck)->object->SetActive(false);
    (isDeck ? _imgCarddeck : _imgRewardItem)->sprite =
        assets.GetSprite("VPX_Item_S", Format("Item_S_{0}", item->SubCategoryID));
  } else if (item && type == REWARDTYPE_GOLDEN_TICKET) {
    _imgRewardItem->sprite =
        assets.GetSprite("VPX_Item_S130", Format("Item_S130_{0}", item->SubCategoryID));
    // When the bundle has no such sprite the image is hidden, so no blank picture stays in the
    // row.
    _imgRewardItem->object->SetActive(_imgRewardItem->sprite != nullptr);
    _imgCarddeck->object->SetActive(false);
  } else {
    // Leaves the amount empty, as cleared above, for a reward that can't be identified.
    return;
  }
  _txtRewardCount->text = InventoryHelper::GetCountRewardType(type, gift.reward);
}

void PopupInventoryItem::OnClick_Receive() {
  SoundHelper::ClickNormalButton();
  if (_rewardEvent) _rewardEvent(_giftInfo);
}

void PopupInventoryItem::OnClick_SendGift() {
  SoundHelper::ClickNormalButton();
  if (_sendGiftEvent) _sendGiftEvent(_giftInfo);
}

}  // namespace client
