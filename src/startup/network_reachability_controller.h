#pragma once
// Brings the player back when the network returns, and after the application was in the background.

namespace client {

class NetworkReachabilityController : public Component {
  COMPONENT(NetworkReachabilityController, Component)
 public:
  enum class POS : int32_t { LOBBY = 0, GAME = 1 };

  float AppPauseTime = 0;        // real time at which the player left a game room's screen
  float ConnectionWaitTime = 2;  // after a shorter absence the connection counts as intact
  float WaitReconnectTime = 30;  // how long the network may stay away
  // The last reconnection in a game room was given up: no further attempt until the next room.
  bool IsReconnectFail = false;
  bool IsWaiting() const { return reconnect_.IsRunning(); }  // for the network to return

  Event<> OnNetworkReachability_ResetProcScript;       // a reconnection begins
  Event<> OnNetworkReachability_BettingTimeCrrection;  // back in a room with the connection intact
  Event<> OnNetworkReachability_ResetGameState;        // both connections are closed

  // Stands in for the phone's report of a change of network. The open connections only fall silent
  // then, and each request would wait for its time-out.
  Routine WatchNetwork();
  void CheckReachability();
  void NetworkChangeReachableEvent();

 protected:
  void OnCreated() override;
  void OnStarted() override;
  void OnFrame() override { CheckReachability(); }

 private:
  void OnPause(bool isPause);
  void StartReconnect(POS pos);
  Routine Reconnect(POS pos);
  void GiveUpRoom();

  Reachability CurReachability{};
  RoutineHandle reconnect_;
};

}  // namespace client
