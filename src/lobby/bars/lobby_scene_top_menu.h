/*
 * Declares the bar above the lobby and the record that styles its level gauge. Most update methods
 * redraw one part from the player's account, while UpdateAvateEvent draws what it is handed.
 * UpdateGoods includes UpdateOverMoney, and ViewChange joins the level and the back button.
 */
#pragma once

#include "lobby/scene/lobby_enum.h"

namespace Kavrin {
enum class PROFILE_TYPE : int32_t;
}

namespace client {

class Avatar;
class FrameView;
class Members;
struct EventParam;
struct MembersUpdateCommand;

// How the level gauge of a currency side looks.
struct LevelGaugeData {
  RECORD(LevelGaugeData)
  LevelType levelType{};
  Ref<Sprite> spriteGauge;
  Color colorGaugeBg, colorLevelOutline;
};

// The bar above the lobby: who the player is and what he owns.
class LobbySceneTopMenu : public Component {
  COMPONENT(LobbySceneTopMenu, Component)
 public:
  Ref<Text> TxtVIPLevel, TxtPokerChip, TxtFyxCoin, TxtCrystal, TxtPiggyBankRate;
  Ref<Avatar> ImgAvata;
  // Qualified, because the field bears the name of its class, and C++ doesn't let a name change
  // its meaning within a class.
  Ref<client::FrameView> FrameView;
  Ref<Members> ImgMembers;
  Ref<Image> VipImage;
  Ref<Text> TxtLevelTitle;
  Ref<Image> ImgLevelExpGauge, ImgLevelGaugeBg;
  Ref<Text> TxtLevel;
  Ref<Image> OutlineLevel;
  Ref<SceneObject> BackBtnObject, BackBtnSpacingObject;
  // SetLevel finds the entry by levelType, so the order is free, but each side needs one to be
  // drawn.
  std::vector<LevelGaugeData> LevelGaugeDatas;
  Ref<SceneObject> _objOverMoneyFyxCoin, _objOverMoneyPokerChip;

  void UpdateAvatar();
  void UpdateAvateEvent(Kavrin::PROFILE_TYPE type, std::string profile, std::string pid);
  void UpdateFrame();
  void UpdateMembers();
  void UpdateGoods();
  void UpdateLevel();  // that of the currency side the player is on
  void SetFyxCoinLevel();
  void SetPokerChipLevel();
  void UpdateBackButton();
  void ViewChange();
  void UpdateOverMoney();

  void OnClick_Back();
  void OnClick_MyProfile();
  void OnClick_Crystal();
  void OnClick_Money();
  void OnClick_PokerChip();
  void OnClick_PokerChipBank();
  void OnClick_MessageBox();
  void OnClick_Option();
  void OnBtnVipRewardView();

 protected:
  void OnEnabled() override;
  void OnStarted() override;

 private:
  // The parameter is ignored, as UpdateGoods reads the amounts from MyInfo.
  void OnGoods(const EventParam*) { UpdateGoods(); }
  void OnMembersUpdateCommand(const MembersUpdateCommand&) { UpdateMembers(); }
  void SetLevel(LevelType type, float rate, std::string_view title, int level);
};

}  // namespace client
