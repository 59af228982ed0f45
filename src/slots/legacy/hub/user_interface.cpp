/*
 * Gives the events of a machine default handlers, most of which only write a log line, so that a
 * derived interface overrides just what it wants to show. Handlers that log and return a Routine
 * go through Logged, which has nothing to wait for and so doesn't hold up a caller that awaits it.
 * The countdown methods are different: they forward to the STO controller found at creation, and
 * drop the request if there is none. Starting a countdown or changing its callback also needs auto
 * spin, while ending one is possible without it.
 */
#include "slots/legacy/hub/user_interface.h"

#include "engine/core/scenes.h"
#include "slots/legacy/components/features/sto_controller.h"
#include "slots/legacy/hub/hub.h"

namespace client::legacy {

FIELDS(SlotGameUserInterfaceBase, scoreResult, exitSceneName)
METHODS(SlotGameUserInterfaceBase, OnGameMessage, OnGameScoreMessage, OnScoreResult,
        OnSTOEventCallback, OnSTOEventStart, OnSTOEventEnd, OnWinFreeGameCount, OnShowScoreEffect,
        OnExitGame)

STOCallback STOCallback::FromValue(const Value& value) {
  // This still empty callback is the result for a value that is no list or has fewer than two
  // entries. FromValue leaves action unset in all cases, so a message ends in the branch of
  // OnSTOEventCallback that uses target and name.
  STOCallback callback;
  const auto* list = value.Get<ValueList>();
  if (!list || list->size() < 2) return callback;
  // The two entries are read independently. A list of the number 5 and the text "Pick" leaves the
  // target unset but still gives methodName "Pick".
  if ((*list)[0].Get<Ref<Object>>()) callback.target = (*list)[0].As<Ref<SceneObject>>();
  if (const auto* name = (*list)[1].Get<std::string>()) callback.methodName = *name;
  return callback;
}

using UI = SlotGameUserInterfaceBase;

// The search may find nothing, so the countdown methods test the field before use. Binding a
// design can put another controller here later.
void UI::OnCreated() { stoController = FindInScene<SlotGameSTOController>(); }

void UI::Log(std::string_view message) const {
  zqDebug::Log("SlotGameUserInterface >> " + std::string(message));
}

// The text is taken by value because a coroutine keeps its parameters in its own frame. Callers
// pass temporaries, which a view or reference could outlive.
Routine UI::Logged(std::string message) const {
  Log(message);
  co_return;
}

void UI::OnExitGame() {
  OnSystemMessage(MESSAGE_TYPE::NOTIFY, "Exit Game");
  Scenes::Current().Load(exitSceneName);
}

void UI::OnSystemMessage(MESSAGE_TYPE type, std::string_view message) {
  switch (type) {
    case MESSAGE_TYPE::NOTIFY: return zqDebug::Log(message);
    case MESSAGE_TYPE::WARNING: return zqDebug::LogWarning(message);
    case MESSAGE_TYPE::ERROR: return zqDebug::LogError(message);
  }
  // Reached only by a value outside the three enumerators, such as one cast from a number, since
  // the cases above all return.
  zqDebug::LogError("Unknown MESSAGE_TYPE");
}

// Unlike its neighbours, it writes no log line.
Routine UI::OnSetState(SlotGameState) { co_return; }
void UI::OnGameMessage(std::string_view message) { Log(Format("GameMessage >> {0}", message)); }
void UI::OnErrorNotEnoughMoney() { OnSystemMessage(MESSAGE_TYPE::ERROR, "Money is not enough."); }
void UI::OnErrorServerNotResponse() {
  OnSystemMessage(MESSAGE_TYPE::ERROR, "Server is not response.");
}
void UI::OnUpdateTotalScore(int64_t score) { Log(Format("TotalScore is updated to {0}", score)); }
void UI::OnUpdateBaseMultiplier(int multiplier) {
  Log(Format("BaseMultiplier is updated to {0}", multiplier));
}
// Not a coroutine itself: the text is formatted during the call, and only the finished string goes
// into the routine.
Routine UI::OnWinFreeGameCount(int count) {
  return Logged(Format("WinFreeGameCount is {0}", count));
}
void UI::OnUpdateFreeGameCount(int count) { Log(Format("FreeGameCount is updated to {0}", count)); }
void UI::OnUpdateJackpotPrize(const std::vector<double>&) { Log("UpdateJackpotPrize"); }
Routine UI::OnAwardJackpotIntro() { return Logged("OnAwardJackpotIntro"); }
Routine UI::OnAwardJackpotPrize(std::vector<double>) { return Logged("OnAwardJackpotPrize"); }
Routine UI::OnAwardOutGameJackpotCheck() { return Logged("OnAwardOutGameJackpotCheck"); }
Routine UI::OnAwardTournamentPrize() { return Logged("OnAwardTournamentPrize"); }
void UI::OnStopJackpotPrize() { Log("StopJackpotPrize"); }
void UI::OnStartBonusGame() { Log("StartBonusGame"); }
void UI::OnStopBonusGame() { Log("StopBonusGame"); }
void UI::OnStartFreeGame(int count) { Log(Format("StartFreeGame, count is {0}", count)); }
void UI::OnStopFreeGame() { Log("StopFreeGame"); }
void UI::OnStartLineAward(int64_t totalLineScore) {
  Log(Format("StartLineAward, total line score is {0}", totalLineScore));
}
void UI::OnStopLineAward() { Log("StopLineAward"); }
void UI::OnStartLineEvent(int lineIndex, int64_t score) {
  Log(Format("StartLineEvent, Line : {0}, Score : {1}", lineIndex, score));
}
void UI::OnStopLineEvent(int lineIndex) { Log(Format("StopLineEvent, Line : {0}", lineIndex)); }
void UI::OnSymbolEvent(int score, int eventValue) {
  Log(Format("Symbol Score is {0}, Event is {1}", score, eventValue));
}
void UI::OnScoreResult(ValueList param) {
  Log(Format("Score Result, param size is {0}", param.size()));
}
void UI::OnGameScoreMessage(int64_t score) {
  Log(Format("OnGameScoreMessage Score Is>> {0}", score));
}
void UI::OnGameScatterScoreMessage(int64_t score) {
  Log(Format("OnGameScatterScoreMessage Score Is>> {0}", score));
}
Routine UI::OnShowScoreEffect(Value) { return Logged("OnShowScoreEffect"); }
Routine UI::OnShowScatterEvent(int, int, int) { return Logged("OnShowScatterEvent"); }
Routine UI::OnFiveOfKinds() { return Logged("OnFiveOfKinds"); }

bool UI::IsMoneyRecommend() {
  Log("IsMoneyRecommend");
  // False tells the caller that the player has seen no message, so an override may return true
  // only after it has shown one.
  return false;
}

// --- the countdown

bool UI::IsAuto() const { return Hub().button->IsAutoSpin(); }
// Asked anew on each call and not stored, because auto spin can change while a bonus game runs.
bool UI::HasCountdown() const { return stoController && IsAuto(); }

void UI::OnSTOEventCallback(STOCallback callback) {
  if (!HasCountdown()) return;
  // An empty action means that the callback came as a target and a name. If both forms are set,
  // the action wins and the target is ignored.
  if (!callback.action)
    return stoController->ChangeCallback(callback.target, std::move(callback.methodName));
  zqDebug::Log("STOEventCallback");
  stoController->ChangeCallback(std::move(callback.action));
}

void UI::OnSTOEventStart() {
  if (!HasCountdown()) return;
  zqDebug::Log("STOEventStart");
  stoController->EventStart();
}

// Also once auto spin is off: a countdown that outlived the player's own pick would pick again.
void UI::OnSTOEventEnd() {
  // With auto spin on, the end is passed on whether or not a countdown runs. With it off, only a
  // running one is ended.
  if (!stoController || (!IsAuto() && !stoController->IsRunning())) return;
  zqDebug::Log("STOEventEnd");
  stoController->EventEnd();
}

}  // namespace client::legacy
