// Cards on their way to the seats, in the hands, and on their way back.
#include "app/base/proc_script.h"
#include "app/data/mediator.h"
#include "app/data/settings_datas.h"
#include "app/popups/dialogs.h"
#include "app/screen.h"
#include "app/sound/snd.h"
#include "engine/ui/layout.h"
#include "tables/base/game_position.h"
#include "tables/base/table_common.h"
#include "tables/poker/badugi_game_controller.h"
#include "tables/poker/cards/card_controller.h"
#include "tables/poker/cards/card_inputs.h"
#include "tables/poker/room/game_room_info.h"
#include "tables/poker/table/card_table_controller.h"
#include "tables/poker/views/player_info_controller.h"

namespace client {

using enum CARD_CREATE_TYPE;

// --- steps --------------------------------------------------------------------------------------

Routine CardTableController::Proc_StartCard_Ntf(Msg<Kavrin::StartCard_Ntf> m) {
  Room().RoomInfo.ri.goldenStageActive = m->goldenStageActive;
  co_await EndOfFrame();
  // The reset comes before StartGame, since run afterwards it would clear what the new hand has
  // just set up.
  Room().OneGame_Initialize();
  CheckStartButton();
  Room().StartGame(m->roomNum, m->pSC, m->goldenStageActive);
  RefreshWaitUser();
  _procScript->DoneProc();
}

// A boss of -1 means that the notice names none, and the one already set stays.
Routine CardTableController::Proc_DistCard_Ntf(Msg<Kavrin::DistCard_Ntf> m) {
  CreateAllBetButtonDisable();
  if (m->boss != -1) Room().SettingRoomBoss(m->boss);
  Room().DistCard(*m);
  OnDealRound();
  co_return _procScript->DoneProc();
}

Routine CardTableController::Proc_BDCardExchangeStart_Ntf(Msg<Kavrin::BDCardExchangeStart_Ntf> m) {
  OnDrawRound(m->currType);
  Room().BD_StartCardChangeTurn(m->currType, m->nextChangerPNum, m->bossSPNum);
  co_return _procScript->DoneProc();
}

Routine CardTableController::Proc_BDCardExchange_Ntf(Msg<Kavrin::BDCardExchange_Ntf> m) {
  Room().BD_ShowChangeCardInfo(*m);
  co_return _procScript->DoneProc();
}

// In turn with the notices: a refusal may come after the server has passed for him.
Routine CardTableController::Proc_BDCardExchange_Ans(Msg<Kavrin::BDCardExchange_Ans> m) {
  // The refusal is shown only if the room could offer the exchange again. If the chance has
  // passed, the error is dropped in silence, and the step still ends normally.
  if (m->errorCode != 0 && Room().BD_OfferExchangeAgain()) Dialogs::ToastErrorCode(m->errorCode);
  co_return _procScript->DoneProc();
}

// --- a deal -------------------------------------------------------------------------------------

void CardTableController::RunDistCardAction(const DistCardActionInfo& deal) {
  // A code of -1 or an empty name says nothing about the player's hand, so the score from the last
  // deal stands. Both are stored before the deal starts.
  if (deal.nJokbo != -1) Room().MyScoreCode = deal.nJokbo;
  if (!deal.Jokbo.empty()) Room().MyScoreName = deal.Jokbo;
  StartDeal(deal);
}

// The deal is taken by value because this coroutine sleeps between cards, and its list has to
// outlive the caller's copy.
Routine CardTableController::DealEntries(DistCardActionInfo deal) {
  GameRoomInfo& room = Room();
  for (const Kavrin::DistCardUser& entry : deal.DistUserList) {
    // The count before the move doubles as the index of the new card. With 4 cards held, the next
    // one flies to index 4 and the count becomes 5; a discard would make it 3.
    const int seat = entry.seatNum, held = room.ReturnPlayerGetCountInfo(seat);
    ChangePlayerHandGridSpace(seat, false);
    const int card = CardToDeal(entry);
    if (deal.InCard)
      MoveCard(card, seat, held, seat == room.MySeatNum && deal.ISHidde == 1);
    else
      MoveDropCard(card, seat);
    // The count changes even if MoveCard or MoveDropCard returned early because the seat is not
    // shown, so later cards still get the right index.
    room.UpdatePlayerGetCountInfo(seat, deal.InCard ? held + 1 : held - 1);
    co_await Seconds(CardDistDelayTime);
  }
}

// A cover that the player has yet to drag off stays on its card, and the hand unsorted.
void CardTableController::RebuildMyHand(const DistCardActionInfo& deal, size_t mostCards) {
  // An empty list means that no sorted hand came with the deal, and the cards stay as they landed.
  if (deal.OrderedCardList.empty()) return;
  if (deal.ISHidde != 0 && !Managers::Data().Settings().MyOption.hiddenCard) return;
  // The old cards are destroyed first, since the sorted ones are created anew from index 0. At
  // most mostCards of them are made, however long the list is.
  RemoveHandCards(Room().MySeatNum, false);
  for (size_t i = 0; i < std::min(deal.OrderedCardList.size(), mostCards); ++i)
    CreateCardUserHand(deal.OrderedCardList[i], Room().MySeatNum, static_cast<int>(i), false);
}

void CardTableController::ReportDealEnd(const DistCardActionInfo& deal) const {
  // Cards may land after the player has left, when the connection is already the next table's.
  if (Room().RoomNum() == 0) return;
  // A BD_ChangeNum other than -1 marks a card exchange, which has its own closing report. Other
  // deals end with the request below.
  if (deal.BD_ChangeNum != -1) return Room().BD_SendCardChangeEnd();
  Kavrin::WindCardEnd_Req request;
  request.roomNum = Room().RoomNum();
  request.seatNum = Room().MySeatNum;
  SendToGame(request);
}

// Both directions share this point: dealt cards start from it and discards fly back to it.
Vec3 CardTableController::DealerPoint(int position) const {
  return PositionOf(ItemAt(GamePos->Dealer_XY, static_cast<int>(GetCardPosObject(position))));
}

// The card travels face down and carries its real number in FinalCardNum. An unknown card, -1,
// ends as a back too. Nothing flies to a seat that is not shown.
void CardTableController::MoveCard(int card, int seat, int handIndex, bool isHidden) {
  const int position = Room().TransSeatNumber(seat);
  if (!IsShown(ItemAt(PlayerObj, position))) return;
  // The landing point lies handIndex + 2 steps from the seat's end point: index 0 is 2 steps away,
  // index 4 is 6. Position 0 has a step of its own.
  const float step = position == 0 ? Game().ownCardStep : Game().otherCardStep;
  PlaySound(SND::SND_EFT_CARDMOVE);
  CardOrder order{.CardNum = BackCardNum,
                  .CreateType = isHidden ? CARD_CREATE_HIDDEN : CARD_CREATE_MOVE_OPEN,
                  .StartPos = DealerPoint(position),
                  .FinalPos = PositionOf(ItemAt(GamePos->MoveCard_End_Seat, position)) +
                              Vec3{step * static_cast<float>(handIndex + 2), 0},
                  .FinalScale = position == 0 ? Vec3{1, 1, 1} : EnemyScale,
                  .FinalCardNum = card == -1 ? BackCardNum : card,
                  .SeatNum = seat,
                  .HandIndex = handIndex,
                  .MoveTime = CardDistMoveTime};
  // This has to precede CreateCard, which copies the order into the card and sets it moving.
  AdjustFlight(order);
  CreateCard(order);
}

// Sends back the first card in the seat's grid that has the given number; if none matches, nothing
// moves. Face-down cards share BackCardNum, so for that number the first of them goes.
void CardTableController::MoveDropCard(int card, int seat) {
  const int position = Room().TransSeatNumber(seat);
  if (!IsShown(ItemAt(PlayerObj, position))) return;
  for (const Ref<SceneObject>& held : ChildrenOf(HandGridAt(position))) {
    Ref<CardController> dropped = held->GetComponentInChildren<CardController>();
    Ref<CardTouchController> wrapper = held->GetComponent<CardTouchController>();
    // A wrapped card is known by its wrapper's CardIndex, a bare one by the number it was to show
    // in the end.
    if (!dropped || card != (wrapper ? wrapper->CardIndex : dropped->FinalCardNum)) continue;
    // The card has to leave its wrapper before the wrapper is destroyed, or it would be destroyed
    // along with it.
    dropped->CardObject()->SetParent(GetCardTableObject(position), true);
    if (wrapper) held->DestroyNow();
    // With seat and index at -1 the card belongs to no hand any more, and it arrives at the dealer
    // as a back.
    dropped->FinalSeatNum = dropped->FinalCardIndex = -1;
    dropped->FinalCardNum = BackCardNum;
    dropped->FinalPosition = DealerPoint(position);
    dropped->FinalScale = {1, 1, 1};
    dropped->CallController = this;
    dropped->MoveTime = CardDistMoveTime;
    dropped->CreateType = CARD_CREATE_MOVEDROP;
    dropped->FinishType = CARD_FINISH_TYPE::CARD_FINISH_NONE;
    dropped->object->SetLocalScale({1, 1, 1});
    // Returning here limits the drop to one card and ends the walk over a grid that has just
    // changed.
    return dropped->RunCardAction();
  }
}

// --- making cards -------------------------------------------------------------------------------

Ref<SceneObject> CardTableController::HandGridAt(int position) const {
  // The result is null when the position has no panel or its panel has no hand grid, so callers
  // must be ready for that.
  Ref<PlayerInfoController> panel = PanelAt(position);
  return panel && panel->Grid_HandCard ? panel->Grid_HandCard->object : nullptr;
}

// The create type decides where a card lives: in the seat's grid or, for one that flies, on the
// table. Other types, CARD_CREATE_MOVEDROP among them, have no parent here, and CreateCard then
// makes nothing.
Ref<SceneObject> CardTableController::ParentOfCard(const CardOrder& order) {
  const int position = Room().TransSeatNumber(order.SeatNum);
  switch (order.CreateType) {
    case CARD_CREATE_PLAYER_HAND:
    case CARD_CREATE_PLAYER_HAND_RESULT:
      // The player may have left while his card was on its way.
      return IsShown(ItemAt(PlayerObj, position)) ? HandGridAt(position) : nullptr;
    case CARD_CREATE_MOVE:
    case CARD_CREATE_MOVE_OPEN:
    case CARD_CREATE_HIDDEN:
    case CARD_CREATE_JOKERCARD_MOVE:
    case CARD_CREATE_JOKERCARD_OPEN:
    case CARD_CREATE_JOKERCARD_MOVEOPEN: return GetCardTableObject(position);
    default: return {};
  }
}

Ref<SceneObject> CardTableController::CreateCard(int card, Ref<SceneObject> parent) {
  Ref<SceneObject> made = CardPoolHelper->LoadCardPrefab(card);
  if (made && parent) PlaceUnder(*made, parent);
  return made;
}

Ref<SceneObject> CardTableController::CreateCard(const CardOrder& order) {
  // Numbers from 0 to BackCardNum are valid, and -1 is read as the back. Anything else yields
  // null.
  const int number = order.CardNum == -1 ? BackCardNum : order.CardNum;
  if (number < 0 || number > BackCardNum) return {};
  // The parent is looked up first, so that no card is loaded when there is nowhere to put it.
  const Ref<SceneObject> parent = ParentOfCard(order);
  const Ref<SceneObject> made = parent ? CardPoolHelper->LoadCardPrefab(number) : nullptr;
  if (!made) return {};
  PlaceUnder(*made, parent, order.StartPos);
  Ref<CardController> card = PartOf<CardController>(made);
  if (!card) return made;

  const bool isMine = order.SeatNum == Room().MySeatNum;
  card->FinalCardNum = order.FinalCardNum;
  card->FinalSeatNum = order.SeatNum;
  card->FinalCardIndex = order.HandIndex;
  card->FinalPosition = order.FinalPos;
  // Cards of other seats end at EnemyScale, whatever scale the order asks for.
  card->FinalScale = isMine ? order.FinalScale : EnemyScale;
  card->CallController = this;
  card->MoveTime = order.MoveTime;
  card->CreateType = order.CreateType;
  card->FinishType = order.FinishType;
  card->object->SetLocalScale({1, 1, 1});
  if (!isMine && order.CreateType == CARD_CREATE_PLAYER_HAND_RESULT)
    made->SetLocalScale(EnemyScale);
  // The dressing and the fields above have to be in place before RunCardAction, which starts the
  // card on them.
  DressCard(made, order);
  card->RunCardAction();
  return made;
}

Ref<SceneObject> CardTableController::CreateCardUserHand(int card, int seat, int handIndex,
                                                         bool resultOpen) {
  // CreateCard translates -1 for CardNum but not for FinalCardNum, so it is done here for both.
  if (card == -1) card = BackCardNum;
  return CreateCard(
      {.CardNum = card,
       .CreateType = resultOpen ? CARD_CREATE_PLAYER_HAND_RESULT : CARD_CREATE_PLAYER_HAND,
       .FinalCardNum = card,
       .SeatNum = seat,
       .HandIndex = handIndex});
}

void CardTableController::CreateHiddenCard(Ref<SceneObject> parent) {
  if (!parent) return;
  AssetBundleManager& bundles = Managers::AssetBundle();
  auto cover = bundles.InstantiateFromBundle<HiddenCardController>("Card_Hidden", parent);
  if (!cover) return;
  PlaceUnder(*cover->object, parent);
  cover->InitializeHiddenCard(Mediator::CardDeck());
  // With the option on, the cover opens at once; otherwise a hint is laid over it until the player
  // acts.
  if (Managers::Data().Settings().MyOption.hiddenCard)
    cover->OpenHiddenCard();
  else if (auto hint = bundles.InstantiateFromBundle("eft_hidden", cover->object))
    PlaceUnder(*hint, cover->object, {-130, 172});
}

// --- hands --------------------------------------------------------------------------------------

void CardTableController::OpenPlayerCards(int seat, const std::vector<int>& cards) {
  // An empty list leaves the hand as it lies instead of clearing the seat.
  if (cards.empty()) return;
  RemoveHandCards(seat, false);
  for (int i = 0; i < std::ssize(cards); ++i) CreateCardUserHand(ItemAt(cards, i), seat, i, true);
}

// With hide the cards stay in the grid, switched off; without it they are destroyed. Either way
// the result is how many were there, or 0 for a position beyond the room's size.
int CardTableController::RemoveHandCards(int seat, bool hide) {
  const int position = Room().TransSeatNumber(seat);
  if (position >= Room().RoomInfo.ri.maxUserNum) return 0;
  // The list is taken before the grid is emptied, because the count returned comes from it.
  const std::vector<Ref<SceneObject>> hand = ChildrenOf(HandGridAt(position));
  if (!hide) {
    RemoveGridChild(position);
    return static_cast<int>(hand.size());
  }
  for (const Ref<SceneObject>& held : hand) {
    if (auto wrapper = held->GetComponent<CardTouchController>()) {
      if (wrapper->pController)
        wrapper->pController->SetCardSelectionToggle(wrapper->CardIndex, true);
      wrapper->RemoveButton();
    } else if (auto card = PartOf<CardController>(held)) {
      card->SetBlackCover();
    }
    held->SetActive(false);
  }
  return static_cast<int>(hand.size());
}

// Cards go back through the pool helper first. Clearing the grid before that would take them away
// without the pool knowing.
void CardTableController::RemoveGridChild(int position) {
  const Ref<SceneObject> grid = HandGridAt(position);
  for (const Ref<SceneObject>& held : ChildrenOf(grid)) CardPoolHelper->DestroyCard(held);
  ClearChild(grid);  // the wrappers of Badugi cards
}

void CardTableController::ChangePlayerHandGridSpace(int seat, bool folded) {
  if (auto panel = GetPlayerInfo(seat))
    panel->InitGrid_HandCard(Room().TransSeatNumber(seat), folded);
}

}  // namespace client
