/*
 * Answers what the client asks about a player's profile: nickname, worn items, options, balances,
 * game records and the exchange of money. Choices are read from a kept file when Profiles is
 * built, changed in place through Of, and written back by Save, so a rule that changes one must
 * save it. What is worn exists twice, in Choices and in the account, and Wear copies the first to
 * the second after each change. Games report through AddToRecord and NoteSlotWin, and the record
 * page reads the same careers through CareerOf. Careers and equipment are not part of what Save
 * writes.
 */
#include "practice/profile/profiles.h"

#include "app/data/game_code.h"
#include "engine/text/format.h"
#include "practice/house.h"
#include "practice/kept_file.h"
#include "practice/missions/activity.h"
#include "practice/platform/phone.h"
#include "practice/rules.h"
#include "practice/security/safeguards.h"
#include "practice/shop/shop.h"
#include "practice/social/community.h"
#include "practice/tables/table.h"
#include "protocol/Kavrin/ClientOptionModel.h"
#include "protocol/Kavrin/ErrorCode.h"
#include "protocol/Kavrin/Lobby/ChangeItem_Req.h"
#include "protocol/Kavrin/Lobby/ChangeNickname_Req.h"
#include "protocol/Kavrin/Lobby/ClientOption_Req.h"
#include "protocol/Kavrin/Lobby/Login_Ans.h"
#include "protocol/Kavrin/Lobby/MoveGameMoneyStateChange_Req.h"
#include "protocol/Kavrin/Lobby/MoveGameMoneyState_Req.h"
#include "protocol/Kavrin/Lobby/MoveGameMoney_Req.h"
#include "protocol/Kavrin/Lobby/MyProfileMain_Req.h"
#include "protocol/Kavrin/Lobby/MyProfileMoney_Req.h"
#include "protocol/Kavrin/Lobby/MyProfileRecord_Req.h"
#include "protocol/Kavrin/Lobby/ProfileBaccaratRecord.h"
#include "protocol/Kavrin/Lobby/ProfileBlackJackRecord.h"
#include "protocol/Kavrin/Lobby/ProfilePokerGroupRecord.h"
#include "protocol/Kavrin/Lobby/ProfileTaisaiRecord.h"
#include "protocol/Kavrin/Lobby/UnEquipItem_Req.h"
#include "protocol/Kavrin/MONEYTYPE.h"
#include "protocol/Kavrin/UserInfo_VPClient.h"
#include "protocol/Kavrin/UserItem.h"
#include "protocol/Kavrin/UserPeriodicItem.h"

