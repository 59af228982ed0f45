#pragma once

namespace client::legacy::ShuffleManager::Out {

// Shuffles the list itself, and returns a copy of its first entries; of all for a count of -1.
template <class T>
std::vector<T> Shuffle(std::vector<T>& list, int GetCount = -1) {
  int size = static_cast<int>(list.size());
  for (int i = 0; i < size; ++i) std::swap(list[i], list[RandomInt(i, size)]);
  return {list.begin(), list.begin() + (GetCount < 0 ? size : std::min(GetCount, size))};
}

}  // namespace client::legacy::ShuffleManager::Out
