/*
 * Starts skeleton animations on a track: at once, after a delay, or again and again with pauses.
 * Enabling waits for the skeleton to be ready and then goes through Play, which picks one of these
 * ways. Further components let clips start a player at the end of the frame, and look up a
 * skeleton and keep it.
 */
#include "slots/framework/foundation/display/spine_player.h"

#include "engine/animation/skeleton.h"

namespace slots {

FIELDS(SpinePlayer, resetOnEnable, animationName, trackIndex, delay, loop, loopInterval,
       initWhenPlay)
METHODS(SpinePlayer, Play, SetAnimationName)
FIELDS(AnimatorSpinePlayer, spinePlayer)
METHODS(AnimatorSpinePlayer, SetSpineAnimation, PlaySpineAnimation)
FIELDS(SpineObject)

void SpinePlayer::OnEnabled() {
  // The flag starts as true and then takes the value of resetOnEnable, so the first enabling plays
  // in either case.
  if (std::exchange(playOnEnable_, resetOnEnable)) StartRoutine(PlayWhenReady());
}

Routine SpinePlayer::PlayWhenReady() {
  Ref<SkeletonPlayer> skeleton = GetComponent<SkeletonPlayer>();
  if (!skeleton) co_return;
  co_await Until([&] { return skeleton->IsReady(); });
  Play();
}

void SpinePlayer::Play(Given<std::string> name) {
  if (name) animationName = std::move(*name);
  // A repeating routine from an earlier call would otherwise go on beside the new one.
  StopAllRoutines();
  if (loop && loopInterval > 0)
    StartRoutine(PlayWithPauses());
  else if (delay > 0)
    After(delay, [this] {
      if (Ref<SkeletonPlayer> skeleton = GetComponent<SkeletonPlayer>())
        skeleton->SetAnimation(trackIndex, animationName, loop);
    });
  else
    PlayNow(loop);
}

void SpinePlayer::PlayNow(bool looping) {
  Ref<SkeletonPlayer> skeleton = GetComponent<SkeletonPlayer>();
  if (!skeleton) return;
  if (initWhenPlay) skeleton->Initialize(true);
  if (animationName.empty()) return;
  skeleton->SetAnimation(trackIndex, animationName, looping);
  skeleton->Update(0);  // the first pose shows in this frame
}

Routine SpinePlayer::PlayWithPauses() {
  if (delay > 0) co_await Seconds(delay);
  for (;;) {
    // The routine does the repeating, so each run is played without looping.
    PlayNow(false);
    Ref<SkeletonPlayer> skeleton = GetComponent<SkeletonPlayer>();
    Ref<TrackEntry> entry = skeleton ? skeleton->Current(trackIndex) : Ref<TrackEntry>();
    // The wait covers the run and the pause: 1.5 seconds of animation with an interval of 0.5
    // starts again after 2.
    co_await Seconds(loopInterval + (entry ? entry->duration : 0));
  }
}

void AnimatorSpinePlayer::SetSpineAnimation(const std::string& name) {
  if (spinePlayer) spinePlayer->SetAnimationName(name);
}
void AnimatorSpinePlayer::PlaySpineAnimation(const std::string& name) {
  if (!spinePlayer) return;
  SetSpineAnimation(name);
  StartRoutine(PlayAfterFrame());
}
Routine AnimatorSpinePlayer::PlayAfterFrame() {
  co_await EndOfFrame();
  spinePlayer->Play();
}

Ref<slots::SkeletonAnimation> SpineObject::SkeletonAnimation() {
  if (!skeleton_) skeleton_ = object->GetComponentInChildren<slots::SkeletonAnimation>(true);
  return skeleton_;
}

}  // namespace slots
