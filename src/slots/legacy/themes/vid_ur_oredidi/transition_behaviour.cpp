/*
 * Carries out the steps of a free spin on a record that the caller keeps, with no state of its
 * own. Init builds the belts of each reel, and SetBeltInfo turns a result into belt states and
 * prepares a camera for the first belt of each kind. While the reels spin, GameUpdate drives the
 * cameras every time it is called. StopLine settles the reels that have landed and moves the
 * pointer, the belt animation and the sound or fade on to the next one.
 */
#include "slots/legacy/themes/vid_ur_oredidi/transition_behaviour.h"

#include "slots/legacy/themes/design_lookup.h"

namespace client::legacy {

namespace {

using BeltBehaviour = VidUrOredidiTransitionBehaviour;

// Goes depth first, so each object comes before its own children; the parent itself is left out.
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

// --- building

bool BeltBehaviour::ObjectFinder(Record& record, Ref<SceneObject> freeGame) {
  using namespace Design;
  // The chain ends at the first part that is missing, so on false the record may hold some of the
  // originals. Whether the presentation exists is told by stickyBeltList, which Init fills last.
  return (record.transitionCamera = Part<Camera>(At(freeGame, "TransitionCamera"))) &&
         (record.multipleBelt = At(freeGame, "MultipleBelt")) &&
         (record.wildBelt = At(freeGame, "WildBelt")) &&
         (record.wildBlack = At(freeGame, "WildBlack")) &&
         (record.linePointEffect = At(freeGame, "FreeLineEffect")) &&
         (record.beltPositionObject = At(freeGame, "BeltPosition"));
}

bool BeltBehaviour::Init(Record& record, Ref<SceneObject> freeGame, Ref<SceneObject> view,
                         const ReelList& reels) {
  // The Animator is looked for on the original, before the copy is made, because the copy's
  // Animator is used at once below.
  if (!ObjectFinder(record, freeGame) || !Design::Part<Animator>(record.linePointEffect))
    return false;
  record.createLinePointEffect =
      Instantiate(record.linePointEffect, view)->GetComponent<Animator>();
  record.createLinePointEffect->object->SetActive(true);

  std::vector<Ref<SceneObject>> places;
  CollectDescendants(*record.beltPositionObject, places);
  for (const Ref<ReelStripsSprite>& reel : reels)
    record.stickyBeltList.emplace_back(*reel, places, record.multipleBelt->Position().z);
  return true;
}

// --- before the reels start

int BeltBehaviour::GetStickyBeltInfo(Row row, int place) {
  return place < std::ssize(row) ? static_cast<int>(row[place]) : Record::InfoNull;
}

bool BeltBehaviour::GetFindFirstBelt(Row row, int value, ReelDirection direction, int place) {
  if (place >= std::ssize(row) || row[place] != value) return false;
  // Places count downwards, so symbols that travel up meet the higher places first. In a row of 2,
  // 0, 2, the first 2 is at place 2 going up and at place 0 going down. The size check above also
  // keeps place + 1 within the row.
  const Row before = direction == ReelDirection::UP ? row.subspan(place + 1) : row.first(place);
  return std::ranges::count(before, value) == 0;
}

bool BeltBehaviour::GetFindWildBelt(Row row, int place) {
  return GetStickyBeltInfo(row, place) == Record::wildInfo;
}

bool BeltBehaviour::GetStateBeltAnimation(ReelDirection direction, int place) {
  // The last place on the way is not animated: place 0 going up, kBeltPlaces - 1 going down.
  return direction == ReelDirection::UP ? place > 0 : place < kBeltPlaces - 1;
}

void BeltBehaviour::SetBeltInfo(Record& record, const Grid<int64_t>& stickyBeltInfo,
                                Ref<SceneObject> view, const ReelList& reels,
                                ReelDirection direction) {
  // A result with fewer rows than reels counts as one without belts. Each reel then gets an empty
  // row, which reads as InfoNull at every place and so replaces the states of the spin before.
  const bool hasBelts = std::ssize(stickyBeltInfo) >= record.ReelCount();
  for (int i = 0; i < record.ReelCount(); ++i)
    SetBeltsOfReel(record, hasBelts ? stickyBeltInfo[i] : Row(), view, direction, i);
  for (const Ref<ReelStripsSprite>& reel : reels) reel->moveDirection = direction;
}

void BeltBehaviour::SetBeltsOfReel(Record& record, Row row, Ref<SceneObject> view,
                                   ReelDirection direction, int reel) {
  VidUrOredidiTransitionStickybelt& belts = record.stickyBeltList[reel];
  for (int place = 0; place < kBeltPlaces; ++place) {
    const StickyBelt::State state{
        .isFirstFeverSymbol = GetFindFirstBelt(row, Record::feverInfo, direction, place),
        .isFirstWildSymbol = GetFindFirstBelt(row, Record::wildInfo, direction, place),
        .isWildSymbol = GetFindWildBelt(row, place),
        .fever = GetStickyBeltInfo(row, place),
        .isBeltAnimation = GetStateBeltAnimation(direction, place)};
    belts.beltList.at(place).SetBeltState(view, record.wildBelt, record.multipleBelt, state);
    // A place holds one value, so it can't be first of both kinds, and each camera is set up at
    // most once a spin. Going up, a row of 0, 1, 2 gives place 2 to the fever camera and place 1
    // to the wild camera.
    if (!state.isFirstFeverSymbol && !state.isFirstWildSymbol) continue;
    VidUrOredidiTransitionCamera& camera =
        (state.isFirstWildSymbol ? record.cameraWildInfoList : record.cameraFeverInfoList)[reel];
    camera.CreateChangingCamera(direction, reel, place, state.fever);
    camera.CreateSymbolList(direction, belts, place);
  }
}

void BeltBehaviour::SetTransitionCameraOn(Record& record) {
  for (auto* cameras : {&record.cameraFeverInfoList, &record.cameraWildInfoList})
    for (VidUrOredidiTransitionCamera& camera : *cameras) {
      camera.transformCameraActive(true);
      camera.SetTypeCameraInSymbol();
    }
}

// --- holding reels back

void BeltBehaviour::ReelDelay(const Record& record, const ReelList& reels, float addTime,
                              bool isAddSpeed) {
  for (int i = 0; i < record.ReelCount(); ++i) ReelDelayLine(record, reels, i, addTime, isAddSpeed);
}

void BeltBehaviour::ReelDelayLine(const Record& record, const ReelList& reels, int reel,
                                  float addTime, bool isAddSpeed) {
  // Also the range check for the index below, as StopReelLine passes ReelCount itself after the
  // last stop.
  if (!record.HasAnimatedBelt(reel)) return;
  reels[reel]->addStopTime = addTime;
  reels[reel]->isAddSpeed = isAddSpeed;
}

Routine BeltBehaviour::ReelDelayTime(const Record& record, int reel) {
  if (record.HasAnimatedBelt(reel)) co_await Seconds(Record::kRevealSeconds);
}

// --- while they spin

void BeltBehaviour::GameUpdate(Record& record, const ReelList& reels, ReelDirection direction) {
  for (int i = 0; i < record.ReelCount(); ++i) {
    const VidUrOredidiTransitionStickybelt& belts = record.stickyBeltList[i];
    VidUrOredidiTransitionCamera& fever = record.cameraFeverInfoList[i];
    record.cameraWildInfoList[i].StickyBeltTransitionEvent(direction, belts, *reels[i]);
    fever.StickyBeltTransitionEvent(direction, belts, *reels[i]);
    // StopLine raises isFeverFade when this reel becomes the next to stop. Leading may find no
    // belt, hence the test for null.
    if (const StickyBelt* belt = fever.isFeverFade ? belts.Leading(false, true) : nullptr)
      fever.FadeBelt(direction, *belt);
  }
}

// After a break the reels may land out of order, so each stop goes through all before it.
void BeltBehaviour::StopLine(Record& record, const VidUrOredidiTransitionSoundInterface& sound,
                             const ReelList& reels, ReelDirection direction, int stoppedReels) {
  namespace Parameters = VidUrOredidiTransitionAnimatorController;
  // Without the design's parts createLinePointEffect was never made, and it is dereferenced below
  // even when no reel has a belt.
  if (record.ReelCount() == 0) return;
  // Reels that were settled at an earlier stop are gone through again, so each call in this loop
  // has to bear being repeated.
  for (int i = 0; i < std::min(stoppedReels, record.ReelCount()); ++i) {
    record.cameraFeverInfoList[i].SwitchOff();
    record.cameraWildInfoList[i].SwitchOff();
    ChackChangeWildSymbol(record, reels, direction, i);
    // The stop has to come before the play at the end. If reels 1 and 2 both have wild belts, the
    // second stop ends the sound for reel 1 and then starts it for reel 2; the other way round,
    // reel 2 would be silent.
    if (record.stickyBeltList[i].CheckLineFirstBelt(true, false)) sound.WildBeltSoundStop();
    record.stickyBeltList[i].SetLineBack();
  }
  // Switched off ahead of both returns, so the pointer does not stay on after the last reel or
  // before one without an animated belt.
  Parameters::LinePointEffectOffAnimation(*record.createLinePointEffect);
  if (stoppedReels >= record.ReelCount()) return;

  VidUrOredidiTransitionStickybelt& next = record.stickyBeltList[stoppedReels];
  next.SetLineForward();
  if (!record.HasAnimatedBelt(stoppedReels)) return;
  Parameters::LinePointEffectOnAnimation(*record.createLinePointEffect, stoppedReels);
  next.ChangeBeltAnimation(direction);
  if (next.CheckLineFirstBelt(false, true))
    record.cameraFeverInfoList[stoppedReels].isFeverFade = true;
  else
    sound.WildBeltSoundPlay();
}

void BeltBehaviour::ChackChangeWildSymbol(Record& record, const ReelList& reels,
                                          ReelDirection direction, int reel) {
  // The reel has to be one that Init built, as at() throws for others. The symbol is the one Init
  // took from the game, not the default of 10.
  record.stickyBeltList.at(reel).ChangeWildSymbol(record.wildSymbolIndex, direction, *reels[reel]);
}

}  // namespace client::legacy
