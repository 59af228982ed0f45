#pragma once
// From an open game connection to the table: presents the ticket, or takes the player back to the
// table he has lost.
#include "net/network_controller_game.h"
#include "protocol/irux_msg.h"

namespace Kavrin {
struct BanishRemindCount_Ntf;
struct QuickStart_Ans;
struct ReconnectGameServer_Ans;
namespace Baccarat {
struct BaccaratQuickStart_Ans;
}
namespace BlackJack {
struct BlackJackQuickStart_Ans;
}
namespace Taisai {
struct TaisaiQuickStart_Ans;
}
}  // namespace Kavrin

namespace client {

class ProcScript;

class GameServerConnect : public GameEntry {
  COMPONENT(GameServerConnect, GameEntry)
 public:
  Ref<client::ProcScript> ProcScript;  // may be absent: then its operations only log

  Routine CorConnectSuccess_QuickStart() override;
  void GameServerConnectError(int errorCode) override;
  // Back to the lobby, which shows what the message says.
  static void ReturnLobbyScene(Msg<IRuxMsg> message);

  void AddProc(std::string name, Value parameter);
  void AddProc(std::string name, Routine routine);
  void DoneProc();
  void DeleteAllProc() override;
  void StopCurrentProc();
  void StopNetworkProcScript(std::string_view name);
  std::string CurrentProcName() override;

 protected:
  void OnEnabled() override;

 private:
  void QuickStart_Ans(Msg<Kavrin::QuickStart_Ans> m);
  void BlackJackQuickStart_Ans(Msg<Kavrin::BlackJack::BlackJackQuickStart_Ans> m);
  void BaccaratQuickStart_Ans(Msg<Kavrin::Baccarat::BaccaratQuickStart_Ans> m);
  void TaisaiQuickStart_Ans(Msg<Kavrin::Taisai::TaisaiQuickStart_Ans> m);
  void BanishRemindCount_Ntf(Msg<Kavrin::BanishRemindCount_Ntf> m);
  void ReconnectGameServer_Ans(Msg<Kavrin::ReconnectGameServer_Ans> m);
  client::ProcScript* Script(std::string_view operation) const;
};

}  // namespace client
