#pragma once
#include "app/data/data_table.h"

namespace client {

// What an item does, and for how long.
class TB_ItemEffectList : public BaseDataTable<TB_ItemEffectList> {
  ASSET(TB_ItemEffectList, BaseDataTable<TB_ItemEffectList>)
 public:
  struct TB_ItemEffect {
    RECORD(TB_ItemEffect)
    int ItemID = 0;
    int EffectID = 0;
    int64_t Duration = 0;  // seconds; -1: without end
    int64_t Param1 = 0, Param2 = 0, Param3 = 0;
    std::string Description;
  };
  std::vector<TB_ItemEffect> Datas;

  const auto& Dict() { return dict_.Of(Datas); }  // by item
  static bool LastsForEver(int itemID);           // equipment that never runs out

 private:
  RowsByItem<TB_ItemEffect> dict_;
};

}  // namespace client
