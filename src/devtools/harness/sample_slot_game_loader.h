#pragma once
#include "devtools/harness/sample_responses.h"

namespace slots {
class AssetBundle;
class SlotMachine;
}  // namespace slots

namespace slots::sample {

// Logs in, enters a machine, chooses its bet, loads its bundles and makes its object.
class SampleSlotGameLoader {
 public:
  struct Data {
    std::string slotID;
    EnterData enterData;
    BetData betData;
    Ref<AssetBundle> slotAssetbundle;
    Ref<SlotMachine> slotMachine;
  };

  static constexpr std::string_view ERROR_ASSETBUNDLE = "Failed to load asset bundles";
  static const std::string& FAKE_CDN_BASE_URL();

  std::optional<Data> data;  // none after a failure

  Routine Load(std::string slotID, std::function<void(const std::string&)> onLoadFailed);

  // The first of the bets that reaches a 500th of the balance, or else the last. 0 without bets.
  static int64_t StartingBet(const std::vector<int64_t>& bets, int64_t balance);

 private:
  // Each step reports its own failure and then returns false.
  Task<bool> Login();
  Task<bool> RequestEnter();
  Task<bool> RequestBet(int64_t totalBet, std::vector<int64_t> bets);
  Task<bool> LoadAssetBundle(std::string url, std::string assetBundleName);
  void CreateMachine();
  template <class Response, class Record>
  bool Take(const Response& answer, Record& record);
  bool OnLoadFailed(const std::string& error);

  std::function<void(const std::string&)> onLoadFailed_;
};

}  // namespace slots::sample
