#pragma once
#include "app/popups/popup_base.h"
#include "protocol/Kavrin/MiniProfile_Info.h"
#include "protocol/Kavrin/UserGameInfoForEnterRoom.h"

namespace client {

struct Popup_MiniProfileCardGame_Param : Popup_Param {
  int gameCode = 0;
  Kavrin::MiniProfile_Info info;
  Ref<SceneObject> parent;  // the avatar beside which it opens
  bool isRight = true;
  Kavrin::UserGameInfoForEnterRoom gameUserInfo;
};

// A player's profile at a seven-card, joker or Badugi table. Not built yet.
class Popup_MiniProfileCardGame : public PopupBase {
  COMPONENT(Popup_MiniProfileCardGame, PopupBase)
 public:
  static void CreatePopup(std::string name, std::shared_ptr<Popup_MiniProfileCardGame_Param> param);
  static void CloseAllOf(std::string_view pid);  // those that show this player
};

}  // namespace client
