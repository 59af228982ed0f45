/*
 * Declares the popup that announces bonus features and the one that shows a win with its free spin
 * total. FeaturePopup1047 is opened through one of its Start methods or ExtraSpin, which call
 * Initialize themselves. Its timer, pop tween and last counted value live in the object, so it
 * runs one announcement at a time.
 */
#pragma once
#include "engine/animation/tween.h"
#include "slots/framework/ui/popups/feature_popups.h"

namespace slots::s1047 {

// Announces free spins, extra spins, the wheel or map free spins. None of them mutes the music,
// whatever `muteBgm` says.
class FeaturePopup1047 : public PopupBehaviour {
  COMPONENT(FeaturePopup1047, PopupBehaviour)
 public:
  Ref<Button> start;
  float autoCloseTime = 10;
  Ref<SceneObject> freeSpinRect;
  Ref<Text> freeSpinCount;
  Ref<Animator> freeSpinAnimator;
  Ref<Image> currentStageImage;
  std::vector<Ref<Sprite>> stageImages;
  Ref<SceneObject> titleMega, titleEpick;
  Ref<SoundPlayer> beginSound, sfxFreeSpin, sfxFreeSpinCount, sfxFreeSpinCountStop;

  // Spins up to this number add no counting time; the count itself still begins at 0.
  int freeSpinCountStartValue = 0;
  float freeSpinCountingDelay = 0.5f, freeSpinTimePerCount = 0.1f;
  float popTextScale = 1.5f, popTextScaleDuration = 1.5f;    // the strong pop of the count
  float popTextScaleW = 1.5f, popTextScaleDurationW = 1.5f;  // the weak one
  Curve potTextCurve = Curve::Linear(), potTextCurveW = Curve::Linear();

  void Initialize(bool enableAutoClose, bool muteBgm);
  void ExtraSpin(int count, bool muteBgm);
  void StartWheel(bool isEpick, bool enableAutoClose, bool muteBgm);
  void StartPotFreespin(int count, bool isEpick, int stageIndex, bool enableAutoClose,
                        bool muteBgm);
  void StartFreeSpin(int count, bool muteBgm, bool enableAutoClose);
  // Waits autoCloseTime plus the extra time, and replaces a timer that is already running.
  void StartAutoClose(float additionalTime = 0);
  void StopAutoClose() { autoClose_.Stop(); }
  void Close() override;

 private:
  void ShowTitle(bool isEpick);
  void ShowStartButton(bool on);
  void CloseOrOfferStart(bool enableAutoClose);
  Routine CountUp(int count, bool enableAutoClose);
  void ShowCounted(int value, int target);
  void Pop(float scale, float duration, const Curve& curve, std::string_view trigger);

  bool enableAutoClose_ = false;
  // The last number that CountUp showed, used to skip repeated tween values.
  int currentFreeSpinValue_ = 0;
  RoutineHandle autoClose_;
  Tween pop_;
};

class ResultWinPopup1047 : public ResultWinPopup {
  COMPONENT(ResultWinPopup1047, ResultWinPopup)
 public:
  // The fraction of the win that the coin text holds right after Initialize.
  float coinStartingRate = 0.5f;
  Ref<Text> txtFreeSpinTotal;

  void Initialize(int64_t wonCoins, bool enableAutoClose,
                  std::function<void()> shareAction) override;
  void SetFreeSpinTotal(int value);
};

}  // namespace slots::s1047
