/*
 * Collects the contents and due time of a local notification. Builder() starts from the defaults,
 * the chained setters change a private setting, and Build returns a copy of it for sending.
 */
#pragma once
// A notification that the device shows by itself at a later time.
//
//   LocalPushSetting::Builder().SetId(10000).SetTitle(title).SetSendDate(due).Build()
#include "engine/text/datetime.h"
#include "platform_sdk/sdk.h"

namespace vyrex {

enum class PushMode : int { Default, BigImage, BackImage };
ENUM_NAMES(PushMode, Default, BigImage, BackImage)

struct BackImageFontColor {
  std::string TitleColorHex = "0xFFFF", MessageColorHex = "0xFFFF";
};

class LocalPushBuilder;

struct LocalPushSetting {
  static LocalPushBuilder Builder();

  // The type is qualified because the member has the same name and hides it inside the struct.
  vyrex::PushMode PushMode = vyrex::PushMode::Default;
  int Id = 0;
  std::string Title, Message, ImageURL;
  vyrex::BackImageFontColor BackImageFontColor;
  // Read when the setting is created, so without SetSendDate the notification is due at the moment
  // Builder() was called.
  DateTime SendDate = DateTime::UtcNow();

  std::string ToString() const;  // the JSON that the Android library takes
};

class LocalPushBuilder {
 public:
  LocalPushBuilder& SetPushMode(PushMode mode) { return Set(setting_.PushMode, mode); }
  LocalPushBuilder& SetId(int id) { return Set(setting_.Id, id); }
  LocalPushBuilder& SetTitle(std::string title) { return Set(setting_.Title, title); }
  LocalPushBuilder& SetMessage(std::string message) { return Set(setting_.Message, message); }
  LocalPushBuilder& SetImageURL(std::string url) { return Set(setting_.ImageURL, url); }
  LocalPushBuilder& SetBackImageFontColor(BackImageFontColor color) {
    return Set(setting_.BackImageFontColor, color);
  }
  LocalPushBuilder& SetSendDate(DateTime date) { return Set(setting_.SendDate, date); }
  // Copies, so the builder can be changed and built again without touching earlier results.
  LocalPushSetting Build() const { return setting_; }

 private:
  template <class T>
  LocalPushBuilder& Set(T& field, T& value) {
    // Moves from the setter's own by-value parameter, so the caller's variable keeps its text.
    field = std::move(value);
    return *this;
  }
  LocalPushSetting setting_;
};

inline LocalPushBuilder LocalPushSetting::Builder() { return {}; }

}  // namespace vyrex
