#include "engine/ui/input_field.h"

#include "engine/ui/text.h"

namespace engine {

FIELDS(InputField, textComponent, placeholder, contentType, lineType, characterLimit, readOnly,
       onValueChanged, onEndEdit, onSubmit, text)
METHODS(InputField, SetText, Activate, Deactivate)

namespace {

struct Focus {  // the one field of a run that takes what is typed
  Ref<InputField> field;
};

size_t CharacterLength(char first) {
  auto byte = static_cast<unsigned char>(first);
  return byte >= 0xf0 ? 4 : byte >= 0xe0 ? 3 : byte >= 0xc0 ? 2 : 1;
}

char32_t Decode(std::string_view character) {
  if (character.size() == 1) return static_cast<unsigned char>(character[0]);
  char32_t code = static_cast<unsigned char>(character[0]) & (0x7f >> character.size());
  for (char next : character.substr(1)) code = code << 6 | (next & 0x3f);
  return code;
}

std::string Encode(char32_t c) {
  auto tail = [&](int shift) { return static_cast<char>(0x80 | (c >> shift & 0x3f)); };
  if (c < 0x80) return {static_cast<char>(c)};
  if (c < 0x800) return {static_cast<char>(0xc0 | c >> 6), tail(0)};
  if (c < 0x10000) return {static_cast<char>(0xe0 | c >> 12), tail(6), tail(0)};
  return {static_cast<char>(0xf0 | c >> 18), tail(12), tail(6), tail(0)};
}

// UTF-16 units of the character that begins with this byte; 0 inside of one.
int UnitsAt(char byte) {
  if ((byte & 0xc0) == 0x80) return 0;
  return CharacterLength(byte) == 4 ? 2 : 1;
}
int Units(std::string_view text) {
  int units = 0;
  for (char byte : text) units += UnitsAt(byte);
  return units;
}
std::string_view CutToUnits(std::string_view text, int limit) {
  int units = 0;
  for (size_t i = 0; i < text.size(); ++i)
    if ((units += UnitsAt(text[i])) > limit) return text.substr(0, i);
  return text;
}

bool IsDigit(char32_t c) { return c >= '0' && c <= '9'; }
bool IsLatin(char32_t c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z'); }

}  // namespace

void InputField::OnEnabled() { Show(); }
void InputField::OnDisabled() {
  Deactivate();
  Base::OnDisabled();
}

void InputField::Activate() {
  if (focused_ || !IsInteractable()) return;
  Focus& focus = RunState<Focus>();
  if (focus.field) focus.field->Deactivate();
  focus.field = this;
  focused_ = true;
}

void InputField::Deactivate() {
  if (!focused_) return;
  focused_ = false;
  RunState<Focus>().field = {};
  onEndEdit.Raise(text);
}

void InputField::Set(std::string_view to, bool notify) {
  if (characterLimit > 0) to = CutToUnits(to, characterLimit);
  if (to == text) return;
  text = to;
  Show();
  if (notify) onValueChanged.Raise(text);
}

void InputField::Show() {
  if (textComponent) {
    bool hidden = contentType == ContentType::Password || contentType == ContentType::Pin;
    std::string marks;
    if (hidden)
      for (char byte : text)
        if (UnitsAt(byte) > 0) marks += "●";
    textComponent->text = hidden ? marks : text;
  }
  if (placeholder) placeholder->SetEnabled(text.empty());
}

char32_t InputField::Filter(char32_t c) const {
  if (onValidateInput) return onValidateInput(text, Units(text), c);
  switch (contentType) {
    case ContentType::Standard:
    case ContentType::Password: return c;
    case ContentType::Pin: return IsDigit(c) ? c : 0;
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
    before = text;
    Show();
    onValueChanged.Raise(std::string(text));
  };
  while (!typed.empty() && focused_) {
    size_t length = std::min(CharacterLength(typed[0]), typed.size());
    char32_t c = Decode(typed.substr(0, length));
    typed.remove_prefix(length);
    if (c == '\b') {
      while (!text.empty() && UnitsAt(text.back()) == 0) text.pop_back();
      if (!text.empty()) text.pop_back();
    } else if (c == '\n' && lineType != LineType::MultiLineNewline) {
      changed();
      onSubmit.Raise(std::string(text));
      Deactivate();
    } else if (char32_t taken = c >= ' ' || c == '\n' ? Filter(c) : 0) {
      std::string added = Encode(taken);
      if (characterLimit <= 0 || Units(text) + Units(added) <= characterLimit) text += added;
    }
    changed();
  }
}

}  // namespace engine
