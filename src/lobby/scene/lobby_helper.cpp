/*
 * Answers questions that the lobby screens share: what content calls a game, which tab, code and
 * background belong together, and whether a balance has excess left to spend. The name functions
 * look up one table through NamesOf and return a single column; Holdem's small items are chosen
 * before that lookup. Other functions read the player's location or user record at the time of the
 * call, so their answers change as he moves. The excess checks also write to the user record.
 */
#include "lobby/scene/lobby_helper.h"

#include "app/data/game_code.h"
#include "app/navigation/locator_helper.h"
#include "app/screen.h"
#include "app/texts/time.h"
#include "engine/ui/loop_list_view.h"
#include "lobby/channels/card_game_channel_datas.h"
#include "lobby/channels/casino_game_channel_datas.h"
#include "lobby/scene/lobby_commands.h"
#include "lobby/scene/lobby_enum.h"
#include "protocol/Kavrin/Lobby/ITEM_SUB_CATEGORY.h"
#include "protocol/Kavrin/MEMBERS_GRADE.h"

namespace client::LobbyHelper {

namespace {

struct ScrollStart {
  Vec2 position;
};

// What one game is called in content. Baccarat has two entries, by whether the sub code is 0.
struct Names {
  int gameCode;
  bool hasSubCode;
  std::string_view game, title, poster, posterPokerChip, chipItem, coinItem;
};
// An empty name means that there is no such item: NewPoker has none for poker chips, the casino
// games have none for FyxCoin. The two Holdem items are the big ones. The views point to literals,
// so callers may keep them.
constexpr Names kNames[] = {
    {GAME_CODE_POKER, false, "7Poker", "Channellobby_7poker_Title_text",
     "GameViewPosterItem_7Poker_FyxCoin", "GameViewPosterItem_7Poker_PokerChip",
     "PokerChipChannelViewItem_7Poker", "FyxCoinChannelViewItem_7Poker"},
    {GAME_CODE_BADUKI, false, "Baduki", "Channellobby_Lowba_Title_text",
     "GameViewPosterItem_Baduki_FyxCoin", "GameViewPosterItem_Baduki_PokerChip",
     "PokerChipChannelViewItem_Baduki", "FyxCoinChannelViewItem_Baduki"},
    {GAME_CODE_NEWPOKER, false, "NewPoker", "Channellobby_Newpoker_Title_text",
     "GameViewPosterItem_NewPoker", "GameViewPosterItem_NewPoker", "",
     "FyxCoinChannelViewItem_NewPoker"},
    {GAME_CODE_HOLDEM, false, "Holdem", "Channellobby_Holdem_Title_text",
     "GameViewPosterItem_Holdem", "GameViewPosterItem_Holdem",
     "PokerChipChannelViewItem_Holdem_big", "FyxCoinChannelViewItem_Holdem_big"},
    {GAME_CODE_BACCARAT, true, "Baccarat_Classic", "Channellobby_Baccaratclassic_Title_text",
     "GameViewPosterItem_Baccarat_Classic", "GameViewPosterItem_Baccarat_Classic",
     "PokerChipChannelViewItem_Baccarat_Classic", ""},
    {GAME_CODE_BACCARAT, false, "Baccarat_Super6", "Channellobby_Baccaratsuper6_Title_text",
     "GameViewPosterItem_Baccarat_Super6", "GameViewPosterItem_Baccarat_Super6",
     "PokerChipChannelViewItem_Baccarat_Super6", ""},
    {GAME_CODE_BLACKJACK, false, "Blackjack", "Channellobby_Blackjack_Title_text",
     "GameViewPosterItem_Blackjack", "GameViewPosterItem_Blackjack",
     "PokerChipChannelViewItem_Blackjack", ""},
    {GAME_CODE_TAISAI, false, "Taisai", "Channellobby_Taisai_Title_text",
     "GameViewPosterItem_Taisai", "GameViewPosterItem_Taisai", "PokerChipChannelViewItem_Taisai",
     ""},
};

// Finds the row of a game. The sub code counts for Baccarat alone: Baccarat with 1 gives the
// Classic row and with 0 the Super6 row, while Holdem with 1 still gives Holdem.
Names NamesOf(int gameCode, int subCode) {
  bool hasSubCode = gameCode == GAME_CODE_BACCARAT && subCode != 0;
  for (const Names& names : kNames)
    if (names.gameCode == gameCode && names.hasSubCode == hasSubCode) return names;
  // An unknown game gets a row of empty names, so callers need no check of their own.
  return {};
}

constexpr int64_t kBigHoldemChips = 1'000;
constexpr int64_t kBigHoldemCoins = 10'000'000;

// Works on the caller's own fields through the references. Once the amount or the time has run
// out, both become 0, and a later call fails on the amount without asking for the time.
bool IsOver(int64_t& amount, int64_t& expiry) {
  if (amount > 0 && Utils::Time::GetRemainTimeByServerTime(expiry) > 0) return true;
  expiry = amount = 0;
  return false;
}

}  // namespace

Vec2& Scroll_Left_StartPos() { return RunState<ScrollStart>().position; }

void RefreshChannelView() {
  if (LocatorHelper::IsChannelLobby())
    Managers::Command().InvokeCommand(LobbySceneCommand_RefreshChannelView(
        LocatorHelper::GetLocationGameCode(), static_cast<int>(LocatorHelper::GetChannelMode()),
        static_cast<int>(LocatorHelper::GetBaccaratCustomMode())));
}

// The mirror of GetMainLobbyCode: a tab added to one needs its case in the other.
BottomGameTab GetBottomTab(int lobbyCode) {
  switch (lobbyCode) {
    case GAME_CODE_SLOT: return BottomGameTab::Slot;
    case LOBBY_FYXCOIN: return BottomGameTab::FyxCoin;
    case LOBBY_POKERCHIP: return BottomGameTab::PokerChip;
    default: return BottomGameTab::None;
  }
}
int GetMainLobbyCode(BottomGameTab tab) {
  switch (tab) {
    case BottomGameTab::Slot: return GAME_CODE_SLOT;
    case BottomGameTab::FyxCoin: return LOBBY_FYXCOIN;
    case BottomGameTab::PokerChip: return LOBBY_POKERCHIP;
    default: return 0;
  }
}
LOBBY_BACKGROUND_TYPE GetBackgroundOf(BottomGameTab tab) {
  // Goes by position, since NONE takes the first value: tab 0 gives 1, SLOT, and tab 2 gives 3,
  // POKERCHIP. A new tab needs the same place in both enums.
  return static_cast<LOBBY_BACKGROUND_TYPE>(static_cast<int>(tab) + 1);
}

std::string_view GetGameName(int gameCode, int subCode) { return NamesOf(gameCode, subCode).game; }
std::string_view GetGameChannelTitleSpriteName(int gameCode, int subCode) {
  return NamesOf(gameCode, subCode).title;
}
std::string_view GetGameViewPosterItemName(int gameCode, CARD_GAME_CHANNEL_MODE mode, int subCode) {
  Names names = NamesOf(gameCode, subCode);
  // The two columns differ for 7Poker and Baduki; the other games have one poster for both sides.
  return mode == CARD_GAME_CHANNEL_MODE::POKERCHIP ? names.posterPokerChip : names.poster;
}
std::string_view GetPokerChipChannelViewItemName(int gameCode, int subCode, int64_t seedMoney) {
  // Comes before the lookup because the table holds just the big item. A stake of 999 gets the
  // small one, 1'000 the big one.
  if (gameCode == GAME_CODE_HOLDEM && seedMoney < kBigHoldemChips)
    return "PokerChipChannelViewItem_Holdem_small";
  return NamesOf(gameCode, subCode).chipItem;
}
std::string_view GetFyxCoinChannelViewItemName(int gameCode, int64_t seedMoney) {
  // The same choice with the limit for coins: 9'999'999 is small, 10'000'000 is big.
  if (gameCode == GAME_CODE_HOLDEM && seedMoney < kBigHoldemCoins)
    return "FyxCoinChannelViewItem_Holdem_small";
  // No sub code is needed, as both Baccarat rows are empty in this column.
  return NamesOf(gameCode, 0).coinItem;
}
std::string GetCasinoGameChannelEmblemSpriteName(int channelCode) {
  constexpr std::string_view kGrades[] = {"", "rookie", "pro", "master", "grand", "legend"};
  // Keeps the index inside the array. Code 3 gives Common_Ui_Emblem_master; 0, 6 or a negative
  // code give the bare prefix.
  bool known = channelCode > 0 && channelCode < static_cast<int>(std::size(kGrades));
  return Format("Common_Ui_Emblem_{0}", known ? kGrades[channelCode] : "");
}

std::string GetLobbyChannelName(int channelCode) {
  int gameCode = LocatorHelper::GetLocationGameCode();
  // The game is that of the player's location. Card games have their names by channel mode too, so
  // the mode goes along with the code.
  if (!IsCardGame(gameCode))
    return Managers::Data().CasinoGameChannel().GetCasinoGameChannelName(gameCode, channelCode);
  return Managers::Data().CardGameChannel().GetCardGameChannelName(
      gameCode, LocatorHelper::GetChannelMode(), channelCode);
}

std::string GetLobbyChannelFeatureContent(int gameCode, int featureType, int channelCode,
                                          int64_t value) {
  constexpr int kWinCount = 1, kWinMoney = 2;
  using LocalizeWapper::GetString;
  // A count of 7 reads as the channel name, a space, 7 and then the localized word with no space
  // before it. A type other than the two handled here gives an empty text.
  if (featureType == kWinCount)
    return Format("{0} {1}{2}", GetLobbyChannelName(channelCode), value,
                  GetString("LOBBY_CHANNEL_FEATURE_WINNING"));
  if (featureType == kWinMoney)
    return Format("{0}{1} {2} {3} {4}", gameCode == GAME_CODE_HOLDEM ? "BB " : "",
                  GetLobbyChannelName(channelCode), GetString("LOBBY_CHANNEL_FEATURE_CHANNEL"),
                  GetString("LOBBY_CHANNEL_FEATURE_MAX_WINMONEY"),
                  Utils::Money::GetMoneyMarkShort(value));
  return {};
}

int GetFeatureRankingGameSubID(int gameCode) {
  // Card games rank each currency side apart, 1 for FyxCoin and 3 for another mode. Baccarat ranks
  // by custom mode, and what is left shares 0.
  if (IsCardGame(gameCode))
    return LocatorHelper::GetChannelMode() != CARD_GAME_CHANNEL_MODE::FYXCOIN ? 3 : 1;
  if (gameCode == GAME_CODE_BACCARAT)
    return static_cast<int>(LocatorHelper::GetBaccaratCustomMode());
  return 0;
}

LOBBY_BACKGROUND_TYPE GetLobbyBackgroundType() {
  // Must be asked first, since the channel mode can only tell the two currency sides apart.
  if (LocatorHelper::GetLocationGameCode() == GAME_CODE_SLOT) return LOBBY_BACKGROUND_TYPE::SLOT;
  return LocatorHelper::GetChannelMode() != CARD_GAME_CHANNEL_MODE::FYXCOIN
             ? LOBBY_BACKGROUND_TYPE::POKERCHIP
             : LOBBY_BACKGROUND_TYPE::FYXCOIN;
}

bool IsOverMoney(Kavrin::Lobby::ITEM_SUB_CATEGORY goods) {
  using Kavrin::Lobby::ITEM_SUB_CATEGORY;
  Kavrin::UserInfo_VPClient& user = MyInfo::Instance().userInfo_client;
  // Poker chips are kept in the gold fields of the user record, FyxCoin in the money fields.
  if (goods == ITEM_SUB_CATEGORY::POKERCHIP) return IsOver(user.overGold, user.expireOverGold);
  if (goods != ITEM_SUB_CATEGORY::FYXCOIN) return false;
  // How the server marks a premium member's excess, which has no end.
  if (user.expireOverMoney == 1 && user.overMoney == 1 &&
      user.members_grade == static_cast<int>(Kavrin::MEMBERS_GRADE::MEMBERS_GRADE_PREMIUM))
    return true;
  // Reached only without the premium mark. IsOver would take the mark's 1 for an end time and,
  // finding it past, would wipe both fields and so the mark itself.
  return IsOver(user.overMoney, user.expireOverMoney);
}

bool IsOverPokerChipBank() {
  Kavrin::UserInfo_VPClient& user = MyInfo::Instance().userInfo_client;
  return IsOver(user.goldBankOver, user.goldBankOverExpire);
}

bool IsEnterRoom(int entranceState) {
  constexpr int kJoin = 2, kObserve = 3, kObservePure = 5;
  // State 4 lies between the accepted ones but does not count, so a range check would not do.
  return entranceState == kJoin || entranceState == kObserve || entranceState == kObservePure;
}

float GetShownItemMaximumSize(Ref<LoopListView> list) {
  float longest = 0;
  if (list)
    for (const Ref<LoopListItem>& item : list->ShownItems())
      longest = std::max(longest, item->ItemSize());
  return longest;
}

}  // namespace client::LobbyHelper
