/*
 * Finds an item's row by its id. The pointer leads into the table's own dictionary, so the caller
 * must neither free it nor keep it beyond the table's rows.
 */
#include "features/social/tb_item_info_list.h"

namespace client {

FIELDS(TB_ItemInfoList::TB_ItemInfo, ItemID, UMCode, MainCategoryID, SubCategoryID, Name, Desc,
       StackSize, UseExpirationDate, UseGift, GiftTargetItem)
FIELDS(TB_ItemInfoList, Datas)

const TB_ItemInfoList::TB_ItemInfo* TB_ItemInfoList::Find(int itemId) {
  Ref<TB_ItemInfoList> table = Get();
  if (!table) return nullptr;
  auto found = table->Dict().find(itemId);
  return found == table->Dict().end() ? nullptr : &found->second;
}

}  // namespace client
