/*
 * Turns the stored value into an integer, a floating-point number or a text for Value::As. Text
 * falls back on Integer and Integer on Number, which throws std::bad_any_cast for an empty value,
 * a reference or any other type.
 */
#include "engine/core/value.h"

namespace engine {

int64_t Value::Integer() const {
  if (auto* i = std::get_if<int64_t>(&data_)) return *i;
  double number = Number();
  // The negated test also sends NaN to 0, and 9e18 is below 2^63, so the cast cannot overflow.
  if (!(std::abs(number) < 9e18)) return 0;
  return static_cast<int64_t>(number);
}

double Value::Number() const {
  if (auto* b = std::get_if<bool>(&data_)) return *b;
  if (auto* i = std::get_if<int64_t>(&data_)) return static_cast<double>(*i);
  if (auto* d = std::get_if<double>(&data_)) return *d;
  if (auto* text = std::get_if<std::string>(&data_)) {
    double number = 0;
    std::from_chars(text->data(), text->data() + text->size(), number);
    return number;
  }
  throw std::bad_any_cast();
}

std::string Value::Text() const {
  if (auto* text = std::get_if<std::string>(&data_)) return *text;
  if (auto* b = std::get_if<bool>(&data_)) return *b ? "true" : "false";
  char buffer[32];
  auto written = std::holds_alternative<double>(data_)
                     ? std::to_chars(buffer, buffer + sizeof(buffer), Number())
                     : std::to_chars(buffer, buffer + sizeof(buffer), Integer());
  return {buffer, written.ptr};
}

}  // namespace engine
