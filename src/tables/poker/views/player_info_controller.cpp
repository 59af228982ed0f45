/*
 * Fills the panel of one seat, puts the whole panel into words, and runs the bubbles with the
 * players' records. Two numberings meet here: a position is a place on the screen, while the
 * room's player data use the server's seat number. TransSeatNumber turns a seat number into a
 * position, and SeatAt searches the players for the way back. The folded hand and the bubbles
 * close by timers that call a method by its name, so those names must match the METHODS lists.
 */
#include "tables/poker/views/player_info_controller.h"

#include "app/data/channel.h"
#include "app/data/game_code.h"
#include "app/hub/context_manager.h"
#include "app/navigation/locator_helper.h"
#include "app/screen.h"
#include "engine/content/word_table.h"
#include "engine/ui/layout.h"
#include "features/profile/avatar.h"
#include "features/profile/members.h"
#include "protocol/Kavrin/RoomGameRecord.h"
#include "tables/base/emoticons.h"
#include "tables/base/game_position.h"
#include "tables/base/seat_effects.h"
#include "tables/base/table_common.h"
#include "tables/poker/cards/card_controller.h"
#include "tables/poker/cards/card_inputs.h"
#include "tables/poker/room/game_controller.h"
#include "tables/poker/room/game_room_info.h"
#include "tables/poker/views/bet_views.h"

