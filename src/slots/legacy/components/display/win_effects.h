#pragma once
// The effects that show how big a win is.
#include "slots/legacy/hub/common.h"

namespace client::legacy {

class CasinoString;
class SlotGameButton;
class SlotMachineGameButton;
class SlotMachineJackpotResult;
class WinEffect;

// Each name is that of the animator's parameter that shows the grade.
enum class BigWinEffect { none, big_win, huge_win, mega_win };
ENUM_NAMES(BigWinEffect, none, big_win, huge_win, mega_win)

// For the newer machines, on their main animator.
class SlotMachineWinScoreEffect : public Component {
  COMPONENT(SlotMachineWinScoreEffect, Component)
 public:
  BigWinEffect CurWinEffect = BigWinEffect::none;
  Ref<CasinoString> scoreText;
  Ref<SceneObject> delay;  // its x: the seconds for which the effect outlasts the count-up
  Ref<SlotMachineJackpotResult> slotMachineJackpotResult;
  Ref<SlotMachineGameButton> slotMachineGameButton;

  void ShowScoreEffect(int64_t score);
  void ShowScoreTextEffect(int64_t score);
  void StartWinScore();
  Routine SetScore(int64_t score);
  void SkipWinScore();
  Routine ResetWinScore();
  Routine ResetWinScoreClassic();
  void ShowScoreCoinEffect(int64_t score);
  Routine FlyWinScore();

 protected:
  void OnCreated() override;

 private:
  void SwitchOff();
};

// For the older machines, on the animator of their WinEffect.
class WinScoreEffect : public Component {
  COMPONENT(WinScoreEffect, Component)
 public:
  Ref<WinEffect> winEffect;
  BigWinEffect CurBigWinEffect = BigWinEffect::none;
  Ref<SlotGameButton> slotGameButton;

  void ShowScoreEffect(int64_t score);
  void ShowScoreTextEffect(int64_t score);
  void ShowTextAnimation();
  Routine ShowScore(int64_t score);
  void SkipTextAnimation();
  Routine ResetWinScoreTextAnimation();
  void ShowScoreCoinEffect(int64_t score);
  void ShowEffect();

 protected:
  void OnCreated() override;
};

// Shows that free games were won, and has their counter run up.
class ScatterEffectCommon : public Component {
  COMPONENT(ScatterEffectCommon, Component)
 public:
  int64_t winFreeScatterScore = 0;  // an amount
  int winFreeCount = 0, totalFreeCount = 0;

  void Init(int64_t score, int won, int total);
  Routine ShowScatterMainResult();
  Routine ShowScatterFreeResult();
  virtual void SetInfo() = 0;
  virtual void ShowRetrigger() = 0;

 protected:
  virtual float CountSeconds() const = 0;
  int EffectNumber(bool isMain) const;  // for the animator
};

// The variant of the older machines.
class WinScatterEffect : public ScatterEffectCommon {
  COMPONENT(WinScatterEffect, ScatterEffectCommon)
 public:
  Ref<WinEffect> winEffect;

  void SetInfo() override;
  void ShowRetrigger() override { ShowEffect(false); }
  void ShowEffect(bool isMain);
  void HideEffect();

 protected:
  void OnCreated() override;
  float CountSeconds() const override;
};

}  // namespace client::legacy
