#pragma once
// What the client does when the lobby server says something that nobody awaits. One reaction a
// message, beside the others of its feature in *_messages.cpp.
//
//   ON_LOBBY(AdminUser_Ntf) { MyInfo::Instance().AdminGrade = m->adminType; }
//
// The reactions belong to the LobbyNetworkHandler, and so run in every scene.
#include "net/broadcaster.h"

namespace client {

// For a notice whose data the login's answer brings as well, older and perhaps later. False: the
// login has failed.
Task<bool> LoginApplied();

using ListenToLobby = void (*)(Component* listener);
bool AddLobbyReaction(ListenToLobby listen);

template <class Message, void (*react)(Msg<Message>)>
bool AddLobbyReaction() {
  return AddLobbyReaction([](Component* listener) {
    NetworkBroadcaster::On<Message>().AddUntilDisabled(listener, react);
  });
}

#define ON_LOBBY(Message) LOBBY_REACTION(Message, ENGINE_JOIN(onLobby, __COUNTER__))
#define LOBBY_REACTION(Message, name)                           \
  static void name(Msg<Message>);                               \
  [[maybe_unused]] static const bool ENGINE_JOIN(name, Added) = \
      ::client::AddLobbyReaction<Message, &name>();             \
  static void name([[maybe_unused]] Msg<Message> m)

}  // namespace client
