#pragma once

namespace engine {

class Description;  // engine/ui/description.h

// Implemented by components that describe in words what their texts and buttons don't show. Only
// the terminal and tests ask, and only while the component is active.
struct Describable {
  virtual void Describe(Description& out) = 0;
};

}  // namespace engine
