/*
 * Sets the alpha of what is drawn below an object, by tweens or at once. BoardFader builds on
 * this: Fade handles sticky roots and reels alike and records what goes to zero, and Restore makes
 * just those objects opaque again.
 */
#include "slots/machines/common/coin_link/fading.h"

#include "engine/animation/skeleton.h"
#include "engine/animation/tween.h"
#include "engine/ui/text_mesh.h"
#include "slots/framework/reels/base_reel.h"
#include "slots/framework/reels/reel_group.h"

namespace slots {

namespace {

template <class T>
void FadeAll(SceneObject& root, float alpha, float seconds) {
  for (Ref<T> shown : root.GetComponentsInChildren<T>(true)) {
    // A tween still running would go on writing its own alpha over the new one.
    Tween::KillOf(shown);
    if (seconds > 0)
      Tween::Fade(shown, alpha, seconds);
    else
      shown->color.a = alpha;
  }
}

void FadeWithSkeletons(SceneObject& root, float alpha, float seconds) {
  FadeSpritesAndTexts(root, alpha, seconds);
  // Zero seconds: skeletons switch at once, even while the sprites and texts take their time.
  FadeAll<SkeletonAnimation>(root, alpha, 0);
}

}  // namespace

void FadeSpritesAndTexts(SceneObject& root, float alpha, float seconds) {
  FadeAll<SpriteRenderer>(root, alpha, seconds);
  FadeAll<TextMesh>(root, alpha, seconds);
}

void FadeReels(ReelGroup& reels, float alpha, float seconds) {
  for (BaseReel& reel : reels.Reels()) FadeSpritesAndTexts(*reel.object, alpha, seconds);
}

void BoardFader::Fade(ReelGroup& board, const std::vector<Ref<SceneObject>>& stickyRoots,
                      float alpha, float seconds) {
  std::vector<Ref<SceneObject>> roots = stickyRoots;
  for (BaseReel& reel : board.Reels()) roots.push_back(reel.object);
  for (Ref<SceneObject> root : roots) {
    FadeWithSkeletons(*root, alpha, seconds);
    if (alpha > 0) continue;
    vanished_.push_back(root);
    // Children are recorded apart from their root, since one that has moved to another parent
    // can't be reached through it in Restore.
    vanished_.insert(vanished_.end(), root->Children().begin(), root->Children().end());
  }
}

void BoardFader::Restore() {
  for (Ref<SceneObject> each : std::exchange(vanished_, {}))
    if (each) FadeWithSkeletons(*each, 1, 0);
}

}  // namespace slots
