/*
 * Sends the storage box's requests to the lobby and waits for their answers. AskStorage makes an
 * exception of a refusal, so callers of the list and reward tasks get back only successful
 * answers. After a reward the waiting gifts are counted again before the task returns. Balances
 * and item bags are set not by the tasks but by the message handlers for the reward answers, which
 * also dispatch the top menu's update event.
 */
#include "features/social/storage/inventory_tasks.h"

#include "app/base/event.h"
#include "app/data/mediator.h"
#include "app/data/small_datas.h"
#include "app/popups/busy_scope.h"
#include "app/screen.h"
#include "lobby/flows/on_lobby.h"
#include "protocol/Kavrin/Lobby/GiftBagCount_Req.h"
#include "protocol/Kavrin/Lobby/GiftBagList_Req.h"
#include "protocol/Kavrin/Lobby/GiftBagRewardAll_Req.h"
#include "protocol/Kavrin/Lobby/GiftBagReward_Req.h"
#include "protocol/Kavrin/Lobby/TicketReward_Req.h"

namespace client {

using namespace Kavrin::Lobby;

GiftRewardErrorException::GiftRewardErrorException(int errorCode)
    : runtime_error(Format("GiftRewardErrorException {0}", errorCode)), ErrorCode{errorCode} {}
SendGiftErrorException::SendGiftErrorException(int errorCode)
    : runtime_error(Format("SendGiftErrorException {0}", errorCode)), ErrorCode{errorCode} {}

namespace {

template <class R>
Task<Msg<typename R::Answer>> AskStorage(R request) {
  auto answer = co_await AskLobby(request);
  if (answer->errorCode != 0) throw GiftRewardErrorException(answer->errorCode);
  co_return answer;
}

// The reward has been granted already, so a failed recount must not keep it from being shown.
Routine RecountAfterReward() {
  // Only a timeout and a lost connection are swallowed; other exceptions still reach the caller.
  try {
    co_await InventoryTasks::GiftCountTask();
  } catch (const TimeoutError&) {
    DebugLog::KELog("The count of gifts timed out");
  } catch (const CancelledError&) {
    DebugLog::KELog("The count of gifts was lost with the connection");
  }
}

}  // namespace

ON_LOBBY(GiftBagReward_Ans) {
  if (m->errorCode != 0) return;
  Mediator::SetBalances(m->moneyInfo);
  MyInfo& me = MyInfo::Instance();
  // An empty bag in the answer does not clear the player's; only a filled one replaces it.
  if (!m->userItemBag.empty()) me.ItemBag = m->userItemBag;
  if (!m->userPeriodicItemBag.empty()) me.PeriodicItemBag = m->userPeriodicItemBag;
  Managers::Event().DispatchEvent(EventName::LOBBY_UPDATE_UI_TOP_MENU_GOODS);
}
ON_LOBBY(GiftBagRewardAll_Ans) {
  // Without a single gift received, the balances and the menu stay as they are.
  if (m->errorCode != 0 || m->rewardCount < 1) return;
  Mediator::SetBalances(m->moneyInfo);
  Managers::Event().DispatchEvent(EventName::LOBBY_UPDATE_UI_TOP_MENU_GOODS);
}

Routine InventoryTasks::GiftCountTask() {
  auto answer = co_await AskLobby(GiftBagCount_Req());
  // A refusal is logged and not thrown, so opening the box or finishing a reward goes on with the
  // old count.
  if (answer->errorCode != 0)
    DebugLog::SendApplicationInsightLog("GiftCountTask Error = ",
                                        ToText(Kavrin::ErrorCode{answer->errorCode}));
  else
    Managers::Data().Gift().GiftCount = answer->count_new;
}

Task<Kavrin::GiftBagList> InventoryTasks::GiftBagListTask(int receivedCnt) {
  GiftBagList_Req request;
  request.displayCategory = Kavrin::GIFTDISPLAYCATEGORY::GIFT_DISPLAY_CATEGORY_ALL;
  request.receivedCount = receivedCnt;
  auto answer = co_await AskStorage(request);
  co_return answer->gift;
}

Task<Msg<GiftBagReward_Ans>> InventoryTasks::GiftRewardTask(int64_t seq, int rewardType) {
  GiftBagReward_Req request;
  request.seq = seq;
  request.rewardType = rewardType;
  auto answer = co_await AskStorage(request);
  // Must follow the reward, or GiftCount would still include the gift being taken.
  co_await RecountAfterReward();
  co_return answer;
}

Task<Msg<GiftBagRewardAll_Ans>> InventoryTasks::GiftRewardAllTask() {
  auto answer = co_await AskStorage(GiftBagRewardAll_Req());
  // Nothing received although GiftCount says that some wait means that they have to be taken
  // singly. With both at 0 the answer is returned as it is, without a recount.
  if (answer->rewardCount == 0 && Managers::Data().Gift().GiftCount > 0)
    throw ScratchRewardAllErrorException();
  if (answer->rewardCount > 0) co_await RecountAfterReward();
  co_return answer;
}

Task<Msg<TicketReward_Ans>> InventoryTasks::TicketRewardTask(int64_t seq) {
  TicketReward_Req request;
  request.seq = seq;
  auto answer = co_await AskStorage(request);
  co_await RecountAfterReward();
  co_return answer;
}

}  // namespace client
