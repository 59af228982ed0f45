#pragma once
// The operator's content server: configuration, corrected texts and bundles. It makes all of it up
// from what content states, except the files of the folder that AppOptions::contentSource names;
// where that is an address, the client goes there instead. Tests change the records, or let it
// answer badly:
//
//   auto& server = practice::ContentServer::Current();      the client finds it from here on
//   server.config.LsZone = "review";
//   server.pages["/config/zone.json"] = "no list";
//   server.Disturb("BundleConfig.json", [](auto& answer) { answer.status = 500; }, 2);
#include "app/bundle_config.h"
#include "app/config.h"
#include "engine/http_server.h"
#include "startup/zone_data.h"

namespace client::practice {

class ContentServer {
 public:
  static ContentServer& Current() { return RunState<ContentServer>(); }
  ContentServer();

  std::string Url() const { return server_.Url(); }
  // Steps the frames until the client has the bundles, as after a log-in.
  void BringBundles();

  // --- what it serves
  ZoneData zone;
  ConfigData config;
  GlobalConfigData global;
  std::vector<std::string> whitelist;  // device keys
  std::string texts;                   // corrections, as a table (localization.h); empty: none
  BundleConfig bundles;                // those of the application
  // By path, in place of all that is made up.
  std::map<std::string, std::string, std::less<>> pages;

  // --- how it answers
  using Disturbance = std::function<void(HttpServer::Answer&)>;
  // Addresses with that ending, for so many times.
  void Disturb(std::string ending, Disturbance how, int times = std::numeric_limits<int>::max());
  void DisturbNothing() { disturbed_.clear(); }
  std::vector<std::string> requested;  // the paths, in order

 private:
  struct Disturbed {
    std::string ending;
    Disturbance how;
    int times;
  };
  HttpServer::Answer Answer(const HttpServer::Request& request);
  std::optional<std::string> Find(const std::string& path);
  std::optional<std::string> FindSlotFile(std::string_view folder, std::string_view name);

  std::string folder_;
  std::vector<Disturbed> disturbed_;
  HttpServer server_;
};

}  // namespace client::practice
