// The player at a seat: taking and leaving it, its restoration, and its words for the terminal.
#include "tables/blackjack/seat/blackjack_player.h"

#include "app/data/channel.h"
#include "app/data/mediator.h"
#include "app/navigation/scene_navigator.h"
#include "app/screen.h"
#include "engine/content/word_table.h"
#include "engine/ui/layout.h"
#include "features/profile/avatar.h"
#include "features/profile/members.h"
#include "tables/base/ask_game.h"
#include "tables/base/casino_widgets.h"
#include "tables/base/seat_effects.h"
#include "tables/base/table_effects.h"
#include "tables/blackjack/cards/blackjack_dealer.h"
#include "tables/blackjack/common.h"
#include "tables/blackjack/controls/small_controls.h"
#include "tables/blackjack/seat/blj_coin_pot.h"
#include "tables/blackjack/views/decision_popups.h"

namespace client {

using namespace blackjack;

// These are the fields that belong to the scene. The effects are filled by BindingAsset instead,
// and the state by Init and the methods after it.
FIELDS(BlackjackPlayer, deckList, coinPot, chipPool, nickName, multiNickName, money, SavingGold,
       TxtConsecutiveWin, mainBetSign, sideBetSign, Side21Plus3BetSign, insuranceBetSign,
       mainBetChangeGold, sideBetChangeGold, Side21Plus3BetChangeGold, insuranceBetChangeGold,
       totalChangeGold, playerImage, frameView, Members, roomKingIcon, ImgPPBet, Img21Plust3,
       emoticon, bgImageAfter, turnTimer, bgImageBefore, btnMainBet, btnSideBet, btnMainBetCancel,
       btnMPBetCancel, btnJoin, btnMultiJoin, btnOpen, btnClose, btnProfile, betGuide, myPlayer,
       myTurn, goldsavingani, handHit, handStand, handSplit, handDoubleDown, handSurrender,
       EffectRoot, FxLevelUpRoot, miniProfilePos, betRoot, joinBeforeObj, joinAfterObj,
       userTextInfoRoot, btnMultiStandUp, imgClosed, reserveExit, HotTimeIcon, SavingGoldLimit,
       SavingGoldLimit1, btnBetX2, betX2NotEnoughGold, OverBetNoti, MaxOverBetNoti, maxBetEnd,
       BetCompleteMark, LargestGetMoneyMark, ConsecutiveWinMark, doubleDownEffect, BetPPNormal,
       Bet21Plus3Normal, UserInfoLayoutGroup, Eft_Bj_Goldrefil, Eft_Bj_goldmileage,
       GoldSavingFullScript, SideBetPrizeTime, CoinMoveTime, SurrenderAniTime)
METHODS(BlackjackPlayer, OnClickTakeSeatReq, OnClickTakeSeatMultiReq, OnClickOpenSeatReq,
        OnClickCloseSeatReq, OnClickBlackJackStandUp_Req, OnClickMultiStandUp, OnClickMiniProfile,
        OnClickMainBettingReq, OnClickMainBettingX2Req, OnClickSideBettingReq,
        OnClick21Plus3BettingReq, OnClickMainBetCancel, OnClickMPBetCancel)

// --- set-up -------------------------------------------------------------------------------------

void BlackjackPlayer::Init(Ref<BlackjackGameSceneRoot> root, int seatNum) {
  // This must be set before anything that asks for the player's record, since PlayerInfo and
  // IsMyPlayer both go through SceneRoot.
  SceneRoot = root;
  SeatNum = seatNum;
  Dealer = root->dealer;
  // Clear and HasStep use this queue without a null check, so Init has to run before either of
  // them.
  procScript = ProcScript::AddTo(*this);
  // With false the seat counts as free and IsMyPlayer isn't evaluated, so no player record is
  // needed yet.
  ShowTaken(false);
  HideAll(emoticon, myTurn, mainBetSign, sideBetSign, Side21Plus3BetSign, insuranceBetSign,
          ConsecutiveWinMark, LargestGetMoneyMark);
  ShowGoldBank(false, 0);
  InteractableMainBet(false);
  if (GoldSavingFullScript) GoldSavingFullScript->Init(GAME_CODE_BLACKJACK);
  mainBetChipInfo.betType = TBUTTON_TYPE_MAIN_BET;
  sideBetChipInfo.betType = TBUTTON_TYPE_SIDE_BET;
  Side21Plus3BetChipInfo.betType = TBUTTON_TYPE_21PLUS3SIDE_BET;
  insuranceChipInfo.betType = TBUTTON_TYPE_NONE;
  // A digit in the object's name overrides the seatNum passed in. Without one, the argument stays.
  InitSeatNum();
  for (int index = 0; const auto& deck : deckList) {
    deck->ownerPlayer = this;
    deck->deckIndex = index++;
  }
}

void BlackjackPlayer::InitSeatNum() {
  // The lowest number found anywhere in the name wins, not the first one written: a name with "10"
  // in it gives 0.
  for (int number = 0; number < BlackjackData::kSeats; ++number)
    if (object->name.find(std::to_string(number)) != std::string::npos) {
      SeatNum = number;
      return;
    }
}

void BlackjackPlayer::BindingAsset() {
  // The effect hangs under the table's common root, so it is moved onto the spot of its bet. The
  // position is copied once; the effect doesn't follow if the spot moves later.
  auto prize = [&](std::string_view name, const Ref<Image>& spot) {
    Ref<SceneObject> effect = PlaceAsset(name, SceneRoot->SideBetEffetRoot, 0, false);
    effect->SetPosition(spot->object->Position());
    return effect;
  };
  PPMixEffect = prize("Eft_Bj_SideBet_PP_Mix", ImgPPBet);
  PPColorEffect = prize("Eft_Bj_SideBet_PP_Color", ImgPPBet);
  PPPerfectEffect = prize("Eft_Bj_SideBet_PP_Perfect", ImgPPBet);
  StraightFlushEffect = prize("Eft_Bj_SideBet_21p3_StraightFlush", Img21Plust3);
  TreeOfKindEffect = prize("Eft_Bj_SideBet_21p3_TreeOfKind", Img21Plust3);
  StraightEffect = prize("Eft_Bj_SideBet_21p3_Straight", Img21Plust3);
  FlushEffect = prize("Eft_Bj_SideBet_21p3_Flush", Img21Plust3);
  PairFlushEffect = prize("Eft_Bj_SideBet_21p3_Pair_Flush", Img21Plust3);
  Made21Plus3Effect = PlaceAsset("Eft_SideBet_21puls3", EffectRoot, 0, false);
  MaxBetEffect = PlaceAsset("Eft_Bj_Betting_Icon_Max", EffectRoot, 0, false, {-60, -190, 0});
  AllInBetEffect = PlaceAsset("Eft_Bj_Betting_Icon_AllIn", EffectRoot, 0, false, {-60, -190, 0});
  // The two guides are children of the bet spots themselves and need no position of their own.
  GuidePPBetEffect = PlaceAsset("Eft_Bj_betturn_Ppair", ImgPPBet->object, 0, false);
  Guide21Plus3Effect = PlaceAsset("Eft_Bj_betturn_21plus3", Img21Plust3->object, 0, false);
}

void BlackjackPlayer::OnDestroyed() {
  // Null at a seat that has never been drawn as somebody's first seat, see SetPlayerInfo.
  if (hotTime_) hotTime_->StopHotTimeEvent();
}

// --- the player ---------------------------------------------------------------------------------

bj::PlayerInfo& BlackjackPlayer::PlayerInfo() const {
  // SeatNum is the index into the room's records, and at() throws if it is out of range. The
  // reference points into the shared room data, so a change made through it is seen by everybody
  // who reads the record.
  return SceneRoot->Data.bljPlayerInfos.at(SeatNum);
}

bool BlackjackPlayer::IsMyPlayer() const { return SceneRoot->Data.IsMine(SeatNum); }

bool BlackjackPlayer::HasStep(std::string_view procName) const {
  return procScript->CurrentProcName() == procName || procScript->IsProcPending(procName);
}

void BlackjackPlayer::SetBalance(int64_t chips) {
  // The seats of one player share an ownerSeatNum and one balance. If seats 2 and 4 both have
  // owner 2, a call on either of them updates both records.
  for (bj::PlayerInfo& info : SceneRoot->Data.bljPlayerInfos)
    if (info.ownerSeatNum == ownerSeatNum()) info.chips = chips;
}

void BlackjackPlayer::ShowBalance(int64_t chips) {
  // The records come first, because SetPlayerInfo takes the amount it draws from them.
  SetBalance(chips);
  for (const auto& seat : SceneRoot->playerList)
    if (seat->ownerSeatNum() == ownerSeatNum()) seat->SetPlayerInfo();
}

void BlackjackPlayer::SetPlayerInfo() {
  const bj::PlayerInfo& info = PlayerInfo();
  // A negative seatNum marks the record of an empty seat; InitPlayer uses the same test.
  if (info.seatNum < 0) return;
  bool isFirst = IsOwnerSeat();
  SetShown(userTextInfoRoot, isFirst);
  SetShown(btnMultiStandUp, !isFirst);
  SetShown(multiNickName, !isFirst);
  // Further seats don't fetch the event, so hotTime_ can stay null there, and its users have to
  // check it.
  if (isFirst) {
    hotTime_ = Managers::Data().HotTimeEvent();
    WatchHotTime(Ref(this), GAME_CODE_BLACKJACK);
  }
  nickName->text = multiNickName->text = Utils::String::ConvertNickName(info.nickName, true);
  money->text = MoneyText(info.chips);
  // His stake is no reason to end what he has chosen for the hand.
  if (static_cast<float>(info.chips) < SceneRoot->MinBetMoney && IsMyPlayer() &&
      !SceneRoot->IsMadeMyBet()) {
    SceneRoot->autoBettingAutoButton->SetOn(false);
    SceneRoot->dealerRuleAutoButton->SetOn(false);
  }
  // A code of 0 or less leaves the picture as it was.
  if (int code = info.avatarCode; code > 0)
    playerImage->SetAvatar(info.playerId, CurrentAvatarCode(code));
  // A further seat shows the same avatar at half brightness.
  playerImage->SetColor(isFirst ? Color{1, 1, 1, 1} : Color{0.5f, 0.5f, 0.5f, 1});
  frameView->SetFrame(info.frameCode);
  Members->SetMembers(info.playerId, info.members_grade);
  SetShown(roomKingIcon, SceneRoot->Data.bljOwnerInfo.seatNum == SeatNum);

  // This goes by the account and not by the seat, so it also holds at the user's further seats.
  bool isMe = info.playerId == MyInfo::Instance().PID();
  ShowGoldBank(isMe, Mediator::GoldBank());
  // Without the bank line the rest moves down by 8 and closes up by 4.
  UserInfoLayoutGroup->padding.top = isMe ? 0 : 8;
  UserInfoLayoutGroup->spacing = isMe ? 0 : -4;
}

void BlackjackPlayer::ShowTaken(bool isTaken) {
  // The click handlers and Describe go by this flag, so it has to change together with the views
  // below.
  IsSeat = isTaken;
  SetShown(joinBeforeObj, !isTaken);
  SetShown(bgImageAfter, isTaken);
  SetShown(joinAfterObj, isTaken);
  // The order matters: IsMyPlayer is asked only for a taken seat.
  SetShown(myPlayer, isTaken && IsMyPlayer());
}

void BlackjackPlayer::SitDown() {
  // Drops the steps, bets and cards of whoever sat here before. The room's record must already
  // name the newcomer, because IsMyPlayer and SetPlayerInfo read it.
  Clear();
  ShowTaken(true);
  // Clear leaves these two marks alone, so without this line the newcomer would inherit them.
  HideAll(LargestGetMoneyMark, ConsecutiveWinMark);
  // While bets are open, the guide appears at once at the user's first seat, but at a further seat
  // only if he has already bet.
  if (IsMyPlayer() && SceneRoot->IsBettingStart && (IsOwnerSeat() || SceneRoot->IsMadeMyBet()))
    SetBetGuide(true);
  SetPlayerInfo();
  SceneRoot->RefreshTableSeatBtn(-1);
}

void BlackjackPlayer::StandUp() {
  Clear();
  // Clear doesn't touch this flag, so it is reset here.
  IsMultiJoin = false;
  ShowTaken(false);
  SetBetGuide(false);
  SceneRoot->RefreshTableSeatBtn(-1);
}

void BlackjackPlayer::SetReserveExit(bool isReserved) {
  IsReserveExit = isReserved;
  SetShown(reserveExit, isReserved);
}

void BlackjackPlayer::ShowStreak(bool show, int wins) {
  SetShown(ConsecutiveWinMark, show);
  // The old number stays in the text while the mark is hidden, so readers must check the mark
  // first, as PlayerInWords does.
  if (show) TxtConsecutiveWin->text = std::to_string(wins);
}

void BlackjackPlayer::Clear() {
  // The queue goes first, so that no waiting step works on the bets and hands that are reset
  // below.
  procScript->DeleteAllProc();
  SplitCount = CurTurnDeckIndex = PrevTurnDeckIndex = 0;
  CenterValue = 0;
  IsEvenMoney = IsSurrender = WasOfferedEvenMoney = WasOfferedInsurance = false;
  // The bank stays hidden until SetPlayerInfo or SetGoldMileage shows it again. Until then
  // ShowSavedGold does nothing.
  ShowGoldBank(false, 0);
  ClearBets();
  HideTurn();
  HideAll(mainBetChangeGold, sideBetChangeGold, Side21Plus3BetChangeGold, insuranceBetChangeGold,
          totalChangeGold, BetCompleteMark, handHit, handStand, handSplit, handDoubleDown,
          handSurrender, doubleDownEffect, PopupInsurance, PopupInsuranceAlert, PopupEvenMoney,
          Made21Plus3Effect, PPMixEffect, PPColorEffect, PPPerfectEffect, StraightFlushEffect,
          TreeOfKindEffect, StraightEffect, FlushEffect, PairFlushEffect, MaxBetEffect,
          AllInBetEffect);
  SetReserveExit(false);
  InteractableMainBet(false);
  // After a split the hands lie apart. They all return to the x that CenterOf gives for index 0,
  // ready for a single hand.
  for (const auto& deck : deckList) {
    deck->ClearDeck();
    deck->object->SetLocalPosition({BlackjackCardDeck::CenterOf(0), -24, 0});
  }
  // Clearing somebody else's seat must not stop the event, hence the check. OnDestroyed stops it
  // without asking whose seat it is.
  if (hotTime_ && IsMyPlayer()) hotTime_->StopHotTimeEvent();
}

// --- the snapshot -------------------------------------------------------------------------------

void BlackjackPlayer::InitPlayer() {
  // The seat number picks the record, so it is settled before PlayerInfo is first read below.
  InitSeatNum();
  Clear();
  SceneRoot->RefreshTableSeatBtn(-1);
  ShowTaken(PlayerInfo().seatNum >= 0);
  if (!IsSeat) return;
  bgImageBefore->Set(1);
  SetPlayerInfo();

  const bj::GameInfo& game = SceneRoot->Data.bljGameInfo;
  // This relies on the order of the enum: in a state after the dealer's turn the player is drawn,
  // but his bets and cards are not rebuilt.
  if (game.gameState > TBLACKJACKT_GAME_STATE_DEALERTURN) return;
  RestoreBets();
  for (const bj::BlackJackCardInfo& hands : game.playerCards.cardInfoList)
    if (hands.seatNum == SeatNum) RestoreCards(hands);
  // RestoreCards has already set CurTurnDeckIndex by now, so the clock starts for the right hand
  // of a split.
  if (game.gameState == TBLACKJACKT_GAME_STATE_USERTURN && game.turnSeatNum == SeatNum)
    RestoreTurn();
}

void BlackjackPlayer::RestoreBets() {
  const bj::GameInfo& game = SceneRoot->Data.bljGameInfo;
  for (const bj::ChipBettingInfo& bets : game.bettingInfo) {
    if (bets.seatNum != SeatNum) continue;
    for (const bj::ChipBetInfo& bet : bets.betting) {
      // Insurance has no stack in StackOf, so it is skipped here and restored from its own list
      // below.
      auto type = static_cast<bj::TCHIP_BET_BUTTONTYPE>(bet.betPotType);
      // Side bets are settled with the deal.
      if (bet.betChips < 1 || !StackOf(type) ||
          (type != TBUTTON_TYPE_MAIN_BET && game.gameState != TBLACKJACKT_GAME_STATE_BETTIME))
        continue;
      // The cap limits the chips in the pot, not the bet: 12,000,000,000 is recorded and written
      // in full, but drawn as 10,000,000,000. The chips go straight into the pot without flying,
      // so chipList stays empty.
      constexpr int64_t kMostShownAsChips = 10'000'000'000;
      Spot spot = SpotOf(type);
      spot.stack->chipCostSum = bet.betChips;
      spot.ShowAmount(bet.betChips);
      spot.pot->AddCoinInPotByValue(std::min(bet.betChips, kMostShownAsChips));
    }
  }
  // In the other states no insurance is restored, even if the list still has an entry for this
  // seat.
  if (game.gameState != TBLACKJACKT_GAME_STATE_INSURANCE) return;
  for (const bj::InsuranceBettingInfo& insurance : game.insuranceInfo)
    if (insurance.seatNum == SeatNum) {
      insuranceChipInfo.chipCostSum = insurance.insuranceChip;
      FillPot(*SpotOf(TBUTTON_TYPE_NONE).pot, insurance.insuranceChip);
    }
}

void BlackjackPlayer::RestoreTurn() {
  // The snapshot's remaining time has gone on running while the scene loaded, so that time and one
  // more second come off. With 12 seconds left and 3.5 spent loading, 7.5 remain.
  float loading = static_cast<float>(Clock::Real()) - Managers::Scene().timeCurSceneLoadStart;
  float left = static_cast<float>(SceneRoot->Data.bljGameInfo.remainSec) - (loading + 1);
  // If loading used up the time, no clock is started and the turn is left unmarked.
  if (left <= 0) return;
  RemainTurnTime = left;
  StartTurnTime = 5;
  PlayerTurnCheck();
}

void BlackjackPlayer::RestoreCards(const bj::BlackJackCardInfo& hands) {
  const bj::GameInfo& game = SceneRoot->Data.bljGameInfo;
  // Capped at the number of decks, so that Deck(index) in the loop below finds one for each index.
  int count = static_cast<int>(std::min(hands.cardList.size(), deckList.size()));
  // Three hands mean two splits; one hand or none means 0.
  SplitCount = std::max(count - 1, 0);
  if (SplitCount > 0 && Deck(hands.curCardListIndex)) {
    CurTurnDeckIndex = hands.curCardListIndex;
    // The hand in play trades places with each hand before it, nearest first: for index 2 that is
    // 2 with 1, then 2 with 0.
    for (int index = CurTurnDeckIndex - 1; index >= 0; --index)
      SwapDrawingOrder(CurTurnDeckIndex, index);
  }
  // Seats play in rising order, so a seat below the one whose turn it is has finished. With seat 3
  // to act, seat 1 has played, while 3 and 4 have not. During the insurance and before it, nobody
  // has.
  bool hasPlayed = SeatNum < game.turnSeatNum && game.gameState > TBLACKJACKT_GAME_STATE_INSURANCE;
  for (int index = 0; index < count; ++index) {
    const bj::BlackJackCardList& hand = HandOf(hands, index);
    for (int order = 0; order < CardsIn(hand); ++order)
      Deck(index)->AddCard(CardOf(hand, order), order, false);
    Deck(index)->SetScore(hand, hasPlayed);
  }
  // The hands are arranged after the loop, when they hold all their cards.
  SortDeckCenter(hands, hands.curCardListIndex, 0.1f);
  SortCard(hands.curCardListIndex, hands, 0.1f);
}

// --- the gold bank and the hot time -------------------------------------------------------------

void BlackjackPlayer::SetSavingGold(int64_t gold, int /*goldFloat*/) {
  SavingGold->text = Utils::Money::GetMoneyMarkString(gold, -1);
}

void BlackjackPlayer::ShowGoldBank(bool isMine, int64_t gold) {
  // The box around the text is switched as well, so no empty frame remains at other players'
  // seats.
  SavingGold->object->Parent()->SetActive(isMine);
  // Whether this text is shown later tells ShowSavedGold and PlayerInWords if the seat is the
  // user's own.
  SetShown(SavingGold, isMine);
  if (!isMine) return;
  SetSavingGold(gold, 0);
  // A further seat hides the box.
  if (GoldSavingFullScript && GoldSavingFullScript->IsActive())
    GoldSavingFullScript->CheckBankOverIcon(gold, 21);
}

void BlackjackPlayer::SetGoldMileage(const Kavrin::GoldSavingUserData& data) {
  // Data about another player hides the bank here and doesn't write his amount.
  ShowGoldBank(data.playerId == MyInfo::Instance().PID(), data.currentGold);
}

void BlackjackPlayer::ShowGoldMileageEft(const Kavrin::GoldSavingUserData& data) {
  // A bank that has reached its limit gets no effect. With a limit of 1,000, 999 still plays it
  // and 1,000 doesn't; the amount is refreshed in both cases.
  if (data.currentGold < data.limitGoldBank) {
    ShowAll(Eft_Bj_goldmileage);
    Eft_Bj_goldmileage->SetUI(data);
  }
  ShowSavedGold();
}

void BlackjackPlayer::ShowAllWinGoldMileageEft(const Kavrin::GoldSavingUserData& data,
                                               int winCount) {
  // The same limit applies as in ShowGoldMileageEft; only the effect differs, as it also takes the
  // number of wins.
  if (data.currentGold < data.limitGoldBank) {
    ShowAll(Eft_Bj_goldmileage);
    Eft_Bj_goldmileage->SetUIAllWin(data, winCount);
  }
  ShowSavedGold();
}

void BlackjackPlayer::ShowSavedGold() {
  if (!IsShown(SavingGold)) return;  // somebody else's seat
  StartRoutine(PlayOnce(goldsavingani));
  // The amount comes from Mediator and not from the data given to the callers, so Mediator has to
  // be up to date before they are called.
  ShowGoldBank(true, Mediator::GoldBank());
}

void BlackjackPlayer::OnHotTimeChange(bool isOn) { SetShown(HotTimeIcon, isOn); }

// --- requests -----------------------------------------------------------------------------------

namespace {
template <class Request>
Request AboutSeat(int seat) {
  // The messages carry the seat as 16 bits. Callers add whatever else their request needs.
  Request request;
  request.seatNum = static_cast<int16_t>(seat);
  return request;
}
}  // namespace

void BlackjackPlayer::OnClickTakeSeatReq() {
  // A tap can arrive after the seat has been taken, and is then dropped. The request itself
  // doesn't mark the seat as taken; SitDown does that.
  if (IsSeat) return;
  ShowSpinner();
  AskGame(AboutSeat<bj::BlackJackTakeSeat_Req>(SeatNum));
}

void BlackjackPlayer::OnClickTakeSeatMultiReq() {
  if (IsSeat) return;
  BlockBriefly();
  AskGame(AboutSeat<bj::BlackJackTakeSeatMulti_Req>(SeatNum));
}

void BlackjackPlayer::RequestSeatStatus(bool isClosed) {
  using enum Kavrin::TSEAT_STATUS;
  auto request = AboutSeat<Kavrin::ChangeSeatStatus_Req>(SeatNum);
  // The open and close buttons share this method and differ only in this value.
  request.seatStatus = isClosed ? TSEAT_STATUS_CLOSE : TSEAT_STATUS_OPEN;
  BlockBriefly();
  SendToGame(request);
}

void BlackjackPlayer::OnClickBlackJackStandUp_Req() {
  AskGame(AboutSeat<bj::BlackJackStandUp_Req>(SeatNum));
}

void BlackjackPlayer::OnClickMultiStandUp() {
  // The button is shown at everybody's further seats, so the owner is checked here.
  if (!IsMyPlayer()) return;
  // The button works as a switch. Without a reservation it asks to stand up; with one it asks to
  // cancel it. The flag itself is changed by SetReserveExit, not by the click.
  if (!IsReserveExit) {
    ShowSpinner();
    return OnClickBlackJackStandUp_Req();
  }
  auto request = AboutSeat<Kavrin::ReservationCancle_Req>(SeatNum);
  request.reservation = TRESERVATION_TYPE_STANDUP;
  SendToGame(request);
}

void BlackjackPlayer::OnClickMiniProfile() {
  // IsSeat is tested first, so the record of an empty seat isn't consulted.
  if (!IsSeat || !IsOwnerSeat()) return;
  auto request = AboutSeat<bj::BlackJackProfileInRoom_Req>(SeatNum);
  request.playerId = PlayerInfo().playerId;
  BlockBriefly();
  SendToGame(request);
}

// --- in words. People count the seats from 1. ---------------------------------------------------

void BlackjackPlayer::Describe(Description& out) {
  // The children are left out because the lines below tell the same in a fixed order.
  out.HideChildren();
  // Before Init there is no room to ask, so nothing is said.
  if (!SceneRoot) return;
  out.Line(Format("Seat {0}: {1}", SeatNum + 1, PlayerInWords()));
  DescribeLevelUp(FxLevelUpRoot, out);
  if (IsSeat) DescribeBets(out);
  // Hands without cards are skipped. The ">" appears only after a split, where it tells which hand
  // is in play.
  for (const auto& deck : deckList)
    if (deck->CardCount() > 0)
      out.Line((SplitCount > 0 && deck == CurrentTurnDeck() ? "> " : "  ") + deck->InWords());
  if (IsSurrender) out.Add("surrendered");
  if (IsEvenMoney) out.Add("even money");
  // Rounded up, so 2.3 seconds left are told as 3, and 0 is not told while time remains.
  if (IsMyTurn)
    out.Add(Format("{0}, {1} s", IsMyPlayer() ? "your turn" : "to act", std::ceil(RemainTurnTime)));
  if (IsMyTurn && IsMyPlayer()) out.CantWait();
  LabelButtons(out);
}

std::string BlackjackPlayer::PlayerInWords() const {
  // For an empty seat the method ends here, as the name and money texts may still hold the last
  // player's values.
  if (!IsSeat) return SceneRoot->Data.IsClosed(SeatNum) ? "closed" : "free";
  std::string words = Typed(nickName->text) + (IsMyPlayer() ? " (you)" : "");
  // The balance is told once, at the first seat, just as the screen hides it at the others.
  words += IsOwnerSeat() ? ", " + money->text + " chips" : ", a further seat";
  if (IsShown(roomKingIcon)) words += ", owner";
  if (IsShown(ConsecutiveWinMark)) words += Format(", won {0} in a row", TxtConsecutiveWin->text);
  if (IsReserveExit) words += ", leaves after this hand";
  // ShowGoldBank also turns the text on at the user's further seats, so without the owner check
  // the bank would be told there again.
  if (IsOwnerSeat() && IsShown(SavingGold)) words += ", chip bank " + SavingGold->text;
  return words;
}

void BlackjackPlayer::DescribeBets(Description& out) {
  constexpr std::pair<bj::TCHIP_BET_BUTTONTYPE, const char*> kBets[] = {
      {TBUTTON_TYPE_MAIN_BET, "bet"},
      {TBUTTON_TYPE_SIDE_BET, "pair"},
      {TBUTTON_TYPE_21PLUS3SIDE_BET, "21+3"},
      {TBUTTON_TYPE_NONE, "insurance"}};
  // The stake and the change are added independently, so a line may hold either or both: a sign of
  // 500 and a change of +500 give "bet 500 (+500)".
  for (auto [type, name] : kBets) {
    Spot spot = SpotOf(type);
    std::string words;
    if (IsShown(spot.sign)) words += " " + spot.sign->betSign->text;
    if (IsShown(spot.change)) words += " (" + Text::WithoutTags(spot.change->chipText->text) + ")";
    if (!words.empty()) out.Add(name + words);
  }
  if (IsShown(totalChangeGold))
    out.Add("in all " + Text::WithoutTags(totalChangeGold->chipText->text));
  const std::pair<Ref<SceneObject>, const char*> marks[] = {
      {BetCompleteMark, "ready"},
      {MaxBetEffect, "highest bet"},
      {AllInBetEffect, "all in"},
      {betX2NotEnoughGold, "not enough chips"},
      {OverBetNoti, "the side bet is too high"},
      {MaxOverBetNoti, "that is over the limit"},
      {maxBetEnd, "the limit is reached"}};
  // Several marks may be shown together, and each of them adds its words.
  for (const auto& [mark, words] : marks)
    if (IsShown(mark)) out.Add(words);
}

void BlackjackPlayer::LabelButtons(Description& out) {
  // Starts with a space so that it can follow a verb directly: seat 0 makes "Take seat 1".
  std::string seat = Format(" seat {0}", SeatNum + 1);
  out.Label(btnJoin, "Take" + seat);
  out.Label(btnMultiJoin, "Also take" + seat);
  out.Label(btnOpen, "Open" + seat);
  out.Label(btnClose, "Close" + seat);
  // Offered at any player's first seat, the user's or not. The labels after the next line are for
  // his own seats only.
  if (IsOwnerSeat()) out.Label(btnProfile, Say("Profile of {0}", nickName->text));
  if (!IsMyPlayer()) return;
  // The wording follows OnClickMultiStandUp, where the same button cancels a reservation that has
  // been made.
  out.Label(btnMultiStandUp->GetComponent<Button>(), (IsReserveExit ? "Keep" : "Give up") + seat);
  // Outside the betting time none of the bet buttons gets a label.
  if (!SceneRoot->IsBettingStart) return;
  std::string where = IsOwnerSeat() ? "" : " on" + seat;
  out.Label(btnMainBet, "Bet" + where);
  out.Label(btnBetX2->GetComponent<Button>(), "Twice the bet" + where);
  // The side bets and the ways to take bets back need a main bet first.
  if (!MadeBet()) return;
  // At the first seat that takes back the bets of all his seats, as "Reset" does.
  if (!IsOwnerSeat()) out.Label(btnMainBetCancel, "Take back the bet" + where);
  if (sideBetChipInfo.chipCostSum > 0) out.Label(btnMPBetCancel, "Take back the pair" + where);
  // An enabled image is what marks a side bet as open to be placed.
  if (ImgPPBet->IsEnabled()) out.Label(btnSideBet, "Pair" + where);
  if (Img21Plust3->IsEnabled()) out.Label(Img21Plust3->GetComponent<Button>(), "21+3" + where);
}

}  // namespace client
