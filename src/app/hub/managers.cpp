/*
 * Builds the application's services below one hub object and hands them out through static
 * getters. OnCreateInstance creates them in a fixed order: plain components first, then those
 * found inside built-in templates, then the platform wrappers and a few more. The log viewer is
 * the exception and is made on demand by AddReporter. The getters dereference without a check, so
 * a service that uses another during its own creation has to stand after it in that order.
 */
#include "app/hub/managers.h"

#include "app/assets/assets.h"
#include "app/assets/resources.h"
#include "app/base/command.h"
#include "app/base/event.h"
#include "app/base/log.h"
#include "app/device/input.h"
#include "app/device/permission.h"
#include "app/device/platform.h"
#include "app/device/platform_log.h"
#include "app/device/publisher.h"
#include "app/diagnostics/reporter.h"
#include "app/hub/context_manager.h"
#include "app/hub/data.h"
#include "app/hub/msg_box.h"
#include "app/navigation/locator.h"
#include "app/navigation/scene_navigator.h"
#include "app/popups/loading.h"
#include "app/popups/popup.h"
#include "app/sound/sound.h"
#include "app/texts/localization_update.h"
#include "engine/content/content.h"
#include "features/events/promotion_event_manager.h"
#include "features/missions/daily_checker.h"
#include "features/missions/lucky/lucky_bonus_task.h"
#include "features/profile/prohibited_words_manager.h"
#include "features/social/sns_mgr.h"
#include "lobby/navigation/quick_menu_link_mgr.h"
#include "lobby/scene/lobby_manager.h"
#include "net/network_controller_game.h"
#include "net/network_controller_lobby.h"
#include "platform_sdk/wrappers.h"
#include "slots/host/downloads/slot_bundle_manager.h"
#include "startup/boot/app_initializer.h"
#include "startup/boot/maintenance_manager.h"
#include "startup/network_reachability_controller.h"
#include "tables/base/animation_clip_manager.h"
#include "tables/base/game_queue_manager.h"
#include "tables/popups/screenshot.h"

namespace client {

FIELDS(Managers)

struct Managers::Services {
  // Held by value, since it needs no scene object: it is there as soon as Services is, before the
  // first component is added.
  CommandManager command;
  Ref<client::AppInitializer> appInitializer;
  Ref<AssetBundleManager> assetBundle;
  Ref<ResourceMgr> resource;
  Ref<SoundMan> sound;
  Ref<MaintenanceManager> maintenance;
  Ref<EventMgr> event;
  Ref<PermissionManager> permission;
  Ref<ProhibitedWordsManager> prohibitedWords;
  Ref<PublisherManager> publisher;
  Ref<PromotionEventManager> promotion;
  Ref<QuickMenuLinkMgr> quickMenu;
  Ref<MsgBoxManager> msgBox;
  Ref<SnsMGR> sns;
  Ref<LocalizationUpdateManager> localizationUpdater;
  Ref<DataManager> data;
  Ref<ScreenshotManager> screenshot;
  Ref<GameQueueManager> gameQueue;
  Ref<AnimationClipManager> animationClip;
  Ref<ContextManager> context;
  Ref<LobbyManager> lobby;
  Ref<ScreenOrientationController> screenOrientation;
  Ref<NetworkReachabilityController> networkReachability;
  Ref<SceneNavigator> scene;
  Ref<InputManager> input;
  Ref<SlotBundleManager> slotBundle;
  Ref<PopupMgr> popup;
  Ref<NetworkController_Lobby> lobbyNetwork;
  Ref<NetworkController_Game> gameNetwork;
  Ref<Loading> indicator;
  Ref<PlatformLogMediator> platformLog;
  Ref<client::Locator> locator;
  Ref<VyrexAuthWrapper> vyrexAuth;
  Ref<VyrexIAPWrapper> vyrexIAP;
  Ref<VyrexPushWrapper> vyrexPush;
  Ref<VyrexWebViewWrapper> vyrexWebView;
  Ref<VyrexLogWrapper> vyrexLog;
  Ref<LocalPushManager> localPush;
  Ref<client::DailyChecker> dailyChecker;
  // Stays empty until AddReporter is called.
  Ref<client::Reporter> reporter;