namespace client {

FIELDS(PlayerInfoController, Text_ID, Text_MyMoney, Text_gold, Text_BetMoney, Grid_HandCard,
       Image_Avata, Image_Members, Image_ExitReserve, Image_Wating, emoticons, SeatNum,
       BD_ChangeNum, ImgRoomKingIcon, LossMoneyLimit, GoldTextObject, GoldSavingFullScript,
       FxLevelUpRoot, HotTimeIcon, FrameView, RecordButton)
METHODS(PlayerInfoController, OnButtonDeck)

void PlayerInfoController::OnStarted() {
  const int gameCode = GameRoomInfo::Instance().GameCode();
  if (GoldSavingFullScript) GoldSavingFullScript->Init(gameCode);
  SetShown(HotTimeIcon, false);
  // Hot time is watched only where there is an icon to show it and the game is played for poker
  // chips; elsewhere the icon stays hidden from the start.
  if (HotTimeIcon && LocatorHelper::IsPokerChip()) WatchHotTime(Ref(this), gameCode);
}

void PlayerInfoController::OnDestroyed() {
  // When the whole app is closing, the managers are not touched any more.
  if (App::IsRunning()) Managers::Data().HotTimeEvent().StopHotTimeEvent();
}

void PlayerInfoController::OnHotTimeBegin(bool state) { SetShown(HotTimeIcon, state); }

// A panel may lack the avatar, the frame or the members' badge; each of these setters then does
// nothing.
void PlayerInfoController::SetAvata(const std::string& pid, int avataCode) {
  if (Image_Avata) Image_Avata->SetAvatar(pid, CurrentAvatarCode(avataCode));
}

void PlayerInfoController::SetFrame(const std::string& pid, int itemId) {
  if (FrameView) FrameView->SetFrame(pid, itemId);
}

void PlayerInfoController::SetMembers(const std::string& pid, int grade) {
  if (Image_Members) Image_Members->SetMembers(pid, grade);
}

void PlayerInfoController::TurnOnEmoticon(int code) {
  if (emoticons) emoticons->Show(static_cast<EMOTICON>(code));
}

void PlayerInfoController::SetActiveRoomKingIcon(bool isRoomKing) {
  SetShown(ImgRoomKingIcon, isRoomKing);
}

void PlayerInfoController::InitGrid_HandCard(int position, bool folded) {
  DebugLog::KELog(Format("InitGrid_HandCard  seatNum : {0}", position));
  Ref<GameController> table = Managers::Context().ActiveGameController();
  if (!table || !Grid_HandCard) return;
  const GamePosition& places = *table->GamePos;
  // The flag serves as the index: item 0 is the spacing of a live hand, item 1 that of a folded
  // one. Position 0 has its own, big pair.
  Grid_HandCard->spacing =
      ItemAt(position == 0 ? places.Spacing_Big : places.Spacing_Small, folded);
}

void PlayerInfoController::ShowHandCard(bool show) {
  const int gameCode = GameRoomInfo::Instance().GameCode();
  if (!IsPokerGame(gameCode)) return;
  for (const Ref<SceneObject>& child : ChildrenOf(Grid_HandCard->object)) {
    Ref<CardController> card = PartOf<CardController>(child);
    if (!card) continue;
    // Backs and faces lie in the same grid and are shown in turn: with show set, the faces appear
    // and the backs go; without it, the reverse.
    const bool isBack = card->FinalCardNum == GameController::BackCardNum;
    child->SetActive(show != isBack);
    if (!isBack && gameCode == GAME_CODE_POKER) card->HideAllParticle();
  }
  // Position 0 is passed whatever the seat, as only the player's own hand is shown this way. An
  // open hand takes the spacing of a live one.
  InitGrid_HandCard(0, !show);
}

void PlayerInfoController::OnButtonDeck() {
  // Press and timer share this method, so a pending call is dropped first. Show at 0 s, hide at 1
  // s, show at 2 s: the hand then stays until 5 s, where the first timer would have hidden it at 3
  // s.
  CancelInvoke("OnButtonDeck");
  GameRoomInfo& room = GameRoomInfo::Instance();
  const bool hasFolded = room.IsMe(SeatNum) && room.IsDieInGame();
  // If the player has not folded, the flag falls back to false and the cards are left alone, as
  // when a new hand starts before the timer fires.
  showCardAtDie = hasFolded && !showCardAtDie;
  if (!hasFolded) return;
  ShowHandCard(showCardAtDie);
  if (showCardAtDie) Invoke("OnButtonDeck", 3);
}

void PlayerInfoController::Describe(Description& out) {
  GameRoomInfo& room = GameRoomInfo::Instance();
  Ref<GameController> table = room.pGameController;
  auto player = std::ranges::find_if(room.RoomInfo.uiGame, [&](const GameRoomInfo::Player& each) {
    return room.TransSeatNumber(each.seatNum) == SeatNum;
  });
  if (!table || player == room.RoomInfo.uiGame.end()) {
    if (room.RoomNum() == 0) out.HideChildren();  // the room is left, though its scene remains
    return;
  }
  // From here on, seat goes to the room's own data, while SeatNum indexes the table's lists by
  // position.
  const int seat = player->seatNum;

  out.HideChildren();
  out.Line(Format("{0}{1}: {2}", Typed(Text_ID->text),
                  seat == room.MySeatNum ? " (" + Say("you") + ")" : "", Text_MyMoney->text));
  std::vector<std::string> cards;
  for (const Ref<SceneObject>& child : ChildrenOf(Grid_HandCard->object))
    if (auto card = child->GetComponentInChildren<CardController>())
      cards.push_back(card->InWords());
  if (!cards.empty()) out.Add("[" + text::Join(cards, " ") + "]");
  if (seat == room.RoomInfo.pg.nBossSeatNum) out.Add("boss");
  if (IsShown(ImgRoomKingIcon)) out.Add("owner");
  if (!Text_BetMoney->text.empty()) out.Add("bet " + Text_BetMoney->text);
  // A fold hides the last bet, but only while the seat still has cards; without any, the seat's
  // bet label is read instead.
  if (room.IsThisGameDie(seat) && !cards.empty())
    out.Add("folded");
  else if (auto state = ItemAt(table->TurnBetState, SeatNum); state && state->IsActive())
    out.Add(state->TurnBetText->text);
  for (const Ref<AniChangeCardNum>& counter : BD_ChangeNum)
    if (counter->IsActive()) out.Add(Format("drew {0}", counter->Num->_index));
  if (IsShown(Image_Wating)) out.Add("waiting");
  if (IsShown(Image_ExitReserve)) out.Add("leaving");
  if (IsShown(LossMoneyLimit)) out.Add("near the loss limit");
  if (IsShown(HotTimeIcon)) out.Add("hot time");
  // The enum's name becomes the word: TYPE_SMILE would give "smile", which is then translated.
  if (auto item = emoticons ? emoticons->object->GetComponentInChildren<EmoticonItem>() : nullptr) {
    const std::string feeling = text::Replace(EnumName(item->emoticon), "TYPE_", "");
    out.Add(Say("says {0}", Say(text::ToLower(feeling))));
  }
  // A visible time bar is what marks the seat whose turn it is. Only the player's own turn is
  // reported as urgent.
  if (Ref<SceneObject> bar = ItemAt(table->TurnTimeBar, SeatNum); IsShown(bar))
    if (auto timer = PartOf<TurnTimer>(bar)) {
      out.Add(Format("to act, {0} s left", timer->SecondsLeft()));
      if (seat == room.MySeatNum) out.CantWait();
    }
  if (Text_gold && Text_gold->IsActive()) {
    const bool isFull =
        GoldSavingFullScript && IsShown(GoldSavingFullScript->ImgGoldSavingFullText);
    out.Line("Chip bank " + Text::WithoutTags(Text_gold->text) + (isFull ? " (full)" : ""));
  }
  DescribeLevelUp(FxLevelUpRoot, out);

  if (Image_Avata)
    out.Label(Image_Avata->GetComponent<Button>(), Say("Profile of {0}", Text_ID->text));
  out.Label(RecordButton, Say("Record of {0}", Text_ID->text));
  // OnButtonDeck shows nothing unless the player has folded, so the hand is offered as a button
  // only then.
  if (seat == room.MySeatNum && room.IsDieInGame() && !cards.empty())
    out.Label(Grid_HandCard->GetComponent<Button>(), "Look at your cards");
  for (const auto& cover : object->GetComponentsInChildren<HiddenCardController>()) {
    out.Label(cover, "Hidden card");
    out.Hint(cover, "drag it right");
  }
}

// --- the bubbles --------------------------------------------------------------------------------

FIELDS(PlayerPopupInfoController, PlayerPopupInfo, Text_GetMoney, Text_WinCount, buttonKickOut,
       Button_KickOut_Enable, Button_KickOut_Disable)
METHODS(PlayerPopupInfoController, TogglePlayerPopupInfo, HideAllPlayerPopupInfo,
        HidePlayerPopupInfo, ClosePlayerPopupInfo_0, ClosePlayerPopupInfo_1, ClosePlayerPopupInfo_2,
        ClosePlayerPopupInfo_3, ClosePlayerPopupInfo_4, OnButtonKick_1, OnButtonKick_2,
        OnButtonKick_3, OnButtonKick_4)

bool PlayerPopupInfoController::HasBubble(int position) const {
  // The shortest of the four lists sets the limit: with sizes 5, 5, 5 and 4, positions 0 to 3
  // pass. The lists of kick looks are not counted.
  return position >= 0 &&
         std::cmp_less(position, std::min({PlayerPopupInfo.size(), Text_GetMoney.size(),
                                           Text_WinCount.size(), buttonKickOut.size()}));
}

int PlayerPopupInfoController::SeatAt(int position) {
  const GameRoomInfo& room = GameRoomInfo::Instance();
  for (const GameRoomInfo::Player& player : room.RoomInfo.uiGame)
    if (room.TransSeatNumber(player.seatNum) == position) return player.seatNum;
  return -1;
}

void PlayerPopupInfoController::ShowPlayerPopupInfo(int position) {
  DebugLog::KELog(
      Format("[PlayerPopupInfoController::ShowPlayerPopupInfo] Type_1 : {0}", position));
  // The check must come first, since the bubble is dereferenced to learn whether it is open.
  if (HasBubble(position))
    ShowPlayerPopupInfo(position, !ItemAt(PlayerPopupInfo, position)->IsActive());
}

void PlayerPopupInfoController::ShowPlayerPopupInfo(int position, bool show) {
  DebugLog::KELog(Format("Type_2 : {0} / {1}", position, show));
  GameRoomInfo& room = GameRoomInfo::Instance();
  if (!HasBubble(position) || room.ReturnPlayerCount() == 0) return;
  if (!show) return HidePlayerPopupInfo(position);

  // Closing all of them keeps one bubble open at a time and cancels their timers. It has to come
  // before the Invoke below, or the new timer would be cancelled as well.
  HideAllPlayerPopupInfo();
  // Only positions 0 to 4 have a method for the timer to call.
  if (position <= 4) Invoke(Format("ClosePlayerPopupInfo_{0}", position), 2);
  const int seat = SeatAt(position);
  DebugLog::KELog(Format("Matching {0}", seat));
  const GameRoomInfo::Player* player = room.GetPlayerInfo(seat);
  // With nobody at this position, all bubbles stay closed.
  if (!player) return;
  const Kavrin::RoomGameRecord& record = player->roomGameRecord;
  const std::string money = MoneyText(record.changeMoney);
  DebugLog::KELog(
      Format("Matching {0} OK //{1} / {2} / {3}", seat, record.win, record.lose, money));
  SetShown(ItemAt(PlayerPopupInfo, position), true);
  WriteText(ItemAt(Text_GetMoney, position), money);
  // The sum is made in 64 bits, so it cannot overflow an int. 3 wins and 2 losses pass 5, 3 and 2
  // to the text.
  WriteText(ItemAt(Text_WinCount, position),
            LocalizeWapper::Format("TEXT_PPICTRL_WINCOUNT", int64_t{record.win} + record.lose,
                                   record.win, record.lose));
  SetKickBtn(position);
}

void PlayerPopupInfoController::HideAllPlayerPopupInfo() {
  for (int position = 0; position < std::ssize(PlayerPopupInfo); ++position)
    HidePlayerPopupInfo(position);
}

void PlayerPopupInfoController::HidePlayerPopupInfo(int position) {
  // A timer left running would cut the next showing short: opened at 0 s, closed at 1 s and opened
  // again at 1.5 s, the bubble would go at 2 s instead of 3.5 s.
  CancelInvoke(Format("ClosePlayerPopupInfo_{0}", position));
  SetShown(ItemAt(PlayerPopupInfo, position), false);
}

void PlayerPopupInfoController::ClosePlayerPopupInfo_0() {
  DebugLog::KELog("[PlayerPopupInfoController] : ClosePlayerPopupInfo_0");
  HidePlayerPopupInfo(0);
}

void PlayerPopupInfoController::SetKickBtn(int position) {
  GameRoomInfo& room = GameRoomInfo::Instance();
  DebugLog::KELog(
      Format("ThisRoomGameJoined : {0} TR_SeatNum : {1}", room.ThisRoomGameJoined, position));
  Ref<Button> button = ItemAt(buttonKickOut, position);
  // Position 0 is the player's own place and has no kick.
  if (position == 0 || !button) return;
  // In a room for two, kicks are the profile's own request.
  const bool isOffered = room.IsThisGameJoin(SeatAt(position)) && !room.IsDuelRoom();
  SetShown(button, isOffered);
  if (!isOffered) return;
  // An offered button may still be barred: it is then visible with its disabled look and takes no
  // press.
  const bool mayKick = room.MayKick();
  SetShown(ItemAt(Button_KickOut_Enable, position), mayKick);
  SetShown(ItemAt(Button_KickOut_Disable, position), !mayKick);
  button->interactable = mayKick;
}

// This opens a window and does not kick by itself. The seat is looked up at the press, so it is
// that of whoever sits there now, or -1 if the place is empty.
void PlayerPopupInfoController::Kick(int position) const {
  if (auto table = Managers::Context().ActiveGameController())
    table->ShowBanishWindow(SeatAt(position));
}

}  // namespace client
