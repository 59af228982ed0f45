/*
 * Runs the seat of another player: which side of the table its parts stand on, and how his cards,
 * action label and win effect move. Several methods call HoldemPlayer's version first and then add
 * what depends on the side or the number of seats. InitSetting has to come before them, since
 * UISeatNum decides positions and animation names. During a hand the cards are dealt, then folded
 * or opened once, and Clear takes back the dimming and the opened mark so the next hand starts
 * fresh.
 */
#include "tables/holdem/seats/holdem_other_player.h"

#include "tables/holdem/holdem_common.h"
#include "tables/holdem/popups/holdem_invite_popup.h"
#include "tables/holdem/seats/holdem_hands.h"

namespace client {

using namespace holdem;

FIELDS(HoldemOtherPlayer, TransScaleRoot, TxtName, LeftCardRoot, RightCardRoot, DefaultCardRoot,
       ImgFoldDimArr)

bool HoldemOtherPlayer::IsOnLeft() const { return UISeatNum < MySeat().UISeatNum; }

// Five seats borrow pose numbers from the larger table: seats 1, 2, 4 and 5 become 1, 3, 7 and 9.
// Seat 3 gives 0, as does the player's own seat number, and the callers then set no pose.
int HoldemOtherPlayer::AnimationSeat() const {
  if (UISeatNum == MySeat().UISeatNum) return 0;
  return HasFiveSeats() ? ItemAt(std::array{1, 3, 0, 7, 9}, UISeatNum - 1) : UISeatNum;
}

// --- seating ------------------------------------------------------------------------------------

void HoldemOtherPlayer::InitSetting(int uiSeatNum) {
  Base::InitSetting(uiSeatNum);
  HideAll(AniCardJokbo);
  // Mirrors the owner mark: with five seats it lands at x 36.5 on a left seat and at -36.5 on a
  // right one.
  float inward = IsOnLeft() ? 1 : -1;
  Ref<SceneObject> betAnchor = AniBettingChipText->object->Parent();
  // The anchor gets its absolute place first and the offsets below shift it from there; in the
  // other order they would be lost.
  betAnchor->SetPosition(Manager().GetChipTransform(UISeatNum)->Position());
  CardRoot->SetLocalPosition((IsOnLeft() ? LeftCardRoot : RightCardRoot)->LocalPosition());
  if (HasFiveSeats()) {
    TransScaleRoot->SetLocalScale({1, 1, 1});
    MoveBy(AniWinFx->object, {0, 15});
    ImgRoomOnwer->object->SetLocalPosition({36.5f * inward, 45.5f});
    MoveBy(betAnchor, {-5, -33});
  } else {
    AniGaugeFX->object->SetLocalScale({1, 1, 1});
    ImgRoomOnwer->object->SetLocalPosition({30.5f * inward, 28});
    MoveBy(betAnchor, {IsOnLeft() ? -112.f : 97.f, 5});
  }
}

void HoldemOtherPlayer::SetPlayer(const Holdem::PlayerInfo& info) {
  Base::SetPlayer(info);
  PlayFromStart(AniPlayer, "HD_Player_In");
  AniPlayer->object->SetLocalPosition({});
  TxtNickName->text = Utils::String::ConvertNickName(info.nickName);
  Undim();
}

// With PlayerInfo gone, Holds, IsJoinPlay and IsFold answer false for this seat. Outside friend
// rooms the work ends at the invite button.
void HoldemOtherPlayer::LeaveRoom() {
  IsSit = false;
  object->SetActive(false);
  PlayerInfo = nullptr;
  TableRoot().ShowInviteButton(UISeatNum, true);
  if (!IsFriendRoom()) return;
  Ref<HoldemInvitePopup> invitations = TableRoot().InvitePopup;
  invitations->IsGetBuddyList = false;  // he can be invited again
  if (IsShown(invitations) && invitations->IsPopupOpen) invitations->OnButtonRefresh();
}

// HoldemPlayer::SetPlayer also calls this with false, which removes a badge left by the seat's
// previous player.
void HoldemOtherPlayer::ReserveLeaveRoom(bool isReserve) {
  IsReserveLeave = isReserve;
  if (isReserve)
    ShowPlaying(AniReserveLeave, "HD_Other_Player_ExitReservation_In");
  else
    HideAll(AniReserveLeave);
}

// --- a hand -------------------------------------------------------------------------------------

void HoldemOtherPlayer::MoveCardFreeFlop(bool isFirstCard, Vec3 position) {
  Ref<HoldemCard> card = DealCard(isFirstCard, position);
  if (int seat = AnimationSeat()) card->SetPose(Format("HD_Cards_Share_{0}", seat));
}

// A fold darkens the images after a delay of 1, and the handle is kept so that Undim can cancel
// it.
void HoldemOtherPlayer::ShowBettingCall(TBET_BUTTONTYPE buttonType) {
  Base::ShowBettingCall(buttonType);
  PlayActionLabel(HasFiveSeats() ? "HD_Player_Bet_State_" : "HD_9Player_Bet_State_", buttonType);
  if (buttonType == TBET_BUTTONTYPE_FOLD)
    CorDimColor = After(1, [this] {
      for (const Ref<Image>& image : ImgFoldDimArr)
        image->color = Color{0.45f, 0.45f, 0.45f, 0.45f};
    });
}

// The pending dimming is stopped before the colours are restored. Otherwise a hand cleared soon
// after a fold would turn dark again when the delay ran out.
void HoldemOtherPlayer::Undim() {
  CorDimColor.Stop();
  for (const Ref<Image>& image : ImgFoldDimArr) image->color = Color{1, 1, 1, 1};
}

void HoldemOtherPlayer::FoldCard() {
  Base::FoldCard();
  int number = 0;
  for (const Ref<HoldemCard>& card : Cards()) {
    Tween::Move(card->object, Manager().FoldCardTrans->Position(), 0.5);
    // With five seats, seat 4 uses HD_Cards_Fold_7_1 for Card1 and HD_Cards_Fold_7_2 for Card2.
    if (int seat = AnimationSeat()) card->SetPose(Format("HD_Cards_Fold_{0}_{1}", seat, ++number));
  }
}

void HoldemOtherPlayer::ShowMyCard(const Holdem::HandCardsInfo& info, bool) {
  // The size is tested first, so a message with fewer than two cards leaves the flag unset and a
  // later full one can still open the hand.
  if (info.cards.size() < 2 || std::exchange(IsOpenMyCard, true)) return;
  auto spread = [this](HoldemCard& card, int code, float fromX, float toX) {
    card.SetCard(code);
    card.object->SetLocalPosition(IsFold() ? Vec3{toX, 5} : Vec3{fromX, 0});
    if (!IsFold()) Tween::LocalMove(card.object, {toX, 5}, 0.3);
  };
  // The cards end 40 apart on either side: at 40 and 80 on the left, at -80 and -40 on the right.
  // A folded hand is put there at once, without the slide.
  spread(*Card1, info.cards[0], 0, IsOnLeft() ? 40 : -80);
  spread(*Card2, info.cards[1], 7, IsOnLeft() ? 80 : -40);
  Card2->SetPose("HD_Cards_Other_Open_1st");
  Card1->OpenFX(false);
  Card1->SetPose("HD_Cards_Other_Open_2nd");
  // The winner's look depends on MainWinChip, so that amount has to be set before the cards are
  // opened.
  ShowPlaying(AniCardJokbo, MainWinChip >= 1 ? "HD_WinCardName_Winner" : "HD_WinCardName");
  TxtJokbo->text = HandName(info.jokbo, info.jokbocards);
}

void HoldemOtherPlayer::ShowWinFx(int64_t winChip, bool isMultiWin) {
  Base::ShowWinFx(winChip, false);
  bool isTop = UISeatNum == 1 || UISeatNum == (HasFiveSeats() ? 5 : 9);
  std::string state = isTop ? "HD_Fx_Winner_OtherPlayer_Top" : "HD_Fx_Winner_OtherPlayer";
  // A main win takes precedence over a side win. For example, seat 1 with a side win alone plays
  // HD_Fx_Winner_OtherPlayer_Top_Sidepot.
  if (MainWinChip >= 1)
    AniWinFx->Play(HasBigHandEffect(isMultiWin) ? state + "_NoTxtMoney" : state);
  else if (SideWinChip >= 1)
    AniWinFx->Play(state + "_Sidepot");
}

void HoldemOtherPlayer::Clear() {
  Base::Clear();
  HideAll(AniCardJokbo);
  CardRoot->SetParent(DefaultCardRoot);
  Undim();
  IsOpenMyCard = false;
}

}  // namespace client
