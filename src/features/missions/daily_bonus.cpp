/*
 * Fetches the attendance bonus list and shows it in a popup made of day cells. OpenDailyBonusPopup
 * requests the list, OpenAsync picks the popup by bonus type and passes the list on as its
 * parameter, and OnCreatePopup fills the cells. The account's visitCount links the parts: it says
 * which day is today's, and a value above zero says that today's bonus has yet to be shown.
 */
#include "features/missions/daily_bonus.h"

#include "app/popups/dialogs.h"
#include "app/screen.h"
#include "features/social/tb_item_info_list.h"
#include "protocol/Kavrin/DailyBonusType.h"
#include "protocol/Kavrin/Lobby/DailyBonusList_Req.h"
#include "protocol/Kavrin/REWARDTYPE.h"

namespace client {

FIELDS(PopupDailyBonusItem, _txtDay, _txtReward, _tfReward, _goDim, _goFocus)
FIELDS(PopupDailyBonusCompleteItem, _goFocusNotice, _btnInfo)
FIELDS(PopupDailyBonus, _items)

using Kavrin::DailyBonusModel;
using Kavrin::REWARDTYPE;

namespace {

int& VisitCount() { return MyInfo::Instance().userInfo_client.visitCount; }

// For the types from REWARDTYPE_MONEY to REWARDTYPE_CRYSTAL, both included, reward is the amount.
// Outside that range reward is an item id and rewardCount the amount.
bool IsItemBonus(const DailyBonusModel& model) {
  return model.rewardType < REWARDTYPE::REWARDTYPE_MONEY ||
         model.rewardType > REWARDTYPE::REWARDTYPE_CRYSTAL;
}

}  // namespace

bool DailyBonusHelper::IsReceiveReward() { return VisitCount() > 0; }
// Zero matches no day counted from 1, so clearing this before the cells are filled would leave
// them without a focus or a dimmed day.
void DailyBonusHelper::ReceiveReward() { VisitCount() = 0; }

Task<Msg<Kavrin::Lobby::DailyBonusList_Ans>> DailyBonusTasks::GetDailyBonusList() {
  return NetworkHelper::SendToLobbyServer(Kavrin::Lobby::DailyBonusList_Req());
}

Routine DailyBonusTasks::OpenDailyBonusPopup() {
  try {
    auto answer = co_await GetDailyBonusList();
    if (answer->errorCode == 0) co_await PopupDailyBonus::OpenAsync(answer->dailyBonusInfo);
  } catch (const std::exception&) {
    // The bonus is granted either way, and the lobby has more to show.
  }
}

bool PopupDailyBonusItem::Show(const DailyBonusModel& model, std::string_view iconFormat) {
  _txtDay->text = LocalizeWapper::GetString(Format("ATTENDANCE_UI_COMMON_DAY{0}", model.daily));
  // With visitCount 3, days 1 and 2 are dimmed, day 3 has the focus and day 4 has neither.
  SetShown(_goFocus, model.daily == VisitCount());
  SetShown(_goDim, model.daily < VisitCount());

  int icon = static_cast<int>(model.rewardType);
  if (IsItemBonus(model)) {
    const auto* item = TB_ItemInfoList::Find(static_cast<int>(model.reward));
    // Leaves before the picture and the amount are set, so an item unknown to the catalogue gets
    // its day alone.
    if (!item) return false;
    icon = item->SubCategoryID;
  }
  Managers::AssetBundle().InstantiateFromBundle(Format(iconFormat, icon), _tfReward);
  std::string_view key = model.rewardType == REWARDTYPE::REWARDTYPE_MONEY  ? "TEXT_DAILYPOPUP_COIN"
                         : model.rewardType == REWARDTYPE::REWARDTYPE_COIN ? "TEXT_DAILYPOPUP_CHIP"
                                                                           : "TEXT_DAILYPOPUP_ITEM";
  int64_t amount = IsItemBonus(model) ? model.rewardCount : model.reward;
  _txtReward->text = LocalizeWapper::Format(key, Utils::Money::GetMoneyMarkString(amount, 0));
  return true;
}

void PopupDailyBonusItem::SetItemData(const DailyBonusModel& model) {
  Show(model, "PopupDailyBonusReward_{0}");
}

void PopupDailyBonusCompleteItem::SetItemData(const DailyBonusModel& model) {
  // Show has to run first: it writes the amount, which the item's name then replaces.
  if (Show(model, "PopupDailyBonusReward_L_{0}") && IsItemBonus(model))
    _txtReward->text = LocalizeWapper::GetKeyString(model.name);
  SetShown(_btnInfo, IsItemBonus(model));
  SetShown(_goFocusNotice, model.daily == VisitCount());
}

Routine PopupDailyBonus::OpenAsync(Kavrin::DailyBonusInfo info) {
  std::string name(info.bonusType == Kavrin::DailyBonusType::NEWBEE   ? PopupWelcomeBonusName
                   : info.bonusType == Kavrin::DailyBonusType::RETURN ? PopupWelcomeBackBonusName
                                                                      : PopupDailyBonusName);
  auto param = std::make_shared<PopupDailyBonus_Param>();
  param->data = std::move(info);
  return Dialogs::ShowUntilGone(name, param);
}

void PopupDailyBonus::OnCreatePopup(std::shared_ptr<Popup_Param> param) {
  Base::OnCreatePopup(std::move(param));
  auto bonus = GetPopupParam<PopupDailyBonus_Param>();
  if (!bonus) return;
  const std::vector<DailyBonusModel>& days = bonus->data.dailyBonusList;
  // Surplus cells are left as they are, and surplus days are dropped.
  for (size_t i = 0; i < std::min(_items.size(), days.size()); ++i) _items[i]->SetItemData(days[i]);
}

}  // namespace client
