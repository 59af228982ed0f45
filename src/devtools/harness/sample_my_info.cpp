/*
 * Keeps the player's coins in memory, telling listeners of changes, and the ids as strings in the
 * preferences.
 */
#include "devtools/harness/sample_my_info.h"

#include "engine/io/preferences.h"
#include "engine/platform/device.h"

namespace slots::sample {

void SampleMyInfo::SetCoin(int64_t coin) {
  // The new balance is stored before the event, so listeners that read Coin() see it. An equal
  // balance raises nothing.
  if (std::exchange(coin_, coin) != coin) OnCoinsChanged(coin);
}

void SampleMyInfo::Update(const LoginData& data) {
  // Listeners called from here still see the `serverCoin` of the login before.
  SetCoin(data.coin);
  serverCoin = data.coin;
}

// The first call stores the device's id; later calls return the stored one, even if the device
// then reports another.
std::string SampleMyInfo::UUID() { return GetValue(KEY_UUID, Device::Current().id); }

std::optional<std::string> SampleMyInfo::ID() {
  return ContainsValue(KEY_ID) ? std::optional(GetValue(KEY_ID)) : std::nullopt;
}

std::string SampleMyInfo::GetValue(std::string_view key, std::string_view defaultValue) {
  if (!ContainsValue(key)) SetValue(key, defaultValue);
  return GetValue(key);
}

std::string SampleMyInfo::GetValue(std::string_view key) { return Preferences::GetString(key); }
bool SampleMyInfo::ContainsValue(std::string_view key) { return Preferences::Has(key); }

void SampleMyInfo::SetValue(std::string_view key, std::string_view value) {
  Preferences::SetString(key, value);
  Preferences::Save();
}

}  // namespace slots::sample
