/*
 * Keeps the room around the hands: who sits with how much money, what a newcomer is told, and who
 * is to be sent away. Handlers registered in the constructor answer the clients' requests, while
 * the hooks for sitting down and leaving keep regulars_ and bans_ in step with the seats. Greet
 * builds the snapshot for entering and reconnecting guests and repeats the pending prompt to them.
 * Kicks of a guest who is in a hand are merely noted in bans_, and CarryOutKicks acts on them once
 * the hand is settled.
 */
#include "practice/tables/poker/card_room.h"

#include "protocol/Kavrin/BDCardExchangeEnd_Req.h"
#include "protocol/Kavrin/BanishRemindCount_Ntf.h"
#include "protocol/Kavrin/BanishVoteResult_Ntf.h"
#include "protocol/Kavrin/BanishVoteStart_Ntf.h"
#include "protocol/Kavrin/ChangeRoomMaster_Ntf.h"
#include "protocol/Kavrin/EnterRoom_Ntf.h"
#include "protocol/Kavrin/ErrorCode.h"
#include "protocol/Kavrin/JackpotMoney_Ntf.h"
#include "protocol/Kavrin/Lobby/PromotionEnd_Ntf.h"
#include "protocol/Kavrin/Lobby/PromotionUserInit_Ntf.h"
#include "protocol/Kavrin/MONEYTYPE.h"
#include "protocol/Kavrin/SelectCard_Req.h"

