#pragma once

#include "engine/core/asset.h"

namespace client {

// The addresses of the real-money servers. The defaults come from the build's Settings.
class CGS_RM_Settings : public Asset {
  ASSET(CGS_RM_Settings, Asset)
 public:
  static constexpr std::string_view settingsAssetName = "RealMoneyServerSettings";
  static constexpr std::string_view settingsPath =
      "InGame/CasinoLibrary/CasinoGameServer/RealMoney/Resources";
  static constexpr std::string_view settingsAssetExtension = ".asset";

  CGS_RM_Settings();
  // The built-in asset, or one with the defaults if there is none.
  static CGS_RM_Settings& Instance();

  std::string LoginServerURI, GameServerURI, AgentKey;
};

}  // namespace client
