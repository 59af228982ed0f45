/*
 * Keeps the progress of a spin bonus as a flat record of bytes and puts a resumed game back on
 * screen from it. In play, Clear starts the record, SaveTouchIndex notes a pulled lever and sends
 * the bytes, and ReelEnd closes a spin in memory, so its changes travel with the next pull. On
 * resuming, LoadBonusGameInfo takes the bytes and sets IsRestoreDataSuccess. The loaders do not
 * look at that flag themselves, so it has to be consulted before them.
 */
#include "slots/legacy/bonus/spin/restore.h"

#include "slots/legacy/bonus/spin/look.h"
#include "slots/legacy/bonus/spin/reels.h"
#include "slots/legacy/hub/hub.h"

namespace client::legacy {

FIELDS(SpinBonusGameRestore)

namespace {

// A spin starts at kSpinsAt + kReels * spin: with three reels, spin 4 takes bytes 16 to 18, just
// before kCurrentAt.
constexpr size_t kLeversAt = 1, kSpinsAt = 4, kCurrentAt = 19;

bool IsLeverMark(int entry) { return entry >= SpinBonusGameRestore::DRAG_READY; }
bool IsSpinOfRecord(int spin) { return spin >= 0 && spin < SpinBonus::kMostSpins; }

}  // namespace

auto SpinBonusGameRestore::Read(size_t first) const -> Symbols {
  return {SaveData.at(first), SaveData.at(first + 1), SaveData.at(first + 2)};
}
void SpinBonusGameRestore::Write(size_t first, const Symbols& symbols) {
  for (int symbol : symbols) SaveData.at(first++) = static_cast<uint8_t>(symbol);
}

auto SpinBonusGameRestore::CurrentSymbols() const -> Symbols { return Read(kCurrentAt); }
// LoadMainSymbol asks for spin -1 when no spin is finished, so an index outside the record has to
// give marks and not read other bytes.
auto SpinBonusGameRestore::SymbolsOfSpin(int spin) const -> Symbols {
  if (IsSpinOfRecord(spin)) return Read(kSpinsAt + SpinBonus::kReels * spin);
  return {DRAG_READY_QUESTION, DRAG_READY_QUESTION, DRAG_READY_QUESTION};
}

// --- saving

void SpinBonusGameRestore::Clear() {
  SaveData.assign(saveDataLength, DRAG_READY_QUESTION);
  // The fill also overwrote the count in byte 0, so this must come after it.
  SetCount(0);
}

void SpinBonusGameRestore::SaveTouchIndex(Ref<SceneObject> sender, int index, int currentSymbol,
                                          const Symbols& symbol) {
  // Levers begin at byte 1, so a reel counted from 1 is its own position; 0 would overwrite the
  // count.
  SaveData.at(index) = static_cast<uint8_t>(currentSymbol);
  Write(kCurrentAt, symbol);
  sender->SendMessage("OnSaveBonusGame", SaveData);
  zqDebug::Log(Format("SaveTouchIndex {0}", index));
}

void SpinBonusGameRestore::ReelEnd(int subNumber, int count) {
  Write(kLeversAt, {DRAG_READY, DRAG_READY, DRAG_READY});
  if (IsSpinOfRecord(subNumber))
    Write(kSpinsAt + SpinBonus::kReels * subNumber,
          GetComponent<SpinBonusGameRotateManager>()->currentSymbols);
  SetCount(count);
}

// --- resuming

void SpinBonusGameRestore::LoadBonusGameInfo(Bytes data) {
  SaveData = std::move(data);
  CheckRestoreData();
}

void SpinBonusGameRestore::CheckRestoreData() {
  // The size is tested before Count and max read the bytes, since both need a record that is not
  // empty.
  IsRestoreDataSuccess = Hub().Result().version != 0 && SaveData.size() == saveDataLength &&
                         Count() <= SpinBonus::kMostSpins &&
                         std::ranges::max(SaveData) <= DRAG_READY_QUESTION;
}

void SpinBonusGameRestore::RestoreBonusGame(int infoCount, const std::vector<int64_t>& pointList) {
  SpinBonusGameUIManager& look = *GetComponent<SpinBonusGameUIManager>();
  look.scoreManager.SetScoreManager(0);
  for (int spin = 0; spin < infoCount; ++spin) {
    look.scoreManager.AddWinScore(pointList.at(spin));
    look.subObjects.SetScore(spin, pointList[spin]);
  }
  LoadMainSymbol(infoCount);
  LoadSubSymbol(infoCount, pointList);
}

void SpinBonusGameRestore::LoadMainSymbol(int infoCount) {
  // Levers 2, 7, 7 after a spin of 4, 5, 1 show 2, 5, 1: reels not pulled again keep the last
  // spin's symbols.
  Symbols shown = Read(kLeversAt);
  for (size_t reel = 0; reel < shown.size(); ++reel)
    if (shown[reel] == DRAG_READY) shown[reel] = SymbolsOfSpin(infoCount - 1)[reel];
  SpinBonusGameRotateManager& reels = *GetComponent<SpinBonusGameRotateManager>();
  reels.SetAllReelStartPosition(shown);
  reels.symbols = shown;
}

void SpinBonusGameRestore::LoadSubSymbol(int infoCount, const std::vector<int64_t>& pointList) {
  SpinBonusGameUIManager& look = *GetComponent<SpinBonusGameUIManager>();
  SpinBonusGameUIManager::SubObjects& panels = look.subObjects;
  auto picture = [](int entry) { return IsLeverMark(entry) ? DRAG_READY : entry; };
  for (int spin = 0; spin < SpinBonus::kMostSpins; ++spin) {
    const auto [first, second, third] = SymbolsOfSpin(spin);
    if (look.IsVertical()) {
      panels.SetSymbol(spin, picture(first), picture(second), picture(third));
      if (spin < infoCount && pointList[spin] == 0) panels.FailPannel(spin);
    } else if (spin < std::ssize(pointList) && !IsLeverMark(first)) {
      pointList[spin] != 0 ? panels.SetSymbol(spin, first) : panels.FailSymbol(spin);
    }
  }
}

void SpinBonusGameRestore::LoadDragButton() {
  for (int reel = 0; int entry : Read(kLeversAt)) {
    GetComponent<SpinBonusGameUIManager>()->mainObjects.QuestionSetActive(
        reel, entry == DRAG_READY_QUESTION);
    GetComponent<SpinBonusGameRotateManager>()->SetTouchButton(reel++, IsLeverMark(entry));
  }
}

void SpinBonusGameRestore::LoadReelCount() {
  SpinBonusGameRotateManager& reels = *GetComponent<SpinBonusGameRotateManager>();
  // Levers 2, 7, 7 hold two marks, so each count becomes 3 - 2 = 1. A reel pulled before the break
  // counts as stopped too.
  reels.ReelCount = reels.ReelStartCount = reels.ReelEndCount =
      SpinBonus::kReels - static_cast<int>(std::ranges::count_if(Read(kLeversAt), IsLeverMark));
}

}  // namespace client::legacy
