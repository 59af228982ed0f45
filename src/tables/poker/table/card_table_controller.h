/*
 * Declares the common base of the card tables. A concrete game describes itself through Game() and
 * fills in the protected hooks, while the base turns server messages into changes on screen.
 * Messages that must wait their turn are handled by Proc_ routines, and the betting ones end by
 * telling _procScript they are done. Nearly all state is read through Room(), so the room has to
 * be updated before a refresh method is called. Seats are the server's numbers and positions are
 * places on this screen; Room().TransSeatNumber turns the first into the second.
 */
#pragma once
// What seven-card poker, joker poker and Badugi have in common. The controller keeps views only:
// the state is GameRoomInfo's, and every outcome the server's. Its source files are this folder.
#include "engine/animation/ease.h"
#include "engine/ui/describable.h"
#include "protocol/Kavrin/Lobby/Buddy_ConnectCheck_Ans.h"
#include "protocol/Kavrin/Lobby/InviteFriendlyGame_Ans.h"
#include "protocol/Kavrin/Lobby/InviteFriendlyGame_Ntf.h"
#include "protocol/Kavrin/Lobby/PromotionEnd_Ntf.h"
#include "protocol/Kavrin/Lobby/PromotionUserInit_Ntf.h"
#include "protocol/card_room.h"
#include "tables/base/common_messages.h"
#include "tables/poker/room/game_controller.h"
#include "tables/poker/room/game_room_info.h"

namespace client {

class ChipController;
class ItemScoreInfoController;
class LogDatas;
class PopupEmoticon;
class ProcScript;
class SettingsDatas;
class SpriteSetter;
class eft_goldget;
class popup_Friends_side;
enum class BANISHVOTE_TYPE : int;

// The figures and names in which the three games differ.
struct CardGame {
  // Pairs a hand's code with the key of its name; the ladder below is a run of these.
  struct Ranking {
    int code;
    std::string_view key;
  };

  int code;
  // Views own no text, so the strings behind them must live as long as the CardGame does. Literals
  // meet this.
  std::string_view logWord, playLogKey;
  // A pointer to a member, not to a counter: it names which field of LogDatas belongs to this
  // game, and has to be applied to an actual LogDatas object.
  int LogDatas::* playCount;
  // Works in the same way for the settings. ChosenButtons applies it to the player's settings, so
  // betting code needs no branch for each game.
  GameRoomInfo::ButtonOrder SettingsDatas::* buttonOrder;
  float ownCardStep, otherCardStep;  // between the places where dealt cards land
  // The span only refers to its entries, so the array behind it must outlive this object.
  std::span<const Ranking> ladder;   // the best first
  int lowestJackpotHand;
  std::string_view winMoneyClip;
  std::string_view ownProfilePopup, otherProfilePopup;
};

// Can't be created as it stands: a concrete table must at least define Game, StartDeal and
// ScrollScoreList. The other hooks have defaults.
class CardTableController : public GameController, public Describable {
  COMPONENT(CardTableController, GameController)
 public:
  static constexpr int GameStartMinimumNumber = 3;
  static constexpr std::array LogPlayCnt{1, 5, 10, 15, 50, 100, 500};

