#pragma once
#include "slots/framework/types.h"

namespace slots {

// What a component below a machine item implements to be given the lines that pay: per line, per
// column, the row from the bottom, or -1.
class IPaylinesDataSetter {
 public:
  virtual ~IPaylinesDataSetter() = default;
  virtual void SetPaylinesData(bool allWays, const std::vector<std::vector<int>>& paylineDatas) = 0;
};

}  // namespace slots
