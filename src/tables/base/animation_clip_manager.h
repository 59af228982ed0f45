#pragma once
#include "engine/component.h"

namespace client {

// Makes the short animations of a card table. Not built yet.
class AnimationClipManager : public Component {
  COMPONENT(AnimationClipManager, Component)
};

}  // namespace client
