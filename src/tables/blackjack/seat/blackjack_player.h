#pragma once
#include "engine/ui/describable.h"
#include "tables/blackjack/seat/blackjack_chip.h"

namespace client {

class Avatar;
class BlackjackBetSign;
class BlackjackChangeGold;
class BlackJackEvenMoneyPopup;
class BlackJackInsuranceAlertPopup;
class BlackJackInsurancePopup;
class Eft_bct_goldmileage;
class Eft_bct_Goldrefil;
class FrameView;
class GoldSavingFull;
class HotTimeDatas;
class Members;

// One seat: who sits there, his bets, up to three hands, and the money that they move. A player may
// hold further seats beside his first one, the owner seat. Each seat has a step queue of its own.
class BlackjackPlayer : public Component, public Describable {
  COMPONENT(BlackjackPlayer, Component)
 public:
  // What a player has decided about even money or insurance.
  struct Decision {
    int seatNum, result;  // result 1: taken
    int64_t amount, chips;
  };

  // --- in the scene
  std::vector<Ref<BlackjackCardDeck>> deckList;
  std::vector<Ref<BljCoinPot>> coinPot;  // by the type of the bet
  Ref<ObjectPool> chipPool;              // of flying chips
  Ref<Text> nickName, multiNickName, money, SavingGold, TxtConsecutiveWin;
  Ref<BlackjackBetSign> mainBetSign, sideBetSign, Side21Plus3BetSign, insuranceBetSign;
  Ref<BlackjackChangeGold> mainBetChangeGold, sideBetChangeGold, Side21Plus3BetChangeGold,
      insuranceBetChangeGold, totalChangeGold;
  Ref<Avatar> playerImage;  // won money flies to the object two levels above it
  Ref<FrameView> frameView;
  Ref<client::Members> Members;
  Ref<Image> roomKingIcon, ImgPPBet, Img21Plust3, emoticon, bgImageAfter, turnTimer;
  Ref<SpriteSetter> bgImageBefore;
  Ref<Button> btnMainBet, btnSideBet, btnMainBetCancel, btnMPBetCancel, btnJoin, btnMultiJoin,
      btnOpen, btnClose, btnProfile;
  Ref<Animator> betGuide, myPlayer, myTurn, goldsavingani;
  Ref<Animator> handHit, handStand, handSplit, handDoubleDown, handSurrender;
  Ref<SceneObject> EffectRoot, FxLevelUpRoot, miniProfilePos, betRoot, joinBeforeObj, joinAfterObj,
      userTextInfoRoot, btnMultiStandUp, imgClosed, reserveExit, HotTimeIcon, SavingGoldLimit,
      SavingGoldLimit1;
  Ref<SceneObject> btnBetX2, betX2NotEnoughGold, OverBetNoti, MaxOverBetNoti, maxBetEnd,
      BetCompleteMark, LargestGetMoneyMark, ConsecutiveWinMark, doubleDownEffect, BetPPNormal,
      Bet21Plus3Normal;
  Ref<VerticalLayoutGroup> UserInfoLayoutGroup;
  Ref<Eft_bct_Goldrefil> Eft_Bj_Goldrefil;
  Ref<Eft_bct_goldmileage> Eft_Bj_goldmileage;
  Ref<GoldSavingFull> GoldSavingFullScript;
  float SideBetPrizeTime = 2, CoinMoveTime = 0.5f, SurrenderAniTime = 1.5f;

  // --- made from the bundles
  Ref<BlackJackInsurancePopup> PopupInsurance;
  Ref<BlackJackInsuranceAlertPopup> PopupInsuranceAlert;
  Ref<BlackJackEvenMoneyPopup> PopupEvenMoney;
  Ref<SceneObject> PPMixEffect, PPColorEffect, PPPerfectEffect, Made21Plus3Effect,
      StraightFlushEffect, TreeOfKindEffect, StraightEffect, FlushEffect, PairFlushEffect,
      MaxBetEffect, AllInBetEffect, GuidePPBetEffect, Guide21Plus3Effect;

  // --- state
  Ref<BlackjackGameSceneRoot> SceneRoot;
  Ref<BlackjackDealer> Dealer;
  Ref<ProcScript> procScript;
  int SeatNum = 0;
  bool IsSeat = false;         // somebody sits here
  bool IsMultiJoin = false;    // the room's owner may take it as a further seat
  bool IsReserveExit = false;  // this further seat is given up after the hand
  bool IsMyTurn = false;       // its clock runs, whoever sits here
  bool IsEvenMoney = false, IsSurrender = false;
  bool WasOfferedEvenMoney = false, WasOfferedInsurance = false;
  int SplitCount = 0, CurTurnDeckIndex = 0, PrevTurnDeckIndex = 0;
  float CenterValue = 0;  // the x that centres the hand in play
  float RemainTurnTime = 0, StartTurnTime = 0;
  int64_t GetTotalChip = 0;  // what its hands have won or lost
  BlackjackChipStackInfo mainBetChipInfo, sideBetChipInfo, Side21Plus3BetChipInfo,
      insuranceChipInfo;

