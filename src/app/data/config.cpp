/*
 * Lists the fields of the configuration records and turns texts of the global configuration into
 * values: flags, Christmas slot ids and inspection dates. CheckInspection is what a charge asks
 * first: it reloads the configuration, tests the flag and shows the notice that GetInspectionTime
 * builds. GetInspectionTime also stores the dates it has read in the record, so those members are
 * filled only once it has run with the flag on.
 */
#include "app/data/config.h"

#include "app/base/log.h"
#include "app/data/qm_models.h"
#include "app/data/zone_data.h"
#include "app/hub/data.h"
#include "app/hub/managers.h"
#include "app/popups/busy_scope.h"
#include "app/popups/popup.h"
#include "app/texts/format.h"
#include "app/texts/localize.h"
#include "app/texts/time.h"
#include "engine/text/text.h"

namespace client {

FIELDS(ConfigData, PublisherType, AssetbundleVersion, LocalizationVersion, Reporter_yn,
       CrashlyticsEnable, LsZone, LsUrl, MarketUrl, SlotAssetbundleVersion, IsShopLimitedIgnore,
       LsUrlForReview, PlayFabTitleId, IsFacebookLoginOpen, IsPushNotification, IsGiftSendOpen,
       Terms, Policy, CouponAddressQA, CouponAddressReal, IsBanishOpen, FreeChargePost, IsSMSCheck,
       ShowMoneyChange, MoneyExchangeUrl, MoneyExchangeVPLUrl, MoneyExchangeHideConfigUrl,
       firstLossLimit, firstLossLimitAPI, Url_UppProgram)
FIELDS(GlobalConfigData, PublisherType, SlotId_ApplyChristmasSkin, VideoCharge_Inspection,
       VideoCharge_Inspection_Start, VideoCharge_Inspection_End, FreeCharge_Inspection,
       FreeCharge_Inspection_Start, FreeCharge_Inspection_End, IsXMasEvent)
FIELDS(ExchangerConfigData, isPcDezivuZodavExchangeHide, isVplDezivuZodavExchangeHide)
FIELDS(ConfigDatas)

FIELDS(QMClientConfigModel, clientVer, coupon_yn, customConfig, customerSupport_yn, gameZone,
       gift_yn, guest_yn, invitationReward_yn, market, marketUrl, quellmarkSZone, notice_yn,
       noticeMessage, patchListVer)
FIELDS(QMConfigInputModel, clientVersion, market, cn)
FIELDS(QMZoneModel, clientMaxVer, clientMinVer, clientTestVer, gameZone, language, market)

namespace {

// Returns the earliest date if the text is unreadable. Also accepts Korean dates with hyphens.
DateTime ParseInspection(std::string_view text) {
  // "2024-05-01_10:00" becomes "2024/05/01_10:00", so one pattern reads both forms.
  return Utils::Time::ReadServerDate(text::Replace(text, "-", "/"), "yyyy/MM/dd_HH:mm");
}

}  // namespace

bool GlobalConfigData::ToBool(std::string_view text) { return StringExtension::ToBool(text); }

void GlobalConfigData::ParseChristmasSkinSlotIds() {
  if (SlotId_ApplyChristmasSkin.empty()) return;
  // Collected apart and moved in at the end: "12,x" fails at "x" after 12 was read, and the list
  // in use stays whole.
  std::vector<int> ids;
  for (const std::string& part : text::Split(SlotId_ApplyChristmasSkin, ",")) {
    std::optional<int> id = text::Parse<int>(part);
    if (!id) return DebugLog::KELog("SlotId_ApplyChristmasSkin parse error");
    ids.push_back(*id);
  }
  ApplyChristmasSkinSlotIdList = std::move(ids);
}

std::string GlobalConfigData::GetInspectionTime(ChargeType chargeType) {
  auto notice = [](std::string_view key, std::string_view flag, std::string_view startText,
                   std::string_view endText, DateTime& start, DateTime& end) -> std::string {
    // Without an inspection the stored dates are left as they were.
    if (!ToBool(flag)) return {};
    start = ParseInspection(startText);
    end = ParseInspection(endText);
    // The localized text gets six numbers in this order, and no date for the end: 05/01 22:00 to
    // 05/02 02:00 passes 5, 1, 22, 0, 2, 0.
    return LocalizeWapper::Format(key, start.Month(), start.Day(), start.Hour(), start.Minute(),
                                  end.Hour(), end.Minute());
  };
  switch (chargeType) {
    case ChargeType::Video:
      return notice("VIDEO_CHARGE_INSPECTION", VideoCharge_Inspection, VideoCharge_Inspection_Start,
                    VideoCharge_Inspection_End, VideoCharge_StartDateTime, VideoCharge_EndDateTime);
    case ChargeType::Free:
      return notice("FREE_CHARGE_INSPECTION", FreeCharge_Inspection, FreeCharge_Inspection_Start,
                    FreeCharge_Inspection_End, FreeCharge_StartDateTime, FreeCharge_EndDateTime);
  }
  return {};
}

Task<bool> GlobalConfigData::CheckInspection(ChargeType chargeType) {
  {
    // The inner block ends the busy scope before the popup is created.
    BusyScope busy;
    co_await Managers::Data().LoadGlobalConfigData(false);
  }
  // Fetched after the wait, because the load may have put a new record in place.
  const Held<GlobalConfigData> data = Managers::Data().Config().GlobalConfigData;
  // With no configuration at all the charge is let through, just as with the flag off.
  if (!data) co_return true;
  bool isFree = chargeType == ChargeType::Free;
  if (!ToBool(isFree ? data->FreeCharge_Inspection : data->VideoCharge_Inspection)) co_return true;
  Managers::Popup().CreateMsgOneBtnPopup(LocalizeWapper::GetString("POPUP_COMMON_ALARM_TITLE"),
                                         data->GetInspectionTime(chargeType));
  co_return false;
}

}  // namespace client
