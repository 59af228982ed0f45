/*
 * Gives layer names their numbers. Unknown names are added to tables that the whole run shares, so
 * asking again returns the same number.
 */
#include "engine/ui/layers.h"

namespace engine {

int Layers::Number(std::string_view name) {
  auto& names = RunState<Layers>().names;
  // The table's size stands for "none free". The search goes on past a free slot because the name
  // may follow later.
  size_t free = names.size();
  for (size_t i = 0; i < names.size(); ++i) {
    if (names[i] == name) return static_cast<int>(i);
    if (i >= 8 && free == names.size() && names[i].empty())
      free = i;  // lower numbers are reserved for the engine
  }
  if (free == names.size()) {
    LogError("no layer is left for " + std::string(name));
    return 0;
  }
  names[free] = name;
  return static_cast<int>(free);
}

int SortingLayers::Rank(std::string_view name) {
  if (name.empty()) return 0;
  auto& names = RunState<SortingLayers>().names;
  auto at = std::ranges::find(names, name);
  if (at == names.end()) at = names.insert(names.end(), std::string(name));
  return static_cast<int>(at - names.begin());
}

}  // namespace engine
