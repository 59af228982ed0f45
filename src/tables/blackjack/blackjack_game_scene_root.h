/*
 * Declares the component that runs a Blackjack table: its state, the objects of its scene and the
 * methods that turn server messages into what the player sees. For a phase of the hand, a plain
 * method takes the message when it arrives, and a routine for the same message, such as
 * Proc_Insurance, plays it from the queue. What the player decides goes out through Request_
 * methods, and the replies come in as _Ans messages. Data describes the room and has to be filled
 * before InitGame, which builds the table from it. One player can hold several seats, so bets and
 * decisions carry a seat number.
 */
#pragma once
#include "app/navigation/scene_root.h"
#include "engine/ui/describable.h"
#include "tables/blackjack/blackjack_data.h"

namespace client {

// The class below uses these types only through Ref or by reference, so their names are enough
// here. Code that calls their members has to include their own headers.
class AllPlayerWinEffectContoller;
class BJ_Emoticon_UI;
class BlackjackAutoButton;
class BlackjackChipBettingRoot;
class BlackjackChipButton;
class BlackjackHandBettingRoot;
class BlackjackMiniProfile;
class Button_Cancle_Book;
class DealingShou;
class Endcarddec;
class FxLevelUp;
class game_roomNumber;
class MaxWinEffectManager;
class Notice21Plus3;
class NoticeAllPlayerWin;
class NoticePerfectPair;
class ShowHideScript;
struct LevelUpCommand;

// The Blackjack table. Each phase of a hand is a step, followed by a hold step on which the queue
// rests until the server announces the next phase. Seats, bets and notices are applied at once.
class BlackjackGameSceneRoot : public SceneRootBase, public Describable {
  COMPONENT(BlackjackGameSceneRoot, SceneRootBase)
 public:
  // Taken from BlackjackData, so that the scene and its data can't disagree on the number of
  // seats.
  static constexpr int maxPlayer = BlackjackData::kSeats;

  // --- state
  BlackjackData Data;
  Ref<ProcScript> procScript;
  // The braces value-initialise the enum, so it starts at the value 0 and not at whatever was in
  // memory.
  bj::TBLACKJACKT_GAME_STATE CurGameState{};
  Ref<BlackjackChipButton> CurrentChipBtn;
  Ref<BlackjackPlayer> CurTurnPlayer;
  // Starts at -1, which is no index into a list by seat, so a fresh table doesn't point at the
  // first entry.
  int CurTurnSeatNum = -1;
  Ref<BlackjackPlayer> ActingSeat;  // its action is with the server, which has not shown it yet
  bool IsBettingStart = false;
  float ChipBettingTime = 0;  // seconds left
  float MinBetMoney = 0;
  int MaxCards = 0, CurCards = 0;    // of the shoe
  bool showCancelReserveBtn = true;  // false: maintenance ends the stay, whatever is reserved
  bool IsPlayingMultiJoin = false;   // the player took a seat after the betting time
  bool IsOnEmoticon = true;          // those of other players are shown
  // Kept beyond the step that plays it: SetHandButton without arguments has to know what the deal
  // announced after that step is over.
  Msg<bj::BlackJackCardDeal_Ntf> CardDeal_Ntf;
  std::vector<Msg<Kavrin::OverMoney_InGame_Ntf>> OverMoneyList;  // of this hand
  // Splits OverMoneyList in two. With 5 entries and a value of 2, entries 0 and 1 came before the
  // result and entries 2 to 4 after it. Whoever clears the list has to set this back to 0 as well,
  // or it points past the end.
  size_t overMoneyBeforeResult = 0;             // so many of them came before the result
  // Starts empty, so its size has to be checked or set before a seat number is used as an index.
  std::vector<int64_t> BeforeRoundBettingInfo;  // by seat

