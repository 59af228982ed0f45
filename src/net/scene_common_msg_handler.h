#pragma once

namespace client {

class ProcScript;

// Base of the two network handlers: what a player sees of a connection that is lost.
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
  // Shows the notice of a lost connection again if it is closed before the player has answered it.
  virtual void RemindOfLostConnection() {}

 protected:
  void OnCreated() override;
  void OpenConnectionLostPopup();
  // Subscribes to the events of a connection until this component is disabled.
  void ListenTo(auto& socket) {
    socket.OnSocketConnected.AddUntilDisabled(this, &SceneCommonMsgHandler::OnSocketConnected);
    socket.OnSocketClose.AddUntilDisabled(this, &SceneCommonMsgHandler::OnSocketClose);
    socket.OnSocketDisconnected.AddUntilDisabled(this,
                                                 &SceneCommonMsgHandler::OnSocketDisconnected);
    socket.OnSocketError.AddUntilDisabled(this, &SceneCommonMsgHandler::OnSocketError);
  }
};

}  // namespace client
