#pragma once
#include "devtools/harness/sample_responses.h"

namespace slots::sample {

// The harness's player. The ids outlast the run; the balances don't.
class SampleMyInfo {
 public:
  static constexpr std::string_view KEY_UUID = "key_sample_uuid", KEY_ID = "key_sample_id";

  static SampleMyInfo& Current() { return RunState<SampleMyInfo>(); }
  static void Initialize() {}  // the ids are read when they are asked for

  Event<int64_t> OnCoinsChanged;
  Event<int64_t> OnGemsChanged, OnLevelChanged;  // the harness has neither yet
  int64_t serverCoin = 0;                        // at the last login

  int64_t Coin() const { return coin_; }
  void SetCoin(int64_t coin);
  void Update(const LoginData& data);

  static std::string UUID();
  static std::optional<std::string> ID();
  static void SetID(std::string_view id) { SetValue(KEY_ID, id); }

  // Stores the default where there is no value yet.
  static std::string GetValue(std::string_view key, std::string_view defaultValue);
  static std::string GetValue(std::string_view key);
  static bool ContainsValue(std::string_view key);
  static void SetValue(std::string_view key, std::string_view value);

 private:
  int64_t coin_ = 0;
};

}  // namespace slots::sample
