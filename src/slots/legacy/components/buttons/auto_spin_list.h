#pragma once
#include "slots/legacy/components/buttons/button_state.h"
#include "slots/legacy/components/buttons/choices.h"
#include "slots/legacy/host/out_game.h"
#include "slots/legacy/hub/hub.h"

namespace client::legacy {

// The list of auto-spin counts, and the control that stops auto spin. An animator shows both, and
// its clips call ChangeText, OnStartAutoSpin and OnListOuttroEnd.
template <class Base, class TextType>
class AutoSpinList : public Base {
 public:
  Ref<TextType> autoSpinCountText, autoSpinMoveText;
  bool isListOn = false;
  bool isButtonOn = false;  // ButtonIntro has brought the stop control in
  bool isSelect = false;    // a count was picked since that last went out

  // --- the list
  void ListIntro() {
    if (std::exchange(isListOn, true)) return;
    isSelect = false;  // or the last pick would keep the bar off when this list is just closed
    SelectCount(0);
    QuitAutoSpinSetActive(true);
    FindInScene<SlotGameButtonStateCommon>()->OnHelpButton(false);
    ShowList(true);
  }
  void ListOuttro() { CloseAutoSpinList(); }
  void QuitAutoSpin() { CloseAutoSpinList(); }
  bool CloseAutoSpinList() {  // whether it was open
    if (!std::exchange(isListOn, false)) return false;
    QuitAutoSpinSetActive(false);
    ShowList(false);
    return true;
  }
  virtual void SelectedListBox(std::string_view value) {
    if (!isListOn) return;  // a second press while the list goes out
    OutGameInterface::Instance().MainUIActive(false);
    isSelect = true;
    TakePick(FindIndex(value));
    SelectCount(Value(value).As<int>());
    ListOuttro();
  }
  static int FindIndex(std::string_view value) {  // 0 for one that is not offered
    const auto found = std::ranges::find(autoSpinCounts, value);
    return found == autoSpinCounts.end() ? 0 : static_cast<int>(found - autoSpinCounts.begin());
  }
  void OnListOuttroEnd() {
    if (!isSelect) FindInScene<SlotGameButtonStateCommon>()->OnHelpButton(true);
  }
  virtual void SelectCount(int count) = 0;
  virtual void QuitAutoSpinSetActive(bool active) = 0;  // what closes the list

  // --- the stop control
  void ButtonIntro() {
    if (!Hub().button->IsAutoSpin()) return;  // the first spin could not be paid
    if (!std::exchange(isButtonOn, true)) ShowStopControl(true);
  }
  void ButtonOuttro() {
    if (!std::exchange(isButtonOn, false)) return;
    ShowStopControl(false);
    isSelect = false;
  }
  void UpdateAutoSpinCount() { ChangeCountText(AutoSpinCountText(Hub().button->AutoSpinCount)); }
  void ChangeText(int count) {
    ChangeMoveText(count < 0 ? "No\nLimit" : std::to_string(count));
    ChangeCountText(AutoSpinCountText(count));
  }
  void ChangeMoveText(std::string text) {
    if (autoSpinMoveText) autoSpinMoveText->SetText(std::move(text));
  }
  void ChangeCountText(std::string text) {
    if (autoSpinCountText) autoSpinCountText->SetText(std::move(text));
  }

 protected:
  virtual void ShowList(bool isShown) = 0;
  virtual void ShowStopControl(bool isShown) = 0;
  virtual void TakePick(int index) = 0;  // hides the count's button, and rests the spin control
};

}  // namespace client::legacy