  // The object that carries Managers itself; the services' objects are its children.
  Ref<SceneObject> hub;

  // Finds a service's class by name, so that the hub need not include every service's header.
  template <class T>
  static const Class& Find() {
    // The lookup happens at run time, so a class that isn't registered under this name shows up as
    // an exception when the service is created, not as a build error.
    const Class* type = Class::Find(TypeName<T>());
    if (!type) throw std::logic_error("there is no service " + std::string(TypeName<T>()));
    return *type;
  }
  // Creates the service on an object of its own below the hub, named after its class.
  template <class T>
  void Add(Ref<T>& service) {
    // Keeps what follows the last colon: in "client::DataManager" that colon is at 7, so the name
    // starts at 8 and is "DataManager". Without a colon, npos + 1 wraps to 0 and the whole name
    // stays.
    std::string_view name = TypeName<T>();
    Ref<SceneObject> object =
        SceneObject::Create(std::string(name.substr(name.rfind(':') + 1)), hub);
    // The Ref is set only once AddComponent has returned. Code that runs during the creation can't
    // reach its own service through Managers yet.
    service = static_cast<T*>(object->AddComponent(Find<T>()));
  }
  // The comma fold keeps the order of the arguments, which makes it the order of creation.
  template <class... T>
  void AddAll(Ref<T>&... inOrder) {
    (Add(inOrder), ...);
  }
  // A template that is built into the application.
  Ref<SceneObject> AddTemplate(std::string_view path, std::string name) {
    Ref<SceneObject> original = Content::Current().Load<SceneObject>(path);
    // If the template can't be loaded, a bare object takes its place. FindIn then finds no
    // component in it, and the service's Ref stays empty.
    Ref<SceneObject> made = original ? Instantiate(original, hub) : SceneObject::Create(name, hub);
    // The name is set for both cases, since an instance doesn't get it from the call above. It is
    // moved only here, after its last other use.
    made->name = std::move(name);
    return made;
  }
  template <class T>
  static Ref<T> FindIn(const Ref<SceneObject>& root) {
    const Class& type = Find<T>();
    // Goes by the class at run time, so the component may sit at any depth of the template. The
    // first match is taken.
    for (const Ref<Component>& each : root->GetComponentsInChildren<Component>())
      if (each->GetClass().Is(type)) return static_cast<T*>(each.Get());
    return {};
  }
};

Managers::Managers() = default;
Managers::~Managers() = default;

void Managers::OnCreateInstance() {
  // This has to come before any service is added: a component may call the getters while it is
  // being created, and they read services_.
  services_ = std::make_unique<Services>();
  Services& s = *services_;
  s.hub = object;
  // A new service needs a field, a place in one of these calls and a getter. Its place decides
  // which services it can already use when it is created.
  s.AddAll(s.appInitializer, s.assetBundle, s.resource, s.sound, s.maintenance, s.event,
           s.permission, s.prohibitedWords, s.publisher, s.promotion, s.quickMenu, s.msgBox, s.sns,
           s.localizationUpdater, s.data, s.screenshot, s.gameQueue, s.animationClip, s.context,
           s.lobby, s.screenOrientation, s.networkReachability, s.scene, s.input, s.slotBundle);

  s.popup = s.FindIn<PopupMgr>(s.AddTemplate("Prefabs/PopupMgr", "PopupMgr"));
  // One template holds both controllers, so it is instantiated once and searched twice.
  Ref<SceneObject> network = s.AddTemplate("Prefabs/NetworkManager", "NetworkManager");
  s.lobbyNetwork = s.FindIn<NetworkController_Lobby>(network);
  s.gameNetwork = s.FindIn<NetworkController_Game>(network);
  SceneObject::Create("Attribution", s.hub);
  s.indicator = s.FindIn<Loading>(s.AddTemplate("Prefabs/Indicator", "Indicator"));

  // By now the popups, the network controllers and the indicator exist, so these may use them from
  // the start.
  s.AddAll(s.platformLog, s.locator, s.vyrexAuth, s.vyrexIAP, s.vyrexPush, s.vyrexWebView,
           s.vyrexLog, s.localPush, s.dailyChecker);
}

// The getters all come through here, so none may be called before OnCreateInstance has made the
// services.
Managers::Services& Managers::Get() { return *Instance().services_; }

// A getter that returns a reference promises that the service exists. Only Reporter() returns a
// Ref, because the viewer may not be there.
client::AppInitializer& Managers::AppInitializer() { return *Get().appInitializer; }
AssetBundleManager& Managers::AssetBundle() { return *Get().assetBundle; }
ResourceMgr& Managers::Resource() { return *Get().resource; }
SoundMan& Managers::Sound() { return *Get().sound; }
MaintenanceManager& Managers::Maintenance() { return *Get().maintenance; }
EventMgr& Managers::Event() { return *Get().event; }
PermissionManager& Managers::Permission() { return *Get().permission; }
ProhibitedWordsManager& Managers::ProhibitedWords() { return *Get().prohibitedWords; }
PublisherManager& Managers::Publisher() { return *Get().publisher; }
PromotionEventManager& Managers::Promotion() { return *Get().promotion; }
QuickMenuLinkMgr& Managers::QuickMenu() { return *Get().quickMenu; }
MsgBoxManager& Managers::MsgBox() { return *Get().msgBox; }
SnsMGR& Managers::Sns() { return *Get().sns; }
LocalizationUpdateManager& Managers::LocalizationUpdater() { return *Get().localizationUpdater; }
DataManager& Managers::Data() { return *Get().data; }
PopupMgr& Managers::Popup() { return *Get().popup; }
NetworkController_Lobby& Managers::LobbyNetwork() { return *Get().lobbyNetwork; }
NetworkController_Game& Managers::GameNetwork() { return *Get().gameNetwork; }
Loading& Managers::Indicator() { return *Get().indicator; }
ScreenshotManager& Managers::Screenshot() { return *Get().screenshot; }
GameQueueManager& Managers::GameQueue() { return *Get().gameQueue; }
AnimationClipManager& Managers::AnimationClip() { return *Get().animationClip; }
ContextManager& Managers::Context() { return *Get().context; }
LobbyManager& Managers::Lobby() { return *Get().lobby; }
ScreenOrientationController& Managers::ScreenOrientation() { return *Get().screenOrientation; }
NetworkReachabilityController& Managers::NetworkReachability() {
  return *Get().networkReachability;
}
SceneNavigator& Managers::Scene() { return *Get().scene; }
InputManager& Managers::Input() { return *Get().input; }
SlotBundleManager& Managers::SlotBundle() { return *Get().slotBundle; }
client::Locator& Managers::Locator() { return *Get().locator; }
CommandManager& Managers::Command() { return Get().command; }
VyrexAuthWrapper& Managers::VyrexAuth() { return *Get().vyrexAuth; }
VyrexIAPWrapper& Managers::VyrexIAP() { return *Get().vyrexIAP; }
VyrexPushWrapper& Managers::VyrexPush() { return *Get().vyrexPush; }
VyrexWebViewWrapper& Managers::VyrexWebView() { return *Get().vyrexWebView; }
VyrexLogWrapper& Managers::VyrexLog() { return *Get().vyrexLog; }
client::DailyChecker& Managers::DailyChecker() { return *Get().dailyChecker; }

// Asking doesn't create the viewer, since its mere existence makes the connections dump their
// messages. Test the Ref before use.
Ref<client::Reporter> Managers::Reporter() { return Get().reporter; }
client::Reporter& Managers::AddReporter() {
  Services& s = Get();
  // Repeated calls return the same viewer; without this test each call would add another one below
  // the hub.
  if (!s.reporter)
    s.reporter = s.FindIn<client::Reporter>(s.AddTemplate("Prefabs/Reporter", "Reporter"));
  return *s.reporter;
}

}  // namespace client
