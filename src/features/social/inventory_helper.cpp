#include "features/social/inventory_helper.h"

#include "app/screen.h"
#include "features/social/tb_item_info_list.h"
#include "protocol/Kavrin/GIFTTYPE.h"
#include "protocol/Kavrin/GiftBagModel.h"
#include "protocol/Kavrin/Lobby/ITEM_SUB_CATEGORY.h"

namespace client::InventoryHelper {

using Kavrin::Lobby::ITEM_SUB_CATEGORY;

std::string_view GetGiftIconName(int giftType) {
  using enum Kavrin::GIFTTYPE;
  switch (static_cast<Kavrin::GIFTTYPE>(giftType)) {
    case GIFTTYPE_DAILYBONUS: return "Storagebox_Ui_Icon_attendance";
    case GIFTTYPE_MISSION:
    case GIFTTYPE_DAILY_MISSION:
    case GIFTTYPE_MISSION_PASS: return "Storagebox_Ui_Icon_mission";
    case GIFTTYPE_CASINO_RANKING:
    case GIFTTYPE_BLACKJACK_RANKING:
    case GIFTTYPE_RANKING: return "Storagebox_Ui_Icon_ranking";
    case GIFTTYPE_GIFT_MEMBERS:
    case GIFTTYPE_BUY_REWARD:
    case GIFTTYPE_BUY_ITEM: return "Storagebox_Ui_Icon_shop";
    case GIFTTYPE_SENDGIFT: return "Storagebox_Ui_Icon_Social";
    case GIFTTYPE_GIFT_LEVEL:
    case GIFTTYPE_FREE_CHARGE: return "Storagebox_Ui_Icon_levelup";
    case GIFTTYPE_VIDEO_CHARGE: return "Storagebox_Ui_Icon_video";
    case GIFTTYPE_LOTTERY_REWARD: return "Storagebox_Ui_Icon_lottery";
    case GIFTTYPE_XMAS: return "Storagebox_Ui_Icon_xmas";
    default: return "Storagebox_Ui_Icon_system";
  }
}

std::string GetCountRewardType(Kavrin::REWARDTYPE rewardType, int64_t count) {
  using enum Kavrin::REWARDTYPE;
  switch (rewardType) {
    case REWARDTYPE_MONEY: return Utils::Money::GetMoneyMarkString(count, 0);
    case REWARDTYPE_CRYSTAL:
    case REWARDTYPE_CRYSTAL_PURCHASE:
    case REWARDTYPE_ITEM:
    case REWARDTYPE_GOLDEN_TICKET:
      return LocalizeWapper::Format("TEXT_SERVER_UNIT_PIECE", ToText(count, "N0"));
    default: return ToText(count, "N0");
  }
}

ScratchType GetScratchType(int subCategory) {
  constexpr int kFirst = static_cast<int>(ITEM_SUB_CATEGORY::VANTRY_LOTTERY_POKERCHIP_FREE);
  constexpr int kLast = static_cast<int>(ITEM_SUB_CATEGORY::VANTRY_LOTTERY_POKERCHIP_CHRISTMAS);
  if (subCategory < kFirst || subCategory > kLast) return ScratchType::Free;
  return static_cast<ScratchType>(subCategory - kFirst);
}

std::string GetItemName(const Kavrin::GiftBagModel& model) {
  const auto* item = TB_ItemInfoList::Find(static_cast<int>(model.rewardId));
  return item ? GetSubCategoryName(item->SubCategoryID) : "";
}

std::string GetSubCategoryName(int subCategory) {
  return LocalizeWapper::GetString(Format("ITEM_{0}", static_cast<ITEM_SUB_CATEGORY>(subCategory)));
}

bool IsCardDeck(int subCategory) {
  const auto category = static_cast<ITEM_SUB_CATEGORY>(subCategory);
  return category == ITEM_SUB_CATEGORY::BLACK_SKULL_CARD_DECK_SPECIAL ||
         category == ITEM_SUB_CATEGORY::CHRISTMAS_CARD_DECK_EVENT;
}

}  // namespace client::InventoryHelper