  Ref<SpriteSetter> Image_bi;  // the emblem; the seven-card table has none
  Ref<SceneObject> info_jackpot;
  // The first two are written together by RefreshTotalBetInfo from the room's totals; the jackpot
  // has its own refresh, which skips negative amounts.
  Ref<Text> Text_BetMoney_Total, Text_BetMoney_Call, Text_JackpotMoney;
  std::vector<Ref<SceneObject>> InviteFriendsBtn, Image_Boss;
  Ref<Button> Button_GameStart;
  Ref<SceneObject> ResultObj, ServerNoticeObj;
  std::vector<Ref<SceneObject>> Box_MyFullScore;  // the name of each seat's hand
  std::vector<Ref<Text>> Text_MyFullScore;
  // The children of this box are the only record of the button row. Their number decides the next
  // free slot, so anything placed here with a BetButtonController takes up a place.
  Ref<SceneObject> Box_BetButton;
  Ref<PopupEmoticon> popupEmoticon;
  Ref<SceneObject> Box_RoomInfo;
  Ref<Canvas> MainCanvas;
  Vec3 ScoreGridBasicPosition;
  // Blocks sending while true; MakeSendEmoticonEnabled clears it again.
  bool SendEmoticonDisable = false;
  // The betting steps call DoneProc on this without a null check, so it must be set before any of
  // them runs.
  Ref<ProcScript> _procScript;
  Ref<SceneObject> AllinAngel, chance_allin, chance_jokbohigh, chance_jokbolow;
  Ref<SceneObject> gradeScoreList;
  Ref<SceneObject> Friends_side, Button_move, Button_out, Button_Cancel_Invite;
  Ref<eft_goldget> getGold;
  Ref<SceneObject> GoldBankOverIcon, GameStartMessage;

  // Returns a reference, so an override has to hand out an object that outlives the call, such as
  // a static constant, and not a temporary.
  virtual const CardGame& Game() const = 0;
  void Describe(Description& out) override;

  // --- life cycle (life_cycle.cpp)
  Routine SetUp() override;
  void ReEntry(const Kavrin::PokerReEnterRoomInfo& info) override;
  void NetworkReachability_ResetGameState();
  void OneGame_Initialize() override;
  // Takes over a routine together with a name for it. A step has to report DoneProc on each way
  // out, as those in betting.cpp do, including the ones that find nothing to show.
  void AddProc(std::string procName, Routine step);
  void DeleteAllProc() override;
  void SendGameLog() const;
  static void SendPlayLog(int count, std::string_view event);
  void TestMessage() const;  // for developers: broadcasts an event notice

  // --- the room (room.cpp)
  virtual void ReloadGameRoomInfo();
  void CheckRoomType();
  void OnGoldLogo();
  void CheckStartButton();
  void CheckGoldRoomStartMessage();
  void OnButtonGameStart();
  virtual void OnButtonExit();
  void Request_ExitRoom() const { Room().Request_ExitRoom(); }
  void ExitReserve(int position, bool reserved) override;
  bool ReserveExitRoom() override;
  virtual void OnButtonMovingRoom();
  void ForgetRoomMove();  // one that was accepted; he may ask again
  void ShowMovingRoomButton(bool show) override;
  void BackButtonUp();
  void HidePopup();
  void ShowTopNotice(std::string text, float seconds) override;
  void Request_RoomGameInfo() const;
  void OnButtonShowGameRoomInfo();
  void Show_GameRoomPopupInfo(bool show);
  void Refresh_GameRoomPopupInfo();

  // --- seats (seats.cpp)
  Ref<PlayerInfoController> GetPlayerInfo(int seat) override;
  void ShowAllPlayers(bool show);
  void ShowAllActivePlayers() override;
  // Takes the server's seat number, whereas the icon methods further down take a position that has
  // already been translated. Both are plain ints, so the compiler won't catch a mix-up.
  void ShowPlayer(int seat, bool show) override;
  void RefreshPlayerInfo(int seat, bool refreshGold) override;
  void SettingPlayerAvata(int seat) override;
  void RefreshWaitUser() override;
  void RefreshRoomBoss(int seat) override;
  void CheckLossMoneyLimit();
  void UpdatePlayerLossMoneyLimit(int seat, bool atLimit) override;
  void Show_AllinIcon(int position, bool show) override;
  void Show_MaxIcon(int position, bool show) override;
  void Show_SideBetIcon(int position, bool show) override;

