#pragma once
// Dialogs that tell what the player has received. Their Open ends when they have closed.
#include "app/popups/popup_base.h"
#include "protocol/Kavrin/REWARDTYPE.h"

namespace client {

struct PopupItemGetParam : Popup_Param {
  int ItemID = 0;
  std::string ItemNameKey;  // names a card deck; other items are named by their sub-category
};

class PopupItemGet : public PopupBase {
  COMPONENT(PopupItemGet, PopupBase)
 public:
  static constexpr char PopupName[] = "PopupItemGet";
  Ref<Image> _imgReward;
  Ref<Text> _txtItemName, _txtItemDesc;

  static Routine Open(int itemID, std::string itemNameKey);
  void OnCreatePopup(std::shared_ptr<Popup_Param> param) override;
};

struct PopupCurrencyGetParam : Popup_Param {
  std::string Title;  // translated already
  Kavrin::REWARDTYPE RewardType{};
  int64_t RewardCount = 0;
};

class PopupCurrencyGet : public PopupBase {
  COMPONENT(PopupCurrencyGet, PopupBase)
 public:
  static constexpr char PopupName[] = "PopupCurrencyGet";
  Ref<Text> _txtTitle;
  Ref<Image> _imgReward;
  Ref<Text> _txtReward;

  static Routine Open(std::string title, Kavrin::REWARDTYPE rewardType, int64_t rewardCount);
  void OnCreatePopup(std::shared_ptr<Popup_Param> param) override;
};

}  // namespace client
