#include "practice/platform_service.h"

#include "app/base/settings.h"
#include "engine/io/crypto.h"
#include "engine/io/files.h"
#include "engine/text/text.h"
#include "platform_sdk/detail_code.h"

namespace client::practice {

FIELDS(PlatformService::Account, pid, providers, terms, vyrexAccessToken, refreshToken)

using vyrex::DetailCode;

namespace {

constexpr std::string_view kLogKey = "practice-log-key";

std::string AccountsFile() { return files::DataFolder() + "/practice/platform.json"; }
std::string NewToken() { return crypto::Base64Url(crypto::RandomBytes(24)); }
std::string Digest(std::string_view token) { return crypto::Hex(crypto::Sha256(token)); }

std::string Header(const HttpServer::Request& request, std::string_view name) {
  for (auto& [key, value] : request.headers)
    if (text::EqualsIgnoreCase(key, name)) return value;
  return {};
}
std::string Bearer(const HttpServer::Request& request) {
  std::string value = Header(request, "Authorization");
  return value.starts_with("Bearer ") ? value.substr(7) : std::string();
}
Json Body(const HttpServer::Request& request) {
  return Json::TryParse(request.body).value_or(Json());
}

HttpServer::Answer Say(const Json& answer) { return {.body = answer.Write()}; }
HttpServer::Answer Deny(int code, std::string_view why) {
  Json error = Json::Object({{"code", code}, {"message", why}});
  return {.status = 400, .body = Json::Object({{"error", error}}).Write()};
}
HttpServer::Answer Deny(DetailCode code, std::string_view why) {
  return Deny(static_cast<int>(code), why);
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
                            {"vantryURL", url + "/pages/"},
                            {"vanTryWebLoginURL", url + "/pages/vantry"}});
  for (const char* page :
       {"notice", "coupon", "terms", "uppInfo", "gameguideurl", "customerserviceurl",
        "customerinquiryurl", "vipCustomerserviceurl", "vipCustomerinquiryurl", "limitLoseURL",
        "setLimitLoseURL", "uPPTestURL", "accessAuthority"})
    endpoints.Set(page, url + "/pages/" + page);
  if (auto saved = files::Read(AccountsFile())) accounts = ReadRecord<std::vector<Account>>(*saved);
}

void PlatformService::Save() const { files::Write(AccountsFile(), WriteRecord(accounts)); }

void PlatformService::Refuse(std::string ending, int code, std::string message, int times) {
  Disturb(std::move(ending), [=](auto& answer) { answer = Deny(code, message); }, times);
}

HttpServer::Answer PlatformService::Answer(const Request& request) {
  requests.push_back(request);
  std::vector<std::string> path = text::Split(request.path, "/", text::Empty::Skip);
  path.resize(std::max<size_t>(path.size(), 6));
  if (path[0] == "log") return TakeRecord(request);

  if (Header(request, "Content-Type") != "application/json" ||
      Header(request, "Vyrex-Accept-Language").size() != 5)
    return Deny(DetailCode::InvalidParameters, "headers");
  if (path[0] == "vyrex-client-config-url-list" && path[2] == "Urlist") return Say(endpoints);
  if (path[1] == "Utility" && path[2] == "CountryInfo")
    return Say(Json::Object({{"IP", "127.0.0.1"}, {"CountryCode", country}}));

  if (path[0] == "Auth" && path[1] == "v3") {
    if (path[2] == "Authorize")
      return path[4] == "RefreshToken" ? AuthorizeAgain(request) : Authorize(request, path[4]);
    if (path[2] == "Token") return path[3] == "Revoke" ? Revoke(request) : GiveTokens(request);
  }

  // All else is for those who are signed in.
  auto account = std::ranges::find(accounts, Bearer(request), &Account::accessToken);
  if (account == accounts.end() || account->accessToken.empty())
    return Deny(DetailCode::Unauthorized, "token");
  if (path[3] == "ContentData") return Say(Json::Array());
  if (path[3] != account->pid) return Deny(DetailCode::UserNotFound, "pid");
  if (path[0] == "Auth" && path[2] == "Link") return Link(request, *account, path[4]);
  if (path[0] == "Orlith" && path[4].starts_with("DeviceTerms"))
    return Terms(request, *account, path[5]);
  return {.status = 404};
}

// --- signing in: a code for a challenge, then tokens for the code and what solves the challenge

HttpServer::Answer PlatformService::Promise(Grant grant) {
  if (grant.challenge.size() != 43) return Deny(DetailCode::AuthInvalidParameter, "CodeChallenge");
  std::string code = NewToken();
  grants_[code] = std::move(grant);
  return Say(Json::Object({{"authorizationCode", code}}));
}

HttpServer::Answer PlatformService::Authorize(const Request& request, const std::string& provider) {
  Json body = Body(request);
  std::string id = body[provider == "Device" ? "DeviceId" : "providerToken"].Text();
  if (provider == "Email") return Deny(DetailCode::NotFoundAccount, "no such address");
  if (id.empty() || body["Platform"].Text() != "app")
    return Deny(DetailCode::AuthInvalidParameter, "credential");
  auto account = std::ranges::find_if(accounts, [&](const Account& each) {
    auto known = each.providers.find(provider);
    return known != each.providers.end() && known->second == id;
  });
  bool isNew = account == accounts.end();
  size_t index = static_cast<size_t>(account - accounts.begin());
  if (isNew)
    accounts.push_back(
        {.pid = text::ToUpper(crypto::Hex(crypto::RandomBytes(8))), .providers = {{provider, id}}});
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
  return Say(Json::Object({{"pid", account.pid},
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
    return Say(Json::Object({{"info", info}}));
  }
  if (request.method == "DELETE") {
    if (!account.providers.erase(provider)) return Deny(DetailCode::NotFound, "not linked");
  } else {
    std::string id = Body(request)["providerToken"].Text();
    if (id.empty()) return Deny(DetailCode::AuthInvalidParameter, "credential");
    for (const Account& other : accounts)
      if (auto known = other.providers.find(provider);
          known != other.providers.end() && known->second == id && &other != &account)
        return Deny(DetailCode::LinkedAccountAlreadyClaimed, "belongs to another account");
    if (!account.providers.emplace(provider, id).second)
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
  return Say(answer);
}

HttpServer::Answer PlatformService::TakeRecord(const Request& request) {
  constexpr std::string_view kStart = "body=";
  auto record = Json::TryParse(request.body.substr(std::min(kStart.size(), request.body.size())));
  bool isRecord =
      request.body.starts_with(kStart) && record && Header(request, "logkey") == kLogKey;
  if (isRecord) records.push_back(std::move(*record));
  return Say(Json::Object({{"success", isRecord}}));
}

}  // namespace client::practice
