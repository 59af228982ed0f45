/*
 * Declares free functions that send events by name or by count and suffix, and a component with
 * handlers for money, coin and crystal refreshes that logs changes from a previous to a current
 * balance.
 */
#pragma once
// Milestones for the marketing-attribution service.
#include <cstdint>
#include <string>
#include <string_view>

#include "engine/component.h"

namespace client {

// The forward declaration is enough because the handlers take it by pointer.
struct EventParam;

namespace PlatformLog {
void SendLog(std::string_view eventName);
void SendSingularEvent(std::string_view eventName);
void SendPlayLog(int count, std::string_view eventSuffix);
void SendPlayLogSinceSignUp();
void SendPlayLogSinceLogin(int count, std::string_view eventSuffix);
}  // namespace PlatformLog

// Watches the balances.
class PlatformLogMediator : public Component {
  COMPONENT(PlatformLogMediator, Component)
 public:
  void SendChangMoneyLog(int64_t previous, int64_t current);
  void SendChangeGoldLog(int64_t previous, int64_t current);

 protected:
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void OnRefreshMoney(const EventParam* param);
  void OnRefreshCoin(const EventParam* param);
  void OnRefreshCrystal(const EventParam* param);
};

}  // namespace client
