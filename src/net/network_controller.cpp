/*
 * Carries messages between a connector and the broadcaster. The dispatch map, built once, makes
 * the connector put each decoded message into a locked list on the I/O thread; OnFrame moves that
 * list into the main thread's queue and dispatches from there. Connection events and the error for
 * a silent connection take the same way, so they keep their place behind earlier messages.
 * AddDispatchFunc has to run before MakeConnector, which refuses to work with an empty map.
 */
#include "net/network_controller.h"

#include <fmt/format.h>

#include "app/base/log.h"
#include "app/device/platform.h"
#include "app/device/publisher.h"
#include "app/hub/context_manager.h"
#include "app/hub/managers.h"
#include "app/popups/popup.h"
#include "app/texts/localize.h"
#include "engine/text/json.h"
#include "net/amounts.h"
#include "net/broadcaster.h"
#include "net/raw_socket_connector.h"
#include "protocol/registry.h"

namespace client {

FIELDS(NetworkController, dontDispatchMsg, alivePacketTime, aliveLimitTime, _networkBroadcaster)

void NetworkController::OnCreated() {
  // Time spent without focus must not count as silence of the server.
  app_.OnFocus.Add(this, [this](bool hasFocus) {
    if (hasFocus) ResetAliveTime();
  });
}

void NetworkController::OnDestroyed() { DropConnector(); }

// --- connecting ---------------------------------------------------------------------------------

void NetworkController::AddDispatchFunc() {
  if (m_dispatcherMap) return;
  auto map = std::make_shared<DispatchMap>();
  for (std::string_view family : GetTraits().families)
    for (const MessageClass* message : MessagesOf(family))
      map->try_emplace(message->id, DispatchItem{message, [this](Connector& conn, Msg<IRuxMsg> m) {
                                                   // Done before queueing, so handlers of game messages
                                                   // see only limited amounts; lobby messages pass
                                                   // unchanged.
                                                   if (!GetTraits().isLobby) LimitAmounts(*m);
                                                   Queue(conn, std::move(m));
                                                 }});
  m_dispatcherMap = std::move(map);
}

std::shared_ptr<BaseConnector::Connector> NetworkController::MakeConnector() {
  DropConnector();
  if (!m_dispatcherMap || m_dispatcherMap->empty()) {
    Managers::Popup().CreateErrorPopup(
        107, LocalizeWapper::GetString("TEXT_NC_LOGIN_ANS_E107"),
        [] { Managers::Publisher().CurrentPlatform().QuitApplication(); });
    return nullptr;
  }
  auto connector = std::make_shared<BaseConnector::RawSocketConnector>();
  connector->CopyDispatchFunc(m_dispatcherMap);
  // The first report switches on the connector's reading limit, so it is made before any message
  // can arrive.
  connector->ReportQueueEmpty();
  std::lock_guard lock(lockMessageObj);
  return _connector = connector;
}

void NetworkController::DropConnector() {
  std::shared_ptr<Connector> dropped;
  {
    std::lock_guard lock(lockMessageObj);
    dropped.swap(_connector);
  }
  // Outside the lock: a callback may be waiting for it in Queue, and a Disconnect that waits for
  // that callback would never return.
  if (dropped) dropped->Disconnect();
}

void NetworkController::ClearQueues() {
  _msgList.clear();
  std::lock_guard lock(lockMessageObj);
  _asyncSocketMsgList.clear();
}

bool NetworkController::RefreshConnected() {
  // The assignment is meant: it stores the state for this frame and returns it.
  return IsConnected = _connector && _connector->IsConnected();
}

Routine NetworkController::SendAliveCheck() {
  for (;;) {
    if (RefreshConnected()) {
      Send(*MakeAliveRequest());
      co_await RealSeconds(alivePacketTime);
    } else {
      co_await RealSeconds(0.5);
    }
  }
}

bool NetworkController::Send(const IRuxMsg& message) {
  // Asks the connector itself, as the IsConnected field may be out of date by now.
  if (!_connector || !_connector->IsConnected() || !IsOpenTo(message)) {
    DebugLog::KELog(GetTraits().notConnected);
    return false;
  }
  if (message.GetMessageId() != GetTraits().aliveRequest) Dump(message, true);
  _connector->Send(message);
  // Means that an open connector was given the message, not that the bytes have gone out.
  return true;
}

// --- receiving ----------------------------------------------------------------------------------

void NetworkController::Queue(const Connector& from, Msg<IRuxMsg> message) {
  std::lock_guard lock(lockMessageObj);
  if (&from == _connector.get()) _asyncSocketMsgList.push_back(std::move(message));
}

void NetworkController::QueueWhenEmpty(Connector& from, Msg<IRuxMsg> message) {
  // The routine reads _msgList, which belongs to the main thread, so it is started there. The weak
  // pointer keeps the wait from holding a dropped connector alive.
  OnMainThread([this, from = from.weak_from_this(), message = std::move(message)] {
    StartRoutine(WaitAndQueue(from, message));
  });
}

Routine NetworkController::WaitAndQueue(std::weak_ptr<Connector> from, Msg<IRuxMsg> message) {
  co_await Until([&] {
    // Both lists count: a message may have left the locked one and still wait here for its
    // dispatch.
    if (!_msgList.empty()) return false;
    std::lock_guard lock(lockMessageObj);
    return _asyncSocketMsgList.empty();
  });
  if (auto connector = from.lock()) Queue(*connector, std::move(message));
}

void NetworkController::OnMainThread(std::function<void()> call) const {
  // The call may come up after this component is gone; the Ref is tested then, not now.
  app_.Post([self = Ref(this), call = std::move(call)] {
    if (self) call();
  });
}

void NetworkController::OnFrame() {
  DispatchQueuedMessage();
  // Asked after dispatching, since a handler may just have ended the connection.
  if (!RefreshConnected() || !IsSilenceWatched()) {
    _aliveAccTime = 0;
  } else if (_aliveAccTime >= aliveLimitTime) {
    Queue(*_connector, MakeError(std::make_exception_ptr(std::runtime_error(
                           fmt::format("{}{}", GetTraits().silence, _aliveAccTime)))));
    // Starts over, so that a connection that stays silent gives one error per limit and not one
    // per frame.
    _aliveAccTime = 0;
  } else {
    _aliveAccTime += Clock::Delta();
  }
}

bool NetworkController::CanBringAnswers() const {
  if (IsConnected || !_msgList.empty()) return true;
  std::lock_guard lock(lockMessageObj);
  return !_asyncSocketMsgList.empty();
}

bool NetworkController::IsStuck() const {
  return IsSilenceWatched() && !Managers::Context().LoginScene() && _connector &&
         _connector->IsStuck();
}

bool NetworkController::IsOverdue(double& due) const {
  // Moves the due time along with the clock. Due at 100 and stuck from 95 to 99, the answer is
  // then due at 104 and still has its 5 seconds. Two calls in one frame would add the delay twice.
  if (IsStuck()) due += Clock::Delta();
  return Clock::Game() >= due;
}

void NetworkController::DispatchQueuedMessage() {
  {
    // Held only for the move, so the I/O thread doesn't wait while handlers run.
    std::lock_guard lock(lockMessageObj);
    std::move(_asyncSocketMsgList.begin(), _asyncSocketMsgList.end(), std::back_inserter(_msgList));
    _asyncSocketMsgList.clear();
  }
  // Comes before the loop, so it speaks for earlier frames: all they took in is handled and
  // nothing new has come. While dontDispatchMsg holds messages back there is no report, and the
  // connector can stop reading.
  if (_connector && _msgList.empty()) _connector->ReportQueueEmpty();
  while (!dontDispatchMsg && !_msgList.empty()) {
    // Taken out before its handler runs, which may clear the queue or set dontDispatchMsg; the
    // loop tests both again each time.
    Msg<IRuxMsg> message = std::move(_msgList.front());
    _msgList.pop_front();
    // With a notice, an answer and a notice waiting, the first two go out in this frame and the
    // last in the next.
    if (DispatchMessage(message)) return;
  }
}

bool NetworkController::DispatchMessage(const Msg<IRuxMsg>& message) {
  ResetAliveTime();
  if (HandleControlMsg(*message)) return false;
  if (message->GetMessageId() != GetTraits().aliveAnswer) Dump(*message, false);
  const DelegateData* registered = _networkBroadcaster->FindDelegateData(message->GetMessageId());
  if (!registered) {
    LogProtocolError(fmt::format("등록되지 않은 프로토콜입니다. : {}", message->GetMessageName()));
    return false;
  }
  try {
    registered->Value()(message);
  } catch (const std::bad_cast&) {
    // The event's Raise throws this if the message object is not of the class registered for its
    // id.
    LogProtocolError("InvalidCastException 프로토콜입니다.");
    return false;
  }
  return registered->Type() == DelegateData::NotifyType::ANS;
}

void NetworkController::Dump(const IRuxMsg& message, bool isSent) const {
  // Tested first, so that no text is built when nobody dumps.
  if (!DebugLog::IsDumping()) return;
  auto* generated = dynamic_cast<const RuxMessage*>(&message);
  if (!generated) return;
  Type type{.kind = Kind::Record, .record = generated->GetMessageClass().fields};
  std::string text = WriteValue(type, generated, true).Write(true);
  (isSent ? DebugLog::KESendLog : DebugLog::KERecvLog)(text, message.GetMessageName(),
                                                       GetTraits().isLobby);
}

}  // namespace client
