#pragma once
#include "engine/ui/describable.h"
#include "slots/legacy/themes/vid_ur_oredidi/transition_behaviour.h"

namespace client::legacy {

// Presents the belts of each free spin: reveals them, holds their reels back, and turns the cells
// beyond a wild belt wild as its reel stops. A design that lacks their parts spins without them.
class VidUrOredidiStickyTransition : public VidUrOredidiManager, public Describable {
  COMPONENT(VidUrOredidiStickyTransition, VidUrOredidiManager)
 public:
  VidUrOredidiStickyTransitionInterface transitionInterface;

  void SetStickyBeltInfo(const Grid<int64_t>& stickyBeltInfo) override;
  void SetReelDelaySymbol() override;
  Routine GameTimeStep() override;
  void GameUpdate() override;
  Routine StopReelLine(int stoppedReels) override;
  void ChangeWildSymbol(int lineIndex) override;
  void SetReelResetSymbol() override;
  void SetRestoreEvent() override;
  bool SoundFinder(Ref<SceneObject> design);  // false: it has none
  void Describe(Description& out) override;

 protected:
  void Init() override;

 private:
  using Behaviour = VidUrOredidiTransitionBehaviour;
  using Record = VidUrOredidiStickyTransitionInterface;

  VidUrOredidiTransitionSoundInterface vidUrOredidiTransitionSoundInterface;
  bool isBuilt_ = false;
};

}  // namespace client::legacy
