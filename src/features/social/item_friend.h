#pragma once
#include "app/ui/massive_scroll_rect.h"
#include "protocol/irux_msg.h"

namespace Kavrin {
struct BuddyStatusInfo;
struct FacebookGiftBagModel;
}  // namespace Kavrin

namespace client {

class SpriteSetter;

// A friend of the social network who can be sent a present, or a present from one.
class Item_Friend : public Component, public IScrollItem {
  COMPONENT(Item_Friend, Component)
 public:
  Ref<Image> Image_Avatar;
  Ref<Text> Text_Name, Text_ConnectionInfo;
  Ref<SpriteSetter> Image_Icon;
  Ref<Text> Text_Amount, Text_Button;
  Ref<Button> BtnDelete, BtnAction;

  ItemData GetData() override { return _itemData; }
  // The data is a Msg<IRuxMsg>: a BuddyStatusInfo or a FacebookGiftBagModel.
  void SetData(ItemData data) override;
  bool IsForFriendList() const { return _infoBuddy != nullptr; }
  bool IsForGift() const { return _infoGift != nullptr; }
  void InitUI();
  void OnButtonAction();
  void OnButtonDelete();

 protected:
  void OnFrame() override;

 private:
  void ShowIcon(int number);
  void ShowGift();
  void ShowBuddy();

  Msg<IRuxMsg> _itemData;
  Msg<Kavrin::BuddyStatusInfo> _infoBuddy;
  Msg<Kavrin::FacebookGiftBagModel> _infoGift;
};

}  // namespace client
