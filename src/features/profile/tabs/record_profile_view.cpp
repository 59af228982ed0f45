#include "features/profile/tabs/record_profile_view.h"

#include "app/base/extensions.h"
#include "app/data/game_code.h"
#include "app/texts/format.h"
#include "app/texts/localize.h"
#include "app/ui/tabs.h"
#include "engine/animation/tween.h"
#include "engine/content/assets.h"
#include "engine/text/format.h"
#include "engine/ui/button.h"
#include "engine/ui/dropdown.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "features/security/popup_loss_limit.h"
#include "platform_sdk/web_view_types.h"
#include "protocol/Kavrin/Lobby/MyProfileRecord_Req.h"
#include "protocol/Kavrin/Lobby/ProfilePokerGroupRecord.h"

namespace client {

using namespace Kavrin::Lobby;

FIELDS(CountRecordView, _txtCount, _goGradient)
FIELDS(ProgressRecordView, _txtWinLoss, _txtPercent, _imgProgressBar, _goGradient)
FIELDS(RecordPanel, _sprFyxcoin, _sprPokerchip, _countRecordView, _progressRecordView, _imgCurrency)
FIELDS(TodayRecordView, _txtHighestPrize, _txtProfit, _btnLossLimit)
FIELDS(TotalRecordView, _goGradient, _txtEtcTitle, _txtEtc)
FIELDS(RecordProfileView, _dropdown, _tabGroup, _todayRecordView, _totalRecordView)

namespace {

constexpr double kCountUpSeconds = 0.75;
constexpr std::string_view kRecordGameKeys[] = {
    "PROFILE_UI_RECORD_DROPDOWN_SLOT",      "PROFILE_UI_RECORD_DROPDOWN_BACCARAT",
    "PROFILE_UI_RECORD_DROPDOWN_BLACKJACK", "PROFILE_UI_RECORD_DROPDOWN_TAISAI",
    "PROFILE_UI_RECORD_DROPDOWN_BADUKI",    "PROFILE_UI_RECORD_DROPDOWN_SPOKER",
    "PROFILE_UI_RECORD_DROPDOWN_NPOKER",    "PROFILE_UI_RECORD_DROPDOWN_HOLDEM"};

std::string TimesText(int count) {
  return LocalizeWapper::Format("PROFILE_UI_RECORD_COUNT_FORMAT", ToText(count, "N0"));
}

ShownGameRecord::Figure CountFigure(std::string_view titleKey, int count) {
  return {LocalizeWapper::GetString(titleKey), TimesText(count)};
}

// Each kind of record has only some of the counters.
template <class Record>
ShownGameRecord ToShownRecord(const Record& record, int gameCode, bool isFyxcoin = false) {
  ShownGameRecord shown{.gameCode = gameCode,
                        .isFyxcoin = isFyxcoin,
                        .todayMaxMoney = record.todayMaxMoney,
                        .todayMoney = record.todayMoney};
  if constexpr (requires { record.spinCnt; }) {
    shown.today.spins = record.todaySpinCnt;
    shown.total.spins = record.spinCnt;
  } else {
    shown.today = {record.todayWins, record.todayLoses};
    shown.total = {record.wins, record.loses};
  }
  shown.figures.push_back({LocalizeWapper::GetString("PROFILE_UI_RECORD_HIGHEST_PRIZE"),
                           Utils::Money::GetMoneyMarkString(record.maxGetMoney)});
  if constexpr (requires { record.continueWinCnt; })
    shown.figures.push_back({LocalizeWapper::GetString("PROFILE_UI_RECORD_WINNING_STREAK_COUNT"),
                             LocalizeWapper::Format("PROFILE_UI_RECORD_WINNING_STREAK_FORMAT",
                                                    ToText(record.continueWinCnt, "N0"))});
  if constexpr (requires { record.blackJackCnt; })
    shown.figures.push_back(CountFigure("PROFILE_UI_RECORD_BLACKJACK_COUNT", record.blackJackCnt));
  if constexpr (requires { record.jackpotCount; }) {
    // The poker games have a jackpot only at their FyxCoin tables.
    if (isFyxcoin || !std::same_as<Record, ProfilePokerGroupRecord>)
      shown.figures.push_back(CountFigure("PROFILE_UI_RECORD_JACKPOT_COUNT", record.jackpotCount));
  }
  return shown;
}

}  // namespace

void CountRecordView::SetCount(int count) {
  Tween::KillOf(this);
  _goGradient->SetActive(false);
  _txtCount->text = TimesText(std::min(count, 0));
  if (count >= 1)
    Tween::Value(this, 0, count, kCountUpSeconds, [this](int step) {
      _txtCount->text = TimesText(step);
    }).SetEase(Ease::Linear);
}

void CountRecordView::OnDisabled() { Tween::KillOf(this, _txtCount != nullptr); }

void ProgressRecordView::SetData(int winCount, int lossCount) {
  int64_t games = int64_t{winCount} + lossCount;
  float ratio = games == 0 ? 0 : static_cast<float>(winCount) / static_cast<float>(games);
  _txtWinLoss->text =
      LocalizeWapper::Format("PROFILE_UI_RECORD_WIN_LOSE_FORMAT", winCount, lossCount);
  Tween::KillOf(this);
  Tween::Value(this, 0.f, ratio, kCountUpSeconds, [this](float step) {
    _txtPercent->text = Format("{0}%", static_cast<int>(step * 100));
  }).SetEase(Ease::Linear);
  _imgProgressBar->fillAmount = 0;
  if (ratio > 0)
    Tween::Fill(_imgProgressBar, ratio, kCountUpSeconds).SetEase(Ease::OutCubic).SetTarget(this);
  _goGradient->SetActive(ratio > 0);
}

void ProgressRecordView::OnDisabled() { Tween::KillOf(this, _txtPercent != nullptr); }

void RecordPanel::ShowPeriod(const ShownGameRecord::Period& period, bool isFyxcoin) {
  object->SetActive(true);
  _countRecordView->object->SetActive(period.spins.has_value());
  _progressRecordView->object->SetActive(!period.spins);
  if (period.spins)
    _countRecordView->SetCount(*period.spins);
  else
    _progressRecordView->SetData(period.wins, period.loses);
  for (const Ref<Image>& icon : _imgCurrency)
    icon->sprite = isFyxcoin ? _sprFyxcoin : _sprPokerchip;
}

void TodayRecordView::OnStarted() {
  _btnLossLimit->onClick.Add(this, &TodayRecordView::OnBtnLossLimitClicked);
}

void TodayRecordView::OnBtnLossLimitClicked() { PopupLossLimit::Open(GameCode); }

void TodayRecordView::SetData(const ShownGameRecord& record) {
  GameCode = record.gameCode;
  ShowPeriod(record.today, record.isFyxcoin);
  _btnLossLimit->object->SetActive(record.isFyxcoin);
  _txtHighestPrize->text = Utils::Money::GetMoneyMarkString(record.todayMaxMoney);
  _txtProfit->text = Utils::Money::GetMoneyMarkString(record.todayMoney);
}

void TotalRecordView::SetData(const ShownGameRecord& record) {
  ShowPeriod(record.total, record.isFyxcoin);
  _goGradient->SetActive(!record.total.spins);
  for (size_t row = 0; row < std::min(_txtEtcTitle.size(), _txtEtc.size()); ++row) {
    bool isShown = row < record.figures.size();
    _txtEtcTitle[row]->object->SetActive(isShown);
    _txtEtc[row]->object->SetActive(isShown);
    if (!isShown) continue;
    _txtEtcTitle[row]->text = record.figures[row].title;
    _txtEtc[row]->text = record.figures[row].value;
  }
}

void RecordProfileView::HidePanels() {
  LudraScriptExtension::SetActive(_tabGroup, false);
  LudraScriptExtension::SetActive(_todayRecordView, false);
  LudraScriptExtension::SetActive(_totalRecordView, false);
}

void RecordProfileView::OnStarted() {
  _tabGroup->AddTabChangeEventListener(
      std::bind_front(&RecordProfileView::OnTabValueChanged, this));
  _dropdown->onValueChanged.Add(this, &RecordProfileView::OnDropdonValueChanged);
}

void RecordProfileView::OnEnabled() {
  Base::OnEnabled();
  Forget(Load<MyProfileRecord_Req>("RecordProfileView", [this](auto answer) {
    _ans = answer;
    Refresh();
  }));
}

void RecordProfileView::OnDisabled() {
  Base::OnDisabled();
  HidePanels();
}

std::string RecordProfileView::GetDropDownOptionName(OptionType type) {
  auto index = static_cast<size_t>(type);
  return index < std::size(kRecordGameKeys) ? LocalizeWapper::GetString(kRecordGameKeys[index])
                                            : "";
}

void RecordProfileView::Refresh() {
  _dropdown->ClearOptions();
  for (int game = 0; game < std::ssize(kRecordGameKeys); ++game)
    _dropdown->AddOptions({GetDropDownOptionName(OptionType(game))});
  _dropdown->SetValueWithoutNotify(0);
  OnDropdonValueChanged(0);
}

void RecordProfileView::OnDropdonValueChanged(int value) {
  using enum OptionType;
  auto game = OptionType(value);
  if (!_ans || game < Slot || game > Holdem) return;
  bool hasTabs = game == Baccarat || game == Baduki || game == SPoker || game == Holdem;
  _tabGroup->object->SetActive(hasTabs);
  if (!hasTabs) return OnTabValueChanged(0, 0);
  if (Ref<UITab> tab = _tabGroup->GetTab(0))
    tab->SetTabName(LocalizeWapper::GetString(game == Baccarat ? "PROFILE_UI_RECORD_TAB_CLASSIC"
                                                               : "PROFILE_UI_RECORD_TAB_FYXCOIN"));
  if (Ref<UITab> tab = _tabGroup->GetTab(1))
    tab->SetTabName(LocalizeWapper::GetString(
        game == Baccarat ? "PROFILE_UI_RECORD_TAB_SUPER6" : "PROFILE_UI_RECORD_TAB_POKERCHIP"));
  _tabGroup->SetTabIndex(0);
}

void RecordProfileView::OnTabValueChanged(int index, int) {
  ShownGameRecord record = GetRecord(OptionType(_dropdown->Value()), index == 0);
  _todayRecordView->SetData(record);
  _totalRecordView->SetData(record);
}

ShownGameRecord RecordProfileView::GetRecord(OptionType game, bool isFirstTab) const {
  auto poker = [&](int gameCode, const auto& fyxCoin, const auto& chips) {
    return ToShownRecord(isFirstTab ? fyxCoin : chips, gameCode, isFirstTab);
  };
  switch (game) {
    case OptionType::Slot: return ToShownRecord(_ans->slotRecord, GAME_CODE_SLOT);
    case OptionType::Blackjack: return ToShownRecord(_ans->blackJackRecord, GAME_CODE_BLACKJACK);
    case OptionType::Taisai: return ToShownRecord(_ans->taisaiRecord, GAME_CODE_TAISAI);
    case OptionType::NPoker: return ToShownRecord(_ans->newPokerRecord, GAME_CODE_NEWPOKER, true);
    case OptionType::Baduki:
      return poker(GAME_CODE_BADUKI, _ans->badukiFyxCoinRecord, _ans->badukiPokerChipRecord);
    case OptionType::SPoker:
      return poker(GAME_CODE_POKER, _ans->pokerFyxCoinRecord, _ans->pokerPokerChipRecord);
    case OptionType::Holdem:
      return poker(kPlatformHoldemCode, _ans->holdemFyxCoinRecord, _ans->holdemPokerChipRecord);
    case OptionType::Baccarat: break;
  }
  if (isFirstTab) return ToShownRecord(_ans->baccaratClassicRecord, GAME_CODE_BACCARAT);
  ShownGameRecord record = ToShownRecord(_ans->baccaratSuper6Record, GAME_CODE_BACCARAT);
  record.figures.push_back(
      CountFigure("PROFILE_UI_RECORD_SUPER6_COUNT", _ans->baccaratSuper6Record.super6Wins));
  return record;
}

}  // namespace client