  // --- seconds
  float FlyingCardTime1 = 0.1f;  // out of the shoe
  // The second leg of a card's flight. With the defaults, both legs together take 0.1 + 0.3 = 0.4
  // seconds.
  float FlyingCardTime2 = 0.3f;  // on to the hand
  float StartCardDealTime = 0.1f, FlyingCardClearTime = 0.8f, DeckChangeTime = 0.3f;
  float UserTurnResultTime = 0.8f, GameCleanTime = 0.9f, ResultAniTime = 1, MaxWinAniTime = 2;

  // --- in the scene
  Ref<SceneObject> MainCanvas, BGRoot, DealerRoot, WinEffectRoot, SideBetEffetRoot, DealingShoeRoot,
      EndCardDeckRoot, CardShuffleRoot, MiniProfileRoot, EmociconRoot, YellowFlyRoot;
  std::vector<Ref<SceneObject>> PlayersPopupRoot;
  std::vector<Ref<BlackjackPlayer>> playerList;
  Ref<ObjectPool> flyingCardPool;
  Ref<BlackjackChipBettingRoot> chipBettingRoot;
  Ref<BlackjackHandBettingRoot> handBettingRoot;
  Ref<BlackjackAutoButton> dealerRuleAutoButton, autoBettingAutoButton;
  Ref<ShowHideScript> DropdownMenu, Notice_Watching;
  Ref<Animator> dealerBurstShakeAni, Toast_1;
  Ref<Text> minBet, maxBet, Text_Remain_CardNum, Txt_RebetNoti, pass_noti_Text;
  Ref<game_roomNumber> game_RoomNumber;
  Ref<SpriteSetter> bgChannelEmblem;
  Ref<Button_Cancle_Book> button_Cancle_Book;
  Ref<SceneObject> betTimeTableCover, bgRuleNoInsurance, bgRuleInsurance, Button_Move,
      Button_MakeRoom, Button_Watch, Button_Quit, button_Menu, Button_Emoticon_On, BtnEmoticonOn,
      BtnEmoticonOff, BtnStartEffect, BtnStartDisable, RebetNoti, pass_noti;
  Ref<FxLevelUp> _fxLevelUpTemplate;

  // --- made from the bundles
  Ref<BlackjackDealer> dealer;
  // This member and the two after it have the same name as their class. Inside this class the
  // plain name then means the member, which is why the type is written with client:: in front.
  Ref<client::NoticePerfectPair> NoticePerfectPair;
  Ref<client::Notice21Plus3> Notice21Plus3;
  Ref<client::NoticeAllPlayerWin> NoticeAllPlayerWin;
  Ref<AllPlayerWinEffectContoller> AllWinEffectCtrl;
  Ref<MaxWinEffectManager> MaxWinEffMng;
  Ref<DealingShou> Eft_dealingchu;
  Ref<Endcarddec> endCardDec;
  Ref<BlackjackMiniProfile> miniProfile;
  Ref<BJ_Emoticon_UI> Emoticon_UI;
  Ref<Animator> Eft_Bj_cardshuffle, Eft_Bj_yellowfly, BetTimer, InsuranceEvenMoneyTimer;
  Ref<SceneObject> ContinueWinEffect, Eft_bj_emoticon_focus, Eft_Bj_yellowfly_check;

  // --- entry and re-entry
  Routine SetUp() override;
  Routine LoadResources() override;
  void SetQuickStgart_Ans(const bj::BlackJackQuickStart_Ans& answer);
  // Takes the same message as ReEntry, but that one is for a player who comes back while the table
  // is still open.
  void SetReEntryInfo(const bj::BlackJackReEntryInfo& info);
  void ReEntry(const bj::BlackJackReEntryInfo& info);  // back at the open table
  // Reads Data and takes no arguments, so a call before Data is filled would build the table from
  // default values.
  void InitGame();                                     // builds the table anew from Data
  void UpdateBGRules();
  void InitDelaerAndPlayers();
  void GameRestore();  // waits for the room to come back, and leaves if it does not
  void RestoreTimeoutCheck();

