/*
 * Asks the player whether to quit, in one of two forms. Premium members get a two-button message;
 * others get this popup, whose two member areas depend on the grade read when it is created.
 */
#include "lobby/scene/popup_end.h"

#include "app/device/publisher.h"
#include "app/screen.h"
#include "features/shop/popup_shop.h"
#include "protocol/Kavrin/MEMBERS_GRADE.h"
#include "protocol/Kavrin/ShopGroupCode.h"

namespace client {

FIELDS(PopupEnd, btnEnd, BtnContinue, Member1, Member2)
METHODS(PopupEnd, OnButtonMember, OnButtonEnd)

using enum Kavrin::MEMBERS_GRADE;

namespace {
Kavrin::MEMBERS_GRADE Grade() {
  return static_cast<Kavrin::MEMBERS_GRADE>(MyInfo::Instance().userInfo_client.members_grade);
}
}  // namespace

void PopupEnd::Open() {
  PopupMgr& popups = Managers::Popup();
  if (Grade() != MEMBERS_GRADE_PREMIUM) {
    popups.CreatePopup<PopupEnd>(std::string(PopupName), POPUP_DEPTH::STAGE_01);
    return;
  }
  // Here the cancel button is the one that quits; the confirm button has no action of its own. The
  // back button is disabled, so the choice is made with the buttons.
  popups.CreateTwoBtnMsgPopup(
      LocalizeWapper::GetString("COMMON_POPUP_TITLE_ALARM"),
      LocalizeWapper::GetString("POPUP_END_DESC1"),
      {.txtConfirm = LocalizeWapper::GetString("POPUP_END_BTN2"),
       .txtCancel = LocalizeWapper::GetString("POPUP_END_BTN1"),
       .onCancel = [] { Managers::Publisher().CurrentPlatform().QuitApplication(); },
       .enableBackButton = false});
}

void PopupEnd::OnCreated() {
  Base::OnCreated();
  Kavrin::MEMBERS_GRADE grade = Grade();
  // Exactly one area shows for grades other than premium: Member2 for standard, Member1 for the
  // rest.
  Member1->SetActive(grade != MEMBERS_GRADE_STANDARD && grade != MEMBERS_GRADE_PREMIUM);
  Member2->SetActive(grade == MEMBERS_GRADE_STANDARD);
}

void PopupEnd::OnButtonMember() {
  SoundHelper::ClickNormalButton();
  PopupShop::Open(Kavrin::ShopGroupCode::SHOPGROUP_MEMBERSHIP);
}
void PopupEnd::OnButtonEnd() { Managers::Publisher().CurrentPlatform().QuitApplication(); }

}  // namespace client
