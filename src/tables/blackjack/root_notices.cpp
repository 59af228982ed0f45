// What happens beside the hand: toasts, the servers' notices, emoticons, profiles and levels.
#include "app/base/event.h"
#include "app/data/mediator.h"
#include "app/hub/msg_box.h"
#include "app/navigation/locator_helper.h"
#include "app/texts/time.h"
#include "features/profile/avatar.h"
#include "features/security/over_money_data.h"
#include "lobby/bars/level_commands.h"
#include "protocol/Kavrin/Lobby/Buddy_Add_Ans.h"
#include "protocol/Kavrin/Lobby/Buddy_BlockAdd_Ans.h"
#include "protocol/Kavrin/Lobby/Buddy_BlockDelete_Ans.h"
#include "protocol/Kavrin/Lobby/Buddy_Delete_Ans.h"
#include "tables/base/ask_game.h"
#include "tables/base/money_insurance.h"
#include "tables/base/seat_effects.h"
#include "tables/base/table_messages.h"
#include "tables/blackjack/common.h"
#include "tables/blackjack/seat/blackjack_player.h"
#include "tables/blackjack/views/emoticon_panel.h"
#include "tables/blackjack/views/mini_profile.h"

namespace client {

using namespace blackjack;

namespace {
// Answers messages that can arrive at any moment of a hand, without upsetting the step that is
// running. ListenToNotices binds each message to a handler; where a step is named as well, the
// handler's bool tells whether that step shall follow in procScript. This lets a handler first
// delete steps that would hold up the notice, or deal with it at once and return false. Toasts
// share one routine and one object, so a new one replaces the old.
constexpr int kBettingStopped = 50301, kHandCancelled = 50302;
}

void BlackjackGameSceneRoot::ListenToNotices() {
  TableMessages on(this, procScript);
  on(&ThisClass::Maintenance_Ntf);
  on(&ThisClass::Restriction_Status_Ntf);
  on(&ThisClass::CasinoServerNotice_Ntf, STEP(Proc_CasinoServerNotice_Ntf));
  on(&ThisClass::OverMoney_InGame_Ntf);
  on(&ThisClass::GoldSavingBank_Ntf);
  // Paired with a step, but during the betting time MoneyInsurance_Ntf handles the message itself
  // and returns false.
  on(&ThisClass::MoneyInsurance_Ntf, STEP(_MoneyInsurance));
  on(&ThisClass::BlackJackEmoji_Ans);
  on(&ThisClass::BlackJackEmoji_Ntf);
  on(&ThisClass::BlackJackProfileInRoom_Ans);
  // The four buddy answers share one template, which passes them on by their message name.
  on(&ThisClass::ForwardToMiniProfile<Kavrin::Lobby::Buddy_Add_Ans>);
  on(&ThisClass::ForwardToMiniProfile<Kavrin::Lobby::Buddy_Delete_Ans>);
  on(&ThisClass::ForwardToMiniProfile<Kavrin::Lobby::Buddy_BlockAdd_Ans>);
  on(&ThisClass::ForwardToMiniProfile<Kavrin::Lobby::Buddy_BlockDelete_Ans>);
  Managers::Command().AddCommandListenerUntilDisabled(this, &ThisClass::OnLevelUpCommand);
}

// --- toasts -------------------------------------------------------------------------------------

void BlackjackGameSceneRoot::Toast(std::string_view key) {
  ShowToast1(LocalizeWapper::GetString(key));
}

// For a refusal that has no text of its own.
void BlackjackGameSceneRoot::ToastErrorCode(int errorCode) { ShowToast1(RefusalText(errorCode)); }

void BlackjackGameSceneRoot::ShowToast1(std::string message) {
  ShowToast1(std::move(message), toastOriginLocalPosition.x, toastOriginLocalPosition.y);
}

// Stops the toast that is still running; otherwise its routine would go on and hide the new one
// when its own wait ended.
void BlackjackGameSceneRoot::ShowToast1(std::string message, float x, float y) {
  toast_.Stop();
  toast_ = StartRoutine(ShowTost1(std::move(message), {x, y}));
}

// The text is taken by value because it is used only after the first wait, when the caller's
// string may be gone.
Routine BlackjackGameSceneRoot::ShowTost1(std::string message, Vec2 position) {
  HideAll(Toast_1);
  // The object stays hidden until the end of the frame, so showing it again starts its animation
  // from the beginning even if a toast was just visible.
  co_await EndOfFrame();
  Toast_1->object->SetLocalPosition({position.x, position.y, 0});
  ShowAll(Toast_1);
  PartOf<Text>(Toast_1->object)->text = std::move(message);
  co_await WaitForEnd(Toast_1);
  HideAll(Toast_1);
  PlayFx("FX_BJ_BJ_toast_a");
}

// --- the servers' notices -----------------------------------------------------------------------

void BlackjackGameSceneRoot::Maintenance_Ntf(Msg<Kavrin::Lobby::Maintenance_Ntf> m) {
  constexpr int kClosing = 3;
  // Any step but the closing one only tells how many minutes remain, and the player stays at the
  // table.
  if (m->info.step != kClosing)
    return ShowToast1(LocalizeWapper::Format("TEXT_BJSR_MAINTENANCE_NTF_MSG",
                                             Utils::Time::MinutesText(m->info.remainTime)));
  // In the closing step the leave request goes out first. The message box is queued, and the toast
  // tells the player why he is leaving.
  Request_LeaveRoom();
  Managers::MsgBox().EnqueueInfo(m);
  showCancelReserveBtn = false;
  Toast("TEXT_BJSR_MAINTENANCE_NTF_MSG_3");
}

void BlackjackGameSceneRoot::Restriction_Status_Ntf(Msg<Kavrin::Lobby::Restriction_Status_Ntf>) {
  HideSpinner();
  AskGame(bj::BlackJackLeaveRoom_Req());
}

// Outside a room, or with any other code, it returns false and leaves the running hand untouched.
bool BlackjackGameSceneRoot::CasinoServerNotice_Ntf(Msg<Kavrin::CasinoServerNotice_Ntf> m) {
  if (!Data.bljRoomInfo || (m->noticeCode != kBettingStopped && m->noticeCode != kHandCancelled))
    return false;
  // Both steps wait for something that won't come after such a notice. They are removed here,
  // before the notice's own step has its turn.
  procScript->DeleteProc("Proc_CountBettingTime");
  procScript->DeleteProc("Proc_WaitCardDealNtf");
  return true;
}

Routine BlackjackGameSceneRoot::Proc_CasinoServerNotice_Ntf(Msg<Kavrin::CasinoServerNotice_Ntf> m) {
  // For stopped bets there is nothing left to do, since the handler has already removed the steps.
  // Only a cancelled hand is wiped.
  if (m->noticeCode == kHandCancelled) {
    Toast("TEXT_BJSR_CASINOSERVERNOTICE_NTF_E50302");
    // The stored bets and cards go too, not only what is on the screen.
    Data.bljGameInfo.bettingInfo.clear();
    Data.bljGameInfo.playerCards = {};
    // Closes the gate for RequestTableBet, so no bet can be sent for the cancelled hand.
    IsBettingStart = false;
    HideAll(BetTimer, ContinueWinEffect);
    for (const auto& seat : playerList) seat->HideBettingAids();
  }
  procScript->DoneProc();
  // There is nothing to wait for, but without this the function would be no coroutine and would
  // have to return a Routine by itself.
  co_return;
}

void BlackjackGameSceneRoot::OverMoney_InGame_Ntf(Msg<Kavrin::OverMoney_InGame_Ntf> m) {
  if (!Data.bljRoomInfo) return;
  // Collected until the next betting time, whose start empties the list.
  OverMoneyList.push_back(m);
  // First, as the seat also shows the chip bank.
  MyInfo::Instance().ProcessOverMoney_Ntf(OverMoneyData(*m),
                                          static_cast<int>(Kavrin::MONEYTYPE::MONEYTYPE_GOLD));
  // The message names a player, not a seat, so the seat is found through his entry. With an empty
  // id or an unknown player only the list and the player's own money data change.
  auto holder = std::ranges::find(Data.bljPlayerInfos, m->pid, &bj::PlayerInfo::playerId);
  if (!m->pid.empty() && holder != Data.bljPlayerInfos.end())
    GetSeatPlayer(holder->ownerSeatNum)->ShowBalance(m->gold);
}

// Passes true, so this notice shows a single effect even if it lists several savings of the
// player.
void BlackjackGameSceneRoot::GoldSavingBank_Ntf(Msg<Kavrin::GoldSavingBank_Ntf> m) {
  ShowMyGoldSaving(m->goldSavingUserData, true);
}

// An entry without chips, whole or fractional, doesn't count, so it neither reaches the bank nor
// plays an effect.
bool BlackjackGameSceneRoot::IsMySaving(const Kavrin::GoldSavingUserData& saving) {
  return saving.playerId == MyInfo::Instance().PID() &&
         (saving.savingChips > 0 || saving.savingChipsFloat > 0);
}

void BlackjackGameSceneRoot::ShowMyGoldSaving(
    const std::vector<Kavrin::GoldSavingUserData>& savings, bool firstOnly) {
  if (!Data.bljRoomInfo) return;
  for (const Kavrin::GoldSavingUserData& saving : savings) {
    if (!IsMySaving(saving)) continue;
    // The bank is updated even if the seat isn't found; only the effect needs one.
    Mediator::TakeGoldBank(saving);
    if (auto seat = GetSeatPlayer(saving.seatNum)) seat->ShowGoldMileageEft(saving);
    if (firstOnly) return;
  }
}

// The seat's balance decides which chips can be chosen.
void BlackjackGameSceneRoot::ShowInsurance(const Kavrin::Lobby::MoneyInsurance_Ntf& notice) {
  if (TellsBalance(notice, true) && MySeat()) MySeat()->ShowBalance(notice.userMoney);
}

// A step would wait for the end of the bets, and not know those that are made meanwhile.
bool BlackjackGameSceneRoot::MoneyInsurance_Ntf(Msg<Kavrin::Lobby::MoneyInsurance_Ntf> m) {
  // Outside the betting time the notice may take its turn among the steps, where _MoneyInsurance
  // shows it.
  if (!IsBettingStart) return true;
  ShowInsurance(*m);
  // After the balance, as the chips on offer are worked out from it.
  UpdateBettingButtons();
  return false;
}

Routine BlackjackGameSceneRoot::_MoneyInsurance(Msg<Kavrin::Lobby::MoneyInsurance_Ntf> m) {
  ShowInsurance(*m);
  procScript->DoneProc();
  co_return;
}

// --- emoticons ----------------------------------------------------------------------------------

void BlackjackGameSceneRoot::OnClickEmoticon() {
  PlayClickSound();
  Emoticon_UI->Show();
}

void BlackjackGameSceneRoot::OnClickCloseEmoticon() {
  Emoticon_UI->Hide();
  HideAll(Eft_bj_emoticon_focus);
}

// The button shows the present state, so pressing "on" switches the emoticons off;
// OnClickEmoticonOff is its mirror image.
void BlackjackGameSceneRoot::OnClickEmoticonOn() {
  IsOnEmoticon = false;
  HideAll(BtnEmoticonOn);
  ShowAll(BtnEmoticonOff);
}

void BlackjackGameSceneRoot::OnClickEmoticonOff() {
  IsOnEmoticon = true;
  ShowAll(BtnEmoticonOn);
  HideAll(BtnEmoticonOff);
}

void BlackjackGameSceneRoot::BlackJackEmoji_Ans(Msg<bj::BlackJackEmoji_Ans> m) {
  HideSpinner();
  // Further emoticons are blocked only after one was accepted; a refused one can be tried again.
  if (m->errorCode == 0) Emoticon_UI->BlockEmoticon();
}

void BlackjackGameSceneRoot::BlackJackEmoji_Ntf(Msg<bj::BlackJackEmoji_Ntf> m) {
  Ref<BlackjackPlayer> sender = GetSeatPlayer(m->seatNum);
  if (!Data.bljRoomInfo || !sender) return;
  // Switched off, it drops the emoticons of others but still shows the player's own. A watcher
  // sees them all.
  if (MySeat() && !IsOnEmoticon && !sender->IsMyPlayer()) return;
  Ref<BlackJackEmoticon> original = Emoticon_UI->GetEmotiton(m->emojiType);
  if (!original) return DebugLog::KELog("Emoticon Null : " + EnumName(m->emojiType));

  // The panel's emoticon serves as a template, so the copy can be moved and removed without
  // touching it.
  Ref<BlackJackEmoticon> shown = Instantiate(original, sender->object->Parent());
  SceneObject& view = *shown->object;
  // First the world position of the sender's picture, then a shift in local units, so the offset
  // follows the scale of the parent.
  view.SetPosition(sender->playerImage->object->Position());
  view.SetLocalPosition(view.LocalPosition() + Vec3{40, 50, 0});
  view.SetLocalScale({1, 1, 1});
  view.SetActive(true);
  shown->AutoRemove();
  shown->senderSeat = sender->SeatNum;
  // The number is padded to two digits: type 3 plays "LB_bjk_Emoji_03".
  PlayFromStart(shown->AniRoot, Format("LB_bjk_Emoji_{0:D2}", static_cast<int>(m->emojiType)));
  Emoticon_UI->PlayEmoticon = shown->object;
}

// --- profiles and levels ------------------------------------------------------------------------

void BlackjackGameSceneRoot::BlackJackProfileInRoom_Ans(Msg<bj::BlackJackProfileInRoom_Ans> m) {
  HideSpinner();
  Ref<BlackjackPlayer> seat = GetSeatPlayer(m->seatNum);
  // The name is compared because someone else may have taken the seat between the request and the
  // answer.
  if (m->errorCode != 0 || !seat || !seat->IsSeat ||
      seat->PlayerInfo().nickName != m->profile.nickName)
    return miniProfile->Hide();
  _BlackJackProfileInRoom_Ans = m;
  ShowMiniProfile();
}

void BlackjackGameSceneRoot::ShowMiniProfile() {
  // Takes the answer and empties the field, so a second call without a new answer shows nothing.
  auto answer = std::exchange(_BlackJackProfileInRoom_Ans, nullptr);
  if (!answer) return;
  Ref<BlackjackPlayer> seat = GetSeatPlayer(answer->seatNum);
  Vec3 place = seat->miniProfilePos->Position();
  miniProfile->Show(place.x, place.y, place.z);
  miniProfile->SetInfo(seat, answer->profile);
}

// Calls the profile's method named like the message without its scope: "A::Buddy_Add_Ans" becomes
// "Buddy_Add_Ans". A name without a colon is used whole, since npos + 1 is 0.
template <class M>
void BlackjackGameSceneRoot::ForwardToMiniProfile(Msg<M> m) {
  std::string_view wireName = m->GetMessageName();
  miniProfile->object->SendMessage(wireName.substr(wireName.rfind(':') + 1), Value(m));
}

void BlackjackGameSceneRoot::OnLevelUpCommand(const LevelUpCommand& command) {
  // The effect plays once, at the middle one of the player's seats: index 1 of three, index 1 of
  // two, index 0 of one. A watcher gets none.
  if (std::vector<Ref<BlackjackPlayer>> mine = MySeats(); !mine.empty())
    ShowLevelUp(command, _fxLevelUp, _fxLevelUpTemplate, mine[mine.size() / 2]->FxLevelUpRoot, {},
                0.75f);
}

}  // namespace client
