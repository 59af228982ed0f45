// The room's part in the card selection of the seven-card games and in the draws of Badugi.
#include "app/data/settings_datas.h"
#include "app/screen.h"
#include "app/sound/snd.h"
#include "tables/base/table_common.h"
#include "tables/poker/badugi_game_controller.h"
#include "tables/poker/cards/card_controller.h"
#include "tables/poker/room/game_controller.h"
#include "tables/poker/room/game_room_info.h"

namespace client {

namespace {

constexpr int kCardsAfterSelection = 3, kBadugiCards = 4;
constexpr int kBack = GameController::BackCardNum;

// Turns numbers into entries for the deal animation. At most four are made, so a list of six gives
// four entries, and an empty list gives none.
std::vector<Kavrin::DistCardUser> EntriesOf(int seat, const std::vector<int>& cards) {
  std::vector<Kavrin::DistCardUser> entries(std::min<size_t>(cards.size(), kBadugiCards));
  for (size_t i = 0; i < entries.size(); ++i) {
    entries[i].seatNum = seat;
    entries[i].card = cards[i];
    entries[i].joker = -1;
  }
  return entries;
}

// Some servers name the cards that leave the hand by their places, and others by their numbers. The
// hand after the exchange tells in either case.
std::vector<int> PlacesLeft(BadugiGameController& table,
                            const Kavrin::BDCardExchange_Ntf& exchange) {
  if (exchange.sortCardIndex.empty()) return exchange.posIndex;
  // Brings BD_MyCardList up to date before the places in it are compared.
  table.SettingMyCardList();
  std::vector<int> places;
  // A card leaves if the hand after the exchange no longer contains it. With 5, 18, 30, 44 on the
  // table and 5, 9, 18, 44 afterwards, only 30 is not found, so the result is place 2. Places
  // count from 0.
  for (int place = 0; place < std::ssize(table.BD_MyCardList); ++place)
    if (const Ref<CardController> card = ItemAt(table.BD_MyCardList, place);
        card && std::ranges::count(exchange.sortCardIndex, card->FinalCardNum) == 0)
      places.push_back(place);
  return places;
}

Routine SayStage(BADUGI_CUTTING_TYPE stage) {
  using enum SND;
  // The stage is passed by value, so it is still there after the wait.
  co_await Seconds(0.5);
  switch (stage) {
    case BADUGI_CUTTING_TYPE::TYPE_MORNING: PlayVoice(SND_V_F_CUTSTAGE_M); break;
    case BADUGI_CUTTING_TYPE::TYPE_AFTERNOON: PlayVoice(SND_V_F_CUTSTAGE_A); break;
    case BADUGI_CUTTING_TYPE::TYPE_NIGHT: PlayVoice(SND_V_F_CUTSTAGE_N); break;
  }
}

}  // namespace

// --- selection ----------------------------------------------------------------------------------

void GameRoomInfo::SP_ShowSelectCardWindow(bool show) const {
  if (pGameController) pGameController->ShowSelectCardWindow(show);
}

void GameRoomInfo::SP_Set_DropAndShowCard(int seat, int dropIndex, int showIndex) {
  if (!IsDrawn(TransSeatNumber(seat))) return;
  GameController& table = *pGameController;
  table.RemoveHandCards(seat, false);
  UpdatePlayerGetCountInfo(seat, kCardsAfterSelection);
  PlaySound(SND::SND_EFT_CARDSEL);
  // For the other players neither index matters: the hand is three backs until
  // SP_SelectedAllCardInfo brings their open cards.
  if (seat != MySeatNum) {
    for (int i = 0; i < kCardsAfterSelection; ++i) table.CreateCardUserHand(kBack, seat, i, false);
    return;
  }

  SP_ShowSelectCardWindow(false);
  // The open card is taken out of its place and put last. From 10, 20, 30, 40 with drop 1 and show
  // 0 come 30, 40, 10. The open card of the other players lies in the third place as well.
  std::vector<int> kept;
  for (int i = 0; i < std::ssize(MyCardList); ++i)
    if (i != dropIndex && i != showIndex) kept.push_back(ItemAt(MyCardList, i));
  // An index outside the hand adds no card, so the hand is then simply what is left after the
  // drop.
  if (showIndex >= 0 && showIndex < std::ssize(MyCardList))
    kept.push_back(ItemAt(MyCardList, showIndex));
  MyCardList = kept;
  for (int i = 0; i < std::ssize(kept); ++i) {
    auto card = PartOf<CardController>(table.CreateCardUserHand(ItemAt(kept, i), seat, i, false));
    // The first two places are the closed cards, which get the half cover. The open card behind
    // them stays uncovered.
    if (card && i < 2) card->SetHalfHiddenCover();
  }
}

void GameRoomInfo::SP_SelectedAllCardInfo(const std::vector<Kavrin::SelectedCard>& selected) {
  if (!pGameController) return;
  for (const Kavrin::SelectedCard& choice : selected) {
    const int seat = choice.seatNum;
    UpdatePlayerGetCountInfo(seat, kCardsAfterSelection);
    // A player who entered during the selection took the seats without an open card for folded.
    UpdatePlayerThisGameDieInfo(seat, false);
    // The player's own hand is rebuilt by SP_Set_DropAndShowCard, and must not be replaced by
    // backs here.
    if (seat == MySeatNum) continue;
    pGameController->RemoveHandCards(seat, false);
    pGameController->CreateCardUserHand(kBack, seat, 0, false);
    pGameController->CreateCardUserHand(kBack, seat, 1, false);
    pGameController->CreateCardUserHand(choice.selectedCard, seat, 2, false);
  }
}

// --- draws --------------------------------------------------------------------------------------

void GameRoomInfo::BD_StartCardChangeTurn(int round, int seat, int boss) {
  DebugLog::KELog(Format("{0} / {1} / {2}", round, seat, boss));
  // The betting that follows the draw is a new round, so its first turn has to clear the old bets.
  NewTurnStart = true;
  CurrentTurnSeatNum = seat;
  if (seat == MySeatNum && BD_ReserveChange_Num != -1) {
    // BD_SendCardChangeInfo sends nothing while this flag is set, so it must be cleared before an
    // exchange chosen ahead can go out.
    BD_MyChangeCardComplete = false;
    return BD_SendCardChangeInfo(BD_ReserveChange_Num, BD_ReserveChange_PosIndex,
                                 BD_ReserveChange_CardIndex);
  }
  PlayRemainTimeAnimation(TransSeatNumber(seat));
  // A player who is out of the hand, or has finished his exchange in this round, sees the turn
  // move but gets no board.
  if (!IsPlayingHand() || BD_ThisChangeTurnComplete) return;
  BD_MyChangeCardComplete = false;
  // The player may choose during anybody's turn.
  if (auto badugi = Badugi()) {
    badugi->RemoveAllBetButtons();
    badugi->ShowCardChangeBoard(true);
    // The board may be open in another seat's turn, but the delay runs only in the player's own.
    if (seat == MySeatNum) badugi->CheckUserChangeCardDelay();
  }
}

void GameRoomInfo::BD_SendCardChangeInfo(int count, std::vector<int> positions,
                                         std::vector<int> cards) {
  DebugLog::KELog(Format("ChangeNum : {0}", count));
  if (pGameController) pGameController->CreateAllBetButtonDisable();
  // The number -1 marks the reservation as used. The lists belonging to it are not emptied, so
  // they mean nothing without it.
  BD_ReserveChange_Num = -1;
  // Sets the flag and reads its old value, so a second call in the same turn returns without
  // sending another request.
  if (std::exchange(BD_MyChangeCardComplete, true)) return;
  Kavrin::BDCardExchange_Req request;
  request.roomNum = RoomNum();
  request.seatNum = MySeatNum;
  request.changedNum = count;
  request.posIndex = std::move(positions);
  request.cardIndex = std::move(cards);
  SendToGame(request);
}

bool GameRoomInfo::BD_OfferExchangeAgain() {
  // The first test is for watchers, since -1 would equal a cleared CurrentTurnSeatNum. The last
  // one holds once a request was sent; while the player is still choosing there is nothing to
  // offer again.
  if (MySeatNum == -1 || CurrentTurnSeatNum != MySeatNum || !BD_MyChangeCardComplete) return false;
  // Must be cleared first, or BD_StartCardChangeTurn would return before it opens the board.
  BD_ThisChangeTurnComplete = false;
  RemoveRemainTimeAnimation(TransSeatNumber(MySeatNum));
  BD_StartCardChangeTurn(CurrentSection, MySeatNum, RoomInfo.pg.nBossSeatNum);
  return true;
}

void GameRoomInfo::BD_SendCardChangeEnd() const {
  Kavrin::BDCardExchangeEnd_Req request;
  request.roomNum = RoomNum();
  request.seatNum = MySeatNum;
  SendToGame(request);
}

// A player who entered during the hand has seen no round begin, but knows which ones are over.
int GameRoomInfo::SectionOfExchange(int seat) {
  const Player* player = GetPlayerInfo(seat);
  if (CurrentSection != -1 || !player) return CurrentSection;
  const auto& counts = player->countCardChange;
  // The first round still at -1 is the one being played. Counts of 2, 0, -1 give round 2. If all
  // are filled, the result is -1 and the round stays unknown.
  auto open = std::ranges::find(counts, -1);
  return open == counts.end() ? -1 : static_cast<int>(open - counts.begin());
}

void GameRoomInfo::BD_ShowChangeCardInfo(const Kavrin::BDCardExchange_Ntf& exchange) {
  const int position = TransSeatNumber(exchange.seatNum);
  const Ref<BadugiGameController> badugi = Badugi();
  if (!badugi || !IsDrawn(position)) return;
  RemoveRemainTimeAnimation(position);
  BD_MyChangeCardComplete = true;
  badugi->StopUserChangeCardDelay();
  if (exchange.seatNum == MySeatNum) EndMyExchange(*badugi);
  const int round = SectionOfExchange(exchange.seatNum);
  if (round != -1) BD_ShowCardChangeAnimation(position, round, exchange.changedNum);
  PlayCutSound(exchange.changedNum);

  // A count above 0 moves cards, and 0 is a pass. A negative count does neither and leaves only
  // the turn marks to be cleared.
  if (exchange.changedNum > 0) {
    PlayExchange(exchange, round);
  } else if (exchange.changedNum == 0) {
    if (exchange.seatNum == MySeatNum) {
      badugi->ChangeScoreList(exchange.jokboBD);
      // After the last draw there is nothing more to suggest.
      if (round == 0 || round == 1) badugi->SettingMyCardList(BD_LastAutoExCardList);
    }
    // A pass has no card movement to wait for, so its end is reported at once.
    BD_SendCardChangeEnd();
  }
  badugi->PlayTurnBackground(position, "LB_Bg_MyTrun_Off");
}

// Also where the server has passed for him, while he was still choosing or had chosen ahead.
void GameRoomInfo::EndMyExchange(BadugiGameController& badugi) {
  CurrentTurnSeatNum = BD_ReserveChange_Num = -1;
  BD_ThisChangeTurnComplete = true;
  badugi.SetAllCardSelected(false);
  // If the board is not open, the player was not choosing, and the buttons are left as they are.
  if (!IsShown(badugi.CardChangeBoard)) return;
  badugi.ShowCardChangeBoard(false);
  badugi.CreateAllBetButtonDisable();
}

void GameRoomInfo::PlayExchange(const Kavrin::BDCardExchange_Ntf& exchange, int round) {
  const int seat = exchange.seatNum;
  const bool isMine = seat == MySeatNum;
  // The caller passes only counts above 0, which the conversion to an unsigned size relies on.
  // More than four are cut to four.
  const std::vector backs(static_cast<size_t>(std::min(exchange.changedNum, kBadugiCards)), kBack);

  // For the player's own seat these entries carry places in the hand, not card numbers. They are
  // worked out before either action runs, while the old cards are still on the table to be
  // compared.
  DistCardActionInfo out{
      .Round = 1,
      .BD_ChangeNum = exchange.changedNum,
      .InCard = false,
      .DistUserList = EntriesOf(seat, isMine ? PlacesLeft(*Badugi(), exchange) : backs)};
  DistCardActionInfo in{.Round = 1,
                        .BD_ChangeNum = exchange.changedNum,
                        .DistUserList = EntriesOf(seat, isMine ? exchange.cardIndex : backs),
                        .AutoExCardList = exchange.exclusionCard};
  if (isMine) {
    // Rounds count from 0, so this is the last draw. Its cards come hidden unless the player's
    // hiddenCard option is on.
    in.ISHidde = round == 2 && !Managers::Data().Settings().MyOption.hiddenCard;
    in.Jokbo = LocalizeWapper::GetKeyString(exchange.strJokboBD);
    in.nJokbo = exchange.jokboBD;
    in.OrderedCardList = exchange.sortCardIndex;
    BD_LastAutoExCardList = exchange.exclusionCard;
  }
  pGameController->RunDistCardAction(out);
  // The old cards must leave before the new ones arrive, so this action follows the other.
  pGameController->RunDistCardAction(in);
}

void GameRoomInfo::BD_ShowCardChangeAnimation(int position, int round, int count) const {
  if (count >= 0) BD_ShowChangeCardNum(position, round, count);
}

void GameRoomInfo::BD_ShowChangeCardNum(int position, int round, int count) const {
  if (auto badugi = Badugi()) badugi->SettingChangeCardNum(position, round, count);
}

void GameRoomInfo::PlayCutSound(int count) {
  using enum SND;
  // The place in the list is the number of cards drawn, with the pass at 0. Numbers outside 0 to 4
  // stay silent.
  constexpr std::array kVoices{SND_V_F_PASS, SND_V_F_CUT_1, SND_V_F_CUT_2, SND_V_F_CUT_3,
                               SND_V_F_CUT_4};
  if (count >= 0 && count <= kBadugiCards) PlayVoice(ItemAt(kVoices, count));
}

void GameRoomInfo::PlayCuttingStageSound(BADUGI_CUTTING_TYPE stage) {
  StartRoutine(SayStage(stage));
}

}  // namespace client
