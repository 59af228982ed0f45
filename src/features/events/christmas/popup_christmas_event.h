#pragma once
#include "app/popups/popup_base.h"

namespace client {

struct ShopRefreshCommand;
class UITabGroup;

// The page of one tab. Its routines end when another tab is chosen.
class ChristmasEventView : public Component {
  COMPONENT(ChristmasEventView, Component)
 public:
  virtual void OnActivate() {}
  virtual void OnDeactivate() {}
};

class PopupChristmasEvent : public PopupBase {
  COMPONENT(PopupChristmasEvent, PopupBase)
 public:
  enum class CategoryType : int {
    None = -1,
    Main,
    MiniGame,
    Attendance,
    Package,
    Frame,
    HotTime,
    Max
  };
  static constexpr std::string_view PopupName = "PopupChristmasEvent";

  Ref<UITabGroup> _tabGroup;
  std::vector<Ref<ChristmasEventView>> _contents;  // by tab
  std::vector<Ref<Text>> _tabOffCaptions_Up, _tabOffCaptions_Down;
  Ref<SceneObject> imgNewTicket;

  // Ends when it has closed. Passive: the player asked for it, so it opens on the mini game, and
  // also when he wanted to see it no more today.
  static Routine Open(bool isPassive);
  void SetCatetoryType(CategoryType tab);
  void OnClickClose() override { StartRoutine(CloseSoon()); }

 private:
  void Init(bool isPassive);
  void OnTabChanged(int index, int previous);
  Routine WaitForHotTime();
  Routine CloseSoon();
};

class ChristmasEventView_Main : public ChristmasEventView {
  COMPONENT(ChristmasEventView_Main, ChristmasEventView)
 public:
  Ref<Toggle> toggleStopWatchingToday;
  void OnValueChanged_StopWatchingToday(bool isOn);

 protected:
  void OnEnabled() override;
};

class ChristmasEventView_AttendanceDay : public Component {
  COMPONENT(ChristmasEventView_AttendanceDay, Component)
 public:
  Ref<SceneObject> goDim, goFocus;
};

class ChristmasEventView_Attendance : public ChristmasEventView {
  COMPONENT(ChristmasEventView_Attendance, ChristmasEventView)
 public:
  std::vector<Ref<ChristmasEventView_AttendanceDay>> days;
  Ref<SceneObject> goTooltip;

  void OnActivate() override;
  void OnClick_Question() { goTooltip->SetActive(!goTooltip->IsActiveSelf()); }
};

// Two goods of the shop, on sale as long as the mini game runs.
class ChristmasEventView_Package : public ChristmasEventView {
  COMPONENT(ChristmasEventView_Package, ChristmasEventView)
 public:
  Ref<Text> txtRemainTime, txtMarryPrice, txtSnowmanPrice;
  Ref<Button> btnMarry, btnSnowman;
  int merryItemCode = 4201, snowmanItemCode = 4202;

  void Refresh();
  void OnClick_PurchaseLeft();
  void OnClick_PurchaseRight();

 protected:
  void OnEnabled() override;

 private:
  void OnRefresh(const ShopRefreshCommand&) { Refresh(); }
  Routine ShowRemainTime();
};

class ChristmasEventView_Frame : public ChristmasEventView {
  COMPONENT(ChristmasEventView_Frame, ChristmasEventView)
 public:
  void OnClickGoToFrameProfile();
};

class ChristmasEventView_HotTime : public ChristmasEventView {
  COMPONENT(ChristmasEventView_HotTime, ChristmasEventView)
 public:
  Ref<SceneObject> goNormal, goHotTime;

 protected:
  void OnEnabled() override;
};

}  // namespace client
