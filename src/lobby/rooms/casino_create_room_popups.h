#pragma once
// Popups that ask for a table of Baccarat, Blackjack or Taisai. Each opener ends once its popup
// exists.

#include "app/popups/popup_base.h"
#include "lobby/rooms/create_room_data_source.h"
#include "protocol/Kavrin/Baccarat/BaccaratCustomMode.h"

namespace Kavrin::Lobby {
struct Lobby_CasinoQuickStart_Req;
}

namespace client {

class UITabGroup;

// A channel to choose. One that the server doesn't offer hides.
class CasinoGameCreateRoomChannelItem : public Component {
  COMPONENT(CasinoGameCreateRoomChannelItem, Component)
 public:
  CASINO_CHANNEL _channel{};
  Ref<Text> _txtGrade, _txtEnterLimit, _txtMinMaxBet;
  Ref<SceneObject> _disableCoverObject, _selectCoverObject;

  void InitData(const CreateRoomDataSource& dataSource,
                std::function<void(CASINO_CHANNEL)> onClick);
  void SetSelect(CASINO_CHANNEL channel);
  void OnClicked();

 private:
  bool _isValidChannel = false;  // for the player's balance
  std::function<void(CASINO_CHANNEL)> _onClick;
};

class CasinoCreateRoomPopup : public PopupBase {
  COMPONENT(CasinoCreateRoomPopup, PopupBase)
 public:
  Ref<Button> _createBtn;
  std::vector<Ref<CasinoGameCreateRoomChannelItem>> _channelItems;

  void Init();
  virtual void OnChannelClicked(CASINO_CHANNEL channel);
  void OnClick_CreateRoom();

 protected:
  // Null: none is chosen.
  const CasinoChannelInfo* Channel() const;
  virtual void Complete(Kavrin::Lobby::Lobby_CasinoQuickStart_Req&) const {}

 private:
  CASINO_CHANNEL _selectChannel{};
  std::optional<CreateRoomDataSource> _dataSource;
};

class Popup_BaccaratCreateRoom : public CasinoCreateRoomPopup {
  COMPONENT(Popup_BaccaratCreateRoom, CasinoCreateRoomPopup)
 public:
  using Mode = Kavrin::Baccarat::BaccaratCustomMode;
  static constexpr std::string_view PopupName = "Popup_BaccaratCreateRoom";
  static Routine Open(Mode customMode);

  Ref<UITabGroup> _tabGroup;  // Classic, Super Six
  Mode CustomMode = Mode::None;

  void Init(Mode customMode);
  void SetTabIndex(int index);
  void OnTabChanged(int newIndex, int preIndex);

 protected:
  void Complete(Kavrin::Lobby::Lobby_CasinoQuickStart_Req& request) const override;
};

class Popup_BlackJackCreateRoom : public CasinoCreateRoomPopup {
  COMPONENT(Popup_BlackJackCreateRoom, CasinoCreateRoomPopup)
 public:
  static constexpr std::string_view PopupName = "Popup_BlackJackCreateRoom";
  static Routine Open();

  // Double down, split, insurance, even money, surrender, side pots.
  std::vector<Ref<Text>> _ruleText;
  Color _ruleColor_Active, _ruleColor_InActive;

  Popup_BlackJackCreateRoom();

  void Init();
  void OnChannelClicked(CASINO_CHANNEL channel) override;

 private:
  void ActiveRules();  // of the chosen channel
};

class Popup_TaisaiCreateRoom : public CasinoCreateRoomPopup {
  COMPONENT(Popup_TaisaiCreateRoom, CasinoCreateRoomPopup)
 public:
  static constexpr std::string_view PopupName = "Popup_TaisaiCreateRoom";
  static Routine Open();
};

}  // namespace client
