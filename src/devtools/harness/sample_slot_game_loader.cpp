/*
 * Runs a chain of requests in which each step builds on the ones before: login, entry, bet, common
 * bundle, the machine's own bundle, and at last the machine. Network answers arrive in callbacks,
 * and a Completion turns each into a value that the coroutine can await. The steps fill data piece
 * by piece. The first failure ends the chain through OnLoadFailed, which clears data, so that
 * after Load the caller finds a whole result or none.
 */
#include "devtools/harness/sample_slot_game_loader.h"

#include "app/base/settings.h"
#include "app/screen.h"
#include "devtools/harness/sample_my_info.h"
#include "devtools/harness/sample_network_manager.h"
#include "slots/framework/foundation/assets/asset_bundle_system.h"
#include "slots/framework/foundation/assets/slot_game_asset.h"
#include "slots/framework/machine/slot_machine.h"

namespace slots::sample {

// File names are appended to this directly, so the setting has to end with its separator.
const std::string& SampleSlotGameLoader::FAKE_CDN_BASE_URL() {
  return client::Settings::Current().slotHarness.contentUrl;
}

Routine SampleSlotGameLoader::Load(std::string slotID,
                                   std::function<void(const std::string&)> onLoadFailed) {
  // The id becomes part of an address, which may be that of a file.
  static const text::Pattern kSlotID("^[0-9]{1,9}$");
  // Both are set before the id is checked, since a refused id is already reported through the
  // callback.
  onLoadFailed_ = std::move(onLoadFailed);
  data = Data{.slotID = slotID};
  // "1020" passes; an empty id, "12a" or ten digits end here, before any request.
  if (!kSlotID.Matches(slotID)) {
    OnLoadFailed("Not a slot id: " + slotID);
    co_return;
  }
  std::string common(AssetBundleName::COMMON);
  if (!co_await Login()) co_return;
  if (!co_await RequestEnter()) co_return;
  if (!co_await RequestBet(data->enterData.bet, data->enterData.bets)) co_return;
  if (!co_await LoadAssetBundle(FAKE_CDN_BASE_URL() + common, common)) co_return;
  if (co_await LoadAssetBundle(FAKE_CDN_BASE_URL() + slotID, AssetBundleName::Slot(slotID)))
    CreateMachine();
}

Task<bool> SampleSlotGameLoader::Login() {
  SampleNetworkManager& network = SampleNetworkManager::Instance();
  // An open connection is used again without a new answer, so the coins stay as they are.
  if (network.IsConnected()) co_return true;
  Completion<std::optional<std::string>> failure;
  // The callback holds a copy of the completion, and setting that copy has to wake the one awaited
  // below.
  network.Connect([failure](bool ok, const SampleLoginResponse* answer, const std::string& error) {
    if (ok) SampleMyInfo::Current().Update(answer->data);
    failure.Set(ok ? std::nullopt : std::optional(error));
  });
  std::optional<std::string> error = co_await failure;
  // OnLoadFailed returns false, so an error is reported and becomes the result in one expression.
  co_return !error || OnLoadFailed(*error);
}

template <class Response, class Record>
bool SampleSlotGameLoader::Take(const Response& answer, Record& record) {
  // On a failure OnLoadFailed destroys data, and record refers into it, so record must not be
  // touched afterwards.
  if (!IsAccepted(answer)) return OnLoadFailed(answer.error);
  if (!answer.data) return OnLoadFailed("The answer has no data");
  record = *answer.data;
  return true;
}

Task<bool> SampleSlotGameLoader::RequestEnter() {
  Completion<SampleEnterResponse> answered;
  SampleNetworkManager::Instance().GameEnter(data->slotID,
                                             [answered](auto answer) { answered.Set(answer); });
  SampleEnterResponse answer = co_await answered;
  co_return Take(answer, data->enterData);
}

int64_t SampleSlotGameLoader::StartingBet(const std::vector<int64_t>& bets, int64_t balance) {
  // Divides rounding up, without a sum that could overflow: a balance of 1000 gives 2, and 1001
  // gives 3. From the bets 1, 5 and 10 the latter picks 5.
  int64_t least = balance / 500 + (balance % 500 > 0);
  auto found = std::ranges::find_if(bets, [&](int64_t bet) { return bet >= least; });
  // With a balance of 0 a bet of 0 would match, so it is passed over for the last one: 0 and 5
  // give 5.
  if (found != bets.end() && *found != 0) return *found;
  return bets.empty() ? 0 : bets.back();
}

Task<bool> SampleSlotGameLoader::RequestBet(int64_t totalBet, std::vector<int64_t> bets) {
  // The balance is the one that Login stored, so this step has to come after it.
  if (totalBet == 0) totalBet = StartingBet(bets, SampleMyInfo::Current().Coin());
  if (totalBet == 0) co_return OnLoadFailed("The machine offers no bet");
  Completion<SampleBetResponse> answered;
  SampleNetworkManager::Instance().GameBet(data->slotID, totalBet,
                                           [answered](auto answer) { answered.Set(answer); });
  SampleBetResponse answer = co_await answered;
  co_return Take(answer, data->betData);
}

Task<bool> SampleSlotGameLoader::LoadAssetBundle(std::string url, std::string assetBundleName) {
  Ref<AssetBundle> bundle = co_await AssetBundleSystem::Instance().Load(url, assetBundleName);
  co_return bundle || OnLoadFailed(std::string(ERROR_ASSETBUNDLE));
}

void SampleSlotGameLoader::CreateMachine() {
  SlotGameAsset& assets = SlotGameAsset::Current();
  // Has to come before slotAsset is read and the machine is made.
  assets.Initialize(data->slotID);
  data->slotAssetbundle = assets.slotAsset;
  data->slotMachine = assets.InstantiateSlotMachine({});
  if (!data->slotMachine) OnLoadFailed(std::string(ERROR_ASSETBUNDLE));
}

bool SampleSlotGameLoader::OnLoadFailed(const std::string& error) {
  // The error text must not live inside data, which is gone before the callback gets the text.
  data.reset();
  if (onLoadFailed_) onLoadFailed_(error);
  return false;
}

}  // namespace slots::sample
