#include "app/base/log.h"
#include "app/data/small_datas.h"
#include "app/hub/data.h"
#include "app/hub/managers.h"
#include "app/popups/loading.h"
#include "engine/text/format.h"
#include "features/social/social_popups.h"
#include "net/network_helper.h"
#include "protocol/Kavrin/Lobby/GiftBagCount_Ans.h"
#include "protocol/Kavrin/Lobby/GiftBagCount_Req.h"

namespace client {

Routine InventoryTasks::GiftCountTask() {
  struct Busy {
    Busy() { Managers::Indicator().ShowLoading(true, false, false, true); }
    ~Busy() { Managers::Indicator().HideLoading(); }
  } busy;
  auto answer = co_await NetworkHelper::SendToLobbyServer(Kavrin::Lobby::GiftBagCount_Req());
  if (answer->errorCode != 0)
    DebugLog::KELog(Format("GiftCountTask Error = {0}", answer->errorCode));
  else
    Managers::Data().Gift().GiftCount = answer->count_new;
}

}  // namespace client
