#pragma once
// What other screens open of friends, gifts and the storage box.
#include "engine/core/task.h"

namespace Kavrin {
struct InvitationCard;
}

namespace client {

class PopupInventory {
 public:
  static void Open();
};
class Popup_Friends_Alarm {
 public:
  // An invitation to a friend's table; ends when its popup has closed, at once where nobody
  // invites.
  static Routine Open(Kavrin::InvitationCard invitation);
};

namespace InventoryTasks {
Routine GiftCountTask();  // asks how many gifts wait: GiftDatas::GiftCount
}

}  // namespace client