  // --- cards (dealing.cpp)
  void RunDistCardAction(const DistCardActionInfo& deal) override;
  void MoveCard(int card, int seat, int handIndex, bool isHidden);
  // `card` is its number; in the player's own Badugi hand, its place.
  void MoveDropCard(int card, int seat);
  Ref<SceneObject> CreateCard(int card, Ref<SceneObject> parent) override;
  Ref<SceneObject> CreateCard(const CardOrder& order) override;
  Ref<SceneObject> CreateCardUserHand(int card, int seat, int handIndex, bool resultOpen) override;
  void CreateHiddenCard(Ref<SceneObject> parent) override;
  void OpenPlayerCards(int seat, const std::vector<int>& cards);
  int RemoveHandCards(int seat, bool hide) override;
  void RemoveGridChild(int position);
  void ChangePlayerHandGridSpace(int seat, bool folded) override;

  // --- bets and chips (betting.cpp)
  void CreateBetButton(BETBUTTON_INDEX button, BETBUTTON_STATE state, int rawCode, int64_t amount,
                       bool enabled, bool reserveMode) override;
  // Clears the row itself before filling it. CreateBetButton only appends, so a caller who builds
  // a row one button at a time must call RemoveAllBetButtons first.
  void CreateAllBetButtonDisable() override;
  void RemoveAllBetButtons() override;
  int GetBetButtonBoxCount() const;
  // Marks or unmarks the first button with this code. An all-in button is set up with the all-in
  // code, whatever kind it was requested as.
  void BetButtonCheck(BETBUTTON_INDEX button, bool marked) override;
  void AllReserveBetButtonNotCheck() override;
  // Starts the player's turn timer afresh; StopUserBettingDelay cancels it. Stopping does not set
  // MyBettingComplete, so that flag has to be set separately when a bet is made.
  void CheckUserBettingDelay() override;
  void StopUserBettingDelay() override;
  // Started by its name as a string through Invoke, and cancelled in the same way. Renaming it
  // means changing those strings as well, which the compiler won't point out.
  void RunAutoBetting();
  void PlayBetAnimation(int seat, BETBUTTON_INDEX button, BETBUTTON_STATE state) override;
  // Expects a position, unlike PlayBetAnimation, which expects a seat and translates it. Passing a
  // seat here could clear another player's label.
  void RemoveBetState(int position) override;
  // Has an effect only once the bettor's time bar is hidden, so it belongs after PlayBetAnimation
  // for the same seat.
  void OtherUserBetAniUpdate(int seat) override;
  void InitAllinAngelUI();
  // Replaces the chips of the bet area with stacks for the whole amount; it does not add to those
  // already there.
  void CreateChips(int64_t amount, Ref<SceneObject> parent) override;
  void RemoveBetChips();
  void ThrowChips(int seat, int64_t amount) override;
  // Sends chips from the pot to the winner's place. It changes no amounts, and the pot's own
  // stacks stay until RemoveBetChips or CreateChips is called.
  void GetChipsForWinner(int seat, int64_t amount);
  // Takes no amounts because it reads TotalBetMoney and TotalCallMoney from the room, which must
  // therefore be up to date before the call.
  void RefreshTotalBetInfo() override;
  void RefreshJackpotMoney() override;

  // --- hands and results (result.cpp)
  void CreateScoreList();
  void AddScoreList(int code, int index, const std::string& name);
  void ChangeScoreList(int code) override;
  void ShowMyFullScore(bool show) override;
  void RefreshMyFullScore(std::string_view name, int position) override;
  // The span is a view of the caller's results, so they must stay in place for the length of the
  // call.
  void ShowResultBox(std::span<const Kavrin::GameOverInfo> results, bool show);
  void Initialize_ResultBox();
  void PlayLoseAnimation(int position, const std::string& name, bool allIn) override;
  // Resets the rank points added in this game, so that they are not carried into the next one.
  void OneGameComplete() { Room().addRankPoint = 0; }

