/*
 * Draws the lucky bonuses: collect buttons that wait for a time or a count, the gauge of the day's
 * betting multiple, and the breakdown of a prize. The bonus items and the gauge read
 * LuckyBonusDatas anew when they are refreshed. The count item also remembers the count it last
 * showed, so that it can animate from the old progress to the new. A refresh stops the running
 * routine or tween before it starts another, so that two never write to the same widget.
 */
#include "features/missions/lucky/lucky_bonus_widgets.h"

#include "app/screen.h"
#include "app/texts/time.h"
#include "app/ui/countdown.h"
#include "app/ui/sprite_setter.h"
#include "engine/animation/ease.h"
#include "lobby/flows/lobby_network_handler.h"
#include "protocol/Kavrin/LuckyBonusBettingMultipleInfo.h"

namespace client {

FIELDS(LuckyBonusItem, _type, _animator, _btnCollect, _txtBtnCollect, _txtMaxPrize)
METHODS(LuckyBonusItem, OnClickCollect)
FIELDS(LuckyBonusItemTime)
FIELDS(LuckyBonusItemCountGauge, _animator, _aniOffIdle, _aniOnIdle, _aniOn)
FIELDS(LuckyBonusItemCount, _gaugeItems, _animatorCollect, _txtCollectCondition)
FIELDS(LuckyBonusGameMultiple, _imgGauge, _header, _headerUp, _headerMax, _rectTransformHead,
       _spriteSetter, _numbers, _fullTime)
FIELDS(LuckyBonusGameReward, _txtTotalPrize, _txtBasePrize, _txtMultiple)

void PlayLuckyAnimation(const Ref<Animator>& animator, std::string_view state) {
  if (animator && !state.empty()) animator->Play(state, -1, 0);
}

// --- bonuses ------------------------------------------------------------------------------------

const LuckyBonusData* LuckyBonusItem::Bonus() const {
  // The value of _type is the bonus id. The result is null until the data hold that bonus, so
  // callers have to check.
  return Managers::Data().LuckyBonus().Get(static_cast<int>(_type));
}

void LuckyBonusItem::OnClickCollect() {
  LobbyNetworkHandler::Request_LuckyBonusCollect(static_cast<int>(_type));
}

// Multiplies the largest prize by the base prize and today's multiple: a largest prize of 18, a
// base of 100 and a multiple of 2 make 3600.
void LuckyBonusItem::SetMaxPrize(const LuckyBonusData& data) {
  int largest = 0;
  for (const auto& prize : data.TableInfo.luckyBonusRewardInfos)
    largest = std::max(largest, prize.rewardMoney);
  // Three 32-bit factors may not fit a whole number.
  double prize = static_cast<double>(largest) * data.TableInfo.basePrize *
                 Managers::Data().LuckyBonus().GetBettingMultiple();
  _txtMaxPrize->text = ToText(prize, "N0");
}

void LuckyBonusItem::SetBonusState(bool isActive) { _animator->SetBool("BonusActive", isActive); }

void LuckyBonusItemTime::UpdateUI() {
  const LuckyBonusData* bonus = Bonus();
  if (!bonus) return;
  SetMaxPrize(*bonus);
  // A countdown left running would write over the text set below.
  updating_.Stop();
  bool isDue = Utils::Time::GetNowTimeFromServer() >= bonus->UserInfo.nextCollectDate;
  _btnCollect->interactable = isDue;
  SetBonusState(isDue);
  int limit = bonus->TableInfo.dailyMaxCollectCount;
  if (!isDue)
    updating_ = StartRoutine(Wait(bonus->UserInfo.nextCollectDate));
  else if (limit < 1)
    _txtBtnCollect->text = LocalizeWapper::GetString("LUCKYBONUS_REWARD");
  else
    _txtBtnCollect->text = LocalizeWapper::Format("LUCKYBONUS_REWARD_DAILY_COUNT",
                                                  bonus->UserInfo.dailyCollectCount, limit);
}

Routine LuckyBonusItemTime::Wait(int64_t until) {
  co_await CountDown(until, [this](int64_t left) { _txtBtnCollect->text = ClockText(left); });
  // UpdateUI stops updating_, which is this very routine; letting go of it first keeps the routine
  // from stopping itself halfway.
  updating_ = {};
  UpdateUI();
}

const std::string& LuckyBonusItemCountGauge::GetAnimation(AniState state) const {
  return state == AniState::ON ? _aniOn : state == AniState::ON_IDLE ? _aniOnIdle : _aniOffIdle;
}

void LuckyBonusItemCountGauge::PlayAnimation(std::string_view state) {
  PlayLuckyAnimation(_animator, state);
}

// At -1 the player's count is taken as it is, with nothing to animate. Otherwise a higher count is
// held back for LightUp, so shown 3 and now 4 gives 3, while a lower one applies at once, so shown
// 5 and now 0 gives 0.
int LuckyBonusItemCount::GetShowCount(int userCount) const {
  return _showCollectCount == -1 ? userCount : std::min(userCount, _showCollectCount);
}

void LuckyBonusItemCount::SetEnableCollect(bool isEnable) {
  PlayLuckyAnimation(_animatorCollect, isEnable ? "popup_bonus_lobby_gauge_full_idle"
                                                : "popup_bonus_lobby_gauge_notyet");
  SetBonusState(isEnable);
}

void LuckyBonusItemCount::Init() {
  using enum LuckyBonusItemCountGauge::AniState;
  const LuckyBonusData* bonus = Bonus();
  if (!bonus) return;
  int target = bonus->TableInfo.activeValue;
  _txtCollectCondition->text = LocalizeWapper::Format("LUCKYBONUS_PANGPANG_CONDITION", target);
  _showCollectCount = GetShowCount(bonus->UserInfo.activeValue);
  SetEnableCollect(_showCollectCount >= target);
  if (_showCollectCount >= target) return;
  for (int i = 0; const auto& cell : _gaugeItems)
    cell->SetState(i++ < _showCollectCount ? ON_IDLE : OFF_IDLE);
}

void LuckyBonusItemCount::UpdateUI() {
  updating_.Stop();
  _txtBtnCollect->text = LocalizeWapper::GetString("LUCKYBONUS_REWARD");
  const LuckyBonusData* bonus = Bonus();
  if (!bonus) return;
  SetMaxPrize(*bonus);
  // Draws the progress as last shown, from which LightUp then plays the change. It also caps the
  // shown count at the player's, so a difference found below means that the count has grown.
  Init();
  int count = bonus->UserInfo.activeValue, target = bonus->TableInfo.activeValue;
  if (_showCollectCount < target && _showCollectCount != count)
    updating_ = StartRoutine(LightUp(count, target));
}

Routine LuckyBonusItemCount::LightUp(int count, int target) {
  co_await Seconds(0.3);
  DebugLog::KELog(Format("@@ IUpdateUIRoutine2 {0}", count));
  if (Ref<LuckyBonusItemCountGauge> cell = ItemAt(_gaugeItems, count - 1)) {
    cell->SetState(LuckyBonusItemCountGauge::AniState::ON);
    co_await Seconds(1.5);
  }
  // Reaching the target plays the filling animation: going from 4 to 5 of 5 does, while going from
  // 3 to 4 shows the unfinished gauge.
  if (_showCollectCount >= count || count < target) {
    SetEnableCollect(count >= target);
  } else {
    PlayLuckyAnimation(_animatorCollect, "popup_bonus_lobby_gauge_full");
    SetBonusState(true);
  }
  // Set last, so a routine stopped halfway leaves the old count, and the next UpdateUI plays the
  // step again.
  _showCollectCount = count;
}

void LuckyBonusItemCount::Describe(Description& out) {
  if (const LuckyBonusData* bonus = Bonus())
    out.Line(Format("{0} of {1} collected", _showCollectCount, bonus->TableInfo.activeValue));
}

// --- the multiple -------------------------------------------------------------------------------

void LuckyBonusGameMultiple::OnCreated() {
  _gaugeHeight = _imgGauge->object->Size().y;
  // Index 0 is the bottom of the gauge and _numbers[i] sits at index i + 1. The marks have to
  // ascend for the lookups below.
  _positions = {0};
  for (const Ref<SceneObject>& mark : _numbers) _positions.push_back(mark->LocalPosition().y);
  SetFillAmount(0);
  SetFilledHead(0);
}

void LuckyBonusGameMultiple::SetMultiple(int64_t bettingAmount, bool isPlay) {
  const LuckyBonusDatas& bonuses = Managers::Data().LuckyBonus();
  filling_.Kill();
  float height = 0;
  // The highest multiple has no next step to measure against, so it fills the whole gauge.
  if (bettingAmount != 0 && !bonuses.LuckyBonusBettingMultipleInfos.empty())
    height = bonuses.GetBettingMultiple() < bonuses.GetMaxBettingAmound().multiple
                 ? GetFilledHeight(bettingAmount)
                 : _gaugeHeight;
  if (isPlay && height > 0) return PlayFillAmount(height);
  SetFillAmount(height);
  SetFilledHead(height);
}

void LuckyBonusGameMultiple::SetFillAmount(float height) {
  _imgGauge->fillAmount = _gaugeHeight > 0 ? height / _gaugeHeight : 0;
}

void LuckyBonusGameMultiple::SetFilledHead(float height) {
  // Finds the highest mark reached: with marks at 50 and 100, a height of 60 gives mark 0 and puts
  // the head at 50, while a height of 40 hides the head.
  int mark = -1;
  for (size_t i = 1; i < _positions.size(); ++i)
    if (_positions[i] <= height) mark = static_cast<int>(i) - 1;
  _header->SetActive(mark >= 0);
  if (mark < 0) return;
  _headerUp->SetActive(height < _gaugeHeight);
  _headerMax->SetActive(height >= _gaugeHeight);
  _spriteSetter->Set(mark);
  _rectTransformHead->SetLocalPosition({0, _positions[static_cast<size_t>(mark) + 1]});
}

// Multiple m fills the band below its mark, as far as the bets have come towards the next one.
float LuckyBonusGameMultiple::GetFilledHeight(int64_t bettingAmount) const {
  const LuckyBonusDatas& bonuses = Managers::Data().LuckyBonus();
  const auto& steps = bonuses.LuckyBonusBettingMultipleInfos;
  int multiple = bonuses.GetBettingMultiple();
  // Multiples below 1 must not get past here: band is unsigned, and band - 1 would wrap.
  if (steps.empty() || multiple < std::max(steps.front().multiple, 1)) return 0;
  auto band = static_cast<size_t>(multiple);
  if (band >= _positions.size()) return _positions.back();
  auto stepOf = [&](int wanted) {
    return std::ranges::find(steps, wanted, &Kavrin::LuckyBonusBettingMultipleInfo::multiple);
  };
  auto from = stepOf(multiple), to = stepOf(std::min(steps.back().multiple, multiple + 1));
  // A gap in the multiples leaves no next step, and equal amounts would divide by zero; both cases
  // rest at the band's lower edge.
  if (from == steps.end() || to == steps.end() || from->bettingAmount == to->bettingAmount)
    return _positions[band - 1];
  auto start = static_cast<double>(from->bettingAmount);
  // Bets of 500028 between steps at 100000 and 1000000 are 400028 / 900000, about 0.44 of the way
  // up the band.
  double fraction = (static_cast<double>(bettingAmount) - start) /
                    (static_cast<double>(to->bettingAmount) - start);
  return Lerp(_positions[band - 1], _positions[band], static_cast<float>(fraction));
}

void LuckyBonusGameMultiple::PlayFillAmount(float height) {
  filling_.Kill();
  // The time shrinks with the height, so filling half the gauge takes half of _fullTime.
  filling_ = Tween::Value(this, 0.f, height, _fullTime * height / _gaugeHeight,
                          [this](float value) { SetFillAmount(value); });
  filling_.SetEase(Ease::InOutQuad).OnComplete(this, [this, height] {
    SetFillAmount(height);
    SetFilledHead(height);
  });
}

void LuckyBonusGameMultiple::Describe(Description& out) {
  out.HideChildren();
  out.Line(
      Format("Today's bets multiply by {0}", Managers::Data().LuckyBonus().GetBettingMultiple()));
}

// The multiple is not applied here, so total has to include it already.
void LuckyBonusGameReward::SetRewardInfo(int64_t baseCount, int64_t total, int multiple) {
  _txtTotalPrize->text = std::to_string(total);
  _txtBasePrize->text = std::to_string(baseCount);
  _txtMultiple->text = std::to_string(multiple);
}

}  // namespace client
