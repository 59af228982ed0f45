#pragma once

#include "app/base/held.h"
#include "engine/core/component.h"
#include "features/profile/tabs/profile_view.h"
#include "platform_sdk/web_view_types.h"
#include "protocol/Kavrin/Lobby/MyProfileRecord_Ans.h"

namespace engine {
class Button;
class Dropdown;
class Image;
class Sprite;
class Text;
}  // namespace engine

namespace client {

class UITabGroup;

// One game's record as both panels show it.
struct ShownGameRecord {
  struct Period {
    int wins = 0, loses = 0;
    std::optional<int> spins;  // in place of wins and losses
  };
  struct Figure {
    std::string title, value;
  };

  int gameCode = 0;  // as the platform's loss-limit page knows it
  bool isFyxcoin = false;
  Period today, total;
  int64_t todayMaxMoney = 0, todayMoney = 0;
  std::vector<Figure> figures;  // of all time: the highest prize first
};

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
  Ref<Sprite> _sprFyxcoin, _sprPokerchip;
  Ref<CountRecordView> _countRecordView;
  Ref<ProgressRecordView> _progressRecordView;
  std::vector<Ref<Image>> _imgCurrency;

 protected:
  void ShowPeriod(const ShownGameRecord::Period& period, bool isFyxcoin);
};

class TodayRecordView : public RecordPanel {
  COMPONENT(TodayRecordView, RecordPanel)
 public:
  Ref<Text> _txtHighestPrize, _txtProfit;
  Ref<Button> _btnLossLimit;
  int GameCode = 0;

  void SetData(const ShownGameRecord& record);
  void OnBtnLossLimitClicked();

 protected:
  void OnStarted() override;
};

class TotalRecordView : public RecordPanel {
  COMPONENT(TotalRecordView, RecordPanel)
 public:
  Ref<SceneObject> _goGradient;
  std::vector<Ref<Text>> _txtEtcTitle, _txtEtc;

  void SetData(const ShownGameRecord& record);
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

 protected:
  void OnCreated() override { HidePanels(); }
  void OnStarted() override;
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void HidePanels();
  ShownGameRecord GetRecord(OptionType game, bool isFirstTab) const;

  Held<const Kavrin::Lobby::MyProfileRecord_Ans> _ans;
};

}  // namespace client
