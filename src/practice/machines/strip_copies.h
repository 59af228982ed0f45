#pragma once
#include "engine/text/text.h"

namespace client::practice {

// For rules that replace symbols in the grids that were drawn: the text of a strip with the same
// replacement, to be added to the client's strip so that it can show those grids.
inline std::string ReplacedStrip(std::string_view strip, const std::function<int(int)>& replace) {
  std::string copy;
  for (const std::string& id : engine::text::Split(strip, ","))
    copy += "," + std::to_string(replace(std::stoi(id)));
  return copy;
}

}  // namespace client::practice
