#pragma once
// The publisher's platform: its list of addresses, sign-in, linked providers, terms, push,
// payments, chat, ads, profile pictures and log records. It checks what a real one would, and keeps
// its accounts in the data folder, so that the next run signs the same players in again.
//
//   auto& service = practice::PlatformService::Current();   the client finds it from here on
//   service.Refuse("/Device", -1203, "dormant");            how it answers to such addresses
#include "engine/text/json.h"
#include "practice/platform/chat_service.h"
#include "practice/platform/payments.h"
#include "practice/web_service.h"

namespace client::practice {

class PlatformService : public WebService {
 public:
  static PlatformService& Current() { return RunState<PlatformService>(); }
  PlatformService();

  struct Account {
    RECORD(Account)
    std::string pid;
    std::map<std::string, std::string> providers;  // the player's id at each
    std::map<std::string, bool> terms;
    std::map<std::string, std::string> pushTags;
    // Digests of what signs in again.
    std::string vyrexAccessToken, refreshToken;
    std::string accessToken;  // for this run
  };
  std::vector<Account> accounts;
  Account* FindByToken(std::string_view accessToken);
  Account* FindByProvider(const std::string& provider, const std::string& credential);
  void CloseAccount(std::string_view pid);  // nobody signs in to it any more
  Payments payments;
  ChatService chat;
  std::vector<Json> pushes;  // that players have sent to others
  Json endpoints;            // the list of addresses
  std::string country = "KR";
  std::vector<Json> records;  // of the client's log, in order
  std::vector<HttpServer::Request> requests;

  void Refuse(std::string ending, int code, std::string message,
              int times = std::numeric_limits<int>::max());

 private:
  using Request = HttpServer::Request;
  using Reply = HttpServer::Answer;
  struct Grant {  // of an authorization code, to be used once
    std::string challenge, type;
    size_t account;
    bool isNew;
  };

  void Save() const;
  Reply Answer(const Request& request) override;
  Reply Authorize(const Request& request, const std::string& provider);
  Reply AuthorizeAgain(const Request& request);
  Reply GiveTokens(const Request& request);
  Reply Revoke(const Request& request);
  Reply Link(const Request& request, Account& account, const std::string& provider);
  Reply Terms(const Request& request, Account& account, const std::string& type);
  Reply Push(const Request& request, Account& account, const web::Path& path);
  Reply RenewWebToken(const Request& request);
  Reply Ads(const Request& request, const web::Path& path) const;
  Reply Picture(const Request& request, const web::Path& path);
  Reply TakeRecord(const Request& request);
  Reply Promise(Grant grant);
  Account* FindByRefreshToken(const Request& request);

  std::map<std::string, Grant> grants_;
};

}  // namespace client::practice
