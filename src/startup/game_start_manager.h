#pragma once
#include "engine/core/component.h"

namespace client {

// Stands in a game's scene for the game: brings its login manager, then the game itself out of the
// bundles.
class GameStartManager : public Component {
  COMPONENT(GameStartManager, Component)
 public:
  std::string prefabName;  // of the game's template

  virtual Routine Begin();

 protected:
  void OnCreated() override;
  void OnStarted() override;
  Routine Place(std::string templateName);
};

}  // namespace client
