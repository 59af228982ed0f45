/*
 * Runs the machine's spins, respins and pot bonus from the numbers that the server sends as
 * extras. Each state method does its own part around the base state, and potType tells them which
 * bonus is in play. At spin start spinOrderList is built; stopping and the search for a pot's last
 * bead then use that same list. Stopping reels launch beads, whose arrival raises or saves the
 * pots. Totals are put into info1066 before the base class or a popup reads them.
 */
#include "slots/machines/1066/slot_machine_1066.h"

#include "engine/ui/description.h"
#include "slots/machines/1066/bears_1066.h"
#include "slots/machines/1066/displays_1066.h"
#include "slots/machines/common/common.h"

namespace slots::s1066 {

FIELDS(SlotMachine1066, bearRespin, moreBearRespin, hitZone, stickyBear, respinWinPanel,
       potBouneHUD, potControl, trailEffectRoot, purpleTrailEffect, greenTrailEffect,
       blueTrailEffect, waitTrailDealy, beforeTrailDelay, potHitDelay, showBearDPDelay,
       beforeShowWinCoin, winPanelAddYValue, bigDpCheckValue, upgradePotPercent)

int64_t SlotMachine1066::ExtraAt(int index) const { return SpinExtras(*Info).At(index); }
int SlotMachine1066::ExtraInt(int index) const { return SpinExtras(*Info).Int(index); }

std::vector<PotType> SlotMachine1066::GetPotTrailList() const {
  std::vector<PotType> beads;
  for (int reel = 0; reel < MAX_TRAIL_NUM; ++reel) beads.push_back(GetPotTrail(reel));
  return beads;
}

// --- set-up

void SlotMachine1066::PostInitialize(const EnterData& enterData) {
  respinWinPanel->object->SetParent(MachineUI->root);
  // Position and scale are local, so they are set after the panel has its new parent.
  respinWinPanel->object->SetLocalPosition({0, winPanelAddYValue, 0});
  respinWinPanel->object->SetLocalScale({1, 1, 1});
  respinWinPanel->SetActive(false);
  bearRespin->Init(this);
  moreBearRespin->Init(this);
  hitZone->Init(this);
  stickyBear->Init(this);
  // The pools must follow the order of kColours, because StartTrailEffect uses one index for both.
  for (size_t i = 0; auto effect : {purpleTrailEffect, greenTrailEffect, blueTrailEffect})
    trailPools_[i++] = {effect, trailEffectRoot, MAX_TRAIL_NUM};
  Base::PostInitialize(enterData);
}

void SlotMachine1066::SetupPopups() {
  Base::SetupPopups();
  CacheOwnPopup<PotBonusPopup1066>(*this, POPUP_POT_BONUS);
  CacheOwnPopup<RespinPopup1066>(*this, POPUP_RESPIN_START);
  CacheOwnPopup<JackpotPopup1066>(*this, POPUP_JACKPOT);
  CacheOwnPopup<ResultPopup1066>(*this, POPUP_RESULT);
}

// --- displays. The wins of respins go to their own panel.

void SlotMachine1066::DispatchWinCoins(int64_t coins, float duration, WinGrade grade,
                                       bool coinInit) {
  // The coins passed in are ignored during respins: the panel shows the server's total for the
  // respins so far.
  if (IsWithinRespins()) return respinWinPanel->SetCoin(GetBearRespinTotalWin(), duration);
  Base::DispatchWinCoins(coins, duration, grade, coinInit);
}

void SlotMachine1066::DispatchTotalWinCoins(int64_t coins, float duration) {
  if (!IsWithinRespins()) Base::DispatchTotalWinCoins(coins, duration);
}

void SlotMachine1066::DispatchChangeReelMode(ReelMode mode) {
  Base::DispatchChangeReelMode(mode);
  if (MachineUI) MachineUI->SwapNormalMode();
}

void SlotMachine1066::Describe(Description& out) {
  out.Line(
      Format("Pots: purple {0}, green {1}, blue {2}", purplePotStep, greenPotStep, bluePotStep));
  if (potType == NONE || !(Info->IsFreespin || Info->IsFreespinEnd)) return;
  out.Line(
      Format("Pot bonus, spin {0} of {1}:", Info->FreespinCurrentCount, Info->FreespinTotalCount));
  if (hitZone->hitZonePos >= 0) out.Add(Format("hit zone on cell {0}", hitZone->hitZonePos + 1));
  if (potType & GREEN_POT) out.Add("more bears");
  if (stickyBear->stickyBearPos >= 0)
    out.Add(Format("sticky bear on cell {0}", stickyBear->stickyBearPos + 1));
}

// --- a spin

Routine SlotMachine1066::EnterState() {
  reelGroup->OnStateEnd.Add(this, &SlotMachine1066::OnReelStateEnd);
  // Without extras the pot steps keep their current values, which start at 0.
  if (Info->GetExtrasCount() > 0) {
    if (Info->IsFreespin) {
      potType = GetCurrentPotMode();
      info1066->SetTotalWin(GetFreeSpinTotalWin());
      co_await SetPotModeRoutine(true);
    }
    if (Info->IsRespin) {
      Ref<BaseReel> reel = reelGroup->GetReel(KING_SYMBOL_REEL_INDEX);
      // The king stands alone on his reel: every other symbol there is replaced by the empty one.
      for (int i = 0; i < reel->AllSymbolsLength(); ++i)
        if (i != ALL_MAIN_SYMBOL_INDEX) reel->ChangeSymbol(i, EMPTY_SYMBOL_ID);
      respinWinPanel->SetActive(true);
      // With a duration of 0, a returning player gets the amount so far without a count.
      respinWinPanel->SetCoin(GetBearRespinTotalWin(), 0);
      co_await bearRespin->StickyKingBear();
    }
    TakePotSteps();
  }
  potControl->SetStep(PURPLE_POT, purplePotStep);
  potControl->SetStep(GREEN_POT, greenPotStep);
  potControl->SetStep(BLUE_POT, bluePotStep);
  co_await Base::EnterState();
}

Routine SlotMachine1066::SpinStartState() {
  isTrail_ = false;
  // The full order is restored on each spin, then the held reels are taken out. During respins
  // reel 4 keeps the king. A sticky position of 5 also means reel 4, and erasing it twice does no
  // harm since std::erase ignores a missing value.
  spinOrderList.assign(std::begin(SPIN_ORDERS), std::end(SPIN_ORDERS));
  if (Info->IsRespin) std::erase(spinOrderList, KING_SYMBOL_REEL_INDEX);
  if (int pos = GetStickyBearPos(); (potType & BLUE_POT) && pos > 0)
    std::erase(spinOrderList, pos - 1);
  if (Info->IsFreespin || Info->IsFreespinRestart || Info->IsFreespinEnd)
    DispatchChangeFreespins(GetTotalFreeSpins(), GetTotalFreeSpins());
  // Called once the list is complete, so that held reels are not among those that spin.
  SetSpinReelIndex(spinOrderList);
  return Base::SpinStartState();
}

Routine SlotMachine1066::SpinStopState() {
  KeepStopsInOrder(Info->SpinResult, spinOrderList);
  return Base::SpinStopState();
}

Routine SlotMachine1066::ResultStartState() {
  // Gives the beads time to reach their pots, and is skipped when no bear has launched one.
  if (isTrail_) co_await Seconds(waitTrailDealy);
  if (potType & PURPLE_POT) co_await ShowHitZonePay();
  co_await Base::ResultStartState();
}

// Shows the pay on the bear in the hit zone. It needs a valid reel, a win entry for the feature
// and a normal bear there; if one is missing it ends without a delay.
Routine SlotMachine1066::ShowHitZonePay() {
  int pos = GetHitZonePos();
  const SpinResult::WinInfo* win = Info->SpinResult.GetFeatureWinInfo(DP_FEATURE_ID);
  if (pos < 1 || pos > reelGroup->Column() || !win) co_return;
  Ref<Symbol> symbol = reelGroup->GetReel(pos - 1)->GetMainSymbol(MAIN_SYMBOL_INDEX);
  if (symbol->id != BEAR_SYMBOL_ID) co_return;
  // Large writing starts at the threshold itself: with a total bet of 200 and bigDpCheckValue at
  // 5, a pay of 1000 is already written large.
  symbol->GetComponent<BearSymbol1066>()->SetDirectPay(
      win->winCoins, win->winCoins >= GetCurrentTotalBet() * bigDpCheckValue);
  symbol->SetVisual(SymbolVisualType::Etc3);
  for (SymbolVisualType look : {SymbolVisualType::Hit, SymbolVisualType::Idle})
    symbol->AddSubstituteVisual(look, 0, look, 1);
  co_await Seconds(showBearDPDelay);
}

void SlotMachine1066::TakeBonusTotal() {
  if (potType != NONE) info1066->SetTotalWin(GetFreeSpinTotalWin());
}

Routine SlotMachine1066::HitState() {
  TakeBonusTotal();
  return Base::HitState();
}

// Says whether the total is paid now, and which of the server's totals it is.
Routine SlotMachine1066::ResultEndState() {
  // Replaces the total with the server's figure and switches stacking off, so that the figure
  // stands as the whole amount.
  auto pay = [this](int64_t total) {
    info1066->SetStackTotalWin(false);
    info1066->SetTotalWin(total);
  };
  if (potType != NONE) {
    // Wins within the bonus stack, but the spin that starts it does not. If respins end on that
    // same spin, their total is what is paid there.
    info1066->SetStackTotalWin(!Info->IsFreespinStart);
    if (Info->IsFreespinStart && Info->IsRespinEnd) pay(GetBearRespinTotalWin());
  } else {
    if (IsWithinRespins())
      info1066->SetStackTotalWin(true);
    else if (Info->IsRespinEnd)
      pay(GetBearRespinTotalWin());
    // Checked last, so when respins and free spins end together the free spin total replaces the
    // respin total set just above.
    if (Info->IsFreespinEnd) pay(GetFreeSpinTotalWin());
  }
  return Base::ResultEndState();
}

Routine SlotMachine1066::OpenJackpotPopup(int jackpotGrade, int64_t winCoins) {
  // Any difference from the jackpot's own win means that the amount holds other wins too, and the
  // popup then says so.
  bool includesMore = winCoins != Info->SpinResult.WinCoinsJackpot;
  // autoClose is captured here, so it reflects the hold type at the time of the call, not when the
  // popup is initialized.
  auto initialize = [=, autoClose = holdType == HoldType::Off](JackpotPopup1066& popup) {
    popup.Initialize(winCoins, autoClose, {});
    popup.Set(jackpotGrade, includesMore);
  };
  return OpenOwnPopup<JackpotPopup1066>(*this, POPUP_JACKPOT)
      .OnInitialize(initialize)
      .WaitForClose();
}

// --- the king's respins

Routine SlotMachine1066::RespinStartState() {
  TakeBonusTotal();
  StopRepeatWinningLines(true);
  potBouneHUD->SetRespinHUD(true);
  potBouneHUD->SetRespinText(Info->FreespinCurrentCount, Info->FreespinTotalCount);
  co_await bearRespin->StickyKingBear();
  // The panel is switched on as the popup is initialized, which also blanks any amount left from
  // earlier respins.
  auto showPanel = [panel = respinWinPanel](RespinPopup1066&) { panel->SetActive(true); };
  co_await OpenOwnPopup<RespinPopup1066>(*this, POPUP_RESPIN_START)
      .OnInitialize(showPanel)
      .WaitForClose();
  co_await Base::RespinStartState();
}

Routine SlotMachine1066::RespinEndState() {
  // In a bonus the free spin total already includes the respins. With a total of 500 and a respin
  // win of 200, the display is first set back to 300, and the 200 are then counted in up to 500.
  // Outside a bonus the total is the respin win itself.
  int64_t respinWin = GetBearRespinTotalWin();
  int64_t total = potType != NONE ? GetFreeSpinTotalWin() : respinWin;
  DispatchWinCoins(0, 0, WinGrade::None, true);
  if (potType != NONE) {
    DispatchTotalWinCoins(total - respinWin, 0);
    potBouneHUD->SetHUD(true);
  } else {
    potBouneHUD->SetRespinHUD(false);
  }
  respinWinPanel->SetActive(false);
  co_await bearRespin->ReturnNormalBear();
  WinGrade grade = GetWinGrade(respinWin);
  // A big win is celebrated with the respin win alone, before that win is counted into the total.
  if (IsBigWin(grade)) co_await HitBigwin(grade, respinWin, respinWin, false, true);
  co_await Seconds(beforeShowWinCoin);
  co_await CountWinsToEnd(respinWin, total, winCoinDuration, grade);
  co_await Base::RespinEndState();
}

// --- the pot bonus

void SlotMachine1066::TakePotSteps() {
  purplePotStep = GetPurplePotStep();
  greenPotStep = GetGreenPotStep();
  bluePotStep = GetBluePotStep();
}

// Serves both the start of a bonus and a return to one. A start hits the pots, takes over their
// new steps and opens the popup; a return skips all that and only restores the display and the
// marked reels.
Routine SlotMachine1066::SetPotModeRoutine(bool init) {
  // An answer from the middle of a bonus triggers none, and the bonus in play must stay.
  if (!init || GetTriggerPotMode() != NONE) potType = GetTriggerPotMode();
  if (!init) {
    // Uses potType, so the new set must have been taken before this call.
    potControl->Hit(potType);
    TakePotSteps();
    co_await Seconds(potHitDelay);
  }
  potBouneHUD->SetHUD(potType);
  potBouneHUD->SetRespinText(Info->FreespinCurrentCount, Info->FreespinTotalCount);
  DispatchChangeFreespins(Info->FreespinTotalCount, Info->FreespinTotalCount);
  if (!init && potType != NONE) {
    Ref<SlotMachine1066> self = this;
    auto initialize = [self](PotBonusPopup1066& popup) {
      popup.Initialize(self->holdType == HoldType::Off, self->useVibrate);
      popup.SetPotMode(self->potType);
      // The old marks are released while the popup comes up, before the new ones are made below.
      // Released any later, this would clear the marks of the new bonus.
      self->EndPotFeatures();
    };
    co_await OpenOwnPopup<PotBonusPopup1066>(*this, POPUP_POT_BONUS)
        .OnInitialize(initialize)
        .WaitForClose();
  }
  if (potType & GREEN_POT) co_await moreBearRespin->StartFeatrue();
  // The frame is opened only after the popup has closed. A position of 0 marks no reel.
  if (potType & PURPLE_POT) {
    co_await hitZone->StartFeatrue();
    co_await hitZone->MakeHitZone(GetHitZonePos());
  }
  if (potType & BLUE_POT) {
    co_await stickyBear->StartFeatrue();
    co_await stickyBear->MakeStickyBear(GetStickyBearPos());
  }
  NextState(SlotMachineState::RESULT_END);
}

Routine SlotMachine1066::FreespinEndState() {
  // Taken before the base state runs. Once the set is NONE, ResultEndState pays the free spin
  // total in one sum instead of stacking.
  potType = GetCurrentPotMode();
  co_await Base::FreespinEndState();
  EndPotFeatures();  // a bonus without a win has had no result popup to do it
}

Routine SlotMachine1066::OpenResultWinPopup() {
  Ref<SlotMachine1066> self = this;
  auto initialize = [self](ResultPopup1066& popup) {
    // The total must be set first, because the next line reads it back from Info for the popup.
    self->info1066->SetTotalWin(self->GetFreeSpinTotalWin());
    popup.Initialize(self->Info->TotalWinCoins, self->holdType == HoldType::Off, {});
    self->EndPotFeatures();
  };
  return OpenOwnPopup<ResultPopup1066>(*this, POPUP_RESULT).OnInitialize(initialize).WaitForClose();
}

// Starts both endings side by side without waiting for them. Calling it again is allowed: a
// feature that has given up its reel holds -1 and does nothing. Green has no reel to release.
void SlotMachine1066::EndPotFeatures() {
  StartRoutine(hitZone->EndFeatrue());
  StartRoutine(stickyBear->EndFeatrue());
}

// --- beads

void SlotMachine1066::OnReelStateEnd(int reelIndex, ReelState state, Ref<BaseReel> reel) {
  // Reacts to the end of the slowdown only, so a reel launches its beads once per stop.
  if (state != ReelState::Slowdown) return;
  Ref<Symbol> symbol = reel->GetMainSymbol(MAIN_SYMBOL_INDEX);
  if (symbol->id != BEAR_SYMBOL_ID) return;
  PotType beads = GetPotTrail(reelIndex);
  if (beads == NONE) return;
  // Set before the beads fly, so that ResultStartState knows that it has to wait.
  isTrail_ = true;
  Ref<BearSymbol1066> bear = symbol->GetComponent<BearSymbol1066>();
  bear->SetTrail(beads);
  bear->SetOverlay(beads);
  symbol->SetVisual(SymbolVisualType::Etc1, reelIndex);
  StartRoutine(StartTrailEffect(bear, beads, reelIndex));
}

Routine SlotMachine1066::StartTrailEffect(Ref<BearSymbol1066> bear, PotType beads, int reelIndex) {
  co_await Seconds(beforeTrailDelay);
  bear->HideOverlay();
  // Bones are counted by the beads carried, not by colour. For green with blue, which is 6, green
  // leaves from bone 0 and blue from bone 1, in the order of the bear's skin names.
  for (int bone = 0; size_t colour : {0, 1, 2})
    if (beads & kColours[colour])
      Fly(trailPools_[colour], bear->GetTrailStartPos(bone++),
          potControl->GetTrailEndPos(kColours[colour]),
          [=, this] { OnBeadArrived(colour, reelIndex); });
}

bool SlotMachine1066::IsLastTrail(PotType type, int reelIndex) const {
  // Searches backwards in stopping order, not by reel number. If reels 2 and 7 both carry purple,
  // 2 is the last, since it stops after 7. Reels that do not spin are not in the list and cannot
  // count.
  auto last = std::find_if(spinOrderList.rbegin(), spinOrderList.rend(),
                           [&](int reel) { return GetPotTrail(reel) & type; });
  return last != spinOrderList.rend() && *last == reelIndex;
}

// A pot takes the server's step once in a spin: with a bead by chance, or else with its last one.
void SlotMachine1066::OnBeadArrived(size_t colour, int reelIndex) {
  PotType pot = kColours[colour];
  // A reference to the member itself, so that assigning to it below updates the step that the
  // machine shows.
  int& shown = *std::array{&purplePotStep, &greenPotStep, &bluePotStep}[colour];
  int step = ExtraInt(EXTRA_PURPLE_POT_STEP + static_cast<int>(colour));
  bool isLast = IsLastTrail(pot, reelIndex);
  // During a bonus or respins a reserved pot cannot pay out yet, so its last bead puts it into the
  // waiting state and leaves the shown step as it is.
  if (isLast && (potType != NONE || Info->IsRespin) && (GetReservePotMode() & pot)) {
    potControl->ReserveHit(pot);
    potControl->Save(pot);
  } else if (step != shown &&
             (isLast || RandomInt(MIN_PERCENT, MAX_PERCENT) <= upgradePotPercent)) {
    // Storing the step keeps the pot from rising twice. If 2 is shown and the server says 3, an
    // early bead may lift it to 3 by chance; later beads find no difference and are only saved. If
    // chance never helps, the last bead lifts it.
    shown = step;
    potControl->Up(pot);
  } else {
    potControl->Save(pot);
  }
}

}  // namespace slots::s1066
