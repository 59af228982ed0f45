#pragma once
// The bar on which the player picks a chip. The values come with the room's channel.
#include "engine/ui/describable.h"
#include "tables/blackjack/controls/small_controls.h"

namespace client {

class BlackjackChipButton : public Component, public Describable {
  COMPONENT(BlackjackChipButton, Component)
 public:
  Ref<SpriteSetter> chipImageSetter;
  Ref<Text> textValue;
  Ref<SceneObject> chipSelect, Image_Disable;
  Ref<Button> button;

  Ref<BlackjackGameSceneRoot> SceneRoot;
  bool isMax = false;  // it bets as much as is allowed
  std::string MarkValue;

  int64_t chipVal() const { return _chipVal; }
  void ChipSetting(const bj::ChannelConfig& channel, const bj::BetChipConfig& chip,
                   std::function<void()> deselectAll);
  void OnClickBettingButton();
  void BtnEnable() { SetUsable(true); }
  void BtnDisable() { SetUsable(false); }
  void SetOrigin();  // the look of a chip that is not selected

  void Describe(Description& out) override;

 private:
  void SetUsable(bool isUsable);

  int64_t _chipVal = 0;
  std::function<void()> chipSelectAllOff;
  std::string OriginColorTextValue;
  Vec3 OriginPostion;
};

class BlackjackChipBettingRoot : public BlackjackBottomBar {
  COMPONENT(BlackjackChipBettingRoot, BlackjackBottomBar)
 public:
  std::vector<Ref<SceneObject>> BJ_ChipBtnsRoot;
  Ref<BlackjackDecoButton> btnReset, btnSameBet;
  Ref<SceneObject> Btn_Pass_Able;

  Ref<BlackjackGameSceneRoot> SceneRoot;
  std::vector<Ref<BlackjackChipButton>> BJChipButtonList;

  void InitChipButton();
  void UpdateBettingButtons(Ref<BlackjackPlayer> mySeat);
  void UpdateChipButton();  // keeps a chip selected that the player can afford
  void ChipSelectAllOff();
};

}  // namespace client
