#pragma once
#include "engine/ui/gradient.h"
#include "slots/framework/types.h"

namespace slots {

// A path through nodes, with a line from each to the next. Filled lines show the progress.
class UIRoad : public Component {
  COMPONENT(UIRoad, Component)
 public:
  struct RoadInfo {
    RECORD(RoadInfo)
    Ref<SceneObject> node;
    Ref<UILine> line;  // from the one before; the first has none
  };

  bool autoUpdate = false;  // redraws every frame, for nodes that move
  Gradient generalColor;
  float generalWidth = 10;
  float generalQuality = 0.9f;  // how smooth it is drawn, up to 1
  std::vector<RoadInfo> roadList;

  int NodeCount() const { return static_cast<int>(roadList.size()); }
  RoadInfo& GetRoadInfo(int index) { return roadList.at(index); }
  void UpdateRoad();                              // the next two
  void UpdateRoadInfoList();                      // gives every node but the first a line
  void UpdateLines();                             // lays the lines between their nodes
  void SetRoadValue(int nodeIndex, float value);  // of the line to a place, from 0 to 1
  void MoveTo(int nodeIndex);
  // Each line takes `durationTime` to fill. Another move stops this one without its onComplete.
  void MoveTo(int startNodeIndex, int endNodeIndex, float durationTime,
              std::function<void()> onComplete = {});
  void StopMove() { StopAllRoutines(); }

 protected:
  void OnFrame() override;

 private:
  Routine WaitForMove(int start, int end, float durationTime, std::function<void()> onComplete);
};

}  // namespace slots
