/*
 * Keeps the text of an input field and the focus that decides which field is typed into. Code
 * changes the text through Set, which only cuts it, while typed characters go through Type and
 * Filter; both paths then call Show and raise onValueChanged. Focus is shared by the fields of a
 * run and has to agree with each field's focused_, so Activate and Deactivate change the two
 * together.
 */
#include "engine/ui/input_field.h"

#include "engine/text/text.h"
#include "engine/ui/font.h"
#include "engine/ui/text.h"

namespace engine {

FIELDS(InputField, textComponent, placeholder, contentType, lineType, characterLimit, readOnly,
       onValueChanged, onEndEdit, onSubmit, text)
METHODS(InputField, SetText, Activate, Deactivate)

namespace {

struct Focus {  // the one field of a run that takes what is typed
  Ref<InputField> field;
};

bool IsDigit(char32_t c) { return c >= '0' && c <= '9'; }
bool IsLatin(char32_t c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z'); }

}  // namespace

void InputField::OnEnabled() {
  Base::OnEnabled();
  Show();
}
void InputField::OnDisabled() {
  Deactivate();
  Base::OnDisabled();
}

Ref<InputField> InputField::Focused() { return RunState<Focus>().field; }

void InputField::Activate() {
  if (focused_ || !IsInteractable()) return;
  Focus& focus = RunState<Focus>();
  if (focus.field) focus.field->Deactivate();
  focus.field = this;
  focused_ = true;
}

void InputField::Deactivate() {
  if (!focused_) return;
  // Cleared before the event, so that a handler that calls Deactivate again returns at once and
  // one that activates another field finds the focus free.
  focused_ = false;
  RunState<Focus>().field = {};
  onEndEdit.Raise(text);
}

void InputField::Set(std::string_view to, bool notify) {
  std::string cut = characterLimit > 0 ? text::Substring(to, 0, characterLimit) : std::string(to);
  if (cut == text) return;
  text = std::move(cut);
  Show();
  if (notify) onValueChanged.Raise(text);
}

void InputField::Show() {
  if (textComponent) {
    bool hidden = contentType == ContentType::Password || contentType == ContentType::Pin;
    std::string marks;
    // NextCharacter moves past a whole character, so a letter of two bytes gets one mark.
    if (hidden)
      for (size_t at = 0; at < text.size(); text::NextCharacter(text, at)) marks += "●";
    textComponent->text = hidden ? marks : text;
  }
  if (placeholder) placeholder->SetEnabled(text.empty());
}

char32_t InputField::Filter(char32_t c) const {
  // A validator replaces the rules of contentType altogether.
  if (onValidateInput) return onValidateInput(text, text::Length(text), c);
  switch (contentType) {
    case ContentType::Standard:
    case ContentType::Password: return c;
    case ContentType::Pin: return IsDigit(c) ? c : 0;
    // Typing only appends, so the minus can come first only while the text is empty.
    case ContentType::IntegerNumber: return IsDigit(c) || (c == '-' && text.empty()) ? c : 0;
    case ContentType::DecimalNumber:
      return IsDigit(c) || (c == '-' && text.empty()) || (c == '.' && text.find('.') == text.npos)
                 ? c
                 : 0;
    case ContentType::Alphanumeric: return IsDigit(c) || IsLatin(c) ? c : 0;
    case ContentType::Name:
      return IsLatin(c) || c >= 0x80 || c == '\'' || c == '-' ||
                     (c == ' ' && !text.empty() && text.back() != ' ')
                 ? c
                 : 0;
    case ContentType::EmailAddress: {
      // strchr compares a single char, so characters beyond ASCII must not reach it.
      bool allowed = IsDigit(c) || IsLatin(c) || (c == '@' && text.find('@') == text.npos) ||
                     (c < 0x80 && std::strchr("!#$%&'*+-/=?^_`{|}~.", static_cast<int>(c)));
      return allowed ? c : 0;
    }
  }
  return c;
}

void InputField::Type(std::string_view typed) {
  if (!focused_ || readOnly) return;
  std::string before = text;
  auto changed = [&] {
    if (text == before) return;
    Show();
    onValueChanged.Raise(std::string(text));
    before = text;  // the handler may have shortened it
  };
  // Confirming ends the focus and with it the loop: from "ab\ncd" a single-line field takes "ab"
  // and drops the rest.
  for (size_t at = 0; at < typed.size() && focused_;) {
    char32_t c = text::NextCharacter(typed, at);
    if (c == '\b') {
      text = text::Substring(text, 0, std::max(text::Length(text) - 1, 0));
    } else if (c == '\n' && lineType != LineType::MultiLineNewline) {
      changed();
      onSubmit.Raise(std::string(text));
      Deactivate();
    } else if (char32_t taken = c >= ' ' || c == '\n' ? Filter(c) : 0) {
      std::string longer = text;
      text::Append(longer, taken);
      // A character that would exceed the limit is dropped and typing goes on: with 2 of 3 units
      // used, an emoji of 2 units is refused but a letter after it still fits.
      if (characterLimit <= 0 || text::Length(longer) <= characterLimit) text = std::move(longer);
    }
    changed();
  }
}

}  // namespace engine
