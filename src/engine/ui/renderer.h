#pragma once
// What cameras show outside of canvases. Nothing is drawn: the values are kept and read back.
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

  // The first material as a copy of its own, made at the first call: changing it changes no other
  // renderer.
  Ref<Material> GetMaterial();
  // Around what it shows, along the axes of the world.
  Bounds GetBounds() const;

 protected:
  virtual Bounds LocalBounds() const { return {}; }
  void OnDestroyed() override;

 private:
  Ref<Material> own_;
};

class SpriteRenderer : public Renderer {
  COMPONENT(SpriteRenderer, Renderer)
 public:
  Ref<Sprite> sprite;
  Color color;
  bool flipX = false, flipY = false;
  std::optional<Vec2> size;  // none: the sprite's own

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
  Bounds LocalBounds() const override;  // of the mesh filter beside it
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
  float time = 5;  // seconds until a piece of it fades
  bool emitting = true;
  float startWidth = 1, endWidth = 1;
  Color startColor, endColor;
};

// Draws the renderers below it as one.
class SortingGroup : public Component {
  COMPONENT(SortingGroup, Component)
 public:
  std::string sortingLayerName = "Default";
  int sortingOrder = 0;
};

// Cuts the sprites whose order lies between its two.
class SpriteMask : public Renderer {
  COMPONENT(SpriteMask, Renderer)
 public:
  Ref<Sprite> sprite;
  int frontSortingOrder = 0, backSortingOrder = 0;

 protected:
  Bounds LocalBounds() const override;
};

}  // namespace engine
