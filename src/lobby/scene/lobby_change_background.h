#pragma once
#include "lobby/scene/lobby_enum.h"

namespace client {

struct LobbyCommandChangeBackground;

// The picture behind the lobby: one per main lobby, which fade into each other.
class LobbyChangeBackground : public Component {
  COMPONENT(LobbyChangeBackground, Component)
 public:
  Ref<Image> _imgSlot, _imgFyxCoin, _imgPokerChip;
  Ref<SceneObject> _goChristmasEventParticle;

 protected:
  void OnCreated() override;

 private:
  void OnChangeBackground(const LobbyCommandChangeBackground& command);
  Ref<Image> ImageOf(LOBBY_BACKGROUND_TYPE type) const;
  LOBBY_BACKGROUND_TYPE _currentType = LOBBY_BACKGROUND_TYPE::NONE;
};

}  // namespace client
