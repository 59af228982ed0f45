#pragma once

#include "app/popups/popup_base.h"
#include "features/security/over_money_data.h"
#include "protocol/Kavrin/Lobby/ITEM_SUB_CATEGORY.h"

namespace client {

struct Popup_OverMoney_Param : Popup_Param {
  OverMoneyPopupData overMoneyInfo;
  Kavrin::Lobby::ITEM_SUB_CATEGORY
      overType{};  // poker chips, which includes their bank; anything else is FyxCoin
};

// Tells of a balance above its limit, and offers the membership that raises the limit.
class Popup_OverMoney : public PopupBase {
  COMPONENT(Popup_OverMoney, PopupBase)
 public:
  static constexpr char PopupName[] = "Popup_OverMoney";

  Ref<SceneObject> _objNoPremium, _objGoldBank, _objPremium;
  Ref<Text> _txtNoPremiumInfo_1, _txtNoPremiumInfo_2, _txtNoPremiumExcessGood_1,
      _txtNoPremiumExcessGood_Value_1, _txtNoPremiumExcessGood_2, _txtNoPremiumExcessGood_Value_2,
      _txtPremiumInfo_1, _txtPremiumInfo_2;
  Ref<Button> _btnBuy;
  bool IsMoveBuyItem = false;

  // Ends when it has closed, and the shop too if the player went there.
  static Routine OpenAsync(Kavrin::Lobby::ITEM_SUB_CATEGORY type, OverMoneyPopupData data);
  void Init();
  void SetOverMoneyInfo();
  void SetOverMoneyInfo_BestMembers();
  void OnClick_Buy();

 private:
  OverMoneyPopupData _overMoneyInfo;
  Kavrin::Lobby::ITEM_SUB_CATEGORY _overType{};
};

// Lists what came back from above the limits. The balances have it already.
class Popup_OverMoneyReward : public PopupBase {
  COMPONENT(Popup_OverMoneyReward, PopupBase)
 public:
  static constexpr char PopupName[] = "Popup_OverMoneyReward";

  Ref<Text> _txtDesc, _txtCoin_Value, _txtChip_Value, _txtBank_Value;
  Ref<SceneObject> _objCOIN, _objCHIP, _objBANK;

  static Routine OpenAsync();  // ends when it has closed
  void Init() { SetOverMoneyInfo(); }
  void SetOverMoneyInfo();
};

}  // namespace client
