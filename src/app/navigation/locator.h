#pragma once
// Where the player is: a stack of places, the deepest on top.
//
//   if (LocatorHelper::IsChannelLobby()) ...
//   Managers::Locator().Push(LocationFactory::CreateLocationMainLobby(GAME_CODE_SLOT));
//   if (auto table = Managers::Locator().FindLast<Location_InGame>()) table->GameCode()

#include "app/base/held.h"
#include "app/navigation/location.h"

namespace client {

class Locator : public Component {
  COMPONENT(Locator, Component)
 public:
  using Place = std::shared_ptr<ILocation>;

  // Drops what is as deep as the new place or deeper. Throws where the place may not follow on what
  // the stack holds.
  bool Push(Place location);
  void Pop();
  const Place& Last() const;  // of a stack that is not empty
  bool IsEmpty() const { return locations.empty(); }
  void Clear() { locations.clear(); }

  // A place is a T also when its class derives from it, or implements it.
  template <class T>
  bool Contain() const {
    return static_cast<bool>(FindLast<T>());
  }
  // The topmost one, or none.
  template <class T>
  Held<T> FindLast() const {
    for (size_t i = locations.size(); i-- > 0;)
      if (auto found = std::dynamic_pointer_cast<T>(locations[i])) return found;
    return {};
  }
  template <class T, class G, class... More>
  std::tuple<Held<T>, Held<G>, Held<More>...> FindLast() const {
    return {FindLast<T>(), FindLast<G>(), FindLast<More>()...};
  }
  // The new place takes that of the topmost T.
  template <class T>
  void Convert(Place location) {
    for (size_t i = locations.size(); i-- > 0;)
      if (dynamic_cast<T*>(locations[i].get())) {
        locations[i] = std::move(location);
        break;
      }
    Print();
  }

  std::string ToString() const;
  void Print() const;  // to the log

 private:
  std::vector<Place> locations;
};

}  // namespace client
