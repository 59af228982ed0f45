#pragma once
// Downloads the bundles of slot machines, one machine at a time.
//
//   auto unit = std::make_shared<SlotGameDownInfoUnit>();
//   unit->SetSlotDownLoadItem(gameID, SLOT_ASSET_TYPE::ASSET_TYPE_GAME, "slot_1012");
//   unit->Callback_DownLoadComplete = ...;
//   Managers::SlotBundle().Downloader().AddDownLoadList(gameID, unit);
#include <functional>
#include <memory>
#include <vector>

#include "engine/core/component.h"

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

// The download of one machine. What is not set is not called.
struct SlotGameDownInfoUnit {
  struct Item {
    SLOT_ASSET_TYPE enAssetType;
    std::string AssetBundleName;
  };
  using Complete = std::function<void(int gameID, SLOT_DOWN_COMPLETE result)>;

  int GID = 0;
  std::vector<Item> SlotDownLoadItemList;
  std::function<void(int gameID)> Callback_Start;
  std::function<void(int gameID, float fraction)> Callback_Progress;
  Complete Callback_DownLoadComplete;
  Complete Callback_DownLoadCompleteRank;  // after the other, and only of a success
  bool IsDownLoading = false;
  bool IsDownLoadComplete = false;

  // False: it is in the list already.
  bool SetSlotDownLoadItem(int gameID, SLOT_ASSET_TYPE type, std::string bundleName);
};

class SlotDownLoadManager : public Component {
  COMPONENT(SlotDownLoadManager, Component)
 public:
  using Unit = std::shared_ptr<SlotGameDownInfoUnit>;
  static constexpr int LimitSeconds = 10;  // without a new byte

  // False: one of that machine waits or runs already, and stays as it is.
  bool AddDownLoadList(int gameID, Unit unit);
  bool RemoveDownLoadList(int gameID);  // only one that waits
  // Those in the list are told that they have failed, unless a game starts.
  void ClearAllSlotDownLoadList(bool gameStart);

  bool IsDownLoading() const;
  bool IsDownloadList(int gameID) const { return GetDownLoadUnit(gameID) != nullptr; }
  Unit GetDownLoadUnit(int gameID) const;  // null: none

 private:
  Routine Run();
  Task<SLOT_DOWN_COMPLETE> DownLoad(Unit unit);

  std::vector<Unit> SlotGameDownLoadList;  // the first one runs
  RoutineHandle running_;
};

}  // namespace client
