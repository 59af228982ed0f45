/*
 * Declares a list row that holds its own copy of a gift, so a click still has its data whatever
 * happens to the list it came from.
 */
#pragma once
#include "protocol/Kavrin/GiftBagModel.h"

namespace client {

// One gift in the storage box.
class PopupInventoryItem : public Component {
  COMPONENT(PopupInventoryItem, Component)
 public:
  using GiftCallback = std::function<void(const Kavrin::GiftBagModel&)>;

  Ref<Image> _imgGiftIcon;
  Ref<Text> _txtRemainTime, _txtGiftName, _txtRewardCount;
  Ref<Image> _imgRewardCurrency, _imgRewardItem, _imgCarddeck;
  Ref<Button> _btnReceive, _btnGift;

  void SetItemData(const Kavrin::GiftBagModel& gift, int64_t expireDate);
  // Static, so a gift can be named without a row to show it.
  static std::string GetGiftName(const Kavrin::GiftBagModel& gift);
  void SetRewardInfo(const Kavrin::GiftBagModel& gift);

  // Each replaces the former listener.
  void AddRewardEventListener(GiftCallback callback) { _rewardEvent = std::move(callback); }
  void AddSendGiftEventListener(GiftCallback callback) { _sendGiftEvent = std::move(callback); }
  void OnClick_Receive();
  void OnClick_SendGift();

 private:
  Routine CountDown(int64_t expireDate);

  Kavrin::GiftBagModel _giftInfo;
  // Kept so that the next SetItemData can stop the countdown before it starts another.
  RoutineHandle _timeCoroutine;
  GiftCallback _rewardEvent, _sendGiftEvent;
};

}  // namespace client
