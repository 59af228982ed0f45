/*
 * Chooses and shows the banner's message. Events from the machine pick a state, which is the index
 * into msgGroups, and SetMessage then rebuilds the text, the jackpot picture and the multiplier
 * picture together. The last text is kept so that OnIdle can put it back.
 */
#include "slots/machines/common/keno/rolling_message.h"

#include "engine/content/word_table.h"
#include "engine/ui/text.h"
#include "slots/machines/common/common.h"

namespace slots {

FIELDS(RollingMessage, msgGroups, anim, commonMsg, jackpotObj, multiObj, fadeTime)

void RollingMessage::OnStarted() { HideAll(jackpotObj); }

void RollingMessage::SetCurrentState(int state) {
  currentState_ = state;
  SetMessage();
}

void RollingMessage::SetMessage() {
  message = StringUtils::Format(Say(msgGroups.at(currentState_)), MessageNumber());
  commonMsg->text = message;
  // States below JACKPOT_INDEX give a negative index, which matches no picture.
  ShowOnly(jackpotObj, currentState_ - JACKPOT_INDEX);
  ShowOnly(multiObj, MultiplierPicture());
  for (const Ref<SceneObject>& picture : multiObj) {
    Ref<Graphic> graphic = picture->GetComponent<Graphic>();
    if (graphic->Alpha() == 1) continue;
    // FadeMultiText may still be running; unless it is stopped first, it would pull the restored
    // alpha down again.
    Tween::KillOf(graphic);
    graphic->SetAlpha(1);
  }
}

void RollingMessage::OnPickCountUpdate(int count) {
  SetCurrentState(count <= 3 ? PICK_3 : count <= 9 ? PICK_9 : PICK_10);
  pickCount = count;
}

void RollingMessage::OnHitCountUpdate(int count) { ShowHits(hitCount = count); }

void RollingMessage::OnIdle() {
  commonMsg->text = message;
  hitCount = 0;
}

void RollingMessage::OnJackpot(int jackpotIndex) {
  if (jackpotIndex >= 0 && jackpotIndex <= static_cast<int>(JackpotKind::Minor))
    SetCurrentState(JACKPOT_INDEX + jackpotIndex);
}

void RollingMessage::FadeMultiText() {
  if (Ref<SceneObject> picture = ItemAt(multiObj, MultiplierPicture()))
    Tween::Fade(picture->GetComponent<Graphic>(), 0, fadeTime);
}

void RollingMessage::PlayAnimNotEnoughPick() {
  // Clears a trigger that is still pending, so quick repeated presses do not pile up.
  anim->ResetTrigger(TRIGGER_NOT_ENOUGH_PICK);
  anim->SetTrigger(TRIGGER_NOT_ENOUGH_PICK);
}

}  // namespace slots
