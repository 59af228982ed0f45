#pragma once
#include "engine/animation/tween.h"
#include "slots/framework/machine/slot_machine.h"

namespace slots::s1004 {

// Scatters become sticky wilds for the free spins. Each conversion sends a shock wave through the
// other symbols.
class SlotMachine1004 : public SlotMachine {
  COMPONENT(SlotMachine1004, SlotMachine)
 public:
  Ref<ReelEffect> reelEffect;
  std::string wild1ID;   // what the scatters become that start the free spins
  std::string wild2ID;   // what later ones become; the server sends them by this id
  std::string sctterID;  // what the reels show in its place
  std::vector<std::string> otherSymbolIDs;  // fill the cells under sticky wilds
  float stickyDelay = 0.3f, stickyDuration = 2.5f;

  // The ratios are per unit of a symbol's distance from the converted cell.
  float swStartDelay = 1.8f;
  float swDelayRatio = 0.015f, swKnockbackDistanceRatio = 0.1f;
  float swStartDurationRatio = 0.05f, swEndDurationRatio = 0.1f;
  Ease swStartEase = Ease::Linear, swEndEase = Ease::OutQuint;
  Ref<SoundPlayer> shurikenSfxPlayer1, shurikenSfxPlayer2;

  Routine EnterState() override;
  Routine SpinStartState() override;
  Routine ResultStartState() override;
  Routine FreespinStartState() override;
  Routine FreespinEndState() override;
  void StopSpin(const SpinData& spinData) override;

 private:
  void ModifySpinDataForFreeSpins(SpinData& spinData) const;
  std::vector<SymbolPosition> GetScatterPos() const;
  Routine ConvertScatters(Ref<SoundPlayer> soundPlayer, float delay);
  Routine StickyScatterToWildAnimation(std::string stickySymbolID,
                                       std::vector<SymbolPosition> scatterPos,
                                       Ref<SoundPlayer> soundPlayer, float delay);
  Routine PlayShockWave(float delay, SymbolPosition target);
  void StopShokWave();

  std::vector<Tween> swSequenceList_;
};

}  // namespace slots::s1004
