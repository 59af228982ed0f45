/*
 * Writes a clip's texts on creation and destroys the clip either in its next frame, through
 * NextRemove, or after the delay given to SetSelfRemove.
 */
#include "tables/base/animation_clip.h"

#include "app/screen.h"
#include "tables/base/animation_clip_manager.h"

namespace client {

FIELDS(AnimationClipController, NextRemove, Type, SeatNum, AddInfo, Sub_AddInfo, TextInfo,
       Sub_TextInfo)
METHODS(AnimationClipController, Remove, SetSelfRemove)
FIELDS(AnimationClipManager)

void AnimationClipController::OnCreated() {
  // An empty AddInfo leaves the text as it was.
  if (TextInfo && !AddInfo.empty()) TextInfo->text = AddInfo;
  if (Sub_TextInfo && !Sub_AddInfo.empty()) Sub_TextInfo->text = Sub_AddInfo;
  NextRemove = false;
}

void AnimationClipController::OnFrame() {
  // The flag is cleared before the call because Remove destroys the object.
  if (std::exchange(NextRemove, false)) Remove();
}

void AnimationClipController::SetSelfRemove(float Time) {
  if (Time > 0) Invoke("Remove", Time);
}

void AnimationClipController::Remove() {
  DebugLog::KELog("[AnimationClipController::Remove]");
  object->DestroyNow();
}

}  // namespace client
