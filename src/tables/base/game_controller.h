#pragma once
#include "startup/scene_root.h"

namespace Kavrin {
struct PokerReEnterRoomInfo;
}

namespace client {

// Base of the card tables' scene roots. Not built yet.
class GameController : public SceneRootBase {
  COMPONENT(GameController, SceneRootBase)
 public:
  void ReEntry(const Kavrin::PokerReEnterRoomInfo& info);  // back at the table that is open

  std::vector<Ref<SceneObject>> PlayerObj;  // the seats, from the player's own

  virtual void ShowAllActivePlayers() {}  // redraws all seats
  // At the top of the table, for so many seconds.
  virtual void ShowTopNotice(std::string /*text*/, float /*seconds*/) {}
};

}  // namespace client
