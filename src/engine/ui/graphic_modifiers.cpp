/*
 * Passes a graphic's material and mesh through the modifier components on its object, in component
 * order.
 */
#include "engine/ui/graphic_modifiers.h"

#include "engine/content/assets.h"
#include "engine/ui/graphic.h"

namespace engine {

Ref<Material> MaterialForRendering(const Graphic& graphic) {
  Ref<Material> material = graphic.material;
  // Each modifier receives the result of the one before it; graphic.material itself stays as it
  // is.
  for (const auto& modifier : graphic.object->GetComponents<MaterialModifier>())
    material = modifier->GetModifiedMaterial(material);
  return material;
}

void ApplyMeshModifiers(const Graphic& graphic, Mesh& mesh) {
  for (const auto& modifier : graphic.object->GetComponents<MeshModifier>())
    modifier->ModifyMesh(mesh);
}

}  // namespace engine
