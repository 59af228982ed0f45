/*
 * Shows a player's profile at a card table and offers to kick, block or befriend him. OnStarted
 * hands the parameter to InitWithBuddyInfo, which stores it and has the Refresh and Set methods
 * draw from it. Block and friend presses change only choice_ and redraw the buttons; the outcome
 * is sent once, when the popup is destroyed. A kick starts at once from its button, by a path that
 * depends on the kind of room. Seat data may be missing, and the parts that need it are then left
 * as they are.
 */
#include "tables/popups/popup_mini_profile_card_game.h"

#include "app/data/channel.h"
#include "app/data/config.h"
#include "app/data/game_code.h"
#include "app/hub/context_manager.h"
#include "app/popups/popup_parts.h"
#include "app/screen.h"
#include "app/ui/sprite_setter.h"
#include "features/profile/avatar.h"
#include "features/profile/members.h"
#include "protocol/Kavrin/BanishForce_Req.h"
#include "startup/login_datas.h"
#include "tables/base/table_common.h"
#include "tables/poker/room/game_controller.h"
#include "tables/poker/room/game_room_info.h"
#include "tables/popups/screenshot.h"

namespace client {

FIELDS(Popup_MiniProfileCardGame, Image_Avata, Image_Members, frameView, TxtNickname,
       thirdPasswordIcon, TxtTotalPlayCount, TxtTotalWinRate, TxtCurrentPlayCount,
       TxtCurrentWinRate, TxtMoneyTitle, TxtGainMoney, BtnClose, BtnOut, BtnBlock, BtnFriend,
       BtnScreenShot, BtnNicknameCopy, TxtBtnGameOut, TxtBtnBlock, TxtBtnFriend, ProfileBox,
       Image_back, LevelRoot, TxtLevel, ImgLevelGuage)

namespace {

using LocalizeWapper::GetString;

constexpr std::string_view kKickKey = "TEXT_POPUP_MINIPROFILE_FAMILY_INGAME_009";

void SetUsable(const Ref<Button>& button, bool isUsable) {
  if (button) button->interactable = isUsable;
}

}  // namespace

void Popup_MiniProfileCardGame::CreatePopup(
    std::string_view popupName, std::shared_ptr<Popup_MiniProfileCardGame_Param> param) {
  Managers::Popup().CreatePopup<Popup_MiniProfileCardGame>(std::string(popupName),
                                                           POPUP_DEPTH::NONE, std::move(param));
}

int Popup_MiniProfileCardGame::GetScoreCount(const Kavrin::MiniProfile_Info* info,
                                             eScroeType scoreType, int gameCode) {
  if (!info) return 0;
  // Any type other than Win or Lose is counted as folds.
  auto pick = [scoreType](int wins, int losses, int folds) {
    return scoreType == eScroeType::Win ? wins : scoreType == eScroeType::Lose ? losses : folds;
  };
  switch (gameCode) {
    case GAME_CODE_POKER: return pick(info->pokerWins, info->pokerLoses, info->pokerFolds);
    case GAME_CODE_BADUKI: return pick(info->badukiWins, info->badukiLoses, info->badukiFolds);
    case GAME_CODE_NEWPOKER:
      return pick(info->newPokerWins, info->newPokerLoses, info->newPokerFolds);
    // A game without records here counts 0 for each type, so RefreshRecords shows a total of 0.
    default: return 0;
  }
}

void Popup_MiniProfileCardGame::OnCreated() {
  Base::OnCreated();
  Measure();
  popupAnimator = GetComponent<PopupAnimatorHandler>();
  // The popup's name is chosen by the caller, so layouts may differ; a button that a layout lacks
  // is skipped.
  auto bind = [this](const Ref<Button>& button, void (ThisClass::*handler)()) {
    if (button) button->onClick.Add(this, handler);
  };
  bind(BtnClose, &ThisClass::OnClickClose);
  bind(BtnOut, &ThisClass::OnClickOutButton);
  bind(BtnBlock, &ThisClass::OnClickBlockButton);
  bind(BtnFriend, &ThisClass::OnClickFriendButton);
  bind(BtnScreenShot, &ThisClass::OnClickScreenShotButton);
  bind(BtnNicknameCopy, &ThisClass::OnClickNickNameCopyButton);
}

void Popup_MiniProfileCardGame::OnStarted() {
  auto param = GetPopupParam<Popup_MiniProfileCardGame_Param>();
  if (!param) return;
  InitWithBuddyInfo(param->info, param->parent, param->isRight, param->gameUserInfo);
}

// However it closes: the player may kick or be taken from the table, his turn may begin, or the
// shown player may leave.
void Popup_MiniProfileCardGame::OnDestroyed() {
  // _buddyinfo is null if the popup never got a player, and choice_ then belongs to nobody.
  // Nothing is sent while the application is shutting down.
  if (App::IsRunning() && _buddyinfo)
    choice_.Send(_buddyinfo->playerId, "TEXT_POPUPMPCG_BUDDYBLOCK_ANS_E33",
                 "TEXT_POPUPMPCG_BUDDYADD_ANS_E33");
  Base::OnDestroyed();
}

// --- what it shows ------------------------------------------------------------------------------

void Popup_MiniProfileCardGame::InitWithBuddyInfo(
    Held<Kavrin::MiniProfile_Info> info, Ref<SceneObject> parent, bool bRight,
    Held<Kavrin::UserGameInfoForEnterRoom> gameUserInfo) {
  // Leaves before anything is stored, so on a new popup OnDestroyed finds no player and sends
  // nothing.
  if (!info) return ClosePopup();
  _buddyinfo = std::move(info);
  _gameUserInfo = std::move(gameUserInfo);
  // Has to come before the steps below: nickname style, level and buttons all read choice_.
  choice_ = RelationChoice(_buddyinfo->buddyType);

  RefreshChoices();
  RefreshThirdPasswordIcon();
  RefreshRecords();
  RefreshGainMoney();
  SetAvata();
  SetLevel();
  SetOutBtn();
  Measure();
  SetPosition(parent);
  // The player's own profile skips the sliding states set below.
  if (!IsOfOther() || !popupAnimator) return;
  // The state is named for the side opposite to bRight: true plays "LB_Popup_OtherProfile_Left_In"
  // now and keeps "LB_Popup_OtherProfile_Left_Out" for hiding.
  std::string state = bRight ? "LB_Popup_OtherProfile_Left" : "LB_Popup_OtherProfile_Right";
  popupAnimator->GetAnimator()->Play(state + "_In");
  popupAnimator->SetHideAnimationState(state + "_Out");
}

std::string Popup_MiniProfileCardGame::DisplayName() const {
  return Utils::String::ConvertNickName(_buddyinfo->nickName, true);
}

bool Popup_MiniProfileCardGame::IsPrivacyPolicyUser() const {
  // The player's own name never counts as withheld, even if it is a disabled one.
  return MyInfo::Instance().NickName() != DisplayName() &&
         Utils::String::isDisableNickName(_buddyinfo->nickName);
}

void Popup_MiniProfileCardGame::Measure() {
  if (!Image_back) return;
  widthPopup = Image_back->object->Size().x;
  heightPopup = Image_back->object->Size().y;
}

void Popup_MiniProfileCardGame::RefreshNickname() {
  // One text of the list is shown per state: 1 for a blocked player, 2 for a friend or the player
  // himself, 0 for others. Blocked is tested first and wins over friend. All the texts are filled,
  // so a change of state only switches which one is visible.
  size_t shown = choice_.IsBlocked() ? 1 : choice_.IsBuddy() || choice_.IsOwn() ? 2 : 0;
  for (size_t i = 0; i < TxtNickname.size(); ++i) {
    TxtNickname[i]->text = DisplayName();
    SetShown(TxtNickname[i], i == shown);
  }
}

void Popup_MiniProfileCardGame::RefreshThirdPasswordIcon() {
  ShowThirdPassword(thirdPasswordIcon, DisplayName() == MyInfo::Instance().NickName(),
                    _gameUserInfo != nullptr);
}

void Popup_MiniProfileCardGame::RefreshRecords() {
  auto param = GetPopupParam<Popup_MiniProfileCardGame_Param>();
  auto count = [&](eScroeType type) {
    return GetScoreCount(_buddyinfo.Get(), type, param ? param->gameCode : 0);
  };
  // Folds count as games played and so lower the rate: 6 wins, 3 losses and 1 fold make 10 games,
  // with the rate taken from 6 of 10.
  int total = count(eScroeType::Win) + count(eScroeType::Lose) + count(eScroeType::Folds);
  WriteText(TxtTotalPlayCount, Utils::Localize::GetStringPlayCount(total));
  WriteText(TxtTotalWinRate, Utils::String::GetStringWinRate(count(eScroeType::Win), total));
  // This total is made of wins and losses alone: 3 wins and 2 losses give 5 games and a rate from
  // 3 of 5.
  int current = _buddyinfo->currentWins + _buddyinfo->currentLoses;
  WriteText(TxtCurrentPlayCount, Utils::Localize::GetStringPlayCount(current));
  WriteText(TxtCurrentWinRate, Utils::String::GetStringWinRate(_buddyinfo->currentWins, current));
}

void Popup_MiniProfileCardGame::RefreshGainMoney() {
  if (!_gameUserInfo) return;
  std::string gain = MoneyText(_gameUserInfo->roomGameRecord.changeMoney);
  // Chip games replace the title and wrap the amount in chip wording; in other games the title
  // keeps the layout's text.
  if (GameRoomInfo::Instance().IsGoldTypeGame()) {
    WriteText(TxtMoneyTitle, GetString("TEXT_POPUPMPCG_GETCHIP"));
    gain = LocalizeWapper::Format("TEXT_POPUPMPCG_POKERCHIP", gain);
  }
  WriteText(TxtGainMoney, gain);
}

void Popup_MiniProfileCardGame::RefreshChoices() {
  // Comes before the return because the player's own profile needs its name too, though none of
  // the buttons below.
  RefreshNickname();
  if (!IsOfOther()) return;
  // A player whose name is withheld can be neither blocked, befriended nor copied from here.
  bool hasOwnName = !IsPrivacyPolicyUser();
  bool mayBlock = hasOwnName && choice_.MayToggleBlock();
  bool mayBefriend = hasOwnName && choice_.MayToggleBuddy();
  SetUsable(BtnBlock, mayBlock);
  // The cancelling words appear only when the block can be lifted here. A blocked player whose
  // toggle is barred gets the plain label on a disabled button.
  WriteText(TxtBtnBlock, GetString(mayBlock && choice_.IsBlocked() ? "TEXT_POPUPMPCG_BLOCKCANCEL"
                                                                   : "TEXT_POPUPMPCG_BLOCK"));
  SetUsable(BtnFriend, mayBefriend);
  WriteText(TxtBtnFriend, GetString(mayBefriend && choice_.IsBuddy() ? "TEXT_POPUPMPCG_FRIEND_DEL"
                                                                     : "TEXT_POPUPMPCG_FRIEND"));
  SetUsable(BtnNicknameCopy, hasOwnName);
}

void Popup_MiniProfileCardGame::SetAvata() {
  if (!_gameUserInfo) return;
  const Kavrin::GameUserInfo_Client& ui = _gameUserInfo->Ui;
  Image_Avata->SetAvatar(ui.pid, CurrentAvatarCode(ui.curAvatarItemGroupCode));
  frameView->SetFrame(ui.pid, ui.curFrameItemGroupCode);
  Image_Members->SetMembers(ui.pid, ui.members_grade);
}

void Popup_MiniProfileCardGame::SetLevel() {
  SetShown(LevelRoot, choice_.IsOwn());
  if (choice_.IsOwn()) ShowOwnLevel(*TxtLevel, *ImgLevelGuage);
}

void Popup_MiniProfileCardGame::SetOutBtn() {
  DebugLog::KELog("CARDGAME USERINFO POPUP REFRESH");
  if (!IsOfOther()) return;
  GameRoomInfo& room = GameRoomInfo::Instance();
  const LoginDatas& login = Managers::Data().Login();
  const bool mayKick = room.MayKick();
  // Button and label first get a plain state that holds if the method returns early; the kick step
  // refines it further down.
  SetUsable(BtnOut, mayKick);
  WriteText(TxtBtnGameOut, GetString(kKickKey));
  const GameRoomInfo::Player* me = room.GetPlayerInfo(room.MySeatNum);
  if (!mayKick || !me) return;

  // A duel room goes straight to the kick. Elsewhere the step follows from the player's own
  // membership grade and the ban status of the player shown, and a player already warned leaves
  // the button disabled.
  KickStep step = room.IsDuelRoom()
                      ? KickStep::Kick
                      : NextKickStep(me->Ui.members_grade, login.GetBanStatus(DisplayName()));
  WriteText(TxtBtnGameOut, GetString(KickLabelKey(step, kKickKey, "TEXT_POPUPMPCG_WARNING")));
  SetUsable(BtnOut, step != KickStep::AlreadyWarned);
}

void Popup_MiniProfileCardGame::SetPosition(Ref<SceneObject> parent) {
  struct Place {
    Vec2 anchor, position;
  };
  // The index is the number that TransSeatNumber gives, so the order of the entries matters. Five
  // entries cover 0 to 4; number 2, for example, is anchored at {0, 1} and offset by {200, -280}.
  static constexpr Place kPlaces[] = {{{0.5f, 0}, {6, 210}},
                                      {{0.5f, 0.5f}, {-440, -120}},
                                      {{0, 1}, {200, -280}},
                                      {{1, 1}, {-200, -280}},
                                      {{0.5f, 0.5f}, {440, -120}}};
  // This is the fallback: without seat data, or with a number outside the table, the box stays at
  // the parent's position. Otherwise the entry below replaces it.
  if (parent) ProfileBox->SetPosition(parent->Position());
  int position =
      _gameUserInfo ? GameRoomInfo::Instance().TransSeatNumber(_gameUserInfo->seatNum) : -1;
  if (position >= 0 && position < std::ssize(kPlaces)) {
    // The anchors go first, since the anchored position is measured from them.
    ProfileBox->SetAnchors(kPlaces[position].anchor, kPlaces[position].anchor);
    ProfileBox->SetAnchoredPosition(kPlaces[position].position);
  }
  ProfileBox->SetLocalScale({1, 1, 1});
}

// --- buttons ------------------------------------------------------------------------------------

void Popup_MiniProfileCardGame::OnClickOutButton() {
  // The setting is stored as text and is tested before anything else, so with kicking closed the
  // refusal appears whichever player is shown.
  if (!StringExtension::ToBool(Managers::Data().Config().ConfigData->IsBanishOpen))
    ShowRefusal("TEXT_POPUPMPCG_KICK_TITLE", GetString("TEXT_POPUPMPCG_KICK_MSG"));
  else if (IsOfOther() && _gameUserInfo)
    StartRoutine(OnButtonOut());
}

Routine Popup_MiniProfileCardGame::OnButtonOut() {
  const GameRoomInfo& room = GameRoomInfo::Instance();
  if (room.IsDuelRoom()) {
    // In a duel room the request goes out directly, and the popup closes after the send has been
    // awaited. In other rooms the seat is passed to the game controller's window, but only if
    // ThisRoomGameJoined is set; if not, the popup just closes.
    Kavrin::BanishForce_Req request;
    request.seatNum = _gameUserInfo->Ui.seatNum;
    co_await NetworkHelper::SendToGameServer(request);
  } else if (room.ThisRoomGameJoined) {
    Managers::Context().ActiveGameController()->ShowBanishWindow(_gameUserInfo->Ui.seatNum);
  }
  ClosePopup();
}

void Popup_MiniProfileCardGame::OnClickBlockButton() {
  if (!IsOfOther()) return;
  choice_.ToggleBlock();
  SetOutBtn();
  RefreshChoices();
}

void Popup_MiniProfileCardGame::OnClickFriendButton() {
  if (!IsOfOther()) return;
  // Only the local choice changes here, so pressing again before the popup closes can still alter
  // what OnDestroyed passes on.
  choice_.ToggleBuddy();
  RefreshChoices();
}

void Popup_MiniProfileCardGame::OnClickScreenShotButton() {
  DebugLog::KELog("OnClickScreenShotButton");
  Managers::Screenshot().CaptureScreenshot();
}

void Popup_MiniProfileCardGame::OnClickNickNameCopyButton() {
  DebugLog::KELog("OnClickNickNameCopyButton");
  // The name comes from the seat data and not from _buddyinfo, so without seat data nothing is
  // copied.
  if (_gameUserInfo) Utils::String::NickNameCopy(_gameUserInfo->Ui.nickName);
}

}  // namespace client
