#pragma once
#include <exception>
#include <string>

namespace client {

class ProcScript;

// Base of the two network handlers: what a player sees of a connection that is lost. Subscribe its
// reactions while enabled:
//
//   LobbySocketHandler::Instance().OnSocketError.Add(this, &LobbyNetworkHandler::OnSocketError);
class SceneCommonMsgHandler : public Component {
  COMPONENT(SceneCommonMsgHandler, Component)
 public:
  Ref<ProcScript> procScript;  // its steps are routines of the handler

  virtual void OnSocketConnected(bool isSuccess);
  virtual void OnSocketClose();
  virtual void OnSocketDisconnected();
  virtual void OnSocketError(std::exception_ptr e);
  // The game connection broke: the player goes on outside of the room.
  virtual void UserOutRoomProcess() {}

 protected:
  void OnCreated() override;
  void OpenConnectionLostPopup();
};

// Where a server is, as a document on the web may state it.
struct KEServerInfo {
  RECORD(KEServerInfo)
  std::string ServerIP, ServerPort;
};

}  // namespace client
