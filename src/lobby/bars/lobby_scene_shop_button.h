#pragma once
#include "engine/text/datetime.h"

namespace client {

struct ShopRefreshCommand;

// The way into the shop: counts down to the end of the next limited offer, and shows that a free
// lottery ticket waits.
class LobbySceneShopButton : public Component {
  COMPONENT(LobbySceneShopButton, Component)
 public:
  enum class State : int {
    Normal,
    Coupon,
    ShortTime,
    LongTime,
    ShortTimeAndCoupon,
    LongTimeAndCoupon
  };

  Ref<Animator> _animator;
  Ref<Text> _txtLongTimer, _txtShortTimer;

  State GetState();
  void SetAnimation(State state);
  void Refresh();
  void UpdateRemainTime();

 protected:
  void OnEnabled() override;
  void OnStarted() override;

 private:
  void OnRefresh(const ShopRefreshCommand&) { ShowOffers(); }
  void ShowOffers();

  State _state = State::Normal;
  bool _hasFreeLottery = false;
  DateTime _endDateTime = DateTime::Now();
};

}  // namespace client
