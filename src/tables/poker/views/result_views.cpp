/*
 * Fills the displays for hand rankings and hand results. A ranking row keeps parallel lists of
 * texts for its normal and highlighted boxes, so every write goes to both and highlighting only
 * switches boxes. SetResult rebuilds the result list, and AddRow gives a winner's row the values
 * with which OnFrame later alternates amount and gauge note. TableBox passes its visibility
 * changes through an animator if it has one. The winner's banner runs on timers started at its
 * creation.
 */
#include "tables/poker/views/result_views.h"

#include "app/data/game_code.h"
#include "app/popups/popup_parts.h"
#include "app/screen.h"
#include "engine/ui/scroll_rect.h"
#include "protocol/Kavrin/GameOverInfo.h"
#include "tables/base/table_common.h"
#include "tables/poker/room/game_controller.h"
#include "tables/poker/room/game_room_info.h"
#include "tables/poker/views/player_info_controller.h"

namespace client {

FIELDS(ItemScoreInfoController, Box_ScoreNormal, Box_ScoreHighLight, ScoreNum, ScoreName,
       ScorePercent)

void ItemScoreInfoController::SettingScoreInfo(int index, int scoreCode, const std::string& name) {
  ScoreCode = scoreCode;
  for (const Ref<Text>& number : ScoreNum) WriteText(number, std::to_string(index));
  for (const Ref<Text>& caption : ScoreName) WriteText(caption, name);
  SetPercent("");
}

void ItemScoreInfoController::SetPercent(const std::string& text) {
  for (const Ref<Text>& percent : ScorePercent) WriteText(percent, text);
}

void ItemScoreInfoController::ScoreHighlighted(bool ok) {
  // Both boxes are needed: switching one alone could leave the row with two boxes showing, or
  // none.
  if (!Box_ScoreNormal || !Box_ScoreHighLight) return;
  Box_ScoreHighLight->SetActive(ok);
  Box_ScoreNormal->SetActive(!ok);
}

FIELDS(ScoreListView)

// Only the rows that tell a chance: the name of the present hand has a box of its own.
void ScoreListView::Describe(Description& out) {
  out.HideChildren();
  out.Label(GetComponent<ScrollRect>(), "");
  for (const auto& row : object->GetComponentsInChildren<ItemScoreInfoController>()) {
    const std::string& percent = row->ScorePercent.at(0)->text;
    // This compares text, not a number: "12.5%" is told, while "0.0%" and a row without a percent
    // sign are left out.
    if (percent.ends_with('%') && percent != "0.0%")
      out.Add(row->ScoreName.at(0)->text + " " + percent);
  }
}

// --- the result box -----------------------------------------------------------------------------

FIELDS(ResultItemController, PlayerSelection, User_ID, User_GetMoney)

void ResultItemController::OnFrame() {
  // Losers' rows keep GoldGageGet at 0 and leave here, so TxtMoney, which AddRow fills for winners
  // only, never overwrites their amount.
  if (GoldGageGet <= 0 || !GameRoomInfo::Instance().RoomInfo.ri.goldenStageActive) return;
  // The clock restarts from now instead of moving on by one second, so a long frame causes one
  // swap and not a burst of them.
  if ((DateTime::UtcNow() - StartTime).TotalSeconds() >= 1) {
    bGage = !bGage;
    StartTime = DateTime::UtcNow();
  }
  User_GetMoney->text = bGage ? "Gauge + 100%" : TxtMoney;
}

FIELDS(TableBox)
METHODS(TableBox, Show, Hide)

void TableBox::OnCreated() { popupAnimator = GetComponent<PopupAnimatorHandler>(); }

void TableBox::Show() {
  auto show = [box = object] { SetShown(box, true); };
  popupAnimator ? popupAnimator->Show(show) : show();
}

void TableBox::Hide() {
  auto hide = [box = object] { SetShown(box, false); };
  // A box that is already inactive is hidden directly, without asking the animator to play
  // anything.
  popupAnimator && object->IsActive() ? popupAnimator->Hide(hide) : hide();
}

FIELDS(ResultController, ResultList)

void ResultController::DestroyItems() { GameController::ClearChild(ResultList); }

void ResultController::ShowFade(bool fadeIn) {
  DebugLog::KELog(Format("[ResultController::ShowFade] : {0}", fadeIn));
}

void ResultController::SetResult(std::span<const Kavrin::GameOverInfo> results) {
  // The old rows go first, so a second call replaces the list instead of adding to it.
  DestroyItems();
  // Two passes put the winners first and keep the given order within each group: seats 1, 3, 5
  // with seat 3 winning become 3, 1, 5. Entries without a pid get no row.
  for (bool winners : {true, false})
    for (const Kavrin::GameOverInfo& result : results)
      if (!result.pid.empty() && GameRoomInfo::Instance().IsWinner(result.seatNum) == winners)
        AddRow(result, winners);
}

namespace {

std::optional<Color> RowColor(bool isWinner) {
  if (isWinner) return ColorOf255(222, 192, 88);
  switch (GameRoomInfo::Instance().GameCode()) {
    case GAME_CODE_POKER: return ColorOf255(184, 202, 224);
    case GAME_CODE_NEWPOKER: return ColorOf255(184, 223, 224);
    case GAME_CODE_BADUKI: return ColorOf255(143, 164, 127);
    // With no colour for the game, AddRow leaves the texts as the bundle's row has them.
    default: return std::nullopt;
  }
}

}  // namespace

void ResultController::AddRow(const Kavrin::GameOverInfo& result, bool isWinner) {
  auto row = Managers::AssetBundle().InstantiateFromBundle<ResultItemController>(
      isWinner ? "ResultItem_Win" : "ResultItem_Lose", ResultList);
  // A row that could not be made is skipped; SetResult still goes on to the next entry.
  if (!row) return;
  row->object->SetLocalScale({1, 1, 1});
  if (auto color = RowColor(isWinner)) row->User_ID->color = row->User_GetMoney->color = *color;
  row->User_ID->text = Utils::String::ConvertNickName(result.nickName, true);
  std::string money = MoneyText(result.nResultMoney);
  row->User_GetMoney->text = GameRoomInfo::Instance().IsGoldTypeGame()
                                 ? LocalizeWapper::Format("TEXT_RTCTRL_POKERCHIP", money)
                                 : money;
  SetShown(row->PlayerSelection, result.pid == MyInfo::Instance().PID());
  if (!isWinner) return;
  DebugLog::KELog("ResultController SetResult = NickName = " + result.nickName);
  DebugLog::KELog("ResultController SetResult = ConvertNickName = " + row->User_ID->text);
  row->StartTime = DateTime::UtcNow();
  // Copied only after the text is complete, chip wording included, because OnFrame writes it back
  // unchanged.
  row->TxtMoney = row->User_GetMoney->text;
  row->GoldGageGet = result.goldenGageGet;
}

// --- effects ------------------------------------------------------------------------------------

FIELDS(WinnerClipController, canvas, ShowTime)
METHODS(WinnerClipController, ChangeShowInfo, Remove)

void WinnerClipController::OnCreated() {
  Base::OnCreated();
  // ShowTime is read here, so later changes to it do not move the removal. With the default of 7,
  // swaps come at 0.5, 1.5 and so on up to 6.5 seconds, and start with the score while ShowType is
  // 0.
  Invoke("Remove", ShowTime);
  InvokeRepeating("ChangeShowInfo", 0.5, 1);
}

void WinnerClipController::ChangeShowInfo() {
  WriteText(TextInfo, ShowType == 0 ? WinnerScore : WinnerMoney);
  // Flips between 0 and 1, so ShowType must hold one of these two.
  ShowType = 1 - ShowType;
}

void WinnerClipController::Describe(Description& out) {
  const GameRoomInfo::Player* winner =
      GameRoomInfo::Instance().GetPlayerInfo(PlayerPopupInfoController::SeatAt(SeatNum));
  // Nothing is told if the seat has no player or the banner has no text yet.
  if (winner && TextInfo && !TextInfo->text.empty())
    out.Label(TextInfo, winner->Ui.nickName + ": " + TextInfo->text);
}

}  // namespace client
