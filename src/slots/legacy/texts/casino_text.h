#pragma once
// Numbers and texts of the machines, on a canvas text or a mesh text.
#include "engine/core/component.h"
#include "engine/core/math.h"

namespace engine {
class Font;
class Text;
}  // namespace engine

namespace client::zq {
class zqLudraText;
}

namespace client::legacy {

class CasinoString;

// Converts its value for the text beside it, and shrinks its object where that gets too large.
class CasinoText : public Component {
  COMPONENT(CasinoText, Component)
 public:
  enum class TextType { Normal, Text_MultiLang, Num_Symbol, Num_Country };

  Vec2 preferredSize;
  Vec2 fontLimitedSize;  // 0: no limit on that axis
  TextType type = TextType::Normal;
  int optionNumSymbolCount = 0;
  bool optionConvertWhenStart = false;
  Ref<Text> canvasTextTarget;
  Ref<zq::zqLudraText> zqTextTarget;

  const std::string& TextValue() const { return textValue; }
  void SetTextValue(std::string text);
  double NumValue() const { return numValue; }
  void SetNumValue(double number);
  std::string TextOut();  // as it is shown
  void SetTextOut(std::string text);
  void SetInitValue(bool clear);
  void SetFontType(Ref<Font> font);
  Vec3 CurrentLocalScale();  // that of the design
  void FontResizingUpdate();

 protected:
  void OnStarted() override;
  virtual bool FitsCanvasText() const { return true; }

 private:
  void FindTargets();

  double numValue = 0;
  std::string textValue;
  Vec3 currentLocalScale;
  bool isResizeDue_ = false;
};
ENUM_NAMES(CasinoText::TextType, Normal, Text_MultiLang, Num_Symbol, Num_Country)

// Fits only mesh texts.
class CasinoText2 : public CasinoText {
  COMPONENT(CasinoText2, CasinoText)
 protected:
  bool FitsCanvasText() const override { return false; }
};

// Writes to the CasinoText or the CasinoString of an object, whichever it has.
class TextBase {
 public:
  TextBase() = default;
  explicit TextBase(Ref<SceneObject> target) : target(target) {}

  Ref<SceneObject> target;

  bool Initialized() const { return casinoText || casinoString; }
  void Initialize();
  void FindComponent();  // also below the target

  std::string Text();
  void SetText(std::string text);
  double NumValue();
  void SetNumValue(double number);
  void SetInitValue(bool clear);
  // Only of a CasinoString with a mesh text.
  void SetFontColor(Color top, Color bottom);
  void SetOutlineColor(Color color);
  void SetShadowColor(Color color);

 private:
  bool HasText();
  Ref<zq::zqLudraText> MeshTextFor(std::string_view operation);

  Ref<CasinoText> casinoText;
  Ref<CasinoString> casinoString;
};

// Scales the numbers of a pay table with the bet. What they show at first counts for the base bet.
class FreeGamePayTableSetting {
 public:
  // The type is "CasinoText", or anything else for CasinoString.
  void Setting(Ref<SceneObject> payTableObject, std::string_view type, int baseBetMoney,
               double betMoney);

 private:
  bool isSetTable = false;
  std::vector<double> restorePayTable;
};

}  // namespace client::legacy
