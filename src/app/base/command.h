#pragma once
// The command bus: typed, and delivered before InvokeCommand returns. For what must happen at once;
// refreshes that only need the latest state go over the event bus (event.h).
//
//   void LobbySceneRoot::OnClosePopup(const ClosePopupCommnad&) { ... }
//   Managers::Command().AddCommandListener(this, &LobbySceneRoot::OnClosePopup);
//   Managers::Command().InvokeCommand(ClosePopupCommnad());
#include <typeindex>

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
  // The same method of the same object is registered once. Lifetimes and routines are as for
  // Event::Add and Event::AddUntilDisabled.
  template <class L, class C, class R, class T>
  void AddCommandListener(L* listener, R (C::*method)(T)) {
    Add(typeid(T), {Subscription(listener, method), Bind(listener, method)});
  }
  template <class L, class C, class R, class T>
  void AddCommandListenerUntilDisabled(L* component, R (C::*method)(T)) {
    Add(typeid(T),
        {Subscription(component, method).UntilDisabled(*component), Bind(component, method)});
  }
  template <class L, class C, class R, class T>
  void RemoveCommandListener(L* listener, R (C::*method)(T)) {
    Remove(typeid(T), Subscription(listener, method));
  }

  // Calls the listeners of exactly this class, in the order of their registration. An error of one
  // reaches the caller, and the rest are not called.
  void InvokeCommand(const Command& command);

  int DelegateLookupCount() const;

 private:
  struct Listener : Subscription {
    std::function<void(const Command&)> call;
  };
  using Listeners = std::vector<Listener>;

  template <class L, class C, class R, class T>
  static std::function<void(const Command&)> Bind(L* target, R (C::*method)(T)) {
    using Type = std::remove_cvref_t<T>;
    static_assert(std::derived_from<Type, Command>);
    static_assert(RoutineTakesValues<decltype(method)>, "a routine takes its command by value");
    return [target, method](const Command& command) {
      engine::detail::CallHandler(target, method, static_cast<const Type&>(command));
    };
  }
  void Add(std::type_index type, Listener listener);
  void Remove(std::type_index type, const Subscription& listener);

  // An invocation goes through the list as it was at its start: lists are replaced, never changed.
  std::unordered_map<std::type_index, std::shared_ptr<const Listeners>> _commandDelegates;
};

}  // namespace client
