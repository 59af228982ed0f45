#pragma once
#include "app/base/held.h"
#include "protocol/Kavrin/BlackJack/RoomInfo.h"
#include "startup/scene_root.h"

namespace Kavrin::BlackJack {
struct BlackJackReEntryInfo;
}

namespace client {

struct BlackjackData {
  Held<Kavrin::BlackJack::RoomInfo> bljRoomInfo;  // none while the connection is lost
};

// Root of the Blackjack scene. Not built yet.
class BlackjackGameSceneRoot : public SceneRootBase {
  COMPONENT(BlackjackGameSceneRoot, SceneRootBase)
 public:
  BlackjackData Data;

  void ReEntry(const Kavrin::BlackJack::BlackJackReEntryInfo& info);  // back at the open table
  void ShowToast1(std::string message, float x, float y);             // at a local position
};

}  // namespace client
