/*
 * Stores a raw text or number and writes its converted form to a text component. The setters keep
 * the value, choose a conversion by type and hand the result to Show, which derived classes may
 * override. Targets are looked up on demand, so values can be written before OnStarted has run.
 */
#include "slots/legacy/texts/converted_text.h"

#include "app/texts/localized_ui.h"
#include "engine/ui/font.h"
#include "engine/ui/text.h"
#include "zqlibs/text/ludra_text.h"

namespace client::legacy {

FIELDS(ConvertedText, type, numValue, textValue, optionNumSymbolCount, optionConvertWhenStart,
       canvasTextTarget, zqTextTarget)

// Not only at the start: a machine writes its first values while it is being bound.
bool ConvertedText::FindTargets() {
  // Targets that are already assigned are kept; a missing one is looked up again at the next call.
  if (!canvasTextTarget) canvasTextTarget = GetComponent<Text>();
  if (!zqTextTarget) zqTextTarget = GetComponent<zqLudraText>();
  return canvasTextTarget || zqTextTarget;
}

void ConvertedText::OnStarted() {
  FindTargets();
  // Without this option, the component keeps the text it came with. Num_Country is the one type
  // that ends in the warning.
  if (optionConvertWhenStart) {
    if (type == TextType::Normal || type == TextType::Text_MultiLang)
      SetTextValue(textValue);
    else if (type == TextType::Num_Symbol)
      SetNumValue(numValue);
    else
      zqDebug::LogWarning("Normal type can not be converted.");
  }
  if (Ref<Font> font = SharedFont()) SetFontType(font);
  if (canvasTextTarget) canvasTextTarget->object->AddComponent<CanvasTextUpdater>();
}

std::string ConvertedText::Shown() {
  return !FindTargets() ? "" : canvasTextTarget ? canvasTextTarget->text : zqTextTarget->Text();
}

void ConvertedText::Show(std::string text) {
  if (!FindTargets()) return zqDebug::LogError("text component is not exist.");
  if (canvasTextTarget)
    canvasTextTarget->text = std::move(text);
  else
    zqTextTarget->SetText(std::move(text));
}

// The text comes by value, so OnStarted can pass textValue itself.
void ConvertedText::SetTextValue(std::string text) {
  textValue = std::move(text);
  Show(type == TextType::Text_MultiLang ? Conversions().Translated(textValue) : textValue);
}

// Relies on the order of the enum: Num_Country is its last entry, so plain ToText is left for
// values beyond it. Normal and Text_MultiLang numbers are shortened just like Num_Symbol.
void ConvertedText::SetNumValue(double value) {
  numValue = value;
  if (type > TextType::Num_Country) return Show(ToText(value));
  Show(type == TextType::Num_Country ? Conversions().AsCurrency(value)
                                     : Conversions().Shortened(value, optionNumSymbolCount));
}

// Goes straight to Show, so the display becomes empty instead of showing a converted 0.
void ConvertedText::SetInitValue(bool clear) {
  if (!clear) return;
  numValue = 0;
  textValue.clear();
  Show({});
}

void ConvertedText::SetFontType(Ref<Font> font) {
  if (!FindTargets()) return zqDebug::LogError("text component is not exist.");
  if (canvasTextTarget)
    canvasTextTarget->font = font;
  else
    zqTextTarget->SetFontType(font);
}

}  // namespace client::legacy
