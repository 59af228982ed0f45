#pragma once
// Popups of the slot screens: one at a time is loaded, shown above the others, and dims them.
//
//   co_await PopupSystem::Instance()
//       .Open<FeaturePopup>(slotAssets, "FreeSpinPopup")
//       .OnInitialize(&FeaturePopup::Initialize, autoClose, vibrate)
//       .SetBackgroundAlpha(0.8f)
//       .Cache()
//       .WaitForClose();
#include "slots/framework/foundation/assets/asset_bundle.h"
#include "slots/framework/foundation/canvas_singleton.h"
#include "slots/framework/foundation/pools.h"
#include "slots/framework/ui/popups/popup_behaviour.h"

namespace slots {

// How canvases of popups scale, from now on.
struct PopupScaleMode {
  bool UseConstantPixelSize = false;
  float ScaleFactor = 1;
  void SetConstantPixelSize(float scaleFactor) { *this = {true, scaleFactor}; }
  void Clear() { UseConstantPixelSize = false; }
};

// Shown while a popup is being loaded.
class BaseLoadingIndicator : public Component {
  COMPONENT(BaseLoadingIndicator, Component)
 public:
  virtual bool IsActive() const { return object->IsActive(); }
  virtual void Show(bool blocksRaycasts) = 0;
  virtual void Hide(std::function<void()> onComplete) = 0;

  void SetParent(Ref<SceneObject> parent) { object->SetParent(parent); }
  void SetParent(Ref<SceneObject> parent, Vec3 localPosition);
  BaseLoadingIndicator& SetZ(float z);
};

// Where the template of a popup is: built in, unless a bundle is given.
struct PopupSource {
  std::string objectName;  // also in logs
  std::string assetBundleName;
  std::string assetBundleURL;  // loads the bundle of that name for this popup alone, if need be
  std::optional<Ref<AssetBundle>> assetBundle;  // instead of a name
};

// One request to open a popup.
struct PopupInfo : PopupSource {
  static constexpr float DEFAULT_BG_ALPHA = 0.5f;

  const Class* type = nullptr;
  Ref<PopupBehaviour> popup;  // once there is one
  Ref<Canvas> canvas;         // that shows it

  int order = 0;  // higher ones are above
  float bgAlpha = DEFAULT_BG_ALPHA;
  bool bgRaycast = true;  // nothing behind it can be touched
  bool useAsync = false;
  bool useCache = false;  // kept for the next time
  bool ignoreCount = false;
  std::string layer;  // empty: above all; else it shows in the view of that layer's camera
  float delay = 0;
  bool isSequence = false;
  slots::ScreenMatchMode screenMatchMode = slots::ScreenMatchMode::Expand;

  std::function<void(PopupBehaviour&)> initialize;
  std::function<void()> openAction, startClosingAction, closeAction, errorAction;
  Completion<> startedClosing, closed;  // also when it could not be shown
  void EndWaits() const {
    startedClosing.Set();
    closed.Set();
  }
};

namespace detail {
void AddToSequence(const std::shared_ptr<PopupInfo>& info, int index);
}

// The handle that Open returns. Its settings count when they are made in the same frame.
template <class T>
class PopupObject {
 public:
  explicit PopupObject(std::shared_ptr<PopupInfo> info) : info_(std::move(info)) {}

  // Runs once there is a popup, in a later frame: capture by value.
  PopupObject& OnInitialize(std::function<void(T&)> handler) {
    info_->initialize = [handler = std::move(handler)](PopupBehaviour& popup) {
      if (handler) handler(static_cast<T&>(popup));
    };
    return *this;
  }
  // The same for a method of the popup, which gets copies of the values.
  template <class Base, class... Parameters>
  PopupObject& OnInitialize(void (Base::*method)(Parameters...),
                            std::type_identity_t<Parameters>... values) {
    static_assert((!std::same_as<std::decay_t<Parameters>, std::string_view> && ...),
                  "the text may be gone by then: let the method take a std::string");
    return OnInitialize([=](T& popup) { (popup.*method)(values...); });
  }
  PopupObject& OnOpen(std::function<void()> action) { return Set(&PopupInfo::openAction, action); }
  PopupObject& OnStartClosing(std::function<void()> action) {
    return Set(&PopupInfo::startClosingAction, action);
  }
  PopupObject& OnClose(std::function<void()> action) {
    return Set(&PopupInfo::closeAction, action);
  }
  PopupObject& OnError(std::function<void()> action) {
    return Set(&PopupInfo::errorAction, action);
  }
  PopupObject& Async() { return Set(&PopupInfo::useAsync, true); }
  // Shows once those before it in the sequence have closed.
  PopupObject& Sequence(int index = INT32_MAX) {
    detail::AddToSequence(info_, index);
    return *this;
  }
  PopupObject& SetDelay(float delay) { return Set(&PopupInfo::delay, delay); }
  PopupObject& SetOrder(int order) { return Set(&PopupInfo::order, order); }
  PopupObject& SetBackgroundAlpha(float alpha, bool raycast = true) {
    info_->bgRaycast = raycast;
    return Set(&PopupInfo::bgAlpha, alpha);
  }
  PopupObject& Cache() { return Set(&PopupInfo::useCache, true); }
  PopupObject& SetIgnoreCount(bool ignore) { return Set(&PopupInfo::ignoreCount, ignore); }
  PopupObject& SetScreenMatchMode(ScreenMatchMode mode) {
    return Set(&PopupInfo::screenMatchMode, mode);
  }
  PopupObject& SetLayer(std::string_view layer) { return Set(&PopupInfo::layer, layer); }

