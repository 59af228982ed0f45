/*
 * Runs a bonus of three-reel spins as a chain of states. GameStart or GameRestart leads to
 * GameCheck; each spin then goes through GameWait, ReelStart, ReelEnd, AwardStart and AwardEnd
 * back to GameCheck, until no spins are left and the result closes the game. Levers, the skip
 * button and score callbacks arrive as messages, and they act only in the states that expect them.
 * info.count holds the spins left, and info.Begun() serves as the index of the next spin.
 */
#include "slots/legacy/bonus/spin/controller.h"

#include "engine/content/word_table.h"
#include "engine/ui/description.h"
#include "slots/legacy/bonus/drag_button.h"
#include "slots/legacy/bonus/spin/look.h"
#include "slots/legacy/bonus/spin/reels.h"
#include "slots/legacy/bonus/spin/restore.h"
#include "slots/legacy/bonus/spin/sounds.h"
#include "slots/legacy/components/buttons/button_base.h"
#include "slots/legacy/components/buttons/button_state.h"
#include "slots/legacy/design/drawing.h"
#include "slots/legacy/hub/hub.h"
#include "slots/legacy/states/restore_base.h"

namespace client::legacy {

// SpinAll, OnTouchSkip, OnAddScoreEnd and ResultEnd are also passed on as strings to be called
// back by name, so a rename must cover those strings.
FIELDS(SpinBonusGameController)
METHODS(SpinBonusGameController, StartBonusGame, RestartBonusGame, OnTouchSpin, SpinAll,
        OnTouchSkip, OnAddScoreEnd, ResultEnd)

namespace {
using SpinGame = SpinBonusGameController;
}

void SpinGame::OnCreated() {
  uiManager = GetComponent<SpinBonusGameUIManager>();
  rotateManager = GetComponent<SpinBonusGameRotateManager>();
  soundManager = GetComponent<SpinBonusGameSoundManager>();
  fade = GetComponent<SimpleFade>();
  restore = GetComponent<SpinBonusGameRestore>();
}

// --- messages -----------------------------------------------------------------------------------

void SpinGame::Open(const SlotBonusGameInfo& start) {
  // Common to both ways in. isPlaying stays set until the end of GameEnd and makes further starts
  // return early; the character hidden here is shown again there.
  isPlaying = true;
  stoLock = stoRunning = false;
  sender = start.sender;
  info = SpinBonusGameInfo(start);
  if ((character = World::Current().Find("/Character"))) character->SetActive(false);
  SetSpinButtonTarget();
  uiManager->Init(info);
  Hub().interfaceManager->object->SendMessage("OnSTOEventCallback", ValueList{object, "SpinAll"});
}

// A game that can't be played is treated like a broken record: its total is paid at once.
void SpinGame::StartBonusGame(const SlotBonusGameInfo& start) {
  if (isPlaying) return;
  // The record {1} only has to be non-empty: RestartBonusGame sends an empty one back here, and
  // the two would call each other without end.
  if (Hub().Result().version == 0 || !SpinBonusGameInfo(start).IsPlayable())
    return RestartBonusGame({{1}, start});
  Open(start);
  restore->Clear();
  restore->IsRestartGame = false;
  restore->SetCount(info.count);
  SetState(State::GameStart);
}

void SpinGame::RestartBonusGame(const SlotInfoRestoreDataBonus& data) {
  if (isPlaying) return;
  if (data.bonusGameData.empty()) {
    StartBonusGame(data.slotBonusGameInfo);
    return zqDebug::Log("restoreData is null. StartBonusGame.");
  }
  Open(data.slotBonusGameInfo);
  restore->LoadBonusGameInfo(data.bonusGameData);
  restore->IsRestartGame = true;
  SetState(State::GameRestart);
}

void SpinGame::OnTouchSpin(int index) {
  // The first lever moves the game to ReelStart and the other two are still taken there. The state
  // changes once per spin, because ReelStart takes one off info.count; doing so for each lever
  // would cost three spins.
  const bool takesLevers = state == State::GameWait || state == State::ReelStart;
  if (!takesLevers || !rotateManager->CanStart(index)) return;
  SetSTO(false);
  ++rotateManager->ReelCount;
  rotateManager->StartRotater(index);
  const SpinBonus::Symbols& targets = rotateManager->currentSymbols;
  restore->SaveTouchIndex(sender, index + 1, targets[index], targets);
  if (state == State::GameWait) SetState(State::ReelStart);
}

// The lock comes after the loop, since OnTouchSpin must still get its SetSTO(false) through. It
// then holds until ReelEnd.
void SpinGame::SpinAll() {
  for (int reel = 0; reel < SpinBonus::kReels; ++reel) OnTouchSpin(reel);
  stoLock = true;
}

// The borrowed spin button calls this. It closes the result or cuts the count-up short; in other
// states nothing happens.
void SpinGame::OnTouchSkip() {
  if (state == State::ResultStart)
    SetState(State::ResultEnd);
  else
    OnAddScoreEnd();
}

void SpinGame::OnAddScoreEnd() {
  // Both the end of the count-up and a skip come here, and the first one to arrive leaves the
  // state.
  if (state == State::AwardStart) SetState(State::AwardEnd);
}

// --- the machine around it ----------------------------------------------------------------------

void SpinGame::OnAddScore(std::string_view messageName, std::string callback, int64_t point,
                          bool animation, Ref<SceneObject> go) {
  sender->SendMessage(messageName, ValueList{go, callback, point, animation});
}

void SpinGame::SetSTO(bool stoAction) {
  // A locked call returns before the exchange, so stoRunning keeps its value. Otherwise a message
  // goes out only when the value changes.
  if (stoLock || std::exchange(stoRunning, stoAction) == stoAction) return;
  Hub().interfaceManager->object->SendMessage(stoAction ? "OnSTOEventStart" : "OnSTOEventEnd");
}

void SpinGame::SetSpinButtonTarget() {
  if (Ref<SceneObject> button = World::Current().Find("Button_Spin"))
    spinButton_.Take(button->GetComponent<ButtonBase>(), object, "OnTouchSkip");
}

void SpinGame::LoadSpinButtonTarget() { spinButton_.GiveBack(); }

// --- states: opening ----------------------------------------------------------------------------

void SpinGame::SetState(State next) {
  // The state is set before its handler runs, so a plain handler such as ReelEnd can move on from
  // within its own call.
  switch (state = next) {
    case State::GameStart: StartRoutine(GameStart()); break;
    case State::GameRestart: StartRoutine(GameRestart()); break;
    case State::GameCheck: StartRoutine(GameCheck()); break;
    case State::GameWait: GameWait(); break;
    case State::ReelStart: StartRoutine(ReelStart()); break;
    case State::ReelEnd: ReelEnd(); break;
    case State::AwardStart: StartRoutine(AwardStart()); break;
    case State::AwardEnd: AwardEnd(); break;
    case State::ResultStart: ResultStart(); break;
    case State::ResultEnd: ResultEnd(); break;
    case State::GameEnd: StartRoutine(GameEnd()); break;
  }
}

Routine SpinGame::GameStart() {
  rotateManager->SetAllReelRandomStartPosition(uiManager->IsVertical() ? 0 : 1);
  soundManager->PlaySoundMainBGM();
  co_await fade->FadeAll(false, 1, 0);
  uiManager->mainObjects.ReelAllSetActive(true);
  co_await Seconds(0.2);
  uiManager->dragButton->SetActive(true);
  sender->SendMessage("OnShowRestore", false);
  SetState(State::GameCheck);
}

Routine SpinGame::GameRestart() {
  // A record is resumed if it loaded, the game is playable, and it claims no more spins left than
  // the game has in total.
  const bool resumes =
      restore->IsRestoreDataSuccess && info.IsPlayable() && restore->Count() <= info.absCount;
  if (resumes) {
    // The count must be set first, because info.Begun() tells the restore how many spins to
    // rebuild. What those spins won is then paid without a count-up.
    info.count = restore->Count();
    restore->RestoreBonusGame(info.Begun(), info.pointList);
    PayAtOnce(uiManager->scoreManager.GetScore());
    soundManager->PlaySoundMainBGM();
  } else {
    // With no usable record the spins are dropped: the counts go to zero, the whole total is paid
    // below, and the game goes directly to the result.
    restore->Clear();
    info.count = info.absCount = 0;
    zqDebug::LogError("RestoreData failed");
  }
  co_await fade->FadeAll(false, 1, 0);
  uiManager->mainObjects.ReelAllSetActive(true);
  if (resumes) {
    restore->LoadDragButton();
    co_await Seconds(0.2);
    uiManager->dragButton->SetActive(info.count > 0);
  } else {
    PayAtOnce(info.totalPoint);
  }
  sender->SendMessage("OnShowRestore", false);
  SetState(resumes ? State::GameCheck : State::ResultStart);
}

// --- states: a spin -----------------------------------------------------------------------------

Routine SpinGame::GameCheck() {
  if (info.count < 1) {
    co_await Seconds(1.2);
    co_return SetState(State::ResultStart);
  }
  // The count hasn't been lowered yet, so Begun() is the index of the coming spin. After a restart
  // the saved symbols are handed over as well.
  const int target = info.winSymbolType[info.Begun()];
  if (restore->IsRestartGame) {
    rotateManager->SetRotate(target, restore->CurrentSymbols());
    PayRestoredMultiplier();
  } else {
    rotateManager->SetRotate(target);
    rotateManager->SetRotateReady();
  }
  SetState(State::GameWait);
}

// The restore has paid the fourth spin without it.
void SpinGame::PayRestoredMultiplier() {
  // Applies when exactly four spins have begun, and pays just the missing part. With 500 points
  // and a multiplier of 3 the share is 1000, and pointList[3] becomes 1500.
  constexpr int kFourth = 3, kBoard = 4;
  const int multiplier = info.multiplication1;
  if (info.Begun() != kBoard || multiplier <= 1) return;
  int64_t& point = info.pointList[kFourth];
  if (point > 0) {
    uiManager->verticalFever.ShowFeverSprite(kBoard, multiplier);
    uiManager->verticalFever.SetSubFever(kBoard, multiplier);
  }
  const int64_t share = point * (multiplier - 1);
  uiManager->subObjects.SetScore(kFourth, point += share);
  uiManager->scoreManager.AddWinScore(share);
  PayAtOnce(share);
}

void SpinGame::GameWait() {
  // The exchange limits this branch to the first wait after a restart. If the three reels had been
  // started before the interruption, there is no lever left to pull, so the game moves on by
  // itself.
  if (std::exchange(restore->IsRestartGame, false)) {
    restore->LoadReelCount();
    if (rotateManager->ReelStartCount == SpinBonus::kReels) {
      rotateManager->RotateStopCountCheck(SpinBonus::kReels);
      SetState(State::ReelStart);
    }
  } else {
    rotateManager->SetAllTouchButton();
    rotateManager->ReelStartCount = 0;
  }
  SetSTO(true);
}

Routine SpinGame::ReelStart() {
  // From here on the running spin has the index Begun() - 1: during the third spin Begun() is 3
  // and the index 2.
  --info.count;
  co_await NextFrame();
  // Waits for the remaining levers, then resets the counter for the next spin. The multiplier is
  // shown before the reels are checked for their end.
  co_await Until([this] { return rotateManager->ReelStartCount == SpinBonus::kReels; });
  rotateManager->ReelStartCount = 0;
  co_await ShowFever(info.Begun() - 1);
  co_await rotateManager->CheckReelEnd();
  SetState(State::ReelEnd);
}

Routine SpinGame::ShowFever(int spin) {
  // A multiplier below 2 shows nothing. The sphere gets a second to move before the sound; the
  // vertical panel starts together with it and counts spins from 1.
  const int multiplier = info.MultiplierOf(spin);
  if (multiplier < 2) co_return;
  if (!uiManager->IsVertical()) {
    uiManager->sphereFever.MoveTarget(275, 1.5, 0);
    uiManager->sphereFever.RotateTarget(multiplier, 1.5);
    co_await Seconds(1);
  }
  soundManager->PlaySoundVerticalEffect();
  if (uiManager->IsVertical()) uiManager->verticalFever.StartFever(multiplier, spin + 1);
}

void SpinGame::ReelEnd() {
  // The spin is recorded before its prize is shown. After SpinAll the lock swallows SetSTO(false),
  // which the levers have already done; the unlocking lets the next GameWait start it again.
  restore->ReelEnd(info.Begun() - 1, info.count);
  SetSTO(false);
  stoLock = false;
  SetState(State::AwardStart);
}

void SpinGame::ShowSpinOnPanel(int spin) {
  SpinBonusGameUIManager::SubObjects& panels = uiManager->subObjects;
  // The vertical layout shows the three symbols, the other one just the first. A spin with no
  // points counts as a miss.
  const auto [first, second, third] = rotateManager->symbols;
  if (uiManager->IsVertical())
    panels.SetSymbol(spin, first, second, third);
  else
    panels.SetSymbol(spin, first);
  if (info.pointList[spin] != 0) {
    panels.ShowEffect(spin);
    uiManager->payTable.ShowLightEffect(first);
    return;
  }
  panels.FailScore(spin);
  uiManager->IsVertical() ? panels.FailPannel(spin) : panels.FailSymbol(spin);
}

// The end of the count-up leaves this state, or the player's skip.
Routine SpinGame::AwardStart() {
  const int spin = info.Begun() - 1, multiplier = info.MultiplierOf(spin);
  // Multiplies in place, so the panel and Describe read the amount really paid: 200 points with a
  // multiplier of 3 are stored as 600. Running this twice for one spin would multiply twice.
  const int64_t point = info.pointList[spin] *= multiplier;
  ShowSpinOnPanel(spin);
  if (point != 0) {
    soundManager->playSoundSuccessEffect();
    soundManager->OffVolumeMainBGM();
    uiManager->payBox->SetActive(true);
    if (multiplier > 1) uiManager->verticalFever.ShowFeverSprite(spin + 1, multiplier);
  } else {
    soundManager->PlaySoundFailEffect();
  }
  uiManager->subObjects.SetScore(spin, point);
  uiManager->scoreManager.AddWinScore(point);
  // Sent for zero points too, because the callback is what leads out of this state.
  OnAddScore("OnAddScore", "OnAddScoreEnd", point, true, object);
  if (point == 0) co_return;
  co_await NextFrame();
  // Enables the spin button during the count-up, so that the player can skip it.
  FindInScene<SlotGameButtonStateCommon>()->object->SendMessage("OnEnableSpinForce");
}

// Reverses the sound and panel changes of the award, then lets GameCheck decide between another
// spin and the result.
void SpinGame::AwardEnd() {
  soundManager->OnVolumeMainBGM();
  sender->SendMessage("OnAddScoreDone", object);
  if (uiManager->IsVertical())
    uiManager->verticalFever.EndFever();
  else
    uiManager->sphereFever.MoveTarget(900, 2, 0);
  uiManager->payBox->SetActive(false);
  uiManager->payTable.HideLightEffect();
  SetState(State::GameCheck);
}

// --- states: closing ----------------------------------------------------------------------------

void SpinGame::ResultStart() {
  soundManager->StopSoundMainBGM();
  OnAddScore("OnScoreResult", "ResultEnd", info.totalPoint, false, object);
}

// After a skip the panel closes late, perhaps when the next game has begun.
void SpinGame::ResultEnd() {
  // Serves both as the handler of ResultEnd and as the callback named in ResultStart, so either
  // state may pass. Once GameEnd is set, a repeated call does nothing.
  if (state == State::ResultStart || state == State::ResultEnd) SetState(State::GameEnd);
}

Routine SpinGame::GameEnd() {
  if (uiManager->IsVertical()) {
    uiManager->mainObjects.QuestionSetActive(true);
    uiManager->mainObjects.ReelAllSetActive(false);
  }
  // The sender hears of the end before the fade, but isPlaying falls last, so a start that comes
  // during the fade is refused.
  sender->SendMessage("OnBonusGameEnd");
  restore->Clear();
  co_await fade->FadeAll(true, 1, 0);
  soundManager->StopSoundMainBGM();
  LoadSpinButtonTarget();
  uiManager->gameObjectActive->SetActive(false);
  if (character) character->SetActive(true);
  isPlaying = false;
}

// --- in words -----------------------------------------------------------------------------------

namespace {

std::string SpinSymbolInWords(int symbol) {
  constexpr const char* kNames[] = {"77", "7", "3BAR", "2BAR", "BAR", "Cherry"};
  // The names follow the numbering of the symbols, and each value below SpinBonus::None needs one.
  return symbol >= 0 && symbol < SpinBonus::None ? Say(kNames[symbol]) : "?";
}

}  // namespace

std::string SpinGame::ReelInWords(int reel) const {
  if (rotateManager->rotater[reel]->IsRunning) return "~";
  // Relies on the order of the State values, from GameWait to AwardEnd. A reel that is still ready
  // to be pulled shows "?" as well, so its symbol isn't given away.
  if (state < State::GameWait || state > State::AwardEnd || rotateManager->rotateReady[reel])
    return "?";
  return SpinSymbolInWords(rotateManager->symbols[reel]);
}

void SpinGame::Describe(Description& out) {
  out.HideChildren();
  if (!isPlaying || state == State::GameEnd) return;
  out.Line(Say("Spin bonus ({0}): {1} of {2} spins left", Say(uiManager->currentTypeName),
               info.count, info.absCount));
  out.Grid({{ReelInWords(0), ReelInWords(1), ReelInWords(2)}});
  for (int reel = 0; const Ref<DragButton>& lever : rotateManager->dragButton) {
    out.Label(lever->sliderHandle, "");
    out.Action(
        Format("Lever {0}", ++reel), [lever] { lever->Pull(); }, lever->rootActive->IsActive());
  }
  // The running spin is listed too. Its pay is left out while its first symbol is still
  // SpinBonus::None.
  for (int spin = 0; spin < info.Begun(); ++spin) {
    const SpinBonus::Symbols symbols = restore->SymbolsOfSpin(spin);
    std::string line = Say("Spin {0}:", spin + 1);
    for (int symbol : symbols) line += " " + SpinSymbolInWords(symbol);
    if (info.MultiplierOf(spin) > 1) line += Format(" x{0}", info.MultiplierOf(spin));
    if (symbols[0] < SpinBonus::None)
      line += " " + Say(Format("pays {0:N0}", info.pointList[spin]));
    out.Line(line);
  }
}

}  // namespace client::legacy
