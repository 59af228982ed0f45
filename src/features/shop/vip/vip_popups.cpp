/*
 * Opens the VIP popups and fills them from VIPDatas. The player's own grade is fetched from the
 * server first, and its popup opens only on error code 0; the two tables reached from there show
 * what is already stored. The popup for a changed grade works the other way round and writes its
 * notice into VIPDatas before it draws.
 */
#include "features/shop/vip/vip_popups.h"

#include "app/popups/busy_scope.h"
#include "app/popups/dialogs.h"
#include "app/screen.h"
#include "features/shop/vip/vip_views.h"
#include "features/shop/vip_datas.h"
#include "lobby/flows/lobby_network_handler.h"
#include "lobby/flows/lobby_tasks.h"
#include "protocol/Kavrin/Lobby/MISSION_USER_ACTION.h"
#include "protocol/Kavrin/Lobby/VIPInfo_Ans.h"
#include "protocol/Kavrin/Lobby/VIPInfo_Ntf.h"

namespace client {

FIELDS(Popup_VIP, _currentInfo, _nextInfo)
METHODS(Popup_VIP, OnClick_Info, OnClick_Benefit)
FIELDS(Popup_VIPInfo, _txtPaymentArray)
FIELDS(Popup_VIPBenefit, _popupVIPGrades)
FIELDS(Popup_VIPChangeGrade, _benefits, _objGradeUp, _objGradeDown, _objGradeStay)
METHODS(Popup_VIPChangeGrade, OnClick_VIP)

Routine Popup_VIP::Open() {
  // Lives until the coroutine ends, so it covers the request and the opening of the popup.
  BusyScope busy;
  LobbyNetworkHandler::RequestMissionCheck(Kavrin::Lobby::MISSION_USER_ACTION::VIEW_VIP_MENU);
  auto answer = co_await LobbyTasks::GetVIPInfoListAsync();
  if (answer->errorCode == 0)
    co_await OpenPopup<Popup_VIP>(POPUP_DEPTH::STAGE_00, &Popup_VIP::Init);
  else
    Managers::Popup().CreateMsgOneBtnPopup(
        LocalizeWapper::GetString("TEXT_BCTGSR_MOVEROOM_ANS_E5_T"),
        LocalizeWapper::Format("TEXT_MYSTERY_SERVER_ERROR", answer->errorCode));
}

void Popup_VIP::Init() {
  const VIPDatas& vip = Managers::Data().VIP();
  _currentInfo->SetCurrentVIPInfo(MyInfo::Instance().GetVipGrade());
  const int next = vip.NextMonthVipGrade;
  // The gauge aims one grade above the coming one: 2 gives a target of 3. At the highest grade the
  // target is that grade itself, so no lookup goes beyond it.
  const int target = std::min(next + 1, VIPDatas::MAX_VIP_LEVEL);
  _nextInfo->SetNextVIPInfo(next, vip.GetTargetVIPGradeGaugeValue(next, target),
                            vip.GetTargetVIPGradeRequiredAmount(target));
}

void Popup_VIP::OnClick_Info() { Popup_VIPInfo::Open(); }
void Popup_VIP::OnClick_Benefit() { Popup_VIPBenefit::Open(); }

void Popup_VIPInfo::Open() {
  RequestPopup<Popup_VIPInfo>(POPUP_DEPTH::STAGE_00, &Popup_VIPInfo::Init);
}

void Popup_VIPInfo::Init() {
  // The first text belongs to grade 2, hence i + 2. A grade without data keeps the text it has.
  for (int i = 0; i < std::ssize(_txtPaymentArray); ++i)
    if (const Kavrin::VIPInfo* info = Managers::Data().VIP().GetVIPGradeBenefit(i + 2))
      _txtPaymentArray[i]->text =
          LocalizeWapper::Format("LOBBY_VIPINFO_PAYMENTAMOUNT_VALUE",
                                 Utils::Money::GetMoneyMarkString(info->payAmount, 0));
}

void Popup_VIPBenefit::Open() {
  RequestPopup<Popup_VIPBenefit>(POPUP_DEPTH::STAGE_00, &Popup_VIPBenefit::Init);
}

void Popup_VIPBenefit::Init() {
  // Slot 0 is grade 1; a slot whose grade has no data is left untouched.
  for (int i = 0; i < std::ssize(_popupVIPGrades); ++i)
    if (const Kavrin::VIPInfo* info = Managers::Data().VIP().GetVIPGradeBenefit(i + 1))
      _popupVIPGrades[i]->SetVIPGradeBenefit(*info);
}

Routine Popup_VIPChangeGrade::Open(Held<Kavrin::Lobby::VIPInfo_Ntf> notice) {
  // The lambda holds its own Held of the notice, so the notice is still there when Init runs.
  return Dialogs::ShowUntilGone<Popup_VIPChangeGrade>(
      [notice](auto& popup) { popup.Init(*notice); }, POPUP_DEPTH::STAGE_00);
}

void Popup_VIPChangeGrade::Init(const Kavrin::Lobby::VIPInfo_Ntf& notice) {
  Managers::Data().VIP().SetStanding(notice);
  using enum CHANGE_GRADE_TYPE;
  // Compares with last month: 3 after 3 is STAY, 4 after 3 is UP, 2 after 3 is DOWN. Exactly one
  // of the three objects below is then active.
  _changeType = notice.vipGrade == notice.lastMonthVipGrade  ? STAY
                : notice.vipGrade > notice.lastMonthVipGrade ? UP
                                                             : DOWN;
  _objGradeUp->SetActive(_changeType == UP);
  _objGradeDown->SetActive(_changeType == DOWN);
  _objGradeStay->SetActive(_changeType == STAY);
  PopupVIPBenefitInfo::ShowOnly(_benefits, notice.vipGrade);
}

void Popup_VIPChangeGrade::OnClick_VIP() {
  OnClickClose();
  // Started with Forget because this popup is closing and can't wait for the next one.
  Forget(Popup_VIP::Open());
}

}  // namespace client
