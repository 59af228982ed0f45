/*
 * Runs the exchange between a machine's logic and the slot server. Outgoing calls copy the bet
 * from the hub into the client's fields and send a request; parsed answers arrive at the
 * overrides, which correct the symbol layout and hand the records to the logic. Opening, saving
 * and resetting share the restore record of the logic's controller. It has to be filled before
 * GameInit is called, because the older flow restores inside that call.
 */
#include "slots/legacy/host/in_game_network.h"

#include "engine/ui/input.h"
#include "slots/legacy/hub/hub.h"
#include "slots/legacy/reels/reel_manager.h"
#include "slots/legacy/states/restore_older.h"

namespace client::legacy {

FIELDS(InGameNetwork, slotGameLogic)
METHODS(InGameNetwork, GameStart, GameEnd, ShowRestore)

namespace {

// The check comes before any formatting, so the long reel and bonus texts are built only while
// logging is active.
void LogResult(const SlotInfoGameStart& result) {
  if (!zqDebug::ActiveLog()) return;
  auto log = [](std::string_view name, const auto& value) {
    zqDebug::Log(Format("** {0} : {1}", name, value));
  };
  log("TotalScore", result.TotalScore);
  log("TotalFreeScore", result.TotalFreeScore);
  log("TotalFreeCount", result.TotalFreeCount);
  log("AddFreeResultScore", result.AddFreeResultScore);
  log("FreeResultMultiplier", result.FreeResultMultiplier());
  log("ReelInfo", ArrayExtensions::ToString(result.WinReelInfo, ", ", "\n"));
  // Entry 0 is the grade that was won, the later ones are progress: {2, 500, 60} logs a win of 2,
  // then Lv 1: 500 and Lv 2: 60.
  for (size_t i = 0; i < result.winJackpot.size(); ++i)
    if (i == 0)
      log("Win Jackpot", result.winJackpot[0]);
    else
      zqDebug::Log(Format("** Jackpot Progress Lv {0}: {1}", i, result.winJackpot[i]));
  log("FreeGameCount", result.FreeGameCount());
  log("FreeSymbolCount", result.FreeSymbolCount());
  log("FreeScatterScore", result.FreeScatterScore());
  log("FreeGameMultifly", result.FreeGameMultifly());
  log("BonusGameInfo", ArrayExtensions::ToString(result.BonusGameInfo, ", "));
}

}  // namespace

void InGameNetwork::OnCreated() { Input::Current().multiTouch = false; }

// Reaches through the logic to its controller, so slotGameLogic must be set by then.
RestoreDataManager& InGameNetwork::Record() const {
  return slotGameLogic->gameController->restoreData;
}

// The hub's list begins with the grade that is won.
void InGameNetwork::ShowJackpotProgress(std::vector<double> progress) const {
  if (progress.empty()) return;
  progress.insert(progress.begin(), 0);
  slotGameLogic->gameController->OnUpdateWinJackpot(progress);
}

// Changes the record in place, and the caller's handle points to the same one. A record may
// therefore pass through here just once, or its symbols would be rearranged again.
void InGameNetwork::OnChangeDisplaySymbolValue(Held<SlotInfoGameStart> result) {
  if (result && result->cryptoVersion <= 3 && !UseFunc(Flag::CLASSIC))
    result->DisplaySymbolInfo = ReelManager::GetChangeWantedValue(result->DisplaySymbolInfo);
}

// --- opening ------------------------------------------------------------------------------------

void InGameNetwork::OnInitGame(const InitAnswer& answer) {
  if (!answer.info) return POPUP_ErrorParsingData();
  SlotGameController& hub = *slotGameLogic->gameController;
  const Held<SlotInfoGameStart>& saved = answer.mainGameData;
  // The saved list already leads with a grade and goes on as it is; the answer's own list gets a
  // leading 0 for no win, so {1000, 60} becomes {0, 1000, 60}.
  if (!answer.jackpot.empty() && saved && !saved->winJackpot.empty())
    hub.OnUpdateWinJackpot(saved->winJackpot);
  else
    ShowJackpotProgress(answer.jackpot);

  RestoreDataManager& record = Record();
  record.ParseRestoreData(answer.restoreStepData);
  OnChangeDisplaySymbolValue(record.mainGameData = answer.mainGameData);
  OnChangeDisplaySymbolValue(record.freeGameData = answer.freeGameData);
  // Copies as many counters as both sides have: 7 saved ones fill the first 7 of 9 here and leave
  // the last two alone.
  std::copy_n(record.questData.begin(), std::min(record.questData.size(), QuestData.data.size()),
              QuestData.data.begin());

  const bool restores = RestoreLevel::CurrentLevel() != RestoreLevel::Level::None;
  // The older flow restores inside MainInit, which GameInit enters at once.
  if (restores && hub.machine && saved) {
    // Raised before isDataDone, so that the loading screen does not go away between the two.
    isRestore = true;
    FindInScene<SlotGameRestoreState>()->InitRestore();
  }
  slotGameLogic->GameInit(CurrentMoney, answer.info);
  if (!restores) StartRoutine(GameEnd());  // closes a game that the server may still hold
  isDataDone = true;
}

// --- a game -------------------------------------------------------------------------------------

void InGameNetwork::GameStart() {
  zqDebug::Log("GameStart~");
  const SlotGameController& hub = *slotGameLogic->gameController;
  betPerLine = hub.money->betPerLine;
  selectLine = hub.money->SelectLine;
  gameStartOption = slotGameLogic->gameOption.option;
  IsAutoSpin = hub.button->IsAutoSpin();
  SendMessage_GameStart();
}

void InGameNetwork::OnStartGame(Held<SlotInfoGameStart> result) {
  if (!result) return POPUP_ErrorParsingData();
  zqDebug::Log("================ GameStart Begin =================");
  OnChangeDisplaySymbolValue(result);
  if (RestoreLevel::CurrentLevel() == RestoreLevel::Level::Max)
    SendRestoreData(SavedStep::kSpinStarted);
  LogResult(*result);
  slotGameLogic->GameStartDone(result);
  zqDebug::Log("================ GameStart End ===================");
}

Routine InGameNetwork::GameEnd() {
  zqDebug::Log("GameEnd~");
  // Waiting steps are dropped. The one already sent must be answered first, since lastProtocol
  // remembers a single request and the end would replace it.
  BackupDataQueue.clear();
  co_await While([this] { return IsStepOpen(); });
  SendMessage_GameEnd();
  QuestData.Init();
}

void InGameNetwork::OnEndGame(const std::vector<double>& jackpot) {
  ShowJackpotProgress(jackpot);
  // Comes before GameEndDone, because the first step of a next spin sends along whatever data the
  // record still holds.
  ResetRestoreData();
  slotGameLogic->GameEndDone();
}

void InGameNetwork::OnError(ERROR_TYPE, PROTOCOL_TYPE protocol) {
  POPUP_ErrorServerNotResponse(static_cast<int>(protocol));
}

void InGameNetwork::OnUpdateMoney(int64_t money) {
  if (slotGameLogic) slotGameLogic->gameController->money->SetPlayPoint(money);
  zqDebug::Log(Format("Updated money to {0}", money));
}

// --- steps --------------------------------------------------------------------------------------

void InGameNetwork::SendRestoreData(int step) { SendRestoreData(step, Record().restoreData); }

void InGameNetwork::SendRestoreData(int step, Bytes data) {
  std::string line = Format("Step::{0}", step);
  for (uint8_t byte : data) line += Format(" [{0}]", byte);
  zqDebug::Log(line);
  RestoreDataManager& record = Record();
  // Kept as one byte, so a step has to lie within 0 to 255; 300 would be stored as 44.
  record.restoreStep = static_cast<uint8_t>(step);
  record.restoreData = std::move(data);
  SendMessage_BackupData(RestoreDataManager::GetBytes(record.restoreStep, record.restoreData));
}

void InGameNetwork::ResetRestoreData() {
  if (slotGameLogic) Record().restoreData.clear();
}

}  // namespace client::legacy
