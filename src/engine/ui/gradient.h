#pragma once
#include <vector>

#include "engine/core/math.h"

namespace engine {

// A colour ramp over 0 to 1, with separate colour and alpha keys sorted by time. It is constant
// before the first key and after the last.
struct Gradient {
  RECORD(Gradient)
  struct ColorKey {
    RECORD(ColorKey)
    Color color;
    float time = 0;
    bool operator==(const ColorKey&) const = default;
  };
  struct AlphaKey {
    RECORD(AlphaKey)
    float alpha = 1;
    float time = 0;
    bool operator==(const AlphaKey&) const = default;
  };
  std::vector<ColorKey> colorKeys;
  std::vector<AlphaKey> alphaKeys;

  Color Evaluate(float time) const;
  bool operator==(const Gradient&) const = default;
};

}  // namespace engine
