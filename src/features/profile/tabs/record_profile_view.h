#pragma once

#include "app/base/held.h"
#include "features/profile/tabs/profile_view.h"
#include "protocol/Kavrin/Lobby/MyProfileRecord_Ans.h"

namespace client {

class UITabGroup;

// A number of games that counts up.
class CountRecordView : public Component {
  COMPONENT(CountRecordView, Component)
 public:
  Ref<Text> _txtCount;
  Ref<SceneObject> _goGradient;

  void SetCount(int count);

 protected:
  void OnDisabled() override;
};

// Wins and losses, with a bar for their ratio.
class ProgressRecordView : public Component {
  COMPONENT(ProgressRecordView, Component)
 public:
  Ref<Text> _txtWinLoss, _txtPercent;
  Ref<Image> _imgProgressBar;
  Ref<SceneObject> _goGradient;

  void SetData(int winCount, int lossCount);

 protected:
  void OnDisabled() override;
};

// What the panels of today and of all time have in common.
class RecordPanel : public Component {
  COMPONENT(RecordPanel, Component)
 public:
  using SlotRecord = Kavrin::Lobby::ProfileSlotRecord;
  using BaccaratRecord = Kavrin::Lobby::ProfileBaccaratRecord;
  using BlackjackRecord = Kavrin::Lobby::ProfileBlackJackRecord;
  using TaisaiRecord = Kavrin::Lobby::ProfileTaisaiRecord;
  using PokerRecord = Kavrin::Lobby::ProfilePokerGroupRecord;

  Ref<Sprite> _sprFyxcoin, _sprPokerchip;
  Ref<CountRecordView> _countRecordView;
  Ref<ProgressRecordView> _progressRecordView;
  std::vector<Ref<Image>> _imgCurrency;

 protected:
  // Each of these two hides the view of the other.
  void ShowSpins(int count);
  void ShowWins(int wins, int loses);
  void ShowCurrency(bool isFyxcoin);
};

// The day's games, highest prize and profit.
class TodayRecordView : public RecordPanel {
  COMPONENT(TodayRecordView, RecordPanel)
 public:
  Ref<Text> _txtHighestPrize, _txtProfit;
  Ref<Button> _btnLossLimit;
  int GameCode = 0;  // as the platform's loss-limit page knows it

  void SetSlotData(const SlotRecord& record);
  void SetBaccaratData(const BaccaratRecord& record);
  void SetBlackjackData(const BlackjackRecord& record);
  void SetTaisaiData(const TaisaiRecord& record);
  void SetBadukiData(const PokerRecord& record, bool isFyxcoin);
  void SetSPokerData(const PokerRecord& record, bool isFyxcoin);
  void SetNPokerData(const PokerRecord& record);
  void SetHoldemData(const PokerRecord& record, bool isFyxcoin);
  void OnBtnLossLimitClicked();

 protected:
  void OnStarted() override;

 private:
  void Show(const auto& record, int gameCode, bool isFyxcoin = false);
};

// All games ever played, the highest prize, and up to two figures of the game's own.
class TotalRecordView : public RecordPanel {
  COMPONENT(TotalRecordView, RecordPanel)
 public:
  struct Figure {
    std::string_view titleKey;
    std::string value;
  };

  Ref<SceneObject> _goGradient;
  std::vector<Ref<Text>> _txtEtcTitle, _txtEtc;

  void SetSlotData(const SlotRecord& record);
  void SetBaccaratData(const BaccaratRecord& record, bool isClassic);
  void SetBlackjackData(const BlackjackRecord& record);
  void SetTaisaiData(const TaisaiRecord& record);
  void SetBadukiData(const PokerRecord& record, bool isFyxcoin) { ShowPoker(record, isFyxcoin); }
  void SetSPokerData(const PokerRecord& record, bool isFyxcoin) { ShowPoker(record, isFyxcoin); }
  void SetNPokerData(const PokerRecord& record) { ShowPoker(record, true); }
  void SetHoldemData(const PokerRecord& record, bool isFyxcoin) { ShowPoker(record, isFyxcoin); }

 private:
  void ShowPoker(const PokerRecord& record, bool isFyxcoin);
  void Show(const auto& record, std::vector<Figure> figures, bool isFyxcoin = false);
};

// The records of the game chosen in a dropdown; tabs choose between the two that some games have.
class RecordProfileView : public AProfileView {
  COMPONENT(RecordProfileView, AProfileView)
 public:
  enum class OptionType : int { Slot, Baccarat, Blackjack, Taisai, Baduki, SPoker, NPoker, Holdem };

  Ref<Dropdown> _dropdown;
  Ref<UITabGroup> _tabGroup;
  Ref<TodayRecordView> _todayRecordView;
  Ref<TotalRecordView> _totalRecordView;

  void Refresh();
  static std::string GetDropDownOptionName(OptionType type);
  void OnDropdonValueChanged(int value);
  void OnTabValueChanged(int index, int preIndex);

  // A game was chosen. Those with two records begin on their first tab.
  void RefreshSlot();
  void RefreshBaccarat();
  void RefreshBlackjack();
  void RefreshTaisai();
  void RefreshBaduki() { ShowCurrencyTabs(); }
  void RefreshSPoker() { ShowCurrencyTabs(); }
  void RefreshNPoker();
  void RefreshHoldem() { ShowCurrencyTabs(); }
  // A tab was chosen.
  void RefreshBaccarat(int index);
  void RefreshBaduki(int index);
  void RefreshSPoker(int index);
  void RefreshHoldem(int index);

 protected:
  void OnCreated() override { HidePanels(); }
  void OnStarted() override;
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void HidePanels();
  void ShowPanels(bool withTabs);
  void ShowTabs(std::string_view firstKey, std::string_view secondKey);
  void ShowCurrencyTabs();

  Held<const Kavrin::Lobby::MyProfileRecord_Ans> _ans;
};

}  // namespace client
