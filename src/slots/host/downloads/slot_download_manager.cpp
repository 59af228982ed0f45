/*
 * Downloads the bundles of queued machines one unit after another. AddDownLoadList puts a unit at
 * the end and starts Run if it isn't going; Run takes the first unit, lets DownLoad fetch and
 * install its bundles, reports the result and removes it. The unit stays in the queue while it
 * downloads. A FAILED_500 ends the whole queue through DownLoadFail, while FAILED_INFO costs only
 * its own unit.
 */
#include "slots/host/downloads/slot_download_manager.h"

#include "app/base/log.h"
#include "app/hub/managers.h"
#include "app/popups/dialogs.h"
#include "app/texts/localize.h"
#include "engine/io/http.h"
#include "engine/text/text.h"
#include "slots/host/downloads/slot_bundle_manager.h"

namespace client {

FIELDS(SlotDownLoadManager)

namespace {
constexpr int kNoError = 200, kRequestFailed = 2000;

void Tell(const auto& callback, auto... values) {
  if (callback) callback(values...);
}
}  // namespace

void SlotGameDownInfoUnit::SetCallbackFun(Start start, Progress progress, Complete complete,
                                          Complete completeRank) {
  Callback_Start = std::move(start);
  Callback_Progress = std::move(progress);
  Callback_DownLoadComplete = std::move(complete);
  Callback_DownLoadCompleteRank = std::move(completeRank);
  IsDownLoading = false;
}

bool SlotGameDownInfoUnit::SetSlotDownLoadItem(int gameID, SLOT_ASSET_TYPE type,
                                               std::string bundleName) {
  for (const SlotDownLoadItem& item : SlotDownLoadItemList)
    if (item.enAssetType == type && item.AssetBundleName == bundleName) return false;
  GID = gameID;
  SlotDownLoadItemList.push_back({type, std::move(bundleName)});
  return true;
}

// --- the queue ----------------------------------------------------------------------------------

auto SlotDownLoadManager::GetDownLoadUnit(int gameID) const -> Unit {
  auto found =
      std::ranges::find(SlotGameDownLoadList, gameID, [](const Unit& unit) { return unit->GID; });
  return found == SlotGameDownLoadList.end() ? nullptr : *found;
}
bool SlotDownLoadManager::IsDownLoading() const {
  return std::ranges::any_of(SlotGameDownLoadList,
                             [](const Unit& unit) { return unit->IsDownLoading; });
}

bool SlotDownLoadManager::AddDownLoadList(int gameID, Unit unit) {
  if (!unit || IsDownloadList(gameID)) return false;
  unit->GID = gameID;
  SlotGameDownLoadList.push_back(std::move(unit));
  DebugLog::KELog("AddDownLoadList : Add");
  SetSlotGameDownLoad();
  OnChange(gameID);
  return true;
}

bool SlotDownLoadManager::AddDownLoadList(int gameID, SLOT_ASSET_TYPE type,
                                          SlotGameDownInfoUnit::Start start,
                                          SlotGameDownInfoUnit::Progress progress,
                                          SlotGameDownInfoUnit::Complete complete,
                                          SlotGameDownInfoUnit::Complete completeRank) {
  // If the machine is queued already, its unit keeps its own callbacks and those passed here are
  // dropped. The bundle is added to it, and the call of the other AddDownLoadList below then
  // changes nothing.
  Unit unit = GetDownLoadUnit(gameID);
  if (!unit) {
    unit = std::make_shared<SlotGameDownInfoUnit>();
    unit->SetCallbackFun(std::move(start), std::move(progress), std::move(complete),
                         std::move(completeRank));
  }
  unit->SetSlotDownLoadItem(gameID, type, SlotBundleManager::GetAssetBundleName(gameID, type));
  AddDownLoadList(gameID, std::move(unit));
  return true;
}

void SlotDownLoadManager::SetSlotGameDownLoad() {
  if (!running_ && !SlotGameDownLoadList.empty()) running_ = StartRoutine(Run());
}

bool SlotDownLoadManager::RemoveDownLoadList(int gameID) {
  Unit unit = GetDownLoadUnit(gameID);
  if (!unit || unit->IsDownLoading) return false;
  RemoveDownLoadList(unit);
  return true;
}
void SlotDownLoadManager::RemoveDownLoadList(const Unit& unit) {
  // The copy keeps the unit alive and comparable if `unit` refers to an element of the list that
  // is being erased.
  const Unit removed = unit;
  if (std::erase(SlotGameDownLoadList, removed) > 0) OnChange(removed->GID);
}

bool SlotDownLoadManager::DownLoadFail(Unit unit, int errorCode) {
  if (errorCode == kNoError) return false;
  // The failed unit is told first, and only once.
  std::erase(SlotGameDownLoadList, Unit(unit));
  // With 1012, 1015 and 1020 queued and 1015 failing, the order becomes 1015, 1012, 1020.
  SlotGameDownLoadList.insert(SlotGameDownLoadList.begin(), std::move(unit));
  ClearAllSlotDownLoadList(false);
  return true;
}

void SlotDownLoadManager::ClearAllSlotDownLoadList(bool gameStart) {
  // running_ is empty before any callback is called, so a unit that a callback queues starts a new
  // Run.
  std::exchange(running_, {}).Stop();
  std::exchange(call_, {}).Abort();  // it would go on by itself
  // Empty the queue first: a callback may inspect it, or queue a new unit.
  std::vector<Unit> cleared = std::exchange(SlotGameDownLoadList, {});
  for (const Unit& unit : cleared) unit->IsDownLoading = false;
  for (const Unit& unit : cleared) OnChange(unit->GID);
  if (gameStart) return;
  for (const Unit& unit : cleared)
    Tell(unit->Callback_DownLoadComplete, unit->GID, SLOT_DOWN_COMPLETE::FAILED_500);
}

Routine SlotDownLoadManager::Run() {
  // Done once for each start of the queue, before the first unit, because bundles are checked
  // against the configurations when they are installed.
  co_await Managers::SlotBundle().BringMissing();
  while (!SlotGameDownLoadList.empty()) {
    Unit unit = SlotGameDownLoadList.front();
    SLOT_DOWN_COMPLETE result = co_await DownLoad(unit);
    // A poster only goes back to its "Download".
    if (result != SLOT_DOWN_COMPLETE::SUC && !unit->Callback_DownLoadComplete)
      Dialogs::Toast(LocalizeWapper::GetString("TEXT_ABM_ASSETBUNDLE_DOWNLOAD_FAIL_1_T"));
    if (result == SLOT_DOWN_COMPLETE::FAILED_500) {  // then the others would fail as well
      DownLoadFail(unit, kRequestFailed);
      co_return;
    }
    // The unit is still queued during these callbacks, so adding another unit for the same machine
    // from one of them returns false.
    Tell(unit->Callback_DownLoadComplete, unit->GID, result);
    if (result == SLOT_DOWN_COMPLETE::SUC)
      Tell(unit->Callback_DownLoadCompleteRank, unit->GID, result);
    unit->IsDownLoading = false;
    RemoveDownLoadList(unit);
    co_await NextFrame();
  }
}

// --- one machine --------------------------------------------------------------------------------

Routine SlotDownLoadManager::Arrival(HttpCall call, std::function<void(uint64_t)> onProgress) {
  // The stall limit counts only once a first byte has come. If the count reaches 4096 at second 3
  // and stays there, the call is aborted at about second 13.
  uint64_t received = 0;
  for (double changed = Clock::Game(); !call.IsDone(); co_await NextFrame()) {
    uint64_t now = call.ReceivedBytes();
    if (std::exchange(received, now) != now) {
      changed = Clock::Game();
      Tell(onProgress, now);
    } else if (now > 0 && Clock::Game() - changed >= LimitSeconds) {
      call.Abort();
    }
  }
}

Task<SLOT_DOWN_COMPLETE> SlotDownLoadManager::DownLoad(Unit unit) {
  if (unit->SlotDownLoadItemList.empty()) co_return SLOT_DOWN_COMPLETE::FAILED_INFO;
  unit->IsDownLoading = true;
  Tell(unit->Callback_Start, unit->GID);
  OnChange(unit->GID);

  auto urlOf = [&](const SlotDownLoadItem& item) {
    return SlotBundleManager::GetSlotAssetBundleDownLoadUrl(
        SlotBundleManager::GetSlotType(unit->GID, item.enAssetType), item.AssetBundleName);
  };
  // The sizes are asked for first, so that progress covers the whole machine: with bundles of 30
  // and 10 MB, half of the second gives (30 + 5) / 40 = 0.875.
  uint64_t totalSize = 0;
  // Both loops go by index, because bundles may be added to the unit while it runs.
  const std::vector<SlotDownLoadItem>& items = unit->SlotDownLoadItemList;
  for (size_t i = 0; i < items.size(); ++i) {
    HttpAnswer answer = co_await Http::Send({.method = "HEAD", .url = urlOf(items[i])});
    if (!answer.Ok()) {
      DebugLog::KELog("Error While Getting Length: " + answer.error);
      co_return SLOT_DOWN_COMPLETE::FAILED_500;
    }
    // A missing length counts as 1 byte, which keeps the total above 0; a single such bundle shows
    // as full from its first byte. A length that can't be parsed adds 0.
    const std::string_view length = answer.Header("Content-Length");
    // A cache that unpacks files doesn't know their length.
    totalSize += length.empty() ? 1 : text::Parse<uint64_t>(length).value_or(0);
  }
  if (totalSize == 0) co_return SLOT_DOWN_COMPLETE::FAILED_INFO;
  co_await EndOfFrame();

  uint64_t done = 0;
  for (size_t i = 0; i < items.size(); ++i) {
    // Copied, because adding a bundle during a co_await may move the vector's elements.
    const SlotDownLoadItem item = items[i];
    std::string url = urlOf(item);
    DebugLog::KELog("dwonUrl : " + url);
    // call_ lets ClearAllSlotDownLoadList abort the transfer; the local copy still gives the
    // answer after call_ is cleared.
    HttpCall call = call_ = Http::Send({.url = url, .maxBytes = Http::kMaxBundleBytes});
    co_await Arrival(call, [&](uint64_t received) {
      // A bundle added after the sizes were summed isn't in totalSize, so the sum is capped to
      // keep the fraction from passing 1.
      unit->Fraction =
          static_cast<float>(std::min(done + received, totalSize)) / static_cast<float>(totalSize);
      Tell(unit->Callback_Progress, unit->GID, unit->Fraction);
      OnChange(unit->GID);
    });
    call_ = {};
    const HttpAnswer& answer = call.Answer();
    if (!answer.Ok() || answer.status != 200 || answer.body.empty())
      co_return SLOT_DOWN_COMPLETE::FAILED_500;
    done += answer.body.size();
    // Each bundle is installed as it arrives, so the earlier ones stay installed if a later one
    // fails.
    if (!co_await Managers::SlotBundle().InstallSlotAsset(
            SlotBundleManager::GetSlotType(unit->GID, item.enAssetType), item.AssetBundleName,
            answer.body))
      co_return SLOT_DOWN_COMPLETE::FAILED_500;
  }
  unit->IsDownLoadComplete = true;
  // Arrival stops as soon as the call is done and may not have reported the last bytes, so the
  // full 1 is sent here.
  Tell(unit->Callback_Progress, unit->GID, 1.f);
  co_return SLOT_DOWN_COMPLETE::SUC;
}

}  // namespace client
