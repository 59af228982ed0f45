#pragma once
// The dice of past rounds: a strip on the table, and a popup with more of them and their
// statistics.
#include "engine/ui/describable.h"
#include "tables/taisai/dice/dice_graphs.h"

namespace client::taisai {

class DiceHistoryItem : public Component {
  COMPONENT(DiceHistoryItem, Component)
 public:
  Ref<Text> TxtDiceSum, TxtDiceNum;

  virtual void SetInfo(const DiceHistoryInfo& info);
};

class DiceHistoryPopupItem : public DiceHistoryItem {
  COMPONENT(DiceHistoryPopupItem, DiceHistoryItem)
 public:
  Ref<Text> TxtSmallBigTriple;

  void SetInfo(const DiceHistoryInfo& info) override;
};

class DiceHistory : public Component, public Describable {
  COMPONENT(DiceHistory, Component)
 public:
  std::vector<Ref<DiceHistoryItem>> DiceHistoryInfoArr;
  Throws DiceInfoList;
  int MaxCount = 10;

  void InitHistory(const std::vector<DiceHistoryInfo>& oldestFirst);
  void AddResult(const DiceHistoryInfo& info);
  void OnClickOpenHistoryPopup();
  void AutoOpenHistoryPopup();
  void Describe(Description& out) override;

 protected:
  void OnCreated() override;

 private:
  void Open(bool isAutoOpen);
};

class DiceHistoryPopup : public Component, public Describable {
  COMPONENT(DiceHistoryPopup, Component)
 public:
  Ref<SceneObject> PopupRoot;
  Ref<SceneObject> AniRoot;  // the sliding panel
  Ref<Text> TxtTotalRound;
  Ref<Image> ImgToggle5, ImgToggle10, ImgToggleDisable;  // the one of the choice is enabled
  std::vector<Ref<DiceHistoryPopupItem>> HistoryInfoArr;
  Ref<DiceGraphController> DiceGraphCtrl;
  Ref<STBGraphController> STBGraphCtrl;
  Ref<TrpleGraphController> TrpleGraphCtrl;
  int MaxCount = 25;
  bool IsAutoOpen = false;  // only then does it close by itself
  bool IsClose = false;
  float RemainShowTime = 0;

  void OpenPopup();
  void InitHistoryPopup(const Throws& throws, bool isAutoOpen);
  void OnClickCloseHistory();
  void ClosePopup();
  void OnClickToggle5() { Choose("5"); }
  void OnClickToggle10() { Choose("10"); }
  void OnClickToggleDisable() { Choose("X"); }
  // One step towards whole percentages that add up to 100. False if no rate can be rounded up.
  static bool CheckRateSum100(std::vector<float>& rates);
  void Describe(Description& out) override;

 protected:
  void OnFrame() override;

 private:
  void Choose(std::string_view choice);
  float ChosenSeconds() const;
  void Slide(float from, float to);

  RoutineHandle hiding_;
  std::string rowsInWords_;
};

}  // namespace client::taisai
