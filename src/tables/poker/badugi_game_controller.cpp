/*
 * Runs the player's side of Badugi: dealing, three draw rounds, and the board on which he marks
 * cards to exchange. After a deal, SettingMyCardList fills BD_MyCardList from the hand, and the
 * board's buttons toggle the marks on those cards. FinishCardSelect turns the marks into a message
 * when it is his turn, or into a reservation in GameRoomInfo when it is not. The current section,
 * the reservation and the completion flags live in that room object, so BD_ShowChangeSection has
 * to reset some of them whenever a round begins.
 */
#include "tables/poker/badugi_game_controller.h"

#include "app/data/game_code.h"
#include "app/data/log_datas.h"
#include "app/data/settings_datas.h"
#include "app/screen.h"
#include "app/sound/snd.h"
#include "engine/content/word_table.h"
#include "startup/login_datas.h"
#include "tables/base/table_common.h"
#include "tables/poker/cards/card_controller.h"
#include "tables/poker/cards/card_face.h"
#include "tables/poker/cards/card_inputs.h"
#include "tables/poker/room/game_room_info.h"
#include "tables/poker/views/player_info_controller.h"

namespace client {

FIELDS(BadugiGameController, CardChangeBoard, Button_CardSelect_UP, Button_CardSelect_Down,
       Button_CardChange_Enable, Button_CardChange_Disable, ObjSection, AniSection)
METHODS(BadugiGameController, OnButtonChange, OnButtonPass, OnButtonChange_0, OnButtonChange_1,
        OnButtonChange_2, OnButtonChange_3, RunAutoChangeCard)

namespace {

constexpr int kDraws = 3, kHandSize = 4;

// The draw round that the game is in, by the state that the server names; -1: none.
int DrawOfState(int state) {
  constexpr int kFirstDrawState = 10;
  // States 10, 11 and 12 give rounds 0, 1 and 2, while 9 or 13 gives -1.
  return state >= kFirstDrawState && state < kFirstDrawState + kDraws ? state - kFirstDrawState
                                                                      : -1;
}

}  // namespace

const CardGame& BadugiGameController::Game() const {
  static constexpr CardGame::Ranking ladder[] = {
      {7, "TEXT_GCTR_CARD_BDC_GOLF"},  {6, "TEXT_GCTR_CARD_BDC_SECOND"},
      {5, "TEXT_GCTR_CARD_BDC_THIRD"}, {4, "TEXT_GCTR_CARD_BDC_MADE"},
      {3, "TEXT_GCTR_CARD_BDC_BASE"},  {2, "TEXT_GCTR_CARD_BDC_TWOBASE"},
      {1, "TEXT_GCTR_CARD_BDC_TOP"}};
  // The descriptor and its ladder are static, so the returned reference stays valid after the
  // call.
  static constexpr CardGame game{.code = GAME_CODE_BADUKI,
                                 .logWord = "Lowbaduki_",
                                 .playLogKey = "Play_Lowbaduki",
                                 .playCount = &LogDatas::BadugiPlayCnt,
                                 .buttonOrder = &SettingsDatas::BetButtonOrderBaduki,
                                 .ownCardStep = 55,
                                 .otherCardStep = 52,
                                 .ladder = ladder,
                                 .lowestJackpotHand = 7,
                                 .winMoneyClip = "LB_eft_winmoney",
                                 .ownProfilePopup = "Popup_LB_Miniprofile_family_mine",
                                 .otherProfilePopup = "Popup_LB_Miniprofile_family_ingame"};
  return game;
}

// --- entering -----------------------------------------------------------------------------------

void BadugiGameController::ReloadGameRoomInfo() {
  Base::ReloadGameRoomInfo();
  GameRoomInfo& room = Room();
  // Puts every player's three counters back from the reloaded room data. A count of -1 means that
  // the player has not drawn in that round.
  for (const GameRoomInfo::Player& player : room.RoomInfo.uiGame)
    for (int round = 0; round < kDraws; ++round)
      room.BD_ShowCardChangeAnimation(room.TransSeatNumber(player.seatNum), round,
                                      ItemAt(player.countCardChange, round));
  // Back in a round in which he has drawn, the player must not be offered the board again.
  const GameRoomInfo::Player* me = room.GetPlayerInfo(room.MySeatNum);
  const int round = DrawOfState(room.RoomInfo.pg.nState);
  if (me && round != -1 && ItemAt(me->countCardChange, round) >= 0) {
    // The section has to be shown first: entering a new round sets BD_ThisChangeTurnComplete to
    // false, which would undo the next line.
    BD_ShowChangeSection(round);
    room.BD_ThisChangeTurnComplete = true;
  }
}

void BadugiGameController::OneGame_Initialize() {
  BD_MyCardList.clear();
  Base::OneGame_Initialize();
  // With BD_MyCardList emptied above, hiding the board also leaves the change button in its
  // disabled form.
  ShowCardChangeBoard(false);
  // An automatic pass still pending from the last hand would otherwise fire in the new one.
  StopUserChangeCardDelay();
  Room().BD_MyChangeCardComplete = false;
  InitializeChangeCardNum();
  HideAllSectionEffect();
}

void BadugiGameController::Restriction_Status_Ntf(Msg<Kavrin::Lobby::Restriction_Status_Ntf> m) {
  Base::Restriction_Status_Ntf(m);
  Managers::Data().Login().RestrictionStatusNtf = m;
}

// --- dealing ------------------------------------------------------------------------------------

void BadugiGameController::StartDeal(DistCardActionInfo deal) {
  StartRoutine(_DistCardAction(std::move(deal)));
}

// The deal is taken by value because the coroutine goes on using it after each wait, when the
// caller's copy may be gone.
Routine BadugiGameController::_DistCardAction(DistCardActionInfo deal) {
  co_await DealEntries(deal);
  co_await Seconds(CardDistMoveDelayTime);
  RebuildMyHand(deal, kHandSize);
  // This follows RebuildMyHand because it reads the cards that lie under the hand grid. The cards
  // in AutoExCardList come up already selected.
  SettingMyCardList(deal.AutoExCardList);
  if (deal.InCard) ReportDealEnd(deal);
  // A hidden deal ends here: the hand is in place, but no score, made effect or hand name is shown
  // for it.
  if (deal.ISHidde != 0) co_return;
  if (deal.InCard && !deal.Jokbo.empty()) RefreshMyFullScore(deal.Jokbo, 0);
  if (deal.InCard && !Room().IsDieInGame()) Room().CheckAndShowMadeEffect(deal.nJokbo);
  if (deal.nJokbo != -1) ShowMyHand(deal);
}

// The player's own cards are wrapped, so that he can touch them.
void BadugiGameController::DressCard(Ref<SceneObject> card, const CardOrder& order) {
  if (order.CreateType != CARD_CREATE_TYPE::CARD_CREATE_PLAYER_HAND ||
      order.SeatNum != Room().MySeatNum)
    return;
  // The grid is read before the card moves, since the wrapper takes the card's place there and the
  // card then goes under the wrapper.
  const Ref<SceneObject> grid = card->Parent();
  auto wrapper =
      Managers::AssetBundle().InstantiateFromBundle<CardTouchController>("ButtonCardTouch", grid);
  if (!wrapper) return;
  PlaceUnder(*wrapper->object, grid, order.StartPos);
  PlaceUnder(*card, wrapper->object);
  wrapper->pController = this;
  wrapper->CardIndex = order.HandIndex;
  wrapper->CardNum = order.CardNum;
  // A card that is still face down can't be chosen, so its wrapper loses the button.
  if (order.CardNum == BackCardNum) wrapper->RemoveButton();
}

void BadugiGameController::ScrollScoreList(int row) {
  // Rows 0 to 3 leave the list at its base, and from row 4 on it moves by the overhang. The offset
  // is added to the fixed base position, so repeated calls don't add up.
  gradeScoreList->SetLocalPosition(ScoreGridBasicPosition +
                                   Vec3{0, row >= 4 ? ScoreListOverhang() : 0});
}

// --- the draw board -----------------------------------------------------------------------------

void BadugiGameController::ShowCardChangeBoard(bool show) {
  if (!CardChangeBoard) return;
  // The list is read again before the board appears, so that the buttons match the hand. Without
  // suggestions this leaves the marks on the cards as they are.
  if (show) SettingMyCardList();
  CardChangeBoard->SetActive(show);
  RefreshChangeButton();
}

// Rebuilds the list in the order of the grid's children, so an index is a place in the hand. A
// child without a controller leaves a null entry, which keeps the later places right and is why
// the loops over this list test each card. Without a seat the list stays empty.
void BadugiGameController::SettingMyCardList(const std::vector<int>& suggested) {
  BD_MyCardList.clear();
  if (Room().MySeatNum != -1)
    for (const Ref<SceneObject>& held : ChildrenOf(HandGridAt(0)))
      BD_MyCardList.push_back(PartOf<CardController>(held));
  for (int card : suggested) SettingCardAutoSelected(card);
  RefreshSelectCardButtons();
  RefreshChangeButton();
}

void BadugiGameController::SettingCardAutoSelected(int card) {
  // A suggested number that is not in the hand is passed over.
  for (const Ref<CardController>& held : BD_MyCardList)
    if (held && held->FinalCardNum == card) return held->SetCardSelect(true);
}

void BadugiGameController::SetCardSelectionToggle(int index, bool forceFalse) {
  // What is chosen ahead goes out as it is, so its cards must not seem to change.
  if (!forceFalse && Room().BD_ReserveChange_Num != -1) return;
  // With forceFalse the card can only be deselected, even while a reservation is pending.
  // Otherwise its mark flips.
  if (Ref<CardController> card = ItemAt(BD_MyCardList, index))
    card->SetCardSelect(!forceFalse && !card->CurrentSelected);
  RefreshSelectCardButtons();
  RefreshChangeButton();
}

void BadugiGameController::SetAllCardSelected(bool selected) {
  // This changes the cards alone. The select and change buttons follow at their next refresh.
  for (const Ref<CardController>& card : BD_MyCardList)
    if (card) card->SetCardSelect(selected);
}

void BadugiGameController::RefreshSelectCardButtons() {
  for (int i = 0; i < std::ssize(BD_MyCardList); ++i) {
    const Ref<CardController> card = ItemAt(BD_MyCardList, i);
    const bool isSelected = card && card->CurrentSelected;
    SetShown(ItemAt(Button_CardSelect_UP, i), !isSelected);
    SetShown(ItemAt(Button_CardSelect_Down, i), isSelected);
  }
}

void BadugiGameController::RefreshChangeButton() {
  // An empty hand counts as nothing selected, so the disabled button shows.
  const bool any = std::ranges::any_of(
      BD_MyCardList, [](const Ref<CardController>& card) { return card && card->CurrentSelected; });
  SetShown(Button_CardChange_Enable, any);
  SetShown(Button_CardChange_Disable, !any);
}

// Closes the player's draw. With cards 1 and 3 of the list marked, positions becomes {1, 3}, cards
// holds their numbers and count is 2. On a pass the loop doesn't run, so both lists stay empty and
// count is 0.
void BadugiGameController::FinishCardSelect(bool change) {
  std::vector<int> positions, cards;
  for (int i = 0; change && i < std::ssize(BD_MyCardList); ++i) {
    const Ref<CardController> card = ItemAt(BD_MyCardList, i);
    if (!card || !card->CurrentSelected) continue;
    positions.push_back(i);
    cards.push_back(card->FinalCardNum);
  }
  // A change without a marked card is ignored and the board stays open.
  if (change && cards.empty()) return;

  GameRoomInfo& room = Room();
  // The count is taken before the lists are moved away below.
  const int count = static_cast<int>(cards.size());
  const bool isMyTurn = room.CurrentTurnSeatNum == room.MySeatNum;
  room.BD_ThisChangeTurnComplete = true;
  ShowCardChangeBoard(false);
  CreateAllBetButtonDisable();
  // A change chosen ahead keeps its marks, so the player still sees what he has reserved. A pass,
  // or a choice sent now, clears them.
  if (isMyTurn || !change) SetAllCardSelected(false);
  if (isMyTurn) return room.BD_SendCardChangeInfo(count, std::move(positions), std::move(cards));
  // A pass chosen ahead is stored as 0, which differs from the -1 that stands for no reservation.
  room.BD_ReserveChange_Num = count;
  room.BD_ReserveChange_PosIndex = std::move(positions);
  room.BD_ReserveChange_CardIndex = std::move(cards);
}

bool BadugiGameController::CheckBlankCardSP(const std::vector<int>& cards, int card) {
  return std::ranges::count(cards, card) > 0;
}
bool BadugiGameController::CheckBlankCardBD(const std::vector<int>& cards, int card) {
  return !CheckBlankCardSP(cards, card);
}

void BadugiGameController::CheckUserChangeCardDelay() {
  // Cancelling first makes a second call restart the full TurnTime instead of leaving two timers.
  // Invoke takes the method by name, so a rename must reach these strings too.
  StopUserChangeCardDelay();
  Invoke("RunAutoChangeCard", TurnTime);
}
void BadugiGameController::StopUserChangeCardDelay() { CancelInvoke("RunAutoChangeCard"); }

void BadugiGameController::RunAutoChangeCard() {
  // Running out of time passes, so cards that are marked but not confirmed are not exchanged.
  if (!Room().BD_MyChangeCardComplete) OnButtonPass();
}

// --- rounds and counters ------------------------------------------------------------------------

void BadugiGameController::BD_ShowChangeSection(int round) {
  constexpr std::array kStates{"LB_BetTimeInfo_Morning", "LB_BetTimeInfo_Afternoon",
                               "LB_BetTimeInfo_Evening"};
  constexpr std::array kVoices{SND::SND_V_F_CUTSTAGE_M, SND::SND_V_F_CUTSTAGE_A,
                               SND::SND_V_F_CUTSTAGE_N};
  GameRoomInfo& room = Room();
  // A repeated call for the current round stops here. Otherwise it would clear the completion flag
  // in the middle of the round and offer the draw again.
  if (std::exchange(room.CurrentSection, round) == round) return;
  room.LastTurnSeatNum = -1;
  room.SetFreeBetReserveInfo();
  room.RemoveAllAnimationClips();
  room.BD_ThisChangeTurnComplete = false;
  SetShown(ObjSection, true);
  // A round outside 0 to 2 has still reset the room state above, but has no clip or voice.
  if (round < 0 || round >= kDraws) return;
  if (AniSection) AniSection->Play(ItemAt(kStates, round));
  PlayVoice(ItemAt(kVoices, round));
}

void BadugiGameController::HideAllSectionEffect() {
  if (AniSection) AniSection->Play("LB_BetTimeInfo_Ready_Idle");
}

void BadugiGameController::SettingChangeCardNum(int position, int round, int count) {
  Ref<PlayerInfoController> panel = PanelAt(position);
  Ref<AniChangeCardNum> counter = panel ? ItemAt(panel->BD_ChangeNum, round) : nullptr;
  if (counter && count != -1) counter->SetData(count);
  // A count of 0 is shown, as the seat has drawn and kept its cards. Only -1 hides the counter.
  SetShown(counter, count != -1);
}

void BadugiGameController::InitializeChangeCardNum() {
  for (int position = 0; position < std::ssize(PlayerObj); ++position)
    InitializeChangeCardNum(position);
}

void BadugiGameController::InitializeChangeCardNum(int position) {
  for (int round = 0; round < kDraws; ++round) SettingChangeCardNum(position, round, -1);
}

void BadugiGameController::Describe(Description& out) {
  Base::Describe(out);
  // Rounds count from 0 inside and from 1 in the text, so round 0 reads "draw 1 of 3".
  if (Room().CurrentSection != -1)
    out.Add(Format("draw {0} of {1}", int64_t{Room().CurrentSection} + 1, kDraws));
  for (int i = 0; i < std::ssize(BD_MyCardList); ++i) {
    const Ref<CardController> card = ItemAt(BD_MyCardList, i);
    if (!card) continue;
    const std::string words = card->Face()->InWords(), name = Format("Card {0}", i + 1);
    // The two buttons of a place are labelled by what pressing them does: one marks the card, the
    // other takes the mark back.
    out.Label(PartOf<Button>(ItemAt(Button_CardSelect_UP, i)), Say("Select {0}", words), name);
    out.Label(PartOf<Button>(ItemAt(Button_CardSelect_Down, i)), Say("Keep {0}", words), name);
  }
}

}  // namespace client
