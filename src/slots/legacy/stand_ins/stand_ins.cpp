#include "slots/legacy/stand_ins/stand_ins.h"

#include "slots/legacy/bonus/wheel/effects.h"
#include "slots/legacy/bonus/wheel/rotator.h"
#include "slots/legacy/components/display/score_result.h"
#include "slots/legacy/flow/feature_states.h"
#include "slots/legacy/flow/spin_states.h"
#include "slots/legacy/hub/hub.h"
#include "slots/legacy/states/restore_base.h"

namespace client::legacy {

FIELDS(StandInWheelBonus, root, spinButton, rotator, leds)
METHODS(StandInWheelBonus, StartBonusGame, RestartBonusGame, OnTurn, OnAnswered)
FIELDS(StandInJackpotAmounts, game)
METHODS(StandInJackpotAmounts, StartBonusGame, RestartBonusGame, SendMessageOnGameEnd)
FIELDS(StandInJackpot)
METHODS(StandInJackpot, OnPanelClosed)
FIELDS(StandInWildEffects, blocks, throws, style)

// --- the wheel

void StandInWheelBonus::RestartBonusGame(const SlotInfoRestoreDataBonus& data) {
  const Bytes& saved = data.bonusGameData;
  StartRoutine(Play(data.slotBonusGameInfo, saved.size() == 1 ? saved[0] : 0));
  data.slotBonusGameInfo.sender->SendMessage("OnShowRestore", false);
}

Routine StandInWheelBonus::Play(SlotBonusGameInfo start, size_t paidSpins) {
  root->SetActive(true);
  const ClassicBonusGameInfo info(start);
  for (size_t spin = 0; spin < info.points.size(); ++spin) {
    const int64_t point = info.points[spin];
    if (spin < paidSpins) {
      start.sender->SendMessage("OnAddScore", ValueList{Value(), "", point, false});
      continue;
    }
    co_await Turn(point);
    co_await Ask(start.sender, "OnAddScore", point);
    start.sender->SendMessage("OnSaveBonusGame", Bytes{static_cast<uint8_t>(spin + 1)});
  }
  root->SetActive(false);
  co_await Ask(start.sender, "OnScoreResult", info.totalPoint);
  start.sender->SendMessage("OnBonusGameEnd");
}

Routine StandInWheelBonus::Turn(int64_t point) {
  spinButton->SetActive(!Hub().button->IsAutoSpin());
  co_await While([this] { return spinButton->IsActiveSelf(); });
  ClassicWheelNotices::Current().OnWheelStart.Raise();
  rotator->StartRotate(point);
  co_await While([this] { return rotator->IsRunning; });
  ClassicWheelNotices::Current().OnWheelEnd.Raise();
  co_await leds->PlayOneShotAward();
}

Routine StandInWheelBonus::Ask(Ref<SceneObject> hub, std::string message, int64_t amount) {
  isAnswered_ = false;
  hub->SendMessage(message, ValueList{object, "OnAnswered", amount, true});
  co_await Until([this] { return isAnswered_; });
}

// --- the jackpot

namespace {
SlotBonusGameInfo WithJackpots(const SlotBonusGameInfo& start) {
  return {start.sender,     start.playPoint, start.winPoint,           start.betMoney,
          start.betPerLine, start.scoreList, Hub().Model().winJackpot, start.interaction};
}
}  // namespace

void StandInJackpotAmounts::StartBonusGame(const SlotBonusGameInfo& start) {
  game->SendMessage("StartBonusGame", WithJackpots(start));
}

void StandInJackpotAmounts::RestartBonusGame(SlotInfoRestoreDataBonus data) {
  data.slotBonusGameInfo = WithJackpots(data.slotBonusGameInfo);
  game->SendMessage("RestartBonusGame", data);
}

void StandInJackpot::OnStarted() { FindInScene<SlotGameStateJackpotAward>()->extend = this; }

Routine StandInJackpot::Enter(Ref<SlotGameStateBase>) {
  const int64_t amount = WonJackpotAmount(Hub().Model().winJackpot, Hub().money->BetMoney());
  isPanelOpen_ = true;
  Hub().OnScoreResult({SlotScoreResult::TYPE::JACKPOT, object, "OnPanelClosed", amount, true,
                       "jackpotStart", "resultEnd"});
  Hub().interfaceManager->OnGameScoreMessage(amount);
  RoutineHandle counting = StartRoutine(Hub().money->ShowScore(amount));
  co_await While([this] { return isPanelOpen_; });
  Hub().money->StopShowScore();
  co_await counting;
  Hub().sound->PlayCurrentBgm();  // the panel has stopped it
}

// --- wild effects

void StandInWildEffects::OnStarted() { FindInScene<SlotGameStateAwardCheck>()->extend = this; }

Routine StandInWildEffects::Enter(Ref<SlotGameStateBase>) {
  const Grid<int64_t> events = Hub().Result().WinReelInfo;
  const std::vector<CellEvent> wilds = EventsOf(events, SlotGameEvent::AttachWild);
  if (wilds.empty()) co_return;
  LockSpinButton();
  co_await (wilds.front().value == SlotGameEvent::BLOCK_WILD ? blocks->InitWildBlock(events, style)
                                                             : throws->ShowEffect(events, style));
}

}  // namespace client::legacy
