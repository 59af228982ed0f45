#include "practice/platform/requests.h"

#include "engine/text/text.h"

namespace client::practice::web {

std::string Header(const Request& request, std::string_view name) {
  for (auto& [key, value] : request.headers)
    if (text::EqualsIgnoreCase(key, name)) return value;
  return {};
}
std::string Bearer(const Request& request) {
  std::string value = Header(request, "Authorization");
  return value.starts_with("Bearer ") ? value.substr(7) : std::string();
}
Json Body(const Request& request) { return Json::TryParse(request.body).value_or(Json()); }

std::string Field(std::string_view fields, std::string_view name) {
  for (const std::string& field : text::Split(fields, "&")) {
    if (!field.starts_with(std::string(name) + "=")) continue;
    std::string value;
    for (size_t i = name.size() + 1; i < field.size(); ++i) {
      auto byte = field[i] == '%' ? text::ParseHex(field.substr(i + 1, 2)) : std::nullopt;
      value += byte ? static_cast<char>(*byte) : field[i];
      if (byte) i += 2;
    }
    return value;
  }
  return {};
}

Reply Give(const Json& answer) { return {.body = answer.Write()}; }
Reply Deny(int code, std::string_view why) {
  Json error = Json::Object({{"code", code}, {"message", why}});
  return {.status = 400, .body = Json::Object({{"error", error}}).Write()};
}
Reply Deny(vyrex::DetailCode code, std::string_view why) {
  return Deny(static_cast<int>(code), why);
}

}  // namespace client::practice::web
