/*
 * Fills and places the small profile window of a blackjack seat. SetInfo stores the seat first,
 * since the own-profile test, the third-password icon and the banish popup all read it later. Show
 * and Hide switch GoProfile alone and leave the stored seat and texts untouched, so filling and
 * showing are separate steps.
 */
#include "tables/blackjack/views/mini_profile.h"

#include "tables/blackjack/common.h"
#include "tables/blackjack/seat/blackjack_player.h"
#include "tables/popups/popup_casino_banish.h"
#include "tables/popups/profile_choices.h"

namespace client {

using namespace blackjack;

FIELDS(BlackjackMiniProfile, GoProfile, TxtTotalWinRateAndBJ, TxtCurrentWinRateAndBJ)

void BlackjackMiniProfile::OnCreated() {
  Base::OnCreated();
  Hide();
}

void BlackjackMiniProfile::Show(float x, float y, float z) {
  ShowAll(GoProfile);
  GoProfile->SetPosition({x, y, z});
}

void BlackjackMiniProfile::Hide() { HideAll(GoProfile); }
bool BlackjackMiniProfile::IsShow() const { return IsShown(GoProfile); }

bool BlackjackMiniProfile::IsMyProfile() const {
  // The empty test must come first, because the seat is also the way to the scene root.
  return player && player == player->SceneRoot->MySeat();
}

void BlackjackMiniProfile::SetInfo(Ref<BlackjackPlayer> seat, const bj::PlayerProfile& profile) {
  // Set before ShowPlayer, whose arguments ask IsMyProfile about this seat.
  player = seat;
  const BlackjackData& room = seat->SceneRoot->Data;
  // Banishing is offered only if this user owns the room and the channel permits it.
  ShowPlayer(profile.nickName, IsMyProfile(),
             room.BljOwner(MyInfo::Instance().PID()) && room.bljChannelCriterion.controlBanish);
  ShowAll(BtnScreenShot, BtnNicknameCopy);
  ShowFigures(profile);
}

void BlackjackMiniProfile::ShowFigures(const bj::PlayerProfile& profile) {
  using Utils::Money::GetCommaNumber;
  using Utils::String::GetStringWinRate;
  // A change of 0 takes the "raise" text, since only negative amounts count as a drop.
  ShowResult(
      profile.changeMoney,
      LocalizeWapper::Format(profile.changeMoney < 0 ? "TEXT_BJMP_GOLDDROP" : "TEXT_BJMP_GOLDRAISE",
                             MoneyText(profile.changeMoney)));
  // With 3 wins and 1 loss, 4 plays are shown and the rate is taken from 3 of 4. The total rate
  // uses totalBet as its number of plays instead.
  int played = profile.win + profile.lose;
  TxtTotalPlayCount->text =
      LocalizeWapper::Format("TEXT_BJMP_TOTALPLAYCOUNT", GetCommaNumber(profile.totalBet));
  TxtTotalWinRateAndBJ->text =
      LocalizeWapper::Format("TEXT_BJMP_TOTALWINRATEANDBJ",
                             GetStringWinRate(profile.totalWin, profile.totalBet), profile.totalBJ);
  TxtCurrentPlayCount->text =
      LocalizeWapper::Format("TEXT_BJMP_CURPLAYCOUNT", GetCommaNumber(played));
  TxtCurrentWinRateAndBJ->text = LocalizeWapper::Format(
      "TEXT_BJMP_CURWINRATEANDBJ", GetStringWinRate(profile.win, played), profile.blackJack);
}

void BlackjackMiniProfile::UpdateThirdPasswordIcon(bool isRoom) {
  ShowThirdPassword(ThirdPasswordIcon, IsMyProfile(), isRoom);
}

void BlackjackMiniProfile::OnClickBanish() {
  auto param = std::make_shared<CasinoBanish_Param>();
  // SetInfo must have run before, as the seat and player id come from the stored seat.
  param->banishSeat = player->SeatNum;
  param->playerId = player->PlayerInfo().playerId;
  Popup_BJ_Banish::CreatePopup(param);
  Hide();
}

}  // namespace client
