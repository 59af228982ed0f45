#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/app.h"

namespace engine {

// The 32 named layers by which cameras and ray casts select objects. An unknown name takes the next
// free number.
struct Layers {
  std::array<std::string, 32> names{"Default", "TransparentFX", "Ignore Raycast",
                                    "",        "Water",         "UI"};

  static constexpr int kIgnoreRaycast = 2;
  static int Number(std::string_view name);
  static int Mask(std::string_view name) { return 1 << Number(name); }
};

// The order in which sorting layers are drawn, the lowest first. New names go on top.
struct SortingLayers {
  std::vector<std::string> names{"Default"};

  static int Rank(std::string_view name);
};

}  // namespace engine
