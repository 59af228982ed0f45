#pragma once
#include "engine/core/component.h"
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

  void LoadExOption();  // reads what MyOption carries in its texts
  void MakeUsingBetBtn();
  void MakeUsingBetBtnInludeMax();
  void SaveExOption();  // has the lobby server keep MyOption
};

}  // namespace client
