#pragma once
// Small components with which a design sets how it is drawn.

namespace client::legacy {

class SortingLayerOrder : public Component {
  COMPONENT(SortingLayerOrder, Component)
 public:
  enum class Type { MESH, SKINNED_MESH, PARTICLE, SPRITE };  // of the renderer beside it

  Type type = Type::MESH;
  std::string sortingLayer;
  int orderInLayer = 0;

  void ApplySortingLayer();
  void UpdateSortingLayer(std::string layer, int order);

 protected:
  void OnCreated() override { ApplySortingLayer(); }
};
ENUM_NAMES(SortingLayerOrder::Type, MESH, SKINNED_MESH, PARTICLE, SPRITE)

class CameraRatio : public Component {
  COMPONENT(CameraRatio, Component)
 public:
  Ref<Camera> target;
  Vec2 ratio;

 protected:
  void OnEnabled() override;
};

// Fades all renderers under its object, which start invisible.
class SimpleFade : public Component {
  COMPONENT(SimpleFade, Component)
 public:
  void SetRendererObjects();
  // Out, or in. The time is a rate: alpha a second.
  Routine FadeAll(bool fade, float fadeTime, float fadeDelay);

 protected:
  void OnCreated() override { SetRendererObjects(); }

 private:
  void SetColor(Color color);

  std::vector<Ref<Renderer>> rendererObjects;
};

// The runtime has classes of these two names as well.
namespace design {

// Designs are made for a screen of 9 by 16.
namespace ScreenSizeRatio {
inline constexpr float widthRatio = 9, heightRatio = 16;
float ScreenRatio();  // how much taller the screen was when this was first asked
void ApplyCanvasRatio();
}  // namespace ScreenSizeRatio

// Shows and hides pay lines: one mesh on each child.
class PayLineController : public Component {
  COMPONENT(PayLineController, Component)
 public:
  void Show(int lineIndex) { Enable(lineIndex, true); }
  void Hide(int lineIndex) { Enable(lineIndex, false); }
  void ShowAll() { EnableAll(true); }
  void HideAll() { EnableAll(false); }

 protected:
  void OnCreated() override;

 private:
  void Enable(int lineIndex, bool enable);
  void EnableAll(bool enable);

  std::vector<Ref<MeshRenderer>> payLineObjects;
};

}  // namespace design

}  // namespace client::legacy
