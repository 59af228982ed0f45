/*
 * Builds the harness's JSON requests and posts them all to one URL, where the "req" member tells
 * them apart. Initialize has to come first, since every request goes through the client it adds.
 * Connect logs in and, when refused, registers the device and tries again. A login that succeeds
 * makes the user id a default message of the client, so the requests after it carry the id without
 * naming it.
 */
#include "devtools/harness/sample_network_manager.h"

#include "app/base/settings.h"
#include "app/screen.h"
#include "devtools/harness/sample_my_info.h"

namespace slots::sample {

FIELDS(SampleNetworkManager)

namespace {

// Passed on as the retry budget: 0 gives up at the first failure. A lost answer doesn't tell
// whether the server has acted, so repeating a spin could charge it twice.
constexpr int kRetried = SampleRestClient::DEFAULT_RETRY, kSentOnce = 0;

// The id travels as a number. Text that isn't one throws here, in the caller's own call, before
// anything is sent.
Json GameBody(std::string_view req, std::string_view slotID) {
  std::optional<int> id = text::Parse<int>(slotID);
  if (!id) throw std::invalid_argument("not a slot id: " + std::string(slotID));
  return Json::Object({{"req", req}, {"slotid", *id}});
}

// The body of a request that may move money.
Json PlayBody(std::string_view req, std::string_view slotID, int cheat) {
  const SampleMyInfo& me = SampleMyInfo::Current();
  Json body = GameBody(req, slotID);
  if (cheat >= 0) body.Set("cheat", cheat);
  // The balance of the last login wins over the local one: with 5000 from the login and 4200 now,
  // 5000 is sent. The local one serves only while the other is 0.
  return body.Set("coin", me.serverCoin != 0 ? me.serverCoin : me.Coin());
}

}  // namespace

const std::string& SampleNetworkManager::SAMPLE_API() {
  return client::Settings::Current().slotHarness.apiUrl;
}

void SampleNetworkManager::Initialize() {
  // A repeated call keeps the client, and with it the default messages.
  if (!client) client = object->AddComponent<SampleRestClient>();
}

// --- the account

void SampleNetworkManager::Connect(OnConnect onComplete, int registrationsLeft) {
  if (isConnected_) return LogInfo("already connected.");
  // Any failed login leads to a registration, whatever its reason. Starting with 3 registrations,
  // one Connect makes at most four logins and three registrations. The lambdas copy what they use,
  // since they run after this call has returned.
  Login([=, this](const SampleLoginResponse& login) {
    if (IsAccepted(login)) return OnLoggedIn(login, onComplete);
    if (registrationsLeft == 0) return onComplete(false, nullptr, login.error);
    Register([=, this](const SampleRegisterResponse& registration) {
      // A failed registration ends the attempt at once, even if some are left.
      if (!IsAccepted(registration)) return onComplete(false, nullptr, registration.error);
      Connect(onComplete, registrationsLeft - 1);
    });
  });
}

void SampleNetworkManager::OnLoggedIn(const SampleLoginResponse& answer,
                                      const OnConnect& onComplete) {
  // Checked before anything is changed, so a login without a numeric id leaves the manager
  // unconnected.
  std::optional<int64_t> userID = text::Parse<int64_t>(answer.userid);
  if (!userID) return onComplete(false, nullptr, "The login answer has no user id");
  isConnected_ = true;
  SampleMyInfo::SetID(answer.userid);
  // Drops all default messages, not just an old user id; others have to be added after connecting.
  client->ClearDefaultMessages();
  client->AddDefaultMessage("userid", *userID);
  onComplete(true, &answer, "");
}

void SampleNetworkManager::Login(OnComplete<SampleLoginResponse> onComplete) {
  Post(Json::Object(
           {{"req", "slot_login"}, {"device_id", SampleMyInfo::UUID()}, {"ver", ""}, {"store", 1}}),
       kRetried, onComplete);
}

// Sends the same stored UUID as Login, so the login that follows names the device registered here.
void SampleNetworkManager::Register(OnComplete<SampleRegisterResponse> onComplete) {
  Post(Json::Object({{"req", "slot_register"}, {"device_id", SampleMyInfo::UUID()}}), kRetried,
       onComplete);
}

// --- the game

void SampleNetworkManager::GameEnter(std::string_view slotID,
                                     OnComplete<SampleEnterResponse> onComplete) {
  Post(GameBody("enter", slotID), kRetried, onComplete);
}

void SampleNetworkManager::GameBet(std::string_view slotID, int64_t totalBet,
                                   OnComplete<SampleBetResponse> onComplete) {
  Post(GameBody("bet", slotID).Set("bet", totalBet), kRetried, onComplete);
}

void SampleNetworkManager::GameSpin(std::string_view slotID, std::string_view buy,
                                    OnComplete<SampleSpinResponse> onComplete,
                                    const std::vector<int>& syms, int cheat) {
  Json body = PlayBody("spin", slotID, cheat);
  // Empty `buy` and `syms` are left out of the body instead of being sent empty.
  if (!buy.empty()) body.Set("buy", buy);
  if (!syms.empty()) body.Set("syms", ToJson(syms));
  Post(body, kSentOnce, onComplete);
}

void SampleNetworkManager::GameChoice(std::string_view slotID, int choice,
                                      OnComplete<SampleChoiceResponse> onComplete, int cheat) {
  Post(PlayBody("choice", slotID, cheat).Set("choice", choice), kSentOnce, onComplete);
}

void SampleNetworkManager::GameSpecial(std::string_view slotID, std::string_view act,
                                       OnComplete<SampleSpecialResponse> onComplete, int cheat) {
  Post(PlayBody("special", slotID, cheat).Set("act", act), kSentOnce, onComplete);
}

void SampleNetworkManager::KenoSpecial(std::string_view slotID, const std::vector<int>& extras,
                                       OnComplete<SampleSpecialResponse> onComplete) {
  // The -1 keeps a cheat out of the body.
  Post(PlayBody("special", slotID, -1).Set("act", "pick").Set("extras", ToJson(extras)), kSentOnce,
       onComplete);
}

void SampleNetworkManager::GameClear(std::string_view slotID,
                                     OnComplete<SampleGameResponse> onComplete) {
  // Carries neither coins nor a cheat, yet is sent only once.
  Post(GameBody("clear", slotID), kSentOnce, onComplete);
}

}  // namespace slots::sample
