#pragma once
#include "slots/legacy/hub/common.h"
#include "zqlibs/text/score_text.h"

namespace client::legacy {

// Keeps a text or a number, and shows it converted on a canvas text or a mesh text.
class ConvertedText : public Component {
  COMPONENT(ConvertedText, Component)
 public:
  enum class TextType { Normal, Text_MultiLang, Num_Symbol, Num_Country };

  TextType type = TextType::Normal;
  int optionNumSymbolCount = 0;  // the width that numbers are shortened to: 3, 4, 6 or 8
  bool optionConvertWhenStart = false;
  // None: the one beside it. The canvas text wins.
  Ref<engine::Text> canvasTextTarget;
  Ref<zqLudraText> zqTextTarget;

  const std::string& TextValue() const { return textValue; }
  void SetTextValue(std::string text);
  double NumValue() const { return numValue; }
  void SetNumValue(double value);
  void SetInitValue(bool clear);
  void SetFontType(Ref<Font> font);
  std::string Shown();
  virtual void Show(std::string text);  // as it is

 protected:
  void OnStarted() override;
  virtual const TextConversions& Conversions() const { return CasinoTextShared::Current(); }
  virtual Ref<Font> SharedFont() const { return {}; }  // none: it keeps its own

 private:
  bool FindTargets();  // whether there is one

  double numValue = 0;
  std::string textValue;
};
ENUM_NAMES(ConvertedText::TextType, Normal, Text_MultiLang, Num_Symbol, Num_Country)

}  // namespace client::legacy
