/*
 * Stores mesh geometry whose bounds do not follow the vertices: call RecalculateBounds after
 * changing them, or mesh renderers report the old box.
 */
#pragma once
#include "engine/content/assets.h"
#include "engine/ui/renderer.h"

namespace engine {

class Mesh : public Asset {
  ASSET(Mesh, Asset)
 public:
  std::vector<Vec3> vertices;
  std::vector<Vec2> uv, uv2;
  std::vector<Color> colors;
  std::vector<std::vector<int>> subMeshes;  // three indices a triangle
  Bounds bounds;

  void RecalculateBounds() { bounds = Bounds::Around(vertices); }
  void Clear();
};

}  // namespace engine
