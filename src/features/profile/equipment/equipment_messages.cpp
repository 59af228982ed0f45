// What the lobby server says of the things that the player wears.
#include "app/data/small_datas.h"
#include "app/screen.h"
#include "features/profile/avatar_commands.h"
#include "lobby/flows/on_lobby.h"
#include "protocol/Kavrin/Lobby/ChangeEquipItem_Ntf.h"

namespace client {

using namespace Kavrin::Lobby;

// Something has run out. The lobby tells the player later.
ON_LOBBY_AFTER_LOGIN(ChangeEquipItem_Ntf) {
  Managers::Data().ChangeEquipItemDatas().ChangeEquip = m;
  MyInfo& me = MyInfo::Instance();
  // Of each kind the first entry counts.
  auto find = [&](ITEM_MAIN_CATEGORY kind) {
    return std::ranges::find(m->changeEquipItemList, kind, &ChangeEquipItem::itemMainCategory);
  };
  const auto none = m->changeEquipItemList.end();
  if (auto deck = find(ITEM_MAIN_CATEGORY::CARD_DECK); deck != none)
    me.userInfo_client.curCardDeckItemGroupCode = deck->itemID;
  if (auto avatar = find(ITEM_MAIN_CATEGORY::AVATAR); avatar != none) {
    me.userInfo_client.curAvatarItemGroupCode = avatar->itemID;
    Managers::Command().InvokeCommand(AvatarUpdateCommand());
  }
  me.ItemBag = m->itemBag;
  me.PeriodicItemBag = m->periodicItemBag;
}

}  // namespace client
