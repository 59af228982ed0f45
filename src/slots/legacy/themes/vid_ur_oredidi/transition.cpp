/*
 * Leads the belts through a free spin by passing one shared record, the reels and the direction of
 * travel to the static functions of the behaviour class. Init fills the record once, with a belt
 * set and two cameras for each reel. For each spin SetStickyBeltInfo has to come first, because
 * the delays, the reveal and the stops all go by the belts it sets. StopReelLine then follows the
 * reels as they land, and SetReelResetSymbol clears up.
 */
#include "slots/legacy/themes/vid_ur_oredidi/transition.h"

#include "engine/content/word_table.h"
#include "engine/ui/description.h"
#include "slots/legacy/features/cells.h"
#include "slots/legacy/hub/common.h"
#include "slots/legacy/themes/design_lookup.h"

namespace client::legacy {

FIELDS(VidUrOredidiStickyTransition)

using Transition = VidUrOredidiStickyTransition;

bool Transition::SoundFinder(Ref<SceneObject> design) {
  Ref<AudioSource> source = Design::Part<AudioSource>(Design::At(design, "Sound/WildSound"));
  vidUrOredidiTransitionSoundInterface = {source};
  return static_cast<bool>(source);
}

void Transition::Init() {
  Record& record = transitionInterface;
  // The flag is set before the parts are looked for, so a design that lacks them is tried just
  // once. The belt list then stays empty, ReelCount gives 0, and the loops over reels here have
  // nothing to do.
  if (std::exchange(isBuilt_, true) || !SoundFinder(freeGame) ||
      !Behaviour::Init(record, freeGame, parentFreeGame, freeReelStripsSprite))
    return;
  // Needed before the loop, since each wild camera is given this index when it is made.
  record.wildSymbolIndex = WildSymbol();
  zqDebug::Log(Format("WildSymbol : {0}", record.wildSymbolIndex));
  for (int i = 0; i < record.ReelCount(); ++i) {
    auto copyCamera = [&](std::string_view name) {
      Ref<Camera> camera = Instantiate(record.transitionCamera, parentFreeGame);
      camera->object->name = Format("{0}{1}", name, i);
      return camera;
    };
    record.cameraFeverInfoList.emplace_back(copyCamera("transitionFeverCamera"), true,
                                            VidUrOredidiTransitionCamera::kMultiplierSymbol);
    record.cameraWildInfoList.emplace_back(copyCamera("transitionWildCamera"), false,
                                           record.wildSymbolIndex);
  }
}

// --- before the reels start

void Transition::SetStickyBeltInfo(const Grid<int64_t>& stickyBeltInfo) {
  Behaviour::SetBeltInfo(transitionInterface, stickyBeltInfo, parentFreeGame, freeReelStripsSprite,
                         reelDisrection);
}

void Transition::SetReelDelaySymbol() {
  Behaviour::ReelDelay(transitionInterface, freeReelStripsSprite,
                       Record::transitionReelRotateAddTime, false);
}

Routine Transition::GameTimeStep() {
  // Each reel's reveal is awaited before the next one begins, and the cameras come on only after
  // the last.
  for (VidUrOredidiTransitionStickybelt& belts : transitionInterface.stickyBeltList)
    co_await belts.TimeLine(Record::kRevealSeconds);
  Behaviour::SetTransitionCameraOn(transitionInterface);
  co_await Seconds(Record::kRevealSeconds);
}

void Transition::SetRestoreEvent() {
  for (int i = 0; i < transitionInterface.ReelCount(); ++i) {
    transitionInterface.cameraFeverInfoList[i].RestoreStickyBeltTransitionEvent();
    transitionInterface.cameraWildInfoList[i].RestoreStickyBeltTransitionEvent();
  }
}

// --- while they spin, and after

void Transition::GameUpdate() {
  Behaviour::GameUpdate(transitionInterface, freeReelStripsSprite, reelDisrection);
}

Routine Transition::StopReelLine(int stoppedReels) {
  // The count of stopped reels is also the index of the next one: after 2 stops, reel 2 gets the
  // added time and speed. After the last stop the index is past the end, and HasAnimatedBelt turns
  // it away.
  Behaviour::ReelDelayLine(transitionInterface, freeReelStripsSprite, stoppedReels,
                           Record::transitionReelRotateAddTime, true);
  Behaviour::StopLine(transitionInterface, vidUrOredidiTransitionSoundInterface,
                      freeReelStripsSprite, reelDisrection, stoppedReels);
  co_await NextFrame();
}

void Transition::ChangeWildSymbol(int lineIndex) {
  Behaviour::ChackChangeWildSymbol(transitionInterface, freeReelStripsSprite, reelDisrection,
                                   lineIndex);
}

void Transition::SetReelResetSymbol() {
  for (int i = 0; i < transitionInterface.ReelCount(); ++i) {
    transitionInterface.stickyBeltList[i].SetBeltDisableActive();
    transitionInterface.cameraFeverInfoList[i].Reset();
    transitionInterface.cameraWildInfoList[i].Reset();
  }
  // Takes back the added time and speed. It goes through the same HasAnimatedBelt test that let
  // them be set, so the belt state which that test reads has to outlast the loop above.
  Behaviour::ReelDelay(transitionInterface, freeReelStripsSprite, 0, false);
}

void Transition::Describe(Description& out) {
  for (int i = 0; i < transitionInterface.ReelCount(); ++i)
    for (int place = 0; place < kBeltPlaces; ++place) {
      const StickyBelt& belt = transitionInterface.stickyBeltList[i].beltList[place];
      if (!belt.HasBelt() || !belt.beltObject->IsActive()) continue;
      // A value of 2 at place 2 of the first reel, going up, reads "Reel 1 travels up through a x2
      // belt below row 2".
      out.Line(Say("Reel {0} travels {1} through a {2} belt {3}", i + 1,
                   Say(reelDisrection == ReelDirection::UP ? "up" : "down"),
                   belt.state.isWildSymbol ? Say("wild") : Format("x{0}", belt.state.fever),
                   place == 0 ? Say("above row 1") : Say("below row {0}", place)));
    }
}

}  // namespace client::legacy
