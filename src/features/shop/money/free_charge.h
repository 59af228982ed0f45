#pragma once
// Free money: offers and videos of the publisher's charge station. The servers credit it; the
// client only opens them.
//
//   StartRoutine(ChageUtil::FreeCharge());
#include "app/device/charge.h"

namespace client {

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
