/*
 * Turns presses on the seat buttons, the menu and the rule chart into requests to the game server
 * or calls on the table. The menu needs Init before its entries work, because Choose forwards each
 * action to ParentScript. Which entries are enabled depends on bctReservation in the table's data.
 * ReservationCancle_Ans clears that value when a cancellation succeeds and then has the table
 * update the menu.
 */
#include "tables/baccarat/seats/table_menu.h"

#include "app/data/mediator.h"
#include "app/data/room_request.h"
#include "app/data/settings_datas.h"
#include "app/device/permission.h"
#include "app/screen.h"
#include "engine/content/word_table.h"
#include "protocol/Kavrin/ChangeSeatStatus_Req.h"
#include "tables/baccarat/baccarat_common.h"
#include "tables/baccarat/baccarrat_game_scene_root.h"
#include "tables/base/ask_game.h"
#include "tables/base/gdui_buttons.h"
#include "tables/base/show_hide_script.h"

namespace client {

using namespace baccarat;
using enum Kavrin::TRESERVATION_TYPE;

FIELDS(BctSeatButton, seatNum)
FIELDS(Bct_Button_Join)
METHODS(Bct_Button_Join, OnButtonJoin)
FIELDS(Bct_Button_Close)
METHODS(Bct_Button_Close, OnButtonClose)
FIELDS(Bct_Button_Open)
METHODS(Bct_Button_Open, OnButtonOpen)
FIELDS(BctDropDownMenu, Button_Move, Button_MakeRoom, Button_Watch, Button_Quit, Button_Speaker)
METHODS(BctDropDownMenu, OnClick_Cancel, OnClick_Move, OnClick_MakeRoom, OnClick_Watch,
        OnClick_Quit, OnClick_Rule, OnClick_Voice_Speaker, MenuClose)
FIELDS(Bct_RuleChart_InGame, showHideScript)
METHODS(Bct_RuleChart_InGame, OnButtonClose)

// --- the buttons of a seat ----------------------------------------------------------------------

void BctSeatButton::Describe(Description& out) {
  // The label is empty while a player's panel covers the button. Otherwise it counts seats from 1,
  // so seatNum 0 reads "Take seat 1" on a join button.
  bool isCovered = TableRoot() && TableRoot()->Data.PlayerAt(seatNum);
  out.HideChildren();
  out.Label(GetComponent<Button>(), isCovered ? "" : Say(Words(), seatNum + 1));
}

void BctSeatButton::AskForStatus(Kavrin::TSEAT_STATUS status) const {
  // A viewer without a seat can't change the status of one; his press does nothing, not even a
  // sound.
  if (!TableRoot()->Data.GetMyBctPlayerInfo()) return;
  PlayClickSound();
  BlockBriefly();
  Kavrin::ChangeSeatStatus_Req request;
  request.seatNum = static_cast<int16_t>(seatNum);
  request.seatStatus = status;
  SendToGame(request);
}

void Bct_Button_Close::OnButtonClose() { AskForStatus(Kavrin::TSEAT_STATUS::TSEAT_STATUS_CLOSE); }
void Bct_Button_Open::OnButtonOpen() { AskForStatus(Kavrin::TSEAT_STATUS::TSEAT_STATUS_OPEN); }

// AskGame raises a refusal with a timeout error if the server stays silent, so the table gets an
// answer to handle after the spinner in that case too.
void Bct_Button_Join::OnButtonJoin() {
  ShowDimSpinner();
  bct::BaccaratTakeSeat_Req request;
  request.seatNum = static_cast<int16_t>(seatNum);
  AskGame(request);
}

// --- the menu -----------------------------------------------------------------------------------

void BctDropDownMenu::OnCreated() { PermissionManager::AddResultCallbackReceiever(object); }
void BctDropDownMenu::OnDestroyed() {
  // Registration takes the object, but removal goes by its name, so the name must not change in
  // between. It is skipped once the app is no longer running.
  if (App::IsRunning()) PermissionManager::RemoveResultCallbackReceiever(object->name);
}

void BctDropDownMenu::OnStarted() {
  // The switch is the inverse of the mute state: on means audible.
  Button_Speaker->SetIsOn(!Managers::Sound().IsMuteAudioMixerGroupAll());
  UpdateMenuBtn();
}

void BctDropDownMenu::Init(Ref<BaccarratGameSceneRoot> parent) {
  // Only the first call counts. A later one neither replaces the parent nor closes a menu that is
  // open.
  if (ParentScript) return;
  ParentScript = parent;
  MenuClose();
}

void BctDropDownMenu::UpdateMenuBtn() {
  BaccaratData& room = TableRoot()->Data;
  bool isWatching = !room.GetMyBctPlayerInfo();
  // An action is blocked by its own reservation, and a reserved invitation blocks all four. With
  // MOVEROOM reserved, Button_Move is off while Button_Quit stays on.
  auto isFree = [&](Kavrin::TRESERVATION_TYPE action) {
    return room.bctReservation != action && room.bctReservation != TRESERVATION_TYPE_INVITE;
  };
  Button_Move->SetButtonEnable(isFree(TRESERVATION_TYPE_MOVEROOM));
  Button_MakeRoom->SetButtonEnable(isFree(TRESERVATION_TYPE_CREATEROOM));
  // A watcher has no seat to stand up from.
  Button_Watch->SetButtonEnable(isFree(TRESERVATION_TYPE_STANDUP) && !isWatching);
  Button_Quit->SetButtonEnable(isFree(TRESERVATION_TYPE_LEAVEROOM));
  // Applies to watchers only, and not while the channel is unknown. With a minBet of 1000, a
  // watcher with 999 coins loses both buttons and one with 1000 keeps them. They are hidden here,
  // not just disabled.
  bool isBroke = isWatching && room.Channel() && Mediator::Coin() < room.Channel()->minBet;
  SetShown(std::array{Button_Move, Button_MakeRoom}, !isBroke);
}

void BctDropDownMenu::ReservationCancle_Ans(const Kavrin::ReservationCancle_Ans& answer) {
  constexpr int kTooLate = 30;
  constexpr std::pair<Kavrin::TRESERVATION_TYPE, std::string_view> kToasts[] = {
      {TRESERVATION_TYPE_CREATEROOM, "TEXT_BCTDDM_RESERVECANCEL_CREATEROOM"},
      {TRESERVATION_TYPE_LEAVEROOM, "TEXT_BCTDDM_RESERVECANCEL_LEAVEROOM"},
      {TRESERVATION_TYPE_STANDUP, "TEXT_BCTDDM_RESERVECANCEL_STANDUP"},
      {TRESERVATION_TYPE_MOVEROOM, "TEXT_BCTDDM_RESERVECANCEL_MOVEROOM"},
      {TRESERVATION_TYPE_INVITE, "TEXT_BCTDDM_RESERVECANCEL_INVITE"}};
  Ref<BaccarratGameSceneRoot> table = TableRoot();
  if (answer.errorCode != 0) {
    // A second press, after the first has taken the reservation back.
    if (table->Data.bctReservation == TRESERVATION_TYPE_NONE) return;
    // The reservation stays in place after an error. For this code the four buttons are also
    // switched off, until UpdateMenuBtn next runs.
    if (answer.errorCode == kTooLate)
      for (const auto& button : {Button_Move, Button_MakeRoom, Button_Watch, Button_Quit})
        button->SetButtonEnable(false);
    return table->ToastErrorCode(answer.errorCode);
  }

  // Clears the reservation before UpdateMenuBtn reads it, and keeps the old value to choose the
  // toast. If nothing was reserved, no toast matches.
  auto cancelled = std::exchange(table->Data.bctReservation, TRESERVATION_TYPE_NONE);
  for (auto [reservation, key] : kToasts)
    if (reservation == cancelled) table->ShowToast1(LocalizeWapper::GetString(key));
  Managers::Data().GameRoom().ForgetDestination();
  table->UpdateMenuBtn();
}

// Without a parent the action is dropped, but the menu still closes.
void BctDropDownMenu::Choose(void (BaccarratGameSceneRoot::*action)()) {
  if (ParentScript) (ParentScript.Get()->*action)();
  MenuClose();
}
void BctDropDownMenu::OnClick_Move() { Choose(&BaccarratGameSceneRoot::OnButtonMoveRoom); }
void BctDropDownMenu::OnClick_MakeRoom() { Choose(&BaccarratGameSceneRoot::OnButtonMakeRoom); }
void BctDropDownMenu::OnClick_Watch() { Choose(&BaccarratGameSceneRoot::OnButtonStandUp); }
void BctDropDownMenu::OnClick_Quit() { Choose(&BaccarratGameSceneRoot::OnButtonLeaveRoom); }
void BctDropDownMenu::OnClick_Rule() { Choose(&BaccarratGameSceneRoot::OnButtonGuide); }

void BctDropDownMenu::OnClick_Voice_Speaker() {
  bool isOn = Button_Speaker->IsOn();
  DebugLog::KELog(Format("Button_Speaker.IsOn : {0}", isOn));
  Kavrin::ClientOptionModel& options = Managers::Data().Settings().MyOption;
  // One switch drives all three sound options, overwriting any differences between them. They are
  // saved as well as applied to the mixer, whose argument is the inverse: switching off mutes.
  options.sound = options.voice = options.soundEffect = isOn;
  Managers::Data().Settings().SaveExOption();
  Managers::Sound().MuteAudioMixerGroupAll(!isOn);
}

void Bct_RuleChart_InGame::OnButtonClose() { showHideScript->Hide(); }

}  // namespace client
