#pragma once
#include "protocol/Kavrin/Baccarat/PlayerInfo.h"
#include "startup/scene_root.h"

namespace Kavrin::Baccarat {
struct BaccaratReEntryInfo;
}

namespace client {

struct BaccaratData {
  std::vector<Kavrin::Baccarat::PlayerInfo> bctPlayerInfos;  // by seat; seat number -1: empty
};

// Root of the Baccarat scene. Not built yet.
class BaccarratGameSceneRoot : public SceneRootBase {
  COMPONENT(BaccarratGameSceneRoot, SceneRootBase)
 public:
  BaccaratData Data;

  void ReEntry(const Kavrin::Baccarat::BaccaratReEntryInfo& info);  // back at the open table
  void ShowToast2(std::string message);
};

}  // namespace client
