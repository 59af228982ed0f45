/*
 * Slides a panel between its resting place and a spot one panel size away. Show and Hide both run
 * through Slide, which owns the single running tween.
 */
#include "tables/base/show_hide_script.h"

namespace client {

FIELDS(ShowHideScript, showType, showTime, showMotion, OffObj)
METHODS(ShowHideScript, Show, Hide)

void ShowHideScript::OnCreated() {
  originPosX = object->LocalPosition().x;
  originPosY = object->LocalPosition().y;
}

void ShowHideScript::Show() {
  // With OffObj an active object is already on show, and its slide must not start over.
  if (OffObj && object->IsActiveSelf()) return;
  isShowing = true;
  object->SetActive(true);
  Slide(HiddenPlace(), ShownPlace());
}

void ShowHideScript::Hide() {
  isShowing = false;
  if (object->IsActive()) StartRoutine(HideObj());
}

Routine ShowHideScript::HideObj() {
  co_await Slide(ShownPlace(), HiddenPlace());
  if (OffObj) object->SetActive(false);
}

Vec3 ShowHideScript::HiddenPlace() const {
  // A panel 300 wide that rests at x 100 starts from 400 for Type_RightToLeft, and from -200 for
  // Type_LeftToRight.
  Vec2 size = object->Size();
  switch (showType) {
    case ShowType::Type_RightToLeft: return RestingPlace() + Vec3{size.x, 0, 0};
    case ShowType::Type_LeftToRight: return RestingPlace() - Vec3{size.x, 0, 0};
    case ShowType::Type_BottomToTop: return RestingPlace() - Vec3{0, size.y, 0};
    case ShowType::Type_TopToBottom: return RestingPlace() + Vec3{0, size.y, 0};
  }
  return RestingPlace();
}

Tween ShowHideScript::Slide(Vec3 from, Vec3 to) {
  // Otherwise a Hide during Show would leave two tweens moving one object.
  slide_.Kill();
  object->SetLocalPosition(from);
  return slide_ = Tween::LocalMove(object, to, showTime).SetEase(showMotion);
}

}  // namespace client
