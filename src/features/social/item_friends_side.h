#pragma once
#include "app/ui/massive_scroll_rect.h"
#include "features/social/sns_mgr.h"
#include "protocol/Kavrin/ResponseOfInvite.h"

namespace client {

class ProcScript;

class SpriteSetter;

// A friend in the panel of a card table, and the course of his invitation. His entry keeps all of
// it: the row, which exists only while he is in view, shows it and counts down until he answers.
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

  void Show();  // his entry anew
  void SetOnline();
  void SetOffline();
  void SetName(std::string_view name);
  void SetButtonState(int stateIndex);
  static bool IsConnectedNow(const Kavrin::Buddy_Info& info) { return info.state != 0; }
  static bool IsGameRoomNow(const Kavrin::Buddy_Info& info) { return info.state > 1; }

  void OnButtonInvite();
  static void SendInviteReq(Buddy_InfoExtention& buddy);  // the server has taken the invitation
  static void UpdateBtnState(Buddy_InfoExtention& buddy, Kavrin::ResponseOfInvite e, bool isInView);
  static void InitBtnState(Buddy_InfoExtention& buddy);

 protected:
  void OnEnabled() override;

 private:
  bool IsAtThisTable() const;
  void ShowStoredState();
  void ShowDot(int sprite, const Color& color);
  void ResumeCountdown();
  void StopCountdown();
  Routine UpdateCount();

  SnsMGR::Entry _itemData;
  RoutineHandle countdown_;
};

}  // namespace client
