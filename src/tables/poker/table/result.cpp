// The end of a hand, and the list of hand rankings.
#include "app/base/proc_script.h"
#include "app/data/config.h"
#include "app/data/log_datas.h"
#include "app/hub/msg_box.h"
#include "app/screen.h"
#include "app/sound/snd.h"
#include "protocol/Kavrin/BanStatus.h"
#include "startup/login_datas.h"
#include "tables/base/animation_clip.h"
#include "tables/base/game_position.h"
#include "tables/base/game_queue_manager.h"
#include "tables/base/seat_effects.h"
#include "tables/base/table_common.h"
#include "tables/poker/room/game_room_info.h"
#include "tables/poker/table/card_table_controller.h"
#include "tables/poker/views/bet_views.h"
#include "tables/poker/views/player_info_controller.h"
#include "tables/poker/views/result_views.h"

namespace client {

namespace {

// Who has left since he played is still listed, and somebody else may have taken his seat.
std::vector<const Kavrin::GameOverInfo*> PlayersOf(const Kavrin::GameOverResult& result) {
  // The pointers lead into the given result and hold only while it lives. If pid A played in seat
  // 2 and B sits there now, A's entry is left out; so is an entry with an empty pid.
  std::vector<const Kavrin::GameOverInfo*> players;
  for (const Kavrin::GameOverInfo& entry : result.Ui)
    if (const GameRoomInfo::Player* seated = GameRoomInfo::Instance().GetPlayerInfo(entry.seatNum);
        seated && !entry.pid.empty() && seated->Ui.pid == entry.pid)
      players.push_back(&entry);
  return players;
}

}  // namespace

// --- the result ---------------------------------------------------------------------------------

// Until the result has been shown, the lobby may tell newer balances. What he plays for can't be
// taken before the steps that show his last bets.
void CardTableController::GameOverResult_Ntf(Msg<Kavrin::GameOverResult_Ntf> m) {
  for (const Kavrin::GameOverInfo* player : PlayersOf(m->result))
    if (player->seatNum == Room().MySeatNum) Room().TakeMySavings(*player);
  EndInviteChoice();
}

// The whole end of a hand is one step, so a new deal queued behind it waits until the last pause
// is over.
Routine CardTableController::Proc_GameOverResult_Ntf(Msg<Kavrin::GameOverResult_Ntf> m) {
  GameRoomInfo& room = Room();
  // The message is a parameter of the coroutine and lives through the waits, which keeps this
  // reference, the player pointers and mine.info valid to the end.
  const Kavrin::GameOverResult& result = m->result;
  const auto players = PlayersOf(result);
  // Notices still parked from loading are thrown away here, so that OnFrame does not replay them
  // after the result.
  Managers::GameQueue().Clear();
  for (const Kavrin::GameOverInfo* player : players)
    if (player->seatNum == room.MySeatNum) room.TakeMyStack(*player);
  // Game() says which counter in the log belongs to this game. It is raised first, so the number
  // sent includes this hand.
  SendPlayLog(++(Managers::Data().Log().*Game().playCount), Game().playLogKey);
  CreateAllBetButtonDisable();
  co_await Seconds(ReslutDelayTime);

  // Folded hands stay closed, and a player listed without cards keeps his hand as it lies.
  for (const Kavrin::GameOverInfo* player : players)
    if (!room.IsThisGameDie(player->seatNum)) OpenPlayerCards(player->seatNum, player->nCard);
  RestTurnBackgrounds();
  co_await Seconds(BetweenOpenCardAndResultTime);

  ShowMovingRoomButton(true);
  ShowMyFullScore(false);
  room.SettingRoomBoss(-1);
  room.RemoveAllBetImages();
  room.CurrentTurnSeatNum = room.LastTurnSeatNum = -1;
  // The winners have to be set before ShowOutcomes and the sound, since both ask IsWinner.
  room.SettingWinnerList(result.nWinnerSeatNum);
  ShowResultBox(result.Ui, true);
  const MyResult mine = ShowOutcomes(result);
  PlaySound(room.IsWinner(room.MySeatNum) ? SND::SND_EFT_WIN_SP : SND::SND_EFT_LOSE);
  Request_RoomGameInfo();
  co_await Seconds(GetChipMoveTime);

  // The last argument is false only for the player himself while his gold is held back by
  // bSaveInfo. His entry is then sent again with true after the result has closed.
  for (const Kavrin::GameOverInfo* player : players)
    room.UpdatePlayerInfo(*player, -1, true, player != mine.info || !mine.bSaveInfo);
  co_await CloseResult(mine);

  HideTurnMarks();
  OneGameComplete();
  co_await Seconds(0.5);

  if (mine.info) room.UpdatePlayerInfo(*mine.info, -1, true, true);
  // The warning covers one round, and this round has ended.
  for (Kavrin::BanStatus& status : Managers::Data().Login().BanList) status.isWarningRound = false;
  _procScript->DoneProc();
}

// The result stays up for 2.4 seconds and the caller waits for it, so OneGameComplete comes after
// the box has gone.
Routine CardTableController::CloseResult(MyResult) {
  co_await Seconds(2.4);
  ShowResultBox({}, false);
}

Routine CardTableController::Proc_EndGame_Ntf(Msg<Kavrin::EndGame_Ntf>) {
  Room().OneGame_Initialize();
  RefreshWaitUser();
  co_return _procScript->DoneProc();
}

// Returns the player's own entry along with whether its gold has to wait. If he was not in the
// hand, info stays null, and the caller skips his final update.
CardTableController::MyResult CardTableController::ShowOutcomes(
    const Kavrin::GameOverResult& result) {
  GameRoomInfo& room = Room();
  const auto players = PlayersOf(result);
  MyResult mine;
  if (players.empty()) return mine;
  RemoveBetChips();
  for (const Kavrin::GameOverInfo* player : players) {
    const int seat = player->seatNum;
    DebugLog::KELog(
        Format("GameOver pid : {0} / seat : {1} / money : {2} / gold : {3} / angel : {4}",
               player->pid, seat, player->money, player->nResultGold, player->countAllinAngel));
    // The player is recognised by pid, not by seat.
    if (player->pid == MyInfo::Instance().PID()) mine = {player, ShowMyOutcome(result, *player)};
    room.ShowGameResult_UpdateUserInfo(*player);
    // Losers get an animation only if they stayed in to the end and their hand has a name. The
    // last argument tells whether they have no money left, which brings up the all-in stamp.
    if (room.IsWinner(seat))
      ShowWinner(*player);
    else if (!room.IsThisGameDie(seat) && !player->jokbo.key.empty() && room.IsInGame(seat))
      PlayLoseAnimation(room.TransSeatNumber(seat), LocalizeWapper::GetKeyString(player->jokbo),
                        player->money == 0);
  }
  ShowTableEffect(result);
  return mine;
}

// Shows what concerns the player alone. The result is true only in a gold room, when gold he won
// has to wait for the gauge.
bool CardTableController::ShowMyOutcome(const Kavrin::GameOverResult& result,
                                        const Kavrin::GameOverInfo& mine) {
  using enum Kavrin::ChanceItemGoal;
  GameRoomInfo& room = Room();
  room.ThisRoomGameJoined = true;
  if (auto badge = PartOf<Event_AllinAngel>(AllinAngel); badge && mine.enableAllinAngel) {
    SetShown(AllinAngel, true);
    // The badge gets what remains: a maximum of 5 and a count of 2 give 3.
    badge->SetData(mine.maxCountAllinAngel - mine.countAllinAngel);
  }
  if (room.IsWinner(mine.seatNum)) {
    // The two hand goals are shown to a winner, the all-in goal below to somebody who did not win.
    if (mine.chanceGoal == GOAL_JOKBO_LOW) SetShown(chance_jokbolow, true);
    if (mine.chanceGoal == GOAL_JOKBO_HIGH) SetShown(chance_jokbohigh, true);
    // The jackpot box needs a showdown with at least four players, outside a gold room, and a hand
    // no lower than the game's limit. It is queued with a copy of the result, as it may open after
    // this message is gone.
    if (result.bJackPot && !room.IsGoldTypeGame() && !result.isFoldWin && result.playerCnt >= 4 &&
        mine.nJokbo >= Game().lowestJackpotHand)
      Managers::MsgBox().EnqueueInfo(std::make_shared<Kavrin::GameOverResult>(result));
  } else if (mine.chanceGoal == GOAL_ALLIN) {
    SetShown(chance_allin, true);
  }
  if (!room.IsGoldTypeGame()) return false;
  DebugLog::KELog(Format("GameOver gold : {0} / multiplier : {1} / gauge : {2}", mine.nResultGold,
                         mine.goldEventMuliply, mine.goldenGageGet));
  return ShowGoldWon(mine);
}

// Gold that comes from the golden gauge waits for the gauge.
bool CardTableController::ShowGoldWon(const Kavrin::GameOverInfo& mine) {
  // The win may be given as a whole or as a fractional amount, and either one above zero counts.
  // With nResultGold at 3, a goldenGageToGold of 1 returns true and plays nothing yet; with 0 the
  // effect plays at once.
  if (mine.nResultGold <= 0 && mine.nResultGoldFloat <= 0) return false;
  if (mine.goldenGageToGold >= 1) return true;
  PlayGoldEffect(mine);
  return false;
}

void CardTableController::PlayGoldEffect(const Kavrin::GameOverInfo& mine) {
  if (getGold) getGold->SetGold(mine.nResultGold, mine.nResultGoldFloat, mine.goldEventMuliply);
}

// Taken by value because an empty hand name is filled in below, and the result itself must stay
// unchanged for those who read it later.
void CardTableController::ShowWinner(Kavrin::GameOverInfo winner) {
  GameRoomInfo& room = Room();
  // A winner without a named hand won because the others gave up.
  if (winner.jokbo.key.empty()) winner.jokbo.key = "TEXT_GCTR_GAMEOVERRESULT_GIVEUPWIN";
  if (room.IsInGame(winner.seatNum)) {
    room.PlayWinAnimation(room.TransSeatNumber(winner.seatNum), winner);
    GetChipsForWinner(winner.seatNum, winner.nResultMoney);
  }
  if (auto panel = GetPlayerInfo(winner.seatNum))
    SetShown(panel->GoldTextObject, room.IsGoldTypeGame());
}

// The jackpot, else the last super hand, else the largest win.
void CardTableController::ShowTableEffect(const Kavrin::GameOverResult& result) {
  const GameRoomInfo& room = Room();
  const Kavrin::GameOverInfo* superHand = nullptr;
  int64_t largestWin = 0;
  for (const Kavrin::GameOverInfo* player : PlayersOf(result)) {
    if (!room.IsWinner(player->seatNum)) continue;
    // Among several super hands the last one stays. Other wins are compared by amount: 300 and 500
    // lead to "+500" if there is neither a jackpot nor a super hand.
    if (room.IsSuperCode(result.gameCode, player->nJokbo))
      superHand = player;
    else
      largestWin = std::max(largestWin, player->nResultMoney);
  }
  if (result.bJackPot)
    room.PlayJackpotAnimation(room.GameCode(), superHand ? superHand->nResultMoney : 0,
                              result.JackPotMoney, {1, 1, 1}, {1, 1, 1}, EFF_POS::EFF_MID);
  else if (superHand)
    room.PlaySuperScoreAnimation(result.gameCode, superHand->nJokbo, superHand->nResultMoney);
  else
    ShowAnimationClip(Game().winMoneyClip, GamePos->WinMoneyPos, {1, 1, 1},
                      ANIMATION_CLIP_TYPE::TYPE_WINNER_MONEY,
                      "+" + Utils::Money::GetCommaNumber(largestWin), EFF_POS::EFF_MID, 3.5f);
}

// For an all-in loser the stamp replaces the two icons. The clip takes a single text, so the
// hand's name and the position are joined by a bar.
void CardTableController::PlayLoseAnimation(int position, const std::string& name, bool allIn) {
  DebugLog::KELog(Format("PlayLoseAnimation : {0} / {1}", position, name));
  if (allIn) {
    Show_MaxIcon(position, false);
    Show_AllinIcon(position, false);
    ShowAnimationClip("eft_state_allinstamp", PositionOf(ItemAt(GamePos->AllinStamp_XY, position)),
                      position == 0 ? GamePos->EffMeScale : GamePos->EffEnemyScale,
                      ANIMATION_CLIP_TYPE::TYPE_RESULT_LOSE, Format("{0}|{1}", name, position),
                      GetCardPosObject(position), 0);
  }
  // Switched off and on, the box plays its animation again.
  SetShown(ItemAt(Box_MyFullScore, position), false);
  SetShown(ItemAt(Box_MyFullScore, position), true);
  WriteText(ItemAt(Text_MyFullScore, position), name);
}

// Hiding also destroys the rows, so the next result starts with an empty box. The given results
// are ignored then.
void CardTableController::ShowResultBox(std::span<const Kavrin::GameOverInfo> results, bool show) {
  Ref<ResultController> box = PartOf<ResultController>(ResultObj);
  if (!box) return;
  if (!show) {
    Initialize_ResultBox();
    return box->Hide();
  }
  DebugLog::KELog("[ShowResultBox] : ResultController OK");
  box->SetResult(results);
  box->Show();
}

void CardTableController::Initialize_ResultBox() {
  Ref<ResultController> box = PartOf<ResultController>(ResultObj);
  if (!box) return;
  DebugLog::KELog("[Initialize_ResultBox]");
  box->DestroyItems();
}

void CardTableController::HideTurnMarks() {
  for (const Ref<SceneObject>& bar : TurnTimeBar) SetShown(bar, false);
  HideBetStates();
}

void CardTableController::RestTurnBackgrounds() {
  for (int position = 0; position < std::ssize(TurnBKAni); ++position)
    PlayTurnBackground(position, "LB_Bg_MyTrun_None");
}

// --- rankings -----------------------------------------------------------------------------------

void CardTableController::CreateScoreList() {
  // Rows are numbered from 1 in the order of the game's ladder. They are added to whatever the
  // list holds, so a second call would double them.
  int index = 0;
  for (const CardGame::Ranking& ranking : Game().ladder)
    AddScoreList(ranking.code, ++index, LocalizeWapper::GetString(ranking.key));
  // The resting place is noted before the list has been scrolled, as the point to scroll from.
  ScoreGridBasicPosition = PositionOf(gradeScoreList);
}

void CardTableController::AddScoreList(int code, int index, const std::string& name) {
  auto row = Managers::AssetBundle().InstantiateFromBundle<ItemScoreInfoController>(
      "Item_ScoreInfo", gradeScoreList);
  if (!row) return;
  row->SettingScoreInfo(index, code, name);
  row->object->SetLocalScale({1, 1, 1});
}

std::vector<Ref<ItemScoreInfoController>> CardTableController::ScoreRows() const {
  return gradeScoreList->GetComponentsInChildren<ItemScoreInfoController>(true);
}

void CardTableController::ChangeScoreList(int code) {
  // The ace-to-five straight flush and the royal flushes of the suits have no rows of their own.
  if (code == 12) code = 11;
  // Code 15, for example, lights the row of code 13.
  if (code >= 14 && code <= 16) code = 13;
  const auto rows = ScoreRows();
  int highlighted = -1;
  for (int i = 0; i < std::ssize(rows); ++i) {
    // Every row is set on or off, which clears the old highlight. If no code matches, highlighted
    // stays -1, and the scrolling is told so.
    if (ItemAt(rows, i)->ScoreCode == code) highlighted = i;
    ItemAt(rows, i)->ScoreHighlighted(highlighted == i);
  }
  ScrollScoreList(highlighted);
}

// How far the list is taller than its window: a list of 900 in a window of 600 gives 300. A list
// that fits gives zero or less.
float CardTableController::ScoreListOverhang() const {
  return gradeScoreList->Size().y - Managers::Data().Config().ScrollSize_ScoreInfo.y;
}

void CardTableController::ShowMyFullScore(bool show) { SetShown(ItemAt(Box_MyFullScore, 0), show); }

void CardTableController::RefreshMyFullScore(std::string_view name, int) {
  WriteText(ItemAt(Text_MyFullScore, 0), std::string(name));
}

// A deal without a hand code clears the highlight. The score box needs a name to show and a player
// who is still playing the hand.
void CardTableController::ShowMyHand(const DistCardActionInfo& deal) {
  ChangeScoreList(deal.nJokbo);
  RefreshMyFullScore(deal.Jokbo, 0);
  ShowMyFullScore(!deal.Jokbo.empty() && Room().IsPlayingHand());
}

}  // namespace client
