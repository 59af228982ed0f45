/*
 * Chooses the look of the shop button from the goods on offer and counts down to the end of the
 * limited offer that ends first. Refresh plays the animation for the state from GetState, which
 * also stores the end time and whether a free lottery waits. UpdateRemainTime runs each second and
 * calls Refresh when the time is up, so that the next offer can take over. Enabling the button or
 * a shop refresh command starts this anew.
 */
#include "lobby/bars/lobby_scene_shop_button.h"

#include "app/screen.h"
#include "app/texts/time.h"
#include "features/shop/shop_datas.h"
#include "protocol/Kavrin/ShopGroupCode.h"

namespace client {

FIELDS(LobbySceneShopButton, _animator, _txtLongTimer, _txtShortTimer)
METHODS(LobbySceneShopButton, UpdateRemainTime)

using Kavrin::ShopDisplay;
using Kavrin::ShopGroupCode;

namespace {

// Indexed by State, so the order must match the enum: ShortTime is 2 and plays
// LimiteShopButton_Limite_Shot.
constexpr std::string_view kAnimations[] = {
    "LimiteShopButton_normal",
    "LimiteShopButton_Coupon",
    "LimiteShopButton_Limite_Shot",
    "LimiteShopButton_Limite_Long",
    "LimiteShopButton_Limite_Shot_Coupon",
    "LimiteShopButton_Coupon"};  // a long countdown with a coupon has none of its own

bool IsShownAt(const ShopDisplay& goods, const DateTime& now) {
  return Utils::Time::ReadServerDate(goods.displayStartDate) <= now &&
         now <= Utils::Time::ReadServerDate(goods.displayEndDate);
}
// An offer bought up to its limit, say 3 of 3, no longer counts.
bool IsLimited(const ShopDisplay& goods, const DateTime& now) {
  return goods.displayGroup == static_cast<int>(ShopGroupCode::SHOPGROUP_SPECIAL) &&
         goods.purchaseCount < goods.purchaseLimit && IsShownAt(goods, now);
}
bool IsFreeLottery(const ShopDisplay& goods, const DateTime& now) {
  return goods.displayGroup == static_cast<int>(ShopGroupCode::SHOPGROUP_VANTRYLOTTO) &&
         goods.price == 0 && IsShownAt(goods, now);
}

}  // namespace

auto LobbySceneShopButton::GetState() -> State {
  DateTime now = Utils::Time::GetNowDateTimeFromServer();
  std::optional<DateTime> end;
  _hasFreeLottery = false;
  for (const Held<ShopDisplay>& goods : Managers::Data().Shop().GoodsList()) {
    _hasFreeLottery |= IsFreeLottery(*goods, now);
    if (!IsLimited(*goods, now)) continue;
    DateTime goodsEnd = Utils::Time::ReadServerDate(goods->displayEndDate);
    if (!end || goodsEnd < *end) end = goodsEnd;
  }
  // _endDateTime keeps its old value here; UpdateRemainTime doesn't read it in these two states.
  if (!end) return _hasFreeLottery ? State::Coupon : State::Normal;
  _endDateTime = *end;
  // An offer with 59 minutes left is a short one, with exactly an hour a long one.
  if ((*end - now).TotalHours() < 1)
    return _hasFreeLottery ? State::ShortTimeAndCoupon : State::ShortTime;
  return _hasFreeLottery ? State::LongTimeAndCoupon : State::LongTime;
}

void LobbySceneShopButton::SetAnimation(State state) {
  if (_animator) _animator->Play(kAnimations[static_cast<size_t>(state)]);
}

void LobbySceneShopButton::Refresh() {
  _state = GetState();
  SetAnimation(_state);
  // Both are emptied, or the timer of the previous state would stay beside the new one.
  for (const Ref<Text>& timer : {_txtLongTimer, _txtShortTimer}) WriteText(timer, "");
}

void LobbySceneShopButton::UpdateRemainTime() {
  // Relies on the enum's order: the two states without a countdown come before ShortTime.
  if (!object->IsActive() || _state < State::ShortTime) return;
  bool isLong = _state == State::LongTime || _state == State::LongTimeAndCoupon;
  double left = (_endDateTime - Utils::Time::GetNowDateTimeFromServer()).TotalSeconds();
  if (left <= 0) {
    Refresh();
    return;
  }
  using namespace Utils::Time;
  if (const Ref<Text>& text = isLong ? _txtLongTimer : _txtShortTimer)
    text->text = Format("{0} {1}",
                        GetRemainTimeInColon(static_cast<int64_t>(left),
                                             TIME_DAY | TIME_HOUR | TIME_MIN | TIME_SEC),
                        LocalizeWapper::GetString("SHOP_UI_REMAIN"));
}

void LobbySceneShopButton::OnStarted() { InvokeRepeating("UpdateRemainTime", 1, 1); }

void LobbySceneShopButton::OnEnabled() {
  Managers::Command().AddCommandListenerUntilDisabled(this, &LobbySceneShopButton::OnRefresh);
  ShowOffers();
}

void LobbySceneShopButton::ShowOffers() {
  Refresh();
  UpdateRemainTime();
}

}  // namespace client
