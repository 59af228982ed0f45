#pragma once
#include "engine/core/app.h"
#include "engine/core/math.h"

namespace engine {

// The device's screen, in pixels from its lower left corner.
struct Screen {
  int width = 1280;
  int height = 720;
  float dpi = 160;
  std::optional<Rect> cutout;  // the part free of notches; none: all of it

  Rect SafeArea() const {
    return cutout.value_or(Rect{0, 0, static_cast<float>(width), static_cast<float>(height)});
  }
  Vec2 Size() const { return {static_cast<float>(width), static_cast<float>(height)}; }
  static Screen& Current() { return RunState<Screen>(); }
};

}  // namespace engine
