#pragma once
// Free money: offers and videos of the publisher's charge station. The servers credit it; the
// client only opens them.
//
//   StartRoutine(ChageUtil::FreeCharge());
#include <string>
#include <string_view>

#include "engine/core/task.h"

namespace client {

struct InitializeChargeStationForm {
  std::string Mode, ChargeStationId, UserId;
};
struct ChargeStationLaunchForm {
  std::string Mode, ChargeStationId, UserId, VantryUserId, Sex;
  int Age = 0;
};
struct VideoChargeStationLaunchForm {
  std::string Mode;
};

// The station's own screens. A form that lacks something throws std::invalid_argument.
namespace VantryAdChargeStationLauncher {

inline constexpr std::string_view MODE_LOAL = "local";
inline constexpr std::string_view MODE_DEV = "dev";
inline constexpr std::string_view MODE_QA = "qa";
inline constexpr std::string_view MODE_PROD = "prod";
inline constexpr std::string_view CHARGE_STATION_GOSTOP = "gostop-aos";
inline constexpr std::string_view CHARGE_STATION_POKER_CHIP = "pokerchip-aos";
inline constexpr std::string_view CHARGE_STATION_FYXCOIN = "poker-aos";
inline constexpr std::string_view VIDOE_GOSTOP = "gostop-vaos";
inline constexpr std::string_view VIDEO_POKER = "poker-vaos";
inline constexpr std::string_view VIDEO_HOLDEM = "holdem-vaos";

std::string_view CurrentMode();  // of the lobby zone
void initializeChargeStation(const InitializeChargeStationForm& form);
void Launch(const ChargeStationLaunchForm& form);
void LaunchVideoAdChargeStation(const VideoChargeStationLaunchForm& form);

}  // namespace VantryAdChargeStationLauncher

namespace ChageUtil {

// Both show a notice instead while the charge is under inspection.
Routine FreeCharge();
Routine VideoCharge();

// The offers as a web page, for devices without the station. The second form has the browser post
// the player's id.
std::string GetFreeChargeUrl(std::string_view stationId);
void OpenFreeChargeUrl(std::string_view stationId, std::string_view playerId,
                       std::string_view nickname, std::string_view gender, std::string_view age);
void OpenFreeChargeHtml(std::string_view stationId, std::string_view playerId);

}  // namespace ChageUtil

// The same for the real zone's FyxCoin offers, whatever the current zone is.
namespace Utils::Url {
std::string GetFreeChargeUrl(std::string_view playerId, std::string_view name,
                             std::string_view gender, std::string_view age);
void OpenFreeChargeUrl(std::string_view playerId);
}  // namespace Utils::Url

}  // namespace client
