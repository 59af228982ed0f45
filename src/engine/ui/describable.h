#pragma once

namespace engine {

class Description;  // engine/ui/description.h

// What a component implements to say in words what it shows, where its texts and buttons don't.
// The terminal and tests ask while it is active; the game itself never does.
struct Describable {
  virtual void Describe(Description& out) = 0;
};

}  // namespace engine
