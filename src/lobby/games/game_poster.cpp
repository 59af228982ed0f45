/*
 * Fills the posters that stand for games and turns a tap into a move to the game's channels. Init
 * gives an item its scene root and click handler; SetGamePosterInfo then stores the game and picks
 * by its code whether a jackpot, winners or nothing more is shown. The stored game is also what a
 * later tap reads. The separate animated poster only notes a change in SetPoster and starts the
 * animation in OnFrame.
 */
#include "lobby/games/game_poster.h"

#include "app/data/game_code.h"
#include "app/navigation/location_factory.h"
#include "app/navigation/locator_helper.h"
#include "app/screen.h"
#include "features/events/ranking_datas.h"
#include "lobby/channels/winner_ticker.h"
#include "lobby/flows/lobby_exception_handler.h"
#include "lobby/scene/lobby_enum.h"
#include "lobby/scene/lobby_scene_root.h"
#include "lobby/scene/lobby_scroll_view_base.h"

namespace client {

FIELDS(GameViewPosterJackPot, _txtJackpotInfo, _imgGoods)
FIELDS(GameViewPosterItem, _skeletonGraphic, _uiCanvasGroup, ContentTrans, Btn, _jackpotView,
       _winningFeatureView)
FIELDS(GameViewPoster, _skeletonGraphic)

void GameViewPosterJackPot::SetJackpotInfo(const Kavrin::ChannelJackpot_Info* info) {
  object->SetActive(info);
  if (!info) return;
  // The # pattern has no digit for zero, so zero is written by hand; 1234567 becomes 1,234,567.
  _txtJackpotInfo->text = info->jackpotMoney == 0 ? "0" : Format("{0:#,###}", info->jackpotMoney);
  if (_imgGoods)
    _imgGoods->sprite = Managers::AssetBundle().GetSprite(
        "VPX_Lobby", LocatorHelper::GetChannelMode() == CARD_GAME_CHANNEL_MODE::FYXCOIN
                         ? "Lobby_Slot_Ui_Jackpot_fyxcoin"
                         : "Lobby_Slot_Ui_Jackpot_pokerchip");
}

void GameViewPosterItem::Init(Ref<LobbySceneRoot> root) {
  SceneRoot = root;
  if (Btn) Btn->onClick.Add(this, &GameViewPosterItem::OnClick_Poster);
  // Both views start hidden, as a game code without a case in SetGamePosterInfo never touches
  // them.
  SetShown(_jackpotView, false);
  SetShown(_winningFeatureView, false);
}

void GameViewPosterItem::SetGamePosterInfo(const GameViewItemData& data) {
  // value() throws on a banner row, which has no game; GameView sends only rows with one here.
  PosterInfo = data.DisplayInfo.value();
  switch (PosterInfo.gameId) {
    case GAME_CODE_POKER:
    case GAME_CODE_BADUKI:
    case GAME_CODE_NEWPOKER:
    case GAME_CODE_HOLDEM:
      if (LocatorHelper::IsFyxCoin()) ShowJackpot();
      break;
    case GAME_CODE_BACCARAT:
      ShowWinners("<color=#fef129>{0}{1}</color>  <color=#ffd1b8>{2}</color> ");
      break;
    case GAME_CODE_BLACKJACK:
      // Differs from the Baccarat format only in the colour of the name.
      ShowWinners("<color=#fef129>{0}{1}</color>  <color=#e7b8ff>{2}</color> ");
      break;
    case GAME_CODE_TAISAI: ShowJackpot(); break;
    default: break;
  }
}

void GameViewPosterItem::ShowJackpot() {
  if (_jackpotView && !PosterInfo.jackpot_list.empty())
    _jackpotView->SetJackpotInfo(&PosterInfo.jackpot_list.front());
}

void GameViewPosterItem::ShowWinners(std::string_view format) {
  if (!_winningFeatureView) return;
  _winningFeatureView->Reset();
  if (PosterInfo.winning_list.empty()) return _winningFeatureView->object->SetActive(false);
  // A value of 5, a wins text of W and the name Ann give 5W in the first colour, then Ann in the
  // second.
  std::string wins = LocalizeWapper::GetString("LOBBY_CHANNEL_FEATURE_WINNING");
  for (const Kavrin::ChannelWinning_Info& winner : PosterInfo.winning_list)
    _winningFeatureView->AddData(
        {Format(format, winner.value, wins,
                RankingHelper::GetRankerNickName(winner.pid, winner.nickName)),
         winner});
  _winningFeatureView->Play();
}

void GameViewPosterItem::ScrollItemToLeft(float interval) {
  LobbyScrollViewBase::ScrollItemToLeft(ContentTrans, interval);
}

void GameViewPosterItem::OnClick_Poster() {
  // Without a root the tap does nothing. No caller waits for the task, so a failed change has to
  // be met in the wrapper around it.
  if (SceneRoot)
    Forget(LobbyExceptionHandler::TryCatchEnterGameChannelLobbyException(ChangeGameLobbyTask()));
}
Routine GameViewPosterItem::ChangeGameLobbyTask() {
  co_await SceneRoot->EnterChannelChangeView(
      LocationFactory::CreateLocationLobbyChannel(PosterInfo.gameId, PosterInfo.game_sub));
}

void GameViewPoster::Attach(Ref<SceneObject> parent) {
  object->SetParent(parent, false);
  object->SetAnchoredPosition({});
  object->SetActive(true);
  _skeletonGraphic->object->SetActive(true);
}
void GameViewPoster::SetPoster(Kavrin::GameServiceDisplayInfo info) {
  PosterInfo = std::move(info);
  strPosterName = "animation_en";
  _skeletonGraphic->object->SetActive(true);
  // Calls made before the next OnFrame collapse into one start of the animation.
  IsUpdate = true;
}
void GameViewPoster::OnFrame() {
  if (!IsUpdate || strPosterName.empty()) return;
  _skeletonGraphic->SetAnimation(0, strPosterName, true);
  IsUpdate = false;
}

}  // namespace client
