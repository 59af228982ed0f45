#pragma once
#include "tables/poker/ani_change_card_num.h"

namespace client {

// One seat of a card table. Not built yet.
class PlayerInfoController : public Component {
  COMPONENT(PlayerInfoController, Component)
 public:
  std::vector<Ref<AniChangeCardNum>> BD_ChangeNum;  // by section of the Badugi draw
};

}  // namespace client
