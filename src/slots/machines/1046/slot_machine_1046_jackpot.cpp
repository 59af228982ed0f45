// The jackpot reel beside the main reels, and the presentation of its wins.
#include "engine/ui/renderer.h"
#include "slots/framework/reels/effects/reel_effect.h"
#include "slots/framework/reels/strips/reel_strip_helper.h"
#include "slots/machines/1046/slot_machine_1046.h"
#include "slots/machines/common/common.h"

namespace slots::s1046 {

// Setup reads jackpotReel and the HUD at once, so both groups and the HUD have to be in place
// before this call.
void SlotMachine1046::SetupJackpotReel() {
  jackpotReelGroup->PrecedingReelGroup = reelGroup;
  jackpotReel = jackpotReelGroup->GetReel(0);
  // The order is taken from the left indicator before a spin changes it, and SetIndicatorOrder
  // later gives it to both sides.
  jackpotIndicatorDefaultOrder_ = jackpotIndicatorL->sortingOrder;
  benefitJackpotHUD->onValueChanged.Add(this, &SlotMachine1046::OnBenefitJackpotValueChanged);
  // The last main reel has index ReelColumn - 1, so with 5 columns it is reel 4. Its slowdown is
  // the cue for the jackpot effect.
  reelGroup->GetReel(Info->ReelColumn - 1)
      ->OnStateStart.Add(this, &SlotMachine1046::OnLastReelStateStart);
  jackpotReel->OnStateStart.Add(this, &SlotMachine1046::OnJackpotReelStateStart);
  // Comes after jackpotReel is set, because it walks through the symbols of that reel.
  InitJackpotSymbols();
}

// --- spinning

void SlotMachine1046::SpinStartJackpotReel() {
  jackpotTitle->SetInteger(ANIM_STATE_JACKPOT_TITLE, ANIM_STATE_JACKPOT_TITLE_IDLE);
  // Clears the Etc1 or Hit look that a jackpot of the spin before may have left on the middle
  // symbol.
  jackpotReel->SetVisualAllMainSymbols(SymbolVisualType::Idle);
  jackpotReelGroup->StartSpin();
}

// Without its symbols in the answer, the reel stops at the start of its strip.
void SlotMachine1046::SpinStopJackpotReel() {
  ReelStopInfo stop;
  Extras extras = SpinExtras(*Info);
  // The bound is one past the last symbol. Were the index 4 and the count 3, it would be 7, which
  // covers entries 4 to 6 before Range reads them.
  if (extras.Require(EXTRA_JACKPOT_SYMBOL_INDEX + EXTRA_JACKPOT_SYMBOL_COUNT)) {
    std::vector<std::string> column;
    for (int64_t id : extras.Range(EXTRA_JACKPOT_SYMBOL_INDEX, EXTRA_JACKPOT_SYMBOL_COUNT))
      column.push_back(std::to_string(id));
    stop = CreateReelStopInfo(jackpotReel->reelStrip, column, 0, 0);
  }
  // The rate is set before StopSpin so that it already holds for the stop that begins there.
  jackpotReel->SetTimeSpeedRate(isForceStop_ ? forceStopReelTimeRate : defaultReelTimeRate);
  jackpotReelGroup->StopSpin({stop});
}

// Waits in two stages. The first ends when the reel leaves Spin and Slowdown, so that the shake
// falls on the landing, and the second ends when the group has come to rest.
Routine SlotMachine1046::WaitForStopOfJackpotReel() {
  co_await While([this] {
    return jackpotReel->CurrentState == ReelState::Spin ||
           jackpotReel->CurrentState == ReelState::Slowdown;
  });
  // Relies on isJackpotWin still being set here. HitBrelixJackpotState clears it later.
  if (isJackpotWin) Shake("jackpot_hit");
  StopJackpotReelEffect();
  co_await While([this] { return jackpotReelGroup->IsBusy(); });
}

// Builds suspense while the jackpot reel is still turning. A forced stop leaves it out, since the
// player asked for a quick end.
void SlotMachine1046::OnLastReelStateStart(ReelState state) {
  if (state == ReelState::Slowdown && isJackpotWin && !isForceStop_) PlayJackpotReelEffect();
}

void SlotMachine1046::PlayJackpotReelEffect() {
  Shake("jackpot_reel_effect_1", false);
  Shake("jackpot_reel_effect_2", false);
  jackpotReelEffect->ShowWithDuration(0, 0, jackpotReelEffect->GetPreset(0).duration);
  jackpotTitle->SetInteger(ANIM_STATE_JACKPOT_TITLE, ANIM_STATE_JACKPOT_TITLE_SPIN);
}

// Runs at each stop, with or without a win, so no extra delay is carried into the next spin.
void SlotMachine1046::StopJackpotReelEffect() {
  jackpotReelEffect->HideAll();
  jackpotReelGroup->SetExtraStopDelayTime(0, 0);
}

void SlotMachine1046::OnJackpotReelStateStart(ReelState state) {
  if (state == ReelState::Spin) SetIndicatorOrder(jackpotIndicatorSpinOrder);
  // Past this line the reel is landing on a jackpot. In other cases the indicators keep the order
  // they have.
  if (state != ReelState::Bounce || !isJackpotWin) return;
  jackpotReel->GetMainSymbol(kJackpotRow)->SetVisual(SymbolVisualType::Etc1);
  Play(jackpotAppearedSFX);
  SetIndicatorOrder(jackpotIndicatorDefaultOrder_);
}

void SlotMachine1046::SetIndicatorOrder(int order) const {
  jackpotIndicatorL->sortingOrder = jackpotIndicatorR->sortingOrder = order;
}

// --- the locked look of the jackpots that the bet does not reach

void SlotMachine1046::InitJackpotSymbols() {
  // The place of an id in kJackpotIDs is its grade, which is also the index the HUD uses.
  for (int grade = 0; std::string_view id : kJackpotIDs)
    SetJackpotSymbolActive(id, benefitJackpotHUD->IsOn(grade++));
}

// Locking works by substitution: while a jackpot is locked, a request for variant 0 of Idle is
// answered with variant 1. Callers can go on asking for the plain idle look.
void SlotMachine1046::SetJackpotSymbolActive(std::string_view id, bool on) {
  constexpr SymbolVisualInfo kIdle{SymbolVisualType::Idle, 0}, kLocked{SymbolVisualType::Idle, 1};
  on ? Symbol::RemoveSubstituteVisualAtGlobal(id, kIdle)
     : Symbol::AddSubstituteVisualAtGlobal(id, kIdle, kLocked);
  // Symbols already on the reel are asked for the idle look again, so that they pick up the
  // substitution just changed.
  for (const Ref<Symbol>& symbol : jackpotReel->symbols)
    if (symbol->id == id) symbol->SetVisual(kIdle);
}

void SlotMachine1046::OnBenefitJackpotValueChanged(int index, bool isOn, bool isFirstUpdate) {
  if (index < 0 || index >= std::ssize(kJackpotIDs)) return;
  SetJackpotSymbolActive(kJackpotIDs[index], isOn);
  // The first update only reports the state at the start, so it stays silent.
  if (isOn && !isFirstUpdate) Play(jackpotOnSFX);
}

// --- the win

Routine SlotMachine1046::HitBrelixJackpotState() {
  // Cleared first, so that the reel listeners don't treat the next spin as a jackpot.
  isJackpotWin = false;
  const SpinResult& result = Info->SpinResult;
  int grade = result.JackpotGrade;
  int64_t winCoins = result.WinCoinsJackpot;
  // Leaves out the wins that are presented after this state. With a total of 1000, of which 200
  // come from the hit and 300 from the feature, the count here ends at 500.
  int64_t totalWinCoins = Info->TotalWinCoins - result.WinCoinsHit - result.WinCoinsFeature;
  co_await WaitForSeconds(jackpotDelayTime);
  jackpotTitle->SetInteger(ANIM_STATE_JACKPOT_TITLE, ANIM_STATE_JACKPOT_TITLE_HIT);
  jackpotReel->GetMainSymbol(kJackpotRow)->SetVisual(SymbolVisualType::Hit);
  co_await WaitForSeconds(jackpotHitDelayTime);

  // Emptied first, so that a disabled player doesn't pass the sound of an earlier win to the
  // popup.
  winSoundInfo.reset();
  if (winSoundPlayer && winSoundPlayer->IsEnabled())
    winSoundInfo = winSoundPlayer->GetJackpotInfo(grade);
  PopupObject<JackpotPopup1046> popup =
      OpenOwnPopup<JackpotPopup1046>(*this, POPUP_JACKPOT_1046)
          .OnInitialize(&JackpotPopup1046::Initialize, grade, winCoins, IsAutoClose(),
                        GetShareAction(), useVibrate, winSoundInfo)
          .SetBackgroundAlpha(jackpotPopupAlpha);
  // Gives the popup a frame to appear before its text duration is read. If there is none, the
  // duration is 0.
  co_await NextFrame();
  float duration = popup.GetPopup() ? popup.GetPopup()->TextDuration : 0;
  CountWins(winCoins, totalWinCoins, duration, WinGrade::None);
  co_await popup.WaitForClose();

  DispatchJackpotClosed(winCoins, grade);
  // Repeats the count with no duration, so that the final amounts stand even if the popup closed
  // before the first count ended.
  CountWins(winCoins, totalWinCoins, 0, WinGrade::None);
  skipResult = false;
  // A win on the main reels is still to be shown, so it gets its own state before the spin ends.
  NextState(result.WinGrade > WinGrade::None ? std::string(SlotMachineState::HIT)
                                             : GetStateBeforeEnd());
}

}  // namespace slots::s1046
