/*
 * Sets drawing order once and leaves it. The three renderer components hand their layer and order
 * to SetOrder when created, which also switches the component off, as nothing is left to do.
 * SetUGUIRenderQueue works at start instead: it gives graphics materials of their own, writes the
 * queue number there and keeps them in made_ until its own destruction.
 */
#include "app/ui/draw_order.h"

#include "engine/content/assets.h"
#include "engine/ui/graphic.h"
#include "engine/ui/particle_system.h"

namespace client {

FIELDS(MeshSortingOrder, sotingLayer, orderInLayer)
FIELDS(SkinnedMeshSortingOrder, sortingLayer, orderInLayer)
FIELDS(ParticleSortingOrder, sortingLayer, orderInLayer)
FIELDS(SetUGUIRenderQueue, renderQueue, setChildren)

namespace {
void SetOrder(Renderer& renderer, const std::string& layer, int order, Component& setter) {
  renderer.sortingLayerName = layer;
  renderer.sortingOrder = order;
  setter.SetEnabled(false);
}
}  // namespace

void MeshSortingOrder::OnCreated() {
  SetOrder(*GetComponent<MeshRenderer>(), sotingLayer, orderInLayer, *this);
}
void SkinnedMeshSortingOrder::OnCreated() {
  SetOrder(*GetComponent<SkinnedMeshRenderer>(), sortingLayer, orderInLayer, *this);
}
void ParticleSortingOrder::OnCreated() {
  auto renderer = GetComponent<ParticleRenderer>();
  // Without both parts on the object nothing is set, and the component stays enabled.
  if (renderer && GetComponent<ParticleSystem>())
    SetOrder(*renderer, sortingLayer, orderInLayer, *this);
}

void SetUGUIRenderQueue::OnStarted() {
  for (const Ref<Graphic>& graphic : setChildren ? object->GetComponentsInChildren<Graphic>(true)
                                                 : object->GetComponents<Graphic>()) {
    // Materials can be shared, so writing to the original would move other graphics too.
    graphic->material = graphic->material ? CopyAsset(graphic->material) : MakeAsset<Material>();
    graphic->material->numbers["renderQueue"] = static_cast<float>(renderQueue);
    made_.push_back(graphic->material);
  }
}
void SetUGUIRenderQueue::OnDestroyed() {
  for (const Ref<Material>& material : made_) DestroyAsset(material);
}

}  // namespace client
