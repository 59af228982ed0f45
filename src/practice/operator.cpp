/*
 * Connector callbacks put every message and disconnection into a shared inbox, and one posted call
 * moves them to the main thread's queue, stamped with the time they are due. A single delivery
 * routine takes them off in order and finds the session by its connector. A request is recorded,
 * then meets the pending mishap or goes to a script, the client's table or a registered rule, in
 * that order; failing these, it is logged and gets an empty answer. Answers skip the queue and
 * leave through the session's connector.
 */
#include "practice/operator.h"

#include <fmt/format.h>

#include "engine/io/io.h"
#include "engine/text/json.h"
#include "net/raw_socket_connector.h"
#include "practice/rules.h"
#include "practice/tables/tables.h"
#include "protocol/registry.h"

namespace client::practice {

using BaseConnector::Connector;
using BaseConnector::RawSocketConnector;
using BaseConnector::SocketListener;

namespace {
constexpr size_t kKeptRequests = 1000;

// The map is made at the first call, so registrations that run during static initialisation work
// in any order of the source files.
std::unordered_map<uint32_t, Rule>& Rules() {
  static std::unordered_map<uint32_t, Rule> rules;  // complete before the program begins
  return rules;
}

// Holds the session weakly, so a waiting message does not keep a closed connection alive. The
// message is passed by value because it must survive the suspension.
Routine DelayedSend(std::weak_ptr<Session> client, double seconds, Msg<IRuxMsg> message) {
  co_await RealSeconds(seconds);
  if (auto session = client.lock()) session->Send(*message);
}

// Compares the account before and after the rule and books the difference with the tables: money
// going from 1000 to 700 is booked as -300. The reference is taken first, so if the rule gives the
// session another player, the earlier one is still compared. Scripts and room handlers do not pass
// through here.
void Follow(const Rule& rule, Session& client, const IRuxMsg& request) {
  const Player& player = *client.player;
  const int64_t money = player.account.money, chips = player.account.coin;
  rule(client, request);
  const int64_t addedMoney = player.account.money - money, added = player.account.coin - chips;
  if (addedMoney != 0 || added != 0) Tables::Current().AddBesideHand(player, addedMoney, added);
}
}  // namespace

bool AddRule(uint32_t requestId, Rule rule) {
  if (!Rules().emplace(requestId, std::move(rule)).second)
    throw std::logic_error(fmt::format("two rules for the request {:#x}", requestId));
  return true;
}

// ------------------------------------------------------------------------------------------------

Session::Session(Server& server, std::shared_ptr<Connector> connector)
    : server(server), player(&server.owner_.Player("")), connector_(std::move(connector)) {}
// Dropping the last reference is what disconnects the client. If a handler closes its own session,
// that happens when Handle returns.
Session::~Session() { connector_->Disconnect(); }

void Session::Send(const IRuxMsg& message) { connector_->Send(message); }

// weak_from_this needs a session owned by a shared_ptr, which is how Port makes them.
void Session::SendLater(double seconds, Msg<IRuxMsg> message) {
  Forget(DelayedSend(weak_from_this(), seconds, std::move(message)));
}

// This may destroy the session, so touch no member after it.
void Session::Close() { server.sessions_.erase(connector_.get()); }

// ------------------------------------------------------------------------------------------------

// Filled on the I/O thread, emptied on the main thread.
struct Operator::Inbox {
  App& app = App::Current();
  std::mutex mutex;
  std::vector<Arrival> received;

