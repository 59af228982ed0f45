#pragma once
// Small steps that the main grid and the link boards share.
#include "slots/machines/common/common.h"

namespace slots::s1039 {

// Switches the object of a component that content may leave out.
inline void ShowPart(Ref<Component> part, bool on) {
  if (part) part->object->SetActive(on);
}

inline void HideParts(const std::vector<Ref<Animator>>& parts) {
  for (const Ref<Animator>& part : parts) ShowPart(part, false);
}

}  // namespace slots::s1039
