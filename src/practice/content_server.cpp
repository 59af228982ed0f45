/*
 * Acts as the content server for practice, within the client itself. The constructor points the
 * client's settings at this server and fills the records that describe zone, configuration and
 * bundles; Answer then looks each path up through Find, with the lobby look-up as a fallback.
 * Bundle files are not stored but made when asked for, so the sizes and hashes in the lists rely
 * on MakeFile giving the same bytes for the same name.
 */
#include "practice/content_server.h"

#include "app/assets/bundle_initializer.h"
#include "app/assets/stated_bundles.h"
#include "app/base/settings.h"
#include "app/hub/data.h"
#include "app/hub/managers.h"
#include "app/texts/localization_update.h"
#include "engine/content/assets.h"
#include "engine/io/crypto.h"
#include "engine/io/files.h"
#include "engine/platform/device.h"
#include "engine/text/json.h"
#include "engine/text/text.h"
#include "practice/operator.h"

namespace client::practice {

namespace {

constexpr std::string_view kPublisher = "GooglePlay";
constexpr std::string_view kSlotExtension = ".ludra3d";

// The size goes out as decimal text and the hash as MD5 in hex, which is why the constructor sets
// bundleHashesAreMd5.
BundleInfo InfoOf(std::string name, const std::string& file) {
  return {std::move(name), std::to_string(file.size()), crypto::Hex(crypto::Md5(file))};
}

// The set keeps the common bundle from being listed twice if the content names it too, and gives a
// fixed order.
std::set<std::string> StatedBundles() {
  std::set<std::string> names{std::string(kCommonBundle)};
  for (std::string_view bundle : Content::Current().Bundles()) names.emplace(bundle);
  return names;
}

}  // namespace

ContentServer::ContentServer() : folder_(App::Current().options.contentSource) {
  Settings::Current().contentServer = Url();
  Settings::Current().bundleHashesAreMd5 = true;
  zone.PublisherType = config.PublisherType = global.PublisherType = kPublisher;
  zone.Maintenance_yn = "n";
  // Find compares the end of a requested path with this name, so the list is served under whatever
  // is written here.
  zone.Maintenance.WhiteList = "whitelist.txt";
  config.AssetbundleVersion = config.SlotAssetbundleVersion = config.LocalizationVersion = 1;
  config.LsZone = "real";
  config.LsUrl = config.LsUrlForReview = Url() + "/lobby";
  config.Terms = Url() + "/pages/use";
  config.Policy = Url() + "/pages/privacy";
  // The braces stay in the text as they are; nothing on this side fills them in.
  config.MoneyExchangeUrl = Url() + "/pages/exchange?build={0}&token={1}";
  bundles.Version = "1";
  for (const std::string& name : StatedBundles()) {
    // Slot bundles have lists of their own, which FindSlotFile builds per folder.
    if (IsSlotBundle(name)) continue;
    bundles.PreloadBundles.push_back(name);
    bundles.AssetBundles.push_back(InfoOf(name, AssetBundle::MakeFile(name)));
  }
  BindAssetsToBundles();
}

void ContentServer::BringBundles() {
  // A configuration that is already there is kept.
  if (!Managers::Data().Config().ConfigData) Managers::Data().Config().ConfigData = config;
  // The routine works on this local object, so the loop below has to run it to its end before the
  // function returns. Until then the caller is blocked while the app advances in steps of a
  // sixtieth of a second.
  AssetBundleInitializer sequence;
  RoutineHandle running = Forget(sequence.Initialize());
  while (running.IsRunning()) App::Current().Step(1 / 60.);
}

HttpServer::Answer ContentServer::Answer(const HttpServer::Request& request) {
  // Find comes first, so a page or a file in the folder under /lobby would replace the look-up. An
  // empty body that was found still counts as 200.
  std::optional<std::string> found = Find(request.path);
  if (!found && request.path == "/lobby") return LookUpLobby(request);
  return {.status = found ? 200 : 404, .body = found.value_or("")};
}

// Tells a client that identifies itself where the lobby server is.
HttpServer::Answer ContentServer::LookUpLobby(const HttpServer::Request& request) {
  std::optional<Json> asked = Json::TryParse(request.body);
  // The parse is tested before its fields are read, so a body that is not JSON gets 400.
  if (request.method != "PUT" || !asked || !(*asked)["user"]["id"].IsText())
    return {.status = 400, .body = R"({"success": "false"})"};
  Json server =
      Json::Object({{"serverIP", "127.0.0.1"}, {"serverPort", Operator::Current().lobby.Port()}});
  // Success is the text "true", not a JSON boolean, just as in the refusal above.
  return {.body = Json::Object({{"success", "true"}, {"result", server}}).Write()};
}

// Registered pages win over files in the source folder, and both win over the generated answers,
// so either can replace a single answer.
std::optional<std::string> ContentServer::Find(const std::string& path) {
  if (auto set = pages.find(path); set != pages.end()) return set->second;
  if (!folder_.empty())
    if (auto file = files::Join(folder_, path.substr(1)))
      if (auto bytes = files::Read(*file)) return bytes;
  auto is = [&](std::string_view ending) { return path.ends_with(ending); };

  // The test for /config/AOS/ accepts any name, so it has to stay last: /config/AOS/zone.json must
  // give the zone. Each record is sent as a list of one.
  if (path.starts_with("/config/")) {
    // "_qa" is in the names for builds under test.
    if (is("/zone.json") || is("/zone_qa.json")) return WriteRecord(std::vector{zone});
    if (is("/" + zone.Maintenance.WhiteList)) return text::Join(whitelist, "\n");
    if (path.find("/global_config") != path.npos) return WriteRecord(std::vector{global});
    if (path.starts_with("/config/AOS/")) return WriteRecord(std::vector{config});
  }
  if (path.starts_with("/localization/") && !texts.empty()) {
    if (is(LocalizationUpdateManager::FileName)) return texts;
    // The hash is taken from the very texts served above, so the two agree.
    if (is(LocalizationUpdateManager::ConfigFileName))
      return WriteRecord(LocalizationUpdateManager::Config{Device::Current().appVersion,
                                                           crypto::Hex(crypto::Md5(texts))});
  }
  // The name of a bundle follows the folder of its version.
  std::vector<std::string> parts = text::Split(path, "/");
  auto after = [&](size_t count) {
    return text::Join({parts.begin() + static_cast<ptrdiff_t>(count), parts.end()}, "/");
  };
  // The leading slash makes parts[0] empty. "/assetbundle/Android/real/1/a/b" splits into seven
  // parts, and after(5) joins the last two to the name "a/b".
  if (parts.size() > 5 && parts[1] == "assetbundle") {  // /assetbundle/Android/real/1/...
    std::string name = after(5);
    if (name == "BundleConfig.json") return WriteRecord(bundles);
    // Only a listed name is made; others fall through to a 404.
    if (std::ranges::count(bundles.AssetBundles, name, &BundleInfo::name))
      return AssetBundle::MakeFile(name);
  }
  // Here the seven parts are the empty one, slot, real, 1, Android, the folder and the file name.
  if (parts.size() == 7 && parts[1] == "slot")  // /slot/real/1/Android/s2/...
    return FindSlotFile(parts[5], parts[6]);
  return std::nullopt;
}

std::optional<std::string> ContentServer::FindSlotFile(std::string_view folder,
                                                       std::string_view name) {
  if (name.ends_with(kSlotExtension)) {
    name.remove_suffix(kSlotExtension.size());
    return AssetBundle::MakeFile(name);
  }
  if (!name.starts_with("BundleConfig")) return std::nullopt;
  BundleConfig all{.Version = "1"};
  for (const std::string& bundle : StatedBundles()) {
    if (!IsSlotBundle(bundle)) continue;
    // The endings are tested first, so a slot bundle "slot_a_ext" belongs to "info", while
    // "slot_a" belongs to "s2" and one without that prefix to "pelora".
    bool info = bundle.ends_with("_ext") || bundle.ends_with("_help");
    std::string_view home = info ? "info" : bundle.starts_with("slot_") ? "s2" : "pelora";
    if (home == folder)
      all.AssetBundles.push_back(
          InfoOf(bundle + std::string(kSlotExtension), AssetBundle::MakeFile(bundle)));
  }
  // A folder that matches no bundle still gets a config, with an empty list.
  return WriteRecord(all);
}

}  // namespace client::practice
