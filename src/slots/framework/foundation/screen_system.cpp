/*
 * Fits the cameras to the screen's shape, fills the rest with two black bars, and turns the device
 * between portrait and landscape. Initialize comes first: until then cameras are not registered
 * and viewports stay untouched. After that a new screen size, a loaded scene, a new camera or new
 * rules lead to UpdateLetterBox, which picks a rule and sets the viewports of cameras_ and bars_.
 * OnLateFrame also remembers how the device was last held in each of the two ways, and
 * ChangeOrientation turns to that side.
 */
#include "slots/framework/foundation/screen_system.h"

#include "engine/core/scenes.h"
#include "engine/text/format.h"
#include "engine/ui/camera.h"
#include "engine/ui/view_helpers.h"

namespace slots {

FIELDS(ScreenSystem)
FIELDS(LetterBoxCamera)
FIELDS(IgnoreLetterBox)

namespace {
Ref<Camera> MakeBar(Ref<SceneObject> parent) {
  Ref<Camera> bar = SceneObject::Create("LetterBox", parent)->AddComponent<Camera>();
  bar->clearFlags = ClearFlags::SolidColor;
  bar->backgroundColor = {0, 0, 0, 1};
  // With no layer to draw, the camera shows just its black background, and the highest depth puts
  // that over the other cameras.
  bar->cullingMask = 0;
  bar->orthographic = true;
  bar->depth = std::numeric_limits<float>::max();
  return bar;
}
bool IsLandscapeWay(ScreenOrientation orientation) {
  return orientation == ScreenOrientation::LandscapeLeft ||
         orientation == ScreenOrientation::LandscapeRight;
}
}  // namespace

void ScreenSystem::Initialize(bool subscribeSceneLoadedEvent) {
  // The flag is raised before the setup, because SetFrameRate, AddLetterBoxCam and UpdateLetterBox
  // do nothing without it.
  if (std::exchange(initialized_, true)) return LogInfo("Already initialized.");
  SubscribeSceneLoadedEvent(subscribeSceneLoadedEvent);
  Device::Current().sleepTimeout = -1;
  SetFrameRate(DEFALUT_FRAME_RATE);
  SetupLetterBox();
  if (subscribeSceneLoadedEvent) OnSceneLoaded({}, false);  // for the scenes that are there
  // Register the cameras whose LetterBoxCamera started before this.
  for (const Ref<LetterBoxCamera>& each : World::Current().FindComponents<LetterBoxCamera>(true))
    AddLetterBoxCam(each->GetComponent<Camera>());
}

bool ScreenSystem::IsInit() const {
  if (!initialized_) LogInfo("if you use this function, you have to Initialize it first.");
  return initialized_;
}

void ScreenSystem::SubscribeSceneLoadedEvent(bool isOn) {
  auto& onLoaded = Scenes::Current().OnLoaded;
  // Removed first, so that repeated calls leave one subscription.
  onLoaded.Remove(this, &ScreenSystem::OnSceneLoaded);
  if (isOn) onLoaded.Add(this, &ScreenSystem::OnSceneLoaded);
}

void ScreenSystem::SetFrameRate(int frameRate) {
  if (IsInit()) App::Current().targetFrameRate = frameRate;
}

void ScreenSystem::OnLateFrame() {
  // Reads the field and not IsInit, which would log in every frame before Initialize.
  if (!initialized_) return;
  Vec2 size = Screen::Current().Size();
  if (size != screenSize_) {
    LogInfo(Format("==== UpdateScreenSize : ({0}, {1}) -> ({2}, {3})", screenSize_.x, screenSize_.y,
                   size.x, size.y));
    screenSize_ = size;
    UpdateLetterBox();
  }
  ReadAllowedDeviceOrientation();
}

void ScreenSystem::ReadAllowedDeviceOrientation() {
  ScreenOrientation held = Device::Current().Physical();
  if (held == ScreenOrientation::Unknown) return;
  // Each way has its own memory: held LandscapeRight and then Portrait, landscape_ is still
  // LandscapeRight, and SetLandscape turns to that side.
  ScreenOrientation before = std::exchange(IsLandscapeWay(held) ? landscape_ : portrait_, held);
  if (before != held)
    LogInfo(Format("==== ReadAllowedDeviceOrientation() {0} -> {1}", before, held));
}

// --- letterboxes --------------------------------------------------------------------------------

void ScreenSystem::SetupLetterBox() {
  if (bars_[0]) return;
  for (Ref<Camera>& bar : bars_) bar = MakeBar(object);
  HideLetterBox();
}

void ScreenSystem::OnSceneLoaded(const std::string&, bool) {
  // Leaves out the bars, which must keep their own viewports. A LetterBoxCamera added here
  // registers its camera when it starts.
  for (const Ref<Camera>& camera : World::Current().FindComponents<Camera>(true))
    if (camera != bars_[0] && camera != bars_[1] && !camera->GetComponent<LetterBoxCamera>() &&
        !camera->GetComponent<IgnoreLetterBox>())
      camera->object->AddComponent<LetterBoxCamera>();
  UpdateLetterBox();
}
void ScreenSystem::AddLetterBoxCam(Ref<Camera> camera) {
  // Duplicates are expected, since Initialize and OnStarted can both bring the same camera.
  if (!initialized_ || !camera || std::ranges::count(cameras_, camera) > 0) return;
  cameras_.push_back(camera);
  UpdateLetterBox();
}
void ScreenSystem::RemoveLetterBoxCam(Ref<Camera> camera) { std::erase(cameras_, camera); }

void ScreenSystem::SetLetterBox(std::vector<LetterBox> letterBoxes) {
  // Before Initialize the rules are just kept, and the first update after it applies them.
  letterBoxes_ = std::move(letterBoxes);
  UpdateLetterBox();
}

// The first rule that fits wins, so their order matters. A rule counts only for a screen of its
// own way, where a square is landscape. For 16:9 with Greater, 2400x1080 fits (2.22 > 1.78),
// 1080x2400 is skipped, and exactly 16:9 needs no bars. The caller makes sure that letterBoxes_ is
// set.
const ScreenSystem::LetterBox* ScreenSystem::FindLetterBox() const {
  Vec2 size = Screen::Current().Size();
  float screen = size.x / size.y;
  for (const LetterBox& box : *letterBoxes_) {
    float target = box.aspectRatio.x / box.aspectRatio.y;
    if ((screen >= 1) != (target >= 1)) continue;
    if (box.condition == LetterBox::Condition::Greater ? screen > target : screen < target)
      return &box;
  }
  return nullptr;
}

void ScreenSystem::SetViewports(Rect scene, Rect first, Rect second) {
  for (const Ref<Camera>& camera : cameras_)
    if (camera) camera->rect = scene;
  bars_[0]->rect = first;
  bars_[1]->rect = second;
}

void ScreenSystem::UpdateLetterBox() {
  // Without rules the viewports are left alone; an empty list, in contrast, gives the cameras the
  // full screen.
  if (!IsInit() || !letterBoxes_) return;
  const LetterBox* box = FindLetterBox();
  mode_ = box ? box->boxMode : LetterBox::BoxMode::None;
  barSize_ = 0;
  for (const Ref<Camera>& bar : bars_) bar->object->SetActive(mode_ != LetterBox::BoxMode::None);
  if (mode_ == LetterBox::BoxMode::None) return SetViewports({0, 0, 1, 1}, {}, {});

  Vec2 size = Screen::Current().Size();
  // How many times wider the screen is than the target. The rule's boxMode has to suit its
  // condition: Pillar needs a value above 1 and the other mode one below 1, or the bars get a
  // negative size.
  float excess = size.x / size.y / (box->aspectRatio.x / box->aspectRatio.y);
  if (mode_ == LetterBox::BoxMode::Pillar) {
    // For 2400x1080 and 16:9, excess is 1.25: the scene takes 0.8 of the width, each bar 0.1, and
    // barSize_ is 240.
    float bar = (1 - 1 / excess) / 2;
    SetViewports({bar, 0, 1 / excess, 1}, {0, 0, bar, 1}, {1 - bar, 0, bar, 1});
    barSize_ = size.x * bar;
  } else {
    // For 1600x1200 and 16:9, excess is 0.75: the scene takes 0.75 of the height, each bar 0.125,
    // and barSize_ is 150.
    float bar = (1 - excess) / 2;
    SetViewports({0, bar, 1, excess}, {0, 0, 1, bar}, {0, 1 - bar, 1, bar});
    barSize_ = size.y * bar;
  }
}

bool ScreenSystem::IsLetterBoxActive() const { return bars_[0] && bars_[0]->object->IsActive(); }
void ScreenSystem::HideLetterBox() {
  // The viewports, the mode and the bar size stay as they are.
  for (const Ref<Camera>& bar : bars_) SetShown(bar, false);
}
float ScreenSystem::GetLetterBoxSingleSize() const { return barSize_; }
auto ScreenSystem::GetLetterBoxMode() const -> LetterBox::BoxMode { return mode_; }

void LetterBoxCamera::OnStarted() {
  ScreenSystem::Instance().AddLetterBoxCam(GetComponent<Camera>());
}
void LetterBoxCamera::OnDestroyed() {
  // The camera may be destroyed after the system, so Instance is asked for only while that is
  // active.
  if (ScreenSystem::IsActive()) ScreenSystem::Instance().RemoveLetterBoxCam(GetComponent<Camera>());
}

// --- orientation and resolution -----------------------------------------------------------------

void ScreenSystem::SetResolution(int width, int height, ScreenMatchMode screenMatchMode) {
  if (!IsInit()) return;
  Screen& screen = Screen::Current();
  // Height and Width keep the named side and derive the other from the current ratio: at
  // 1920x1080, a height of 720 gives a width of 1280. In other modes both numbers are taken as
  // given.
  if (screenMatchMode == ScreenMatchMode::Height)
    width = screen.width * height / screen.height;
  else if (screenMatchMode == ScreenMatchMode::Width)
    height = screen.height * width / screen.width;
  screen.width = width;
  screen.height = height;
}

RoutineHandle ScreenSystem::SetPortrait() { return Turn(Orientation::Portrait); }
RoutineHandle ScreenSystem::SetLandscape() { return Turn(Orientation::Landscape); }
RoutineHandle ScreenSystem::Turn(Orientation orientation) {
  CurrentOrienation = orientation;
  // An earlier turn may still be waiting for its orientation and would otherwise go on beside the
  // new one.
  turning_.Stop();
  return turning_ = StartRoutine(ChangeOrientation());
}
Routine ScreenSystem::ChangeOrientation() {
  co_await EndOfFrame();
  bool isLandscape = CurrentOrienation == Orientation::Landscape;
  Device& device = Device::Current();
  ScreenOrientation wanted = isLandscape ? landscape_ : portrait_;
  if (wanted == ScreenOrientation::Unknown)
    wanted = isLandscape ? ScreenOrientation::LandscapeLeft : ScreenOrientation::Portrait;
  device.SetOrientation(wanted);
  double startTime = Clock::Game();
  int64_t startFrame = Clock::Frame();
  // The wait has no time limit; a newer Turn ends it by stopping this routine.
  co_await Until([&] { return device.Orientation() == wanted; });
  LogInfo(
      Format("==== ChangeOrientationCoroutine() time: {0}, frame: {1}, screen: {2}, system: {3}"
             ", latestLandscapeDeviceOrientation: {4}, latestPortraitDeviceOrientation: {5}",
             Clock::Game() - startTime, Clock::Frame() - startFrame, wanted, CurrentOrienation,
             landscape_, portrait_));
  for (ScreenOrientation each :
       {ScreenOrientation::Portrait, ScreenOrientation::PortraitUpsideDown,
        ScreenOrientation::LandscapeLeft, ScreenOrientation::LandscapeRight})
    device.AllowRotation(each, IsLandscapeWay(each) == isLandscape);
  // Comes after the permissions, so that automatic rotation starts out limited to the two sides of
  // the wanted way.
  device.SetOrientation(ScreenOrientation::AutoRotation);
}

}  // namespace slots
