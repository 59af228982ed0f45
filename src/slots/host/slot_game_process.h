#pragma once
#include "app/singleton.h"
#include "slots/host/slot_game_datas.h"

namespace client {

// The open slot machine. Not built yet.
class SlotGameProcess : public MonoSingleton<SlotGameProcess> {
  COMPONENT(SlotGameProcess, MonoSingleton<SlotGameProcess>)
 public:
  SLOT_GID_TYPE enSlotGameType = SLOT_GID_TYPE::TYPE_NONE;

  void SetSlotGameStart(int gameID, int screenType, Kavrin::Lobby::SLOT_DISPLAY_AREA area,
                        int areaIndex, std::string location);
  // At once, or after the spin that is playing.
  void Reservation_ExitRoom();
};

}  // namespace client
