/*
 * Puts bets on the table's screen: the buttons that offer them, the label of a seat's last one,
 * the turn countdown and the flying chips. A button holds the bet that InitializeButton gave it; a
 * press sends that bet through GameRoomInfo, or in reserve mode stores it in the room's BetReserve
 * fields, which the buttons share. The seat label turns a button and a state into sprites, text
 * and an animation. A chip needs SetData before MoveChip, and goes back to the table's pool when
 * its move ends.
 */
#include "tables/poker/views/bet_views.h"

#include "app/hub/context_manager.h"
#include "app/screen.h"
#include "app/ui/object_pool.h"
#include "app/ui/sprite_setter.h"
#include "engine/content/localization.h"
#include "protocol/Kavrin/BETBUTTON_INDEX.h"
#include "protocol/Kavrin/BETBUTTON_STATE.h"
#include "tables/base/table_common.h"
#include "tables/poker/room/game_controller.h"
#include "tables/poker/room/game_room_info.h"

namespace client {

using enum Kavrin::BETBUTTON_INDEX;
using enum Kavrin::BETBUTTON_STATE;

FIELDS(BetButtonController, EnableObj, DisableObj, ClickedObj, TxtBetMoney, TxtBetHotKey_On,
       TxtBetHotKey_Off, ObBetMoney)
METHODS(BetButtonController, OnButtonClick)

void BetButtonController::InitializeButton(BETBUTTON_INDEX code, BETBUTTON_STATE state, int rawCode,
                                           int64_t money, bool enabled, bool reserveMode) {
  BetCode = code;
  BetState = state;
  BetRawCode = rawCode;
  BetMoney = money;
  ReserveMode = reserveMode;
  EnableButton(enabled);
  if (!ObBetMoney) return;
  // A bet of 0, such as a check, shows no amount, and neither does a disabled button.
  ObBetMoney->SetActive(enabled && money > 0);
  WriteText(TxtBetMoney, MoneyText(money));
}

void BetButtonController::EnableButton(bool enable) {
  Enable = enable;
  SetShown(EnableObj, enable);
  SetShown(DisableObj, !enable);
  // Disabling also takes off the reserved mark; enabling leaves the mark as it is.
  if (!enable) SetShown(ClickedObj, false);
  UpdateSetBettingHotKeyState();
}

void BetButtonController::UpdateSetBettingHotKeyState() {
  SetShown(TxtBetHotKey_On, false);
  SetShown(TxtBetHotKey_Off, false);
}

void BetButtonController::CheckButton(bool check) {
  // The table clears the marks before this button shows its own; the other way round, the new mark
  // could be cleared with the rest.
  if (auto table = Managers::Context().ActiveGameController(); table && check)
    table->AllReserveBetButtonNotCheck();
  DebugLog::KELog(check ? "[BetButtonController::CheckButton] : true"
                        : "[BetButtonController::CheckButton] : false");
  SetShown(ClickedObj, check);
  SetShown(EnableObj, true);
  SetShown(DisableObj, false);
}

void BetButtonController::OnButtonClick() {
  const std::string line =
      Format("[BetButtonController::OnButtonClick] {0} / {1}", BetCode, BetState);
  DebugLog::KELog(line);
  // Reserve mode comes before the test of Enable, so a bet can be reserved on a button that is not
  // enabled.
  if (ReserveMode) return ToggleReservation();
  // The first press takes Enable away, so a second one sends nothing until EnableButton sets it
  // again. The button's look does not change here.
  if (!std::exchange(Enable, false)) return DebugLog::KELog(line + " Disable");
  GameRoomInfo::Instance().UserBetting(BetCode, BetState, BetRawCode, BetMoney);
}

void BetButtonController::ToggleReservation() {
  GameRoomInfo& room = GameRoomInfo::Instance();
  if (room.BetReserve_Code == BetCode) {
    room.SetFreeBetReserveInfo();
    return CheckButton(false);
  }
  // The old button is unmarked while its code is still stored. With CALL reserved and HALF
  // pressed, CALL loses its mark, then the four fields take HALF's bet.
  if (room.BetReserve_Code != BETBUTTON_NONE && pController)
    pController->BetButtonCheck(room.BetReserve_Code, false);
  room.BetReserve_Code = BetCode;
  room.BetReserve_State = BetState;
  room.BetReserve_RawCode = BetRawCode;
  room.BetReserve_Money = BetMoney;
  CheckButton(true);
}

// The caption is read from the enabled look, even in reserve mode. A caption "Call" without an
// amount gives "Call (ahead)", and "Call (reserved)" once it is marked.
std::string BetButtonController::InWords() const {
  Ref<Text> caption = PartOf<Text>(EnableObj);
  if (!caption || !(Enable || ReserveMode)) return "";
  std::string words = caption->text;
  if (IsShown(ObBetMoney)) words += " " + TxtBetMoney->text;
  if (ReserveMode) words += IsShown(ClickedObj) ? " (reserved)" : " (ahead)";
  return words;
}

// --- a seat's last bet --------------------------------------------------------------------------

FIELDS(PlayerBetState, TurnBetText, TurnBetAnimator, TurnBetImg1, TurnBetImg2)

namespace {

// The sprite is a stem to which SetBetState adds "_1" and "_2"; the key is looked up in the texts.
// Both views point at literals, so they outlive the call.
struct BetLabel {
  std::string_view sprite, key;
};

// Packs of texts without a word for this bet name it as a half.
std::string_view DoubleKey() {
  constexpr std::string_view kOwn = "TEXT_BETTING_DOUBLE_000";
  return Localization::Current().Translate(kOwn).empty() ? "TEXT_POPUP_OPTION_060" : kOwn;
}

// MAX in either argument wins over all else, then an all-in state wins over the button: HALF with
// BETBUTTON_STATE_ALLIN is labelled all-in.
BetLabel LabelOf(BETBUTTON_INDEX button, BETBUTTON_STATE state) {
  if (button == BETBUTTON_MAX || state == BETBUTTON_STATE_MAX)
    return {"LB_BetState_Max", "TEXT_BETTING_MAX_000"};
  switch (state == BETBUTTON_STATE_ALLIN ? BETBUTTON_ALLIN : button) {
    case BETBUTTON_ALLIN: return {"LB_BetState_Allin", "TEXT_BETTING_ALLIN_000"};
    case BETBUTTON_CHECK: return {"LB_BetState_Check", "TEXT_POPUP_OPTION_058"};
    case BETBUTTON_BASIC: return {"LB_BetState_Bbing", "TEXT_POPUP_OPTION_056"};
    case BETBUTTON_DOUBLE: return {"LB_BetState_Double", DoubleKey()};
    case BETBUTTON_QUATER: return {"LB_BetState_Quater", "TEXT_BETTING_QUATER_000"};
    case BETBUTTON_HALF: return {"LB_BetState_Half", "TEXT_POPUP_OPTION_060"};
    case BETBUTTON_FULL: return {"LB_BetState_Full", "TEXT_POPUP_OPTION_061"};
    case BETBUTTON_CALL: return {"LB_BetState_Call", "TEXT_POPUP_OPTION_059"};
    case BETBUTTON_DIE: return {"LB_BetState_Die", "TEXT_BETTING_DIE_000"};
    default: return {};
  }
}

}  // namespace

void PlayerBetState::SetBetState(BETBUTTON_INDEX button, BETBUTTON_STATE state) {
  const BetLabel label = LabelOf(button, state);
  TurnBetImg1->Set(std::string(label.sprite) + "_1");
  TurnBetImg2->Set(std::string(label.sprite) + "_2");
  TurnBetText->text = label.key.empty() ? "" : LocalizeWapper::GetString(label.key);
  SetShowState(true);
  const bool isBig =
      button == BETBUTTON_FULL || button == BETBUTTON_ALLIN || state == BETBUTTON_STATE_MAX;
  TurnBetAnimator->SetEnabled(true);
  TurnBetAnimator->Play(isBig                     ? "LB_BetState_Full"
                        : button == BETBUTTON_DIE ? "LB_BetState_Die"
                                                  : "LB_BetState_AnyBet",
                        0, 0);
  IsPlayBetAni = true;
}

void PlayerBetState::RemoveBetState() {
  SetShowState(false);
  TurnBetAnimator->SetEnabled(false);
  IsPlayBetAni = false;
}

// This neither hides the label nor clears the flag, so RemoveBetState is still needed to take it
// down. After that call no end animation plays until the next SetBetState.
void PlayerBetState::PlayBetEndAnimation() {
  TurnBetAnimator->SetEnabled(true);
  if (IsPlayBetAni) TurnBetAnimator->Play("LB_BetState_BetEnd");
}

FIELDS(TurnTimer)

void TurnTimer::OnEnabled() { shownAt_ = Clock::Game(); }

// Rounds up and stops at 0: with a TurnTime of 10, 3.2 seconds after it was shown 6.8 are left,
// which gives 7. Showing the timer again restarts the count.
int TurnTimer::SecondsLeft() const {
  return static_cast<int>(
      std::max(0.0, std::ceil(GameController::TurnTime - (Clock::Game() - shownAt_))));
}

// Beside the choice of cards. A seat says itself whose turn it is.
void TurnTimer::Describe(Description& out) {
  out.Add(Format("{0} s left", SecondsLeft()));
  out.CantWait();
}

// --- chips --------------------------------------------------------------------------------------

FIELDS(ChipController, Money, Gold, Shadow)

void ChipController::ResetLook() {
  // Undoes what a flight leaves behind: the height and the faded face. The x and z stay.
  object->SetLocalPosition({object->LocalPosition().x, 0, object->LocalPosition().z});
  Money->_targetImage->SetAlpha(1);
  Gold->_targetImage->SetAlpha(1);
}

void ChipController::SetData(bool showsMoney, int index, bool isShadow) {
  ResetLook();
  Index_ = index;
  SetShown(Shadow, isShadow);
  SetShown(Money, false);
  SetShown(Gold, false);
  // A shadow shows neither face, and isMoney keeps the value of the chip's last use.
  if (!isShadow) {
    isMoney = showsMoney;
    (isMoney ? Money : Gold)->Set(index);
  }
  object->SetActive(true);
}

void ChipController::MoveChip(Vec3 start, Vec3 end, float moveTime, Ease moveOption) {
  PlaceUnder(*object, nullptr, start);
  fade_ =
      Tween::Fade((isMoney ? Money : Gold)->_targetImage, 0, moveTime).SetEase(Ease::InOutCubic);
  // Move and fade take the same time, so the face has faded out when the chip goes back to the
  // pool.
  _tweenGo = Tween::LocalMove(object, end, moveTime)
                 .SetEase(moveOption)
                 .OnComplete(this, &ChipController::DestroyObject);
}

void ChipController::DestroyObject() {
  Ref<GameController> table = Managers::Context().ActiveGameController();
  Ref<ObjectPool> pool =
      table && table->ChipPool ? table->ChipPool->GetComponent<ObjectPool>() : nullptr;
  // Without a table or its pool, the chip stays where it is and its tweens are left alone.
  if (!pool) return;
  // Both tweens stop before the reset, since one still running could change the position or alpha
  // again.
  _tweenGo.Kill();
  fade_.Kill();
  ResetLook();
  object->SetActive(false);
  object->SetParent(pool->object);
  object->name = pool->pooledObjectName;
}

FIELDS(Event_AllinAngel, strCnt, AllinAngel)

void Event_AllinAngel::SetData(int nCnt) {
  // The badge is shown for every count, 0 included.
  SetShown(AllinAngel, true);
  WriteText(strCnt, LocalizeWapper::Format("TABLE_GAME_ALLIN_ANGEL", nCnt));
}

}  // namespace client
