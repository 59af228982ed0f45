/*
 * Measures two renderers with their own scales set to one, keeps the ratio, and then sets the
 * target's scale to the source's times that ratio. The sync methods measure again only when either
 * reference has changed, so other changes of size need a call of Initialize. A separate small
 * component copies sorting settings to the mesh renderer on its object.
 */
#include "slots/framework/foundation/display/bounds_synchronizer.h"

#include "engine/ui/renderer.h"

namespace slots {

FIELDS(BoundsSynchronizer, source, target, syncWidth, syncHeight)
METHODS(BoundsSynchronizer, Initialize, SyncWidth, SyncHeight, SyncAll)
FIELDS(MeshRendererSortingLayer, sortingLayerName, sortingOrder)

namespace {
Vec3 SizeWithoutScale(const Renderer& renderer) {
  SceneObject& object = *renderer.object;
  Vec3 scale = object.LocalScale();
  // The scale must not count in the measured size, so it is one for the moment and then put back.
  object.SetLocalScale({1, 1, 1});
  Vec3 size = renderer.GetBounds().size;
  object.SetLocalScale(scale);
  return size;
}
}  // namespace

void BoundsSynchronizer::Initialize() {
  rate_ = {1, 1};
  currentSource_ = currentTarget_ = {};
  if (!source || !target) return;
  currentSource_ = source;
  currentTarget_ = target;
  Vec3 from = SizeWithoutScale(*source), to = SizeWithoutScale(*target);
  // A source 4 wide and a target 2 wide give 2, so a source scale of 1.5 makes the target's 3.
  if (to.x > 0) rate_.x = from.x / to.x;  // what shows nothing keeps the source's scale
  if (to.y > 0) rate_.y = from.y / to.y;
}

bool BoundsSynchronizer::IsReady() {
  if (source != currentSource_ || target != currentTarget_) Initialize();
  return source && target;
}

void BoundsSynchronizer::SyncWidth() {
  if (!IsReady()) return;
  target->object->SetLocalScale(
      {source->object->LocalScale().x * rate_.x, target->object->LocalScale().y, 0});
}
void BoundsSynchronizer::SyncHeight() {
  if (!IsReady()) return;
  target->object->SetLocalScale(
      {target->object->LocalScale().x, source->object->LocalScale().y * rate_.y, 0});
}
void BoundsSynchronizer::SyncAll() {
  SyncWidth();
  SyncHeight();
}
void BoundsSynchronizer::SyncAt(SyncType time) {
  if (syncWidth == time) SyncWidth();
  if (syncHeight == time) SyncHeight();
}

void MeshRendererSortingLayer::OnCreated() {
  auto mesh = GetComponent<MeshRenderer>();
  if (!mesh) return;
  mesh->sortingLayerName = sortingLayerName;
  mesh->sortingOrder = sortingOrder;
}

}  // namespace slots
