/*
 * Shows the player's game records for today and for all time. The answer fills the dropdown; the
 * chosen game either fills both panels at once or, when it has two records, names two tabs and
 * selects the first, whose change event then fills the panels. Each panel shows either a spin
 * count or wins and losses, animated by tweens that end when their view is disabled.
 */
#include "features/profile/tabs/record_profile_view.h"

#include "app/data/game_code.h"
#include "app/screen.h"
#include "app/ui/tabs.h"
#include "engine/ui/dropdown.h"
#include "features/security/popup_loss_limit.h"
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

// Shared by the count, the percentage and the bar, so the last two finish together.
constexpr double kCountUpSeconds = 0.75;
// The order must match RecordProfileView::OptionType, because the option's value is the index
// here: Slot is 0, Holdem is 7.
constexpr std::string_view kRecordGameKeys[] = {
    "PROFILE_UI_RECORD_DROPDOWN_SLOT",      "PROFILE_UI_RECORD_DROPDOWN_BACCARAT",
    "PROFILE_UI_RECORD_DROPDOWN_BLACKJACK", "PROFILE_UI_RECORD_DROPDOWN_TAISAI",
    "PROFILE_UI_RECORD_DROPDOWN_BADUKI",    "PROFILE_UI_RECORD_DROPDOWN_SPOKER",
    "PROFILE_UI_RECORD_DROPDOWN_NPOKER",    "PROFILE_UI_RECORD_DROPDOWN_HOLDEM"};

std::string TimesText(int count) {
  return LocalizeWapper::Format("PROFILE_UI_RECORD_COUNT_FORMAT", ToText(count, "N0"));
}

TotalRecordView::Figure JackpotFigure(int count) {
  return {"PROFILE_UI_RECORD_JACKPOT_COUNT", TimesText(count)};
}

TotalRecordView::Figure StreakFigure(int wins) {
  return {"PROFILE_UI_RECORD_WINNING_STREAK_COUNT",
          LocalizeWapper::Format("PROFILE_UI_RECORD_WINNING_STREAK_FORMAT", ToText(wins, "N0"))};
}

}  // namespace

void CountRecordView::SetCount(int count) {
  // The tweens are bound to this view, so an earlier count stops before it can write over the new
  // one.
  Tween::KillOf(this);
  _goGradient->SetActive(false);
  // Starting text: 0 for a count of 120, which the tween then raises to 120. A count of 0 or less
  // is shown as it is, without a tween.
  _txtCount->text = TimesText(std::min(count, 0));
  if (count >= 1)
    Tween::Value(this, 0, count, kCountUpSeconds, [this](int step) {
      _txtCount->text = TimesText(step);
    }).SetEase(Ease::Linear);
}

// The flag is true only while the text exists, because the tween's step writes to it.
void CountRecordView::OnDisabled() { Tween::KillOf(this, _txtCount != nullptr); }

void ProgressRecordView::SetData(int winCount, int lossCount) {
  // Added in 64 bits, since the sum of two large ints could overflow.
  int64_t games = int64_t{winCount} + lossCount;
  // Without games the ratio is 0, which avoids dividing by zero. 3 wins and 1 loss give 0.75.
  float ratio = games == 0 ? 0 : static_cast<float>(winCount) / static_cast<float>(games);
  _txtWinLoss->text =
      LocalizeWapper::Format("PROFILE_UI_RECORD_WIN_LOSE_FORMAT", winCount, lossCount);
  Tween::KillOf(this);
  Tween::Value(this, 0.f, ratio, kCountUpSeconds, [this](float step) {
    // The cast cuts off decimals: 2 wins and 1 loss end at 66%, not 67%.
    _txtPercent->text = Format("{0}%", static_cast<int>(step * 100));
  }).SetEase(Ease::Linear);
  // Empties the bar left from the previous record; with a ratio of 0 it stays empty.
  _imgProgressBar->fillAmount = 0;
  // SetTarget binds the fill to this view instead of the image, so KillOf(this) ends it along with
  // the percentage.
  if (ratio > 0)
    Tween::Fill(_imgProgressBar, ratio, kCountUpSeconds).SetEase(Ease::OutCubic).SetTarget(this);
  _goGradient->SetActive(ratio > 0);
}

