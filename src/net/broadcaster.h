#pragma once
// Delivers received messages to their subscribers:
//
//   NetworkBroadcaster::On<Kavrin::Lobby::Login_Ans>().Add(this, &LoginScene::OnLogin);
//   void LoginScene::OnLogin(Msg<Login_Ans> answer) { ... }
//
// A handler is removed with its component. All handlers share one message object: don't change it.
#include <typeinfo>

#include "protocol/irux_msg.h"

namespace client {

using BroadcastDelegate = std::function<void(const Msg<IRuxMsg>& message)>;

class DelegateData {
 public:
  enum class NotifyType : int32_t { NTF = 0, ANS = 1 };  // a notice of the server, an answer

  DelegateData(NotifyType type, BroadcastDelegate value) : type_(type), value_(std::move(value)) {}
  NotifyType Type() const { return type_; }
  const BroadcastDelegate& Value() const { return value_; }

 private:
  NotifyType type_;
  BroadcastDelegate value_;
};

class Broadcaster : public Component {
  COMPONENT(Broadcaster, Component)
 public:
  // False, and the first stays, if the id is there already.
  bool RegisterDelegateData(uint32_t key, DelegateData::NotifyType type, BroadcastDelegate value);
  const DelegateData* FindDelegateData(uint32_t key) const;  // none if unknown
  bool RegisterDelegate(uint32_t key, BroadcastDelegate value);
  const BroadcastDelegate* FindDelegate(uint32_t key) const;

 protected:
  virtual void Init() {}
  void OnCreated() override { Init(); }

 private:
  std::unordered_map<uint32_t, BroadcastDelegate> m_delegates;
  std::unordered_map<uint32_t, DelegateData> m_delegateDict;
};

// Registers every answer and notice that the two connections can receive.
class NetworkBroadcaster : public Broadcaster {
  COMPONENT(NetworkBroadcaster, Broadcaster)
 public:
  // The event of a message class; one for the whole run.
  template <class T>
  static Event<Msg<T>>& On() {
    return RunState<Slot<T>>().event;
  }

 protected:
  void Init() override;

 private:
  // The events that have been asked for so far, by message id.
  struct Events {
    std::unordered_map<uint32_t, void (*)(const Msg<IRuxMsg>&)> raise;
  };
  template <class T>
  struct Slot {
    Event<Msg<T>> event;
    Slot() { RunState<Events>().raise[T::msgid_] = &Raise; }
    static void Raise(const Msg<IRuxMsg>& message) {
      const Event<Msg<T>>& event = On<T>();
      if (event.Empty()) return;
      if (const IRuxMsg* m = message.get(); m && typeid(*m) != typeid(T)) throw std::bad_cast();
      event.Raise(std::static_pointer_cast<T>(message));
    }
  };
};

}  // namespace client
