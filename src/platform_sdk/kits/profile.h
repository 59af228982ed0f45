#pragma once
// The player's picture on the platform: chosen from the device's gallery, and found by its address.

#include "engine/content/assets.h"
#include "platform_sdk/result.h"
#include "platform_sdk/sdk.h"

namespace vyrex {

struct ProfileResult : Result {
  std::string profileURL;  // empty: the player has no picture
  const std::string& GetProfileURL() const { return profileURL; }
};

class BaseProfile {
 public:
  using ProfileCallBack = std::function<void(const ProfileResult&)>;
  virtual ~BaseProfile() = default;

  // Where pickers put their copies. A picked file is deleted after its upload only if it is there.
  static std::string TemporaryFolder();

  // Lets the player pick a picture and uploads it. A second call takes the place of the first.
  void SetProfileImage(ProfileCallBack callback);
  Task<ProfileResult> LoadProfileURL();

  void SaveProfileImage(std::string path);
  bool IsSaveAbleImage(const std::string& path);  // reports why not
  void SetCallBackResult(const ProfileResult& result);

 protected:
  virtual void OpenGallery() = 0;

 private:
  Routine Upload(std::string path);
  ProfileCallBack callbackResult;
};

class AndroidProfile : public BaseProfile {
 protected:
  void OpenGallery() override;
};

// Its picker is the system's own, and answers through VyrexProfileCallBack_iOS.
class IOSProfile : public BaseProfile {
 public:
  static void VyrexProfileCallBack_iOS(std::string path);

 protected:
  void OpenGallery() override;
};

// It has no picker.
class WindowProfile : public BaseProfile {
 public:
  static Ref<Texture> ScaleTexture(const Texture& source, int targetWidth, int targetHeight);

 protected:
  void OpenGallery() override {}
};

struct Profile {
  static BaseProfile& GetProfile() { return RunState<AndroidProfile>(); }
  static void SetProfileImage(BaseProfile::ProfileCallBack callback) {
    GetProfile().SetProfileImage(std::move(callback));
  }
  static Task<ProfileResult> LoadProfileURL() { return GetProfile().LoadProfileURL(); }
};

}  // namespace vyrex
