/*
 * Runs the sliding menu, the panel for watchers, the emoticon buttons and the ranking widget. The
 * menu's options share one path that stores the setting and swaps a pair of on and off faces, and
 * its room changes go out as requests after an earlier reservation has been cancelled. An emoticon
 * button passes its type to the manager, which limits how often one is sent and closes the panel.
 * Opening the watch panel hides the chip selector, and closing it brings the selector back.
 */
#include "tables/taisai/seats/panels.h"

#include "app/data/game_code.h"
#include "app/navigation/locator_helper.h"
#include "app/screen.h"
#include "engine/io/preferences.h"
#include "features/events/ranking_datas.h"
#include "protocol/Kavrin/ReservationCancle_Req.h"
#include "tables/base/ask_game.h"
#include "tables/taisai/board/betting_manager.h"
#include "tables/taisai/seats/taisai_player.h"
#include "tables/taisai/taisai_scene_root.h"

namespace client::taisai {

FIELDS(TaisaiMenu, MenuPopup, RoomLeaveReserve, EmoticonOn, EmoticonOff, AutoEmoticonOn,
       AutoEmoticonOff, ShowOnlyMyChipOn, ShowOnlyMyChipOff, CloseBG, TxtLeaveReserve,
       VoiceChatSpeakerBtn, ImgRoomMove, ImgRoomMake, ImgRoomMoveBtn, ImgRoomMakeBtn, TxtRoomMove,
       TxtRoomMake)
METHODS(TaisaiMenu, OnClickMenu, OnClickClose, OnClickEmoticonOn, OnClickEmoticonOff,
        OnClickAutoEmoticonOn, OnClickAutoEmoticonOff, OnClickShowOnlyMyChipOn,
        OnClickShowOnlyMyChipOff, OnClickRoomMove, OnClickRoomMake, OnClickRoomLeave, OnClickGuide,
        OnClickCancleRoomLeaveReserve)
FIELDS(TaisaiWatch, TxtObserver, TxtPrevGame, TxtWaitStarTime, TxtWaitStartDesc, WaitStart)
FIELDS(TaisaiEmoticon, AniRoot, Btn, Type)
METHODS(TaisaiEmoticon, OnClickEmoticon)
FIELDS(TaisaiEmoticonManager, EmoticonRoot, EmoticonArr, LimitTime)
METHODS(TaisaiEmoticonManager, OnClickEmoticonClose)

namespace {

constexpr Vec3 kMenuClosed{400, 0};

// One flag drives both faces, so exactly one of them is active afterwards.
void SetOption(std::string_view key, bool isOn, SceneObject& onFace, SceneObject& offFace) {
  Preferences::SetString(key, isOn ? "On" : "Off");
  onFace.SetActive(isOn);
  offFace.SetActive(!isOn);
}

// Names the reservation by the type and seat held in the table data, so TSMyplayerInfo must be
// filled before this is called.
void CancelReservation() {
  const TaisaiData& data = TableRoot().Data;
  Kavrin::ReservationCancle_Req request;
  request.reservation = data.TSLeaveReserveType;
  request.seatNum = data.TSMyplayerInfo->seatNum;
  SendToGame(request);
}

}  // namespace

// --- the menu -----------------------------------------------------------------------------------

void TaisaiMenu::Init() {
  isOpen = false;
  // A slide still running would carry the panel away from the position set next.
  Tween::KillOf(MenuPopup);
  MenuPopup->SetLocalPosition(kMenuClosed);
  RoomLeaveReserve->SetActive(false);
  CloseBG->SetActive(false);
  // The setters also write the value back to the preferences and, for the chip option, hand it to
  // the board if there is one.
  SetEmoticon(IsOptionOn(kShowEmoticons));
  SetAutoEmoticon(IsOptionOn(kAutoEmoticon));
  SetShowOnlyMyChip(IsOptionOn(kShowOnlyMyChip));

  // Grey matches the click handlers, which ignore both buttons without a seat. Nothing else in the
  // menu changes these colours, so Init has to run again when the player sits down.
  bool hasSeat = static_cast<bool>(TableRoot().GetMyPlayer());
  ImgRoomMove->color = ImgRoomMake->color = hasSeat ? kWhite : Color{0.5f, 0.5f, 0.5f, 1};
  TxtRoomMove->color = TxtRoomMake->color =
      Utils::Color::StrToColor(hasSeat ? "#E1C796" : "#806F4F");
}

// The old tween is killed first, so a quick second click turns the panel round from where it is.
// isOpen gives the direction at once, not the end of the movement.
void TaisaiMenu::Slide(bool open) {
  isOpen = open;
  Tween::KillOf(MenuPopup);
  Tween::LocalMove(MenuPopup, open ? Vec3() : kMenuClosed, 0.2);
  CloseBG->SetActive(open);
}

void TaisaiMenu::CloseForDice() {
  constexpr double kLongestThrow = 30;
  // Closed at 100 s of real time, the menu can be locked until 130 s at the latest.
  diceEnd_ = Clock::Real() + kLongestThrow;
  OnClickClose();
}

void TaisaiMenu::OnClickMenu() {
  // Both conditions must hold: a change of game state frees the menu early, and the deadline frees
  // it if the dice state stays.
  if (TableRoot().CurGameState == TTAISAI_GAME_STATE_DICE && Clock::Real() < diceEnd_) return;
  Slide(!isOpen);
  PlayClickSound();
}

void TaisaiMenu::SetEmoticon(bool isOn) {
  SetOption(kShowEmoticons, isOn, *EmoticonOn, *EmoticonOff);
}

void TaisaiMenu::SetAutoEmoticon(bool isOn) {
  SetOption(kAutoEmoticon, isOn, *AutoEmoticonOn, *AutoEmoticonOff);
}

void TaisaiMenu::SetShowOnlyMyChip(bool isOn) {
  SetOption(kShowOnlyMyChip, isOn, *ShowOnlyMyChipOn, *ShowOnlyMyChipOff);
  // Without a board the choice still lives in the preferences, from which Init reads it.
  if (TaisaiBettingManager::IsCreate()) Board().IsReserveShowOnlyMyChip = isOn;
}

void TaisaiMenu::SetLeaveReserve(Kavrin::TRESERVATION_TYPE type) {
  using enum Kavrin::TRESERVATION_TYPE;
  auto show = [this](std::string_view key) {
    TxtLeaveReserve->text = LocalizeWapper::GetString(key);
  };
  RoomLeaveReserve->SetActive(true);
  switch (type) {
    case TRESERVATION_TYPE_CREATEROOM: return show("TEXT_TAISAIMENU_CREATEROOM");
    case TRESERVATION_TYPE_LEAVEROOM: return show("TEXT_TAISAIMENU_LEAVEROOM");
    case TRESERVATION_TYPE_MOVEROOM: return show("TEXT_TAISAIMENU_MOVEROOM");
    case TRESERVATION_TYPE_INVITE: return show("TEXT_TAISAIMENU_INVITE");
    // The bar is already visible here and keeps the text that it had.
    default: return;
  }
}

// In place of an earlier reservation.
template <class Request>
void TaisaiMenu::AskToGo(Request request) {
  // The visible bar serves as the record that a reservation exists, and its cancellation goes out
  // before the new request.
  if (IsShown(RoomLeaveReserve)) CancelReservation();
  AskGame(request);
  // This toggles, so it closes the panel on the assumption that the click came from an open one.
  OnClickMenu();
}

void TaisaiMenu::OnClickRoomMove() {
  if (TableRoot().GetMyPlayer()) AskToGo(TaisaiMoveRoom_Req());
}

void TaisaiMenu::OnClickRoomMake() {
  if (TableRoot().GetMyPlayer()) AskToGo(TaisaiMakeRoom_Req());
}

// Unlike moving and making a room, leaving needs no seat, so a watcher can use it.
void TaisaiMenu::OnClickRoomLeave() { AskToGo(TaisaiLeaveRoom_Req()); }

void TaisaiMenu::OnClickGuide() { SoundHelper::ClickNormalButton(); }

void TaisaiMenu::OnClickCancleRoomLeaveReserve() {
  PlaySound(SND::SND_TS_RESERVE_ROOM_CANCEL);
  CancelReservation();
}

// Closed, the panel waits beside the screen.
void TaisaiMenu::Describe(Description& out) {
  if (isOpen) return;
  // All children are hidden, then the buttons outside the popup get a label again, so what lies
  // beside the screen is not offered.
  out.HideChildren();
  for (const Ref<Button>& button : object->GetComponentsInChildren<Button>())
    if (!button->object->IsUnder(*MenuPopup)) out.Label(button, PartOf<Text>(button->object)->text);
}

// --- watching -----------------------------------------------------------------------------------

void TaisaiWatch::Open(bool isCountdown) {
  object->SetActive(true);
  Board().SelectChipRoot->SetActive(false);
  SetShown(TxtObserver, !isCountdown);
  SetShown(TxtPrevGame, !isCountdown);
  WaitStart->SetActive(isCountdown);
}

// Also stops the countdown.
void TaisaiWatch::Close() {
  Board().SelectChipRoot->SetActive(true);
  // The countdown runs on this object, so switching it off ends the routine before its request is
  // sent.
  object->SetActive(false);
}

void TaisaiWatch::ShowWatching(std::string_view textKey) {
  Open(false);
  TxtPrevGame->text = LocalizeWapper::GetString(textKey);
}

void TaisaiWatch::SetWaitStartTime() {
  Open(true);
  StartRoutine(CorWaitStart());
}

Routine TaisaiWatch::CorWaitStart() {
  // The time is reduced before it is shown. With frames of 0.5 s the passes show 2.5, 2, 1.5, 1,
  // 0.5 and 0, each turned into seconds by ShownSeconds, and then the loop ends.
  for (WaitTime = 3; WaitTime > 0; co_await NextFrame()) {
    int seconds = ShownSeconds(WaitTime -= Clock::Delta());
    TxtWaitStarTime->text = std::to_string(seconds);
    TxtWaitStartDesc->text = LocalizeWapper::Format("TEXT_TAIW_STARTTIME", seconds);
  }
  SendToGame(TaisaiCreateStart_Req());
  // Comes last because it stops the very routine that is running.
  Close();
}

// --- emoticons ----------------------------------------------------------------------------------

void TaisaiEmoticon::Init() { AniRoot->SetEnabled(false); }

void TaisaiEmoticon::OnClickEmoticon() {
  PlayClickSound();
  TaisaiEmoticonManager::Instance().SendEmoticon(Type);
}

// Emoticons with words in them have a clip for each side; the others are mirrored.
void TaisaiEmoticon::PlayAnimation(bool isRevers) {
  using enum TEMOJI_TYPE;
  // Init left the animator off so that the button rests in its panel; the copy at a seat inherits
  // that and has to be switched on.
  AniRoot->SetEnabled(true);
  if (Type == TEMOJI_TYPE_PLAYER || Type == TEMOJI_TYPE_TIE) {
    AniRoot->Play(isRevers ? "TS_Emoji_07_Right" : "TS_Emoji_07_Left");
  } else if (Type == TEMOJI_TYPE_BANKER) {
    AniRoot->Play(isRevers ? "TS_Emoji_09_Right" : "TS_Emoji_09_Left");
  } else if (isRevers) {
    // The half turn mirrors the picture, and the shift of 65 makes up for its new place. Both add
    // to the present values, so this is meant to run once per copy.
    object->SetLocalAngles(object->LocalAngles() + Vec3(0, 180));
    object->SetLocalPosition(object->LocalPosition() - Vec3(65, 0));
  }
}

std::string_view TaisaiEmoticon::Name() const {
  static constexpr std::array<std::string_view, 9> kNames{
      "Hi", "Haha", "Sad", "Angry", "Boast", "Envy", "Go small", "Go triple", "Go big"};
  // The types count from 1: type 1 is "Hi" and type 9 is "Go big".
  return ItemAt(kNames, static_cast<int>(Type) - 1);
}

void TaisaiEmoticonManager::Init() {
  for (const Ref<TaisaiEmoticon>& emoticon : EmoticonArr) emoticon->Init();
  OnClickEmoticonClose();
}

void TaisaiEmoticonManager::OnFrame() {
  if (RemainTime > 0) RemainTime -= Clock::Delta();
}

void TaisaiEmoticonManager::SendEmoticon(TEMOJI_TYPE type) {
  // With the default limit of 2 s, a click 1.5 s after the last sending sends nothing, yet the
  // panel closes all the same.
  if (RemainTime <= 0) {
    RemainTime = LimitTime;
    TaisaiEmoji_Req request;
    request.emojiType = type;
    SendToGame(request);
  }
  OnClickEmoticonClose();
}

// Gives an empty reference when no button has the type; ShowEmoticon at the seat accepts that.
Ref<TaisaiEmoticon> TaisaiEmoticonManager::GetEmoticon(TEMOJI_TYPE type) const {
  for (const Ref<TaisaiEmoticon>& emoticon : EmoticonArr)
    if (emoticon->Type == type) return emoticon;
  return {};
}

void TaisaiEmoticonManager::Describe(Description& out) {
  for (const Ref<TaisaiEmoticon>& emoticon : EmoticonArr)
    out.Label(emoticon->Btn, std::string(emoticon->Name()));
}

// --- the ranking --------------------------------------------------------------------------------

void TaisaiRank::OnSceneReady() {
  if (LocatorHelper::IsInGame() && LocatorHelper::GetLocationGameCode() == GAME_CODE_TAISAI)
    OnSceneGameReady();
}

void TaisaiRank::OnSceneGameReady() {
  constexpr int kRankingId = 3;
  constexpr std::string_view kWidget = "Event_Tai_ingame";
  World& world = World::Current();
  // A widget already in the world is kept, so a second call adds no other one.
  if (world.Find(kWidget) || !Managers::Data().Ranking().CheckRankingOpenEvent(
                                 kRankingId, static_cast<int>(TableRoot().Data.TSChannelCode)))
    return;
  Ref<SceneObject> widget =
      Managers::AssetBundle().InstantiateFromBundle(kWidget, world.FindWithTag("Panel_DownEvent"));
  if (!widget) return;
  // The anchors come before the position, which is measured from them: 220 to the left of the
  // lower right corner and 230 above it.
  widget->SetAnchors({1, 0}, {1, 0});
  widget->SetAnchoredPosition({-220, 230});
  widget->SetLocalScale({1, 1, 1});
}

}  // namespace client::taisai
