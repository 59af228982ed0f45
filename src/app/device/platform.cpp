#include "app/device/platform.h"

#include "app/base/log.h"
#include "app/data/config.h"
#include "app/device/build.h"
#include "app/device/charge.h"
#include "app/hub/data.h"
#include "app/hub/managers.h"
#include "app/hub/my_info.h"
#include "app/popups/popup.h"
#include "engine/content/picture.h"
#include "engine/io/files.h"
#include "engine/io/preferences.h"
#include "engine/platform/android.h"
#include "engine/platform/device.h"
#include "engine/platform/phone.h"
#include "engine/platform/platform.h"
#include "engine/platform/reporting.h"
#include "engine/text/format.h"
#include "net/network_controller_lobby.h"
#include "platform_sdk/result.h"
#include "platform_sdk/wrappers.h"
#include "protocol/Kavrin/ClientOptionModel.h"
#include "protocol/Kavrin/Lobby/LawLimitMoneyInfo_Req.h"

namespace client {

FIELDS(PlatformBase)
FIELDS(AndroidPlatform)
METHODS(AndroidPlatform, jcCallback_ShowM_WebView, jcCallback_ShowM_CouponWebView,
        jcCallback_ShowM_WebView_Agreement, jcCallback_ShowM_WebView_OtherWebview,
        jcCallback_ShowMWebview_SetLawLimit)

namespace {

constexpr std::string_view kDataPathKey = "marshmallow_persistentDataPath";
constexpr const char* kReadPictures = "android.permission.READ_MEDIA_IMAGES";
constexpr const char* kReadFiles = "android.permission.READ_EXTERNAL_STORAGE";
constexpr const char* kWriteFiles = "android.permission.WRITE_EXTERNAL_STORAGE";
// Seconds that a question to the player may stay open.
constexpr double kAnswerLimit = 60;

std::string_view QaSuffix() { return Utils::Build::HasSymbol_QM_QA() ? "_qa" : ""; }

// Logs that the device lacks the operation.
void LogBase(std::string_view operation) {
  DebugLog::KELog("Platform Base :: " + std::string(operation));
}

Routine AskPlayer(std::vector<std::string> permissions) {
  Completion<> answered;
  Platform::Current().permissions->Request(std::move(permissions), [answered] { answered.Set(); });
  co_await Until([answered, end = Clock::Real() + kAnswerLimit] {
    return answered.IsDone() || Clock::Real() >= end;
  });
}

}  // namespace

// --- addresses on the content server ------------------------------------------------------------

std::string PlatformBase::GetClientConfigUrlString() {
  return Managers::Data().Config().CDNUrl + "/config";
}
std::string PlatformBase::GetConfigUrl() { return {}; }
std::string AndroidPlatform::GetConfigUrl() {
  return Format("{0}/AOS/ZuzaduDorur_{1}{2}.json", GetClientConfigUrlString(),
                Device::Current().appVersion, QaSuffix());
}
std::string PlatformBase::GetGlobalConfigUrl() {
  return Format("{0}/global_config{1}.json", GetClientConfigUrlString(), QaSuffix());
}

// --- a device that can do nothing ---------------------------------------------------------------

PlatformBase::PlatformType PlatformBase::GetPlatformType() { return Type; }
std::string PlatformBase::GetPlatformName() {
  std::string name = EnumName(Type);
  return name.substr(0, name.find('_'));
}
int16_t PlatformBase::GetPlatformNumber() { return PlatformNumberForLogData; }

bool PlatformBase::IsInstallPackage(std::string_view) {
  LogBase("IsInstallPackage()");
  return false;
}
void PlatformBase::RunApp(std::string_view) { LogBase("RunApp()"); }
void PlatformBase::RemoveApp(std::string_view) { LogBase("RemoveApp()"); }

int PlatformBase::GetWidth() {
  LogBase("GetWidth()");
  return 0;
}
int PlatformBase::GetHeight() {
  LogBase("GetHeight()");
  return 0;
}
std::string PlatformBase::GetCPU() {
  LogBase("GetCPU()");
  return {};
}
std::string PlatformBase::GetCPU2() {
  LogBase("GetCPU2()");
  return {};
}
int PlatformBase::GetOSVersion() { return 0; }
int PlatformBase::GetSDKVersion() {
  LogBase("GetSDKVersion()");
  return 0;
}
std::string PlatformBase::GetSystemLanguage() {
  LogBase("GetSystemLanguage()");
  return {};
}
std::string PlatformBase::GetSystemCountry() {
  LogBase("GetSystemCountry()");
  return {};
}

std::string PlatformBase::GetPersistentDataPath() { return files::DataFolder(); }
std::string PlatformBase::MakeSaveDataPath(std::string_view) {
  DebugLog::KELog(Device::Current().platform);
  return {};
}
std::string PlatformBase::DirectoryDelete(std::string_view folderName) {
  DebugLog::KELog("PlatformBase - DirectoryDelete - driName :: " + std::string(folderName));
  return {};
}
void PlatformBase::CopyStringToClipboard(std::string_view text) {
  LogBase("CopyStringToClipboard(value)" + std::string(text));
}

bool PlatformBase::IsGotPermission(std::string_view) {
  LogBase("IsGotPermission() - always true");
  return true;
}
void PlatformBase::RequestPermission(std::string_view) { LogBase("RequestPermission()"); }
void PlatformBase::OnCheckPermission(UserAuthorization kind) {
  DebugLog::KELog("OnCheckPermission :: " + EnumName(kind));
}
Routine PlatformBase::PermissionImage() {
  LogBase("PermissionImage()");
  co_return;
}
bool PlatformBase::CheckPermissionImage() {
  LogBase("CheckPermissionImage()");
  return true;
}

void PlatformBase::DeleteCookie() { LogBase("DeleteCookie()"); }
void PlatformBase::QuitApplication() {
  LogBase("QuitApplication()");
  App::Current().Quit();
}
void PlatformBase::SetCommandLineArgs() { LogBase("ApplicationArguments()"); }
void PlatformBase::InitFromCommandArgs() {}
bool PlatformBase::IsMustRunAppFromHomepage() {
  LogBase("IsMustRunAppFromHomepage()");
  return false;
}
void PlatformBase::CreateShortcut() { LogBase("CreateShortcut()"); }
bool PlatformBase::IsAppAlreadyRunning() {
  LogBase("IsAppAlreadyRunning()");
  return false;
}
void PlatformBase::InitFreeShop() { LogBase("InitFreeShop()"); }
void PlatformBase::SetTempOption(std::shared_ptr<Kavrin::ClientOptionModel>) {
  LogBase("SetTempOption()");
}
void PlatformBase::SetNewAgreeTos() { LogBase("SetNewAgreeTos()"); }
void PlatformBase::ResetOldAgree() { LogBase("ResetOldAgree()"); }
std::string PlatformBase::GetIntentValue() {
  LogBase("GetIntentValue()");
  return {};
}

// --- screenshots --------------------------------------------------------------------------------

void PlatformBase::CaptureScreenshot(CaptureCallback callback) {
  LogBase("CaptureScreenshot()");
  if (!screenshotCorutine)
    screenshotCorutine = StartRoutine(CoCaptureScreenshot(std::move(callback)));
}

Routine PlatformBase::CoCaptureScreenshot(CaptureCallback callback) {
  co_await EndOfFrame();
  Ref<Texture> screen = CaptureScreen();
  Platform::Current().gallery->SavePicture(
      screen, Device::Current().productName,
      "Screenshot_" + DateTime::Now().ToText("MM-dd-yyyy-HHmmssff") + ".jpg",
      [screen, callback = std::move(callback)](platform::Gallery::Permission permission) {
        DestroyAsset(screen);
        if (callback) callback(static_cast<GalleryPermission>(permission));
      });
}

Routine AndroidPlatform::CoCaptureScreenshot(CaptureCallback callback) {
  if (!CheckPermissionImage())
    co_await AskPlayer({GetSDKVersion() < 33 ? kWriteFiles : kReadPictures});
  if (CheckPermissionImage()) co_await Base::CoCaptureScreenshot(std::move(callback));
}

// --- Android ------------------------------------------------------------------------------------

AndroidPlatform::AndroidPlatform() {
  platform::AndroidBridge& android = *Platform::Current().android;
  JavaClass = android.FindClass(Settings::Current().playerClass);
  KavrinJavaClass = android.FindClass(Settings::Current().activityClass);
  PermissionJavaClass = android.FindClass(Settings::Current().permissionClass);
  PlatformNumberForLogData = 1;
  Type = PlatformType::Android;
}

void AndroidPlatform::OnCreated() {
  if (JavaClass) CurrentActivity = JavaClass->Get("currentActivity").As<AndroidRef>();
  if (KavrinJavaClass)
    CurrentKavrinActivity = KavrinJavaClass->Get("currentActivity").As<AndroidRef>();
  DebugLog::KELog(CurrentActivity ? "Player Activity Connect Success" : "No Player Activity");
  DebugLog::KELog(CurrentKavrinActivity ? "MainActivty for Kavrin Connect Success"
                                        : "No MainActivty for Kavrin");
}

void AndroidPlatform::OnStarted() {
  Platform::Current().crashReporter->CheckDependencies([](std::string status) {
    if (status == "Available")
      Platform::Current().crashReporter->SetReportUncaughtAsFatal(true);
    else
      DebugLog::KELogError("Crash reporting is not available: " + status);
  });
}

namespace {
template <class T>
T CallOr(T absent, const AndroidPlatform::AndroidRef& activity, std::string_view method,
         std::vector<Value> arguments = {}) {
  return activity ? activity->Call(method, std::move(arguments)).As<T>() : absent;
}
// For a text that is missed where it is absent.
std::string CallOrLog(std::string_view operation, const AndroidPlatform::AndroidRef& activity,
                      std::string_view method) {
  if (!activity) DebugLog::KELog(std::string(operation) + " : curActivity is null");
  return CallOr(std::string(), activity, method);
}
}  // namespace

bool AndroidPlatform::IsInstallPackage(std::string_view packageName) {
  return CallOr(false, CurrentKavrinActivity, "getInstallPackage", {packageName});
}
void AndroidPlatform::RemoveApp(std::string_view packageName) {
  if (!CurrentKavrinActivity) return;
  DebugLog::KELog("RemoveApp");
  CurrentKavrinActivity->Call("RemoveApp", {packageName});
}

int AndroidPlatform::GetWidth() {
  return CallOr(Screen::Current().width, CurrentKavrinActivity, "GetWidth");
}
int AndroidPlatform::GetHeight() {
  return CallOr(Screen::Current().height, CurrentKavrinActivity, "GetHeight");
}
std::string AndroidPlatform::GetCPU() {
  return CallOr(std::string(), CurrentKavrinActivity, "GetCPU");
}
std::string AndroidPlatform::GetCPU2() {
  return CallOr(std::string(), CurrentKavrinActivity, "GetCPU2");
}
int16_t AndroidPlatform::GetPlatformNumber() {
  DebugLog::KELog("AdnroidController :: Platform Number for log :: " +
                  std::to_string(PlatformNumberForLogData));
  return PlatformNumberForLogData;
}
int AndroidPlatform::GetOSVersion() { return CallOr(-1, CurrentKavrinActivity, "GetOSVersion"); }
int AndroidPlatform::GetSDKVersion() { return GetOSVersion(); }
std::string AndroidPlatform::GetSystemLanguage() {
  return CallOrLog("GetSystemLanguage", CurrentKavrinActivity, "GetSystemLanguage");
}
std::string AndroidPlatform::GetSystemCountry() {
  return CallOrLog("GetSystemCountry", CurrentKavrinActivity, "GetSystemCountry");
}
std::string AndroidPlatform::GetIntentValue() {
  return CallOrLog("GetIntentValue", CurrentKavrinActivity, "GetIntantValue");
}

// A system update may move the data folder. The old folder stays in use for as long as it exists.
std::string AndroidPlatform::GetPersistentDataPath() {
  const std::string& current = files::DataFolder();
  if (GetSDKVersion() <= 22) return current;
  std::string remembered = Preferences::GetString(kDataPathKey);
  std::error_code unreadable;
  if (std::filesystem::is_directory(remembered, unreadable)) return remembered;
  Preferences::SetString(kDataPathKey, current);
  return current;
}
std::string AndroidPlatform::MakeSaveDataPath(std::string_view fileName) {
  std::string folder = GetPersistentDataPath() + "/Data";
  std::filesystem::create_directories(folder);
  return folder + "/" + std::string(fileName);
}
std::string AndroidPlatform::DirectoryDelete(std::string_view folderName) {
  return GetPersistentDataPath() + "/" + std::string(folderName);
}

void AndroidPlatform::CopyStringToClipboard(std::string_view text) {
  Base::CopyStringToClipboard(text);
  platform::AndroidRef clips = Platform::Current().android->FindClass("android.content.ClipData");
  if (!CurrentActivity || !clips) {
    Device::Current().clipboard = text;
    return;
  }
  auto clipboard = CurrentActivity->Call("getSystemService", {"clipboard"}).As<AndroidRef>();
  clipboard->Call("setPrimaryClip", {clips->Call("newPlainText", {"label", text})});
}

bool AndroidPlatform::IsGotPermission(std::string_view permission) {
  return CallOr(false, PermissionJavaClass, "CheckPermission", {permission});
}
void AndroidPlatform::RequestPermission(std::string_view permission) {
  if (PermissionJavaClass) PermissionJavaClass->Call("RequestPermission", {permission});
}
bool AndroidPlatform::CheckPermissionImage() {
  return Platform::Current().permissions->IsGranted(GetSDKVersion() < 33 ? kWriteFiles
                                                                         : kReadPictures);
}
Routine AndroidPlatform::PermissionImage() {
  DebugLog::KELog("PermissionImage :: start");
  if (CheckPermissionImage()) co_return;
  if (GetSDKVersion() < 33)
    co_await AskPlayer({kWriteFiles, kReadFiles});
  else
    co_await AskPlayer({kReadPictures});
}

void AndroidPlatform::DeleteCookie() {
  AndroidRef cookies = Platform::Current().android->FindClass(Settings::Current().cookieClass);
  if (cookies && CurrentActivity)
    cookies->Call("delete", {CurrentActivity->Call("getApplicationContext")});
}

void AndroidPlatform::InitFreeShop() {
  using namespace VantryAdChargeStationLauncher;
  InitializeChargeStationForm form{std::string(CurrentMode()), std::string(VIDEO_POKER),
                                   MyInfo::Instance().PID()};
  DebugLog::KELog(Format("mode = {0}, ChargeStationId = {1}, userId = {2}", form.Mode,
                         form.ChargeStationId, form.UserId));
  initializeChargeStation(form);
}

namespace {
Routine ReadConsents(std::shared_ptr<Kavrin::ClientOptionModel> option) {
  Held<vyrex::TermsResult> terms = co_await Managers::VyrexPush().GetTermsInfoAll();
  std::map<vyrex::TermsType, bool> agreed;
  if (terms && terms->IsSuccess()) agreed = terms->DicTermsInfo;
  option->push = agreed[vyrex::TermsType::pushAgreement];
  option->pushNight = agreed[vyrex::TermsType::nightPushAgreement];
  option->inviteFriendlyGame = agreed[vyrex::TermsType::gamePushAgreement];
}
}  // namespace
void AndroidPlatform::SetTempOption(std::shared_ptr<Kavrin::ClientOptionModel> option) {
  Forget(ReadConsents(std::move(option)));
}

void AndroidPlatform::SetNewAgreeTos() {
  DebugLog::KELog("SetNewAgreeTos");
  if (CurrentKavrinActivity)
    CurrentKavrinActivity->Call("setNewAgreeTos");
  else
    DebugLog::KELog("SetNewAgreeTos : curActivity is null");
}
void AndroidPlatform::ResetOldAgree() {
  DebugLog::KELog("ResetOldAgree");
  if (CurrentKavrinActivity)
    CurrentKavrinActivity->Call("resetOldAgree");
  else
    DebugLog::KELog("ResetOldAgree : curActivity is null");
}

// --- messages from the Android side -------------------------------------------------------------

void AndroidPlatform::jcCallback_ShowM_WebView(std::string) {}
void AndroidPlatform::jcCallback_ShowM_CouponWebView(std::string result) {
  DebugLog::KELog("[>>>>>>>jcCallback_ShowM_CouponWebView>>>>>>>>>] : " + result);
}
void AndroidPlatform::jcCallback_ShowM_WebView_Agreement(std::string result) {
  DebugLog::KELog("[>>>>>>>jcCallback_ShowM_WebView_Agreement>>>>>>>>>] : " + result);
}
void AndroidPlatform::jcCallback_ShowM_WebView_OtherWebview(std::string result) {
  if (result == "reqCompleteUppSurvey") Managers::Popup().ClosePopup("Popup_UPP");
}
void AndroidPlatform::jcCallback_ShowMWebview_SetLawLimit(std::string result) {
  DebugLog::KELog("[>>>>>>>jcCallback_ShowMWebview_SetLawLimit>>>>>>>>>] : " + result);
  if (result == "reqCloseWebView" || result == "close")
    Managers::LobbyNetwork().LobbySend(Kavrin::Lobby::LawLimitMoneyInfo_Req());
}

// --- how the screen is held ---------------------------------------------------------------------

FIELDS(ScreenOrientationController)

ScreenOrientationController::ScreenDirection ScreenOrientationController::ConvertToScreenDirection(
    ScreenOrientation orientation) {
  return orientation == ScreenOrientation::Portrait ||
                 orientation == ScreenOrientation::PortraitUpsideDown
             ? ScreenDirection::Portrait
             : ScreenDirection::Landscape;
}
void ScreenOrientationController::SetScreenDirectionByScreenOrientation(
    ScreenOrientation orientation) {
  Direction = ConvertToScreenDirection(orientation);
}

// Turning to landscape takes two frames: first the screen turns, then both landscape orientations
// are allowed.
void ScreenOrientationController::OnFrame() {
  Device& device = Device::Current();
  if (ConvertToScreenDirection(device.Orientation()) != Direction) {
    bool upright = Direction == ScreenDirection::Portrait;
    if (!upright) IsAutoRotation = false;
    device.SetOrientation(upright ? ScreenOrientation::Portrait : ScreenOrientation::LandscapeLeft);
  } else if (Direction == ScreenDirection::Landscape && !IsAutoRotation) {
    IsAutoRotation = true;
    device.AllowRotation(ScreenOrientation::LandscapeLeft, true);
    device.AllowRotation(ScreenOrientation::LandscapeRight, true);
    device.AllowRotation(ScreenOrientation::Portrait, false);
    device.AllowRotation(ScreenOrientation::PortraitUpsideDown, false);
    device.SetOrientation(ScreenOrientation::AutoRotation);
  }
}

}  // namespace client
