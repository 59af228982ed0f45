/*
 * Turns the error codes of refused gifts into popups. Two codes mean that a balance is at its
 * limit and lead to a message naming the currency, with an offer of the membership shop for some
 * grades. Other codes, and failures to send a gift, go to a general refusal message.
 */
#include "features/social/storage/inventory_exception_handler.h"

#include "app/screen.h"
#include "features/shop/popup_shop.h"
#include "features/social/storage/inventory_tasks.h"
#include "protocol/Kavrin/MEMBERS_GRADE.h"
#include "protocol/Kavrin/ShopGroupCode.h"

namespace client::InventoryExceptionHandler {

using LocalizeWapper::GetString;

namespace {

void ShowRefusal(Kavrin::ErrorCode code) {
  // This one code has its own text; any other is shown with its number in a general text.
  if (code == Kavrin::ErrorCode::ErrorCode_Inspect)
    Managers::Popup().CreateBasicMsgPopup(GetString("POPUP_COMMON_ALARM_TITLE"),
                                          GetString("TEXT_BUYITEM_ANS_E3"));
  else
    Managers::Popup().CreateErrorPopup(static_cast<int>(code),
                                       LocalizeWapper::Format("TEXT_INVEN_T_REWARD_E_ETC", code));
}

// A player whose membership has a higher grade above it is offered that grade.
void ShowLimitReached(const std::string& currency) {
  using enum Kavrin::MEMBERS_GRADE;
  const std::string title = GetString("POPUP_OVERMONEY_TITLE"), ok = GetString("TEXT_POPUP_OK");
  switch (static_cast<Kavrin::MEMBERS_GRADE>(MyInfo::Instance().userInfo_client.members_grade)) {
    // These three grades share the offer, whose confirm button opens the membership tab. Any other
    // value, even one the enum does not know, gets the message with only an OK button.
    case MEMBERS_GRADE_NONE:
    case MEMBERS_GRADE_STANDARD:
    case MEMBERS_GRADE_GOLD:
      return Managers::Popup().CreateTwoBtnMsgPopup(
          title, LocalizeWapper::Format("INVENTORY_CANNOT_COLLECT_MEMBERS", currency),
          {.txtConfirm = GetString("POPUP_OVERMONEY_BUYBTN"), .txtCancel = ok, .onConfirm = [] {
             OpenMembersPopup();
           }});
    default:
      return Managers::Popup().CreateMsgOneBtnPopup(
          title, LocalizeWapper::Format("INVENTORY_CANNOT_COLLECT", currency), {.txtConfirm = ok});
  }
}

}  // namespace

void OnGiftRewardAnsErrorException(const GiftRewardErrorException& e) {
  // The two limit codes are told apart only to name the currency; what follows is the same for
  // both.
  if (e.ErrorCode == Kavrin::ErrorCode::ErrorCode_OverCoin)
    ShowLimitReached(GetString("INVENTORY_CANNOT_COLLECT_POCKERCHIP"));
  else if (e.ErrorCode == Kavrin::ErrorCode::ErrorCode_OverMoney)
    ShowLimitReached(GetString("INVENTORY_CANNOT_COLLECT_FYXCOIN"));
  else
    ShowRefusal(e.ErrorCode);
}

void OnSendGiftErrorException(const SendGiftErrorException& e) { ShowRefusal(e.ErrorCode); }

void OpenMembersPopup() { PopupShop::BringUp(Kavrin::ShopGroupCode::SHOPGROUP_MEMBERSHIP); }

}  // namespace client::InventoryExceptionHandler