  // --- the other players (social.cpp)
  void OnButtonEmoticon();
  void Show_Emotion(int position, int imageNo) override;
  void MakeSendEmoticonEnabled() { SendEmoticonDisable = false; }
  // This and the four after it each fix one position from 0 to 4 and pass it to the private method
  // that takes it as an argument. A table with more positions would need more of them.
  void OnButtonPlayerPopupInfo_0() { OnButtonPlayerPopupInfo(0); }
  void OnButtonPlayerPopupInfo_1() { OnButtonPlayerPopupInfo(1); }
  void OnButtonPlayerPopupInfo_2() { OnButtonPlayerPopupInfo(2); }
  void OnButtonPlayerPopupInfo_3() { OnButtonPlayerPopupInfo(3); }
  void OnButtonPlayerPopupInfo_4() { OnButtonPlayerPopupInfo(4); }
  void Show_PlayerPopupInfo(int position);
  void OnInviteBtn();
  void OnButtonInviteFriends();
  void ConfirmInviteFriendlyGame_Accept();  // the player has accepted one to another room
  void OnButtonCancelInvite(bool sendRejectPacket);
  void EndInviteChoice();
  void Show_BanishVoteWindow(int seat, int waitTime);  // asks whether to call a vote
  void Show_BanishVoteWindow(const std::string& pid, BANISHVOTE_TYPE type,
                             const std::string& message, int waitTime);

 protected:
  // What a result means for the player himself.
  struct MyResult {
    // A plain pointer that owns nothing. CloseResult is a routine and may run on over several
    // frames, so the result this points into has to stay alive until it has finished.
    const Kavrin::GameOverInfo* info = nullptr;  // null: he did not play
    bool bSaveInfo = false;                      // his gold is shown only at the end
  };

  void OnCreated() override;
  void OnEnabled() override;
  void OnFrame() override;

  // The one place the table gets the room from. It is static, so helpers without a controller at
  // hand can use it too, as the writing lambda in RefreshTotalBetInfo does.
  static GameRoomInfo& Room() { return GameRoomInfo::Instance(); }
  Ref<PlayerInfoController> PanelAt(int position) const;
  Ref<SceneObject> HandGridAt(int position) const;
  std::vector<Ref<ItemScoreInfoController>> ScoreRows() const;
  // Hides the labels for all positions but keeps them in place; RemoveBetState works on a single
  // position.
  void HideBetStates();
  void PlayGoldEffect(const Kavrin::GameOverInfo& mine);
  void ShowMyHand(const DistCardActionInfo& deal);
  // The parts of a deal.
  Routine DealEntries(DistCardActionInfo deal);
  // This and ReportDealEnd are ordinary calls, so a reference is enough. DealEntries is a routine
  // and takes the deal by value, because a reference could outlive the caller's object once the
  // routine is suspended.
  void RebuildMyHand(const DistCardActionInfo& deal, size_t mostCards);
  void ReportDealEnd(const DistCardActionInfo& deal) const;

  // --- where the games differ
  virtual void StartDeal(DistCardActionInfo deal) = 0;
  // Decides which card number is dealt for an entry. The default is the entry's own card, and an
  // override can substitute another without touching the entry.
  virtual int CardToDeal(const Kavrin::DistCardUser& entry) { return entry.card; }
  // Gets the order by a reference that can be changed, so an override edits it in place. By
  // default the order stays as it was built.
  virtual void AdjustFlight(CardOrder&) {}
  virtual Ref<SceneObject> ParentOfCard(const CardOrder& order);
  // After the card has been put under its parent, before its action starts.
  virtual void DressCard(Ref<SceneObject> /*card*/, const CardOrder&) {}
  // This and OnDrawRound do nothing by default, so an override has no base behaviour to preserve.
  virtual void OnDealRound() {}
  virtual void OnDrawRound(int /*round*/) {}
  virtual bool HasFolded(const GameRoomInfo::Player& player) const;  // by the entry's snapshot
  virtual void ScrollScoreList(int row) = 0;                         // -1: none is highlighted
  float ScoreListOverhang() const;  // how much of the list is out of view
  virtual bool ShowGoldWon(const Kavrin::GameOverInfo& mine);  // true: it is held back
  // Receives its own copy of MyResult, but the copy still holds the same info pointer, which may
  // be null when the player took no part.
  virtual Routine CloseResult(MyResult mine);
  // Sets how many positions OtherUserBetAniUpdate goes through. The default follows bAniIndex; a
  // game whose bet labels differ in number from that list overrides it.
  virtual size_t BetLabelCount() const { return bAniIndex.size(); }
  virtual void OnLeftRoom() {}
  // The defaults of this and the next hook describe the usual table: no vote with few players, and
  // the target is told of a vote. A game overrides just the one in which it differs.
  virtual bool MayVoteWithFewPlayers() const { return false; }
  virtual bool TellsVoteToTarget() const { return true; }
  virtual void Restriction_Status_Ntf(Msg<Kavrin::Lobby::Restriction_Status_Ntf> m);

