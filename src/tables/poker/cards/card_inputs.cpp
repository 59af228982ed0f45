/*
 * Handles touches on cards: picking Badugi cards, choosing the discard and the second card in the
 * selection window, and taking the cover off a hidden card. The cover can go in two ways, by the
 * timed steps of PlayHiddenAction or by a drag that ends in MoveCard. Both finish in HideCard,
 * which refreshes the score display, tells the table and destroys the cover.
 */
#include "tables/poker/cards/card_inputs.h"

#include "app/data/game_code.h"
#include "app/hub/context_manager.h"
#include "app/screen.h"
#include "tables/poker/badugi_game_controller.h"
#include "tables/poker/cards/card_controller.h"
#include "tables/poker/room/game_controller.h"
#include "tables/poker/room/game_room_info.h"
#include "tables/poker/views/select_card_controller.h"

namespace client {

FIELDS(BDCardSelectController)

FIELDS(CardTouchController)
METHODS(CardTouchController, OnButtonTouch)

void CardTouchController::OnButtonTouch() {
  DebugLog::KELog(Format("CardIndex : {0}", CardIndex));
  // Nothing is selected until the holder has a place in the hand and a real card; a back or an
  // unset -1 is ignored.
  if (!pController || CardIndex == -1 || CardNum < 0 || CardNum >= GameController::BackCardNum)
    return;
  DebugLog::KELog(Format("CardIndex : {0} OK", CardIndex));
  pController->SetCardSelectionToggle(CardIndex, false);
}

void CardTouchController::RemoveButton() {
  if (auto button = GetComponent<Button>()) button->DestroyNow();
}

// --- the selection window's cards ---------------------------------------------------------------

FIELDS(CardButtonController)
METHODS(CardButtonController, OnButtonSelect)

void CardButtonController::OnFrame() {
  SetShown(Image_Selected, pController && pController->SelectFirstIndex == Index);
}

void CardButtonController::OnButtonSelect() {
  // A reference, so the changes below reach the window. With card 2 as the discard, touching 2
  // again clears it to -1, while touching 4 leaves it and makes 4 the second choice.
  int& discard = pController->SelectFirstIndex;
  if (discard == -1)
    discard = Index;
  else if (discard == Index)
    discard = -1;
  else
    pController->SelectSecondIndex = Index;
}

// --- the hidden card ----------------------------------------------------------------------------

FIELDS(HiddenCardController, cardBackSprite, Image_BackCard)
METHODS(HiddenCardController, PlayHiddenAction, HideCard)

namespace {

// Badugi may cover several cards; they move as one.
std::vector<Ref<SceneObject>> AllCovers() {
  return World::Current().FindAllWithTag("tagHiddenCard");
}

}  // namespace

void HiddenCardController::InitializeHiddenCard(int cardDeck) {
  if (Image_BackCard) {
    DebugLog::KELog(Format("InitializeHiddenCard = {0}", cardDeck));
    if (auto back = CardPoolHelper::DeckSprite(cardDeck, "Carddeck_B_{0}"))
      Image_BackCard->sprite = back;
  }
  // Both ways of opening measure from this position, so the cover must be in its place before this
  // call.
  StartPostion = object->LocalPosition();
}

void HiddenCardController::OpenHiddenCard() {
  // The flag lets the first call alone start the steps; a second run would start the tweens and
  // timers again.
  if (!std::exchange(CardOpend, true)) PlayHiddenAction();
}

void HiddenCardController::PlayHiddenAction() {
  // Each step sets the next code and calls this method again by name: 30 down in 0.7 s, a rest of
  // 0.4 s, then on to 65 below the start. With the default HiddenShowTime of 0.2 the cover is gone
  // after 1.3 s.
  if (ActionCode == 1) {
    Tween::LocalMoveY(object, StartPostion.y - 30, 0.7);
    ActionCode = 3;
    Invoke("PlayHiddenAction", 0.7);
  } else if (ActionCode == 3) {
    ActionCode = 4;
    Invoke("PlayHiddenAction", 0.4);
  } else if (ActionCode == 4) {
    Tween::LocalMoveY(object, StartPostion.y - 65, HiddenShowTime);
    Invoke("HideCard", HiddenShowTime);
  }
}

void HiddenCardController::HideCard() {
  if (Ref<GameController> table = Managers::Context().ActiveGameController()) {
    GameRoomInfo& room = GameRoomInfo::Instance();
    table->ChangeScoreList(room.MyScoreCode);
    table->RefreshMyFullScore(room.MyScoreName, 0);
    if (room.GameCode() == GAME_CODE_POKER || room.GameCode() == GAME_CODE_NEWPOKER)
      room.CheckAndShowMadeEffect(room.MyScoreCode);
    // A seven-card table may have held its odds back for this moment; see OnHiddenCardShown there.
    table->OnHiddenCardShown();
  }
  object->DestroyNow();
}

void HiddenCardController::OnDrag(PointerEvent& touch) {
  // Only movement to the right counts, and none after the drag has been ended below, though the
  // finger may still be down.
  if (!canDrag || touch.delta.x <= 0) return;
  for (const Ref<SceneObject>& cover : AllCovers())
    cover->SetLocalPosition(cover->LocalPosition() + Vec3{touch.delta.x, 0});
  // The drag ends itself once the finger is 30% of the width from where it pressed: 60 for a cover
  // 200 wide.
  if (touch.position.x - touch.pressPosition.x >= 0.3f * object->Size().x) OnEndDrag(touch);
}

void HiddenCardController::OnEndDrag(PointerEvent&) {
  // Both OnDrag and the release come here; clearing canDrag lets only the first of them start the
  // slide.
  if (std::exchange(canDrag, false)) StartRoutine(MoveCard());
}

Routine HiddenCardController::MoveCard() {
  const float width = object->Size().x;
  // A cover that has hardly moved, by 2 or less at a width of 200, glides back and stays closed.
  if (object->LocalPosition().x - StartPostion.x <= 0.01f * width) {
    for (const Ref<SceneObject>& cover : AllCovers())
      Tween::LocalMoveX(cover, StartPostion.x, 1).SetEase(Ease::InOutQuint);
    co_return;
  }
  for (const Ref<SceneObject>& cover : AllCovers()) {
    Tween::LocalMoveX(cover, width * 2 / 3, 0.9).SetEase(Ease::OutQuint);
    if (auto image = cover->GetComponent<Image>()) Tween::Fade(image, 0, 0.9);
  }
  // Longer than the 0.9 s of the slide and fade, so both are over before the covers are destroyed.
  co_await Seconds(1.1);
  // The covers are looked up afresh, as some may have gone during the wait. Those under this
  // object are passed over, since HideCard destroys the object itself.
  for (const Ref<SceneObject>& cover : AllCovers())
    if (cover && !cover->IsUnder(*object)) cover->DestroyNow();
  HideCard();
}

}  // namespace client
