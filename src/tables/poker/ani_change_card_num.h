#pragma once
#include "app/ui/sprite_setter.h"

namespace client {

// How many cards a seat has changed in one draw of Badugi. It is hidden until the seat has drawn.
class AniChangeCardNum : public Component {
  COMPONENT(AniChangeCardNum, Component)
 public:
  Ref<SpriteSetter> Num, NumAdd;

  void SetData(int index);
};

}  // namespace client
