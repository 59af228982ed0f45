#pragma once
#include "slots/machines/1058/parts_1058.h"

namespace slots::s1058 {

// Keno whose last ball, the mega ball, may multiply the win.
class SlotMachine1058 : public KenoPotMachine {
  COMPONENT(SlotMachine1058, KenoPotMachine)
 public:
  static constexpr std::string_view POPUP_MULTIPLE = "MultiBlockPopup1058";

  Ref<MultiBlock1058> multiBlock;
  Ref<SceneObject> bottomTarget;  // where the multiplier flies
  float multiPopupOpenTime = 0;
  float normalSpinInterval = 0;  // after a result that the player has started by hand

  Routine EnterState() override;
  Routine SpinStartState() override;
  Routine HitNormalState() override;
  using Base::HitNormal;
  Routine HitNormal(WinType winType, Balls ballRefs, int64_t winCoinsOriginal, int64_t winCoins,
                    int64_t totalWinCoinsOriginal, int64_t totalWinCoins,
                    int64_t multiple) override;
  Routine OpenMultiplierPopup(int64_t multiple) override;
  float GetResultEndDelay() override;
  void SetupPopups() override;
  void DispatchErase() override;
  void OnUserPickBlock() override;

  // The mega ball has landed on a marked cell, or on another.
  void OnMegaBallHit(int number);
  void OnMegaBallBounce(int number);
  void OnMultiBlock(int number);

 protected:
  void BeforeBall() override { Banner()->OnHitCountPrevUpdate(); }

 private:
  Ref<RollingMessage1058> Banner() const { return rollingMsg->GetComponent<RollingMessage1058>(); }
};

}  // namespace slots::s1058
