#pragma once
// Milestones for the marketing-attribution service. Each event carries who the player is.
//
//   PlatformLog::SendPlayLog(++Managers::Data().Log().SlotPlayCnt, "Play_Slot");

namespace client {

struct EventParam;

namespace PlatformLog {
void SendLog(std::string_view eventName);
void SendSingularEvent(std::string_view eventName);
// After each play: the count is that of this run.
void SendPlayLog(int count, std::string_view eventSuffix);
void SendPlayLogSinceSignUp();
void SendPlayLogSinceLogin(int count, std::string_view eventSuffix);
}  // namespace PlatformLog

// Watches the balances of money and coins.
class PlatformLogMediator : public Component {
  COMPONENT(PlatformLogMediator, Component)
 public:
  void SendChangMoneyLog(int64_t previous, int64_t current);
  void SendChangeGoldLog(int64_t previous, int64_t current);

 protected:
  void OnEnabled() override;

 private:
  void OnBalance(const EventParam* param);
};

}  // namespace client
