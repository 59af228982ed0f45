#pragma once
// Analytics and crash reporting. Calls have no answers, and the defaults record nothing.
#include <functional>
#include <map>
#include <string>

namespace engine::platform {

using Properties = std::map<std::string, std::string>;

// Marketing attribution.
class Attribution {
 public:
  virtual ~Attribution() = default;
  virtual void Start() {}
  virtual void SetUserId(std::string) {}
  virtual void TrackEvent(std::string /*name*/, Properties) {}
  virtual void TrackRevenue(std::string /*currency*/, double /*amount*/, std::string /*receipt*/,
                            std::string /*signature*/) {}
  // A purchase through the device's store.
  virtual void TrackPurchase(std::string /*productId*/, std::string /*currency*/, double /*price*/,
                             std::string /*transactionId*/, bool /*restored*/) {}
};

// Events, requests and errors for the operator. No header, body or token goes in here.
class Telemetry {
 public:
  struct Request {
    std::string operation, url;
    int status = 0;
    int64_t start = 0;    // microseconds since 1970
    double duration = 0;  // seconds
    bool success = false;
  };
  virtual ~Telemetry() = default;
  virtual void Initialize(std::string /*key*/) {}  // events before it are dropped
  virtual void SetCommonProperties(Properties) {}  // added to all later events
  virtual void TrackEvent(std::string /*name*/, Properties) {}
  virtual void TrackRequest(Request) {}
  virtual void TrackException(std::string /*kind*/, std::string /*stack*/, std::string /*text*/) {}
};

class CrashReporter {
 public:
  virtual ~CrashReporter() = default;
  // Reports "Available", or what is missing, in a later frame.
  virtual void CheckDependencies(std::function<void(std::string status)> done);
  virtual void SetCollectionEnabled(bool) {}
  virtual void SetReportUncaughtAsFatal(bool) {}
  virtual void SetUserId(std::string) {}
  virtual void SetCustomKey(std::string /*key*/, std::string /*value*/) {}
};

}  // namespace engine::platform