 private:
  // life_cycle.cpp
  void DrawRoom();
  void ApplyRoom();
  void MarkFoldedSeats();
  // Declared without a body, so it can be used only where the definition can be seen, unless it is
  // instantiated there explicitly for the type that another file needs.
  template <class T>
  bool QueueUnlessLoading(Msg<T> m);
  bool Replay(const Msg<IRuxMsg>& parked);

  // room.cpp
  Routine Proc_EnterRoom_Ntf(Msg<Kavrin::EnterRoom_Ntf> m);
  Routine Proc_StartBtnEnable_Ntf(Msg<Kavrin::StartBtnEnable_Ntf> m);
  void ShowStartButtonFrom(int players);
  Routine CorShowGameStartMessageAfterTurnEnd();
  void UserOutRoom_Ntf(Msg<Kavrin::UserOutRoom_Ntf> m);
  Routine Proc_UserOutRoom_Ntf(Msg<Kavrin::UserOutRoom_Ntf> m);
  void ShowDeparture(const std::string& pid);
  void OutRoom_Ans(Msg<Kavrin::OutRoom_Ans> m);
  static void NoteThatExitIsAnswered();
  void ExitSubscript_Ntf(Msg<Kavrin::ExitSubscript_Ntf> m);
  void MovingRoom_Ans(Msg<Kavrin::MovingRoom_Ans> m);
  bool RoomHistory_Ans(Msg<Kavrin::RoomHistory_Ans> m);
  Routine Proc_RoomHistory(Msg<Kavrin::RoomHistory_Ans> m);
  bool OverMoney_InGame_Ntf(Msg<Kavrin::OverMoney_InGame_Ntf> m);
  Routine Proc_OverMoney(Msg<Kavrin::OverMoney_InGame_Ntf> m);
  Routine _MoneyInsurance(Msg<Kavrin::Lobby::MoneyInsurance_Ntf> m);
  Routine Proc_PromotionEnd_Ntf(Msg<Kavrin::Lobby::PromotionEnd_Ntf> m);
  Routine Proc_PromotionUserInit_Ntf(Msg<Kavrin::Lobby::PromotionUserInit_Ntf> m);

  // seats.cpp
  void EnableInviteButtons();
  void ClearCardLayer(int position);
  void RefreshGoldBankOverIcon();
  void ShowSeatIcon(std::string_view name, std::string_view clip,
                    const std::vector<Ref<SceneObject>>& anchors, int position, bool show);

  // dealing.cpp
  Routine Proc_StartCard_Ntf(Msg<Kavrin::StartCard_Ntf> m);
  Routine Proc_DistCard_Ntf(Msg<Kavrin::DistCard_Ntf> m);
  Routine Proc_BDCardExchangeStart_Ntf(Msg<Kavrin::BDCardExchangeStart_Ntf> m);
  Routine Proc_BDCardExchange_Ntf(Msg<Kavrin::BDCardExchange_Ntf> m);
  Routine Proc_BDCardExchange_Ans(Msg<Kavrin::BDCardExchange_Ans> m);
  Vec3 DealerPoint(int position) const;