void ProgressRecordView::OnDisabled() { Tween::KillOf(this, _txtPercent != nullptr); }

void RecordPanel::ShowSpins(int count) {
  // The other view goes off first, which ends its tweens through OnDisabled. The count view is
  // turned on before it gets its number, so its tween starts on an active view.
  _progressRecordView->object->SetActive(false);
  _countRecordView->object->SetActive(true);
  _countRecordView->SetCount(count);
}

void RecordPanel::ShowWins(int wins, int loses) {
  _countRecordView->object->SetActive(false);
  _progressRecordView->object->SetActive(true);
  _progressRecordView->SetData(wins, loses);
}

void RecordPanel::ShowCurrency(bool isFyxcoin) {
  for (const Ref<Image>& icon : _imgCurrency)
    icon->sprite = isFyxcoin ? _sprFyxcoin : _sprPokerchip;
}

void TodayRecordView::OnStarted() {
  _btnLossLimit->onClick.Add(this, &TodayRecordView::OnBtnLossLimitClicked);
}

// Opens the page for the game shown last, as Show stored it in GameCode.
void TodayRecordView::OnBtnLossLimitClicked() { PopupLossLimit::Open(GameCode); }

void TodayRecordView::Show(const auto& record, int gameCode, bool isFyxcoin) {
  GameCode = gameCode;
  // Chosen at compile time by the record's type: one with todaySpinCnt shows spins, and the branch
  // that reads fields it lacks isn't compiled.
  if constexpr (requires { record.todaySpinCnt; })
    ShowSpins(record.todaySpinCnt);
  else
    ShowWins(record.todayWins, record.todayLoses);
  ShowCurrency(isFyxcoin);
  // The loss limit is offered only with Fyxcoin. Callers that leave out isFyxcoin get the
  // Pokerchip icon and no button.
  _btnLossLimit->object->SetActive(isFyxcoin);
  _txtHighestPrize->text = Utils::Money::GetMoneyMarkString(record.todayMaxMoney);
  _txtProfit->text = Utils::Money::GetMoneyMarkString(record.todayMoney);
}

void TodayRecordView::SetSlotData(const SlotRecord& record) { Show(record, GAME_CODE_SLOT); }
void TodayRecordView::SetBaccaratData(const BaccaratRecord& record) {
  Show(record, GAME_CODE_BACCARAT);
}
void TodayRecordView::SetBlackjackData(const BlackjackRecord& record) {
  Show(record, GAME_CODE_BLACKJACK);
}
void TodayRecordView::SetTaisaiData(const TaisaiRecord& record) { Show(record, GAME_CODE_TAISAI); }
void TodayRecordView::SetBadukiData(const PokerRecord& record, bool isFyxcoin) {
  Show(record, GAME_CODE_BADUKI, isFyxcoin);
}
void TodayRecordView::SetSPokerData(const PokerRecord& record, bool isFyxcoin) {
  Show(record, GAME_CODE_POKER, isFyxcoin);
}
void TodayRecordView::SetNPokerData(const PokerRecord& record) {
  // No tabs for this game, so the currency is fixed to Fyxcoin.
  Show(record, GAME_CODE_NEWPOKER, true);
}
void TodayRecordView::SetHoldemData(const PokerRecord& record, bool isFyxcoin) {
  Show(record, kPlatformHoldemCode, isFyxcoin);
}

void TotalRecordView::Show(const auto& record, std::vector<Figure> figures, bool isFyxcoin) {
  // Same choice by type as for today's panel, here on spinCnt. The constant also turns the
  // gradient on only for wins and losses.
  constexpr bool kCountsSpins = requires { record.spinCnt; };
  if constexpr (kCountsSpins)
    ShowSpins(record.spinCnt);
  else
    ShowWins(record.wins, record.loses);
  _goGradient->SetActive(!kCountsSpins);
  ShowCurrency(isFyxcoin);

  // The highest prize takes the first row in every game, ahead of the game's own figures.
  figures.insert(figures.begin(), {"PROFILE_UI_RECORD_HIGHEST_PRIZE",
                                   Utils::Money::GetMoneyMarkString(record.maxGetMoney)});
  // Rows without a figure are hidden, so nothing remains from the previous game. With three rows,
  // slot fills two (prize, jackpot) and hides the third. Figures beyond the last row aren't shown.
  for (size_t row = 0; row < std::min(_txtEtcTitle.size(), _txtEtc.size()); ++row) {
    bool isShown = row < figures.size();
    _txtEtcTitle[row]->object->SetActive(isShown);
    _txtEtc[row]->object->SetActive(isShown);
    if (!isShown) continue;
    _txtEtcTitle[row]->text = LocalizeWapper::GetString(figures[row].titleKey);
    _txtEtc[row]->text = figures[row].value;
  }
}

