#pragma once
// The command bus: typed, and delivered before InvokeCommand returns. For what must happen at once;
// refreshes that only need the latest state go over the event bus (event.h).
//
//   void LobbySceneRoot::OnClosePopup(const ClosePopupCommnad&) { ... }
//   Managers::Command().AddCommandListener(this, &LobbySceneRoot::OnClosePopup);
//   Managers::Command().InvokeCommand(ClosePopupCommnad());
#include <functional>
#include <memory>
#include <typeindex>
#include <unordered_map>
#include <vector>

#include "engine/core/event.h"

namespace client {

struct Command {
  virtual ~Command() = default;
};

template <class T>
struct PropertyChangedCommand : Command {
  T _previousValue, _currentValue;
  PropertyChangedCommand(T previousValue, T currentValue)
      : _previousValue(std::move(previousValue)), _currentValue(std::move(currentValue)) {}
  const T& PreviousValue() const { return _previousValue; }
  const T& CurrentValue() const { return _currentValue; }
};

// A scene root has set up its scene.
struct SceneRootReadyCommnad : Command {};
// In a lobby, the last popup of a stage depth has closed.
struct ClosePopupCommnad : Command {};
// In a lobby, the last dialog has closed while popups of a stage depth stay open.
struct CloseDialogPopupCommnad : Command {};

class CommandManager {
 public:
  // The same method of the same object is registered once. A listener that is an engine object is
  // forgotten when it is destroyed. A method that is a routine is started, and takes the command by
  // value.
  template <class L, class C, class R, class T>
  void AddCommandListener(L* listener, R (C::*method)(T)) {
    Add(typeid(std::remove_cvref_t<T>), MakeListener(listener, method));
  }
  template <class L, class C, class R, class T>
  void RemoveCommandListener(L* listener, R (C::*method)(T)) {
    Remove(typeid(std::remove_cvref_t<T>), MakeListener(listener, method));
  }

  // Calls the listeners of exactly this class, in the order of their registration. An error of one
  // reaches the caller, and the rest are not called.
  void InvokeCommand(const Command& command);

  int DelegateLookupCount() const;

 private:
  struct Listener {
    const void* target;
    std::array<char, sizeof(void (Command::*)())> method{};
    Ref<Object> owner;
    bool owned = false;  // ends with its owner
    std::function<void(const Command&)> call;

    bool Is(const Listener& other) const {
      return target == other.target && method == other.method;
    }
    bool Alive() const { return !owned || owner; }
  };
  using Listeners = std::vector<Listener>;

  template <class L, class C, class R, class T>
  static Listener MakeListener(L* target, R (C::*method)(T)) {
    using Type = std::remove_cvref_t<T>;
    static_assert(std::derived_from<Type, Command>);
    Listener made{.target = static_cast<C*>(target)};
    std::memcpy(made.method.data(), &method, sizeof(method));
    if constexpr (std::derived_from<L, Object>) {
      made.owner = Ref<Object>(target);
      made.owned = true;
    }
    made.call = [target, method](const Command& command) {
      if constexpr (std::is_void_v<R>) {
        (target->*method)(static_cast<const Type&>(command));
      } else {
        static_assert(!std::is_reference_v<T>, "a routine takes its command by value");
        Forget((target->*method)(static_cast<const Type&>(command)));
      }
    };
    return made;
  }
  void Add(std::type_index type, Listener listener);
  void Remove(std::type_index type, const Listener& listener);

  // An invocation goes through the list as it was at its start: lists are replaced, never changed.
  std::unordered_map<std::type_index, std::shared_ptr<const Listeners>> _commandDelegates;
};

}  // namespace client