  // --- betting
  void Request_BJChipBetting(int64_t chips, bj::TCHIP_BET_BUTTONTYPE type, int seat, bool isMaxBet);
  void OnClickStartBet();
  void OnClickSameBettingChip();
  void OnClickResetBettingChip();
  void OnClickPassBet();
  void OnClickAutoBetting();
  void AutoBettingChip();
  void SetStartBtn(bool isActive);
  void UpdateBettingButtons();
  bool IsMadeMyBet() const;

  // --- the hand
  void DeleteAllWaitProc();
  void Request_BJAnimationEnd(bj::TBLACKJACKT_ANIEND_STATE aniEndState);
  // The seat goes along with the decision, because a player with several seats decides for each of
  // them separately. The same holds for even money below.
  void Request_BjInsuranceDecide(int result, int seat);
  void Request_BjEvenMoneyDecide(int result, int seat);
  bool IsMyTurn() const;
  void SetHandButton();  // as the deal has announced them
  // For cards and buttons that come with a message of their own, when those of the deal no longer
  // apply.
  void SetHandButton(const bj::BlackJackCardInfoList& cards, const bj::TurnButtonInfoList& buttons);
  void SetAutoOption();
  void OnClickApplyDealerRule();
  void CheckMyPlayGameLog(const bj::BlackJackGameResult_Ntf& result);
  void ShakeTable();

  // --- flying cards
  Ref<BlackjackCard> AllocFlyingCard(int cardIndex, bool isCounted);
  // The counterpart of AllocFlyingCard. A card taken for a flight has to be given back here when
  // the flight ends, or it stays out of the pool.
  void DeallocFlyingCard(Ref<BlackjackCard> card);
  // Returns the work to be done when the card lands, to be called at the end of the tween. The
  // hand is taken by value because that call comes later, when a reference into the message might
  // no longer be valid.
  std::function<void()> TweenAddCardOnComplete(Ref<BlackjackCard> card, Ref<BlackjackPlayer> seat,
                                               int cardIndex, int order, int deckIndex,
                                               bj::BlackJackCardList hand, bool noOpen,
                                               bool isDoubleDown);
  // The overload for the dealer, who never splits and so needs no deck index and no double-down
  // flag.
  std::function<void()> TweenAddCardOnComplete(Ref<BlackjackCard> card, Ref<BlackjackDealer> to,
                                               int cardIndex, int order);
  std::function<void()> TweenClearCardOnComplete(Ref<BlackjackCard> card);
  void SetCardCntInfo(int cur, int max);

  // --- seats and the menu
  Ref<BlackjackPlayer> GetSeatPlayer(int seat) const;  // none: no such seat
  Ref<BlackjackPlayer> MySeat() const;                 // the first one; none: the player watches
  // Use this where something concerns every hand of the player, since MySeat stops at the first
  // seat.
  std::vector<Ref<BlackjackPlayer>> MySeats() const;
  void PlayerSitDown(const bj::PlayerInfo& info);
  void PlayerStandUp(int seat);
  void RefreshTableSeatBtn(int changedSeat);
  void UpdateRoomKingIcon();
  void UpdateRoomOwnerInfo(Msg<bj::RoomOwnerInfo_Ntf> m);
  void UpdateMenuBtn();
  void OnClickOpenMenu();
  void OnClickMenuCancel();
  void OnClickMenuMove();
  void OnClickMenuMakeRoom();
  void OnClickMenuWatch();
  void OnClickMenuQuit();
  void Request_LeaveRoom();
  void ConfirmInviteFriendlyGame_Accept();
  void BackButtonUp();

  // --- toasts, emoticons and profiles
  void ShowToast1(std::string message);
  void ShowToast1(std::string message, float x, float y);  // at a local position
  void OnClickEmoticon();
  void OnClickCloseEmoticon();
  void OnClickEmoticonOn();  // the "on" switch, which switches them off
  void OnClickEmoticonOff();
  void ShowMiniProfile();

  void Describe(Description& out) override;

 protected:
  void OnCreated() override;
  void OnEnabled() override;
  void OnFrame() override;

