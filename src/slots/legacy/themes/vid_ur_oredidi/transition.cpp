#include "slots/legacy/themes/vid_ur_oredidi/transition.h"

#include "engine/ui/description.h"
#include "slots/legacy/features/cells.h"
#include "slots/legacy/hub/common.h"
#include "slots/legacy/themes/design_lookup.h"

namespace client::legacy {

FIELDS(VidUrOredidiStickyTransition)

namespace {

using Transition = VidUrOredidiStickyTransition;

constexpr float kBeltRevealSeconds = 0.2f;

void CollectDescendants(const SceneObject& parent, std::vector<Ref<SceneObject>>& found) {
  for (SceneObject* child : parent.Children()) {
    found.push_back(child);
    CollectDescendants(*child, found);
  }
}

}  // namespace

void VidUrOredidiTransitionSoundInterface::WildBeltSoundPlay() const {
  freeGameWildBeltSource->loop = true;
  freeGameWildBeltSource->Play();
}

void VidUrOredidiTransitionSoundInterface::WildBeltSoundStop() const {
  freeGameWildBeltSource->Stop();
  freeGameWildBeltSource->loop = false;
}

void Transition::Init() {
  if (!lines_.empty()) return;
  wildBelt = Design::At(freeGame, "WildBelt");
  multipleBelt = Design::At(freeGame, "MultipleBelt");
  Design::At(freeGame, "WildBlack");
  sound_ = {Design::Part<AudioSource>(Design::At(freeGame, "Sound/WildSound"))};
  createLinePointEffect =
      Design::Part<Animator>(Instantiate(Design::At(freeGame, "FreeLineEffect"), parentFreeGame));
  createLinePointEffect->object->SetActive(true);

  std::vector<Ref<SceneObject>> places;
  CollectDescendants(*Design::At(freeGame, "BeltPosition"), places);
  Ref<Camera> original = Design::Part<Camera>(Design::At(freeGame, "TransitionCamera"));
  auto copyCamera = [&](std::string_view name) {
    Ref<Camera> camera = Instantiate(original, parentFreeGame);
    camera->object->name = Format("{0}{1}", name, LineCount());
    return camera;
  };
  zqDebug::Log(Format("WildSymbol : {0}", WildSymbol()));
  for (const Ref<ReelStripsSprite>& reel : freeReelStripsSprite)
    lines_.push_back({{*reel, places, multipleBelt->Position().z},
                      {copyCamera("transitionFeverCamera"), true,
                       VidUrOredidiTransitionCamera::kMultiplierSymbol},
                      {copyCamera("transitionWildCamera"), false, WildSymbol()}});
}

// --- before the reels start

bool Transition::GetFindFirstBelt(std::span<const int64_t> row, int value, ReelDirection direction,
                                  int place) {
  if (place >= std::ssize(row) || row[place] != value) return false;
  const auto before = direction == ReelDirection::UP ? row.subspan(place + 1) : row.first(place);
  return std::ranges::count(before, value) == 0;
}

bool Transition::GetStateBeltAnimation(ReelDirection direction, int place) {
  return direction == ReelDirection::UP ? place > 0 : place < kBeltPlaces - 1;
}

void Transition::SetStickyBeltInfo(const Grid<int64_t>& stickyBeltInfo) {
  const bool hasBelts = std::ssize(stickyBeltInfo) >= LineCount();
  for (int i = 0; i < LineCount(); ++i) {
    SetBeltInfo(i, hasBelts ? stickyBeltInfo[i] : std::span<const int64_t>());
    freeReelStripsSprite[i]->moveDirection = reelDisrection;
  }
}

void Transition::SetBeltInfo(int lineIndex, std::span<const int64_t> row) {
  Line& line = lines_[lineIndex];
  for (int place = 0; place < kBeltPlaces; ++place) {
    const int value = place < std::ssize(row) ? static_cast<int>(row[place]) : 0;
    const StickyBelt::State state{
        .isFirstFeverSymbol = GetFindFirstBelt(row, feverInfo, reelDisrection, place),
        .isFirstWildSymbol = GetFindFirstBelt(row, wildInfo, reelDisrection, place),
        .isWildSymbol = value == wildInfo,
        .fever = value,
        .isBeltAnimation = GetStateBeltAnimation(reelDisrection, place)};
    line.belts.beltList.at(place).SetBeltState(parentFreeGame, wildBelt, multipleBelt, state);
    if (!state.isFirstFeverSymbol && !state.isFirstWildSymbol) continue;
    auto& camera = state.isFirstWildSymbol ? line.wildCamera : line.feverCamera;
    camera.CreateChangingCamera(reelDisrection, lineIndex, place, value);
    camera.CreateSymbolList(reelDisrection, line.belts, place);
  }
}

bool Transition::HasAnimatedBelt(int lineIndex) const {
  return lineIndex < LineCount() && lines_[lineIndex].belts.CheckLineFirstBelt(true, true);
}

void Transition::ReelDelay(float addTime, bool isAddSpeed) {
  for (int i = 0; i < LineCount(); ++i) ReelDelayLine(i, addTime, isAddSpeed);
}

void Transition::ReelDelayLine(int lineIndex, float addTime, bool isAddSpeed) {
  if (!HasAnimatedBelt(lineIndex)) return;
  freeReelStripsSprite[lineIndex]->addStopTime = addTime;
  freeReelStripsSprite[lineIndex]->isAddSpeed = isAddSpeed;
}

Routine Transition::ReelDelayTime(int lineIndex) {
  if (HasAnimatedBelt(lineIndex)) co_await Seconds(kBeltRevealSeconds);
}

Routine Transition::GameTimeStep() {
  for (Line& line : lines_) co_await line.belts.TimeLine(kBeltRevealSeconds);
  for (Line& line : lines_) {
    line.feverCamera.SwitchOn();
    line.wildCamera.SwitchOn();
  }
  co_await Seconds(kBeltRevealSeconds);
}

void Transition::SetRestoreEvent() {
  for (Line& line : lines_) {
    line.feverCamera.RestoreStickyBeltTransitionEvent();
    line.wildCamera.RestoreStickyBeltTransitionEvent();
  }
}

// --- while they spin

void Transition::GameUpdate() {
  for (int i = 0; auto& [belts, feverCamera, wildCamera] : lines_) {
    const ReelStripsSprite& reel = *freeReelStripsSprite[i++];
    wildCamera.StickyBeltTransitionEvent(reelDisrection, belts, reel);
    feverCamera.StickyBeltTransitionEvent(reelDisrection, belts, reel);
    if (feverCamera.isFeverFade) feverCamera.FadeBelt(reelDisrection, *belts.Leading(false, true));
  }
}

Routine Transition::StopReelLine(int stoppedReels) {
  ReelDelayLine(stoppedReels, transitionReelRotateAddTime, true);
  StopLine(stoppedReels);
  co_await NextFrame();
}

// After a break the reels may land out of order, so each stop goes through all before it.
void Transition::StopLine(int stoppedReels) {
  namespace Parameters = VidUrOredidiTransitionAnimatorController;
  for (int i = 0; i < std::min(stoppedReels, LineCount()); ++i) {
    Line& line = lines_[i];
    line.feverCamera.SwitchOff();
    line.wildCamera.SwitchOff();
    ChangeWildSymbol(i);
    if (line.belts.CheckLineFirstBelt(true, false)) sound_.WildBeltSoundStop();
    line.belts.SetLineBack();
  }
  Parameters::LinePointEffectOffAnimation(*createLinePointEffect);
  if (stoppedReels >= LineCount()) return;

  Line& next = lines_[stoppedReels];
  next.belts.SetLineForward();
  if (!HasAnimatedBelt(stoppedReels)) return;
  Parameters::LinePointEffectOnAnimation(*createLinePointEffect, stoppedReels);
  next.belts.ChangeBeltAnimation(reelDisrection);
  next.feverCamera.isFeverFade = next.belts.CheckLineFirstBelt(false, true);
  if (!next.feverCamera.isFeverFade) sound_.WildBeltSoundPlay();
}

void Transition::ChangeWildSymbol(int lineIndex) {
  lines_.at(lineIndex).belts.ChangeWildSymbol(WildSymbol(), reelDisrection,
                                              *freeReelStripsSprite[lineIndex]);
}

void Transition::SetReelResetSymbol() {
  for (Line& line : lines_) {
    line.belts.SetBeltDisableActive();
    line.feverCamera.Reset();
    line.wildCamera.Reset();
  }
  ReelDelay(0, false);
}

void Transition::Describe(Description& out) {
  for (int i = 0; i < LineCount(); ++i)
    for (int place = 0; place < kBeltPlaces; ++place) {
      const StickyBelt& belt = lines_[i].belts.beltList[place];
      if (!belt.HasBelt() || !belt.beltObject->IsActive()) continue;
      out.Line(Format("Reel {0} travels {1} through a {2} belt {3}", i + 1,
                      reelDisrection == ReelDirection::UP ? "up" : "down",
                      belt.state.isWildSymbol ? "wild" : Format("x{0}", belt.state.fever),
                      place == 0 ? "above row 1" : Format("below row {0}", place)));
    }
}

}  // namespace client::legacy
