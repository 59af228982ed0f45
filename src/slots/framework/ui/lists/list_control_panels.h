#pragma once
#include "slots/framework/types.h"

namespace slots {

class BaseListView;

// Buttons that move a list by pages or to its ends. What has nothing to move to is switched off.
class BaseListViewControlPanel : public Component {
  COMPONENT(BaseListViewControlPanel, Component)
 public:
  enum class ButtonBehaviour { Prev, Next, First, Last };
  enum class ButtonDisableType { None, Noninteractive, Hidden };  // None: it is always on
  struct ButtonInfo {
    RECORD(ButtonInfo)
    Ref<slots::Button> button;
    ButtonBehaviour behaviour = ButtonBehaviour::Prev;
    ButtonDisableType disableType = ButtonDisableType::None;
    bool overrideMoveDuration = false;
    float moveDuration = 0;
  };

  float defaultMoveDuration = 0.3f;
  bool autoPageCount = false;   // a page is what is shown, and
  int autoPageCountOffset = 0;  // so many more forwards, and fewer backwards
  int pageCount = 1;            // otherwise
  std::vector<BaseListViewControlPanel::ButtonInfo> buttonInfoList;

  virtual void Run(ButtonBehaviour behaviour, float duration) = 0;
  virtual void UpdateButtons() = 0;
  // Without a duration: the panel's own.
  void GoToNext(Given<float> duration = {}) {
    Run(ButtonBehaviour::Next, duration.value_or(defaultMoveDuration));
  }
  void GoToPrev(Given<float> duration = {}) {
    Run(ButtonBehaviour::Prev, duration.value_or(defaultMoveDuration));
  }
  void GoToFirst(Given<float> duration = {}) {
    Run(ButtonBehaviour::First, duration.value_or(defaultMoveDuration));
  }
  void GoToLast(Given<float> duration = {}) {
    Run(ButtonBehaviour::Last, duration.value_or(defaultMoveDuration));
  }
  static void SetActiveButton(Ref<slots::Button> button, ButtonDisableType disableType, bool isOn);

 protected:
  void OnCreated() override;
  virtual bool FindTarget() = 0;  // the one that is set, or else among the parents
  virtual void Initialize() = 0;

  struct Items {
    int count = 0, shown = 0, firstShown = 0;
  };
  // Moves the index; it may end at `last`.
  void StepTo(ButtonBehaviour behaviour, const Items& items, int last);
  void SetButtons(bool previous, bool next);

  int currentItemIndex_ = -1;  // none yet, or the player has moved the list since
};
ENUM_NAMES(BaseListViewControlPanel::ButtonBehaviour, Prev, Next, First, Last)
ENUM_NAMES(BaseListViewControlPanel::ButtonDisableType, None, Noninteractive, Hidden)

class ListViewControlPanel : public BaseListViewControlPanel {
  COMPONENT(ListViewControlPanel, BaseListViewControlPanel)
 public:
  static constexpr float ACTIVE_OFFSET = 3;  // that an end may be out of view and count as reached

  Ref<BaseListView> target;
  void Run(ButtonBehaviour behaviour, float duration) override;
  void UpdateButtons() override;

 protected:
  bool FindTarget() override;
  void Initialize() override;

 private:
  void OnListUpdate();
  bool IsBeyond(int item, bool atEnd) const;
};

class ScrollViewControlPanel : public BaseListViewControlPanel {
  COMPONENT(ScrollViewControlPanel, BaseListViewControlPanel)
 public:
  static constexpr float ACTIVE_OFFSET_RATE = 0.005f;

  Ref<ScrollRect> target;

  // Of the content's children, those whose pivot is inside the viewport.
  int GetActiveItemCount() const { return CountItems().shown; }
  int GetFirstActiveItemIndex() const { return CountItems().firstShown; }
  void Run(ButtonBehaviour behaviour, float duration) override;
  void UpdateButtons() override;

 protected:
  bool FindTarget() override;
  void Initialize() override;
  void OnFrame() override { UpdateButtons(); }

 private:
  void OnDragged();
  Items CountItems() const;
  void Move(int index, float duration);
};

}  // namespace slots
