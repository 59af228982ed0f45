#pragma once
// Dealers that a program can do without add their machines to the slot lobby here, at start-up.
#include "protocol/Kavrin/Slot/Slot_Display.h"

namespace client::practice {

using PosterSource = std::vector<Kavrin::Slot::Slot_Display> (*)();

inline std::vector<PosterSource>& PosterSources() {
  static std::vector<PosterSource> sources;
  return sources;
}

}  // namespace client::practice
