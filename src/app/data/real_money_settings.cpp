/*
 * Fills the server addresses from the current Settings and hands out one shared instance, which is
 * found or made on the first call.
 */
#include "app/data/real_money_settings.h"

#include "app/base/settings.h"
#include "engine/content/assets.h"

namespace client {

FIELDS(CGS_RM_Settings, LoginServerURI, GameServerURI, AgentKey)

CGS_RM_Settings::CGS_RM_Settings()
    : LoginServerURI("http://" + Settings::Current().realMoneyHost + ":50701"),
      GameServerURI("http://" + Settings::Current().realMoneyHost + ":50702"),
      AgentKey(Settings::Current().realMoneyAgentKey) {}

CGS_RM_Settings& CGS_RM_Settings::Instance() {
  Ref<CGS_RM_Settings>& instance = RunState<Ref<CGS_RM_Settings>>();
  // Only an empty slot is filled, so later calls return the same object.
  if (!instance) instance = Resources::Load<CGS_RM_Settings>(settingsAssetName);
  if (!instance) instance = MakeAsset<CGS_RM_Settings>();
  return *instance;
}

}  // namespace client
