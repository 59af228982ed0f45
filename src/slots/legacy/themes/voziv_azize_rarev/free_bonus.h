#pragma once
#include "engine/content/assets.h"
#include "engine/ui/describable.h"
#include "slots/legacy/hub/bonus_controller.h"

namespace client::zq {
class zqLudraText;
}

namespace client::legacy {

class ButtonBase;
class SlotGameController;

// The pick that ends each series of free games. The picked button shows the multiplier that the
// server has awarded, which is the first of the list, and the others show the rest.
class VozivAzizeRarevFreeBonus : public Component, public Describable {
  COMPONENT(VozivAzizeRarevFreeBonus, Component)
 public:
  Ref<SceneObject> freeBonus;                  // the view; its sound plays until the pick
  Ref<SceneObject> buttonParent, scoreParent;  // a child for each button, and each multiplier
  std::vector<Ref<Sprite>> buttonSprites, buttonEffectSprites, buttonDisableSprites;  // by button
  Color selectScoreTopColor, selectScoreBottomColor;
  Color nonSelectScoreTopColor, nonSelectScoreBottomColor;

  Routine StartFreeResultBonusGame(SlotBonusGameInfo info);
  void OnSTOCallback();
  Routine ButtonTouch(std::string value);  // the button's index
  Routine EndFreeResultBonusGame();
  void ButtonsDisable(bool disabled);
  void Describe(Description& out) override;

 protected:
  void OnStarted() override;

 private:
  void ResetButtons();
  Routine ButtonEffect(float delay);
  void ShowScores(size_t picked);
  void MultipleTouch();

  Ref<SlotGameController> slotGameController;  // none: the pick is only shown
  Ref<SceneObject> sender;
  std::vector<Ref<ButtonBase>> buttons;
  std::vector<Ref<zqLudraText>> scores;
  int64_t totalScore = 0;  // what the multiplier adds
  bool isSelect = false;
  RoutineHandle blinking_;
};

}  // namespace client::legacy
