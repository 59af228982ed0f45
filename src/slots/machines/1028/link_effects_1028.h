#pragma once
#include "engine/animation/tween.h"
#include "engine/ui/gradient.h"
#include "engine/ui/renderer.h"
#include "slots/framework/reels/effects/curve_movement.h"

namespace slots::s1028 {

// Carries a symbol's value to a lantern.
class LinkBnsFx1028 : public Component {
  COMPONENT(LinkBnsFx1028, Component)
 public:
  Ref<SkeletonAnimation> spine;

  static std::string_view GetSpineAnimName(std::string_view symbolID);
  Tween Move(std::string_view symbolID, Vec3 start, Vec3 dest, float duration, const Curve& curve);
};

// Carries it to the total.
class LinkCountFX1028 : public LinkBnsFx1028 {
  COMPONENT(LinkCountFX1028, LinkBnsFx1028)
};

// A trail that spreads out from a symbol before it flies.
class LinkResultFX1028 : public Component {
  COMPONENT(LinkResultFX1028, Component)
 public:
  Ref<TrailRenderer> trail;
  Ref<CurveMovement> curve;
  std::vector<Gradient> trailColors;

  void Ready(Vec3 start);
  Tween Spread(Vec3 localPosition, float duration, Ease ease);
  Seconds Move(Vec3 dest, float duration, float curveMin, float curveMax);
  Tween DisAppear(float duration, Ease ease);
  void ClearFX();

 protected:
  void OnCreated() override;

 private:
  float trailTime_ = 0;  // as content has it
};

class LinkIntroPopup1028 : public Component {
  COMPONENT(LinkIntroPopup1028, Component)
 public:
  static constexpr std::string_view ANIM_HIDE = "Hide";  // takes it off the screen

  float linkIntroAutoStart = 10;
  Ref<Button> linkIntroButton;
  Ref<Animator> anim;

  Routine Open(bool autoFreeGameAndFeature, std::function<void()> onCloseStart);
  void Close();

 protected:
  void OnCreated() override;

 private:
  RoutineHandle AutoStart();

  RoutineHandle autoStart_;
  std::function<void()> onCloseStart_;
  bool isOpen_ = false;
};

// Covers the way back to the main reels.
class LinkOutro1028 : public Component {
  COMPONENT(LinkOutro1028, Component)
 public:
  std::vector<Ref<ParticleSystem>> linkOutroPtcs;
  float particleStopTime = 1.5f, openDuration = 2;

  void Open();

 private:
  Routine Show();
};

}  // namespace slots::s1028
