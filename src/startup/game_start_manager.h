#pragma once

namespace client {

// Placed in a game's scene: creates the scene's login manager, then the game from its bundles.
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
