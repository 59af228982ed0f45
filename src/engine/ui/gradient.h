#pragma once
#include <vector>

#include "engine/core/math.h"

namespace engine {

// Colours over 0 to 1: their parts and their alpha have keys of their own, in order of time. Before
// the first and after the last key it stays as they are.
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
