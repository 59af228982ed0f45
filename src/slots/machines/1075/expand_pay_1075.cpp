/*
 * Plays the expanding pay of the free spins: chosen reels fill with the bonus symbol, then the
 * paylines are shown over them. SetupBonusSymbol has to come first, as it sets the id that the
 * rest compares with and fills in. For a pay, SetupExpandPay reads the reels from the spin's
 * extras, ExpandReel lays sticky symbols over them, and Pay draws the lines and makes the change
 * permanent on the reels below. The phase flags isExpanding and isPaying, with canClick_, decide
 * what a tap shortens.
 */
#include "slots/machines/1075/expand_pay_1075.h"

#include "engine/ui/description.h"
#include "slots/machines/1075/slot_machine_1075.h"
#include "slots/machines/common/common.h"

namespace slots::s1075 {

FIELDS(ExpandReelEffect1075)
FIELDS(ExpandPaylineItem1075, cube, line)
FIELDS(ExpandPayline1075, expandPayItemArray)
FIELDS(ExpandPaylines1075, slotMachine, expandPaylineArray, beforeDelayTime, afterDelayTime,
       payDelayTime)
FIELDS(ExpandPay1075, fillExpandSymbolDelayTime, clearAfterDelayTime,
       appearExpandReelEffectDelayTime, expandSymbolAppearVisual, expandSymbolHitVisual,
       expandSymbolDisableVisual, expandPaylines, reelGroup, expandReelEffect, expandReelEffectRoot,
       sfxExpandReelEffect, sfxChangeBonusSymbolArray, slotMachine)

// --- the paylines

void ExpandPaylineItem1075::ActiveItem(bool isHit) {
  SetShown(cube, isHit);
  SetShown(line, !isHit);
}

// The position in the array is the reel number: with hits {0, 2}, items 0 and 2 show their cube
// and the others their line. The payline stays on until DrawLine or RemoveAllPayline hides it.
void ExpandPayline1075::Draw(const std::vector<int>& hitReelList) {
  object->SetActive(true);
  for (int reel = 0; const Ref<ExpandPaylineItem1075>& item : expandPayItemArray)
    item->ActiveItem(LudraExtensions::Contains(hitReelList, reel++));
}

void ExpandPaylines1075::OnCreated() {
  if (!slotMachine) slotMachine = object->GetComponentInParent<SlotMachine1075>();
}

Routine ExpandPaylines1075::Draw(std::vector<int> hitReelIndexList) {
  co_await Seconds(beforeDelayTime);
  co_await DrawLine(std::move(hitReelIndexList));
  // Reads the skip flag and clears it in one step; a skipped pay also drops the closing pause.
  if (!std::exchange(isSkipPay, false)) co_await Seconds(afterDelayTime);
}

Routine ExpandPaylines1075::DrawLine(std::vector<int> hitReelIndexList) {
  isSkipPay = false;
  // Copies the Ref, so the payline stays alive across the wait even if the array changes.
  for (Ref<ExpandPayline1075> payline : expandPaylineArray) {
    // The flag is looked at only between lines, so a skip lets the current line finish its
    // payDelayTime and drops those after it.
    if (isSkipPay) co_return RemoveAllPayline();
    payline->Draw(hitReelIndexList);
    co_await Seconds(payDelayTime);
    payline->object->SetActive(false);
  }
}

void ExpandPaylines1075::RemoveAllPayline() {
  for (const Ref<ExpandPayline1075>& payline : expandPaylineArray)
    payline->object->SetActive(false);
}

// --- the bonus symbol

constexpr SymbolVisualType kDressedLooks[] = {SymbolVisualType::Idle, SymbolVisualType::Disable};

void ExpandPay1075::OnCreated() {
  if (!slotMachine) slotMachine = object->GetComponentInParent<SlotMachine1075>();
  // The pool gets the reel count, since at most one effect lies on a reel at a time. reelGroup has
  // no fallback and must be assigned.
  expandReelEffectPool_ = {expandReelEffect, expandReelEffectRoot, reelGroup->Column()};
}

int ExpandPay1075::GetExtra(int index) const {
  return SpinExtras(*slotMachine->Info).Int(index, -1);
}

void ExpandPay1075::SetupBonusSymbol() {
  ClearBonusSymbol();  // free spins may begin again with another symbol
  bonusSymbolID_ = std::to_string(GetExtra(EXTRA_BONUS_SYMBOL));
  LogInfo("[Setup Bonus Symbol] - " + bonusSymbolID_);
  // The substitution is global to the symbol id, so it also reaches symbols that are created
  // later, until ClearBonusSymbol removes it.
  for (SymbolVisualType look : kDressedLooks)
    Symbol::AddSubstituteVisualAtGlobal(bonusSymbolID_, look, SYMBOL_VISUAL_INDEX_NORMAL, look,
                                        SYMBOL_VISUAL_INDEX_BONUS);
}

void ExpandPay1075::ClearBonusSymbol() {
  for (SymbolVisualType look : kDressedLooks)
    Symbol::RemoveSubstituteVisualAtGlobal(bonusSymbolID_, look, SYMBOL_VISUAL_INDEX_NORMAL);
  // Has to follow the loop, which needs the old id to find what it removes.
  bonusSymbolID_ = NOT_BONUS_SYMBOL_ID;
}

// --- the expansion

void ExpandPay1075::SetupExpandPay() {
  expandReelIndexList_.clear();
  // Extras 1 to 5 stand for reels 0 to 4, hence the separate counter. If extras 1 and 3 are 1 and
  // the rest 0, the list becomes {0, 2}; a missing extra gives -1 and leaves its reel out.
  for (int reel = 0; int index : EXTRA_EXPAND_RESULT_REEL_INDICES) {
    if (GetExtra(index) == 1) expandReelIndexList_.push_back(reel);
    ++reel;
  }
}

Routine ExpandPay1075::ExpandReel() {
  for (const Ref<Symbol>& symbol : MainSymbols(*reelGroup))
    if (symbol->id != bonusSymbolID_) symbol->SetVisual(expandSymbolDisableVisual);
  co_await AppearExpandReelEffect();
  // Set only after the effect's pause, so a tap during that pause does nothing.
  canClick_ = isExpanding = true;
  co_await FillExpandReel();
  isExpanding = false;
}

Routine ExpandPay1075::AppearExpandReelEffect() {
  DisappearExpandReelEffect();
  for (int reel : expandReelIndexList_) {
    Ref<ExpandReelEffect1075> effect = expandReelEffectPool_.Get();
    effect->object->SetParent(reelGroup->GetReel(reel)->object);
    effect->object->SetLocalPosition({});
    cacheExpandReelEffectList_.push_back(effect);
  }
  Play(sfxExpandReelEffect);
  co_await Seconds(appearExpandReelEffectDelayTime);
}

void ExpandPay1075::DisappearExpandReelEffect() {
  // The list is emptied before the effects go back, so none can be returned twice.
  for (const auto& effect : std::exchange(cacheExpandReelEffectList_, {}))
    expandReelEffectPool_.Return(effect);
}

Routine ExpandPay1075::FillExpandReel() {
  expandSymbolList_.clear();
  int sound = 0;
  // Walks a copy, because the routine suspends inside the loop and a change to the member would
  // invalidate the iteration.
  for (int reelIndex : std::vector(expandReelIndexList_)) {
    Ref<BaseReel> reel = reelGroup->GetReel(reelIndex);
    for (int row = reel->mainSymbolsLength - 1; row >= 0; --row) {
      Ref<Symbol> sticky = AddStickyBonusSymbol(reel, row);
      expandSymbolList_.push_back(sticky);
      // A cell that already shows the bonus symbol gets its sticky copy but no sound or pause.
      // With three rows, one of them a bonus, and a delay of 0.5, the reel takes about 1 second.
      if (reel->GetMainSymbol(row)->id == bonusSymbolID_) continue;
      Play(ItemAt(sfxChangeBonusSymbolArray, sound++));
      sticky->SetVisual(expandSymbolAppearVisual);
      // After a skip the remaining cells are filled without waiting.
      if (!isForceSkipExpandSymbol_) co_await WaitForSeconds(fillExpandSymbolDelayTime);
    }
  }
  co_await Seconds(fillExpandSymbolDelayTime);
  isForceSkipExpandSymbol_ = false;  // only now, or a tap in that pause would skip the next filling
}

Ref<Symbol> ExpandPay1075::AddStickyBonusSymbol(Ref<BaseReel> reel, int mainIndex) {
  return reel->AddStickyMainSymbol(mainIndex, bonusSymbolID_);
}

Routine ExpandPay1075::Pay(std::function<void()> finishCallback) {
  canClick_ = isPaying = true;
  HitExpandSymbol();
  co_await expandPaylines->Draw(expandReelIndexList_);
  DisappearExpandReelEffect();
  ClearExpandReel();
  if (!isForceSkipPay_) co_await Seconds(clearAfterDelayTime);
  // Runs while isPaying is still true; the flags drop only after the callback returns.
  if (finishCallback) finishCallback();
  isForceSkipPay_ = isPaying = false;
}

void ExpandPay1075::HitExpandSymbol() {
  for (const Ref<Symbol>& symbol : expandSymbolList_) symbol->SetVisual(expandSymbolHitVisual);
}

void ExpandPay1075::ClearExpandReel() {
  for (int reelIndex : expandReelIndexList_) {
    Ref<BaseReel> reel = reelGroup->GetReel(reelIndex);
    // The symbols below change before the stickies are removed, or the old ones would show again.
    for (int row = 0; row < reel->mainSymbolsLength; ++row)
      reel->ChangeMainSymbol(row, bonusSymbolID_)
          ->SetVisual(SymbolVisualType::Idle, SYMBOL_VISUAL_INDEX_BONUS);
    reel->RemoveAllStickySymbols();
  }
  for (const Ref<Symbol>& symbol : MainSymbols(*reelGroup)) symbol->LockVisual();
}

// --- skipping

Routine ExpandPay1075::WaitForSeconds(float seconds) {
  for (float time = 0; time < seconds;) {
    // Time is added before the frame passes, and the skip is tested after it, so a skip takes
    // effect on the next frame. With 0 seconds it returns at once.
    time += Clock::Delta();
    co_await NextFrame();
    if (isForceSkipExpandSymbol_) break;
  }
}

void ExpandPay1075::OnClickSpinPanel() {
  // ExpandReel and Pay each arm canClick_ again, so one tap counts per phase.
  if (!canClick_ || !(isExpanding || isPaying)) return;
  LogInfo("Click Spin Panel");
  canClick_ = false;
  if (isExpanding) return SkipExpandSymbol();
  isForceSkipPay_ = true;
  StopAllPaylines();
}

void ExpandPay1075::Describe(Description& out) {
  if (bonusSymbolID_ == NOT_BONUS_SYMBOL_ID) return;
  if (slotMachine->CurrentState == SlotMachineState::FREESPIN_START) return;  // he still draws it
  out.Line("Bonus symbol: " + bonusSymbolID_);
  if (isExpanding) out.Add("expands");
  if (isPaying) out.Add(Format("pays on {0} reels", expandReelIndexList_.size()));
}

}  // namespace slots::s1075
