// Seven-card poker: four cards, of which one is discarded and one shown; three more open cards and
// a hidden one, with a round of betting after each. The best open cards bet first.
//
// Joker poker bets from the fifth card on, and its last card is one for all: a joker, which becomes
// what helps each player most, or in a "bomb" room an ordinary card.
#include "app/data/game_code.h"
#include "practice/tables/poker/card_room.h"
#include "practice/tables/tables.h"
#include "protocol/Kavrin/DistCard_Ntf.h"
#include "protocol/Kavrin/SelectCard_Ntf.h"
#include "protocol/Kavrin/SelectCard_Req.h"
#include "protocol/Kavrin/SelectedCardAll_Ntf.h"
#include "protocol/Kavrin/StartSelectCard_Ntf.h"

namespace client::practice {

namespace {

// The order in hand.cards decides what is visible: after the selection places 0 and 1 are hidden,
// 2 is the card shown, 3 to 5 are dealt open and 6 is the last card. PlayRounds leads through the
// selection and up to four rounds of dealing, while Select takes the players' choices.
class SevenCardTable : public CardRoom {
 public:
  explicit SevenCardTable(const TableSetup& setup) : CardRoom(setup) {
    On(&SevenCardTable::Select);
  }

 private:
  static constexpr int kFirstCards = 4, kLastRound = 4, kJokerCard = 100;
  static constexpr int kBombKind = 2, kJokerKind = 3;
  static constexpr double kSelectionSeconds = 15;

  bool HasMiddleCard() const { return setup.room.gameCode == GAME_CODE_NEWPOKER; }
  // The kind depends on the room number: odd ones are joker rooms, even ones bomb rooms. HandKind
  // lets the situation override it for a single hand.
  int RoomKind() const {
    return !HasMiddleCard() ? 0 : setup.room.rid % 2 ? kJokerKind : kBombKind;
  }
  int HandKind() const { return Is("joker") ? kJokerKind : Is("bomb") ? kBombKind : RoomKind(); }

  HandValue Rank(std::span<const int> cards) const override { return RankSevenCard(cards); }
  int LowestJackpotHand() const override { return 13; }
  double ResultSeconds() const override { return HasMiddleCard() ? 7.6 : 5.6; }

  void DescribeRoom(Kavrin::RoomInfo& room) const override {
    room.formKindOriginal = RoomKind();
    room.formKind = HandKind();
  }

  void DrawCards(Hand& hand) override {
    // All eight cards are drawn at once, so a stacked hand comes out whole; round n later takes
    // toCome[n - 1].
    for (int i = 0; i < kFirstCards; ++i) hand.cards.push_back(luck.Draw());
    for (int i = 0; i < kLastRound; ++i) hand.toCome.push_back(luck.Draw());
  }

  void DescribeStart(const Hand*, Kavrin::StartInfo& start) const override {
    start.formKind = HandKind();
  }

  // The third to the sixth card, once the selection is over.
  std::vector<int> OpenCards(const Hand& hand) const {
    if (game_.nRound == 0) return {};
    // The seventh card is cut off, so it has no part in choosing who bets first.
    return {hand.cards.begin() + 2,
            hand.cards.begin() + std::min<ptrdiff_t>(std::ssize(hand.cards), 6)};
  }

  std::vector<int> CardsAsOthersSee(const Hand& hand) const override {
    std::vector seen(hand.cards.size(), kBackOfCard);
    const std::vector<int> open = OpenCards(hand);
    std::ranges::copy(open, seen.begin() + 2);
    // What the joker has really become would give the hidden cards away.
    if (seen.size() == 7 && HasMiddleCard())
      seen[6] = HandKind() == kJokerKind ? BestJoker(open) : hand.cards[6];
    return seen;
  }

  Routine PlayRounds() override {
    co_await Selection();
    for (int round = 1; round <= kLastRound && IsContested(); ++round) {
      DealRound(round);
      co_await DealShown(3);
      // Round 1 only brings a hand back to four cards, so in the game with a middle card the
      // betting starts with round 2.
      if (round > 1 || !HasMiddleCard()) co_await BettingRound();
    }
  }

  // --- the selection

  static bool IsChoosing(const Hand& hand) { return hand.cards.size() == kFirstCards; }

  Routine Selection() {
    Prompt([this](const Guest& guest) {
      if (const Hand* own = HandOf(guest); !own || IsChoosing(*own))
        Send(guest, Kavrin::StartSelectCard_Ntf());
    });
    // Set before the thinking time, so a quick player can choose while the computers still wait.
    isSelecting_ = true;
    co_await Phase(kThinkingSeconds);
    for (Hand& hand : hands_)
      if (hand.guest->IsComputer()) Choose(hand, LeastUseful(hand.cards));
    co_await Phase(kSelectionSeconds, [&] { return std::ranges::none_of(hands_, IsChoosing); });
    // Who has not chosen in time loses his first card and shows the second.
    for (Hand& hand : hands_)
      if (IsChoosing(hand)) Choose(hand, 0);
    isSelecting_ = false;
    prompt_ = nullptr;

    // From here OpenCards reveals the third card, where Choose has put the one to show.
    game_.nRound = 1;
    Kavrin::SelectedCardAll_Ntf notice;
    notice.bossSeatNum = game_.nBossSeatNum;
    for (const Hand& hand : hands_) {
      Kavrin::SelectedCard& choice = notice.selectedList.emplace_back();
      choice.seatNum = hand.seat;
      choice.selectedCard = hand.cards[2];
    }
    SendToAll(notice);
  }

