#pragma once
// Json values in the binary form that a few old services take and give.
#include "engine/text/json.h"

namespace engine {

std::string WriteBson(const Json& object);  // throws JsonError for all but an object
Json ReadBson(std::string_view bytes);      // throws JsonError

}  // namespace engine
