#pragma once
#include "engine/core/component.h"

namespace client {

struct LevelUpCommand;

// Shows a new level and its rewards within a game. Not built yet.
class PopupLevelUp : public Component {
  COMPONENT(PopupLevelUp, Component)
 public:
  void Show(const LevelUpCommand& command);
};

}  // namespace client
