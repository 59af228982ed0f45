#pragma once
#include "slots/legacy/hub/common.h"
#include "zqlibs/text/score_text.h"

namespace client::legacy {

// A text or number of a design, shown by the canvas text or the mesh text beside it.
class CasinoString : public Component {
  COMPONENT(CasinoString, Component)
 public:
  enum class ValueType { Text, Number };  // which of the shared fonts it takes
  enum class TextType { Normal, Text_MultiLang, Num_Symbol, Num_Country };

  // What all of them share.
  struct SharedState : TextConversions {
    Ref<Font> textCasinoFont, numberCasinoFont;
    bool useFont = false;  // the fonts stay, whatever a converter brings
  };
  static SharedState& Shared() { return RunState<SharedState>(); }

  ValueType valueType = ValueType::Text;
  TextType type = TextType::Normal;
  double numValue = 0;
  std::string textValue;
  int optionNumSymbolCount = 0;  // the width that numbers are shortened to: 3, 4, 6 or 8
  bool optionConvertWhenStart = false;
  Ref<engine::Text> canvasTextTarget;
  Ref<zqLudraText> zqTextTarget;

  std::string Text() const;
  void SetText(std::string text);  // as it is
  const std::string& TextValue() const { return textValue; }
  void SetTextValue(std::string text);
  double NumValue() const { return numValue; }
  void SetNumValue(double value);
  void SetInitValue(bool clear);
  void SetFontType(Ref<Font> font);

 protected:
  void OnStarted() override;

 private:
  void FindTargets();
};
ENUM_NAMES(CasinoString::ValueType, Text, Number)
ENUM_NAMES(CasinoString::TextType, Normal, Text_MultiLang, Num_Symbol, Num_Country)

// Gives every CasinoString its conversions, which are those of CasinoTextConverter, and its fonts.
class CasinoStringConverter : public Component {
  COMPONENT(CasinoStringConverter, Component)
 public:
  Ref<Font> textFont, numberFont;

 protected:
  void OnCreated() override;
};

// Keeps the characters of a canvas text in its font's texture.
class CanvasTextUpdater : public Component {
  COMPONENT(CanvasTextUpdater, Component)
 public:
  Ref<Text> target;

  void RefreshFont();
  static void RefreshAll();

 protected:
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  Ref<Font> watchedFont_;
};

// The two texts of something that a bonus game lets the player touch.
class CasinoStringInfo : public Component {
  COMPONENT(CasinoStringInfo, Component)
 public:
  Ref<CasinoString> touchText, centerText;
};

class CasinoStringInfoController : public CasinoStringInfo {
  COMPONENT(CasinoStringInfoController, CasinoStringInfo)
 public:
  void SetTouch(bool touched) { isTouch = touched; }
  bool GetisTouch() const { return isTouch; }
  void SetText(std::optional<int> value);  // 0 reads "Collect"

 private:
  bool isTouch = false;
};

}  // namespace client::legacy
