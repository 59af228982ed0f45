#pragma once
#include "engine/ui/gradient.h"
#include "slots/framework/types.h"

namespace engine {
class UILine;
}

namespace slots {

// A way along places, with a line from each to the next that fills as one gets on.
class UIRoad : public Component {
  COMPONENT(UIRoad, Component)
 public:
  struct RoadInfo {
    RECORD(RoadInfo)
    Ref<SceneObject> node;
    Ref<UILine> line;  // from the one before; the first has none
  };

  bool autoUpdate = false;  // the places move
  Gradient generalColor;
  float generalWidth = 10;
  float generalQuality = 0.9f;  // how smooth it is drawn, up to 1
  std::vector<RoadInfo> roadList;

  int NodeCount() const { return static_cast<int>(roadList.size()); }
  void UpdateRoad();
  void SetRoadValue(int nodeIndex, float value);  // of the line to a place, from 0 to 1
  void MoveTo(int nodeIndex);
  // Takes so long for each line. Another move ends it, without its call.
  void MoveTo(int startNodeIndex, int endNodeIndex, float durationTime,
              std::function<void()> onComplete = {});
  void StopMove() { StopAllRoutines(); }

 protected:
  void OnFrame() override;

 private:
  Routine Fill(int start, int end, float durationTime, std::function<void()> onComplete);
};

}  // namespace slots
