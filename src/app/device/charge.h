#pragma once
// The publisher's charge station, which shows offers and videos that earn free money.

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

bool IsRealZone();
std::string_view CurrentMode();  // of the lobby zone
void initializeChargeStation(const InitializeChargeStationForm& form);
void Launch(const ChargeStationLaunchForm& form);
void LaunchVideoAdChargeStation(const VideoChargeStationLaunchForm& form);

}  // namespace VantryAdChargeStationLauncher

}  // namespace client
