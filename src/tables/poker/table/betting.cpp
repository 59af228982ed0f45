// The bet buttons, the turn's timer, and the chips.
#include "app/base/proc_script.h"
#include "app/data/settings_datas.h"
#include "app/popups/dialogs.h"
#include "app/screen.h"
#include "app/sound/snd.h"
#include "app/ui/object_pool.h"
#include "tables/base/game_position.h"
#include "tables/base/table_common.h"
#include "tables/poker/room/game_room_info.h"
#include "tables/poker/table/card_table_controller.h"
#include "tables/poker/views/bet_views.h"

namespace client {

using enum Kavrin::BETBUTTON_INDEX;
using enum Kavrin::BETBUTTON_STATE;

// --- steps --------------------------------------------------------------------------------------

Routine CardTableController::Proc_BettingTurn_Ntf(Msg<Kavrin::BettingTurn_Ntf> m) {
  // StartBettingTurn gets the button order the player chose for this game. As in the other steps
  // here, DoneProc is reached on every path, which tells the script that the step is over.
  Room().StartBettingTurn(m->turn, ChosenButtons());
  co_return _procScript->DoneProc();
}

Routine CardTableController::Proc_UserBetting_Ntf(Msg<Kavrin::UserBetting_Ntf> m) {
  // The step lasts until the room has finished showing the bet, and then until the end of that
  // frame, before it reports itself done.
  co_await Room().ShowUserBetting(m);
  co_await EndOfFrame();
  _procScript->DoneProc();
}

// In turn with the notices: a refusal may come after the server has folded for him.
Routine CardTableController::Proc_UserBetting_Ans(Msg<Kavrin::UserBetting_Ans> m) {
  // The error code is tested first, so a bet that was accepted never offers the turn again. When
  // the room declines to offer it, the refusal passes without a message.
  if (m->errorCode != 0 && Room().OfferTurnAgain(ChosenButtons()))
    Dialogs::ToastErrorCode(m->errorCode);
  co_return _procScript->DoneProc();
}

Routine CardTableController::Proc_JackpotMoney_Ntf(Msg<Kavrin::JackpotMoney_Ntf> m) {
  Room().RefreshJackpotMoney(m->jackpotMoney);
  co_return _procScript->DoneProc();
}

// --- buttons ------------------------------------------------------------------------------------

namespace {

// Empty: there is no such button.
std::string_view ButtonTemplate(BETBUTTON_INDEX button, BETBUTTON_STATE state) {
  // Indexed by the numeric value of the button, so the order must follow the enum. The entry at
  // index 6 is empty, which makes CreateBetButton build nothing for that value.
  constexpr std::array<std::string_view, 10> kByKind{"betting_Check",
                                                     "betting_Basic",
                                                     "betting_Double",
                                                     "betting_Quater",
                                                     "betting_Half",
                                                     "betting_Full",
                                                     "",
                                                     "betting_Call",
                                                     "betting_Die",
                                                     "betting_Max"};
  // The range is checked before the state, so a button outside the enum gets no template even when
  // its state is all-in or max.
  if (button < BETBUTTON_CHECK || button >= BETBUTTON_COUNT) return {};
  // The state outranks the kind: a call button in the all-in state is built from the all-in
  // template, not from the call template.
  if (state == BETBUTTON_STATE_ALLIN) return "betting_Allin";
  if (state == BETBUTTON_STATE_MAX) return "betting_Max";
  return ItemAt(kByKind, static_cast<int>(button));
}

std::vector<Ref<BetButtonController>> ButtonsIn(const Ref<SceneObject>& row) {
  // A missing row gives an empty list, so callers can loop or count without a check of their own.
  if (!row) return {};
  return row->GetComponentsInChildren<BetButtonController>(true);
}

}  // namespace

const GameRoomInfo::ButtonOrder& CardTableController::ChosenButtons() const {
  // Game() supplies a pointer to a member, which picks this game's own order out of the shared
  // settings. The result refers into those settings and is not a copy.
  return Managers::Data().Settings().*Game().buttonOrder;
}

int CardTableController::GetBetButtonBoxCount() const {
  return static_cast<int>(ButtonsIn(Box_BetButton).size());
}

void CardTableController::CreateBetButton(BETBUTTON_INDEX button, BETBUTTON_STATE state,
                                          int rawCode, int64_t amount, bool enabled,
                                          bool reserveMode) {
  const std::string_view name = ButtonTemplate(button, state);
  // Counted before the new button is made under the same box, or it would count itself. With two
  // buttons in the row the slot is 2, the third place in GameRoom_BetButton_XY; once the places
  // run out, no more are made.
  const int slot = GetBetButtonBoxCount();
  if (name.empty() || !Box_BetButton || slot >= std::ssize(GameRoom_BetButton_XY)) return;
  Ref<SceneObject> made = Managers::AssetBundle().InstantiateFromBundle(name, Box_BetButton);
  if (!made) return;
  Ref<BetButtonController> view = PartOf<BetButtonController>(made);
  // An instance without the controller is destroyed at once, so that it does not linger in the
  // row.
  if (!view) return made->DestroyNow();
  // Done after the template was chosen, so that the view and the reservation check below both see
  // the all-in code and not the kind that led to it.
  if (state == BETBUTTON_STATE_ALLIN) button = BETBUTTON_ALLIN;
  view->pController = this;
  view->InitializeButton(button, state, rawCode, amount, enabled, reserveMode);
  PlaceUnder(*made, Box_BetButton, ItemAt(GameRoom_BetButton_XY, slot));
  // Restores the mark on the button the player had already reserved, since a rebuilt row starts
  // with new views.
  if (reserveMode && button == Room().BetReserve_Code) view->CheckButton(true);
}

void CardTableController::RemoveAllBetButtons() {
  // Destroyed at once because CreateBetButton takes its slot from the number of buttons still in
  // the box. The loop runs over a separate list, so removing children does not disturb it.
  for (const Ref<BetButtonController>& button : ButtonsIn(Box_BetButton))
    button->object->DestroyNow();
}

void CardTableController::CreateAllBetButtonDisable() {
  RemoveAllBetButtons();
  // Each button is made in the normal state with no amount, neither enabled nor open to
  // reservation, and in the player's chosen order.
  for (BETBUTTON_INDEX button : Room().BetButtonsOf(ChosenButtons()))
    CreateBetButton(button, BETBUTTON_STATE_NORMAL, 0, 0, false, false);
}

void CardTableController::BetButtonCheck(BETBUTTON_INDEX button, bool marked) {
  // Stops at the first button with this code; if there is none, nothing changes.
  for (const Ref<BetButtonController>& each : ButtonsIn(Box_BetButton))
    if (each->BetCode == button) return each->CheckButton(marked);
}

void CardTableController::AllReserveBetButtonNotCheck() {
  DebugLog::KELog("[AllReserveBetButtonNotCheck]");
  const auto buttons = ButtonsIn(Box_BetButton);
  if (!buttons.empty())
    DebugLog::KELog(Format("[AllReserveBetButtonNotCheck] Count : {0}", buttons.size()));
  for (size_t i = 0; i < buttons.size(); ++i) {
    // Buttons that are disabled or not in reserve mode keep whatever mark they have.
    if (!buttons[i]->ReserveMode || !buttons[i]->Enable) continue;
    DebugLog::KELog(Format("[AllReserveBetButtonNotCheck] make not Checked : {0}", i));
    buttons[i]->CheckButton(false);
  }
}

// --- the turn -----------------------------------------------------------------------------------

void CardTableController::CheckUserBettingDelay() {
  // The flag is cleared and the old timer cancelled before a new one starts, so a timer left from
  // an earlier turn can't act in this one.
  MyBettingComplete = false;
  StopUserBettingDelay();
  Invoke("RunAutoBetting", TurnTime);
}

void CardTableController::StopUserBettingDelay() { CancelInvoke("RunAutoBetting"); }

void CardTableController::RunAutoBetting() {
  DebugLog::KELog("[RunAutoBetting]");
  // Tests and sets the flag in one step. If the player's bet has already set it, nothing is sent;
  // otherwise the hand is folded with the time-over state, and a second call does nothing.
  if (!std::exchange(MyBettingComplete, true))
    Room().UserBetting(BETBUTTON_DIE, BETBUTTON_STATE_TIMEOVER, 1, 0);
}

void CardTableController::PlayBetAnimation(int seat, BETBUTTON_INDEX button,
                                           BETBUTTON_STATE state) {
  // The server's seat number is turned into a place on this screen, which is what the label and
  // time bar lists are indexed by.
  const int position = Room().TransSeatNumber(seat);
  if (auto label = ItemAt(TurnBetState, position)) label->SetBetState(button, state);
  SetShown(ItemAt(TurnTimeBar, position), false);
  PlayTurnBackground(position, "LB_Bg_MyTrun_Off");
}

void CardTableController::RemoveBetState(int position) {
  DebugLog::KELog(Format("RemoveBetState TR_SeatNum : {0}", position));
  if (auto label = ItemAt(TurnBetState, position)) label->RemoveBetState();
}

void CardTableController::OtherUserBetAniUpdate(int seat) {
  const int bettor = Room().TransSeatNumber(seat);
  // While the bettor's time bar is still shown the other labels are left alone. PlayBetAnimation
  // hides that bar, so it has to run first for this to have an effect.
  if (IsShown(ItemAt(TurnTimeBar, bettor))) return;
  for (int position = 0; std::cmp_less(position, BetLabelCount()); ++position)
    if (auto label = ItemAt(TurnBetState, position); label && position != bettor)
      label->PlayBetEndAnimation();
}

void CardTableController::HideBetStates() {
  for (const Ref<PlayerBetState>& label : TurnBetState)
    if (label) label->SetShowState(false);
}

void CardTableController::InitAllinAngelUI() { SetShown(AllinAngel, false); }

// --- chips: an amount has as many of each power of ten as its digit says ------------------------

Ref<ChipController> CardTableController::GetChip() {
  // If no chip is to be had, the pool is initialised and asked once more. The second try can also
  // fail, so the result may be null, which CreateChip checks.
  if (auto chip = PartOf<ChipController>(ChipPool)) return chip;
  if (auto pool = PartOf<ObjectPool>(ChipPool)) pool->InitData();
  return PartOf<ChipController>(ChipPool);
}

Ref<ChipController> CardTableController::CreateChip(int power, Vec3 position,
                                                    Ref<SceneObject> parent) {
  // Without a parent the chip goes on the main canvas; if that can't be found either, no chip is
  // taken from the pool.
  if (!parent) parent = World::Current().Find("MainCanvas");
  Ref<ChipController> chip = parent ? GetChip() : nullptr;
  if (!chip) return {};
  chip->SetData(!Room().IsGoldTypeGame(), power, false);
  PlaceUnder(*chip->object, parent, position);
  return chip;
}

void CardTableController::CreateChipShadow(Vec3 position, Ref<SceneObject> parent) {
  Ref<ChipController> chip = CreateChip(0, {}, parent);
  if (!chip) return;
  // CreateChip has already set the chip up as an ordinary one, so its data is set again with the
  // last argument true, and it is moved 5 units below the stack.
  chip->SetData(true, 0, true);
  chip->object->SetLocalPosition(position - Vec3{0, 5});
}

void CardTableController::CreateChips(int64_t amount, Ref<SceneObject> parent) {
  struct Stack {
    Vec3 place;
    int power, height;
  };
  // The old chips go even when the new amount is below 1, so passing 0 simply empties the bet
  // area.
  RemoveBetChips();
  if (amount < 1) return;
  const std::string digits = std::to_string(amount);
  std::vector<Stack> stacks;
  // Zeros take no place. For 30500 the first place gets three chips of power 4 and the second gets
  // five of power 2. If there are more nonzero digits than places, the lowest digits are left out.
  for (size_t i = 0; i < digits.size() && stacks.size() < GameRoom_BetChip_XY.size(); ++i)
    if (digits[i] != '0')
      stacks.push_back({GameRoom_BetChip_XY[stacks.size()], static_cast<int>(digits.size() - 1 - i),
                        digits[i] - '0'});
  // What is made later is drawn on top, so the stacks at the back come first.
  std::ranges::stable_sort(stacks, std::greater(),
                           [](const Stack& stack) { return stack.place.y; });
  // The shadow is made before its stack so that the chips are drawn over it. Each chip sits 4
  // units above the last, so a stack of three is at 0, 4 and 8.
  for (const Stack& stack : stacks) {
    CreateChipShadow(stack.place, parent);
    for (int i = 0; i < stack.height; ++i)
      CreateChip(stack.power, stack.place + Vec3{0, 4 * static_cast<float>(i)}, parent);
  }
}

// Chips are taken away through their own DestroyObject first, and ClearChild then deals with
// whatever else is under the rect.
void CardTableController::RemoveBetChips() {
  for (const Ref<SceneObject>& child : ChildrenOf(BetChipRect))
    if (auto chip = child->GetComponent<ChipController>()) chip->DestroyObject();
  ClearChild(BetChipRect);
}

void CardTableController::CreateMoveChips(int64_t amount, EFF_POS layer, Vec3 start, Vec3 end,
                                          float seconds, Ease ease) {
  constexpr int kPowers = 16;
  auto scatter = [] { return static_cast<float>(RandomInt(-50, 50)); };
  // Digits are peeled off from the lowest: 305 sends five chips of power 0, none of power 1 and
  // three of power 2. Digits past the sixteenth send none, and neither does an amount of zero or
  // less.
  for (int power = 0; power < kPowers; ++power, amount /= 10)
    for (int i = 0; i < amount % 10; ++i)
      if (auto chip = CreateChip(power, start, GetCardTableObject(layer)))
        chip->MoveChip(start, end + Vec3{scatter(), scatter()}, seconds, ease);
}

void CardTableController::ThrowChips(int seat, int64_t amount) {
  if (amount <= 0) return;
  // The two lists below are indexed differently: the start of the throw by the player's position,
  // the pot by the layer that position belongs to.
  const int position = Room().TransSeatNumber(seat);
  const EFF_POS layer = GetCardPosObject(position);
  PlaySound(SND::SND_EFT_CHIP);
  CreateMoveChips(amount, layer, PositionOf(ItemAt(GamePos->ThrowChip_XY, position)),
                  PositionOf(ItemAt(GamePos->BetChipRect_XY, static_cast<int>(layer))),
                  ChipThrowTime, Ease::OutQuint);
}

void CardTableController::GetChipsForWinner(int seat, int64_t amount) {
  const int position = Room().TransSeatNumber(seat);
  const EFF_POS layer = GetCardPosObject(position);
  // The same path as ThrowChips in reverse, from the pot to the winner. Without a pot object for
  // the layer, no chips move.
  if (Ref<SceneObject> pot = ItemAt(GamePos->BetChipRect_XY, static_cast<int>(layer)))
    CreateMoveChips(amount, layer, PositionOf(pot),
                    PositionOf(ItemAt(GamePos->ThrowChip_XY, position)), GetChipMoveTime,
                    Ease::Unset);
}

void CardTableController::RefreshTotalBetInfo() {
  // Rooms of the gold type wrap the figure in a localized chip text; the others show the money
  // text as it is.
  auto write = [](const Ref<Text>& view, int64_t amount) {
    std::string money = MoneyText(amount);
    WriteText(view, Room().IsGoldTypeGame() ? LocalizeWapper::Format("TEXT_GCTR_POKERCHIP", money)
                                            : money);
  };
  write(Text_BetMoney_Total, Room().TotalBetMoney);
  write(Text_BetMoney_Call, Room().TotalCallMoney);
}

void CardTableController::RefreshJackpotMoney() {
  // A negative amount leaves the old text standing, while zero is written like any other figure.
  if (Room().JackpotMoney >= 0)
    WriteText(Text_JackpotMoney, Utils::Money::GetCommaNumber(Room().JackpotMoney));
}

}  // namespace client