  Routine WaitForStartClosing() const { return info_->startedClosing.Wait(); }
  Routine WaitForClose() const { return info_->closed.Wait(); }
  Ref<T> GetPopup() const {  // none while there is none yet
    return info_->popup ? Ref<T>(static_cast<T*>(info_->popup.Get())) : Ref<T>();
  }

 private:
  template <class V>
  PopupObject& Set(V PopupInfo::* member, const auto& value) {
    (*info_).*member = value;
    return *this;
  }
  std::shared_ptr<PopupInfo> info_;
};

// Requests wait in the queue until Initialize has been called.
class PopupSystem : public CanvasSingleton<PopupSystem> {
  COMPONENT(PopupSystem, Component)
 public:
  static constexpr int MAX_POPUP_COUNT = 30000;
  static constexpr int LOADING_INDICATOR_ORDER = 30100;
  static constexpr float DEFAULT_BG_ALPHA = PopupInfo::DEFAULT_BG_ALPHA;

  PopupScaleMode FixedPopupScaleMode;
  Event<int> onCountChanged;
  Event<Ref<PopupBehaviour>> onPopupOpen, onPopupStartClosing, onPopupClose;
  Event<> onSequeneceAllComplete;

  // From a bundle, by the name of the template; the waits of one that can't be shown end.
  template <class T>
  PopupObject<T> Open(Ref<AssetBundle> assetBundle, std::string_view objectName) {
    return Open<T>(PopupSource{.objectName = std::string(objectName), .assetBundle = assetBundle});
  }
  // From a bundle by its name.
  template <class T>
  PopupObject<T> Open(std::string_view assetBundleName, std::string_view objectName) {
    return Open<T>("", assetBundleName, objectName);
  }
  template <class T>
  PopupObject<T> Open(std::string_view assetBundleURL, std::string_view assetBundleName,
                      std::string_view objectName) {
    return Open<T>(PopupSource{.objectName = std::string(objectName),
                               .assetBundleName = std::string(assetBundleName),
                               .assetBundleURL = std::string(assetBundleURL)});
  }
  // From what is built in.
  template <class T>
  PopupObject<T> Open(std::string_view resourcePath) {
    return Open<T>(PopupSource{.objectName = std::string(resourcePath)});
  }
  template <class T>
  PopupObject<T> Open(PopupSource source) {
    return PopupObject<T>(Add(std::move(source), T::StaticClass()));
  }
  // Opens a popup that exists already. It shows at once, so that no layer or match mode can be set,
  // and counts as open when its turn has come.
  template <class T>
  PopupObject<T> Open(Ref<T> popup) {
    return PopupObject<T>(Add({}, T::StaticClass(), popup));
  }

  // Makes an instance now and caches it under the template's name.
  template <class T>
  void AddCachedPopup(Ref<AssetBundle> assetBundle, std::string_view objectName) {
    AddCachedPopup(assetBundle, objectName, T::StaticClass());
  }
  // The same from the other sources. The callback is told whether the popup is cached afterwards.
  using OnCached = std::function<void(bool)>;
  template <class T>
  void AddCachedPopup(std::string_view resourcePath, OnCached onComplete) {
    AddCachedPopup<T>("", "", resourcePath, std::move(onComplete));
  }
  template <class T>
  void AddCachedPopup(std::string_view assetBundleName, std::string_view objectName,
                      OnCached onComplete) {
    AddCachedPopup<T>("", assetBundleName, objectName, std::move(onComplete));
  }
  template <class T>
  void AddCachedPopup(std::string_view assetBundleURL, std::string_view assetBundleName,
                      std::string_view objectName, OnCached onComplete) {
    PopupSource source{std::string(objectName), std::string(assetBundleName),
                       std::string(assetBundleURL)};
    StartRoutine(Preload(std::move(source), T::StaticClass(), false, std::move(onComplete)));
  }
  template <class T>
  void AddCachedPopupAsync(std::string_view resourcePath, OnCached onComplete) {
    AddCachedPopupAsync<T>("", "", resourcePath, std::move(onComplete));
  }
  template <class T>
  void AddCachedPopupAsync(std::string_view assetBundleName, std::string_view objectName,
                           OnCached onComplete) {
    AddCachedPopupAsync<T>("", assetBundleName, objectName, std::move(onComplete));
  }
  template <class T>
  void AddCachedPopupAsync(std::string_view assetBundleURL, std::string_view assetBundleName,
                           std::string_view objectName, OnCached onComplete) {
    PopupSource source{std::string(objectName), std::string(assetBundleName),
                       std::string(assetBundleURL)};
    StartRoutine(Preload(std::move(source), T::StaticClass(), true, std::move(onComplete)));
  }
  void RemoveCachedPopup(std::string_view objectName);  // one that is open is kept until it closes
  void RemoveAllCachedPopups();
  bool ContainsCachedPopup(std::string_view objectName) const;
  Ref<PopupBehaviour> GetCachedPopup(std::string_view objectName) const;
  bool IsCachedPopupOpen(std::string_view objectName) const;

