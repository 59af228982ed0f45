#pragma once
#include "slots/framework/machine/slot_machine.h"
#include "slots/framework/reels/effects/reel_effect.h"
#include "slots/machines/1010/golden_time.h"

namespace slots::s1010 {

class GoldenClock1010;
class GoldenReelEffect1010;
class ScatterTimeEffect1010;

// A clock of one hour runs while the player spins, and each time scatter adds a minute. In its
// golden periods one reel carries a stacked wild. The server's time counts: the machine follows it
// with every answer.
class SlotMachine1010 : public SlotMachine {
  COMPONENT(SlotMachine1010, SlotMachine)
 public:
  static constexpr int64_t SCATTER_BONUS_MILLITIME = 60'000;
  static constexpr float AUTO_STOP_SECOND = 60;  // without a spin, after which the clock pauses
  static constexpr std::string_view SCATTER_ID = "11";
  static constexpr std::string_view TRIGGER_GOLDEN = "golden", TRIGGER_SUPER_GOLDEN = "supergolden";

  Ref<GoldenTime1010> goldenTime;
  Ref<GoldenClock1010> clock;
  Ref<SceneObject> jackpotAnim;
  Ref<SoundPlayer> bgmRegular, bgmFree;
  bool useChangePitch = true;  // of the music, in the golden modes
  std::string jackpotID, scatterID;
  Ref<SoundPlayer> jackpotAppearSFX, scatterAppearSFX;
  Ref<ScatterTimeEffect1010> scatterEffect;
  Ref<Animator> goldenTextAnim;
  float goldenStartDuration = 1;
  Ref<SoundPlayer> golden1TextSFX, superGoldenTextSFX;
  Ref<GoldenReelEffect1010> goldenReelEffect;
  bool changeStopOrderWhenStacked = false;  // the reel of the stacked wild stops first
  Ref<ReelEffect> reelEffect;

  GoldenMode currentMode = GoldenMode::None;  // as it is shown

  bool IsGoldenMode() const { return currentMode >= GoldenMode::Golden; }
  void OnReelEffectSymbolTrigger(const ReelEffect::TriggeredInfo& info);

  Routine EnterState() override;
  Routine SpinStartState() override;
  Routine SpinStopState() override;
  Routine SpinEndState() override;
  Routine ResultStartState() override;
  Routine ResultEndState() override;
  Routine HitState() override;
  Routine ScatterState() override;
  Routine FreespinStartState() override;
  Routine FreespinEndState() override;

 protected:
  void OnCreated() override;

 private:
  bool IsInFreeSpins() const { return Info->IsFreespin || Info->IsFreespinStart; }

  // --- the clock and its modes
  Routine CalculateServerTime();
  void UpdateClockAndMode();
  RoutineHandle ChangeMode(GoldenMode mode);
  Routine ShowModeChange();
  Routine DisplayGoldenText();
  void ChangeReelIntervalType();
  void SetGoldenModeClockAndReel();
  void PauseClock();
  void ResumeClock();
  void StartAutoPause();
  void StopAutoPause() { autoPause_.Stop(); }
  Routine AutoPause();
  void OnChangeReelModeHandler(ReelMode mode);
  float GetBGMPitch() const { return useChangePitch && IsGoldenMode() ? 1.25f : 1; }

  // --- the reels
  Routine DisplayStackedWildReel();
  void OnReelSlowDownEnd(int reelIndex, ReelState state, Ref<BaseReel> reel);
  void AppearStackWild(BaseReel& reel);
  void AppearScatter(BaseReel& reel);
  void CollectScatters();
  void AddScatterTime(SymbolPosition cell, int order);
  void OnScatterEffectComplete();

  Ref<SoundPlayer> currentBgm_;
  bool lockMode_ = false;  // during a spin the ticking clock does not change the mode
  int timeScatterCount_ = 0, flyingScatterCount_ = 0;
  int stackedWildReelIndex_ = -1;
  RoutineHandle autoPause_;
};

}  // namespace slots::s1010
