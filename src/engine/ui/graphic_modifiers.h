#pragma once
// Components that change how the graphic on their object is drawn. A renderer gets the modified
// material and mesh through the two functions below.
#include "engine/core/ref.h"

namespace engine {

class Graphic;
class Material;
class Mesh;

class MaterialModifier {
 public:
  virtual Ref<Material> GetModifiedMaterial(Ref<Material> baseMaterial) = 0;

 protected:
  ~MaterialModifier() = default;
};

class MeshModifier {
 public:
  virtual void ModifyMesh(Mesh& mesh) const = 0;

 protected:
  ~MeshModifier() = default;
};

// Both apply the modifiers in the order of the object's components.
Ref<Material> MaterialForRendering(const Graphic& graphic);
void ApplyMeshModifiers(const Graphic& graphic, Mesh& mesh);

}  // namespace engine
