/*
 * Plays the close-up in which a hand's card is peeled, and times the score and the natural mark to
 * it. BeginSqueeze sets the faces and starts one clip, and routines then wait for set fractions of
 * that clip before they show what the card has decided. SetOpenCard signals its end through
 * bCoroutineRunning, whereas the two OpenCard methods put a step in the zoom's queue, which has to
 * be reported as done. Hiding the zoom deletes the steps still queued.
 */
#include "tables/baccarat/cards/card_zoom.h"

#include "app/base/proc_script.h"
#include "app/screen.h"
#include "app/ui/sprite_setter.h"
#include "tables/baccarat/baccarat_common.h"
#include "tables/baccarat/baccarrat_game_scene_root.h"
#include "tables/baccarat/cards/counters.h"

namespace client {

using Root = BaccarratGameSceneRoot;

FIELDS(BctCardZoom, Image_card2_2, Image_Downcard)
FIELDS(Eft_cardzoom, Image_card1, eft_bct_cardnumber, Eft_bct_natural)
FIELDS(Eft_CardZoomThird, Eft_bct_cardnumber)

namespace {
// The moments of the clips at which the card can be read.
constexpr double kFirstCardSeen = 0.13, kSecondCardSeen = 0.72, kThirdCardSeen = 0.75;
}  // namespace

void BctCardZoom::OnCreated() { _procScript = ProcScript::AddTo(*this); }

// A squeeze that is cut short must not block that of the next round.
void BctCardZoom::Hide() {
  if (_procScript && !_procScript->EmptyProc()) _procScript->DeleteAllProc();
  object->SetActive(false);
}

void BctCardZoom::BeginSqueeze(const Cards& cards, int position, std::string_view series) {
  object->SetActive(true);
  for (const auto& face : {Image_card2_2, Image_Downcard}) ShowFace(face, cards, position);
  // The state name is made of side, series and style: the banker's second card in style 2 plays
  // Eft_cardzoom_b002, the player's third in style 4 Eft_cardzoom_p304. Unlike on the panels,
  // style 1 keeps its digit.
  animator->Play(
      Format("Eft_cardzoom_{0}{1}{2}", IsBanker() ? "b" : "p", series, StyleOf(cards, position)), 0,
      0);
}

// --- the first two cards ------------------------------------------------------------------------

void Eft_cardzoom::SetOpenCard(const Cards& cards) {
  // An empty hand leaves the flag false, so that nobody waits for a squeeze that never starts.
  bCoroutineRunning = !cards.empty();
  if (cards.empty()) return;
  BeginSqueeze(cards, 1, "00");
  ShowFace(Image_card1, cards, 0);
  StartRoutine(FristCardOpen(cards));
}

// The cards are taken by value, since the routine outlives the call that started it.
Routine Eft_cardzoom::FristCardOpen(Cards cards) {
  co_await Reveal(std::move(cards));
  bCoroutineRunning = false;
}

void Eft_cardzoom::OpenCard(const Cards& cards) {
  bCoroutineRunning = true;
  BeginSqueeze(cards, 1, "00");
  eft_bct_cardnumber->SetNumber(Root::GetPreScore(cards, 2));
  _procScript->AddProc(STEP(CardOpen1), cards);
}

Routine Eft_cardzoom::CardOpen1(Cards cards) {
  ShowBack(Image_card1);
  // Both waits in this step measure the same clip: the first card shows its face at 0.13, the
  // second is readable at 0.72.
  co_await While([this] { return IsBefore(kFirstCardSeen); });
  ShowFace(Image_card1, cards, 0);
  co_await Reveal(std::move(cards));
  // The step has to report its end, or the queue would still count the squeeze as running.
  _procScript->DoneProc();
}

Routine Eft_cardzoom::Reveal(Cards cards) {
  co_await While([this] { return IsBefore(kSecondCardSeen); });
  // The mark and the new score wait for the second card to be readable, since either would give it
  // away.
  SetShown(Eft_bct_natural, Root::IsNatual(cards));
  Root::SetScore(eft_bct_cardnumber, cards, 1, false);
  co_await WaitForEnd(animator);
}

void Eft_cardzoom::Hide() {
  SetShown(Eft_bct_natural, false);
  Base::Hide();
}

void Eft_cardzoom::Describe(Description& out) {
  out.HideChildren();
  // The first card needs no time check: while its back is up, InWords gives [?] by itself.
  out.Add(InWords(Image_card1) + " " + InWords(Image_card2_2, IsBefore(kSecondCardSeen)));
  if (IsBefore(kSecondCardSeen)) out.Add("being squeezed");
  if (IsShown(Eft_bct_natural->object)) out.Add("Natural");
}

// --- the third card -----------------------------------------------------------------------------

void Eft_CardZoomThird::OpenCard(const Cards& cards) {
  BeginSqueeze(cards, 2, "30");
  // The number is set without sound or animation here. The animated score follows in CardOpen1, at
  // 0.75 of the clip.
  Eft_bct_cardnumber->SetNumber(Root::GetPreScore(cards, 3));
  _procScript->AddProc(STEP(CardOpen1), cards);
}

Routine Eft_CardZoomThird::CardOpen1(Cards cards) {
  co_await While([this] { return IsBefore(kThirdCardSeen); });
  Root::SetScore(Eft_bct_cardnumber, cards, 2, false);
  co_await WaitForEnd(animator);
  _procScript->DoneProc();
}

void Eft_CardZoomThird::Describe(Description& out) {
  out.HideChildren();
  out.Add(InWords(Image_card2_2, IsBefore(kThirdCardSeen)));
  if (IsBefore(kThirdCardSeen)) out.Add("being squeezed");
}

}  // namespace client
