#pragma once

namespace client {

struct EventParam;

// The free bonus games: which one can be collected, or when.
class LobbySceneBottomLuckyBonus : public Component {
  COMPONENT(LobbySceneBottomLuckyBonus, Component)
 public:
  Ref<Animator> _animator;
  Ref<Text> _txtLuckyBoxTime, _txtLuckyDiceTime;
  std::vector<Ref<SceneObject>> _points;  // collected toward the third one

  void RefreshLuckyBonus();
  void OnClick_LuckyBonus();

 protected:
  void OnEnabled() override;

 private:
  void OnBonusGame(const EventParam*) { RefreshLuckyBonus(); }
  void SetReadyLuckyBonus();
  Routine ITimerRoutine();

  RoutineHandle timer_;
  int64_t _luckyBoxTime = 0, _luckyDiceTime = 0;  // by the server's clock; 0: not counting
};

}  // namespace client
