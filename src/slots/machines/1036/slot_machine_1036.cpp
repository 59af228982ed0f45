/*
 * Lights lamps beside the reels to match the paylines being drawn, and shows anticipation effects
 * while the reels still turn. The payline events darken all the lamps and then pass each winning
 * line through LightLine, which lights its number, its symbol and its count of lucky pots.
 * SpinStartState clears the flags and the sound counter of the last spin. isHitPayline, set in
 * HitState, is what keeps the lamps on through idle.
 */
#include "slots/machines/1036/slot_machine_1036.h"

#include "engine/ui/description.h"
#include "slots/framework/machine/paylines.h"
#include "slots/framework/reels/effects/reel_effect.h"
#include "slots/machines/common/common.h"

namespace slots::s1036 {

FIELDS(SlotMachine1036, reelAnimator, payNumberHeadAnimator, payInfoHeadAnimator,
       luckyPotHeadAnimator, treeAnimator, dimmAnimator, payNumberEachObject, payInfoEachObject,
       luckyPotEachObject, LightEffect, reelEffectObj, luckyPotReelEffectInfo, luckyPotSymbolID,
       high1SymbolID, high2SymbolID, lineBetSymbolIDs, AccSound)

// --- states

Routine SlotMachine1036::EnterState() {
  // The state overrides here are plain functions that return the base routine, so their own lines
  // are done before it is handed back.
  paylinesHelper->OnPaylineDrawAllEvent.Add(this, &SlotMachine1036::OnPaylineDrawAllEvent);
  paylinesHelper->OnPaylineDrawEvent.Add(this, &SlotMachine1036::OnPaylineDrawEvent);
  SetShown(LightEffect, false);
  reelEffect = object->GetComponentInChildren<ReelEffect>();
  // Without a reel effect no anticipation handler is added, so OnReelEffectAppear may use
  // reelEffect unchecked.
  if (reelEffect) {
    reelEffect->onReelEffecAppear.Add(this, &SlotMachine1036::OnReelEffectAppear);
    reelEffect->onReelEffecDisappear.Add(this, &SlotMachine1036::OnReelEffectDisappear);
  }
  return Base::EnterState();
}

Routine SlotMachine1036::IdleState() {
  reelAnimator->SetBool(REEL_STOP_TRIGGER, false);
  // After a hit the heads and lamps stay as they are, so the lines can go on being shown; the next
  // spin clears the flag.
  if (!isHitPayline) {
    SetHeads(false);
    HideLamps();
  }
  return Base::IdleState();
}

Routine SlotMachine1036::SpinStartState() {
  SetHeads(true);
  HideLamps();
  isHitPayline = isAlreadyShowReelEffect = false;
  accSoundPlayCount = 0;
  reelAnimator->SetBool(REEL_SPIN_TRIGGER, true);
  SetShown(LightEffect, false);
  return Base::SpinStartState();
}

Routine SlotMachine1036::SpinEndState() {
  reelAnimator->SetBool(REEL_SPIN_TRIGGER, false);
  reelAnimator->SetBool(REEL_STOP_TRIGGER, true);
  return Base::SpinEndState();
}

Routine SlotMachine1036::HitState() {
  SetHeads(true);
  isHitPayline = true;
  SetShown(LightEffect, true);
  return Base::HitState();
}

// --- lamps

void SlotMachine1036::SetHeads(bool on) {
  payNumberHeadAnimator->SetBool(PAY_NUMBER_TRIGGER, on);
  payInfoHeadAnimator->SetBool(PAY_INFO_TRIGGER, on);
  luckyPotHeadAnimator->SetBool(LUCKY_POT_TRIGGER, on);
}

void SlotMachine1036::PayNumberObjectInitialize() { HideAll(payNumberEachObject); }
void SlotMachine1036::LineBetObjectInitialize() { HideAll(payInfoEachObject); }
void SlotMachine1036::LuckyPotObjectInitialize() { HideAll(luckyPotEachObject); }

void SlotMachine1036::HideLamps() {
  PayNumberObjectInitialize();
  LineBetObjectInitialize();
  LuckyPotObjectInitialize();
}

void SlotMachine1036::OnPaylineDrawAllEvent() {
  HideLamps();
  // Passing true keeps one line from putting out the pot lamps of another.
  for (const SpinResult::WinInfo& win : Info->SpinResult.AllWins()) LightLine(win, true);
}

void SlotMachine1036::OnPaylineDrawEvent(const SpinResult::WinInfo& win) {
  HideLamps();
  LightLine(win, false);
}

void SlotMachine1036::LightLine(const SpinResult::WinInfo& win, bool allLines) {
  SetShown(ItemAt(payNumberEachObject, win.paylineIndex), true);
  SetLineBetHit(win.hitSymbolPositions, allLines);
}

// A lucky pot stands for the next symbol of its line.
void SlotMachine1036::SetLineBetHit(const std::vector<std::vector<int>>& hitPositions,
                                    bool allLines) {
  // The line's symbol is the first that is not a pot, or the pot if there is no other. Pot, A, A
  // starts with the pot, switches to A at the second cell and reaches 3 hits, so A's lamp lights.
  // A, pot, B stays with A and stops at 2, so no symbol lamp does.
  std::string lineSymbol;
  int hits = 0, pots = 0, cells = 0;
  for (int reel = 0; reel < std::ssize(hitPositions); ++reel)
    for (int row : hitPositions[reel]) {
      const std::string& id = SymbolIn(*reelGroup, {reel, row})->id;
      if (lineSymbol.empty() || lineSymbol == luckyPotSymbolID) lineSymbol = id;
      pots += id == luckyPotSymbolID;
      hits += id == luckyPotSymbolID || id == lineSymbol;
      ++cells;
    }
  if (hits == LINE_BET_HIT_COUNT) PayInfoHit(lineSymbol);
  LuckyPotHit(pots, cells, allLines);
}

void SlotMachine1036::PayInfoHit(const std::string& symbolID) {
  // A symbol's place in lineBetSymbolIDs is also the place of its lamp, so both lists need the
  // same order.
  SetShown(ItemAt(payInfoEachObject, LudraExtensions::IndexOf(lineBetSymbolIDs, symbolID)), true);
}

void SlotMachine1036::LuckyPotHit(int potCount, int cellCount, bool allLines) {
  if (cellCount != LUCKY_POT_COUNT_JACKPOT) {
    // While all lines are drawn at once, a line of fewer cells must not clear the lamps that a
    // full one has lit.
    if (!allLines) LuckyPotObjectInitialize();
    return;
  }
  // One pot lights lamp 0 and three light lamp 2; with none the index is -1, which names no lamp.
  Ref<SceneObject> lamp = ItemAt(luckyPotEachObject, potCount - 1);
  if (!lamp) return;
  // The lines repeat for as long as the player looks, and one routine serves them all.
  if (potCount >= LUCKY_POT_COUNT_WIN_9 && !tree_) tree_ = StartRoutine(OnTreeBG());
  lamp->SetActive(true);
}

// Holds the tree on until the next spin starts, however often the lines are drawn meanwhile.
Routine SlotMachine1036::OnTreeBG() {
  treeAnimator->SetBool(TREE_TRIGGER, true);
  co_await Until([this] { return CurrentState == SlotMachineState::SPIN_START; });
  treeAnimator->SetBool(TREE_TRIGGER, false);
}

void SlotMachine1036::Describe(Description& out) {
  auto describe = [&](std::string_view panel, const std::vector<Ref<SceneObject>>& lamps,
                      auto name) {
    std::vector<std::string> lit;
    for (size_t i = 0; i < lamps.size(); ++i)
      if (lamps[i]->IsActive()) lit.push_back(name(i));
    if (!lit.empty()) out.Line(Format("{0}: {1}", panel, LudraExtensions::ToEachString(lit, ", ")));
  };
  auto number = [](size_t i) { return std::to_string(i + 1); };
  describe("Lit lines", payNumberEachObject, number);
  // A lit lamp without an id would make at throw, so the list must cover the panel.
  describe("Lit symbols", payInfoEachObject, [this](size_t i) { return lineBetSymbolIDs.at(i); });
  describe("Lucky pots", luckyPotEachObject, number);
}

// --- anticipation

void SlotMachine1036::OnReelEffectAppear(int presetIndex, int reelIndex, Ref<BaseReel>) {
  constexpr int kLastReel = 2, kHigh1Lamp = 3, kHigh2Lamp = 4;
  dimmAnimator->SetBool(DIMM_TRIGGER, true);
  const std::vector<TriggerSymbol>& triggers = reelEffect->GetPreset(presetIndex).triggerSymbols;
  // A preset with a single trigger symbol is treated as the lucky pots'. Its flag holds back the
  // other effect and a second sound if that one follows on the last reel.
  if (triggers.size() == 1) {
    SetShown(luckyPotReelEffectInfo, true);
    isAlreadyShowReelEffect = true;
    return ReelAccSoundPlay();
  }
  if (reelIndex == kLastReel && !isAlreadyShowReelEffect) {
    SetShown(reelEffectObj, true);
    ReelAccSoundPlay();
  }
  // These lamps light even when the effect above was held back. A symbol that is neither high1 nor
  // high2 gets -1.
  for (const TriggerSymbol& trigger : triggers) {
    int lamp = trigger.id == high1SymbolID   ? kHigh1Lamp
               : trigger.id == high2SymbolID ? kHigh2Lamp
                                             : -1;
    SetShown(ItemAt(payInfoEachObject, lamp), true);
  }
}

// Hides both effects, whichever was up, but leaves the symbol lamps lit until HideLamps runs.
void SlotMachine1036::OnReelEffectDisappear() {
  SetShown(reelEffectObj, false);
  SetShown(luckyPotReelEffectInfo, false);
  isAlreadyShowReelEffect = false;
  dimmAnimator->SetBool(DIMM_TRIGGER, false);
}

// The first anticipation of a spin plays sound 0, the next one sound 1; SpinStartState sets the
// count back.
void SlotMachine1036::ReelAccSoundPlay() { Play(ItemAt(AccSound, accSoundPlayCount++)); }

}  // namespace slots::s1036
