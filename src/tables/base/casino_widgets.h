#pragma once
// Small views that the Blackjack, Baccarat and Taisai tables share.
#include "protocol/Kavrin/TRESERVATION_TYPE.h"

namespace Kavrin {
struct GoldSavingUserData;
}

namespace client {

class SpriteSetter;

// The gold that a hand has put into a player's bank. The caller activates it; it hides itself.
class Eft_bct_goldmileage : public Component {
  COMPONENT(Eft_bct_goldmileage, Component)
 public:
  Ref<Animator> goldMileAni;
  Ref<SpriteSetter> Image_goldmileage, Image_Emblem;  // by membership
  Ref<Text> Text_gold, TxtTitle;
  Ref<SceneObject> TopRoot;

  void SetUI(const Kavrin::GoldSavingUserData& data);
  void SetUIAllWin(const Kavrin::GoldSavingUserData& data, int winCount);

 private:
  void Play(int membersState, float topX, std::string_view titleKey, std::string amount);
  Routine HideAtItsEnd();
};

class game_roomNumber : public Component {
  COMPONENT(game_roomNumber, Component)
 public:
  Ref<Text> Text_Number;

  void SetRoomNumber(std::string number);  // an empty one hides the label

 protected:
  void OnCreated() override { SetRoomNumber({}); }
};

// Shows what the player has reserved for the end of the hand, and takes it back.
class Button_Cancle_Book : public Component {
  COMPONENT(Button_Cancle_Book, Component)
 public:
  Ref<Text> Text_Msg;
  Kavrin::TRESERVATION_TYPE type{};

  void Set(Kavrin::TRESERVATION_TYPE reservation);  // NONE hides it
  void Hide();
  void OnButtonCancel();
};

}  // namespace client
