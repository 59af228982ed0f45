/*
 * Turns a list of points into a flat ribbon mesh and hands it to a mesh filter. Init finds or adds
 * the components, starts a new buffer and builds everything; later frames rebuild the parts whose
 * update flags are set. The buffer keeps vertices, texture coordinates and colours apart, and its
 * Apply copies them into the mesh when one of them was rebuilt. They share one layout of four
 * vertices for each segment, so all of them must be rebuilt when the number of points changes.
 */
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
  // Points that coincide have no direction; they give a zero vector instead of a division by zero.
  return length > 0 ? v * (1 / length) : Vec3();
}
// The direction turned a quarter to the left.
Vec3 Turned(Vec3 direction) { return Normalized({-direction.y, direction.x}); }
Color Product(Color a, Color b) { return {a.r * b.r, a.g * b.g, a.b * b.b, a.a * b.a}; }
}  // namespace

void Line2DRenderer::OnStarted() {
  Init();
  // Init has already built the line, so a static one needs no further frames.
  if (isStatic) SetEnabled(false);
}
void Line2DRenderer::OnDestroyed() { lineMeshBuffer_.Release(); }

void Line2DRenderer::Init() {
  auto findOrAdd = [this]<class T>(Ref<T>& component) {
    if (!component) component = GetComponent<T>();
    if (!component) component = object->AddComponent<T>();
  };
  findOrAdd(meshFilter);
  findOrAdd(meshRenderer);
  if (meshRenderer->sharedMaterials.empty())
    meshRenderer->sharedMaterials = {Resources::Load<Material>("Line2DRenderer-Default")};
  // Init can run again, and the assignment below drops the old buffer, so its mesh has to be
  // destroyed first.
  lineMeshBuffer_.Release();
  lineMeshBuffer_ = Line2DMeshBuffer(meshFilter);
  if (points.empty()) {
    constexpr Color gray{0.5f, 0.5f, 0.5f, 1};
    points = {{{0, 1}, 1, gray}, {{0, 2}, 1, gray}};
  }
  UpdateCompleteLine();
}

void Line2DRenderer::UpdateCompleteLine() {
  if (!meshFilter) return;  // Init has not run
  lineMeshBuffer_.UpdateLine(points, offsetU, tilingU, offsetV, tilingV, useWorldSpace,
                             useStraightTangent, colorTint, widthMultiplier);
  lineMeshBuffer_.Apply();
}

void Line2DRenderer::OnFrame() {
  if (updateVerts)
    lineMeshBuffer_.UpdateVertices(points, useWorldSpace, useStraightTangent, widthMultiplier);
  if (updateUvs) lineMeshBuffer_.UpdateUVs(points, offsetU, tilingU, offsetV, tilingV);
  if (updateColors) lineMeshBuffer_.UpdateColors(points, colorTint);
  lineMeshBuffer_.Apply();
}

// --- the mesh

void Line2DMeshBuffer::UpdateLine(Points points, float offsetU, float tilingU, float offsetV,
                                  float tilingV, bool useWorldSpace, bool useStraightTangent,
                                  Color tint, float widthMultiplier) {
  UpdateVertices(points, useWorldSpace, useStraightTangent, widthMultiplier);
  UpdateColors(points, tint);
  UpdateUVs(points, offsetU, tilingU, offsetV, tilingV);
}

void Line2DMeshBuffer::UpdateVertices(Points points, bool useWorldSpace, bool useStraightTangent,
                                      float widthMultiplier) {
  if (points.size() < 2) return;
  isDirty_ = true;
  size_t pieces = points.size() - 1;
  vertices_.resize(pieces * 4);
  triangles_.clear();

  auto direction = [&](size_t i) { return Normalized(points[i + 1].pos - points[i].pos); };
  // From the centre line to the first edge; `before` is the tangent at the previous point.
  auto tangentAt = [&](size_t i, Vec3 before) {
    // The ends touch just one segment and stand square to it.
    if (i == 0 || i == pieces) return Turned(direction(i == 0 ? 0 : pieces - 1));
    // The sum of two unit directions lies midway between them: right (1, 0) and then up (0, 1)
    // give the tangent (-0.71, 0.71).
    if (useStraightTangent) return Turned(direction(i - 1) + direction(i));
    // This mixes in the tangent of the previous point, so the tangents have to be worked out in
    // order from the start.
    return Normalized(Turned(direction(i)) + before);
  };
  Vec3 tangent = tangentAt(0, {});
  for (size_t i = 0; i < pieces; ++i) {
    size_t at = i * 4;
    auto addEnd = [&](size_t vertex, const Line2DPoint& point) {
      // The width counts to each side: 1 with a multiplier of 1 makes a ribbon 2 across.
      Vec3 edge = tangent * (point.width * widthMultiplier);
      for (Vec3 corner : {point.pos + edge, point.pos - edge})
        vertices_[vertex++] = useWorldSpace ? filter_->object->ToLocal(corner) : corner;
    };
    addEnd(at, points[i]);
    // The next segment starts with this same tangent, so with equal widths the two share their
    // edge and leave no gap at the corner.
    tangent = tangentAt(i + 1, tangent);
    addEnd(at + 2, points[i + 1]);
    // Corners 0 and 1 are the two edges at the start, 2 and 3 those at the end. The second segment
    // begins at 4 and gets 4, 6, 5 and 6, 7, 5.
    for (int corner : {0, 2, 1, 2, 3, 1}) triangles_.push_back(static_cast<int>(at) + corner);
  }
}

void Line2DMeshBuffer::UpdateUVs(Points points, float offsetU, float tilingU, float offsetV,
                                 float tilingV) {
  if (points.size() < 2) return;
  isDirty_ = true;
  uvs_.clear();
  float length = 0;
  for (size_t i = 0; i + 1 < points.size(); ++i) {
    float from = length;
    // The length runs on across segments: with no offset and a tiling of 1, segments 2 and 3 long
    // get u from 0 to 2 and from 2 to 5.
    length += (points[i + 1].pos - points[i].pos).Length();
    for (float at : {from, length})
      for (float edge : {1.f, 0.f})
        uvs_.push_back({(at + offsetU) * tilingU, (offsetV + edge) * tilingV});
  }
}

void Line2DMeshBuffer::UpdateColors(Points points, Color tint) {
  if (points.size() < 2) return;
  isDirty_ = true;
  // Each end gives its colour to both of its edges, in the order of the vertices.
  colors_.clear();
  for (size_t i = 0; i + 1 < points.size(); ++i)
    for (size_t end : {i, i + 1})
      colors_.insert(colors_.end(), 2, Product(points[end].color, tint));
}

void Line2DMeshBuffer::Apply() {
  // Without a filter the flag is not cleared, because the exchange is then not reached.
  if (!filter_ || !std::exchange(isDirty_, false)) return;
  if (!mesh_) mesh_ = MakeAsset<Mesh>("Line2DMesh");
  mesh_->vertices = vertices_;
  mesh_->subMeshes.assign(1, triangles_);
  mesh_->uv = uvs_;
  mesh_->colors = colors_;
  mesh_->RecalculateBounds();
  filter_->mesh = mesh_;
}

void Line2DMeshBuffer::Release() {
  if (mesh_) DestroyAsset(mesh_);
}

}  // namespace slots
