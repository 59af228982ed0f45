#pragma once
// Push: the device's registration with the platform, its tag, pushes to other players and local
// notifications.

#include "platform_sdk/core/http.h"
#include "platform_sdk/push/local_push.h"
#include "platform_sdk/result.h"

namespace vyrex {

enum class PushPlatform : int { Google, IOS, Web, PC, None = 100 };
ENUM_NAMES(PushPlatform, Google, IOS, Web, PC, None)
enum class TagKeyType : int { None, LocaleCode };
ENUM_NAMES(TagKeyType, None, LocaleCode)

struct PushResult : Result {
  std::string pushToken;
  std::pair<TagKeyType, std::string> tagInfo;

  const std::string& GetPushToken() const { return pushToken; }
  const std::pair<TagKeyType, std::string>& GetTagInfo() const { return tagInfo; }
  std::string ToString() const;
};

// Gets the identifier of a scheduled notification; an empty one if the device cannot schedule.
using PushIdentifier = std::function<void(std::string id)>;

// The calls to the platform's push service, which are the same on all devices.
class BasePush {
 public:
  virtual ~BasePush() = default;
  virtual Task<PushResult> GetPushToken() = 0;
  virtual void SendLocalPushNotification(const LocalPushSetting& data, PushIdentifier callBack) = 0;
  virtual void CancelLocalPush(std::string_view id) = 0;
  virtual PushPlatform GetPlatform() const { return PushPlatform::None; }

  Task<PushResult> Initialize();
  bool IsInitialized() const { return _isInitialized; }
  // Get reads the tag, Post writes it.
  Task<PushResult> TagAPI(VyrexHttp::Mode mode, std::string tagKey, std::string tagValue);
  Task<PushResult> SendTargetPushNotification(std::string pid, std::string title,
                                              std::string message);

 protected:
  std::string pushToken;  // once it has been read

 private:
  bool _isInitialized = false;
};

class GooglePush : public BasePush {
 public:
  GooglePush();
  Task<PushResult> GetPushToken() override;
  void SendLocalPushNotification(const LocalPushSetting& data, PushIdentifier callBack) override;
  void CancelLocalPush(std::string_view id) override;
  PushPlatform GetPlatform() const override { return PushPlatform::Google; }
};

struct VyrexPushCallBack {
  // The number for the request; 0 for an empty callback.
  static int SetCallBackWithOptString(PushIdentifier callBack);
};

struct Push {
  static Task<PushResult> Initialize();  // for the player who is signed in
  static bool IsInitialized();
  static PushPlatform GetPushPlatform() { return PushPlatform::Google; }
  static Task<PushResult> GetPushToken();

  static void SendLocalPushNotification(const LocalPushSetting& data, PushIdentifier callBack = {});
  static void CancelLocalPush(std::string_view id);  // its identifier, or its Id as a text
  static Task<PushResult> SendTargetPushNotification(std::string playfabID, std::string title,
                                                     std::string message);

  // The platform has only one tag, the locale's, so the type is ignored.
  static Task<PushResult> SetTag(TagKeyType tagKeyType, std::string tagValue);
  static Task<PushResult> GetTag(TagKeyType tagKeyType);
  static std::string ConvertTagKeyToString(TagKeyType) { return "A0001"; }
  static TagKeyType ConvertStringToTagKey(std::string_view key) {
    return key == "A0001" ? TagKeyType::LocaleCode : TagKeyType::None;
  }
};

}  // namespace vyrex
