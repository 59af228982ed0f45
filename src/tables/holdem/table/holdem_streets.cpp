// The phases of a hand, from the blinds to the pay-out.
#include "app/screen.h"
#include "tables/holdem/holdem_common.h"
#include "tables/holdem/popups/holdem_menu.h"
#include "tables/holdem/table/holdem_bet_buttons.h"
#include "tables/holdem/table/holdem_pot_manager.h"
#include "tables/holdem/table/holdem_table_views.h"

namespace client {

using namespace holdem;

namespace {

// Indices from 0 into both kBoard and ComCardArr; the flop takes 0 to 2.
constexpr size_t kTurnCard = 3, kRiverCard = 4;

struct BoardPlace {
  char letter;  // in the names of its poses
  // Local x at which the card starts; it then slides to the zero point of its own place.
  float dealtFromX;
  std::string_view openPose;
};
constexpr BoardPlace kBoard[] = {{'A', 185, "Card_Flop_A"},
                                 {'B', 90, "Card_Flop_B"},
                                 {'C', 0, "Card_Flop_C"},
                                 {'D', -90, "Card_Turn"},
                                 {'E', -185, "Card_River"}};

// Index 3 with "1" gives "Card_D_1", and index 0 with "2_end" gives "Card_A_2_end".
std::string PoseOf(size_t index, std::string_view ending) {
  return std::string("Card_") + kBoard[index].letter + "_" + std::string(ending);
}

// Calls `act` with each of the card views that shows one of the codes, and its place from 1.
template <class Views, class F>
void ForCardsAmong(const Views& views, const std::vector<int>& codes, F act) {
  // The place advances for views that do not match too, so a second card is reported as 2 even if
  // the first is skipped. A negative CardIndex never matches, even if the list holds the same
  // negative number.
  for (int place = 1; const auto& card : views) {
    if (card->CardIndex >= 0 && std::ranges::count(codes, card->CardIndex) > 0) act(*card, place);
    ++place;
  }
}

}  // namespace

// --- the start ----------------------------------------------------------------------------------

Routine HoldemGameManager::CorGameStart(Msg<Holdem::HoldemGameStart_Ntf> m) {
  // The steps below use the table's scene, so a start message that arrives early waits here until
  // it is loaded.
  co_await Until([] { return TableRoot().IsLoadCompleteScene; });
  LastTurnPlayer = nullptr;
  for (const Ref<HoldemPlayer>& seat : GetRoomJoinPlayerList()) {
    seat->PlayerInfo->isJoinPlay = true;
    HideAll(seat->WaitingGameImage);
  }
  TableRoot().Menu->UpdateRoomMoveBtn();
  HideAll(AniWaitingGame);

  smallBlindSeat_ = bigBlindSeat_ = nullptr;
  ShowDealer(m->dealerInfo.playerId);
  co_await Seconds(0.4);
  StartBlind(*SmallBlind, m->smallBlindInfo.playerId);
  co_await Seconds(0.2);
  StartBlind(*BigBlind, m->bigBlineInfo.playerId);
  co_await Seconds(0.7);

  Holdem::PotInfo pot;
  // The opening pot is the sum of the bets shown at the seats. It is kept in a local until the
  // chips have been swept in.
  pot.potChips = ShowForcedBets(*m);
  for (const Holdem::PlayerInfo& info : m->playersinfo)
    if (Ref<HoldemPlayer> seat = FindPlayer(info.playerId)) seat->SetPlayerInfo(info);
  co_await Seconds(0.7);
  co_await CorSumAllBettingChip();
  // Filled right before the call because SetBettingPot empties the list. The pile therefore
  // appears only after the bets have moved to the middle.
  ListPotsInfo = {pot};
  PotMng->SetBettingPot(ListPotsInfo);
  Report(THOLDEM_ANIEND_STATE_START);
}

// If NoteBlind gives no seat, there is neither an icon nor a sound.
void HoldemGameManager::StartBlind(HoldemBlindIcon& icon, std::string_view playerId) {
  Ref<HoldemPlayer> seat = NoteBlind(icon, playerId);
  if (!seat) return;
  icon.PlayStartAni(*BlindPlace(seat->UISeatNum));
  PlaySound(icon.IsBigBlind ? SND_HD_Big_Blind : SND_HD_Small_Blind);
}

// Without five seats this only waits 0.2 s. The seat count is read again after the wait, so the
// second icon follows the table as it is then.
Routine HoldemGameManager::CorShowBlindIcon(int bigUiSeatNum, int smallUiSeatNum) {
  if (HasFiveSeats()) BigBlind->PlayStartAni(*BlindPlace(bigUiSeatNum));
  co_await Seconds(0.2);
  if (HasFiveSeats()) SmallBlind->PlayStartAni(*BlindPlace(smallUiSeatNum));
}

// The blinds are shown together with their players' antes.
int64_t HoldemGameManager::ShowForcedBets(const Holdem::HoldemGameStart_Ntf& m) {
  // Three antes of 100 with blinds of 500 and 1000 show 100, 600 and 1100 and return 1800. A blind
  // is added through its player's ante entry, and a player without a seat here adds nothing.
  int64_t total = 0;
  for (const Holdem::BettingInfo& ante : m.antiBlind) {
    Ref<HoldemPlayer> seat = FindPlayer(ante.playerId);
    if (!seat) continue;
    const Holdem::BettingInfo* blind = ante.playerId == m.smallBlindInfo.playerId
                                           ? &m.smallBlindInfo
                                       : ante.playerId == m.bigBlineInfo.playerId ? &m.bigBlineInfo
                                                                                  : nullptr;
    int64_t amount = ante.betChips + (blind ? blind->betChips : 0);
    // Of the forced bets only a blind can mark the seat as all-in; an ante alone is shown as a
    // call.
    bool isAllIn = blind && blind->isAllIn;
    seat->SetBettigChip(amount, isAllIn ? TBET_BUTTONTYPE_ALLIN : TBET_BUTTONTYPE_CALL);
    if (isAllIn) seat->ShowBettingCall(TBET_BUTTONTYPE_ALLIN);
    total += amount;
  }
  return total;
}

Routine HoldemGameManager::CorCardFreeFlop(Msg<Holdem::HandCardsInfo_Ntf> m) {
  OffBettingCalls();
  Seats dealtIn;
  for (const Holdem::HandCardsInfo& hand : m->handCardInfo.CardInfo)
    if (Ref<HoldemPlayer> seat = FindPlayerServerSeatNum(hand.seatNum)) {
      // The hand has to be set first, since the next line reads the codes from the two card views.
      seat->SetCardInfo(hand);
      seat->JokboCardList = {seat->Card1->CardIndex, seat->Card2->CardIndex};
      dealtIn.push_back(seat);
    } else {
      KELog("Not find player CardsInfo");
    }

  // The pause between cards shrinks as more hands are dealt: 0.12 s for two hands, 0.05 s for
  // nine.
  double speed = 0.14 - 0.01 * static_cast<double>(m->handCardInfo.CardInfo.size());
  // Each seat gets its first card before any gets its second, which lands 7 to the right of the
  // first.
  for (int pass = 0; pass < 2; ++pass)
    for (const Ref<HoldemPlayer>& seat : dealtIn) {
      seat->MoveCardFreeFlop(pass == 0, {pass == 0 ? 0.f : 7.f, 0});
      PlaySound(SND_HD_Dealing);
      co_await Seconds(speed);
    }
  co_await Seconds(0.8);

  if (MyPlayer->CardsInfo) MyPlayer->OpenStartCard();
  MyPlayer->SetJokboGauge(m->jokbo);
  BigBlind->PlayEndAni();
  SmallBlind->PlayEndAni();
  Report(THOLDEM_ANIEND_STATE_PREFLOP);
}

// --- the board ----------------------------------------------------------------------------------

void HoldemGameManager::OffBettingCalls() {
  for (const Ref<HoldemPlayer>& seat : PlayerList) seat->OffBettingCall();
}

// Slides the bets of all seats into the middle and then clears them. The wait equals the 0.5 s of
// the tweens, so no chip is taken away in mid-flight; with no bets it is only a short pause.
Routine HoldemGameManager::CorSumAllBettingChip() {
  bool hasBets = false;
  for (const Ref<HoldemPlayer>& seat : PlayerList)
    for (const Ref<HoldemChip>& chip : seat->ChipList) {
      Tween::Move(chip->object, TotalChipPot->Position(), 0.5).SetEase(Ease::InQuad);
      hasBets = true;
    }
  if (hasBets) PlaySound(SND_HD_Move_Chip);
  co_await Seconds(hasBets ? 0.5 : 0.2);
  for (const Ref<HoldemPlayer>& seat : PlayerList) seat->ClearChip();
}

// Shared opening of the flop, turn and river. Bets are swept in before SetBettingPot draws the new
// pots, so the pile grows when the chips have arrived. Reserved buttons are dropped first, as they
// belonged to the street that has ended.
Routine HoldemGameManager::OpenStreet() {
  BetBtnMng->ResetBetChipText();
  MyPlayer->ReservBetBtn = nullptr;
  BetBtnMng->Clear();
  co_await CorSumAllBettingChip();
  OffBettingCalls();
  PotMng->SetBettingPot(ListPotsInfo);
  co_await Seconds(0.6);
}

void HoldemGameManager::DealToBoard(size_t index, const std::vector<int>& cards,
                                    std::string_view pose) {
  HoldemCommunityCard& card = *ComCardArr.at(index);
  // With fewer cards than places the view keeps the code it had, but still slides in.
  if (index < cards.size()) card.SetCard(cards[index]);
  card.object->SetActive(true);
  // The start position has to be set before the tween, which moves the card from where it is to
  // the zero point of its parent.
  card.object->SetLocalPosition({kBoard[index].dealtFromX, 215});
  Tween::LocalMove(card.object, {}, 0.3);
  card.SetPose(PoseOf(index, pose));
}

// Moves the card under the end root, where it takes its open pose. ClearCard undoes this for the
// next hand.
void HoldemGameManager::LayOnBoard(size_t index) {
  ComCardArr.at(index)->object->SetParent(ComCardEndRoot);
  ComCardArr[index]->SetPose(kBoard[index].openPose);
}

// The cards are taken by value because the routine is suspended between deals, and a reference
// might not outlive the caller's argument.
Routine HoldemGameManager::DealFlop(std::vector<int> cards) {
  std::array<std::string, 3> poses;
  for (size_t i = 0; i < poses.size(); ++i) {
    // The random variant is kept for each card, as its closing pose must belong to the same one:
    // "Card_A_2" is followed by "Card_A_2_end".
    poses[i] = std::to_string(RandomInt(1, 4));
    DealToBoard(i, cards, poses[i]);
    co_await Seconds(i < 2 ? 0.2 : 0.3);
  }
  for (size_t i = 0; i < poses.size(); ++i) ComCardArr[i]->SetPose(PoseOf(i, poses[i] + "_end"));
  co_await Seconds(0.2);
  for (size_t i = 0; i < poses.size(); ++i) LayOnBoard(i);
  PlaySound(SND_HD_Card_Turn);
}

Routine HoldemGameManager::DealTurn(std::vector<int> cards) {
  DealToBoard(kTurnCard, cards, "1");
  co_await Seconds(0.3);
  LayOnBoard(kTurnCard);
  PlaySound(SND_HD_Card_Turn);
}

Routine HoldemGameManager::CorCardFlop(Msg<Holdem::CommunityCardsInfo_Ntf> m) {
  co_await OpenStreet();
  MyPlayer->ShowJokboGauge(false);
  co_await DealFlop(m->commCardInfo.card);
  co_await Seconds(0.6);
  // The player's hand is named only after the cards have been laid open, and the street is
  // reported last, when everything has been played. The turn and the river keep the same order.
  SetMyMadeJokbo(*m);
  co_await Seconds(0.2);
  Report(THOLDEM_ANIEND_STATE_FLOP);
}

Routine HoldemGameManager::CorCardTurn(Msg<Holdem::CommunityCardsInfo_Ntf> m) {
  co_await OpenStreet();
  co_await DealTurn(m->commCardInfo.card);
  co_await Seconds(0.6);
  SetMyMadeJokbo(*m);
  co_await Seconds(0.2);
  Report(THOLDEM_ANIEND_STATE_TURN);
}

Routine HoldemGameManager::CorCardRiver(Msg<Holdem::CommunityCardsInfo_Ntf> m) {
  co_await OpenStreet();
  DealToBoard(kRiverCard, m->commCardInfo.card, "1");
  co_await Seconds(0.3);
  LayOnBoard(kRiverCard);
  // The river's sound comes 1.9 s after its open pose starts, whereas the turn's comes at once.
  co_await Seconds(1.9);
  RiverOpenSound();
  co_await Seconds(0.1);
  SetMyMadeJokbo(*m);
  co_await Seconds(0.2);
  Report(THOLDEM_ANIEND_STATE_RIVER);
}

// A method of its own because CorAllOpenCommunityCardCard also schedules it by its name in a
// string; renaming it means changing that string too.
void HoldemGameManager::RiverOpenSound() { PlaySound(SND_HD_Card_Turn); }

// Deals all the board cards that are still to come in one go, with the hands already open. The
// message is stored because CorGameResult later takes it as the sign of such a run-out and names
// the hands from it.
Routine HoldemGameManager::CorAllOpenCommunityCardCard(Msg<Holdem::CommunityCardsInfo_Ntf> m) {
  AllOpenCommunityCardsInfo_Ntf = m;
  MyPlayer->ReservBetBtn = nullptr;
  BetBtnMng->Clear();
  co_await CorSumAllBettingChip();
  PotMng->SetBettingPot(ListPotsInfo);
  co_await Seconds(1);

  if (HoldemGameShowDown_Ntf)
    for (const Holdem::HandCardsInfo& hand : HoldemGameShowDown_Ntf->handsCards.CardInfo)
      if (Ref<HoldemPlayer> seat = FindPlayer(hand.playerId)) {
        seat->ShowMyCard(hand, seat->IsMine());
        if (!seat->IsMine()) HideAll(seat->AniCardJokbo);  // its name would give the board away
      }
  co_await Seconds(1);

  // The table moves to the result state at once, while the old state decides which streets are
  // left. From before the flop all three are dealt; from a turn state only the river is.
  THOLDEM_GAME_STATE gameState = std::exchange(TableRoot().CurGameState, THOLDEM_GAME_STATE_RESULT);
  const std::vector<int>& cards = m->commCardInfo.card;
  if (gameState < THOLDEM_GAME_STATE_FLOP) {
    co_await DealFlop(cards);
    co_await Seconds(1);
  }
  if (gameState < THOLDEM_GAME_STATE_TURN) {
    co_await DealTurn(cards);
    co_await Seconds(1);
  }
  if (gameState < THOLDEM_GAME_STATE_RIVER) DealToBoard(kRiverCard, cards, "1");
  // Lets the river finish its 0.3 s slide before it is laid open.
  co_await Seconds(0.3);
  if (IsWithin(gameState, THOLDEM_GAME_STATE_PREFLOP, THOLDEM_GAME_STATE_TURN_BET_WAIT))
    LayOnBoard(kRiverCard);
  // Invoke does not hold up the routine, which ends 0.9 s later, before the sound is heard.
  Invoke("RiverOpenSound", 1.9);
  co_await Seconds(0.9);
  IsOpenRiverCard = true;
}

void HoldemGameManager::SetMyMadeJokbo(const Holdem::CommunityCardsInfo_Ntf& m) {
  // The flag is set even if the player is not in the hand, because SetWinMadeFx uses it for
  // everyone's cards.
  if (IsWithin(TableRoot().CurGameState, THOLDEM_GAME_STATE_RIVER,
               THOLDEM_GAME_STATE_RIVER_BET_WAIT))
    IsOpenRiverCard = true;
  if (!MyPlayer->IsJoinPlay()) return;
  MyPlayer->SetJokboText(m.jokbo);
  // If the hand still has its previous name, the marks on the cards stay as they are.
  if (MyPlayer->PrevJokboText == MyPlayer->TxtJokbo->text) return;

  for (const auto& card : MyPlayer->Cards()) card->OffMadeFx();
  for (const auto& card : ComCardArr) card->OffMadeFx();
  // Checked after the marks are switched off, so a player who has folded loses the old ones and
  // gets no new ones.
  if (MyPlayer->IsFold()) return;
  ForCardsAmong(MyPlayer->Cards(), m.jokboHandList, [&](HoldemCard& card, int place) {
    card.OnMadeFx(HDCardOwnerType::MyPlayer, place, m.jokbo, false, false);
  });
  ForCardsAmong(ComCardArr, m.jokboCommList, [&](HoldemCard& card, int place) {
    card.OnMadeFx(HDCardOwnerType::Community, place, m.jokbo, false, false);
  });
}

// --- the result ---------------------------------------------------------------------------------

Routine HoldemGameManager::CorGameResult(Msg<Holdem::HoldemGameResult_Ntf> m) {
  BetBtnMng->Clear();
  co_await CorSumAllBettingChip();
  OffBettingCalls();
  PotMng->SetBettingPot(ListPotsInfo);
  // Has to come before CorShowWinResult, which reads the sums noted at the seats to show the
  // winners.
  NoteWinnings(*m);
  co_await Seconds(0.6);

  // With at most one hand in the message there is nothing to compare, so the player is offered a
  // button to show the cards instead.
  if (m->handsCards.CardInfo.size() <= 1) {
    MyPlayer->ActiveShowMyCardBtn(true);
  } else {
    for (const Holdem::HandCardsInfo& hand : m->handsCards.CardInfo)
      if (Ref<HoldemPlayer> seat = FindPlayer(hand.playerId); !seat)
        KELog("m.handsCards.CardInfo null pid : " + hand.playerId);
      else if (!seat->IsMine())
        seat->ShowMyCard(hand, false);
    co_await Seconds(0.5);
  }
  if (AllOpenCommunityCardsInfo_Ntf) NameRunOutHands();
  co_await ShowWinningHand(m);

  SetWinMadeFx(*m);
  for (const Ref<HoldemPlayer>& seat : PlayerList) seat->ReserveLeaveRoom(seat->IsReserveLeave);
  ShowChanceMarkers(*m);
  co_await Seconds(0.5);
  co_await PotMng->CorShowWinResult(m);

  for (const Holdem::ResultUserChipInfo& user : m->resultUserChips)
    if (user.enableAllinAngel && MyPlayer->Holds(user.playerId)) MyPlayer->ShowAliinAngel(user);
  co_await Seconds(1);
  // Comes last because it wipes the winnings, the pots and the stored messages that the steps
  // above read.
  Clear();
}

void HoldemGameManager::NoteWinnings(const Holdem::HoldemGameResult_Ntf& m) {
  for (const Holdem::PotResultChipInfo& pot : m.resultPots) {
    Ref<HoldemPlayer> winner = FindWinner(pot);
    if (!winner) continue;
    if (pot.potIndex != kMainPotIndex) {
      // Side pots add up while the main pot is simply set: side wins of 300 and 200 give 500. The
      // sum therefore has to be zero when the result arrives.
      winner->SideWinChip += pot.winnerChip;
      continue;
    }
    winner->MainWinChip = pot.winnerChip;
    if (!winner->CardsInfo)
      KELog("winPlayer CardsInfo null Pid :" + pot.winnerPlayerId);
    else if (!winner->IsMine() || winner->CardsInfo->jokbo < pot.jokbo)
      winner->CardsInfo->jokbo = pot.jokbo;
  }
}

// Brings back the hand names that were hidden during the run-out, now that the board is complete.
void HoldemGameManager::NameRunOutHands() {
  SetMyMadeJokbo(*AllOpenCommunityCardsInfo_Ntf);
  if (!HoldemGameShowDown_Ntf) return;
  for (const Holdem::HandCardsInfo& hand : HoldemGameShowDown_Ntf->handsCards.CardInfo)
    if (Ref<HoldemPlayer> seat = FindPlayer(hand.playerId); !seat)
      KELog("HoldemGameShowDown_Ntf.handsCards.CardInfo null pid : " + hand.playerId);
    else if (!seat->IsMine())
      ShowPlaying(seat->AniCardJokbo, "HD_WinCardName");
}

Routine HoldemGameManager::ShowWinningHand(Msg<Holdem::HoldemGameResult_Ntf> m) {
  // Indexed by the rank itself, so the order must follow the rank values, from the high card at 0.
  // With no pots the rank is -1 and no voice is played.
  static constexpr SND kVoices[] = {SND_HD_Voice_HighCard,      SND_HD_Voice_OnePair,
                                    SND_HD_Voice_TwoPair,       SND_HD_Voice_ThreeKind,
                                    SND_HD_Voice_Straight,      SND_HD_Voice_Flush,
                                    SND_HD_Voice_FullHouse,     SND_HD_Voice_FourKind,
                                    SND_HD_Voice_StraightFlush, SND_HD_Voice_RoyalFlush};
  int rank = m->resultPots.empty() ? -1 : static_cast<int>(m->resultPots.front().jokbo);
  bool isRank = rank >= 0 && rank < std::ssize(kVoices);
  if (isRank && m->state != Holdem::GAMEENDTYPE::GAMEENDTYPE_FOLD) PlaySound(kVoices[rank]);

  // The effects begin with the straight at entry 0. A hand without an effect gets only a pause of
  // half a second.
  Ref<HoldemWinJokboFx> effect =
      isRank ? ItemAt(WinJokboFxArr, rank - static_cast<int>(THOLDEM_STRAIGH)) : nullptr;
  if (!effect) {
    co_await Seconds(0.5);
    co_return;
  }
  PlaySound(SND_HD_Winner);
  effect->SetWinJokbo(m->resultPots.front());
  // The pay-out starts when 85% of the effect has played. The lambda holds its own reference to
  // the effect during the wait.
  co_await Until([effect] { return effect->NormalizedTime() >= 0.85; });
}

void HoldemGameManager::SetWinMadeFx(const Holdem::HoldemGameResult_Ntf& m) {
  std::vector<Ref<HoldemCard>> allCards(ComCardArr.begin(), ComCardArr.end());
  for (const Ref<HoldemPlayer>& seat : PlayerList)
    allCards.insert(allCards.end(), {seat->Card1, seat->Card2});
  // All marks from the streets are removed first, so only the winning cards carry one afterwards.
  for (const Ref<HoldemCard>& card : allCards) card->OffMadeFx();

  THOLDEMJOKBO rank = THOLDEM_HIGHCARD;
  for (const Holdem::PotResultChipInfo& pot : m.resultPots) {
    Ref<HoldemPlayer> winner = FindPlayer(pot.winnerPlayerId);
    if (!winner) continue;
    if (winner->IsMine() && winner->CardsInfo) rank = winner->CardsInfo->jokbo;
    auto owner = winner->IsMine() ? HDCardOwnerType::MyPlayer : HDCardOwnerType::OtherPlayer;
    ForCardsAmong(winner->Cards(), pot.jokboHandList, [&](HoldemCard& card, int place) {
      card.OnMadeFx(owner, place, rank, false, true);
    });
    // The kicker goes through the same search as a list of one. Only the winner's own two cards
    // are looked at, so a kicker on the board is not marked here.
    ForCardsAmong(winner->Cards(), {pot.kickerCard}, [&](HoldemCard& card, int place) {
      card.OnMadeFx(owner, place, rank, true, true);
    });
  }
  // The board is marked once, from the first pot, however many winners there are.
  if (!m.resultPots.empty())
    ForCardsAmong(ComCardArr, m.resultPots.front().jokboCommList, [&](HoldemCard& card, int place) {
      card.OnMadeFx(HDCardOwnerType::Community, place, rank, false, true);
      Tween::LocalMoveY(card.object, 12, 0.3);
    });
  // Needs both an open river and a normal end, so a hand that was won by folding skips this step.
  if (IsOpenRiverCard && m.state == Holdem::GAMEENDTYPE::GAMEENDTYPE_NORMAL)
    for (const Ref<HoldemCard>& card : allCards) card->DimCard(false);
}

void HoldemGameManager::ShowChanceMarkers(const Holdem::HoldemGameResult_Ntf& m) {
  using enum Kavrin::ChanceItemGoal;
  for (const Holdem::PlayerEffect& effect : m.playerEffects) {
    // Effects of other players are passed over; several of the player's own can show several
    // markers at once.
    if (effect.PlayerId != MyInfo::Instance().PID()) continue;
    if (effect.chanceGoal == GOAL_JOKBO_HIGH) SetShown(TableRoot().ChanceJokbohigh, true);
    if (effect.chanceGoal == GOAL_JOKBO_LOW) SetShown(TableRoot().ChanceJokbolow, true);
    if (effect.chanceGoal == GOAL_ALLIN) SetShown(TableRoot().ChanceAllin, true);
  }
}

// --- between hands ------------------------------------------------------------------------------

void HoldemGameManager::ClearCard() {
  for (size_t i = 0; i < std::size(kBoard); ++i) {
    HoldemCommunityCard& card = *ComCardArr.at(i);
    card.Clear();
    card.object->SetParent(ComCardStartRoot);
    card.SetPose(PoseOf(i, "Origin"));
  }
}

void HoldemGameManager::Clear() {
  IsReserveBet = IsOpenRiverCard = false;
  ClearCard();
  HideAll(WinJokboFxArr);
  ListPotsInfo.clear();
  LastTurnPlayer = nullptr;
  for (const Ref<HoldemPlayer>& seat : PlayerList) seat->Clear();
  PotMng->Clear();
  HideAll(ShowdownFx);
  BetBtnMng->Clear();
  // Both messages double as flags: if they were kept, the next result would be treated as a
  // run-out and would name old hands.
  HoldemGameShowDown_Ntf = nullptr;
  AllOpenCommunityCardsInfo_Ntf = nullptr;
}

}  // namespace client
