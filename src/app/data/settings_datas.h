#pragma once

#include "protocol/Kavrin/BETBUTTON_INDEX.h"
#include "protocol/Kavrin/ClientOptionModel.h"
#include "protocol/Kavrin/RENDER_MODE.h"
#include "protocol/Kavrin/SCREEN_FIX_MODE.h"

namespace client {

// The player's options. The lobby server keeps them; what MyOption has no field for travels in its
// texts.
class SettingsDatas : public Component {
  COMPONENT(SettingsDatas, Component)
 public:
  using enum Kavrin::BETBUTTON_INDEX;
  using Buttons = std::vector<Kavrin::BETBUTTON_INDEX>;

  Kavrin::ClientOptionModel MyOption;
  Kavrin::SCREEN_FIX_MODE ScreenFixMode = Kavrin::SCREEN_FIX_MODE::MODE_WIDTH;
  Kavrin::RENDER_MODE ScreenRenderMode = Kavrin::RENDER_MODE::MODE_NORMAL;
  std::string TempSaveBetButtonInfo, ShowTutorial = "F";
  bool ShowLobbyChatFC = true, ShowLobbyChatSC = true;

  // The buttons that the card tables may show, and their order from left to right.
  Buttons listUsingBetBtn, listUsingBetBtnIncludeMax;
  Buttons BetButtonOrderBaduki, BetButtonOrderSPoker, BetButtonOrderNPoker, BetButtonOrderHoldem;

  void MakeUsingBetBtn();
  void MakeUsingBetBtnInludeMax();
  // These leave out a button that the game does not have.
  void AddBtnInfoBaduki(Kavrin::BETBUTTON_INDEX button) { AddIfUsed(BetButtonOrderBaduki, button); }
  void AddBtnInfoSPoker(Kavrin::BETBUTTON_INDEX button) { AddIfUsed(BetButtonOrderSPoker, button); }
  void AddBtnInfoNPoker(Kavrin::BETBUTTON_INDEX button) { AddIfUsed(BetButtonOrderNPoker, button); }
  void AddBtnInfoHD(Kavrin::BETBUTTON_INDEX button);

  // Unpacks MyOption, and then brings the platform's consents into line with it.
  void LoadExOption();
  void SaveExOption();  // has the lobby server keep MyOption

 protected:
  void OnCreated() override;

 private:
  void AddIfUsed(Buttons& order, Kavrin::BETBUTTON_INDEX button) const;
  void LoadEtcOption();
  void LoadButtonOrders();
  Routine SynchronizeConsents();
};

}  // namespace client
