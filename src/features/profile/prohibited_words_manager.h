#pragma once
#include "engine/core/component.h"

namespace client {

// Keeps forbidden words out of names and messages. Not built yet.
class ProhibitedWordsManager : public Component {
  COMPONENT(ProhibitedWordsManager, Component)
 public:
  Routine LoadAsync();  // the lists that are built in
  void LoadData2();     // and the one that comes with the bundles
};

}  // namespace client