 private:
  // A pointer to one of the routines below that take a message of type M. QueuePhase uses the same
  // M for the step and for its message, so pairing Proc_Insurance with an EvenMoney_Ntf doesn't
  // compile.
  template <class M>
  using Step = Routine (BlackjackGameSceneRoot::*)(Msg<M>);
  // How DrawCard brings a card out. The three values exclude each other, so a call can't ask for
  // Silent and FaceDown at once.
  enum class Draw { Loud, Silent, FaceDown };

  // --- blackjack_game_scene_root.cpp
  template <class Snapshot>
  void TakeRoom(const Snapshot& snapshot);
  void BindingAsset();
  void BindSeat(int seat);
  // This method and the three after it take no arguments and work from the members, so the state
  // of the room has to be stored before they run.
  void RestoreBetting();
  void OfferToRaise();
  void RestoreTurn();
  void RestoreMarks();
  Routine StartRestore();
  void NetworkReachability_ResetProcScript();
  void NetworkReachability_ResetGameState();
  void NetworkReachability_BettingTimeCrrection();
  // Queues a phase under two names: name is for the step that plays the message, holdName for the
  // rest that follows it. The message is handed over with the step because the step may start long
  // after the handler has returned.
  template <class M>
  void QueuePhase(std::string name, Step<M> step, Msg<M> m, std::string holdName);
  // Together with ListenToRoom and ListenToNotices this connects the handlers to their messages. A
  // new handler has to be connected as well, or nothing calls it.
  void ListenToHand();
  // The handlers are named after their message types. Within this class the plain name means the
  // method, so the type needs its bj:: or Kavrin:: prefix.
  void BlackJackChipBettingStart_Ntf(Msg<bj::BlackJackChipBettingStart_Ntf> m);
  void BlackJackCardDeal_Ntf(Msg<bj::BlackJackCardDeal_Ntf> m);
  void EvenMoney_Ntf(Msg<bj::EvenMoney_Ntf> m);
  void Insurance_Ntf(Msg<bj::Insurance_Ntf> m);
  void DealerCardFake_Ntf(Msg<bj::DealerCardFake_Ntf> m);
  void BlackJackUserTurn_Ntf(Msg<bj::BlackJackUserTurn_Ntf> m);
  // Answers the player's own request only. The cards and the outcome of the action come with
  // BlackJackUserTurnResult_Ntf, and ActingSeat marks the seat in between.
  void BlackJackUserTurn_Ans(Msg<bj::BlackJackUserTurn_Ans> m);
  void BlackJackUserTurnResult_Ntf(Msg<bj::BlackJackUserTurnResult_Ntf> m);
  void BlackJackDealerTurn_Ntf(Msg<bj::BlackJackDealerTurn_Ntf> m);
  void BlackJackGameResult_Ntf(Msg<bj::BlackJackGameResult_Ntf> m);
  void BlackJackGameClean_Ntf(Msg<bj::BlackJackGameClean_Ntf> m);
  template <class M>
  void ShowDecision(Msg<M> m);

  // --- root_betting.cpp
  Routine Proc_GameStart(Msg<bj::BlackJackGameStart_Ntf> m);
  Routine Proc_CountBettingTime(Msg<bj::BlackJackChipBettingStart_Ntf> m);
  void OpenMyBets();
  void OfferRebet();
  void PlayBetTimer();
  void CloseBetting();
  // A routine that is stopped early doesn't reach its last lines, so what must be put in order
  // when the countdown is cut short has its place here.
  void OnStop_Proc_CountBettingTime();
  bool RequestTableBet(bj::TCHIP_BET_BUTTONTYPE type);
  void BlackJackUserChipBetting_Ans(Msg<bj::BlackJackUserChipBetting_Ans> m);
  void BlackJackChipBettingResult_Ntf(Msg<bj::BlackJackChipBettingResult_Ntf> m);
  void BlackJackChipBettingEnd_Ntf(Msg<bj::BlackJackChipBettingEnd_Ntf> m);
  void NonAction_Ntf(Msg<bj::NonAction_Ntf> m);
  void ShowBetRefusal(int errorCode, Ref<BlackjackPlayer> seat);
  // A span doesn't own its numbers, so the message they lie in has to outlive the call and the
  // span must not be kept. The same goes for ShowStreaks.
  void ShowCompleteBets(std::span<const int16_t> isComplete);  // by seat
  // A template, so that one body serves several message types. A type that lacks a field the body
  // reads fails to compile where it is used.
  template <class M>
  void ShowBets(const M& m, bool isMine, bool resetsAll);
  void ShowStreaks(std::span<const int16_t> wins);

