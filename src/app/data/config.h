#pragma once
// What the content server's configuration files say. Flags are the texts "y" and "n": read them
// with StringExtension::ToBool (format.h).

#include "app/base/held.h"
#include "app/base/settings.h"
#include "engine/text/datetime.h"

namespace client {

struct ZoneData;

// The client configuration.
struct ConfigData {
  RECORD(ConfigData)
  static constexpr std::string_view y = "y", n = "n";
  static constexpr std::string_view AppUpdateCheckTime_SaveKey = "AppUpdateCheckTime";

  std::string PublisherType;  // selects the record for this build
  int AssetbundleVersion = 0;
  int LocalizationVersion = 0;
  std::string Reporter_yn = "n";  // the log and its in-app viewer
  std::string CrashlyticsEnable = "n";
  std::string LsZone;  // "real", "review" ... in any case
  std::string LsUrl;   // looks up the lobby server
  std::string MarketUrl;
  int SlotAssetbundleVersion = 0;
  std::string IsShopLimitedIgnore = "n";
  std::string LsUrlForReview;
  std::string PlayFabTitleId;
  std::string IsFacebookLoginOpen = "y";
  std::string IsPushNotification = "y";
  std::string IsGiftSendOpen = "n";
  std::string Terms;
  std::string Policy;
  std::string CouponAddressQA;
  std::string CouponAddressReal;
  std::string IsBanishOpen = "y";
  std::string FreeChargePost = "n";  // "Y" counts too
  std::string IsSMSCheck = "n";
  std::string ShowMoneyChange = "n";  // "Y" counts too
  std::string MoneyExchangeUrl;
  std::string MoneyExchangeVPLUrl;
  std::string MoneyExchangeHideConfigUrl;  // {0}: "dev", "qa" or "real"
  std::string firstLossLimit;
  std::string firstLossLimitAPI;
  std::string Url_UppProgram;
};

// The global configuration: seasons and inspections.
struct GlobalConfigData {
  RECORD(GlobalConfigData)
  static constexpr std::string_view y = "y", n = "n";
  enum class ChargeType : int { Video, Free };

  std::string PublisherType;
  std::string SlotId_ApplyChristmasSkin;  // slot ids between commas
  std::string VideoCharge_Inspection = "n";
  std::string VideoCharge_Inspection_Start, VideoCharge_Inspection_End;  // "yyyy/MM/dd_HH:mm"
  std::string FreeCharge_Inspection = "n";
  std::string FreeCharge_Inspection_Start, FreeCharge_Inspection_End;
  std::string IsXMasEvent;

  // Not in the file.
  std::vector<int> ApplyChristmasSkinSlotIdList;
  DateTime FreeCharge_StartDateTime, FreeCharge_EndDateTime;
  DateTime VideoCharge_StartDateTime, VideoCharge_EndDateTime;

  static bool ToBool(std::string_view text);
  // Reads the ids of the Christmas skin. Keeps the old list if the text is not a list.
  void ParseChristmasSkinSlotIds();
  // The notice of an inspection; empty where there is none.
  std::string GetInspectionTime(ChargeType chargeType);
  // Loads the configuration anew; without an answer the old one holds. False if that charge is
  // under inspection, which it then shows.
  static Task<bool> CheckInspection(ChargeType chargeType = ChargeType::Free);
};

// Which ways of exchanging game money are hidden.
struct ExchangerConfigData {
  RECORD(ExchangerConfigData)
  bool isPcDezivuZodavExchangeHide = false;
  bool isVplDezivuZodavExchangeHide = false;
};

class ConfigDatas : public Component {
  COMPONENT(ConfigDatas, Component)
 public:
  std::string& CDNUrl = Settings::Current().contentServer;
  float Screen_Width = 1280;
  float Screen_Height = 720;
  Vec2 ScrollSize_ScoreInfo{186, 160};
  Held<client::ZoneData> ZoneData;
  Held<client::ConfigData> ConfigData;
  Held<client::GlobalConfigData> GlobalConfigData;
  std::vector<std::string> Whitelist;  // device keys, in lower case
  client::ExchangerConfigData ExchangerConfigData;

  float Screen_Rate() const { return Screen_Width / Screen_Height; }
};

}  // namespace client
