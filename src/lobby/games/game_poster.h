#pragma once
// What a currency tab shows of a game.
#include "engine/animation/skeleton.h"
#include "engine/animation/tween.h"
#include "protocol/Kavrin/GameServiceDisplayInfo.h"
#include "protocol/Kavrin/GameServiceDisplayInfo_Game.h"

namespace client {

class GameFeatureView;
class LobbySceneRoot;

// A row of a tab's list: a game, or without one the banners.
struct GameViewItemData {
  std::optional<Kavrin::GameServiceDisplayInfo_Game> DisplayInfo;
};

// The jackpot of a game's first channel.
class GameViewPosterJackPot : public Component {
  COMPONENT(GameViewPosterJackPot, Component)
 public:
  Ref<Text> _txtJackpotInfo;
  Ref<Image> _imgGoods;                                          // its currency
  void SetJackpotInfo(const Kavrin::ChannelJackpot_Info* info);  // null hides it
};

// A poster of the list. A tap leads to the game's channels.
class GameViewPosterItem : public Component {
  COMPONENT(GameViewPosterItem, Component)
 public:
  Ref<SkeletonGraphic> _skeletonGraphic;
  Ref<CanvasGroup> _uiCanvasGroup;
  Ref<SceneObject> ContentTrans;
  Ref<Button> Btn;
  Ref<GameViewPosterJackPot> _jackpotView;
  Ref<GameFeatureView> _winningFeatureView;
  Ref<LobbySceneRoot> SceneRoot;
  Kavrin::GameServiceDisplayInfo_Game PosterInfo;

  void Init(Ref<LobbySceneRoot> root);
  void SetGamePosterInfo(const GameViewItemData& data);
  void ScrollItemToLeft(float interval);
  void OnClick_Poster();
  Routine ChangeGameLobbyTask();

 private:
  void ShowJackpot();
  void ShowWinners(std::string_view format);
};

// A poster that moves, on its own.
class GameViewPoster : public Component {
  COMPONENT(GameViewPoster, Component)
 public:
  Ref<SkeletonGraphic> _skeletonGraphic;
  Kavrin::GameServiceDisplayInfo PosterInfo;
  bool IsUpdate = false;
  std::string strPosterName;  // the animation

  void Attach(Ref<SceneObject> parent);
  void SetPoster(Kavrin::GameServiceDisplayInfo info);

 protected:
  void OnFrame() override;
};

}  // namespace client
