#pragma once

namespace client {

// Marks a bet that the player's VIP grade does not allow yet.
class DVMinVipBetButton : public Component {
  COMPONENT(DVMinVipBetButton, Component)
 public:
  Ref<SpriteRenderer> SprVipGrade;  // one of the two
  Ref<Image> ImgVipGrade;

  void SetVipIcon(bool show, Ref<Sprite> sprite);
};

class DVMinVipBetButtonController : public Component {
  COMPONENT(DVMinVipBetButtonController, Component)
 public:
  std::vector<Ref<DVMinVipBetButton>> buttonBetLists;  // in the order of the bets
  std::vector<Ref<Sprite>> vipGradeSprList;            // from grade 1 on

  // With the lowest grade for each bet.
  void SetMinVipBetList(int myVipGrade, const std::vector<int>& minVipBetList);
};

}  // namespace client
