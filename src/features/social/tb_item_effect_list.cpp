#include "features/social/tb_item_effect_list.h"

namespace client {

FIELDS(TB_ItemEffectList::TB_ItemEffect, ItemID, EffectID, Duration, Param1, Param2, Param3,
       Description)
FIELDS(TB_ItemEffectList, Datas)

}  // namespace client
