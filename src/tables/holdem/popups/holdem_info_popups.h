#pragma once
// The small popups of the Hold'em table. Each is hidden by its closing clip, and opens only from
// the hidden state.
#include "engine/ui/describable.h"
#include "tables/holdem/holdem_messages.h"

namespace client {

class SpriteSetter;

class HoldemEmoticonPopup : public Component {
  COMPONENT(HoldemEmoticonPopup, Component)
 public:
  Ref<Animator> AniRoot;
  Ref<SceneObject> EmoticonRoot, ChatRoot;
  Ref<SceneObject> EmoticonTapOn, ChatTapOn;
  bool IsClose = false;  // the closing clip has begun

  void OpenPopup();
  void OnClickEmoticonTap() { SelectTab(false); }
  void OnClickChatTap() { SelectTab(true); }
  void OnClickEmoticon(int emojiType);
  void OnClickChat(int emojiType) { OnClickEmoticon(emojiType); }
  void OnClickClose();

 private:
  void SelectTab(bool isChat);
};

// The room's statistics and its last hands.
class HoldemRoomInfoPopup : public Component, public Describable {
  COMPONENT(HoldemRoomInfoPopup, Component)
 public:
  using CardRow = std::vector<Ref<SpriteSetter>>;

  Ref<Animator> AniRoot;
  Ref<Text> TxtRoomTitle, TxtPlayCount, TxtPlayerCount, TxtAveragePot, TxtMaxPot;
  std::vector<Ref<Text>> TxtWinHandArr;
  CardRow WinHandArr1, WinHandArr2, WinHandArr3;
  bool IsClose = false;

  void OpenPopup(const Holdem::HoldemRoomProfileInRoom_Ans& answer);
  void SetInfo(const Holdem::RoomProfile& profile);
  void OnClickClose();

  void Describe(Description& out) override;
};

// The chart of hand ranks, with the player's own highlighted.
class HoldemJokboPopup : public Component {
  COMPONENT(HoldemJokboPopup, Component)
 public:
  Ref<Animator> AniRoot;
  std::vector<Ref<Image>> ImgFocusArr;  // by rank

  void OpenPopup(const Holdem::HandCardsInfo* hand);  // null: he holds none
  void RefreshJokbo(const Holdem::HandCardsInfo* hand);
  void OnClickClosePopup();
};

// The table's template may carry these two, and binds buttons to them. Neither has an effect.
class HoldemInfoPopup : public Component {
  COMPONENT(HoldemInfoPopup, Component)
 public:
  void OnClickInfoPoup() {}
};
class ValueSettingUI : public Component {
  COMPONENT(ValueSettingUI, Component)
 public:
  Ref<InputField> EmoticonShowTime, CardDistMoveTime, CardDistDelayTime, ChipThrowTime,
      GetChipMoveTime, HiddenShowTime, RoomOutDelayTime, ReslutDelayTime,
      BetweenOpenCardAndResultTime, OpenCardPlayTime;

  void OnButtonSave() {}
};

}  // namespace client
