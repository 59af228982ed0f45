#pragma once
#include "engine/core/component.h"

namespace client {

// Keeps forbidden words out of names and messages. Not built yet.
class ProhibitedWordsManager : public Component {
  COMPONENT(ProhibitedWordsManager, Component)
 public:
  Routine LoadAsync();  // the lists that are built in
  void LoadData2();     // and the one that comes with the bundles
  std::string ReplaceProhibitedWords2(std::string_view words, char _replaceStr);
};

}  // namespace client
