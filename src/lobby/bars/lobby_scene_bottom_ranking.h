#pragma once

namespace client {

// Tells the player's rank in each channel of the running ranking, one after another.
class LobbySceneBottomRanking : public Component {
  COMPONENT(LobbySceneBottomRanking, Component)
 public:
  Ref<Animator> _animator;
  Ref<Text> _txtRanking;

  void SetRankingView(int gameCode);
  void OnClick_Ranking();

 private:
  Routine RankingAsync(int gameCode, RoutineHandle before);
  Routine ShowBubble();

  std::vector<std::string> _bubbleMsgList;
  RoutineHandle bubble_, round_;  // round_: the questions to the server
  int refresh_ = 0;               // the newest counts
};

}  // namespace client
