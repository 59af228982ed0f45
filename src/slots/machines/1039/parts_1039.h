#pragma once
// Small steps that the main grid and the link boards share.
#include "slots/machines/common/common.h"

namespace slots::s1039 {

inline void HideParts(const std::vector<Ref<Animator>>& parts) {
  for (const Ref<Animator>& part : parts) SetShown(part, false);
}

}  // namespace slots::s1039
