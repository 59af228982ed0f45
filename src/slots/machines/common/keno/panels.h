#pragma once
// The side panel of a keno machine: the counts of marks and hits, and in turn the pay table or the
// hot and cold numbers.
#include "engine/ui/describable.h"
#include "slots/framework/foundation/string_utils.h"

namespace slots {

enum class KenoUIState { PayTable, HotCold, None };
ENUM_NAMES(KenoUIState, PayTable, HotCold, None)

// One of the two pages. Its button reports its own state, upon which it gives way to the other.
class KenoUIBase : public Component {
  COMPONENT(KenoUIBase, Component)
 public:
  using ChangeHandler = std::function<void(KenoUIState)>;

  Ref<Button> changeStateBtn;
  KenoUIState currentState = KenoUIState::None;

  virtual void Initialize(ChangeHandler onChangeState);
  virtual void SetState(KenoUIState state) { state == currentState ? Close() : Open(); }
  virtual void Open() { object->SetActive(true); }
  virtual void Close() { object->SetActive(false); }
};

class KenoPayTable : public KenoUIBase, public Describable {
  COMPONENT(KenoPayTable, KenoUIBase)
 public:
  // One row: what a number of hits pays.
  struct PayTable {
    RECORD(PayTable)
    Ref<SceneObject> jackpotObj;
    std::vector<Ref<SceneObject>> jackpotKind;  // by grade
    Ref<Text> jackpotNumber, jackpotValue;
    Ref<SceneObject> hitBar;
    int hitCount = 0;

    // A value below 1 is the negated grade of a jackpot.
    void Show(int hits, int64_t value, const KMBOption& option);
    void Hide() const { jackpotObj->SetActive(false); }
    void OnHitBarActive(bool on) const { hitBar->SetActive(on); }
    int GetHitCount() const { return hitCount; }
  };
  struct JackpotTitle {
    RECORD(JackpotTitle)
    std::vector<Ref<SceneObject>> jackpotKind;  // by grade
    Ref<Text> jackpotValue;
    float jackpotIncreaseDuration = 0;
    int activeIndex = -1;
    int kmbMaxLength = 13;

    void Setjackpot(int jp, int64_t coins, bool increase = false);
  };

  static constexpr int MARK_COUNT_MIN = 4;
  static constexpr size_t JACKPOT_INDEX = 0, PAYTABLE_INDEX = 1;  // of the rows
  static constexpr int JACKPOT_TITLE_GRAND = 10, JACKPOT_TITLE_MAJOR = 9, JACKPOT_TITLE_MINOR = 8;

  JackpotTitle jackpotTitle;
  std::vector<PayTable> payTables;
  int kmbMaxLength = 10;

  // By the number of marks, from all of them hit downwards: total bets, or a jackpot as in a row.
  std::map<int, std::vector<double>> payOutInfo{{10, {0, 200, 50, 25, 7, 2, 1}},
                                                {9, {-1, 100, 30, 10, 3, 1.5}},
                                                {8, {-2, 70, 15, 4, 2, 1}},
                                                {7, {150, 40, 13, 3, 1}},
                                                {6, {80, 20, 5, 2}},
                                                {5, {50, 10, 2, 1}},
                                                {4, {40, 7, 1}}};
  std::vector<int64_t> jackpots;
  int markCount = -1;
  int64_t totalBet = 0;

  void Initialize(ChangeHandler onChangeState) override;
  void SetTotalBet(int64_t bet) { totalBet = bet; }  // without drawing the table anew
  void OnUpdateMarkCount(int count);
  void OnUpdateTotalBet(int64_t bet);
  void OnUpdateJackpot(std::vector<int64_t> jackpotCoins, bool increase = false);
  virtual void ShowHitBar(int hitCount);  // leaves the other rows as they are
  void HideHitBar();
  void Describe(Description& out) override;

 private:
  void SetJackpotTitle(bool increase);
  void SetPayoutInfo();
  void SetKMB(KMBOption& option, int64_t win) const;
};

class KenoHotCold : public KenoUIBase, public Describable {
  COMPONENT(KenoHotCold, KenoUIBase)
 public:
  using Numbers = std::vector<std::string>;
  struct NumberSet {
    RECORD(NumberSet)
    Ref<Text> number;
    Ref<SceneObject> mark;  // shows for a super number
  };

  std::vector<NumberSet> hotNumbers, coldNumbers;

  void Initialize(ChangeHandler onChangeState) override;
  void UpdateInfo(const Numbers& hot, const Numbers& cold, const Numbers& supers);
  void UpdateMark(const Numbers& markList);
  void SetEmpty();
  void Describe(Description& out) override;
};

class KenoUIEvent : public Component {
  COMPONENT(KenoUIEvent, Component)
 public:
  using OnStateChange = Event<KenoUIState>;
  OnStateChange onStateChange;
};

class KenoSidePanel : public KenoUIEvent {
  COMPONENT(KenoSidePanel, KenoUIEvent)
 public:
  using Numbers = KenoHotCold::Numbers;

  Ref<Text> markCountText, hitCountText;
  Ref<KenoPayTable> payTableUI;
  Ref<KenoHotCold> hotColdUI;

  void OnChangeState(KenoUIState state) { onStateChange(state); }
  void SetMarkCount(int count);
  void SetHitCount(int count);
  void ShowHitBar(int count) { payTableUI->ShowHitBar(count); }
  void HideHitBar() { payTableUI->HideHitBar(); }
  void SetTotalBet(int64_t bet) { payTableUI->SetTotalBet(bet); }
  void OnChangeTotalBet(int64_t bet) { payTableUI->OnUpdateTotalBet(bet); }
  void OnChangeJackpotCoins(const std::vector<int64_t>& values, bool increase = false) {
    payTableUI->OnUpdateJackpot(values, increase);
  }
  void SetHotColdNumber(const Numbers& hot, const Numbers& cold, const Numbers& supers) {
    hotColdUI->UpdateInfo(hot, cold, supers);
  }
  void SetHotColdEmpty() { hotColdUI->SetEmpty(); }

 protected:
  void OnCreated() override;
  void OnStarted() override;
};

}  // namespace slots
