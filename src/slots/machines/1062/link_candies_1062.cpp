/*
 * Runs two respin games in which landed candies stick to their cells: one gathers pays into a
 * frame and copies the sum onto special candies, the other adds upgrade amounts to the paying
 * candies. Pays must be given through SetDirectPay, and either Set or ContinueRoutine opens a
 * game. In a spin, SpinStartState and PrepareStop decide on the anticipation effect,
 * OnReelStateEnd reacts to landings, and the win routine works through the candies listed since
 * the last one. CandyGame1062 holds what both share, above all the map of stuck candies, and
 * LinkRespinEndState pays them out.
 */
#include "slots/machines/1062/link_candies_1062.h"

#include "engine/ui/description.h"
#include "engine/ui/particle_system.h"
#include "engine/ui/text_mesh.h"
#include "slots/framework/reels/effects/reel_effect.h"
#include "slots/machines/1062/slot_machine_1062.h"
#include "slots/machines/common/common.h"

namespace slots::s1062 {
namespace {

using enum SymbolVisualType;

// Returns a copy sorted by SPIN_ORDERS instead of by the map's keys, skipping cells without a
// candy. Callers can therefore wait between candies while the map changes.
std::vector<std::pair<int, Ref<Symbol>>> InSpinOrder(const SymbolsByReel& symbols) {
  std::vector<std::pair<int, Ref<Symbol>>> ordered;
  for (int reelIndex : SPIN_ORDERS)
    if (auto found = symbols.find(reelIndex); found != symbols.end()) ordered.emplace_back(*found);
  return ordered;
}

// Clears every global substitute before adding its own, so it must run before any other is
// registered.
void DimNormalSymbols(int idleVariant) {
  Symbol::RemoveAllSubstituteVisualsAtGlobal();
  for (const std::string& id : NORMAL_SYMBOL_ID_LIST.Ids())
    Symbol::AddSubstituteVisualAtGlobal(id, Idle, 0, Idle, idleVariant);
}

}  // namespace

FIELDS(CandyGame1062, reelEffect, collectWinPanelDelay, collectDPDelay, afterDoubleUpDelay,
       doubleSymbolWinDelay, doubleWinDelay, doubleUpSFX, endCollectSFX)
FIELDS(CandyFrame1062, animator, twiceParticle)
FIELDS(CollectWinFrame1062, nextWinText, nextWinDuration, nextWinEffectRoot)
FIELDS(CollectWin1062, effectRoot, nextWinEffect, setNextWinEffect, notTrailDelay,
       collectWinEffectDelay, collectWinDelay, setNextWinEffectDelay, setNextWinDelay,
       dpTextDuration, collectSymbolAppearSFX, collectSymbolTrailSFX, dpSymbolAppearSFX,
       dpSymbolTrailSFX)
FIELDS(UpgradeWinFrame1062)
FIELDS(UpgradeWin1062, effectRoot, upgradeWinEffect, upgradeSymbolDelay, upgradeAfterDelay,
       dpTextDuration, upgradeSymbolAppearSFX, upgradeSymbolTrailSFX, dpSymbolAppearSFX)

// --- both games

void CandyFrame1062::SetTwiceAllCoin() {
  animator->SetTrigger(TWICE_COIN_TRIGGER_NAME);
  twiceParticle->Play();
}

void CandyGame1062::Initialize(Ref<SlotMachine1062> machine) {
  Base::Initialize(machine);
  // Kept because SpinStartState sets the preset's delay to 0 for a lone last reel; Set writes this
  // value back for the next game.
  reelEffectShowDelay = reelEffect->GetPreset(0).firstShowingDelay;
  for (BaseReel& reel : reelGroup->Reels())
    reel.OnSymbolAdded.Add(this, [this](Ref<Symbol> symbol, int) {
      ShowPay(symbol);
      // Puts a new symbol behind its siblings.
      symbol->object->SetAsFirstSibling();
    });
}

void CandyGame1062::Set() {
  Base::Set();
  reelEffect->GetPreset(0).firstShowingDelay = reelEffectShowDelay;
  isLongSpin = isFullLink = false;
  totalLinkSymbolList.clear();
}

void CandyGame1062::AddPays(IdRange ids, const std::vector<int64_t>& values) {
  // Pairs ids and values by position. Too few values make at() throw; surplus ones are ignored.
  for (size_t i = 0; const std::string& id : ids.Ids()) directPayDic[id] = values.at(i++);
}

int64_t CandyGame1062::PayOf(const std::string& id) const {
  auto found = directPayDic.find(id);
  return found == directPayDic.end() ? 0 : found->second;
}

void CandyGame1062::ShowPay(Ref<Symbol> candy) const {
  // A known pay of 0 is still shown, whereas an id without a pay keeps its number untouched. That
  // is why this asks contains and not PayOf.
  if (directPayDic.contains(candy->id)) CandyOf(candy)->SetNum(PayOf(candy->id));
}

// Lays a sticky copy over the landed candy, records it by cell and returns it. A cell that is
// already sticky gives an empty reference, so no candy is recorded twice.
Ref<Symbol> CandyGame1062::StickCandy(BaseReel& reel, int reelIndex) {
  if (reel.IsStickyMainSymbol(MAIN_SYMBOL_INDEX)) return {};
  Ref<Symbol> landed = reel.GetMainSymbol(MAIN_SYMBOL_INDEX);
  Ref<Symbol> sticky = totalLinkSymbolList[reelIndex] = Stick(reel, reelIndex, landed->id);
  ShowPay(sticky);
  // The landed symbol stays beneath the copy; its visual and number are switched so that the pay
  // does not show twice.
  landed->SetVisual(Etc1);
  CandyOf(landed)->SetEmptyNum();
  return sticky;
}

void CandyGame1062::AnticipateIfNearlyFull() const {
  if (std::ssize(totalLinkSymbolList) >= LONG_SPIN_SYMBOL_NUM)
    reelEffect->type = ReelEffectType::ALWAYS;
}

Routine CandyGame1062::SpinStartState() {
  // spinOrder is read only after this call, when it stands for the reels of the new spin.
  SpinFreeCells();
  bool isLastReel = spinOrder.size() == 1;
  // NONE also takes back an ALWAYS left from the spin before.
  reelEffect->type = isLastReel ? ReelEffectType::ALWAYS : ReelEffectType::NONE;
  if (isLastReel) reelEffect->GetPreset(0).firstShowingDelay = 0;
  co_await NextFrame();
}

// Decides from the coming result whether the last reel deserves a long spin. A full board always
// does. One that reaches LONG_SPIN_SYMBOL_NUM does only if its first empty cell is the last to
// stop: with 7 at the end of spinOrder, an empty cell 7 qualifies and an empty cell 3 does not.
// The flags are only raised here; Set lowers them.
void CandyGame1062::PrepareStop(const std::vector<std::string>& ids,
                                bool (*isLink)(std::string_view)) {
  ptrdiff_t count = std::ranges::count_if(ids, isLink);
  if (count == LONG_SPIN_SYMBOL_MAX_NUM) isLongSpin = isFullLink = true;
  if (count != LONG_SPIN_SYMBOL_NUM || spinOrder.empty()) return;
  if (std::ranges::find(ids, EMPTY_SYMBOL_ID) - ids.begin() == spinOrder.back()) isLongSpin = true;
}

void CandyGame1062::OnReelLeavesSpin(int reelIndex) const {
  // Waits for the last but one reel, so that the final reel alone gets the effect. With a single
  // reel SpinStartState has already switched it on.
  if (!isLongSpin || spinOrder.size() < 2 || reelIndex != spinOrder[spinOrder.size() - 2]) return;
  reelEffect->type = ReelEffectType::ALWAYS;
  // The effect itself looks for the next reel only behind the one that lands.
  if (spinOrder.back() < reelIndex) reelEffect->Show(0, spinOrder.back());
}

// Takes the pays by value because the coroutine outlives the call. They are indexed by cell, not
// by place in the spin order.
Routine CandyGame1062::LinkRespinEndState(std::vector<int64_t> pays) {
  auto candies = InSpinOrder(totalLinkSymbolList);
  if (isFullLink) {
    Play(doubleUpSFX);
    co_await slotMachine->OpenDoubleUpPopup();
    co_await Seconds(afterDoubleUpDelay);
    frame->GetComponent<CandyFrame1062>()->SetTwiceAllCoin();
    for (auto& [cell, candy] : candies) candy->SetVisual(Etc9);
    co_await Seconds(doubleSymbolWinDelay);
    // The doubled board takes its final amounts from pays; nothing is multiplied here.
    for (auto& [cell, candy] : candies) CandyOf(candy)->SetNum(pays.at(cell));
    co_await Seconds(doubleWinDelay);
  }
  int64_t total = 0;
  for (auto& [cell, candy] : candies) {
    candy->SetVisual(Hit);
    Play(endCollectSFX);
    total += pays.at(cell);
    // The panel gets the running total: pays of 100, 50 and 200 show as 100, 150 and 350.
    slotMachine->SetMiniGameWinPanel(total, collectWinPanelDelay);
    co_await Seconds(collectDPDelay);
  }
}

// --- collect win

void CollectWinFrame1062::SetCollectWin(int64_t win, bool isContinue) {
  // When a game is resumed the sum appears at once, without the collect animation or counting up.
  if (!isContinue) animator->SetTrigger(COLLECT_NEXT_WIN_TRIGGER_NAME);
  SetNumber(nextWinText, win, {.kmb = kmbOption}, isContinue ? 0 : nextWinDuration);
}

void CollectWinFrame1062::SetCollectWinAtSymbol() {
  animator->SetTrigger(SET_NEXT_WIN_TRIGGER_NAME);
}

void CollectWinFrame1062::Describe(Description& out) {
  Base::Describe(out);
  out.Line("Next win: " + nextWinText->text);
}

void CollectWin1062::Initialize(Ref<SlotMachine1062> machine) {
  Base::Initialize(machine);
  collectWinFrame = frame->GetComponent<CollectWinFrame1062>();
  nextWinEffectPool = {nextWinEffect, effectRoot, NEXT_WIN_EFFECT_MAX_NUM};
  setNextWinEffectPool = {setNextWinEffect, effectRoot, SET_NEXT_WIN_EFFECT_MAX_NUM};
}

void CollectWin1062::Set() {
  DimNormalSymbols(1);
  // Has to follow DimNormalSymbols, which would wipe these substitutes again.
  for (const std::string& id : LINK_DIRECT_PAY_SYMBOL_ID_LIST.Ids())
    Symbol::AddSubstituteVisualAtGlobal(id, Appear, 0, Appear, 1);
  Base::Set();
  nextWin = 0;
  collectWinFrame->ResetNextWin();
}

void CollectWin1062::SetDirectPay(const std::vector<int64_t>& values) {
  AddPays(LINK_DIRECT_PAY_SYMBOL_ID_LIST, values);
}

// Rebuilds the board of a resumed game. Pays of 100 and 50 bring nextWin to 150, while a next-win
// candy simply shows the value stored for its cell.
void CollectWin1062::ContinueRoutine(const std::vector<std::string>& ids,
                                     const std::vector<int64_t>& values) {
  Set();
  for (int i : SPIN_ORDERS) {
    const std::string& id = ids.at(i);
    int64_t value = values.at(i);
    if (!IsLinkSymbol(id)) continue;
    BaseReel& reel = *reelGroup->GetReel(i);
    reel.ChangeMainSymbol(MAIN_SYMBOL_INDEX, id);
    Ref<Symbol> candy = SetStickySymbol(reel, i);
    if (IsNextWinSymbol(id)) {
      CandyOf(candy)->SetNum(value);
    } else {
      nextWin += value;
      candy->SetVisual(Etc8, 1);
    }
  }
  // These candies are already counted. Left in the lists, they would be collected again after the
  // next spin.
  directPaySymbolList.clear();
  nextWinSymbolList.clear();
  collectWinFrame->SetCollectWin(nextWin, true);
  AnticipateIfNearlyFull();
}

Ref<Symbol> CollectWin1062::SetStickySymbol(BaseReel& reel, int reelIndex) {
  Ref<Symbol> candy = StickCandy(reel, reelIndex);
  if (!candy) return {};
  candy->SetVisual(Etc8);
  (IsNextWinSymbol(candy->id) ? nextWinSymbolList : directPaySymbolList)[reelIndex] = candy;
  // Keeps the covered symbol in its Etc1 look even when something sets it to Idle later.
  reel.GetMainSymbol(MAIN_SYMBOL_INDEX)->AddSubstituteVisual(Idle, 0, Etc1, 0);
  return candy;
}

void CollectWin1062::OnReelStateEnd(int reelIndex, ReelState state, Ref<BaseReel> reel) {
  // A reel reports twice: the end of Spin may start the anticipation, and the end of Slowdown
  // means that the symbol has landed.
  if (state == ReelState::Spin) OnReelLeavesSpin(reelIndex);
  if (state != ReelState::Slowdown) return;
  Ref<Symbol> symbol = reel->GetMainSymbol(MAIN_SYMBOL_INDEX);
  if (!IsLinkSymbol(symbol->id)) return;
  SetSpinText(MAX_RESPIN_NUM);
  StartRoutine(OnAppearSymbolRoutine(reel, symbol, reelIndex));
  Play(IsNextWinSymbol(symbol->id) ? collectSymbolAppearSFX : dpSymbolAppearSFX);
}

Routine CollectWin1062::CollectWinRoutine() {
  co_await Seconds(resultDelay);
  // Exchange empties the lists, so each candy is handled once and the next spin starts with new
  // ones only.
  auto directPays = InSpinOrder(std::exchange(directPaySymbolList, {}));
  auto nextWins = InSpinOrder(std::exchange(nextWinSymbolList, {}));
  if (isFullLink && nextWins.empty()) {  // no candy can come that would take the sum
    for (auto& [cell, candy] : directPays) candy->SetVisual(Etc2);
    if (!directPays.empty()) co_await Seconds(notTrailDelay);
    co_return;
  }
  // Pays go in before any candy takes the sum. With 300 in the frame and new pays of 50 and 20,
  // every next-win candy of this spin receives 370.
  for (auto& [cell, candy] : directPays) co_await CollectIntoFrame(candy);
  for (auto& [cell, candy] : nextWins) co_await FillFromFrame(candy);
}

Routine CollectWin1062::CollectIntoFrame(Ref<Symbol> candy) {
  candy->SetVisual(Etc5);
  Play(dpSymbolTrailSFX);
  // The flight is not awaited; the delay below sets when the frame takes the amount, so the two
  // must be tuned together.
  Fly(nextWinEffectPool, candy->object->Position(), collectWinFrame->GetNextWinEffectPos());
  co_await Seconds(collectWinEffectDelay);
  nextWin += PayOf(candy->id);
  collectWinFrame->SetCollectWin(nextWin, false);
  candy->SetVisual(Etc8, 1);
  co_await Seconds(collectWinDelay);
}

Routine CollectWin1062::FillFromFrame(Ref<Symbol> candy) {
  Play(collectSymbolTrailSFX);
  Fly(setNextWinEffectPool, collectWinFrame->GetNextWinEffectPos(), candy->object->Position());
  collectWinFrame->SetCollectWinAtSymbol();
  co_await Seconds(setNextWinEffectDelay);
  candy->SetVisual(Etc4);
  // The sum is copied, not moved: nextWin stays as it is and keeps growing for later candies.
  CandyOf(candy)->SetNum(nextWin, dpTextDuration);
  co_await Seconds(setNextWinDelay);
  candy->SetVisual(Etc8);
}

// --- upgrade win

void UpgradeWin1062::Initialize(Ref<SlotMachine1062> machine) {
  Base::Initialize(machine);
  upgradeWinEffectPool = {upgradeWinEffect, effectRoot, UPGRADE_WIN_EFFECT_MAX_NUM};
}

void UpgradeWin1062::Set() {
  DimNormalSymbols(2);
  Base::Set();
  directPaySymbolList.clear();
  upgradeSymbolList.clear();
}

// Both kinds share one table. For an upgrade candy the value is what it adds to each paying candy.
void UpgradeWin1062::SetDirectPay(const std::vector<int64_t>& directPays,
                                  const std::vector<int64_t>& upgrades) {
  AddPays(LINK_DIRECT_PAY_SYMBOL_ID_LIST, directPays);
  AddPays(LINK_UPGRADE_SYMBOL_ID_LIST, upgrades);
}

void UpgradeWin1062::ContinueRoutine(const std::vector<std::string>& ids,
                                     const std::vector<int64_t>& pays) {
  Set();
  for (int i : SPIN_ORDERS) {
    const std::string& id = ids.at(i);
    if (!IsLinkSymbol(id)) continue;
    reelGroup->GetReel(i)->ChangeMainSymbol(MAIN_SYMBOL_INDEX, id);
    // Sticking the candy first shows its basic pay; the stored amount then replaces it.
    CandyOf(SetStickySymbol(*reelGroup->GetReel(i), i))->SetNum(pays.at(i));
  }
  upgradeSymbolList.clear();  // the pays have them already
  AnticipateIfNearlyFull();
}

Ref<Symbol> UpgradeWin1062::SetStickySymbol(BaseReel& reel, int reelIndex) {
  Ref<Symbol> candy = StickCandy(reel, reelIndex);
  if (!candy) return {};
  candy->SetVisual(Etc8, 1);
  (IsLinkDPSymbol(candy->id) ? directPaySymbolList : upgradeSymbolList)[reelIndex] = candy;
  return candy;
}

void UpgradeWin1062::OnReelStateEnd(int reelIndex, ReelState state, Ref<BaseReel> reel) {
  if (state == ReelState::Spin) OnReelLeavesSpin(reelIndex);
  if (state != ReelState::Slowdown) return;
  Ref<Symbol> symbol = reel->GetMainSymbol(MAIN_SYMBOL_INDEX);
  if (!IsLinkSymbol(symbol->id)) return;
  Play(IsLinkDPSymbol(symbol->id) ? dpSymbolAppearSFX : upgradeSymbolAppearSFX);
  StartRoutine(OnAppearSymbolRoutine(reel, symbol, reelIndex));
}

Routine UpgradeWin1062::UpgradeWinRoutine() {
  co_await Seconds(resultDelay);
  // Upgrades are taken out of their list and act once. The paying candies are only copied, so they
  // stay open to later upgrades, and those that landed in this spin are included.
  auto upgrades = InSpinOrder(std::exchange(upgradeSymbolList, {}));
  auto candies = InSpinOrder(directPaySymbolList);
  for (auto& [from, upgrade] : upgrades) {
    upgrade->SetVisual(Etc8);
    // One after another: two upgrades and three candies make six flights in a row.
    for (auto& [to, candy] : candies) co_await Upgrade(upgrade, candy);
  }
}

Routine UpgradeWin1062::Upgrade(Ref<Symbol> upgrade, Ref<Symbol> candy) {
  upgrade->SetVisual(Etc7);
  Play(upgradeSymbolTrailSFX);
  Fly(upgradeWinEffectPool, upgrade->object->Position(), candy->object->Position());
  co_await Seconds(upgradeSymbolDelay);
  candy->SetVisual(Etc6);
  // Adds to the number on the candy, so earlier upgrades are kept: 100 with an upgrade of 20
  // becomes 120, and a second one makes 140.
  CandyOf(candy)->AddNum(PayOf(upgrade->id), dpTextDuration);
  co_await Seconds(upgradeAfterDelay);
  candy->SetVisual(Etc8, 1);
  upgrade->SetVisual(Etc8);
}

}  // namespace slots::s1062
