/*
 * Sends the player's emoticons and runs the panel that offers them. A click on an emoticon becomes
 * a request to the game server. The panel sets its reset button from the state of the table, and
 * BlockEmoticon covers the emoticons until OnFrame has counted the block time down.
 */
#include "tables/blackjack/views/emoticon_panel.h"

#include "engine/ui/layout.h"
#include "tables/blackjack/common.h"
#include "tables/blackjack/controls/chip_betting.h"

namespace client {

using namespace blackjack;

FIELDS(BlackJackEmoticon, EmoticonType, AniRoot)
METHODS(BlackJackEmoticon, OnClickEmoticon, Remove)
FIELDS(BJ_Emoticon_UI, EmoticonArr, ResetDisable, ResetBtn, Block, LayoutGroup, BlockTime)
METHODS(BJ_Emoticon_UI, OnClickClose, OnClickReset)

void BlackJackEmoticon::OnClickEmoticon() {
  const bj::PlayerInfo* me = Managers::Context().BlackjackScene()->Data.GetMyBljPlayerInfo();
  if (!me) return;
  bj::BlackJackEmoji_Req request;
  request.emojiType = EmoticonType;
  // The target is the sender's own seat; without player info nothing is sent.
  request.targetSeatNum = {me->seatNum};
  SendToGame(request);
}

void BlackJackEmoticon::AutoRemove() {
  if (auto button = GetComponent<Button>()) button->SetEnabled(false);
  if (auto picture = GetComponent<Image>()) picture->raycastTarget = false;
  // Remove is called by name, so the string must match the method.
  Invoke("Remove", 2);
}

void BlackJackEmoticon::Remove() { object->Destroy(); }

void BlackJackEmoticon::Describe(Description& out) {
  int number = static_cast<int>(EmoticonType);
  if (senderSeat >= 0)
    out.Line(Format("Seat {0} shows emoticon {1}", senderSeat + 1, number));
  else
    out.Label(GetComponent<Button>(), Format("Emoticon {0}", number));
}

void BJ_Emoticon_UI::Show() {
  // A block still showing from before is lifted on the next frame, as its time is then below zero.
  RemainBlockTime = 0;
  SetEmoticon(TBLACKJACKT_GAME_STATE_WAIT);
  Base::Show();
}

void BJ_Emoticon_UI::SetEmoticon(bj::TBLACKJACKT_GAME_STATE state) {
  Ref<BlackjackGameSceneRoot> table = Managers::Context().BlackjackScene();
  // While the panel is up and the table is in the START state, the buttons stay as they were.
  if (isShowing && table->CurGameState == CurSetState) return;
  if (state == TBLACKJACKT_GAME_STATE_WAIT) state = table->CurGameState;
  bool isBetting = state == TBLACKJACKT_GAME_STATE_BETTIME;
  LayoutGroup->spacing = -100;
  SetShown(ResetBtn, isBetting);
  // The disabled look follows the reset button of the chip bar, so both agree on whether there is
  // anything to reset.
  SetShown(ResetDisable, isBetting && !table->chipBettingRoot->btnReset->Interactable());
}

void BJ_Emoticon_UI::OnClickReset() {
  Managers::Context().BlackjackScene()->OnClickResetBettingChip();
}

void BJ_Emoticon_UI::BlockEmoticon() {
  RemainBlockTime = BlockTime;
  ShowAll(Block);
}

Ref<BlackJackEmoticon> BJ_Emoticon_UI::GetEmotiton(bj::TEMOJI_TYPE type) const {
  for (const auto& emoticon : EmoticonArr)
    if (emoticon->EmoticonType == type) return emoticon;
  return {};
}

void BJ_Emoticon_UI::OnFrame() {
  // The time runs only while the block is shown, because the first test stops the subtraction.
  if (IsShown(Block) && (RemainBlockTime -= Clock::Delta()) <= 0) HideAll(Block);
}

}  // namespace client
