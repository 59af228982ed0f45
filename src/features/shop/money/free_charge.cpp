/*
 * Opens the offers with which a player earns free money, either through the charge station
 * launcher or as a web page. FreeCharge and VideoCharge are the flows behind the buttons: each
 * first waits for the inspection check, then asks for the user's sleep mode, opens its offer and
 * logs the balances. Web offers are reached by a plain address with the player's details in the
 * query, or by a local page that posts the player's id.
 */
#include "features/shop/money/free_charge.h"

#include "app/data/config.h"
#include "app/device/build.h"
#include "app/screen.h"
#include "app/texts/html.h"
#include "app/texts/time.h"
#include "engine/io/files.h"
#include "engine/io/http.h"
#include "engine/platform/device.h"
#include "lobby/flows/lobby_network_handler.h"
#include "platform_sdk/wrappers.h"

namespace client {

// --- offers as web pages ------------------------------------------------------------------------

namespace {

std::string ListUrl(bool realZone, std::string_view path) {
  const Settings& settings = Settings::Current();
  // Nothing is put between the base address and the path, so the setting must bring its own slash
  // at the end.
  return Format("{0}{1}/adList", realZone ? settings.freeChargeUrl : settings.freeChargeTestUrl,
                path);
}

std::string WithPlayer(std::string_view url, std::string_view playerId, std::string_view name,
                       std::string_view gender, std::string_view age) {
  // Each value is escaped by itself; otherwise an ampersand in a nickname would start a new
  // parameter. The address goes in as it is, and must not have a query yet.
  return Format("{0}?pid={1}&usn={2}&gender={3}&age={4}", url, Http::Escape(playerId),
                Http::Escape(name), Http::Escape(gender), Http::Escape(age));
}

void OpenPostingPage(std::string_view url, std::string_view playerId) {
  // Opening an address can't send a POST by itself, so a small page is written whose form submits
  // as soon as it loads. The values stand in single-quoted attributes, where an unescaped quote
  // would end them early. The file must be written before the device is told to open it.
  std::string path = files::DataFolder() + "/FreeChargePage.html";
  files::Write(
      path,
      "<!DOCTYPE html><html lang='ko'><head><script language='Javascript'>"
      "function submitForm() {var theForm = document.getElementById('theForm');theForm.submit();}"
      "</script></head><body onload='submitForm()'><form id='theForm' action='" +
          EscapeHtml(url) + "' method='POST'><input type='hidden' name='pid' value='" +
          EscapeHtml(playerId) + "'/></form></body></html>");
  Device::Current().OpenAddress("file://" + path);
}

}  // namespace

std::string ChageUtil::GetFreeChargeUrl(std::string_view stationId) {
  // Any station other than the poker chip one gets the poker-vp list.
  bool chips = stationId == VantryAdChargeStationLauncher::CHARGE_STATION_POKER_CHIP;
  return ListUrl(VantryAdChargeStationLauncher::IsRealZone(), chips ? "pokerchip-vp" : "poker-vp");
}
void ChageUtil::OpenFreeChargeUrl(std::string_view stationId, std::string_view playerId,
                                  std::string_view nickname, std::string_view gender,
                                  std::string_view age) {
  Device::Current().OpenAddress(
      WithPlayer(GetFreeChargeUrl(stationId), playerId, nickname, gender, age));
}
void ChageUtil::OpenFreeChargeHtml(std::string_view stationId, std::string_view playerId) {
  OpenPostingPage(GetFreeChargeUrl(stationId), playerId);
}

std::string Utils::Url::GetFreeChargeUrl(std::string_view playerId, std::string_view name,
                                         std::string_view gender, std::string_view age) {
  DebugLog::KELog(
      Format("pid = {0}, name = {1}, gender = {2}, age = {3}", playerId, name, gender, age));
  // Uses the real zone's address whatever the launcher's zone is, unlike
  // ChageUtil::GetFreeChargeUrl.
  return WithPlayer(ListUrl(true, "poker-vp"), playerId, name, gender, age);
}
void Utils::Url::OpenFreeChargeUrl(std::string_view playerId) {
  OpenPostingPage(ListUrl(true, "poker-vp"), playerId);
}

// --- the buttons' flows -------------------------------------------------------------------------

namespace {

void LogCharge(const char* position) {
  const MyInfo& me = MyInfo::Instance();
  // Sends the balances held at the moment of the call, so they don't include what the offer may
  // earn later.
  Managers::VyrexLog().SendGameLog("9", "1",
                                   {{"cMoney", me.Money()},
                                    {"cCoin", me.Coin()},
                                    {"cTotalCrystal", me.Crystal()},
                                    {"position", position}});
}

// The age by the year of birth alone; 0 for an invalid birthday.
int AgeOf(int birthday) {
  std::string digits = std::to_string(birthday);
  // At least five digits are asked for, so a bare year such as 1990 gives 0, as does an unset
  // birthday of 0. After this test the first four characters are digits, as std::stoi needs. For
  // 19900412 the result in 2030 is 40, even before 12 April.
  if (birthday < 0 || digits.size() < 5) return 0;
  return Utils::Time::GetNowDateTimeFromServer().ToLocal().Year() - std::stoi(digits.substr(0, 4));
}

void OpenOffers() {
  using namespace VantryAdChargeStationLauncher;
  const MyInfo& me = MyInfo::Instance();
  std::string gender = std::to_string(me.userInfo_client.gender);
  int age = AgeOf(me.userInfo_client.birthday);
  // Platforms other than standalone use the launcher. On standalone, the configuration decides:
  // "y" in either case posts a page that carries only the player's id, and anything else opens an
  // address that also carries name, gender and age.
  if (!Utils::Platform::IsStandalonePlatform)
    Launch({.Mode = std::string(CurrentMode()),
            .ChargeStationId = std::string(CHARGE_STATION_POKER_CHIP),
            .UserId = me.PID(),
            .Sex = gender,
            .Age = age});
  else if (text::EqualsIgnoreCase(Managers::Data().Config().ConfigData->FreeChargePost, "y"))
    ChageUtil::OpenFreeChargeHtml(CHARGE_STATION_POKER_CHIP, me.PID());
  else
    ChageUtil::OpenFreeChargeUrl(CHARGE_STATION_POKER_CHIP, me.PID(), me.NickName(), gender,
                                 std::to_string(age));
}

}  // namespace

Routine ChageUtil::FreeCharge() {
  // A refusal ends the flow before sleep mode is requested or anything is opened or logged.
  if (!co_await GlobalConfigData::CheckInspection(GlobalConfigData::ChargeType::Free)) co_return;
  // An error while opening is logged and goes no further, so CloseAfterOffer, which awaits this
  // flow, still gets to close its popup. LogCharge comes after OpenOffers, so an offer that failed
  // to open is not recorded as a charge.
  try {
    LobbyNetworkHandler::Request_UserSleepMode(true);
    OpenOffers();
    LogCharge("FreeCharge");
  } catch (const std::exception& error) {
    DebugLog::KELog(std::string("OnBtnFreeChargerClicked : ") + error.what());
  }
}

Routine ChageUtil::VideoCharge() {
  if (!co_await GlobalConfigData::CheckInspection(GlobalConfigData::ChargeType::Video)) co_return;
  LobbyNetworkHandler::Request_UserSleepMode(true);
  // Video offers exist only in the launcher, so a standalone platform opens none and logs no
  // charge.
  if (Utils::Platform::IsStandalonePlatform) co_return;
  std::string mode(VantryAdChargeStationLauncher::CurrentMode());
  DebugLog::KELog("[PopupRefil::mode = " + mode + "]");
  VantryAdChargeStationLauncher::LaunchVideoAdChargeStation({mode});
  LogCharge("FreeVideoCharge");
}

}  // namespace client
