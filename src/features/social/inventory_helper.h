#pragma once
// How gifts and rewards are shown.
#include "app/data/reward_type.h"

namespace Kavrin {
struct GiftBagModel;
}

namespace client {

// The kinds of lottery ticket, each with a scratch card of its own.
enum class ScratchType : int {
  Free,
  FyxcoinSilver,
  FyxcoinGold,
  FyxcoinPlatinum,
  Mistery,
  Gold,
  XMas
};

namespace InventoryHelper {

std::string_view GetGiftIconName(int giftType);  // a sprite of the atlas "VPX_Storagebox"
std::string GetCountRewardType(Kavrin::REWARDTYPE rewardType, int64_t count);
ScratchType GetScratchType(int subCategory);
std::string GetItemName(const Kavrin::GiftBagModel& model);  // empty: not in the catalogue
std::string GetSubCategoryName(int subCategory);
bool IsCardDeck(int subCategory);  // one of the decks that come as gifts

}  // namespace InventoryHelper
}  // namespace client
