#pragma once
// The development server of the slot harness: a REST endpoint at "/api", and the machines' bundles
// below "/bundles/". The SlotDealer deals for it. Unlike the lobby server it heeds forced symbols,
// and test keys, whose names in the machine's SlotPreset are those of its rounds.
#include "engine/text/json.h"
#include "practice/player.h"
#include "practice/web_service.h"

namespace client::practice {

class SlotEndpoint : public WebService {
 public:
  static SlotEndpoint& Current() { return RunState<SlotEndpoint>(); }
  SlotEndpoint();  // the harness finds it from here on

  std::vector<Player> players;  // user ids count them from 1
  Json lastRequest;

 private:
  HttpServer::Answer Answer(const HttpServer::Request& request) override;
  Json AnswerCall(const Json& call);
  Json Register(const std::string& deviceID);
  Json Login(const std::string& deviceID) const;
  Json Play(Player& player, const Json& call);

  std::map<std::string, size_t> playerOfDevice_;
};

}  // namespace client::practice
