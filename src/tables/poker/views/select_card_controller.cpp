/*
 * Lets the player mark a discard and an open card, then sends both in one request. Initialize
 * starts two routines that race: one polls until the second pick is made, the other waits out the
 * time limit. Both end in SendSelectedCardInfo, where a flag lets only the first of them send.
 * CreateCardList has to come after Initialize, which empties the list, and what is sent are places
 * in that list, not card numbers.
 */
#include "tables/poker/views/select_card_controller.h"

#include "app/screen.h"
#include "engine/ui/layout.h"
#include "protocol/Kavrin/SelectCard_Req.h"
#include "tables/base/table_common.h"
#include "tables/poker/cards/card_controller.h"
#include "tables/poker/cards/card_face.h"
#include "tables/poker/cards/card_inputs.h"
#include "tables/poker/room/game_controller.h"
#include "tables/poker/room/game_room_info.h"

namespace client {

FIELDS(SelectCardController, Grid_CardList, Box_RemainTime, Text_Title, CountWaitTime, CountEndTime)

void SelectCardController::Initialize() {
  // Has to be reset for each new hand, or SendSelectedCardInfo would return at once when the
  // window is used again.
  SendSelectCardInfo = false;
  SetShown(Box_RemainTime, false);
  InitializeCardList();
  RemainTime = 0;
  ToggleTitleText();
  // Routines left from an earlier call could otherwise send for the new hand before its time is
  // up.
  StopAllRoutines();
  StartRoutine(StartCountRemainTime(CountWaitTime));
  StartRoutine(CheckCardSelectDone());
}

void SelectCardController::InitializeCardList() {
  // The pool gets its turn while the buttons still exist; after that, the buttons themselves are
  // destroyed.
  ClearCardList();
  for (const Ref<SceneObject>& child : ChildrenOf(Grid_CardList->object))
    if (child->GetComponent<CardButtonController>()) child->DestroyNow();
  SelectFirstIndex = SelectSecondIndex = -1;
  SelectFinished = false;
}

void SelectCardController::ClearCardList() {
  if (auto pool = CardPoolHelper::Current())
    for (const Ref<SceneObject>& child : ChildrenOf(Grid_CardList->object))
      pool->DestroyCard(child);
  ButtonControllerList.clear();
}

void SelectCardController::CreateCardList(const std::vector<int>& cards) {
  if (!pController) return;
  AssetBundleManager& bundles = Managers::AssetBundle();
  for (int card : cards) {
    auto button =
        bundles.InstantiateFromBundle<CardButtonController>("Button_Card", Grid_CardList->object);
    if (!button) return;
    button->pController = this;
    // Taken before the button joins the list, so places count from 0: the fourth card has Index 3.
    button->Index = static_cast<int>(ButtonControllerList.size());
    button->SetCardNum = card;
    ButtonControllerList.push_back(button);
    pController->CreateCard(card, button->object);
    button->Image_Selected = bundles.InstantiateFromBundle("Image_CardSelected", button->object);
    SetShown(button->Image_Selected, false);
  }
}

void SelectCardController::ToggleTitleText() {
  if (SelectFinished) return;
  WriteText(Text_Title, LocalizeWapper::GetString(SelectFirstIndex == -1 ? "TEXT_SCCTRL_MSG_DISCARD"
                                                                         : "TEXT_SCCTRL_MSG_OPEN"));
}

Routine SelectCardController::CheckCardSelectDone() {
  do {
    // The picks are read every tenth of a second, so a press only has to set an index, and the
    // title follows by itself.
    co_await Seconds(0.1);
    ToggleTitleText();
  } while (SelectSecondIndex == -1);
  SelectFinished = true;
  SendSelectedCardInfo();
}

Routine SelectCardController::StartCountRemainTime(float waitTime) {
  // The whole limit is the sum of both waits: with CountWaitTime 3 and CountEndTime 5, the request
  // goes out after 8 seconds, and the box is shown for the last 5.
  co_await Seconds(waitTime);
  SetShown(Box_RemainTime, true);
  RemainTime = CountEndTime;
  co_await Seconds(CountEndTime);
  SendSelectedCardInfo();
}

void SelectCardController::SendSelectedCardInfo() {
  // An empty list returns without setting the flag, so a later call can still send.
  if (SendSelectCardInfo || ButtonControllerList.empty()) return;
  // Two quick presses can make the open card the discard as well.
  if (SelectSecondIndex == SelectFirstIndex) SelectSecondIndex = -1;
  // Missing picks take the first free places. With no pick, card 0 becomes the discard and card 1
  // the open card; with only card 2 discarded, card 0 is opened.
  for (const Ref<CardButtonController>& button : ButtonControllerList) {
    if (SelectFirstIndex == -1 && button->Index != SelectSecondIndex)
      SelectFirstIndex = button->Index;
    if (SelectSecondIndex == -1 && button->Index != SelectFirstIndex)
      SelectSecondIndex = button->Index;
  }
  SendSelectCardInfo = true;
  Kavrin::SelectCard_Req request;
  request.roomNum = GameRoomInfo::Instance().RoomNum();
  request.seatNum = GameRoomInfo::Instance().MySeatNum;
  request.dropCard = SelectFirstIndex;
  request.selCard = SelectSecondIndex;
  SendToGame(request);
  object->SetActive(false);  // stops both routines
}

void SelectCardController::Describe(Description& out) {
  for (const Ref<CardButtonController>& button : ButtonControllerList)
    if (auto face = PartOf<NewPokerCard>(button->object))
      out.Label(button->GetComponent<Button>(),
                face->InWords() + (button->Index == SelectFirstIndex ? " (discard)" : ""),
                Format("Card {0}", button->Index + 1));
}

}  // namespace client
