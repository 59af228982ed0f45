#pragma once
// What all components of the older machines use: arguments of messages, and look-ups in the scene.

#include "engine/text/format.h"
#include "slots/legacy/records/serializer.h"
#include "zqlibs/debug.h"
#include "zqlibs/singleton.h"

namespace client::legacy {

using namespace zq;

// Several values as the one argument of a message.
using ValueList = std::vector<Value>;

// Throws, naming the entry, where the list is too short or the entry of another kind.
template <class T>
T Argument(const ValueList& list, size_t index) {
  if (index >= list.size())
    throw std::invalid_argument(Format("the argument list has no entry {0}", index));
  try {
    return list[index].As<T>();
  } catch (const std::bad_any_cast&) {
    throw std::invalid_argument(Format("argument {0} is no {1}", index, TypeName<T>()));
  }
}

namespace CommonDataType {
struct Array2D {
  Grid<int> array;
};
struct ObjectList {
  ValueList objects;
};
}  // namespace CommonDataType

// For SceneObject::SendMessage: a message without a receiver is an error.
inline constexpr bool kRequireReceiver = true;

// The first active component of that class.
template <class T>
Ref<T> FindInScene() {
  return World::Current().FindComponent<T>();
}

}  // namespace client::legacy
