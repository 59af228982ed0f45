#include "features/social/item_friend.h"

#include "app/assets/resources.h"
#include "app/screen.h"
#include "app/texts/time.h"
#include "app/ui/sprite_setter.h"
#include "features/social/sns_mgr.h"
#include "protocol/Kavrin/FacebookGiftBagModel.h"
#include "protocol/Kavrin/Lobby/BuddyStatusList_Ans.h"

namespace client {

FIELDS(Item_Friend, Image_Avatar, Text_Name, Text_ConnectionInfo, Image_Icon, Text_Amount,
       Text_Button, BtnDelete, BtnAction)
METHODS(Item_Friend, OnButtonAction, OnButtonDelete)

namespace {

void SetUsable(Button& button, bool isUsable) {
  constexpr float _colorValueForDisable = 0.5f;
  const float shade = isUsable ? 1 : _colorValueForDisable;
  button.interactable = isUsable;
  if (Ref<Image> image = button.GetComponent<Image>()) image->color = {shade, shade, shade, 1};
}

}  // namespace

void Item_Friend::InitUI() {
  Text_Name->text = Text_Amount->text = "";
  Image_Icon->Set(0);
  SetShown(BtnDelete, false);
  SetShown(Text_ConnectionInfo, true);
}

void Item_Friend::SetData(ItemData data) {
  if (data == _itemData) return;
  _itemData = std::static_pointer_cast<IRuxMsg>(data);
  _infoGift = std::dynamic_pointer_cast<Kavrin::FacebookGiftBagModel>(_itemData);
  _infoBuddy = std::dynamic_pointer_cast<Kavrin::BuddyStatusInfo>(_itemData);
  InitUI();
  if (IsForGift()) ShowGift();
  if (IsForFriendList()) ShowBuddy();
  BtnAction->object->SetActive(true);
  BtnAction->interactable = false;  // until the next frame has decided
}

void Item_Friend::ShowIcon(int number) {
  const std::string name = "Icon_" + std::to_string(number);
  DebugLog::KELog(name);
  Image_Avatar->sprite =
      Managers::Resource().GetAssetFromResources<Sprite>("Images/Item_New/" + name);
}

void Item_Friend::ShowGift() {
  ShowIcon(_infoGift->giftType);
  Text_Name->text = LocalizeWapper::Format("TEXT_IFRIEND_GIFT", _infoGift->senderNickname);
  Text_Button->text = LocalizeWapper::GetString("TEXT_IFRIEND_BTN_GETGIFT");
  Text_Amount->text = Utils::Money::GetMoneyMarkString(_infoGift->reward);
}

void Item_Friend::ShowBuddy() {
  ShowIcon(_infoBuddy->avatarCode);
  Text_Name->text = _infoBuddy->nickName;
  Text_Button->text = LocalizeWapper::GetString("TEXT_IFRIEND_BTN_SENDGIFT");
  if (BtnDelete) SetUsable(*BtnDelete, false);
  Text_ConnectionInfo->text = LocalizeWapper::Format(
      "TEXT_IFRIEND_CONNECTTIME",
      Utils::Time::SetTime(Utils::Time::GetTodaySecTime() - _infoBuddy->lastLoginTime));
  if (auto status = Managers::Sns().GetReceivedPacket<Kavrin::Lobby::BuddyStatusList_Ans>())
    Text_Amount->text = Utils::Money::GetMoneyMarkString(status->reward);
}

void Item_Friend::OnFrame() {
  using namespace Utils::Time;
  const SnsMGR& sns = Managers::Sns();
  if (IsForFriendList()) {
    SetUsable(*BtnAction, sns.IsPresentAvailable() && sns.CanReceivePresent(*_infoBuddy));
  } else if (IsForGift()) {
    const int64_t left = std::max<int64_t>(sns.SecondsLeftOf(*_infoGift), 0);
    SetUsable(*BtnAction, left > 0);
    Text_ConnectionInfo->text = LocalizeWapper::Format(
        "TEXT_IFRIEND_REMAINTIME", SetTimeInColon(left, TIME_HOUR | TIME_MIN | TIME_SEC));
  }
}

void Item_Friend::OnButtonAction() {
  DebugLog::KELog(std::string(" -- pressed !") + (IsForGift() ? " get gift!" : " send present"));
  if (IsForFriendList()) {
    DebugLog::KELog(" -- pressed SendPresent");
    if (Managers::Sns().RequestToSendPacket_FBSendPresent(_infoBuddy->playerId))
      Managers::Indicator().ShowLoading(true, true, false, true);
  } else if (IsForGift()) {
    DebugLog::KELog(" -- pressed Get Gift");
    Managers::Sns().RequestToSendPacket_FBReceiveGift(_infoGift->seq);
  }
}

void Item_Friend::OnButtonDelete() { DebugLog::KELog(" -- pressed delete"); }

}  // namespace client