  // --- the player: blackjack_player.cpp
  void Init(Ref<BlackjackGameSceneRoot> root, int seatNum);
  void InitSeatNum();  // from the object's name
  void BindingAsset();
  void InitPlayer();  // from the room's snapshot
  void SitDown();
  void StandUp();
  void Clear();
  bj::PlayerInfo& PlayerInfo() const;
  int ownerSeatNum() const { return PlayerInfo().ownerSeatNum; }
  bool IsOwnerSeat() const { return ownerSeatNum() == SeatNum; }
  bool IsMyPlayer() const;
  bool HasStep(std::string_view procName) const;  // running or waiting
  void SetBalance(int64_t chips);   // in the records of all his seats; nothing is redrawn
  void ShowBalance(int64_t chips);  // records it, and redraws all his seats
  void SetPlayerInfo();             // redraws
  void OnBlackJackTakeSeat_Ans(const bj::BlackJackTakeSeat_Ans&) { SetPlayerInfo(); }
  void SetReserveExit(bool isReserved);
  void ShowStreak(bool show, int wins);
  void SetSavingGold(int64_t gold, int goldFloat);
  void SetGoldMileage(const Kavrin::GoldSavingUserData& data);
  void ShowGoldMileageEft(const Kavrin::GoldSavingUserData& data);
  void ShowAllWinGoldMileageEft(const Kavrin::GoldSavingUserData& data, int winCount);
  void OnHotTimeBegin(bool isOn) { OnHotTimeChange(isOn); }
  void OnHotTimeEnd(bool) { OnHotTimeChange(false); }
  void OnHotTimeChange(bool isOn);
  void OnClickTakeSeatReq();
  void OnClickTakeSeatMultiReq();
  void OnClickOpenSeatReq() { RequestSeatStatus(false); }
  void OnClickCloseSeatReq() { RequestSeatStatus(true); }
  void OnClickBlackJackStandUp_Req();
  void OnClickMultiStandUp();
  void OnClickMiniProfile();

  // --- bets: player_bets.cpp
  void OnClickMainBettingReq();
  void OnClickMainBettingX2Req();
  void OnClickSideBettingReq();
  void OnClick21Plus3BettingReq();
  void OnClickMainBetCancel();
  void OnClickMPBetCancel();
  void Request_BJChipBetting(int64_t chips, bj::TCHIP_BET_BUTTONTYPE type, int seat, bool isMaxBet);
  void SetChipBettingResult(bj::TCHIP_BET_BUTTONTYPE type, int64_t chips,
                            const bj::PlayerInfo& after, bool isAddBet, bool isAutoBet);
  BlackjackChipStackInfo* StackOf(bj::TCHIP_BET_BUTTONTYPE type);  // null: none of the three bets
  bool MadeBet() const { return mainBetChipInfo.chipCostSum > 0; }
  bool HasFlyingChips() const;
  int64_t TotalBetMoneyForSameBet() const;
  void InteractableMainBet(bool interactable);
  void InteractablePPBet(bool interactable);
  void SetBetGuide(bool show);
  void ActiveSideBetGuide(bool perfectPair, bool plus3);
  void ActiveSideBetWithChannelCheck();
  void HideBettingAids();
  void ShowBetComplete();
  void ShowMaxBetEffect(bool show);
  void ShowAllInBetEffect(bool show);
  void ShowMaxBetEnd() { StartRoutine(Flash(maxBetEnd)); }
  void ShowNotEnoughGold() { StartRoutine(Flash(betX2NotEnoughGold)); }
  void ShowSideOverBetNoti() { StartRoutine(Flash(OverBetNoti)); }
  void ShowMaxOverBetNoti() { StartRoutine(Flash(MaxOverBetNoti)); }
  Ref<BlackjackChip> AllocChip(int64_t value);
  void DeallocChip(Ref<BlackjackChip> chip);
  Ref<SceneObject> GetPotPos(const BlackjackChip& chip);
  void SumChangeChip(BlackjackChipStackInfo& stack);  // the same amount in the fewest chips

  // --- hands and the turn: player_hands.cpp
  Ref<BlackjackCardDeck> Deck(int index) const;  // none: no such hand
  Ref<BlackjackCardDeck> CurrentTurnDeck() const { return Deck(CurTurnDeckIndex); }
  Ref<BlackjackCard> AddCard(int code, int order, int deckIndex, bool noOpen);
  void MoveSecondCard(int fromDeck, int toDeck);
  bool HasSplitAces() const;
  void SetScore(int deckIndex, const bj::BlackJackCardList& hand);
  Vec3 GetFlyCardPosition(int order, int deckIndex) const;
  Vec3 GetCardMovePosition(int order, int deckIndex) const;
  void SortDeckCenter(const bj::BlackJackCardInfo& hands, int inPlay, float seconds);
  void SortCard(int inPlay, const bj::BlackJackCardInfo& hands, float seconds);
  void SwapDrawingOrder(int deckA, int deckB);
  Routine OpenDeckCard();
  void PlayerTurnCheck();
  void StopTurnTime();
  // Hit below 17, else stand. None, and a line in the log, without a hand in play.
  std::optional<bj::TURNBET_BUTTONTYPE> DealerRuleAction(std::string_view caller) const;
  void Request_BJUserTurn(bj::TURNBET_BUTTONTYPE type, int seat);
  void ShowUserTurnResult(bj::TURNBET_BUTTONTYPE type);

