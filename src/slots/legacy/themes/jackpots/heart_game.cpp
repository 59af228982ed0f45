/*
 * Runs a hold-to-fill jackpot reveal whose outcome is known before it starts. Pressing the heart
 * leads to OnGamePress, which sets the gauge's clip going; the clip reports back through
 * OnGameNext and OnGameWin with a tier number, where a lower number is a higher prize. Both ways
 * of ending, the fall in OnFail and the win of GRAND, meet in OnGameResult, which shows the panel
 * and moves the state machine on. OnGameInit must come first, as it reads the won tier that the
 * gauge is compared with.
 */
#include "slots/legacy/themes/jackpots/heart_game.h"

#include "engine/content/word_table.h"
#include "engine/ui/description.h"
#include "slots/legacy/bonus/bonus_game.h"
#include "slots/legacy/components/buttons/button_state.h"
#include "slots/legacy/components/features/jackpot.h"
#include "slots/legacy/design/casino_string.h"
#include "slots/legacy/host/restore_record.h"
#include "slots/legacy/hub/hub.h"
#include "slots/legacy/states/states.h"
#include "slots/legacy/themes/design_lookup.h"

namespace client::legacy {

FIELDS(SlotMachineJackpotHeartButton, buttonPressAutoTime)
FIELDS(SlotMachineDoRuvarezEzivJackpotGameManager, delayResultJackpot, minorDownValue,
       majorDownValue, grandDownValue)
METHODS(SlotMachineDoRuvarezEzivJackpotGameManager, OnGamePress, OnGameNext, OnGameWin)

namespace {

using HeartButton = SlotMachineJackpotHeartButton;
using HeartGame = SlotMachineDoRuvarezEzivJackpotGameManager;

void SaveHeartPressed() {
  if (RestoreLevel::CurrentLevel() != RestoreLevel::Level::None)
    Hub().OnSendRestoreData(SavedStep::kJackpotGame);
}

}  // namespace

// --- the heart

void HeartButton::OnStarted() {
  // With no threshold in the base button, the length of the hold is timed by holding_ instead.
  durationThreshold = 0;
  onLongPress.Add(this, &HeartButton::OnPressJackpotButton);
}

void HeartButton::OnInit(Ref<HeartGame> game) {
  slotMachineJackpotGameManager = game;
  IsAutoPress = false;
}

void HeartButton::SetLook(std::string_view parameter, bool value) {
  GetComponent<Animator>()->SetBool(parameter, value);
}

void HeartButton::OnPressJackpotButton() {
  if (IsAutoPress) return;
  GetComponent<AudioSource>()->Play();
  IsPress = true;
  slotMachineJackpotGameManager->OnGamePress();
  holding_.Stop();
  // Once this fires, the press is locked and saved. Before that, letting go stops the timer and
  // takes the gauge back.
  holding_ = After(buttonPressAutoTime, [this] {
    OnAutoPressJackpotButton();
    SaveHeartPressed();
  });
}

void HeartButton::OnPointerUp(PointerEvent& event) {
  Base::OnPointerUp(event);
  // The exchange makes a release count once, and ignores one that had no press before it.
  if (IsAutoPress || !std::exchange(IsPress, false)) return;
  holding_.Stop();
  slotMachineJackpotGameManager->OnGameReset();
}

void HeartButton::OnAutoPressJackpotButton() {
  IsPress = IsAutoPress = true;
  SetLook("Normal", false);
  SetLook("Disabled", true);
  SetLook("NoClick", true);
}

void HeartButton::OnResetJackpotButton() {
  // A timer left running would lock the heart again after the reset.
  holding_.Stop();
  IsPress = IsAutoPress = false;
  SetLook("Normal", true);
  for (const char* look : {"Highlighted", "Pressed", "Disabled", "NoClick"}) SetLook(look, false);
}

// --- the game

void HeartGame::OnStarted() {
  using namespace Design;
  Base::OnStarted();
  heartButton = Add<HeartButton>(At("UI_Button_heart_normal"));
  heartButton->OnInit(this);
  JackpotGameAnimator = GetComponent<Animator>();
  Ref<SceneObject> gauge = At(object, "JackpotStart");
  JackpotGaugeAnimator = Part<Animator>(gauge);
  JackpotGaugeUp = Part<AudioSource>(At(gauge, "Jackpot_Up"));
  JackpotGaugeDown = Part<AudioSource>(At(gauge, "Jackpot_Down"));
  slider = Part<Slider>(At(gauge, "Slider"));
  trickSlider = Part<Slider>(At(gauge, "TrickSlider"));
  gaugeGlow = At(gauge, "Gauge glow");
  // The order matters: index 0 must be GRAND, because OnGameInit and Describe match the texts to
  // tiers by position.
  jackpots = At("JackpotGameScore")->GetComponentsInChildren<CasinoString>();
}

void HeartGame::OnJackpotStartCoverIn() {
  SlotMachineGameButtonState& buttons = *FindInScene<SlotMachineGameButtonState>();
  buttons.AutoSpinButtonInOuttro(false);
  buttons.OnSpinButtonEnable(false);
  OnStopMainBgm();
}

void HeartGame::OnJackpotStartCoverOut() {
  OnStartJacktopBGM();
  // Auto spin may have been ended while the cover came in; then it won't press the heart.
  if (heartButton->IsAutoPress && !Hub().button->IsAutoSpin()) heartButton->OnResetJackpotButton();
  Hub().interfaceManager->OnSTOEventStart();
}

void HeartGame::OnJackpotEndCoverOut() {
  FindInScene<SlotMachineGameButtonState>()->AutoSpinButtonInOuttro(true);
  OnStartMainBgm();
}

void HeartGame::MoveTo(float x) { object->SetLocalPosition({x, 0, object->LocalPosition().z}); }

void HeartGame::OnGameStart() {
  OnGameInit();
  if (Hub().button->IsAutoSpin()) heartButton->OnAutoPressJackpotButton();
}

void HeartGame::OnGameInit() {
  // OnGameNext leaves the speed at 0 when the gauge stops short, so a new game has to set it back.
  JackpotGaugeAnimator->speed = 1;
  slider->object->SetActive(true);
  gaugeGlow->SetActive(true);
  trickSlider->SetValue(0);
  MoveTo(0);
  // The first value is the won tier, the others are prizes in bets from GRAND down: 3, 500, 100
  // means that MINOR is won and GRAND shows 500 bets. An empty list throws at at(0).
  const std::vector<double>& values = Hub().Model().winJackpot;
  winJackpot = static_cast<int>(values.at(0));
  for (size_t i = 0; i < jackpots.size() && i + 1 < values.size(); ++i)
    jackpots[i]->SetNumValue(values[i + 1] * static_cast<double>(Hub().money->BetMoney()));
  Hub().interfaceManager->OnSTOEventCallback({.target = object, .methodName = "OnGamePress"});
}

void HeartGame::OnGamePress() {
  JackpotGaugeAnimator->SetBool("jackpot_start", true);
  BonusGame::StopCountdown();
  // Under auto spin the heart is locked without its timer, so the press is saved here.
  if (Hub().button->IsAutoSpin()) SaveHeartPressed();
}

void HeartGame::OnGameReset() {
  JackpotGaugeAnimator->SetBool("jackpot_start", false);
  heartButton->SetLook("NoClick", false);
  Hub().interfaceManager->OnSTOEventStart();
}

// Tiers count down as the gauge rises. If MINOR (3) is won, marks 4 and 3 let it pass; at mark 2
// the test fails, the clip is frozen there and the fall begins.
void HeartGame::OnGameNext(int tier) {
  if (tier >= winJackpot) return;
  JackpotGaugeAnimator->speed = 0;
  StartRoutine(OnFail(tier));
}

void HeartGame::OnGameWin(int tier) {
  JackpotGameAnimator->SetInteger("jackpot_win", tier);
  // Nothing lies above GRAND to stop the gauge, so the result starts here; for lower tiers OnFail
  // starts it.
  if (tier == GRAND) StartRoutine(OnGameResult());
}

Routine HeartGame::OnFail(int tier) {
  constexpr float kFallSeconds = 0.5f;
  gaugeGlow->SetActive(false);
  slider->object->SetActive(false);
  const float from = slider->Value();
  const std::array falls{grandDownValue, majorDownValue, minorDownValue};
  // The drop belongs to the mark where the gauge stopped, not to the won tier: stopped at MAJOR
  // with the default values, a gauge at 70 falls to 60. Any other tier empties it.
  const float to = tier >= GRAND && tier <= MINOR ? from - falls[tier - GRAND] : 0;
  JackpotGaugeDown->Play();
  JackpotGaugeUp->Stop();
  for (float time = 0; time < kFallSeconds; co_await NextFrame()) {
    time += Clock::Delta();
    // The clamp makes the last pass land exactly on the target, however long the frame was.
    trickSlider->SetValue(Lerp(from, to, Clamp01(time / kFallSeconds)));
  }
  co_await OnGameResult();
}

Routine HeartGame::OnGameResult() {
  OnStopJacktopBGM();
  Ref<SlotMachineJackpotResult> panel = FindInScene<SlotMachineJackpotResult>();
  // The panel runs its own routine beside this one, so the delay counts from when the panel
  // starts, not from when it is done.
  panel->StartRoutine(panel->OnShowResult());
  co_await Seconds(delayResultJackpot);
  // A restored game can be over before the flow has come to it.
  co_await While([] { return Hub().stateMachine->IsIn<SlotMachineStateGameRestore>(); });
  Hub().stateMachine->GoNext();
}

void HeartGame::OnGameEnd() {
  JackpotGaugeAnimator->SetBool("jackpot_start", false);
  JackpotGaugeAnimator->SetInteger("restore", 0);
  JackpotGameAnimator->SetInteger("jackpot_win", 0);
  heartButton->OnResetJackpotButton();
  MoveTo(2000);
}

Routine HeartGame::OnGameRestore() {
  OnGameInit();
  OnJackpotStartCoverIn();
  heartButton->OnAutoPressJackpotButton();
  JackpotGaugeAnimator->SetInteger("restore", winJackpot);
  JackpotGameAnimator->SetInteger("jackpot_win", winJackpot);
  co_await Seconds(1);
  // Started, not awaited: OnGameResult waits for the restore state to end, and a restore state
  // that awaited it through this routine would never get there.
  StartRoutine(OnGameResult());
}

void HeartGame::Describe(Description& out) {
  static constexpr std::array<std::string_view, 4> kTiers{"Grand", "Major", "Minor", "Mini"};
  out.HideChildren();
  if (!Hub().IsJackpotGame) return;
  const int64_t reached = JackpotGameAnimator->GetInteger("jackpot_win");
  // Index 0 stands for tier 1, hence the offset. Before the gauge has passed a mark, jackpot_win
  // is 0 and no line gets the arrow.
  for (int i = 0; i < std::min(std::ssize(jackpots), std::ssize(kTiers)); ++i)
    out.Line(Say(i + GRAND == reached ? "{0} {1} <- gauge" : "{0} {1}", Say(std::string(kTiers[i])),
                 jackpots[i]->Text()));
  out.Action(
      "Hold the heart", [heart = heartButton] { heart->OnPressJackpotButton(); },
      !heartButton->IsPress);
}

}  // namespace client::legacy
