#pragma once

namespace client {

// Where things go on a seven-card, joker or Badugi table. Lists of anchors are by seat position.
class GamePosition : public Component {
  COMPONENT(GamePosition, Component)
 public:
  using Anchors = std::vector<Ref<SceneObject>>;

  Anchors MoveCard_End_Seat, Winner_XY, Dealer_XY, Player_BetImage_XY;
  std::vector<Vec2> Spacing_Big, Spacing_Small;  // of the cards of a hand
  Anchors AllinStamp_XY, AllinIcon_XY, MaxICon_XY, SideBetIcon_XY;
  Anchors ThrowChip_XY, BetChipRect_XY;
  Vec3 WinMoneyPos;
  Vec3 WinMeScale{1, 1, 1}, WinEnemyScale;
  Ref<SceneObject> Made_XY, JokerCard_XY;
  Vec3 JokerCardScale{1, 1, 1};
  Anchors JokerCard_Base_XY;
  Vec3 EffMeScale{1, 1, 1}, EffEnemyScale{1, 1, 1};
};

}  // namespace client
