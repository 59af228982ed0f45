#pragma once
#include "app/popups/popup_base.h"
#include "protocol/Kavrin/Lobby/BuddyType.h"
#include "protocol/Kavrin/Lobby/MiniProfile_Info_Ans.h"

namespace client {

// The small card of another player, with what can be done about him.
class PopupProfileMini : public PopupBase {
  COMPONENT(PopupProfileMini, PopupBase)
 public:
  static constexpr char PopupName[] = "PopupProfileMini";
  enum class ForceDisableButtonType : int {
    None = 0,
    Message = 1,
    Block = 2,
    Friend = 4
  };  // flags

  Ref<Text> _txtNickName;
  Ref<Image> _imgVip;
  Ref<Text> _txtVip, _txtFyxcoin, _txtPokerchip;
  Ref<Button> _btnMessage, _btnBlock, _btnUnBlock, _btnAddFriend, _btnDelFriend;

  // Nothing opens if the server does not know the player.
  static void Open(std::string pid,
                   ForceDisableButtonType buttonType = ForceDisableButtonType::None);
  void SetData(const Kavrin::Lobby::MiniProfile_Info_Ans& ans);
  void SetData(std::string_view pid, Kavrin::Lobby::BuddyType buddyType);  // if it shows him

  void OnBtnMessageClicked();
  void OnBtnBlockClicked();
  void OnBtnUnBlockClicked();
  void OnBtnAddFriendClicked();
  void OnBtnDelFriendClicked();

 protected:
  void OnStarted() override;

 private:
  static Routine OpenAsync(std::string pid, ForceDisableButtonType buttonType);
  Kavrin::Lobby::BuddyType Relation() const { return Kavrin::Lobby::BuddyType{_ans.buddyType}; }
  void ShowRelation();

  ForceDisableButtonType disableButtonType = ForceDisableButtonType::None;
  Kavrin::Lobby::MiniProfile_Info_Ans _ans;
};

}  // namespace client
