// The deal: cards fly from the shoe and are turned, or squeezed if somebody has bet the maximum.

#include "app/screen.h"
#include "app/sound/snd.h"
#include "tables/baccarat/root_views.h"

namespace client {

using namespace baccarat;
using Root = BaccarratGameSceneRoot;
using enum bct::TBACCARAT_ANIEND_STATE;

// The cards belong to the notice, which the step keeps alive.
struct Root::HandViews {
  // A reference, so copies of this struct still share one hand. When DealCard takes a cut card
  // out, the steps that turn the cards later see the hand without it.
  Cards& cards;
  const Refs<Animator>& flights;
  const Refs<BctCardOpen>& panels;
  Ref<Eft_bct_cardnumber> score;
  Ref<Eft_cardzoom> zoom;
  Ref<Eft_CardZoomThird> thirdZoom;
  Ref<Animator> pair, natural;
  SND pairVoice;
  std::string_view dimForFirstCards, dimForThirdCard;
};

// Player comes before Banker, and the loops over this array deal and turn the cards in that order.
// The notice can't be const, because the hands are changed through these views.
std::array<Root::HandViews, 2> Root::Hands(bct::BaccaratCardDeal_Ntf& deal) const {
  return {{{deal.player.cardInfos, Eft_bct_cardfly_Player, panel_CardP, Eft_bct_cardnumber_P,
            Eft_cardzoom_p, Eft_cardzoom_p3, Eft_bct_ppair, Eft_bct_natural_P,
            SND::SND_BCT_PlayerPair_EN, "Eft_bct_dimdplayer_firstcard", "Eft_bct_playerdimd"},
           {deal.banker.cardInfos, Eft_bct_cardfly_Banker, panel_CardB, Eft_bct_cardnumber_B,
            Eft_cardzoom_b, Eft_cardzoom_b3, Eft_bct_bpair, Eft_bct_natural_B,
            SND::SND_BCT_BankerPair_EN, "Eft_bct_dimdbanker_firstcard", "Eft_bct_bankerdimd"}}};
}

// --- rules --------------------------------------------------------------------------------------

namespace {

constexpr int kFaces = 52, kFacesOfSuit = 13;

int IndexOf(const bct::BaccaratCard& card) { return static_cast<int>(card.index); }
// Faces are the indices 0 to 51. Other values, the cut card's among them, are no card that can be
// scored.
bool IsFace(const bct::BaccaratCard& card) { return IndexOf(card) >= 0 && IndexOf(card) < kFaces; }
bool IsCutCard(const bct::BaccaratCard& card) {
  return card.index == Kavrin::TCARD_INDEX::TCARD_YELLOW_CARD;
}

// Two or three faces, and perhaps the cut card among them.
bool CanBeDealt(const Root::Cards& hand) {
  // Three faces and a cut card make four entries and pass. An entry that is neither makes the sum
  // fall short of the size, so the hand is refused. Passing also means that positions 0 and 1
  // exist, which DealCard relies on.
  auto faces = std::ranges::count_if(hand, IsFace), cuts = std::ranges::count_if(hand, IsCutCard);
  return faces >= 2 && faces <= 3 && cuts <= 1 && faces + cuts == std::ssize(hand);
}

// Compares the rank that came with each of the first two cards with the points that follow from
// its index. The cut card must be out of these places by then, which DealCard has seen to.
bool HasTrueRanks(const Root::Cards& hand) {
  return std::ranges::all_of(hand | std::views::take(2), [](const bct::BaccaratCard& card) {
    return card.rank == Root::ConvertScore(IndexOf(card));
  });
}

}  // namespace

// Just the first two cards count, and their score must be 8 or 9: 4 and 5 make 9, while 7 and 5
// make 12 and so 2. A third card doesn't change the answer.
bool Root::IsNatual(const Cards& cards) { return cards.size() >= 2 && GetPreScore(cards, 2) > 7; }

bool Root::IsPair(const Cards& cards) {
  auto faces = cards | std::views::filter(IsFace);  // a snapshot's hand may hold the cut card
  if (std::ranges::distance(faces) < 2) return false;
  // Cards pair by their place in the suit, not by points: 3 and 16 pair, as 16 % 13 is 3, while 8
  // and 9 don't, though both are worth 0.
  return IndexOf(faces.front()) % kFacesOfSuit == IndexOf(*++faces.begin()) % kFacesOfSuit;
}

int Root::GetPreScore(const Cards& cards, int count) {
  int sum = 0;
  // Adds the ranks as they came and keeps the last digit: 7 and 8 make 15, so 5. A count beyond
  // the end of the hand just takes the cards there are.
  for (const bct::BaccaratCard& card : cards | std::views::take(count)) sum += card.rank;
  return sum % 10;
}

int Root::ConvertScore(int cardIndex) {
  // Each suit runs from the two up to the ace, which is last and worth 1. Index 16 is place 3 and
  // gives 5; 25 is place 12 and gives 1. An index that is no face gives 0.
  constexpr int kPoints[kFacesOfSuit] = {2, 3, 4, 5, 6, 7, 8, 9, 0, 0, 0, 0, 1};
  return cardIndex >= 0 && cardIndex < kFaces ? kPoints[cardIndex % kFacesOfSuit] : 0;
}

void Root::SetScore(Ref<Eft_bct_cardnumber> view, const Cards& cards, int endIndex, bool forcEnd) {
  // endIndex is the last card that counts, hence the one more: 1 scores two cards, 2 scores three.
  view->SetScore(GetPreScore(cards, endIndex + 1), forcEnd);
}

// One receiver at the maximum is enough, whoever's seat it is, so a single player's bet turns the
// deal into a squeeze for the whole table.
bool Root::JoinedMaxBet() const {
  for (const Ref<Chips_Position>& spot : chips_Position)
    for (const Ref<MoneyReceiver>& receiver : spot->chipPosision)
      if (Data.IsMaxBet(receiver->totalMoney)) return true;
  return false;
}

// --- dealing ------------------------------------------------------------------------------------

bool Root::BaccaratCardDeal_Ntf(Msg<bct::BaccaratCardDeal_Ntf> m) {
  if (!IsInRoom()) return false;
  // Without a stake there is nothing to wait for: a betting time still in the queue is dropped and
  // a running one is closed. With a stake it runs on, and Proc_CardDeal waits for the rest of it.
  if (!IsMadeMyBet()) {
    _procScript->DeleteProc("Proc_BaccaratBettingTime_Ntf");
    if (IsTimerShown()) ForceCompleteBettingTime();
  }
  CardDealNtf = m;
  return true;
}

Routine Root::Proc_CardDeal(Msg<bct::BaccaratCardDeal_Ntf> m) {
  correctionBetTime = -1;
  // Checked before a card is touched, because the steps below index the hands by position.
  if (!CanBeDealt(m->player.cardInfos) || !CanBeDealt(m->banker.cardInfos)) co_return RefuseDeal();
  // Goes straight to the final picture, without the flights and without waiting for the timer.
  if (dealCard_ForcEnd) {
    Force_DealCardEnd(*m);
    co_return _procScript->DoneProc();
  }
  SetEnableBetBtn(false);
  if (IsMadeMyBet()) SetShown(bct_AutoPass, false);
  if (float left = eft_bct_timer->GetRemainAniTime(); eft_bct_timer->IsActive() && left > 0) {
    DebugLog::KELog(Format("Remain time : {0}", left));
    co_await Seconds(left);
  }
  Data.bctGameInfo.gameState =
      static_cast<int>(bct::TBACCARAT_GAME_STATE::TBACCARAT_GAME_STATE_CARDDEAL);
  SetSeatOpenAndCloseButtonEnabled();
  SetBetSign(true);

  const std::array<HandViews, 2> hands = Hands(*m);
  // One card for each hand in turn, so the order is Player, Banker, Player, Banker.
  for (int position = 0; position < 2; ++position)
    for (const HandViews& hand : hands) co_await DealCard(hand, position);

  SetShown(Eft_bct_dimd, true);
  Eft_bct_dimd->Play("Eft_bct_startdimd");
  // The turning runs in a queue of its own while this step stays the current one in the main
  // queue. The wait below holds back the third cards until the first four are open.
  if (JoinedMaxBet())
    _procScript_CardOpen->AddProc(STEP(Proc_CardOpenMax), m);
  else
    _procScript_CardOpen->AddProc(STEP(Proc_CardOpenNormal), m);
  co_await WaitForProcEmpty(_procScript_CardOpen);
  co_await WaitForEnd(Eft_bct_dimd);

  // A fourth entry is a cut card that came out last.
  for (int position = 2; position < 4; ++position)
    for (const HandViews& hand : hands)
      if (position < std::ssize(hand.cards)) co_await DealThirdCard(hand, position);

  co_await EndOfFrame();
  Eft_bct_dimd->Play("Eft_bct_enddimd");
  co_await EndOfFrame();
  co_await PlayOnce(Eft_bct_dimd);
  // The count has gone down card by card in DealCard; the game's record takes it over here, when
  // the deal is complete.
  Data.bctGameInfo.curCards = curCard;
  Data.bctGameInfo.maxCards = maxCard;
  Request_BaccaratAnimationEnd(TBACCARAT_ANIEND_STATE_CARDDEAL);
  _procScript->DoneProc();
}

// A cut card at that position comes out first, and is taken out of the hand.
Routine Root::DealCard(HandViews hand, int position) {
  // Expects the position to exist. Erasing moves the next card into the same place, so with a
  // face, a cut card and a face, position 1 shows the cut card and then deals the second face. If
  // the cut card was the last entry, no flight follows.
  if (auto card = hand.cards.begin() + position; IsCutCard(*card)) {
    hand.cards.erase(card);
    SetShown(Eft_bct_yellowfly, true);
    if (position < 2) Eft_bct_dealingchu->OffYCard();
    PlayFx("fx_card_deal");
    ShowToast1(LocalizeWapper::GetString("TEXT_BCTGSR_TOAST_CARDDEALLAST"));
    co_await WaitForEnd(Eft_bct_yellowfly);
    co_await Seconds(0.5);
    SetShown(Eft_bct_yellowfly, false);
    if (position == std::ssize(hand.cards)) co_return;
  }
  Ref<Animator> flight = ItemAt(hand.flights, position);
  SetShown(flight, true);
  PlayFx("fx_card_deal");
  co_await WaitForEnd(flight);
  // Counted once for each face. The cut card doesn't lower the number.
  SetCardCntInfo(--curCard, maxCard);
}

Routine Root::DealThirdCard(HandViews hand, int position) {
  co_await DealCard(hand, position);
  // With three faces and then a cut card, position 3 exists until DealCard erases it. The size is
  // then 3, and there is no card left to turn.
  if (position == std::ssize(hand.cards)) co_return;
  co_await Seconds(0.5);
  Eft_bct_dimd->Play(hand.dimForThirdCard);
  SetShown(ItemAt(hand.flights, position), false);
  PlayFx("fx_card_deal");
  // The squeeze has its own queue to wait for and then sets the score with the forced flag. The
  // plain way waits for the panel, and after that for the score's own animation.
  if (JoinedMaxBet()) {
    hand.thirdZoom->OpenCard(hand.cards);
    co_await WaitForProcEmpty(hand.thirdZoom->_procScript);
    SetScore(hand.score, hand.cards, position, true);
  } else {
    Ref<BctCardOpen> panel = ItemAt(hand.panels, position);
    panel->OpenCard(hand.cards, position);
    co_await WaitForEnd(panel->animator);
    SetScore(hand.score, hand.cards, position, false);
    co_await WaitForEnd(hand.score->animator);
  }
  co_await WaitForEnd(Eft_bct_dimd);
}

// Both queues go on without the deal, so that the step that leaves the room can run.
void Root::RefuseDeal() {
  // The popup is answered later, so the handler holds its own Ref and tests it before it asks to
  // leave.
  Managers::Popup().CreateErrorPopup(0, LocalizeWapper::GetString("TEXT_BCTGSR_CARDOPENMAX_ERROR"),
                                     [root = Ref<Root>(this)] {
                                       if (root) root->Request_LeaveRoom();
                                     });
  _procScript_CardOpen->DeleteAllProc();
  _procScript->StopCurrentProc();
}

void Root::Force_DealCardEnd(bct::BaccaratCardDeal_Ntf& deal) {
  for (const HandViews& hand : Hands(deal)) {
    // With the cut card gone, a card's index is also the index of its flight and panel. The loop
    // stops at the shortest of the three lists.
    std::erase_if(hand.cards, std::not_fn(IsFace));
    for (size_t i = 0; i < std::min({hand.cards.size(), hand.flights.size(), hand.panels.size()});
         ++i) {
      SetShown(hand.flights[i], true);
      hand.flights[i]->Play(hand.flights[i]->CurrentState().FullPath(), 0, 1);
      hand.panels[i]->ForceOpenCardEnd(IndexOf(hand.cards[i]));
    }
    if (IsNatual(hand.cards)) SetShown(hand.natural, true);
    // Scores the whole hand: three cards give an end index of 2.
    SetScore(hand.score, hand.cards, static_cast<int>(hand.cards.size()) - 1, true);
  }
  ShowToast2(LocalizeWapper::GetString("TEXT_BCTGSR_TOAST_CARDDEALEND"));
  SetBetSign(true);
  // The end is reported here as well, as after a deal that was shown in full.
  Request_BaccaratAnimationEnd(TBACCARAT_ANIEND_STATE_CARDDEAL);
}

// --- turning the first four cards ---------------------------------------------------------------

void Root::ShowPair(const HandViews& hand) {
  if (!IsPair(hand.cards)) return;
  SetShown(hand.pair, true);
  PlayFx("fx_pair");
  PlayVoice(hand.pairVoice);
}

Routine Root::Proc_CardOpenNormal(Msg<bct::BaccaratCardDeal_Ntf> m) {
  const std::array<HandViews, 2> hands = Hands(*m);
  for (int position = 0; position < 2; ++position)
    for (const HandViews& hand : hands) co_await OpenFirstCard(hand, position);
  co_await Seconds(0.5);
  _procScript_CardOpen->DoneProc();
}

Routine Root::OpenFirstCard(HandViews hand, int position) {
  // The first card's panel is needed too: at the second card, the hand waits until the first has
  // finished turning and then brings it to the front.
  Ref<BctCardOpen> panel = ItemAt(hand.panels, position), first = ItemAt(hand.panels, 0);
  SetShown(ItemAt(hand.flights, position), false);
  panel->OpenCard(hand.cards, position);
  if (position == 1) {
    co_await WaitForEnd(first->animator);
    co_await Seconds(0.1);
    first->MoveFront();
    Eft_bct_dimd->Play(hand.dimForFirstCards);
  }
  co_await WaitForEnd(panel->animator);
  co_await Seconds(0.1);
  panel->SetCardScale(1, 1, 1);
  // Pair, natural and score need both cards, so they wait for the second one to be open. Telling
  // them earlier would give the hand away.
  if (position == 1) {
    ShowPair(hand);
    if (IsNatual(hand.cards)) {
      SetShown(hand.natural, true);
      PlayFx("fx_natural");
    }
    SetScore(hand.score, hand.cards, 1, false);
  }
  co_await WaitForEnd(Eft_bct_dimd);
}

Routine Root::Proc_CardOpenMax(Msg<bct::BaccaratCardDeal_Ntf> m) {
  co_await WaitForEnd(Eft_bct_dimd);
  // Checked before either hand is shown in the zoom. The scores are added up from the ranks, so a
  // rank that doesn't fit its index stops the deal.
  if (!HasTrueRanks(m->player.cardInfos) || !HasTrueRanks(m->banker.cardInfos)) {
    co_await NextFrame();  // out of the deal's own call, which is about to be stopped
    co_return RefuseDeal();
  }
  const std::array<HandViews, 2> hands = Hands(*m);
  // Here the Player's hand is finished before the Banker's begins, unlike the plain way, which
  // goes back and forth between them.
  for (const HandViews& hand : hands) co_await Squeeze(hand);
  co_await Seconds(1);
  _procScript_CardOpen->DoneProc();
}

Routine Root::Squeeze(HandViews hand) {
  // The two cards on the table are hidden while the zoom shows them. The score and the pair wait
  // until its routine has ended, so the squeeze isn't spoiled.
  SetShown(hand.flights | std::views::take(2), false);
  Eft_bct_dimd->Play(hand.dimForFirstCards);
  hand.zoom->SetOpenCard(hand.cards);
  co_await While([zoom = hand.zoom] { return zoom->bCoroutineRunning; });
  SetScore(hand.score, hand.cards, 1, true);
  ShowPair(hand);
  co_await WaitForEnd(Eft_bct_dimd);
}

}  // namespace client
