/*
 * Holds the steps from which the restore workers are built: putting symbols back into the cells,
 * adding earlier winnings, replaying wilds and events, and re-entering free or bonus games. OnInit
 * must come first, since nearly everything goes through the controller it stores. The saved record
 * supplies the spins, and GameStartDone hands one of them to the game's logic, after which
 * Result() is read for scores and events. For that reason workers take a result before they use
 * the helpers that depend on it.
 */
#include "slots/legacy/states/restore_base.h"

#include "slots/legacy/components/buttons/button_state.h"
#include "slots/legacy/components/display/stage.h"
#include "slots/legacy/components/features/bonus_standard.h"
#include "slots/legacy/components/features/free_standard.h"
#include "slots/legacy/features/attach_events.h"
#include "slots/legacy/features/multiplier.h"
#include "slots/legacy/features/special_symbols.h"
#include "slots/legacy/features/sticky_wild.h"
#include "slots/legacy/features/wild_effects.h"
#include "slots/legacy/flow/spin_states.h"
#include "slots/legacy/host/animator_director.h"
#include "slots/legacy/host/base_client.h"
#include "slots/legacy/hub/hub.h"
#include "slots/legacy/records/game_event.h"
#include "slots/legacy/reels/reel_event_standard.h"
#include "slots/legacy/reels/reel_manager.h"

