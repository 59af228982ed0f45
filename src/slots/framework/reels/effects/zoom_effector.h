#pragma once
#include "engine/animation/ease.h"
#include "slots/framework/types.h"

namespace slots {

// Moves and scales layers towards a point, as if a camera came closer, and back.
class ZoomEffector : public Component {
  COMPONENT(ZoomEffector, Component)
 public:
  struct ZoomInfo {
    RECORD(ZoomInfo)
    Ref<SceneObject> target;
    float ratio = 1;  // how much the layer takes part

    Vec3 defaultPos, defaultScale;  // run-time state
  };
  int baseIndex = 0;  // of the layer that tells where the reels are
  Vec2 offset;
  float zoomScale = 1.2f;
  float zoomInDuration = 3.5f, zoomInDelay = 0;
  Ease zoomInEase = Ease::OutQuint;
  float zoomOutDuration = 1, zoomOutDelay = 0;
  Ease zoomOutEase = Ease::OutQuint;
  std::vector<ZoomInfo> zoomInfoList;

  void Play(Ref<SceneObject> at) { Play(Vec2(at->Position())); }
  void Play(Vec2 point);
  void Stop();

 protected:
  void OnCreated() override;
};

// Zooms onto the reel that the anticipation beside it is about.
class ZoomReelEffect : public Component {
  COMPONENT(ZoomReelEffect, Component)
 public:
  Ref<ZoomEffector> zoomEffector;

 protected:
  void OnCreated() override;

 private:
  void OnReelEffectAppear(int presetIndex, int reelIndex, Ref<BaseReel> reel);
};

}  // namespace slots
