/*
 * Handles two boxes of the table scene: one sends a chosen emoticon to the game, the other shows
 * the room's rules, figures and latest winning hands. The information box reads everything from
 * the shared GameRoomInfo, so that must be filled before RefreshRoomHistory is called. That method
 * writes the texts and then has SettingGameHistoryBox rebuild the list of hands. The game code
 * decides the wording of the rules and the colours of the rows.
 */
#include "tables/poker/popups/table_boxes.h"

#include "app/data/game_code.h"
#include "app/screen.h"
#include "app/ui/item_game_history.h"
#include "protocol/Kavrin/GameResult.h"
#include "protocol/Kavrin/ImageChat_Req.h"
#include "tables/base/table_common.h"
#include "tables/poker/cards/card_face.h"
#include "tables/poker/room/game_controller.h"
#include "tables/poker/room/game_room_info.h"

namespace client {

FIELDS(PopupEmoticon)
METHODS(PopupEmoticon, OnClickEmoticon)

void PopupEmoticon::OnClickEmoticon(int emoticon) {
  Kavrin::ImageChat_Req request;
  request.seatNum = GameRoomInfo::Instance().MySeatNum;
  request.imageNo = emoticon;
  SendToGame(request);
  // Hides at once without waiting for an answer.
  Hide();
}

// --- the room's information ---------------------------------------------------------------------

FIELDS(PopupRoomInfoController, Text_RoomOption, Text_TotalGameCount, Text_TotalPlayerCount,
       Text_AvgPotMoney, Text_MaxPotMoney, Box_GameHistory, NP_Image, NP_Text)
METHODS(PopupRoomInfoController, OnButtonClose)

namespace {

// Builds the line from the inside out: the seed money, then a betting rule and "/" in front for
// two of the games, then the chip wording around it all in a gold room. An unknown first-round
// setting counts as false. CARDGAME_RULE_5 is used by both games but for opposite cases: no
// first-round betting in one, first-round betting in the other.
std::string RuleLine(const GameRoomInfo& room) {
  std::string line = MoneyText(room.RoomInfo.ri.seedMoney);
  const bool betsEarly = room.BetsInFirstRound().value_or(false);
  if (room.GameCode() == GAME_CODE_POKER)
    line =
        LocalizeWapper::GetString(betsEarly ? "CARDGAME_RULE_4" : "CARDGAME_RULE_5") + "/" + line;
  if (room.GameCode() == GAME_CODE_NEWPOKER)
    line =
        LocalizeWapper::GetString(betsEarly ? "CARDGAME_RULE_5" : "CARDGAME_RULE_6") + "/" + line;
  return room.IsGoldTypeGame() ? LocalizeWapper::Format("TEXT_POPUPRICTRL_POKERCHIP", line) : line;
}

struct HistoryColors {
  Color left, right, line;
};

HistoryColors HistoryColorsOf(int gameCode) {
  if (gameCode == GAME_CODE_POKER)
    return {ColorOf255(169, 190, 242), ColorOf255(45, 164, 255), ColorOf255(39, 52, 96)};
  if (gameCode == GAME_CODE_NEWPOKER)
    return {ColorOf255(169, 234, 242), ColorOf255(80, 245, 243), ColorOf255(39, 52, 96)};
  // Any other game code gets this set.
  return {ColorOf255(189, 205, 167), ColorOf255(101, 145, 51), ColorOf255(39, 53, 64)};
}

}  // namespace

std::string FormKindName() {
  // Every kind other than kFormKindJoker is named as a bomb room.
  const bool isJoker = GameRoomInfo::Instance().RoomInfo.ri.formKindOriginal == kFormKindJoker;
  return LocalizeWapper::GetString(isJoker ? "TEXT_POPUPRICTRL_ROOM_JOKER"
                                           : "TEXT_POPUPRICTRL_ROOM_BOMB");
}

void PopupRoomInfoController::RefreshRoomHistory() {
  using namespace Utils::Money;
  const GameRoomInfo& room = GameRoomInfo::Instance();
  WriteText(Text_RoomOption, RuleLine(room));
  WriteText(Text_TotalGameCount, LocalizeWapper::Format("TEXT_POPUPRICTRL_PLAYCOUNT",
                                                        GetCommaNumber(room.PopupInfo_GameCount)));
  WriteText(Text_TotalPlayerCount,
            LocalizeWapper::Format("TEXT_POPUPRICTRL_MEMBERCOUNT",
                                   GetCommaNumber(room.PopupInfo_UserCount)));
  WriteText(Text_AvgPotMoney, MoneyText(room.PopupInfo_AvgPotMoney));
  WriteText(Text_MaxPotMoney, MoneyText(room.PopupInfo_MaxPotMoney));
  // Seat 0 counts as a boss seat; only a negative number hides the kind.
  const bool showsKind =
      room.GameCode() == GAME_CODE_NEWPOKER && room.RoomInfo.pg.nBossSeatNum >= 0;
  SetShown(NP_Image, showsKind);
  SetShown(NP_Text, showsKind);
  if (showsKind) WriteText(NP_Text, FormKindName());
  SettingGameHistoryBox();
}

void PopupRoomInfoController::SettingGameHistoryBox() {
  constexpr int kRows = 5;
  if (!Box_GameHistory) return;
  // Old rows go first, so repeated refreshes do not pile up.
  GameController::ClearChild(Box_GameHistory);
  const GameRoomInfo& room = GameRoomInfo::Instance();
  const HistoryColors colors = HistoryColorsOf(room.GameCode());
  int rows = 0;
  for (const Kavrin::GameResult& hand : room.PopupInfo_WinHistory) {
    if (rows == kRows) break;
    auto row = Managers::AssetBundle().InstantiateFromBundle<ItemGameHistory>("Item_GameHistory",
                                                                              Box_GameHistory);
    if (!row) continue;
    // The counter moves on only for a row that was really created, so a failed one leaves no gap
    // and does not use up one of the five places. Rows 40 high are placed at 0, -50, -100 and so
    // on, with 10 between them.
    const float y = -(row->object->Size().y + 10) * static_cast<float>(rows++);
    PlaceUnder(*row->object, Box_GameHistory, {0, y, row->object->LocalPosition().z});
    row->txtLeft->color = colors.left;
    row->txtRight->color = colors.right;
    row->imgLine->color = colors.line;
    SetShown(row->imgLine, true);
    row->txtLeft->text = LocalizeWapper::Format("TEXT_POPUPRICTRL_PLAYCOUNT", hand.playCount);
    row->txtRight->text = LocalizeWapper::GetKeyString(hand.jokbo);
  }
}

}  // namespace client
