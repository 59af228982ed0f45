// What the lobby server says of the things that the player wears.
#include "app/data/small_datas.h"
#include "app/screen.h"
#include "features/profile/avatar_commands.h"
#include "lobby/flows/on_lobby.h"
#include "protocol/Kavrin/Lobby/ChangeEquipItem_Ntf.h"

namespace client {

using namespace Kavrin::Lobby;

// Something has run out. The lobby tells the player later.
ON_LOBBY(ChangeEquipItem_Ntf) {
  MyInfo& me = MyInfo::Instance();
  for (const ChangeEquipItem& item : m->changeEquipItemList) {
    if (item.itemMainCategory == ITEM_MAIN_CATEGORY::AVATAR) {
      me.userInfo_client.curAvatarItemGroupCode = item.itemID;
      Managers::Command().InvokeCommand(AvatarUpdateCommand());
    } else if (item.itemMainCategory == ITEM_MAIN_CATEGORY::CARD_DECK) {
      me.userInfo_client.curCardDeckItemGroupCode = item.itemID;
    }
  }
  me.ItemBag = m->itemBag;
  me.PeriodicItemBag = m->periodicItemBag;
  Managers::Data().ChangeEquipItemDatas().ChangeEquip = m;
}

}  // namespace client
