#pragma once
#include "engine/ui/gradient.h"
#include "engine/ui/graphic.h"

namespace engine {

struct LinePoint {
  RECORD(LinePoint)
  Vec3 position;  // in the object's own space
  float width = 1;
};

// A line on a canvas, through points.
class UILine : public Graphic {
  COMPONENT(UILine, Graphic)
 public:
  std::vector<LinePoint> points;
  bool curved = false;
  Gradient gradient;
  float startRatio = 0, endRatio = 1;  // the part of it that is drawn
  float segmentLength = 5;             // of the straight pieces of a curve

  float Length() const;  // along the straight lines between its points
};

}  // namespace engine
