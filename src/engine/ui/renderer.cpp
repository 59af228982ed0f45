/*
 * Computes the boxes that renderers report and makes their private materials. The types here
 * override LocalBounds with a box in the object's own space, taken from a sprite, mesh, line or
 * text, and GetBounds turns that into an axis-aligned box in world space.
 */
#include "engine/ui/renderer.h"

#include "engine/ui/font.h"
#include "engine/ui/mesh.h"
#include "engine/ui/particle_system.h"
#include "engine/ui/text_mesh.h"

namespace engine {

FIELDS(Bounds, center, size)
FIELDS(Renderer, sortingLayerName, sortingOrder, sharedMaterials)
FIELDS(SpriteRenderer, sprite, color, flipX, flipY, size)
FIELDS(MeshFilter, mesh)
FIELDS(MeshRenderer)
FIELDS(SkinnedMeshRenderer, sharedMesh)
FIELDS(LineRenderer, positions, loop, useWorldSpace, startWidth, endWidth, startColor, endColor)
FIELDS(TrailRenderer, time, emitting, startWidth, endWidth, startColor, endColor)
FIELDS(SortingGroup, sortingLayerName, sortingOrder)
FIELDS(SpriteMask, sprite, frontSortingOrder, backSortingOrder)
FIELDS(Mesh, vertices, uv, uv2, colors, subMeshes, bounds)
FIELDS(TextMesh, text, font, fontSize, characterSize, lineSpacing, anchor, color)

Bounds Bounds::Around(std::span<const Vec3> points) {
  // No points give an empty box at the origin, and points[0] below is not read.
  if (points.empty()) return {};
  Vec3 low = points[0], high = low;
  for (Vec3 p : points) {
    low = {std::min(low.x, p.x), std::min(low.y, p.y), std::min(low.z, p.z)};
    high = {std::max(high.x, p.x), std::max(high.y, p.y), std::max(high.z, p.z)};
  }
  return {(low + high) * 0.5f, high - low};
}

Ref<Material> Renderer::GetMaterial() {
  // Once made, the copy is returned even if sharedMaterials has been changed since.
  if (own_) return own_;
  if (sharedMaterials.empty()) sharedMaterials.resize(1);
  own_ = sharedMaterials[0] ? CopyAsset(sharedMaterials[0]) : MakeAsset<Material>();
  sharedMaterials[0] = own_;
  return own_;
}

// The material is freed here because a renderer that was never active gets no OnDestroyed.
Renderer::~Renderer() { DestroyAsset(own_); }

Bounds Renderer::GetBounds() const {
  Bounds local = LocalBounds();
  Vec3 low = local.Min(), high = local.Max();
  std::array<Vec3, 8> corners;
  // The bits of i pick the corner: 5 takes the high x, the low y and the high z. All eight are
  // needed, because after a rotation any of them can be the outermost.
  for (size_t i = 0; i < corners.size(); ++i)
    corners[i] =
        object->ToWorld({i & 1 ? high.x : low.x, i & 2 ? high.y : low.y, i & 4 ? high.z : low.z});
  return Bounds::Around(corners);
}

namespace {
Bounds BoundsOf(const Ref<Sprite>& sprite, std::optional<Vec2> drawn = {}) {
  if (!sprite) return {};
  // 200 by 100 pixels at 100 pixels per unit measure 2 by 1. The lower limit prevents a division
  // by zero.
  Vec2 size = drawn.value_or(sprite->rect.Size() * (1 / std::max(sprite->pixelsPerUnit, 0.01f)));
  // The pivot lies at the origin: with pivot (0, 0), a size of 2 by 1 has its center at (1, 0.5).
  return {size * (Vec2{.5f, .5f} - sprite->pivot), size};
}
}  // namespace

Bounds SpriteRenderer::LocalBounds() const {
  Bounds bounds = BoundsOf(sprite, size);
  // A flip mirrors the sprite about its pivot, so the center changes sides and the size stays.
  if (flipX) bounds.center.x = -bounds.center.x;
  if (flipY) bounds.center.y = -bounds.center.y;
  return bounds;
}
Bounds SpriteMask::LocalBounds() const { return BoundsOf(sprite); }

Bounds MeshRenderer::LocalBounds() const {
  auto filter = GetComponent<MeshFilter>();
  return filter && filter->mesh ? filter->mesh->bounds : Bounds();
}
Bounds SkinnedMeshRenderer::LocalBounds() const {
  return sharedMesh ? sharedMesh->bounds : Bounds();
}

Bounds LineRenderer::LocalBounds() const {
  std::vector<Vec3> points = positions;
  // GetBounds applies the object's transform afterwards, so world points must first be brought
  // into local space.
  if (useWorldSpace)
    for (Vec3& point : points) point = object->ToLocal(point);
  Bounds bounds = Bounds::Around(points);
  float width = std::max(startWidth, endWidth);
  // Half of the larger width is added on each side in x and y.
  if (!points.empty()) bounds.size += {width, width, 0};
  return bounds;
}

void Mesh::Clear() {
  vertices.clear();
  uv.clear();
  uv2.clear();
  colors.clear();
  subMeshes.clear();
  bounds = {};
}

Bounds TextMesh::LocalBounds() const {
  float size = static_cast<float>(fontSize) * characterSize * 0.1f;
  Text::Extent extent = Text::MeasureText(text, size, 0, true);
  Vec2 room{extent.width, static_cast<float>(extent.lines) * Text::LineHeight(size, lineSpacing)};
  // The anchor counts row by row from the upper left: 5 is column 2 of row 1, which gives the
  // pivot (1, 0.5).
  int place = static_cast<int>(anchor);
  Vec2 pivot{static_cast<float>(place % 3) / 2, 1 - static_cast<float>(place / 3) / 2};
  return {room * (Vec2{.5f, .5f} - pivot), room};
}

}  // namespace engine