  // betting.cpp
  Routine Proc_BettingTurn_Ntf(Msg<Kavrin::BettingTurn_Ntf> m);
  // Like the other routines here it takes its message by value, so the message stays with the
  // routine while it waits. A reference could be left dangling at the first wait.
  Routine Proc_UserBetting_Ntf(Msg<Kavrin::UserBetting_Ntf> m);
  Routine Proc_UserBetting_Ans(Msg<Kavrin::UserBetting_Ans> m);
  Routine Proc_JackpotMoney_Ntf(Msg<Kavrin::JackpotMoney_Ntf> m);
  const GameRoomInfo::ButtonOrder& ChosenButtons() const;
  // May return null when the pool has nothing to give, so callers have to check the result.
  Ref<ChipController> GetChip();
  // Also returns null if no parent can be found. The power selects the chip's value as a power of
  // ten, so 3 stands for a thousand.
  Ref<ChipController> CreateChip(int power, Vec3 position, Ref<SceneObject> parent);
  void CreateChipShadow(Vec3 position, Ref<SceneObject> parent);
  // Makes one flying chip for each unit of each digit, so the number of chips is the sum of the
  // digits and not the amount: 305 gives eight.
  void CreateMoveChips(int64_t amount, EFF_POS layer, Vec3 start, Vec3 end, float seconds,
                       Ease ease);

  // result.cpp
  void GameOverResult_Ntf(Msg<Kavrin::GameOverResult_Ntf> m);
  Routine Proc_GameOverResult_Ntf(Msg<Kavrin::GameOverResult_Ntf> m);
  Routine Proc_EndGame_Ntf(Msg<Kavrin::EndGame_Ntf> m);
  // The returned info is a pointer, so it must not be used after the result it was taken from is
  // gone.
  MyResult ShowOutcomes(const Kavrin::GameOverResult& result);
  bool ShowMyOutcome(const Kavrin::GameOverResult& result, const Kavrin::GameOverInfo& mine);
  // Takes the winner by value, so changes made to it while showing it do not reach the stored
  // result.
  void ShowWinner(Kavrin::GameOverInfo winner);
  void ShowTableEffect(const Kavrin::GameOverResult& result);
  void HideTurnMarks();
  void RestTurnBackgrounds();

  // social.cpp
  Ref<popup_Friends_side> FriendPanel() const;
  // The private end of the five numbered button methods above, which supply the position.
  void OnButtonPlayerPopupInfo(int position);
  void ImageChat_Ntf(Msg<Kavrin::ImageChat_Ntf> m);
  void UserProfile_InGame_Ans(Msg<Kavrin::UserProfile_InGame_Ans> m);
  void Buddy_ConnectCheck_Ans(Msg<Kavrin::Lobby::Buddy_ConnectCheck_Ans> m);
  void InviteFriendlyGame_Ans(Msg<Kavrin::Lobby::InviteFriendlyGame_Ans> m);
  void InviteFriendlyGame_Ntf(Msg<Kavrin::Lobby::InviteFriendlyGame_Ntf> m);
  Routine CheckInviteLimitTime(double timeStamp);
  void Banish_Ans(Msg<Kavrin::Banish_Ans> m);
  void BanishCancel_Ans(Msg<Kavrin::BanishCancel_Ans> m);
  void BanishRemindCount_Ntf(Msg<Kavrin::BanishRemindCount_Ntf> m);
  void BanishVote_Ans(Msg<Kavrin::BanishVote_Ans> m);
  void BanishVoteResult_Ntf(Msg<Kavrin::BanishVoteResult_Ntf> m);
  bool RefuseVoteOfFewPlayers() const;

  RoutineHandle startMessageWait_, inviteLimit_;
  double exitPressed_ = -1;  // when the player last asked to leave
};

}  // namespace client
