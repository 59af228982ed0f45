#pragma once
#include "engine/ui/describable.h"
#include "slots/legacy/themes/vid_ur_oredidi/belt_camera.h"

namespace client::legacy {

struct VidUrOredidiTransitionSoundInterface {
  Ref<AudioSource> freeGameWildBeltSource;

  void WildBeltSoundPlay() const;
  void WildBeltSoundStop() const;
};

// Presents the belts of each free spin: reveals them, holds their reels back, and turns the cells
// beyond a wild belt wild as its reel stops. What it builds for the first spin serves all others.
class VidUrOredidiStickyTransition : public VidUrOredidiManager, public Describable {
  COMPONENT(VidUrOredidiStickyTransition, VidUrOredidiManager)
 public:
  static constexpr int wildInfo = 1, feverInfo = 2;  // in a result, by reel and place
  static constexpr float transitionReelRotateAddTime = 3;

  // What it keeps for one reel.
  struct Line {
    VidUrOredidiTransitionStickybelt belts;
    VidUrOredidiTransitionCamera feverCamera, wildCamera;
  };

  const std::vector<Line>& Lines() const { return lines_; }

  void SetStickyBeltInfo(const Grid<int64_t>& stickyBeltInfo) override;
  void SetReelDelaySymbol() override { ReelDelay(transitionReelRotateAddTime, false); }
  Routine GameTimeStep() override;
  void GameUpdate() override;
  Routine StopReelLine(int stoppedReels) override;
  void ChangeWildSymbol(int lineIndex) override;
  void SetReelResetSymbol() override;
  void SetRestoreEvent() override;
  Routine ReelDelayTime(int lineIndex);  // a short wait, where that reel has an animated belt
  void Describe(Description& out) override;

  // Whether that place is the first with the value, in the direction of travel.
  static bool GetFindFirstBelt(std::span<const int64_t> row, int value, ReelDirection direction,
                               int place);
  static bool GetStateBeltAnimation(ReelDirection direction, int place);

 protected:
  void Init() override;

 private:
  int LineCount() const { return static_cast<int>(lines_.size()); }
  bool HasAnimatedBelt(int lineIndex) const;
  void SetBeltInfo(int lineIndex, std::span<const int64_t> row);
  void ReelDelay(float addTime, bool isAddSpeed);
  void ReelDelayLine(int lineIndex, float addTime, bool isAddSpeed);
  void StopLine(int stoppedReels);

  std::vector<Line> lines_;
  Ref<SceneObject> wildBelt, multipleBelt;  // the originals
  Ref<Animator> createLinePointEffect;
  VidUrOredidiTransitionSoundInterface sound_;
};

}  // namespace client::legacy
