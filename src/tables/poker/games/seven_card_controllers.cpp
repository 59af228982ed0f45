/*
 * Runs the seven-card and the joker table on top of the common poker table. A deal is a step in
 * _procScript: the cards fly, the player's hand is rebuilt, and then the odds are requested from
 * PercentCalculator and awaited by a ShowScore step that is queued again until they are ready.
 * While a cover lies on the player's hand, the deal waits in coveredDeal_ until OnHiddenCardShown.
 * The joker table adds a card in the middle before the fourth round's deal, and changes how the
 * seventh cards start, look and are exchanged.
 */
#include "tables/poker/games/seven_card_controllers.h"

#include "app/base/proc_script.h"
#include "app/data/game_code.h"
#include "app/data/log_datas.h"
#include "app/data/mediator.h"
#include "app/data/settings_datas.h"
#include "app/screen.h"
#include "app/sound/snd.h"
#include "engine/ui/layout.h"
#include "engine/ui/scroll_rect.h"
#include "protocol/Kavrin/UserInfo_VPClient.h"
#include "tables/base/game_position.h"
#include "tables/base/seat_effects.h"
#include "tables/base/table_common.h"
#include "tables/base/table_messages.h"
#include "tables/poker/cards/card_controller.h"
#include "tables/poker/cards/card_face.h"
#include "tables/poker/cards/card_inputs.h"
#include "tables/poker/games/percent_calculator.h"
#include "tables/poker/popups/table_boxes.h"
#include "tables/poker/room/game_controller.h"
#include "tables/poker/room/game_room_info.h"
#include "tables/poker/views/player_info_controller.h"
#include "tables/poker/views/result_views.h"
#include "tables/poker/views/select_card_controller.h"

