#pragma once
#include <unordered_map>

#include "app/data_table.h"

namespace client {

// What an item does, and for how long.
class TB_ItemEffectList : public BaseDataTable<TB_ItemEffectList> {
  ASSET(TB_ItemEffectList, BaseDataTable<TB_ItemEffectList>)
 public:
  struct TB_ItemEffect {
    RECORD(TB_ItemEffect)
    int ItemID = 0;
    int EffectID = 0;
    int64_t Duration = 0;  // -1: without end
  };
  std::vector<TB_ItemEffect> Datas;

  const std::unordered_map<int, TB_ItemEffect>& Dict();  // by item

 private:
  std::unordered_map<int, TB_ItemEffect> dict_;
};

}  // namespace client
