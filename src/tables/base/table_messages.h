#pragma once
// What a table does with the server's messages, one line for each. The lines hold while the
// component is enabled; there is nothing to remove.
//
//   void Table::OnEnabled() {
//     TableMessages on(this, procScript);
//     on(&Table::Emoji_Ntf);                               at once
//     on(STEP(Proc_CardDeal));                             as a step
//     on(&Table::GameStart_Ntf, STEP(Proc_GameStart));     at once, then as a step
//   }
//
// The parameter of the method, a Msg<T>, tells the message. A handler that returns bool decides
// whether its step is queued.
#include "app/base/proc_script.h"
#include "net/broadcaster.h"

namespace client {

template <class Table>
class TableMessages {
 public:
  explicit TableMessages(Table* table, Ref<ProcScript> queue = {}) : table_(table), queue_(queue) {}

  template <class T, class C>
  void operator()(void (C::*handler)(Msg<T>)) const {
    Listen<T>([table = table_, handler](Msg<T> m) { (table->*handler)(std::move(m)); });
  }

  template <class T, class C>
  void operator()(std::string procName, Routine (C::*step)(Msg<T>)) const {
    Listen<T>([queue = queue_, procName, step](Msg<T> m) { queue->AddProc(procName, step, m); });
  }

  template <class T, class R, class H, class C>
  void operator()(R (H::*handler)(Msg<T>), std::string procName, Routine (C::*step)(Msg<T>)) const {
    static_assert(std::is_void_v<R> || std::is_same_v<R, bool>);
    Listen<T>([table = table_, queue = queue_, handler, procName, step](Msg<T> m) {
      if constexpr (std::is_void_v<R>)
        (table->*handler)(m);
      else if (!(table->*handler)(m))
        return;
      queue->AddProc(procName, step, m);
    });
  }

 private:
  // In place of the table's earlier line for that message, so that a derived table can override a
  // line of its base.
  template <class T, class F>
  void Listen(F react) const {
    Event<Msg<T>>& event = NetworkBroadcaster::On<T>();
    event.RemoveAllOf(table_);
    event.AddUntilDisabled(table_, std::move(react));
  }

  Table* table_;
  Ref<ProcScript> queue_;
};

}  // namespace client
