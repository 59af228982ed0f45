/*
 * Shows emoticons in a seat's bubble and moves the widgets that are dragged or thrown. During a
 * drag the owner's callbacks find the target and mark it; on release the target gets the emoticon
 * type and the widget returns to its starting place. A throw locks dragging, flies the widget to
 * its end point, lets the animation finish and destroys the object.
 */
#include "tables/base/emoticons.h"

#include "app/screen.h"

namespace client {

FIELDS(EmoticonItem, emoticon)
FIELDS(Emoticons, items)
FIELDS(EmoticonWidget, originTrans, emoticonAni, dragLock, emoticonType, startPos)

void Emoticons::OnCreated() {
  if (items.empty()) items = object->GetComponentsInChildren<EmoticonItem>(true);
}

void Emoticons::Show(EMOTICON emoticonType) {
  Hide();
  // Stops at the first item of that kind, so at most one is shown; a kind without an item leaves
  // the bubble empty.
  for (const Ref<EmoticonItem>& item : items)
    if (item->emoticon == emoticonType) return item->object->SetActive(true);
}

void Emoticons::Hide() {
  for (const Ref<EmoticonItem>& item : items) SetShown(item, false);
}

// ------------------------------------------------------------------------------------------------

void EmoticonWidget::OnCreated() {
  // Holds the animation still until MoveEmoticon sets the speed to 1.
  if (emoticonAni) emoticonAni->speed = 0;
  originPos = object->Position();
}

void EmoticonWidget::ResetPosition() {
  object->SetPosition(originTrans->Position());
  object->SetLocalScale({1, 1, 1});
}

void EmoticonWidget::OnBeginDrag(PointerEvent&) {
  if (!dragLock) object->SetLocalScale({1.2f, 1.2f, 0});
}

void EmoticonWidget::OnDrag(PointerEvent& touch) {
  if (dragLock) return;
  object->SetPosition({touch.position.x, touch.position.y, 0});
  if (!targettingAction) return;
  Ref<SceneObject> target = getTargetFunc ? getTargetFunc(object) : nullptr;
  // Called on every move, also without a target, so that the owner can take back an earlier mark.
  targettingAction(static_cast<bool>(target), target);
}

void EmoticonWidget::OnEndDrag(PointerEvent&) {
  if (dragLock || !getTargetFunc) return;
  Ref<SceneObject> target = getTargetFunc(object);
  DebugLog::KELog("dragTarget : " + (target ? target->name : std::string()));
  if (target && endAction) endAction(target, emoticonType);
  object->SetPosition(originPos);
  // Clears the mark on the target, whether or not the drop hit one.
  if (targettingAction) targettingAction(false, nullptr);
  object->SetLocalScale({1, 1, 1});
}

Routine EmoticonWidget::MoveEmoticon(Vec3 start, Vec3 end) {
  DebugLog::KELog("throw!!");
  // Stays set to the end, because the object is destroyed after the flight and must not be dragged
  // meanwhile.
  dragLock = true;
  if (emoticonAni) {
    emoticonAni->speed = 1;
    emoticonAni->Rebind();
  }
  object->SetPosition(start);
  co_await EndOfFrame();
  co_await Tween::Move(object, end, 0.5).SetEase(Ease::InOutCubic);
  if (emoticonAni)
    co_await WaitForEnd(emoticonAni);
  else
    co_await Seconds(2);
  object->Destroy();
}

}  // namespace client
