#pragma once
#include "engine/animation/curve.h"
#include "engine/animation/ease.h"
#include "slots/framework/types.h"

namespace slots {

// Moves and scales an object by presets, as a camera would move. Content and animations call it.
class TransformMoving : public Component {
  COMPONENT(TransformMoving, Component)
 public:
  struct CameraMoveInfo {
    RECORD(CameraMoveInfo)
    std::string triggerID;
    bool useMove = true;
    bool useWorldPositoin = false;
    Vec3 movePos;
    Ease moveEase = Ease::Linear;
    float moveDelayTime = 0, moveDuration = 0;
    bool useScale = true;
    Vec3 scale{1, 1, 1};
    Curve scaleCurve;
    float scaleDelayTime = 0, scaleDuration = 0;
  };
  Ref<SceneObject> target;  // none: its own object
  std::vector<CameraMoveInfo> moveInfos;

  void Play(const std::string& trigger, bool clearOnStart);
  void OnCameraMoving(const std::string& trigger) { Play(trigger, false); }
  void Stop();  // where it stands

 protected:
  void OnCreated() override;
};

}  // namespace slots
