#pragma once

namespace client {

// A map of maps. Reading by the first key adds an empty inner map where there is none.
template <class K1, class K2, class V>
class MultiKeyDictionary : public std::map<K1, std::map<K2, V, std::less<>>, std::less<>> {
 public:
  template <class A, class B>
  bool ContainsKey(const A& key1, const B& key2) const {
    auto inner = this->find(key1);
    return inner != this->end() && inner->second.contains(key2);
  }
};

}  // namespace client
