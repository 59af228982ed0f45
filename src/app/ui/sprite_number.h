#pragma once
#include "engine/animation/tween.h"
#include "engine/ui/ui_behaviour.h"

namespace client {

// A number made of pictures. One that has more digits than there are places shows its lowest.
class UISpriteNumber : public UIBehaviour {
  COMPONENT(UISpriteNumber, UIBehaviour)
 public:
  std::vector<Ref<Image>> imageTarget;        // the places, the ones first
  std::vector<Ref<SceneObject>> objectComma;  // behind thousands, millions, ...
  std::vector<Ref<Sprite>> spriteNumber;      // by digit
  int number = 0;

  void SetNumber(int value);  // without its sign
  int GetNumber() const { return number; }
  void SetNumberColorTint(float r, float g, float b, float a);
  void SetNumberImage(int slot, int digit);  // no such digit: an empty place

 private:
  std::vector<Ref<Image>> images;  // all below, once they have been tinted
};

namespace TweenUISpriteNumber {
// Counts from the number that is shown. Ends with the widget's other tweens.
Tween TweenNumber(Ref<UISpriteNumber> widget, int endValue, float duration);
}  // namespace TweenUISpriteNumber

}  // namespace client
