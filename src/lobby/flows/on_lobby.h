#pragma once
// What the client does when the lobby server says something that nobody awaits. One reaction a
// message, beside the others of its feature in *_messages.cpp.
//
//   ON_LOBBY(AdminUser_Ntf) { MyInfo::Instance().AdminGrade = m->adminType; }
//
// What an answer says of the player's balances is taken over like this, too, beside the request: it
// counts even if the answer comes after its caller has stopped waiting.
//
// ON_LOBBY_AFTER_LOGIN is for notices of what the login's answer tells as well, older and perhaps
// later. During a login they wait for that answer; if the login fails, they are dropped.
//
// The reactions belong to the LobbyNetworkHandler, and so run in every scene.
#include "net/broadcaster.h"

namespace client {

using ListenToLobby = void (*)(Component* listener);
bool AddLobbyReaction(ListenToLobby listen);

template <class Message, void (*react)(Msg<Message>)>
bool AddLobbyReaction() {
  return AddLobbyReaction([](Component* listener) {
    NetworkBroadcaster::On<Message>().AddUntilDisabled(listener, react);
  });
}

Task<bool> LoginApplied();  // false: it has failed

template <class Message, void (*react)(Msg<Message>)>
Routine ReactAfterLogin(Msg<Message> m) {
  if (co_await LoginApplied()) react(m);
}
template <class Message, void (*react)(Msg<Message>)>
bool AddReactionAfterLogin() {
  return AddLobbyReaction([](Component* listener) {
    NetworkBroadcaster::On<Message>().AddUntilDisabled(
        listener, [](Msg<Message> m) { Forget(ReactAfterLogin<Message, react>(std::move(m))); });
  });
}

#define ON_LOBBY(Message) \
  LOBBY_REACTION(Message, ENGINE_JOIN(onLobby, __COUNTER__), AddLobbyReaction)
#define ON_LOBBY_AFTER_LOGIN(Message) \
  LOBBY_REACTION(Message, ENGINE_JOIN(onLobby, __COUNTER__), AddReactionAfterLogin)
#define LOBBY_REACTION(Message, name, Add)                                                       \
  static void name(Msg<Message>);                                                                \
  [[maybe_unused]] static const bool ENGINE_JOIN(name, Added) = ::client::Add<Message, &name>(); \
  static void name([[maybe_unused]] Msg<Message> m)

}  // namespace client
