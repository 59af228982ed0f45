/*
 * Declares the mouse component and the kinds of feature it can be dressed for. Looks change
 * through Initialize, SetMouseKind, FeatureStart and FeatureEnd, while the respin counter has its
 * own three calls and doesn't depend on the kind.
 */
#pragma once
#include "slots/framework/types.h"

namespace slots::s1024 {

// LowerName uses these values as indices, and the piper bonus looks up its reel stop by the enum's
// name, so reordering or renaming reaches beyond this class.
enum class FeatureKind { Normal, Free, Link, Wild };
ENUM_NAMES(FeatureKind, Normal, Free, Link, Wild)

std::string_view LowerName(FeatureKind kind);  // as animations are named

// The mouse beside the reels, dressed for the feature under way, and its counter of respins.
class MouseSpineControl1024 : public Component {
  COMPONENT(MouseSpineControl1024, Component)
 public:
  Ref<SkeletonAnimation> mouseSpineAnimation;
  Ref<Animator> mouseRespinAnimator;
  float jumpoutTime = 0.5f, jumpupTime = 0.5f, featureChangeTime = 1, featureChangeInterval = 0.3f;
  float scatterTime = 2, piperTime = 0.5f;
  float respinCountSoundIntroDelayTime = 0.5f, respinCountSoundDelayTime = 0.15f;
  float respinDownDelayTime = 0.1f;
  Ref<SoundPlayer> mouseBingoEndSound, respinCountSound;

  FeatureKind prevKind = FeatureKind::Normal, currentKind = FeatureKind::Normal;
  std::string currentIdleName;

  void Initialize(FeatureKind kind);
  void SetMouseKind(FeatureKind kind);
  void RandomPlayIdle();
  void FeatureStart(FeatureKind kind);
  void FeatureEnd(ReelMode mode);  // back to the look of that mode
  Routine SetLookingPiper();
  Routine SetLookingScatterHit();

  void OnBingoLink();
  void OffBingoLink();
  void SetBingoLinkRespinCount(int count, int beforeCount);

 protected:
  void OnCreated() override;

 private:
  // Remembers a single step back; setting the same kind twice makes both fields equal.
  void ChangeKind(FeatureKind kind) { prevKind = std::exchange(currentKind, kind); }
  void Animate(std::string_view name, bool loop);
  Routine FeatureChange(std::string name);
  Routine FeatureEndChange(ReelMode mode);
  Routine RespinResetSound(int gap);

  // The trigger last sent to the counter, kept so that the next update can clear it; empty before
  // the first.
  std::string respinTrigger_;
};

}  // namespace slots::s1024
