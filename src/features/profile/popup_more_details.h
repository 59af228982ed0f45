#pragma once

#include "app/base/held.h"
#include "app/popups/popup_base.h"
#include "engine/ui/describable.h"
#include "protocol/Kavrin/Lobby/SeeMoreMenu_Ans.h"

namespace client {

// The lobby's menu of everything else: messages, the safe, exchanges, support and settings.
class PopupMoreDetails : public PopupBase, public Describable {
  COMPONENT(PopupMoreDetails, PopupBase)
 public:
  static constexpr char PopupName[] = "PopupMoreDetails";

  std::vector<Ref<Image>> _imgBgs;
  Ref<Button> _btnMessage;
  Ref<Text> _txtFriends, _txtMessages;
  Ref<Button> _btnSafeBox;
  Ref<Text> _txtFyxcoin, _txtPokerchip;
  Ref<Button> _btnExchangeToPc, _btnExchangeToVpl, _btnContactUs, _btnVipContactUs, _btnSettings,
      _btnNotice, _btnCustomerCenter;

  static void Open();
  static bool IsHideMoneyExchangePc();
  static bool IsHideMoneyExchangeVpl();
  void SetData(const Kavrin::Lobby::SeeMoreMenu_Ans& ans);
  void SetData(int64_t safeMoney, int64_t safeCoin);  // shown at the next refresh
  void Refresh();
  void Describe(Description& out) override;
  // {0} of the address is the mark of a test build, {1} the digest of the access token.
  static Routine ShowExchangeView(std::string urlFormat);

  static void OnBtnMessageClicked();
  static void OnBtnSafeBoxClicked();
  static void OnBtnExchangeToPcClicked();
  static void OnBtnExchangeToVplClicked();
  static void OnBtnContactUsClicked();
  static void OnBtnVipContactUsClicked();
  static void OnBtnCustomerCenterClicked();
  static void OnBtnSettingsClicked();
  static void OnBtnNoticeClicked();

 protected:
  void OnStarted() override;

 private:
  Held<Kavrin::Lobby::SeeMoreMenu_Ans> _ans;
  bool isStarted = false;
};

}  // namespace client
