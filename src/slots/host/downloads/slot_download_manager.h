#pragma once
// Downloads the bundles of slot machines, one machine at a time.
//
//   auto unit = std::make_shared<SlotGameDownInfoUnit>();
//   unit->SetSlotDownLoadItem(gameID, SLOT_ASSET_TYPE::ASSET_TYPE_GAME, "slot_1012");
//   unit->Callback_DownLoadComplete = ...;
//   Managers::SlotBundle().Downloader().AddDownLoadList(gameID, unit);
#include "engine/io/http.h"

namespace client {

enum class SLOT_ASSET_TYPE : int {
  ASSET_TYPE_NONE = -1,
  ASSET_TYPE_GAME,
  ASSET_TYPE_LOAD,  // its loading screen
  ASSET_TYPE_HELP
};
enum class SLOT_ASSET_INSTALL_STATE : int { NONE = -1, NEED_DOWNLOAD, NEED_UPDATE };
enum class SLOT_DOWN_COMPLETE : int { NONE = -1, SUC, FAILED_INFO, FAILED_404, FAILED_500 };
ENUM_NAMES(SLOT_DOWN_COMPLETE, NONE, SUC, FAILED_INFO, FAILED_404, FAILED_500)

// One bundle to fetch.
struct SlotDownLoadItem {
  SLOT_ASSET_TYPE enAssetType;
  std::string AssetBundleName;
};

// The download of one machine. Callbacks that are not set are skipped.
struct SlotGameDownInfoUnit {
  using Start = std::function<void(int gameID)>;
  using Progress = std::function<void(int gameID, float fraction)>;
  using Complete = std::function<void(int gameID, SLOT_DOWN_COMPLETE result)>;

  int GID = 0;
  std::vector<SlotDownLoadItem> SlotDownLoadItemList;
  Start Callback_Start;
  Progress Callback_Progress;
  Complete Callback_DownLoadComplete;
  Complete Callback_DownLoadCompleteRank;  // called second, and only after a success
  bool IsDownLoading = false;
  bool IsDownLoadComplete = false;
  float Fraction = 0;

  void SetCallbackFun(Start start, Progress progress, Complete complete, Complete completeRank);
  int GetSlotDownLoadCount() const { return static_cast<int>(SlotDownLoadItemList.size()); }
  // Returns false if the bundle is listed already.
  bool SetSlotDownLoadItem(int gameID, SLOT_ASSET_TYPE type, std::string bundleName);
};

class SlotDownLoadManager : public Component {
  COMPONENT(SlotDownLoadManager, Component)
 public:
  using Unit = std::shared_ptr<SlotGameDownInfoUnit>;
  static constexpr int LimitSeconds = 10;  // without a new byte

  // The machine's unit has been queued or taken out, has begun, has got on or has ended. Whoever
  // shows the machine asks for its state anew.
  Event<int> OnChange;

  // Returns false, and changes nothing, if a unit of that machine is queued already.
  bool AddDownLoadList(int gameID, Unit unit);
  // Adds one bundle to the machine's queued unit, or queues a new unit with these callbacks.
  bool AddDownLoadList(int gameID, SLOT_ASSET_TYPE type, SlotGameDownInfoUnit::Start start,
                       SlotGameDownInfoUnit::Progress progress,
                       SlotGameDownInfoUnit::Complete complete,
                       SlotGameDownInfoUnit::Complete completeRank);
  void SetSlotGameDownLoad();           // starts the queue, unless it is running
  bool RemoveDownLoadList(int gameID);  // returns false for a unit that is downloading
  void RemoveDownLoadList(const Unit& unit);
  // Reports FAILED_500 to the unit and to all others, and empties the queue. The code 200 is no
  // failure: it does nothing and returns false.
  bool DownLoadFail(Unit unit, int errorCode);
  // Empties the queue. Its units get FAILED_500, unless a game is starting.
  void ClearAllSlotDownLoadList(bool gameStart);

  bool IsDownLoading() const;
  bool IsDownloadList(int gameID) const { return GetDownLoadUnit(gameID) != nullptr; }
  Unit GetDownLoadUnit(int gameID) const;  // null: none

  // Waits for a bundle. One that has begun to come and then stalls is given up.
  static Routine Arrival(HttpCall call, std::function<void(uint64_t received)> onProgress = {});

 private:
  Routine Run();
  Task<SLOT_DOWN_COMPLETE> DownLoad(Unit unit);

  std::vector<Unit> SlotGameDownLoadList;  // the first one runs
  RoutineHandle running_;
  HttpCall call_;  // of the bundle that is coming
};

}  // namespace client
