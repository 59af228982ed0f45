#pragma once
// The controls around the seats: the buttons of a seat, the menu and the chart of the rules.
#include "engine/ui/describable.h"
#include "tables/base/common_messages.h"

namespace Kavrin {
enum class TSEAT_STATUS : int32_t;
}  // namespace Kavrin

namespace client {

class BaccarratGameSceneRoot;
class GDUIButton;
class GDUIToggleButton;
class ShowHideScript;

// A button at the place of a seat. The panel of a player who sits there covers it.
class BctSeatButton : public Component, public Describable {
  COMPONENT(BctSeatButton, Component)
 public:
  int seatNum = 0;

  void Describe(Description& out) override;

 protected:
  virtual std::string_view Words() const { return {}; }  // with a place for the seat's number
  void AskForStatus(Kavrin::TSEAT_STATUS status) const;
};

class Bct_Button_Join : public BctSeatButton {
  COMPONENT(Bct_Button_Join, BctSeatButton)
 public:
  void OnButtonJoin();

 protected:
  std::string_view Words() const override { return "Take seat {0}"; }
};

class Bct_Button_Close : public BctSeatButton {
  COMPONENT(Bct_Button_Close, BctSeatButton)
 public:
  void OnButtonClose();

 protected:
  std::string_view Words() const override { return "Close seat {0}"; }
};

class Bct_Button_Open : public BctSeatButton {
  COMPONENT(Bct_Button_Open, BctSeatButton)
 public:
  void OnButtonOpen();

 protected:
  std::string_view Words() const override { return "Open seat {0}"; }
};

class BctDropDownMenu : public Component {
  COMPONENT(BctDropDownMenu, Component)
 public:
  Ref<GDUIButton> Button_Move, Button_MakeRoom, Button_Watch, Button_Quit;
  Ref<GDUIToggleButton> Button_Speaker;
  Ref<BaccarratGameSceneRoot> ParentScript;

  void Init(Ref<BaccarratGameSceneRoot> parent);
  void UpdateMenuBtn();  // what is reserved can't be asked for again
  void ReservationCancle_Ans(const Kavrin::ReservationCancle_Ans& answer);

  void OnClick_Cancel() { MenuClose(); }
  void OnClick_Move();
  void OnClick_MakeRoom();
  void OnClick_Watch();
  void OnClick_Quit();
  void OnClick_Rule();
  void OnClick_Voice_Speaker();
  void MenuClose() { object->SetActive(false); }

 protected:
  void OnCreated() override;
  void OnStarted() override;
  void OnDestroyed() override;

 private:
  void Choose(void (BaccarratGameSceneRoot::*action)());
};

class Bct_RuleChart_InGame : public Component {
  COMPONENT(Bct_RuleChart_InGame, Component)
 public:
  Ref<ShowHideScript> showHideScript;

  void OnButtonClose();
};

}  // namespace client
