/*
 * Tells from the item effect table whether an item is equipment without an end; a missing table,
 * an unknown item, another effect or a finite duration all give false.
 */
#include "features/social/tb_item_effect_list.h"

#include "protocol/Kavrin/Lobby/ITEM_EFFECT_INFO.h"

namespace client {

FIELDS(TB_ItemEffectList::TB_ItemEffect, ItemID, EffectID, Duration, Param1, Param2, Param3,
       Description)
FIELDS(TB_ItemEffectList, Datas)

bool TB_ItemEffectList::LastsForEver(int itemID) {
  Ref<TB_ItemEffectList> table = Get();
  if (!table) return false;
  auto effect = table->Dict().find(itemID);
  return effect != table->Dict().end() &&
         effect->second.EffectID == static_cast<int>(Kavrin::Lobby::ITEM_EFFECT_INFO::EQUIPMENT) &&
         effect->second.Duration == -1;
}

}  // namespace client
