#pragma once
#include "slots/machines/1048/pick_board_1048.h"
#include "slots/machines/1048/pick_displays_1048.h"

namespace slots::s1048 {

// The pick game: bubbles are popped until one kind has shown three times.
class PickFeature1048 : public Component {
  COMPONENT(PickFeature1048, Component)
 public:
  using ResultCallback = std::function<void(BubbleCoreValue kind, bool mul)>;

  static constexpr std::string_view TRIGGER_OFF = "off";

  Ref<PickBubble1048> pickBubble;
  Ref<SceneObject> bubblePool;
  Ref<PickProgressHUD1048> pickProgressHUD;
  Ref<Animator> dimdPanel;
  Ref<TopBubblePick1048> topBubblePick;
  Ref<SceneObject> utilText;
  std::vector<BoardInfo1048> pickBoardInfos;  // from five kinds down to one
  float startDelayTime = 0;
  float bubbleOpenTime = 0, bubbleCloseTime = 0, closeStartDelayTime = 0, closeEndDelayTime = 0;
  float pickMoveTime = 0;
  float allBubbleOpenDelayTime = 0, resultStartDelayTime = 0;
  float AutoPlayTime = 5;
  Ref<PickEffect1048> pickEffect;
  Ref<SceneObject> effectPool;
  float effectMoveTime = 0;
  Ease effectMoveEase = Ease::Linear;
  float effectDelayTime = 0;
  Ref<SoundPlayer> bubbleMatchSound, bubblePickTrailSound, utilTextOpenSound;
  int batchCount = 3;       // bubbles of each kind
  int BaseBubbleCount = 5;  // the most kinds

  // Ends when the player may pop. Throws if the pot is empty, or holds none of the server's picks.
  Routine OnStart(BubbleList centerInfos, Held<SlotMachineInfo> info, std::vector<int64_t> jackpots,
                  ResultCallback callbackResult, bool isAuto);
  void OnClickBubble(int slotIndex);
  void SetGauge(Ref<PickBubble1048> bubble, int count) { StartRoutine(OnEffect(bubble, count)); }
  bool IsJackpotInit() { return Board().GetResultBubble().IsTop(); }  // the pot then begins anew
  void OnEnd();
  void ShowDimd();
  void HideDimd();

 protected:
  void OnCreated() override;
  void OnEnabled() override;

 private:
  BoardInfo1048& Board() { return pickBoardInfos.at(currentBoard_); }
  void LayOut(const BubbleList& kinds);
  Routine OnEffect(Ref<PickBubble1048> bubble, int count);
  Routine Result();

  GameObjectPool<PickBubble1048> bubbleOP_;
  GameObjectPool<PickEffect1048> effectOP_;
  size_t currentBoard_ = 0;
  ResultCallback onResult_;
  RoutineHandle autoPlay_;
};

}  // namespace slots::s1048