void TotalRecordView::SetSlotData(const SlotRecord& record) {
  Show(record, {JackpotFigure(record.jackpotCount)});
}

void TotalRecordView::SetBaccaratData(const BaccaratRecord& record, bool isClassic) {
  std::vector figures{StreakFigure(record.continueWinCnt)};
  // Only the Super6 record has this third figure; classic shows prize and streak.
  if (!isClassic)
    figures.push_back({"PROFILE_UI_RECORD_SUPER6_COUNT", TimesText(record.super6Wins)});
  Show(record, std::move(figures));
}

void TotalRecordView::SetBlackjackData(const BlackjackRecord& record) {
  Show(record, {StreakFigure(record.continueWinCnt),
                {"PROFILE_UI_RECORD_BLACKJACK_COUNT", TimesText(record.blackJackCnt)}});
}

void TotalRecordView::SetTaisaiData(const TaisaiRecord& record) {
  Show(record, {StreakFigure(record.continueWinCnt), JackpotFigure(record.jackpotCount)});
}

// The poker games have a jackpot only at their FyxCoin tables.
void TotalRecordView::ShowPoker(const PokerRecord& record, bool isFyxcoin) {
  // Stays empty for Pokerchip, which leaves only the highest prize.
  std::vector<Figure> figures;
  if (isFyxcoin) figures.push_back(JackpotFigure(record.jackpotCount));
  Show(record, std::move(figures), isFyxcoin);
}

void RecordProfileView::HidePanels() { HideAll(_tabGroup, _todayRecordView, _totalRecordView); }

void RecordProfileView::OnStarted() {
  _tabGroup->AddTabChangeEventListener(
      std::bind_front(&RecordProfileView::OnTabValueChanged, this));
  _dropdown->onValueChanged.Add(this, &RecordProfileView::OnDropdonValueChanged);
}

void RecordProfileView::OnEnabled() {
  // Must come before Load, which takes its token from the source renewed here.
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
  // A negative value turns into a huge size_t, so the one comparison below rejects both ends and
  // gives an empty name.
  auto index = static_cast<size_t>(type);
  return index < std::size(kRecordGameKeys) ? LocalizeWapper::GetString(kRecordGameKeys[index])
                                            : "";
}

void RecordProfileView::Refresh() {
  _dropdown->ClearOptions();
  for (int game = 0; game < std::ssize(kRecordGameKeys); ++game)
    _dropdown->AddOptions({GetDropDownOptionName(OptionType(game))});
  // Set without an event and followed by a direct call, so the first game is shown exactly once,
  // even if option 0 was selected already. Each new answer thus returns to Slot.
  _dropdown->SetValueWithoutNotify(0);
  OnDropdonValueChanged(0);
}

void RecordProfileView::OnDropdonValueChanged(int value) {
  // A choice made before the first answer has nothing to show.
  if (!_ans) return;
  switch (OptionType(value)) {
    case OptionType::Slot: return RefreshSlot();
    case OptionType::Baccarat: return RefreshBaccarat();
    case OptionType::Blackjack: return RefreshBlackjack();
    case OptionType::Taisai: return RefreshTaisai();
    case OptionType::Baduki: return RefreshBaduki();
    case OptionType::SPoker: return RefreshSPoker();
    case OptionType::NPoker: return RefreshNPoker();
    case OptionType::Holdem: return RefreshHoldem();
  }
}

