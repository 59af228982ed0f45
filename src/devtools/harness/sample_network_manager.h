#pragma once
#include "devtools/harness/sample_rest_client.h"
#include "slots/framework/foundation/singletons.h"

namespace slots::sample {

// The requests of the harness. Those that move money are sent once; the others are retried.
class SampleNetworkManager : public GameObjectSingleton<SampleNetworkManager> {
  COMPONENT(SampleNetworkManager, Component)
 public:
  template <class T>
  using OnComplete = SampleRestClient::OnComplete<T>;
  // The answer is null where it has failed.
  using OnConnect =
      std::function<void(bool ok, const SampleLoginResponse* answer, const std::string& error)>;

  static constexpr int kMostRegistrations = 3;  // for one Connect
  static const std::string& SAMPLE_API();

  Ref<SampleRestClient> client;

  void Initialize();

  // Logs in, after registering the device if need be. While connected it does not call back.
  void Connect(OnConnect onComplete) { Connect(std::move(onComplete), kMostRegistrations); }
  void Disconnect() { isConnected_ = false; }
  bool IsConnected() const { return isConnected_; }
  void Login(OnComplete<SampleLoginResponse> onComplete);
  void Register(OnComplete<SampleRegisterResponse> onComplete);

  // These throw std::invalid_argument for a slot id that is no number. A cheat below 0 is not sent.
  void GameEnter(std::string_view slotID, OnComplete<SampleEnterResponse> onComplete);
  void GameBet(std::string_view slotID, int64_t totalBet, OnComplete<SampleBetResponse> onComplete);
  void GameSpin(std::string_view slotID, std::string_view buy,
                OnComplete<SampleSpinResponse> onComplete, const std::vector<int>& syms = {},
                int cheat = -1);
  void GameChoice(std::string_view slotID, int choice, OnComplete<SampleChoiceResponse> onComplete,
                  int cheat = -1);
  void GameSpecial(std::string_view slotID, std::string_view act,
                   OnComplete<SampleSpecialResponse> onComplete, int cheat = -1);
  void KenoSpecial(std::string_view slotID, const std::vector<int>& extras,
                   OnComplete<SampleSpecialResponse> onComplete);
  void GameClear(std::string_view slotID, OnComplete<SampleGameResponse> onComplete);

 private:
  void Connect(OnConnect onComplete, int registrationsLeft);
  void OnLoggedIn(const SampleLoginResponse& answer, const OnConnect& onComplete);
  template <class T>
  void Post(Json body, int retry, OnComplete<T> onComplete) {
    client->Post<T>(SAMPLE_API(), body, {.retry = retry}, std::move(onComplete));
  }

  bool isConnected_ = false;
};

}  // namespace slots::sample
