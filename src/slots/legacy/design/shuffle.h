#pragma once

namespace client::legacy::ShuffleManager::Out {

// Shuffles the list itself, and returns a copy of its first entries; of all for a count of -1.
template <class T>
std::vector<T> Shuffle(std::vector<T>& texts, int GetCount = -1) {
  int size = static_cast<int>(texts.size());
  for (int i = 0; i < size; ++i) std::swap(texts[i], texts[RandomInt(i, size)]);
  return {texts.begin(), texts.begin() + (GetCount < 0 ? size : std::min(GetCount, size))};
}

}  // namespace client::legacy::ShuffleManager::Out
