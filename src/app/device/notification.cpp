#include "app/device/notification.h"

#include "app/base/log.h"
#include "engine/platform/phone.h"
#include "engine/platform/platform.h"
#include "engine/text/format.h"

namespace client {

FIELDS(NotificationMGR)

namespace {

platform::LocalNotifications& Manager() { return *Platform::Current().notifications; }

// The device identifies notifications by number and keeps them beyond this run, so an id must hash
// to the same number in every build (FNV-1a).
int NumberOf(std::string_view id) {
  uint32_t hash = 2166136261;
  for (unsigned char c : id) hash = (hash ^ c) * 16777619;
  return static_cast<int>(hash);
}

std::string NumberText(const platform::PendingNotification& pending) {
  return pending.notification.id ? std::to_string(*pending.notification.id) : std::string();
}

}  // namespace

void NotificationMGR::OnEnabled() {
  Manager().OnDelivered.AddUntilDisabled(this, &NotificationMGR::OnDelivered);
  Manager().OnExpired.AddUntilDisabled(this, &NotificationMGR::OnExpired);
}
void NotificationMGR::OnStarted() {
  Manager().Initialize({{std::string(ChannelId), "Default Game Channel", "Generic notifications"}});
}

void NotificationMGR::SendNotification(std::string title, std::string body, DateTime deliveryTime,
                                       std::string id, NotificationOptions options) {
  CancelNotification(id);
  platform::Notification notification{
      .title = std::move(title),
      .body = std::move(body),
      .group = options.channelId.empty() ? std::string(ChannelId) : options.channelId,
      .deliveryTime = deliveryTime.ToUnixSeconds() * 1'000'000,
      .smallIcon = options.smallIcon.empty() ? "push_icon_48" : options.smallIcon,
      .largeIcon = options.largeIcon,
      .badgeNumber = options.badgeNumber};
  if (!id.empty()) notification.id = NumberOf(id);
  platform::PendingNotification* pending = Manager().Schedule(std::move(notification));
  if (!pending) return;
  pending->reschedule = options.reschedule;
  QueueEvent(Format("Queued event with ID \"{0}\"(Schedule ID : {1}) at time {2:HH:mm:ss}", id,
                    NumberText(*pending), deliveryTime));
}

const platform::PendingNotification* NotificationMGR::FindNotification(std::string_view id) const {
  if (id.empty()) return nullptr;
  for (const platform::PendingNotification& pending : Manager().Pending())
    if (pending.notification.id == NumberOf(id)) return &pending;
  return nullptr;
}

void NotificationMGR::CancelNotification(std::string_view id) {
  if (!FindNotification(id)) return;
  Manager().Cancel(NumberOf(id));
  DebugLog::KELog(Format("Cancelled notification with ID \"{0}\"", NumberOf(id)));
}

void NotificationMGR::QueueEvent(std::string_view text) {
  DebugLog::KELog(Format("Queueing event with text \"{0}\"", text));
}

void NotificationMGR::OnDelivered(const platform::PendingNotification& pending) {
  StartRoutine(ReportShown(NumberText(pending)));
}
Routine NotificationMGR::ReportShown(std::string id) {
  co_await EndOfFrame();
  QueueEvent(Format("Notification with ID \"{0}\" shown in foreground.", id));
}
void NotificationMGR::OnExpired(const platform::PendingNotification& pending) {
  QueueEvent(Format("Notification with title \"{0}\" expired and was not displayed.",
                    pending.notification.title));
}

}  // namespace client
