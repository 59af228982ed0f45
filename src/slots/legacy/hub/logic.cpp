/*
 * Passes requests to the server's client as messages and takes its answers back into the model and
 * the hub. A spin sends its request in GameStart, the flow waits on a completion flag, and
 * GameStartDone stores the result and raises that flag; the end of a round works the same way with
 * its own flag.
 */
#include "slots/legacy/hub/logic.h"

#include "slots/legacy/hub/hub.h"

namespace client::legacy {

FIELDS(SlotGameLogicSendMessage, GameStartMessage, GameEndMessage, ShowRestoreMessage,
       ShowRestoreDataMessage)
FIELDS(SlotGameLogicBase, model, gameController, logicManager, sendMessage)

void SlotGameLogicBase::Send(std::string_view message, const Value& argument) {
  logicManager->SendMessage(message, argument, kRequireReceiver);
}

int SlotGameLogicBase::BetPerLine() const { return gameController->money->betPerLine; }

void SlotGameLogicBase::GameInit(int64_t playPoint, Held<SlotInfoGameInit> info) {
  model->gameInitInfo = info;

  SlotGameReelManagerBase& reels = *gameController->reelManager;
  reels.InitMainReelManager({info->Row, info->Col, info->MainReelStrips});
  reels.InitFreeReelManager({info->Row, info->Col, info->FreeReelStrips});
  reels.SetPayLine(info->PayLines);
  reels.UseMainReel();

  SlotGameMoneyBase& money = *gameController->money;
  money.SelectLine = info->PayLineCount();
  money.SetPlayPoint(playPoint);
  money.SetWinPoint(0);

  // Comes last, because the flow may use the reels, the bet lines and the balance set up above.
  gameController->SlotGameInit();
}

// The receiver reads the options within the message.
void SlotGameLogicBase::GameStart() {
  // Cleared before sending, so that an answer which arrives during the call isn't wiped out.
  IsGameStartComplete = IsGameEndComplete = false;
  Send(sendMessage.GameStartMessage, forceOption);
  GameOptionInit();
  ForceOptionInit();
}

void SlotGameLogicBase::GameStartDone(Held<SlotInfoGameStart> result) {
  model->gameStartInfo = result;
  gameController->OnUpdateWinJackpot(result->winJackpot);
  // Raised after the result is stored: whoever waits for it reads the model next.
  IsGameStartComplete = true;
}

void SlotGameLogicBase::GameEnd() {
  IsGameEndComplete = false;
  Send(sendMessage.GameEndMessage);
}

Routine SlotGameLogicBase::WaitGameStartComplete() {
  co_await Until([this] { return IsGameStartComplete; });
}

Routine SlotGameLogicBase::WaitGameEndComplete() {
  co_await Until([this] { return IsGameEndComplete; });
}

}  // namespace client::legacy
