#pragma once

#include "engine/ui/describable.h"

namespace client::zq {

// Within a row the columns read left, right, centre.
enum class TEXT_ANCHOR {
  UpperLeft,
  UpperRight,
  UpperCenter,
  MiddleLeft,
  MiddleRight,
  MiddleCenter,
  LowerLeft,
  LowerRight,
  LowerCenter
};
ENUM_NAMES(TEXT_ANCHOR, UpperLeft, UpperRight, UpperCenter, MiddleLeft, MiddleRight, MiddleCenter,
           LowerLeft, LowerRight, LowerCenter)
enum class TEXT_ALIGNMENT { left, right, center };
ENUM_NAMES(TEXT_ALIGNMENT, left, right, center)
enum class TEXT_COMPONENT { Main, Shadow, Outline };

struct TextProperties {
  RECORD(TextProperties)
  std::string text = "Hello World!";
  Ref<Font> font;
  Ref<Material> customFillMaterial;
  int resolution = 16;  // of the glyphs, in pixels
  float size = 16;      // in the world
  TEXT_ANCHOR textAnchor = TEXT_ANCHOR::UpperLeft;
  TEXT_ALIGNMENT textAlignment = TEXT_ALIGNMENT::left;
  float textSpacing = 0;
  float lineSpacing = 1;
  Color fontColorTop, fontColorBottom;
  bool enableShadow = false;
  Color shadowColor{0, 0, 0, 1};
  Vec3 shadowDistance{0, -1, 0};  // in tenths of the size
  bool enableOutline = false;
  Color outlineColor{0, 0, 0, 1};
  float outLineWidth = 0.3f;  // in tenths of the size
  bool highQualityOutline = false;
};

// A text in the world with a gradient, a shadow and an outline. Its mesh holds several copies of
// the text: the shadow, those of the outline, and the text itself last. All changes of one frame
// cost one rebuild at its end.
class zqLudraText : public Component, public Describable {
  COMPONENT(zqLudraText, Component)
 public:
  bool updateAlwaysOnEnable = false;
  bool dontOverrideMaterials = false;
  bool GUIChanged = false;  // not read: the authoring editor leaves it in content

  void Describe(Description& out) override;

  const TextProperties& Properties() const { return _privateProperties; }
  const std::string& Text() const { return _privateProperties.text; }
  void SetText(std::string text) { Change().text = std::move(text); }
  Ref<Font> FontType() const { return _privateProperties.font; }
  void SetFontType(Ref<Font> font);
  void SetCustomFillMaterial(Ref<Material> material) { Change().customFillMaterial = material; }
  void SetResolution(int pixels) { Change().resolution = pixels; }
  void SetSize(float size) { Change().size = size; }
  void SetTextanchor(TEXT_ANCHOR anchor) { Change().textAnchor = anchor; }
  void SetTextalignment(TEXT_ALIGNMENT alignment) { Change().textAlignment = alignment; }
  void SetTextSpacing(float spacing) { Change().textSpacing = spacing; }
  void SetLineSpacing(float spacing) { Change().lineSpacing = spacing; }
  void SetEnableShadow(bool enable) { Change().enableShadow = enable; }
  void SetShadowDistance(Vec3 distance) { Change().shadowDistance = distance; }
  void SetEnableOutline(bool enable) { Change().enableOutline = enable; }
  void SetOutLineWidth(float width) { Change().outLineWidth = width; }
  void SetHighQualityOutline(bool high) { Change().highQualityOutline = high; }

  // --- colours, which also reach the mesh at once
  void SetFontColorTop(Color color) { SetColor(color, _privateProperties.fontColorBottom); }
  void SetFontColorBottom(Color color) { SetColor(_privateProperties.fontColorTop, color); }
  void SetColor(Color top, Color bottom);
  void SetColor(Color color) { SetColor(color, color); }
  void SetShadowColor(Color color);
  void SetOutlineColor(Color color);

  // --- the mesh
  Vec3 FontSize() const;  // the extent of what is drawn
  int GetVertexCount() const;
  int GetInitialVertexToColorize(TEXT_COMPONENT part) const;
  int GetFinalVertexToColorize(TEXT_COMPONENT part) const;  // one past its last
  void RefreshMesh(bool updateTexureInfo = true);
  void FontTexureRebuild() { RefreshMesh(); }
  void ChangeFont();
  static void RefreshAll();

  // --- its place in the world
  Vec3 GetPosition() const { return object->Position(); }
  void SetPosition(Vec3 position) { object->SetPosition(position); }
  void SetPosX(float x) { AddPosX(x - GetPosition().x); }
  void SetPosY(float y) { AddPosY(y - GetPosition().y); }
  void SetPosZ(float z) { AddPosZ(z - GetPosition().z); }
  void AddPosition(Vec3 by) { SetPosition(GetPosition() + by); }
  void AddPosX(float x) { AddPosition({x, 0, 0}); }
  void AddPosY(float y) { AddPosition({0, y, 0}); }
  void AddPosZ(float z) { AddPosition({0, 0, z}); }
  void SetParent(Ref<SceneObject> parent) { object->SetParent(parent, true); }

 protected:
  void OnCreated() override;
  void OnEnabled() override;
  void OnLateFrame() override;
  void OnDisabled() override;
  void OnDestroyed() override;

 private:
  // What laying out one copy has measured.
  struct Extent {
    float width = 0;
    float heightSum = 0;  // of the glyphs' centres
    int lineBreaks = 0;
  };

  TextProperties& Change() {
    isDirty = true;
    return _privateProperties;
  }
  int OutlineCopies() const;
  void ApplyMaterial();
  void Colorize(TEXT_COMPONENT part, Color top, Color bottom);
  Extent AddCopy(const std::u32string& characters, Vec3 offset, Color top, Color bottom);
  void SetAnchor(const Extent& extent, size_t characters);

  TextProperties _privateProperties;
  Ref<Mesh> textMesh;
  Ref<Renderer> textRenderer;
  Ref<Font> watchedFont_;  // whose rebuilt texture rebuilds the mesh
  bool isDirty = false;
};

}  // namespace client::zq
