#pragma once
// Cross-fades between the main reels and a link board.
#include "slots/framework/types.h"

namespace slots {

// The sprites and texts below an object; without time, at once.
void FadeSpritesAndTexts(SceneObject& root, float alpha, float seconds);
void FadeReels(ReelGroup& reels, float alpha, float seconds);

// Fades a board with its sticky symbols, and remembers what has vanished: symbols go back to their
// pool meanwhile.
class BoardFader {
 public:
  void Fade(ReelGroup& board, const std::vector<Ref<SceneObject>>& stickyRoots, float alpha,
            float seconds);
  void Restore();  // opaque at once

 private:
  std::vector<Ref<SceneObject>> vanished_;
};

}  // namespace slots
