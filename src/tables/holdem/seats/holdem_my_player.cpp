/*
 * Runs the user's own seat: the fan of two hole cards, the name and strength of the hand, betting,
 * the result and the chip bank. Many methods extend a Base method and call it first. For the
 * hand's name, SetJokboCardList must gather the cards before SetJokboText words them; the former
 * name is kept so that CorHighlightHoleCards can tell whether it changed. Delayed steps are
 * routines, and Clear stops them between hands. The slot behind AniBtnChange is shared by the hand
 * rank button and the offer to show one's cards.
 */
#include "tables/holdem/seats/holdem_my_player.h"

#include "app/data/mediator.h"
#include "app/navigation/locator_helper.h"
#include "app/screen.h"
#include "engine/animation/skeleton.h"
#include "protocol/Kavrin/GoldSavingUserData.h"
#include "tables/base/seat_effects.h"
#include "tables/holdem/holdem_common.h"
#include "tables/holdem/popups/holdem_info_popups.h"
#include "tables/holdem/popups/holdem_menu.h"
#include "tables/holdem/seats/holdem_hands.h"
#include "tables/holdem/table/holdem_bet_buttons.h"
#include "tables/holdem/table/holdem_table_views.h"
#include "tables/poker/room/game_room_info.h"

namespace client {

using namespace holdem;

FIELDS(HoldemMyPlayer, AniBtnChange, AniJokboGauge, AniJokboGaugeCtrl, AniJokboBtnFx, JokboBtn,
       JokboConfirmText, JokboMadeText, GetChipFx, AniReserveInvite, AniAllinAngel,
       TxtAllinAngelRemainCount, ChipSaving, TxtChipSaving, SidePotIconArr, SideGroup2,
       MyGoldMileageObject, HotTimeIcon, FxLevelUpRoot)
METHODS(HoldemMyPlayer, OnClickShowMyCard, OnClickOpenJokboPopup)

// --- seating ------------------------------------------------------------------------------------

void HoldemMyPlayer::InitSetting(int uiSeatNum) {
  Base::InitSetting(uiSeatNum);
  ShowJokbo();
  SetShown(MyGoldMileageObject, GameRoomInfo::Instance().IsGoldTypeGame());
  HideAll(HotTimeIcon);
  // The hot time is watched only at a poker chip table; elsewhere the icon stays hidden.
  if (LocatorHelper::IsPokerChip()) WatchHotTime(Ref(this), LocatorHelper::GetLocationGameCode());
}

void HoldemMyPlayer::OnHotTimeChange(bool isState) { SetShown(HotTimeIcon, isState); }

void HoldemMyPlayer::OnDestroyed() {
  if (App::IsRunning()) Managers::Data().HotTimeEvent().StopHotTimeEvent();
}

void HoldemMyPlayer::SetPlayer(const Holdem::PlayerInfo& info) {
  Base::SetPlayer(info);
  ServerSeatNum = info.seatNum;
  PlayFromStart(AniPlayer, "HD_My_In");
  SetMyChipSaving();
  ReservBetBtn = nullptr;
  RestButtonSlot();
  // Starting the state at its end, time 1, puts the gauge away without a visible animation.
  // RestButtonSlot does the same with the button slot.
  AniJokboGaugeCtrl->Play("HD_My_Stat_GaugeDisable", 0, 1);
  SetPortrait();
}

void HoldemMyPlayer::SetPlayerInfo(const Holdem::PlayerInfo& info) {
  Base::SetPlayerInfo(info);
  SetMyChipSaving();
}

void HoldemMyPlayer::ReserveLeaveRoom(bool isReserve) {
  IsReserveLeave = isReserve;
  if (!isReserve) {
    HideAll(AniReserveLeave, AniReserveInvite);
    TableRoot().Menu->SetExitLabel("TEXT_HDMP_EXIT");
  } else if (!IsShown(AniReserveInvite)) {
    ShowPlaying(AniReserveLeave, "HD_My_Player_ExitReservation_In");
  }
}

// --- the deal -----------------------------------------------------------------------------------

void HoldemMyPlayer::MoveCardFreeFlop(bool isFirstCard, Vec3) {
  Ref<HoldemCard> card = DealCard(isFirstCard, {0, -30});
  card->SetPose("HD_Cards_Share_My");
  if (isFirstCard) ShowJokboGauge(true);
  StartRoutine(CorFanCard(card));
}

Routine HoldemMyPlayer::CorFanCard(Ref<HoldemCard> card) {
  // Lets the dealing pose finish and rest for a moment. The tween is then ended so that it cannot
  // pull the card out of the fan.
  co_await WaitForEnd(card->SpineCard);
  co_await Seconds(0.3);
  Tween::KillOf(card->object);
  // With long frames the cards may have been turned up by now.
  PutInFan(*card, card->IsFaceUp() ? "HD_Cards_My_Open" : "HD_Cards_My_Back");
}

void HoldemMyPlayer::PutInFan(HoldemCard& card, std::string_view pose) {
  // The first card goes to x = -47, turned by +10 degrees, and the second to x = 47, turned by
  // -10.
  float side = Card1 == &card ? -1 : 1;
  card.object->SetLocalPosition({47 * side, 38});
  card.object->SetLocalAngles({0, 0, -10 * side});
  card.SetPose(pose);
}

// Places the cards as well as turning them up, so it does not depend on CorFanCard having
// finished.
void HoldemMyPlayer::SetCardInfo() {
  for (const Ref<HoldemCard>& card : Cards()) PutInFan(*card, "HD_Cards_My_Open");
}

// Changes only the poses, the second card a tenth of a second ahead of the first, and expects both
// to lie in the fan already.
Routine HoldemMyPlayer::CorOpenStartCard() {
  PlaySound(SND_HD_Show_Card);
  Card2->SetPose("HD_Cards_My_Open");
  co_await Seconds(0.1);
  Card1->SetPose("HD_Cards_My_Open");
}

// --- the name and strength of the hand ----------------------------------------------------------

void HoldemMyPlayer::ShowJokboGauge(bool isShow) {
  AniJokboGaugeCtrl->Play(isShow ? "HD_My_Stat_GaugeActive" : "HD_My_Stat_GaugeDisable");
  // State 0 is the gauge before the hand is rated. StartingHandClass gives 1 to 9.
  if (isShow) AniJokboGauge->Play("HD_PocketGauge_0");
}

void HoldemMyPlayer::SetJokboGauge(THOLDEMJOKBO jokbo) {
  if (!IsJoinPlay()) return;
  if (!CardsInfo) return KELog("SetJokboGauge CardInfo null Myplayer");
  AniJokboGauge->Play(
      Format("HD_PocketGauge_{0}", StartingHandClass(Card1->CardIndex, Card2->CardIndex)));
  SetJokboText(jokbo);
  // Two cards alone make no more than a pair, so only these two ranks light up the hole cards.
  if (jokbo == THOLDEM_ONE_PAIR || jokbo == THOLDEM_HIGHCARD)
    StartRoutine(CorHighlightHoleCards(jokbo));
}

Routine HoldemMyPlayer::CorHighlightHoleCards(THOLDEMJOKBO jokbo) {
  bool isPair = jokbo == THOLDEM_ONE_PAIR;
  // Compares ranks without suits: codes 25 and 40 have ranks 12 and 1, so the first card is lit. A
  // pair lights both.
  bool isFirstHigher = Card1->CardIndex % 13 > Card2->CardIndex % 13;
  co_await Seconds(0.5);
  if (isPair || isFirstHigher)
    Card1->OnMadeFx(HDCardOwnerType::MyPlayer, 1, CardsInfo->jokbo, false, false);
  if (isPair || !isFirstHigher)
    Card2->OnMadeFx(HDCardOwnerType::MyPlayer, 2, CardsInfo->jokbo, false, false);
  // The button flashes only if SetJokboText has changed the name of the hand.
  if (PrevJokboText != TxtJokbo->text) ShowPlaying(AniJokboBtnFx, "HD_Btn_Fx_CardRank");
}

void HoldemMyPlayer::SetJokboText(THOLDEMJOKBO jokbo) {
  if (!IsJoinPlay()) return;
  if (!CardsInfo) return KELog("SetJokboText CardInfo null Myplayer");
  HideAll(TxtJokboConfirm, JokboConfirmText);
  SetShown(TxtJokbo, true);
  SetShown(JokboMadeText, true);
  // Written before the popup is refreshed, because the popup is handed this same CardsInfo.
  CardsInfo->jokbo = jokbo;
  TableRoot().JokboPopup->RefreshJokbo(CardsInfo.Get());
  // Stays off until RestButtonSlot or ActiveShowMyCardBtn enables it again.
  AniBtnChange->SetEnabled(false);
  PrevJokboText = std::exchange(TxtJokbo->text, HandName(jokbo, JokboCardList));
}

void HoldemMyPlayer::SetJokboCardList(const Holdem::CommunityCardsInfo_Ntf& m) {
  auto add = [this](const std::vector<int>& cards) {
    JokboCardList.insert(JokboCardList.end(), cards.begin(), cards.end());
  };
  JokboCardList = m.jokboCommList;
  add(m.jokboHandList);
  // A high card may come without a list of its cards. The hole cards and the whole board then
  // stand in, and HandName finds the highest among them. For other ranks an empty list is left
  // empty.
  if (!JokboCardList.empty() || m.jokbo != THOLDEM_HIGHCARD) return;
  JokboCardList = {Card1->CardIndex, Card2->CardIndex};
  add(m.commCardInfo.card);
}

void HoldemMyPlayer::ActiveMyCardNum(bool isActive) { SetShown(TxtJokbo, isActive); }

void HoldemMyPlayer::ShowJokbo() {
  SetShown(TxtJokboConfirm, true);
  HideAll(TxtJokbo);
}

void HoldemMyPlayer::OnClickOpenJokboPopup() {
  TableRoot().JokboPopup->OpenPopup(CardsInfo.Get());
  SoundHelper::ClickNormalButton();
}

// --- betting ------------------------------------------------------------------------------------

void HoldemMyPlayer::ShowBettingCall(TBET_BUTTONTYPE buttonType) {
  Base::ShowBettingCall(buttonType);
  PlayActionLabel("HD_Player_Bet_State_", buttonType);
  if (buttonType == TBET_BUTTONTYPE_ALLIN) {
    PlaySound(SND_HD_Allin);
    ShowPlaying(Manager().AniWaitingGame, "HD_Waiting_Allin");
  } else if (buttonType != TBET_BUTTONTYPE_CHECK) {
    PlaySound(SND_HD_Call);
  }
}

void HoldemMyPlayer::FoldCard() {
  Base::FoldCard();
  // With true, cards of a made hand are dimmed as well.
  for (const Ref<HoldemCard>& card : Cards()) card->DimCard(true);
  Manager().BetBtnMng->Clear();
}

void HoldemMyPlayer::SetSidePotIcon(int sideIndex) {
  // The second group opens from index 4 on. Icons add up during the hand, and Clear hides them
  // all.
  SetShown(SideGroup2, sideIndex > 3);
  SetShown(ItemAt(SidePotIconArr, sideIndex), true);
}

// --- the result ---------------------------------------------------------------------------------

void HoldemMyPlayer::ShowMyCard(const Holdem::HandCardsInfo& info, bool isShowPacket) {
  // For a result the hand's name is refreshed and the rank button hidden until Clear. When the
  // cards are merely being shown, both are left alone and the cards only rise.
  if (!isShowPacket) {
    HideAll(JokboBtn);
    SetJokboText(info.jokbo);
  }
  for (const Ref<HoldemCard>& card : Cards()) {
    Tween::LocalMove(card->object, card->object->LocalPosition() + Vec3{0, 42}, 0.2);
    card->OpenFX(true);
  }
}

void HoldemMyPlayer::ActiveShowMyCardBtn(bool isShow) {
  if (!IsJoinPlay()) return;
  // SetJokboText has switched this animator off, and it would not play otherwise.
  AniBtnChange->SetEnabled(true);
  if (isShow)
    StartRoutine(CorOfferShowButton());
  else
    AniBtnChange->Play("HD_BtnChange_Rank");
}

Routine HoldemMyPlayer::CorOfferShowButton() {
  AniBtnChange->Play("HD_BtnChange_Show");
  ShowJokboGauge(true);
  // The offer lasts three seconds. A click returns the slot sooner, but this routine runs on and
  // then plays the same state again.
  co_await Seconds(3);
  AniBtnChange->Play("HD_BtnChange_Rank");
  TxtJokbo->text.clear();
  HideAll(AniJokboBtnFx);
}

void HoldemMyPlayer::OnClickShowMyCard() {
  // The flag is set with the first click, so further clicks send nothing until Clear resets it.
  if (std::exchange(IsSendShowMyCard, true)) return;
  SendToGame(Holdem::HoldemHandShow_Req());
  ActiveShowMyCardBtn(false);
  SoundHelper::ClickNormalButton();
}

void HoldemMyPlayer::ShowWinFx(int64_t winChip, bool isMultiWin) {
  // Base is told false whatever the caller passed; isMultiWin matters only to the choice of
  // animation below. A share of the main pot takes precedence over a side pot, and with neither no
  // animation is chosen here.
  Base::ShowWinFx(winChip, false);
  if (MainWinChip >= 1)
    AniWinFx->Play(HasBigHandEffect(isMultiWin) ? "HD_Fx_Winner_My_NoTxtMoney" : "HD_Fx_Winner_My");
  else if (SideWinChip >= 1)
    AniWinFx->Play("HD_Fx_Winner_My_Sidepot");
}

void HoldemMyPlayer::ShowAliinAngel(const Holdem::ResultUserChipInfo& info) {
  PlayFromStart(AniAllinAngel, "HD_AllinAngel");
  // Shows what is left: with a maximum of 3 and a count of 1 it says 2.
  TxtAllinAngelRemainCount->text = LocalizeWapper::Format(
      "TEXT_HDMP_ROUND", int64_t{info.maxCountAllinAngel} - info.countAllinAngel);
}

void HoldemMyPlayer::RestButtonSlot() {
  AniBtnChange->SetEnabled(true);
  AniBtnChange->Play("HD_BtnChange_Rank", 0, 1);
}

void HoldemMyPlayer::Clear() {
  Base::Clear();
  // A routine left waiting, such as the highlight of the hole cards, would otherwise act on the
  // next hand.
  StopAllRoutines();
  ShowJokboGauge(false);
  ShowJokbo();
  RestButtonSlot();
  SetShown(JokboBtn, true);
  HideAll(AniReserveInvite, AniJokboBtnFx);
  HideAll(SidePotIconArr);
  ReservBetBtn = nullptr;
  PrevJokboText.clear();
  TxtJokbo->text.clear();
  IsSendShowMyCard = false;
}

// --- the gold bank ------------------------------------------------------------------------------

void HoldemMyPlayer::ShowChipSaving(const Kavrin::GoldSavingUserData& data) {
  if (!GameRoomInfo::Instance().IsGoldTypeGame()) return;
  // Announced once the whole or the fractional part reaches 1. The total below is refreshed either
  // way.
  if (data.savingChips >= 1 || data.savingChipsFloat >= 1) ChipSaving->ShowChipSavig(data);
  SetMyChipSaving();
}

void HoldemMyPlayer::SetMyChipSaving() {
  int64_t gold = Mediator::GoldBank();
  int fraction = Mediator::GoldBankFloat();
  // The fraction is added in small coloured digits only up to 9,999 and only if it is not zero.
  // From 10,000 on, MoneyText gives the amount alone.
  TxtChipSaving->text = gold > 9'999 || fraction == 0
                            ? MoneyText(gold)
                            : Utils::Money::GetCommaNumber(gold) + "<size=14><color=#BD752F>." +
                                  GoldFractionDigits(fraction) + "</color></size>";
}

void HoldemMyPlayer::Describe(Description& out) {
  Base::Describe(out);
  // An empty seat has nothing to add to the base description.
  if (!IsSit) return;
  out.Label(JokboBtn->GetComponent<Button>(), "Hand ranks");
  for (const Ref<Button>& button : AniBtnChange->object->GetComponentsInChildren<Button>())
    if (button->object != JokboBtn) out.Label(button, "Show my cards");
  if (IsShown(AniReserveInvite)) out.Add("following an invitation");
  if (IsShown(HotTimeIcon)) out.Add("hot time");
  if (IsShown(AniAllinAngel)) out.Line("All-in rescue: " + TxtAllinAngelRemainCount->text);
  if (IsShown(MyGoldMileageObject)) out.Line("Chip bank " + Text::WithoutTags(TxtChipSaving->text));
  if (IsShown(ChipSaving->AniRoot)) out.Add(ChipSaving->TxtDesc->text);
  DescribeLevelUp(FxLevelUpRoot, out);
}

}  // namespace client
