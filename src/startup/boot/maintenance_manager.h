#pragma once

namespace client {

// What is asked before the first login: may this device play, is the application new enough, may it
// post notifications.
class MaintenanceManager : public Component {
  COMPONENT(MaintenanceManager, Component)
 public:
  Routine CheckMaintenance();
  Routine CheckAppUpdate();
  Routine CheckNotificationsPermission();
  bool IsWhitelist(std::string_view deviceKey) const;

  // Each ends once the player has answered.
  Routine OpenPopupMaintenance();
  Routine OpenRecommendAppUpdatePopup();
  Routine OpenForceAppUpdatePopup();
};

}  // namespace client
