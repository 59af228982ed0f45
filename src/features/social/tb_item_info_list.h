#pragma once
#include "app/data/data_table.h"

namespace client {

// The catalogue of all items.
class TB_ItemInfoList : public BaseDataTable<TB_ItemInfoList> {
  ASSET(TB_ItemInfoList, BaseDataTable<TB_ItemInfoList>)
 public:
  struct TB_ItemInfo {
    RECORD(TB_ItemInfo)
    int ItemID = 0;
    std::string UMCode;
    int MainCategoryID = 0;  // ITEM_MAIN_CATEGORY
    int SubCategoryID = 0;   // ITEM_SUB_CATEGORY; also the number of the item's pictures
    std::string Name, Desc;  // keys
    int StackSize = 0;
    int UseExpirationDate = 0;
    int UseGift = 0;  // 1: friends may be given one
    int GiftTargetItem = 0;
  };
  std::vector<TB_ItemInfo> Datas;

  const auto& Dict() { return dict_.Of(Datas); }  // by item
  // Null where the catalogue has no such item, or is not there yet.
  static const TB_ItemInfo* Find(int itemId);

 private:
  RowsByItem<TB_ItemInfo> dict_;
};

}  // namespace client
