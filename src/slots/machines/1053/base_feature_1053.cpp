/*
 * Runs the base game's board, where each cell is a reel of its own, and the animators of the
 * cabinet around it. OnCreated hooks the reel events, Initialize supplies the strips, and
 * SetupReelSetInfo groups the reels into columns. As reels land, OnReelStateEnd passes each
 * finished column to OnColumnLanded, which plays the sounds and counts scatters in scatterCount_.
 * That count relies on the columns landing from left to right.
 */
#include "slots/machines/1053/base_feature_1053.h"

#include "slots/framework/reels/strips/reel_strip_feed.h"
#include "slots/machines/1053/bingo/bingo_feature_1053.h"
#include "slots/machines/1053/slot_machine_1053.h"
#include "slots/machines/1053/util_1053.h"
#include "slots/machines/1053/views/direct_pay_1053.h"
#include "slots/machines/1053/views/displays_1053.h"
#include "slots/machines/1053/views/super_bonus_hud_1053.h"

namespace slots::s1053 {

namespace {

// Counted in columns, not symbols: two scatters in one column add one.
constexpr int kScattersNeeded = 3;

std::vector<int> ReelsOfColumn(int column) {
  std::vector<int> reels;
  // Indexes run along the rows, so column 2 of the five gives 2, 7, 12, 17 and 22.
  for (int row = 0; row < ROWS; ++row) reels.push_back(Coordinate{row, column}.Index());
  return reels;
}

bool IsBomb(const Symbol& symbol) {
  return BingoFeature1053::IsDirectPaySymbol(NumberOf(symbol.id));
}

}  // namespace

FIELDS(BaseFeature1053, reelGroup, machineAnimator, bgAnimator, superBonusHUD, extraManager,
       sfxReelStop, sfxBombAppear, sfxBaseFreeAppeardScatters, mergeMachineDuration,
       toDropMachineDuration, firstStopInterval, eachStopInterval)

// --- set-up

void BaseFeature1053::OnCreated() {
  reelGroup->OnStateStart.Add(this, &BaseFeature1053::OnReelStateStart);
  reelGroup->OnStateEnd.Add(this, &BaseFeature1053::OnReelStateEnd);
}

void BaseFeature1053::Initialize(Ref<SlotMachine1053> machine, bool isDummy) {
  slotMachine_ = machine;
  if (isDummy) {
    SetupDummyReel();
  } else {
    machine->Info->UpdateNextReels();
    reelGroup->GetComponent<ReelStripFeed>()->OnReelStripChanged();
  }
  // Comes last because the reels need their strips, dummy or real, before they are initialized.
  InitializeEachReel(*reelGroup);
}

void BaseFeature1053::SetupDummyReel() {
  std::vector<std::string> strips(BOARD_SIZE);
  // Builds one comma-separated strip of ten ids for each cell. The draw is bounded by 1 and 10, so
  // the wild's id 11 cannot turn up.
  for (std::string& strip : strips)
    for (int i = 0; i < DUMMY_REELSTRIP_LENGTH; ++i)
      strip += (i == 0 ? "" : ",") + std::to_string(RandomInt(1, 10));
  reelGroup->GetComponent<ReelStripFeed>()->Feed(strips);
}

// Until this has run, baseWildSymbol_ is empty and BaseWildIdle does nothing.
void BaseFeature1053::SetupWildSticky() {
  Ref<Symbol> wild = StickInCell(*GetReel(WildReelIndex), WILD_SYMBOL_ID);
  wild->SetAdditionalSortingOrder(WILD_SYMBOL_ORDER);
  baseWildSymbol_ = wild->GetComponent<BaseWildSymbol1053>();
  baseWildSymbol_->Init(extraManager);
}

void BaseFeature1053::SetupReelSetInfo() {
  slotMachine_->SetSpinReelIndex(CellsByColumn(BASE_COL, BASE_ROW));
  // Old sets are removed first, or a second call would add the columns again.
  reelGroup->RemoveReelSetAll();
  for (int column = 0; column < BASE_COL; ++column) {
    reelGroup->AddReelSet(ReelsOfColumn(column));
    reelGroup->GetReelInfo(column).stopIntervalDefault =
        column == 0 ? firstStopInterval : eachStopInterval;
  }
}

// --- a spin

Ref<BaseReel> BaseFeature1053::GetReel(int index) const { return reelGroup->GetReel(index); }

std::map<int, Ref<BaseReel>> BaseFeature1053::GetBombSymbolInfos() const {
  std::map<int, Ref<BaseReel>> bombs;
  // Column() counts the single-cell reels here, and row 0 is the one symbol that each contributes.
  for (int index = 0; index < reelGroup->Column(); ++index)
    if (IsBomb(*GetReel(index)->GetMainSymbol(0))) bombs.emplace(index, GetReel(index));
  return bombs;
}

void BaseFeature1053::OnReelStateStart(int reelIndex, ReelState state, Ref<BaseReel>) {
  // Reel 0 stands for the whole board, so the wild is set to idle once and not for each reel.
  if (reelIndex == 0 && state == ReelState::Spin) BaseWildIdle();
}

void BaseFeature1053::OnReelStateEnd(int reelIndex, ReelState state, Ref<BaseReel> reel) {
  if (state != ReelState::Slowdown) return;
  if (auto directPay = reel->GetMainSymbol(0)->GetComponent<DirectPaySymbol1053>())
    directPay->ChangeTextColorForBet(slotMachine_->GetCurrentTotalBet());
  // Reel 0 opens a new count, before its column is evaluated below.
  if (reelIndex == 0) scatterCount_ = 0;
  // The bottom reel closes its column: for reel 22, 22 / 5 is row 4 and 22 % 5 is column 2. The
  // reels above it must have landed by then.
  if (reelIndex / BASE_COL == BASE_ROW - 1) OnColumnLanded(reelIndex % BASE_COL);
  // Checked after the last column has been counted. With too few scatters, those already showing
  // their visual go back to idle.
  if (reelIndex != BOARD_SIZE - 1 || scatterCount_ >= kScattersNeeded) return;
  auto calm = [](Symbol& symbol) {
    if (symbol.isScatter) symbol.SetVisual(SymbolVisualType::Idle);
  };
  SlotMachineUtil1053::LoopMainSymbol(*reelGroup, calm, false);
}

void BaseFeature1053::OnColumnLanded(int column) {
  bool hasBomb = false;
  std::vector<Ref<Symbol>> scatters;
  for (int index : ReelsOfColumn(column)) {
    Ref<Symbol> symbol = GetReel(index)->GetMainSymbol(0);
    hasBomb |= IsBomb(*symbol);
    if (symbol->isScatter) scatters.push_back(symbol);
  }
  Play(sfxReelStop);
  if (hasBomb) Play(sfxBombAppear);
  if (scatters.empty()) return;
  int columnsLeft = BASE_COL - 1 - column;
  // Skips the show when three can no longer be reached. A first scatter in column 2 leaves 1 + 2 =
  // 3 and plays; in column 3 it is 1 + 1 = 2 and stays quiet. The count goes up either way.
  if (++scatterCount_ + columnsLeft < kScattersNeeded) return;
  for (const Ref<Symbol>& scatter : scatters) scatter->SetVisual(SymbolVisualType::Etc3);
  Play(ItemAt(sfxBaseFreeAppeardScatters, scatterCount_ - 1));
}

void BaseFeature1053::BaseWildIdle() {
  if (baseWildSymbol_) baseWildSymbol_->Idle();
}

// --- the cabinet

void BaseFeature1053::HitMachine(bool isFreespin) {
  SetTrigger(machineAnimator, isFreespin ? "FreeBingoHit" : "NormalBingoHit");
}

Routine BaseFeature1053::MergeMachine() {
  superBonusHUD->Disappear();
  SetTrigger(machineAnimator, "Merge");
  // The wait is a fixed time and does not follow the animator, so the duration must fit the
  // animation.
  co_await Seconds(mergeMachineDuration);
}

Routine BaseFeature1053::ToDropMachine() {
  superBonusHUD->Appear();
  SetTrigger(machineAnimator, "ToDrop");
  // The gauge is brought back before the machine checks it.
  slotMachine_->CheckSuperBonusHUD();
  co_await Seconds(toDropMachineDuration);
}

void BaseFeature1053::ActiveMachine(bool isFreespin) {
  // The reel group is shown here as well, although UnactiveMachine does not hide it by name.
  ShowAll(object, reelGroup->object, machineAnimator->object);
  SetTrigger(machineAnimator, isFreespin ? "SkipMerge" : "Idle");
}

void BaseFeature1053::UnactiveMachine() { HideAll(object, machineAnimator->object); }

}  // namespace slots::s1053
