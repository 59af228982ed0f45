/*
 * Interprets one zone entry: whether maintenance is on, what notice to show, and whether the app
 * must or should be updated. The entry arrives as text, and InitMaintenanceTime must turn its
 * times into StartDateTime and EndDateTime before a notice is built from the template. The update
 * check compares the device's app version with the entry's versions, and asks the saved preference
 * when an update is merely recommended.
 */
#include "app/data/zone_data.h"

#include "app/base/log.h"
#include "app/data/config.h"
#include "app/texts/localize.h"
#include "app/texts/time.h"
#include "engine/io/preferences.h"
#include "engine/platform/device.h"
#include "engine/text/text.h"

namespace client {

FIELDS(ZoneData::MaintenanceData, Message, MessageTemplate, MaintenanceStart, MaintenanceEnd,
       WhiteList)
FIELDS(ZoneData, PublisherType, Market, WhiteListVersion, Maintenance_yn, Maintenance, MarketUrl,
       BuildVersion, RecommendVersion)

namespace {

DateTime ReadMoment(std::string_view text) {
  return Utils::Time::ReadServerDate(text, "yyyy/MM/dd_HH:mm");
}

std::string MomentText(const DateTime& time) {
  return LocalizeWapper::Format("MAINTENANCE_ZONE_REMAIN_TIME_DATE_FORMAT", time.Month(),
                                time.Day(), time.Hour(), time.Minute());
}

// Hours are the total, so two days read as 48 hours, while minutes are the remainder: 90 minutes
// give 1 hour and 30 minutes. A part that is zero is left out.
std::string DurationText(TimeSpan duration) {
  std::string text;
  if (int hours = static_cast<int>(duration.TotalHours()); hours >= 1)
    text += LocalizeWapper::Format("MAINTENANCE_ZONE_REMAIN_TIME_HOUR_FORMAT", hours);
  if (duration.Minutes() > 0)
    text +=
        LocalizeWapper::Format("MAINTENANCE_ZONE_REMAIN_TIME_MINUTE_FORMAT", duration.Minutes());
  return text;
}

// Two to four numbers with dots between them; compared part by part.
std::vector<int> ReadVersion(std::string_view text) {
  std::vector<int> version;
  // A part that is no number becomes -1, which the check below rejects along with a negative one.
  for (const std::string& part : text::Split(text, "."))
    version.push_back(text::Parse<int>(part).value_or(-1));
  // The size is tested first because std::ranges::min must not be given an empty list.
  if (version.size() < 2 || version.size() > 4 || std::ranges::min(version) < 0)
    throw std::runtime_error("no version: " + std::string(text));
  return version;
}

constexpr double kSecondsPerDay = 86400;

bool IsTimeToRecommend() {
  // With nothing saved the time is that of 1970, more than a day ago, so the update is
  // recommended.
  std::string saved =
      Preferences::GetString(ConfigData::AppUpdateCheckTime_SaveKey,
                             DateTime::FromUnixSeconds(0).ToText("G", InvariantCulture()));
  std::optional<DateTime> declined = DateTime::TryParse(saved);
  // A saved text that cannot be read means no recommendation.
  if (!declined) return false;
  // The clock may have been ahead on that day.
  TimeSpan since = DateTime::UtcNow() - DateTime(declined->Ticks(), DateTimeKind::Utc);
  return std::abs(since.TotalSeconds()) > kSecondsPerDay;
}

}  // namespace

// Only the exact "y" counts; "Y", "yes" and an empty text are false.
bool ZoneData::ToBool(std::string_view text) { return text == "y"; }

void ZoneData::InitMaintenanceTime() {
  // An empty text leaves the moment at DateTime(), which GetMaintenanceMessage takes as not set.
  if (!Maintenance.MaintenanceStart.empty())
    StartDateTime = ReadMoment(Maintenance.MaintenanceStart);
  if (!Maintenance.MaintenanceEnd.empty()) EndDateTime = ReadMoment(Maintenance.MaintenanceEnd);
}

bool ZoneData::IsMaintenance() const {
  bool is = ToBool(Maintenance_yn);
  DebugLog::KELog(is ? Format("IsMaintenance : {0} ({1} - {2})", is, StartDateTime, EndDateTime)
                     : Format("IsMaintenance : {0}", is));
  return is;
}

std::string ZoneData::GetMaintenanceMessage() const {
  if (!Maintenance.Message.empty()) return Maintenance.Message;
  if (Maintenance.MessageTemplate.empty())
    return LocalizeWapper::GetString("MAINTENANCE_ZONE_DEFAULT");
  if (StartDateTime == DateTime() || EndDateTime == DateTime())
    return Format(Maintenance.MessageTemplate,
                  LocalizeWapper::GetString("MAINTENANCE_ZONE_CURRENT_TIME"),
                  LocalizeWapper::GetString("MAINTENANCE_ZONE_NONE_VALUE"), "");
  return Format(Maintenance.MessageTemplate, MomentText(StartDateTime), MomentText(EndDateTime),
                DurationText(EndDateTime - StartDateTime));
}

int ZoneData::GetAppUpdateType() const {
  if (BuildVersion.empty()) return 0;
  try {
    std::vector<int> app = ReadVersion(Device::Current().appVersion);
    std::vector<int> build = ReadVersion(BuildVersion);
    // Without a RecommendVersion each version older than the build is forced to update.
    std::vector<int> minimum = RecommendVersion.empty() ? build : ReadVersion(RecommendVersion);
    // Vectors compare part by part as numbers, so 1.10 is newer than 1.9, and 1.2 is older than
    // 1.2.0. With app 1.2.0, build 1.3.0 and recommended 1.1.0, neither test returns, and the
    // result is 2 or 0 by the time of the last refusal.
    if (app < minimum) return 1;
    if (app >= build) return 0;
  } catch (const std::runtime_error& error) {
    DebugLog::KELog(error.what());  // a slip in the zone's file must not keep all players out
    return 0;
  }
  return IsTimeToRecommend() ? 2 : 0;
}

bool ZoneData::IsWhiteListVersion() const {
  return WhiteListVersion.find(Device::Current().appVersion) != std::string::npos;
}

}  // namespace client
