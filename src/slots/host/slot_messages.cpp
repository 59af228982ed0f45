// What the lobby server says of slot machines.
#include "app/base/event.h"
#include "app/screen.h"
#include "lobby/flows/on_lobby.h"
#include "protocol/Kavrin/Lobby/Slot_GuideReward_Ans.h"
#include "protocol/Kavrin/Lobby/Slot_Jackpot_List_Ans.h"
#include "slots/host/slot_game_datas.h"

namespace client {

using namespace Kavrin::Lobby;

// An error changes nothing and shows no popup. The coins are stored before the event goes out, so
// that listeners find the new balance.
ON_LOBBY(Slot_GuideReward_Ans) {
  if (m->errorCode != 0) return;
  MyInfo::Instance().SetCoin(m->userGoodsInfo.coin);
  Managers::Event().DispatchEvent(EventName::LOBBY_UPDATE_UI_TOP_MENU_GOODS);
  Managers::Popup().ShowAlramPopup(LocalizeWapper::GetString("TEXT_SLOT_GUIDEREWARD_ANS"));
}

ON_LOBBY(Slot_Jackpot_List_Ans) {
  if (m->errorCode != 0) return;
  // Stored before the event here too, since the event itself carries no amounts.
  Managers::Data().SlotGame().SetSlotGameJackpotListInfo(m->jackpotList);
  Managers::Event().DispatchEvent(EventName::LOBBY_UPDATE_SLOT_JACKPOT_MONEY);
}

}  // namespace client
