#pragma once
#include "engine/ui/button.h"

namespace engine {

class Text;

enum class ContentType {
  Standard,
  IntegerNumber,
  DecimalNumber,
  Alphanumeric,
  Name,
  EmailAddress,
  Password,
  Pin,
};
ENUM_NAMES(ContentType, Standard, IntegerNumber, DecimalNumber, Alphanumeric, Name, EmailAddress,
           Password, Pin)

enum class LineType { SingleLine, MultiLineSubmit, MultiLineNewline };
ENUM_NAMES(LineType, SingleLine, MultiLineSubmit, MultiLineNewline)

class InputField : public Selectable, public PointerClickHandler {
  COMPONENT(InputField, Selectable)
 public:
  Ref<Text> textComponent;   // shows the text, or one mark per character of a password
  Ref<Graphic> placeholder;  // shown while there is no text
  ContentType contentType = ContentType::Standard;
  LineType lineType = LineType::SingleLine;
  int characterLimit = 0;  // in UTF-16 units; 0: none
  bool readOnly = false;

  Event<const std::string&> onValueChanged;  // also for changes by code
  Event<const std::string&> onEndEdit;       // on losing the focus, or when the player confirms
  Event<const std::string&> onSubmit;        // only when the player confirms

  // Called for each typed character with the text so far and the position. Returns the character to
  // insert, or 0 to reject it.
  std::function<char32_t(const std::string& text, int position, char32_t added)> onValidateInput;

  const std::string& GetText() const { return text; }
  // Sets the text from code: cut at the limit but not filtered. Raises onValueChanged on a change.
  void SetText(std::string_view value) { Set(value, true); }
  void SetTextWithoutNotify(std::string_view value) { Set(value, false); }

  static Ref<InputField> Focused();  // the field that receives typing
  bool IsFocused() const { return focused_; }
  void Activate();    // takes the focus; another field that has it ends its editing
  void Deactivate();  // ends the editing

  // Appends typed characters, filtered and limited. '\b' deletes a character and '\n' confirms.
  // Does nothing without the focus.
  void Type(std::string_view typed);

  void OnPointerClick(PointerEvent&) override { Activate(); }

 protected:
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void Set(std::string_view value, bool notify);
  void Show();
  char32_t Filter(char32_t added) const;

  std::string text;
  bool focused_ = false;
};

}  // namespace engine
