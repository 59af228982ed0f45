/*
 * Runs a second reel set over the main one and turns whole reels into a single symbol. The first
 * half builds that set from rotated copies of one strip, shows it, and picks out its cells by line
 * for the games that use it. The second half gathers one symbol for each affected reel, then lets
 * the director's clip drive the change through callbacks. Both halves count cells from the reel's
 * base line, since a reel has cells outside the lines too. ShowMysteryEvent and StartLineEvent
 * meet in isShowEvent_: the one waits until the other lowers it.
 */
#include "slots/legacy/themes/vizudur/reels.h"

#include "engine/ui/description.h"
#include "slots/legacy/components/buttons/button_state.h"
#include "slots/legacy/design/shuffle.h"
#include "slots/legacy/host/animator_director.h"
#include "slots/legacy/hub/hub.h"

namespace client::legacy {

FIELDS(PharaohExtendReelManager)
FIELDS(SlotMachinePharaohSymbolEvent)
METHODS(SlotMachinePharaohSymbolEvent, StartLineEvent)

// --- the second reel set ------------------------------------------------------------------------

namespace {

int AwardCell(const ReelStripsSprite& reel, int line) {
  return reel.BaseLine() + (line == 0 || line == 2 ? line : 1);
}

}  // namespace

Grid<int> PharaohExtendReelManager::StripsFrom(std::vector<int> strip) {
  Grid<int> strips;
  for (int reel = 0; reel < kReels; ++reel) {
    strips.push_back(strip);
    // Each reel begins a fifth of the strip after the one before. With 20 entries the step is 4,
    // so the reels begin at entries 0, 4, 8, 12 and 16. Below 5 entries the step is 0 and all
    // reels are alike.
    std::ranges::rotate(strip, strip.begin() + std::ssize(strip) / kReels);
  }
  return strips;
}

// Needs a ReelManager on the same object, and comes before every other use of reelManager. The set
// stays hidden until PutUp.
void PharaohExtendReelManager::Init() {
  reelManager = GetComponent<ReelManager>();
  ClearSendMessageTarget();
  ReelStripsSetActive(false);
}

void PharaohExtendReelManager::InitReelStrips(const Grid<int>& strips, int rows, int columns) {
  reelManager->InitReelStrips(strips, rows, columns, reelManager->reelWidth,
                              reelManager->symbolSpace, 0);
  InitReelPostion();
}

void PharaohExtendReelManager::PutUp(const Grid<int>& strips) {
  // The size comes from the machine's start data, not from kRows and kReels.
  const SlotInfoGameInit& machine = *Hub().Model().gameInitInfo;
  ReelStripsSetActive(true);
  InitReelStrips(strips, machine.Row, machine.Col);
  ShowExtendReelManager();
  CopyReelSpeed();
}

void PharaohExtendReelManager::ReelStripsSetActive(bool active) {
  for (const auto& reel : reelManager->reelStripsList) reel->object->SetActive(active);
}

void PharaohExtendReelManager::AddSendMessageTarget(Ref<SceneObject> target) {
  reelManager->OnSendMessageTargets.push_back(target);
}

void PharaohExtendReelManager::RemoveSendMessageTarget(Ref<SceneObject> target) {
  std::erase(reelManager->OnSendMessageTargets, target);
}

void PharaohExtendReelManager::SelectSymbolIndex(const Grid<int>& symbols) {
  // The grid needs an entry for each reel, as at() throws on a missing one. Surplus entries are
  // ignored.
  for (int i = 0; i < reelManager->ReelCount(); ++i) SelectSymbolIndex(i, symbols.at(i));
}

void PharaohExtendReelManager::SelectSymbolIndex(int index, std::span<const int> symbols) {
  reelManager->Reel(index).SelectReelClean();
  reelManager->Reel(index).SelectSymbolIndex(symbols);
}

void PharaohExtendReelManager::ChangeSymbolType(int type) const {
  for (const ReelSprite& cell : GetTotalSymbols()) cell.symbol->SetType(type);
}

auto PharaohExtendReelManager::GetAwardLineSymbols(int line) const -> Cells {
  Cells cells;
  for (const auto& reel : reelManager->reelStripsList)
    cells.push_back(reel->GetReel(AwardCell(*reel, line)));
  return cells;
}

auto PharaohExtendReelManager::GetNotAwardSymbols(int line) const -> Cells {
  Cells cells;
  for (const auto& reel : reelManager->reelStripsList)
    for (int i = 1; i + 1 < std::ssize(reel->CurrentReel()); ++i)
      if (i != AwardCell(*reel, line)) cells.push_back(reel->GetReel(i));
  return cells;
}

auto PharaohExtendReelManager::GetTotalSymbols() const -> Cells {
  Cells cells;
  for (const auto& reel : reelManager->reelStripsList)
    cells.insert(cells.end(), reel->CurrentReel().begin(), reel->CurrentReel().end());
  return cells;
}

// --- mystery reels ------------------------------------------------------------------------------

void SlotMachinePharaohSymbolEvent::SaveAttachWild(int reelIndex, int lineIndex) {
  SaveAttachSymbol(reelIndex, lineIndex, WildSymbol());
}

void SlotMachinePharaohSymbolEvent::SaveAttachSymbol(int reelIndex, int, int value) {
  // emplace keeps the symbol a reel already has, so a later one for the same reel is dropped.
  symbolValueList.emplace(reelIndex, value);
  isShowEvent_ = true;
}

Routine SlotMachinePharaohSymbolEvent::ShowMysteryEvent() {
  FindInScene<SlotMachineGameButtonState>()->OnSpinButtonEnable(false);
  Hub().slotMachineAnimatorDirector->SlotMachineSetTrigger("free_mystery_op");
  // The trigger is set even if nothing was saved, but then isShowEvent_ is false and there is no
  // wait.
  co_await While([this] { return isShowEvent_; });
}

void SlotMachinePharaohSymbolEvent::OnChangeSymbolEvent(float index) {
  // The clip may call this for reels without a saved symbol, which stay as they are. Reel and
  // symbol are passed by value, so clearing the map doesn't disturb a change that is under way.
  if (auto saved = symbolValueList.find(static_cast<int>(index)); saved != symbolValueList.end())
    StartRoutine(ChangeReel(saved->first, saved->second));
}

Routine SlotMachinePharaohSymbolEvent::ChangeReel(int reel, int symbol) {
  const Ref<ReelStripsSprite> strip = CurrentReels().reelStripsList.at(reel);
  for (int cell = 0; cell < std::ssize(strip->CurrentReel()); ++cell) {
    LaySymbol(CurrentReels(), {reel, cell - strip->BaseLine()}, symbol);
    co_await Seconds(0.03);
  }
}

Routine SlotMachinePharaohSymbolEvent::StartLineEvent() {
  std::vector<int> reels;
  for (const auto& [reel, symbol] : symbolValueList) reels.push_back(reel);
  // The map is sorted by reel, so without this the reels would be pointed out from left to right.
  ShuffleManager::Out::Shuffle(reels);
  for (int reel : reels) {
    pointedOut_.push_back(reel);
    // The director counts reels from 1. Two reels take 5 seconds in all: one each, then the final
    // three.
    Hub().slotMachineAnimatorDirector->SlotMachineSetInteger("free_mystery_line", reel + 1);
    co_await Seconds(1);
  }
  co_await Seconds(3);
  // The symbols must last until here, as OnChangeSymbolEvent looks them up during the clip. Both
  // lists go without a wait between them, because Describe looks up each pointed out reel with
  // at(). Lowering the flag lets ShowMysteryEvent end.
  symbolValueList.clear();
  pointedOut_.clear();
  isShowEvent_ = false;
}

void SlotMachinePharaohSymbolEvent::Describe(Description& out) {
  for (int reel : pointedOut_)
    out.Line(Format("Reel {0} turns into symbol {1}", reel + 1, symbolValueList.at(reel)));
}

}  // namespace client::legacy
