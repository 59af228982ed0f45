#include "slots/framework/foundation/display/line_2d_renderer.h"

#include "engine/ui/renderer.h"

namespace slots {

FIELDS(Line2DPoint, pos, width, color)
FIELDS(Line2DRenderer, useWorldSpace, useStraightTangent, isStatic, updateVerts, updateUvs,
       updateColors, offsetU, offsetV, tilingU, tilingV, showHandles, points, colorTint,
       widthMultiplier, meshRenderer, meshFilter)
METHODS(Line2DRenderer, Init, UpdateCompleteLine, Apply)

namespace {
Vec3 Normalized(Vec3 v) {
  float length = v.Length();
  return length > 0 ? v * (1 / length) : Vec3();
}
// A quarter to the left.
Vec3 Turned(Vec3 direction) { return Normalized({-direction.y, direction.x}); }
Color Product(Color a, Color b) { return {a.r * b.r, a.g * b.g, a.b * b.b, a.a * b.a}; }
}  // namespace

void Line2DRenderer::OnStarted() {
  Init();
  if (isStatic) SetEnabled(false);
}
void Line2DRenderer::OnDestroyed() {
  if (mesh_) DestroyAsset(mesh_);
}

void Line2DRenderer::Init() {
  auto findOrAdd = [this]<class T>(Ref<T>& component) {
    if (!component) component = GetComponent<T>();
    if (!component) component = object->AddComponent<T>();
  };
  findOrAdd(meshFilter);
  findOrAdd(meshRenderer);
  if (meshRenderer->sharedMaterials.empty())
    meshRenderer->sharedMaterials = {Resources::Load<Material>("Line2DRenderer-Default")};
  if (!mesh_) mesh_ = MakeAsset<Mesh>("Line2DMesh");
  meshFilter->mesh = mesh_;
  if (points.empty()) {
    constexpr Color gray{0.5f, 0.5f, 0.5f, 1};
    points = {{{0, 1}, 1, gray}, {{0, 2}, 1, gray}};
  }
  UpdateCompleteLine();
}

void Line2DRenderer::Update(bool vertices, bool uvs, bool colors) {
  if (points.size() < 2 || !mesh_) return;
  if (vertices) UpdateVertices();
  if (uvs) UpdateUVs();
  if (colors) UpdateColors();
}

void Line2DRenderer::UpdateVertices() {
  size_t pieces = points.size() - 1;
  mesh_->vertices.resize(pieces * 4);
  mesh_->subMeshes.resize(1);
  std::vector<int>& triangles = mesh_->subMeshes[0];
  triangles.clear();

  auto direction = [&](size_t i) { return Normalized(points[i + 1].pos - points[i].pos); };
  // To the first edge at a point, by that at the point before.
  auto tangentAt = [&](size_t i, Vec3 before) {
    if (i == 0 || i == pieces) return Turned(direction(i == 0 ? 0 : pieces - 1));
    if (useStraightTangent) return Turned(direction(i - 1) + direction(i));
    return Normalized(Turned(direction(i)) + before);
  };
  Vec3 tangent = tangentAt(0, {});
  for (size_t i = 0; i < pieces; ++i) {
    size_t at = i * 4;
    auto addEnd = [&](size_t vertex, const Line2DPoint& point) {
      Vec3 edge = tangent * (point.width * widthMultiplier);
      for (Vec3 corner : {point.pos + edge, point.pos - edge})
        mesh_->vertices[vertex++] = useWorldSpace ? meshFilter->object->ToLocal(corner) : corner;
    };
    addEnd(at, points[i]);
    tangent = tangentAt(i + 1, tangent);
    addEnd(at + 2, points[i + 1]);
    for (int corner : {0, 2, 1, 2, 3, 1}) triangles.push_back(static_cast<int>(at) + corner);
  }
  mesh_->RecalculateBounds();
}

void Line2DRenderer::UpdateUVs() {
  mesh_->uv.clear();
  float length = 0;
  for (size_t i = 0; i + 1 < points.size(); ++i) {
    float from = length;
    length += (points[i + 1].pos - points[i].pos).Length();
    for (float at : {from, length})
      for (float edge : {1.f, 0.f})
        mesh_->uv.push_back({(at + offsetU) * tilingU, (offsetV + edge) * tilingV});
  }
}

void Line2DRenderer::UpdateColors() {
  mesh_->colors.clear();
  for (size_t i = 0; i + 1 < points.size(); ++i)
    for (size_t end : {i, i + 1})
      mesh_->colors.insert(mesh_->colors.end(), 2, Product(points[end].color, colorTint));
}

}  // namespace slots
