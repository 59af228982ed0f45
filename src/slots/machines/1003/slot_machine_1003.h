/*
 * Adapts the framework's slot machine to one game by overriding its awake, spin start, hit, big
 * win, jackpot and reel mode steps. The public fields hold what those steps work on: skeletons and
 * light lines to animate, symbol ids with sounds, and the timings of the jackpot count-up. The
 * private helpers split the jackpot show into light lines, panel effect and count-up. Three flags
 * and the current sound index carry state from one step to another, so the steps are not
 * independent of each other.
 */
#pragma once
#include "slots/framework/foundation/display/skin.h"
#include "slots/framework/machine/slot_machine.h"
#include "slots/framework/reels/effects/reel_effect.h"

namespace slots::s1003 {

// Shows a jackpot in its own way: the grade's panel lights up, the win counts up for as long as the
// grade deserves, and then its own popup opens.
class SlotMachine1003 : public SlotMachine {
  COMPONENT(SlotMachine1003, SlotMachine)
 public:
  static constexpr std::string_view POPUP_JACKPOT = "JackpotPopup1003";
  static constexpr std::string_view LIGHTLINE_TRIGGER_IDLE = "Idle",
                                    LIGHTLINE_TRIGGER_WIN = "Scatter",
                                    LIGHTLINE_TRIGGER_FREE = "Free";
  static constexpr std::string_view JACKPOT_SPINE_IDLE = "idle", JACKPOT_SPINE_WIN = "win";
  static constexpr int WINSOUND_NORMAL_INDEX = 0, WINSOUND_FREE_INDEX = 1,
                       WINSOUND_JACKPOT_INDEX = 2;

  std::vector<Ref<SkeletonGraphic>> jpSkeletons;  // by grade
  std::vector<Ref<AnimatorSkin>> lightLines;
  std::string jp1SymbolId, jp2SymbolId, jp3SymbolId, scatterSymbolId;
  Ref<SoundPlayer> jp1Sfx, jp2Sfx, jp3Sfx, scatterSfx;
  float jpMinibigwinStartDelay = 0.3f, jpMinibigwinAfterDelay = 0.3f;
  float jp9MinibigwinDuration = 20;  // of grade 0, the highest
  // Together with the 20 above and the 8 below, the defaults fall as the jackpots get lower: 20,
  // 15, 12, 10, 8.
  float jp8MinibigwinDuration = 15, jp7MinibigwinDuration = 12, jp6MinibigwinDuration = 10;
  float jp5MinibigwinDuration = 8;

  void OnSymbolAppeared(const ReelEffect::TriggeredInfo& triggeredInfo);

  void OnSlotMachineAwake() override;
  Routine SpinStartState() override;
  Routine HitState() override;
  using Base::HitBigwin;
  // The using line before this keeps the base's other overloads callable, since an override by
  // itself would hide them.
  Routine HitBigwin(WinGrade winGrade, int64_t winCoins, int64_t totalWinCoins,
                    bool dispatchWinCoins, bool hitSymbols) override;
  using Base::HitJackpot;
  Routine HitJackpot(int jackpotGrade, int64_t winCoins, int64_t totalWinCoins,
                     bool dispatchWinCoins, bool hitSymbols) override;
  using Base::StartSpin;
  void StartSpin() override;
  void OnReelModeChanged(ReelMode mode) override;

 private:
  void SetLightLines(std::string_view trigger);
  void StartJackpotPanelEffect(int jackpotGrade);
  void StopJackpotPanelEffect();
  float GetMinibigwinDuration(int jackpotGrade) const;
  Routine MinibigwinForJackpot(int64_t coin, int64_t winCoinsTotal, int jackpotGrade);

  bool enableJackpotEffect_ = false;  // a panel is lit
  bool enableMinibigwinJackpot_ = false, skipMinibigwinJackpot_ = false;
  // Starts on the normal sound, index 0, which holds until a change of mode sets another.
  int currentJukeBoxIndex_ = WINSOUND_NORMAL_INDEX;  // of the reel mode
};

}  // namespace slots::s1003
