// The room's part in showing made hands and results.
#include "app/data/game_code.h"
#include "app/screen.h"
#include "app/sound/snd.h"
#include "app/ui/jackpot_animation_controller.h"
#include "protocol/Kavrin/GameOverInfo.h"
#include "tables/base/animation_clip.h"
#include "tables/base/game_position.h"
#include "tables/base/table_common.h"
#include "tables/poker/room/game_controller.h"
#include "tables/poker/room/game_room_info.h"

namespace client {

namespace {

constexpr Vec3 kOnes{1, 1, 1};

// Empty for a hand that has no effect of its own.
std::string_view SuperScoreClip(int gameCode, int code) {
  // Codes are tested from the highest down, so the first match wins: 7 and above share one clip, 6
  // and 5 have their own, and 4 or less falls through to the empty return.
  if (gameCode == GAME_CODE_BADUKI) {
    if (code >= 7) return "LB_Eft_Jokbo_Golf";
    if (code == 6) return "LB_Eft_Jokbo_Second";
    if (code == 5) return "LB_Eft_Jokbo_Third";
  } else if (gameCode == GAME_CODE_POKER || gameCode == GAME_CODE_NEWPOKER) {
    // The same descending order matters here, because 13 would also pass the test for 11. A code
    // of 12 fails the first test and takes the clip it shares with 11; 8 or less matches nothing.
    if (code >= 13) return "NP_Eft_Jokbo_RoyalFlush";
    if (code >= 11) return "NP_Eft_Jokbo_StrateFlush";
    if (code == 10) return "NP_Eft_Jokbo_FourCard";
    if (code == 9) return "NP_Eft_Jokbo_FullHouse";
  }
  return {};
}

}  // namespace

void GameRoomInfo::CheckAndShowMadeEffect(int code) {
  // Lower codes return before PreMadeJokboCode is touched, so the code remembered from an earlier
  // call survives them.
  constexpr int kLowestMadeHand = 4;
  if (code < kLowestMadeHand) return;
  // Baduki plays the clip on each call that gets this far. The other games store the new code and
  // compare it with the old one in one step, so the codes 5, 5, 6 after a different one start the
  // animation for the first 5 and the 6, not for the repeat.
  if (GameCode() == GAME_CODE_BADUKI)
    BD_ShowMadeAnimation();
  else if (std::exchange(PreMadeJokboCode, code) != code)
    SP_ShowMadeAnimation();
}

void GameRoomInfo::SP_ShowMadeAnimation() {
  if (ReturnPlayerGetCountInfo(MySeatNum) > 2)
    ShowMadeClip(GameCode() == GAME_CODE_NEWPOKER ? "NP_FX_MadeComp" : "SP_FX_MadeComp");
}

void GameRoomInfo::BD_ShowMadeAnimation() {
  DebugLog::KELog(Format("BD_ShowMadeAnimation = {0}", TransSeatNumber(MySeatNum)));
  ShowMadeClip("LB_FX_MadeComp");
}

void GameRoomInfo::ShowMadeClip(std::string_view name) const {
  // The sound comes before the controller check, so it is played even when there is no table to
  // draw the clip on.
  PlaySound(SND::SND_EFT_BD_MADE);
  if (!pGameController) return;
  pGameController->ShowAnimationClip(name, PositionOf(pGameController->GamePos->Made_XY), kOnes,
                                     ANIMATION_CLIP_TYPE::TYPE_NONE, "", EFF_POS::EFF_BOT, 2.5f);
}

// Answered from the clip table itself, so the two can't disagree: giving a code a clip in
// SuperScoreClip also makes it a super code.
bool GameRoomInfo::IsSuperCode(int gameCode, int code) {
  return !SuperScoreClip(gameCode, code).empty();
}

void GameRoomInfo::PlaySuperScoreAnimation(int gameCode, int code, int64_t amount) const {
  // IsSuperCode has to hold here, since otherwise the clip name passed on below would be empty.
  if (!pGameController || !IsSuperCode(gameCode, code)) return;
  pGameController->ShowAnimationClip(SuperScoreClip(gameCode, code), kOnes, kOnes,
                                     ANIMATION_CLIP_TYPE::TYPE_SUPERSCORE, "+" + MoneyText(amount),
                                     EFF_POS::EFF_MID, 5);
}

void GameRoomInfo::PlayJackpotAnimation(int gameCode, int64_t amountWon, int64_t jackpot,
                                        Vec3 position, Vec3 scale, EFF_POS layer) const {
  if (!pGameController) return;
  auto parent = pGameController->GetParentObj(ANIMATION_CLIP_TYPE::TYPE_SUPERSCORE, layer);
  if (!parent) return;
  auto effect = Managers::AssetBundle().InstantiateFromBundle<JackpotAnimationController>(
      "LB_Eft_Jackpot", parent);
  if (!effect) return;
  PlaceUnder(*effect->object, parent, position, scale);
  effect->object->SetActive(true);
  // Both poker codes share one title; any other game code gets the Badugi title.
  const bool isPoker = gameCode == GAME_CODE_POKER || gameCode == GAME_CODE_NEWPOKER;
  effect->SettingJackpotAnimation(
      LocalizeWapper::GetString(isPoker ? "TEXT_JACKPOT_POKER" : "TEXT_JACKPOT_BADUGI"), amountWon,
      jackpot, JackpotShowTime);
}

void GameRoomInfo::PlayWinAnimation(int position, const Kavrin::GameOverInfo& info) const {
  if (!pGameController) return;
  const GamePosition& places = *pGameController->GamePos;
  std::string money = MoneyText(info.nResultMoney);
  // Gold goes on a second line, and a result of zero or less leaves the money alone in the text.
  if (info.nResultGold > 0)
    money += "\n" + LocalizeWapper::Format("TEXT_GAMEINFO_CHIP_01", info.nResultGold);
  // Three fields travel in one string, joined by bars in the order money, hand name, position. A
  // change to that order or separator must be matched where the string is read. Position 0 has a
  // scale of its own, and the others share WinEnemyScale.
  pGameController->ShowAnimationClip(
      GameCode() == GAME_CODE_POKER      ? "SP_eft_winner"
      : GameCode() == GAME_CODE_NEWPOKER ? "NP_eft_winner"
                                         : "BD_eft_winner",
      PositionOf(ItemAt(places.Winner_XY, position)),
      position == 0 ? places.WinMeScale : places.WinEnemyScale,
      ANIMATION_CLIP_TYPE::TYPE_RESULT_WIN,
      Format("{0}|{1}|{2}", money, LocalizeWapper::GetKeyString(info.jokbo), position),
      GameController::GetCardPosObject(position), 0);
}

void GameRoomInfo::ShowGameResult_UpdateUserInfo(const Kavrin::GameOverInfo& info) {
  // A seat for which GetPlayerInfo gives null is skipped, and no record is stored.
  if (Player* player = GetPlayerInfo(info.seatNum)) player->roomGameRecord = info.roomGameRecord;
}

void GameRoomInfo::SettingWinnerList(std::vector<int> seats) {
  // Logging has to come first, because the move below leaves nothing dependable in seats.
  for (int seat : seats) DebugLog::KELog(Format("[SettingWinnerList] Winner : {0}", seat));
  WinnerList = std::move(seats);
}

}  // namespace client
