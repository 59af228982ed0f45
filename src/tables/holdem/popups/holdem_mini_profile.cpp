/*
 * Shows a seated player's short profile and carries out what the user does there: befriend, block,
 * kick, copy the name, take a screenshot. The popup owns two panels that take turns as
 * CurrentProfile; OpenMiniProfile fills the first, and MoveProfile fills the other one and slides
 * it in. Friend and block clicks change only the panel's local choice, and CloseProfile hands it
 * on when the page turns, the popup closes or the panel is destroyed. IsPlayAni refuses opening,
 * asking for a neighbour and closing while an animation runs. Init must come first, since it makes
 * the second panel.
 */
#include "tables/holdem/popups/holdem_mini_profile.h"

#include "app/data/channel.h"
#include "app/device/platform.h"
#include "app/device/publisher.h"
#include "app/screen.h"
#include "app/ui/sprite_setter.h"
#include "engine/platform/device.h"
#include "features/profile/avatar.h"
#include "features/profile/members.h"
#include "protocol/Kavrin/BanishCancel_Req.h"
#include "startup/login_datas.h"
#include "tables/holdem/holdem_common.h"
#include "tables/poker/room/game_room_info.h"
#include "tables/popups/popup_banish.h"

namespace client {

using namespace holdem;
using Utils::String::ConvertNickName;
using Utils::String::isDisableNickName;

FIELDS(HoldemMiniProfileIngame, AniRoot, SprSetterMembers, ImgProfile, ImgMembers, frameView,
       TxtNickName, TxtClubName, TxtFamilyName, TxtGetMoney, TxtWinRate, TxtLoseRate, TxtAllinCount,
       TxtRoomPlayCount, TxtRoomWinCount, TxtRoomLoseCount, TxtBlock, TxtFriend, TxtBanArr,
       BtnForcedExit, BtnBlock, BtnFriends, GoForcedExiDisabled, GoBlockDisabled, GoFriendsDisabled,
       NickNameCopy, NickNameCopyDisabled, BtnGroup_Root, BtnGroup_ForcedExitBlockFriends,
       LevelRoot, TxtLevel, ImgLevelGuage)
METHODS(HoldemMiniProfileIngame, OnClickFriend, OnClickBlock, OnClickBanish, OnClickCopyNickName,
        OnClickScreenShot)
FIELDS(HoldemMiniProfilePopup, AniButton, Profile, ProfileOffsetY)
METHODS(HoldemMiniProfilePopup, OnClickUpProfile, OnClickDownProfile, OnClickClosePopup)

namespace {

// A template because the greyed copy is a Button for the nickname but a plain scene object for the
// others.
template <class Copy>
void Offer(const Ref<Button>& button, const Copy& greyedCopy, bool applies) {
  SetShown(button, applies);
  SetShown(greyedCopy, !applies);
}

// A count of zero prints "0" whatever the percentage is. SetRecords relies on this for a player
// without any games, whose loss rate works out as 100 - 0.
std::string RateText(int count, float percent) {
  return (count == 0 ? "0" : ToText(percent, "F1")) + "<size=28>%</size>";
}

// The status is looked up by the converted nickname, not by the player id. It may be null, which
// OnClickBanish takes as neither warned nor reserved.
const Kavrin::BanStatus* BanStatusOf(const Holdem::PlayerInfo& player) {
  return Managers::Data().Login().GetBanStatus(ConvertNickName(player.nickName, true));
}

}  // namespace

// --- the panel ----------------------------------------------------------------------------------

Ref<HoldemPlayer> HoldemMiniProfileIngame::ShownPlayer() const {
  return Profile_Ans ? Manager().FindPlayer(Profile_Ans->playerId) : nullptr;
}

bool HoldemMiniProfileIngame::IsMyProfile() const {
  return Profile_Ans && MySeat().Holds(Profile_Ans->playerId);
}

// The answer and the choice are stored before the seat is looked up, so CloseProfile still has its
// data if the player has already left. In that case the texts and buttons are not filled.
void HoldemMiniProfileIngame::SetProfile(Msg<Holdem::HoldemPlayerProfileInRoom_Ans> answer) {
  Profile_Ans = std::move(answer);
  choice_ = RelationChoice(Profile_Ans->profile.buddyType);
  Ref<HoldemPlayer> seat = ShownPlayer();
  if (!seat) return;
  const Holdem::PlayerInfo& player = *seat->PlayerInfo;
  if (player.avatarCode > 0) {
    ImgProfile->SetAvatar(player.playerId, CurrentAvatarCode(player.avatarCode));
    frameView->SetFrame(player.playerId, player.frameCode);
    ImgMembers->SetMembers(player.playerId, player.members_grade);
  }
  bool isKnown = choice_.IsOwn() || choice_.IsBuddy();
  TxtNickName->text =
      ConvertNickName(player.nickName, isKnown && !isDisableNickName(player.nickName));
  SetLevel();
  SetRecords();
  SetButtonStates();
}

void HoldemMiniProfileIngame::SetLevel() {
  SetShown(LevelRoot, choice_.IsOwn());
  if (choice_.IsOwn()) ShowOwnLevel(*TxtLevel, *ImgLevelGuage);
}

void HoldemMiniProfileIngame::SetRecords() {
  const Holdem::MiniProfile& profile = Profile_Ans->profile;
  TxtGetMoney->text = MoneyText(static_cast<int64_t>(profile.totalWinChip));
  auto wins = static_cast<float>(profile.totalWinCount);
  // Computed in float, and only with at least one win, which also avoids 0 / 0. Three wins and one
  // loss give 3 / 4 * 100 = 75, and the loss rate is the remaining 25.
  float winRate = wins > 0 ? wins / (wins + static_cast<float>(profile.totalLoseCount)) * 100 : 0;
  TxtWinRate->text = RateText(profile.totalWinCount, winRate);
  TxtLoseRate->text = RateText(profile.totalLoseCount, 100 - winRate);
  TxtAllinCount->text = std::to_string(profile.allinPercent);
  TxtRoomPlayCount->text = std::to_string(profile.roomPlayCount);
  TxtRoomWinCount->text = std::to_string(profile.roomWinCount);
  TxtRoomLoseCount->text = std::to_string(profile.roomLoseCount);
}

// Runs again after each friend or block click, so labels and buttons follow the local choice
// before anything is sent. On one's own profile everything is greyed. A disabled nickname greys
// copying, blocking and befriending, but has no say in the kick button.
void HoldemMiniProfileIngame::SetButtonStates() {
  Ref<HoldemPlayer> seat = ShownPlayer();
  if (!seat) return;
  bool hasOwnName = IsOfOther() && !isDisableNickName(seat->PlayerInfo->nickName);
  Offer(NickNameCopy, NickNameCopyDisabled, hasOwnName);
  Offer(BtnBlock, GoBlockDisabled, hasOwnName && choice_.MayToggleBlock());
  TxtBlock->text = GetString(choice_.IsBlocked() ? "TEXT_HMP_BLOCK_RELEASE" : "TEXT_HMP_BLOCK");
  Offer(BtnFriends, GoFriendsDisabled, hasOwnName && choice_.MayToggleBuddy());
  TxtFriend->text = GetString(choice_.IsBuddy() ? "TEXT_HMP_FRIEND_RELEASE" : "TEXT_HMP_FRIEND");
  SetForceExitButton(*seat->PlayerInfo);
}

void HoldemMiniProfileIngame::SetForceExitButton(const Holdem::PlayerInfo& target) {
  bool mayKick = IsOfOther() && TableRoot().IsMeRoomOwner() &&
                 Managers::Data().Login().RemainBanishCount > 0 &&
                 GameRoomInfo::Instance().ThisRoomGameJoined;
  // Without the right to kick, the step falls back to Kick: the label then shows the plain kick
  // text and the button is greyed by mayKick alone. With the right, AlreadyWarned still greys it.
  KickStep step =
      mayKick ? NextKickStep(MySeat().MembersGrade(), BanStatusOf(target)) : KickStep::Kick;
  for (const Ref<Text>& label : TxtBanArr)
    label->text = GetString(KickLabelKey(step, "TEXT_HMP_KICK", "TEXT_HMP_WARNING"));
  Offer(BtnForcedExit, GoForcedExiDisabled, mayKick && step != KickStep::AlreadyWarned);
}

void HoldemMiniProfileIngame::OnClickFriend() {
  if (!IsOfOther()) return;
  choice_.ToggleBuddy();
  SetButtonStates();
}

void HoldemMiniProfileIngame::OnClickBlock() {
  if (!IsOfOther()) return;
  choice_.ToggleBlock();
  SetButtonStates();
}

// Goes by the id in the answer and not by the seat, so the choice is also sent for a player who
// has left. A panel that was never filled, such as the second one before the first page turn,
// sends nothing.
void HoldemMiniProfileIngame::CloseProfile() {
  if (Profile_Ans)
    choice_.Send(Profile_Ans->playerId, "TEXT_HMP_BLOCKADD_ANS_E33", "TEXT_HMP_ADD_ANS_E33");
}

// The table may go while the profile is open.
void HoldemMiniProfileIngame::OnDestroyed() {
  if (App::IsRunning()) CloseProfile();
}

void HoldemMiniProfileIngame::OnClickBanish() {
  Ref<HoldemPlayer> seat = ShownPlayer();
  if (!seat) return;
  const Kavrin::BanStatus* status = BanStatusOf(*seat->PlayerInfo);
  // A warning still in its round and a reserved kick are both taken back with the same request.
  // Only cancelling the reservation raises the event, which closes the profile; after a warning it
  // stays open.
  bool isJustWarned = status && status->banWarningCount > 0 && status->isWarningRound;
  if (isJustWarned || (status && status->banReserve)) {
    Kavrin::BanishCancel_Req request;
    request.roomNum = Room().roomNum;
    request.seatNum = seat->PlayerInfo->seatNum;
    SendToGame(request);
    if (!isJustWarned) onShowUpBanishPopup.Raise();
    return;
  }
  // The panel is tested inside the callback because it may be gone by the time the popup is ready
  // to be filled.
  Popup_Banish::CreatePopup([panel = Ref<HoldemMiniProfileIngame>(this)](Popup_Banish& popup) {
    Ref<HoldemPlayer> target = panel ? panel->ShownPlayer() : nullptr;
    if (!target) return popup.ClosePopup();  // confirmed unfilled, it would name seat 0
    popup.HoldemRoomId = TableRoot().Data.HDRoomInfo.rid;
    // Looks the seat up by player id on each call, so that a player who has left gives -1 and not
    // a seat number that someone else may hold by then.
    auto findSeat = [pid = target->PlayerInfo->playerId] {
      Ref<HoldemPlayer> seat = TableRoot().GameMng->FindPlayer(pid);
      return seat ? seat->PlayerInfo->seatNum : -1;
    };
    popup.ShowBanishPopup(findSeat, MySeat().MembersGrade(), target->PlayerInfo->nickName, true);
    panel->onShowUpBanishPopup.Raise();
  });
}

void HoldemMiniProfileIngame::OnClickCopyNickName() {
  Ref<HoldemPlayer> seat = ShownPlayer();
  if (!seat || seat->PlayerInfo->nickName.empty()) return;
  // Copies the name as displayed, after ConvertNickName, and not the raw one from the player's
  // data.
  Device::Current().clipboard = TxtNickName->text;
  Managers::Publisher().CurrentPlatform().CopyStringToClipboard(TxtNickName->text);
  Managers::Popup().ShowAlramPopup(GetString("TEXT_HMP_COPYNICKNAME"), 2);
}

void HoldemMiniProfileIngame::OnClickScreenShot() {
  Managers::Publisher().CurrentPlatform().CaptureScreenshot([](GalleryPermission permission) {
    if (permission == GalleryPermission::Granted)
      Managers::Popup().ShowAlramPopup(GetString("TEXT_HMP_CAPTURESCREENSHOT"), 2);
  });
}

// --- the popup ----------------------------------------------------------------------------------

void HoldemMiniProfilePopup::Init() {
  // Hidden before it is copied. OpenMiniProfile switches both panels on again.
  HideAll(Profile);
  ProfileList = {Profile, Instantiate(Profile, Profile->object->Parent())};
  PlaceUnder(*ProfileList[1]->object, nullptr);
  for (const auto& panel : ProfileList)
    panel->onShowUpBanishPopup.Add(this, &ThisClass::OnClickClosePopup);
}

// Holds the lock for a fixed time, whatever is being played. The half second equals the tween time
// in CorTurnPage, so change them together.
Routine HoldemMiniProfilePopup::AwaitAnimation() {
  IsPlayAni = true;
  co_await Seconds(0.5);
  IsPlayAni = false;
}

// An answer that arrives during an animation is dropped. Opening starts over with the first panel
// in the middle and parks the other one ProfileOffsetY below it, at -900 by default.
void HoldemMiniProfilePopup::OpenMiniProfile(Msg<Holdem::HoldemPlayerProfileInRoom_Ans> answer) {
  if (IsPlayAni) return;
  object->SetActive(true);
  CurrentProfile = ProfileList[0];
  for (const auto& panel : ProfileList) {
    panel->object->SetActive(true);
    panel->object->SetLocalPosition({0, panel == CurrentProfile ? 0 : -ProfileOffsetY});
    PlayFromStart(panel->AniRoot, "HD_MiniProfile_In");
  }
  CurrentProfile->SetProfile(std::move(answer));
  PlayFromStart(AniButton, "HD_Btn_MiniProfile_In");
  StartRoutine(AwaitAnimation());
}

void HoldemMiniProfilePopup::AskForNeighbour(bool isUp) {
  HoldemGameManager::Seats seats = Manager().GetRoomJoinPlayerList();
  if (seats.size() <= 1 || IsPlayAni) return;
  // Kept in a field because MoveProfile, which turns the page later, is not told the direction.
  IsMoveUp = isUp;
  auto shown = std::ranges::find_if(seats, [this](const auto& seat) {
    return seat->Holds(CurrentProfile->Profile_Ans->playerId);
  });
  // If the shown player has left, counting starts from the first seat.
  size_t index = shown == seats.end() ? 0 : static_cast<size_t>(shown - seats.begin());
  // Steps around the table. Going down adds size - 1 instead of subtracting 1, which would wrap
  // below zero in an unsigned index: with four seats, down from 0 gives 3 % 4 = 3, and up from 3
  // gives 4 % 4 = 0.
  seats[(index + (isUp ? 1 : seats.size() - 1)) % seats.size()]->OnCliCkProfile();
}

void HoldemMiniProfilePopup::MoveProfile(Msg<Holdem::HoldemPlayerProfileInRoom_Ans> answer) {
  Ref<HoldemMiniProfileIngame> former = CurrentProfile;
  // Must come before the panels change places, since the choice belongs to the player being left.
  former->CloseProfile();
  CurrentProfile = ProfileList[former == ProfileList[0] ? 1 : 0];
  CurrentProfile->SetProfile(std::move(answer));
  StartRoutine(CorTurnPage(former));
}

Routine HoldemMiniProfilePopup::CorTurnPage(Ref<HoldemMiniProfileIngame> former) {
  // Going up, the new panel starts at -900 and rises to 0 while the former one moves from 0 to
  // 900. Going down mirrors this.
  float shift = IsMoveUp ? ProfileOffsetY : -ProfileOffsetY;
  CurrentProfile->object->SetLocalPosition({0, -shift});
  former->object->SetLocalPosition({});
  Tween::LocalMoveY(CurrentProfile->object, 0, 0.5);
  Tween::LocalMoveY(former->object, shift, 0.5);
  AniButton->SetEnabled(false);
  HideAll(AniButton);
  co_await AwaitAnimation();
  SetShown(AniButton, true);
}

void HoldemMiniProfilePopup::OnClickClosePopup() {
  // The panels' event also leads here, so the popup may already be closing or closed. Without this
  // test the choice would be sent again.
  if (IsPlayAni || !object->IsActive()) return;
  CurrentProfile->CloseProfile();
  StartRoutine(CorClosePopup());
}

Routine HoldemMiniProfilePopup::CorClosePopup() {
  PlayFromStart(CurrentProfile->AniRoot, "HD_MiniProfile_Disable");
  PlayFromStart(AniButton, "HD_Btn_MiniProfile_Disable");
  co_await AwaitAnimation();
  // Switched off only after the wait, or the closing animation would not be seen.
  object->SetActive(false);
}

}  // namespace client
