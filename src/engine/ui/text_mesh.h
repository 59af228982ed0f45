#pragma once
#include "engine/ui/renderer.h"
#include "engine/ui/text.h"

namespace engine {

// A text in world space, measured like a Text.
class TextMesh : public Renderer {
  COMPONENT(TextMesh, Renderer)
 public:
  std::string text;
  Ref<Font> font;
  int fontSize = 13;
  float characterSize = 1;  // world height of a character at fontSize 10
  float lineSpacing = 1;
  TextAnchor anchor = TextAnchor::UpperLeft;
  Color color;

 protected:
  Bounds LocalBounds() const override;
};

}  // namespace engine
