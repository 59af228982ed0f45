#pragma once
// What is around the spin control.
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"

namespace client::legacy {

class SlotGameButtonState;

// The controls that are switched on and off together. A design may lack any of them.
class SlotGameBottomUICanvasButtons : public Component {
  COMPONENT(SlotGameBottomUICanvasButtons, Component)
 public:
  Ref<Button> home, shop, bet, help, maxBet;
  Ref<Image> rever;  // the lever of a classic machine

  void SetHomeButton(Ref<Button> button) { home = button; }
  void SetShopButton(Ref<Button> button) { shop = button; }
  void SetBetButton(Ref<Button> button) { bet = button; }
  void SetHelpButton(Ref<Button> button) { help = button; }
  void SetMaxBetButton(Ref<Button> button) { maxBet = button; }
  void SetReverButton(Ref<Image> image) { rever = image; }

  void EnableHomeButton() { Enable(home, true); }
  void EnableShopButton() { Enable(shop, true); }
  void EnableBetButton() { Enable(bet, true); }
  void EnableHelpButton() { Enable(help, true); }
  void EnableMaxBetButton() { Enable(maxBet, true); }
  void EnableRever() { EnableLever(true); }
  void AllEnableButton() { EnableAll(true); }

  void DisableHomeButton() { Enable(home, false); }
  void DisableShopButton() { Enable(shop, false); }
  void DisableBetButton() { Enable(bet, false); }
  void DisableHelpButton() { Enable(help, false); }
  void DisableMaxBetButton() { Enable(maxBet, false); }
  void DisableRever() { EnableLever(false); }
  void AllDisableButton() { EnableAll(false); }

  void EnableAll(bool enable);

 private:
  static void Enable(Ref<Button> button, bool enable);
  void EnableLever(bool enable);
};

// A control of an older bar, which shows a press by its sprites, colour and size.
class SlotBottomButton : public Component,
                         public PointerDownHandler,
                         public PointerUpHandler,
                         public PointerEnterHandler,
                         public PointerExitHandler {
  COMPONENT(SlotBottomButton, Component)
 public:
  enum class STATE { NOR, PRESS, ENTER };

  float DownScale = 1;  // counts above 1
  float DownScale_Duration = 0.1f, ReturnScale_Duration = 0.05f;
  std::vector<Ref<Image>> TargetImageList;
  std::vector<Ref<Sprite>> NorSpriteList, PressSpriteList, EnterSpriteList;  // by image
  Ref<Text> TargetText;
  Color NorColor, PressColor, EnterColor;  // hovering takes that of the press
  Event<> EventFuncction;                  // the click

  void OnPointerDown(PointerEvent&) override { Touch(STATE::PRESS); }
  void OnPointerEnter(PointerEvent&) override { Touch(STATE::ENTER); }
  void OnPointerUp(PointerEvent&) override;
  void OnPointerExit(PointerEvent&) override;
  void SetButtonState(STATE look);
  void SetButtonScale(float endScale, float seconds);

 private:
  void Touch(STATE look);

  bool isPressed_ = false;  // and the finger has not left since
};

// On the older spin control: a long touch opens the list of counts.
class SlotGameSpinButtonTab : public Component {
  COMPONENT(SlotGameSpinButtonTab, Component)
 public:
  void OnMouseTab();
};

// Makes the object "buttonBack", once a scene has brought it, leave to another scene.
class SlotExit : public Component {
  COMPONENT(SlotExit, Component)
 public:
  Ref<SlotGameButtonState> buttonState;
  std::string exitScene;

  void MainGUI_ExitButton();

 protected:
  void OnCreated() override;

 private:
  void OnSceneLoaded(const std::string&, bool);

  Ref<SceneObject> exitButtonObj;
};

// The testers' panel in the designs of the newer machines. It never shows.
class SlotMachineQAButton : public Component {
  COMPONENT(SlotMachineQAButton, Component)
 public:
  void OnLocalizeChange(std::string_view languageCode, bool on);

 protected:
  void OnCreated() override { object->SetActive(false); }
};

// The same in those of the older ones.
class SlotQAButton : public SlotMachineQAButton {
  COMPONENT(SlotQAButton, SlotMachineQAButton)
};

}  // namespace client::legacy
