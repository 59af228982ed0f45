#pragma once

#include "engine/text/datetime.h"

namespace client {

// The state of the service for one store, an entry of the content server's zone list.
struct ZoneData {
  RECORD(ZoneData)

  struct MaintenanceData {
    RECORD(MaintenanceData)
    std::string Message;                           // a whole notice
    std::string MessageTemplate;                   // with places for the times
    std::string MaintenanceStart, MaintenanceEnd;  // "yyyy/MM/dd_HH:mm"
    std::string WhiteList;                         // file name of the device whitelist
  };

  std::string PublisherType;
  std::string Market;
  std::string WhiteListVersion;  // versions that may play during maintenance
  std::string Maintenance_yn;
  MaintenanceData Maintenance;
  std::string MarketUrl;     // the store's page
  std::string BuildVersion;  // empty: no update check
  std::string RecommendVersion;

  engine::DateTime StartDateTime, EndDateTime;  // set by InitMaintenanceTime

  void InitMaintenanceTime();
  bool IsMaintenance() const;
  std::string GetMaintenanceMessage() const;
  int GetAppUpdateType() const;  // 0: none, 1: forced, 2: recommended
  bool IsWhiteListVersion() const;
  static bool ToBool(std::string_view text);
};

}  // namespace client
