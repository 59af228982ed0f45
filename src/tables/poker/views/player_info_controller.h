#pragma once
#include "engine/ui/describable.h"
#include "tables/poker/ani_change_card_num.h"

namespace client {

class Avatar;
class Emoticons;
class FrameView;
class GoldSavingFull;
class Members;

// The panel of one seat of a seven-card, joker or Badugi table. The controller writes its texts.
class PlayerInfoController : public Component, public Describable {
  COMPONENT(PlayerInfoController, Component)
 public:
  Ref<Text> Text_ID, Text_MyMoney, Text_gold, Text_BetMoney;
  Ref<GridLayoutGroup> Grid_HandCard;
  Ref<Avatar> Image_Avata;
  Ref<Members> Image_Members;
  Ref<SceneObject> Image_ExitReserve;  // leaves after this hand
  Ref<SceneObject> Image_Wating;       // waits for the next hand
  Ref<Emoticons> emoticons;
  int SeatNum = -1;                                 // its position on the screen
  std::vector<Ref<AniChangeCardNum>> BD_ChangeNum;  // by section of the Badugi draw
  bool showCardAtDie = false;
  Ref<Image> ImgRoomKingIcon;
  Ref<SceneObject> LossMoneyLimit, GoldTextObject;
  Ref<GoldSavingFull> GoldSavingFullScript;
  Ref<SceneObject> FxLevelUpRoot, HotTimeIcon;
  Ref<client::FrameView> FrameView;
  Ref<Button> RecordButton;  // opens the bubble with his record

  void SetAvata(const std::string& pid, int avataCode);
  void SetFrame(const std::string& pid, int itemId);
  void SetMembers(const std::string& pid, int grade);
  void TurnOnEmoticon(int code);
  void SetActiveRoomKingIcon(bool isRoomKing);
  void InitGrid_HandCard(int position, bool folded);
  // The player's own folded hand, in place of the backs that stand for it.
  void ShowHandCard(bool show);
  void OnButtonDeck();  // shows it for three seconds
  void OnHotTimeBegin(bool state);
  void OnHotTimeChange(bool state) { OnHotTimeBegin(state); }
  void OnHotTimeEnd(bool) { OnHotTimeBegin(false); }

  void Describe(Description& out) override;

 protected:
  void OnStarted() override;
  void OnDestroyed() override;
};

// The bubbles with each player's record in this room, and their kick buttons.
class PlayerPopupInfoController : public Component {
  COMPONENT(PlayerPopupInfoController, Component)
 public:
  std::vector<Ref<SceneObject>> PlayerPopupInfo;
  std::vector<Ref<Text>> Text_GetMoney, Text_WinCount;
  std::vector<Ref<Button>> buttonKickOut;
  std::vector<Ref<SceneObject>> Button_KickOut_Enable, Button_KickOut_Disable;

  void ShowPlayerPopupInfo(int position);  // toggles it
  void ShowPlayerPopupInfo(int position, bool show);
  void HideAllPlayerPopupInfo();
  void HidePlayerPopupInfo(int position);
  void SetKickBtn(int position);
  static int SeatAt(int position);  // the server's number; -1: nobody sits there

  // Called by name.
  void TogglePlayerPopupInfo(int position) { ShowPlayerPopupInfo(position); }
  void ClosePlayerPopupInfo_0();
  void ClosePlayerPopupInfo_1() { HidePlayerPopupInfo(1); }
  void ClosePlayerPopupInfo_2() { HidePlayerPopupInfo(2); }
  void ClosePlayerPopupInfo_3() { HidePlayerPopupInfo(3); }
  void ClosePlayerPopupInfo_4() { HidePlayerPopupInfo(4); }
  void OnButtonKick_1() { Kick(1); }
  void OnButtonKick_2() { Kick(2); }
  void OnButtonKick_3() { Kick(3); }
  void OnButtonKick_4() { Kick(4); }

 private:
  bool HasBubble(int position) const;
  void Kick(int position) const;
};

}  // namespace client
