#pragma once
// Downloads the bundles of slot machines, one machine at a time. Not built yet.
#include <functional>
#include <memory>
#include <vector>

#include "engine/component.h"

namespace client {

enum class SLOT_ASSET_TYPE : int {
  ASSET_TYPE_NONE = -1,
  ASSET_TYPE_GAME,
  ASSET_TYPE_LOAD,  // its loading screen
  ASSET_TYPE_HELP
};
enum class SLOT_ASSET_INSTALL_STATE : int { NONE = -1, NEED_DOWNLOAD, NEED_UPDATE };
enum class SLOT_DOWN_COMPLETE : int { NONE = -1, SUC, FAILED_INFO, FAILED_404, FAILED_500 };

// The download of one machine.
struct SlotGameDownInfoUnit {
  struct Item {
    SLOT_ASSET_TYPE enAssetType;
    std::string AssetBundleName;
  };
  int GID = 0;
  std::vector<Item> SlotDownLoadItemList;
  std::function<void(int gameID)> Callback_Start;
  std::function<void(int gameID, float fraction)> Callback_Progress;
  std::function<void(int gameID, SLOT_DOWN_COMPLETE result)> Callback_DownLoadComplete;
};

class SlotDownLoadManager : public Component {
  COMPONENT(SlotDownLoadManager, Component)
 public:
  bool AddDownLoadList(int gameID, std::shared_ptr<SlotGameDownInfoUnit> unit);
  // Those that wait are told that they have failed, unless a game starts.
  void ClearAllSlotDownLoadList(bool gameStart);
};

}  // namespace client
