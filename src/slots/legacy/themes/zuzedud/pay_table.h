#pragma once
#include "slots/legacy/texts/casino_text.h"

namespace client::legacy {

// Keeps the pay table beside the reels in step with the bet per line.
class ZuzEdudEvent : public Component {
  COMPONENT(ZuzEdudEvent, Component)
 public:
  Ref<SceneObject> PayTable();  // none until the design is there
  void SetPayTable(int64_t betMoney, int selectLine);

 private:
  Ref<SceneObject> payTable_;
  FreeGamePayTableSetting setting_;
};

}  // namespace client::legacy
