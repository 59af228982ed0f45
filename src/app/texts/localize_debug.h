#pragma once
#include "app/popups/popup_base.h"

namespace client {

// For developers: goes through the translated texts of the screen and shows where each is. E looks
// for them anew, D shows their keys, F their translations.
class LocalizeDebug : public PopupBase {
  COMPONENT(LocalizeDebug, PopupBase)
 public:
  std::vector<Ref<Localizer>> components;  // those that were found
  Ref<Dropdown> ddKey;
  Ref<Text> value;
  Ref<Button> btnLeft, btnRight;
  Ref<SceneObject> planCard;   // moves out of the way
  Ref<SceneObject> indicator;  // lies over the chosen text
  Ref<Text> pos;               // its path

  void OnClickLeft() { Move(-1); }
  void OnClickRight() { Move(1); }
  void OnClickCopyValue();
  void OnClickCopyPos();

 protected:
  void OnStarted() override;
  void OnFrame() override;

 private:
  void Collect();
  void Move(int step);
  void Show();
  Ref<Localizer> Selected() const;
};

}  // namespace client
