/*
 * Lays out a string as one mesh of textured quads, four vertices to a character. Most setters only
 * mark the component dirty, and OnLateFrame then calls RefreshMesh, which adds the copies through
 * AddCopy and moves them all into place with SetAnchor. The colour setters also write into the
 * existing vertices, for which they work out each part's range from the order of the copies.
 * AddCopy, Colorize and the range methods therefore have to agree on that order and on the number
 * of quads per copy.
 */
#include "zqlibs/text/ludra_text.h"

#include "engine/text/text.h"
#include "engine/ui/description.h"
#include "engine/ui/font.h"
#include "engine/ui/mesh.h"

namespace client::zq {

FIELDS(TextProperties, text, font, customFillMaterial, resolution, size, textAnchor, textAlignment,
       textSpacing, lineSpacing, fontColorTop, fontColorBottom, enableShadow, shadowColor,
       shadowDistance, enableOutline, outlineColor, outLineWidth, highQualityOutline)
FIELDS(zqLudraText, _privateProperties, updateAlwaysOnEnable, dontOverrideMaterials, GUIChanged)

namespace {

constexpr int kQuadVertices = 4, kQuadIndices = 6;

// Designs write a line break as a backslash and an n.
std::string WithLineBreaks(std::string_view raw) { return text::Replace(raw, "\\n", "\n"); }

// Line breaks are converted first, so that each counts as one character. The length of the result
// is the number of quads in a copy, which the colour ranges rely on.
std::u32string AnalizeText(std::string_view raw) {
  std::string plain = WithLineBreaks(raw);
  std::u32string characters;
  for (size_t at = 0; at < plain.size();) characters += text::NextCharacter(plain, at);
  return characters;
}

// How much of a line's width lies to the left of its origin.
float LeftShare(TEXT_ALIGNMENT alignment) {
  return alignment == TEXT_ALIGNMENT::right ? 1 : alignment == TEXT_ALIGNMENT::center ? 0.5f : 0;
}

// In the order of the corners in AddCopy. Swapping the first and third corner exchanges the two
// axes of the texture, for glyphs that are stored turned.
std::array<Vec2, kQuadVertices> TextureCorners(const Font::Glyph& glyph) {
  const Rect& uv = glyph.uv;
  Vec2 first{uv.Right(), uv.y}, third{uv.x, uv.Top()};
  if (glyph.flipped) std::swap(first, third);
  return {first, {uv.x, uv.y}, third, {uv.Right(), uv.Top()}};
}

}  // namespace

void zqLudraText::OnCreated() {
  Ref<MeshFilter> textMeshFilter = GetComponent<MeshFilter>();
  if (!textMeshFilter) textMeshFilter = object->AddComponent<MeshFilter>();
  textRenderer = GetComponent<Renderer>();
  if (!textRenderer) textRenderer = object->AddComponent<MeshRenderer>();
  // A mesh of its own: that of a clone's holder is still the original's.
  textMesh = textMeshFilter->mesh = MakeAsset<Mesh>(object->name + std::to_string(InstanceId()));
  ApplyMaterial();
}

void zqLudraText::ApplyMaterial() {
  Ref<Material> ofFont = FontType() ? FontType()->material : nullptr;
  Ref<Material> fill = _privateProperties.customFillMaterial;
  std::vector<Ref<Material>>& materials = textRenderer->sharedMaterials;
  // Done even where materials must not be overridden, so that the renderer has one at all.
  if (materials.empty()) materials = {ofFont};
  if (dontOverrideMaterials) return;
  // The texture coordinates point into the font's texture, so the fill has to show that one.
  if (fill && ofFont) fill->mainTexture = ofFont->mainTexture;
  if (fill)
    materials[0] = fill;
  else
    materials.resize(1);
}

void zqLudraText::OnEnabled() {
  // Remembered because OnDisabled has to unsubscribe from this very font, even if the text has
  // been given another since.
  watchedFont_ = FontType();
  if (watchedFont_) watchedFont_->onTextureRebuilt.Add(this, &zqLudraText::FontTexureRebuild);
  RefreshMesh();
}

void zqLudraText::OnDisabled() {
  if (watchedFont_) watchedFont_->onTextureRebuilt.RemoveAllOf(this);
}

// OnCreated made this mesh for this component alone, so it goes with it.
void zqLudraText::OnDestroyed() { DestroyAsset(textMesh); }

void zqLudraText::OnLateFrame() {
  if (std::exchange(isDirty, false)) RefreshMesh();
}

void zqLudraText::Describe(Description& out) {
  if (!Text().empty()) out.Line(text::Replace(WithLineBreaks(Text()), "\n", " "));
}

void zqLudraText::SetFontType(Ref<Font> font) {
  _privateProperties.font = font;
  ChangeFont();
}

void zqLudraText::ChangeFont() {
  isDirty = true;
  // The material changes at once while the mesh waits for the end of the frame. A custom fill
  // stays, and before OnCreated there is no renderer to change.
  if (textRenderer && FontType() && !dontOverrideMaterials &&
      !_privateProperties.customFillMaterial)
    textRenderer->sharedMaterials = {FontType()->material};
}

void zqLudraText::RefreshAll() {
  for (Ref<zqLudraText> each : World::Current().FindComponents<zqLudraText>())
    if (each->IsActive()) each->RefreshMesh();
}

// --- colours

void zqLudraText::SetColor(Color top, Color bottom) {
  Change().fontColorTop = top;
  Change().fontColorBottom = bottom;
  Colorize(TEXT_COMPONENT::Main, top, bottom);
}

void zqLudraText::SetShadowColor(Color color) {
  Change().shadowColor = color;
  Colorize(TEXT_COMPONENT::Shadow, color, color);
}

void zqLudraText::SetOutlineColor(Color color) {
  Change().outlineColor = color;
  Colorize(TEXT_COMPONENT::Outline, color, color);
}

void zqLudraText::Colorize(TEXT_COMPONENT part, Color top, Color bottom) {
  // The range comes from the present text and settings, but the mesh may still be that of the
  // previous ones, so the end is held to the vertices that exist.
  int end = std::min(GetFinalVertexToColorize(part), GetVertexCount());
  for (int i = GetInitialVertexToColorize(part); i < end; ++i)
    textMesh->colors[i] = i % kQuadVertices < 2 ? bottom : top;
}

int zqLudraText::OutlineCopies() const {
  return !_privateProperties.enableOutline ? 0 : _privateProperties.highQualityOutline ? 8 : 4;
}

// A part begins where the one before it ends, in the order shadow, outline, main. A part that is
// switched off thus has an empty range.
int zqLudraText::GetInitialVertexToColorize(TEXT_COMPONENT part) const {
  if (part == TEXT_COMPONENT::Shadow) return 0;
  return GetFinalVertexToColorize(part == TEXT_COMPONENT::Main ? TEXT_COMPONENT::Outline
                                                               : TEXT_COMPONENT::Shadow);
}

// With a shadow and a plain outline, "Hi" has 8 vertices per copy: the shadow ends at 8, the
// outline's four copies at 40 and the text at 48.
int zqLudraText::GetFinalVertexToColorize(TEXT_COMPONENT part) const {
  int copies = _privateProperties.enableShadow;
  if (part != TEXT_COMPONENT::Shadow) copies += OutlineCopies();
  if (part == TEXT_COMPONENT::Main) ++copies;
  return copies * kQuadVertices * static_cast<int>(AnalizeText(Text()).size());
}

// --- the mesh

Vec3 zqLudraText::FontSize() const { return textMesh ? textMesh->bounds.size : Vec3(); }

int zqLudraText::GetVertexCount() const {
  return textMesh ? static_cast<int>(textMesh->vertices.size()) : 0;
}

void zqLudraText::RefreshMesh(bool updateTexureInfo) {
  if (!textMesh) return;
  const TextProperties& look = _privateProperties;
  // Cleared before the early return, so that a text without font or characters leaves an empty
  // mesh and not the old one.
  textMesh->Clear();
  if (!look.font || look.text.empty()) return textMesh->RecalculateBounds();
  // Has to precede AddCopy, which takes a character without a glyph for the end of a line.
  if (updateTexureInfo) look.font->RequestCharacters(look.text, look.resolution);

  std::u32string characters = AnalizeText(look.text);
  textMesh->subMeshes.assign(1, {});
  if (look.enableShadow)
    AddCopy(characters, look.shadowDistance, look.shadowColor, look.shadowColor);
  for (int i = 0, copies = OutlineCopies(); i < copies; ++i) {
    // The copies stand evenly on a circle around the text: every 90 degrees for four, every 45 for
    // eight.
    float angle =
        2 * std::numbers::pi_v<float> * static_cast<float>(i) / static_cast<float>(copies);
    AddCopy(characters, Vec3(std::cos(angle), std::sin(angle)) * look.outLineWidth,
            look.outlineColor, look.outlineColor);
  }
  // The fill material is for the text alone.
  if (look.customFillMaterial && GetVertexCount() > 0) textMesh->subMeshes.emplace_back();
  // The copy without an offset is the one measured for the anchor. The text is not empty here, so
  // SetAnchor can divide by the number of characters.
  SetAnchor(AddCopy(characters, {}, look.fontColorTop, look.fontColorBottom), characters.size());
  textMesh->RecalculateBounds();
}

// Every character has a quad. One without a glyph ends the line, and its quad stays empty.
zqLudraText::Extent zqLudraText::AddCopy(const std::u32string& characters, Vec3 offset, Color top,
                                         Color bottom) {
  const TextProperties& look = _privateProperties;
  Mesh& mesh = *textMesh;
  const size_t first = mesh.vertices.size(), end = first + kQuadVertices * characters.size();
  mesh.vertices.resize(end);
  mesh.uv.resize(end);
  mesh.uv2.resize(end);
  mesh.colors.resize(end);
  std::vector<int>& indices = mesh.subMeshes.back();

  // From the glyphs' pixels to world units: size 16 at resolution 32 gives 0.5.
  const float scale = look.size / static_cast<float>(look.resolution);
  Extent extent;
  float distance = 0;
  size_t lineStart = first;
  auto endLine = [&](size_t lineEnd) {
    for (size_t v = lineStart; v < lineEnd; ++v)
      mesh.vertices[v].x -= LeftShare(look.textAlignment) * distance;
    extent.width = std::max(extent.width, std::exchange(distance, 0));
    lineStart = lineEnd + kQuadVertices;
  };

  for (size_t i = 0; i < characters.size(); ++i) {
    const size_t at = first + kQuadVertices * i;
    std::optional<Font::Glyph> glyph = look.font->GetGlyph(characters[i], look.resolution);
    if (!glyph) {
      endLine(at);
      ++extent.lineBreaks;
      // Six zeros make two triangles whose corners coincide, which draw nothing but keep six
      // indices per character.
      indices.resize(indices.size() + kQuadIndices);
      continue;
    }
    const Rect& quad = glyph->quad;
    if (characters[i] != ' ') extent.heightSum += scale * quad.Center().y;
    Vec3 pen = offset * (look.size * 0.1f) +
               Vec3(distance + look.textSpacing * static_cast<float>(i),
                    -look.lineSpacing * look.size * static_cast<float>(extent.lineBreaks));
    const Vec3 corners[] = {
        {quad.Right(), quad.Top()}, {quad.x, quad.Top()}, {quad.x, quad.y}, {quad.Right(), quad.y}};
    const std::array<Vec2, kQuadVertices> uv = TextureCorners(*glyph);
    for (int c = 0; c < kQuadVertices; ++c) {
      mesh.vertices[at + c] = pen + corners[c] * scale;
      mesh.uv[at + c] = uv[c];
      // Taken before alignment and anchor move the vertex, these coordinates run on across the
      // characters instead of starting anew in each.
      if (look.customFillMaterial) mesh.uv2[at + c] = mesh.vertices[at + c];
      mesh.colors[at + c] = c < 2 ? bottom : top;
    }
    // Two triangles that share the diagonal from corner 0 to 2, counted from the start of the
    // whole mesh.
    for (int corner : {0, 1, 2, 0, 2, 3}) indices.push_back(static_cast<int>(at) + corner);
    distance += scale * glyph->advance;
  }
  // The last line has no character that ends it.
  endLine(end);
  return extent;
}

void zqLudraText::SetAnchor(const Extent& extent, size_t characters) {
  const TextProperties& look = _privateProperties;
  int anchor = static_cast<int>(look.textAnchor);
  // Anchors come in rows of three whose columns have the order of TEXT_ALIGNMENT: MiddleRight is
  // 4, so column 1 (right) and row 1.
  auto column = static_cast<TEXT_ALIGNMENT>(anchor % 3);
  float height = look.lineSpacing * look.size * static_cast<float>(extent.lineBreaks);
  // Alignment has already moved the lines, so only the difference is left: left-aligned text 100
  // wide with a centre anchor moves by -50. Vertically, two breaks at size 16 and spacing 1 make a
  // height of 32, of which the middle row adds 16 and the lower 32; the average glyph centre is
  // then taken off.
  Vec3 shift((LeftShare(look.textAlignment) - LeftShare(column)) * extent.width,
             height * static_cast<float>(anchor / 3) / 2 -
                 extent.heightSum / static_cast<float>(characters));
  // Shadow and outline move along with the text, which keeps their offsets.
  for (Vec3& vertex : textMesh->vertices) vertex += shift;
}

}  // namespace client::zq
