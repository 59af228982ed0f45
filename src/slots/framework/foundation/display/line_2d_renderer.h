#pragma once
#include "engine/ui/mesh.h"
#include "slots/framework/types.h"

namespace slots {

struct Line2DPoint {
  RECORD(Line2DPoint)
  Vec3 pos;
  float width = 1;  // from the middle to each edge
  Color color;
};

// Draws a line through points as a flat ribbon: four vertices for each of its pieces, with texture
// coordinates that run along its length.
class Line2DRenderer : public Component {
  COMPONENT(Line2DRenderer, Component)
 public:
  bool useWorldSpace = false;       // where the points are
  bool useStraightTangent = false;  // corners halve the angle exactly
  bool isStatic = false;            // made once, not with every frame
  bool updateVerts = true, updateUvs = true, updateColors = true;  // with every frame
  float offsetU = 0, offsetV = 0, tilingU = 1, tilingV = 1;
  bool showHandles = true;  // a note of its author
  std::vector<Line2DPoint> points;
  Color colorTint;
  float widthMultiplier = 1;
  Ref<slots::MeshRenderer> meshRenderer;  // these two are made where there are none
  Ref<slots::MeshFilter> meshFilter;

  void Init();
  void UpdateCompleteLine() { Update(true, true, true); }
  void Apply() { UpdateCompleteLine(); }

 protected:
  void OnStarted() override;
  void OnFrame() override { Update(updateVerts, updateUvs, updateColors); }
  void OnDestroyed() override;

 private:
  void Update(bool vertices, bool uvs, bool colors);
  void UpdateVertices();
  void UpdateUVs();
  void UpdateColors();

  Ref<Mesh> mesh_;
};

}  // namespace slots