  // --- results, each a step of the seat's queue: player_results.cpp
  void ShowSideBettingResult(Msg<bj::BlackJackCardDeal_Ntf> deal);
  void ShowEvenMoneyResult(Decision decision);
  void ShowInsuranceDecideResult(Decision decision);
  void ShowInsuranceResult(int64_t change);
  void SurrenderMoveChip();
  void ShowWinResult(const std::vector<bj::GameResultMainBet>& results);
  // The account doesn't wait for the steps below: the lobby may tell a newer balance meanwhile.
  void TakeFinalBalance(const bj::BlackJackGameResult_Ntf& result) const;
  void ShowGainChip(Msg<bj::BlackJackGameResult_Ntf> result);
  void ShowGameResult(Msg<bj::BlackJackGameResult_Ntf> result);
  void MoveMoney(int potIndex, Ref<SceneObject> target);
  void MoveMoney(Ref<BljCoinPot> pot, Ref<SceneObject> target);
  Routine FadeOutChip(Ref<BljCoinPot> pot);

  void Describe(Description& out) override;

 protected:
  void OnFrame() override;
  void OnDestroyed() override;

 private:
  // The views of one bet.
  struct Spot {
    BlackjackChipStackInfo* stack = nullptr;
    Ref<BljCoinPot> pot;
    Ref<BlackjackBetSign> sign;
    Ref<BlackjackChangeGold> change;

    void ShowAmount(int64_t amount) const;
    void Clear() const;
  };
  Spot SpotOf(bj::TCHIP_BET_BUTTONTYPE type);  // NONE: the insurance; no stack for other types

  void ShowTaken(bool isTaken);
  void ShowGoldBank(bool isMine, int64_t gold);
  void ShowSavedGold();
  void RestoreBets();
  void RestoreTurn();
  void RestoreCards(const bj::BlackJackCardInfo& hands);
  void RequestSeatStatus(bool isClosed);
  std::string PlayerInWords() const;
  void DescribeBets(Description& out);
  void LabelButtons(Description& out);

  void AskToBet(bj::TCHIP_BET_BUTTONTYPE type);
  void GuideAfterBet(bj::TCHIP_BET_BUTTONTYPE type, bool isAutoBet);
  void ThrowChips(bj::TCHIP_BET_BUTTONTYPE type, int64_t amount);
  Routine Proc_AddChip(Ref<BlackjackChip> chip, int delayFrames);
  void TweenAddChipComplete(Ref<BlackjackChip> chip);
  void FillPot(BljCoinPot& pot, int64_t amount);
  void ClearBet(bj::TCHIP_BET_BUTTONTYPE type);
  void ClearBets();
  void ResetBets(bj::TCHIP_BET_BUTTONTYPE type, const bj::PlayerInfo& after);
  Routine Flash(Ref<SceneObject> notice);

  Routine Proc_TurnTimeCheck();
  void HideTurn();

  Routine Proc_SideBettingResult(Msg<bj::BlackJackCardDeal_Ntf> deal);
  bool ShowPairPrize(const bj::GameResultSideBet& result);
  bool Show21Plus3Prize(bj::EBlackJack21Plus3Jokbo jokbo);
  void SettleSideBet(bj::TCHIP_BET_BUTTONTYPE type, bool isWon, int64_t gain);
  Routine Proc_EvenMoneyResult(Decision decision);
  Routine Proc_InsuranceDecideResult(Decision decision);
  Routine Proc_InsuranceResult(int64_t change);
  Routine Proc_SurrenderMoveChip();
  Routine Proc_WinResult(std::vector<bj::GameResultMainBet> results);
  Routine Proc_ShowGainChip(Msg<bj::BlackJackGameResult_Ntf> result);
  Routine Proc_GameResult(Msg<bj::BlackJackGameResult_Ntf> result);
  Routine ShowTotalChange(Msg<bj::BlackJackGameResult_Ntf> result);
  int64_t FinalBalance(const bj::GameResultUserInfo& result) const;
  void SendCopy(const BljCoinPot& pot, Ref<SceneObject> target);
  Ref<SceneObject> PlayerSide() const;

  Ref<HotTimeDatas> hotTime_;  // once this seat has listened to it
};

}  // namespace client
