/*
 * Fills and hides three small table views: an animation of saved gold, a label with a room number,
 * and a button that takes a reservation back. Both gold entry points pass their texts and an
 * offset to Play, which fills the view and starts the routine that hides it. The button keeps the
 * reservation it was last given, because a press sends that same kind to the game server.
 */
#include "tables/base/casino_widgets.h"

#include "app/hub/context_manager.h"
#include "app/screen.h"
#include "app/ui/sprite_setter.h"
#include "protocol/Kavrin/GoldSavingUserData.h"
#include "protocol/Kavrin/ReservationCancle_Req.h"
#include "tables/baccarat/baccarrat_game_scene_root.h"
#include "tables/base/seat_effects.h"
#include "tables/base/table_common.h"
#include "tables/blackjack/blackjack_game_scene_root.h"

namespace client {

FIELDS(Eft_bct_goldmileage, goldMileAni, Image_goldmileage, Image_Emblem, Text_gold, TxtTitle,
       TopRoot)
FIELDS(game_roomNumber, Text_Number)
FIELDS(Button_Cancle_Book, Text_Msg, type)
METHODS(Button_Cancle_Book, OnButtonCancel)

// --- gold mileage -------------------------------------------------------------------------------

void Eft_bct_goldmileage::SetUI(const Kavrin::GoldSavingUserData& data) {
  Play(data.membersState, 0, "TEXT_EVCTGM_MILEAGE",
       LocalizeWapper::Format("TEXT_EVCTGM_POKERCHIP", SavedAmount(data)));
}

void Eft_bct_goldmileage::SetUIAllWin(const Kavrin::GoldSavingUserData& data, int winCount) {
  // The block moves to x = -5 only for a membership state of 1 or more; below that it stays at 0,
  // as in SetUI.
  Play(data.membersState, data.membersState < 1 ? 0.f : -5.f, "TEXT_EVCTGM_BONUS",
       LocalizeWapper::Format("TEXT_EVCTGM_WIN_POKERCHIP", winCount, SavedAmount(data)));
}

void Eft_bct_goldmileage::Play(int membersState, float topX, std::string_view titleKey,
                               std::string amount) {
  Image_goldmileage->Set(membersState);
  // States below 1 have no emblem, so the object is hidden and no sprite is chosen.
  if (membersState < 1)
    Image_Emblem->object->SetActive(false);
  else
    Image_Emblem->Set(membersState);
  if (TopRoot) TopRoot->SetLocalPosition({topX, 16.9f, 0});
  if (TxtTitle) TxtTitle->text = LocalizeWapper::GetString(titleKey);
  Text_gold->text = std::move(amount);
  StartRoutine(HideAtItsEnd());
}

Routine Eft_bct_goldmileage::HideAtItsEnd() {
  // The view is switched off only after the animation has ended, so the amount stays readable
  // until then.
  co_await WaitForEnd(goldMileAni);
  object->SetActive(false);
}

// --- room number --------------------------------------------------------------------------------

void game_roomNumber::SetRoomNumber(std::string number) {
  // First, because the first activation hides the label again.
  if (!number.empty()) object->SetActive(true);
  // OnCreated calls this method with an empty number, so the line above may have switched the
  // object on and, within the same call, off again. This second call settles the state: on for a
  // number, off for none.
  object->SetActive(!number.empty());
  if (Text_Number && !number.empty()) Text_Number->text = std::move(number);
}

// --- reservation --------------------------------------------------------------------------------

void Button_Cancle_Book::Set(Kavrin::TRESERVATION_TYPE reservation) {
  using enum Kavrin::TRESERVATION_TYPE;
  constexpr std::pair<Kavrin::TRESERVATION_TYPE, std::string_view> kKeys[] = {
      {TRESERVATION_TYPE_CREATEROOM, "TEXT_BTNCB_CREATEROOM"},
      {TRESERVATION_TYPE_LEAVEROOM, "TEXT_BTNCB_LEAVEROOM"},
      {TRESERVATION_TYPE_STANDUP, "TEXT_BTNCB_STANDUP"},
      {TRESERVATION_TYPE_MOVEROOM, "TEXT_BTNCB_MOVEROOM"},
      {TRESERVATION_TYPE_INVITE, "TEXT_BTNCB_INVITE"}};
  type = reservation;
  object->SetActive(type != TRESERVATION_TYPE_NONE);
  // A kind that is not in the table, such as NONE, leaves the previous text in place; for NONE the
  // button is hidden anyway.
  for (auto [kind, key] : kKeys)
    if (kind == type) Text_Msg->text = LocalizeWapper::GetString(key);
}

void Button_Cancle_Book::Hide() { object->SetActive(false); }

void Button_Cancle_Book::OnButtonCancel() {
  Kavrin::ReservationCancle_Req request;
  request.reservation = type;
  // The seat comes from the data of whichever scene is open. If the player is not found there, the
  // request still goes out, with the seat number it was created with.
  if (auto baccarat = Managers::Context().BaccaratScene()) {
    for (const auto& player : baccarat->Data.bctPlayerInfos)
      if (player.seatNum >= 0 && player.playerId == MyInfo::Instance().PID())
        request.seatNum = player.seatNum;
  } else if (auto blackjack = Managers::Context().BlackjackScene()) {
    if (const auto* me = blackjack->Data.GetMyBljPlayerInfo()) request.seatNum = me->ownerSeatNum;
  } else {
    // With neither scene open there is no seat to look up, and nothing is sent.
    return;
  }
  SendToGame(request);
}

}  // namespace client
