/*
 * Turns pointer events into the looks and clicks of sprite buttons. An event passes Follow, which
 * refuses it while the button is disabled, and then SetState, which draws the sprite and sends the
 * look to the button's own object, where a ButtonAnimation can play a clip. A click also sends the
 * target its message. ButtonToggle swaps the sprites and the value sent, and BorrowedButton
 * redirects the clicks for a time.
 */
#include "slots/legacy/components/buttons/button_base.h"

#include "engine/content/assets.h"
#include "engine/platform/device.h"
#include "engine/ui/caption.h"
#include "engine/ui/collider.h"
#include "engine/ui/description.h"
#include "slots/legacy/hub/common.h"

namespace client::legacy {

FIELDS(ButtonBase, state, hover, normal, down, disable, audioSource, sendMessageTarget,
       sendMessageName, sendMessageValue, doNotUseMouseEventInMobile)
METHODS(ButtonBase, OnMouseEnter, OnMouseExit, OnMouseDown, OnMouseUp, OnMouseUpAsButton,
        OnMouseEnterAction, OnMouseExitAction, OnMouseDownAction, OnMouseUpAsButtonAction)
FIELDS(ButtonToggle, hover, normal, down, disable, useStateToSendMessageValue, state)
METHODS(ButtonToggle, SetState)
FIELDS(ButtonAnimation, hover, normal, down, disable)
METHODS(ButtonAnimation, SetButtonState)

void ButtonBase::Init() {
  if (std::exchange(isInit, true)) return;
  spriteRenderer = GetComponent<SpriteRenderer>();
  // Refresh draws the sprite of the present state; a renderer added here gets none until the next
  // SetState.
  if (spriteRenderer)
    Refresh();
  else
    spriteRenderer = object->AddComponent<SpriteRenderer>();
  if (audioSource) audioSource->playOnAwake = false;
}

void ButtonBase::SetState(BUTTON_STATE look) {
  // In the order of BUTTON_STATE, which is the index. A look beyond it changes neither state nor
  // sprite, but is still sent on below.
  const std::array sprites{normal, hover, down, disable};
  if (auto index = static_cast<size_t>(look); index < sprites.size()) {
    state = look;
    SetSprite(sprites[index]);
  }
  SendMessageToSetButtonState(look);
}

void ButtonBase::SetSprite(Ref<Sprite> sprite) {
  if (sprite && spriteRenderer) spriteRenderer->sprite = sprite;
}

void ButtonBase::SetDISABLED(bool disabled) {
  // Goes past Follow, which is what lets it bring a button back from DISABLE.
  if (!DoNotUse) SetState(disabled ? BUTTON_STATE::DISABLE : BUTTON_STATE::NORMAL);
}

void ButtonBase::SendMessageToSetButtonState(BUTTON_STATE look) {
  object->SendMessage("SetButtonState", look);
}

void ButtonBase::SendMessageToTarget() {
  if (sendMessageTarget)
    sendMessageTarget->SendMessage(sendMessageName,
                                   sendMessageValue.empty() ? Value() : Value(sendMessageValue));
}

bool ButtonBase::Follow(BUTTON_STATE look) {
  if (state == BUTTON_STATE::DISABLE) return false;
  SetState(look);
  return true;
}

void ButtonBase::OnMouseUpAsButtonAction() {
  // The look is put back before the message goes out, so a receiver that disables the button has
  // the last word.
  if (!Follow(BUTTON_STATE::NORMAL)) return;
  // That one's receiver plays the sound, and only if there is an auto spin to stop.
  if (audioSource && object->name != "Button_AutoSpinStop") audioSource->Play();
  SendMessageToTarget();
}

void ButtonBase::Describe(Description& out) {
  if (state == BUTTON_STATE::DISABLE)
    out.Hint(GetComponent<Collider>(), std::string(kDisabledHint));
}

bool ButtonBase::IsMobile() const {
  const std::string& platform = Device::Current().platform;
  // Where this is true the mouse handlers drop their events, and only direct calls of the Action
  // methods count.
  return doNotUseMouseEventInMobile && (platform == "Android" || platform == "iOS");
}

void ButtonBase::OnMouseEnter() {
  if (!IsMobile()) OnMouseEnterAction();
}
void ButtonBase::OnMouseExit() {
  if (!IsMobile()) OnMouseExitAction();
}
void ButtonBase::OnMouseDown() {
  if (!IsMobile()) OnMouseDownAction();
}
void ButtonBase::OnMouseUpAsButton() {
  if (!IsMobile()) OnMouseUpAsButtonAction();
}

void BorrowedButton::Take(Ref<ButtonBase> button, Ref<SceneObject> target, std::string message) {
  // A second Take before GiveBack is refused, or the borrower's own target would be saved as the
  // one to restore.
  if (button_ || !button) return;
  button_ = button;
  spinTarget = std::exchange(button->sendMessageTarget, target);
  spinName = std::exchange(button->sendMessageName, std::move(message));
}

void BorrowedButton::GiveBack() {
  Ref<ButtonBase> button = std::exchange(button_, {});
  if (!button) return;
  button->sendMessageTarget = spinTarget;
  button->sendMessageName = spinName;
}

void ButtonToggle::OnStarted() {
  button = GetComponent<ButtonBase>();
  if (!button) return zqDebug::LogError("cannot find buttonsprite component");
  if (normal.size() != hover.size() || down.size() != hover.size() ||
      disable.size() != hover.size())
    zqDebug::LogError("illegal sprite size.");
  // Applies a state chosen before the button was found, which SetState had only stored.
  SetState(state);
}

void ButtonToggle::SetState(int wanted) {
  // The hover set gives the range: three sprites allow 0 to 2. Another set that is shorter yields
  // no sprite, and that look keeps what is drawn.
  if (wanted < 0 || wanted >= std::ssize(hover)) return;
  state = wanted;
  if (!button) return;
  auto sprite = [&](const std::vector<Ref<Sprite>>& set) {
    return state < std::ssize(set) ? set[state] : nullptr;
  };
  button->hover = sprite(hover);
  button->normal = sprite(normal);
  button->down = sprite(down);
  button->disable = sprite(disable);
  button->Refresh();
  if (useStateToSendMessageValue) button->sendMessageValue = std::to_string(state);
}

void ButtonAnimation::Init() {
  playAnimator = GetComponent<Animator>();
  if (!playAnimator) zqDebug::LogError("Animator null point exception");
}

void ButtonAnimation::SetButtonState(ButtonBase::BUTTON_STATE look) {
  // Looked up at each look, since a message may come before anything else has called Init.
  Init();
  const std::array clips{normal, down, hover, disable};  // designs have these two crossed
  if (auto index = static_cast<size_t>(look); index < clips.size()) SetAnimation(clips[index]);
}

void ButtonAnimation::SetAnimation(Ref<AnimationClip> clip) {
  if (!clip || !playAnimator) return;
  zqDebug::Log(clip->name);
  // Played by the clip's name, so the animator needs a state of that name.
  playAnimator->Play(clip->name);
}

}  // namespace client::legacy
