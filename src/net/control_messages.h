#pragma once
// What happens to a connection, put into its queue of received messages so that it is handled on
// the main thread and after what arrived before it. These messages never travel.

#include "protocol/irux_msg.h"

namespace client {

// Save, Load and GetLength only log that they are not there.
template <class Self>
struct ControlMsg : IRuxMsg {
  uint32_t GetMessageId() const override { return Self::msgid_; }
  std::string_view GetMessageName() const override { return Self::msgname_; }
  int32_t GetLength() const override { return NotThere(" GetLength"), 0; }
  bool Save(BodyWriter&) const override { return NotThere(" Save"), false; }
  bool Load(BodyReader&, bool) override { return NotThere(Self::loadName_), false; }
  Msg<IRuxMsg> NewInstance() const override { return std::make_shared<Self>(); }

  static constexpr std::string_view loadName_ = " Load";

 private:
  static void NotThere(std::string_view operation) {
    engine::LogError(std::string(Self::kindName_) + std::string(operation) + " not impl");
  }
};

namespace NetworkControlPacket {

struct Consts {
  static constexpr uint32_t LOBBY_INIT_ID = 100;
  static constexpr uint32_t GAME_INIT_ID = 200;
};

#define CONTROL_MSG(Self, id, kind)                   \
  static constexpr uint32_t msgid_ = Consts::id;      \
  static constexpr std::string_view msgname_ = #Self; \
  static constexpr std::string_view kindName_ = kind;

// The result of an attempt to connect.
struct OnConnect_ControlMsg_Lobby final : ControlMsg<OnConnect_ControlMsg_Lobby> {
  CONTROL_MSG(OnConnect_ControlMsg_Lobby, LOBBY_INIT_ID + 1, "Connect_ControlMsg")
  bool bSuccess = false;
};
struct OnConnect_ControlMsg_Game final : ControlMsg<OnConnect_ControlMsg_Game> {
  CONTROL_MSG(OnConnect_ControlMsg_Game, GAME_INIT_ID + 1, "Connect_ControlMsg")
  bool bSuccess = false;
};

// Closed in good order. Nothing sends these two.
struct OnClose_ControlMsg_Lobby final : ControlMsg<OnClose_ControlMsg_Lobby> {
  CONTROL_MSG(OnClose_ControlMsg_Lobby, LOBBY_INIT_ID + 2, "OnClose_ControlMsg")
  static constexpr std::string_view loadName_ = "Load";
};
struct OnClose_ControlMsg_Game final : ControlMsg<OnClose_ControlMsg_Game> {
  CONTROL_MSG(OnClose_ControlMsg_Game, GAME_INIT_ID + 2, "OnClose_ControlMsg")
  static constexpr std::string_view loadName_ = "Load";
};

// Closed by the server.
struct OnDisconnect_ControlMsg_Lobby final : ControlMsg<OnDisconnect_ControlMsg_Lobby> {
  CONTROL_MSG(OnDisconnect_ControlMsg_Lobby, LOBBY_INIT_ID + 3, "OnDisconnect_ControlMsg")
};
struct OnDisconnect_ControlMsg_Game final : ControlMsg<OnDisconnect_ControlMsg_Game> {
  CONTROL_MSG(OnDisconnect_ControlMsg_Game, GAME_INIT_ID + 3, "OnDisconnect_ControlMsg")
};

// Sending or receiving failed, or nothing has come for too long.
struct OnSocketError_ControlMsg_Lobby final : ControlMsg<OnSocketError_ControlMsg_Lobby> {
  CONTROL_MSG(OnSocketError_ControlMsg_Lobby, LOBBY_INIT_ID + 4, "OnSocketError_ControlMsg")
  std::exception_ptr ex;
};
struct OnSocketError_ControlMsg_Game final : ControlMsg<OnSocketError_ControlMsg_Game> {
  CONTROL_MSG(OnSocketError_ControlMsg_Game, GAME_INIT_ID + 4, "OnSocketError_ControlMsg")
  std::exception_ptr ex;
};

// The connection broke.
struct OnDisconnect_SocketException_ControlMsg_Lobby final
    : ControlMsg<OnDisconnect_SocketException_ControlMsg_Lobby> {
  CONTROL_MSG(OnDisconnect_SocketException_ControlMsg_Lobby, LOBBY_INIT_ID + 5,
              "OnDisconnect_SocketException_ControlMsg_Lobby")
  std::exception_ptr ex;
};
struct OnDisconnect_SocketException_ControlMsg_Game final
    : ControlMsg<OnDisconnect_SocketException_ControlMsg_Game> {
  CONTROL_MSG(OnDisconnect_SocketException_ControlMsg_Game, GAME_INIT_ID + 5,
              "OnDisconnect_SocketException_ControlMsg_Game")
  std::exception_ptr ex;
};

#undef CONTROL_MSG

// What the controllers make of these messages, for the handlers of the scenes.
struct SocketHandler {
  Event<bool> OnSocketConnected;  // whether it worked
  Event<> OnSocketClose;
  Event<> OnSocketDisconnected;
  Event<std::exception_ptr> OnSocketError;
};
struct LobbySocketHandler : SocketHandler {
  static LobbySocketHandler& Instance() { return RunState<LobbySocketHandler>(); }
};
struct GameSocketHandler : SocketHandler {
  static GameSocketHandler& Instance() { return RunState<GameSocketHandler>(); }
};

}  // namespace NetworkControlPacket

struct OnTutorialMsg final : ControlMsg<OnTutorialMsg> {
  static constexpr uint32_t msgid_ = 1;
  static constexpr std::string_view msgname_ = "OnTutorialMsg";
  static constexpr std::string_view kindName_ = "Connect_ControlMsg";
  bool bSuccess = false;
};

}  // namespace client