void RecordProfileView::OnTabValueChanged(int index, int) {
  // The tab event carries only the tab's index, so the game is read from the dropdown. Slot,
  // Blackjack and Taisai have no tabs and ignore it.
  switch (OptionType(_dropdown->Value())) {
    case OptionType::Baccarat: return RefreshBaccarat(index);
    case OptionType::Baduki: return RefreshBaduki(index);
    case OptionType::SPoker: return RefreshSPoker(index);
    case OptionType::Holdem: return RefreshHoldem(index);
    case OptionType::NPoker: return RefreshNPoker();
    default: return;
  }
}

// Called before the panels get their data, so that their views are active when the tweens start.
void RecordProfileView::ShowPanels(bool withTabs) {
  _tabGroup->object->SetActive(withTabs);
  _todayRecordView->object->SetActive(true);
  _totalRecordView->object->SetActive(true);
}

// Fills no panel itself: for Baduki, selecting tab 0 leads through OnTabValueChanged to
// RefreshBaduki(0). The dropdown must already hold the new game by then, or another game's record
// would be shown.
void RecordProfileView::ShowTabs(std::string_view firstKey, std::string_view secondKey) {
  ShowPanels(true);
  for (int index = 0; std::string_view key : {firstKey, secondKey})
    if (Ref<UITab> tab = _tabGroup->GetTab(index++))
      tab->SetTabName(LocalizeWapper::GetString(key));
  _tabGroup->SetTabIndex(0);  // calls OnTabValueChanged also if that tab is selected already
}

void RecordProfileView::ShowCurrencyTabs() {
  ShowTabs("PROFILE_UI_RECORD_TAB_FYXCOIN", "PROFILE_UI_RECORD_TAB_POKERCHIP");
}

void RecordProfileView::RefreshBaccarat() {
  // These tabs are two variants of the game, not two currencies.
  ShowTabs("PROFILE_UI_RECORD_TAB_CLASSIC", "PROFILE_UI_RECORD_TAB_SUPER6");
}

void RecordProfileView::RefreshSlot() {
  ShowPanels(false);
  _todayRecordView->SetSlotData(_ans->slotRecord);
  _totalRecordView->SetSlotData(_ans->slotRecord);
}

void RecordProfileView::RefreshBlackjack() {
  ShowPanels(false);
  _todayRecordView->SetBlackjackData(_ans->blackJackRecord);
  _totalRecordView->SetBlackjackData(_ans->blackJackRecord);
}

void RecordProfileView::RefreshTaisai() {
  ShowPanels(false);
  _todayRecordView->SetTaisaiData(_ans->taisaiRecord);
  _totalRecordView->SetTaisaiData(_ans->taisaiRecord);
}

void RecordProfileView::RefreshNPoker() {
  ShowPanels(false);
  _todayRecordView->SetNPokerData(_ans->newPokerRecord);
  _totalRecordView->SetNPokerData(_ans->newPokerRecord);
}

void RecordProfileView::RefreshBaccarat(int index) {
  // Tab 0 is classic; another index means Super6. The same test tells the total panel whether to
  // leave out the Super6 count.
  const auto& record = index == 0 ? _ans->baccaratClassicRecord : _ans->baccaratSuper6Record;
  _todayRecordView->SetBaccaratData(record);
  _totalRecordView->SetBaccaratData(record, index == 0);
}

void RecordProfileView::RefreshBaduki(int index) {
  const auto& record = index == 0 ? _ans->badukiFyxCoinRecord : _ans->badukiPokerChipRecord;
  // Tab 0 is Fyxcoin, so index == 0 picks the record and also decides the icons, the loss-limit
  // button and the jackpot row. SPoker and Holdem follow the same rule.
  _todayRecordView->SetBadukiData(record, index == 0);
  _totalRecordView->SetBadukiData(record, index == 0);
}

void RecordProfileView::RefreshSPoker(int index) {
  const auto& record = index == 0 ? _ans->pokerFyxCoinRecord : _ans->pokerPokerChipRecord;
  _todayRecordView->SetSPokerData(record, index == 0);
  _totalRecordView->SetSPokerData(record, index == 0);
}

void RecordProfileView::RefreshHoldem(int index) {
  const auto& record = index == 0 ? _ans->holdemFyxCoinRecord : _ans->holdemPokerChipRecord;
  _todayRecordView->SetHoldemData(record, index == 0);
  _totalRecordView->SetHoldemData(record, index == 0);
}

}  // namespace client
