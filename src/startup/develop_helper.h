#pragma once
#include <string>

#include "engine/app.h"

namespace client::DevelopHelper {

// What a developer chose in the server picker.
struct DevelopHelperData {
  enum class Server : int { LoginServer, LobbyServer };
  Server ServerType = Server::LoginServer;
  std::string ID, IP;
  int Port = 0;
  int AssetBundleVersion = 0;
  int SlotAssetBundleVersion = 0;
};
inline DevelopHelperData& Data() { return engine::RunState<DevelopHelperData>(); }

}  // namespace client::DevelopHelper
