/*
 * Draws a path as one line per pair of neighbouring nodes and fills the lines to show progress.
 * UpdateRoad first creates the lines that are missing and then places them, so roadList may grow
 * between calls. Progress is kept in each line's endRatio, which redrawing leaves alone; a timed
 * move raises it frame by frame in a routine.
 */
#include "slots/framework/ui/ui_road.h"

#include "engine/ui/line.h"

namespace slots {

FIELDS(UIRoad::RoadInfo, node)
FIELDS(UIRoad, autoUpdate, generalColor, generalWidth, generalQuality, roadList)
METHODS(UIRoad, UpdateRoad, StopMove)

void UIRoad::OnFrame() {
  if (autoUpdate) UpdateRoad();
}

void UIRoad::UpdateRoad() {
  UpdateRoadInfoList();
  UpdateLines();
}

void UIRoad::UpdateRoadInfoList() {
  if (!roadList.empty() && roadList[0].line) roadList[0].line->object->DestroyNow();
  for (size_t i = 1; i < roadList.size(); ++i) {
    if (roadList[i].line) continue;
    roadList[i].line = SceneObject::Create("Line", object)->AddComponent<UILine>();
    roadList[i].line->curved = true;
  }
}

void UIRoad::UpdateLines() {
  for (size_t i = 1; i < roadList.size(); ++i) {
    const RoadInfo& info = roadList[i];
    if (!info.line) continue;
    info.line->object->name = "Line_" + std::to_string(i);
    const Ref<SceneObject>& previous = roadList[i - 1].node;
    if (!info.node || !previous) continue;
    // Points are relative to the line's own object, so its position is taken off: a node at x 120
    // with the line at x 20 gives 100. The nodes' z is ignored.
    Vec3 origin = info.line->object->LocalPosition();
    auto point = [&](const Ref<SceneObject>& node) {
      Vec3 place = node->LocalPosition() - origin;
      return LinePoint{{place.x, place.y, origin.z}, generalWidth};
    };
    info.line->points = {point(previous), point(info.node)};
    info.line->gradient = generalColor;
    // Quality 0.9 gives a length of about 5, and 1 gives 0.
    info.line->segmentLength = (1 - generalQuality) * 50;
  }
}

void UIRoad::SetRoadValue(int nodeIndex, float value) {
  if (nodeIndex < 0 || nodeIndex >= NodeCount()) return;
  if (const Ref<UILine>& line = roadList[nodeIndex].line) line->endRatio = Clamp01(value);
}

void UIRoad::MoveTo(int nodeIndex) {
  UpdateRoad();
  for (int i = 1; i < NodeCount(); ++i) SetRoadValue(i, i <= nodeIndex ? 1 : 0);
}

void UIRoad::MoveTo(int startNodeIndex, int endNodeIndex, float durationTime,
                    std::function<void()> onComplete) {
  StopMove();
  StartRoutine(WaitForMove(startNodeIndex, endNodeIndex, durationTime, std::move(onComplete)));
}

Routine UIRoad::WaitForMove(int start, int end, float durationTime,
                            std::function<void()> onComplete) {
  // An `end` before `start` finishes without calling onComplete.
  if (end < start) co_return;
  MoveTo(start);
  for (int i = start + 1; i <= end; ++i) {
    // With a duration of 0 the loop is skipped, so nothing is divided by zero and the line fills
    // at once.
    for (float time = 0; time < durationTime; time += Clock::Delta()) {
      SetRoadValue(i, time / durationTime);
      UpdateRoad();
      co_await NextFrame();
    }
    SetRoadValue(i, 1);
  }
  if (onComplete) onComplete();
}

}  // namespace slots
