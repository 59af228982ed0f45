#pragma once
// The operator's content server: configuration, corrected texts and bundles. It makes all of it up
// from what content states, except the files of the folder that AppOptions::contentSource names.
// Tests change the records, or let it answer badly:
//
//   auto& server = practice::ContentServer::Current();      the client finds it from here on
//   server.config.LsZone = "review";
//   server.pages["/config/zone.json"] = "no list";
//   server.Disturb("BundleConfig.json", [](auto& answer) { answer.status = 500; }, 2);
#include "app/assets/bundle_config.h"
#include "app/data/config.h"
#include "app/data/zone_data.h"
#include "practice/web_service.h"

namespace client::practice {

class ContentServer : public WebService {
 public:
  static ContentServer& Current() { return RunState<ContentServer>(); }
  ContentServer();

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

 private:
  HttpServer::Answer Answer(const HttpServer::Request& request) override;
  HttpServer::Answer LookUpLobby(const HttpServer::Request& request);
  std::optional<std::string> Find(const std::string& path);
  std::optional<std::string> FindSlotFile(std::string_view folder, std::string_view name);

  std::string folder_;
};

}  // namespace client::practice