namespace client::practice {

using enum Kavrin::ErrorCode;

// The jackpot starts at 1000 stakes, and Settle puts it back to that sum after a win.
CardRoom::CardRoom(const TableSetup& setup) : Table(setup), jackpot_(1000 * setup.channel.stake) {
  // Seat 0 is a real seat, so -1 stands for nobody's turn and no boss.
  game_.curPlayer = game_.nBossSeatNum = -1;
  ServeCardRoom();
  On(&CardRoom::Welcome);
  On(&CardRoom::WelcomeBack);
  On(&CardRoom::History);
  On(&CardRoom::Profile);
  On(&CardRoom::Kick);
  On(&CardRoom::CancelKick);
  On(&CardRoom::ForceOut);
  On(&CardRoom::CallVote);
  On(&CardRoom::Vote);
  On(&CardRoom::Start);
  On(&CardRoom::Dealt);
  On(&CardRoom::Bet);
}

std::vector<Situation> CardRoom::SituationsWith(std::vector<Situation> own,
                                                std::vector<int> topHand) {
  // These need the first person to win, so they stack the top hand, which reaches him first. The
  // names added below stack no cards.
  for (const char* won : {"jackpot", "gold", "gauge", "bankfull", "chance"})
    own.push_back({won, topHand});
  for (const char* name : {"showdown", "foldwin", "sidepots", "angel", "overmoney", "insurance",
                           "promotion", "vote", "losslimit"})
    own.push_back({name});
  return own;
}

// --- money --------------------------------------------------------------------------------------

int64_t CardRoom::Stack(const Guest& guest) {
  // Without a buy-in a guest can bet all his chips. With one, he can bet just what he has brought
  // to the table, even if he owns more.
  auto regular = regulars_.find(&guest);
  return setup.buyIn > 0 && regular != regulars_.end() ? regular->second.buyIn : Chips(guest);
}

// A negative amount takes money, which is how bets are paid. Chips, table stack and the record of
// gains move together, so that they can't drift apart. The guest must still be seated: at() throws
// once OnLeft has erased him.
void CardRoom::Pay(const Guest& guest, int64_t amount) {
  Chips(guest) += amount;
  regulars_.at(&guest).buyIn += amount;
  regulars_.at(&guest).record.changeMoney += amount;
}

void CardRoom::BuyIn(const Guest& guest) {
  // Brings at least one stake but no more than he owns: a buy-in of 1000 with 700 chips gives 700.
  // For a known guest this replaces the stack and leaves his record and his remaining kicks as
  // they are.
  regulars_[&guest].buyIn = std::min(std::max(setup.buyIn, setup.channel.stake), Chips(guest));
}

void CardRoom::SendJackpot(const Guest& guest) {
  Kavrin::JackpotMoney_Ntf notice;
  notice.gameCode = setup.room.gameCode;
  notice.channelCode = setup.channel.code;
  notice.jackpotMoney = jackpot_;
  Send(guest, notice);
}

// --- coming and going ---------------------------------------------------------------------------

Kavrin::GameUserInfo_Client CardRoom::UserInfoOf(const Guest& guest) {
  auto info = InfoOf<Kavrin::GameUserInfo_Client>(guest);
  info.lawLimitMoneyInfo.lawLimitWarning = kLossWarning;
  // The residual is what he owns beyond his table stack. In rooms without a buy-in both fields
  // keep their defaults.
  if (setup.buyIn > 0) {
    info.buyinMoney = Stack(guest);
    info.buyinMoneyResidual = Chips(guest) - Stack(guest);
  }
  return info;
}

Kavrin::UserGameInfoForEnterRoom CardRoom::Describe(const Guest& player, const Guest& viewer) {
  Kavrin::UserGameInfoForEnterRoom info;
  info.Ui = UserInfoOf(player);
  info.seatNum = player.seat;
  info.money = Chips(player);
  info.buyinMoney = info.Ui.buyinMoney;
  info.bExitSubscript = player.reservation != Kavrin::TRESERVATION_TYPE{};
  info.roomGameRecord = regulars_[&player].record;
  info.countCardChange.fill(-1);
  // Between hands, and for a player who sat down during one, there is no Hand, and the fields
  // about cards keep their neutral values.
  if (const Hand* hand = HandOf(player)) {
    info.joinState = 1;
    info.bFold = hand->hasFolded;
    info.countCardChange = hand->drawn;
    // A folded hand is shown as backs even to its owner. Otherwise he sees his cards, and the
    // others see what the game allows.
    info.cardList = hand->hasFolded      ? std::vector(hand->cards.size(), kBackOfCard)
                    : &player == &viewer ? hand->cards
                                         : CardsAsOthersSee(*hand);
  }
  return info;
}

// The snapshot for the answer; the notices follow it.
Kavrin::EnterRoomInfo CardRoom::Greet(const Guest& guest) {
  using enum Kavrin::MONEYTYPE;
  Kavrin::EnterRoomInfo snapshot;
  // Onlookers have a negative seat and are left out, so nowUserNum below counts the seated
  // players.
  for (const GuestPtr& each : Guests())
    if (each->seat >= 0) snapshot.uiGame.push_back(Describe(*each, guest));
  snapshot.pg = game_;
  Kavrin::RoomInfo& room = snapshot.ri;
  room.roomType = setup.roomType;
  room.gameCode = setup.room.gameCode;
  room.roomNum = setup.room.rid;
  room.roomNumToDisplay = static_cast<int>(setup.room.rid);
  room.roomPWD = setup.room.password;
  // A room can be without an owner, in which case the id stays empty.
  room.pid = Owner() ? Owner()->Id() : "";
  room.nowUserNum = static_cast<int>(snapshot.uiGame.size());
  room.maxUserNum = setup.seats;
  room.channel = setup.channel.code;
  room.seedMoney = setup.channel.stake;
  room.moneyType = static_cast<int>(IsForChips() ? MONEYTYPE_GOLD : MONEYTYPE_MONEY);
  room.buyinMoney = setup.buyIn;
  DescribeRoom(room);

  SendJackpot(guest);
  // Onlookers are skipped, because looking them up in regulars_ would create an entry for someone
  // who has no seat.
  if (guest.seat >= 0) {
    Kavrin::BanishRemindCount_Ntf kicks;
    kicks.remainCount = regulars_[&guest].kicksLeft;
    Send(guest, kicks);
  }
  // Whoever comes in during a turn learns in this way what is being waited for. Between prompts
  // the function is empty.
  if (prompt_) prompt_(guest);
  return snapshot;
}

void CardRoom::Welcome(Guest& guest, const Kavrin::QuickStart_Req&,
                       Kavrin::QuickStart_Ans& answer) {
  answer.ei = Greet(guest);
}

void CardRoom::WelcomeBack(Guest& guest, const Kavrin::ReconnectGameServer_Req&,
                           Kavrin::ReconnectGameServer_Ans& answer) {
  answer.pokerReEnterRoomInfo.ei = Greet(guest);
  // Reconnecting guests also get the pending warnings and kicks, which QuickStart leaves out.
  answer.pokerReEnterRoomInfo.bs = bans_;
}

void CardRoom::OnSat(Guest& guest, int seat) {
  // This has to precede UserInfoOf, which reads the stack: without an entry in regulars_, Stack
  // would report all his chips.
  BuyIn(guest);
  Kavrin::EnterRoom_Ntf notice;
  notice.roomNum = setup.room.rid;
  notice.ui = UserInfoOf(guest);
  notice.seatNum = seat;
  SendToAll(notice, &guest);
}

void CardRoom::OnLeft(Guest& guest) {
  regulars_.erase(&guest);
  // Bans are kept by seat number. One left behind for an empty seat would hit the next guest to
  // sit there, and CarryOutKicks would find nobody to send away.
  std::erase_if(bans_, [&](const Kavrin::BanStatus& ban) { return !At(ban.seatNum); });
}

void CardRoom::OnOwnerChanged() {
  Kavrin::ChangeRoomMaster_Ntf notice;
  notice.roomNum = setup.room.rid;
  notice.pid = Owner()->Id();
  notice.nickName = Owner()->player->account.nickName;
  SendToAll(notice);
}

// Recognizes the requests that a client sends without its player: choices made when the time ran
// out, and reports that follow a deal or a hand.
bool CardRoom::IsAutomatic(const IRuxMsg& request) const {
  if (auto* choice = dynamic_cast<const Kavrin::SelectCard_Req*>(&request))
    return choice->dropCard == 0 && choice->selCard == 1;  // what comes when the time is up
  if (auto* bet = dynamic_cast<const Kavrin::UserBetting_Req*>(&request)) return HasTimedOut(*bet);
  constexpr uint32_t kReports[] = {Kavrin::WindCardEnd_Req::msgid_,
                                   Kavrin::BDCardExchangeEnd_Req::msgid_,
                                   Kavrin::RoomHistory_Req::msgid_};  // after each hand
  return std::ranges::count(kReports, request.GetMessageId()) > 0;
}

void CardRoom::Prompt(std::function<void(const Guest&)> tell) {
  // Stored first and then sent, so that Greet can repeat it to later arrivals. As it may run long
  // after this call, the function must own the values it uses. Whoever ends the wait has to reset
  // prompt_, or newcomers would be shown a turn that is over.
  prompt_ = std::move(tell);
  for (const GuestPtr& guest : Guests())
    if (guest->IsConnected()) prompt_(*guest);
}

// --- information --------------------------------------------------------------------------------

void CardRoom::History(Guest&, const Kavrin::RoomHistory_Req&, Kavrin::RoomHistory_Ans& answer) {
  answer.rid = setup.room.rid;
  answer.roomHistory = history_;
}

void CardRoom::Profile(Guest& guest, const Kavrin::UserProfile_InGame_Req& request,
                       Kavrin::UserProfile_InGame_Ans& answer) {
  auto target = std::ranges::find(Guests(), request.targetPID, &Guest::Id);
  // An unknown id and an onlooker get the same error, so the lookup in regulars_ below concerns
  // seated players alone.
  if (target == Guests().end() || (*target)->seat < 0) {
    answer.errorCode = static_cast<int>(ErrorCode_NotFoundUser);
    return;
  }
  const Kavrin::UserInfo_VPClient& account = (*target)->player->account;
  // The current wins and losses come from this room's record, which OnLeft erases; the totals
  // further down come from the player's own record.
  const Kavrin::RoomGameRecord& record = regulars_[target->get()].record;
  Kavrin::MiniProfile_Info& info = answer.info;
  info.playerId = account.pid;
  info.nickName = account.nickName;
  info.avatarCode = account.curAvatarItemGroupCode;
  info.frameCode = account.curFrameItemGroupCode;
  info.gameMoney = account.money;
  info.gold = account.coin;
  info.pokerChipLevel = account.pokerChipLevel;
  info.fyxCoinLevel = account.fyxCoinLevel;
  info.members_grade = account.members_grade;
  info.currentWins = record.win;
  info.currentLoses = record.lose;
  const TableRecord& total = *(*target)->record;  // the client reads those of this game
  info.pokerWins = info.badukiWins = info.newPokerWins = total.wins;
  info.pokerLoses = info.badukiLoses = info.newPokerLoses = total.hands - total.wins;
  info.buddyType = Introduce(guest, **target);
}

// PlayHand calls this for people after EndGame_Ntf, when the hand is settled. At most one branch
// runs for each guest.
void CardRoom::SendAskedNotices(const Guest& guest) {
  if (Is("overmoney")) {
    MoveExcess(guest, setup.channel.stake);
  } else if (Is("insurance")) {
    PayInsurance(guest, 100 * setup.channel.stake, IsForChips());
  } else if (Is("promotion")) {
    SendFromLobby(guest, Kavrin::Lobby::PromotionEnd_Ntf());
    SendFromLobby(guest, Kavrin::Lobby::PromotionUserInit_Ntf());
  }
}

// --- kicks: they are carried out after the hand -------------------------------------------------

Kavrin::BanStatus& CardRoom::BanStatusOf(const Guest& target) {
  // Finds the entry by seat or adds one. A new entry reserves nothing yet; the caller sets the
  // warning or the reservation. The reference lasts until bans_ next grows or shrinks.
  auto found = std::ranges::find(bans_, target.seat, &Kavrin::BanStatus::seatNum);
  if (found != bans_.end()) return *found;
  Kavrin::BanStatus& status = bans_.emplace_back();
  status.seatNum = static_cast<int16_t>(target.seat);
  status.nickName = target.player->account.nickName;
  return status;
}

// Only the owner may, and without a membership his first request only warns.
void CardRoom::Kick(Guest& guest, const Kavrin::Banish_Req& request, Kavrin::Banish_Ans& answer) {
  const GuestPtr target = At(request.seatNum);
  // A reservation is answered with a code of its own, so this is the outcome when no branch below
  // changes it.
  Kavrin::ErrorCode outcome = ErrorCode_Banish_Reserved;
  // This check comes first, so the branches below can rely on a seated target other than the
  // owner, and no entry is made for a refused request.
  if (Owner().get() != &guest || !target || target.get() == &guest) {
    outcome = ErrorCode_Banish_TargetUserNotFound;
  } else if (regulars_[&guest].kicksLeft == 0) {
    outcome = ErrorCode_Banish_OverCount;
  } else if (Kavrin::BanStatus& status = BanStatusOf(*target);
             guest.player->account.members_grade == 0 && status.banWarningCount == 0) {
    // The count outlasts the hand, so his next request against the same seat goes on to the
    // reservation. The warning itself doesn't use up a kick.
    status.banWarningCount = 1;
    status.isWarningRound = true;
    outcome = ErrorCode_Banish_MarkWarning;
  } else {
    // An owner begins with two kicks: the first reservation leaves 1, the second 0, and the
    // request after that is answered with OverCount.
    status.banReserve = true;
    Kavrin::BanishRemindCount_Ntf notice;
    notice.remainCount = --regulars_[&guest].kicksLeft;
    Send(guest, notice);
  }
  answer.errorCode = static_cast<int>(outcome);
  answer.bs = bans_;
}

void CardRoom::CancelKick(Guest& guest, const Kavrin::BanishCancel_Req& request,
                          Kavrin::BanishCancel_Ans& answer) {
  // The erasure stands last in the condition, so it runs just for an owner who names another seat.
  // It removes the warning together with the reservation, and a later kick may begin with a
  // warning again; kicksLeft is unchanged.
  auto ofTarget = [&](const Kavrin::BanStatus& ban) { return ban.seatNum == request.seatNum; };
  if (Owner().get() != &guest || guest.seat == request.seatNum ||
      std::erase_if(bans_, ofTarget) == 0)
    answer.errorCode = static_cast<int>(ErrorCode_Banish_Not_Reserved);
  answer.bs = bans_;
}

void CardRoom::ForceOut(Guest& guest, const Kavrin::BanishForce_Req& request,
                        Kavrin::BanishForce_Ans& answer) {
  // Needs no warning and uses up no kick. A target still in the hand is reserved for its end,
  // since his cards and bets are needed until then. One who has folded no longer counts as playing
  // and goes at once.
  const GuestPtr target = At(request.seatNum);
  if (Owner().get() != &guest || !target || target.get() == &guest)
    answer.errorCode = static_cast<int>(ErrorCode_Banish_TargetUserNotFound);
  else if (target->isPlaying)
    BanStatusOf(*target).banReserve = true;
  else
    SendAway(*target, kKicked);
}

void CardRoom::CallVote(Guest& guest, const Kavrin::BanishVote_Req& request,
                        Kavrin::BanishVote_Ans& answer) {
  const GuestPtr target = At(request.banishInfo.targetSeatNum);
  // The first reason that applies is the answer: the caller must be seated, the target's seat
  // taken, and at least four players present.
  answer.errorCode = static_cast<int>(guest.seat < 0         ? ErrorCode_Banish_AskUserNotFound
                                      : !target              ? ErrorCode_Banish_TargetUserNotFound
                                      : Players().size() < 4 ? ErrorCode_Banish_NotEnoughUser
                                                             : ErrorCode_Result_OK);
  if (answer.errorCode == 0) HoldVote(*target);
}

// A vote is decided the moment it is called, so every ballot comes too late.
void CardRoom::Vote(Guest&, const Kavrin::MyBanishVote_Req&, Kavrin::MyBanishVote_Ans& answer) {
  answer.errorCode = kInvalidState;
}

// Clients show no ballot, so the computers decide. They never vote a person out.
void CardRoom::HoldVote(const Guest& target) {
  using enum Kavrin::BANISH_STATUS;
  // Start and result go out back to back. Against a computer the vote is accepted and its kick
  // reserved; against a person it is rejected and bans_ stays as it was.
  Kavrin::BanishVoteStart_Ntf start;
  start.ban.RoomNum = setup.room.rid;
  start.ban.targetSeatNum = target.seat;
  start.ban.targetPID = target.Id();
  start.ban.targetNickname = target.player->account.nickName;
  SendToAll(start);
  Kavrin::BanishVoteResult_Ntf result;
  result.banishInfo = start.ban;
  result.status = target.IsComputer() ? BANISH_STATUS_ACCEPT : BANISH_STATUS_REJECT;
  if (target.IsComputer()) BanStatusOf(target).banReserve = true;
  SendToAll(result);
}

void CardRoom::CarryOutKicks() {
  // The mark lasts for one hand, while banWarningCount remains and lets the next request reserve
  // the kick.
  for (Kavrin::BanStatus& ban : bans_) ban.isWarningRound = false;
  // Works on a copy, because sending a guest away can lead to OnLeft, which erases from bans_
  // during the loop.
  for (const Kavrin::BanStatus& ban : std::vector(bans_))
    if (ban.banReserve) SendAway(*At(ban.seatNum), kKicked);
}

}  // namespace client::practice
