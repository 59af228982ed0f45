#pragma once
#include "engine/animation/animator.h"
#include "slots/legacy/records/game_start.h"

namespace client::legacy {

class ReelManager;
class SlotMachineStickyWildEvent;

// Celebrates lines that win on five reels, before the win is counted.
class SlotGameFiveOfKinds : public Component {
  COMPONENT(SlotGameFiveOfKinds, Component)
 public:
  Ref<Animator> effect;  // for machines without a director
  bool IsAnimation = false;
  bool IsFiveOfKinds = false;  // the spin has such a line, and its show is not over

  void OnInit();  // for each result
  Routine OnStartAnimation();
  void OnPlaySymbolAnimation();
  void OnStopSymAnimation();
  void OnShowFiveOfKinds();
  void OnAnimationEnd();

 private:
  Ref<ReelManager> reelManager;
  std::vector<LineScore> lineScoreList;
  Ref<SlotMachineStickyWildEvent> slotMachineStickyWildEvent;
};

}  // namespace client::legacy
