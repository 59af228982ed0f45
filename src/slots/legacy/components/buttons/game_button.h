#pragma once
// The panels that turn touches into calls of the hub, and show the bet.
#include "engine/content/audio.h"
#include "engine/ui/button.h"
#include "slots/legacy/hub/common.h"

namespace client::zq {
class zqLudraText;
}

namespace client::legacy {

class ButtonAutoSpin;
class ButtonBase;
class ButtonBet;
class CasinoString;
class CasinoText;
class JackpotCounterEvent;
class SlotGameControllerButton;
class SlotGameJackpotText;
class SlotGameMoneyBase;
class SlotGameShareToastPopup;
class SlotMachineButtonAutoSpin;
class SlotMachineButtonBet;
class ZuzEdudEvent;

// What both generations do alike.
class SlotGameButtonCommon : public Component {
  COMPONENT(SlotGameButtonCommon, Component)
 public:
  Ref<SlotGameControllerButton> buttonController;
  Ref<SlotGameMoneyBase> money;
  Ref<SlotGameJackpotText> jackpotText;
  Ref<SlotGameShareToastPopup> slotGameShareToastPopup;
  Ref<Button> bigwinShare, bigwinExit;

  virtual void SkipButtonTouch() = 0;
  virtual void UpdateWinJackpot();
  void BigWinShareTouch() { BigWinExitTouch(); }
  void BigWinExitTouch();
  void EnableButtonBigWinShare(bool active);  // never for a guest
  void EnableButtonBigWinExit(bool active);
  bool IsAutoSpin() const;
};

class SlotMachineGameButton : public SlotGameButtonCommon {
  COMPONENT(SlotMachineGameButton, SlotGameButtonCommon)
 public:
  Ref<CasinoString> betPointText, betLineText;
  Ref<Selectable> buttonSpin;
  Ref<AudioSource> buttonSpinAudio;
  Ref<SlotMachineButtonBet> slotMachineButtonBet;
  Ref<SlotMachineButtonAutoSpin> slotMachineButtonAutoSpin;
  Ref<JackpotCounterEvent> vizurivOzeruJackpotEvent, dizoZizorerJackpotEvent;

  void SpinButtonTouch();
  void SpinButtonTab();  // a long press
  void SpinButtonTabClassic();
  void SpinButtonRever() { PressSpin(); }
  void AutoSpinButtonTouch();
  void SkipButtonTouch() override;
  void UpdateBetMoney();
  void UpdateWinJackpot() override;
  void SetTextLine();

 private:
  bool PressSpin();
};

// For the older machines. It sits beside the button controller, whose object gets the messages of
// the sprite buttons.
class SlotGameButton : public SlotGameButtonCommon {
  COMPONENT(SlotGameButton, SlotGameButtonCommon)
 public:
  Ref<CasinoText> betPointText;
  Ref<zqLudraText> betLineText;
  Ref<ButtonBet> buttonBet;
  Ref<ButtonAutoSpin> buttonAutoSpin;
  Ref<ButtonBase> buttonSpin, buttonAutoSpinStop;
  Ref<ZuzEdudEvent> zuzEdudEvent;

  void SpinButtonTouch();
  void SpinButtonTab();
  void AutoSpinButtonTouch();
  void SkipButtonTouch() override;
  void UpdateBetMoney();
  void SetTextLine();

 protected:
  void OnCreated() override;
};

}  // namespace client::legacy
