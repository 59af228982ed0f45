/*
 * Shows either a warning with the day's losses in four games or a restriction with the time it
 * ends, and can carry the player on to the table that was held back. OpenAsync packs the caller's
 * choice into a shared param. Init reads it to pick the layout, and OnClickGameContinue reads it
 * again to find the way to the table. The limit and the losses come from the shared loss limit
 * data, so that has to be up to date before the popup opens.
 */
#include "features/security/popup_loss_limit_alarm.h"

#include "app/data/game_code.h"
#include "app/device/publisher.h"
#include "app/popups/dialogs.h"
#include "app/screen.h"
#include "app/texts/time.h"
#include "lobby/flows/enter_table.h"
#include "lobby/flows/law_limit_money_datas.h"
#include "protocol/Kavrin/GAMEROOM_TYPE.h"
#include "protocol/Kavrin/LawLimitMoneyInfo.h"
#include "protocol/Kavrin/ROOM_REQUEST_TYPE.h"

namespace client {

using namespace Kavrin;
using namespace Kavrin::Lobby;

FIELDS(Popup_LossLimit_Alarm, PopupSize, WarningGroup, RestrictionGroup, Title, WarningInfo,
       LossMoney_NewPoker, LossMoney_7Poker, LossMoney_LowBaduki, LossMoney_Holdem, RestrictionInfo,
       RestrctionTime)
METHODS(Popup_LossLimit_Alarm, OnClickConfirm, OnClickGameStop, OnClickGameContinue)

namespace {

// The result points into the shared list, so use it at once and do not keep it past a change of
// that list. A game without an entry gives null.
const LawLimitMoneyInfo* FindLossLimit(int gameCode) {
  const auto& limits = Managers::Data().LawLimitMoney().lawLimitMoneyList;
  auto found = std::ranges::find(limits, gameCode, &LawLimitMoneyInfo::gameCode);
  return found == limits.end() ? nullptr : &*found;
}

}  // namespace

void Popup_LossLimit_Alarm::Open(bool isResctriction, int gameCode, int channelCode,
                                 int gameRoomType, std::function<void()> playOn) {
  Forget(OpenAsync(isResctriction, gameCode, channelCode, gameRoomType, std::move(playOn)));
}

Routine Popup_LossLimit_Alarm::OpenAsync(bool isResctriction, int gameCode, int channelCode,
                                         int gameRoomType, std::function<void()> playOn) {
  // This is a plain function and no coroutine: the param is built during the call, and the routine
  // handed back is the one that ends with the popup.
  auto param = std::make_shared<Popup_LossLimit_Alarm_Param>();
  param->isRectriction = isResctriction;
  param->gameCode = gameCode;
  param->channelCode = channelCode;
  param->gameRoomType = gameRoomType;
  param->playOn = std::move(playOn);
  return Dialogs::ShowUntilGone<Popup_LossLimit_Alarm>(param);
}

void Popup_LossLimit_Alarm::Init() {
  auto param = GetPopupParam<Popup_LossLimit_Alarm_Param>();
  if (!param) return;
  // Both layouts use the same three arguments. The limit is given in trillions, so
  // 66,000,000,000,000 is passed as 66.
  auto info = [&](std::string_view key) {
    return LocalizeWapper::Format(
        key, GetGameName(param->gameCode),
        Managers::Data().LawLimitMoney().dailyLoseMoneyLimit / 1'000'000'000'000,
        MyInfo::DayMoneyLimitTime);
  };
  RestrictionGroup->SetActive(param->isRectriction);
  WarningGroup->SetActive(!param->isRectriction);
  PopupSize->SetSize({632, param->isRectriction ? 470.f : 564.f});
  if (param->isRectriction) {
    const LawLimitMoneyInfo* limit = FindLossLimit(param->gameCode);
    // Without an entry for the game there is no end time to show, so the popup closes itself.
    if (!limit) return OnClickClose();
    Title->text = LocalizeWapper::GetString("POPUP_LOSSMONEY_RESTRICTION_TITLE");
    RestrictionInfo->text = info("POPUP_LOSSMONEY_RESTRICTION_INFO");
    RestrctionTime->text =
        Utils::Time::UnixTimeStampToDateString(static_cast<double>(limit->dailyLossBlockTime));
  } else {
    Title->text = LocalizeWapper::GetString("POPUP_LOSSMONEY_WARNING_TITLE");
    WarningInfo->text = info("POPUP_LOSSMONEY_WARNING_INFO1");
    LossMoney_NewPoker->text = GetLossMoneyString(GAME_CODE_NEWPOKER);
    LossMoney_7Poker->text = GetLossMoneyString(GAME_CODE_POKER);
    LossMoney_LowBaduki->text = GetLossMoneyString(GAME_CODE_BADUKI);
    LossMoney_Holdem->text = GetLossMoneyString(GAME_CODE_HOLDEM);
  }
}

std::string Popup_LossLimit_Alarm::GetGameName(int gameCode) {
  switch (gameCode) {
    case GAME_CODE_POKER: return LocalizeWapper::GetString("POPUP_LOSSMONEY_WARNING_SEVENPOKER");
    case GAME_CODE_BADUKI: return LocalizeWapper::GetString("POPUP_LOSSMONEY_WARNING_LOWBADUKI");
    case GAME_CODE_NEWPOKER: return LocalizeWapper::GetString("POPUP_LOSSMONEY_WARNING_NEWPOKER");
    case GAME_CODE_HOLDEM: return LocalizeWapper::GetString("POPUP_LOSSMONEY_WARNING_HOLDEM");
    // An unknown game leaves an empty name in the text.
    default: return {};
  }
}

std::string Popup_LossLimit_Alarm::GetLossMoneyString(int gameCode) {
  const LawLimitMoneyInfo* limit = FindLossLimit(gameCode);
  // A loss is stored as a negative total: -5,000 is formatted as 5,000. A gain, a zero total or a
  // game without an entry shows as "0".
  return limit && limit->dailyTotalMoney < 0
             ? Utils::Money::GetMoneyMarkString(-limit->dailyTotalMoney, 2, "")
             : "0";
}

void Popup_LossLimit_Alarm::OnClickGameStop() {
  Managers::Publisher().CurrentPlatform().QuitApplication();
}

void Popup_LossLimit_Alarm::OnClickGameContinue() {
  // Closes first, so that the popup is on its way out before playOn or EnterTable starts.
  OnClickClose();
  auto param = GetPopupParam<Popup_LossLimit_Alarm_Param>();
  if (!param) return;
  // A second press finds neither.
  const int channelCode = std::exchange(param->channelCode, 0);
  // The caller's own way takes precedence over the quick start. The quick start needs both a game
  // and a channel; when either is missing, the press only closes the popup.
  if (auto playOn = std::exchange(param->playOn, nullptr))
    playOn();
  else if (param->gameCode != GAME_CODE_NULL && channelCode != 0)
    EnterTable(CardRequest(param->gameCode, channelCode, GAMEROOM_TYPE(param->gameRoomType),
                           ROOM_REQUEST_TYPE::ROOM_REQUEST_TYPE_QUICKSTART));
}

}  // namespace client
