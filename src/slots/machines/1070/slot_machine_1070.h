#pragma once
#include "slots/machines/common/multiplier_pot/machine.h"

namespace slots::s1070 {

class VerticalReel1070 : public MultiplierReel {
  COMPONENT(VerticalReel1070, MultiplierReel)
};

class PotAnimationCtrl1070 : public PotAnimationCtrl {
  COMPONENT(PotAnimationCtrl1070, PotAnimationCtrl)
};

class SlotUI1070 : public MultiplierPotUI {
  COMPONENT(SlotUI1070, MultiplierPotUI)
 public:
  SlotUI1070() : MultiplierPotUI({10, 12, 20}) {}
  void OnFreeMultiple(int symbolID) override;
  void OffFreeMultiple() override;
};

// What the reels show when free spins begin: ids with commas between them, buffer symbols included.
struct FreeSymbolsPreset {
  RECORD(FreeSymbolsPreset)
  std::string reel1, reel2, reel3, extraReel;
  std::string randomSymbolKey = "r";  // stands for one of the random symbols
  std::string randomSymbols, extraRandomSymbols;

  std::vector<std::string> GetReel(int index) const;  // empty for a reel that there is not
  std::vector<std::string> GetExtraReel() const;
  std::string GetRandomSymbolID() const;
  std::string GetExtraRandomSymbolID() const;
};

// The machine with a multiplier reel that has jackpot symbols and a result popup of its own.
class SlotMachine1070 : public MultiplierPotMachine {
  COMPONENT(SlotMachine1070, MultiplierPotMachine)
 public:
  SlotMachine1070() : MultiplierPotMachine(3) {}

  static constexpr std::string_view POPUP_RESULT_WIN_1070 = "ResultWinPopup1070";
  static constexpr std::string_view SYMBOL_ID_BLANK = "9", POT_FREESPIN_IDLE = "freespinIdle";
  float resulwWinPopupDimmed = 0.7f, freeGameOverDelay = 0.5f;
  Ref<Animator> todAnimator;                 // the banner of the multiplier
  std::vector<Ref<SoundPlayer>> jackpotSFX;  // for the first jackpot symbol, the second ...
  FreeSymbolsPreset freeSymbolsPreset;

  int jackpotSymbolAppearCount = 0;

  Routine SpinStartState() override;
  Routine ScatterState() override;
  Routine FreespinEndState() override;
  void SetupPopups() override;
  using Base::OpenResultWinPopup;
  Routine OpenResultWinPopup() override;
  void OnReelStateEnd(int reelIndex, ReelState state, Ref<BaseReel> reel) override;
  void OnExtraReelStateEnd(int reelIndex, ReelState state, Ref<BaseReel> reel) override;
  void SetupPotState() override;
  Routine OnPotCoin() override;
  Routine PlayResetCoins() override;

  void SetDisableExtraSymbols(const std::string& keptID);
  void ChangeSymbolsWithFreePreset(int reelIndex);  // -1: the multiplier reel
  void ResetTod();

 protected:
  Routine ShowFreeMultiplier() override;
  Routine IntroduceFreeSpins() override;
  void DressReelsForFreeSpins() override;
  bool WaitsForPot() const override { return Info->IsFreespinStart; }

 private:
  bool WinsWithMiddleOf(int reelIndex) const;
};

}  // namespace slots::s1070
