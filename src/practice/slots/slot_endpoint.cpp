/*
 * Serves the slot harness over HTTP: asset bundles by name, and a JSON API posted to one path. A
 * device registers, logs in to learn its user id, and sends that id with each later call. Play
 * translates such a call into the lobby's request type, lets the SlotDealer answer it and unpacks
 * the response. Forced symbols and test keys go to the game before the dealer is asked.
 */
#include "practice/slots/slot_endpoint.h"

#include "app/base/settings.h"
#include "engine/content/assets.h"
#include "engine/text/format.h"
#include "engine/text/text.h"
#include "practice/slots/slot_dealer.h"
#include "protocol/Kavrin/Lobby/Slot_S2_Ans.h"
#include "protocol/Kavrin/Lobby/Slot_S2_Req.h"
#include "slots/framework/foundation/assets/asset_bundle_system.h"
#include "slots/framework/foundation/assets/slot_preset.h"

namespace client::practice {

namespace {

constexpr std::string_view kApiPath = "/api", kBundlesPath = "/bundles/";

Json Refusal(std::string_view error, int ret = 1) {
  return Json::Object({{"ret", ret}, {"error", error}});
}

// Looks up the key's number in the machine's preset; the name is empty if there is no preset or no
// such key.
std::string RoundOfTestKey(int slotID, int64_t key) {
  auto preset = Content::Current().Load<slots::SlotPreset>("SlotPreset",
                                                           slots::AssetBundleName::Slot(slotID));
  if (preset)
    for (const slots::SlotPresetCheatkey& each : preset->cheatkeyList)
      if (each.id == key) return each.name;
  return {};
}

}  // namespace

SlotEndpoint::SlotEndpoint() {
  Settings::SlotHarness& settings = Settings::Current().slotHarness;
  // Addresses that are already set stay as they are.
  if (settings.apiUrl.empty()) settings.apiUrl = Url().append(kApiPath);
  if (settings.contentUrl.empty()) settings.contentUrl = Url().append(kBundlesPath);
}

HttpServer::Answer SlotEndpoint::Answer(const HttpServer::Request& request) {
  if (request.path.starts_with(kBundlesPath)) {
    std::string name = request.path.substr(kBundlesPath.size());
    // Apart from the common bundle, the path gives only the machine's part of the name, which is
    // completed here.
    if (name != slots::AssetBundleName::COMMON) name = slots::AssetBundleName::Slot(name);
    if (std::ranges::count(Content::Current().Bundles(), name) == 0) return {.status = 404};
    return {.body = AssetBundle::MakeFile(name)};
  }
  if (request.path != kApiPath || request.method != "POST") return {.status = 404};
  try {
    // Stored before the call is answered, so it also shows calls that are then refused. A body
    // that can't be parsed leaves the previous one.
    lastRequest = Json::Parse(request.body);
    return {.body = AnswerCall(lastRequest).Write()};
  } catch (const JsonError&) {
    return {.status = 400};
  } catch (const DealError& error) {
    // A refusal by the dealer is an ordinary body with ret 1 and the reason, not an HTTP error.
    return {.body = Refusal(error.what()).Write()};
  }
}

Json SlotEndpoint::AnswerCall(const Json& call) {
  std::string req = call.At("req").Text();
  if (req == "slot_register") return Register(call.At("device_id").Text());
  if (req == "slot_login") return Login(call.At("device_id").Text());
  int64_t userID = call["userid"].Int();
  // With two players, ids 1 and 2 pass; 0 and 3 are refused.
  if (userID < 1 || userID > std::ssize(players)) return Refusal("not logged in");
  return Play(players[userID - 1], call);
}

Json SlotEndpoint::Register(const std::string& deviceID) {
  // The size before the push is the new player's index. Registering a device again changes nothing
  // and still succeeds.
  if (playerOfDevice_.emplace(deviceID, players.size()).second)
    players.push_back(NewPlayer(Format("harness{0}", players.size() + 1)));
  return Json::Object({{"ret", 0}});
}

Json SlotEndpoint::Login(const std::string& deviceID) const {
  auto found = playerOfDevice_.find(deviceID);
  if (found == playerOfDevice_.end()) return Refusal("unknown device");
  Json data = Json::Object({{"coin", BitsOf(players[found->second])}});
  // The id is the index plus 1, which AnswerCall takes off again.
  return Json::Object({{"ret", 0}, {"userid", std::to_string(found->second + 1)}, {"data", data}});
}

Json SlotEndpoint::Play(Player& player, const Json& call) {
  Kavrin::Lobby::Slot_S2_Req request;
  request.req = call["req"].Text();
  request.slotid = ReadRecord<int>(call.At("slotid"));
  request.bet = call["bet"].Int();
  request.buyFeatureValue = call["buy"].Text();
  request.choice = ReadRecord<int>(call["choice"]);
  request.act = call["act"].Text();
  // The whole call is passed on as text, because the dealer picks "extras" out of it for a special
  // request.
  if (call.Has("extras")) request.request = call.Write();

  SlotDealer& dealer = SlotDealer::Current();
  SlotGame& game = dealer.Game(player, request.slotid);
  if (request.req == "clear") {
    // This destroys the object that game refers to, so nothing may use it afterwards.
    dealer.EndGame(player, request.slotid);
    return Json::Object({{"ret", 0}, {"slotid", std::to_string(request.slotid)}});
  }
  if (request.req == "spin") {
    // The dealer deals the spin inside Answer, so forced symbols and the round must be set before
    // that.
    game.ForceGrid(ReadRecord<std::vector<int>>(call["syms"]));
    if (int64_t key = call["cheat"].Int(); key > 0)
      game.DealNext(RoundOfTestKey(request.slotid, key));
  }
  Kavrin::Lobby::Slot_S2_Ans answer;
  dealer.Answer(player, request, answer);
  // The dealer's error code takes the place of the usual ret of 1.
  if (answer.errorCode != 0) return Refusal("the dealer refuses " + request.req, answer.errorCode);
  return Json::Parse(answer.response);
}

}  // namespace client::practice
