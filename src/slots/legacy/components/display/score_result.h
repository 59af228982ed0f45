#pragma once
// Amounts at the end of a feature.
#include "app/base/singleton.h"
#include "engine/animation/animator.h"
#include "engine/content/audio.h"
#include "engine/ui/canvas.h"
#include "slots/legacy/hub/common.h"

namespace client::legacy {

class CasinoString;
class CasinoText;
class EffectController;
class SlotGameController;
class SlotGameControllerMessage;

// Moves numbers on whatever kind of text an object has.
class SlotMachineScoring : public MonoSingleton<SlotMachineScoring> {
  COMPONENT(SlotMachineScoring, MonoSingleton<SlotMachineScoring>)
 public:
  // In step with the count-up of the money, and to its end when that ends.
  Routine ShowScoringScore(Ref<SceneObject> target, int64_t score);
  // By so much, in one second.
  Routine ShowJackpotScoringScore(Ref<SceneObject> target, double currentScore,
                                  double scoringScore);
  static void SetText(Ref<SceneObject> target, double score);
};

// A panel with the total of free games or of a bonus game. Its button closes it, or the time does.
class SlotScoreResultCommon : public Component {
  COMPONENT(SlotScoreResultCommon, Component)
 public:
  // The entries of a request. The message goes to the sender when the panel has closed. VEZIROVOR
  // adds the special and the free score, JACKPOT the triggers that open and close the older panel.
  struct PARAMTYPE {
    enum : size_t { TYPE, SENDER, MESSAGE, SCORE, ANIMATION, MAX };
  };
  enum class TYPE { NORMAL, JACKPOT, VEZIROVOR, VEZIR_OVOR = VEZIROVOR };

  Ref<SceneObject> target;
  float waittingTime = 8;
  float delay = 0.5f;  // before it opens
  bool isPressOK = false;

  Routine ShowResult(ValueList request);
  void PressOK();
  void AutoShowResult() { PressOK(); }

 protected:
  virtual void Open(int64_t score) = 0;
  virtual void Close() = 0;
  TYPE ResultType() const { return Argument<TYPE>(param, PARAMTYPE::TYPE); }
  template <class T>
  T Extra(size_t index) const {
    return Argument<T>(param, PARAMTYPE::MAX + index);
  }
  void CallBack();  // once for each request

 private:
  ValueList param;
  bool isCallBackDue_ = false;
};

// For the newer machines, on the animator of their flow.
class SlotMachineScoreResult : public SlotScoreResultCommon {
  COMPONENT(SlotMachineScoreResult, SlotScoreResultCommon)
 public:
  Ref<CasinoString> textScore, vezirovorTotalScore, vezirovorFreeScore, vezirovorspecialScore;

  void ResultAniamtionEnd() { CallBack(); }

 protected:
  void Open(int64_t score) override;
  void Close() override;
};

// For the older machines, on an animator of its own.
class SlotScoreResult : public SlotScoreResultCommon {
  COMPONENT(SlotScoreResult, SlotScoreResultCommon)
 public:
  Ref<CasinoText> textScore, textVezirOvorScore, textFreeScore, textSpecialBonusScore;
  Ref<AudioSource> enterSound;
  Ref<EffectController> effectController;
  Ref<Animator> resultAnimator;  // none: that of the target
  // Scenes state these too, and nothing reads them.
  Ref<Canvas> targetCanvas;
  Ref<SlotGameController> slotGameController;
  Ref<SlotGameControllerMessage> controllerMessage;

  Routine FreeGameResultAniamtionEnd();

 protected:
  void Open(int64_t score) override;
  void Close() override;
};

}  // namespace client::legacy
