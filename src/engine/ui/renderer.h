#pragma once
// Renderers of objects outside canvases. Nothing is drawn: the values are stored and read back.
#include "engine/core/component.h"
#include "engine/core/math.h"

namespace engine {

class Material;
class Mesh;
class Sprite;

struct Bounds {
  RECORD(Bounds)
  Vec3 center, size;
  Vec3 Min() const { return center - size * 0.5f; }
  Vec3 Max() const { return center + size * 0.5f; }
  static Bounds Around(std::span<const Vec3> points);
};

class Renderer : public Component {
  COMPONENT(Renderer, Component)
 public:
  std::string sortingLayerName = "Default";
  int sortingOrder = 0;  // within the layer
  std::vector<Ref<Material>> sharedMaterials;

  ~Renderer() override;

  // A private copy of the first material, made on first use, so that changing it affects no other
  // renderer.
  Ref<Material> GetMaterial();
  // The axis-aligned bounds in world space.
  Bounds GetBounds() const;

 protected:
  virtual Bounds LocalBounds() const { return {}; }

 private:
  Ref<Material> own_;
};

class SpriteRenderer : public Renderer {
  COMPONENT(SpriteRenderer, Renderer)
 public:
  Ref<Sprite> sprite;
  Color color;
  bool flipX = false, flipY = false;
  std::optional<Vec2> size;  // empty: the sprite's own size

 protected:
  Bounds LocalBounds() const override;
};

class MeshFilter : public Component {
  COMPONENT(MeshFilter, Component)
 public:
  Ref<Mesh> mesh;
};
class MeshRenderer : public Renderer {
  COMPONENT(MeshRenderer, Renderer)
 protected:
  Bounds LocalBounds() const override;  // from the object's mesh filter
};
class SkinnedMeshRenderer : public Renderer {
  COMPONENT(SkinnedMeshRenderer, Renderer)
 public:
  Ref<Mesh> sharedMesh;

 protected:
  Bounds LocalBounds() const override;
};

class LineRenderer : public Renderer {
  COMPONENT(LineRenderer, Renderer)
 public:
  std::vector<Vec3> positions;
  bool loop = false;
  bool useWorldSpace = true;
  float startWidth = 1, endWidth = 1;
  Color startColor, endColor;

 protected:
  Bounds LocalBounds() const override;
};

class TrailRenderer : public Renderer {
  COMPONENT(TrailRenderer, Renderer)
 public:
  float time = 5;  // seconds until a segment fades
  bool emitting = true;
  float startWidth = 1, endWidth = 1;
  Color startColor, endColor;
};

// Sorts the renderers of its descendants as one unit.
class SortingGroup : public Component {
  COMPONENT(SortingGroup, Component)
 public:
  std::string sortingLayerName = "Default";
  int sortingOrder = 0;
};

// Masks the sprites whose sorting order lies within its range.
class SpriteMask : public Renderer {
  COMPONENT(SpriteMask, Renderer)
 public:
  Ref<Sprite> sprite;
  int frontSortingOrder = 0, backSortingOrder = 0;

 protected:
  Bounds LocalBounds() const override;
};

}  // namespace engine