  void Add(Connector& from, Msg<IRuxMsg> message) {
    std::lock_guard lock(mutex);
    // One posted call takes the whole batch, so only the first entry posts: three messages before
    // the next drain cause one call. Testing and adding under one lock keeps the drain from
    // slipping in between and finding nothing.
    if (received.empty()) app.Post([] { Current().HandleReceived(); });
    received.push_back({from.shared_from_this(), std::move(message)});
  }
};

Server::Server(Operator& owner) : owner_(owner) {}
Server::~Server() = default;

// The callbacks and the session entry are set up before Start, so the first message already has a
// session to go to. The handlers hold the inbox itself, not the operator.
int32_t Server::Port() {
  if (!listener_)
    listener_ = std::make_unique<SocketListener>([this](std::shared_ptr<RawSocketConnector> c) {
      auto onGone = [inbox = owner_.inbox_](Connector& conn, auto&&...) {
        inbox->Add(conn, nullptr);
      };
      c->CopyDispatchFunc(owner_.messages_);
      c->SetOnDisconnectedCallback(onGone);
      c->SetOnDisconnect_SocketException_Callback(onGone);
      sessions_.emplace(c.get(), std::make_shared<Session>(*this, c));
      c->Start();
    });
  return listener_->Port();
}

void Server::Push(const IRuxMsg& notice) {
  for (auto& [connector, session] : sessions_) session->Send(notice);
}

// The listener goes first, so that it cannot add a session after the map is cleared.
void Server::Close() {
  listener_.reset();
  sessions_.clear();
}

// ------------------------------------------------------------------------------------------------

namespace {
// Pairs names across all namespaces: "BuyItem_Req" without its last three letters is "BuyItem_",
// which leads to "BuyItem_Ans". A request without such a partner is left out, and so can neither
// meet a mishap nor get an empty answer.
const std::unordered_map<uint32_t, const MessageClass*>& AnswersByRequest() {
  static const auto answers = [] {
    std::unordered_map<std::string_view, const MessageClass*> byName;
    for (const MessageNamespace& space : MessageNamespaces())
      for (const MessageClass* message : space.classes) byName[message->name] = message;
    std::unordered_map<uint32_t, const MessageClass*> made;
    for (auto& [name, message] : byName) {
      if (!name.ends_with("_Req")) continue;
      auto answer = byName.find(std::string(name.substr(0, name.size() - 3)) + "Ans");
      if (answer != byName.end()) made[message->id] = answer->second;
    }
    return made;
  }();
  return answers;
}
}  // namespace

Operator::Operator() : inbox_(std::make_shared<Inbox>()) {
  RunState<engine::Io>();  // outlives the servers
  auto messages = std::make_shared<DispatchMap>();
  for (const MessageNamespace& space : MessageNamespaces())
    for (const MessageClass* message : space.classes)
      messages->emplace(message->id,
                        DispatchItem{message, [inbox = inbox_](Connector& from, Msg<IRuxMsg> m) {
                                       inbox->Add(from, std::move(m));
                                     }});
  messages_ = std::move(messages);
}
Operator::~Operator() = default;

// Sessions keep pointers to players; a std::map leaves these valid when others are added.
Player& Operator::Player(const std::string& pid) {
  auto found = players_.find(pid);
  if (found == players_.end()) found = players_.emplace(pid, NewPlayer(pid)).first;
  return found->second;
}

void Operator::HandleReceived() {
  decltype(inbox_->received) received;
  {
    std::lock_guard lock(inbox_->mutex);
    received.swap(inbox_->received);
  }
  for (Arrival& arrival : received) {
    // Only the front is waited for. With latency 2 at time 10 the request is due at 12; one
    // arriving at 11 with latency 0 is due at once but still waits behind it.
    arrival.due = Clock::Real() + latency;
    onTheWay_.push_back(std::move(arrival));
  }
  // A running routine looks at the queue again after each delivery, so it picks up these arrivals
  // too. A second one would compete for the front.
  if (!delivery_.IsRunning()) delivery_ = Forget(HandleWhenDue());
}

Routine Operator::HandleWhenDue() {
  while (!onTheWay_.empty()) {
    if (double wait = onTheWay_.front().due - Clock::Real(); wait > 0) co_await RealSeconds(wait);
    Arrival arrival = std::move(onTheWay_.front());
    onTheWay_.pop_front();
    for (Server* server : {&lobby, &game}) {
      // The arrival holds its connector, so this address cannot belong to a newer connection. If
      // neither server has it, the session was closed meanwhile and the arrival is dropped.
      auto session = server->sessions_.find(arrival.from.get());
      if (session == server->sessions_.end()) continue;
      // The copied pointer keeps the session alive while its handler runs, even if that erases the
      // map entry.
      if (arrival.request)
        Handle(*std::shared_ptr(session->second), arrival.request);
      else
        server->sessions_.erase(session);
      break;
    }
  }
}

// Recording comes first, so a request that meets a mishap can still be taken by Take and WaitFor.
void Operator::Handle(Session& client, const Msg<IRuxMsg>& request) {
  received_.push_back(request);
  if (received_.size() > kKeptRequests) received_.pop_front();
  if (!MeetsMishap(client, *request)) FollowRules(client, request);
  OnHandled.Raise(client, *request);
}

// Life signs don't count: the mishap is for what the player does.
bool Operator::MeetsMishap(Session& client, const IRuxMsg& request) {
  auto answer = AnswersByRequest().find(request.GetMessageId());
  std::string_view name = request.GetMessageName();
  // The name is matched by its ending, so an empty one fits whatever comes.
  if (!nextMishap || answer == AnswersByRequest().end() || name.ends_with("AliveCheck_Req") ||
      !name.ends_with(nextMishap->request))
    return false;
  // Cleared before anything is sent, so it strikes once.
  Mishap mishap = *std::exchange(nextMishap, std::nullopt);
  if (mishap.isSilent) return true;
  Msg<IRuxMsg> spoilt = answer->second->create();
  // The answer's class is known only at run time, so its field is filled from JSON: code 7 becomes
  // {"errorCode": 7}.
  Type type{.kind = Kind::Record, .record = answer->second->fields};
  ReadValue(Json::Parse(fmt::format(R"({{"errorCode": {}}})", mishap.errorCode)), type,
            dynamic_cast<RuxMessage*>(spoilt.get()));
  client.Send(*spoilt);
  return true;
}

void Operator::FollowRules(Session& client, const Msg<IRuxMsg>& request) {
  uint32_t id = request->GetMessageId();
  if (auto script = scripts_.find(id); script != scripts_.end()) {
    auto run = script->second;  // it may replace itself
    run(client, *request);
  } else if (client.room && client.room(*request)) {
    // the table has taken it
  } else if (auto rule = Rules().find(id); rule != Rules().end()) {
    Follow(rule->second, client, *request);
  } else if (!client.hasLeftRoom) {
    LogError(fmt::format("the practice operator has no rule for {}", request->GetMessageName()));
    // The client need not wait for its time-out.
    if (auto answer = AnswersByRequest().find(id); answer != AnswersByRequest().end())
      client.Send(*answer->second->create());
  }
}

uint32_t Operator::RequestOf(uint32_t answerId) {
  for (auto& [request, answer] : AnswersByRequest())
    if (answer->id == answerId) return request;
  throw std::logic_error(fmt::format("no request has the answer {:#x}", answerId));
}

// Removes the oldest match and leaves the others in order. The public templates pass R::msgid_,
// which is what makes their static cast valid.
Msg<IRuxMsg> Operator::Take(uint32_t id) {
  auto found = std::ranges::find(received_, id, [](auto& m) { return m->GetMessageId(); });
  if (found == received_.end()) return nullptr;
  Msg<IRuxMsg> message = std::move(*found);
  received_.erase(found);
  return message;
}

Msg<IRuxMsg> Operator::WaitFor(uint32_t id, double seconds) {
  // Looks before it steps, so a request already here returns at once, even with zero seconds. The
  // limit is in real time, not in frames.
  for (double end = Clock::Real() + seconds;; App::Current().Step(1 / 60.))
    if (Msg<IRuxMsg> message = Take(id); message || Clock::Real() >= end) return message;
}

}  // namespace client::practice