namespace client::practice {

using namespace Kavrin;
using namespace Kavrin::Lobby;

FIELDS(Choices, nickname, avatar, frame, deck, option, allowsExchange, secondPassword)
FIELDS(Tally, rounds, wins, loses, highestPrize, profit)
FIELDS(Career, total, today, day, winsInARow, longestStreak)

namespace {

// The nickname item pays for a change of name in place of 5 crystals. The new avatar is among the
// starting equipment and is announced on the profile page until Wear has seen it.
constexpr int kNicknameItem = 5300, kNicknamePrice = 5, kNewAvatar = 1510;
constexpr int64_t kExchangedMoney = 100'000'000;
constexpr int kExchangeAboveLimit = 4503, kExchangeIsOff = 4504;

constexpr KeptFile<std::map<std::string, Choices>> kChoices{"profiles"};
Choices& ChoicesOf(const Player& player) { return Profiles::Current().Of(player); }

// Where an item is worn, by the catalogue's ranges of ids; null: nowhere.
int Choices::* PlaceOf(int itemId) {
  // Integer division leaves the thousands: 1501 gives 1, an avatar; 6021 gives 6, a frame; the
  // nickname item 5300 gives 5 and so has no place. The result is a pointer to a member, so
  // callers can both read and replace the choice with it, once they have ruled out null.
  switch (itemId / 1000) {
    case 1: return &Choices::avatar;
    case 2: return &Choices::deck;
    case 6: return &Choices::frame;
    default: return nullptr;
  }
}

struct WornAvatars {
  std::set<int> ids;  // these are new no longer
};

// Call this after every change of avatar, frame or deck, or the account goes on showing the old
// one. It notes the avatar as worn but doesn't save the choices.
void Wear(Player& player) {
  const Choices& choices = ChoicesOf(player);
  RecordOf<WornAvatars>(player).ids.insert(choices.avatar);
  player.account.curAvatarItemGroupCode = choices.avatar;
  player.account.curFrameItemGroupCode = choices.frame;
  player.account.curCardDeckItemGroupCode = choices.deck;
}

// Finds the career by a key such as "7 chips 1", for game 7, chips and mode 1, and makes an empty
// one if there is none. Writers and readers must pass the same three values, or they end up with
// different careers.
Career& CareerOf(const Player& player, int gameCode, bool isForChips = true, int customMode = 0) {
  Career& career = RecordOf<Careers>(
      player)[Format("{0} {1} {2}", gameCode, isForChips ? "chips" : "FyxCoins", customMode)];
  // The day turns over on first use, not by a timer: whichever call comes first on a new day, to
  // read or to add, empties today's tally. The total and the streaks carry on. A fresh career has
  // day 0 and takes the current day here.
  if (int64_t day = DayStart(); career.day != day) {
    career.day = day;
    career.today = {};
  }
  return career;
}

// One body serves several message types, and the compiler picks the branch by the fields that a
// record has. A record with spinCnt gets the number of rounds, others get wins and losses.
template <class Record>
void TellCareer(const Career& career, Record& record) {
  if constexpr (requires { record.spinCnt; }) {
    record.spinCnt = career.total.rounds;
    record.todaySpinCnt = career.today.rounds;
  } else {
    record.wins = career.total.wins;
    record.loses = career.total.loses;
    record.todayWins = career.today.wins;
    record.todayLoses = career.today.loses;
  }
  record.maxGetMoney = career.total.highestPrize;
  record.todayMaxMoney = career.today.highestPrize;
  record.todayMoney = career.today.profit;
  // This is the longest streak so far, not the one still running in winsInARow.
  if constexpr (requires { record.continueWinCnt; }) record.continueWinCnt = career.longestStreak;
}

}  // namespace

Profiles::Profiles() { choices_ = kChoices.Read(); }

// The whole map goes out, with the choices of all players, so one call after the last change is
// enough.
void Profiles::Save() const { kChoices.Write(choices_); }

// Makes the choices on first use, so callers needn't check for a missing player. The reference
// points into a std::map and stays valid while other players are added, until Erase removes this
// one.
Choices& Profiles::Of(const Player& player) {
  auto [entry, isNew] = choices_.try_emplace(player.account.pid);
  ClientOptionModel& option = entry->second.option;
  // Sound is switched on only for a new entry; doing it each time would undo what the player has
  // switched off.
  if (isNew) option.sound = option.soundEffect = option.voice = true;
  return entry->second;
}

// The set is built once for each pid and the same vector is returned afterwards, so changes made
// through the reference last.
std::vector<UserPeriodicItem>& Profiles::Equipment(const Player& player) {
  auto [entry, isNew] = equipment_.try_emplace(player.account.pid);
  if (!isNew) return entry->second;
  auto inDays = [](int days) { return DateText(WallSeconds() + days * Shop::kDay); };
  for (int id : {1501, 1502, 1503, 1504, 1510, 1511, 2500, 2501, 2502, 6001, 6021}) {
    UserPeriodicItem& item = entry->second.emplace_back();
    // The number is derived from the id, so it is unique within this set: 1501 becomes 901501.
    item.no = 900'000 + id;
    item.itemID = id;
    item.startUsedDate = inDays(-1);
    // Just one frame runs out, seven days after the set is first asked for. The others keep the
    // default end date.
    if (id == 6021) item.endUsedDate = inDays(7);
  }
  return entry->second;
}

// Both maps start afresh for this pid on the next use, with default choices and the starting
// equipment. Saving at once keeps the old choices from coming back out of the file.
void Profiles::Erase(const Player& player) {
  choices_.erase(player.account.pid);
  equipment_.erase(player.account.pid);
  Save();
}

// The order matters: the nickname is settled first, then the bag is filled, then choices are
// checked against that bag, and only then does Wear copy them to the account.
void Profiles::SignIn(Player& player, Login_Ans& answer) {
  Choices& choices = Of(player);
  // The exchange clears the flag as it reads it, so it holds for one sign-in. The kept nickname is
  // emptied too, or the next condition would bring it back.
  if (std::exchange(nextIsNameless, false)) player.account.nickName = choices.nickname = "";
  // There may be no phone, hence the null check below. A player without a chosen nickname keeps
  // the name his account already has, unless the phone shows the welcome pages; then the name
  // becomes empty.
  Phone* phone = App::Current().FindState<Phone>();
  // Only a person is asked for a nickname.
  if (!choices.nickname.empty() || (phone && phone->showsWelcomePages))
    player.account.nickName = choices.nickname;
  answer.clientOption = choices.option;
  // The loop below searches this bag, so it has to be complete by now. A frame of 0, meaning none,
  // is never found in it and is reset to the default, which is 0 as well.
  answer.periodicItemBag = PeriodicBagOf(player);
  // The choice may be of an item that he has no longer.
  for (auto place : {&Choices::avatar, &Choices::frame, &Choices::deck})
    if (std::ranges::count(answer.periodicItemBag, choices.*place, &UserPeriodicItem::itemID) == 0)
      choices.*place = Choices().*place;
  Wear(player);
}

// Joins three sources into a new vector: the starting equipment, received items that can be worn,
// and the shop's periodic items. Changes to the result don't reach any of them.
std::vector<UserPeriodicItem> PeriodicBagOf(const Player& player) {
  std::vector<UserPeriodicItem> bag = Profiles::Current().Equipment(player);
  for (const UserItem& received : player.items) {  // from the shop or the storage box
    // Items without a place, such as the nickname item, stay out of the bag.
    if (!PlaceOf(received.itemID)) continue;
    UserPeriodicItem& item = bag.emplace_back();
    item.no = received.no;
    item.itemID = received.itemID;
    item.startUsedDate = received.acquistionDate;
    item.endUsedDate = received.useExpirationDate;
  }
  std::ranges::copy(Shop::Current().Of(player).periodicItems, std::back_inserter(bag));
  return bag;
}

// One request both saves and reads. The option is read back after a save, so the answer holds what
// is now kept in either case.
RULE(ClientOption_Req) {
  if (request.isSave) {
    ChoicesOf(player).option = request.option;
    Profiles::Current().Save();
  }
  answer.isSave = request.isSave;
  answer.option = ChoicesOf(player).option;
}

// The first nickname is free; another costs the item, or else crystals.
RULE(ChangeNickname_Req) {
  UserInfo_VPClient& account = player.account;
  auto item = std::ranges::find(player.items, kNicknameItem, &UserItem::itemID);
  // The player's own present name counts as taken too. This is settled before any payment, so a
  // refused name costs nothing.
  bool isTaken = IsComputersName(request.nickName) || request.nickName == account.nickName ||
                 std::ranges::any_of(Community::Current().residents, [&](const Resident& each) {
                   return each.info.nickName == request.nickName;
                 });
  if (isTaken) {
    answer.errorCode = static_cast<int>(ErrorCode::ErrorCode_DuplicatedNickname);
    return;
  }
  if (!account.nickName.empty() && item != player.items.end()) {
    // The item is copied into the answer first, since erasing it invalidates the iterator.
    answer.removeItem = *item;
    player.items.erase(item);
  } else if (!account.nickName.empty()) {
    // SpendCrystals doesn't say how it split the price, so it is worked out from the free crystals
    // before and after. With 3 free ones and a price of 5, usedCrystal is 3 and
    // usedCrystalPurchase is 2.
    const int free = account.crystal;
    if (!SpendCrystals(player, kNicknamePrice)) {
      answer.errorCode = static_cast<int>(ErrorCode::ErrorCode_NotEnoughCrystal);
      return;
    }
    answer.usedCrystal = free - account.crystal;
    answer.usedCrystalPurchase = kNicknamePrice - answer.usedCrystal;
  }
  answer.crystal = account.crystal;
  answer.crystal_purchase = account.crystal_purchase;
  // The name goes to three places at once: the answer, the account for now, and the choices for
  // the next sign-in.
  ChoicesOf(player).nickname = account.nickName = answer.nickName = request.nickName;
  Profiles::Current().Save();
}

RULE(ChangeItem_Req) {
  int id = answer.itemID = request.itemID;
  // The item must have a place and be in the bag. The first test also guarantees that the pointer
  // used below isn't null.
  if (!PlaceOf(id) ||
      std::ranges::count(PeriodicBagOf(player), id, &UserPeriodicItem::itemID) == 0) {
    answer.errorCode = static_cast<int>(ErrorCode::ErrorCode_NotFoundItem);
    return;
  }
  // The exchange stores the new id and returns the old one. If they are equal the player is told
  // so, and the steps that follow change nothing.
  if (std::exchange(ChoicesOf(player).*PlaceOf(id), id) == id)
    answer.errorCode = static_cast<int>(ErrorCode::ErrorCode_AlreadyUsed);
  Wear(player);
  Profiles::Current().Save();
}

// Only the frame can be taken off, which sets it to 0. The id of a worn avatar or deck gets the
// same error as an item he doesn't have.
RULE(UnEquipItem_Req) {
  answer.itemID = request.itemID;
  if (request.itemID == ChoicesOf(player).frame)
    ChoicesOf(player).frame = 0;
  else
    answer.errorCode = static_cast<int>(ErrorCode::ErrorCode_NotFoundItem);
  Wear(player);
  Profiles::Current().Save();
}

RULE(MyProfileMain_Req) {
  const UserInfo_VPClient& account = player.account;
  answer.vipGrade = account.vipGrade;
  answer.vipInfo = Shop::VipGradeOf(player);
  answer.fyxCoinLevel = account.fyxCoinLevel;
  answer.fyxCoinExp = account.fyxCoinCurExp;
  // Level 2 asks for level 3 here, with its exp of 300 and its reward. MONEY selects the FyxCoin
  // side and GOLD the chip side.
  answer.nextFyxCoinLevelInfo = LevelAfter(account.fyxCoinLevel, MONEYTYPE::MONEYTYPE_MONEY);
  answer.pokerChipLevel = account.pokerChipLevel;
  answer.pokerChipExp = account.pokerChipCurExp;
  answer.nextPokerChipLevelInfo = LevelAfter(account.pokerChipLevel, MONEYTYPE::MONEYTYPE_GOLD);
  if (!RecordOf<WornAvatars>(player).ids.contains(kNewAvatar))
    answer.newAvatarIdList = {kNewAvatar};
}

RULE(MyProfileMoney_Req) {
  const UserInfo_VPClient& account = player.account;
  const Safe& safe = SafeguardsOf(player).safe;
  const Customer& customer = Shop::Current().Of(player);
  answer.money = account.money;
  answer.gold = account.coin;
  answer.moneyLimit = account.members_limitMoney;
  answer.goldLimit = account.members_limitGold;
  answer.safeMoney = safe.money;
  answer.safeGold = safe.coin;
  answer.safeMoneyLimit = Safe::kMoneyLimit;
  answer.safeGoldLimit = Safe::kCoinLimit;
  // For money the flag follows from the insured sum, which the shop's customer record holds; for
  // gold both values come from the account.
  answer.insuranceCodeMoney = customer.insuredMoney > 0;
  answer.insuranceMoney = customer.insuredMoney;
  answer.insuranceCodeGold = account.insuranceCodeGold;
  answer.insuranceGold = account.insuranceGold;
  answer.moneyFreeChargeMaxCount = answer.goldFreeChargeMaxCount = account.freeChargeMaxCount;
  // The shop counts charges used, while the page wants those left: of 3 with 1 used, 2. Money and
  // chips share the maximum but are counted apart.
  answer.moneyFreeChargeCount = account.freeChargeMaxCount - customer.moneyChargesUsed;
  answer.goldFreeChargeCount = account.freeChargeMaxCount - customer.chipChargesUsed;
}

// Baccarat is split by mode, with 1 for classic and the default 0 for Super 6. The argument false
// selects the FyxCoin career of a game. A game not yet played gets an empty career here and shows
// zeros.
RULE(MyProfileRecord_Req) {
  constexpr int kClassic = 1;
  TellCareer(CareerOf(player, GAME_CODE_SLOT), answer.slotRecord);
  TellCareer(CareerOf(player, GAME_CODE_BACCARAT, true, kClassic), answer.baccaratClassicRecord);
  TellCareer(CareerOf(player, GAME_CODE_BACCARAT), answer.baccaratSuper6Record);
  TellCareer(CareerOf(player, GAME_CODE_BLACKJACK), answer.blackJackRecord);
  TellCareer(CareerOf(player, GAME_CODE_TAISAI), answer.taisaiRecord);
  TellCareer(CareerOf(player, GAME_CODE_BADUKI, false), answer.badukiFyxCoinRecord);
  TellCareer(CareerOf(player, GAME_CODE_BADUKI), answer.badukiPokerChipRecord);
  TellCareer(CareerOf(player, GAME_CODE_POKER, false), answer.pokerFyxCoinRecord);
  TellCareer(CareerOf(player, GAME_CODE_POKER), answer.pokerPokerChipRecord);
  TellCareer(CareerOf(player, GAME_CODE_NEWPOKER, false), answer.newPokerRecord);
  TellCareer(CareerOf(player, GAME_CODE_HOLDEM, false), answer.holdemFyxCoinRecord);
  TellCareer(CareerOf(player, GAME_CODE_HOLDEM), answer.holdemPokerChipRecord);
}

void AddToRecord(Player& player, const PlayedRound& round) {
  Career& career = CareerOf(player, round.gameCode, round.isForChips, round.customMode);
  // A round with no gain or loss leaves the streak alone, so win, win, draw, win makes 3.
  // Otherwise a round that isn't won sets it back to 0.
  if (round.gain != 0) career.winsInARow = round.IsWon() ? career.winsInARow + 1 : 0;
  career.longestStreak = std::max(career.longestStreak, career.winsInARow);
  // CareerOf has already turned the day over, so both tallies can take the same round. A loss
  // lowers the profit but can't lower the highest prize.
  for (Tally* tally : {&career.total, &career.today}) {
    ++tally->rounds;
    tally->wins += round.gain > 0;
    tally->loses += round.gain < 0;
    tally->Book(round.gain);
  }
}

// Books an amount without counting a round, a win or a streak: only the profit and the highest
// prize can change.
void NoteSlotWin(Player& player, int64_t amount) {
  Career& career = CareerOf(player, GAME_CODE_SLOT);
  career.total.Book(amount);
  career.today.Book(amount);
}

RULE(MoveGameMoneyState_Req) {
  answer.updateTime = WallSeconds();
  answer.state = ChoicesOf(player).allowsExchange;
}

RULE(MoveGameMoneyStateChange_Req) {
  // Just the state 1 allows the exchange; any other number switches it off, though the answer
  // repeats the number as it came.
  ChoicesOf(player).allowsExchange = request.state == 1;
  Profiles::Current().Save();
  answer.state = request.state;
}

// The practice page has no field for the amount: each exchange brings the same sum from the other
// game, as long as the FyxCoins stay within their limit.
RULE(MoveGameMoney_Req) {
  UserInfo_VPClient& account = player.account;
  // The sum is tested before it is added, so money may reach the limit exactly but not pass it. A
  // refusal leaves the balance as it was, and the answer reports the balances either way.
  if (!ChoicesOf(player).allowsExchange)
    answer.errorCode = kExchangeIsOff;
  else if (account.money + kExchangedMoney > account.members_limitMoney)
    answer.errorCode = kExchangeAboveLimit;
  else
    account.money += kExchangedMoney;
  answer.userGoodsInfo = BalancesOf<UserGoodsInfo>(player);
}

}  // namespace client::practice
