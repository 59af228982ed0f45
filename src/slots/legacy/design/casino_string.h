#pragma once
#include "slots/legacy/texts/converted_text.h"

namespace client::legacy {

// A text or number of a design, in one of two shared fonts.
class CasinoString : public ConvertedText {
  COMPONENT(CasinoString, ConvertedText)
 public:
  enum class ValueType { Text, Number };  // which of the shared fonts it takes

  // What all of them share.
  struct SharedState : TextConversions {
    Ref<Font> textCasinoFont, numberCasinoFont;
    bool useFont = false;  // the fonts stay, whatever a converter brings
  };
  static SharedState& Shared() { return RunState<SharedState>(); }

  ValueType valueType = ValueType::Text;

  // As it is shown.
  std::string Text() { return Shown(); }
  void SetText(std::string text) { Show(std::move(text)); }

 protected:
  const TextConversions& Conversions() const override { return Shared(); }
  Ref<Font> SharedFont() const override;
};
ENUM_NAMES(CasinoString::ValueType, Text, Number)

// Gives every CasinoString its conversions, which are those of CasinoTextConverter, and its fonts.
class CasinoStringConverter : public Component {
  COMPONENT(CasinoStringConverter, Component)
 public:
  Ref<Font> textFont, numberFont;

 protected:
  void OnCreated() override;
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
