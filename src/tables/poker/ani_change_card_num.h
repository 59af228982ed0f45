#pragma once
#include "app/ui/sprite_setter.h"

namespace client {

class BadugiGameController;

// How many cards a seat has changed in one draw of Badugi. It is hidden until the seat has drawn.
class AniChangeCardNum : public Component {
  COMPONENT(AniChangeCardNum, Component)
 public:
  Ref<SpriteSetter> Num, NumAdd;

  void SetData(int index);
};

// Flies to a seat of the Badugi table, then hands the number of changed cards to the room.
class BDChangeNumAnimationController : public Component {
  COMPONENT(BDChangeNumAnimationController, Component)
 public:
  float RefreshChangeTime = 0.3f;
  int TR_SeatNum = -1;
  int Type = -1;  // the section of the draw
  int ChangeCount = -1;
  Ref<BadugiGameController> ParentController;

  void SettingChangeAnimation(int seat, int type, int count, Ref<BadugiGameController> parent);
  void RefreshChangeNum();
};

}  // namespace client
