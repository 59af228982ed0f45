#pragma once
// What the player touches on cards.
#include "engine/ui/pointer.h"

namespace client {

class BadugiGameController;
class SelectCardController;

// Holds one of the player's Badugi cards; a touch selects it for the exchange.
class CardTouchController : public Component {
  COMPONENT(CardTouchController, Component)
 public:
  Ref<BadugiGameController> pController;
  int CardIndex = -1;  // its place in the hand
  int CardNum = -1;

  void OnButtonTouch();
  void RemoveButton();
};

// One card in the selection window.
class CardButtonController : public Component {
  COMPONENT(CardButtonController, Component)
 public:
  int Index = -1;  // its place in the hand
  int SetCardNum = -1;
  Ref<SelectCardController> pController;
  Ref<SceneObject> Image_Selected;  // marks the discard

  void OnButtonSelect();

 protected:
  void OnFrame() override;
};

// The cover on the player's last card. He drags it off to the right, or it slides off by itself.
class HiddenCardController : public Component,
                             public PotentialDragHandler,
                             public BeginDragHandler,
                             public DragHandler,
                             public EndDragHandler {
  COMPONENT(HiddenCardController, Component)
 public:
  float HiddenShowTime = 0.2f;
  Ref<Sprite> cardBackSprite;
  Ref<Image> Image_BackCard;
  bool CardOpend = false;
  int ActionCode = 1;  // the next step of the automatic opening: 1, 3, 4
  Vec3 StartPostion;
  bool canDrag = false;

  void InitializeHiddenCard(int cardDeck);
  void OpenHiddenCard();
  void PlayHiddenAction();  // called by name
  void HideCard();          // shows the whole hand and destroys the cover

  void OnInitializePotentialDrag(PointerEvent& touch) override { touch.useDragThreshold = false; }
  void OnBeginDrag(PointerEvent&) override { canDrag = true; }
  void OnDrag(PointerEvent& touch) override;
  void OnEndDrag(PointerEvent&) override;

 private:
  Routine MoveCard();
};

// Marks the cards of the Badugi draw board.
class BDCardSelectController : public Component {
  COMPONENT(BDCardSelectController, Component)
};

}  // namespace client
