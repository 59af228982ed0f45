#pragma once
// The squeeze: a close-up in which a card is slowly peeled. It is a clip; no touch moves the cards.
#include "tables/baccarat/cards/card_open.h"

namespace client {

class Eft_bct_cardnumber;
class ProcScript;

class BctCardZoom : public BctCardView {
  COMPONENT(BctCardZoom, BctCardView)
 public:
  Ref<ProcScript> _procScript;
  Ref<SpriteSetter> Image_card2_2, Image_Downcard;  // the squeezed card, and under its peeled edge

  virtual void Hide();

 protected:
  void OnCreated() override;
  void BeginSqueeze(const Cards& cards, int position, std::string_view series);
};

// The zoom on the first two cards of a hand.
class Eft_cardzoom : public BctCardZoom {
  COMPONENT(Eft_cardzoom, BctCardZoom)
 public:
  Ref<SpriteSetter> Image_card1;
  Ref<Eft_bct_cardnumber> eft_bct_cardnumber;
  Ref<Animator> Eft_bct_natural;
  bool bCoroutineRunning = false;

  // The first card lies open. bCoroutineRunning tells when the squeeze is over.
  void SetOpenCard(const Cards& cards);
  // The first card is flipped too. The zoom's own queue tells when the squeeze is over.
  void OpenCard(const Cards& cards);
  void Hide() override;

  void Describe(Description& out) override;

 private:
  Routine Reveal(Cards cards);
  Routine FristCardOpen(Cards cards);
  Routine CardOpen1(Cards cards);
};

class Eft_CardZoomThird : public BctCardZoom {
  COMPONENT(Eft_CardZoomThird, BctCardZoom)
 public:
  Ref<client::Eft_bct_cardnumber> Eft_bct_cardnumber;

  void OpenCard(const Cards& cards);  // the zoom's own queue tells when the squeeze is over

  void Describe(Description& out) override;

 private:
  Routine CardOpen1(Cards cards);
};

}  // namespace client