  // --- root_hand.cpp
  Routine CheckCutCard();
  // Unlike a Routine, this yields a value: the caller awaits it to get the card and then passes
  // that card to FlyToSeat or FlyToDealer.
  Task<Ref<BlackjackCard>> DrawCard(int cardIndex, Draw how);
  // Not a routine, so the calling step goes on while the card is in the air. What has to happen on
  // landing belongs in the callback from TweenAddCardOnComplete, which takes the same noOpen and
  // isDoubleDown flags.
  void FlyToSeat(Ref<BlackjackCard> card, Ref<BlackjackPlayer> seat, int deckIndex, int order,
                 const bj::BlackJackCardList& hand, bool noOpen = false, bool isDoubleDown = false);
  void FlyToDealer(Ref<BlackjackCard> card, int order, const bj::BlackJackCardList& hand);
  Routine WaitForSeats(std::string procName);
  void RefreshEmoticonPanel(bj::TBLACKJACKT_GAME_STATE state);
  Routine Proc_StartCardDeal(Msg<bj::BlackJackCardDeal_Ntf> m);
  void PrepareDeal(const bj::BlackJackCardDeal_Ntf& deal);
  Routine Proc_EvenMoney(Msg<bj::EvenMoney_Ntf> m);
  Routine Proc_Insurance(Msg<bj::Insurance_Ntf> m);
  // Even money and insurance share one timer, InsuranceEvenMoneyTimer, so the caller names the
  // animator state that fits its offer.
  Routine WaitForDecisions(std::string timerState);
  Routine Proc_DealerCardFake(Msg<bj::DealerCardFake_Ntf> m);
  // The hand is passed by value on purpose. A coroutine keeps copies of its value parameters
  // across each wait, while a reference could dangle after the first one. Keep to this for new
  // routines; plain methods such as PrepareDeal can take references.
  Routine RevealDealerBlackjack(bj::BlackJackCardList hand);
  Routine Proc_DealerTurn(Msg<bj::BlackJackDealerTurn_Ntf> m);
  Routine Proc_GameResult(Msg<bj::BlackJackGameResult_Ntf> m);
  Routine ShowOutcomes(Msg<bj::BlackJackGameResult_Ntf> m, int sign);
  void ShowAllWin(const bj::BlackJackGameResult_Ntf& result);
  void ClearTable();

  // --- root_turns.cpp
  void StopClocks();
  Routine Proc_UserTurn(Msg<bj::BlackJackUserTurn_Ntf> m);
  void ApplyDealerRule(Ref<BlackjackPlayer> seat, std::string_view caller);
  bool HasHandToPlay(const bj::BlackJackCardInfoList& cards) const;
  Routine Proc_UserTurnResult(Msg<bj::BlackJackUserTurnResult_Ntf> m);
  // ShowHit, ShowDoubleDown and ShowSplit take the same two arguments, so this can pass its own on
  // unchanged to the one that fits the action.
  Routine ShowAction(Ref<BlackjackPlayer> seat, Msg<bj::BlackJackUserTurnResult_Ntf> m);
  Routine ShowHit(Ref<BlackjackPlayer> seat, Msg<bj::BlackJackUserTurnResult_Ntf> m);
  Routine ShowDoubleDown(Ref<BlackjackPlayer> seat, Msg<bj::BlackJackUserTurnResult_Ntf> m);
  Routine ShowSplit(Ref<BlackjackPlayer> seat, Msg<bj::BlackJackUserTurnResult_Ntf> m);
  // A split leaves each hand with a single card, so a hand needs its second one before it can be
  // played.
  Routine DealSecondCard(Ref<BlackjackPlayer> seat, Msg<bj::BlackJackUserTurnResult_Ntf> m);