namespace client::legacy {

FIELDS(SlotGameRestoreBase)

namespace {

// The character's animations use these numbers.
constexpr int kBonusStartEvent = 3, kFreeStartEvent = 5;

// The older component is preferred when both are in the scene. With neither, nothing happens.
void SetEventState(int state) {
  if (auto older = FindInScene<SlotEventAnimation>())
    older->OnSetEventState(state);
  else if (auto newer = FindInScene<SlotMachineEventAnimation>())
    newer->OnSetEventState(state);
}

void PlayWonBonusScatters(const SlotGameReelEventStandard& standard, bool isPlay) {
  // Lists of two views or fewer are passed over; three is the least that counts as won.
  for (const SymbolViews& views : standard.bonusSymbolSprite)
    if (views.size() > 2)
      for (const Ref<SymbolSprite>& view : views) view->PlayScatter(isPlay, isPlay, false);
}

// For classic reels whose cells were not saved: the pieces of their strips around the symbols.
Grid<int> CellsAround(const Grid<int>& symbols, const ReelManager& reels) {
  Grid<int> cells(symbols.size());
  for (int i = 0; i < std::ssize(symbols); ++i) {
    ReelStripsSprite& reel = reels.Reel(i);
    // Lines the strip up so that the reel's first dealt symbol falls on the base line. If the
    // symbol is at strip index 12 and the base line is 3, the cells take the strip from index 9
    // on, and cell 3 gets index 12. The symbol's list must not be empty, as at(0) would throw.
    const int first = reel.GetChStripIndex(symbols[i].at(0)) - reel.BaseLine();
    for (int cell = 0; cell < std::ssize(reel.CurrentReel()); ++cell)
      cells[i].push_back(reel.GetStripValue(first + cell));
  }
  return cells;
}

}  // namespace

void SlotGameRestoreBase::OnInit(Ref<SlotGameController> controller) {
  gameController = controller;
  outGameQuest.emplace(FindInScene<BaseClient>());
}
void SlotGameRestoreBase::OnInit(Ref<SlotGameController> controller,
                                 Ref<SlotGameStateMainInit> mainInit,
                                 Ref<SlotGameButtonState> buttonState) {
  // A virtual call, so a worker that overrides the shorter OnInit is also set up properly on the
  // older flow.
  OnInit(controller);
  slotGameStateMainInit = mainInit;
  slotGameButtonState = buttonState;
}

Routine SlotGameRestoreBase::OnRestoreGame() { co_await NextFrame(); }

RestoreDataManager& SlotGameRestoreBase::Record() const { return gameController->restoreData; }
const SlotInfoGameStart& SlotGameRestoreBase::Result() const { return gameController->Result(); }
ReelManager& SlotGameRestoreBase::Reels(bool isMain) const {
  const SlotGameReelManagerBase& sets = *gameController->reelManager;
  return isMain ? sets.Main() : sets.Free();
}
void SlotGameRestoreBase::TakeMainResult() {
  gameController->logic->GameStartDone(Record().mainGameData);
}

// --- money --------------------------------------------------------------------------------------

void SlotGameRestoreBase::OnAddScore(int64_t score) {
  gameController->OnAddScore({Value(), "", score, false});
}

void SlotGameRestoreBase::OnAddFreeGameScore() {
  const SlotInfoGameStart& result = Result();
  // Leaves what was won before the saved free spin. With a free total of 1000, a spin score of
  // 150, a scatter score of 2 at a bet of 100, and no extra, this is 1000 - 150 - 200 = 650. The
  // max keeps a negative extra amount from raising the score.
  const int64_t score = result.TotalFreeScore - result.TotalScore -
                        result.FreeScatterScore() * gameController->money->BetMoney() -
                        std::max<int64_t>(result.AddFreeResultScore, 0);
  gameController->freeGameController->AddFreeGameScore(score);
  OnAddScore(score);
}

void SlotGameRestoreBase::OnAddFreeGameScoreResult() {
  // The free game's own counter leaves the extra amount out. With a total of 1000 and an extra of
  // 300 it gets 700, while the player's score gets 1000 if the extra has been played and 700
  // otherwise.
  const int64_t extra = std::max<int64_t>(Result().AddFreeResultScore, 0);
  const int64_t score = Result().TotalFreeScore - extra;
  gameController->freeGameController->AddFreeGameScore(score);
  // With step data, the bonus game that brings the extra amount has been played.
  const bool hasExtra = UseFunc(Flag::VOZIVAZIZERAREV_FREE) && !Record().restoreData.empty();
  OnAddScore(hasExtra ? score + extra : score);
}

// --- reels --------------------------------------------------------------------------------------

Grid<int> SlotGameRestoreBase::GetDisplaySymbolParse(std::span<const uint8_t> data) const {
  constexpr size_t kReels = 3, kCells = 9;
  Grid<int> symbols;
  // Too little data gives an empty grid, which OnRestoreReel takes as the sign to rebuild the
  // cells from the strips.
  if (data.size() < kReels * kCells) return symbols;
  // Takes the last 27 bytes as three reels of nine cells, one byte per symbol. Of 30 bytes, the
  // first three belong to something else and are skipped.
  for (data = data.last(kReels * kCells); !data.empty(); data = data.subspan(kCells))
    symbols.emplace_back(data.begin(), data.begin() + kCells);
  return symbols;
}

void SlotGameRestoreBase::SetCell(ReelSprite& cell, int symbol, bool withView) {
  // CreateSymbol returns a view without a parent, so the cell has to adopt it here.
  if (withView) cell.AddChild(SymbolManagerSprite::Instance().CreateSymbol(symbol)->object, true);
  cell.ChangeReel(cell.StripIndex, symbol);
}

void SlotGameRestoreBase::OnRestoreReel(bool isMain, bool isShown) {
  ReelManager& reels = Reels(isMain);
  const bool isClassic = UseFunc(Flag::CLASSIC);
  // The record must hold the spin for the chosen reels, since it is dereferenced without a check.
  const Grid<int>& dealt =
      (isMain ? Record().mainGameData : Record().freeGameData)->DisplaySymbolInfo;
  Grid<int> symbols = isClassic ? GetDisplaySymbolParse(Record().restoreData) : dealt;
  // This matters for classic reels whose data was too short. An empty deal stays empty and the
  // loop below does nothing.
  if (symbols.empty()) symbols = CellsAround(dealt, reels);
  for (int i = 0; i < std::ssize(symbols); ++i) {
    ReelStripsSprite& reel = reels.Reel(i);
    for (int row = 0; row < std::ssize(symbols[i]); ++row)
      SetCell(isClassic ? reel.GetReel(row) : reel.GetLineIndexReel(row), symbols[i][row],
              !isClassic);
  }
  // Hides the strips. The routine is started on the reel manager rather than on this worker, and
  // is not waited for.
  if (!isShown) reels.StartRoutine(reels.ChangeReelStripsActive(false, 0));
}

void SlotGameRestoreBase::OnRestoreChangeWildSymbol(const CellEvents& events, bool isMain) {
  const int wild = gameController->Model().gameInitInfo->WildSymbol();
  for (int reel = 0; reel < std::ssize(events); ++reel)
    for (int row = 0; row < std::ssize(events[reel]); ++row)
      if (SlotGameEvent::HasEvent(events[reel][row], SlotGameEvent::AttachWild))
        SetCell(Reels(isMain).Reel(reel).GetLineIndexReel(row), wild, true);
}

void SlotGameRestoreBase::OnRestoreAttachWild(bool isMain) {
  // The events are those of the main spin in either case; isMain chooses just the reels on which
  // the wilds appear.
  OnRestoreChangeWildSymbol(Record().mainGameData->WinReelInfo, isMain);
}

Routine SlotGameRestoreBase::OnRestoreVidUrOredidiWild() {
  const CellEvents& events = Result().WinEventInfo;
  // The first value of the first reel tells the kind of wild: zero means none, positive turns the
  // marked cells wild, and negative brings in the wild blocks.
  if (events.empty() || events[0].empty() || events[0][0] == 0) co_return;
  // The sign is that of the low 32 bits: 4294967295 arrives as a positive 64-bit number but counts
  // as -1 here.
  if (static_cast<int32_t>(events[0][0]) >= 0)
    OnRestoreChangeWildSymbol(Result().WinReelInfo, true);
  else
    co_await FindInScene<WildBlockEffect>()->InitWildBlock(Result().WinReelInfo,
                                                           WildEffectStyle::DID_ED_EZAZIZ);
}

Routine SlotGameRestoreBase::OnRestoreRaruvIrazerevWild() {
  constexpr int kCredit = 2, kWilds = 3;
  const CellEvents& events = Result().WinEventInfo;
  if (events.empty() || events[0].size() < 2) co_return;
  // The first reel holds a kind and a value. For wilds, a negative value brings in blocks, a
  // positive one changes cells on the free reels, and zero does nothing. For a credit the value is
  // in bets, so 5 at a bet of 100 adds 500 to the free game's score and to the player's.
  const int64_t kind = events[0][0], value = events[0][1];
  if (kind == kWilds && value < 0) {
    co_await FindInScene<WildBlockEffect>()->InitWildBlock(Result().WinReelInfo,
                                                           WildEffectStyle::RARUV_IRAZEREV);
  } else if (kind == kWilds && value > 0) {
    OnRestoreChangeWildSymbol(Result().WinReelInfo, false);
  } else if (kind == kCredit) {
    const int64_t score = value * gameController->money->BetMoney();
    gameController->freeGameController->AddFreeGameScore(score);
    OnAddScore(score);
  }
}

void SlotGameRestoreBase::OnRestoreReelEvent() {
  const CellEvents& events = Result().WinReelInfo;
  for (int reel = 0; reel < std::ssize(events); ++reel)
    for (int row = 0; row < std::ssize(events[reel]); ++row)
      gameController->reelEvent->ShowSymbolEvent(reel, row, events[reel][row]);
  // Added spins and scores were shown before the player left.
  if (auto standard = FindInScene<SlotGameReelEventStandard>();
      standard && standard->specialSymbolEvent)
    standard->specialSymbolEvent->Init();
}

void SlotGameRestoreBase::OnPlayBonusScatter(SlotGameReelEventStandard& standard) {
  PlayWonBonusScatters(standard, true);
  // Cleared last, because playing goes through the same lists.
  standard.ClearBonusSymbolSprite();
}
// Takes a Ref by value, since a coroutine keeps its own copy of that during the four-second wait.
Routine SlotGameRestoreBase::OnStopBonusScatter(Ref<SlotGameReelEventStandard> standard) {
  co_await Seconds(4);
  PlayWonBonusScatters(*standard, false);
}

// Like the two below, this does nothing when the scene lacks the component, so workers can call it
// for any design.
void SlotGameRestoreBase::OnRestoreStickWild() {
  if (auto event = FindInScene<SlotMachineStickyWildEvent>()) event->RestoreSticky();
}
void SlotGameRestoreBase::OnRestoreBlockWild() {
  if (auto event = FindInScene<SlotMachineBlockWildEvent>()) event->OnRestoreBlockWild();
}
void SlotGameRestoreBase::OnRestoreMultiplier() {
  if (auto event = FindInScene<SlotMachineMultiplierEvent>()) event->OnRestoreMultiplier();
}

// --- features -----------------------------------------------------------------------------------

Routine SlotGameRestoreBase::OnFreeGameSetting(bool recalculate) {
  OnRestoreReel(true, true);
  Ref<SlotGameControllerFreeStandard> older = FindInScene<SlotGameControllerFreeStandard>();
  if (older && older->freeGUIEvent) {
    older->freeGUIEvent->object->SetActive(true);
    older->freeGUIEvent->SetTrigger("freeEnter");
  } else if (!older && gameController->slotMachineAnimatorDirector) {
    gameController->slotMachineAnimatorDirector->SlotMachineSetTrigger("free_restore");
  }
  SetEventState(kFreeStartEvent);

  // The order matters. The main result is taken and copied to SavedGameStartInfo first, because
  // the saved free spin then replaces it as the current result. Without a free spin the main
  // result stays current.
  TakeMainResult();
  gameController->SavedGameStartInfo = Result().Copy();
  if (Record().freeGameData) gameController->logic->GameStartDone(Record().freeGameData);
  gameController->IsFreeGame = true;
  gameController->sound->PlayFreeBgm();  // the opening has begun that of the main game
  // Spins won by the current result are left out when recalculating: of 15 in total with 5 just
  // won, 10 are shown.
  const int left = Result().TotalFreeCount - (recalculate ? Result().FreeGameCount() : 0);
  StartRoutine(gameController->freeGameController->UpdateFreeGameCount(left));
  gameController->interfaceManager->OnUpdateFreeGameCount(left);

  if (older)
    co_await older->UseFreeStrips();
  else
    co_await FindInScene<SlotMachineGameControllerFreeStandard>()->UseFreeStrips();
  co_await Seconds(0.5);
}

bool SlotGameRestoreBase::RestartBonusGame(std::vector<double> extra) {
  SetEventState(kBonusStartEvent);
  gameController->IsBonusGame = true;
  Ref<SceneObject> game = gameController->bonusGameController->bonusGameObject;
  if (!game) {
    zqDebug::LogError("BonusGameObject is not exist.");
    return false;
  }
  const SlotBonusGameInfo info =
      FindInScene<SlotGameControllerBonusCommon>()->GameInfo(std::move(extra));
  // The bonus game receives its saved bytes together with fresh information about the game, and
  // goes on from there by itself.
  game->SendMessage("RestartBonusGame", SlotInfoRestoreDataBonus{Record().restoreData, info},
                    kRequireReceiver);
  gameController->sound->audioBgmSource->Stop();
  return true;
}

}  // namespace client::legacy
