#pragma once
// The device layer: every call to the phone goes through the platform worker of the run,
// PublisherManager::CurrentPlatform.

namespace Kavrin {
struct ClientOptionModel;
}

namespace engine::platform {
class AndroidObject;
}

namespace client {

enum class GalleryPermission : int { Denied, Granted, ShouldAsk };
ENUM_NAMES(GalleryPermission, Denied, Granted, ShouldAsk)

enum class UserAuthorization : int { WebCamera = 1, Microphone = 2 };
ENUM_NAMES(UserAuthorization, WebCamera, Microphone)

class PlatformBase : public Component {
  COMPONENT(PlatformBase, Component)
 public:
  enum class PlatformType : int { Unknown = -1, LudraEditor, Android, iOS, Standalone, MaxCount };

  int16_t PlatformNumberForLogData = -1;
  PlatformType Type = PlatformType::Unknown;

  // --- addresses on the content server
  virtual std::string GetClientConfigUrlString();  // the configuration folder
  virtual std::string GetConfigUrl();
  virtual std::string GetGlobalConfigUrl();

  // --- other applications
  virtual bool IsInstallPackage(std::string_view packageName);
  virtual void RunApp(std::string_view packageName);
  virtual void RemoveApp(std::string_view packageName);

  // --- the device
  virtual int GetWidth();
  virtual int GetHeight();
  virtual std::string GetCPU();
  virtual std::string GetCPU2();
  virtual PlatformType GetPlatformType();
  virtual std::string GetPlatformName();
  virtual int16_t GetPlatformNumber();
  virtual int GetOSVersion();
  virtual int GetSDKVersion();
  virtual std::string GetSystemLanguage();
  virtual std::string GetSystemCountry();
  virtual std::string GetPersistentDataPath();
  virtual std::string MakeSaveDataPath(std::string_view fileName);  // makes the folder
  virtual std::string DirectoryDelete(std::string_view folderName);
  virtual void CopyStringToClipboard(std::string_view text);

  // --- permissions
  virtual bool IsGotPermission(std::string_view permission);
  virtual void RequestPermission(std::string_view permission);
  virtual void OnCheckPermission(UserAuthorization kind);
  // Asks for the gallery permission if needed. Ends when the player has granted or refused it.
  virtual Routine PermissionImage();
  virtual bool CheckPermissionImage();

  // --- the application
  virtual void DeleteCookie();
  virtual void QuitApplication();
  virtual void SetCommandLineArgs();
  virtual void InitFromCommandArgs();
  virtual bool IsMustRunAppFromHomepage();
  virtual void CreateShortcut();
  virtual bool IsAppAlreadyRunning();
  virtual void InitFreeShop();
  virtual void SetTempOption(std::shared_ptr<Kavrin::ClientOptionModel> option);
  virtual void SetNewAgreeTos();
  virtual void ResetOldAgree();
  virtual std::string GetIntentValue();

  // One capture at a time. The callback is not called if the permission is refused.
  using CaptureCallback = std::function<void(GalleryPermission)>;
  void CaptureScreenshot(CaptureCallback callback);

 protected:
  virtual Routine CoCaptureScreenshot(CaptureCallback callback);

  RoutineHandle screenshotCorutine;
};
ENUM_NAMES(PlatformBase::PlatformType, Unknown, LudraEditor, Android, iOS, Standalone)

class AndroidPlatform : public PlatformBase {
  COMPONENT(AndroidPlatform, PlatformBase)
 public:
  AndroidPlatform();

  // None where the device has no such class.
  using AndroidRef = std::shared_ptr<platform::AndroidObject>;
  AndroidRef JavaClass, KavrinJavaClass, PermissionJavaClass;
  AndroidRef CurrentActivity, CurrentKavrinActivity;

  std::string GetConfigUrl() override;
  bool IsInstallPackage(std::string_view packageName) override;
  void RemoveApp(std::string_view packageName) override;
  int GetWidth() override;
  int GetHeight() override;
  std::string GetCPU() override;
  std::string GetCPU2() override;
  int16_t GetPlatformNumber() override;
  int GetOSVersion() override;
  int GetSDKVersion() override;
  std::string GetSystemLanguage() override;
  std::string GetSystemCountry() override;
  std::string GetPersistentDataPath() override;
  std::string MakeSaveDataPath(std::string_view fileName) override;
  std::string DirectoryDelete(std::string_view folderName) override;
  void CopyStringToClipboard(std::string_view text) override;
  bool IsGotPermission(std::string_view permission) override;
  void RequestPermission(std::string_view permission) override;
  Routine PermissionImage() override;
  bool CheckPermissionImage() override;
  void DeleteCookie() override;
  void InitFreeShop() override;
  void SetTempOption(std::shared_ptr<Kavrin::ClientOptionModel> option) override;
  void SetNewAgreeTos() override;
  void ResetOldAgree() override;
  std::string GetIntentValue() override;

  // Messages from the Android side.
  void jcCallback_ShowM_WebView(std::string result);
  void jcCallback_ShowM_CouponWebView(std::string result);
  void jcCallback_ShowM_WebView_Agreement(std::string result);
  void jcCallback_ShowM_WebView_OtherWebview(std::string result);
  void jcCallback_ShowMWebview_SetLawLimit(std::string result);

 protected:
  void OnCreated() override;
  void OnStarted() override;
  Routine CoCaptureScreenshot(CaptureCallback callback) override;
};

// Keeps the screen turned the way the scene wants it.
class ScreenOrientationController : public Component {
  COMPONENT(ScreenOrientationController, Component)
 public:
  enum class ScreenDirection : int { Landscape, Portrait };
  ScreenDirection Direction = ScreenDirection::Landscape;
  bool IsAutoRotation = true;

  void SetScreenDirectionByScreenOrientation(ScreenOrientation orientation);
  static ScreenDirection ConvertToScreenDirection(ScreenOrientation orientation);

 protected:
  void OnFrame() override;
};

}  // namespace client
