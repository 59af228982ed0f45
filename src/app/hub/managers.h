/*
 * Gives static access to the app-wide services, so that callers need neither a pointer nor a
 * lookup. The accessors return references, except Reporter, whose Ref can be empty. The service
 * classes are only declared ahead, so code that calls a member of a service must include that
 * service's own header too. The state behind the accessors is a private struct that the singleton
 * owns.
 */
#pragma once
// The service hub. The first use of any accessor makes every app-wide service, in the order that
// managers.cpp lists; a service that is being created can use those before it. Asking for one that
// is not there yet throws NoneError.
#include "app/base/singleton.h"

namespace client {

class AnimationClipManager;
class AppInitializer;
class AssetBundleManager;
class CommandManager;
class ContextManager;
class DailyChecker;
class DataManager;
class EventMgr;
class GameQueueManager;
class InputManager;
class Loading;
class LobbyManager;
class LocalizationUpdateManager;
class Locator;
class MaintenanceManager;
class MsgBoxManager;
class NetworkController_Game;
class NetworkController_Lobby;
class NetworkReachabilityController;
class PermissionManager;
class PopupMgr;
class ProhibitedWordsManager;
class PromotionEventManager;
class PublisherManager;
class QuickMenuLinkMgr;
class Reporter;
class ResourceMgr;
class SceneNavigator;
class ScreenOrientationController;
class ScreenshotManager;
class SlotBundleManager;
class SnsMGR;
class SoundMan;
class VyrexAuthWrapper;
class VyrexIAPWrapper;
class VyrexLogWrapper;
class VyrexPushWrapper;
class VyrexWebViewWrapper;

class Managers : public MonoSingleton<Managers> {
  COMPONENT(Managers, MonoSingleton<Managers>)
 public:
  // The return type is qualified because, inside Managers, the function hides the class of the
  // same name. Locator, DailyChecker and Reporter need the same.
  static client::AppInitializer& AppInitializer();
  static AssetBundleManager& AssetBundle();
  static ResourceMgr& Resource();
  static SoundMan& Sound();
  static MaintenanceManager& Maintenance();
  static EventMgr& Event();
  static PermissionManager& Permission();
  static ProhibitedWordsManager& ProhibitedWords();
  static PublisherManager& Publisher();
  static PromotionEventManager& Promotion();
  static QuickMenuLinkMgr& QuickMenu();
  static MsgBoxManager& MsgBox();
  static SnsMGR& Sns();
  static LocalizationUpdateManager& LocalizationUpdater();
  static DataManager& Data();
  static PopupMgr& Popup();
  static NetworkController_Lobby& LobbyNetwork();
  static NetworkController_Game& GameNetwork();
  static Loading& Indicator();
  static ScreenshotManager& Screenshot();
  static GameQueueManager& GameQueue();
  static AnimationClipManager& AnimationClip();
  static ContextManager& Context();
  static LobbyManager& Lobby();
  static ScreenOrientationController& ScreenOrientation();
  static NetworkReachabilityController& NetworkReachability();
  static SceneNavigator& Scene();
  static InputManager& Input();
  static SlotBundleManager& SlotBundle();
  static client::Locator& Locator();
  static CommandManager& Command();
  static VyrexAuthWrapper& VyrexAuth();
  static VyrexIAPWrapper& VyrexIAP();
  static VyrexPushWrapper& VyrexPush();
  static VyrexWebViewWrapper& VyrexWebView();
  static VyrexLogWrapper& VyrexLog();
  static client::DailyChecker& DailyChecker();

  // The in-app log viewer: none until AddReporter has made it.
  static Ref<client::Reporter> Reporter();
  static client::Reporter& AddReporter();

  Managers();
  // Must be defined where Services is complete: the unique_ptr below cannot destroy a type that is
  // only declared.
  ~Managers() override;

 protected:
  void OnCreateInstance() override;

 private:
  // Only named here, so a change to how the services are stored does not touch the files that
  // include this header.
  struct Services;
  static Services& Get();
  std::unique_ptr<Services> services_;
};

}  // namespace client