  void StartClosing(Ref<PopupBehaviour> popup);  // sends the start-closing notifications
  void Close(Ref<PopupBehaviour> popup, bool ignoreCloseAction = false,
             bool updateBackgroundPanel = true);
  // Closes all open popups. Queued requests are dropped without notifications, but their waits end.
  void Clear(bool clearSequence, bool ignoreCloseAction);
  void BackgroundHideImmediate();
  int Count() const { return popupCount_; }
  bool IsOpen(std::string_view objectName) const;
  template <class T>
  bool IsOpen() const {
    return IsOpen(T::StaticClass());
  }
  // Whether the topmost that can be seen, or one that is to come above it, is a T.
  template <class T>
  bool IsPeek() const {
    return IsPeek(T::StaticClass());
  }

  // Above all popups while one is loaded; without an indicator nothing shows.
  void SetIndicator(Ref<BaseLoadingIndicator> indicator);
  void ShowLoading(bool blocksRaycasts);
  void HideLoading();
  bool IsLoading() const { return indicator_ && indicator_->IsActive(); }

 protected:
  void OnCreated() override;
  void OnEnabled() override;
  void OnDestroyed() override;
  void OnInitialize(const Settings& settings) override;
  void SetupRenderes(const Settings& settings) override;

 private:
  using Info = std::shared_ptr<PopupInfo>;
  friend void detail::AddToSequence(const Info& info, int index);

  Info Add(PopupSource source, const Class& type, Ref<PopupBehaviour> popup = {});
  void AddCachedPopup(Ref<AssetBundle> assetBundle, std::string_view objectName, const Class& type);
  bool IsOpen(const Class& type) const;
  bool IsPeek(const Class& type) const;
  Info Find(Ref<PopupBehaviour> popup) const;
  bool IsListed(const Info& info) const;

  Routine LoadPopups();
  Info TakeNext();
  Task<Ref<PopupBehaviour>> Load(Info info);
  Routine Preload(PopupSource source, const Class& type, bool useAsync,
                  std::function<void(bool)> onComplete);
  Ref<PopupBehaviour> Create(Ref<SceneObject> original, const Class& type);
  void Present(PopupInfo& info);
  Ref<slots::Canvas> Place(Ref<SceneObject> shown, ScreenMatchMode match, bool upright,
                           std::string_view layer);
  void TellStartClosing(PopupInfo& info);
  void CloseRequest(Info info, bool ignoreCloseAction);
  void PutAway(PopupInfo& info);
  void Fail(Info info);
  void EndSequence(const Info& info);
  void Unlist(const Info& info);
  void Recount();

  void SetLayer(Ref<slots::Canvas> canvas, std::string_view layer);
  void UpdateBackgroundPanel(bool clear = false);
  void ShowBackground(float alpha, bool raycast, std::string_view layer, int order);
  void HideBackground();

  std::vector<Info> popupInfoList_;  // the open ones, the lowest first
  std::vector<Info> popupLoadBuffer_;
  std::vector<Info> sequencePopupInfoList_;  // those to come
  Info currentSequencePopupInfo_;
  std::map<std::string, Ref<PopupBehaviour>, std::less<>> cachedPopups_;
  int popupCount_ = 0;

  Vec2 resolution_;
  Ref<SceneObject> cachedRoot_;
  GameObjectPool<slots::Canvas> canvasPool_;
  Ref<slots::Canvas> backgroundCanvas_;
  Ref<Image> background_;
  Ref<BaseLoadingIndicator> indicator_;
  Ref<slots::Canvas> indicatorCanvas_;
};

}  // namespace slots
