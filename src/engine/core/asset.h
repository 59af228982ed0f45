#pragma once
// Data that is loaded once and shared: pictures, sounds, tables.
#include "engine/engine.h"

namespace engine {

class Asset : public Object {
 public:
  using ThisClass = Asset;
  using BaseClass = void;
  static const Class& StaticClass();
  virtual const Class& GetClass() const { return StaticClass(); }

  std::string name;
};

// First line of every asset class. Content can set the members listed in its FIELDS.
//   class LoadingTipTable : public Asset { ASSET(LoadingTipTable, Asset) ... };
#define ASSET(Self, Super) COMPONENT(Self, Super)

}  // namespace engine
