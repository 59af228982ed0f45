#pragma once
// Popups that ask for a room of a card game. Each opener ends once its popup exists.
#include "app/popups/popup_base.h"
#include "lobby/rooms/create_room_data_source.h"
#include "protocol/Kavrin/GAMEROOM_TYPE.h"
#include "protocol/Kavrin/Lobby/Lobby_QuickStart_Req.h"

namespace client {

class SeedMoneyButton;

// Offers the stakes of a side's channels.
class SeedMoneyPopup : public PopupBase {
  COMPONENT(SeedMoneyPopup, PopupBase)
 public:
  Ref<Text> _txtTitle;
  Ref<SceneObject> seedButtonObject;  // the original of the stakes' buttons, which take its place
  std::vector<Ref<SeedMoneyButton>> seedButtons;
  Ref<SeedMoneyButton> SelectSeedMoney;
  Ref<Button> _createBtn;

  virtual void Init();
  void OnClick_Seed(Ref<SeedMoneyButton> button);

 protected:
  virtual CARD_GAME_CHANNEL_MODE ChannelMode() const = 0;
  virtual std::string_view TitleKind() const = 0;  // in the titles' keys
  virtual bool IsSelectable(const CardChannelInfo& channel) const = 0;
  virtual void SetSendable(bool sendable);

  // For the channel of the chosen stake, in the game of the current place.
  Kavrin::Lobby::Lobby_QuickStart_Req MakeRequest(Kavrin::GAMEROOM_TYPE roomType,
                                                  Kavrin::ROOM_REQUEST_TYPE type) const;
  // Throws CreateRoomException where no stake is chosen.
  void CheckSeedMoney() const;

 private:
  void SetSeedInfo();
  std::optional<CreateRoomDataSource> _dataSource;
};

// Offers seats for 2 to 5 players as well.
class PeopleNumPopup : public SeedMoneyPopup {
  COMPONENT(PeopleNumPopup, SeedMoneyPopup)
 public:
  std::vector<Ref<Toggle>> peopleNumToggle;
  Ref<ToggleGroup> numToggleGroup;
  int peopleNum = 0;

  void Init() override;
  void ActivatePeopleNumToggle(bool isOn);
};

// A room for poker chips.
class Popup_CardGamePokerChipCreateRoom : public PeopleNumPopup {
  COMPONENT(Popup_CardGamePokerChipCreateRoom, PeopleNumPopup)
 public:
  static constexpr std::string_view PopupName = "Popup_CardGamePokerChipCreateRoom";
  static Routine Open();
  void OnClick_Create();

 protected:
  CARD_GAME_CHANNEL_MODE ChannelMode() const override;
  std::string_view TitleKind() const override { return "POKERCHIP"; }
  bool IsSelectable(const CardChannelInfo& channel) const override;
};

// A room for two and FyxCoins.
class Popup_CardGameVSFyxCoinCreateRoom : public SeedMoneyPopup {
  COMPONENT(Popup_CardGameVSFyxCoinCreateRoom, SeedMoneyPopup)
 public:
  static constexpr std::string_view PopupName = "Popup_CardGameVSFyxCoinCreateRoom";
  static Routine Open();

  Ref<Button> _quickstartBtn;
  Ref<InputField> JoinMoneyField;  // in units of 1,000,000,000,000

  void OnClick_Create();
  void OnClick_QuickStart();
  void OnValueChange(std::string text);
  bool CheckJoinMoney();  // else the player has been told why not

 protected:
  CARD_GAME_CHANNEL_MODE ChannelMode() const override;
  std::string_view TitleKind() const override { return "VSFYXCOIN"; }
  bool IsSelectable(const CardChannelInfo& channel) const override;
  void SetSendable(bool sendable) override;

 private:
  void Send(Kavrin::ROOM_REQUEST_TYPE type);
};

// A room for friends and poker chips.
class Popup_FriendPokerChipCreateRoom_Create : public PeopleNumPopup {
  COMPONENT(Popup_FriendPokerChipCreateRoom_Create, PeopleNumPopup)
 public:
  static constexpr std::string_view PopupName = "Popup_FriendPokerChipCreateRoom_Create";
  static Routine Open();

  Ref<InputField> JoinMoneyField;
  Ref<Text> _txtTipMsg;

  void Init() override;
  void OnClick_Create();
  void OnClick_Friend();
  void OnValueChange(const std::string& text);
  void OnEndInput(const std::string& text);
  bool CheckJoinMoney();  // else the player has been told why not

 protected:
  CARD_GAME_CHANNEL_MODE ChannelMode() const override;
  std::string_view TitleKind() const override { return "FRIEND"; }
  bool IsSelectable(const CardChannelInfo& channel) const override;

 private:
  static constexpr int64_t _minJoinPokerChip = 100'000;
  static constexpr int64_t _minJoinHoldemPokerChip = 150'000;
  static constexpr int64_t _maxJoinPokerChip = 15'000'000;
  static int64_t MinJoinMoney();  // of the current game
};

// The number of a friend's room.
class Popup_FriendPokerChipCreateRoom_Enter : public PopupBase {
  COMPONENT(Popup_FriendPokerChipCreateRoom_Enter, PopupBase)
 public:
  static constexpr std::string_view PopupName = "Popup_FriendPokerChipCreateRoom_Enter";
  static Routine Open();

  Ref<Button> button0, button1, button2, button3, button4, button5, button6, button7, button8,
      button9;
  Ref<Text> digits;
  Ref<Button> deleteBtn, resetBtn, enterBtn;

  void OnButtonDigits(int digit);
  void OnButtonDelete();
  void OnButtonReset();
  void OnButtonEnter();

 protected:
  void OnStarted() override;

 private:
  static constexpr int roomNumDigit = 5;
  void Show();
  std::string digitsStr;
};

}  // namespace client
