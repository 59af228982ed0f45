#pragma once
#include "engine/animation/tween.h"

namespace client {

// A panel that slides in from one side by its own size, and out again.
class ShowHideScript : public Component {
  COMPONENT(ShowHideScript, Component)
 public:
  enum class ShowType : int {
    Type_RightToLeft,
    Type_LeftToRight,
    Type_BottomToTop,
    Type_TopToBottom
  };

  float originPosX = 0, originPosY = 0;  // where it rests
  ShowType showType = ShowType::Type_RightToLeft;
  float showTime = 0.15f;
  Ease showMotion = Ease::InSine;
  bool OffObj = true;  // hidden, its object is inactive
  bool isShowing = false;

  virtual void Show();
  virtual void Hide();

 protected:
  virtual Routine HideObj();
  void OnCreated() override;
  virtual Vec3 ShownPlace() const { return RestingPlace(); }
  Tween Slide(Vec3 from, Vec3 to);

 private:
  Vec3 RestingPlace() const { return {originPosX, originPosY, 0}; }
  Vec3 HiddenPlace() const;

  Tween slide_;
};
ENUM_NAMES(ShowHideScript::ShowType, Type_RightToLeft, Type_LeftToRight, Type_BottomToTop,
           Type_TopToBottom)

}  // namespace client
