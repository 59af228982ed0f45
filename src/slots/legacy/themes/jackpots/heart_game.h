// The jackpot game of Do Ruvar ez Eziv. While the player holds a heart, a gauge rises past the four
// jackpots. It overshoots the one that is won, unless that is the highest, and falls back.
#pragma once
#include "engine/animation/animator.h"
#include "engine/ui/describable.h"
#include "engine/ui/slider.h"
#include "slots/legacy/components/buttons/machine_buttons.h"
#include "slots/legacy/themes/jackpots/jackpot_game.h"

namespace client::legacy {

class CasinoString;
class SlotMachineDoRuvarezEzivJackpotGameManager;

class SlotMachineJackpotHeartButton : public SlotMachineLongPressButton {
  COMPONENT(SlotMachineJackpotHeartButton, SlotMachineLongPressButton)
 public:
  float buttonPressAutoTime = 1.5f;  // held for so long, the press is locked
  bool IsPress = false;
  bool IsAutoPress = false;  // locked: letting go changes nothing

  void OnInit(Ref<SlotMachineDoRuvarezEzivJackpotGameManager> game);
  void OnPressJackpotButton();
  void OnAutoPressJackpotButton();
  void OnResetJackpotButton();
  void SetLook(std::string_view parameter, bool value);
  void OnPointerUp(PointerEvent& event) override;

 protected:
  void OnStarted() override;

 private:
  Ref<SlotMachineDoRuvarezEzivJackpotGameManager> slotMachineJackpotGameManager;
  RoutineHandle holding_;
};

class SlotMachineDoRuvarezEzivJackpotGameManager : public SlotMachineJackpotGameManager,
                                                   public Describable {
  COMPONENT(SlotMachineDoRuvarezEzivJackpotGameManager, SlotMachineJackpotGameManager)
 public:
  enum JACKPOT_TYPE { GRAND = 1, MAJOR, MINOR, MINI };

  float delayResultJackpot = 2;  // from the result panel to the count-up
  // How far the gauge falls back from each.
  float minorDownValue = 5, majorDownValue = 10, grandDownValue = 15;

  void OnJackpotStartCoverIn() override;
  void OnJackpotStartCoverOut() override;
  void OnJackpotEndCoverIn() override { OnStopJacktopBGM(); }
  void OnJackpotEndCoverOut() override;
  void OnGameStart() override;
  void OnGameInit() override;
  void OnGameEnd() override;
  Routine OnGameResult() override;
  Routine OnGameRestore() override;

  void OnGamePress();
  void OnGameReset();  // the heart was let go too early
  // --- for the gauge's clip: it has come to a tier's mark, and it has passed it
  void OnGameNext(int tier);
  void OnGameWin(int tier);
  void Describe(Description& out) override;

 protected:
  void OnStarted() override;

 private:
  Routine OnFail(int tier);
  void MoveTo(float x);

  Ref<SlotMachineJackpotHeartButton> heartButton;
  Ref<Animator> JackpotGaugeAnimator, JackpotGameAnimator;
  Ref<AudioSource> JackpotGaugeUp, JackpotGaugeDown;
  std::vector<Ref<CasinoString>> jackpots;  // from GRAND down
  Ref<Slider> slider, trickSlider;          // the second draws the fall
  Ref<SceneObject> gaugeGlow;
  int winJackpot = 0;
};

}  // namespace client::legacy
