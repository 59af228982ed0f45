#pragma once
#include "tables/base/animation_clip.h"

namespace client {

// The clips that stay until the table removes them. Some may be gone already.
class AnimationClipManager : public Component {
  COMPONENT(AnimationClipManager, Component)
 public:
  using List = std::vector<Ref<AnimationClipController>>;

  void Add(Ref<AnimationClipController> clip) { _list.push_back(clip); }
  void Clear() { _list.clear(); }
  Ref<AnimationClipController> Get(int index) const { return _list.at(index); }
  int Count() const { return static_cast<int>(_list.size()); }
  bool IsNullOrEmpty() const { return _list.empty(); }
  List& GetList() { return _list; }

 private:
  List _list;
};

}  // namespace client
