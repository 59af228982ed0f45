#pragma once
// Small services of the phone's system. Every callback comes once, in a later frame.
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/content/assets.h"

namespace engine::platform {

// Runtime permissions, such as "android.permission.RECORD_AUDIO". The default grants them all.
class Permissions {
 public:
  virtual ~Permissions() = default;
  virtual bool IsGranted(std::string_view /*permission*/) const { return true; }
  virtual void Request(std::vector<std::string> permissions, std::function<void()> done);
};

class Gallery {
 public:
  enum class Permission : uint8_t { Denied, Granted, ShouldAsk };
  virtual ~Gallery() = default;
  virtual void SavePicture(Ref<Texture> picture, std::string album, std::string fileName,
                           std::function<void(Permission)> done);
};

// The publisher's charge station: offers and videos that earn play money. It has its own screens
// and its server credits the player. The default does nothing.
class OfferLauncher {
 public:
  virtual ~OfferLauncher() = default;
  virtual void Initialize(std::string /*mode*/, std::string /*station*/, std::string /*user*/) {}
  virtual void ShowOffers(std::string /*mode*/, std::string /*station*/, std::string /*user*/,
                          std::string /*partnerUser*/, std::string /*sex*/, int /*age*/) {}
  virtual void ShowRewardedVideo(std::string /*mode*/) {}
};

struct Notification {
  std::string title, body, group;
  int64_t deliveryTime = 0;  // microseconds since 1970
  std::string smallIcon, largeIcon;
  std::optional<int> id;
  std::optional<int> badgeNumber;
};
struct PendingNotification {
  Notification notification;
  bool reschedule = false;
};

// Notifications that the device shows by itself.
class LocalNotifications {
 public:
  virtual ~LocalNotifications() = default;
  struct Channel {
    std::string id, name, description;
  };
  Event<const PendingNotification&> OnDelivered;  // shown while the application runs
  Event<const PendingNotification&> OnExpired;    // never shown

  virtual bool IsAvailable() const { return false; }
  virtual void Initialize(std::vector<Channel>) {}
  virtual PendingNotification* Schedule(Notification) { return nullptr; }  // null: not available
  virtual void Cancel(int /*id*/) {}
  virtual std::vector<PendingNotification>& Pending() { return pending_; }

 protected:
  std::vector<PendingNotification> pending_;
};

}  // namespace engine::platform
