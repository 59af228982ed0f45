#pragma once
#include "tables/holdem/seats/holdem_player.h"

namespace Kavrin {
struct GoldSavingUserData;
}

namespace client {

class HoldemBetButton;
class HoldemChipSaving;

// The player's own seat: open cards, the name and strength of his hand, and his gold bank.
class HoldemMyPlayer : public HoldemPlayer {
  COMPONENT(HoldemMyPlayer, HoldemPlayer)
 public:
  Ref<Animator> AniBtnChange;  // switches between the hand-name and the show-hand button
  Ref<Animator> AniJokboGauge, AniJokboGaugeCtrl;  // the starting-hand gauge and its panel
  Ref<Animator> AniJokboBtnFx;
  Ref<SceneObject> JokboBtn, JokboConfirmText, JokboMadeText;
  Ref<SceneObject> GetChipFx;
  Ref<Animator> AniReserveInvite;
  Ref<Animator> AniAllinAngel;
  Ref<Text> TxtAllinAngelRemainCount;
  Ref<HoldemChipSaving> ChipSaving;
  Ref<Text> TxtChipSaving;
  std::vector<Ref<SceneObject>> SidePotIconArr;
  Ref<SceneObject> SideGroup2;
  Ref<SceneObject> MyGoldMileageObject, HotTimeIcon;
  Ref<SceneObject> FxLevelUpRoot;

  Ref<HoldemBetButton> ReservBetBtn;  // chosen ahead of his turn
  bool HasReservedCheck = false;      // it began as a check
  bool IsSendPacket = false;          // an action is on its way
  bool IsSendShowMyCard = false;
  std::string PrevJokboText;

  bool IsMine() const override { return true; }
  void InitSetting(int uiSeatNum) override;
  void SetPlayer(const Holdem::PlayerInfo& info) override;
  void SetPlayerInfo(const Holdem::PlayerInfo& info) override;
  void ReserveLeaveRoom(bool isReserve) override;
  void MoveCardFreeFlop(bool isFirstCard, Vec3) override;
  void ShowBettingCall(TBET_BUTTONTYPE buttonType) override;
  void FoldCard() override;
  void ShowMyCard(const Holdem::HandCardsInfo& info, bool isShowPacket) override;
  void ShowWinFx(int64_t winChip, bool isMultiWin) override;
  void Clear() override;

  // --- his cards and their name
  using HoldemPlayer::SetCardInfo;
  void SetCardInfo();  // straight into the open fan
  void OpenStartCard() { StartRoutine(CorOpenStartCard()); }
  void SetJokboGauge(THOLDEMJOKBO jokbo);
  void ShowJokboGauge(bool isShow);
  void SetJokboText(THOLDEMJOKBO jokbo);
  void SetJokboCardList(const Holdem::CommunityCardsInfo_Ntf& m);
  void ActiveMyCardNum(bool isActive);
  void ShowJokbo();
  void ActiveShowMyCardBtn(bool isShow);
  void OnClickShowMyCard();
  void OnClickOpenJokboPopup();

  // --- his turn. The server times it and the gauge shows it, so the seat has no clock to run.
  void StartCheckTurnTime() {}
  void StopCheckTurnTime() {}

  // --- his money
  void SetSidePotIcon(int sideIndex);
  void ShowGetChipFx() {}  // the chips of a pot arrive without an effect
  void ShowChipSaving(const Kavrin::GoldSavingUserData& data);
  void SetMyChipSaving();
  void ShowAliinAngel(const Holdem::ResultUserChipInfo& info);
  void OnHotTimeBegin(bool isState) { OnHotTimeChange(isState); }
  void OnHotTimeEnd(bool) { OnHotTimeChange(false); }
  void OnHotTimeChange(bool isState);

  void Describe(Description& out) override;

 protected:
  std::string NameInWords() const override { return "You"; }
  void OnDestroyed() override;

 private:
  void PutInFan(HoldemCard& card, std::string_view pose);
  Routine CorFanCard(Ref<HoldemCard> card);
  Routine CorOpenStartCard();
  Routine CorHighlightHoleCards(THOLDEMJOKBO jokbo);
  Routine CorOfferShowButton();
  void RestButtonSlot();
};

}  // namespace client
