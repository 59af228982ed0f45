#pragma once
#include "app/ui/massive_scroll_rect.h"
#include "features/social/sns_mgr.h"
#include "protocol/Kavrin/ResponseOfInvite.h"

namespace client {

class ProcScript;

class SpriteSetter;

// A friend in the panel of a card table, and the course of his invitation: the row asks whether he
// is online, invites him, and counts down until he answers.
class item_friendsSide : public Component, public IScrollItem {
  COMPONENT(item_friendsSide, Component)
 public:
  // Indices of Button_State.
  enum ButtonState : int { CanInvite, Invited, AtThisTable, Rejected, Postponed, Blocked };

  Ref<SpriteSetter> Image_State_Icon;  // online, offline
  Ref<Text> Text_name, Text_Money;
  Ref<SceneObject> Image_State;
  Ref<Text> Text_State, Text_TimeProgress;
  std::vector<Ref<SceneObject>> Button_State;
  Ref<ProcScript> _procScript;  // not read: the row has one routine, and needs no queue for it

  ItemData GetData() override { return _itemData; }
  void SetData(ItemData data) override;  // a Buddy_InfoExtention
  std::string_view PlayerId() const;     // empty without data

  void SetOnline(const Kavrin::Buddy_Info* data);  // null: his state stays as it is
  void SetOffline();
  void SetName(std::string_view name);
  void InitBtnState(bool online);
  void SetButtonState(int stateIndex);
  static bool IsConnectedNow(const Kavrin::Buddy_Info& info) { return info.state != 0; }
  static bool IsGameRoomNow(const Kavrin::Buddy_Info& info) { return info.state > 1; }

  void OnButtonInvite();
  void RequestInvite();
  void DropWish() { bInvite = false; }  // his state could not be had
  void SendInviteReq();                 // the server has taken the invitation
  void UpdateBtnState(Kavrin::ResponseOfInvite e);

 protected:
  void OnEnabled() override;

 private:
  bool IsAtThisTable() const;
  void ShowStoredState();
  void ShowDot(int sprite, const Color& color);
  void InviteIfAsked();
  void SendPush() const;
  void StartCountdown(ButtonState state, int64_t seconds);
  void ResumeCountdown();
  void StopCountdown();
  Routine UpdateCount();

  SnsMGR::Entry _itemData;
  bool bInvite = false;     // from the press until the server has told his state
  double inviteUntil_ = 0;  // when the wish ends without an answer, in game time
  RoutineHandle countdown_;
};

}  // namespace client
