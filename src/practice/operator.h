#pragma once
// A small operator of our own, on this machine: a lobby server and a game server that speak the
// real protocol with any number of clients. It answers a request by its rule (rules.h). One without
// a rule is logged as an error and gets an empty answer. Tests script it:
//
//   auto& op = practice::Operator::Current();
//   lobby.LSIP = "127.0.0.1", lobby.LSPort = op.lobby.Port();
//   op.Answer(refusal);                                     a BuyItem_Ans, from now on
//   op.On<BuyItem_Req>([](Session& client, const BuyItem_Req& request) {
//     client.SendLater(5, answer);                          late, twice, something else, not at all
//     client.Close();
//   });
//   EXPECT_TRUE(op.WaitFor<PurchaseCancel_Req>());
//   op.lobby.Push(notice);

#include "practice/player.h"
#include "protocol/irux_msg.h"

namespace client {

struct DispatchItem;
namespace BaseConnector {
class Connector;
class SocketListener;
}  // namespace BaseConnector

namespace practice {

class Operator;
class Server;

// The operator's clock, as a Unix time.
inline int64_t WallSeconds() { return Clock::WallMicroseconds() / 1'000'000; }

// A client's connection, as its server sees it.
class Session : public std::enable_shared_from_this<Session> {
 public:
  Session(Server& server, std::shared_ptr<BaseConnector::Connector> connector);
  ~Session();

  Server& server;
  practice::Player* player;  // the signed-in player; a stand-in before the login
  // The client's table, which gets each request before the rules do. Returns whether it took it.
  std::function<bool(const IRuxMsg&)> room;
  bool hasLeftRoom = false;  // requests that crossed the notice of it are dropped

  void Send(const IRuxMsg& message);
  // After so many real seconds, if the client is still there. With 0 it follows the answer that is
  // being made.
  void SendLater(double seconds, Msg<IRuxMsg> message);
  void Close();

 private:
  std::shared_ptr<BaseConnector::Connector> connector_;
};

class Server {
 public:
  explicit Server(Operator& owner);
  ~Server();

  int32_t Port();  // opens it at the first use
  const std::map<BaseConnector::Connector*, std::shared_ptr<Session>>& Sessions() const {
    return sessions_;
  }
  void Push(const IRuxMsg& notice);  // to all clients
  // Closes all connections and stops listening. The next use of Port listens again, on another
  // port.
  void Close();

 private:
  friend class Session;
  friend class Operator;
  Operator& owner_;
  std::unique_ptr<BaseConnector::SocketListener> listener_;
  std::map<BaseConnector::Connector*, std::shared_ptr<Session>> sessions_;
};

class Operator {
 public:
  static Operator& Current() { return RunState<Operator>(); }
  Operator();
  ~Operator();

  Server lobby{*this};
  Server game{*this};
  double latency = 0;  // real seconds that a request is on its way; none overtakes another

  // --- players, by id; made at their first use
  practice::Player& Player(const std::string& pid);

  // --- scripts: for this run, in place of the rule
  template <class R>
  void On(std::function<void(Session& client, const R& request)> script) {
    scripts_[R::msgid_] = [script = std::move(script)](Session& client, const IRuxMsg& request) {
      script(client, static_cast<const R&>(request));
    };
  }
  template <class A>
  void Answer(A answer) {
    scripts_[RequestOf(A::msgid_)] = [answer = std::move(answer)](Session& client, const IRuxMsg&) {
      client.Send(answer);
    };
  }
  template <class R>
  void Ignore() {
    scripts_[R::msgid_] = [](Session&, const IRuxMsg&) {};
  }
  template <class R>
  void FollowRule() {
    scripts_.erase(R::msgid_);
  }

  // --- one mishap: what the next such request gets in place of its answer
  struct Mishap {
    std::string request;    // "BuyItem_Req"; empty: whichever comes next
    int errorCode = 0;      // of an answer with nothing else in it
    bool isSilent = false;  // there is no answer
  };
  std::optional<Mishap> nextMishap;  // until it has happened

  // --- what was requested. Each request is told once, the oldest first; the latest 1000 are kept.
  Event<const Session&, const IRuxMsg&> OnHandled;
  template <class R>
  Msg<R> Take() {
    return std::static_pointer_cast<R>(Take(R::msgid_));
  }
  void ForgetRequests() { received_.clear(); }
  // Steps the frames until there is one; null after so many seconds.
  template <class R>
  Msg<R> WaitFor(double seconds = 30) {
    return std::static_pointer_cast<R>(WaitFor(R::msgid_, seconds));
  }

 private:
  friend class Server;
  struct Inbox;
  struct Arrival {
    std::shared_ptr<BaseConnector::Connector> from;
    Msg<IRuxMsg> request;  // none: the client is gone
    double due = 0;
  };
  void HandleReceived();
  Routine HandleWhenDue();
  void Handle(Session& client, const Msg<IRuxMsg>& request);
  void FollowRules(Session& client, const Msg<IRuxMsg>& request);
  bool MeetsMishap(Session& client, const IRuxMsg& request);
  static uint32_t RequestOf(uint32_t answerId);
  Msg<IRuxMsg> Take(uint32_t id);
  Msg<IRuxMsg> WaitFor(uint32_t id, double seconds);

  std::map<std::string, practice::Player> players_;
  std::unordered_map<uint32_t, std::function<void(Session&, const IRuxMsg&)>> scripts_;
  std::shared_ptr<const std::unordered_map<uint32_t, DispatchItem>> messages_;
  std::shared_ptr<Inbox> inbox_;
  std::deque<Arrival> onTheWay_;
  RoutineHandle delivery_;
  std::deque<Msg<IRuxMsg>> received_;
};

}  // namespace practice
}  // namespace client
