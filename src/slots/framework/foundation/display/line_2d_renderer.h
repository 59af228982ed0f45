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

// Builds the ribbon of a line: four vertices for each segment, with texture coordinates that run
// along its length. A line of fewer than two points changes nothing.
class Line2DMeshBuffer {
 public:
  using Points = std::span<const Line2DPoint>;

  explicit Line2DMeshBuffer(Ref<MeshFilter> filter = {}) : filter_(filter) {}

  void UpdateVertices(Points points, bool useWorldSpace, bool useStraightTangent,
                      float widthMultiplier);
  void UpdateColors(Points points, Color tint);
  void UpdateUVs(Points points, float offsetU, float tilingU, float offsetV, float tilingV);
  void UpdateLine(Points points, float offsetU, float tilingU, float offsetV, float tilingV,
                  bool useWorldSpace, bool useStraightTangent, Color tint, float widthMultiplier);
  void Apply();    // shows what has changed through the mesh filter
  void Release();  // destroys the mesh

 private:
  Ref<MeshFilter> filter_;
  Ref<Mesh> mesh_;
  std::vector<Vec3> vertices_;
  std::vector<int> triangles_;
  std::vector<Vec2> uvs_;
  std::vector<Color> colors_;
  bool isDirty_ = false;
};

// Draws a line through points as a flat ribbon.
class Line2DRenderer : public Component {
  COMPONENT(Line2DRenderer, Component)
 public:
  bool useWorldSpace = false;       // the points are world positions
  bool useStraightTangent = false;  // corners halve the angle exactly
  bool isStatic = false;            // made once, not with every frame
  bool updateVerts = true, updateUvs = true, updateColors = true;  // with every frame
  float offsetU = 0, offsetV = 0, tilingU = 1, tilingV = 1;
  bool showHandles = true;  // an editing aid; nothing reads it
  std::vector<Line2DPoint> points;
  Color colorTint;
  float widthMultiplier = 1;
  Ref<slots::MeshRenderer> meshRenderer;  // these two are made where there are none
  Ref<slots::MeshFilter> meshFilter;

  void Init();
  void UpdateCompleteLine();
  void Apply() { UpdateCompleteLine(); }

 protected:
  void OnStarted() override;
  void OnFrame() override;
  void OnDestroyed() override;

 private:
  Line2DMeshBuffer lineMeshBuffer_;
};

}  // namespace slots
