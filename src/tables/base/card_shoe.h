#pragma once
// The shoe and the discard tray of Blackjack and Baccarat. Each is an animation, frozen at the time
// that tells how full it is.

namespace client {

class DealingShou : public Component {
  COMPONENT(DealingShou, Component)
 public:
  Ref<Animator> rootAni;
  Ref<SceneObject> Image_dealingycard2;  // the cut card on its way through the shoe
  Ref<SceneObject> Image_dealingycard;   // the cut card once it is reached
  Vec2 yCard_PosStart{29, 30}, yCard_PosEnd{-29, -30};
  int yCardIndex = 45;  // cards that are left when it is reached

  void SetShou(int remain, int total);
  void OffYCard();
};

class Endcarddec : public Component {
  COMPONENT(Endcarddec, Component)
 public:
  Ref<Animator> rootAni;
  int totalCardNum = 312;
  Ref<SceneObject> FirstClearPoint, CardClearPoint;  // where cleared cards fly
  int curCnt = 0;

  void SetCardStack(int cnt);
  void AddCard() { SetCardStack(curCnt + 1); }
};

}  // namespace client
