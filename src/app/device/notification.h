#pragma once

#include "engine/text/datetime.h"

namespace engine::platform {
class LocalNotifications;
struct PendingNotification;
}  // namespace engine::platform

namespace client {

enum class LOCAL_PUSH_TYPE : int { BONUS_TREASURE_BOX = 1, BONUS_LUCKY_DICE = 2, TEST = 99 };
ENUM_NAMES(LOCAL_PUSH_TYPE, BONUS_TREASURE_BOX, BONUS_LUCKY_DICE, TEST)

struct NotificationOptions {
  std::optional<int> badgeNumber;
  bool reschedule = false;
  // Empty: the common ones.
  std::string channelId, smallIcon, largeIcon;
};

// Notifications that the device shows by itself at their time, also when the application does not
// run. There is one for each id: a later one takes its place. One without an id stays.
class NotificationMGR : public Component {
  COMPONENT(NotificationMGR, Component)
 public:
  static constexpr std::string_view ChannelId = "channel_default";

  void SendNotification(std::string title, std::string body, DateTime deliveryTime, std::string id,
                        NotificationOptions options = {});
  void SendNotification(LOCAL_PUSH_TYPE type, std::string title, std::string body,
                        DateTime deliveryTime, NotificationOptions options = {}) {
    SendNotification(std::move(title), std::move(body), deliveryTime, EnumName(type),
                     std::move(options));
  }
  void CancelNotification(std::string_view id);
  void CancelNotification(LOCAL_PUSH_TYPE type) { CancelNotification(EnumName(type)); }
  // None where nothing waits under that id. Valid until the next change.
  const platform::PendingNotification* FindNotification(std::string_view id) const;
  const platform::PendingNotification* FindNotification(LOCAL_PUSH_TYPE type) const {
    return FindNotification(EnumName(type));
  }
  void QueueEvent(std::string_view text);  // to the log

 protected:
  void OnEnabled() override;
  void OnStarted() override;

 private:
  void OnDelivered(const platform::PendingNotification& pending);
  void OnExpired(const platform::PendingNotification& pending);
  Routine ReportShown(std::string id);
};

}  // namespace client
