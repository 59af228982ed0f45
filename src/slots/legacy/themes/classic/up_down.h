#pragma once
#include "slots/legacy/reels/reel_strips.h"

namespace client::legacy {

class SlotGameController;

// Bars that pull their reel when they stop on their own side of the line.
enum class JazzTime { BAR_3_UP = 6, BAR_2_UP, BAR_1_UP, BAR_3_DOWN, BAR_2_DOWN, BAR_1_DOWN };
// A symbol that pulls from either side.
enum class BlackAndWhite { TWO_DIRECTION };

// Once all reels have stopped, those with a pulling symbol beside the line move by one cell.
class ClassicUpDownReelManager : public Component {
  COMPONENT(ClassicUpDownReelManager, Component)
 public:
  using Reels = std::vector<Ref<ReelStripsSprite>>;
  using Pull = std::optional<ReelStripsSprite::ReelDirection>;

  float upDownDelay = 0.5f;  // before each move

  void InitClassicUpDownReelManager(Ref<SlotGameController> hub, const Reels& reels);
  Routine ReelUpAndDownEvent_OneDirection(Reels reels) { return Pass(reels, PullOfBars); }
  Routine ReelUpAndDownEvent_TwoDirection(Reels reels) { return Pass(reels, PullOfEitherSide); }
  void PlaySymbolAnimationHide(int reelIndex, bool hide);  // all but the symbol that will count

  int GetSymbolIndexUp(int reelIndex) const { return Beside(Reel(reelIndex), 1); }
  int GetSymbolIndexDown(int reelIndex) const { return Beside(Reel(reelIndex), -1); }
  Pull GetReelStripEquals_JazzTime(int reelIndex) const { return PullOfBars(Reel(reelIndex)); }
  Pull GetReelStripEquals_BlackAndWhite(int reelIndex) const {
    return PullOfEitherSide(Reel(reelIndex));
  }
  int GetBaseLine(int reelIndex) const { return Reel(reelIndex).BaseLine(); }
  void PlayUpDownSound(bool isOn);
  void ResetUpDownSymbolSound() { upDownSymbolSound = 0; }

 private:
  static int Beside(ReelStripsSprite& reel, int offset);
  static Pull PullOfBars(ReelStripsSprite& reel);
  static Pull PullOfEitherSide(ReelStripsSprite& reel);
  ReelStripsSprite& Reel(int index) const { return *reelStripsList.at(index); }
  Routine Pass(Reels reels, Pull (*pullOf)(ReelStripsSprite&));

  Ref<SlotGameController> controller;
  Reels reelStripsList;
  int upDownSymbolSound = 0;  // moves so far
};

}  // namespace client::legacy
