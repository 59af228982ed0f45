/*
 * Checks the forms for the charge station and passes them to the platform's offers. A check throws
 * before the platform is called, so an incomplete form has no effect there. The caller fills in
 * the form's mode, for which CurrentMode gives the value that suits the lobby zone.
 */
#include "app/device/charge.h"

#include "app/data/config.h"
#include "app/hub/data.h"
#include "app/hub/managers.h"
#include "engine/platform/phone.h"
#include "engine/platform/platform.h"
#include "engine/text/text.h"

namespace client {

namespace VantryAdChargeStationLauncher {
namespace {
void Require(std::string_view value, const char* complaint) {
  if (value.empty()) throw std::invalid_argument(complaint);
}
void CheckMode(const auto& form) { Require(form.Mode, "충전소 접속 모드가 없습니다."); }
// Stops at the first empty field, so the exception names one complaint even if several are
// missing.
void CheckAll(const auto& form) {
  CheckMode(form);
  Require(form.ChargeStationId, "충전소 ID가 없습니다.");
  Require(form.UserId, "유저 ID가 없습니다.");
}
}  // namespace

// Stricter than Build::IsRealBuild: only the zone "real" counts here, in upper or lower case, and
// any other gets MODE_QA.
bool IsRealZone() {
  return text::EqualsIgnoreCase(Managers::Data().Config().ConfigData->LsZone, "real");
}
std::string_view CurrentMode() { return IsRealZone() ? MODE_PROD : MODE_QA; }

void initializeChargeStation(const InitializeChargeStationForm& form) {
  CheckAll(form);
  Platform::Current().offers->Initialize(form.Mode, form.ChargeStationId, form.UserId);
}
void Launch(const ChargeStationLaunchForm& form) {
  // VantryUserId, Sex and Age are passed on unchecked.
  CheckAll(form);
  Platform::Current().offers->ShowOffers(form.Mode, form.ChargeStationId, form.UserId,
                                         form.VantryUserId, form.Sex, form.Age);
}
void LaunchVideoAdChargeStation(const VideoChargeStationLaunchForm& form) {
  CheckMode(form);
  Platform::Current().offers->ShowRewardedVideo(form.Mode);
}

}  // namespace VantryAdChargeStationLauncher

}  // namespace client
