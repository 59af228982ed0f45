#pragma once
#include "engine/ui/renderer.h"
#include "engine/ui/text.h"

namespace engine {

// A text among the things of a scene, measured like a Text.
class TextMesh : public Renderer {
  COMPONENT(TextMesh, Renderer)
 public:
  std::string text;
  Ref<Font> font;
  int fontSize = 13;
  float characterSize = 1;  // a character of fontSize 10 is as high in the world
  float lineSpacing = 1;
  TextAnchor anchor = TextAnchor::UpperLeft;
  Color color;

 protected:
  Bounds LocalBounds() const override;
};

}  // namespace engine
