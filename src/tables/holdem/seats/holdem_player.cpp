/*
 * Holds what the seats at the table share: seating a player, timing his turn, showing his bets and
 * wins, and putting it all into words. A betting result ends the turn, replaces PlayerInfo, and
 * then passes through ShowBettingCall and FoldCard, which the seat classes extend, or on to the
 * chip stack. SetPlayer must fill PlayerInfo before the money, portrait or members mark is
 * refreshed, because those read it without a check. Clear ends a hand but leaves the player
 * seated. The description is built largely from what is shown on screen, so hiding a part also
 * removes its words.
 */
#include "tables/holdem/seats/holdem_player.h"

#include "app/data/channel.h"
#include "app/screen.h"
#include "app/ui/sprite_setter.h"
#include "engine/content/word_table.h"
#include "features/profile/avata_datas.h"
#include "features/profile/avatar.h"
#include "features/profile/members.h"
#include "tables/base/loss_limit.h"
#include "tables/holdem/holdem_common.h"
#include "tables/holdem/popups/holdem_menu.h"
#include "tables/holdem/seats/holdem_hands.h"
#include "tables/holdem/table/holdem_table_views.h"
#include "tables/popups/profile_choices.h"

namespace client {

using namespace holdem;

FIELDS(HoldemPlayer, LossMoneyLimit, WaitingGameImage, ImgRoomOnwer, ImgProfile, ImgMembers,
       FrameView, TxtNickName, TxtMyChip, AniPlayer, AniReserveLeave, Chat, EmoticonArr, AniGauge,
       AniGaugeFX, AniTurnArrow, AniBettingCall, AniBettingChipText, TxtBetChip, RectTextBetBG,
       MyBetChipRoot, AniFullBetBackFx, AniFullBetFrontFx, AniAllinBetFx, CardRoot, Card1, Card2,
       AniCardJokbo, TxtJokboConfirm, TxtJokbo, AniWinFx, TxtWinChip1, TxtWinChip2, SprSetterUnit1,
       SprSetterUnit2, GetWinChipTrans)
METHODS(HoldemPlayer, OnCliCkProfile)

namespace {

// Of eight chips at most, the first five form the front stack and the other three stand behind it.
constexpr int kMostBetChips = 8, kChipsInFrontStack = 5;

// Ties a button to its voice, to the ending of its animation state's name and to its words in the
// description, so a new action needs one row in the table below.
struct ActionLook {
  TBET_BUTTONTYPE button;
  SND voice;
  std::string_view state, words;
};

// Gives null for a button without a row, so callers have to test the result. The table is static,
// which keeps the returned pointer valid after the call.
const ActionLook* LookOf(TBET_BUTTONTYPE button) {
  static constexpr ActionLook kLooks[] = {
      {TBET_BUTTONTYPE_CHECK, SND_HD_Voice_Check, "Check", "checked"},
      {TBET_BUTTONTYPE_QUARTER, SND_HD_Voice_Quater, "Bbing", "raised a quarter"},
      {TBET_BUTTONTYPE_HARF, SND_HD_Voice_Half, "Half", "raised half"},
      {TBET_BUTTONTYPE_CALL, SND_HD_Voice_Call, "Call", "called"},
      {TBET_BUTTONTYPE_FULL, SND_HD_Voice_Full, "Full", "raised the pot"},
      {TBET_BUTTONTYPE_ALLIN, SND_HD_Voice_Allin, "Allin", "is all in"},
      {TBET_BUTTONTYPE_FOLD, SND_HD_Voice_Fold, "Fold", "folded"}};
  const ActionLook* found = std::ranges::find(kLooks, button, &ActionLook::button);
  return found == std::end(kLooks) ? nullptr : found;
}

}  // namespace

// --- seating ------------------------------------------------------------------------------------

void HoldemPlayer::InitSetting(int uiSeatNum) {
  // The seat number is stored before the chip place is looked up with it. Derived seats call this
  // first and then shift parts from the positions set here.
  IsSit = IsReserveLeave = false;
  UISeatNum = uiSeatNum;
  HideAll(AniBettingCall, AniGauge, AniGaugeFX, AniTurnArrow, AniReserveLeave, WaitingGameImage,
          AniWinFx, AniFullBetBackFx, AniFullBetFrontFx, AniAllinBetFx, ImgRoomOnwer,
          LossMoneyLimit);
  for (const Ref<HoldemCard>& card : Cards()) {
    card->InitCardBack();
    card->Clear();
  }
  TxtBetChip->object->Parent()->SetActive(false);

  Vec3 chipPlace = Manager().GetChipTransform(UISeatNum)->Position();
  MyBetChipRoot->SetPosition(chipPlace);
  if (!IsMine())
    for (const Ref<Animator>& effect : {AniFullBetBackFx, AniFullBetFrontFx, AniAllinBetFx})
      effect->object->SetPosition(chipPlace);
  AniWinFx->object->SetParent(Manager().PlayerWinFxRoot, true);

  // The own seat's amount grows to the right. At the larger table, seats below 5 grow to the left
  // and those above 5 to the right, while seat 5 keeps its layout, as do the other players' seats
  // when there are five.
  if (IsMine())
    AlignBetPlate(1, 40);
  else if (!HasFiveSeats() && UISeatNum != 5)
    AlignBetPlate(UISeatNum < 5 ? -1 : 1, 75);
}

// side 1: the amount grows to the right of the chips; -1: to the left.
void HoldemPlayer::AlignBetPlate(float side, float distance) {
  // Pivot and alignment must agree: with pivot x 0 the left edge stays put and a longer amount
  // extends to the right, with 1 the reverse.
  Vec2 pivot{side > 0 ? 0.f : 1.f, 0.5f};
  TxtBetChip->alignment = side > 0 ? TextAnchor::MiddleLeft : TextAnchor::MiddleRight;
  TxtBetChip->object->SetPivot(pivot);
  RectTextBetBG->SetPivot(pivot);
  // Text and plate move in opposite directions. The own seat (side 1, distance 40) shifts the text
  // by 12 and the plate by -40; a seat with side -1 and distance 75 shifts them by -12 and 75.
  MoveBy(TxtBetChip->object, {12 * side, 0});
  MoveBy(AniBettingChipText->object, {-distance * side, 0});
}

// PlayerInfo is stored early because SetMyChip and SetPortrait read it instead of the argument.
void HoldemPlayer::SetPlayer(const Holdem::PlayerInfo& info) {
  IsSit = true;
  PlayerInfo = info;
  object->SetActive(true);
  HideAll(AniBettingCall, Chat->AniRoot);
  HideAll(EmoticonArr);
  AvataGender = AvataDatas::GetAvataGender(info.curAvatarItemGroupCode);
  SetMyChip();
  if (info.avatarCode > 0) SetPortrait();
  SetFrame(info.playerId, info.frameCode);

  SetShown(ImgRoomOnwer, TableRoot().Data.HDOwnerInfo.playerId == info.playerId);
  // The loss mark has to be settled before the reservation below, since NoteLeaveReservation looks
  // at whether it is shown to decide about the leaving badge.
  const Kavrin::LawLimitMoneyInfo& limit = info.lawLimitMoneyInfo;
  SetShown(LossMoneyLimit,
           Room().moneyType == static_cast<int>(Kavrin::MONEYTYPE::MONEYTYPE_MONEY) &&
               HasReachedLossWarning(limit.dailyTotalMoney, limit.lawLimitWarning));
  if (info.reservation != Kavrin::TRESERVATION_TYPE::TRESERVATION_TYPE_NONE)
    NoteLeaveReservation();
  else
    ReserveLeaveRoom(false);
  // Both branches above can change IsReserveLeave, so the menu's exit label is chosen after them.
  if (IsMine() && IsReserveLeave) TableRoot().Menu->SetExitLabel("TEXT_HDP_CANCEL_EXIT");
  SetShown(WaitingGameImage, !info.isJoinPlay);
}

void HoldemPlayer::SetPortrait() {
  ImgProfile->SetAvatar(PlayerInfo->playerId,
                        CurrentAvatarCode(PlayerInfo->curAvatarItemGroupCode));
  SetMembers(PlayerInfo->members_grade);
}

// Needs a seated player, because the id comes from PlayerInfo.
void HoldemPlayer::SetMembers(int members_grade) {
  ImgMembers->SetMembers(PlayerInfo->playerId, members_grade);
}

// Replaces the whole record, including the fold and all-in flags that ShowBettingCall had set;
// from here on they are what the new info says.
void HoldemPlayer::SetPlayerInfo(const Holdem::PlayerInfo& info) {
  PlayerInfo = info;
  SetMyChip();
}

void HoldemPlayer::SetFrame(std::string pid, int itemID) {
  FrameView->SetFrame(std::move(pid), itemID);
}

void HoldemPlayer::SetMyChip() { TxtMyChip->text = MoneyText(PlayerInfo->chips); }

// At a table played for gold the mark stays hidden whatever the argument says.
void HoldemPlayer::SetLossMoneyLimit(bool isLossMoneyLimit) {
  SetShown(LossMoneyLimit, isLossMoneyLimit && !PlaysForGold());
}

void HoldemPlayer::NoteLeaveReservation() {
  if (IsShown(LossMoneyLimit))
    IsReserveLeave = true;
  else
    ReserveLeaveRoom(true);
}

// The type's range decides: above DONTMOVE it becomes a speech bubble, below HAHA it is ignored,
// and in between it picks an emoticon. The list counts from 0 and the types from 1, hence the
// minus one.
void HoldemPlayer::ShowEmoticonChat(TEMOJI_TYPE type) {
  if (type > TEMOJI_TYPE::TEMOJI_TYPE_DONTMOVE) return Chat->Show(UISeatNum, type);
  if (type < TEMOJI_TYPE::TEMOJI_TYPE_HAHA) return;
  for (const Ref<SceneObject>& emoticon : EmoticonArr) emoticon->SetLocalPosition({});
  HideAll(EmoticonArr);  // the same one may play again
  ShowOnly(EmoticonArr, static_cast<int>(type) - 1);
}

void HoldemPlayer::OnCliCkProfile() {
  if (!PlayerInfo) return;
  Holdem::HoldemPlayerProfileInRoom_Req request;
  request.playerId = PlayerInfo->playerId;
  SendToGame(request);
}

// --- cards --------------------------------------------------------------------------------------

void HoldemPlayer::SetCardInfo(const Holdem::HandCardsInfo& cardsInfo) {
  if (cardsInfo.cards.empty()) return;
  CardsInfo = cardsInfo;
  Card1->SetCard(cardsInfo.cards[0]);
  if (cardsInfo.cards.size() > 1) Card2->SetCard(cardsInfo.cards[1]);
}

// The card is put at the shared starting point by its absolute position, but the target is local
// to its parent. It is returned so that the seat can add its own pose.
Ref<HoldemCard> HoldemPlayer::DealCard(bool isFirstCard, Vec3 to) {
  Ref<HoldemCard> card = isFirstCard ? Card1 : Card2;
  SetShown(card, true);
  card->object->SetPosition(Manager().CardFlopStartPosition->Position());
  Tween::LocalMove(card->object, to, 0.5).SetEase(Ease::OutExpo);
  return card;
}

void HoldemPlayer::FoldCard() { PlaySound(SND_HD_Fold); }

// --- betting ------------------------------------------------------------------------------------

void HoldemPlayer::StartTurn() {
  // A turn is announced twice: when its notice arrives, and by the notice's step.
  if (IsShown(AniGauge)) return;
  // The gauge comes first: its being shown is what blocks the second announcement, and
  // CorTurnSound would end at once if it were still hidden.
  PlayFromStart(AniGauge, "HD_Player_Turn_Gauge");
  HideAll(AniBettingCall);
  StartRoutine(CorTurnSound());
  ShowPlaying(AniGaugeFX, IsMine() ? "HD_Fx_My_Turn_Wave" : "HD_Fx_Player_Turn_Wave");
  PlayFromStart(AniPlayer, IsMine() ? "HD_MyTurn" : "HD_Player_Turn");
  if (IsMine()) PlaySound(SND_HD_MyTurn);
}

// Moves the running gauge to the matching point of its animation. With a length of 20 and 5
// seconds left it jumps to 1 - 5/20 = 0.75. More time than the length gives the start, and a
// length of 0 is skipped because it is the divisor.
void HoldemPlayer::SetTurnTimeLeft(double seconds) {
  AnimatorStateInfo gauge = AniGauge->CurrentState();
  if (gauge.length > 0)
    AniGauge->Play(gauge.Name(), 0, std::clamp(1 - seconds / gauge.length, 0.0, 1.0));
}

// Lasts as long as the gauge is shown, so whatever hides it, a betting result or Clear, also ends
// the ticking.
Routine HoldemPlayer::CorTurnSound() {
  Ref<AudioSource> ticking = PlaySound(SND_HD_TurnTimer);
  Ref<AudioClip> clip = ticking ? ticking->clip : nullptr;
  co_await While([this] { return IsShown(AniGauge); });
  // After a long turn the source may be playing another effect.
  if (ticking && ticking->clip == clip) ticking->Stop();
}

// The new record is stored before ShowBettingCall, which marks a fold or an all-in in it; the
// other way round, those marks would be overwritten. Hiding the gauge lets the turn sound finish.
void HoldemPlayer::HoldemBettingResult_Ntf(const Holdem::HoldemBettingResult_Ntf& m) {
  Manager().LastTurnPlayer = this;
  Manager().LastTurnBetType = m.buttonType;
  HideAll(AniGauge, AniGaugeFX);
  PlayerInfo = m.playerInfo;
  PlayerInfo->isJoinPlay = true;
  SetMyChip();
  ShowBettingCall(m.buttonType);
  // A fold or a check leaves the chips as they lie. Any other action rebuilds the stack from the
  // total bet, not from the amount just added.
  if (m.buttonType == TBET_BUTTONTYPE_FOLD)
    FoldCard();
  else if (m.buttonType != TBET_BUTTONTYPE_CHECK)
    SetBettigChip(m.totalBetMoney, m.buttonType);
}

// The action is remembered for StateInWords. The flags set at the end are what OffBettingCall
// tests, so without them the label of a fold or an all-in would be hidden with the rest.
void HoldemPlayer::ShowBettingCall(TBET_BUTTONTYPE buttonType) {
  SetShown(AniBettingCall, true);
  lastAction_ = buttonType;
  if (const ActionLook* look = LookOf(buttonType)) PlayVoice(look->voice);
  if (!PlayerInfo) return;
  if (buttonType == TBET_BUTTONTYPE_ALLIN) PlayerInfo->isAllinBet = true;
  if (buttonType == TBET_BUTTONTYPE_FOLD) PlayerInfo->isFold = true;
}

// Joins prefix and state: HD_Player_Bet_State_ with a quarter raise gives
// HD_Player_Bet_State_Bbing. A button without a row leaves the animation alone.
void HoldemPlayer::PlayActionLabel(std::string_view statePrefix, TBET_BUTTONTYPE buttonType) {
  if (const ActionLook* look = LookOf(buttonType))
    AniBettingCall->Play(std::string(statePrefix).append(look->state));
}

void HoldemPlayer::OffBettingCall() {
  if (PlayerInfo && !PlayerInfo->isFold && !PlayerInfo->isAllinBet) HideAll(AniBettingCall);
}

// ClearChip must come before the new amount is stored, because it sets MyPotBetChip to 0. It also
// hides the plate, which stays hidden for an amount below 1.
void HoldemPlayer::SetBettigChip(int64_t bettingChips, TBET_BUTTONTYPE btnType) {
  ClearChip();
  PlayFromStart(AniBettingChipText, IsMine() ? "HD_My_Bet_Bg_In" : "HD_Rival_Bet_Bg_In");
  MyPotBetChip = bettingChips;
  if (bettingChips >= 1) {
    TxtBetChip->object->Parent()->SetActive(true);
    TxtBetChip->text = MoneyText(bettingChips);
  }

  std::vector<int64_t> values = LargestChipsOf(bettingChips, Manager().ChipUnitList, kMostBetChips);
  bool isAllIn = btnType == TBET_BUTTONTYPE_ALLIN;
  for (int64_t value : values) {
    // The count before adding is the chip's index, and each index raises it by 4. The fifth chip
    // (index 4) lies at height 16; the sixth starts the back stack at x -15 and height 20 - 15 =
    // 5.
    auto below = static_cast<int>(ChipList.size());
    auto height = static_cast<float>(4 * below);
    Ref<HoldemChip> chip = ChipList.emplace_back(Manager().AllocChip());
    bool isBehind = below >= kChipsInFrontStack;
    PlaceUnder(*chip->object, MyBetChipRoot, isBehind ? Vec3{-15, height - 15} : Vec3{0, height});
    // A back chip takes the first chip's place among the siblings, which puts it ahead of the
    // front stack. The index is read anew each time because every insertion pushes the first chip
    // further along.
    if (isBehind) chip->object->SetSiblingIndex(ChipList.front()->object->SiblingIndex());
    // The last value grows by 0.02 per chip, up to 0.14 for the eighth; in an all-in it is 0 for
    // all of them.
    chip->SetChip(value, isAllIn ? HoldemChip::ChipAniType::Allin : HoldemChip::ChipAniType::Normal,
                  isAllIn ? 0 : below * 0.02);
  }
  ShowBetEffects(btnType);
  PlaySound(SND_HD_Stack_Chip);
}

// Has to run after the stack is built, since the length of ChipList chooses the variant: five
// chips give "1", six give "2". Bets other than an all-in or a full one start no effect.
void HoldemPlayer::ShowBetEffects(TBET_BUTTONTYPE btnType) {
  std::string stacks = std::ssize(ChipList) > kChipsInFrontStack ? "2" : "1";
  if (btnType == TBET_BUTTONTYPE_ALLIN) {
    ShowPlaying(AniAllinBetFx, "HD_Fx_Allin_Chip_" + stacks);
    ShowPlaying(AniFullBetFrontFx, "HD_Fx_Allin_Chip_Front_" + stacks);
  } else if (btnType == TBET_BUTTONTYPE_FULL) {
    ShowPlaying(AniFullBetBackFx, "HD_Fx_Pull_Chip_Back_" + stacks);
    ShowPlaying(AniFullBetFrontFx, "HD_Fx_Pull_Chip_Front_" + stacks);
  }
}

// Chips are borrowed from the manager and handed back here. The list is emptied by the exchange
// before the first one goes back, so it holds no returned chip.
void HoldemPlayer::ClearChip() {
  for (const Ref<HoldemChip>& chip : std::exchange(ChipList, {})) Manager().DeallocChip(chip);
  MyPotBetChip = 0;
  TxtBetChip->object->Parent()->SetActive(false);
}

// --- the end of a hand --------------------------------------------------------------------------

void HoldemPlayer::ShowWinFx(int64_t winChip, bool) {
  // Sets the amount and shows the effect's object; the choice of animation is left to the seat
  // class, which calls this first.
  HideAll(TxtWinChip2, SprSetterUnit1, SprSetterUnit2);
  TxtWinChip1->text = WinText(winChip);
  SetShown(TxtWinChip1, true);
  SetShown(AniWinFx, true);
}

// Three of a kind itself does not count, only a value above it. The rank comes from CardsInfo, so
// the answer is false when no cards are known, as after Clear.
bool HoldemPlayer::HasBigHandEffect(bool isMultiWin) const {
  return !isMultiWin && CardsInfo && CardsInfo->jokbo > THOLDEM_THREE_OF_A_KIND;
}

// PlayerInfo and IsSit are kept, so the player stays in his seat. Dropping CardsInfo also removes
// the face-down cards from the description.
void HoldemPlayer::Clear() {
  MainWinChip = SideWinChip = 0;
  // The gauge too: a player who left during his turn had no betting result to end it.
  HideAll(AniBettingCall, AniGauge, AniGaugeFX, AniTurnArrow, AniWinFx, AniFullBetBackFx,
          AniFullBetFrontFx, AniAllinBetFx);
  for (const Ref<HoldemCard>& card : Cards()) card->Clear();
  JokboCardList.clear();
  ClearChip();
  CardsInfo = nullptr;
  IsReserveLeave = false;
}

// --- in words -----------------------------------------------------------------------------------

std::string HoldemPlayer::NameInWords() const { return TxtNickName->text; }

std::string HoldemPlayer::HandInWords() const {
  std::string words;
  for (const Ref<HoldemCard>& card : Cards())
    if (card->IsFaceUp())
      words += " " + CardInWords(card->CardIndex);
    else if (CardsInfo && IsInHand())
      words += " ??";
  if (TxtJokbo->object->IsActive() && !TxtJokbo->text.empty()) words += " (" + TxtJokbo->text + ")";
  return words;
}

// Each part brings its own leading comma, so a seat with nothing to report gives an empty string.
// The texts passed to say are built even when the condition fails, so they must be valid to
// evaluate in either case.
std::string HoldemPlayer::StateInWords() const {
  std::string words;
  auto say = [&words](bool holds, std::string_view text) {
    if (holds) words.append(", ").append(text);
  };
  say(IsShown(ImgRoomOnwer), "owner");
  words += Manager().MarksInWords(*this);
  say(IsShown(WaitingGameImage), "waiting");
  say(IsShown(LossMoneyLimit), "near the loss limit");
  say(IsShown(AniReserveLeave), "leaving");
  if (const ActionLook* look = LookOf(lastAction_)) say(IsShown(AniBettingCall), look->words);
  say(MyPotBetChip > 0, "bet " + TxtBetChip->text);
  if (IsShown(AniGauge)) {
    AnimatorStateInfo gauge = AniGauge->CurrentState();
    // The reverse of SetTurnTimeLeft, rounded up: a length of 20 at 0.76 leaves 4.8, told as 5. A
    // gauge past its end counts as 0 instead of going negative.
    double left = std::ceil(gauge.length * std::max(0.0, 1 - gauge.normalizedTime));
    words += Format(", {0}, {1} s left", IsMine() ? "your turn" : "to act", static_cast<int>(left));
  }
  say(IsShown(AniWinFx), "wins " + MoneyText(MainWinChip + SideWinChip));
  for (const Ref<SceneObject>& emoticon : EmoticonArr)
    say(IsShown(emoticon), Say("shows {0}", Say(emoticon->name)));
  if (IsShown(Chat->AniRoot)) words += ", " + Say("says {0}", Say(Chat->PhraseInWords()));
  return words;
}

// The children are hidden first, so the seat speaks as one line instead of part by part, and an
// empty seat says nothing. CantWait is raised during the player's own turn alone.
void HoldemPlayer::Describe(Description& out) {
  out.HideChildren();
  if (!IsSit) return;
  out.Line(Format("{0}: {1}{2}{3}", NameInWords(), TxtMyChip->text, HandInWords(), StateInWords()));
  if (IsMine() && IsShown(AniGauge)) out.CantWait();
  out.Label(GetComponent<Button>(), IsMine() ? "My profile" : Say("Profile of {0}", NameInWords()));
}

}  // namespace client