  // --- root_room.cpp
  void ListenToRoom();
  template <class M>
  void TakeSeat(Msg<M> m);
  void LeaveMySeat();
  void CountPlayers();
  void BlackJackStandUp_Ans(Msg<bj::BlackJackStandUp_Ans> m);
  void BlackJackStandUp_Ntf(Msg<bj::BlackJackStandUp_Ntf> m);
  void ChangeSeatStatus_Ans(Msg<Kavrin::ChangeSeatStatus_Ans> m);
  void ChangeSeatStatus_Ntf(Msg<Kavrin::ChangeSeatStatus_Ntf> m);
  void BanishFromRoom_Ans(Msg<Kavrin::BanishFromRoom_Ans> m);
  void BlackJackMoveRoom_Ans(Msg<bj::BlackJackMoveRoom_Ans> m);
  void BlackJackMakeRoom_Ans(Msg<bj::BlackJackMakeRoom_Ans> m);
  void BlackJackLeaveRoom_Ans(Msg<bj::BlackJackLeaveRoom_Ans> m);
  void ReservationCancle_Ans(Msg<Kavrin::ReservationCancle_Ans> m);
  void ShowReservation(Kavrin::TRESERVATION_TYPE reservation, std::string_view toastKey);
  Routine Proc_LeaveRoom(Msg<bj::BlackJackLeaveRoom_Ans> m);

  // --- root_notices.cpp
  void ListenToNotices();
  void Toast(std::string_view key);
  void ToastErrorCode(int errorCode);
  Routine ShowTost1(std::string message, Vec2 position);
  void Maintenance_Ntf(Msg<Kavrin::Lobby::Maintenance_Ntf> m);
  void Restriction_Status_Ntf(Msg<Kavrin::Lobby::Restriction_Status_Ntf> m);
  bool CasinoServerNotice_Ntf(Msg<Kavrin::CasinoServerNotice_Ntf> m);
  Routine Proc_CasinoServerNotice_Ntf(Msg<Kavrin::CasinoServerNotice_Ntf> m);
  void OverMoney_InGame_Ntf(Msg<Kavrin::OverMoney_InGame_Ntf> m);
  void GoldSavingBank_Ntf(Msg<Kavrin::GoldSavingBank_Ntf> m);
  // Static, because the answer depends on the entry alone and not on this table.
  static bool IsMySaving(const Kavrin::GoldSavingUserData& saving);
  void ShowMyGoldSaving(const std::vector<Kavrin::GoldSavingUserData>& savings, bool firstOnly);
  void ShowInsurance(const Kavrin::Lobby::MoneyInsurance_Ntf& notice);
  bool MoneyInsurance_Ntf(Msg<Kavrin::Lobby::MoneyInsurance_Ntf> m);
  Routine _MoneyInsurance(Msg<Kavrin::Lobby::MoneyInsurance_Ntf> m);
  void BlackJackEmoji_Ans(Msg<bj::BlackJackEmoji_Ans> m);
  void BlackJackEmoji_Ntf(Msg<bj::BlackJackEmoji_Ntf> m);
  void BlackJackProfileInRoom_Ans(Msg<bj::BlackJackProfileInRoom_Ans> m);
  template <class M>
  void ForwardToMiniProfile(Msg<M> m);
  void OnLevelUpCommand(const LevelUpCommand& command);

  Vec2 toastOriginLocalPosition;
  // Both routines run on after the call that starts them. The handles let a later toast or restore
  // reach the one that is still running.
  RoutineHandle toast_, restore_;
  Ref<AudioSource> betTimerAudio;
  Ref<FxLevelUp> _fxLevelUp;
  // Kept because ShowMiniProfile takes no arguments and has to find the profile here.
  Msg<bj::BlackJackProfileInRoom_Ans> _BlackJackProfileInRoom_Ans;
};

}  // namespace client