namespace client {

using enum CARD_CREATE_TYPE;

namespace {

// Best hand first. The codes are those that HandOdds::CheckGrade answers with, and they index
// percentGrade; code 12 has no row, and neither does 0.
constexpr CardGame::Ranking kPokerLadder[] = {
    {13, "TEXT_GCTR_CARD_N7C_CROYAL"}, {11, "TEXT_GCTR_CARD_N7C_SFULSH"},
    {10, "TEXT_GCTR_CARD_N7C_QUADS"},  {9, "TEXT_GCTR_CARD_N7C_TITLE"},
    {8, "TEXT_GCTR_CARD_N7C_FLUSH"},   {7, "TEXT_GCTR_CARD_N7C_MOUNT"},
    {6, "TEXT_GCTR_CARD_N7C_BACKS"},   {5, "TEXT_GCTR_CARD_N7C_STRAIGHT"},
    {4, "TEXT_GCTR_CARD_N7C_TRIPLE"},  {3, "TEXT_GCTR_CARD_N7C_TWOPAIR"},
    {2, "TEXT_GCTR_CARD_N7C_ONEPAIR"}, {1, "TEXT_GCTR_CARD_N7C_NOPAIR"}};

}  // namespace

// --- both games ---------------------------------------------------------------------------------

FIELDS(SevenCardController, Popup_SelectCard)

void SevenCardController::OnEnabled() {
  Base::OnEnabled();
  TableMessages on(this);
  on(&SevenCardController::StartSelectCard_Ntf);
  on(&SevenCardController::SelectCard_Ntf);
  on(&SevenCardController::SelectedCardAll_Ntf);
}

void SevenCardController::OneGame_Initialize() {
  Base::OneGame_Initialize();
  ShowSelectCardWindow(false);
  SetShown(CardCnt, false);
  // Left over from the last hand, SaveDistCard would let JokerChangeMyCard put an old card on the
  // new one, and coveredDeal_ would start a count for a deal that is over.
  SaveDistCard = nullptr;
  coveredDeal_.reset();
}

void SevenCardController::StartSelectCard_Ntf(Msg<Kavrin::StartSelectCard_Ntf>) {
  // A player who only watches this hand has no cards to choose from.
  if (Room().IsThisGameJoin(Room().MySeatNum)) ShowSelectCardWindow(true);
}

void SevenCardController::ShowSelectCardWindow(bool show) {
  SetShown(Popup_SelectCard, show);
  Ref<SelectCardController> window = PartOf<SelectCardController>(Popup_SelectCard);
  // Hiding ends here; the setup below is for opening only.
  if (!window || !show) return;
  Managers::Popup().ClosePopup(Game().ownProfilePopup);  // it would lie on the cards
  SetShown(window, true);
  // The window gets its table before it is initialized and filled from the player's cards.
  window->pController = this;
  window->Initialize();
  window->CreateCardList(Room().MyCardList);
}

void SevenCardController::SelectCard_Ntf(Msg<Kavrin::SelectCard_Ntf> m) {
  Room().SP_Set_DropAndShowCard(m->seatNum, m->dropCard, m->selCard);
}

void SevenCardController::SelectedCardAll_Ntf(Msg<Kavrin::SelectedCardAll_Ntf> m) {
  Room().SP_SelectedAllCardInfo(m->selectedList);
  // The hand counts as started only after everyone's choice has been entered in the room.
  Room().ThisGameStart = true;
}

void SevenCardController::StartDeal(DistCardActionInfo deal) {
  // The deal runs as a queued step, so it doesn't overlap with the steps before it. It is passed
  // by value and outlives the message it came from.
  _procScript->AddProc(STEP(_DistCardAction), deal);
}

Routine SevenCardController::_DistCardAction(DistCardActionInfo deal) {
  // The two games differ here: the joker table's PlayDeal may lay a card in the middle first. What
  // follows needs the cards to have landed.
  co_await PlayDeal(deal);
  RebuildMyHand(deal, SIZE_MAX);
  if (deal.InCard) {
    ReportDealEnd(deal);
    // With a covered card the effect would give the hand away; HiddenCardController::HideCard
    // shows it once the cover is gone.
    if (deal.ISHidde == 0 && !Room().IsDieInGame()) Room().CheckAndShowMadeEffect(deal.nJokbo);
  }
  // A code of -1 means there is no hand to rate. The rounds that show odds depend on the game.
  if (deal.nJokbo != -1 && ShowsOddsIn(deal.Round)) {
    // Odds shown over a covered card would betray it, so the deal is kept and the count starts
    // only when the cover goes.
    const Ref<SceneObject> hand = HandGridAt(0);
    if (hand && hand->GetComponentInChildren<HiddenCardController>())
      coveredDeal_ = deal;
    else
      RefreshPercent(&deal);
  }
  // Hands the queue on to the next step, so it has to come after the last wait.
  _procScript->DoneProc();
}

void SevenCardController::OnHiddenCardShown() {
  // The deal is taken out before the count starts, so a second call, or one with no deal waiting,
  // does nothing.
  if (auto deal = std::exchange(coveredDeal_, std::nullopt)) RefreshPercent(&*deal);
}

Routine SevenCardController::PlayDeal(DistCardActionInfo deal) {
  ShowCardsLeft(deal.RemainCard);
  co_await DealEntries(std::move(deal));
  // Gives the last card its delay and its flight before the caller rebuilds the hand.
  co_await Seconds(CardDistDelayTime + CardDistMoveTime);
}

void SevenCardController::ShowCardsLeft(int count) {
  SetShown(CardCnt, true);
  WriteText(PartOf<Text>(CardCnt), std::to_string(count));
}

void SevenCardController::RefreshPercent(const DistCardActionInfo* deal) {
  // Without a deal or a hand code the percentages are blanked. Clearing wantedOdds_ also makes a
  // ShowScore step that is still waiting for an older count drop out.
  if (!deal || deal->nJokbo == -1) {
    wantedOdds_ = nullptr;
    bCalculateStart = false;
    for (const Ref<ItemScoreInfoController>& row : ScoreRows()) row->SetPercent("");
    return;
  }
  // The known cards are read from the table itself: position 0 is the player, the rest are
  // opponents. Cards without a number or showing the back are left out, so the count treats them
  // as still to come.
  std::vector<int> mine, others;
  for (int position = 0; position < std::ssize(PlayerObj); ++position)
    if (Ref<SceneObject> hand = HandGridAt(position))
      for (const Ref<CardController>& card : hand->GetComponentsInChildren<CardController>())
        if (card->FinalCardNum != -1 && card->FinalCardNum != BackCardNum)
          (position == 0 ? mine : others).push_back(card->FinalCardNum);
  // The count starts at three known cards of one's own.
  if (mine.size() <= 2) return;
  bCalculateStart = true;
  constexpr int kFinishedHand = 7;
  // Worked out before the call below, which moves `mine` away. With seven cards nothing is left to
  // draw, and HandOdds only marks the finished hand and those below it with 100.
  const int handSize = mine.size() < kFinishedHand ? HandSizeForOdds() : kFinishedHand;
  wantedOdds_ = PercentCalculator::Instance().Calculate(std::move(mine), std::move(others),
                                                        deal->nJokbo, handSize);
  // Virtual time stands still for the count, or its real duration would shift the steps behind it.
  if (App::Current().options.virtualTime)
    while (!wantedOdds_->IsDone()) std::this_thread::sleep_for(std::chrono::microseconds(100));
  // The step carries its own request, so it can tell later whether that is still the wanted one.
  AddProc("ShowScore", ShowScore(*deal, wantedOdds_));
}

// The step requeues itself for as long as the count takes, so that the hand plays on.
Routine SevenCardController::ShowScore(DistCardActionInfo deal,
                                       std::shared_ptr<const HandOdds> odds) {
  // A newer request, or a blanking, has replaced this one. Its counts may be incomplete after a
  // cancel, so they must not be shown.
  if (odds != wantedOdds_) co_return _procScript->DoneProc();
  if (odds->IsDone()) {
    ShowMyHand(deal);
    // ScoreCode is the index into percentGrade, so each row finds its own ranking whatever its
    // place in the list.
    for (const Ref<ItemScoreInfoController>& row : ScoreRows())
      row->SetPercent(PercentText(ItemAt(odds->percentGrade, row->ScoreCode)));
    bCalculateStart = false;
  } else {
    // The new step is queued before this one ends and goes behind those already waiting. The
    // frame's pause keeps the two from chasing each other within one frame.
    AddProc("ShowScore", ShowScore(deal, odds));
    co_await EndOfFrame();
  }
  _procScript->DoneProc();
}

std::string SevenCardController::PercentText(double percent) {
  // Hands already reached are at 100 and get a dash.
  if (percent > 99.9) return "-";
  // A chance that exists never reads as zero: 0.04 becomes "0.1%", 12.34 becomes "12.3%", and only
  // an exact 0 gives "0.0%".
  return ToText(percent > 0 ? std::max(percent, 0.1) : 0.0, "0.0") + "%";
}

// --- seven-card poker ---------------------------------------------------------------------------

FIELDS(SPokerGameController)

const CardGame& SPokerGameController::Game() const {
  // Static, because the method returns a reference to it. The lowest jackpot hand, 13, is the top
  // code of the ladder.
  static constexpr CardGame game{.code = GAME_CODE_POKER,
                                 .logWord = "SPoker_",
                                 .playLogKey = "Play_7Poker",
                                 .playCount = &LogDatas::SevenPokerPlayCnt,
                                 .buttonOrder = &SettingsDatas::BetButtonOrderSPoker,
                                 .ownCardStep = 39.5f,
                                 .otherCardStep = 28,
                                 .ladder = kPokerLadder,
                                 .lowestJackpotHand = 13,
                                 .winMoneyClip = "SP_winmoney",
                                 .ownProfilePopup = "Popup_SP_Miniprofile_family_mine",
                                 .otherProfilePopup = "Popup_SP_Miniprofile_family_ingame"};
  return game;
}

void SPokerGameController::OnEnabled() {
  GameController::OnEnabled();  // only this table shows level-ups
  Base::OnEnabled();
}

void SPokerGameController::ShowAllActivePlayers() {
  Base::ShowAllActivePlayers();
  if (Room().IsInGame(Room().MySeatNum)) CheckGoldBank(Mediator::GoldBank(), 23);
}

void SPokerGameController::CheckGoldBank(int64_t goldBank, float minWidth) {
  // The icon is checked only while the gauge of the player's own panel is there and active.
  if (auto me = PanelAt(0); me && me->GoldSavingFullScript && me->GoldSavingFullScript->IsActive())
    me->GoldSavingFullScript->CheckBankOverIcon(goldBank, minWidth);
}

void SPokerGameController::RefreshWaitUser() {
  Base::RefreshWaitUser();
  HideBetStates();
}

// A win of -1 says that the gold bank had no room.
bool SPokerGameController::ShowGoldWon(const Kavrin::GameOverInfo& mine) {
  // The -1 alone is not enough: the bank must also have reached the member's limit. Otherwise the
  // test below decides, and a win of less than one whole gold still plays through
  // nResultGoldFloat.
  if (mine.nResultGold == -1 &&
      mine.goldBank >= MyInfo::Instance().userInfo_client.members_limitGoldBank) {
    CheckGoldBank(mine.goldBank, 21);
    return true;
  }
  if (mine.nResultGold > 0 || mine.nResultGoldFloat > 0) PlayGoldEffect(mine);
  return false;
}

void SPokerGameController::ScrollScoreList(int row) {
  // Row -1 puts the list back where it started.
  if (row == -1) return gradeScoreList->SetLocalPosition(ScoreGridBasicPosition);
  if (auto view = gradeScoreList->GetComponentInParent<ScrollRect>())
    view->content->SetLocalPosition(
        GetSnapToPositionToBringChildIntoView(*view, *ItemAt(ScoreRows(), row)->object));
}

Vec3 SPokerGameController::GetSnapToPositionToBringChildIntoView(ScrollRect& view,
                                                                 const SceneObject& row) {
  // The row's position is only current after the layout has been rebuilt.
  RebuildLayout(*view.object);
  // The content moves by the opposite of the row's offset. With the viewport at (10, 20) and the
  // row at (0, -87) the offset is (10, -67), and the content goes to (-10, 67).
  const Vec3 offset = PositionOf(view.viewport) + row.LocalPosition();
  return {-offset.x, -offset.y};
}

void SPokerGameController::OnLeftRoom() {
  Managers::Popup().ClosePopup(Game().ownProfilePopup);
  Managers::Popup().ClosePopup(Game().otherProfilePopup);
}

// --- joker poker --------------------------------------------------------------------------------

FIELDS(NewPokerGameController, GoldCard, Joker)
METHODS(NewPokerGameController, JokerChangeMyCard)

const CardGame& NewPokerGameController::Game() const {
  static constexpr CardGame game{.code = GAME_CODE_NEWPOKER,
                                 .logWord = "NewPoker_",
                                 .playLogKey = "Play_NewPoker",
                                 .playCount = &LogDatas::NewPokerPlayCnt,
                                 .buttonOrder = &SettingsDatas::BetButtonOrderNPoker,
                                 .ownCardStep = 34,
                                 .otherCardStep = 27,
                                 .ladder = kPokerLadder,
                                 .lowestJackpotHand = 13,
                                 .winMoneyClip = "NP_winmoney",
                                 .ownProfilePopup = "Popup_NP_Miniprofile_family_mine",
                                 .otherProfilePopup = "Popup_NP_Miniprofile_family_ingame"};
  return game;
}

Routine NewPokerGameController::LoadResources() {
  // The common sounds and pictures come first; these three are loaded one after the other before
  // the table is ready.
  co_await Base::LoadResources();
  SoundMan& sound = Managers::Sound();
  co_await sound.PreloadSoundAsync(SND::SND_NEWPOKER_DRAW, "np_draw");
  co_await sound.PreloadSoundAsync(SND::SND_NEWPOKER_JOKERSHOW, "np_jokershow");
  co_await sound.PreloadSoundAsync(SND::SND_NEWPOKER_JOKERCHANGE, "np_jokerchange");
}

void NewPokerGameController::OneGame_Initialize() {
  // ParentOfCard puts the gold cards under GoldCard; they go back to the pool before the next
  // hand.
  for (const Ref<SceneObject>& child : ChildrenOf(GoldCard)) CardPoolHelper->DestroyCard(child);
  Base::OneGame_Initialize();
  WriteText(Joker, "");
}

void NewPokerGameController::RefreshPlayerInfo(int seat, bool refreshGold) {
  const GameRoomInfo::Player* player = Room().GetPlayerInfo(seat);
  // The frame needs both a panel at the seat and a player in the room; the common refresh runs in
  // either case.
  if (auto panel = GetPlayerInfo(seat); panel && player)
    panel->SetFrame(player->Ui.pid, player->Ui.curFrameItemGroupCode);
  Base::RefreshPlayerInfo(seat, refreshGold);
}

void NewPokerGameController::OnButtonExit() {
  SoundHelper::ClickNormalButton();
  Base::OnButtonExit();
}

void NewPokerGameController::OnButtonMovingRoom() {
  SoundHelper::ClickNormalButton();
  Base::OnButtonMovingRoom();
}

bool NewPokerGameController::ShowsOddsIn(int round) const {
  // Odds start in round 2, or in round 3 when the first round has no betting. As long as the room
  // can't tell, the first round counts as one with betting.
  return round >= (Room().BetsInFirstRound().value_or(true) ? 2 : 3);
}

void NewPokerGameController::ScrollScoreList(int row) {
  const auto rows = ScoreRows();
  const float height = rows.empty() ? 29 : rows.front()->object->Size().y;
  // The list moves up in steps, not row by row. At a height of 29, rows up to 3 stay at the start,
  // 4 and 5 raise it by 58, 6 and 7 by 116, and later rows by the whole overhang.
  const float raise = row <= 3   ? 0
                      : row <= 5 ? 2 * height
                      : row <= 7 ? 4 * height
                                 : ScoreListOverhang();
  gradeScoreList->SetLocalPosition(ScoreGridBasicPosition + Vec3{0, raise});
}

// A winner whose golden gauge has grown sees that in place of the rest of the result.
Routine NewPokerGameController::CloseResult(MyResult mine) {
  co_await Seconds(2);
  // Without a result, without a win or without at least one point gained, the common ending is
  // shown.
  if (!mine.info || !Room().IsWinner(mine.info->seatNum) || mine.info->goldenGageGet < 1) {
    co_await Base::CloseResult(mine);
    co_return;
  }
  ShowResultBox({}, false);
  const Kavrin::GameOverInfo& info = *mine.info;
  Kavrin::UserInfo_VPClient& account = MyInfo::Instance().userInfo_client;
  // Stores the new gauge and keeps the old one, which the comparison below needs.
  const int64_t before = std::exchange(account.goldenGage, info.goldenGage);
  account.goldenGageMax = info.goldenGageMax;
  // The gauge has run over if it paid out gold, if it now stands lower, or if the gain doesn't
  // fit: 90 plus 20 with a maximum of 100.
  const bool bOverlevel = info.goldenGageToGold >= 1 || info.goldenGage < before ||
                          before + info.goldenGageGet > info.goldenGageMax;
  co_await Seconds(0.2);
  // The won gold is played here only when the gauge ran over and the result is to be saved.
  if (bOverlevel && mine.bSaveInfo) {
    DebugLog::KELog(Format("GameOver held-back gold : {0} / fraction : {1} / multiplier : {2}",
                           info.nResultGold, info.nResultGoldFloat, info.goldEventMuliply));
    PlayGoldEffect(info);
  }
  co_await Seconds(bOverlevel ? 0.2 : 0.4);
}

// --- the card in the middle ---------------------------------------------------------------------

void NewPokerGameController::SetJokerType() { WriteText(Joker, FormKindName()); }

Vec3 NewPokerGameController::MiddleOf(EFF_POS layer) const {
  // The places in JokerCard_Base_XY are in the order of EFF_POS, so one lookup serves the middle
  // and the spot from which each seat's card starts.
  return PositionOf(ItemAt(GamePos->JokerCard_Base_XY, static_cast<int>(layer)));
}

Routine NewPokerGameController::PlayDeal(DistCardActionInfo deal) {
  constexpr int kLastRound = 4;
  SetJokerType();
  Ref<SceneObject> middle;
  // In the other rounds `middle` stays empty, and the steps below that use it do nothing.
  if (Room().GameCode() == GAME_CODE_NEWPOKER && deal.Round == kLastRound) {
    // The bomb card's number is that of the first dealt entry. Without entries there is none, and
    // a bomb card stays face down.
    const auto& entries = deal.DistUserList;
    middle =
        co_await LayMiddleCard(entries.empty() ? std::nullopt : std::optional(entries[0].card));
  }
  ShowCardsLeft(deal.RemainCard);
  co_await DealEntries(deal);
  // The middle card leaves only after the seventh cards have been dealt, as they start from around
  // it. The wait below covers its flight as well.
  OKMoveJokerCardGrave(middle);
  co_await Seconds(CardDistDelayTime + CardDistMoveTime);
  // The closing effect belongs to the joker alone and plays once the card has reached its resting
  // place.
  if (auto card = PartOf<CardController>(middle);
      card && Room().RoomInfo.ri.formKind == kFormKindJoker)
    card->PlayParticle(CardController::ParticleType::Particle_Deal);
}

Task<Ref<SceneObject>> NewPokerGameController::LayMiddleCard(std::optional<int> bomb) {
  // The card flies in face down whatever it is; its kind is shown only when it has arrived.
  Ref<SceneObject> middle = MoveJokerCard();
  PlaySound(SND::SND_NEWPOKER_DRAW);
  co_await Seconds(CardDistMoveTime);
  const int formKind = Room().RoomInfo.ri.formKind;
  if (auto card = PartOf<CardController>(middle); card && formKind == kFormKindJoker) {
    // The joker is the same card turned over, so `middle` stays valid. The wait covers the opening
    // effect and leaves a moment to see the card.
    OKMoveJokerCard(middle);
    PlaySound(SND::SND_NEWPOKER_JOKERSHOW);
    co_await Seconds(card->GetParticleTime(CardController::ParticleType::Particle_Open) +
                     CardDistMoveTime);
  } else if (bomb && formKind == kFormKindBomb) {
    // The face-down card goes back to the pool and a new one takes its place, so the caller must
    // go on with the returned card and not with the first.
    CardPoolHelper->DestroyCard(middle);
    middle = OKMoveBoomCard(*bomb);
    co_await Seconds(CardDistMoveTime);
  }
  co_return middle;
}

Ref<SceneObject> NewPokerGameController::MoveJokerCard() {
  // The type makes ParentOfCard hang the card on the middle effect layer. The flight takes
  // CardDistMoveTime, the same time that LayMiddleCard waits.
  return CreateCard({.CardNum = BackCardNum,
                     .CreateType = CARD_CREATE_JOKERCARD_MOVE,
                     .StartPos = PositionOf(ItemAt(GamePos->Dealer_XY, 1)),
                     .FinalPos = MiddleOf(EFF_POS::EFF_MID),
                     .FinalCardNum = BackCardNum,
                     .SeatNum = Room().MySeatNum,
                     .MoveTime = CardDistMoveTime});
}

void NewPokerGameController::OKMoveJokerCard(Ref<SceneObject> card) {
  Ref<CardController> controller = PartOf<CardController>(card);
  if (!controller) return;
  // RunCardAction goes by CreateType, so the new type has to be set before it.
  controller->CreateType = CARD_CREATE_JOKERCARD_OPEN;
  SetShown(controller->Face()->Card_Joker, true);
  controller->RunCardAction();
  controller->PlayParticle(CardController::ParticleType::Particle_Open);
}

Ref<SceneObject> NewPokerGameController::OKMoveBoomCard(int card) {
  // Start and end are the same place: the card appears face up in the middle without a flight.
  Ref<SceneObject> made = CreateCard({.CardNum = card,
                                      .CreateType = CARD_CREATE_JOKERCARD_OPEN,
                                      .StartPos = MiddleOf(EFF_POS::EFF_MID),
                                      .FinalPos = MiddleOf(EFF_POS::EFF_MID),
                                      .FinalCardNum = card,
                                      .SeatNum = Room().MySeatNum,
                                      .MoveTime = CardDistMoveTime});
  // Marked after its creation, since SetBgImagebyType does nothing on a card that shows no face
  // yet.
  if (auto face = PartOf<NewPokerCard>(made)) face->SetBgImagebyType(Room().RoomInfo.ri.formKind);
  return made;
}

void NewPokerGameController::OKMoveJokerCardGrave(Ref<SceneObject> card) {
  // Without a card the scene isn't searched; without the holder the card stays where it is.
  const Ref<SceneObject> holder = card ? World::Current().Find("JokerCard") : nullptr;
  if (!holder) return;
  // The card changes its parent but is put at the middle again, so that the flight starts where
  // the player sees it.
  PlaceUnder(*card, holder, MiddleOf(EFF_POS::EFF_MID));
  Ref<CardController> controller = PartOf<CardController>(card);
  if (!controller) return;
  controller->CreateType = CARD_CREATE_JOKERCARD_MOVEGRAVE;
  controller->FinalPosition = PositionOf(GamePos->JokerCard_XY);
  controller->FinalScale = GamePos->JokerCardScale;
  controller->MoveTime = CardDistMoveTime;
  // Back to full size, so that the card shrinks or grows to FinalScale from there. All of this
  // must be set before RunCardAction reads it.
  controller->object->SetLocalScale({1, 1, 1});
  controller->RunCardAction();
  PlaySound(SND::SND_EFT_CARDMOVE);
}

// --- the seventh cards --------------------------------------------------------------------------

int NewPokerGameController::CardToDeal(const Kavrin::DistCardUser& entry) {
  // The joker itself is never dealt: the card it stands for goes out in its place.
  if (entry.card == JokerCardNum) return entry.joker;
  // A joker number beside a normal card means an exchange. For the player's own seat it is kept
  // for JokerChangeMyCard; for others the seventh card is changed at once. With -1 there is
  // nothing to exchange.
  if (entry.joker >= 0 && Room().TransSeatNumber(entry.seatNum) == 0)
    SaveDistCard = entry;
  else if (entry.joker >= 0)
    JokerChangeCard(entry.joker, entry.seatNum);
  return entry.card;
}

void NewPokerGameController::AdjustFlight(CardOrder& order) {
  // Only index 6, the seventh card, is dealt from the middle; the first six fly as in the common
  // game.
  if (order.HandIndex != kSeventhCardIndex || Room().GameCode() != GAME_CODE_NEWPOKER) return;
  // The card shows its final number from the start and so flies face up.
  order.CardNum = order.FinalCardNum;
  order.CreateType = CARD_CREATE_JOKERCARD_MOVEOPEN;
  order.StartPos = MiddleOf(GetCardPosObject(Room().TransSeatNumber(order.SeatNum)));
}

Ref<SceneObject> NewPokerGameController::ParentOfCard(const CardOrder& order) {
  // The cards in the middle belong to the effect layer and not to a hand, so SeventhCardAt doesn't
  // find them.
  switch (order.CreateType) {
    case CARD_CREATE_GOLDCARD_MOVE: return GoldCard;
    case CARD_CREATE_JOKERCARD_MOVE:
    case CARD_CREATE_JOKERCARD_OPEN: return GetPlayerEffectObject(EFF_POS::EFF_MID);
    default: return Base::ParentOfCard(order);
  }
}

void NewPokerGameController::DressCard(Ref<SceneObject> card, const CardOrder& order) {
  if (order.CreateType == CARD_CREATE_GOLDCARD_MOVE)
    PartOf<CardController>(card)->FinalScale = GamePos->JokerCardScale;
  // Only a seventh card that comes from the middle gets the gold and joker marks.
  if (order.CreateType != CARD_CREATE_JOKERCARD_MOVEOPEN) return;
  const int formKind = Room().RoomInfo.ri.formKind;
  Ref<NewPokerCard> face = PartOf<NewPokerCard>(card);
  face->SetBgImagebyType(formKind);
  SetShown(face->Card_Joker, formKind == kFormKindJoker);
}

Ref<CardController> NewPokerGameController::SeventhCardAt(int position) const {
  // Goes by the index the card was dealt with and not by its place among the children. Empty if
  // the seat has no seventh card yet, or one without a face.
  for (const Ref<SceneObject>& held : ChildrenOf(HandGridAt(position)))
    if (auto card = PartOf<CardController>(held))
      if (card->FinalCardIndex == kSeventhCardIndex && card->Face()) return card;
  return {};
}

void NewPokerGameController::JokerChangeCard(int card, int seat) {
  const int position = Room().TransSeatNumber(seat);
  Ref<CardController> seventh = SeventhCardAt(position);
  if (!seventh) return;
  NewPokerCard& face = *seventh->Face();
  // The number first, as SetData takes off all marks; the two lines below put them back. The joker
  // mark goes on the opponents' cards only.
  face.SetData(card);
  SetShown(face.Card_Joker, position != 0);
  face.SetBgImagebyType(Room().RoomInfo.ri.formKind);
}

void NewPokerGameController::JokerChangeMyCard() {
  Ref<CardController> seventh = SeventhCardAt(0);
  // Does nothing until CardToDeal has saved an exchange for this hand and the seventh card is
  // there.
  if (!seventh || !SaveDistCard || SaveDistCard->joker == -1) return;
  const int formKind = Room().RoomInfo.ri.formKind;
  NewPokerCard& face = *seventh->Face();
  // A card that already shows the number is left as it is and keeps its marks. The arrival effect
  // of the joker plays in both cases.
  if (face.strCard != std::to_string(SaveDistCard->joker)) {
    face.SetData(SaveDistCard->joker);
    face.SetBgImagebyType(formKind);
  }
  if (formKind == kFormKindJoker)
    seventh->PlayParticle(CardController::ParticleType::Particle_Arrive);
}

}  // namespace client
