#include "practice/platform_service.h"

#include "app/base/settings.h"
#include "engine/io/crypto.h"
#include "engine/text/text.h"
#include "platform_sdk/detail_code.h"
#include "practice/kept_file.h"

namespace client::practice {

FIELDS(PlatformService::Account, pid, providers, terms, pushTags, vyrexAccessToken, refreshToken)

using vyrex::DetailCode;
using web::Bearer, web::Body, web::Deny, web::Give, web::Header;

namespace {

constexpr std::string_view kLogKey = "practice-log-key";

constexpr KeptFile<std::vector<PlatformService::Account>> kAccounts{"platform"};
std::string NewToken() { return crypto::Base64Url(crypto::RandomBytes(24)); }
std::string Digest(std::string_view token) { return crypto::Hex(crypto::Sha256(token)); }
std::string NewPid(size_t accounts) {  // the same in each run with that seed
  return text::ToUpper(
      Digest(Format("{0} {1}", App::Current().options.seed, accounts)).substr(0, 16));
}

// A provider's token is a secret, but the id that it stands for goes into log records.
std::string IdAt(const std::string& provider, const std::string& credential) {
  return provider == "Device" ? credential : "id-" + Digest(credential).substr(0, 12);
}

}  // namespace

PlatformService::PlatformService() {
  std::string url = Url();
  auto& settings = Settings::Current().platformService;
  settings.configUrl = settings.originConfigUrl = url;
  endpoints = Json::Object({{"gatrenURL", url},
                            {"vyrexTamselURL", url + "/log/platform"},
                            {"projectTamselURL", url + "/log/game"},
                            {"tamselLogKey", kLogKey},
                            {"projectName", "ZuzaduDorur"},
                            {"vanTryOpenClientID", "practice"},
                            {"Quellmark2VyrexTransfer", url},
                            {"vyrexchatURL", url},
                            {"vyrexProfileCDNURL", url},
                            {"vantryURL", url + "/pages/"},
                            {"vanTryWebLoginURL", url + "/pages/vantry"},
                            {"vanTryCoinAuth", url + "/pages/coinauth"},
                            {"vantryCoinShop", url + "/pages/coinshop"},
                            {"oneStoreQBURL", url + "/pages/onestore?item="},
                            {"pcorbitshopurl", url + "/pages/orbitshop?"},
                            {"vplwebshopurl", url + "/pages/webshop?"}});
  for (const char* page :
       {"notice", "coupon", "terms", "uppInfo", "gameguideurl", "customerserviceurl",
        "customerinquiryurl", "vipCustomerserviceurl", "vipCustomerinquiryurl", "limitLoseURL",
        "setLimitLoseURL", "uPPTestURL", "accessAuthority"})
    endpoints.Set(page, url + "/pages/" + page);
  accounts = kAccounts.Read();
}

void PlatformService::Save() const { kAccounts.Write(accounts); }

void PlatformService::Refuse(std::string ending, int code, std::string message, int times) {
  Disturb(std::move(ending), [=](auto& answer) { answer = Deny(code, message); }, times);
}

PlatformService::Account* PlatformService::FindByToken(std::string_view accessToken) {
  auto account = std::ranges::find(accounts, accessToken, &Account::accessToken);
  return account == accounts.end() || accessToken.empty() ? nullptr : &*account;
}

PlatformService::Account* PlatformService::FindByProvider(const std::string& provider,
                                                          const std::string& credential) {
  for (Account& account : accounts)
    if (auto known = account.providers.find(provider);
        known != account.providers.end() && known->second == IdAt(provider, credential))
      return &account;
  return nullptr;
}

void PlatformService::CloseAccount(std::string_view pid) {
  if (auto account = std::ranges::find(accounts, pid, &Account::pid); account != accounts.end())
    *account = {.pid = account->pid};
  Save();
}

HttpServer::Answer PlatformService::Answer(const Request& request) {
  Record(requests, request);
  std::vector<std::string> path = text::Split(request.path, "/", text::Empty::Skip);
  path.resize(std::max<size_t>(path.size(), 6));
  if (path[0] == "log") return TakeRecord(request);
  if (path[0] == "ServerApi" || path[0] == "Api") return chat.Answer(request, path);
  if (path[0] == "pictures" || path[1] == "ProfilesImageSend") return Picture(request, path);

  if (Header(request, "Content-Type") != "application/json" ||
      Header(request, "Vyrex-Accept-Language").size() != 5)
    return Deny(DetailCode::InvalidParameters, "headers");
  if (path[0] == "vyrex-client-config-url-list" && path[2] == "Urlist") return Give(endpoints);
  if (path[1] == "Utility" && path[2] == "CountryInfo")
    return Give(Json::Object({{"IP", "127.0.0.1"}, {"CountryCode", country}}));

  if (path[0] == "Auth" && path[1] == "v3") {
    if (path[2] == "Authorize")
      return path[4] == "RefreshToken" ? AuthorizeAgain(request) : Authorize(request, path[4]);
    if (path[2] == "Token") return path[3] == "Revoke" ? Revoke(request) : GiveTokens(request);
  }

  if (path[1] == "GetNonVerifyOrderIdList") return payments.ListWebOrders(request);
  if (path[1] == "GetRefreshAccessToken") return RenewWebToken(request);
  if (path[1] == "AD") return Ads(request, path);

  // All else is for those who are signed in.
  Account* account = FindByToken(Bearer(request));
  if (!account) return {.status = 401, .body = Deny(DetailCode::Unauthorized, "token").body};
  if (path[0] == "kobal") return payments.Answer(request, path, account->pid);
  if (path[2] == "Push") return Push(request, *account, path);
  if (path[3] == "ContentData") return Give(Json::Array());
  if (path[3] != account->pid) return Deny(DetailCode::UserNotFound, "pid");
  if (path[0] == "Auth" && path[2] == "Link") return Link(request, *account, path[4]);
  if (path[0] == "Orlith" && path[4].starts_with("DeviceTerms"))
    return Terms(request, *account, path[5]);
  if (path[5] == "TermsMigration") return {.status = 204};
  return {.status = 404};
}

// --- signing in: a code for a challenge, then tokens for the code and what solves the challenge

HttpServer::Answer PlatformService::Promise(Grant grant) {
  if (grant.challenge.size() != 43) return Deny(DetailCode::AuthInvalidParameter, "CodeChallenge");
  std::string code = NewToken();
  grants_[code] = std::move(grant);
  return Give(Json::Object({{"authorizationCode", code}}));
}

HttpServer::Answer PlatformService::Authorize(const Request& request, const std::string& provider) {
  Json body = Body(request);
  std::string id = body[provider == "Device" ? "DeviceId" : "providerToken"].Text();
  if (provider == "Email") return Deny(DetailCode::NotFoundAccount, "no such address");
  if (id.empty() || body["Platform"].Text() != "app")
    return Deny(DetailCode::AuthInvalidParameter, "credential");
  Account* account = FindByProvider(provider, id);
  bool isNew = !account;
  if (isNew)
    account = &accounts.emplace_back(
        Account{.pid = NewPid(accounts.size()), .providers = {{provider, IdAt(provider, id)}}});
  auto index = static_cast<size_t>(account - accounts.data());
  return Promise({body["CodeChallenge"].Text(), "access_token", index, isNew});
}

PlatformService::Account* PlatformService::FindByRefreshToken(const Request& request) {
  auto account = std::ranges::find(accounts, Digest(Body(request)["RefreshToken"].Text()),
                                   &Account::refreshToken);
  bool isKnown = account != accounts.end() && account->vyrexAccessToken == Digest(Bearer(request));
  return isKnown ? &*account : nullptr;
}

HttpServer::Answer PlatformService::AuthorizeAgain(const Request& request) {
  Account* account = FindByRefreshToken(request);
  if (!account) return Deny(DetailCode::ExpiredRefreshToken, "sign in again");
  return Promise({Body(request)["CodeChallenge"].Text(), "refresh_token",
                  static_cast<size_t>(account - accounts.data()), false});
}

HttpServer::Answer PlatformService::GiveTokens(const Request& request) {
  Json body = Body(request);
  auto grant = grants_.extract(body["AuthorizationCode"].Text());
  if (!grant || grant.mapped().type != body["GrantType"].Text() ||
      grant.mapped().challenge != crypto::Base64Url(crypto::Sha256(body["CodeVerifier"].Text())))
    return Deny(DetailCode::InvalidToken, "code");
  if (Header(request, "X-Vyrex-Language").empty() || Header(request, "X-Vyrex-Country").empty())
    return Deny(DetailCode::AuthInvalidParameter, "headers");
  Account& account = accounts[grant.mapped().account];
  std::string vyrexAccessToken = NewToken(), refreshToken = NewToken();
  account.accessToken = NewToken();
  account.vyrexAccessToken = Digest(vyrexAccessToken);
  account.refreshToken = Digest(refreshToken);
  Save();
  return Give(Json::Object({{"pid", account.pid},
                            {"accessToken", account.accessToken},
                            {"vyrexAccessToken", vyrexAccessToken},
                            {"refreshToken", refreshToken},
                            {"signType", grant.mapped().isNew ? "signup" : "signin"}}));
}

HttpServer::Answer PlatformService::Revoke(const Request& request) {
  Account* account = FindByRefreshToken(request);
  if (!account) return Deny(DetailCode::InvalidToken, "token");
  account->vyrexAccessToken = account->refreshToken = account->accessToken = "";
  Save();
  return {.status = 204};
}

// --- what belongs to an account

HttpServer::Answer PlatformService::Link(const Request& request, Account& account,
                                         const std::string& provider) {
  if (request.method == "GET") {
    Json info = Json::Array();
    for (auto& [name, id] : account.providers)
      if (provider.empty() || provider == name)
        info.Add(Json::Object({{"name", name}, {"id", id}}));
    return Give(Json::Object({{"info", info}}));
  }
  if (request.method == "DELETE") {
    if (!account.providers.erase(provider)) return Deny(DetailCode::NotFound, "not linked");
  } else {
    std::string id = Body(request)["providerToken"].Text();
    if (id.empty()) return Deny(DetailCode::AuthInvalidParameter, "credential");
    if (Account* owner = FindByProvider(provider, id); owner && owner != &account)
      return Deny(DetailCode::LinkedAccountAlreadyClaimed, "belongs to another account");
    if (!account.providers.emplace(provider, IdAt(provider, id)).second)
      return Deny(DetailCode::AccountAlreadyLinked, "linked already");
  }
  Save();
  return {.status = 204};
}

HttpServer::Answer PlatformService::Terms(const Request& request, Account& account,
                                          const std::string& type) {
  Json body = Body(request);
  if (!body.Has("deviceToken") || !body.Has("platform"))
    return Deny(DetailCode::InvalidParameter, "deviceToken");
  if (request.path.ends_with("/DeviceTerms")) {
    for (auto& [name, agreed] : body.GetMembers())
      if (name.ends_with("Agreement") || name == "requiredCheck")
        account.terms[name] = agreed.Text() == "true";
    Save();
    return {.status = 204};
  }
  Json answer = Json::Object();
  for (auto& [name, agreed] : account.terms)
    if (type.empty() || type == name) answer.Set(name, agreed);
  return Give(answer);
}

// /Orlith/TITLE/Push/Target, /Orlith/TITLE/Push/PID/DeviceTag[/KEY]
HttpServer::Answer PlatformService::Push(const Request& request, Account& account,
                                         const web::Path& path) {
  Json body = Body(request);
  if (path[3] == "Target") {
    if (std::ranges::find(accounts, body["target"].Text(), &Account::pid) == accounts.end())
      return Deny(DetailCode::UserNotFound, "target");
    pushes.push_back(body);
    return Give(Json::Object());
  }
  if (path[3] != account.pid) return Deny(DetailCode::UserNotFound, "pid");
  if (body["deviceToken"].Text().empty()) return Deny(DetailCode::InvalidParameter, "deviceToken");
  if (request.method == "GET") return Give(ToJson(account.pushTags));
  account.pushTags[body["tagKey"].Text()] = body["tagValue"].Text();
  Save();
  return {.status = 204};
}

// Tokens of the web account never expire here.
HttpServer::Answer PlatformService::RenewWebToken(const Request& request) {
  std::string token = Body(request)["AccessToken"].Text();
  if (!FindByProvider("VanTry", token))
    return Give(Json::Object({{"ResultCode", 0}, {"ResultMsg", "unknown token"}}));
  return Give(Json::Object({{"ResultCode", 1}, {"AccessToken", token}, {"IDToken", token}}));
}

// /Orlith/AD/TITLE/ADRewardInfo/UNIT, /Orlith/AD/TITLE/PID/UNIT, /Orlith/AD/TITLE/PROVIDER/Token.
// No network reports views here, so the count stays full.
HttpServer::Answer PlatformService::Ads(const Request& request, const web::Path& path) const {
  constexpr int kViews = 5;
  if (path[4].empty()) return Deny(DetailCode::AdNotAvailable, "no such unit");
  if (request.method == "POST") {
    if (std::ranges::count(accounts, Digest(Bearer(request)), &Account::vyrexAccessToken) == 0)
      return Deny(DetailCode::Unauthorized, "token");
    return Give(Json::Object({{"adToken", NewToken()}}));
  }
  if (path[3] == "ADRewardInfo")
    return Give(Json::Object({{"adUnit", path[4]},
                              {"maxWatchNumber", kViews},
                              {"minRewardAmount", 100},
                              {"maxRewardAmount", 500}}));
  return Give(
      Json::Object({{"AdAvailable", true}, {"RemainingCount", kViews}, {"AdUnit", path[4]}}));
}

// /pictures/PID serves what /api/ProfilesImageSend has taken.
HttpServer::Answer PlatformService::Picture(const Request& request, const web::Path& path) {
  std::string folder = files::DataFolder() + "/practice/pictures";
  if (path[0] == "pictures") {
    auto bytes = files::Read(files::Join(folder, path[1]).value_or(""));
    return bytes ? Reply{.body = *bytes} : Reply{.status = 404};
  }
  Account* account = FindByToken(Bearer(request));
  if (!account) return {.status = 401};
  std::string file = folder + "/" + account->pid;
  const std::string& form = request.body;
  if (size_t part = form.find("; filename="); part != form.npos) {  // the form's last part
    size_t begin = form.find("\r\n\r\n", part) + 4;
    files::Write(file, form.substr(begin, form.rfind("\r\n--") - begin));
  }
  if (!files::Exists(file)) return {.status = 404};
  return {.body = Url() + "/pictures/" + account->pid};
}

HttpServer::Answer PlatformService::TakeRecord(const Request& request) {
  constexpr std::string_view kStart = "body=";
  auto record = Json::TryParse(request.body.substr(std::min(kStart.size(), request.body.size())));
  bool isRecord =
      request.body.starts_with(kStart) && record && Header(request, "logkey") == kLogKey;
  if (isRecord) Record(records, std::move(*record));
  return Give(Json::Object({{"success", isRecord}}));
}

}  // namespace client::practice
