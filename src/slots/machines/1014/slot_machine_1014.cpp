/*
 * Drives a spin in which counts from the result's extras decide what is shown besides the reels.
 * ResultStartState compares a count with its stored value and raises a flag, and HitState lights
 * the ingredients. GetStateBeforeEnd consumes the bonus flag to insert IncreaseBonusState before
 * the end. With wilds in play, SpinStopState hands over to WalkingWildState, which moves them,
 * adds a new one and then runs the base stop itself. BeforeOpeningResult clears the wilds, while
 * the bonus stays.
 */
#include "slots/machines/1014/slot_machine_1014.h"

#include "engine/animation/skeleton.h"
#include "engine/ui/canvas.h"
#include "engine/ui/description.h"
#include "engine/ui/input.h"
#include "engine/ui/text.h"
#include "slots/machines/1014/freespin_popup_1014.h"
#include "slots/machines/common/common.h"

namespace slots::s1014 {

namespace {
// Positions in the extras of a result: the bonus count at 0, one flag for each ingredient at 1 to
// 4, the number of wilds at 5, and from 6 on one cell for each wild. The third wild thus reads
// extra 8.
constexpr int kExtraBonusCount = 0, kExtraFirstIngredient = 1, kIngredients = 4;
constexpr int kExtraWildCount = 5, kExtraFirstWildCell = 6;
constexpr std::string_view kFreespinPopup = "FreespinPopup";
}  // namespace

FIELDS(SlotMachine1014, intro, introStartDelay, introDuratoinTime, introFadeOutTime, chef,
       ingredientEffect, ingredientEffectDuration, ingredientEffectAfterDelay, ingredientList,
       normalBonusPanel, freeBonusPanel, bonusText, walkingWildEffect, walkingWildEntranceDelay,
       walkingWildEntranceTime, walkingWildMoveAnimationTime, walkingWildMoveDelay,
       walkingWildMoveEase, freeSFX, cookSFX, collectSFX, wlkNewStartSFX, wlkNewEndSFX,
       wlkNewEndSFX2, wlkMoveSFX, wlkWinSFX)

SlotMachine1014::SlotMachine1014() {
  AddState(STATE_INCREASE_BONUS, &SlotMachine1014::IncreaseBonusState);
  AddState(STATE_WALKING_WILD, &SlotMachine1014::WalkingWildState);
}

// --- coming and going

void SlotMachine1014::OnCreated() {
  Base::OnCreated();
  OnTotalBetChange.Add(this, &SlotMachine1014::OnTotalBetChangeHandler);
}

Routine SlotMachine1014::EnterState() {
  reelGroup->OnSymbolVisualActivationEvent.Add(this,
                                               &SlotMachine1014::OnSymbolVisualActivationEvent);
  RestorePrevGame();
  co_await Intro();
  co_await Base::EnterState();
}

Routine SlotMachine1014::Intro() {
  intro->object->SetActive(true);
  co_await Seconds(introStartDelay);
  double end = Clock::Game() + introDuratoinTime;
  // A touch cuts this wait short, but not the start delay before it. Left alone, the intro takes
  // 0.5 + 4.5 + 0.3 = 5.3 seconds by default.
  co_await Until([end] { return Clock::Game() >= end || !Input::Current().Touches().empty(); });
  co_await Tween::Fade(intro, 0, introFadeOutTime).SetEase(Ease::Linear);
  intro->object->SetActive(false);
}

void SlotMachine1014::RestorePrevGame() {
  OnTotalBetChangeHandler(GetCurrentTotalBet());
  if (!Info->IsFreespin) return;
  walkingWildCount_ = SpinExtras(*Info).At(kExtraWildCount);
  for (int k = 0; k < walkingWildCount_; ++k) {
    Ref<Symbol> wild = AddWalkingWild(kExtraFirstWildCell + k);
    // Stopping at the first missing cell keeps the list an unbroken run of extras from 6 on, which
    // EnterWalkingWild counts on.
    if (!wild) break;
    wild->SetVisual(SymbolVisualType::Idle);
  }
}

// Each bet has its own ingredients and bonus.
void SlotMachine1014::OnTotalBetChangeHandler(int64_t) {
  // Takes the stored bonus over as it is, so a higher count on the new bet doesn't pass for a dish
  // that was just cooked.
  isBonusCountIncrease_ = false;
  bonusCount_ = SpinExtras(*Info).At(kExtraBonusCount);
  UpdateIngredientWithExtras(false);
  SetBonus(bonusCount_, Info->IsFreespin);
}

// --- a spin

Routine SlotMachine1014::IdleState() {
  isBonusCountIncrease_ = false;
  PlayChef(GetRandomIdleChefAnim(), true);
  co_await Base::IdleState();
}

Routine SlotMachine1014::SpinStartState() {
  for (const WalkingWildInfo& wild : walkingWildList_)
    wild.symbol->SetVisual(SymbolVisualType::Idle);
  co_await Base::SpinStartState();
}

Routine SlotMachine1014::SpinStopState() {
  if (walkingWildCount_ < 1)
    co_await Base::SpinStopState();
  else
    NextState(STATE_WALKING_WILD);
}

Routine SlotMachine1014::ResultStartState() {
  auto rises = [this](int64_t& count, int extraIndex) {
    // A missing extra falls back to the stored count and so is no rise. From 5, an extra of 7
    // stores 7 and gives true; an extra of 0 stores 0 and gives false.
    int64_t before = std::exchange(count, SpinExtras(*Info).At(extraIndex, count));
    return count > before;
  };
  // The spin that starts a free game still belongs to the bonus. The later ones leave it alone and
  // follow the wilds.
  if (!Info->IsFreespin || Info->IsFreespinStart)
    isBonusCountIncrease_ = rises(bonusCount_, kExtraBonusCount);
  else
    isWalkingWildCountIncrease_ = rises(walkingWildCount_, kExtraWildCount);
  co_await Base::ResultStartState();
}

Routine SlotMachine1014::HitState() {
  UpdateIngredientWithExtras(isBonusCountIncrease_ || isWalkingWildCountIncrease_);
  PlayChef(CHEF_ANIM_HIT, true);
  co_await Base::HitState();
}

std::string SlotMachine1014::GetStateBeforeEnd(const StateBeforeEndFlags& flags) {
  // Clearing the flag while reading it gives one detour per rise; otherwise IncreaseBonusState
  // could be picked again when it asks for its own successor.
  if (std::exchange(isBonusCountIncrease_, false)) return std::string(STATE_INCREASE_BONUS);
  return Base::GetStateBeforeEnd(flags);
}

void SlotMachine1014::PlayChef(std::string_view animation, bool loop) {
  chef->SetAnimation(0, animation, loop);
}

std::string_view SlotMachine1014::GetRandomIdleChefAnim() {
  constexpr std::array animations{CHEF_ANIM_IDLE1, CHEF_ANIM_IDLE2, CHEF_ANIM_IDLE3};
  return *DrawOne(animations);
}

// --- free spins

Routine SlotMachine1014::ScatterState() {
  PlayChef(CHEF_ANIM_SCATTER, true);
  co_await Base::ScatterState();
}

Routine SlotMachine1014::FreespinStartState() {
  co_await Base::FreespinStartState();
  SetBonus(bonusCount_, true);
}

Routine SlotMachine1014::OpenFreespinPopup() {
  Play(freeSFX);
  int total = Info->FreespinTotalCount;
  // The popup first shows the total without the bonus, so the bonus may not exceed it: 12 of 10
  // becomes 10. The inner max keeps clamp's bounds in order if the total is negative.
  auto bonus = static_cast<int>(std::clamp<int64_t>(bonusCount_, 0, std::max(total, 0)));
  return OpenOwnPopup<FreespinPopup1014>(*this, kFreespinPopup)
      .OnInitialize(&FreespinPopup1014::Initialize, bonus, total, IsAutoClose(), useVibrate, true)
      .SetBackgroundAlpha(0.8f)
      .WaitForClose();
}

void SlotMachine1014::BeforeOpeningResult() {
  Base::BeforeOpeningResult();
  for (const WalkingWildInfo& wild : std::exchange(walkingWildList_, {})) {
    // The tween of a move can outlast the wait in MoveWalkingWilds and must not touch a symbol
    // that is gone. Detaching first keeps the reel from holding a destroyed symbol as sticky.
    Tween::KillOf(wild.symbol->object);
    Detach(wild);
    reelGroup->GetReel(wild.cell.reelIndex)->DestorySymbol(wild.symbol);
  }
  walkingWildCount_ = 0;
  SetBonus(bonusCount_, false);
}

// --- ingredients

Routine SlotMachine1014::IncreaseBonusState() {
  RemoveIngredientAll();
  Play(cookSFX);
  ingredientEffect->SetTrigger("On");
  co_await Seconds(ingredientEffectDuration);
  SetBonus(bonusCount_, false);
  co_await Seconds(ingredientEffectAfterDelay);
  NextState(GetStateBeforeEnd());
}

// Flags of 1, 0, 1, 0 light the ingredients 0 and 2 and put out 1 and 3. After a rise all four are
// lit and hit, whatever the flags say.
void SlotMachine1014::UpdateIngredientWithExtras(bool isCookingComplete) {
  Extras extras = SpinExtras(*Info);
  for (int i = 0; i < kIngredients; ++i)
    isCookingComplete || extras.At(kExtraFirstIngredient + i) == 1 ? AddIngredient(i)
                                                                   : RemoveIngredient(i);
  if (isCookingComplete) HitAllIngredients();
}

void SlotMachine1014::AddIngredient(int index) {
  // One that is already lit keeps its animation and makes no sound, so repeated updates go
  // unnoticed.
  if (!enabledIngredientList_.insert(index).second) return;
  Play(collectSFX);
  ingredientList.at(index)->SetAnimation(0, "on", false);
}

void SlotMachine1014::RemoveIngredient(int index) {
  enabledIngredientList_.erase(index);
  ingredientList.at(index)->SetAnimation(0, "off", false);
}

void SlotMachine1014::RemoveIngredientAll() {
  // Walks over a copy, because RemoveIngredient erases from the set and would invalidate the
  // iterator.
  for (int index : std::set(enabledIngredientList_)) RemoveIngredient(index);
}

void SlotMachine1014::HitAllIngredients() {
  for (const Ref<SkeletonAnimation>& display : ingredientList)
    display->SetAnimation(0, "hit", true);
}

void SlotMachine1014::SetBonus(int64_t bonus, bool isFreeSpin) {
  normalBonusPanel->SetActive(!isFreeSpin);
  freeBonusPanel->SetActive(isFreeSpin);
  bonusText->text = "+" + std::to_string(bonus);
}

void SlotMachine1014::Describe(Description& out) {
  out.Line(Format("Ingredients: {0} of {1}", enabledIngredientList_.size(), kIngredients));
}

// --- walking wilds

Routine SlotMachine1014::WalkingWildState() {
  // The old wilds move first; a new one would otherwise be moved in the same spin in which it
  // enters.
  if (!walkingWildList_.empty()) co_await MoveWalkingWilds();
  if (std::exchange(isWalkingWildCountIncrease_, false)) co_await EnterWalkingWild();
  co_await Base::SpinStopState();
}

Routine SlotMachine1014::MoveWalkingWilds() {
  for (WalkingWildInfo& wild : walkingWildList_) {
    Detach(wild);
    wild.cell = ReadCell(wild.index).value_or(wild.cell);
    wild.symbol->SetVisual(SymbolVisualType::Etc2);
    Vec2 to = reelGroup->GetSymbolPos(wild.cell.reelIndex, wild.cell.mainIndex);
    // The callback keeps its own reference to the symbol, because the list may grow and move its
    // entries before the tween ends.
    Tween::Move(wild.symbol->object, to, walkingWildMoveAnimationTime)
        .SetEase(walkingWildMoveEase)
        .OnComplete([symbol = wild.symbol] { symbol->SetVisual(SymbolVisualType::Idle); });
  }
  Play(wlkMoveSFX);
  co_await Seconds(walkingWildMoveDelay);
  // Attaching waits until all are detached. If one walks from cell 1 to 2 and the next from 2 to
  // 3, attaching the first within the loop would let the second's Detach take it off again.
  for (const WalkingWildInfo& wild : walkingWildList_) Attach(wild);
}

Routine SlotMachine1014::EnterWalkingWild() {
  Play(wlkNewStartSFX);
  PlayChef(CHEF_ANIM_WALKING_WLD, false);
  RemoveIngredientAll();
  co_await Seconds(walkingWildEntranceDelay);

  // Wilds own consecutive extras: after those with 6 and 7 comes 8.
  Ref<Symbol> wild = AddWalkingWild(walkingWildList_.empty() ? kExtraFirstWildCell
                                                             : walkingWildList_.back().index + 1);
  if (!wild) co_return;
  wild->SetVisual(SymbolVisualType::Etc1);
  walkingWildEffect->SetActive(true);
  walkingWildEffect->SetPosition({wild->object->Position().x, walkingWildEffect->Position().y, 0});
  Play(wlkNewEndSFX);
  co_await Seconds(walkingWildEntranceTime);
  Play(wlkNewEndSFX2);
  walkingWildEffect->SetActive(false);
}

// Cell 0 is valid. A missing extra reads as -1 and, like any negative one, gives a warning and no
// value, on which a moving wild keeps its cell and a new one isn't created.
std::optional<SymbolPosition> SlotMachine1014::ReadCell(int extraIndex) const {
  int cell = SpinExtras(*Info).Int(extraIndex, -1);
  if (cell >= 0)
    return SlotMachineUtils::ConvertIndexToSymbolPositionIndexes(cell, Info->ReelColumn,
                                                                 Info->ReelRow);
  LogWarning(Format("[SlotMachine1014] extra {0} names no cell for its walking wild", extraIndex));
  return {};
}

Ref<Symbol> SlotMachine1014::AddWalkingWild(int extraIndex) {
  std::optional<SymbolPosition> cell = ReadCell(extraIndex);
  if (!cell) return {};
  Ref<Symbol> symbol = reelGroup->GetReel(cell->reelIndex)->CreateSymbol(SYMBOL_ID_WLK);
  walkingWildList_.push_back({extraIndex, symbol, *cell});
  Attach(walkingWildList_.back());
  return symbol;
}

// Of two wilds on one cell the later is the reel's sticky symbol. The other must not go back to the
// pool, as it walks on.
void SlotMachine1014::Attach(const WalkingWildInfo& wild) {
  Ref<BaseReel> reel = reelGroup->GetReel(wild.cell.reelIndex);
  Vec3 at = reel->GetMainSymbolWoldPosition(wild.cell.mainIndex);
  reel->RemoveStickyMainSymbol(wild.cell.mainIndex, false);
  reel->AddStickyMainSymbol(wild.cell.mainIndex, wild.symbol, at.x, at.y);
}

void SlotMachine1014::Detach(const WalkingWildInfo& wild) {
  reelGroup->GetReel(wild.cell.reelIndex)->RemoveStickyMainSymbol(wild.cell.mainIndex, false);
}

void SlotMachine1014::OnSymbolVisualActivationEvent(int, Ref<Symbol> symbol, SymbolVisualType type,
                                                    bool active) {
  // Only the start of a hit visual counts, so its end makes no second sound.
  if (active && type == SymbolVisualType::Hit && symbol->id == SYMBOL_ID_WLK) Play(wlkWinSFX);
}

}  // namespace slots::s1014
