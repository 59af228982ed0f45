/*
 * Builds and reads the platform's results, and reads JSON that may arrive as an object or as a
 * text.
 */
#include "platform_sdk/result.h"

#include "platform_sdk/sdk.h"

namespace vyrex {

Result Result::Fail(int area, DetailCode code) { return Fail(area, code, EnumName(code)); }

DetailCode Result::GetErrorCode() const {
  // The areas are multiples of 100000, so the remainder is the bare code: 500012 gives 12,
  // whichever area was added.
  int code = detailCode % Error_Vyrex;
  return FindEnumName(EnumEntries<DetailCode>(), code).empty() ? DetailCode::Unknown
                                                               : static_cast<DetailCode>(code);
}

std::string Result::ToString() const {
  return "vyrex Result :: " + EnumName(resultCode) +
         " DetailCode :: " + std::to_string(detailCode) + " Message :: " + message;
}

Json AsObject(const Json& value) {
  if (value.IsObject()) return value;
  // A text that does not parse, or holds an array or a number, gives null.
  auto read = value.IsText() ? Json::TryParse(value.Text()) : std::nullopt;
  return read && read->IsObject() ? *read : Json();
}

}  // namespace vyrex
