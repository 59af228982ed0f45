/*
 * Declares a keno machine that adds super ball multipliers and free games to the shared pot
 * machine. It overrides the base's states and popup openers, and most overrides add their own step
 * and then call the base. The drawn numbers and multipliers come from the game's result, so this
 * class only presents them. Its one piece of running state is the super ball count.
 */
#pragma once
#include "slots/machines/1059/parts_1059.h"

namespace slots::s1059 {

// Keno with a super ball that quadruples the win. Three free numbers lead to free games, which have
// two super balls.
class SlotMachine1059 : public KenoPotMachine {
  COMPONENT(SlotMachine1059, KenoPotMachine)
 public:
  // The free numbers are the extras at 10, 11 and 12.
  static constexpr int EXTRA_INDEX_FREE = 10, EXTRA_COUNT_FREE = 3;
  static constexpr std::string_view POPUP_FREE_START = "FreeSpinPopup";
  static constexpr std::string_view POPUP_RESULT_WIN = "FreeSpinResultPopup";
  static constexpr std::string_view POPUP_MULTI_4X = "MultiplePopup_4X";
  static constexpr std::string_view POPUP_MULTI_16X = "MultiplePopup_16X";
  static constexpr int JUKE_BOX_BASE = 0, JUKE_BOX_FREE = 1;
  static constexpr int MULTI_COUNT_4X = 4, MULTI_COUNT_16X = 16;

  float freeBlockCreatTime = 0, freeChangeTime = 0;  // after each free number, and after all
  float multiOpenTime = 0, hitWait4XTime = 0, hitWait16XTime = 0;
  Ref<SoundPlayer> bgmBase, freeAppearSound, freeAppearSound2, freeMatchSound, freeHitSound;
  Ref<SoundPlayer> multiPopupSound;

  int superballHitCount = 0;  // in this game

  Routine EnterState() override;
  Routine IdleState() override;
  Routine SpinEndState() override;
  Routine HitNormalState() override;
  using Base::HitBigwin;
  // Passes false whatever the caller gave as the last argument. The using line keeps the base's
  // other overloads visible, which this override would hide.
  Routine HitBigwin(WinGrade winGrade, int64_t winCoins, int64_t totalWinCoins, bool) override {
    return Base::HitBigwin(winGrade, winCoins, totalWinCoins, false);
  }
  Routine OpenMultiplierPopup(int64_t multiple) override;
  Routine ScatterState() override;
  void HitScatterSymbols() override;
  Routine FreespinStartState() override;
  using Base::OpenFreespinPopup;
  Routine OpenFreespinPopup() override;
  Routine FreespinEndState() override;
  using Base::OpenResultWinPopup;
  Routine OpenResultWinPopup() override;
  void SetupPopups() override;
  void OnReelModeChanged(ReelMode mode) override;

  void OnSpinStateToUserInput(bool) override {}  // the banner answers a spin with too few marks
  void OnFreeBlockMatch();
  void OnSuperBallHit(int number);

 protected:
  // With two balls that both win, the multiplier is 4 x 4 = 16, which is why there are two
  // multiplier popups.
  int SpecialBallCount() const override { return CurrentReelMode == ReelMode::Free ? 2 : 1; }

 private:
  // The base holds the banner and the pot by their shared types, so these two look up this game's
  // own component.
  Ref<RollingMessage1059> Banner() const { return rollingMsg->GetComponent<RollingMessage1059>(); }
  Ref<KenoBallPot1059> Pot() const { return kenoBallPot->GetComponent<KenoBallPot1059>(); }
};

}  // namespace slots::s1059
