#pragma once
#include "engine/core/component.h"
#include "protocol/Kavrin/BETBUTTON_INDEX.h"
#include "protocol/Kavrin/ClientOptionModel.h"
#include "protocol/Kavrin/RENDER_MODE.h"
#include "protocol/Kavrin/SCREEN_FIX_MODE.h"

namespace client {

// The player's options. Not built yet.
class SettingsDatas : public Component {
  COMPONENT(SettingsDatas, Component)
 public:
  Kavrin::ClientOptionModel MyOption;  // as the lobby server keeps it
  Kavrin::SCREEN_FIX_MODE ScreenFixMode{};
  Kavrin::RENDER_MODE ScreenRenderMode{};

  // The bet buttons of the card tables, from left to right.
  using enum Kavrin::BETBUTTON_INDEX;
  std::vector<Kavrin::BETBUTTON_INDEX> listUsingBetBtnIncludeMax{BETBUTTON_DIE,  BETBUTTON_BASIC,
                                                                 BETBUTTON_MAX,  BETBUTTON_CHECK,
                                                                 BETBUTTON_CALL, BETBUTTON_HALF};
  std::vector<Kavrin::BETBUTTON_INDEX> BetButtonOrderSPoker{BETBUTTON_CHECK, BETBUTTON_BASIC,
                                                            BETBUTTON_HALF,  BETBUTTON_FULL,
                                                            BETBUTTON_CALL,  BETBUTTON_DIE};
  std::vector<Kavrin::BETBUTTON_INDEX> BetButtonOrderNPoker = BetButtonOrderSPoker;
  std::vector<Kavrin::BETBUTTON_INDEX> BetButtonOrderBaduki = BetButtonOrderSPoker;
  std::vector<Kavrin::BETBUTTON_INDEX> BetButtonOrderHoldem{
      BETBUTTON_BASIC, BETBUTTON_HALF, BETBUTTON_CALL, BETBUTTON_FULL, BETBUTTON_DIE};

  void LoadExOption();  // reads what MyOption carries in its texts
  void MakeUsingBetBtn();
  void MakeUsingBetBtnInludeMax();
  void SaveExOption();  // has the lobby server keep MyOption
};

}  // namespace client
