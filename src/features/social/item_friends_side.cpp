#include "features/social/item_friends_side.h"

#include "app/base/proc_script.h"
#include "app/data/mediator.h"
#include "app/screen.h"
#include "app/ui/sprite_setter.h"
#include "engine/ui/font.h"
#include "features/social/table_invitation.h"
#include "net/network_controller_lobby.h"
#include "protocol/Kavrin/Lobby/GamePush_Req.h"
#include "tables/poker/room/game_room_info.h"

namespace client {

FIELDS(item_friendsSide, Image_State_Icon, Text_name, Text_Money, Image_State, Text_State,
       Text_TimeProgress, Button_State, _procScript)
METHODS(item_friendsSide, OnButtonInvite)

namespace {

const Kavrin::RoomInfo& ThisRoom() { return GameRoomInfo::Instance().RoomInfo.ri; }

bool IsChipRoom() {
  using enum Kavrin::GAMEROOM_TYPE;
  return ThisRoom().roomType == GAMEROOM_TYPE_GOLD ||
         ThisRoom().roomType == GAMEROOM_TYPE_GOLD_FRIEND;
}

std::string BalanceForThisRoom(const Kavrin::Buddy_Info& info) {
  return Utils::Money::GetMoneyMarkString(IsChipRoom() ? info.gold : info.gameMoney);
}

}  // namespace

// --- the friend ---------------------------------------------------------------------------------

void item_friendsSide::SetData(ItemData data) {
  if (data == _itemData) return;
  _itemData = std::static_pointer_cast<Buddy_InfoExtention>(data);
  Show();
}

void item_friendsSide::Show() {
  if (IsConnectedNow(_itemData->info))
    SetOnline();
  else
    SetOffline();
  SetName(_itemData->info.nickName);
  ShowStoredState();
  ResumeCountdown();
}

// He may have come or left while the row was out of sight.
void item_friendsSide::ShowStoredState() {
  if (IsAtThisTable()) {
    _itemData->remainTime = 0;
    SetButtonState(AtThisTable);
  } else {
    SetButtonState(_itemData->btnState == AtThisTable ? CanInvite : _itemData->btnState);
  }
}

std::string_view item_friendsSide::PlayerId() const {
  return _itemData ? _itemData->info.playerId : std::string_view();
}

bool item_friendsSide::IsAtThisTable() const {
  return std::ranges::any_of(GameRoomInfo::Instance().RoomInfo.uiGame,
                             [&](const auto& player) { return player.Ui.pid == PlayerId(); });
}

void item_friendsSide::ShowDot(int sprite, const Color& color) {
  Image_State_Icon->Set(sprite);
  if (auto dot = Image_State_Icon->object->GetComponentInChildren<Image>(true)) dot->color = color;
}

void item_friendsSide::SetOnline() {
  constexpr Color kWhite{1, 1, 1, 1};
  ShowDot(0, {0.40784314f, 0.91764706f, 0.3529412f, 1});
  const bool isInGame = IsGameRoomNow(_itemData->info);
  Text_State->text =
      LocalizeWapper::GetString(isInGame ? "TEXT_IFRIENDS_INGAME" : "TEXT_IFRIENDS_ONLINE");
  if (isInGame) Text_State->color = {0.4f, 0.7411765f, 0.7882353f, 1};
  Image_State->GetComponent<Image>()->color = {0.14117648f, 0.28235295f, 0.3019608f, 1};
  Text_name->color = kWhite;
  Text_Money->color = IsChipRoom() ? Color{1, 0.70980394f, 0.14901961f, 1} : kWhite;
  Text_Money->text =
      LocalizeWapper::Format(IsChipRoom() ? "TEXT_IFRIENDS_CHIP" : "TEXT_IFRIENDS_MONEY",
                             BalanceForThisRoom(_itemData->info));
}

void item_friendsSide::SetOffline() {
  constexpr Color kGrey{0.54901963f, 0.6039216f, 0.6431373f, 1};
  ShowDot(1, kGrey);
  Text_State->text = LocalizeWapper::GetString("TEXT_IFRIENDS_OFFLINE");
  Text_State->color = kGrey;
  Image_State->GetComponent<Image>()->color = {0.30588236f, 0.30588236f, 0.30588236f, 1};
  Text_name->color = Text_Money->color = {0.96f, 0.7529412f, 0.5568628f, 1};
  const std::string balance = BalanceForThisRoom(_itemData->info);
  Text_Money->text =
      IsChipRoom() ? LocalizeWapper::Format("TEXT_IFRIENDS_POKERCHIP", balance) : balance;
}

void item_friendsSide::SetName(std::string_view name) {
  const float width = std::trunc(Text_name->object->Size().x);
  float used = 0;
  for (size_t next = 0; next < name.size();) {
    const size_t begin = next;
    used += Font::Width(text::NextCharacter(name, next)) * static_cast<float>(Text_name->fontSize);
    if (used < width) continue;
    Text_name->text = std::string(name.substr(0, begin)) + "...";
    return;
  }
  Text_name->text = name;
}

// --- the invitation -----------------------------------------------------------------------------

namespace {

void SetState(Buddy_InfoExtention& buddy, int state, int64_t seconds = 0) {
  buddy.btnState = state;
  buddy.timestampStart = Clock::Real();
  buddy.remainTime = seconds;
}

// Who answers or leaves the table is there.
void MarkOnline(Buddy_InfoExtention& buddy) { buddy.info.state = std::max(buddy.info.state, 1); }

void SendPush(const Kavrin::Buddy_Info& info) {
  using LocalizeWapper::GetStringOverrideLanguage;
  Kavrin::Lobby::GamePush_Req push;
  push.pids = {info.playerId};
  push.title = GetStringOverrideLanguage("TEXT_PUSH_TITLE_FRIEND_INVITATION", info.language);
  push.message = Format(GetStringOverrideLanguage("TEXT_IFRIENDS_INVITE_FRIEND", info.language),
                        Mediator::NickName());
  Managers::LobbyNetwork().LobbySend(push);
  DebugLog::KELog(
      Format(" SendInviteReq {0} / {1} =>  {2} ", info.playerId, info.language, push.message));
}

}  // namespace

void item_friendsSide::OnButtonInvite() {
  TableInvitation::AskBeforeInviting(*_itemData, NetworkHelper::kTimeout);
}

void item_friendsSide::SendInviteReq(Buddy_InfoExtention& buddy) {
  const bool isOnline = IsConnectedNow(buddy.info);
  if (!isOnline) SendPush(buddy.info);
  SetState(buddy, Invited, isOnline ? 60 : 300);
}

void item_friendsSide::UpdateBtnState(Buddy_InfoExtention& buddy, Kavrin::ResponseOfInvite e,
                                      bool isInView) {
  using enum Kavrin::ResponseOfInvite;
  MarkOnline(buddy);
  switch (e) {
    case INVITE_ACCEPT: return SetState(buddy, AtThisTable);
    case INVITE_REJECT: return SetState(buddy, Rejected);
    case INVITE_BLOCK: return SetState(buddy, Blocked);
    case INVITE_POSTPONE: return SetState(buddy, Postponed, isInView ? 5 : 10);
  }
}

void item_friendsSide::InitBtnState(Buddy_InfoExtention& buddy) {
  MarkOnline(buddy);
  SetState(buddy, CanInvite);
}

void item_friendsSide::SetButtonState(int stateIndex) {
  int each = 0;
  for (const Ref<SceneObject>& state : Button_State) state->SetActive(each++ == stateIndex);
  if (_itemData) _itemData->btnState = stateIndex;
}

// --- the countdown ------------------------------------------------------------------------------

void item_friendsSide::OnEnabled() {
  if (_itemData) Show();
}

void item_friendsSide::ResumeCountdown() {
  StopCountdown();
  if (_itemData && _itemData->remainTime > 0 && object->IsActive())
    countdown_ = StartRoutine(UpdateCount());
}

void item_friendsSide::StopCountdown() {
  countdown_.Stop();
  Text_TimeProgress->object->SetActive(false);
}

Routine item_friendsSide::UpdateCount() {
  Text_TimeProgress->object->SetActive(true);
  while (true) {
    const auto elapsed = static_cast<int64_t>(Clock::Real() - _itemData->timestampStart);
    const int64_t left = _itemData->remainTime - elapsed;
    if (left < 1) break;
    Text_TimeProgress->text = Format("{0:D2}:{1:D2}", left / 60, left % 60);
    co_await Seconds(1);
  }
  _itemData->remainTime = 0;
  SetButtonState(CanInvite);
  Text_TimeProgress->object->SetActive(false);
}

}  // namespace client
