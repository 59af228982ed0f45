#pragma once

#include "app/popups/popup_base.h"
#include "protocol/Kavrin/Lobby/SAFE_ACTION.h"
#include "protocol/Kavrin/Lobby/SAFE_GOODS.h"

namespace client {

class SpriteSetter;
class UITabGroup;

// Moves FyxCoins or poker chips into the safe and out of it.
class PopupSafeDeposit : public PopupBase {
  COMPONENT(PopupSafeDeposit, PopupBase)
 public:
  static constexpr char PopupName[] = "Popup_SafeDeposit";
  static constexpr int64_t minLimitMoney = 100'000'000;  // FyxCoins move in multiples of it

  Ref<Toggle> _switch;  // on: poker chips
  Ref<UITabGroup> _tabGroup;
  std::vector<Ref<Image>> Arrow;  // by direction
  Ref<Button> BtnConfirm;
  Ref<Text> TxtInfoMsg, TxtLeft, TxtSafe, TxtDeposit;
  Ref<SpriteSetter> moneyimage;
  Ref<Text> TxtHoldMoney, TxtSafeMoney, TxtSetAmount, TxtfyxWon, TxtSliderMoney, TxtResultMoney;
  Ref<Slider> SliderMoney;
  Ref<InputField> inputMoney;

  static void Open();
  void OnTabMoneyChanged(bool isChips);
  void OnTabChanged(int index, int preIndex);
  void UpdateMoneyType();
  void UpdateDepositType();
  void SetSliderMoney();
  void onChangeValueMoney();   // of the slider
  void onChangeValueAmount();  // of the number field
  void OnButtonInfo();
  void OnBtnConfirm() { Forget(Move()); }

 protected:
  void OnCreated() override;
  void OnStarted() override { UpdateMoneyType(); }

 private:
  bool IsChips() const { return goodstype == Kavrin::Lobby::SAFE_GOODS::SAFE_GOODS_COIN; }
  bool IsDeposit() const { return actiontype == Kavrin::Lobby::SAFE_ACTION::SAFE_ACTION_INPUT; }
  int64_t Step() const { return IsChips() ? 1 : minLimitMoney; }
  int64_t InHand() const;
  int64_t InSafe() const;
  int64_t SafeLimit() const;
  int64_t MaxCount() const;  // of steps that fit both what there is and the limit of where it goes
  void SetCount(int64_t count);
  Routine Move();

  Kavrin::Lobby::SAFE_GOODS goodstype = Kavrin::Lobby::SAFE_GOODS::SAFE_GOODS_MONEY;
  Kavrin::Lobby::SAFE_ACTION actiontype = Kavrin::Lobby::SAFE_ACTION::SAFE_ACTION_INPUT;
  int64_t count_ = 0;  // exact: the slider's value is only as good as a float
};

// How the safe works.
class PopupSafeDepositNotice : public PopupBase {
  COMPONENT(PopupSafeDepositNotice, PopupBase)
 public:
  static constexpr char PopupName[] = "Popup_SafeDeposit_Notice";

  static void Open();
};

struct PopupSafeOverMoney_Param : Popup_Param {
  Kavrin::Lobby::SAFE_GOODS MoneyType{};
  int64_t OverMoney = 0;  // the most that may be taken out
};

// The player wanted more out of the safe than he may have.
class PopupSafeOverMoney : public PopupBase {
  COMPONENT(PopupSafeOverMoney, PopupBase)
 public:
  static constexpr char PopupName[] = "Popup_SafeOverMoney";

  Ref<Text> TxtDesc;
  Ref<SceneObject> goShop;

  static void Open(std::shared_ptr<PopupSafeOverMoney_Param> param);
  void OnClickShop();

 protected:
  void OnStarted() override;
};

}  // namespace client
