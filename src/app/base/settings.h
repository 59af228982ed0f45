#pragma once
// An operator's settings for its build: addresses, identifiers and keys. The defaults are those of
// the practice operator; settings.example.jsonc shows the file that replaces them. A new setting
// also goes into the FIELDS of settings.cpp.

namespace client {

struct Settings {
  RECORD(Settings)
  static Settings& Current() { return RunState<Settings>(); }
  // Sets what the file states. Throws ContentError, which names the line and field of a mistake.
  void Load(const std::string& path);

  // Base of all addresses on the content server. The practice operator puts its own here.
  std::string contentServer;
  // The hashes of bundles are MD5 sums of their files, and are checked. Otherwise they only tell
  // one version from another.
  bool bundleHashesAreMd5 = false;
  // The publisher's platform: where it keeps the list of its addresses, and under which id it knows
  // the game. The practice platform puts its own addresses here.
  struct PlatformService {
    RECORD(PlatformService)
    std::string configUrl, originConfigUrl;  // the delivery network, and what is behind it
    std::string titleId = "ZZDR1", titleIdDev = "ZZDRD", titleIdQa = "ZZDRQ";
    std::string titleIdOneStoreReview = "ZZDRO";
  } platformService;
  // The identifiers under which the stores list the application.
  std::string packageName = "com.kavrin.zuzadudorur";
  std::string oneStorePackageName = "com.kavrin.zuzadudorur.onestore";
  std::string oldOneStorePackageName = "com.kavrin.zuzadudorur.one";
  // The real-money servers, and the key under which they know this agent. No key is built in.
  std::string realMoneyHost = "real-money.example", realMoneyAgentKey;
  // Nicknames that the lobby server gives begin with one of these letters and a hyphen.
  std::string systemNicknames = "GS";
  // Classes on the Android side: the engine's player, the application's activity, and the platform
  // library's permissions and cookies.
  std::string playerClass = "com.kavrin.engine.PlayerActivity";
  std::string activityClass = "com.kavrin.zuzadudorur.MainActivity";
  std::string permissionClass = "com.kavrin.platform.Permission";
  std::string cookieClass = "com.kavrin.platform.DeleteSecureCookie";
  // Where offers for free money are on the web, with "/" at the end: in the real zone, and in all
  // others.
  std::string freeChargeUrl = "https://charge.example/";
  std::string freeChargeTestUrl = "https://charge-test.example/";
  // The table of texts that the content server's corrections go to.
  std::string mainLanguageSource = "Texts";
  // What the developers' server picker offers at first. None is built in.
  std::string developmentLobbyServer, qaLookUpServer;

  // How the server of the older slot machines scrambles its records: a key of 69 ASCII characters,
  // and the place that each bit of a byte is moved to.
  struct SlotRecords {
    RECORD(SlotRecords)
    std::string key = "Practice-only key of the slot records: no real server knows this text";
    std::array<uint8_t, 8> bitSwapEncodeTable{5, 2, 7, 0, 3, 6, 1, 4};
  } slotRecords;

  // The development server of the slot harness. The practice operator fills in what is empty.
  struct SlotHarness {
    RECORD(SlotHarness)
    std::string apiUrl;      // "https://HOST:8088/api"
    std::string contentUrl;  // base of the bundles, with "/" at the end
  } slotHarness;

  // Where test builds report issues to. None is built in.
  struct IssueReports {
    RECORD(IssueReports)
    std::string id, apiKey;     // the account at the wiki and the tracker
    std::string wikiUrl;        // ends with "/wiki/rest/api/content"
    int rootPageId = 0;         // reports are pages under this one
    std::string jiraUrl;        // ends with "/rest/api/latest/issue"
    std::string jiraProject;    // its key
    std::string jiraBrowseUrl;  // an issue's page is "/browse/" and its key behind it
    std::string priorityIconHost;
    std::string teamsWebhookUrl, teamsWebhookUrlJira;  // the team's chat
    std::string publicIpUrl;                           // answers with the caller's address
  } issueReports;
};

}  // namespace client
