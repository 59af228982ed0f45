/*
 * Queues requests for popups and opens them one after another. Add puts a request into
 * popupLoadBuffer_; the LoadPopups routine takes the next one allowed, lists it in popupInfoList_
 * by order, gets the popup from the cache, the caller or a load, and places it on a pooled canvas
 * before its callbacks run. Closing goes through CloseRequest, which tells the opener, puts popup
 * and canvas away and ends the waits. Requests in the sequence also wait for the one before them
 * to close. The dimmer follows the topmost listed request.
 */
#include "slots/framework/ui/popups/popup_system.h"

#include "engine/animation/tween.h"
#include "engine/text/format.h"
#include "engine/ui/camera.h"
#include "engine/ui/canvas.h"
#include "engine/ui/caption.h"
#include "engine/ui/image.h"
#include "engine/ui/layers.h"
#include "engine/ui/view_helpers.h"
#include "slots/framework/foundation/assets/asset_bundle_system.h"

namespace slots {

FIELDS(BaseLoadingIndicator)
FIELDS(PopupSystem)

namespace {

constexpr float kFadeSeconds = 0.2f;

// Runs an action of a request. One that throws must not stop the queue.
template <class F, class... Args>
void Tell(const F& action, Args&... args) {
  if (action) Try("PopupSystem", [&] { action(args...); });
}

}  // namespace

// --- set-up

void PopupSystem::OnCreated() {
  cachedRoot_ = SceneObject::Create("CachedRoot", object);
  // Whatever is put below this inactive object becomes inactive with it, which is how cached
  // popups stay hidden.
  cachedRoot_->SetActive(false);
}

void PopupSystem::OnEnabled() {
  // Clear also comes through here; stopping first keeps a second LoadPopups from running beside
  // the old one.
  StopAllRoutines();
  StartRoutine(LoadPopups());
}

void PopupSystem::OnDestroyed() {
  // Both lists are walked, so that those waiting for a queued popup are released as well as those
  // waiting for a listed one.
  for (const auto* list : {&popupInfoList_, &popupLoadBuffer_})
    for (const Info& info : *list) info->EndWaits();
}

// Every popup gets a canvas of its own, so the root has none.
void PopupSystem::SetupRenderes(const Settings& settings) {
  CreateCamera(settings);
  Ref<SceneObject> pool = SceneObject::Create("CanvasPool", object);
  pool->SetActive(false);
  canvasPool_ = GameObjectPool<slots::Canvas>(
      pool, 3, [this, settings] { return CreateCanvas(SceneObject::Create("Canvas"), settings); });
}

void PopupSystem::OnInitialize(const Settings& settings) {
  CanvasHost::OnInitialize(settings);
  root_->AddComponent<CoinAmounts>();
  resolution_ = settings.resolution;
  backgroundCanvas_ = canvasPool_.Get();
  backgroundCanvas_->object->name = "BackgroundPanel";
  backgroundCanvas_->object->SetParent(root_);
  backgroundCanvas_->object->SetActive(false);
  Ref<SceneObject> panel = SceneObject::Create("BackgroundPanel", backgroundCanvas_->object);
  panel->SetAnchors({0, 0}, {1, 1});
  background_ = panel->AddComponent<Image>();
  // Transparent, so the first fade begins from nothing.
  background_->color = {0, 0, 0, 0};
}

// --- opening

PopupSystem::Info PopupSystem::Add(PopupSource source, const Class& type,
                                   Ref<PopupBehaviour> popup) {
  auto info = std::make_shared<PopupInfo>(PopupInfo{std::move(source), &type, popup});
  // Counts listed requests, not those still in the buffer. A refused request is still returned,
  // with its waits already ended, so the caller never gets a null.
  if (popupInfoList_.size() >= MAX_POPUP_COUNT) {
    LogWarning("PopupSymstem - Popup is full.");
    info->EndWaits();
    return info;
  }
  // A popup that exists already appears at once, before its turn; LoadPopups later finds the
  // canvas set and does not place it again.
  if (popup && camera_) Present(*info);
  popupLoadBuffer_.push_back(info);
  LogDebug("PopupSystem - Ready : " + info->objectName);
  return info;
}

void detail::AddToSequence(const std::shared_ptr<PopupInfo>& info, int index) {
  // A negative index means no sequence. A request that is already in it, or is closed, such as one
  // refused by Add, is left alone too.
  if (index < 0 || info->isSequence || info->closed.IsDone()) return;
  info->isSequence = true;
  auto& list = PopupSystem::Instance().sequencePopupInfoList_;
  // An index past the end appends: index 5 in a list of 2 inserts at 2. The request stands in the
  // load buffer as well.
  list.insert(list.begin() + std::min(index, static_cast<int>(list.size())), info);
}

// The oldest one, except for those whose turn in the sequence has not come.
PopupSystem::Info PopupSystem::TakeNext() {
  if (!camera_) return {};
  // With S2, S1, N in the buffer and the sequence S1, S2, S1 is taken first; while it is open only
  // N can follow. A sequence request in the buffer is also in the sequence list, so front() has an
  // element.
  auto next = std::ranges::find_if(popupLoadBuffer_, [this](const Info& info) {
    return !info->isSequence ||
           (!currentSequencePopupInfo_ && sequencePopupInfoList_.front() == info);
  });
  if (next == popupLoadBuffer_.end()) return {};
  Info info = *next;
  popupLoadBuffer_.erase(next);
  if (info->isSequence) {
    sequencePopupInfoList_.erase(sequencePopupInfoList_.begin());
    // Holds back the rest of the sequence until EndSequence clears it.
    currentSequencePopupInfo_ = info;
  }
  return info;
}

Routine PopupSystem::LoadPopups() {
  for (;; co_await NextFrame()) {  // at most one a frame
    Info info;
    co_await Until([&] { return (info = TakeNext()) != nullptr; });
    // Keeps the list sorted by order, with the newest last among equals: a new 0 in 0, 0, 5 goes
    // to index 2. The last entry counts as the topmost.
    popupInfoList_.insert(
        std::ranges::upper_bound(popupInfoList_, info->order, {}, &PopupInfo::order), info);
    Recount();
    // During a delay the dimmer is invisible but still takes the taps.
    UpdateBackgroundPanel(info->delay > 0);
    if (info->delay > 0) co_await Seconds(info->delay);

    Ref<PopupBehaviour> popup = info->useCache ? GetCachedPopup(info->objectName) : nullptr;
    if (popup) {
      // The cache has one instance per name, so an earlier request still showing it must be closed
      // before the new one can use it.
      if (Find(popup)) Close(popup);  // its previous opener is told
    } else if (info->objectName.empty()) {
      popup = info->popup;  // it existed before
    } else {
      ShowLoading(true);
      popup = co_await Load(info);
      HideLoading();
    }
    // An empty result and a popup of another class both end as a failure; a class derived from the
    // requested one is accepted.
    if (!popup || !popup->GetClass().Is(*info->type)) {
      Fail(info);
      continue;
    }

    info->popup = popup;
    // Needs info->popup, which is set just above. Placing activates the popup, so its hooks run
    // before initialize does.
    if (!info->canvas) Present(*info);
    Tell(info->initialize, *popup);
    co_await NextFrame();
    UpdateBackgroundPanel();
    // Also ends when the popup is closed or destroyed while waiting, since otherwise the queue
    // would hang here.
    co_await Until([&] { return !IsListed(info) || !popup || popup->IsActive(); });
    if (!popup) Fail(info);         // it was destroyed
    if (!IsListed(info)) continue;  // it was closed already
    Tell(info->openAction);
    onPopupOpen(popup);
  }
}

Task<Ref<PopupBehaviour>> PopupSystem::Load(Info info) {
  Ref<PopupBehaviour> popup;
  bool ownBundle = false;
  try {
    const std::string& name = info->objectName;
    // Three cases: no value means Resources, a bundle means loading from it, and a value holding
    // an empty reference means that the bundle is not there and nothing loads.
    std::optional<Ref<AssetBundle>> from = info->assetBundle;
    if (!from && !info->assetBundleName.empty()) {
      auto& bundles = AssetBundleSystem::Instance();
      from = bundles.GetLoadedAssetBundle(info->assetBundleName);
      // True only if the bundle was not loaded yet and is fetched here; just then is it unloaded
      // below.
      ownBundle = !*from && !info->assetBundleURL.empty();
      if (ownBundle) from = co_await bundles.Load(info->assetBundleURL, info->assetBundleName);
    }
    Ref<SceneObject> original;
    if (!from)
      original = info->useAsync ? co_await Resources::LoadAsync<SceneObject>(name)
                                : Resources::Load<SceneObject>(name);
    else if (Ref<AssetBundle> bundle = *from)
      original = info->useAsync ? co_await bundle->GetAssetAsync<SceneObject>(name)
                                : bundle->GetAsset<SceneObject>(name);
    popup = Create(original, *info->type);
    if (popup && info->useCache) {
      // Preload and LoadPopups may load the same name at the same time. The first to arrive is
      // kept, and both get that one instance.
      Ref<PopupBehaviour>& kept = cachedPopups_[name];
      if (kept) popup->object->Destroy();  // another call has loaded it meanwhile
      if (!kept) kept = popup;
      popup = kept;
    }
  } catch (...) {
    // The exception stops here, so a failed load reaches LoadPopups as an empty popup and the
    // queue goes on.
    LogCurrentException(info->objectName);
  }
  // Stands after the try block, so the bundle is released after a failure too.
  if (ownBundle) AssetBundleSystem::Instance().Unload(info->assetBundleName, false);
  co_return popup;
}

// The instance is made below an inactive object, so that its hooks run only when it is presented.
Ref<PopupBehaviour> PopupSystem::Create(Ref<SceneObject> original, const Class& type) {
  if (!original) return {};
  Ref<SceneObject> made = Instantiate(original, cachedRoot_);
  // Takes the first popup of the wanted class or one derived from it; if there is none, the
  // instance is destroyed again.
  for (const auto& popup : made->GetComponents<PopupBehaviour>())
    if (popup->GetClass().Is(type)) return popup;
  LogWarning(Format("{0} has no {1}", original->name, type.name));
  made->Destroy();
  return {};
}

void PopupSystem::Present(PopupInfo& info) {
  info.canvas = Place(info.popup->object, info.screenMatchMode,
                      info.popup->orientation == PopupOrientationType::PortraitOnly, info.layer);
}

Ref<slots::Canvas> PopupSystem::Place(Ref<SceneObject> shown, ScreenMatchMode match, bool upright,
                                      std::string_view layer) {
  Ref<slots::Canvas> canvas = canvasPool_.Get();
  canvas->object->SetParent(root_);
  // "BigWin(Clone)" gives "BigWin". Without the suffix find returns npos, and the whole name is
  // kept.
  canvas->object->name = shown->name.substr(0, shown->name.find("(Clone)"));

  auto scaler = canvas->GetComponent<CanvasScaler>();
  if (FixedPopupScaleMode.UseConstantPixelSize) {
    scaler->uiScaleMode = ScaleMode::ConstantPixelSize;
    scaler->scaleFactor = FixedPopupScaleMode.ScaleFactor;
  } else {
    ScaleWithScreen(*scaler, match);
  }
  auto [shorter, longer] = std::minmax({resolution_.x, resolution_.y});
  // The resolution may be given either way round: 720 by 1280 and 1280 by 720 both give 720 by
  // 1280 for an upright popup and 1280 by 720 for the others.
  scaler->referenceResolution = upright ? Vec2{shorter, longer} : Vec2{longer, shorter};
  SetLayer(canvas, layer);

  shown->SetParent(canvas->object);
  shown->SetLocalPosition({});
  shown->SetLocalScale({1, 1, 1});
  // Comes after parent, position and scale, so the popup's hooks already find it in place.
  shown->SetActive(true);
  return canvas;
}

// A canvas on another layer is drawn by the first camera that sees that layer.
void PopupSystem::SetLayer(Ref<slots::Canvas> canvas, std::string_view layer) {
  int number = Layers::Number(layer.empty() ? DefaultLayer : layer);
  if (canvas->object->layer == number) return;
  canvas->object->layer = number;
  // The system's own camera is preferred. If no camera sees the layer, the canvas keeps the one it
  // had.
  if (camera_->Sees(number)) {
    canvas->worldCamera = camera_;
    return;
  }
  for (const auto& camera : World::Current().FindComponents<slots::Camera>())
    if (camera->Sees(number)) {
      canvas->worldCamera = camera;
      return;
    }
}

// --- closing

void PopupSystem::TellStartClosing(PopupInfo& info) {
  LogDebug("PopupSystem - Start Closing : " + info.objectName);
  Tell(info.startClosingAction);
  onPopupStartClosing(info.popup);
  // Set after the callbacks, so whoever waits for it continues when the opener and the listeners
  // have been told.
  info.startedClosing.Set();
}

void PopupSystem::StartClosing(Ref<PopupBehaviour> popup) {
  if (Info info = Find(popup)) TellStartClosing(*info);
}

void PopupSystem::Close(Ref<PopupBehaviour> popup, bool ignoreCloseAction,
                        bool updateBackgroundPanel) {
  if (!popup) return;
  // A popup without a listed request has no opener to tell and is simply destroyed.
  if (Info info = Find(popup))
    CloseRequest(info, ignoreCloseAction);
  else
    popup->object->Destroy();
  if (updateBackgroundPanel) UpdateBackgroundPanel();
}

void PopupSystem::CloseRequest(Info info, bool ignoreCloseAction) {
  LogDebug("PopupSystem - Close : " + info->objectName);
  // Comes before the callbacks, so the close action already finds the place in the sequence free.
  EndSequence(info);
  if (!ignoreCloseAction) {
    // Taken out before it is called: if the action closes the popup again, it does not run a
    // second time.
    Tell(std::exchange(info->closeAction, {}));
    onPopupClose(info->popup);
    if (!IsListed(info)) return;  // a listener has closed it as well
  }
  PutAway(*info);
  Unlist(info);
  info->EndWaits();
}

void PopupSystem::PutAway(PopupInfo& info) {
  if (Ref<PopupBehaviour> popup = info.popup) {
    // Moved off its canvas first, so that the canvas can go back to the pool without the popup.
    popup->object->SetParent(cachedRoot_);
    // Only the instance that the cache still holds survives. One whose entry was removed while it
    // was open is destroyed here.
    if (!info.useCache || GetCachedPopup(info.objectName) != popup) popup->object->Destroy();
  }
  canvasPool_.Return(info.canvas);
}

void PopupSystem::Fail(Info info) {
  if (!IsListed(info)) return;  // closed before its turn
  // Everything is put away before the callbacks run. The opener then hears of the error and also
  // gets the usual closing calls, so code that waits for the close is not left hanging.
  PutAway(*info);
  EndSequence(info);
  Unlist(info);
  UpdateBackgroundPanel();
  Tell(info->errorAction);
  Tell(info->startClosingAction);
  info->startedClosing.Set();
  Tell(info->closeAction);
  info->EndWaits();
}

void PopupSystem::EndSequence(const Info& info) {
  // Closing any other popup does not move the sequence on.
  if (info != currentSequencePopupInfo_) return;
  currentSequencePopupInfo_ = {};
  if (sequencePopupInfoList_.empty()) onSequeneceAllComplete();
}

void PopupSystem::Clear(bool clearSequence, bool ignoreCloseAction) {
  HideLoading();
  std::vector<Info> forgotten = std::exchange(popupLoadBuffer_, {});
  if (clearSequence) {
    sequencePopupInfoList_.clear();
    currentSequencePopupInfo_ = {};
  } else {
    // What has its place in the sequence keeps it.
    auto kept =
        std::ranges::stable_partition(forgotten, [](const Info& i) { return !i->isSequence; });
    popupLoadBuffer_.assign(kept.begin(), kept.end());
    forgotten.erase(kept.begin(), kept.end());
  }
  for (const Info& info : forgotten) {
    // A forgotten request was never opened, so its close action is not called; only its waits end.
    PutAway(*info);
    info->EndWaits();
  }
  // Walks a copy, since closing erases from the list. A callback may also close further popups,
  // hence the check that each is still listed.
  for (const Info& info : std::vector(popupInfoList_)) {
    if (!IsListed(info)) continue;
    if (!ignoreCloseAction && info->popup) TellStartClosing(*info);
    CloseRequest(info, ignoreCloseAction);
  }
  Recount();
  UpdateBackgroundPanel();
  // Starts the loading routine afresh, which drops a request that was in the middle of its delay
  // or load.
  OnEnabled();
}

// --- what is open

PopupSystem::Info PopupSystem::Find(Ref<PopupBehaviour> popup) const {
  // Requests still loading have an empty popup as well; without the test an empty argument would
  // match one of them.
  for (const Info& info : popupInfoList_)
    if (popup && info->popup == popup) return info;
  return {};
}

bool PopupSystem::IsListed(const Info& info) const {
  return std::ranges::count(popupInfoList_, info) > 0;
}

// True as soon as the request is listed, even during its delay or load, whereas the check by class
// needs the popup itself.
bool PopupSystem::IsOpen(std::string_view objectName) const {
  return std::ranges::count(popupInfoList_, objectName, &PopupInfo::objectName) > 0;
}
bool PopupSystem::IsOpen(const Class& type) const {
  return std::ranges::any_of(popupInfoList_, [&](const Info& info) {
    return info->popup && info->popup->GetClass().Is(type);
  });
}

bool PopupSystem::IsPeek(const Class& type) const {
  // Looks at the top two only. Requests without a popup and inactive popups of another class are
  // passed over; an active one of another class ends the search.
  for (const Info& info : popupInfoList_ | std::views::reverse | std::views::take(2)) {
    if (!info->popup) continue;
    if (info->popup->GetClass().Is(type)) return true;
    if (info->popup->IsActive()) return false;
  }
  return false;
}

void PopupSystem::Unlist(const Info& info) {
  std::erase(popupInfoList_, info);
  Recount();
}
void PopupSystem::Recount() {
  // Requests with ignoreCount are left out, so the count can be smaller than the list.
  popupCount_ =
      static_cast<int>(std::ranges::count(popupInfoList_, false, &PopupInfo::ignoreCount));
  onCountChanged(popupCount_);
}

// --- the cache

void PopupSystem::AddCachedPopup(Ref<AssetBundle> assetBundle, std::string_view objectName,
                                 const Class& type) {
  // An instance already cached under the name stays and is not replaced.
  if (ContainsCachedPopup(objectName) || !assetBundle) return;
  if (auto popup = Create(assetBundle->GetAsset<SceneObject>(objectName), type))
    cachedPopups_.insert_or_assign(std::string(objectName), popup);
}

Routine PopupSystem::Preload(PopupSource source, const Class& type, bool useAsync,
                             std::function<void(bool)> onComplete) {
  auto info = std::make_shared<PopupInfo>(PopupInfo{std::move(source), &type});
  info->useAsync = useAsync;
  // Makes Load keep the instance in the cache. The request itself never enters the queue, so
  // nothing is shown.
  info->useCache = true;
  if (!info->objectName.empty() && !ContainsCachedPopup(info->objectName)) co_await Load(info);
  // Asks the cache and not the result of Load, so an already cached popup counts as success and an
  // empty name does not load. The variable is needed because Tell takes its arguments by
  // reference.
  bool isKept = ContainsCachedPopup(info->objectName);
  Tell(onComplete, isKept);
}

void PopupSystem::RemoveCachedPopup(std::string_view objectName) {
  auto found = cachedPopups_.find(objectName);
  if (found == cachedPopups_.end()) return;
  // An open popup is left on the screen; without its entry, PutAway destroys it when it closes.
  if (found->second && !Find(found->second)) found->second->object->Destroy();
  cachedPopups_.erase(found);
}

void PopupSystem::RemoveAllCachedPopups() {
  while (!cachedPopups_.empty()) RemoveCachedPopup(std::string(cachedPopups_.begin()->first));
}

bool PopupSystem::ContainsCachedPopup(std::string_view objectName) const {
  return static_cast<bool>(GetCachedPopup(objectName));
}
Ref<PopupBehaviour> PopupSystem::GetCachedPopup(std::string_view objectName) const {
  // A name without an entry and an entry holding an empty reference look the same to callers.
  auto found = cachedPopups_.find(objectName);
  return found == cachedPopups_.end() ? Ref<PopupBehaviour>() : found->second;
}

bool PopupSystem::IsCachedPopupOpen(std::string_view objectName) const {
  return Find(GetCachedPopup(objectName)) != nullptr;
}

// --- the loading indicator

void BaseLoadingIndicator::SetParent(Ref<SceneObject> parent, Vec3 localPosition) {
  SetParent(parent);
  object->SetLocalPosition(localPosition);
}

BaseLoadingIndicator& BaseLoadingIndicator::SetZ(float z) {
  Vec3 place = object->LocalPosition();
  object->SetLocalPosition({place.x, place.y, z});
  return *this;
}

void PopupSystem::SetIndicator(Ref<BaseLoadingIndicator> indicator) {
  if (indicator == indicator_) return;
  // The old indicator goes before its canvas returns to the pool, so the next user gets the canvas
  // without it.
  if (indicator_) indicator_->object->Destroy();
  canvasPool_.Return(std::exchange(indicatorCanvas_, {}));
  indicator_ = indicator;
  if (!indicator) return;
  indicatorCanvas_ = Place(indicator->object, ScreenMatchMode::Expand, false, {});
  indicatorCanvas_->sortingOrder = LOADING_INDICATOR_ORDER;
  // Place has just activated everything; the canvas stays off until ShowLoading.
  indicatorCanvas_->object->SetActive(false);
}

void PopupSystem::ShowLoading(bool blocksRaycasts) {
  if (!indicator_) return;
  indicatorCanvas_->object->SetActive(true);
  indicator_->Show(blocksRaycasts);
}

void PopupSystem::HideLoading() {
  if (!indicator_) return;
  // The canvas is captured by value, so a callback that comes after SetIndicator still hides the
  // canvas it belongs to.
  indicator_->Hide([canvas = indicatorCanvas_] { SetShown(canvas, false); });
}

// --- the dimmed screen

// The dimmer lies behind the topmost popup and in front of the others.
void PopupSystem::UpdateBackgroundPanel(bool clear) {
  if (popupInfoList_.empty()) {
    // While the sequence has more to come the dimmer stays, so it does not fade out and in between
    // two popups.
    if (sequencePopupInfoList_.empty()) HideBackground();
    return;
  }
  const PopupInfo& top = *popupInfoList_.back();
  int last = static_cast<int>(popupInfoList_.size()) - 1;
  // Three popups get 0, 1 and 3, which leaves 2 for the dimmer. A single popup gets 0 and the
  // dimmer -1. Requests not yet placed have no canvas and are skipped.
  for (int i = 0; i <= last; ++i)
    if (const Ref<slots::Canvas>& canvas = popupInfoList_[i]->canvas)
      canvas->sortingOrder = i == last && i > 0 ? i + 1 : i;
  int order = last == 0 ? -1 : last;
  if (clear)
    ShowBackground(0, true, {}, order);
  else
    ShowBackground(top.bgAlpha, top.bgRaycast, top.layer, order);
}

void PopupSystem::ShowBackground(float alpha, bool raycast, std::string_view layer, int order) {
  backgroundCanvas_->object->SetActive(true);
  backgroundCanvas_->sortingOrder = order;
  SetLayer(backgroundCanvas_, layer);
  background_->raycastTarget = raycast;
  // Ends a fade under way, also a hiding one, whose completion would switch the canvas off again.
  Tween::KillOf(background_);
  if (background_->Alpha() != alpha) Tween::Fade(background_, alpha, kFadeSeconds);
}

void PopupSystem::HideBackground() {
  // There is no dimmer before OnInitialize has run.
  if (!background_) return;
  Tween::KillOf(background_);
  // The canvas is switched off only when the fade has ended, as otherwise the dimmer would vanish
  // at once.
  Tween::Fade(background_, 0, kFadeSeconds).OnComplete(this, &PopupSystem::BackgroundHideImmediate);
}

void PopupSystem::BackgroundHideImmediate() { SetShown(backgroundCanvas_, false); }

}  // namespace slots
