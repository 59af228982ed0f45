#pragma once
// The gold and diamond memberships, which are no longer sold.
#include "lobby/bars/tooltip_controller.h"

namespace client {

// Counts down to the end of the player's membership.
class LobbySceneOldMembers : public Component {
  COMPONENT(LobbySceneOldMembers, Component)
 public:
  Ref<SceneObject> _goDiamondMembers;
  Ref<Text> _txtDiamondRemainTime;
  Ref<SceneObject> _goGoldMembers;
  Ref<Text> _txtGoldRemainTime;

 protected:
  void OnStarted() override;

 private:
  void Show(bool gold, bool diamond);
  void RefreshRemainTime();
  Ref<Text> _remainTime;  // of the one that is shown
};

// Lists the benefits of the membership.
class LobbySceneOldMembersTooltip : public TooltipController {
  COMPONENT(LobbySceneOldMembersTooltip, TooltipController)
 public:
  Ref<SceneObject> _goDiscountMoney;
  Ref<Text> _txtFreeChargeCount, _txtFreeChargeMoney, _txtLimitMoney, _txtLimitGold,
      _txtLimitGoldBank, _txtDiscountMoney;
  void Show() override;
};

}  // namespace client