  int LeastUseful(const std::vector<int>& cards) const {
    if (!Is("")) return 0;  // a hand that was asked for is as it was stacked
    std::pair<int64_t, int> best;
    // The three cards kept are ranked for each possible discard, and equal results favour the
    // later place. A-A-K-4 drops the four, because A-A-K beats both A-A-4 and A-K-4.
    for (int drop = 0; drop < kFirstCards; ++drop) {
      std::vector<int> kept = cards;
      kept.erase(kept.begin() + drop);
      best = std::max(best, {Rank(kept).strength, drop});
    }
    return best.second;
  }

  void Select(Guest& guest, const Kavrin::SelectCard_Req& request, Kavrin::SelectCard_Ans& answer) {
    auto isPlace = [](int index) { return index >= 0 && index < kFirstCards; };
    Hand* hand = HandOf(guest);
    // After round 1 a hand has four cards again, so only isSelecting_ keeps a late request from
    // discarding another one; IsChoosing stops a second choice during the selection.
    if (isSelecting_ && hand && IsChoosing(*hand) && isPlace(request.dropCard) &&
        isPlace(request.selCard) && request.dropCard != request.selCard)
      Choose(*hand, request.dropCard, request.selCard);
    else
      answer.errorCode = kInvalidState;
  }

  void Choose(Hand& hand, int drop) { Choose(hand, drop, drop == 0 ? 1 : 0); }

  void Choose(Hand& hand, int drop, int show) {
    std::vector<int> kept;
    // The hidden two keep their order and the shown card goes last: cards a, b, c, d with drop 1
    // and show 0 become c, d, a. Equal places would leave four cards, so callers must pass
    // different ones.
    for (int i = 0; i < kFirstCards; ++i)
      if (i != drop && i != show) kept.push_back(hand.cards[i]);
    kept.push_back(hand.cards[show]);
    hand.cards = kept;
    Kavrin::SelectCard_Ntf notice;
    notice.roomNum = setup.room.rid;
    notice.pid = hand.guest->Id();
    notice.seatNum = hand.seat;
    notice.dropCard = drop;
    notice.selCard = show;
    SendToAll(notice);
  }

  // --- the further cards

  void DealRound(int round) {
    game_.nRound = round;
    const std::vector<Hand*> live = LiveFromBoss();
    const bool isShared = round == kLastRound && HasMiddleCard();
    const bool isJoker = isShared && HandKind() == kJokerKind;
    // false sorts before true, so the last card of the first live human becomes everybody's, and a
    // computer's only if no human is left.
    const int bomb = std::ranges::min(live, {}, [](const Hand* hand) {
                       return hand->guest->IsComputer();
                     })->toCome.back();
    for (Hand* hand : live)
      hand->cards.push_back(isJoker    ? BestJoker(hand->cards)
                            : isShared ? bomb
                                       : hand->toCome[round - 1]);
    // Ranked after the new cards are out; on a tie the hand that comes earlier in live wins. live
    // itself still has the order of the old boss.
    game_.nBossSeatNum = std::ranges::max(live, {}, [this](const Hand* hand) {
                           return Rank(OpenCards(*hand)).strength;
                         })->seat;

    Kavrin::DistCard_Ntf notice;
    notice.round = round;
    notice.distUser = live.front()->seat;
    notice.boss = game_.nBossSeatNum;
    notice.isHidden = round == kLastRound && !isShared;
    notice.remainCard = CardsLeft();
    // Each guest gets his own version: his real last card and the name of his hand, but the
    // others' cards as CardsAsOthersSee gives them. Folded players and watchers get the default
    // value, with code -1.
    for (const GuestPtr& guest : Guests()) {
      const Hand* own = HandOf(*guest);
      const HandValue value = own && !own->hasFolded ? Rank(own->cards) : HandValue();
      notice.jokbo.key = value.nameKey;
      notice.nJokbo = value.code;
      notice.distUserList.clear();
      for (const Hand* hand : live) {
        const int seen = hand == own ? hand->cards.back() : CardsAsOthersSee(*hand).back();
        Kavrin::DistCardUser& entry = notice.distUserList.emplace_back();
        entry.seatNum = hand->seat;
        entry.card = isJoker ? kJokerCard : seen;
        entry.joker = isJoker ? seen : -1;
      }
      Send(*guest, notice);
    }
  }

  int CardsLeft() const {
    // After round 1 two hands have four cards and one discard each: 52 - 10 = 42.
    int left = 52;
    for (const Hand& hand : hands_) left -= static_cast<int>(hand.cards.size()) + 1;  // his discard
    return left;
  }

  bool isSelecting_ = false;
};

// A player's eight cards: the first is the one to discard.
std::vector<Situation> SevenCardSituations(std::vector<Situation> own = {}) {
  // The ace, king and queen of suit 3 (51, 50, 49) are kept, and 48 and 47 add the jack and the
  // ten in rounds 1 and 2.
  const std::vector royal{0, 51, 50, 49, 48, 47, 14, 28};
  own.push_back({"royal", royal});
  own.push_back({"straightflush", {0, 42, 43, 44, 45, 46, 14, 36}});
  own.push_back({"quads", {0, 12, 25, 38, 51, 3, 18, 33}});
  own.push_back({"fullhouse", {0, 12, 25, 38, 11, 24, 16, 31}});
  // Sixteen cards for two players: both make ten to ace in mixed suits and so have equal strength.
  own.push_back({"split", {0, 12, 24, 36, 48, 8, 14, 28, 13, 25, 37, 49, 9, 21, 27, 41}});
  return CardRoom::SituationsWith(std::move(own), royal);
}

}  // namespace

// The extra situations of the second game stack no cards; their names only switch HandKind.
TABLE_GAME(SevenCardTable, GAME_CODE_POKER, SevenCardSituations())
TABLE_GAME(SevenCardTable, GAME_CODE_NEWPOKER, SevenCardSituations({{"joker"}, {"bomb"}}))

}  // namespace client::practice
